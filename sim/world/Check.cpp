/*
 * Walks the state of a world and returns the first broken rule as a short text, or an empty one if
 * every check passes. World::Check sets up one Invariants and runs Rooms, Rider and Others in that
 * order. They share the field `broken`, which the first failure fills and later ones leave alone.
 * Nothing in the world is changed.
 */
#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "sim/base/List.h"
#include "sim/content/Content.h"
#include "sim/state/Bomb.h"
#include "sim/state/Bullet.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"

// What must hold in every world between two ticks. Tests and the bot check it after each tick, the game never does.
namespace Dravo::Sim {
namespace {

struct Invariants {
  const World& w;
  // Empty as long as no check has failed, so it is both the message and the flag.
  std::string broken = {};

  // Builds the text from the kind of thing, its id and the complaint: "enemy", 12 and "is nowhere"
  // give "enemy 12: is nowhere". A negative id is left out, as in "rider: is nowhere". A failure
  // does not stop the caller, who goes on to the next check.
  void Must(bool holds, const char* what, const char* of = "", int id = -1) {
    if (holds || !broken.empty()) return;
    broken = std::string(of) + (id < 0 ? "" : " " + std::to_string(id)) + (*of ? ": " : "") + what;
  }
  static bool Finite(Vec2 v) { return std::isfinite(v.x) && std::isfinite(v.y); }
  bool IsRoom(int id) const { return id >= 0 && size_t(id) < w.map->rooms.size(); }

  // Each entity is on its list once, in the order of the ids, and the dead have been swept off it.
  template <class List>
  void Ordered(const List& list, const char* of, bool swept = true) {
    // Ids must rise strictly from 1. That finds disorder and doubles in one pass: in 3, 5, 5 the
    // second 5 is not above the last one.
    int last = 0;
    for (const auto* thing : list) {
      // The walk has to end here, because the next line reads the id.
      if (!thing) return Must(false, "is none", of);
      Must(thing->id > last && thing->id < w.nextId, "is out of order, or twice on its list", of, thing->id);
      Must(Finite(thing->pos), "is nowhere", of, thing->id);
      Must(!swept || !thing->dead, "is dead and still on its list", of, thing->id);
      last = thing->id;
    }
  }
  // For lists that may be out of order: people who went indoors return to theirs later, and so do the wares of a robbed
  // store.
  template <class T>
  void InAnyOrder(const Refs<T>& things, const char* of) {
    // A copy of the pointers is sorted, so the list in the world keeps its own order.
    std::vector<const T*> list(things.begin(), things.end());
    // Comes before the sort, whose comparison reads the ids of both.
    if (Has(list, nullptr)) return Must(false, "is none", of);
    std::sort(list.begin(), list.end(), [](const auto* a, const auto* b) { return a->id < b->id; });
    // After the sort the order can only fail where two ids are equal, so this still finds doubles.
    Ordered(list, of);
  }

  void Rooms() {
    const FloorMap& map = *w.map;
    Must(w.run.town == bool(w.town), "is not what the run says", "town");
    for (size_t i = 0; i < map.rooms.size(); ++i) {
      const Room& room = map.rooms[i];
      // The id of a room is its index in the list, and other code looks rooms up by it.
      Must(room.id == int(i) && room.map == &map, "does not know its place on the map", "room", int(i));
    }
    for (const Link& link : map.links) Must(IsRoom(link.a) && IsRoom(link.b), "leads nowhere", "doorway");
    // -1 stands for no room.
    Must(w.curRoom == -1 || IsRoom(w.curRoom), "he is in a room that does not exist", "rider");
  }

  void Rider() {
    const Player& p = w.player;
    Must(Finite(p.pos) && Finite(p.vel) && Finite(p.aim), "is nowhere", "rider");
    Must(w.map->Inside(FloorInt(p.pos.x), FloorInt(p.pos.y)), "is off the map", "rider");
    Must(p.hp <= p.maxHp && p.armor >= 0 && p.armor <= Player::MostArmor, "has more hearts than he can have", "rider");
    Must(p.gold >= 0 && p.keys >= 0 && p.dynamite >= 0, "has less than nothing in his pockets", "rider");
    // This also demands at least one gun, since no index fits an empty list.
    Must(p.cur >= 0 && size_t(p.cur) < p.weapons.size(), "holds a gun that he does not have", "rider");
    for (const WeaponInst& gun : p.weapons) {
      Must(gun.def && gun.mag >= 0 && gun.ammo >= 0, "carries a gun that cannot be", "rider");
    }
    Must(!Has(p.relics, nullptr), "carries a relic that does not exist", "rider");
    Must(!p.boat || Has(w.boats, p.boat), "rows a boat that is not there", "rider");
    Must(!p.cart || Has(w.carts, p.cart), "rides a cart that is not there", "rider");
  }

  void Others() {
    Ordered(w.enemies, "enemy");
    Ordered(w.allies, "ally");
    Ordered(w.bullets, "bullet");
    Ordered(w.props, "prop");
    InAnyOrder(w.pickups, "pickup");
    // Chests may stay on their list when dead, so only their order, ids and places are checked.
    Ordered(w.chests, "chest", false);
    Ordered(w.hazards, "hazard");
    Ordered(w.bombs, "bomb");
    InAnyOrder(w.npcs, "person");
    Ordered(w.cavalry, "cavalry");
    Ordered(w.bouncers, "thrown thing");
    for (const Enemy* e : w.enemies) {
      Must(e->def && std::isfinite(e->hp) && Finite(e->vel) && Finite(e->aim), "cannot be", "enemy", e->id);
      Must(e->room == -1 || IsRoom(e->room), "belongs to a room that does not exist", "enemy", e->id);
    }
    for (const Bullet* b : w.bullets) Must(Finite(b->vel), "flies nowhere", "bullet", b->id);
    for (const Prop* cart : w.carts) Must(cart->track, "has no rails", "cart", cart->id);
    for (const Pickup* k : w.pickups) {
      const Id id = k->itemId;
      // An empty id passes, for a pickup need not carry an item.
      const bool known = id.empty() || Content::FindWeapon(id) || Content::FindRelic(id) || Content::FindUtility(id);
      Must(known, "is an item that nobody knows", "pickup", k->id);
    }
    // A dead boss may be gone from the enemies, because the dead are swept off that list.
    Must(!w.boss || w.boss->dead || Has(w.enemies, w.boss), "fights from off the list", "boss");
    for (const std::string& id : {w.floorBoss, w.run.bounty})
      Must(id.empty() || Content::FindEnemy(id), "is nobody", "boss");
  }
};

}  // namespace

std::string World::Check() const {
  Invariants invariants{*this};
  invariants.Rooms();
  invariants.Rider();
  invariants.Others();
  return invariants.broken;
}

}  // namespace Dravo::Sim
