/*
 * Walks the player over generated floors and prints how often he gets stuck, trembles, steps back
 * or is led into harm. For each place and seed, WalkAbout runs three trials on one world: pushes
 * from spots close to obstacles, walks at thin posts and walks to a point in sight. Each trial
 * begins with Stand and moves by Go, which updates the player alone and not the rest of the world.
 * The results add up in the one global count, which main prints at the end.
 */
#include <cstdio>

#include "sim/content/BiomeDef.h"
#include "sim/player/Control.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/InputState.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/Terrain.h"
#include "tests/sim/RealFloors.h"
#include "tests/sim/Resources.h"

// How the player gets about where something is in his way, on floors of every place.
using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

constexpr uint64_t Floors = 6;            // of each place
constexpr int Places = 100, Ways = 32;    // on each floor, and from each place
constexpr int Walks = 400;                // on each floor
constexpr float Thin = 0.3f;              // half a post, at most
constexpr float Aside = 0.8f, Ahead = 1;  // an open way begins so close beside him and is so long
constexpr float FireReach = 0.6f, TrapReach = 0.5f;

struct Count {
  int pushes = 0, trembling = 0, back = 0, beside = 0, harmed = 0, inside = 0;
  int posts = 0, stopped = 0;
  int walks = 0, hang = 0;
} count;

void Go(World& w, Vec2 way) {
  InputState input{.move = way, .aimPoint = w.player.pos + Vec2{3, 0.5f}};
  UpdatePlayer(w, input, World::DT);
  w.events.clear();
}

// The speed goes to zero too, or a trial would start with the momentum of the one before.
void Stand(World& w, Vec2 at) {
  w.player.pos = at;
  w.player.vel = {};
}

// Tests points at most 0.05 apart, the end included: a way of 0.12 is cut into 3 steps of 0.04.
// The start itself is not tested, and a way of no length counts as free.
bool FreeWay(World& w, Vec2 from, Vec2 way) {
  const int n = CeilInt(Length(way) / 0.05f);
  for (int i = 1; i <= n; ++i) {
    if (!Fits(w, from + way * (float(i) / float(n)))) return false;
  }
  return true;
}

bool OpenBeside(World& w, Vec2 way) {
  const Vec2 at = w.player.pos;
  for (const Vec2 side : {Vec2{-way.y, way.x}, Vec2{way.y, -way.x}}) {
    // Goes aside in steps of 0.1 and gives up a side at the first step that is blocked. The extra
    // 0.01 keeps the last step, 0.8, in spite of rounding in the sum.
    for (float far = 0.1f; far < Aside + 0.01f && FreeWay(w, at, side * far); far += 0.1f) {
      if (FreeWay(w, at + side * far, way * Ahead)) return true;
    }
  }
  return false;
}

bool Harmful(const World& w, Vec2 at) {
  if (w.PitAt(at) || w.Deep(at)) return true;
  for (const Hazard* h : w.hazards) {
    // Other kinds get a reach of 0, and since no distance is below 0 they never count as harm.
    const float reach = h->kind == HazardKind::Fire ? FireReach : h->kind == HazardKind::Trap ? TrapReach : 0;
    if (Dist(h->pos, at) < reach) return true;
  }
  return false;
}

// One second with the stick held one way. He is led into harm if a step aside takes him there.
void Push(World& w, Vec2 from, Vec2 way) {
  Stand(w, from);
  Vec2 late;
  float path = 0;
  bool back = false, harmed = false;
  for (int tick = 0; tick < 60; ++tick) {
    if (tick == 45) late = w.player.pos;
    const Vec2 before = w.player.pos;
    Go(w, way);
    const Vec2 step = w.player.pos - before;
    const float ahead = Dot(step, way);
    back |= ahead < -0.002f;
    // Counts only a tick that enters harm while going mostly sideways or back, with less than a
    // tenth of the step along the stick. Walking straight into a fire is the player's own doing.
    harmed |= ahead < 0.1f * Length(step) && Harmful(w, w.player.pos) && !Harmful(w, before);
    if (tick >= 45) path += Length(step);
  }
  const float gone = Dist(w.player.pos, late);
  ++count.pushes;
  // Looks at the last 15 ticks: he trembles if he moved but got hardly anywhere. A path of 0.5
  // that ends 0.1 from where it began counts, as 0.1 is below 0.15.
  count.trembling += path > 0.1f && gone < 0.3f * path;
  count.back += back;
  count.harmed += harmed;
  count.beside += gone < 0.05f && OpenBeside(w, way);
  count.inside += w.Blocked(w.player.pos, w.player.r);
}

