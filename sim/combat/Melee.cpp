/*
 * Carries out one blow of a hand weapon, from the reach to the sounds and sights. Slash fills a
 * Swing, Struck picks the enemies it meets, and Strike hurts them one by one, with AfterBlow
 * adding what lasts. Only then do Parry and BreakProps deal with bullets and props, since a stab
 * that found an enemy must spare the props. The Swing is passed along all the way, and Strike
 * writes into it how deep the blow went.
 */
#include "sim/combat/Melee.h"

#include <algorithm>

#include "sim/combat/Damage.h"
#include "sim/combat/Explosions.h"
#include "sim/combat/Hits.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Buffs.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/state/TriggerState.h"
#include "sim/world/World.h"

// One swing or stab of a hand-to-hand weapon.
namespace Dravo::Sim {
namespace {

constexpr float LongArm = 1.25f;
constexpr float StabWidth = 0.28f, ParryWidth = 0.45f, PropWidth = 0.5f;
constexpr float ParryReach = 0.3f;
constexpr float DragTime = 0.2f;
constexpr int MostApron = 4, MostNavvy = 5;

// The numbers that all steps of one blow share. It refers to the weapon and the bonus without
// copying them, so it must not outlive the call to Slash. Along and OffLine give true distances
// only if aim has length 1.
struct Swing {
  const WeaponDef& def;
  Vec2 from, aim;
  float dmg, reach;
  const ShotBonus& bonus;
  bool crit = false;
  float stab = 0;  // how far the blow went: up to the first enemy, if the weapon strikes only one

