#include <benchmark/benchmark.h>
#include <algorithm>
#include <chrono>

#include "sim/content/BiomeDef.h"
#include "sim/floors/Setup.h"
#include "sim/progress/Growth.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/RunState.h"
#include "tests/sim/Resources.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

// Laying out, carving and furnishing a floor, for each place; a new seed each time. The player waits for it: what
// counts is the median and the worst.
void NewFloor(benchmark::State& state, const std::string& stop) {
  const auto w = SmallWorld();
  const int stage = Content::BiomeByKey(stop).stage;
  std::vector<double> times;
  for (auto _ : state) {
    w->run = RunState(times.size() * 7919 + 1);
    const auto start = std::chrono::steady_clock::now();
    Dravo::Sim::NewFloor(*w, stage, stop);
    times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  std::sort(times.begin(), times.end());
  state.counters["median_ms"] = times[times.size() / 2];
  state.counters["worst_ms"] = times.back();
}

// Everything stands, and the first tick is part of it: it sizes what walkers look up.
void EnterTown(benchmark::State& state) {
  Progress p;
  Town::GrandfatherAll(p);
  for (auto _ : state) {
    World w(World::Start{.seed = 1, .progress = &p, .town = true});
    w.Tick({});
  }
}

void TownTick(benchmark::State& state) {
  Progress p;
  Town::GrandfatherAll(p);
  World w(World::Start{.seed = 1, .progress = &p, .town = true});
  for (auto _ : state) {
    w.Tick({.move = {std::sin(w.time), std::cos(w.time)}});
    w.events.clear();
  }
}

}  // namespace

int main(int argc, char** argv) {
  BuildContent();
  for (const BiomeDef& stop : Content::Biomes) {
    benchmark::RegisterBenchmark(stop.key.c_str(), [key = stop.key](benchmark::State& state) { NewFloor(state, key); })
        ->Iterations(200)
        ->Unit(benchmark::kMillisecond);
  }
  benchmark::RegisterBenchmark("into town", EnterTown)->Unit(benchmark::kMillisecond);
  benchmark::RegisterBenchmark("a tick in town", TownTick)->Unit(benchmark::kMicrosecond);
  benchmark::Initialize(&argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
