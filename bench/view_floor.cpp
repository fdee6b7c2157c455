#include <benchmark/benchmark.h>

#include "engine/Scene.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/world/World.h"
#include "view/land/Ground.h"
#include "view/shell/GameRoot.h"
#include "view/world/WorldView.h"

// Needs the game's pack: run it from the root of the repository after a build.
namespace {

using namespace Dravo::View;

GameRoot* game = nullptr;

// All of a floor, as behind a loading screen.
void BakeGround(benchmark::State& state) {
  for (auto _ : state) {
    Ground ground;
    ground.Bake(*game->world);
  }
}
BENCHMARK(BakeGround)->Unit(benchmark::kMillisecond)->UseRealTime();

void BindFloor(benchmark::State& state) {
  for (auto _ : state) game->view->Bind(*game->world);
}
BENCHMARK(BindFloor)->Unit(benchmark::kMillisecond)->UseRealTime();

// What `show` does for one picture of a fight in a full room, without drawing it.
template <class Show>
void InFight(benchmark::State& state, Show show) {
  World& w = *game->world;
  Bot rider(w, 3);
  const auto tick = [&] {
    w.god = true;
    w.Tick(rider.Think());
    for (const SimEvent& e : w.events) game->HandleEvent(e);
    w.events.clear();
  };
  const auto busy = [&] { return w.enemies.size() >= 6; };
  Engine::Stage& stage = Engine::TheStage();
  for (auto _ : state) {
    state.PauseTiming();
    for (int i = 0; i == 0 || (!busy() && i < 60 * 300); i++) tick();
    for (Enemy* e : w.enemies) e->hp = e->maxHp = 1e6f;  // the fight goes on
    stage.camera.pos = w.player.pos;
    state.ResumeTiming();
    show();
    state.PauseTiming();
    stage.world.Forget();
    stage.lights.Forget();
    state.ResumeTiming();
  }
}

void ShowFight(benchmark::State& state) {
  InFight(state, [] { game->view->Sync(1 / 60.f); });
}
BENCHMARK(ShowFight)->Unit(benchmark::kMicrosecond)->Iterations(600);

void ShowDisplay(benchmark::State& state) {
  InFight(state, [] { game->UpdateHud(); });
}
BENCHMARK(ShowDisplay)->Unit(benchmark::kMicrosecond)->Iterations(600);

// Everything runs inside the engine, which textures need.
struct Host : GameRoot {
  void Start() override {
    GameRoot::Start();
    game = this;
    benchmark::RunSpecifiedBenchmarks();
    Engine::Quit();
  }
};

}  // namespace

int main(int count, char** words) {
  benchmark::Initialize(&count, words);
  Host host;
  host.firstRun.seed = 3;
  Engine::Options options;
  options.headless = true;
  options.width = 1920;
  options.height = 1080;
  options.pack = "build/cinderwake.pack";
  return Engine::Run(host, options);
}
