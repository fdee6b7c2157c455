/*
 * Runs the player through one tick: timers, holds and repairs of his place come first, then one
 * way of moving, then weapon, dynamite, utility, relic trails and prompts. A player who lies down
 * or falls spends the whole tick on that. The input comes as a copy, so that ApplyHolds can strike
 * a roll from it before MoveAlong reads it. Roll starts a fall by setting fallT, and FallIntoPit
 * ends it on a later tick at safePos, which UpdatePlayer keeps up to date between rolls.
 */
#include "sim/player/Control.h"

#include <algorithm>

#include "sim/combat/Hazards.h"
#include "sim/combat/Hits.h"
#include "sim/content/HeroDef.h"
#include "sim/content/Stats.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/floors/Lakes.h"
#include "sim/floors/Rails.h"
#include "sim/player/Interaction.h"
#include "sim/player/Mounts.h"
#include "sim/player/PlayerHurt.h"
#include "sim/player/Relics.h"
#include "sim/player/Trigger.h"
#include "sim/player/Utilities.h"
#include "sim/player/Walking.h"
#include "sim/state/Bomb.h"
#include "sim/state/Buffs.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Hazard.h"
#include "sim/state/InputState.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/Room.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/state/TriggerState.h"
#include "sim/town/TownLife.h"
#include "sim/world/World.h"

