/*
 * Carries out the commands of the developer panel on a running world: handing out items,
 * refilling, spawning enemies, travelling and building floors. Most are thin and pass the work on
 * to the functions that the game uses itself. Travel rests on the table Places, where each row has
 * a function that finds its spot on this floor or returns none. DevPlaces lists the rows that have
 * a spot, and DevGoto moves the player to one of them, so a new row serves both.
 */
#include <algorithm>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Stats.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Spawning.h"
#include "sim/floors/Lakes.h"
#include "sim/floors/Rails.h"
#include "sim/floors/Setup.h"
#include "sim/player/Recalc.h"
#include "sim/player/Trigger.h"
#include "sim/progress/Progress.h"
#include "sim/state/Buffs.h"
#include "sim/state/Enemy.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Vault.h"
#include "sim/world/World.h"

// Cheats and short cuts. They draw from the world's own generator: a run that used them no longer replays.
namespace Dravo::Sim {

// A relic is switched on and off: giving one that he holds takes it away, and the answer then
// starts with "- ". A gun that he holds is drawn instead of added twice. A utility replaces the
// one before and comes fully charged.
std::string DevGive(World& w, ItemKind kind, std::string_view id) {
  if (kind == ItemKind::Utility) {
    w.player.utility = &Content::Utility(id);
    w.player.utilCharge = w.player.utility->rooms;
    return w.player.utility->name;
  }
  if (kind == ItemKind::Relic) {
    const RelicDef& relic = Content::Relic(id);
    // Items are compared by the address of their definition in Content, not by id.
    const auto held = std::find(w.player.relics.begin(), w.player.relics.end(), &relic);
    if (held == w.player.relics.end()) {
      AddItem(w, kind, id);
      return relic.name;
    }
    w.player.relics.erase(held);
    // This value lies outside the list of relics, so erasing the relic does not clear it. It is
    // reset before Recalc runs.
    if (relic.Alone().medal) w.player.buffs->medalBase = 0;
    Recalc(w);
    if (relic.Alone().findsVault) ArmVault(w, true);
    return "- " + relic.name;
  }
  const WeaponDef& weapon = Content::Weapon(id);
  const auto held = std::find_if(w.player.weapons.begin(), w.player.weapons.end(),
                                 [&](const WeaponInst& gun) { return gun.def == &weapon; });
  if (held == w.player.weapons.end()) {
    AddItem(w, kind, id);
  } else {
    SwapTo(w, int(held - w.player.weapons.begin()));
  }
  return weapon.name;
}

void DevRefill(World& w) {
  w.player.hp = w.player.maxHp;
  w.player.gold += 500;
  // Keys and dynamite are only raised to 9, so 3 become 9 and 12 stay 12, while gold grows by 500
  // at each call.
  w.player.keys = std::max(w.player.keys, 9);
  w.player.dynamite = std::max(w.player.dynamite, 9);
  if (w.player.utility) w.player.utilCharge = w.player.utility->rooms;
  for (WeaponInst& gun : w.player.weapons) {
    gun.mag = gun.Cap();
    if (!gun.Infinite()) gun.ammo = gun.def->maxAmmo;
  }
  // The magazines are full now, so a reload under way has nothing left to do.
  w.player.trigger->reloading = false;
}

// Picks the room for new enemies: the one under the player, else the current one, else the one
// with the nearest center. Secret rooms not yet opened do not count for the last. Returns -1 if
// none is left.
static int DevRoom(const WorldState& w) {
  const int under = w.map->RoomAt(w.player.pos);
  if (under != -1) return under;
  if (w.curRoom != -1) return w.curRoom;
  int nearest = -1;
  for (const Room& room : w.map->rooms) {
    if (room.secret && !room.opened) continue;
    // The test for a negative index comes first and keeps -1 from being used on the list.
    if (nearest < 0 || DistSq(room.center, w.player.pos) < DistSq(w.map->rooms[size_t(nearest)].center, w.player.pos)) {
      nearest = room.id;
    }
  }
  return nearest;
}

int DevSpawn(World& w, std::string_view id, int n) {
  const EnemyDef& def = Content::Enemy(id);
  const int room = DevRoom(w);
  if (room < 0 || n <= 0) return 0;
  const auto around = [&](float distance) {
    const float angle = w.rng.Range(0, 360);
    return w.player.pos + Rot({1, 0}, angle) * distance;
  };
  for (int i = 0; i < n; ++i) {
    Vec2 at = w.player.pos;
    // Up to 24 random spots are tried, each 3.5 to 6 away. One is taken if it lies in the chosen
    // room and has space for the body plus a margin of 0.1. Props do not hinder flying enemies.
    for (int tries = 0; tries < 24; ++tries) {
      const float angle = w.rng.Range(0, 360);
      const float distance = w.rng.Range(3.5f, 6);
      const Vec2 p = w.player.pos + Rot({1, 0}, angle) * distance;
      if (w.map->RoomAt(p) != room || w.CircleBlocked(p, def.radius + 0.1f, !def.flying, def.flying)) continue;
      at = p;
      break;
    }
    // An accepted spot is at least 3.5 away, so `at` is still on the player only if all tries
    // failed. Then a free place near a point 3 away has to do, and the room is no longer checked.
    if (DistSq(at, w.player.pos) < 1e-10f) at = w.ClosestFree(around(3), def.radius);
    // The last argument grows with each enemy: 0.5, 0.58, 0.66 and so on.
    SpawnEnemy(w, def, at, room, 0.5f + 0.08f * float(i))->alerted = true;
  }
  return n;
}

void DevPapers(World& w, int n) {
  DropPapers(w, w.player.pos + Vec2{1.6f, 0}, n);
}

std::string DevBounty(World& w) {
  // Without a boss on this floor, or in town, nothing changes and the text is empty.
  if (w.floorBoss.empty() || w.run.town) return {};
  w.run.bounty = w.progress->accepted = w.floorBoss;
  w.run.bountyDone = false;
  return Content::Enemy(w.floorBoss).name;
}

static const Room* FirstOf(const FloorMap& map, RoomType type) {
  for (const Room& room : map.rooms) {
    if (room.type == type) return &room;
  }
  return nullptr;
}
static const Room* NextFight(const FloorMap& map) {
  for (const Room& room : map.rooms) {
    if (room.type == RoomType::Combat && !room.cleared) return &room;
  }
  return nullptr;
}
static const Prop* StiltHouse(const WorldState& w) {
  for (const Prop* prop : w.props) {
    if (prop->role == Prop::StiltHouse) return prop;
  }
  return nullptr;
}

// Just outside the door nearest to the player.
static Vec2 Outside(const WorldState& w, const Room& room) {
  if (room.doors.empty()) return room.center;
  Vec2 door = MiddleOf(room.doors[0]);
  for (const Int2 tile : room.doors) {
    if (DistSq(MiddleOf(tile), w.player.pos) < DistSq(door, w.player.pos)) door = MiddleOf(tile);
  }
  // The way from the center to the door points outwards. With the center at (10, 10) and the door
  // at (10, 15) the spot is (10, 16.5).
  return door + Normalized(door - room.center) * 1.5f;
}

// In front of a sealed wall, on the side that is not secret.
static Vec2 BesideSealedWall(const WorldState& w, const Link& link) {
  const std::vector<Room>& rooms = w.map->rooms;
  // If the room at end b is secret the near one is a, otherwise b.
  const Room& near = rooms[size_t(rooms[size_t(link.b)].secret ? link.a : link.b)];
  const Vec2 wall = link.Door();
  return wall + Normalized(near.center - wall) * 2.2f;
}

namespace {

using Spot = std::optional<Vec2>;

// Takes y off the center, so 0 gives the center itself. No room gives no spot, which is how a
// place counts as absent.
Spot Below(const Room* room, float y) {
  return room ? Spot(room->center - Vec2{0, y}) : Spot();
}
Spot AtDoor(const WorldState& w, const Room* room) {
  return room ? Spot(Outside(w, *room)) : Spot();
}
Spot Lake(World& w) {
  if (w.boats.empty()) return {};
  const Vec2 boat = w.boats[0]->pos, shore = w.ClosestFree(boat - Vec2{0, 2.5f}, w.player.r);
  // ClosestFree returns the point it was given if it finds nothing free, so the shore may still be
  // wet. Then a point farther from the boat is used.
  return w.Wet(shore) ? boat - Vec2{0, 4} : shore;
}
Spot Vault(World& w) {
  const Link* link = VaultLink(w);
  if (!link || link->tiles.size() < 2) return {};
  // While the wall is sealed he is put in front of it, and afterwards inside the vault.
  if (link->sealedShut) return BesideSealedWall(w, *link);
  const std::vector<Room>& rooms = w.map->rooms;
  return Below(&rooms[size_t(rooms[size_t(link->b)].vault ? link->b : link->a)], 1.5f);
}
Spot Secret(World& w) {
  const std::vector<Room>& rooms = w.map->rooms;
  for (const Link& link : w.map->links) {
    // Takes end a if that room is secret, else b. The next line drops the link if b is not secret
    // either.
    const Room& room = rooms[size_t(rooms[size_t(link.a)].secret ? link.a : link.b)];
    if (link.vault || link.tiles.size() < 2 || !room.secret || room.vault) continue;
    return link.sealedShut ? BesideSealedWall(w, link) : room.center;
  }
  return {};
}

// DevPlaces calls `at` just to learn whether the place exists, and DevGoto calls it twice, so it
// must only look and change nothing.
struct Place {
  Id key, label;
  Spot (*at)(World&);  // none: this floor has no such place
  Id needs = {};       // the relic without which it is closed
};
constexpr Place Places[] = {
    {"start", "Camp", [](World& w) { return Below(&w.map->rooms[size_t(w.map->startRoom)], 0); }},
    {"shop", "General Store", [](World& w) { return Below(FirstOf(*w.map, RoomType::Shop), 2); }},
    {"chest", "Chest room", [](World& w) { return Below(FirstOf(*w.map, RoomType::Treasure), 1.6f); }},
    {"encounter", "Roadside encounter", [](World& w) { return Below(FirstOf(*w.map, RoomType::Encounter), 2); }},
    {"secret", "Secret room", Secret},
    {"vault", "The vault", Vault, "amulet_compass"},
    {"lake", "Lake and boat", Lake},
    {"stilt", "Stilt house",
     [](World& w) {
       const Prop* house = StiltHouse(w);
       return house ? Spot(house->pos - Vec2{0, 2.2f}) : Spot();
     }},
    {"fight", "Next fight", [](World& w) { return AtDoor(w, NextFight(*w.map)); }},
    {"boss", "Boss door", [](World& w) { return AtDoor(w, FirstOf(*w.map, RoomType::Boss)); }},
};

}  // namespace

std::vector<std::pair<Id, Id>> DevPlaces(World& w) {
  std::vector<std::pair<Id, Id>> here;
  for (const Place& place : Places) {
    if (place.at(w)) here.push_back({place.key, place.label});
  }
  return here;
}

bool DevGoto(World& w, std::string_view key) {
  // Cart and boat are left before the move. This and the resets below happen even if the place
  // turns out not to exist.
  if (w.player.cart) LeaveCart(w);
  if (w.player.boat) LeaveBoat(w);
  w.player.rodeoT = w.player.rollT = w.player.horseT = w.player.horseWait = w.player.pullT = w.player.fallT = 0;
  w.player.vel = {};
  const auto place = std::find_if(std::begin(Places), std::end(Places), [&](const Place& p) { return p.key == key; });
  // Comes before the relic is handed out, so a place that this floor lacks costs nothing and gives
  // nothing.
  if (place == std::end(Places) || !place->at(w)) return false;
  if (!place->needs.empty() && !w.HasRelic(place->needs)) AddItem(w, ItemKind::Relic, place->needs);
  // The spot is worked out again, now that the relic may have changed the world. ClosestFree
  // searches rings up to 7 * 0.6 = 4.2 away.
  w.player.pos = w.ClosestFree(*place->at(w), w.player.r);
  // Shows the rooms on the map except secret ones still closed. What was discovered before stays
  // so.
  for (Room& room : w.map->rooms) room.discovered |= !room.secret || room.opened;
  return true;
}

void DevFloor(World& w, std::string_view biomeKey, std::string_view guard, bool wantLake) {
  const BiomeDef& biome = Content::BiomeByKey(biomeKey);
  w.run.town = w.run.tutorial = false;
  // Has to be set before NewFloor, and is cleared after the loop so that it does not linger for
  // later floors.
  w.devBoss = guard;
  if (!guard.empty()) w.run.bounty.clear();
  // Without wantLake the first floor is kept. With it, up to 12 are built until one has boats, and
  // if none has, the last one stays.
  for (int setups = 0; setups < 12; ++setups) {
    // Every try gets a salt of its own.
    w.devSalt += 7919;
    if (!w.run.path.empty()) w.run.path.pop_back();
    NewFloor(w, biome.stage, biome.key);
    if (!wantLake || !w.boats.empty()) break;
  }
  w.devBoss.clear();
  w.player.hp = w.player.maxHp;
}

}  // namespace Dravo::Sim
