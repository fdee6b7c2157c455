/*
 * Holds the developer commands as methods of World, which act directly on its player, map and run.
 * DevSpawn relies on DevRoom to choose a room. For travel, DevPlaces lists keys with labels, and
 * DevGoto hands a key to DevTarget, which turns it into a point. The two know the keys separately,
 * so a new place has to be added to both. DevFloor builds floors anew until one suits the request.
 */
#include <algorithm>

#include "sim/content/Content.h"
#include "sim/progress/Progress.h"
#include "sim/world/Enemy.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Prop.h"
#include "sim/world/World.h"

// Cheats and short cuts. They draw from the world's own generator: a run that used them no longer replays.
namespace Dravo::Sim {

// Returns the name of what was given, or the name after "- " if a relic was taken away because he
// already had it. Guns are never doubled: one that he holds is put in his hand.
std::string World::DevGive(ItemKind kind, std::string_view id) {
  if (kind == ItemKind::Utility) {
    player.utility = &Content::Utility(id);
    player.utilCharge = player.utility->rooms;
    return player.utility->name;
  }
  if (kind == ItemKind::Relic) {
    const RelicDef& relic = Content::Relic(id);
    const auto held = std::find(player.relics.begin(), player.relics.end(), &relic);
    if (held == player.relics.end()) {
      AddItem(kind, id);
      return relic.name;
    }
    player.relics.erase(held);
    // Erasing the relic leaves this value behind, so it is reset by hand before the stats are
    // worked out again.
    if (relic.Alone().medal) player.medalBase = 0;
    Recalc();
    if (relic.Alone().compass2) ArmVault(true);
    return "- " + relic.name;
  }
  const WeaponDef& weapon = Content::Weapon(id);
  const auto held = std::find_if(player.weapons.begin(), player.weapons.end(),
                                 [&](const WeaponInst& gun) { return gun.def == &weapon; });
  if (held == player.weapons.end()) {
    AddItem(kind, id);
  } else {
    // The distance from the start of the list is the index that `cur` needs.
    player.cur = int(held - player.weapons.begin());
    // A reload that was under way belonged to the gun he held before.
    player.reloading = false;
  }
  return weapon.name;
}

void World::DevRefill() {
  player.hp = player.maxHp;
  // Gold piles up with each call, whereas keys and dynamite are topped up to 9 and never lowered.
  player.gold += 500;
  player.keys = std::max(player.keys, 9);
  player.dynamite = std::max(player.dynamite, 9);
  if (player.utility) player.utilCharge = player.utility->rooms;
  for (WeaponInst& gun : player.weapons) {
    gun.mag = gun.Cap();
    // Spare rounds are left alone for guns that never run out.
    if (!gun.Infinite()) gun.ammo = gun.def->maxAmmo;
  }
  player.reloading = false;
}

// Falls back step by step: the room under his feet, the current room, then the nearest center. He
// may stand in a doorway, where RoomAt can yield -1.
int World::DevRoom() const {
  const int under = map->RoomAt(player.pos);
  if (under != -1) return under;
  if (curRoom != -1) return curRoom;
  int nearest = -1;
  for (const Room& room : map->rooms) {
    // An unopened secret room must not be chosen for being near.
    if (room.secret && !room.opened) continue;
    if (nearest < 0 || DistSq(room.center, player.pos) < DistSq(map->rooms[size_t(nearest)].center, player.pos)) {
      nearest = room.id;
    }
  }
  return nearest;
}

int World::DevSpawn(std::string_view id, int n) {
  const EnemyDef& def = Content::Enemy(id);
  const int room = DevRoom();
  // No room, or a count of zero or less, spawns nothing and draws no random numbers.
  if (room < 0 || n <= 0) return 0;
  const auto around = [&](float distance) {
    const float angle = rng.Range(0, 360);
    return player.pos + Rot({1, 0}, angle) * distance;
  };
  for (int i = 0; i < n; ++i) {
    // Starting on the player marks that no spot has been found yet, which the test after the loop
    // relies on.
    Vec2 at = player.pos;
    for (int tries = 0; tries < 24; ++tries) {
      const float angle = rng.Range(0, 360);
      const float distance = rng.Range(3.5f, 6);
      const Vec2 p = player.pos + Rot({1, 0}, angle) * distance;
      // The spot must lie in the same room, so that enemies do not appear behind a wall. The extra
      // 0.1 keeps them off the edges.
      if (map->RoomAt(p) != room || CircleBlocked(p, def.radius + 0.1f, !def.flying, def.flying)) continue;
      at = p;
      break;
    }
    // Reached when all 24 tries failed. It draws one more angle and lets ClosestFree settle the
    // place.
    if (DistSq(at, player.pos) < 1e-10f) at = ClosestFree(around(3), def.radius);
    SpawnEnemy(def, at, room, 0.5f + 0.08f * float(i))->alerted = true;
  }
  return n;
}

void World::DevPapers(int n) {
  DropPapers(player.pos + Vec2{1.6f, 0}, n);
}

std::string World::DevBounty() {
  if (floorBoss.empty() || run.town) return {};
  // The run and the progress get the same boss, and the bounty counts as open again.
  run.bounty = progress->accepted = floorBoss;
  run.bountyDone = false;
  return Content::Enemy(floorBoss).name;
}

static const Room* FirstOf(const FloorMap& map, RoomType type) {
  for (const Room& room : map.rooms) {
    if (room.type == type) return &room;
  }
  return nullptr;
}
static const Room* NextFight(const FloorMap& map) {
  // Goes by the order of the list, not by distance, so it is the first uncleared fight and not the
  // closest.
  for (const Room& room : map.rooms) {
    if (room.type == RoomType::Combat && !room.cleared) return &room;
  }
  return nullptr;
}
static const Prop* StiltHouse(const World& w) {
  for (const Prop* prop : w.props) {
    if (prop->art == "stilthouse") return prop;
  }
  return nullptr;
}

// The order here is the order of the list returned. The camp is always on it, the others only if
// this floor has them.
std::vector<std::pair<Id, Id>> World::DevPlaces() {
  const bool secret =
      std::any_of(map->rooms.begin(), map->rooms.end(), [](const Room& r) { return r.secret && !r.vault; });
  std::vector<std::pair<Id, Id>> places{{"start", "Camp"}};
  if (FirstOf(*map, RoomType::Shop)) places.push_back({"shop", "General Store"});
  if (FirstOf(*map, RoomType::Treasure)) places.push_back({"chest", "Chest room"});
  if (FirstOf(*map, RoomType::Encounter)) places.push_back({"encounter", "Roadside encounter"});
  if (secret) places.push_back({"secret", "Secret room"});
  if (VaultLink()) places.push_back({"vault", "The vault"});
  if (!boats.empty()) places.push_back({"lake", "Lake and boat"});
  if (StiltHouse(*this)) places.push_back({"stilt", "Stilt house"});
  if (NextFight(*map)) places.push_back({"fight", "Next fight"});
  if (FirstOf(*map, RoomType::Boss)) places.push_back({"boss", "Boss door"});
  return places;
}

// Just outside the door nearest to the player.
static Vec2 Outside(const World& w, const Room& room) {
  if (room.doors.empty()) return room.center;
  Vec2 door = MiddleOf(room.doors[0]);
  for (const Int2 tile : room.doors) {
    // Compares squared distances, which gives the same order as true ones without a root.
    if (DistSq(MiddleOf(tile), w.player.pos) < DistSq(door, w.player.pos)) door = MiddleOf(tile);
  }
  return door + Normalized(door - room.center) * 1.5f;
}

// In front of a sealed wall, on the near side.
static Vec2 Before(const World& w, const Link& link) {
  const std::vector<Room>& rooms = w.map->rooms;
  const Room& near = rooms[size_t(rooms[size_t(link.b)].secret ? link.a : link.b)];
  // Reads the second tile of the link, so callers must first make sure that there are at least
  // two.
  const Vec2 wall = MiddleOf(link.tiles[1]);
  return wall + Normalized(near.center - wall) * 2.2f;
}

// Returns none for an unknown key or a place that this floor lacks. It is not a mere question: the
// vault hands out a relic on the way, so call it only when he is really to travel.
static std::optional<Vec2> DevTarget(World& w, std::string_view key) {
  const FloorMap& map = *w.map;
  const auto below = [](const Room* room, float y) {
    return room ? std::optional(room->center - Vec2{0, y}) : std::nullopt;
  };
  const auto outside = [&](const Room* room) { return room ? std::optional(Outside(w, *room)) : std::nullopt; };
  if (key == "start") return map.rooms[size_t(map.start)].center;
  if (key == "shop") return below(FirstOf(map, RoomType::Shop), 2);
  if (key == "chest") return below(FirstOf(map, RoomType::Treasure), 1.6f);
  if (key == "encounter") return below(FirstOf(map, RoomType::Encounter), 2);
  if (key == "boss") return outside(FirstOf(map, RoomType::Boss));
  if (key == "fight") return outside(NextFight(map));
  if (key == "lake" && !w.boats.empty()) return w.boats[0]->pos - Vec2{0, 2.5f};
  if (key == "stilt" && StiltHouse(w)) return StiltHouse(w)->pos - Vec2{0, 2.2f};
  if (key == "vault") {
    const Link* link = w.VaultLink();
    if (!link || link->tiles.size() < 2) return {};
    // Given only after the link has been found, so he gets no relic on a floor without a vault.
    if (!w.player.st.compass2) w.AddItem(ItemKind::Relic, "amulet_compass");
    if (link->sealedShut) return Before(w, *link);
    return map.rooms[size_t(map.rooms[size_t(link->b)].vault ? link->b : link->a)].center - Vec2{0, 1.5f};
  }
  if (key == "secret") {
    for (const Link& link : map.links) {
      // If neither end is secret this picks b, and the next line passes over the link.
      const Room& room = map.rooms[size_t(map.rooms[size_t(link.a)].secret ? link.a : link.b)];
      if (link.vault || link.tiles.size() < 2 || !room.secret || room.vault) continue;
      return link.sealedShut ? Before(w, link) : room.center;
    }
  }
  return {};
}

bool World::DevGoto(std::string_view key) {
  // He must be off cart and boat before his position is set. This happens before the key is looked
  // up, so a false result can still leave him on foot and at rest.
  if (player.cart) LeaveCart();
  if (player.boat) LeaveBoat();
  player.chargeT = player.rollT = player.horseT = player.horseWait = player.pullT = player.fallT = 0;
  player.vel = {};
  const std::optional<Vec2> target = DevTarget(*this, key);
  if (!target) return false;
  player.pos = ClosestFree(*target, player.r);
  // ClosestFree may settle on water near the boat. Then the search starts again from 4 below it
  // instead of 2.5.
  if (key == "lake" && Wet(player.pos)) player.pos = ClosestFree(boats[0]->pos - Vec2{0, 4}, player.r);
  for (Room& room : map->rooms) room.discovered |= !room.secret || room.opened;
  return true;
}

void World::DevFloor(std::string_view biomeKey, std::string_view guard, bool wantLake) {
  const BiomeDef& biome = Content::BiomeByKey(biomeKey);
  run.town = run.tutorial = false;
  // Read while the floor is built, so it is set first and emptied after the loop. An empty guard
  // leaves the bounty of the run as it is.
  devBoss = guard;
  if (!guard.empty()) run.bounty.clear();
  for (int setups = 0; setups < 12; ++setups) {
    devSalt += 7919;
    // An empty path is left alone, as there is no entry to take off.
    if (!run.path.empty()) run.path.pop_back();
    NewFloor(biome.stage, biome.key);
    // One pass is enough unless a lake is wanted. After 12 floors without boats the last is kept.
    if (!wantLake || !boats.empty()) break;
  }
  devBoss.clear();
  player.hp = player.maxHp;
}

}  // namespace Dravo::Sim
