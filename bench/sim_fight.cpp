/*
 * Times one tick of a crowded fight and counts the heap allocations made in it, through global
 * operators new and delete that replace the library's. BusyFight sets the room up once; before
 * each tick, with the clock stopped, Refill brings bullets and burning oil back to strength and
 * the events are cleared. The load thus stays about the same however many iterations the benchmark
 * chooses.
 */
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

#include "sim/combat/Firing.h"
#include "sim/combat/Hazards.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Prop.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

static long allocations = 0;
[[gnu::noinline]] void* operator new(size_t size) {
  ++allocations;
  // malloc(0) may return null, which would pass for a failure here, so an empty request asks for
  // one byte.
  if (void* memory = std::malloc(size ? size : 1)) return memory;
  throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
  std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept {
  std::free(memory);
}

// A busy fight: walkers who shoot, hundreds of bullets, oil that burns. The argument is the number of props in
// rooms far away; the tick should hardly notice them.
namespace {

constexpr int Walkers = 30, Bullets = 250, NearProps = 60;

void Furnish(World& w, const Room& room, int n, Rng& rng) {
  for (int i = 0; i < n; ++i) {
    const float x = rng.Range(0.5f, float(room.rect.w) - 0.5f);
    const float y = rng.Range(0.5f, float(room.rect.h) - 0.5f);
    Prop* prop = w.Make<Prop>();
    prop->kind = PropKind::Rock;
    prop->art = "rock";
    prop->destructible = false;
    prop->half = {0.3f, 0.2f};
    prop->pos = Vec2{float(room.rect.x) + x, float(room.rect.y) + y};
  }
}

Vec2 Somewhere(World& w, const Room& room, Rng& rng) {
  const float x = rng.Range(1, float(room.rect.w) - 1);
  const float y = rng.Range(1, float(room.rect.h) - 1);
  return w.ClosestFree({float(room.rect.x) + x, float(room.rect.y) + y}, 0.4f);
}

// Keeps the air full and the floor burning, however long the fight lasts.
void Refill(World& w, const Room& room, Rng& rng) {
  // The loop ends because FireBullet adds to w.bullets. The parity of that size also alternates
  // the flag, so about half of the new bullets get true.
  while (int(w.bullets.size()) < Bullets) {
    const Vec2 from = Somewhere(w, room, rng);
    const float angle = rng.Range(0, 360);
    Bullet* b = FireBullet(w, from, Rot({1, 0}, angle), 9, 0.01f, w.bullets.size() % 2 == 0, 3);
    b->flight.bounce = 9;
    b->impact.pierce = 9;
  }
  if (w.hazards.size() < 20) Spill(w, room.center, 2.5f, false, 14);
  // Lights hazards 0, 12, 24 and so on, not the whole floor at once.
  for (size_t i = 0; i < w.hazards.size(); i += 12) Ignite(w, *w.hazards[i]);
}

void BusyFight(benchmark::State& state) {
  const auto w = SmallWorld();
  Rng rng(1);
  const Room& room = w->map->rooms[FightRoom];
  Enter(*w, FightRoom);
  w->god = true;
  Furnish(*w, room, NearProps, rng);
  for (int i = 0; i < int(state.range(0)); ++i) {
    // Odd ones go to the treasure room, even ones to the boss's: 940 make 470 in each.
    Furnish(*w, w->map->rooms[i % 2 ? TreasureRoom : BossRoom], 1, rng);
  }
  const char* kinds[] = {"bandit", "drunk", "wolf", "rifleman", "shotgunner"};
  for (int i = 0; i < Walkers; ++i) {
    Enemy* e = AddEnemy(*w, kinds[i % 5], Somewhere(*w, room, rng));
    // Far more health than the fight can use up, so that the number of walkers holds.
    e->hp = e->maxHp = 1e9f;
  }
  InputState input;
  input.aimPoint = room.center + Vec2{3, 1};
  input.fire = true;
  long inTicks = 0;
  for (auto _ : state) {
    state.PauseTiming();
    Refill(*w, room, rng);
    w->events.clear();
    // Read after Refill and just before Tick, so that what the refill allocates is left out.
    const long before = allocations;
    state.ResumeTiming();
    w->Tick(input);
    inTicks += allocations - before;
  }
  state.counters["allocations"] = benchmark::Counter(double(inTicks), benchmark::Counter::kAvgIterations);
}
BENCHMARK(BusyFight)->Arg(940)->Arg(1880)->Unit(benchmark::kMicrosecond);

}  // namespace
