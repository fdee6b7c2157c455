#include "sim/town/TownLife.h"

#include "sim/base/List.h"
#include "sim/town/Day.h"
#include "sim/town/Furnish.h"
#include "sim/town/Scenes.h"
#include "sim/world/InputState.h"
#include "sim/world/Npc.h"
#include "sim/world/Player.h"
#include "sim/world/Room.h"
#include "sim/world/World.h"

namespace Dravo::Sim::Town {

void Populate(World& w, Room& room) {
  if (room.interior.empty()) {
    PopulateStreet(w);
  } else {
    PopulateInside(w, room);
  }
}

void UpdateScenes(World& w, InputState& input) {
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

void FacePlayer(const WorldState& w, Npc& n) {
  const Vec2 way = w.player.pos - n.pos;
  if (LengthSq(way) > 0.01f) n.face = Normalized(way);
}

bool Ahead(const Npc& n, Vec2 p, float sight, float width, float behind) {
  const Vec2 way = p - n.pos;
  const float ahead = Dot(way, n.face);
  return -behind < ahead && ahead < sight && std::abs(Cross(way, n.face)) < width;
}

bool InTheWay(const Npc& n, Vec2 p) {
  return Ahead(n, p, 2.9f, 0.9f, 0.2f);
}

void EnterStreet(World& w, Npc* n) {
  if (!Has(w.npcs, n)) w.npcs.push_back(n);
}
void LeaveStreet(World& w, Npc* n) {
  std::erase(w.npcs.All(), n);
  n->speed = 0;
}

// Up and down the road, with a rest now and then.
static void Stroll(World& w, Npc& n) {
  constexpr float pace = 1.6f, farSq = 196;
  const Vec2 way = n.to - n.pos;
  if (LengthSq(way) > 0.01f) {
    n.face = Normalized(way);
    n.speed = pace;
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

static void ReadStones(World& w) {
  const Lot& chapel = LotOf(House::Church);
  const Vec2 yard = YardCorner(), beside{chapel.x, chapel.feet}, at = w.player.pos;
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
  UpdateIndoors(w);
  for (Npc* n : w.npcs) {
    const bool knowsHim = n->kind == Interact::Town || n->kind == Interact::Hero;
    if (knowsHim && n->talked && DistSq(n->pos, w.player.pos) > forgetSq) n->talked = false;
    if (n->roam && n->chore.empty()) Stroll(w, *n);
  }
}

}  // namespace Dravo::Sim::Town
