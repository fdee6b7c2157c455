#include <benchmark/benchmark.h>

#include "sim/progress/Growth.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;

// A town with every house and all its people. A tick may cost no more than one of a fight: see sim_fight.
namespace {

Progress Grown() {
  Test::SmallWorld();  // reads the content
  Progress p;
  p.stats["runs"] = 1;
  Town::GrandfatherAll(p);
  p.sheriffMet = p.arrived = p.devMode = true;
  return p;
}

void TownEnter(benchmark::State& state) {
  Progress p = Grown();
  for (auto _ : state) World(World::Start{.seed = 1, .progress = &p, .town = true});
}
BENCHMARK(TownEnter)->Unit(benchmark::kMillisecond);

void TownTick(benchmark::State& state) {
  Progress p = Grown();
  World w(World::Start{.seed = 1, .progress = &p, .town = true});
  long tick = 0;
  size_t people = 0;
  for (auto _ : state) {
    w.Tick({.move = {0, ++tick / 600 % 2 ? -1.f : 1.f}});  // up and down the road
    w.events.clear();
    people += w.npcs.size();
  }
  state.counters["people"] = benchmark::Counter(double(people), benchmark::Counter::kAvgIterations);
}
BENCHMARK(TownTick)->Unit(benchmark::kMicrosecond);

}  // namespace
