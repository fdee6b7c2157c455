/*
 * Moves the indoor patrols and the dancing couples on by one step. UpdateIndoors runs the rounds,
 * then the waltzes; a round swaps between Walk, which heads for the current stop, and Work, which
 * counts down the time there and picks the next. Talk comes first: while held is above zero a
 * round stands still, and the time left at its stop does not run.
 */
#include "sim/base/Vec.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/town/Day.h"
#include "sim/town/TownLife.h"
#include "sim/world/World.h"

// Behind the doors: patrols from one thing to do to the next, and a couple that dances.
namespace Dravo::Sim::Town {
namespace {

using Round = TownLife::Round;
using Stop = TownLife::Stop;

constexpr float Talk = 4.5f, OwnerTalk = 5;

void Do(Npc& n, Doing act) {
  n.indoor = act == Doing::None ? Doing::Idle : act;
  n.act = act != Doing::None;
}

// The player may talk to an owner many times in a row: only the first time stops the owner's work.
void HearPlayer(Round& r) {
  Npc& n = *r.n;
  if (n.kind == Interact::Chat && n.talked) {
    n.talked = false;
    r.held = Talk;
  }
  if (n.kind != Interact::Town) return;
  if (n.talked && !r.wasTalked) r.held = OwnerTalk;
  r.wasTalked = n.talked;
}

void Work(Round& r, const Stop& stop) {
  Npc& n = *r.n;
  n.speed = 0;
  n.to = n.pos;
  if (LengthSq(stop.face) > 0) n.face = Normalized(stop.face);
  Do(n, stop.act);
  r.left -= World::DT;
  if (r.left > 0) return;
  // Positive load turns n.load on, negative turns it off, and 0 leaves it as it was. It changes as
  // the work ends, before the next walk.
  if (stop.load) n.load = stop.load > 0;
  r.there = false;
  r.at = (r.at + 1) % r.stops.size();
  n.to = r.stops[r.at].at;
}

void Walk(const WorldState& w, Round& r, const Stop& stop) {
  Npc& n = *r.n;
  // 0.003 is a squared distance, about 0.055 tiles. Snapping to the target keeps small errors from
  // adding up round after round.
  if (DistSq(n.pos, n.to) < 0.003f) {
    n.speed = 0;
    n.pos = n.to;
    r.there = true;
    r.left = stop.wait;
    return;
  }
  n.face = Normalized(n.to - n.pos);
  n.act = false;
  n.indoor = r.walk;
  n.speed = Ahead(n, w.player.pos, 1.1f, 0.55f) ? 0 : r.speed;
}

void Update(const WorldState& w, Round& r) {
  HearPlayer(r);
  if (r.held > 0) {
    r.held -= World::DT;
    r.n->speed = 0;
    Do(*r.n, {});
    return FacePlayer(w, *r.n);
  }
  const Stop& stop = r.stops[r.at];
  if (r.there) {
    Work(r, stop);
  } else {
    Walk(w, r, stop);
  }
}

void Update(const WorldState& w, TownLife::Waltz& dance) {
  Npc &a = *dance.a, &b = *dance.b;
  if (a.talked || b.talked) {
    a.talked = b.talked = false;
    dance.held = Talk;
  }
  a.speed = b.speed = 0;
  const Vec2 player = w.player.pos;
  const bool crowded =
      DistSq(player, dance.middle) < 2.2f * 2.2f && (DistSq(player, a.pos) < 0.8f || DistSq(player, b.pos) < 0.8f);
  a.act = b.act = !crowded && dance.held <= 0;
  if (!a.act) {
    CountDown(dance.held, World::DT);
    return;
  }
  // The clock runs only while they dance, so after a talk or a crowding player they go on from the
  // same step.
  dance.t += World::DT;
  const float t = dance.t;
  // Both get this offset with opposite signs, so they circle each other while the middle drifts
  // along a wider, slower ellipse.
  const Vec2 apart{0.3f * std::cos(1.7f * t), 0.2f * std::sin(1.7f * t)};
  const Vec2 middle = dance.middle + Vec2{1.15f * std::cos(0.33f * t), 0.55f * std::sin(0.33f * t)};
  a.pos = a.to = middle + apart;
  b.pos = b.to = middle - apart;
  a.face = -Normalized(apart);
  b.face = Normalized(apart);
}

}  // namespace

void UpdateIndoors(World& w) {
  for (Round& r : w.town->rounds) Update(w, r);
  for (TownLife::Waltz& dance : w.town->waltzes) Update(w, dance);
}

}  // namespace Dravo::Sim::Town