// To a place that he sees, by eight keys, with the hands of a player.
bool Arrives(World& w, Vec2 from, Vec2 to) {
  Stand(w, from);
  for (int presses = 0; presses < 80; ++presses) {
    const Vec2 before = w.player.pos, way = to - before;
    // Rounds the direction to the nearest eighth of a turn: a way of {2, 1} lies at about 27
    // degrees and becomes 45, {3, 1} at about 18 and becomes 0.
    const Vec2 keys = Rot({1, 0}, 45 * std::nearbyint(std::atan2(way.y, way.x) * 4 / Pi));
    for (int tick = 0; tick < 15; ++tick) {
      Go(w, keys);
      if (Dist(w.player.pos, to) < 0.5f) return true;
    }
    // Less than 0.02 gained over a whole press of 15 ticks counts as stuck; 80 presses without
    // arriving do too.
    if (Dist(w.player.pos, before) < 0.02f) return false;
  }
  return false;
}

// At a thin post with nothing else around it, from all sides, also a little beside its middle.
void WalkAtPost(World& w, Prop& post) {
  // The post is taken out for the test, or it would block its own surroundings, and put back
  // before the walks.
  post.blocksMove = false;
  bool alone = !w.Blocked(post.pos, w.player.r + 1.3f);
  for (const Hazard* h : w.hazards) alone &= Dist(h->pos, post.pos) > 2.5f;
  post.blocksMove = true;
  for (int turn = 0; alone && turn < Ways; ++turn) {
    const Vec2 way = Rot({1, 0}, float(turn) * 360 / Ways), aside{-way.y, way.x};
    for (const float off : {-0.1f, 0.f, 0.1f}) {
      Stand(w, post.pos - way * 1.2f + aside * off);
      if (!Fits(w, w.player.pos)) continue;
      for (int tick = 0; tick < 60; ++tick) Go(w, way);
      ++count.posts;
      // After 60 ticks he is still on the near side of the post's middle, so he did not get around
      // it.
      count.stopped += Dot(w.player.pos - post.pos, way) < 0;
    }
  }
}

void WalkAbout(World& w, uint64_t seed) {
  Rng rng(seed);
  const auto somewhere = [&] {
    const float x = rng.Range(1, float(w.map->w - 1));
    const float y = rng.Range(1, float(w.map->h - 1));
    return Vec2{x, y};
  };
  const auto free = [&](Vec2 at, float by) { return w.map->RoomAt(at) >= 0 && Fits(w, at, by); };
  for (int places = 0; places < Places;) {
    const Vec2 from = somewhere();
    // Keeps only spots where he fits but would not with 0.3 more room, so something is close by.
    // Rejected spots do not count towards Places.
    if (!free(from, 0) || free(from, 0.3f)) continue;
    ++places;
    for (int turn = 0; turn < Ways; ++turn) Push(w, from, Rot({1, 0}, float(turn) * 360 / Ways));
  }
  for (Prop* prop : w.props) {
    if (prop->blocksMove && prop->half.x <= Thin && prop->half.y <= Thin) WalkAtPost(w, *prop);
  }
  for (int i = 0; i < Walks;) {
    const Vec2 from = somewhere(), to = somewhere();
    if (!free(from, 0) || !free(to, 0.1f) || Dist(from, to) > 12 || !w.LineClear(from, to, false)) continue;
    ++i, ++count.walks;
    count.hang += !Arrives(w, from, to);
  }
}

}  // namespace

int main() {
  BuildContent();
  for (const BiomeDef& stop : Content::Biomes) {
    for (uint64_t seed = 1; seed <= Floors; ++seed) WalkAbout(*StopWorld(stop.key, seed), seed);
  }
  std::printf(
      "%d pushes beside walls and things, a second each: %d trembling, %d stepping back, %d led into harm, "
      "%d inside something\n",
      count.pushes, count.trembling, count.back, count.harmed, count.inside);
  std::printf("%d of them end still, at most %.1f beside a way that is open for a tile\n", count.beside, double(Aside));
  std::printf("%d walks at thin posts: %d stopped\n", count.posts, count.stopped);
  std::printf("%d walks to a place in sight: %d hang\n", count.walks, count.hang);
}
