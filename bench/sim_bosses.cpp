#include <benchmark/benchmark.h>

#include "sim/bot/Soak.h"
#include "sim/content/Content.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

// One tick against a boss of the last floors in its last phase: streams of bullets, minions, falling rocks.
void LastPhase(benchmark::State& state, const char* id) {
  const auto w = SmallWorld();
  Enter(*w, BossRoom);
  w->god = true;
  w->boss = AddEnemy(*w, id, w->player.pos + Vec2{4, 1});
  w->boss->phase = 2;
  InputState input;
  size_t bullets = 0;
  int tick = 0;
  for (auto _ : state) {
    input.move = Rot({1, 0}, float(++tick));
    w->Tick(input);
    w->events.clear();
    bullets = std::max(bullets, w->bullets.size());
  }
  state.counters["bullets"] = double(bullets);
}
BENCHMARK_CAPTURE(LastPhase, baron, "boss_baron")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(LastPhase, chief, "boss_chief")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(LastPhase, general, "boss_general")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(LastPhase, sergeant, "boss_sergeant")->Unit(benchmark::kMicrosecond);

// Half an hour of a run, played by machine: paths, fights, floors.
void ThirtyMinutes(benchmark::State& state) {
  if (Content::Weapons.empty()) SmallWorld();
  for (auto _ : state) benchmark::DoNotOptimize(Soak({.seed = 100, .minutes = 30, .god = true}));
}
BENCHMARK(ThirtyMinutes)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
