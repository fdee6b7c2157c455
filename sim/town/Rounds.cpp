/*
 * Moves the people indoors once a tick. A round is a small state machine: Walk heads for the
 * current waypoint until the person is there, then Work runs down the waiting time and picks the
 * next, wrapping round at the end. Talking to someone sets a hold that suspends this and turns him
 * to the player. Dancing couples follow curves of their own clock instead, and have their
 * positions set directly.
 */
#include "sim/town/Rounds.h"

#include "sim/base/Vec.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/town/People.h"
#include "sim/town/TownLife.h"
#include "sim/world/World.h"

// Behind the doors: patrols from one thing to do to the next, and a couple that dances.
namespace Dravo::Sim::Town {
namespace {

using Round = TownLife::Round;
using Waypoint = TownLife::Waypoint;

constexpr float Talk = 4.5f, OwnerTalk = 5;

void Do(Npc& n, Doing act) {
  n.indoor = act == Doing::None ? Doing::Idle : act;
  n.act = act != Doing::None;
}

// The player may talk to an owner many times in a row: only the first time stops the owner's work.
void HearPlayer(Round& r) {
  Npc& n = *r.n;
  // The flag is cleared here, so each new talk holds him for the full time again. An owner's flag
  // is left alone, which is why wasTalked is needed to find the moment it rises.
  if (n.kind == Interact::Chat && n.talked) {
    n.talked = false;
    r.held = Talk;
  }
  if (n.kind != Interact::Town) return;
  if (n.talked && !r.wasTalked) r.held = OwnerTalk;
  r.wasTalked = n.talked;
}

void Work(Round& r, const Waypoint& waypoint) {
  Npc& n = *r.n;
  n.speed = 0;
  n.to = n.pos;
  if (LengthSq(waypoint.face) > 0) n.face = Normalized(waypoint.face);
  Do(n, waypoint.act);
  r.left -= World::DT;
  if (r.left > 0) return;
  // A load of 0 leaves his hands as they are; above 0 fills them, below 0 empties them.
  if (waypoint.load) n.load = waypoint.load > 0;
  r.there = false;
  r.at = (r.at + 1) % r.waypoints.size();
  n.to = r.waypoints[r.at].at;
}

void Walk(const WorldState& w, Round& r, const Waypoint& waypoint) {
  Npc& n = *r.n;
  // Within about 0.05 of the goal he is snapped onto it, so small errors don't add up from round
  // to round.
  if (DistSq(n.pos, n.to) < 0.003f) {
    n.speed = 0;
    n.pos = n.to;
    r.there = true;
    r.left = waypoint.wait;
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
  const Waypoint& waypoint = r.waypoints[r.at];
  if (r.there) {
    Work(r, waypoint);
  } else {
    Walk(w, r, waypoint);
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
  // The clock t stands still during a pause, so the couple resumes just where it stopped.
  a.act = b.act = !crowded && dance.held <= 0;
  if (!a.act) {
    CountDown(dance.held, World::DT);
    return;
  }
  dance.t += World::DT;
  const float t = dance.t;
  const Vec2 apart{0.3f * std::cos(1.7f * t), 0.2f * std::sin(1.7f * t)};
  const Vec2 middle = dance.middle + Vec2{1.15f * std::cos(0.33f * t), 0.55f * std::sin(0.33f * t)};
  a.pos = a.to = middle + apart;
  b.pos = b.to = middle - apart;
  a.face = -Normalized(apart);
  b.face = Normalized(apart);
}

}  // namespace

// Needs at least one waypoint, as front() is read and the round wraps by their number.
void StartRound(World& w, Npc* n, Doing walk, float speed, std::vector<TownLife::Waypoint> waypoints) {
  const TownLife::Waypoint& first = waypoints.front();
  n->pos = n->to = first.at;
  n->speed = 0;
  if (LengthSq(first.face) >= 1e-10f) n->face = Normalized(first.face);
  n->indoor = first.act == Doing::None ? Doing::Idle : first.act;
  n->act = first.act != Doing::None;
  const float wait = first.wait;
  w.town->rounds.push_back({.n = n, .waypoints = std::move(waypoints), .walk = walk, .speed = speed, .left = wait});
}

void UpdateRounds(World& w) {
  for (Round& r : w.town->rounds) Update(w, r);
  for (TownLife::Waltz& dance : w.town->waltzes) Update(w, dance);
}

}  // namespace Dravo::Sim::Town