  float Along(Vec2 v) const { return Dot(v, aim); }
  float OffLine(Vec2 v) const { return std::abs(Cross(v, aim)); }
  float Off(Vec2 v) const { return AngleBetween(aim, v); }
};

// A thrust covers a strip: with a reach of 2, a body of radius 0.4 is met up to 2.4 ahead and less
// than 0.68 to the side. Other weapons sweep a sector.
bool InReach(const Swing& s, const Enemy& e) {
  const Vec2 v = Torso(e) - s.from;
  if (s.def.thrust) {
    const float along = s.Along(v);
    return along > -0.1f && along < s.reach + e.r && s.OffLine(v) < e.r + StabWidth;
  }
  const float dist = Length(v);
  // Big and near enemies are hit at a wider angle.
  const float body = std::atan2(e.r + 0.25f, std::max(dist, 0.3f)) * Rad2Deg;
  // A body of radius 0.35 widens the arc by 45 degrees at a distance of 0.6, but by only about 17
  // at a distance of 2.
  return dist <= s.reach + e.r && s.Off(v) <= s.def.arc + body;
}

std::vector<Enemy*> Struck(World& w, const Swing& s) {
  std::vector<Enemy*> struck;
  for (Enemy* e : w.enemies) {
    if (e->Touchable() && InReach(s, *e)) struck.push_back(e);
  }
  // Also keeps an empty list away from min_element, whose result could not be dereferenced.
  if (!s.def.lineFirst || struck.size() < 2) return struck;
  const auto depth = [&s](const Enemy* e) {
    const Vec2 v = Torso(*e) - s.from;
    return s.def.thrust ? s.Along(v) : Length(v);
  };
  return {*std::min_element(struck.begin(), struck.end(),
                            [&](const Enemy* a, const Enemy* b) { return depth(a) < depth(b); })};
}

// Swings the enemy around the player, to the side on which the blow ends.
void Drag(const Player& p, const Swing& s, Enemy& e) {
  const float now = SignedAngle(s.aim, e.pos - p.pos);
  e.ails.dragT = DragTime;
  // The turning speed that brings him to the end of the swing in DragTime. With an arc of 60, a
  // swing of 1 and the enemy at -10, it is (90 + 10) / 0.2 = 500 degrees a second.
  e.ails.dragW = (s.def.arc * 1.5f * float(p.trigger->swing) - now) / DragTime;
  e.ails.dragC = p.pos;
  e.telegraph = false;
}

void AfterBlow(World& w, const Swing& s, Enemy& e) {
  Player& p = w.player;
  const bool boss = e.def->boss;
  if (s.def.drag && !e.dead && !Immovable(e)) Drag(p, s, e);
  if (e.dead) {
    if (p.st->apron) p.buffs->apronStacks = std::min(p.buffs->apronStacks + 1, MostApron);
    if (p.st->meleeBlast && !s.def.lineFirst) {
      Explode(w, e.pos + Vec2{0, 0.3f}, 1.4f, float(3 * w.run.floor + 8), BlastBy::Player);
    }
    return;
  }
  // Unlike meleeStun below, the knuckles do not break off an announced attack.
  if (p.st->knuckles && !boss) e.ails.stun = std::max(e.ails.stun, 0.25f);
  if (s.def.meleeStun > 0 && !boss) {
    e.telegraph = false;
    e.ails.stun = std::max(e.ails.stun, s.def.meleeStun);
  }
  SlowWithSalt(w, e);
  if (s.bonus.burns) e.ails.burn = std::max(e.ails.burn, BurnTime);
  if (s.bonus.poisons || p.st->poison > 0) e.ails.poison = PoisonTime;
}

void Strike(World& w, Swing& s, Enemy& e) {
  const Stats& st = *w.player.st;
  const Vec2 at = Torso(e), v = at - s.from;
  if (s.def.lineFirst) s.stab = std::min(s.reach, Length(v));

  // Earlier stabs add to the damage before the crit multiplies it: 10 damage, a stack of 3 and two
  // stabs make 16. This stab is counted further down, so the first adds nothing.
  float dmg = s.def.stack * float(e.ails.stabs) + s.dmg;
  if (s.crit) dmg *= st.critMult;
  MarkFirst(w, e);
  dmg = DamageTo(w, e, dmg);
  if (s.def.stack > 0) ++e.ails.stabs;
  w.Emit(GoreEvent{at, Normalized(v), s.crit});

  // A dragging weapon gives no knock, since Drag moves the enemy.
  Vec2 knock = s.def.drag ? Vec2{} : s.def.thrust ? s.aim : Normalized(v);
  knock *= s.def.knock * st.knock * (st.knuckles ? 2.f : 1.f);
  HurtEnemy(w, e, dmg, knock, s.crit ? Wound::Crit : Wound::Plain);
  AfterBlow(w, s, e);
}

// Destroys enemy bullets within the full reach, even if a stab stopped at an enemy. The arc is at
// least 40 degrees to each side, so narrow weapons can parry too. However many are met, only the
// first sends a MeleeHitEvent.
void Parry(World& w, const Swing& s) {
  bool first = true;
  const float arc = std::max(s.def.arc, 35.f) + 5;
  for (size_t i = 0; i < w.bullets.size(); ++i) {
    Bullet& b = *w.bullets[i];
    if (!b.enemy || b.dead) continue;
    const Vec2 m = b.pos - s.from;
    if (Length(m) >= s.reach + ParryReach) continue;
    const bool met = s.def.thrust ? s.OffLine(m) < ParryWidth && s.Along(m) > 0 : s.Off(m) <= arc;
    if (!met) continue;
    b.dead = true;
    w.Emit(HitThingEvent{b.pos, s.aim, HitThingEvent::Metal});
    if (first) w.Emit(MeleeHitEvent{b.pos, s.def.id, MeleeHitEvent::Parries, 0});
    first = false;
  }
}

void BreakProps(World& w, const Swing& s, bool struck) {
  // A stab that stopped in an enemy goes no further, so stab is still the full reach for what
  // follows.
  if (s.def.lineFirst && struck) return;
  const float arc = std::max(s.def.arc, 25.f);
  // A copy: what breaks may blow up and add props.
  const std::vector<Prop*> near = w.terrain->propGrid.Near(w.props, s.from, s.reach + PropWidth);
  for (Prop* prop : near) {
    if (!prop->destructible) continue;
    const Vec2 v = prop->pos - s.from;
    if (s.def.lineFirst) {
      const float along = s.Along(v);
      if (along < 0 || along > s.stab || s.OffLine(v) > PropWidth) continue;
      DamageProp(w, *prop, s.dmg);
      return;
    }
    if (Length(v) < s.reach && s.Off(v) < arc) DamageProp(w, *prop, s.dmg);
  }
}

}  // namespace

void Slash(World& w, const WeaponDef& def, float dmg, const ShotBonus& bonus) {
  const Stats& st = *w.player.st;
  Swing s{def, Torso(w.player), w.player.aim, dmg, def.range * std::min(st.range, MostReach), bonus};
  // Applied after the cap on range, so a long arm can go beyond MostReach. It must come before
  // stab copies the reach.
  if (st.meleeReach) s.reach *= LongArm;
  s.stab = s.reach;
  // Drawn once, so all enemies struck share the result. A crit from reloading is used up even by a
  // swing that misses.
  s.crit = w.player.buffs->reloadCritReady || w.rng.Chance(st.crit + bonus.crit + def.critBonus);
  w.player.buffs->reloadCritReady = false;

  const std::vector<Enemy*> struck = Struck(w, s);
  // Noted before the blows, which may move or kill the enemy.
  const Vec2 first = struck.empty() ? Vec2{} : Torso(*struck[0]);
  for (Enemy* e : struck) {
    if (!e->dead) Strike(w, s, *e);  // the blast of one blow may kill the next
  }
  Parry(w, s);
  BreakProps(w, s, !struck.empty());

  const int n = int(struck.size());
  if (n > 0 && st.navvy) {
    // Each enemy met counts, so one wide swing into five fills the stacks at once.
    w.player.buffs->navvyStacks = std::min(w.player.buffs->navvyStacks + n, MostNavvy);
    w.player.buffs->navvyT = 2;
  }
  // Sent after the blows, because only Strike sets how far a stab went.
  w.Emit(SlashEvent{s.from, s.aim, def.id, def.lineFirst ? s.stab : s.reach});
  if (n > 0) w.Emit(MeleeHitEvent{first, def.id, s.crit ? MeleeHitEvent::Crit : MeleeHitEvent::Wounds, n});
}

}  // namespace Dravo::Sim
