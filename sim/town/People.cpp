#include "sim/town/People.h"

#include "sim/base/List.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/town/TownLife.h"
#include "sim/world/World.h"

namespace Dravo::Sim::Town {

void FacePlayer(const WorldState& w, Npc& n) {
  const Vec2 way = w.player.pos - n.pos;
  if (LengthSq(way) > 0.01f) n.face = Normalized(way);
}

bool Ahead(const Npc& n, Vec2 p, float sight, float width, float behind) {
  const Vec2 way = p - n.pos;
  const float ahead = Dot(way, n.face);
  return -behind < ahead && ahead < sight && std::abs(Cross(way, n.face)) < width;
}

namespace {

// The sheriff while he leads the player through town.
const Npc* Leader(const WorldState& w) {
  const auto& escort = w.town->escort;
  if (!escort || escort->home) return nullptr;
  return escort->who;
}

// The ground around the player, and around his leader, into which the position of `n` must not
// come. Coaches and horses are longer than wide, and stand behind their position where they are seen from the front.
struct Berth {
  Vec2 middle, half{0.7f, 0.7f};

  Berth(const WorldState& w, const Npc& n) {
    const Vec2 player = w.player.pos, leader = Leader(w) ? Leader(w)->pos : player;
    const bool coach = n.creature == Creature::Traveler, side = std::abs(n.face.x) >= std::abs(n.face.y);
    middle = (player + leader) * 0.5f;
    if (coach) middle.y -= side ? 0.5f : 1;
    if (coach) half = side ? Vec2{3, 1} : Vec2{1.05f, 1.9f};
    half = half + Vec2{std::abs(player.x - leader.x), std::abs(player.y - leader.y)} * 0.5f;
  }
  Vec2 Part(Vec2 p) const { return {(p.x - middle.x) / half.x, (p.y - middle.y) / half.y}; }
  float Depth(Vec2 p) const { return LengthSq(Part(p)); }  // below 1: in it
};

}  // namespace

Vec2 AroundPlayer(const WorldState& w, const Npc& n, Vec2 next) {
  constexpr float pace = 2.8f;
  const Berth berth(w, n);
  if (&n == Leader(w) || n.fade < 1 || berth.Depth(next) >= 1) return next;
  const Vec2 left{-n.face.y, n.face.x};
  return next + left * ((Dot(left, n.pos - berth.middle) < 0 ? -pace : pace) * World::DT);
}

bool TouchesPlayer(const WorldState& w, const Npc& n) {
  return Berth(w, n).Depth(n.pos) < 1;
}

bool Reached(const WorldState& w, const Npc& n, float nearSq) {
  const Berth berth(w, n);
  return DistSq(n.pos, n.to) < nearSq || (berth.Depth(n.to) < 1 && berth.Depth(n.pos) < 1.2f);
}

void EnterStreet(World& w, Npc* n) {
  if (!Has(w.npcs, n)) w.npcs.push_back(n);
}
void LeaveStreet(World& w, Npc* n) {
  std::erase(w.npcs.All(), n);
  n->speed = 0;
}

}  // namespace Dravo::Sim::Town
