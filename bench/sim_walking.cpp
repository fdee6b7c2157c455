#include <algorithm>
#include <cstdio>
#include <ctime>
#include <vector>

#include "sim/content/BiomeDef.h"
#include "sim/content/Stats.h"
#include "sim/world/Events.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Hazard.h"
#include "sim/world/InputState.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "sim/world/Steps.h"
#include "sim/world/Stride.h"
#include "tests/sim/RealFloors.h"
#include "tests/sim/Resources.h"

// How the rider gets about where something is in his way, on floors of every stop, and what a step of his costs.
using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

constexpr uint64_t Floors = 6;           // of each stop
constexpr int Places = 100, Ways = 32;   // on each floor, and from each place
constexpr int Walks = 400, Turns = 400;  // on each floor
constexpr float Thin = 0.3f;             // half a post, at most

void Go(World& w, Vec2 way) {
  InputState input{.move = way, .aim = w.player.pos + Vec2{3, 0.5f}};
  UpdatePlayer(w, input, World::DT);
  w.events.clear();
}

void Stand(World& w, Vec2 at) {
  w.player.pos = at;
  w.player.vel = {};
}

}  // namespace

// One second with the stick held one way.
struct Push {
  bool trembles = false, stepsBack = false, held = false;
};
static Push Hold(World& w, Vec2 from, Vec2 way) {
  Stand(w, from);
  Push push;
  Vec2 late;
  float path = 0;
  for (int tick = 0; tick < 60; ++tick) {
    if (tick == 45) late = w.player.pos;
    const Vec2 before = w.player.pos;
    Go(w, way);
    const Vec2 step = w.player.pos - before;
    push.stepsBack |= Dot(step, way) < -0.002f;
    if (tick >= 45) path += Length(step);
  }
  const float gone = Dist(w.player.pos, late);
  push.trembles = path > 0.1f && gone < 0.3f * path;
  push.held = gone < 0.05f && FreeBeside(w, w.player.pos, way, 0.8f, 1);
  return push;
}

// To a place that he sees, by eight keys, with the hands of a player.
enum class Arrival { There, Stands, Wanders };
static Arrival WalkTo(World& w, Vec2 from, Vec2 to) {
  Stand(w, from);
  for (int presses = 0; presses < 80; ++presses) {
    const Vec2 before = w.player.pos, way = to - before;
    const Vec2 keys = Rot({1, 0}, 45 * std::nearbyint(std::atan2(way.y, way.x) * 4 / Pi));
    for (int tick = 0; tick < 15; ++tick) {
      Go(w, keys);
      if (Dist(w.player.pos, to) < 0.5f) return Arrival::There;
    }
    if (Dist(w.player.pos, before) < 0.02f) return Arrival::Stands;
  }
  return Arrival::Wanders;
}

// Steps that are longer than his legs, while he turns at random.
static int Hops(World& w, Vec2 from, Rng& rng) {
  Stand(w, from);
  int hops = 0;
  for (int turn = 0; turn < Turns; ++turn) {
    const Vec2 way = Rot({1, 0}, float(rng.RangeInt(0, Ways)) * 360 / Ways);
    for (int ticks = rng.RangeInt(10, 60); ticks > 0; --ticks) {
      const Vec2 before = w.player.pos;
      Go(w, way);
      hops += Dist(before, w.player.pos) > Length(w.player.vel) * World::DT + 0.02f;
    }
  }
  return hops;
}

static bool Clear(const World& w, Vec2 at, float by) {
  return !w.Blocked(at, w.player.r + by) && std::none_of(w.hazards.begin(), w.hazards.end(),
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
  int pushes = 0, trembling = 0, back = 0, solid = 0, held = 0, posts = 0, dead = 0;
  int walks = 0, stands = 0, wanders = 0, hops = 0;
  double openTime = 0, besideTime = 0, pushedTime = 0;
  size_t openSteps = 0, besideSteps = 0;
  for (const BiomeDef& stop : Content::Biomes) {
    for (uint64_t seed = 1; seed <= Floors; ++seed) {
      const auto w = StopWorld(stop.key, seed);
      Player& p = w->player;
      Rng rng(seed);
      const auto somewhere = [&] {
        const float x = rng.Range(1, float(w->map->w - 1));
        const float y = rng.Range(1, float(w->map->h - 1));
        return Vec2{x, y};
      };
      const auto free = [&](Vec2 at, float by) { return w->map->RoomAt(at) >= 0 && Fits(*w, at, by); };
      std::vector<std::pair<Vec2, Vec2>> open, beside, pushed;
      for (int places = 0; places < Places;) {
        const Vec2 from = somewhere();
        if (!free(from, 0)) continue;
        const bool wide = !w->Blocked(from, 2);
        if (!wide && free(from, 0.3f)) continue;
        places += !wide;
        for (int turn = 0; turn < Ways; ++turn) {
          const Vec2 way = Rot({1, 0}, float(turn) * 360 / Ways);
          (wide ? open : beside).emplace_back(from, way * 0.1f);
          if (wide) continue;
          const Push push = Hold(*w, from, way);
          ++pushes;
          trembling += push.trembles;
          back += push.stepsBack;
          held += push.held;
          solid += w->Blocked(p.pos, p.r);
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
      for (int i = 0; i < Walks;) {
        const Vec2 from = somewhere(), to = somewhere();
        if (!free(from, 0) || !free(to, 0.1f) || Dist(from, to) > 12 || !w->LineClear(from, to, false)) continue;
        ++i, ++walks;
        const Arrival end = WalkTo(*w, from, to);
        stands += end == Arrival::Stands;
        wanders += end == Arrival::Wanders;
      }
      for (const bool glide : {false, true}) {
        Vec2 from = somewhere();
        while (!free(from, 0)) from = somewhere();
        p.st->glide = glide;
        hops += Hops(*w, from, rng);
      }
    }
  }
  std::printf("%d pushes beside walls: %d trembling, %d stepping back, %d ending in something solid\n", pushes,
              trembling, back, solid);
  std::printf("%d of them end still, at most 0.8 beside a way that leads on for a tile\n", held);
  std::printf("%d walks at thin posts: %d dead before them\n", posts, dead);
  std::printf("%d walks to a place in sight: %d come to a stand, %d never arrive\n", walks, stands, wanders);
  std::printf("%d hops beyond his pace in random play\n", hops);
  std::printf("ns a step: %.0f in the open, %.0f beside something, %.0f after a second of pushing\n",
              openTime / double(openSteps), besideTime / double(besideSteps), pushedTime / double(besideSteps));
}
