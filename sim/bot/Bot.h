#pragma once
#include <optional>
#include <vector>

#include "sim/base/Rng.h"
#include "sim/bot/Path.h"
#include "sim/state/InputState.h"
#include "sim/state/Names.h"

namespace Dravo::Sim {

// Plays by itself: reads the world once a tick and returns a player's input. It never changes the world.
class Bot {
 public:
  Bot(World& world, uint64_t seed) : rng(seed ^ 0xB07), w(world) {}

  // Call it once for each tick, just before the tick: the bot times some of its presses by counting the calls.
  InputState Think();

  Rng rng;
  std::optional<std::vector<Int2>> path;  // cells, the next waypoint first; none: it has to look for a way

 private:
  struct Goal {
    Vec2 at;
    bool interact;  // there, press the key that uses things
  };

  Enemy* Target() const;
  void Fight(InputState& input, const Enemy& target);
  void Explore(InputState& input);
  std::optional<Goal> FindGoal();
  std::optional<Goal> NextRoom();
  Vec2 Steer(Vec2 goal);
  void Unstick(InputState& input);
  bool Wants(const Pickup& k) const;
  int Unvisited() const;

  World& w;
  BotPath ways{w};
  Int2 pathGoal{-1, -1};
  float nextPlan = 0, legSince = 0;  // when it may search again; since when it has been heading for the next waypoint
  float stuckFor = 0;
  float detour = 0;  // until then it follows its path even to an enemy in sight: a fire may lie between them
  Vec2 lastPos;
  int beat = 0;          // for the rhythm of presses
  int wantRoom = -1;     // the unvisited room it heads for
  uint32_t wantMap = 0;  // the serial number of that room's map
};

// One tick with the bot's input. Throws when World::Check finds something wrong.
void BotTick(World& w, Bot& bot);

}  // namespace Dravo::Sim
