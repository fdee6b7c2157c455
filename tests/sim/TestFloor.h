#pragma once
#include <memory>
#include <vector>

#include "sim/world/Input.h"
#include "sim/world/World.h"

// A small floor without furniture for tests: a start, a fight, a shop, a treasure and a boss room in a row, joined by
// doors three tiles wide. Rooms are 16 by 12 tiles; the floor needs no generator.
namespace Dravo::Sim::Test {

enum RoomId { StartRoom, FightRoom, ShopRoom, TreasureRoom, BossRoom };

std::unique_ptr<FloorMap> SmallFloor();

// A world on it, for the first rider unless said otherwise. Everything is unlocked.
std::unique_ptr<World> SmallWorld(const char* hero = "poncho", uint64_t seed = 7);

// Puts the player into a room, cleared or not; a cleared one stays quiet.
void Enter(World& w, RoomId room, bool cleared = true);

// An enemy that is there at once and does what its brain tells it; a dummy stands still for ever.
Enemy* AddEnemy(World& w, const char* id, Vec2 pos);
Enemy* AddDummy(World& w, Vec2 pos, float hp = 100000);

// Steps the world and keeps the events of all steps.
std::vector<SimEvent> Step(World& w, const InputState& input, int ticks = 1);
int Count(const std::vector<SimEvent>& events, Ev type);
const SimEvent* Find(const std::vector<SimEvent>& events, Ev type);

// Everything that a replay must repeat, in one number.
uint64_t Hash(const World& w);

}  // namespace Dravo::Sim::Test
