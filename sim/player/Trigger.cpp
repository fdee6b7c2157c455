#include "sim/player/Trigger.h"

#include <algorithm>
#include <optional>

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
constexpr float SpinUpPerSecond = 0.45f, SpinDownPerSecond = 1.5f;
constexpr float HeatLimit = 4, HeatLossPerSecond = 2.5f, OverheatTime = 1;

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
    return w.Emit(ReloadFailEvent{});
  }
  FinishReload(w);
  trigger.perfectBuff = true;
  w.Emit(PerfectReloadEvent{});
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
    p.heatT = std::max(0.f, p.heatT - HeatLossPerSecond * dt);
    return false;
  }
  p.heatT += dt;
  if (p.heatT < HeatLimit) return false;
  p.heatT = 0;
  p.overheatT = OverheatTime;
  w.Emit(OverheatEvent{p.pos, p.aim});
  return true;
}

void AddCharge(World& w, float share) {
  Player& p = w.player;
  const bool wasFull = p.trigger->charge >= 1;
  p.trigger->charge = std::min(1.f, p.trigger->charge + share);
  if (!wasFull && p.trigger->charge >= 1) w.Emit(FullEvent{});
}

void CancelCharge(Player& p) {
  p.trigger->drawing = false;
  p.trigger->charge = p.trigger->heldT = 0;
}

bool Loaded(const WeaponInst& gun) {
  return gun.mag >= 1 || gun.def->HandToHand();
}

// The empty weapon clicks, and the next one that can fire is taken. Where there is none, only a press makes it click: a
// held trigger would rattle.
void ReplaceEmpty(World& w, bool pressed) {
  const int n = int(w.player.weapons.size());
  for (int k = 1; k < n; ++k) {
    const int i = (w.player.cur + k) % n;
    if (w.player.weapons[size_t(i)].Empty()) continue;
    w.Emit(DryEvent{});
    return SwapTo(w, i);
  }
  if (pressed) w.Emit(DryEvent{});
}

// What the trigger asks for in this tick. The functions that follow are the ways to hold one; UpdateWeapon does what
// they ask for.
struct Pull {
  std::optional<float> shot{};  // its charge, from 0 to 1
  bool reload = false;          // if the weapon is empty
};

// One shot for each press; a press made too early waits a little. A stick that is held out counts as a new press for
// each shot.
Pull Press(TriggerState& trigger, const InputState& input, float dt) {
  const bool early = trigger.fireCd > 0, heldOut = input.stickFires && input.fire;
  if (input.firePressed || (heldOut && !early)) {
    trigger.queuedPressT = SemiBuffer;
  } else {
    trigger.queuedPressT -= dt;
  }
  if (early) return {.reload = input.firePressed || heldOut};
  if (trigger.queuedPressT <= 0) return {};
  trigger.queuedPressT = 0;
  return {.shot = 0};
}

// One shot after the other.
Pull Hold(const TriggerState& trigger, const InputState& input) {
  if (!input.fire) return {};
  return trigger.fireCd > 0 ? Pull{.reload = true} : Pull{.shot = 0};
}

Pull PressOrHold(World& w, const InputState& input, bool handsFree, float dt) {
  Player& p = w.player;
  const WeaponDef& def = *p.Weapon().def;
  const Pull pull = def.semi ? Press(*p.trigger, input, dt) : Hold(*p.trigger, input);
  if (!handsFree || p.trigger->awaitsRelease) return {};
  if (!pull.shot) return pull;
  if (!Loaded(p.Weapon())) return {.reload = true};
  if (def.windup <= 0) return pull;
  p.trigger->windupT = p.trigger->fireCd = def.windup;
  w.Emit(WindupEvent{def.id});
  return {};
}

// A slow weapon fires some time after it was asked to, unless the player rolls.
Pull WindUp(Player& p, float dt) {
  p.trigger->windupT = p.Rolling() ? 0 : p.trigger->windupT - dt;
  if (p.Rolling() || p.trigger->windupT > 0 || !Loaded(p.Weapon())) return {};
  return {.shot = 0};
}

// Drawn while held, it shoots when it is let go, or as soon as the weapon can fire.
Pull DrawAndRelease(World& w, const InputState& input, bool handsFree, float chargeTime, float dt) {
  Player& p = w.player;
  TriggerState& trigger = *p.trigger;
  Pull pull;
  if (trigger.queuedShotT > 0) {
    trigger.queuedShotT -= dt;
    if (handsFree && trigger.fireCd <= 0 && p.Weapon().mag >= 1) {
      trigger.queuedShotT = 0;
      pull.shot = trigger.queuedCharge;
    }
  }
  const bool loaded = p.Weapon().mag > (pull.shot ? 1 : 0);  // after that shot
  if (input.fire && handsFree && !trigger.awaitsRelease && loaded && trigger.queuedShotT <= 0) {
    trigger.drawing = true;
    trigger.heldT += dt;
    AddCharge(w, dt / chargeTime);
  } else {
    const bool drawn = trigger.drawing && (p.Weapon().def->hold == HoldMode::Draw || trigger.charge >= 1);
    if (drawn && !input.fire && !p.Rolling()) {
      trigger.queuedCharge = trigger.charge;
      trigger.queuedShotT = ReleaseBuffer;
    }
    CancelCharge(p);
  }
  pull.reload = input.firePressed && !trigger.reloading;
  return pull;
}

