#pragma once
#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// How bullets fly, and what they meet. Hits.h says what they do to an enemy.
namespace Dravo::Sim {

void UpdateBullets(World& w, float dt);
// These two decide whether a bullet explodes. EndBullet: where it ends, at something or in the air. PowderBurst: if it
// carries powder and comes back or pulls an enemy, at the first thing that it meets.
void EndBullet(World& w, Bullet& b, bool inAir = false);
void PowderBurst(World& w, Bullet& b);
Enemy* NearestEnemy(World& w, Vec2 p, float maxDist, const Enemy* except = nullptr, const Refs<Enemy>* skip = nullptr);
void ClearShots(World& w, Vec2 at = {},
                float radius = 1e9f);  // removes the shots of enemies, or only those near a place

}  // namespace Dravo::Sim
