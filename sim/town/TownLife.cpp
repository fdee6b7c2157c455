#include "sim/town/TownLife.h"

#include "sim/town/Furnish.h"
#include "sim/town/Story.h"

namespace Dravo::Sim::Town {

void Populate(World& w, Room& room) {
  if (room.interior.empty()) {
    PopulateStreet(w);
  } else {
    PopulateInside(w, room);
  }
}

void Lead(World& w, InputState& input) {
  if (w.town->arrival) {
    UpdateArrival(w, input);
    if (w.town->arrival) input = ArrivalInput(w);
  }
  if (w.town->escort) {
    UpdateEscort(w);
    if (Escorting(w)) input = EscortInput(w, input);
  }
  UpdateDoors(w, input);
}

// Up and down the road, with a rest now and then.
static void Stroll(World& w, Npc& n) {
  constexpr float pace = 1.6f, farSq = 196;
  const Vec2 way = n.to - n.pos;
  if (LengthSq(way) > 0.01f) {
    n.speed = pace;
    n.face = Normalized(way);
    return;
  }
  n.speed = 0;
  n.waitT -= World::DT;
  if (n.waitT > 0) return;
  for (int tries = 0; tries < 6; ++tries) {
    n.to = RoamPoint(w.rng.RangeInt(0, 9999));
    if (DistSq(n.to, n.pos) < farSq) break;
  }
  n.waitT = w.rng.Range(2.5f, 7);
}

void Live(World& w) {
  constexpr float forgetSq = 25;
  for (Npc* n : w.npcs) {
    const bool knowsHim = n->kind == Interact::Town || n->kind == Interact::Hero;
    if (knowsHim && n->talked && DistSq(n->pos, w.player.pos) > forgetSq) n->talked = false;
    if (n->roam && n->chore.empty()) Stroll(w, *n);
  }
}

}  // namespace Dravo::Sim::Town