// A full charge leaves when it is let go; a tap waits until the weapon can fire.
Pull TapOrCharge(World& w, const InputState& input, bool handsFree, float chargeTime, float dt) {
  TriggerState& trigger = *w.player.trigger;
  const bool loaded = Loaded(w.player.Weapon());
  if (trigger.queuedShotT > 0) trigger.queuedShotT -= dt;
  if (handsFree && loaded && input.fire && !trigger.awaitsRelease) {
    trigger.heldT += dt;
    if (trigger.heldT > HoldBeforeCharge) AddCharge(w, dt / chargeTime);
    return {};
  }
  const bool letGo = trigger.heldT > 0 && !input.fire && handsFree && loaded, full = trigger.charge >= 1;
  trigger.charge = trigger.heldT = 0;
  if (letGo) trigger.queuedShotT = full ? 0 : TapBuffer;
  if (letGo && full) return {.shot = 1};
  if (!handsFree) return {};
  if (!loaded) return {.reload = input.firePressed && !trigger.awaitsRelease};
  if (input.fire || trigger.queuedShotT <= 0 || trigger.fireCd > 0) return {};
  trigger.queuedShotT = 0;
  return {.shot = 0};
}

Pull WorkTrigger(World& w, const InputState& input, bool handsFree, float dt) {
  Player& p = w.player;
  const WeaponDef& def = *p.Weapon().def;
  const float chargeTime = std::max(0.1f, def.chargeTime / p.st->rate);
  if (p.trigger->windupT > 0) return WindUp(p, dt);
  switch (def.hold) {
    case HoldMode::None:
      p.trigger->charge = p.trigger->queuedShotT = 0;
      p.trigger->drawing = false;
      return PressOrHold(w, input, handsFree, dt);
    case HoldMode::Draw:
    case HoldMode::FullCharge:
      return DrawAndRelease(w, input, handsFree, chargeTime, dt);
    case HoldMode::Throw:
    case HoldMode::AllAtOnce:
      return TapOrCharge(w, input, handsFree, chargeTime, dt);
  }
  return {};
}

void SpinBarrels(Player& p, const InputState& input, float dt) {
  if (p.Weapon().def->special != WeaponSpecial::Gatling) return;
  float& spin = p.trigger->gatlingSpin;
  spin = input.fire && !p.Rolling() ? std::min(1.f, spin + SpinUpPerSecond * dt)
                                    : std::max(0.f, spin - SpinDownPerSecond * dt);
}

}  // namespace

void UpdateWeapon(World& w, const InputState& input, float dt) {
  Player& p = w.player;
  TriggerState& trigger = *p.trigger;
  if (trigger.reloading) {
    UpdateReload(w, input, dt);
  } else if (input.reload && p.Weapon().mag < p.Weapon().Cap() && CanReload(p.Weapon())) {
    StartReload(w, /*asked=*/true);
  }
  trigger.fireCd -= dt;
  SpinBarrels(p, input, dt);
  if (trigger.awaitsRelease) {
    trigger.awaitsReleaseT -= dt;
    if (!input.fire || trigger.awaitsReleaseT <= 0) trigger.awaitsRelease = false;
  }
  // Whatever ended its reload, a thrown weapon is not in hand before it is back.
  bool handsFree =
      !p.Rolling() && !trigger.reloading && p.rodeoT <= 0 && p.overheatT <= 0 && !InFlight(w, *p.Weapon().def);
  if (Overheats(w, handsFree && input.fire && Loaded(p.Weapon()), dt)) handsFree = false;

  const Pull pull = WorkTrigger(w, input, handsFree, dt);
  if (pull.shot) Shoot(w, p.Weapon(), *pull.shot);
  if (pull.reload && !Loaded(p.Weapon())) {
    CanReload(p.Weapon()) ? StartReload(w) : ReplaceEmpty(w, input.firePressed);
  }
  if (p.Weapon().def->autoLoad && p.Weapon().mag < 1 && !trigger.reloading && CanReload(p.Weapon())) StartReload(w);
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
    w.Emit(ReloadEvent{});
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
  w.Emit(SwapEvent{});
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
