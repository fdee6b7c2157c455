#include "sim/combat/Firing.h"

#include <algorithm>

#include "sim/combat/CardsAndTraps.h"
#include "sim/combat/Damage.h"
#include "sim/combat/Hits.h"
#include "sim/combat/Melee.h"
#include "sim/content/Missile.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/player/Trigger.h"
#include "sim/state/Buffs.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Robbery.h"
#include "sim/world/World.h"

// One pull of the trigger becomes bullets. The order of the random draws is part of the game: a seed replays only while
// it stays as it is.
namespace Dravo::Sim {
namespace {

constexpr float EnemyBulletRadius = 0.16f, EnemyBulletPace = 0.9f;
constexpr float PaceByDifficulty[] = {0.88f, 1, 1.1f};

constexpr float PonchoRate = 1.5f;
constexpr float TonicRate = 1.3f, KepiRate = 1.5f, KillRate = 1.3f, CalmRate = 1.3f, HeatRate = 0.25f;
constexpr float WhetDamage = 1.5f, FullDrawDamage = 1.25f;
constexpr float QuietCrit = 0.4f;

constexpr float GatlingSlow = 0.22f, GatlingGain = 0.185f, RampGain = 0.72f;
constexpr int GrapeEvery = 5, GrapePellets = 5;
constexpr float GrapeDamage = 0.6f, GrapeSpread = 18;

constexpr float ThrowRange = 9, PickaxeRange = 8.5f;
// The way back of a boomerang may last this many times as long as its way out; if need be SteerBoomerang prolongs it.
constexpr float BoomerangBack = 1.4f;
constexpr float Jitter = 3;  // degrees
constexpr float BothBarrelsSpread = 2.5f, FullDrawSpread = 8;
constexpr float PowderBlast = 3, IncendiaryBlast = 2;
constexpr int DerbyEvery = 5;                        // shots
constexpr float BarrelGap = 0.13f, TwinGap = 0.24f;  // side-by-side bullets start this far off the middle

constexpr uint32_t GoldFlash = 0xFFFFD040, TwinFlash = 0xFFB0FF80;

struct Volley {
  Volley(WeaponInst& weapon, float charged)
      : gun(weapon),
        def(*weapon.def),
        charge(charged),
        fullyCharged(charged >= 0.99f),
        cap(weapon.Cap()),
        firstRound(weapon.mag >= cap),
        lastRound(weapon.mag == 1),
        golden(def.special == WeaponSpecial::Widowmaker && (firstRound || lastRound)),
        grapeshot(def.special == WeaponSpecial::LeMat && weapon.shots % GrapeEvery == 0),
        leavesHand(fullyCharged && def.hold == HoldMode::Throw),
        twinShot(fullyCharged && def.hold == HoldMode::AllAtOnce),
        sideBySide(def.parallel || twinShot) {}

  WeaponInst& gun;
  const WeaponDef& def;
  const float charge;  // 0 to 1; a tap has none
  const bool fullyCharged;
  const int cap;
  const bool firstRound, lastRound;             // of the magazine
  const bool golden, grapeshot;                 // the special rounds of two weapons
  const bool leavesHand, twinShot, sideBySide;  // leavesHand: he throws the weapon itself

