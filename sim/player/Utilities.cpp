/*
 * Carries out the player's active item and settles its charge. UseUtility spends the charge and
 * calls Apply, which picks the effect by the item's kind. Some effects are complete at once, such
 * as ammunition or armor; others only set up a bomb, a trooper or a timer that runs on elsewhere.
 * An effect that finds nothing to work on returns a text, and UseUtility then restores the charge
 * and emits the text as a DeniedEvent.
 */
#include "sim/player/Utilities.h"

#include <algorithm>

#include "sim/combat/Flight.h"
#include "sim/combat/Hits.h"
#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Allies.h"
#include "sim/player/Relics.h"
#include "sim/state/Bomb.h"
#include "sim/state/Buffs.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/state/Room.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Pickups.h"
#include "sim/world/World.h"

// What the active items do.
namespace Dravo::Sim {
namespace {

constexpr float ThrowReach = 7, TrapReach = 6.5f, LassoReach = 9;
constexpr float WatchTime = 3, SmokeTime = 4, TonicTime = 6, DecoyTime = 4;

// The aimed point, or the farthest one in its direction.
Vec2 Within(const Player& p, Vec2 aim, float reach) {
  return p.pos + Capped(aim - p.pos, reach);
}

// Sets only what all thrown things share. The reference goes to the bomb in the world, so callers
// add fuse, radius or damage to it afterwards.
Bomb& Lob(World& w, BombKind kind, Vec2 to, float dur) {
  Bomb& bomb = *w.Make<Bomb>();
  bomb.kind = kind;
  bomb.pos = w.player.pos;
  bomb.from = w.player.Hand();
  bomb.to = to;
  bomb.dur = dur;
  bomb.byPlayer = true;
  return bomb;
}

void ThrowBundle(World& w, Vec2 aim) {
  Bomb& bomb = Lob(w, BombKind::Dynamite, Within(w.player, aim, ThrowReach), 0.6f);
  bomb.fuse = 0.7f;
  bomb.radius = 3.5f;
  // On floor 3 this is 60 + 30 = 90.
  bomb.dmg = float(60 + 10 * w.run.floor);
}

void RollBarrel(World& w, Vec2 aim) {
  Bomb& bomb = Lob(w, BombKind::Bottle, Within(w.player, aim, ThrowReach), 0.7f);
  // The barrel flies as a Bottle, like the kerosene; the keg flag tells the two apart, and it
  // deals no damage of its own.
  bomb.keg = true;
  bomb.dmg = 0;
}

void BlindWithFlash(World& w) {
  for (Enemy* e : w.enemies) {
    // Bosses are not stunned, but the shots are cleared below in a boss fight as well.
    if (e->dead || e->room != w.curRoom || e->def->boss) continue;
    e->telegraph = false;
    // The longer stun wins, so the flash cannot shorten one that is already running.
    e->ails.stun = std::max(e->ails.stun, 1.5f);
  }
  ClearShots(w);
  w.Emit(FlashEvent{w.player.pos});
}

void Smoke(World& w) {
  for (Enemy* e : w.enemies) {
    // Unlike the flash this reaches bosses too, and it sets the time anew instead of keeping a
    // longer one.
    if (!e->dead && e->room == w.curRoom) e->ails.blind = SmokeTime;
  }
  w.Emit(SmokeEvent{w.player.pos, SmokeTime});
}

std::string_view SoundCharge(World& w) {
  const Room* room = w.CurRoom();
  if (!room) return "No room to charge";
  for (int i = 0; i < 4; ++i) {
    Trooper& trooper = *w.Make<Trooper>();
    // Dividing by 3 spreads four riders evenly, with the first and the last one unit inside the
    // walls: a room 11 high gives lanes at 1, 4, 7 and 10 from its edge. They start 2 units left
    // of the room and ride to the right.
    const float lane = float(i) * float(room->rect.h - 2) / 3;
    trooper.pos = {float(room->rect.x - 2), float(room->rect.y + 1) + lane};
    trooper.vel = {12, 0};
    trooper.life = 3;
    trooper.r = 0.6f;
  }
  w.Emit(BugleEvent{});
  return {};
}

std::string_view ThrowRope(World& w) {
  const Vec2 from = w.player.pos;
  Enemy* e = NearestEnemy(w, from, LassoReach);
  if (!e) return "Nobody in reach";
  // The rope takes longer the farther it flies, within limits: 4.5 away gives 0.1, the full reach
  // of 9 gives 0.2, and anything nearer than 3.15 gives 0.07.
  e->ails.ropeT = e->ails.ropeDur = Clamp(Dist(from, e->pos) / 45, 0.07f, 0.2f);
  w.Emit(LassoEvent{});
  return {};
}

std::string_view Deal(World& w) {
  const std::vector<Enemy*> room = RoomEnemies(w);
  // This is also true for an empty room. The test matches the one in DealMarkedDeck, so the charge
  // is not spent when no card would be dealt.
  if (std::all_of(room.begin(), room.end(), [](const Enemy* e) { return e->hidden; })) return "Nobody to deal to";
  DealMarkedDeck(w);
  return {};
}

void FillUp(Player& p) {
  WeaponInst& gun = p.Weapon();
  // The magazine is filled without taking from the reserve, which is filled separately.
  gun.mag = gun.Cap();
  if (!gun.Infinite()) gun.ammo = gun.def->maxAmmo;
  // A reload still running would keep the player from firing although the magazine is full.
  p.trigger->reloading = false;
}

void CallBull(World& w, Vec2 aim) {
  Player& p = w.player;
  // An aim on top of the player gives no usable direction, so the ride follows where he faces.
  p.rodeoDir = Dist(aim, p.pos) > 0.1f ? Normalized(aim - p.pos) : p.aim;
  // While this time runs, UpdateWeapon does not let him fire.
  p.rodeoT = Player::RodeoTime;
  // A roll, a root or the goal of an earlier ride must not carry over into this one.
  p.rollT = p.rootT = p.bullGoalT = 0;
  p.bullAt = nullptr;
  p.vel = {};
  for (Enemy* e : w.enemies) e->ails.ramT = 0;
  w.Emit(RodeoEvent{p.pos, p.rodeoDir});
}

void AddPlate(World& w) {
  Player& p = w.player;
  p.armor = std::min(p.armor + 1, Player::MostArmor);
  w.TellRider("+1 armor", 0xFFC0C8E0);
}

void SetDecoy(World& w, Vec2 aim) {
  Player& p = w.player;
  // The aimed point may lie in a wall, so the decoy goes to the closest free place.
  p.decoyPos = w.ClosestFree(Within(p, aim, ThrowReach), 0.3f);
  p.decoyT = DecoyTime;
  w.Emit(ThrowEvent{p.id, p.pos});
}

std::string_view WhistleForHorse(World& w) {
  Player& p = w.player;
  // Refused before anything is changed, so a horse already there keeps its state.
  if (p.cart || p.boat) return "Not from in here";
  p.horseT = 0;
  p.horseWait = HorseArrives;
  w.Emit(MountEvent{p.pos});
  return {};
}

// Returns why it cannot be used now; empty: it was used.
std::string_view Apply(World& w, UtilityKind kind, Vec2 aim) {
  Player& p = w.player;
  // Four kinds can refuse: Bugle, Lasso, Deck and Stampede. They must do so before they change
  // anything, because UseUtility gives the whole charge back.
  switch (kind) {
    case UtilityKind::SnakeOil:
      Heal(w, 2);
      break;
    case UtilityKind::PocketWatch:
      w.enemiesSlowT = WatchTime;
      w.Emit(SlowTimeEvent{});
      break;
    case UtilityKind::FlashPowder:
      BlindWithFlash(w);
      break;
    case UtilityKind::Kerosene:
      Lob(w, BombKind::Bottle, Within(p, aim, ThrowReach), 0.6f).radius = 1.6f;
      break;
    case UtilityKind::Bugle:
      return SoundCharge(w);
    case UtilityKind::BearTrap:
      Lob(w, BombKind::Trap, Within(p, aim, TrapReach), 0.5f);
      w.Emit(ThrowEvent{p.id, p.pos});
      break;
    case UtilityKind::Smoke:
      Smoke(w);
      break;
    case UtilityKind::DynaBundle:
      ThrowBundle(w, aim);
      break;
    case UtilityKind::Lasso:
      return ThrowRope(w);
    case UtilityKind::Tonic:
      p.buffs->tonicT = TonicTime;
      break;
    case UtilityKind::Bandolier:
      FillUp(p);
      break;
    case UtilityKind::Deck:
      return Deal(w);
    case UtilityKind::Horn:
      CallBull(w, aim);
      break;
    case UtilityKind::Plate:
      AddPlate(w);
      break;
    case UtilityKind::WhiskeyBarrel:
      RollBarrel(w, aim);
      break;
    case UtilityKind::Telegraph:
      SummonDeputy(w);
      break;
    case UtilityKind::DecoyHat:
      SetDecoy(w, aim);
      break;
    case UtilityKind::MedWagon:
      CookThrows(w);
      break;
    case UtilityKind::Stampede:
      return WhistleForHorse(w);
  }
  return {};
}

}  // namespace

// Needs an item in hand and does not check the charge, so the caller has to make sure of both.
void UseUtility(World& w, Vec2 aim) {
  const UtilityDef& item = *w.player.utility;
  // With utilFaster the next charge starts one room ahead: an item of 3 rooms begins at 1. An item
  // of one room still begins at 0, or it would be ready again at once.
  w.player.utilCharge = w.player.st->utilFaster ? std::min(item.rooms - 1, 1) : 0;
  const std::string_view refusal = Apply(w, item.kind, aim);
  if (!refusal.empty()) {
    // A refused use costs nothing: the item is fully charged again.
    w.player.utilCharge = item.rooms;
    w.Emit(DeniedEvent{w.player.id, w.player.pos, std::string(refusal)});
    return;
  }
  w.TellRider(item.name, Content::RarityColor(item.rarity));
}

}  // namespace Dravo::Sim
