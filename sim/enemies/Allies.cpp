/*
 * Moves the player's companions and lets them fight, one tick at a time. Each ally is built by
 * AddAlly; people are then handed to Arrive, which sets them at a door, while beasts and ghosts
 * start where they are placed. UpdateAllies drives the living ones through UpdateAlly, whose
 * checks run in a fixed order: a ghost out of its room, the spawn delay, the lifetime, walking in,
 * catching up with the player, and only then fighting or falling in behind him. An ally who leaves
 * is only marked dead, so the loops over allies have to heed that flag. UpdateCavalry works apart
 * from all this.
 */
#include "sim/enemies/Allies.h"

#include <algorithm>

#include "sim/combat/Firing.h"
#include "sim/combat/Flight.h"
#include "sim/combat/Hits.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Bosses.h"
#include "sim/enemies/Brains.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/enemies/Voss.h"
#include "sim/state/Bullet.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/world/Navigation.h"
#include "sim/world/World.h"

// Those who fight beside the player: deputies, agents, posse riders, ghosts and tamed beasts.
namespace Dravo::Sim {

namespace {

constexpr uint32_t Sand = 0xFFE0D0B0;  // the colour of what they say
// Tiles from the player. An ally who is farther away catches up with him first.
constexpr float TooFar = 16, FlyerTooFar = 13, NextRoomTooFar = 2.5f;

// The test for dead lets the event go out only once, though both UpdateAlly and DismissGhosts may
// end the same ghost.
void GhostGone(World& w, Ally& a) {
  if (a.dead) return;
  a.dead = true;
  w.Emit(GhostGoneEvent{Torso(a), /*large=*/a.def->scale > 1});
}

// Aim and facing follow the step really made, not the one wished for. An ally who is stuck moves
// less than 0.001 tiles and keeps his old aim, as so short a step gives no useful direction.
void AllyWalk(World& w, Ally& a, Vec2 to, float speed, float dt) {
  const Vec2 before = a.pos;
  Walk(w, a, to, speed, dt);
  const Vec2 step = a.pos - before;
  if (LengthSq(step) <= 1e-6f) return;
  a.aim = Normalized(step);
  a.TurnTo(step, 0.004f);
}

// Compares squared distances. A cowering enemy gets 400 on top, the square of 20 tiles: one that
// cowers 3 tiles away counts 409 and loses to a fighting one 15 tiles away, which counts 225. It
// is still chosen when nobody better is there. Returns null if no enemy in the current room can be
// touched.
Enemy* AllyTarget(World& w, Ally& a) {
  Enemy* target = nullptr;
  float best = 0;
  for (Enemy* e : w.enemies) {
    if (!e->Touchable() || e->room != w.curRoom) continue;
    const float far = DistSq(e->pos, a.pos) + (e->ails.cower ? 400.f : 0.f);
    if (target && far >= best) continue;
    target = e;
    best = far;
  }
  return target;
}

// The end of an ally whose time is up. Ghosts go their own way through GhostGone, and only a
// deputy says goodbye.
void Vanish(World& w, Ally& a) {
  if (a.Ghost()) return GhostGone(w, a);
  a.dead = true;
  w.Emit(HitThingEvent{a.pos + Vec2{0, 0.4f}, {0, 1}, HitThingEvent::Heavy});
  if (a.kind == AllyKind::Deputy) w.TellAt(a.pos + Vec2{0, 1.8f}, "Back to the office.", Sand);
}

// Catches up with the player. Returns whether that is all that the ally does in this tick.
bool KeepUp(World& w, Ally& a, float dt) {
  const float d = Dist(w.player.pos, a.pos);
  if (a.def->flying) {
    // A flyer is set down beside the player instead of walking. The angle depends on its id, so
    // that several flyers do not land on one spot. It then returns false, and the flyer can look
    // for a new target in the same tick.
    if (d > FlyerTooFar) {
      a.pos = w.ClosestFree(w.player.pos + Rot({1, 0}, 67 * float(a.id)) * 1.2f, a.r);
      a.target = nullptr;
    }
    return false;
  }
  // Being in another room is not enough: within 2.5 tiles he may just be following through a door.
  const bool elsewhere = w.map->RoomAt(a.pos) != w.curRoom && d > NextRoomTooFar;
  const bool caught = w.Blocked(a.pos, a.r);  // in a door that has shut
  if (d <= TooFar && !elsewhere && !caught) return false;
  a.target = nullptr;
  NavDir(w, a, a.walk, 7000, w.player.pos);  // searches farther than Walk does
  AllyWalk(w, a, w.player.pos, d < 5 ? 6 : 8.5f, dt);
  // Counts only unbroken time without a path or stuck in something; one good tick sets it back to
  // 0. After 0.8 seconds, or beyond 45 tiles, he gives up walking and comes in anew through a
  // door.
  a.lostT = a.walk.pathLost || caught ? a.lostT + dt : 0;
  if (d > 45 || a.lostT > 0.8f) Arrive(w, &a);
  return true;
}

// Gives posse.size() for an ally who is not in the list, and 0 when there is no such fight. The
// caller must therefore bring the result into the range of its table, as TakePosition does with &
// 3.
size_t PlaceInPosse(const WorldState& w, const Ally& a) {
  if (!w.voss) return 0;
  const auto& posse = w.voss->posse;
  return size_t(std::find(posse.begin(), posse.end(), &a) - posse.begin());
}

// Behind the player, when there is no enemy to fight.
void FallIn(World& w, Ally& a, float dt) {
  // Three places by id, 50 degrees apart and 1.3 tiles behind the player's aim. The 0.6 tiles of
  // slack below keep an ally from shuffling at every small turn of the player.
  static constexpr float Ranks[] = {-50, 0, 50};
  const Vec2 goal = w.player.pos - Rot(w.player.aim, Ranks[a.id % 3]) * 1.3f;
  if (Dist(a.pos, goal) > 0.6f) AllyWalk(w, a, goal, Dist(w.player.pos, a.pos) > 5 ? 7.5f : 4.6f, dt);
}

// Needs a target. Walks until the bodies are within 0.35 tiles of touching: with radii of 0.3 and
// 0.5 he strikes from 1.15 tiles. fireT serves as the pause between blows here.
void StrikeByHand(World& w, Ally& a, float speed, float dt) {
  Enemy& target = *a.target;
  if (Dist(a.pos, target.pos) > a.r + target.r + 0.35f) return AllyWalk(w, a, target.pos, 1.2f * speed, dt);
  if (a.fireT > 0) return;
  a.fireT = 0.75f;
  HurtEnemy(w, target, a.dmg, a.aim * 1.5f);
  w.Emit(BiteEvent{target.pos});
}

// The last fight's posse spreads out around the enemy that it attacks.
void TakePosition(World& w, Ally& a, float speed, bool clear, float dt) {
  static constexpr float Angles[] = {205, -25, 150, 30};
  const size_t index = PlaceInPosse(w, a);
  const Enemy& target = *a.target;
  Vec2 spot = a.pos;
  // Tries six distances on his own bearing, from 9.5 down to 4.5 tiles, and takes the farthest
  // that lies in the target's room and is not blocked. If none fits, spot stays where he stands,
  // and he holds his ground while his line is clear.
  for (float r = 9.5f; r >= 4.5f; r -= 1) {
    const Vec2 p = target.pos + Rot({1, 0}, Angles[index & 3]) * r;
    if (!w.map->rooms[size_t(target.room)].Contains(p, 1.3f) || w.Blocked(p, a.r)) continue;
    spot = p;
    break;
  }
  // Without a clear line the place is worth nothing, so he walks at the enemy until he sees it.
  if (!clear) {
    AllyWalk(w, a, target.pos, 1.25f * speed, dt);
  } else if (Dist(a.pos, spot) > 1.4f) {
    AllyWalk(w, a, spot, 1.25f * speed, dt);
  }
}

// Comes closer until the line is clear and the target within 6.5 tiles, backs off at full speed
// under 3, and in between circles at 45% of his speed. Odd and even ids start round in opposite
// directions, and TurnedBack reverses the way. Relies on FightFrom having just pointed a.aim at
// the target.
void KeepDistance(World& w, Ally& a, float speed, bool clear, float dt) {
  const Enemy& target = *a.target;
  const float d = Dist(a.pos, target.pos);
  if (!clear || d > 6.5f) return AllyWalk(w, a, target.pos, speed, dt);
  const bool odd = a.id % 2 != 0;
  const Vec2 dir = d < 3 ? -a.aim : Rot(a.aim, odd != TurnedBack(w, a) ? -90 : 90) * 0.45f;
  GoRound(w, a, dir * (speed * dt));
}

void FireGun(World& w, Ally& a) {
  const WeaponDef& gun = *a.gun;
  const Vec2 from = Torso(a) + a.aim * 0.5f;
  const int n = std::max(gun.pellets, 1);
  for (int k = 0; k < n; ++k) {
    // A single bullet strays at random by up to half the spread. Several are laid out evenly over
    // all of it: 3 pellets with a spread of 4 fly at -4, 0 and 4 degrees. The case n == 1 also
    // avoids dividing by zero.
    const float angle =
        n == 1 ? w.rng.Range(-gun.spread, gun.spread) * 0.5f : -gun.spread + 2 * gun.spread * float(k) / float(n - 1);
    ExtraBullet(w, gun, from, Rot(a.aim, angle), gun.damage * a.gunMul);
  }
  ++a.shots;
  // Allies shoot a little slower than the gun allows, and never faster than every 0.322 seconds.
  // An interval of 0.3 becomes 0.345.
  a.fireT = std::max(gun.interval, 0.28f) * 1.15f;
  // There is no real magazine: after every magSize shots the pause just grows by the reload time.
  // The lower limit of 1 keeps the remainder defined for a gun without a magazine.
  if (a.shots % std::max(gun.magSize, 1) == 0) a.fireT += gun.reload;
  w.Emit(EnemyShotEvent{a.id, from, a.aim, true});
}

// For allies without a gun, such as ghosts of shooting enemies. They fire twice as often as their
// EnemyDef says, but wait at least 0.7 seconds: a fireEvery of 2 gives 1 second, one of 1 gives
// 0.7.
void FirePlain(World& w, Ally& a) {
  const Vec2 from = Torso(a) + a.aim * 0.5f;
  const float angle = w.rng.Range(-5, 5);
  FireBullet(w, from, Rot(a.aim, angle), 14, a.dmg, /*enemy=*/false, 1)->looksGolden = a.Ghost();
  a.fireT = std::max(a.def->fireEvery * 0.5f, 0.7f);
  w.Emit(EnemyShotEvent{a.id, from, a.aim, true});
}

// The caller makes sure that there is a target. Aim is set first, because moving, striking and
// shooting all read it; when the two stand on one spot the old aim stays, as there is no direction
// to take. Moving goes on in every tick, and a shot comes on top of it.
void FightFrom(World& w, Ally& a, float dt) {
  const Vec2 way = Torso(*a.target) - PlainTorso(a);
  if (Length(way) > 0.01f) a.aim = Normalized(way);
  a.TurnTo(way);
  const float speed = std::max(a.def->speed, 3.f) * (a.kind == AllyKind::Beast || a.Ghost() ? 1.25f : 1.1f);
  if (a.melee) return StrikeByHand(w, a, speed, dt);
  const bool posse = a.kind == AllyKind::Posse;
  const bool clear = w.LineClear(PlainTorso(a), Torso(*a.target), /*coverBlocks=*/true);
  if (posse) {
    TakePosition(w, a, speed, clear, dt);
  } else {
    KeepDistance(w, a, speed, clear, dt);
  }
  // The pause in fireT has been running down in UpdateAlly all the while, so he shoots as soon as
  // the line clears.
  if (!clear || a.fireT > 0 || Dist(a.pos, a.target->pos) > (posse ? 19 : 13)) return;
  if (a.gun) {
    FireGun(w, a);
  } else {
    FirePlain(w, a);
  }
}

void UpdateAlly(World& w, Ally& a, float dt) {
  if (a.flash > 0) a.flash -= dt;
  // While he is down or mounted nothing else runs, not even his lifetime.
  if (a.down || a.mounted) {
    if (a.hitCd > 0) a.hitCd -= dt;
    return;
  }
  const int here = w.map->RoomAt(a.pos);
  // A ghost belongs to one room and ends when the player or the ghost itself is in another. Room
  // -1 means between rooms and ends nothing yet.
  if (a.Ghost() && ((w.curRoom != -1 && w.curRoom != a.home) || (here != -1 && here != a.home))) return GhostGone(w, a);
  // Stands before the lifetime on purpose: the seconds of a ghost begin only when it has fully
  // appeared.
  if (a.spawnT > 0) {
    a.spawnT -= dt;
    return;
  }
  a.fireT -= dt;
  a.hitCd -= dt;
  a.room = w.curRoom;
  // Only a positive life runs down, so an ally made with -1 stays for good.
  if (a.life > 0) {
    a.life -= dt;
    if (a.life <= 0) return Vanish(w, a);
  }
  a.telegraph = false;
  a.state = Enemy::TakePosition;
  if (a.arriving) {
    a.arriveT += dt;
    // Walks straight in, without fighting or following, until he is near his goal. The limit of 4
    // seconds frees one who is held up on the way.
    if (Dist(a.pos, a.walkTo) > 0.45f && a.arriveT <= 4) return AllyWalk(w, a, a.walkTo, 7, dt);
    a.arriving = false;
  }
  // After the test above, this holds only when the ghost or the player is between rooms. The ghost
  // then waits and does not leave its room to follow.
  if (a.Ghost() && here != w.curRoom) return;
  if (KeepUp(w, a, dt)) return;
  a.lostT = 0;
  // Has to come before FightFrom, which uses the target unchecked. A boss that dives out of sight
  // is dropped here as well.
  if (a.target && (a.target->dead || a.target->hidden || a.target->room != w.curRoom)) a.target = nullptr;
  if (!a.target) a.target = AllyTarget(w, a);
  if (a.target) {
    FightFrom(w, a, dt);
  } else {
    FallIn(w, a, dt);
  }
}

}  // namespace

// Builds one definition for each sprite and keeps it for the whole program. Allies hold a pointer
// to it, which stays good because a std::map does not move its entries when new ones are added.
const EnemyDef& PersonDef(std::string_view sprite) {
  static std::map<std::string, EnemyDef, std::less<>> defs;
  const auto known = defs.find(sprite);
  if (known != defs.end()) return known->second;
  EnemyDef def;
  def.id = "ally_" + std::string(sprite);
  def.sprite = sprite;
  def.speed = 3.4f;
  def.radius = 0.3f;
  def.hp = 20;
  def.cost = def.gold = 0;
  return defs.emplace(sprite, def).first->second;
}

// Keeps a pointer to def, which must therefore outlive the ally. Damage grows with the floor, 7 on
// floor 2, and is only a start: callers replace it, or give a gun that is used in its place.
Ally* AddAlly(World& w, const EnemyDef& def, Vec2 at, AllyKind kind, float hp, float life) {
  Ally* a = w.Make<Ally>();
  a->def = &def;
  a->pos = w.ClosestFree(at, def.radius);
  a->room = w.curRoom;
  a->hp = a->maxHp = hp;
  a->kind = kind;
  a->r = def.radius;
  a->life = life;
  a->aim = {0, -1};
  a->melee = RowOf(def.brain).byHand;
  a->dmg = 4 + 1.5f * float(w.run.floor);
  return a;
}

// Ends them at once, whatever life they have left. Only those with a name say goodbye.
void DismissAllies(World& w, AllyKind kind) {
  for (Ally* a : w.allies) {
    if (a->dead || a->kind != kind) continue;
    a->dead = true;
    w.Emit(HitThingEvent{a->pos + Vec2{0, 0.4f}, {0, 1}, HitThingEvent::Heavy});
    if (!a->name.empty()) w.TellAt(a->pos + Vec2{0, 1.8f}, "Until next time.", Sand);
  }
}

// Returns `from` itself for a room without doors.
Vec2 NearestDoor(const Room& room, Vec2 from) {
  if (room.doors.empty()) return from;
  Vec2 nearest;
  float best = 1e30f;
  for (const Int2 door : room.doors) {
    const Vec2 at = MiddleOf(door);
    if (DistSq(at, from) >= best) continue;
    best = DistSq(at, from);
    nearest = at;
  }
  return nearest;
}

// Walks in from the nearest door.
Ally* Arrive(World& w, Ally* a) {
  // Picks a goal 1.4 tiles from the player at a random angle, then starts at the door nearest to
  // the player, not to the ally. Needs a->r, so AddAlly comes first; the place that AddAlly chose
  // is overwritten.
  const float angle = w.rng.Range(0, 360);
  a->walkTo = w.ClosestFree(w.player.pos + Rot({1, 0}, angle) * 1.4f, a->r);
  const Room* room = w.CurRoom();
  const Vec2 door = room ? NearestDoor(*room, w.player.pos) : w.player.pos;
  const Vec2 inward = (room ? room->center : w.player.pos) - door;
  // Without a current room, door and middle are both the player's position, and a fixed direction
  // stands in for the missing one.
  const Vec2 u = Length(inward) < 0.1f ? Vec2{0, -1} : Normalized(inward);
  a->pos = door;
  // The doorway itself may be shut, so he starts at the first free point within 4 tiles inward, in
  // steps of a quarter tile. If all 17 are blocked, he appears near the player.
  for (int k = 0; k <= 16; ++k) {
    const Vec2 p = door + u * (0.25f * float(k));
    if (w.Blocked(p, a->r)) continue;
    a->pos = p;
    break;
  }
  if (w.Blocked(a->pos, a->r)) a->pos = w.ClosestFree(w.player.pos, a->r);
  a->arriving = true;
  a->arriveT = a->lostT = 0;
  // The old path led from where he stood before.
  a->walk.path.clear();
  return a;
}

void SummonDeputy(World& w) {
  Ally* deputy = Arrive(w, AddAlly(w, PersonDef("CH:CRANE"), w.player.pos, AllyKind::Deputy, 1, DeputyStays));
  deputy->name = "Deputy";
  deputy->gun = &Content::Weapon("schofield");
  deputy->gunMul = 1 + 0.3f * float(w.run.floor);
  w.TellRider("POSSE ON ITS WAY. STOP.", PaleGold, 1.6f);
}

// Any hero but the player's own who has a weapon to choose from; if there is none, nobody comes.
// Hat and amulet are drawn only to be named in the messages. With a hand-to-hand weapon his damage
// is the weapon's own times gunMul: 3 on floor 2 becomes 4.5.
void SummonStarRider(World& w) {
  std::vector<const HeroDef*> heroes;
  for (const HeroDef& hero : Content::Heroes) {
    if (&hero != w.player.hero && !hero.weaponOpts.empty()) heroes.push_back(&hero);
  }
  if (heroes.empty()) return;
  const HeroDef& hero = *w.rng.Pick(heroes);
  const WeaponDef& gun = Content::Weapon(w.rng.Pick(hero.weaponOpts));
  Ally* rider = Arrive(w, AddAlly(w, PersonDef("CH:" + hero.sprite), w.player.pos, AllyKind::StarRider, 1, -1));
  std::vector<std::string> gear{gun.name};
  if (!hero.hatOpts.empty()) gear.push_back(Content::Relic(w.rng.Pick(hero.hatOpts)).name);
  if (!hero.amuletOpts.empty()) gear.push_back(Content::Relic(w.rng.Pick(hero.amuletOpts)).name);
  rider->name = hero.name;
  rider->gun = &gun;
  rider->gunMul = 1 + 0.25f * float(w.run.floor);
  rider->melee = gun.HandToHand();
  if (rider->melee) rider->dmg = gun.damage * rider->gunMul;
  w.TellRider(hero.name + " rides with you", PaleGold, 2.4f);
  for (const std::string& name : gear) w.TellRider(name, Sand, 2.4f);
}

// Armed with the weapon that the player holds at this moment, at a quarter of the player's damage
// factor times the forge. Changing weapons later does not change the agent's. The duel keeps a
// pointer to him, which UpdateAllies clears when he dies.
void SummonAgent(World& w) {
  const WeaponInst& gun = w.player.Weapon();
  Ally* agent = AddAlly(w, PersonDef("CH:ENPINKERTON"), w.player.pos, AllyKind::Agent, 8, -1);
  Arrive(w, agent);
  agent->name = "Pinkerton Agent";
  agent->mortal = true;
  agent->gun = gun.def;
  agent->gunMul = w.player.st->dmg * 0.25f * gun.forge;
  agent->melee = gun.def->HandToHand();
  if (agent->melee) agent->dmg = gun.def->damage * agent->gunMul;
  w.duel->agent = agent;
  w.duel->moveATickAgo = Duel::NoneYet;
  w.TellRider("The agency sends a man.", 0xFFC8D0E8, 1.6f);
}

// The position is set again because AddAlly may have shifted it to a free spot, and the animal
// should appear exactly at pos. It always bites, whatever its brain row says.
Ally* AddBeast(World& w, const EnemyDef& def, Vec2 pos, float delay) {
  Ally* a = AddAlly(w, def, pos, AllyKind::Beast, float(def.cost) + 2, -1);
  a->pos = pos;
  a->mortal = a->melee = true;
  a->spawnT = delay;
  a->dmg = 5 + 2 * float(w.run.floor);
  w.Emit(SpawnEvent{});
  return a;
}

void RaiseGhost(World& w, const Enemy& e) {
  Ally* a = AddAlly(w, *e.def, e.pos, AllyKind::Ghost, 1, GhostStays);
  a->pos = e.pos;
  a->spawnT = 0.35f;
  a->facing = e.facing;
  const int room = w.map->RoomAt(e.pos);
  // If the enemy died between rooms, the ghost belongs to the player's room.
  a->home = room >= 0 ? room : w.curRoom;
}

void DismissGhosts(World& w) {
  for (Ally* a : w.allies) {
    if (a->Ghost()) GhostGone(w, *a);
  }
}

bool HasBeasts(const WorldState& w) {
  return std::any_of(w.allies.begin(), w.allies.end(),
                     [](const Ally* a) { return !a->dead && a->kind == AllyKind::Beast; });
}

void UpdateAllies(World& w, float dt) {
  // Goes by index and asks for the size each time, because a blow struck by an ally may add
  // another to the list.
  for (size_t i = 0; i < w.allies.size(); ++i) {
    if (!w.allies[i]->dead) UpdateAlly(w, *w.allies[i], dt);
  }
  if (w.duel->agent && w.duel->agent->dead) w.duel->agent = nullptr;
}

void UpdateCavalry(World& w, float dt) {
  for (size_t i = 0; i < w.cavalry.size(); ++i) {
    Trooper& trooper = *w.cavalry[i];
    trooper.pos += trooper.vel * dt;
    trooper.life -= dt;
    if (trooper.life <= 0) trooper.dead = true;
    for (size_t k = 0; k < w.enemies.size(); ++k) {
      Enemy& e = *w.enemies[k];
      // bugleHitT is shared by all troopers: whoever rides an enemy down first spares it the next
      // ones for half a second. Without it, one pass would hurt it in every tick.
      if (!e.InPlay() || e.ails.bugleHitT > 0 || Dist(e.pos, trooper.pos) > e.r + 0.8f) continue;
      HurtEnemy(w, e, 40 + 8 * float(w.run.floor), Normalized(trooper.vel) * 4);
      e.ails.bugleHitT = 0.5f;
    }
    ClearShots(w, trooper.pos, 1);
  }
}

}  // namespace Dravo::Sim