  float factor = 1;     // all that multiplies the weapon's damage
  int bullets = 0;      // without extra pellets
  bool steady = false;  // no bullet strays at random
  ShotBonus bonus;
};

float RateFactor(const Player& p) {
  float rate = p.st->rate;
  if (p.st->bloodPoncho && p.hp < PonchoHealth) rate *= PonchoRate;
  if (p.buffs->tonicT > 0) rate *= TonicRate;
  if (p.buffs->kepiT > 0) rate *= KepiRate;
  if (p.buffs->killRateT > 0) rate *= KillRate;
  if (p.buffs->calmT > 0) rate *= CalmRate;
  return rate * (1 + HeatRate * p.heatT);
}

float Interval(const Player& p, const WeaponInst& gun) {
  const WeaponDef& def = *gun.def;
  if (def.special == WeaponSpecial::Gatling) return GatlingSlow - GatlingGain * Clamp01(p.trigger->gatlingSpin);
  if (def.special != WeaponSpecial::Ramp) return def.interval;
  const float spent = Clamp01(1 - float(gun.mag) / float(def.magSize));  // rounds beyond magSize stay slow
  return def.interval * (1 - RampGain * spent);
}

// What the weapon's own rule makes of its damage.
float SpecialFactor(World& w, const Volley& v) {
  switch (v.def.special) {
    case WeaponSpecial::Widowmaker:
      return v.golden ? WidowDamage : 1;
    case WeaponSpecial::DeadMansHand:
      return DrawCard(w);
    case WeaponSpecial::LadyLuck: {
      const int die = w.rng.RangeInt(1, 7);
      w.Emit(DiceEvent{die});
      return float(die) / 2;
    }
    case WeaponSpecial::LeMat:
      if (!v.grapeshot) return 1;
      w.TellRider("Grapeshot!", PaleGold);
      return GrapeDamage;
    default:
      return 1;
  }
}

// How many bullets leave, without extra pellets. One round is already spent; this spends the others of a weapon that
// fires several at a time.
int BulletsOf(Rng& rng, const Volley& v) {
  const WeaponDef& def = v.def;
  int& mag = v.gun.mag;
  if (v.twinShot) mag = 0;
  if (v.sideBySide) return 2;
  if (v.grapeshot) return GrapePellets;
  if (v.fullyCharged && def.chargedShots > 1) return def.chargedShots;
  if (!def.randomVolley && !def.bothBarrels) return def.pellets;
  const int most = def.bothBarrels ? 2 : rng.RangeInt(1, 5);
  const int bullets = std::min(most, mag + 1);
  if (def.bothBarrels || def.perBullet) mag = mag + 1 - bullets;
  return bullets;
}

float Damage(const Volley& v) {
  const WeaponDef& def = v.def;
  if (def.firstCrit && v.firstRound) return def.firstDmg;
  if (v.fullyCharged && def.chargedDmg > 0) return def.chargedDmg;
  return Lerp(def.damage, std::max(def.damage, 0.75f * def.chargedDmg), v.charge);
}

float Speed(const Volley& v) {
  const WeaponDef& def = v.def;
  if (def.chargedSpeed <= 0) return def.speed;
  return v.fullyCharged ? def.chargedSpeed : Lerp(def.speed, def.chargedSpeed, 0.6f * v.charge);
}

float Range(const Volley& v) {
  if (!v.leavesHand) return v.def.range;
  return v.def.comesBack ? PickaxeRange : ThrowRange;
}

// Half the angle of the fan, in degrees, before a steady hand narrows it. Side-by-side bullets have none.
float Spread(const Volley& v) {
  if (v.grapeshot) return GrapeSpread;
  if (v.def.bothBarrels) return BothBarrelsSpread;
  if (v.fullyCharged) return v.def.chargedShots > 1 ? FullDrawSpread : 0;
  return v.def.spread * (1 - 0.8f * v.charge);
}

// What the player has saved up for the next shot, and what sharpens every shot.
void ApplyBuffs(World& w, Volley& v) {
  Player& p = w.player;
  SpendBuffs(w, v.factor);
  const bool blade = v.def.throwsBlades || v.def.HandToHand();
  if (p.st->whet && blade) v.factor *= WhetDamage;
  if (p.st->fullDraw && v.fullyCharged) v.factor *= FullDrawDamage;
  if (p.buffs->quietReady) v.bonus.crit = QuietCrit;  // no use to a weapon for which CritAtHit holds
  p.buffs->quietReady = false;
  if (p.st->derby && v.gun.shots % DerbyEvery == 0) {
    v.bonus.burns = w.rng.Chance(0.5f);
    v.bonus.poisons = !v.bonus.burns;
  }
}

// Two relics make a shot explode: only its first bullet, or all of them if the magazine holds a single round. Bullets
// that explode anyway get a stronger blast. EndBullet sets it off.
void ApplyBlast(Bullet& b, const Player& p, const Volley& v, int i) {
  const bool incendiary = p.st->incendiary && (v.firstRound || v.lastRound);
  const bool powder = p.st->powder && (v.cap == 1 || p.buffs->powderReady);  // single-shot weapons always have it
  b.impact.explode |= v.fullyCharged && v.def.chargedBlast;
  if (b.impact.explode || v.def.course == Course::CannonBall) {
    b.impact.blastMul = (powder ? PowderBlast : 1) * (incendiary ? IncendiaryBlast : 1);
  }
  if (i > 0 && v.cap > 1) return;
  b.impact.explode |= incendiary || powder;
  b.impact.powder = powder;
}

// Twin pistols: one burns, the other poisons. Fired together, each from its own hand.
void ApplyTwin(Bullet& b, const Volley& v, int i) {
  const bool ember = v.twinShot ? i > 0 : v.gun.shots % 2 == 1;
  b.missile = ember ? Missile::Ember : Missile::Venom;
  if (ember) {
    b.impact.burns = true;
  } else {
    b.impact.poisons = true;
  }
  if (!v.twinShot) return;
  b.impact.strong = true;
  b.r = 0.26f;
  b.impact.knock = 2.5f;
}

// What every bullet of a weapon has, also one that an ally or a relic fires.
void ApplyWeapon(Bullet& b, const WeaponDef& def) {
  b.wdef = &def;
  b.flight.start = b.pos;
  b.impact.knock = def.knock;
  b.flight.throughWalls = def.throughWalls;
  b.impact.burns = def.burnsHit;
  b.impact.poisons = def.poisons;
  b.impact.explode = def.explodes;
  b.impact.thrownBlade = def.throwsBlades;
}

// What the weapon's own missile has. ExtraBullet leaves it out where a plain bullet stands in for a hook, a trap or a
// blade.
void ApplyMissile(Bullet& b, const WeaponDef& def) {
  b.missile = def.missile;
  b.impact.pierce = def.pierce;
  b.flight.bounce = def.bounce;
  b.impact.stun = def.stunOnHit;
  if (def.boltR > 0) b.r = def.boltR;
}

void SetCourse(Bullet& b, Course course) {
  b.flight.course = course;
  if (course != Course::Straight) b.flight.bounce = 0;
  switch (course) {
    case Course::Straight:
    case Course::Hook:
      break;
    case Course::Returns:
      b.flight.homing = false;
      b.flight.backAt = BoomerangBack * b.life;
      b.life *= 1 + BoomerangBack;
      b.r = 0.3f;
      break;
    case Course::CannonBall:
      b.flight.homing = false;
      b.r = 0.28f;
      break;
    case Course::Harpoon:
      b.flight.homing = false;
      b.flight.ropeT = b.life;
      b.life = 9;
      b.r = 0.2f;
      break;
  }
}

// What the player himself adds: his relics, his buffs, and what only he can do with the weapon.
void ApplyPlayer(Bullet& b, const World& w, const Volley& v, int i) {
  const WeaponDef& def = v.def;
  const Stats& st = *w.player.st;
  b.flight.bounce += st.bounce;
  b.flight.homing = st.seeking || st.aimAssist;
  b.flight.homingTurn = st.seeking ? 5.25f : 2.2f;
  b.impact.knock *= st.knock;
  ApplyBlast(b, w.player, v, i);
  b.impact.burns |= st.silver || v.bonus.burns;
  b.impact.poisons |= v.bonus.poisons || st.poison > 0;
  if (def.playerStun > 0) b.impact.stun = def.playerStun;
  b.impact.slam = def.slams;
  b.impact.killBlast = def.killBlast;
  b.impact.tombstone = def.tombstones;
  b.impact.emptied = v.gun.mag == 0;  // not v.lastRound: a volley may have taken several
  if (def.special == WeaponSpecial::Twins) ApplyTwin(b, v, i);
  if (v.fullyCharged && def.hold == HoldMode::Draw && def.missile == Missile::Arrow) {
    b.impact.strong = true;
    b.life *= 1.15f;
  }
  // After the relics above: on most courses a bullet loses the homing and the bounces that they gave it.
  SetCourse(b, v.leavesHand && def.comesBack ? Course::Returns : def.course);
  if (!v.golden) return;
  b.looksGolden = true;
  b.impact.leaps = Impact::GoldenLeaps;
  b.r = 0.2f;
}

// The angle off the aim, in degrees, of bullet i of n.
float FanAngle(World& w, const Volley& v, int i, int n) {
  float spread = Spread(v);
  // Not n, which also counts an extra bullet that luck adds: a single bullet and that one fly the same way.
  if (v.steady) spread = v.bullets + w.player.st->extraPellets >= 2 ? spread / 2 : 0;
  if (n == 1) return w.rng.Range(-spread, spread);
  const float angle = 2 * spread * Clamp01(float(i) / float(n - 1)) - spread;
  return v.steady ? angle : angle + w.rng.Range(-Jitter, Jitter);
}

bool DrawCrit(World& w, const Volley& v) {
  Player& p = w.player;
  if (p.buffs->reloadCritReady) return true;
  const bool lucky = w.rng.Chance(p.st->crit + v.bonus.crit + v.def.critBonus);
  return lucky || (v.def.firstCrit && v.firstRound);
}

void FireOne(World& w, const Volley& v, int i, int n, Vec2 muzzle) {
  Player& p = w.player;
  Rng& rng = w.rng;

  // FanAngle is called even if the next line replaces its result: it may draw a random number.
  Vec2 dir = Rot(p.aim, FanAngle(w, v, i, n));
  if (v.sideBySide) dir = v.steady ? p.aim : Rot(p.aim, rng.Range(-v.def.spread, v.def.spread));

  const bool sureCrit = p.buffs->reloadCritReady;
  const bool crit = DrawCrit(w, v) && !CritAtHit(v.def);  // DrawCrit first: it may use up a random number
  p.buffs->reloadCritReady = false;

  float dmg = Damage(v) * v.factor;
  if (crit) dmg *= p.st->critMult;
  const bool extra = i >= v.bullets;
  if (extra && v.bullets == 1) dmg *= 0.5f;  // or one extra pellet would double the damage of a rifle
  if (p.st->dice && rng.Chance(0.2f)) dmg *= 0.5f;

  const float wobble = rng.Range(0.94f, 1.06f);
  const float speed = Speed(v) * p.st->bulletSpeed * wobble;
  const float life = Range(v) * p.st->range / speed;

  if (v.sideBySide) {
    const float gap = v.twinShot ? TwinGap : BarrelGap;
    muzzle += Vec2{-p.aim.y, p.aim.x} * (i == 0 ? gap : -gap);
  }
  Bullet& b = *FireBullet(w, muzzle, dir, speed, dmg, /*enemy=*/false, life);
  b.impact.crit = crit;
  b.impact.sureCrit = sureCrit;
  ApplyWeapon(b, v.def);
  ApplyMissile(b, v.def);
  ApplyPlayer(b, w, v, i);
}

void FireVolley(World& w, const Volley& v) {
  Player& p = w.player;
  int extra = p.st->extraPellets;
  if (p.st->extraBulletChance > 0 && w.rng.Chance(p.st->extraBulletChance)) ++extra;

  const Vec2 muzzle = p.Muzzle();
  const int n = v.bullets + extra;
  for (int i = 0; i < n; ++i) FireOne(w, v, i, n, muzzle);
  p.buffs->powderReady = false;
  w.Emit(ShotEvent{muzzle, p.aim, v.def.id, n, v.golden ? GoldFlash : v.twinShot ? TwinFlash : White});
}

}  // namespace

void Shoot(World& w, WeaponInst& weapon, float charge) {
  const WeaponDef& def = *weapon.def;
  w.player.trigger->fireCd = Interval(w.player, weapon) / RateFactor(w.player);

  ++weapon.shots;
  ++w.run.shotsFired;
  Volley v(weapon, charge);  // before the round is spent: it may be the first or the last
  if (!def.HandToHand()) {
    --weapon.mag;
    weapon.fanned = false;
  }
  ShopkeeperHearsShot(w);  // a blow, too
  if (def.special == WeaponSpecial::TrapShot) {
    SetTrap(w, weapon);
    return;
  }

  v.factor = DamageFactor(w.player, weapon);
  v.factor *= SpecialFactor(w, v);
  v.bullets = BulletsOf(w.rng, v);
  v.steady = w.player.st->steady || w.player.buffs->calmT > 0;
  ApplyBuffs(w, v);
  if (def.HandToHand() && !v.leavesHand) {
    w.player.trigger->swing = -w.player.trigger->swing;
    return Slash(w, def, v.factor * Damage(v), v.bonus);
  }
  FireVolley(w, v);

  if (def.selfKick > 0) {
    w.player.vel -= w.player.aim * def.selfKick;
    w.Emit(RecoilEvent{w.player.pos, -w.player.aim});
  }
  if (v.leavesHand) StartReload(w);  // the thrown weapon comes back through a reload
}

Bullet* FireBullet(World& w, Vec2 pos, Vec2 dir, float speed, float dmg, bool enemy, float life) {
  Bullet* b = w.Make<Bullet>();
  b->pos = pos;
  b->vel = Normalized(dir) * speed;
  b->dmg = dmg;
  b->enemy = enemy;
  b->life = life;
  if (enemy) {
    b->r = EnemyBulletRadius;
    b->vel *= w.player.st->enemyBulletSpeed * EnemyBulletPace * PaceByDifficulty[w.run.difficulty];
  }
  return b;
}

Bullet* ExtraBullet(World& w, const WeaponDef& weapon, Vec2 from, Vec2 dir, float dmg) {
  const float speed = w.player.st->bulletSpeed * std::max(8.f, weapon.speed);
  const float life = w.player.st->range * std::max(5.f, weapon.range) / speed;
  Bullet* b = FireBullet(w, from, dir, speed, dmg, /*enemy=*/false, life);
  ApplyWeapon(*b, weapon);
  // A plain bullet stands in for a blow, a hook or a trap.
  const bool plain =
      weapon.HandToHand() || weapon.course != Course::Straight || weapon.special == WeaponSpecial::TrapShot;
  if (!plain) ApplyMissile(*b, weapon);
  return b;
}

void MirrorVolley(World& w) {
  const Vec2 from = Torso(w.player);
  for (const WeaponInst& gun : w.player.weapons) {
    if (gun.def->HandToHand()) continue;
    const Vec2 dir = Rot({1, 0}, w.rng.Range(0, 360));
    ExtraBullet(w, *gun.def, from, dir, PlainDamage(w.player, gun))->looksGolden = true;
  }
  w.Emit(MirrorShotEvent{w.player.pos});
}

void FanTheHammer(World& w) {
  WeaponInst& gun = w.player.Weapon();
  const Vec2 body = Torso(w.player);
  std::array<const Enemy*, 3> picked{};
  int n = 0;
  while (n < int(picked.size())) {
    const Enemy* best = nullptr;
    for (const Enemy* e : w.enemies) {
      if (!e->Touchable() || e->room != w.curRoom) continue;
      if (Has(picked, e)) continue;
      if (!best || DistSq(e->pos, w.player.pos) < DistSq(best->pos, w.player.pos)) best = e;
    }
    if (!best) break;
    picked[size_t(n++)] = best;

    const Vec2 from = body + w.player.aim * 0.4f;
    Bullet* b = ExtraBullet(w, *gun.def, from, Torso(*best) - from, PlainDamage(w.player, gun));
    b->flight.homingTurn = 40;
    b->flight.throughWalls = b->looksGolden = b->flight.homing = true;
    b->flight.bounce = 0;
    b->life = std::max(b->life, 1.6f);
  }
  if (n == 0) return;
  gun.fanned = true;
  w.Emit(ShotEvent{body + w.player.aim * 0.55f, w.player.aim, gun.def->id, n, GoldFlash});
}

}  // namespace Dravo::Sim
