/*
 * Carries out the active item that the player holds. UseUtility sets the charge, then Apply picks
 * the effect by the item's kind, and the small functions above it change the player, the enemies
 * or the world's bombs. An effect that can be refused returns the reason as text, and an empty
 * text means that it was used. After a refusal the charge is full again and the reason is emitted;
 * otherwise the item's name appears over the player. Effects that last are written into timers,
 * which nothing here counts down.
 */
#include <algorithm>

#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Allies.h"
#include "sim/world/Bomb.h"
#include "sim/world/Boons.h"
#include "sim/world/Companions.h"
#include "sim/world/Enemy.h"
#include "sim/world/Events.h"
#include "sim/world/Grip.h"
#include "sim/world/Player.h"
#include "sim/world/Relics.h"
#include "sim/world/Room.h"
#include "sim/world/RunState.h"
#include "sim/world/World.h"

// What the active items do.
namespace Dravo::Sim {
namespace {

constexpr float ThrowReach = 7, TrapReach = 6.5f, LassoReach = 9;
constexpr float WatchTime = 3, SmokeTime = 4, TonicTime = 6, DecoyTime = 4;
constexpr float HorseArrives = 0.55f;

// The aimed point, or the farthest one in its direction.
Vec2 ThrowTarget(const Player& p, Vec2 aim, float reach) {
  // With a reach of 7, a point 10 away is pulled back to 7 on the same line, and one 5 away is
  // kept. An aim on the player himself has length 0 and so is not normalized.
  const Vec2 way = aim - p.pos;
  return Length(way) > reach ? p.pos + Normalized(way) * reach : aim;
}

// Returns the bomb so that the caller can still set what differs by kind, such as fuse or radius.
// The world owns it and fills the places of dead bombs again, so the reference must not be kept.
Bomb& Lob(World& world, BombKind kind, Vec2 to, float dur) {
  Bomb& bomb = *world.Make<Bomb>();
  bomb.kind = kind;
  bomb.pos = world.player.pos;
  bomb.from = world.player.Hand();
  bomb.to = to;
  bomb.dur = dur;
  bomb.byPlayer = true;
  return bomb;
}

void ThrowBundle(World& world, Vec2 aim) {
  Bomb& bomb = Lob(world, BombKind::Dynamite, ThrowTarget(world.player, aim, ThrowReach), 0.6f);
  bomb.fuse = 0.7f;
  bomb.radius = 3.5f;
  // Grows with the floor: 60 on floor 0, 90 on floor 3.
  bomb.dmg = float(60 + 10 * world.run.floor);
}

void RollBarrel(World& world, Vec2 aim) {
  Bomb& bomb = Lob(world, BombKind::Bottle, ThrowTarget(world.player, aim, ThrowReach), 0.7f);
  // Kerosene is thrown as a Bottle too, so this flag is what tells the barrel from it.
  bomb.keg = true;
  bomb.dmg = 0;
}

void BlindWithFlash(World& world) {
  for (Enemy* e : world.enemies) {
    // Bosses are passed over here, while Smoke blinds them like the rest.
    if (e->dead || e->room != world.curRoom || e->def->boss) continue;
    e->telegraph = false;
    // The longer stun wins: 0.4 left becomes 1.5, but 2 left stays 2.
    e->ails.stun = std::max(e->ails.stun, 1.5f);
  }
  world.ClearShots();
  world.Emit(Ev::Flash, world.player.pos);
}

void Smoke(World& world) {
  for (Enemy* e : world.enemies) {
    // Overwrites what is left, so a second smoke starts the time again and does not add to it.
    if (!e->dead && e->room == world.curRoom) e->ails.blind = SmokeTime;
  }
  world.Emit(Ev::Smoke, world.player.pos, {}, SmokeTime);
}

std::string_view SoundCharge(World& world) {
  const Room* room = world.CurRoom();
  if (!room) return "No room to charge";
  for (int i = 0; i < 4; ++i) {
    Trooper& trooper = *world.Make<Trooper>();
    // Spreads four riders from one tile inside the near edge to one tile inside the far edge. In a
    // room 11 high the lanes are 0, 3, 6 and 9.
    const float lane = float(i) * float(room->rect.h - 2) / 3;
    trooper.pos = {float(room->rect.x - 2), float(room->rect.y + 1) + lane};
    trooper.vel = {12, 0};
    trooper.life = 3;
    trooper.r = 0.6f;
  }
  world.Emit(Ev::Bugle, world.player.pos);
  return {};
}

std::string_view ThrowRope(World& world) {
  const Vec2 from = world.player.pos;
  Enemy* e = world.NearestEnemy(from, LassoReach);
  if (!e) return "Nobody in reach";
  // The rope flies longer to a farther enemy: 4.5 away takes 0.1. At 2 away the quotient of 0.044
  // is raised to 0.07, and the full reach of 9 gives just the upper bound of 0.2.
  e->ails.ropeT = e->ails.ropeDur = Clamp(Dist(from, e->pos) / 45, 0.07f, 0.2f);
  world.Emit(Ev::Lasso, from, e->pos - from, 1);
  return {};
}

std::string_view Deal(World& world) {
  const std::vector<Enemy*> room = world.RoomEnemies();
  // all_of is also true for an empty list, so a room without enemies is refused like one where all
  // are hidden.
  if (std::all_of(room.begin(), room.end(), [](const Enemy* e) { return e->hidden; })) return "Nobody to deal to";
  DealMarkedDeck(world);
  return {};
}

void FillUp(Player& p) {
  WeaponInst& gun = p.W();
  // The magazine is filled without drawing on the reserve, which then gets its own maximum.
  gun.mag = gun.Cap();
  if (!gun.Infinite()) gun.ammo = gun.def->maxAmmo;
  p.grip->reloading = false;
}

void CallBull(World& world, Vec2 aim) {
  Player& p = world.player;
  // An aim closer than 0.1 gives no dependable direction, so the way he already faces is used.
  p.chargeDir = Dist(aim, p.pos) > 0.1f ? Normalized(aim - p.pos) : p.aim;
  p.chargeT = Player::RodeoTime;
  p.rollT = p.rootT = p.bullGoalT = 0;
  p.bullAt = nullptr;
  p.vel = {};
  for (Enemy* e : world.enemies) e->ails.ramT = 0;
  world.Emit(ChargeEvent{p.pos, p.chargeDir});
}

void AddPlate(World& world) {
  Player& p = world.player;
  p.armor = std::min(p.armor + 1, Player::MostArmor);
  world.Emit(Ev::Text, p, p.pos + Vec2{0, 1.9f}, {}, 1, "+1 armor", 0xFFC0C8E0);
}

void SetDecoy(World& world, Vec2 aim) {
  Player& p = world.player;
  // The thrown point may lie in something solid, so it is moved to free ground first. The event
  // then carries the way to the final spot, not to the aim.
  p.decoyPos = world.ClosestFree(ThrowTarget(p, aim, ThrowReach), 0.3f);
  p.decoyT = DecoyTime;
  world.Emit(ThrowEvent{p.id, p.pos, p.decoyPos - p.pos});
}

std::string_view WhistleForHorse(World& world) {
  Player& p = world.player;
  if (p.cart || p.boat) return "Not from in here";
  p.horseT = 0;
  p.horseWait = HorseArrives;
  world.Emit(MountEvent{p.pos, p.aim});
  return {};
}

// Returns why it cannot be used now; empty: it was used.
std::string_view Apply(World& world, UtilityKind kind, Vec2 aim) {
  Player& p = world.player;
  // There is no default: a kind without a case would reach the empty return and count as used.
  switch (kind) {
    case UtilityKind::SnakeOil:
      world.Heal(2);
      break;
    case UtilityKind::PocketWatch:
      world.slowT = WatchTime;
      world.Emit(Ev::SlowTime, p.pos, {}, WatchTime);
      break;
    case UtilityKind::FlashPowder:
      BlindWithFlash(world);
      break;
    case UtilityKind::Kerosene:
      Lob(world, BombKind::Bottle, ThrowTarget(p, aim, ThrowReach), 0.6f).radius = 1.6f;
      break;
    case UtilityKind::Bugle:
      return SoundCharge(world);
    case UtilityKind::BearTrap:
      Lob(world, BombKind::Trap, ThrowTarget(p, aim, TrapReach), 0.5f);
      world.Emit(ThrowEvent{p.id, p.pos, p.aim});
      break;
    case UtilityKind::Smoke:
      Smoke(world);
      break;
    case UtilityKind::DynaBundle:
      ThrowBundle(world, aim);
      break;
    case UtilityKind::Lasso:
      return ThrowRope(world);
    case UtilityKind::Tonic:
      p.boons->tonicT = TonicTime;
      break;
    case UtilityKind::Bandolier:
      FillUp(p);
      break;
    case UtilityKind::Deck:
      return Deal(world);
    case UtilityKind::Horn:
      CallBull(world, aim);
      break;
    case UtilityKind::Plate:
      AddPlate(world);
      break;
    case UtilityKind::WhiskeyBarrel:
      RollBarrel(world, aim);
      break;
    case UtilityKind::Telegraph:
      SummonDeputy(world);
      break;
    case UtilityKind::DecoyHat:
      SetDecoy(world, aim);
      break;
    case UtilityKind::MedWagon:
      CookThrows(world);
      break;
    case UtilityKind::Stampede:
      return WhistleForHorse(world);
  }
  return {};
}

}  // namespace

// The caller must make sure that an item is held and fully charged. The pointer is read unchecked,
// and a refusal sets the charge to full whatever it was before.
void UseUtility(World& w, Vec2 aim) {
  const UtilityDef& item = *w.player.utility;
  // With utilFaster an item of 3 rooms starts again at 1, but an item of 1 room at 0, so that it
  // is not ready again at once.
  w.player.utilCharge = w.player.st->utilFaster ? std::min(item.rooms - 1, 1) : 0;
  const std::string_view refusal = Apply(w, item.kind, aim);
  if (!refusal.empty()) {
    w.player.utilCharge = item.rooms;
    w.Emit(Ev::Denied, w.player, w.player.pos, {}, 0, refusal);
    return;
  }
  w.Emit(Ev::Text, w.player, w.player.pos + Vec2{0, 1.6f}, {}, 1, item.name, Content::RarityColor(item.rarity));
}

}  // namespace Dravo::Sim
