/*
 * Fills one carved room according to its type. Populate first hands over towns and final floors,
 * leaves vaults empty, and otherwise calls one furnishing function, which changes the world
 * directly: props, things to use, pickups, chests, walls and rails. Order matters throughout,
 * because later steps look at what already stands and because they share one random generator.
 * Last comes ValidateRoom, which may take away props added since firstProp, a mark set before the
 * furnishing and moved forward where rails are laid in a combat room.
 */
#include "sim/floors/Populate.h"

#include <optional>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/enemies/Spawning.h"
#include "sim/floors/Arenas.h"
#include "sim/floors/Dressing.h"
#include "sim/floors/Encounters.h"
#include "sim/floors/LastStop.h"
#include "sim/floors/Partitions.h"
#include "sim/floors/PropFactory.h"
#include "sim/floors/Rails.h"
#include "sim/floors/Themes.h"
#include "sim/progress/Progress.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/town/TownLife.h"
#include "sim/trail/Chests.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Robbery.h"
#include "sim/trail/Shops.h"
#include "sim/world/World.h"

// What each type of room holds.
namespace Dravo::Sim {

namespace {

std::vector<Id> Views(const Names& names) {
  return {names.begin(), names.end()};
}

void DecorEdges(World& w, Room& room, int n) {
  DecorRun(w, room, Views(w.CurBiome().decor), n);
}

// AddProp would move a prop from a wall to the closest free floor. Here it is left out instead, so
// a small room loses a crate rather than getting one in an odd place.
void PropIfFloor(World& w, Id kind, Vec2 p) {
  if (w.map->Get(p) == Tile::Floor && !w.Blocked(p, 0.4f)) AddProp(w, kind, p);
}

// Where a gate's post may stand: how far along the way, and how far beside it. The later places are for gates with a
// tent or a wagon beside them.
constexpr Vec2 GateSpots[] = {{0, 1.7f},     {0, 1.3f}, {0, 1},       {0, 2.2f},    {0.6f, 1.7f},
                              {-0.6f, 1.7f}, {0, 2.7f}, {1.1f, 1.7f}, {-1.1f, 1.7f}};

constexpr float GateBody = 0.3f;

// If the gap between a post and a wall is narrower than the player, the post moves up to the wall. Otherwise whoever
// walks along that wall would be caught in the gap.
Vec2 AgainstWalls(const World& w, Id prop, Vec2 p) {
  const Vec2 half = Content::Prop(prop)->half, tile = MiddleOf(CellOf(p));
  for (const Vec2 side : {Vec2{1, 0}, Vec2{-1, 0}, Vec2{0, 1}, Vec2{0, -1}}) {
    // What is left between the post's edge and the edge of its tile. A post 0.3 right of the
    // middle with a half width of 0.1 leaves 0.5 - 0.3 - 0.1 = 0.1 on the right.
    const float gap = 0.5f - Dot(p - tile, side) - (side.x != 0 ? half.x : half.y);
    if (w.map->Get(tile + side) != Tile::Floor && gap > 0 && gap < (1 + World::PropShare) * w.player.r) p += side * gap;
  }
  return p;
}

// Pairs of posts that line the way in, outside a doorway.
void Gate(World& w, Room& room, Vec2 c, Id prop, int pairs) {
  // There must be at least one door: with an empty list this would read past its end, so the
  // callers check first.
  const Int2 door = room.doors[room.doors.size() / 2];
  const Vec2 d = MiddleOf(door);
  const Vec2 out = d - c;
  // The way out, as a unit step along the axis on which the door lies farther from the middle of
  // the room.
  const Vec2 u =
      std::abs(out.x) > std::abs(out.y) ? Vec2{out.x >= 0 ? 1.f : -1.f, 0} : Vec2{0, out.y >= 0 ? 1.f : -1.f};
  const auto free = [&](Vec2 p) {
    const int x = FloorInt(p.x), y = FloorInt(p.y);
    return w.map->Get(x, y) == Tile::Floor && !w.IsPit(x, y) && !w.OnRails(p, 0.3f, 0.3f) &&
           w.map->RoomAt(p) != room.id && w.terrain->propGrid.Near(w.props, p, GateBody).empty();
  };
  for (int i = 0; i < pairs; ++i) {
    // The pairs stand 1.1, 3.3 and 5.5 tiles outside the door.
    const Vec2 station = d + u * (1.1f + 2.2f * float(i));
    for (const float side : {-1.f, 1.f}) {
      std::optional<Vec2> place;
      bool dry = false;
      for (const Vec2 spot : GateSpots) {
        const Vec2 p = AgainstWalls(w, prop, station + u * spot.x + Vec2{-u.y, u.x} * (spot.y * side));
        if (!free(p)) continue;
        // The first dry place wins. Failing that, the last wet one is kept, so that a post is
        // still made and its random number drawn; it is taken away again below.
        dry = !w.Wet(p);
        if (dry || !place) place = p;
        if (dry) break;
      }
      // No free place at all: neither a post nor a draw.
      if (!place) continue;
      Prop* post = AddProp(w, prop, *place);
      // Only now: AddProp has drawn a random number for the post, on which the rooms after this one depend.
      if (!dry) TakeAway(w, post);
    }
  }
}

void FurnishStart(World& w, Room& room) {
  const Vec2 c = room.center;
  if (!w.run.tutorial) {
    AddThing(w, Interact::SaveTent, w.ClosestFree(c + Vec2{-3, 1.6f}, 0.9f), Npc::TentKit, 0.9f);
  }
  // RailOk keeps away from the NPCs and from props that block the way, so whatever the rails must
  // go round has to stand before they are laid.
  if (w.CurBiome().biome == Biome::City) LayRailway(w, room);
  DecorEdges(w, room, 3);
}

bool HasPartitions(Biome biome) {
  return biome != Biome::Forest && biome != Biome::Canyon && biome != Biome::Bayou;
}

void FurnishCombat(World& w, Room& room, size_t& firstProp) {
  const BiomeDef& biome = w.CurBiome();
  const int cells = int(room.cells.size());
  if (biome.biome == Biome::City) {
    LayRailway(w, room);
    // firstProp is a reference, so the new mark also reaches ValidateRoom in Populate.
    firstProp = w.props.size();  // the carts on the rails stay, and are no cover
  }
  // The walls come after the rails and before the furniture: BuildStub keeps off rails but does
  // not look for props.
  if (!w.run.tutorial && HasPartitions(biome.biome)) Partitions(w, room);
  w.roomTheme = &w.rng.Pick(ThemesOf(biome.biome));
  for (int i = 0; i < cells; ++i) {
    const Int2 middle = FloorMap::MiddleOfCell(room.cells[size_t(i)]);
    DressCell(w, room, {float(middle.x), float(middle.y)}, i == 0);
  }
  // Everything since firstProp counts, also what the cells were dressed with. A room of two cells
  // is filled up to six props; in a crowded room the 150 tries end the search with fewer.
  for (int tries = 0; tries < 150 && int(w.props.size() - firstProp) < 3 * cells; ++tries) {
    const Id kind = w.rng.Pick(biome.cover);
    const Vec2 p = RandomFloorIn(w, room, 2);
    TryProp(w, room, kind, p, 1.8f, true);
  }
  PlaceHazards(w, room, w.rng.RangeInt(0, cells + 1));
  DecorRun(w, room, w.roomTheme->edge, w.rng.RangeInt(1, 3) * cells);
}

void FurnishTreasure(World& w, Room& room) {
  const Rarity tier = RollRarity(w, 1, /*chest=*/true);
  SpawnChest(w, room.center, tier);
  DecorEdges(w, room, 2);
  if (!room.doors.empty() && !w.run.tutorial) Gate(w, room, room.center, "lanternpost", 1);
}

// Makes a pickup with a price but without a position; the caller puts it on the shelf.
Pickup* Ware(World& w, PickupKind kind, int price) {
  Pickup* k = w.Make<Pickup>();
  k->kind = kind;
  k->price = price;
  k->age = 99;
  return k;
}

std::vector<PickupKind> ShelfSupplies(World& w) {
  std::vector<PickupKind> supplies{PickupKind::Heart, PickupKind::Key, PickupKind::Dynamite, PickupKind::Ammo,
                                   PickupKind::Armor};
  // Shuffling all five decides which of the other three make it. From Ammo, Heart, Armor, Key,
  // Dynamite comes Key, Heart, Ammo, Armor, Dynamite, and with three places only Ammo joins the
  // two fixed ones.
  w.rng.Shuffle(supplies);
  // Key and heart are always there.
  std::erase(supplies, PickupKind::Key);
  std::erase(supplies, PickupKind::Heart);
  supplies.insert(supplies.begin(), {PickupKind::Key, PickupKind::Heart});
  const bool fourth = w.run.tutorial || !w.progress->Locked(Content::MoreSupplies);
  supplies.resize(fourth ? 4 : 3);
  return supplies;
}

int SupplyPrice(PickupKind kind) {
  return kind == PickupKind::Ammo ? 12 : kind == PickupKind::Armor ? 22 : 15;
}

void StockShop(World& w, Vec2 c, bool hut) {
  const std::vector<PickupKind> supplies = ShelfSupplies(w);
  std::vector<ItemRef> items;
  if (!w.run.tutorial) {
    const int n = !w.progress->Locked(Content::MoreItems) ? 3 : 2;
    for (int i = 0; i < n; ++i) {
      const Rarity rarity = RollRarity(w, i == 0 ? 1 : 0, /*chest=*/false);
      items.push_back(RandomItem(w, rarity));
      // Entered before the next item is drawn, so the later draws of this shop already find it in
      // the list of seen items.
      w.run.seen.emplace(items.back().id);
    }
  }
  const auto place = [&](Pickup* k, size_t i, size_t n, float spacing, float y) {
    // Centres the row on c.x. Three supplies stand at -1.9, 0 and 1.9, four at -2.85, -0.95, 0.95
    // and 2.85. With no items the loop below never calls this, so n - 1 cannot wrap around.
    k->pos = {c.x + (float(i) - float(n - 1) / 2) * spacing, c.y + y};
  };
  for (size_t i = 0; i < supplies.size(); ++i) {
    place(Ware(w, supplies[i], Scaled(w, SupplyPrice(supplies[i]))), i, supplies.size(), 1.9f, hut ? -1.6f : -2.3f);
  }
  for (size_t i = 0; i < items.size(); ++i) {
    Pickup* k = Ware(w, PickupKind::Item, ItemPrice(w, items[i].rarity));
    k->itemKind = items[i].kind;
    k->itemId = items[i].id;
    place(k, i, items.size(), 2.9f, hut ? 0.5f : 0.3f);
  }
}

void FurnishShop(World& w, Room& room) {
  const Vec2 c = room.center;
  // Built before the question whether the shop was robbed, so a closed shop has its hut too. An
  // empty rectangle means that the room was too small, and the wares then stand in the open room.
  const IntRect hut = BuildHut(w, room);
  if (w.run.shopRobbed) return CloseShop(w, room);
  AddThing(w, Interact::Shopkeeper, c + Vec2{0, 3.1f}, "CH:BARKEEP", 0.3f)->name = "Barnaby Quill";
  AddProp(w, "shopcounter", c + Vec2{0, 2.3f});
  if (hut.w > 0) {
    DressHut(w, hut);
  } else {
    DecorRun(w, room, {"shopbarrel", "shopsacks", "shopcrates"}, 3);
  }
  StockShop(w, c, hut.w > 0);
}

void FurnishBoss(World& w, Room& room) {
  // Rails first: they need a long free line, and RailOk would refuse tiles under the arena's
  // props.
  if (w.CurBiome().biome == Biome::City) LayRailway(w, room);
  DressArena(w, room, room.center);
  const int pairs = w.run.tutorial ? 2 : 3;  // in the tutorial a third pair would stand in the store's wall
  if (!room.doors.empty()) Gate(w, room, room.center, w.Indoor() ? "lanternpost" : "brandfire", pairs);
}

// Six kinds of secret.
void FurnishSecret(World& w, Room& room) {
  const Vec2 c = room.center;
  // The weights add up to 100 and so read as percent. The tutorial has a fixed layout and draws no
  // number for it.
  const int layout = w.run.tutorial ? 0 : w.rng.Weighted(std::array<float, 6>{24, 16, 16, 16, 14, 14});
  const auto drop = [&](PickupKind kind, float x, float y, int amount = 1) {
    Vec2 p = c + Vec2{x, y};
    // The smallest of these rooms are narrower than the layouts.
    if (w.map->Get(p) != Tile::Floor) p = w.ClosestFree(p, 0.3f);
    SpawnPickup(w, kind, p, amount);
  };
  const auto ring = [&](int n, float from, float radius, int amount) {
    for (int i = 0; i < n; ++i) {
      // Spreads n coins evenly, starting at angle `from` in degrees: six of them stand 60 degrees
      // apart.
      const Vec2 p = Rot({1, 0}, from + float(i) * 360 / float(n)) * radius;
      drop(PickupKind::Coin, p.x, p.y, amount);
    }
  };
  const auto chest = [&](Vec2 p, Rarity tier) {
    Chest* box = SpawnChest(w, p, tier);
    box->free = true;
    return box;
  };
  switch (layout) {
    case 0:
      chest(c, w.rng.Chance(0.12f) ? Rarity::Legendary : Rarity::Epic);
      ring(6, 0, 1.3f, 1);
      drop(PickupKind::Armor, -1.6f, -0.9f);
      drop(PickupKind::Heart, 1.6f, -0.9f);
      break;
    case 1: {
      const Rarity rarity = w.rng.Chance(0.33f) ? Rarity::Rare : Rarity::Epic;
      ItemRef item = RandomItem(w, rarity);
      // Up to 30 more draws to get a weapon. If none turns up, the last item is given, whatever
      // its kind.
      for (int i = 0; i < 30 && item.kind != ItemKind::Weapon; ++i) item = RandomItem(w, rarity);
      SpawnItem(w, item, c + Vec2{0, 0.2f});
      drop(PickupKind::Ammo, -1.1f, -1.1f);
      drop(PickupKind::Ammo, 1.1f, -1.1f);
      PropIfFloor(w, "crate", c + Vec2{-2.6f, 1.2f});
      PropIfFloor(w, "crate", c + Vec2{2.6f, 1.2f});
      break;
    }
    case 2:
      // Four coins of NuggetValue outside and eight single ones inside; one time in four a coin
      // worth BarValue lies in the middle.
      ring(4, 45, 1.5f, NuggetValue);
      ring(8, 0, 0.8f, 1);
      if (w.rng.Chance(0.25f)) drop(PickupKind::Coin, 0, 0, BarValue);
      break;
    case 3:
      // Either a supply chest with a key and dynamite, or no chest and three pickups, of which the
      // middle one is a key in 35 of 100 cases.
      if (w.rng.Chance(0.6f)) {
        chest(c + Vec2{0, 0.6f}, Rarity::Common)->supply = true;
        drop(PickupKind::Key, -1.2f, -0.8f);
        drop(PickupKind::Dynamite, 1.2f, -0.8f);
      } else {
        drop(PickupKind::Key, -1.3f, -0.2f);
        drop(w.rng.Chance(0.35f) ? PickupKind::Key : PickupKind::Dynamite, 0, -0.9f);
        drop(PickupKind::Dynamite, 1.3f, -0.2f);
      }
      PropIfFloor(w, "barrel", c + Vec2{-2.4f, 1.2f});
      PropIfFloor(w, "barrel", c + Vec2{2.4f, 1.2f});
      break;
    case 4:
      AddThing(w, Interact::Camp, c + Vec2{0, 0.2f}, "prop_campfire_v0", 0.5f);
      PropIfFloor(w, "bedroll", c + Vec2{1.7f, 0.3f});
      PropIfFloor(w, "crate", c + Vec2{-1.9f, 0.9f});
      SpawnItem(w, RandomItem(w, Rarity::Rare), c + Vec2{0, -1.5f});
      drop(PickupKind::Heart, -1.5f, -1);
      break;
    case 5: {
      const Rarity rarity = w.rng.Chance(0.25f) ? Rarity::Legendary : Rarity::Epic;
      SpawnItem(w, RandomItem(w, rarity), c + Vec2{0, -0.3f});
      ring(4, 30, 1.6f, 1);
      break;
    }
  }
}

}  // namespace

void Populate(World& w, Room& room) {
  if (w.run.town) return Town::Populate(w, room);
  // Taken before anything is added: ValidateRoom may remove only what comes after this mark.
  // Towns, final floors and vaults return early and do not go through that check.
  size_t firstProp = w.props.size();
  if (w.Final()) return PopulateFinal(w, room);
  if (room.vault) return;
  switch (room.type) {
    case RoomType::Start:
      FurnishStart(w, room);
      break;
    case RoomType::Combat:
      FurnishCombat(w, room, firstProp);
      break;
    case RoomType::Treasure:
      FurnishTreasure(w, room);
      break;
    case RoomType::Shop:
      FurnishShop(w, room);
      break;
    case RoomType::Encounter:
      PopulateEncounter(w, room, room.center);
      break;
    case RoomType::Boss:
      FurnishBoss(w, room);
      break;
    case RoomType::Secret:
      FurnishSecret(w, room);
      break;
    case RoomType::Count:
      break;
  }
  ValidateRoom(w, room, firstProp);
}

}  // namespace Dravo::Sim
