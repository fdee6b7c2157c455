#pragma once
#include <string>

#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// Who comes, and where: the waves of a fight, and the boss of a floor.
namespace Dravo::Sim {

Enemy* SpawnEnemy(World& w, const EnemyDef& def, Vec2 pos, int room, float delay);  // may be a tame ally instead
void SpawnWave(World& w, Room& room, bool later);
void SpawnBoss(World& w, Room& room);
Vec2 RandomFloorIn(World& w, const Room& room, float margin);
Vec2 SpawnSpot(World& w, const EnemyDef& def, const Room& room, float away);  // at least `away` from the player
std::string PickFloorBoss(const World& w);
int RewardAt(int floor);  // the gold that the boss of this floor drops

}  // namespace Dravo::Sim
