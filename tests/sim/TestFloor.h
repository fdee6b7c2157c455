#pragma once
#include <memory>
#include <vector>

#include "sim/state/Events.h"
#include "sim/state/InputState.h"
#include "sim/world/World.h"

// A small floor that is always the same, and what tests put on it: five empty rooms in a row, 16 by 12 tiles each,
// joined by doors three tiles wide.
namespace Dravo::Sim::Test {

enum RoomId { StartRoom, FightRoom, ShopRoom, TreasureRoom, BossRoom };

std::unique_ptr<FloorMap> SmallFloor();

// A world on that floor. Everything is unlocked.
std::unique_ptr<World> SmallWorld(const char* hero = "poncho", uint64_t seed = 7);

// Puts the player into a room. Unless it counts as cleared, its fight begins.
void Enter(World& w, RoomId room, bool cleared = true);

// An enemy that has seen the player. A dummy never moves.
Enemy* AddEnemy(World& w, const char* id, Vec2 pos);
Enemy* AddDummy(World& w, Vec2 pos, float hp = 100000);
void BeginMove(Enemy& boss, int move);

Prop* AddRock(World& w, Vec2 pos, Vec2 half);  // nothing breaks it

// Puts a weapon into the player's hands, in place of all that he has.
WeaponInst& Arm(Player& p, std::string_view id);

// Runs so many steps of the world, and returns the events of all of them. Throws when the world's own check fails.
std::vector<SimEvent> Step(World& w, const InputState& input, int ticks = 1);
template <class Event, class Condition>
int CountIf(const std::vector<SimEvent>& events, const Condition& holds) {
  int n = 0;
  for (const SimEvent& event : events) {
    if (const Event* e = std::get_if<Event>(&event)) n += holds(*e);
  }
  return n;
}
template <class Event>
int Count(const std::vector<SimEvent>& events) {
  return CountIf<Event>(events, [](const Event&) { return true; });
}
template <class Event>
const Event* Find(const std::vector<SimEvent>& events) {  // the first; null: none
  for (const SimEvent& event : events) {
    if (const Event* e = std::get_if<Event>(&event)) return e;
  }
  return nullptr;
}

// A hash of everything that must be the same when a run is played again with the same input.
uint64_t Hash(const World& w);

// FNV-1a, for hashes that are the same on every machine: start with FnvBasis and mix in one value after the other.
inline constexpr uint64_t FnvBasis = 14695981039346656037u;
constexpr uint64_t FnvMix(uint64_t hash, uint64_t value) {
  return (hash ^ value) * 1099511628211u;
}

}  // namespace Dravo::Sim::Test