// The player's tick: UpdatePlayer calls the functions of this file in their order.
namespace Dravo::Sim {

namespace {

// The feel of the player.
constexpr float WalkSpeed = 5, WalkAccel = 60, OilyAccel = 14;
constexpr float RollSpeed = 9, RollTime = 0.36f, RollRest = 0.5f, GloveRest = 2;
// Factors on his speed. NavvySpeed is added for each enemy that he has just struck by hand.
constexpr float HorseSpeed = 1.9f, KillSpeed = 1.3f, TonicSpeed = 1.3f, NavvySpeed = 0.06f;
constexpr float PullSpeed = 16, FallSlide = 2.4f;
constexpr float DynamiteReach = 6.5f;

void CountTimers(Player& p, float dt) {
  for (float* timer : {&p.iframes, &p.buffs->tonicT, &p.buffs->killSpeedT, &p.buffs->kepiT, &p.buffs->killRateT,
                       &p.buffs->calmT, &p.overheatT, &p.flash}) {
    CountDown(*timer, dt);
  }
  // All stacks share this one timer and go together when it runs out.
  if (p.buffs->navvyT > 0) {
    p.buffs->navvyT -= dt;
    if (p.buffs->navvyT <= 0) p.buffs->navvyStacks = 0;
  }
}

// A relic has saved him from a deadly blow: he lies for a moment, and gets up.
void LieDown(World& w, float dt) {
  Player& p = w.player;
  p.downT -= dt;
  p.vel = {};
  ClearPrompt(w);
  // CountTimers has already run in this tick, so this renewal keeps the grace from running out
  // while he lies.
  p.iframes = std::max(p.iframes, 0.2f);
  if (p.downT > 0) return;
  p.hp = std::min(p.maxHp, 2);
  p.iframes = 1.5f;
  w.Emit(ReviveEvent{p.pos, "St. Christopher"});
}

void FallIntoPit(World& w, float dt) {
  Player& p = w.player;
  p.fallT -= dt;
  p.vel = {};
  p.pos = Toward(p.pos, p.fallAt, FallSlide * dt);
  ClearPrompt(w);
  if (p.fallT > 0) return;
  // HurtPlayer turns away an invulnerable player, so grace left from before the fall must go
  // first, or the fall would cost him nothing.
  p.iframes = 0;
  p.pos = p.safePos;
  if (w.Blocked(p.pos, p.r)) p.pos = ClosestWalkable(w, p.pos);  // a cart or a tombstone may stand there now
  HurtPlayer(w, 1, p.safePos + Vec2{0, 1}, {nullptr, Cause::Pit, Harm::Fall});
  // A blow that lands leaves at least 1.1 s of grace, so this matters when HurtPlayer has refused
  // the blow.
  p.iframes = std::max(p.iframes, 0.8f);
  w.Emit(FallEvent{p.pos, FallEvent::BackOnTheGround});
}

// Slots count from 1 and weapons from 0. There must be at least one weapon, since n is the divisor
// below. Adding n - 1 steps back without going under 0: with 3 weapons, 0 leads to (0 + 3 - 1) % 3
// = 2.
void SwitchWeapons(World& w, const InputState& input) {
  const int n = int(w.player.weapons.size());
  if (input.slot >= 1 && input.slot <= n) SwapTo(w, input.slot - 1);
  if (input.next) SwapTo(w, (w.player.cur + 1) % n);
  if (input.prev) SwapTo(w, (w.player.cur + n - 1) % n);
}

// While the player is pulled or shoved, or a rope holds him, he cannot move by himself. Trying to roll frees him from
// the rope.
void ApplyHolds(World& w, InputState& input, Vec2& move, float dt) {
  Player& p = w.player;
  if (p.pullT > 0) {
    p.pullT -= dt;
    move = {};
    p.vel = {};
    // A pull takes the roll away too, so a rope cannot be shaken off until the pull is over.
    input.dodge = false;
    w.Move(p.pos, Toward(p.pos, p.pullTo, PullSpeed * dt) - p.pos, p.r);
  }
  if (p.rootT > 0) {
    p.rootT -= dt;
    if (input.dodge && LengthSq(move) > 0.01f) {
      p.rootT = 0;
    } else {
      move = {};
      p.vel = {};
    }
  }
}

// A player who is pulled or shoved away, or rides the bull, leaves his cart or boat.
void LeaveVehicle(World& w) {
  Player& p = w.player;
  if (p.rodeoT <= 0 && p.pullT <= 0) return;
  if (p.cart) {
    LeaveCart(w);
    p.leftCart = nullptr;
    p.pos = ClosestWalkable(w, p.pos);
  }
  if (p.boat) {
    LeaveBoat(w);
    p.pos = ClosestWalkable(w, p.pos);
  }
}

// Whether the player stands where he cannot: in deep water, or half over a pit. He gets there when a horse, a hook or a
// blow ends his roll.
bool OffGround(World& w) {
  const Player& p = w.player;
  return w.Deep(p.pos) || (!p.cart && !p.st->glide && w.WallBlocked(p.pos, p.r));
}

// Reads the move that ApplyHolds has left, so a player who is pulled or roped counts as standing
// still. The limit of 0.01 is a squared length: a stick pushed less than 0.1 is no move.
void CountStillTime(World& w, Vec2 move, float dt) {
  Player& p = w.player;
  if (LengthSq(move) >= 0.01f || p.Rolling()) {
    p.stillFor = 0;
    p.buffs->ambush = false;
    return;
  }
  p.stillFor += dt;
  if (!p.st->gator || p.stillFor < 1 || p.buffs->ambush) return;
  p.buffs->ambush = true;
  w.TellRider("Ambush ready", 0xFFB8E0A0);
}

void RollEnds(World& w) {
  Player& p = w.player;
  if (p.st->rollShot) p.buffs->rollBuff = true;
  if (p.st->quietStep) p.buffs->quietReady = true;
  if (!p.st->muleBells) return;
  constexpr float reach = 1.8f, ringSpeed = 9;
  // The index and the size are read anew for each enemy, so the loop holds even if a blow changes
  // the list.
  for (size_t i = 0; i < w.enemies.size(); ++i) {
    Enemy& e = *w.enemies[i];
    if (!e.InPlay() || Dist(e.pos, p.pos) >= reach) continue;
    HurtEnemy(w, e, float(w.run.floor) * 1.5f + 4, Normalized(e.pos - p.pos) * 4);
  }
  w.Emit(ShockEvent{p.pos, ringSpeed, reach});
}

void Roll(World& w, float dt) {
  Player& p = w.player;
  p.rollT -= dt;
  // Worked out before the step, so that the last tick of a roll still moves him.
  const bool ended = p.rollT <= 0;
  if (ended) RollEnds(w);

  MovePlayer(w, p.rollDir * (RollSpeed * dt),
             {.pits = true, .deepWater = w.boatTrip->rollingAshore, .lowProps = p.st->glide});
  // A roll ashore may cross deep water. It is over once he is on free ground out of the deep, or
  // when its time is up; if he is still blocked then, he is put on the landing.
  if (w.boatTrip->rollingAshore && (ended || !(w.Deep(p.pos) || w.Blocked(p.pos, p.r)))) {
    if (ended && w.Blocked(p.pos, p.r)) p.pos = w.boatTrip->landing;
    w.boatTrip->rollingAshore = false;
  }
  if (w.terrain->pits.Empty() || p.st->glide) return;
  const int x = FloorInt(p.pos.x), y = FloorInt(p.pos.y);
  // His middle decides, on every tick of the roll: rolling over a pit tile is a fall even if there
  // is time left to reach the far side. RollEnds is then skipped, unless this was the last tick
  // anyway.
  if (w.IsPit(x, y)) {
    p.rollT = 0;
    p.trigger->reloading = false;
    p.fallT = Player::FallTime;
    p.vel = {};
    p.fallAt = {float(x) + 0.5f, float(y) + 0.35f};
    w.Emit(FallEvent{p.pos});
  } else if (ended && w.WallBlocked(p.pos, p.r)) {
    p.pos = ClosestWalkable(w, p.pos);
  }
}

float TravelBonus(const WorldState& w) {
  if (w.run.town) return 1.5f;
  if (const Room* room = w.CurRoom()) {
    const bool fight = room->type == RoomType::Combat || room->type == RoomType::Boss;
    // A combat or boss room holds him at 1 until it is cleared, even before the fight has begun.
    if (room->fighting || (fight && !room->cleared)) return 1;
  }
  return w.run.bossDead ? 1.35f : 1.2f;
}

void Walk(World& w, Vec2 move, float dt) {
  Player& p = w.player;
  float speed = p.st->speed * WalkSpeed * PlayerPaceOnGround(w, p.pos);
  if (p.buffs->killSpeedT > 0) speed *= KillSpeed;
  if (p.buffs->tonicT > 0) speed *= TonicSpeed;
  // The strikes add up before they multiply: 5 stacks give 1 + 0.06 * 5 = 1.3.
  speed *= 1 + NavvySpeed * float(p.buffs->navvyStacks);
  if (p.horseT > 0) speed *= HorseSpeed;
  speed *= TravelBonus(w);
  // From rest to a speed of 5 takes 5 / 60 = 0.08 s, but with the oilskin 5 / 14 = 0.36 s, and he
  // slides as long when he stops.
  p.vel = Toward(p.vel, move * speed, (p.st->oilskin ? OilyAccel : WalkAccel) * dt);
  MovePlayer(w, p.vel * dt, w.OnFoot());
}

// Boards a cart or boat beside him, or rolls where he steers. Returns whether he did either.
bool BoardOrRoll(World& w, Vec2 move) {
  if (BoardCartNear(w, move) || BoardBoatNear(w, move)) return true;
  if (w.player.rollCd > 0 || LengthSq(move) <= 0.01f || w.player.horseT > 0) return false;
  StartRoll(w, Normalized(move));
  return true;
}

// What he rides goes before what he does: a cart takes the input first, then a boat, the bull and
// a running roll. A dodge that leads to nothing falls through to Walk, so pressing it too early
// does not stop him.
void MoveAlong(World& w, InputState& input, Vec2 move, float dt) {
  Player& p = w.player;
  if (p.cart) return RideCart(w, input, move);
  if (p.boat) return RideBoat(w, input, move, dt);
  if (p.rodeoT > 0) return Rodeo(w, dt);
  if (p.Rolling()) return Roll(w, dt);
  if (!input.dodge || !BoardOrRoll(w, move)) Walk(w, move, dt);
}

void ThrowDynamite(World& w, const InputState& input) {
  Player& p = w.player;
  --p.dynamite;
  Bomb* bomb = w.Make<Bomb>();
  bomb->from = p.Hand();
  bomb->to = p.pos + Capped(input.aimPoint - p.pos, DynamiteReach);
  bomb->dur = 0.55f;
  bomb->fuse = 0.8f;
  bomb->pos = p.pos;
  bomb->radius = 2.3f;
  bomb->dmg = float(w.run.floor) * 4 + 28;
  bomb->byPlayer = true;
  w.TellRider("Fire in the hole!", 0xFFFFB070);
}

void RattleBoots(World& w) {
  for (Enemy* e : w.enemies) {
    if (!e->Touchable() || Dist(e->pos, w.player.pos) >= e->r + RattleReach) continue;
    // Raised to 3 and not added to, so standing near does not pile it up.
    e->ails.poison = std::max(e->ails.poison, 3.f);
  }
}

void OilTrail(World& w, float dt) {
  Player& p = w.player;
  if (LengthSq(p.vel) <= 1 && !p.Rolling()) return;
  // The gap counts down only while he moves, and it is set again before the water test, so over
  // water a drop is skipped and not put off.
  p.buffs->oilT -= dt;
  if (p.buffs->oilT > 0) return;
  p.buffs->oilT = 0.15f;
  if (w.Wet(p.pos)) return;
  Hazard* oil = LayHazard(w, HazardKind::Oil, p.pos, 0.45f, 5);
  oil->byPlayer = oil->slick = true;
}

// Runs after UpdateInteract and leaves its prompt alone; a cart is named before a boat.
void RidePrompt(World& w) {
  const Player& p = w.player;
  if (!w.prompt.empty() || p.cart || p.Rolling() || p.cartCd > 0) return;
  if (VehicleBeside(w, w.carts, p.r + 0.5f)) {
    w.prompt = "[Right click] Ride the cart";
  } else if (!p.boat && VehicleBeside(w, w.boats, p.r + BoatReach)) {
    w.prompt = "[Right click] Row the boat";
  }
}

}  // namespace

void UpdatePlayer(World& w, InputState input, float dt) {
  Player& p = w.player;
  CountTimers(p, dt);
  if (p.downT > 0) return LieDown(w, dt);
  p.interactCd -= dt;
  if (p.fallT > 0) return FallIntoPit(w, dt);

  const Vec2 aim = input.aimPoint - p.Hand();
  if (LengthSq(aim) > 0.01f) p.aim = Normalized(aim);
  if (p.rodeoT > 0) input = {.aimPoint = input.aimPoint};  // on the bull he can only aim
  SwitchWeapons(w, input);
  CountDown(p.rollCd, dt);
  // Longer moves are cut to 1 so that a diagonal is no faster; shorter ones stay, so that he can
  // walk slowly.
  Vec2 move = LengthSq(input.move) > 1 ? Normalized(input.move) : input.move;
  ApplyHolds(w, input, move, dt);
  LeaveVehicle(w);
  if (!p.boat && !p.Rolling() && OffGround(w)) {
    w.boatTrip->rollingAshore = false;
    p.pos = ClosestWalkable(w, p.pos);
  }
  if (!p.cart && p.Rolling()) RollIntoCart(w);
  if (!p.cart && !p.boat && p.Rolling()) RollIntoBoat(w);
  // A fall brings him back here, so rolls and pits are left out, and the repair above comes first.
  if (!p.Rolling() && !w.PitAt(p.pos)) p.safePos = p.pos;
  CountStillTime(w, move, dt);
  CountDown(p.buffs->thornCd, dt);

  MoveAlong(w, input, move, dt);
  if (p.fallT > 0) return;  // a roll ended in a pit
  UpdateWeapon(w, input, dt);
  if (input.dynamite && p.dynamite >= 1 && !p.Rolling()) ThrowDynamite(w, input);
  if (input.utility && p.utility) {
    if (p.utilCharge < p.utility->rooms) {
      w.Emit(DeniedEvent{p.id, p.pos, "Not charged"});
    } else {
      UseUtility(w, input.aimPoint);
    }
  }
  if (p.st->rattleBoots) RattleBoots(w);
  if (p.st->oilskin && !w.run.town && !p.cart && !p.boat) OilTrail(w, dt);
  CountDown(p.decoyT, dt);
  if (w.run.town) Town::UpdatePeople(w);  // here, so that UpdateInteract finds them where they stand now
  UpdateInteract(w, input);
  RidePrompt(w);
}

// One hero, and one relic, load rounds during a roll.
static void LoadOnTheRoll(World& w) {
  Player& p = w.player;
  WeaponInst& gun = p.Weapon();
  if (gun.def->HandToHand() || p.trigger->reloading) return;
  if (p.hero->rollLoads > 0) {
    const int loaded = gun.Load(p.hero->rollLoads);
    if (loaded > 0) w.TellRider("+" + std::to_string(loaded), 0xFFFFE090);
  }
  if (p.st->bowler && gun.Cap() > 1) gun.Load(1);
}

void StartRoll(World& w, Vec2 dir) {
  LoadOnTheRoll(w);
  const bool prey = std::any_of(w.enemies.begin(), w.enemies.end(),
                                [&w](const Enemy* e) { return e->Touchable() && e->room == w.curRoom; });
  // wolfRoom remembers one room: the wolf does not come twice in a row in the same room, but it
  // can come again there after it has come in another.
  if (w.player.st->wolf && w.curRoom >= 0 && w.curRoom != w.relicState->wolfRoom && prey) {
    w.relicState->wolfRoom = w.curRoom;
    const WeaponInst& gun = w.player.Weapon();
    // The weapon's whole shot at half strength; a gun without a pellet count is reckoned as one.
    // With damage 10, 5 pellets and both factors at 1 it is 10 * 5 * 0.5 = 25.
    Throw(w, Bouncer::Wolf, 1,
          w.player.st->dmg * gun.def->damage * float(std::max(1, gun.def->pellets)) * gun.forge * 0.5f);
    dir = -dir;  // the price of this relic: he rolls backwards
  }
  w.player.rollDir = dir;
  w.player.rollT = w.player.rollTotal = w.player.st->rollTime * RollTime;
  // The rest starts when the roll ends. With factors of 1 he can roll again after 0.36 + 0.5 =
  // 0.86 s, with the glove after 2.36 s.
  w.player.rollCd = w.player.rollT + w.player.st->rollCd * (w.player.st->glove ? GloveRest : RollRest);
  w.Emit(RollEvent{w.player.pos, dir});
}

float PlayerPaceOnGround(const WorldState& w, Vec2 pos) {
  return w.player.st->glide ? 1 : GroundFactor(w, pos, /*sand=*/0.45f, /*water=*/0.6f);
}

}  // namespace Dravo::Sim
