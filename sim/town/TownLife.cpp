#include "sim/town/TownLife.h"

#include <algorithm>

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
    input = w.town->arrival ? ArrivalInput(w) : InputState{.aim = input.aim};  // the press that skipped it is spent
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

void TurnToPlayer(World& w, Npc& n) {
  constexpr float attention = 4;
  if (n.seated || n.roam || n.sprite.empty()) return;
  std::vector<TownLife::Listener>& all = w.town->listeners;
  const auto known = std::find_if(all.begin(), all.end(), [&](const auto& l) { return l.n == &n; });
  if (known == all.end()) {
    all.push_back({&n, n.face, attention});
  } else {
    known->left = attention;
  }
  FacePlayer(w, n);
}

// Before everybody else: whoever has something to do knows himself where to look.
static void UpdateListeners(World& w) {
  for (TownLife::Listener& l : w.town->listeners) {
    l.left -= World::DT;
    if (l.left <= 0) l.n->face = l.before;
  }
  std::erase_if(w.town->listeners, [](const auto& l) { return l.left <= 0; });
}

// Out of the lane of a coach that comes. Between the two lanes there is just enough room.
static void GiveWay(const WorldState& w, Npc& n) {
  const bool between = std::abs(n.pos.x - RoadX(n.pos.y)) < CoachLane;
  const float room = between ? CoachLane : 1.25f;
  for (const TownLife::Traveler& t : w.town->traffic) {
    const Npc& coach = *t.n;
    if (t.gone || !Ahead(coach, n.pos, 3.5f, room - 0.05f)) continue;
    const Vec2 left{-coach.face.y, coach.face.x};
    const float aside = Dot(n.pos - coach.pos, left);
    n.to = n.pos + left * ((aside < 0 ? -room : room) - aside);
  }
}

static bool Taken(const WorldState& w, const Npc& by, Vec2 place) {
  return std::any_of(w.npcs.begin(), w.npcs.end(), [&](const Npc* n) {
    return n != &by && !n->sprite.empty() && (DistSq(n->pos, place) < 0.6f || DistSq(n->to, place) < 0.6f);
  });
}

// Up and down the road, with a rest now and then. Whoever meets the player rests there.
static void Stroll(World& w, Npc& n) {
  constexpr float pace = 1.6f, farSq = 196;
  if (!n.talked) GiveWay(w, n);
  const Vec2 way = n.to - n.pos;
  if (LengthSq(way) > 0.01f) {
    n.face = Normalized(way);
    n.speed = pace;
    if (!Ahead(n, w.player.pos, 1.3f, 0.6f) && (LengthSq(way) > 0.5f || !Taken(w, n, n.to))) return;
    n.to = n.pos;
  }
  n.speed = 0;
  n.waitT -= World::DT;
  if (n.waitT > 0) return;
  for (int tries = 0; tries < 6; ++tries) {
    n.to = RoamPoint(w.rng.RangeInt(0, 9999));
    if (DistSq(n.to, n.pos) < farSq && !Taken(w, n, n.to)) break;
  }
  n.waitT = w.rng.Range(2.5f, 7);
}

static void ReadStones(World& w) {
  const Lot& chapel = LotOf(House::Church);
  const Vec2 yard = YardCorner(), beside{chapel.x, chapel.feet}, at = w.player.pos;
  const Area graves[] = {{yard + Vec2{-1.2f, 0.4f}, yard + Vec2{11.4f, 7.2f}},
                         {beside + Vec2{5.6f, 2.2f}, beside + Vec2{13.8f, 5.4f}}};
  Npc* stones = w.town->stones;
  // If somebody stands there, the button speaks to him and does not read the stones.
  const bool company = std::any_of(w.npcs.begin(), w.npcs.end(), [&](const Npc* n) {
    return n != stones && n->kind == Interact::Chat && Dist(n->pos, at) < 1.5f;
  });
  if (company || (!graves[0].Contains(at) && !graves[1].Contains(at))) return LeaveStreet(w, stones);
  stones->pos = stones->to = at + Vec2{0, 0.95f};
  EnterStreet(w, stones);
}

void UpdatePeople(World& w) {
  constexpr float forgetSq = 25;
  UpdateListeners(w);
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
    const bool onFoot = n->kind == Interact::Chat || n->kind == Interact::Hero;
    if (onFoot && n->speed > 0) GiveRoom(w, *n);
  }
  EaseOut(w);
}

}  // namespace Dravo::Sim::Town
