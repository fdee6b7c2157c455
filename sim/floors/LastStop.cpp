/*
 * Furnishes the rooms of the last stop from fixed offsets: a camp with gifts in the start room,
 * the road with cover for the duel in any other. PopulateFinal chooses between FinalYard and
 * FinalRoad. Both count from the middle of the room, with w and h as half its size, so things at
 * the edge follow the size of the room while those near the middle stay put. The yard also lays
 * out two choices of items, the only thing drawn at random here.
 */
#include "sim/floors/LastStop.h"

#include "sim/content/Content.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Town.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Bosses.h"
#include "sim/floors/PropFactory.h"
#include "sim/progress/Progress.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Prop.h"
#include "sim/state/Room.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Prizes.h"
#include "sim/world/World.h"

// The last camp and the road behind it.
namespace Dravo::Sim {

namespace {

constexpr int WeaponChoice = 301, RelicChoice = 302;  // of each group one may be taken (Pickup::choice)

// A prop that nothing breaks.
Prop* Fix(World& w, Id kind, Vec2 p) {
  Prop* prop = AddProp(w, kind, p);
  prop->destructible = false;
  return prop;
}

// Halved as floats, so a width of 25 gives 12.5 and not 12.
Vec2 HalfSize(const Room& room) {
  return {float(room.rect.w) / 2, float(room.rect.h) / 2};
}

void FinalRoad(World& world, Room& room, Vec2 c) {
  const auto [w, h] = HalfSize(room);
  // The duel remembers this point and the stack is built on it; both must stay the same place.
  world.duel->vossCrates = c + Vec2{0, h - 4.2f};
  Fix(world, "cratestack", world.duel->vossCrates)->role = Prop::VossCrates;
  Fix(world, "wagon", c + Vec2{-4.2f, h - 3.6f});
  Fix(world, "wagon", c + Vec2{4.6f, h - 4.4f});
  AddProp(world, "barrel", c + Vec2{-6.4f, h - 4.4f});
  AddProp(world, "crate", c + Vec2{6.9f, h - 3.4f});
  // Shares of the half size: in a room with w = 20 the first group stands 10 left of the middle.
  // Each point gets two crates and a barrel. They come from AddProp, not Fix, and so keep the
  // destructibility of their kind.
  for (const Vec2 f : {Vec2{-0.5f, -0.34f}, {0.5f, -0.34f}, {-0.56f, 0.22f}, {0.56f, 0.22f}}) {
    const Vec2 p = c + Vec2{w * f.x, h * f.y};
    AddProp(world, "crate", p);
    AddProp(world, "barrel", p + Vec2{1, 0.1f});
    AddProp(world, "crate", p + Vec2{0.4f, 0.9f});
  }
  Fix(world, "haystack", c + Vec2{-0.2f * w, -0.62f * h});
  Fix(world, "haystack", c + Vec2{0.22f * w, -0.6f * h});
  // Both sides get the same posts, with a gap at middle height. For h = 12 they stand at -9, -6.9,
  // -4.8, -2.7, 3.6 and 5.7; -0.6 and 1.5 fall into the gap.
  for (float y = 3 - h; y <= h - 6; y += 2.1f) {
    if (std::abs(y) < 2.2f) continue;
    Fix(world, "fence", c + Vec2{1.4f - w, y});
    Fix(world, "fence", c + Vec2{w - 1.4f, y});
  }
  Fix(world, "trough", c + Vec2{w - 3.2f, 2.2f - h});
  Fix(world, "signpost", c + Vec2{3.4f - w, 2.4f - h});
  Fix(world, "lanternpost", c + Vec2{2.2f - w, h - 2.4f});
  Fix(world, "lanternpost", c + Vec2{w - 2.2f, h - 2.4f});
  // These two stand farther from the fence than the upper ones. Otherwise a boss would be caught in the corner.
  Fix(world, "lanternpost", c + Vec2{3.4f - w, 4.4f - h});
  Fix(world, "lanternpost", c + Vec2{w - 3.4f, 4.4f - h});
}

// The best items that are unlocked, and that the player was not offered before.
std::vector<ItemRef> FinalPicks(World& w, ItemKind kind, int n) {
  // Goes down from Legendary and draws from one rarity until it is used up. With one legendary
  // item left and n = 2, that item comes first and the second is drawn from the next rarity that
  // has any. The result is shorter than n if everything runs out.
  std::vector<ItemRef> picks;
  for (int rarity = int(Rarity::Legendary); rarity >= 0 && int(picks.size()) < n; --rarity) {
    std::vector<Id> left;
    const auto consider = [&](const auto& def, bool bound) {
      // `bound` marks what is never offered here: starter weapons, and relics whose origin is not
      // the trail.
      if (int(def.rarity) == rarity && !bound && !w.progress->Locked(def.id) && !w.OwnedOrOffered(kind, def.id))
        left.push_back(def.id);
    };
    if (kind == ItemKind::Weapon) {
      for (const WeaponDef& weapon : Content::Weapons) consider(weapon, weapon.starter);
    } else {
      for (const RelicDef& relic : Content::Relics) consider(relic, relic.origin != Origin::Trail);
    }
    while (!left.empty() && int(picks.size()) < n) {
      const size_t i = size_t(w.rng.RangeInt(0, int(left.size())));
      picks.push_back({kind, left[i], Rarity(rarity)});
      // Taken out after the draw, so the same item cannot lie there twice.
      left.erase(left.begin() + std::ptrdiff_t(i));
    }
  }
  return picks;
}

// Two of a kind on the ground, of which one may be taken.
void LayChoice(World& w, ItemKind kind, Vec2 first, int group) {
  // With fewer than two picks the places at the end stay empty. The shared group ties the items
  // together, and choiceSlot tells them apart.
  const std::vector<ItemRef> picks = FinalPicks(w, kind, 2);
  for (size_t i = 0; i < picks.size(); ++i) {
    Pickup* k = SpawnItem(w, picks[i], first + Vec2{2.6f * float(i), 0}, /*quiet=*/true);
    k->choice = group;
    k->choiceSlot = int(i);
  }
}

void CampFolk(World& w, Vec2 c) {
  // Takes name and sprite from the building in town, so the people here match its owners. `face`
  // is the direction they look.
  const auto owner = [&](std::string_view building, Vec2 at, Vec2 face, std::string_view line) {
    const Town::Building& b = Town::Get(building);
    AddBystander(w, at, b.ownerSprite, b.owner, line)->face = face;
  };
  owner(
      Town::House::Sheriff, c + Vec2{0, 3.3f}, {0, -1},
      "This is everything Dusty Hollow could carry out here. Take a drink, take a gun, take what you like. Voss is on "
      "the road past that gap. He does not get one step nearer my town.");
  owner(
      Town::House::Saloon, c + Vec2{2.3f, 3.2f}, {0, -1},
      "On the house, every bottle. You can pay me back by coming home. And bring my regulars back with you, they still "
      "owe for last week.");
  // The gunsmith comes only if his house has been built; the other three are there in any case.
  if (w.progress->IsBuilt(Town::House::Gunsmith)) {
    owner(Town::House::Gunsmith, c + Vec2{-9, 1.3f}, {1, 0},
          "The two best pieces in my case. I can spare one. Don't ask me which. I've been asking myself all morning.");
  }
  owner(Town::House::Church, c + Vec2{8.9f, 1.3f}, {-1, 0},
        "Folks emptied their drawers for you. A keepsake can't stop a bullet, child, but take one anyway. They'll "
        "want to know it rode with you.");
}

void FinalYard(World& world, Room& room, Vec2 c) {
  const auto [w, h] = HalfSize(room);
  Fix(world, "table", c + Vec2{-0.95f, 2.4f});
  Fix(world, "table", c + Vec2{0.95f, 2.4f});
  for (const float x : {-1.1f, 0.f, 1.1f}) SpawnPickup(world, PickupKind::Heart, c + Vec2{x, 1.5f});
  // Weapons lie at x = -6.6 and -4, the relics at 4 and 6.6, so the two choices mirror each other
  // and leave the middle open.
  LayChoice(world, ItemKind::Weapon, c + Vec2{-6.6f, -0.4f}, WeaponChoice);
  Fix(world, "riflerack", c + Vec2{-5.3f, 2.6f});
  LayChoice(world, ItemKind::Relic, c + Vec2{4, -0.4f}, RelicChoice);
  Fix(world, "crate", c + Vec2{0, -3.6f});
  for (const float x : {-0.9f, 0.9f}) SpawnPickup(world, PickupKind::Dynamite, c + Vec2{x, -2.6f});
  // A fence along the upper edge with a gap in the middle, the one the sheriff speaks of. For w =
  // 12 the posts at -1 and 0.9 are left out, and the nearest ones stand at -2.9 and 2.8.
  for (float x = 1.5f - w; x <= w - 1.5f; x += 1.9f) {
    if (std::abs(x) > 2.4f) Fix(world, "fence", c + Vec2{x, h - 1.1f});
  }
  Fix(world, "wagon", c + Vec2{3.2f - w, h - 2.6f});
  Fix(world, "cratestack", c + Vec2{5.6f - w, h - 2.5f});
  Fix(world, "haystack", c + Vec2{w - 3, h - 2.5f});
  Fix(world, "trough", c + Vec2{w - 5.4f, h - 2.4f});
  Fix(world, "barrel", c + Vec2{1.6f - w, 1.6f - h});
  Fix(world, "barrel", c + Vec2{2.5f - w, 1.5f - h});
  Fix(world, "sandbags", c + Vec2{w - 2.2f, 1.8f - h});
  Fix(world, "lanternpost", c + Vec2{1.4f - w, 0});
  Fix(world, "lanternpost", c + Vec2{w - 1.4f, 3.2f});
  Fix(world, "lanternpost", c + Vec2{w - 1.4f, -3.2f});
  CampFolk(world, c);
}

}  // namespace

// Any type but Start gets the road, so this should be called only for rooms of the last stop.
void PopulateFinal(World& w, Room& room) {
  if (room.type == RoomType::Start) {
    FinalYard(w, room, room.center);
  } else {
    FinalRoad(w, room, room.center);
  }
}

}  // namespace Dravo::Sim
