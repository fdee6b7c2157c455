#include "sim/player/Trigger.h"

#include <algorithm>

#include "sim/combat/Firing.h"
#include "sim/content/Missile.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Buffs.h"
#include "sim/state/Bullet.h"
#include "sim/state/Events.h"
#include "sim/state/InputState.h"
#include "sim/state/Player.h"
#include "sim/state/TriggerState.h"
#include "sim/world/World.h"

// From the button to the shot: reloads, charges, queued presses, and which weapon is in hand.
namespace Dravo::Sim {

namespace {

// What the player does before the weapon can fire still counts for so many seconds.
constexpr float SemiBuffer = 0.18f;    // a press before the next shot is due; a roll or a reload swallows it
constexpr float ReleaseBuffer = 0.3f;  // the release of a drawn weapon
constexpr float TapBuffer = 0.25f;     // a tap of a weapon that can also be charged

constexpr float HoldBeforeCharge = 0.22f;
constexpr float TakeUpTime = 0.12f;  // after a change of weapon, until it can fire
constexpr float SpinUp = 0.45f, SpinDown = 1.5f;
constexpr float HeatLimit = 4, HeatLoss = 2.5f, OverheatTime = 1;

// A press in the sweet part of a reload finishes it at once.
constexpr float ReloadSweetStart = 0.45f, ReloadSweetEnd = 0.65f;
constexpr float WideSweetStart = 0.35f, WideSweetEnd = 0.75f;
constexpr float MissedReload = 0.35f;  // seconds that a badly timed press costs
constexpr float ReloadNoticed = 0.3f;  // by then the player has seen that a reload has begun by itself
// For so many seconds a press still counts as the one that began the reload.
constexpr float ReloadPressOver = 0.05f, FirePressOver = 0.15f;
constexpr float ReleaseWait = 0.35f;  // after a perfect reload: a press that lasts longer is meant as a shot

bool CanReload(const WeaponInst& gun) {
  return gun.Infinite() || gun.ammo >= 1;
}

void FinishReload(World& w) {
  WeaponInst& gun = w.player.Weapon();
  w.player.trigger->reloading = gun.fanned = false;
  if (w.player.st->reloadCrit && !gun.def->autoLoad && !gun.def->HandToHand()) w.player.buffs->reloadCritReady = true;
  gun.Load(gun.Cap());
}

// A press in the middle of a reload tries to finish it at once.
void TryPerfectReload(World& w, const InputState& input) {
  Player& p = w.player;
  TriggerState& trigger = *p.trigger;
  const bool byTrigger = input.firePressed && !input.stickFires;  // a thumb pushes its stick to aim, too
  const bool pressed =
      (input.reload && trigger.reloadT > ReloadPressOver) || (byTrigger && trigger.reloadT > FirePressOver);
  if (!pressed || trigger.perfectTried) return;
  const float done = trigger.reloadT / trigger.reloadTotal;
  const bool inTime = done >= SweetStart(w) && done <= SweetEnd(w);
  // When a reload begins by itself the player may still be firing the empty gun: his first badly timed press costs
  // nothing, and neither do others until ReloadNoticed.
  if (!inTime && trigger.reloadT <= trigger.missFreeUntil) {
    trigger.missFreeUntil = ReloadNoticed;
    return;
  }
  trigger.perfectTried = true;
  if (!inTime) {
    trigger.reloadTotal += MissedReload;
    return w.Emit(Ev::ReloadFail, p.pos);
  }
  FinishReload(w);
  trigger.perfectBuff = true;
  w.Emit(Ev::PerfectReload, p.pos);
  if (p.st->powder) p.buffs->powderReady = true;
  if (!byTrigger) return;
  trigger.awaitsRelease = true;
  trigger.awaitsReleaseT = ReleaseWait;
}

void UpdateReload(World& w, const InputState& input, float dt) {
  TriggerState& trigger = *w.player.trigger;
  trigger.reloadT += dt;
  TryPerfectReload(w, input);
  if (trigger.reloading && trigger.reloadT >= trigger.reloadTotal && !InFlight(w, *w.player.Weapon().def))
    FinishReload(w);
}

bool Overheats(World& w, bool firing, float dt) {
  Player& p = w.player;
  if (!p.st->heat) {
    p.heatT = 0;
    return false;
  }
  if (!firing) {
    p.heatT = std::max(0.f, p.heatT - HeatLoss * dt);
    return false;
  }
  p.heatT += dt;
  if (p.heatT < HeatLimit) return false;
  p.heatT = 0;
  p.overheatT = OverheatTime;
  w.Emit(Ev::Overheat, p.pos, p.aim);
  return true;
}

void AddCharge(World& w, float share) {
  Player& p = w.player;
  const bool wasFull = p.trigger->charge >= 1;
  p.trigger->charge = std::min(1.f, p.trigger->charge + share);
  if (!wasFull && p.trigger->charge >= 1) w.Emit(Ev::Full, p.pos, p.aim);
}

void CancelCharge(Player& p) {
  p.trigger->drawing = false;
  p.trigger->charge = p.trigger->heldT = 0;
}

// One shot for each press; a press made too early waits a little. A stick that is held out counts as a new press for
// each shot, and when the weapon is empty.
bool SemiPulled(Player& p, const InputState& input, float dt) {
  const bool heldOut = input.stickFires && input.fire;
  if (input.firePressed || (heldOut && p.trigger->fireCd <= 0)) {
    p.trigger->queuedPressT = SemiBuffer;
  } else {
    p.trigger->queuedPressT -= dt;
  }
  // Too early for a shot, but not for FireOrReload to reload an empty weapon.
  if (p.trigger->fireCd > 0) return (input.firePressed || heldOut) && p.Weapon().mag < 1;
  if (p.trigger->queuedPressT <= 0) return false;
  p.trigger->queuedPressT = 0;
  return true;
}

// The empty weapon clicks, and the next one that can fire is taken. Where there is none, only a press makes it click: a
// held trigger would rattle.
void ReplaceEmpty(World& w, bool pressed) {
  const int n = int(w.player.weapons.size());
  for (int k = 1; k < n; ++k) {
    const int i = (w.player.cur + k) % n;
    if (w.player.weapons[size_t(i)].Empty()) continue;
    w.Emit(Ev::Dry, w.player.pos);
    return SwapTo(w, i);
  }
  if (pressed) w.Emit(Ev::Dry, w.player.pos);
}

void FireOrReload(World& w, bool pressed) {
  Player& p = w.player;
  WeaponInst& gun = p.Weapon();
  const WeaponDef& def = *gun.def;
  if (gun.mag < 1 && !def.HandToHand()) {
    if (CanReload(gun)) {
      StartReload(w);
    } else {
      ReplaceEmpty(w, pressed);
    }
    return;
  }
  if (p.trigger->fireCd > 0) return;
  if (def.windup <= 0) return Shoot(w, gun, 0);
  p.trigger->windupT = p.trigger->fireCd = def.windup;
  w.Emit(WindupEvent{p.pos, p.aim, def.id});
}

// A drawn weapon shoots from in here.
void DrawAndRelease(World& w, const InputState& input, bool handsFree, float chargeTime, float dt) {
  Player& p = w.player;
  if (p.trigger->queuedShotT > 0) {
    p.trigger->queuedShotT -= dt;
    if (handsFree && p.trigger->fireCd <= 0 && p.Weapon().mag >= 1) {
      p.trigger->queuedShotT = 0;
      Shoot(w, p.Weapon(), p.trigger->queuedCharge);
    }
  }
  const WeaponInst& gun = p.Weapon();
  if (input.fire) {
    if (handsFree && !p.trigger->awaitsRelease && gun.mag >= 1 && p.trigger->queuedShotT <= 0) {
      p.trigger->drawing = true;
      p.trigger->heldT += dt;
      AddCharge(w, dt / chargeTime);
    } else {
      CancelCharge(p);
    }
  } else {
    if (p.trigger->drawing && !p.Rolling() && (gun.def->hold == HoldMode::Draw || p.trigger->charge >= 1)) {
      p.trigger->queuedCharge = p.trigger->charge;
      p.trigger->queuedShotT = ReleaseBuffer;
    }
    CancelCharge(p);
  }
  if (gun.mag < 1 && input.firePressed && !p.trigger->reloading) FireOrReload(w, /*pressed=*/true);
}

// A full charge leaves from in here. Returns whether a tap is to be fired.
bool TapOrCharge(World& w, const InputState& input, bool handsFree, float chargeTime, float dt) {
  Player& p = w.player;
  const WeaponInst& gun = p.Weapon();
  const bool loaded = gun.def->HandToHand() || gun.mag > 0;
  if (p.trigger->queuedShotT > 0) p.trigger->queuedShotT -= dt;
  if (handsFree && loaded && input.fire && !p.trigger->awaitsRelease) {
    p.trigger->heldT += dt;
    if (p.trigger->heldT > HoldBeforeCharge) AddCharge(w, dt / chargeTime);
  } else {
    if (p.trigger->heldT > 0 && !input.fire && handsFree && loaded) {
      if (p.trigger->charge >= 1) {
        Shoot(w, p.Weapon(), 1);
        p.trigger->queuedShotT = 0;
      } else {
        p.trigger->queuedShotT = TapBuffer;  // a tap waits until the weapon can fire
      }
    }
    p.trigger->charge = p.trigger->heldT = 0;
  }
  if (!loaded) return input.firePressed;  // FireOrReload reloads it, or takes another weapon
  const bool tapped = p.trigger->queuedShotT > 0 && !input.fire;
  if (!tapped || !handsFree || p.trigger->fireCd > 0) return false;
  p.trigger->queuedShotT = 0;
  return true;
}

// Charged shots leave from in here. Returns whether an ordinary shot is wanted: FireOrReload then fires it, or reloads.
bool WorkTrigger(World& w, const InputState& input, bool handsFree, float dt) {
  Player& p = w.player;
  const WeaponDef& def = *p.Weapon().def;
  const float chargeTime = std::max(0.1f, def.chargeTime / p.st->rate);
  switch (def.hold) {
    case HoldMode::None:
      p.trigger->charge = p.trigger->queuedShotT = 0;
      p.trigger->drawing = false;
      return def.semi ? SemiPulled(p, input, dt) : input.fire;
    case HoldMode::Draw:
    case HoldMode::FullCharge:
      DrawAndRelease(w, input, handsFree, chargeTime, dt);
      return false;
    case HoldMode::Throw:
    case HoldMode::AllAtOnce:
      return TapOrCharge(w, input, handsFree, chargeTime, dt);
  }
  return false;
}

}  // namespace

void UpdateWeapon(World& w, InputState& input, float dt) {
  Player& p = w.player;
  if (p.trigger->reloading) {
    UpdateReload(w, input, dt);
  } else if (input.reload && p.Weapon().mag < p.Weapon().Cap() && CanReload(p.Weapon())) {
    StartReload(w, /*asked=*/true);
  }
  p.trigger->fireCd -= dt;
  if (p.Weapon().def->special == WeaponSpecial::Gatling) {
    const bool spins = input.fire && !p.Rolling();
    p.trigger->gatlingSpin = spins ? std::min(1.f, p.trigger->gatlingSpin + SpinUp * dt)
                                   : std::max(0.f, p.trigger->gatlingSpin - SpinDown * dt);
  }
  if (p.trigger->awaitsRelease) {
    p.trigger->awaitsReleaseT -= dt;
    if (!input.fire || p.trigger->awaitsReleaseT <= 0) p.trigger->awaitsRelease = false;
  }
  // Whatever ended its reload, a thrown weapon is not in hand before it is back.
  bool handsFree =
      !p.Rolling() && !p.trigger->reloading && p.rodeoT <= 0 && p.overheatT <= 0 && !InFlight(w, *p.Weapon().def);
  const bool firing = handsFree && input.fire && (p.Weapon().mag > 0 || p.Weapon().def->HandToHand());
  if (Overheats(w, firing, dt)) handsFree = false;

  if (p.trigger->windupT > 0) {
    p.trigger->windupT -= dt;
    if (p.Rolling()) {
      p.trigger->windupT = 0;
    } else if (p.trigger->windupT <= 0 && p.Weapon().mag >= 1) {
      Shoot(w, p.Weapon(), 0);
    }
    input.fire = false;  // no charging during the windup; a press still waits in the queue
  }
  const bool pulled = WorkTrigger(w, input, handsFree, dt);
  if (pulled && handsFree && !p.trigger->awaitsRelease) FireOrReload(w, input.firePressed);
  if (p.Weapon().def->autoLoad && p.Weapon().mag < 1 && !p.trigger->reloading && CanReload(p.Weapon())) StartReload(w);
}

void StartReload(World& w, bool asked) {
  const WeaponInst& gun = w.player.Weapon();
  const WeaponDef& def = *gun.def;
  const bool quiet = def.autoLoad || def.HandToHand();  // no perfect try, no click
  w.player.trigger->reloading = true;
  w.player.trigger->reloadT = 0;
  w.player.trigger->perfectBuff = false;
  w.player.trigger->perfectTried = quiet;
  const float singleShotPace = w.player.st->bowler && gun.Cap() == 1 ? 1.5f : 1;
  w.player.trigger->reloadTotal = def.reload / (w.player.st->reload * singleShotPace);
  w.player.trigger->missFreeUntil = asked ? 0 : w.player.trigger->reloadTotal;
  if (!quiet) {
    w.Emit(Ev::Reload, w.player.pos);
    if (w.player.st->fanHammer && !gun.fanned) FanTheHammer(w);
  }
  if (w.player.st->sleeve && w.rng.Chance(0.3f)) {
    FinishReload(w);
    w.TellRider("Up the sleeve!", PaleGold);
  }
}

void SwapTo(World& w, int i) {
  if (i < 0 || i == w.player.cur || size_t(i) >= w.player.weapons.size()) return;
  w.player.cur = i;
  w.player.trigger->reloading = false;
  w.player.trigger->fireCd = TakeUpTime;
  w.player.trigger->gatlingSpin = 0;
  LowerWeapon(w);
  w.Emit(Ev::Swap, w.player.pos);
}

void LowerWeapon(World& w) {
  CancelCharge(w.player);
  w.player.trigger->queuedShotT = w.player.trigger->queuedPressT = w.player.trigger->windupT = 0;
}

bool InFlight(const WorldState& w, const WeaponDef& weapon) {
  return std::any_of(w.bullets.begin(), w.bullets.end(), [&](const Bullet* b) {
    return !b->dead && b->flight.course == Course::Returns && b->wdef == &weapon;
  });
}

float SweetStart(const WorldState& w) {
  return w.player.st->sweetWide ? WideSweetStart : ReloadSweetStart;
}
float SweetEnd(const WorldState& w) {
  return w.player.st->sweetWide ? WideSweetEnd : ReloadSweetEnd;
}

}  // namespace Dravo::Sim
