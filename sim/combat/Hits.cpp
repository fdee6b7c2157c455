/*
 * Works out what a hit costs an enemy and what follows from it. BulletHitsEnemy leads a bullet
 * through the steps: the damage is built up, HurtEnemy takes it from the enemy's health and calls
 * Kill at zero, then come the effects that last, and finally the bullet flies on, leaps or ends.
 * Blows, traps and lightning enter at HurtEnemy without a bullet. As the enemy can die halfway,
 * later steps look at e.dead where it matters. HurtAlly is a separate path for those on the
 * player's side.
 */
#include "sim/combat/Hits.h"

#include <algorithm>

#include "sim/combat/Damage.h"
#include "sim/combat/Firing.h"
#include "sim/combat/Flight.h"
#include "sim/combat/Kills.h"
#include "sim/content/Missile.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Bosses.h"
#include "sim/enemies/Brains.h"
#include "sim/enemies/Voss.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/state/Room.h"
#include "sim/world/World.h"

// What a hit does to an enemy: damage, status effects, and what becomes of the bullet.
namespace Dravo::Sim {
namespace {

constexpr float FlashTime = 0.09f;
constexpr float OneShotDamage = 99999;
constexpr float KnockSpeed = 2.2f;

constexpr float CloseDistance = 3, CloseDamage = 1.6f, CloseKnock = 2;
constexpr int BellEvery = 3;
constexpr float BellKnock = 11;
constexpr float CoffinHealth = 0.25f, CoffinBossDamage = 3;
constexpr float PinDamage = 1.5f, PinTime = 1.5f;

constexpr float HopReach = 4.5f;
// Factors on the speed of an enemy that is slowed.
constexpr float VenomPace = 0.4f, SaltPace = 0.6f, SaltBossPace = 0.9f;
constexpr float SaltTime = 2;
constexpr float SplinterReach = 9, LeapReach = 60;

constexpr float SplinterAngle = 40, SplinterDamage = 0.33f;
constexpr float AllyRest = 0.45f;  // an ally is hurt at most this often

// Breaks off an attack that the enemy was announcing. A shorter stun never cuts a longer one
// short.
void Stun(Enemy& e, float seconds) {
  e.telegraph = false;
  e.ails.stun = std::max(e.ails.stun, seconds);
}

// Counts the hits after which the last boss rolls away. Returns whether this one lands: none does while he rolls.
bool HitLands(Voss& voss) {
  if (voss.rollT > 0) return false;
  // While rowEndsT is above 0 the row goes on; otherwise this hit is the first of a new one. Hits
  // during a roll return earlier and are not counted.
  voss.hitsInARow = voss.rowEndsT > 0 ? voss.hitsInARow + 1 : 1;
  voss.rowEndsT = 2;
  return true;
}

// Only for weapons whose chance depends on the target; for others the bullet keeps the crit it
// already has. A bullet that passes through several enemies draws anew for each. With sureCrit no
// random number is drawn.
void DrawCritAtHit(World& w, Bullet& b, const Enemy& e, float& dmg) {
  const WeaponDef& def = *b.wdef;
  if (!CritAtHit(def)) return;
  const Stats& st = *w.player.st;
  b.impact.crit = b.impact.sureCrit || w.rng.Chance(st.crit + (e.def->boss ? def.bossCrit : def.critBonus));
  if (b.impact.crit) dmg *= st.critMult;
}

// What the weapon adds to a hit on this enemy at this distance.
void AddWeaponDamage(World& w, Bullet& b, Enemy& e, float& dmg, float& knock) {
  const WeaponDef& def = *b.wdef;
  // Grows with the distance flown and at most doubles: with a range of 10, a hit after 5 units
  // does 1.5 times the damage. The lower bound of 1 keeps a tiny range from dividing by zero.
  if (def.farGrow) dmg *= 1 + Clamp01(Dist(b.pos, b.flight.start) / std::max(1.f, def.range));
  if (def.closePunch && Dist(w.player.pos, e.pos) < CloseDistance) {
    dmg *= CloseDamage;
    knock *= CloseKnock;
  }
  DrawCritAtHit(w, b, e, dmg);
  // The count lives on the enemy, so hits 3, 6 and 9 ring, whichever bullets they come from.
  if (def.bell && ++e.ails.bellHits % BellEvery == 0) {
    w.Emit(BellEvent{});
    w.Tell(e, "DING!", 0xFFFFE070);
    knock += BellKnock;
  }
  // Stands after the factors above because it weighs the damage they yield. With 100 as full
  // health and 60 left, a hit of 40 would leave 20, less than a quarter, so the damage becomes 61.
  // A boss takes three times the damage instead.
  if (def.executeLow && e.hp - dmg < e.maxHp * CoffinHealth) {
    if (e.def->boss) {
      dmg *= CoffinBossDamage;
    } else {
      w.Tell(e, "Measured for the box", 0xFFD0D0D0);
      dmg = e.hp + 1;
    }
  }
  if (def.pin && !e.def->boss) {
    const Vec2 behind = e.pos + Normalized(b.vel) * 1.2f;
    if (w.SolidAt(behind) || w.Blocked(behind, e.r)) {
      Stun(e, PinTime);
      dmg *= PinDamage;
      w.Tell(e, "Pinned!", 0xFFE0C090);
    }
  }
}

// Each hop starts from the enemy reached last, and the list of those reached keeps the poison from
// turning back. With poisonHop at 2 it goes from the first enemy to a second and a third, and it
// stops early if nobody is within HopReach.
void HopPoison(World& w, Enemy& first, const WeaponDef& def) {
  Refs<Enemy> reached{&first};
  for (int i = 0; i < def.poisonHop; ++i) {
    Enemy& from = *reached.back();
    Enemy* next = NearestEnemy(w, from.pos, HopReach, &from, &reached);
    if (!next) return;
    next->ails.poison = PoisonTime;
    next->ails.slowPace = VenomPace;
    next->ails.slowT = def.slowPoison;
    w.Emit(VenomEvent{Torso(from), Torso(*next) - Torso(from)});
    reached.push_back(next);
  }
}

void Lightning(World& w, Enemy& from, float dmg) {
  // RoomEnemies returns a list of its own, so deaths along the way do not disturb this loop.
  for (Enemy* e : RoomEnemies(w)) {
    if (e == &from || e->hidden) continue;
    w.Emit(ArcEvent{Torso(from), Torso(*e) - Torso(from)});
    if (!e->def->boss) e->ails.stun = std::max(e->ails.stun, 0.1f);
    HurtEnemy(w, *e, dmg, {}, Wound::Arc);
  }
}

void AfterWeaponHit(World& w, const Bullet& b, Enemy& e, float dmg) {
  const WeaponDef& def = *b.wdef;
  // Before the check for death, so lightning leaps even from an enemy whom this hit killed.
  if (def.lightning) Lightning(w, e, dmg * 0.5f);
  if (e.dead) return;
  if (def.trip > 0 && !Immovable(e)) {
    e.ails.tripT = def.trip;
    Stun(e, def.trip);
    w.Emit(WrapEvent{e.pos, def.trip});
  }
  if (def.slowPoison > 0) {
    e.ails.slowT = def.slowPoison;
    e.ails.slowPace = VenomPace;
  }
  if (def.poisonHop > 0) HopPoison(w, e, def);
}

// Splinters and the shots of Judgement must not split, or each hit could breed more bullets
// without end.
bool CanSplinter(const Bullet& b) {
  return !b.splintered && b.missile != Missile::Judgement && b.flight.course == Course::Straight;
}

void Hook(World& w, Enemy& e) {
  if (!Immovable(e)) {
    e.ails.reelT = 0.55f;
    Stun(e, 1.3f);
    e.vel = {};
  }
  // Outside the check, so even those who cannot be reeled in are branded.
  e.ails.brand = std::max(e.ails.brand, 4.f);
  w.Emit(HookedEvent{w.player.pos, e.pos - w.player.pos});
}

// Poison works on bosses, stun and slam do not.
void ApplyStatus(const Bullet& b, Enemy& e) {
  if (b.impact.poisons) e.ails.poison = PoisonTime;
  if (e.def->boss) return;
  if (b.impact.stun > 0) Stun(e, b.impact.stun);
  if (b.impact.slam) {
    e.ails.slamT = 0.5f;
    e.ails.slamDmg = b.dmg;
  }
}

// Sends a golden bullet on to the next enemy, or ends it.
void Leap(World& w, Bullet& b, const Enemy& e) {
  // The count is compared before it is lowered, so only the first hit finds it at GoldenLeaps. A
  // round of 30 then flies on with 10.
  const bool firstHit = b.impact.leaps-- == Impact::GoldenLeaps;
  if (firstHit) {  // only the first hit does threefold damage
    b.flight.throughWalls = true;
    b.dmg /= WidowDamage;
  }
  // BulletHitsEnemy has put everyone struck so far into b.hit, so a leap does not seek the same
  // enemy twice.
  const Enemy* next = NearestEnemy(w, b.pos, LeapReach, &e, &b.hit);
  if (!next) return EndBullet(w, b);
  b.flight.homing = true;
  const Vec2 dir = Normalized(Torso(*next) - b.pos);
  b.vel = dir * Length(b.vel);
  b.life = 1.2f;
  w.Emit(RicochetEvent{b.pos});
}

// The order is the rule: an explosive round ends at its first enemy even if it could leap or
// pierce. With pierce at 2 a bullet goes through two enemies and ends in the third.
void FlyOnOrEnd(World& w, Bullet& b, const Enemy& e) {
  if (b.impact.explode) {
    EndBullet(w, b);
  } else if (b.impact.leaps > 0) {
    Leap(w, b, e);
  } else if (b.impact.pierce > 0) {
    --b.impact.pierce;
  } else {
    EndBullet(w, b);
  }
}

}  // namespace

bool Immovable(const Enemy& e) {
  return e.def->boss || RowOf(e.def->brain).immovable;
}

bool IsMiniBoss(const World& w, const Enemy& e) {
  return !e.def->boss && (&e == w.robbedKeeper || e.def->hunter);
}

void HurtEnemy(World& w, Enemy& e, float dmg, Vec2 knock, Wound kind, Bullet* bullet) {
  if (!e.Touchable()) return;
  dmg = DamageTaken(e, dmg);
  if (w.oneShot) dmg = OneShotDamage;
  const auto report = [&] { w.Emit(EnemyHurtEvent{Torso(e), Normalized(knock), dmg, kind}); };

  if (e.def->boss) {
    if (e.phaseRestT > 0) return;
    if (&e == w.boss && w.voss && !HitLands(*w.voss)) return;
    // No hit skips a phase: health stops at two thirds and at one third.
    const float least = e.maxHp * float(2 - e.phase) / 3;
    // With 300 as full health the stops are 200 and 100, and the last phase has none. A hit of 500
    // at full health therefore leaves 200, and so does a hit under w.oneShot. The return skips
    // both the knock and Kill.
    if (e.phase < 2 && e.hp - dmg <= least) {
      e.hp = least;
      e.flash = FlashTime;
      report();
      BeginPhase(w, e);
      return;
    }
  }
  e.hp -= dmg;
  e.flash = FlashTime;
  if (!Immovable(e)) e.vel += knock * KnockSpeed;
  // Reported before Kill, so that the hurt event comes ahead of the death event.
  report();
  if (e.hp <= 0) Kill(w, e, bullet);
}

bool CritAtHit(const WeaponDef& def) {
  return def.bossCrit >= 0;
}

// Each room has one mark. A boss neither gets it nor uses it up, so it waits for the next ordinary
// enemy.
void MarkFirst(World& w, Enemy& e) {
  Room* room = w.CurRoom();
  if (!w.player.st->markFirst || !room || room->markUsed || e.def->boss) return;
  room->markUsed = e.ails.marked = true;
  w.Tell(e, "WANTED", 0xFFFFD060);
}

static void Splinter(World& w, Bullet& b, Enemy& e) {
  // A bullet that hardly moves has no usable direction, so the fan then opens to the right.
  const Vec2 ahead = LengthSq(b.vel) > 0.01f ? Normalized(b.vel) : Vec2{1, 0};
  const float speed = std::max(13.f, Length(b.vel) * 0.9f);
  Refs<Enemy> sought{&e};
  for (int i = -1; i <= 1; ++i) {
    Vec2 dir = Rot(ahead, SplinterAngle * float(i));
    // Each enemy found joins the list, so the three splinters seek three different targets. One
    // that finds none keeps its place in the fan, at -40, 0 or 40 degrees.
    if (Enemy* next = NearestEnemy(w, b.pos, SplinterReach, &e, &sought)) {
      dir = Torso(*next) - b.pos;
      sought.push_back(next);
    }
    Bullet* f = FireBullet(w, b.pos, dir, speed, b.dmg * SplinterDamage, /*enemy=*/false, 0.9f);
    f->splintered = f->flight.homing = true;
    f->missile = Missile::Splinter;
    f->r = 0.09f;
    f->flight.homingTurn = 9;
    f->wdef = b.wdef;
    f->flight.start = b.pos;
    f->impact.poisons = b.impact.poisons;
    f->impact.burns = b.impact.burns;
    f->impact.stun = b.impact.stun;
    f->impact.crit = b.impact.crit;
    f->looksGolden = b.looksGolden;
    f->impact.knock = b.impact.knock * 0.5f;
    // The splinter starts at the enemy just struck, so he counts as already hit.
    f->hit.push_back(&e);
  }
}

void BulletHitsEnemy(World& w, Bullet& b, Enemy& e) {
  if (b.flight.course == Course::Harpoon && b.flight.homeward) return;
  b.hit.push_back(&e);
  const Vec2 dir = Normalized(b.vel);

  float dmg = b.dmg, knock = b.impact.knock;
  MarkFirst(w, e);  // first: the mark already counts for this hit
  dmg = DamageTo(w, e, dmg);
  if (b.wdef) AddWeaponDamage(w, b, e, dmg, knock);
  // The enemy may be dead from here on, but the object can still be read.
  HurtEnemy(w, e, dmg, dir * knock, b.impact.crit ? Wound::Crit : Wound::Plain, &b);

  PowderBurst(w, b);
  if (b.flight.course == Course::CannonBall && e.dead) w.Emit(GibEvent{Torso(e), dir});
  if (b.wdef) AfterWeaponHit(w, b, e, dmg);
  SlowWithSalt(w, e);
  if (w.player.st->splinters && CanSplinter(b)) {
    // Set on the parent, too, so a piercing bullet splits only at its first enemy.
    b.splintered = true;
    Splinter(w, b, e);
  }
  if (b.flight.course == Course::Hook && !e.dead) Hook(w, e);
  // Harpoons and cannon balls burn, too, but do not poison: they never reach ApplyStatus.
  if (b.impact.burns) e.ails.burn = std::max(e.ails.burn, BurnTime);
  if (b.flight.course == Course::Harpoon) {
    // Leaves the harpoon rope for about 1.6 more units of flight: 0.1 seconds at a speed of 16. A
    // rope that is already shorter stays as it is.
    b.flight.ropeT = std::min(b.flight.ropeT, 1.6f / std::max(1.f, Length(b.vel)));
    return;
  }
  if (b.flight.course == Course::CannonBall) return EndBullet(w, b);
  ApplyStatus(b, e);
  FlyOnOrEnd(w, b, e);
}

void SlowWithSalt(World& w, Enemy& e) {
  if (e.dead || !w.player.st->saltSlow) return;
  const float pace = e.def->boss ? SaltBossPace : SaltPace;
  e.ails.slowT = std::max(e.ails.slowT, SaltTime);
  // The stronger slowdown wins: an enemy at VenomPace, 0.4, is not sped up to 0.6 by the salt.
  e.ails.slowPace = std::min(e.ails.slowPace, pace);
}

std::vector<Enemy*> RoomEnemies(World& w) {
  std::vector<Enemy*> found;
  std::copy_if(w.enemies.begin(), w.enemies.end(), std::back_inserter(found),
               [&w](const Enemy* e) { return e->InPlay() && e->room == w.curRoom; });
  return found;
}

void HurtAlly(World& w, Ally& a, int halves, Vec2 from) {
  // Because of hitCd, several blows within 0.45 seconds cost an ally health only once.
  if (!a.InPlay() || !a.mortal || a.hitCd > 0) return;
  const bool posse = w.voss && Has(w.voss->posse, &a);
  if (posse && w.voss->beaten) return;  // Voss's last blow may still be going through them
  const Vec2 away = Normalized(a.pos - from);
  a.hitCd = AllyRest;
  a.flash = FlashTime;
  a.hp -= float(halves);
  w.Emit(EnemyHurtEvent{PlainTorso(a), away, float(halves)});
  if (a.hp > 0) return;

  // Members of the posse stay in the world, lying down with health at 0; other allies die and send
  // a death event.
  if (posse) {
    a.hp = 0;
    a.down = true;
    a.telegraph = false;
    a.vel = {};
  } else {
    a.dead = true;
    w.Emit(EnemyDieEvent{a.pos, away, a.def->flying ? EnemyDieEvent::Flyer : EnemyDieEvent::Plain, a.def->sprite,
                         a.def->tint, a.def->animal});
  }
  if (!a.name.empty()) {
    w.TellAt(a.pos + Vec2{0, 1.8f}, a.name + " is down", Salmon, posse ? 1.8f : 1.6f);
  }
}

}  // namespace Dravo::Sim
