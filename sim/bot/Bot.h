#pragma once
#include <optional>
#include <string>
#include <vector>

#include "sim/base/Rng.h"
#include "sim/content/Kinds.h"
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
  static constexpr float Cell = 0.5f;      // the width of a cell, in tiles
  static constexpr float Arrived = 0.22f;  // so near a waypoint it heads for the next one

  struct Goal {
    Vec2 at;
    bool interact;  // there, press the key that uses things
  };
  // What a search for a way knows of a cell. It holds only if `search` is the number of the current search.
  struct Known {
    int search = 0, cost = INT32_MAX;
    int8_t cameBy = -1, open = -1;  // the step that led here; whether the body fits, or -1 before that is asked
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
  bool Fits(Vec2 p, bool behindSlants = false);
  bool Walks(Vec2 from, Vec2 to);
  bool Squeezes(Vec2 from, Int2 cell);
  std::optional<Vec2> StandingSpot(Int2 cell);
  std::optional<Int2> FirstCell(Vec2 from);
  std::optional<std::vector<Int2>> FindPath(Vec2 from, Int2 to);
  std::optional<std::vector<Int2>> Search(Vec2 from, Int2 first, Int2 to, bool squeeze);

  World& w;
  std::vector<Known> cells;
  int search = 0;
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
void Ride(World& w, Bot& bot);

struct SoakOptions {
  uint64_t seed = 1;
  const HeroDef* hero = nullptr;
  Loadout loadout = {};
  float minutes = 30;  // of game time
  bool god = false;    // the rider cannot be hurt
  int difficulty = 1;
};

struct SoakReport {
  std::string text;
  bool failed = false;  // an error came out of the rules
};

// Plays a whole run without a screen, as a new player.
SoakReport Soak(const SoakOptions& options);

}  // namespace Dravo::Sim
