#include "sim/bot/Bot.h"

#include <algorithm>
#include <stdexcept>

#include "sim/combat/Hits.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Ent.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Shops.h"
#include "sim/world/World.h"

namespace Dravo::Sim {

namespace {

// How the bot fights. Distances are in tiles, chances for each tick.
constexpr float BossFirst = 12;  // a boss this near is always the target
constexpr float GunFar = 5.5f, GunNear = 3;
constexpr float DodgeWithin = 1.4f, DodgeChance = 0.08f;
constexpr float LongestLeg = 1;  // seconds from one waypoint to the next
constexpr float DynamiteChance = 0.004f, UtilityChance = 0.01f;

}  // namespace

InputState Bot::Think() {
  InputState input;
  if (const Enemy* target = Target()) {
    Fight(input, *target);
  } else {
    Explore(input);
  }
  // The bot finds its way only on foot: a cart would carry it to and fro for ever.
  if (w.player.cart || w.player.boat) input.dodge = true;
  return input;
}

Enemy* Bot::Target() const {
  const Vec2 p = w.player.pos;
  Enemy* boss = w.boss;
  if (boss && boss->Touchable() && boss->room == w.curRoom && DistSq(boss->pos, p) < BossFirst * BossFirst) {
    return boss;
  }
  // The doors stay shut until every enemy of the fight is dead, so those in another room count, too.
  const auto foe = [this](const Enemy& e) {
    const bool fights = e.room >= 0 && size_t(e.room) < w.map->rooms.size() && w.map->rooms[size_t(e.room)].fighting;
    return e.InPlay() && (e.room == w.curRoom || fights);
  };
  Enemy* nearest = nullptr;
  for (Enemy* e : w.enemies) {
    if (!foe(*e)) continue;
    if (!nearest || DistSq(e->pos, p) < DistSq(nearest->pos, p)) nearest = e;
  }
  return nearest;
}

void Bot::Fight(InputState& input, const Enemy& target) {
  Player& player = w.player;
  const Vec2 p = player.pos;
  const WeaponInst& gun = player.Weapon();

  input.aimPoint = Torso(target);
  input.fire = true;
  input.firePressed = beat % 6 == 0;
  ++beat;
  if (gun.def->hold == HoldMode::Throw || gun.def->hold == HoldMode::AllAtOnce) {
    input.fire = beat % 8 < 4;
  } else if (gun.def->Charges()) {
    input.fire = player.trigger->charge < 1;
  }
  if (gun.mag <= 0 && gun.ammo <= 0 && !gun.Infinite() && player.weapons.size() > 1) input.next = beat % 20 == 0;

  // While the bot and the enemy stand in the same place, neither hits the other: any step apart will do.
  const Vec2 dir = Dist(target.pos, p) < 0.05f ? Vec2{1, 0} : Normalized(target.pos - p);
  const Vec2 side = Rot(dir, 90) * (std::sin(0.9f * w.time) > 0 ? 1.f : -1.f);
  const bool byHand = gun.def->HandToHand();
  const float far = byHand ? 0.8f * gun.def->range + target.r : GunFar;
  const float near = byHand ? 0.4f * gun.def->range : GunNear;
  const float distance = Dist(target.pos, p);
  input.move = distance > far ? dir : distance < near ? side * 0.5f - dir : side;

  if (w.time < detour || !w.LineClear(Torso(player), input.aimPoint, /*coverBlocks=*/true)) {
    // A bird may hover where the player cannot stand.
    const Vec2 way = Steer(ways.Fits(target.pos) ? target.pos : w.ClosestFree(target.pos, player.r));
    input.move = LengthSq(way) > 0.01f ? way : Normalized(dir + input.move);
  }
  for (const Bullet* b : w.bullets) {
    if (!b->enemy || Dist(b->pos, p) >= DodgeWithin || Dot(b->vel, p - b->pos) <= 0) continue;
    if (!rng.Chance(DodgeChance)) continue;
    input.dodge = true;
    input.move = Rot(Normalized(b->vel), 90);
  }
  if (player.dynamite > 2 && RoomEnemies(w).size() > 2) input.dynamite = rng.Chance(DynamiteChance);
  if (player.utility && player.utilCharge >= player.utility->rooms) input.utility = rng.Chance(UtilityChance);
  input.reload = gun.mag <= 0;
  Unstick(input);
}

void Bot::Explore(InputState& input) {
  const Vec2 p = w.player.pos;
  input.aimPoint = p + Vec2{1, 0};
  const std::optional<Goal> goal = FindGoal();
  if (!goal) return;
  // What lies half under a table is taken from beside it.
  const bool beside = stuckFor > 0.3f || w.Blocked(goal->at, w.player.r);
  const float reach = !goal->interact ? 0.3f : beside ? 0.8f : 0.4f;
  if (Dist(goal->at, p) >= reach) {
    input.move = Steer(goal->at);
  } else if (goal->interact) {
    input.interact = beat % 20 == 0;
    ++beat;
  }
  Unstick(input);
}

// Loot, then chests, then wares, then the way on, then the next room.
std::optional<Bot::Goal> Bot::FindGoal() {
  const Player& player = w.player;
  const auto here = [&](const Ent& e) {  // and not out on a lake
    return w.curRoom != -1 && !e.dead && w.map->RoomAt(e.pos) == w.curRoom && !w.Deep(e.pos);
  };
  for (const Pickup* k : w.pickups) {
    if (k->kind == PickupKind::Item && k->price == 0 && here(*k) && Wants(*k)) return Goal{k->pos, true};
  }
  if (player.keys >= 1) {
    for (const Chest* c : w.chests) {
      if (!c->opened && here(*c)) return Goal{c->pos, true};
    }
  }
  for (const Pickup* k : w.pickups) {
    if (k->price < 1 || !here(*k) || player.gold < Price(w, *k)) continue;
    const bool useful = k->kind == PickupKind::Item ? Wants(*k) : k->kind != PickupKind::Ammo && CanUse(w, *k);
    if (useful) return Goal{k->pos, true};
  }
  for (const Npc* n : w.npcs) {
    if (n->kind == Interact::Stable) return Goal{n->pos + Vec2{0, -0.5f}, true};
  }
  return NextRoom();
}

std::optional<Bot::Goal> Bot::NextRoom() {
  const std::vector<Room>& rooms = w.map->rooms;
  // If there is a fight in another room, the bot left it through a blown wall and must go back.
  for (const Room& room : rooms) {
    if (room.fighting && room.id != w.curRoom) return Goal{w.ClosestFree(room.center, w.player.r + 0.1f), false};
  }
  const bool keep =
      wantMap == w.map->serial && wantRoom >= 0 && size_t(wantRoom) < rooms.size() && !rooms[size_t(wantRoom)].visited;
  if (!keep) {
    wantMap = w.map->serial;
    wantRoom = -1;
    const int left = Unvisited();
    for (const Room& room : rooms) {
      if (!room.discovered || room.visited || (room.secret && !room.opened)) continue;
      if (room.id == w.map->bossRoom && left > 1) continue;
      if (wantRoom < 0 || DistSq(room.center, w.player.pos) < DistSq(rooms[size_t(wantRoom)].center, w.player.pos)) {
        wantRoom = room.id;
      }
    }
    if (wantRoom < 0) wantRoom = w.map->bossRoom;
  }
  if (wantRoom < 0 || size_t(wantRoom) >= rooms.size()) return std::nullopt;
  const Vec2 middle = w.ClosestFree(rooms[size_t(wantRoom)].center, w.player.r + 0.1f);
  if (!w.Deep(middle) && rooms[size_t(wantRoom)].Contains(middle, 1)) return Goal{middle, false};
  // The room is all lake: the shore behind its nearest door will do.
  Vec2 shore = middle;
  for (const Link& link : w.map->links) {
    if (!link.OpensTo(wantRoom)) continue;
    Vec2 at = link.EntryTo(wantRoom);
    const Vec2 inward = Normalized(at - link.EntryTo(link.a + link.b - wantRoom));
    while (w.map->RoomAt(at) != wantRoom) at += inward;
    at += inward * 1.3f;
    if (shore == middle || DistSq(at, w.player.pos) < DistSq(shore, w.player.pos)) shore = at;
  }
  return Goal{w.ClosestFree(shore, w.player.r + 0.1f), false};
}

Vec2 Bot::Steer(Vec2 goal) {
  const Vec2 p = w.player.pos;
  const Int2 to = CellOf(goal, BotPath::Cell);
  // A player who cannot turn sharply may circle around a waypoint for ever. A new path from where he is now ends that.
  const bool late = w.time - legSince > LongestLeg;
  if (!path || path->empty() || to != pathGoal || late) {
    if (w.time >= nextPlan) {
      path = ways.Find(p, to);
      pathGoal = to;
      legSince = w.time;
      nextPlan = w.time + 0.25f;
    }
    if (!path) return Normalized(goal - p);
  }
  const auto next = [&] {
    if (path->empty()) return goal;
    const Int2 cell = path->front();
    return ways.StandingSpot(cell).value_or(MiddleOf(cell, BotPath::Cell));
  };
  if (!path->empty() && Dist(next(), p) < BotPath::Arrived) {
    path->erase(path->begin());
    legSince = w.time;
  }
  return Normalized(next() - p);
}

// A bot that walks without getting anywhere turns by a random angle and looks for a new path.
void Bot::Unstick(InputState& input) {
  if (Dist(w.player.pos, lastPos) >= 0.25f || LengthSq(input.move) <= 0.1f) {
    stuckFor = 0;
    lastPos = w.player.pos;
    return;
  }
  stuckFor += World::DT;
  if (stuckFor <= 0.6f) return;
  detour = w.time + 2;
  input.move = Rot(input.move, rng.Range(-120, 120));
  input.dodge |= !path;  // boards a boat: the bot may stand on an islet, beside the one that brought it there
  path.reset();
  if (stuckFor > 1.5f) stuckFor = 0;
}

bool Bot::Wants(const Pickup& k) const {
  switch (k.itemKind) {
    case ItemKind::Weapon:
      return w.player.weapons.size() < 99;
    case ItemKind::Relic:
      return true;
    case ItemKind::Utility:
      return !w.player.utility;
  }
  return false;
}

int Bot::Unvisited() const {
  return int(std::count_if(w.map->rooms.begin(), w.map->rooms.end(), [](const Room& r) { return !r.visited; }));
}

void BotTick(World& w, Bot& bot) {
  w.Tick(bot.Think());
  if (const std::string broken = w.Check(); !broken.empty()) throw std::logic_error(broken);
}

}  // namespace Dravo::Sim
