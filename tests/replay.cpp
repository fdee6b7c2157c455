#include <cstdio>
#include <cstdlib>

#include "sim/bot/Bot.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/HeroDef.h"
#include "sim/floors/Setup.h"
#include "sim/progress/Progress.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/RunState.h"
#include "tests/sim/Resources.h"
#include "tests/sim/TestFloor.h"

// Plays by machine and prints a hash of the world for each minute of play: replay [minutes]. Every build must print
// the same.
using namespace Dravo::Sim;

namespace {

constexpr float Longest = 25 * 60;  // a run that got stuck shows nothing new

}  // namespace

int main(int argc, char** argv) {
  const int minutes = argc > 1 ? std::atoi(argv[1]) : 60;
  BuildContent();
  Progress progress{.devMode = true};
  std::unique_ptr<World> world;
  std::unique_ptr<Bot> bot;
  uint64_t seed = 0;
  for (int tick = 1; tick <= minutes * 3600; ++tick) {
    if (!world || world->playerDead || world->run.victory || world->run.time > Longest) {
      const size_t rider = size_t(seed) % Content::Heroes.size();
      world =
          std::make_unique<World>(World::Start{.seed = ++seed, .hero = &Content::Heroes[rider], .progress = &progress});
      bot = std::make_unique<Bot>(*world, seed);
    }
    world->god = seed % 2 == 0;  // some must get far
    BotTick(*world, *bot);
    world->events.clear();
    if (world->floorDone && !world->run.victory) {
      AdvanceFloor(*world, NextBiomes(*world).front()->key);
      bot->path.reset();
    }
    if (tick % 3600 == 0) {
      std::printf("%3d  run %llu  stop %d  %016llx\n", tick / 3600, static_cast<unsigned long long>(seed),
                  world->run.floor + 1, static_cast<unsigned long long>(Test::Hash(*world)));
    }
  }
}
