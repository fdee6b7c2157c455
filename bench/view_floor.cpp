#include <benchmark/benchmark.h>

#include "engine/Scene.h"
#include "view/shell/GameRoot.h"
#include "view/world/Ground.h"
#include "view/world/WorldView.h"

// Needs the game's pack: run it from the root of the repository after a build.
namespace {

using namespace Dravo::View;

// Runs inside the engine, which textures need.
struct Bench : GameRoot {
  benchmark::State& state;
  std::function<void(Bench&)> measure;
  explicit Bench(benchmark::State& s) : state(s) {}
  void Start() override {
    GameRoot::Start();
    measure(*this);
    Engine::Quit();
  }
  void Run() {
    Engine::Options options;
    options.headless = true;
    options.frameTime = 1 / 60.f;
    options.pack = "build/cinderwake.pack";
    ride.seed = 3;
    if (Engine::Run(*this, options)) state.SkipWithError("The engine did not run");
  }
};

// All of a floor, as behind a loading screen.
void BakeGround(benchmark::State& state) {
  Bench bench(state);
  bench.measure = [](Bench& b) {
    for (auto _ : b.state) {
      Ground ground;
      ground.Bake(*b.world);
    }
  };
  bench.Run();
}
BENCHMARK(BakeGround)->Unit(benchmark::kMillisecond)->UseRealTime();

void BindFloor(benchmark::State& state) {
  Bench bench(state);
  bench.measure = [](Bench& b) {
    for (auto _ : b.state) b.view->Bind(*b.world);
  };
  bench.Run();
}
BENCHMARK(BindFloor)->Unit(benchmark::kMillisecond)->UseRealTime();

// What the view does for one picture of a fight in a full room, without drawing it.
void ShowFight(benchmark::State& state) {
  Bench bench(state);
  bench.god = true;
  bench.measure = [](Bench& b) {
    Bot rider(*b.world, 3);
    const auto tick = [&] {
      b.world->god = true;
      b.world->Tick(rider.Think());
      for (const SimEvent& e : b.world->events) b.view->Handle(e);
      b.world->events.clear();
    };
    for (int i = 0; i < 60 * 300 && b.world->enemies.size() < 8; i++) tick();
    Engine::Stage& stage = Engine::TheStage();
    stage.camera.pos = b.world->player.pos;
    size_t most = 0;
    for (auto _ : b.state) {
      b.state.PauseTiming();
      tick();
      most = std::max(most, b.world->enemies.size());
      b.state.ResumeTiming();
      b.view->Sync(1 / 60.f);
      b.state.PauseTiming();
      stage.world.Forget();
      stage.lights.Forget();
      b.state.ResumeTiming();
    }
    b.state.counters["enemies"] = double(most);
  };
  bench.Run();
}
BENCHMARK(ShowFight)->Unit(benchmark::kMicrosecond);

}  // namespace
