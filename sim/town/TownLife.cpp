/*
 * Fills the rooms of the town and keeps its people moving. Populate sends a room without an
 * interior to the street and others to PopulateInside. UpdatePeople runs animals, traffic, chores
 * and errands first, then the graves and the rounds, and at last strolls those who roam without a
 * chore.
 */
#include "sim/town/TownLife.h"

#include <algorithm>

#include "sim/base/List.h"
#include "sim/floors/Populate.h"
#include "sim/state/InputState.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/state/Room.h"
#include "sim/town/Chores.h"
#include "sim/town/Errands.h"
#include "sim/town/Furnish.h"
#include "sim/town/Inside.h"
#include "sim/town/People.h"
#include "sim/town/Rounds.h"
#include "sim/town/Scenes.h"
#include "sim/town/Street.h"
#include "sim/town/Traffic.h"
#include "sim/world/World.h"

namespace Dravo::Sim::Town {

void Populate(World& w, Room& room) {
  if (room.interior.empty()) {
    PopulateStreet(w);
  } else {
    PopulateInside(w, room);
  }
}

// Up and down the road, with a rest now and then.
static void Stroll(World& w, Npc& n) {
  constexpr float pace = 1.6f, farSq = 196;
  if (!Reached(w, n, 0.01f)) {
    n.face = Normalized(n.to - n.pos);
    n.speed = pace;
    return;
  }
  n.speed = 0;
  n.waitT -= World::DT;
  if (n.waitT > 0) return;
  // A walk of less than 14 is wanted, but after six tries the last point is taken even if it is
  // farther.
  for (int tries = 0; tries < 6; ++tries) {
    n.to = RoamPoint(w.rng.RangeInt(0, 9999));
    if (DistSq(n.to, n.pos) < farSq) break;
  }
  n.waitT = w.rng.Range(2.5f, 7);
}

static void ReadStones(World& w) {
  const Lot& chapel = LotOf(House::Church);
  const Vec2 yard = YardCorner(), beside{chapel.x, chapel.feet}, at = w.player.pos;
  // These boxes must cover the graves that Graveyard puts in the yard and beside the chapel, as
  // the stones follow the player only inside them.
  const Area graves[] = {{yard + Vec2{-1.2f, 0.4f}, yard + Vec2{11.4f, 7.2f}},
                         {beside + Vec2{5.6f, 2.2f}, beside + Vec2{13.8f, 5.4f}}};
  Npc* stones = w.town->stones;
  if (!graves[0].Contains(at) && !graves[1].Contains(at)) return LeaveStreet(w, stones);
  stones->pos = stones->to = at + Vec2{0, 0.95f};
  EnterStreet(w, stones);
}

void UpdatePeople(World& w) {
  constexpr float forgetSq = 25;
  UpdateAnimals(w);
  UpdateTraffic(w);
  UpdateChores(w);
  UpdateErrands(w);
  ReadStones(w);
  UpdateRounds(w);
  for (Npc* n : w.npcs) {
    const bool knowsHim = n->kind == Interact::Town || n->kind == Interact::Hero;
    if (knowsHim && n->talked && DistSq(n->pos, w.player.pos) > forgetSq) n->talked = false;
    // A worker such as Reck roams with a chore, and a stroll would pull him away from his
    // waypoints.
    if (n->roam && n->chore.empty()) Stroll(w, *n);
  }
}

}  // namespace Dravo::Sim::Town
