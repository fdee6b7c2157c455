#include <algorithm>
#include <cstdio>
#include <ctime>
#include <vector>

#include "sim/content/BiomeDef.h"
#include "sim/content/Stats.h"
#include "sim/world/Events.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Hazard.h"
#include "sim/world/Input.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "sim/world/Steps.h"
#include "sim/world/Stride.h"
#include "tests/sim/Resources.h"
#include "tests/sim/Walk.h"

// How calmly the rider walks where something is in his way, on floors of every stop, and what a step of his costs.
using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

static constexpr uint64_t Floors = 6;          // of each stop
static constexpr int Places = 100, Ways = 32;  // on each floor, and from each place
static constexpr float Thin = 0.3f;            // half a post, at most

// One second with the stick held one way.
struct Push {
  bool trembles = false, stepsBack = false;
  float gone = 0;  // in the last quarter
};
static Push Hold(World& w, Vec2 from, Vec2 way) {
  w.player.pos = from;
  w.player.vel = {};
  Push push;
  Vec2 late;
  float path = 0;
  for (int tick = 0; tick < 60; ++tick) {
    if (tick == 45) late = w.player.pos;
    const Vec2 before = w.player.pos;
    InputState input{.move = way, .aim = before + Vec2{3, 0.5f}};
    UpdatePlayer(w, input, World::DT);
    w.events.clear();
    const Vec2 step = w.player.pos - before;
    push.stepsBack |= Dot(step, way) < -0.002f;
    if (tick >= 45) path += Length(step);
  }
  push.gone = Dist(w.player.pos, late);
  push.trembles = path > 0.1f && push.gone < 0.3f * path;
  return push;
}

static bool Clear(const World& w, Vec2 at, float by) {
  return !w.CircleBlocked(at, w.player.r + by, true, false) &&
         std::none_of(w.hazards.begin(), w.hazards.end(),
                      [&](const Hazard* h) { return Dist(h->pos, at) < 1.2f + by; });
}

static double Nanoseconds(World& w, const std::vector<std::pair<Vec2, Vec2>>& steps) {
  const std::clock_t start = std::clock();  // other programs do not count
  for (const auto& [from, step] : steps) {
    w.player.pos = from;
    Stride(w, step, w.OnFoot());
  }
  return 1e9 * double(std::clock() - start) / CLOCKS_PER_SEC;
}

int main() {
  BuildContent();
  int pushes = 0, trembling = 0, back = 0, solid = 0, posts = 0, dead = 0;
  double openTime = 0, besideTime = 0, pushedTime = 0;
  size_t openSteps = 0, besideSteps = 0;
  for (const BiomeDef& stop : Content::Biomes) {
    for (uint64_t seed = 1; seed <= Floors; ++seed) {
      const auto w = StopWorld(stop.key, seed);
      Player& p = w->player;
      Rng rng(seed);
      std::vector<std::pair<Vec2, Vec2>> open, beside, pushed;
      for (int places = 0; places < Places;) {
        const float x = rng.Range(1, float(w->map->w - 1));
        const float y = rng.Range(1, float(w->map->h - 1));
        const Vec2 from{x, y};
        if (w->CircleBlocked(from, p.r, true, false) || w->map->RoomAt(from) < 0) continue;
        const bool free = !w->CircleBlocked(from, 2, true, false);
        if (!free && !w->CircleBlocked(from, p.r + 0.3f, true, false)) continue;
        places += !free;
        for (int turn = 0; turn < Ways; ++turn) {
          const Vec2 way = Rot({1, 0}, float(turn) * 360 / Ways);
          (free ? open : beside).emplace_back(from, way * 0.1f);
          if (free) continue;
          const Push push = Hold(*w, from, way);
          ++pushes;
          trembling += push.trembles;
          back += push.stepsBack;
          solid += w->CircleBlocked(p.pos, p.r, true, false);
          pushed.emplace_back(p.pos, way * 0.1f);
        }
      }
      for (int round = 0; round < 5; ++round) {
        openTime += Nanoseconds(*w, open), openSteps += open.size();
        besideTime += Nanoseconds(*w, beside), besideSteps += beside.size();
        pushedTime += Nanoseconds(*w, pushed);
      }
      for (Prop* post : w->props) {
        if (!post->blocksMove || post->half.x > Thin || post->half.y > Thin) continue;
        post->blocksMove = false;
        const bool alone = Clear(*w, post->pos, 1.3f);
        post->blocksMove = true;
        if (!alone) continue;
        for (int turn = 0; turn < Ways; ++turn) {
          const Vec2 way = Rot({1, 0}, float(turn) * 360 / Ways), aside{-way.y, way.x};
          for (const float off : {-0.1f, 0.f, 0.1f}) {
            ++posts;
            Hold(*w, post->pos - way * 1.2f + aside * off, way);
            dead += Dot(p.pos - post->pos, way) < 0;
          }
        }
      }
    }
  }
  std::printf("%d pushes beside walls: %d trembling, %d stepping back, %d ending in something solid\n", pushes,
              trembling, back, solid);
  std::printf("%d walks at thin posts: %d dead before them\n", posts, dead);
  std::printf("ns a step: %.0f in the open, %.0f beside something, %.0f after a second of pushing\n",
              openTime / double(openSteps), besideTime / double(besideSteps), pushedTime / double(besideSteps));
}
