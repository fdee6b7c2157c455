/*
 * Counts down falling things, spreads shock rings and fires cannon shots, each kept in its own
 * list of the World and walked from the back so that an entry can be erased on the way. WipeBossFx
 * empties the three lists and raises bossFxWipes; UpdateBossFx and LandRing compare that counter
 * with a copy taken before the player is hurt, and stop when it has changed.
 */
#include "sim/enemies/BossFight.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/world/Bomb.h"
#include "sim/world/Bullet.h"

// What bosses have in the air: falling things, shock rings, cannons about to fire.
namespace Dravo::Sim {

static constexpr float RockReach = 0.95f, RingReach = 0.75f, ShockBand = 0.38f;

static void LandRock(World& w, Vec2 at) {
  w.Emit(Ev::RockFall, at);
  const Id by = w.boss ? Id{w.boss->def->id} : Id{"rockfall"};
  if (Dist(w.player.pos, at) < RockReach) w.HurtPlayer(1, at + Up, by);
  for (size_t i = 0; i < w.enemies.size(); ++i) {
    Enemy& e = *w.enemies[i];
    if (!e.InPlay() || e.def->boss || e.def->flying || Dist(e.pos, at) >= RockReach) continue;
    w.HurtEnemy(e, 12, {}, false, nullptr);
  }
}

static void LandRing(World& w, Vec2 at, int bullets) {
  w.Emit(HitEvent{at, Up, HitEvent::Metal});
  const int wipes = w.bossFxWipes;
  if (Dist(w.player.pos, at) < RingReach) w.HurtPlayer(1, at + Up, w.boss ? Id{w.boss->def->id} : Id{});
  // The hit may have wiped what was in the air; bullets fired now would outlive the wipe.
  if (w.bossFxWipes != wipes) return;
  for (int i = 0; i < bullets; ++i) {
    // With 8 bullets they leave 45 degrees apart, at 22.5, 67.5 and so on, so none flies straight
    // along an axis.
    w.FireBullet(at + Vec2{0, 0.3f}, Rot(Right, float(i) * 360 / float(bullets) + 22.5f), 4.2f, 1, true, 3);
  }
}

void World::WipeBossFx() {
  falling.clear();
  shocks.clear();
  cannonShots.clear();
  ++bossFxWipes;
}

// Damage can end the boss's phase or life, which empties these lists: the walk then stops, for nothing is left of it.
void World::UpdateBossFx(float dt) {
  // A charge that its owner did not live to set off goes out with her.
  if (!boss) {
    for (Bomb* bomb : bombs) bomb->dead |= !bomb->byPlayer && bomb->fuse > LongestFuse;
  }
  const int wipes = bossFxWipes;
  for (size_t i = falling.size(); i-- > 0;) {
    falling[i].t -= dt;
    if (falling[i].t > 0) continue;
    // Copied and erased before it lands: the landing can wipe the list, and the index would then
    // point at nothing.
    const Falling item = falling[i];
    falling.erase(falling.begin() + std::ptrdiff_t(i));
    if (item.fire) {
      LayHazard(HazardKind::Fire, item.pos, 0.5f, 3.2f);
      Emit(Ev::Fire, item.pos);
    } else if (item.ring > 0) {
      LandRing(*this, item.pos, item.ring);
    } else {
      LandRock(*this, item.pos);
    }
    if (bossFxWipes != wipes) return;
  }
  for (size_t i = shocks.size(); i-- > 0;) {
    Shock& ring = shocks[i];
    if (ring.wait > 0) {
      ring.wait -= dt;
      if (ring.wait <= 0) Emit(Ev::Shock, ring.pos, {ring.speed, 0}, ring.max);
      continue;
    }
    ring.r += ring.speed * dt;
    // Only a band of 0.38 to either side of the ring's edge hurts: at r = 3 a player 2.7 away is
    // hit, one 2.5 away is not.
    if (!ring.hit && std::abs(Dist(player.pos, ring.pos) - ring.r) < ShockBand && !player.Invulnerable(god)) {
      ring.hit = true;
      HurtPlayer(1, ring.pos, boss ? Id{boss->def->id} : Id{});
      if (bossFxWipes != wipes) return;
    }
    if (shocks[i].r >= shocks[i].max) shocks.erase(shocks.begin() + std::ptrdiff_t(i));
  }
}

void World::UpdateCannons(float dt) {
  for (size_t i = cannonShots.size(); i-- > 0;) {
    cannonShots[i].t -= dt;
    if (cannonShots[i].t > 0) continue;
    const CannonShot shot = cannonShots[i];
    cannonShots.erase(cannonShots.begin() + std::ptrdiff_t(i));
    // With no boss left, a shot that falls due is dropped.
    if (!boss) continue;
    Bullet* ball = FireBullet(shot.at, shot.dir, 13, 1, true, 4);
    ball->proj = "cannonball";
    ball->r = 0.38f;
    ball->explode = true;
    Emit(EnemyShotEvent{shot.at, shot.dir});
  }
}

}  // namespace Dravo::Sim
