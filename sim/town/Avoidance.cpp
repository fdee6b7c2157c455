#include <algorithm>
#include <cmath>

#include "sim/town/Day.h"
#include "sim/world/Npc.h"
#include "sim/world/Player.h"
#include "sim/world/World.h"

// Nobody walks through anybody. People see where they would meet and step aside; coaches go first, and never overtake.
namespace Dravo::Sim::Town {
namespace {

// The ground under a horse or wagon. Seen from the front it stands behind its position, as its picture does.
struct Body {
  Vec2 middle, half;

  explicit Body(const Npc& coach) {
    const bool wagon = coach.r > HorseLength, side = std::abs(coach.face.x) >= std::abs(coach.face.y);
    middle = coach.pos + Vec2{0, side ? 0.2f : wagon ? 0.75f : 0.35f};
    half = side ? Vec2{coach.r, 0.3f} : wagon ? Vec2{0.65f, 0.8f} : Vec2{0.35f, 0.4f};
  }
  bool Touches(Vec2 p, float r) const {
    return std::abs(p.x - middle.x) < half.x + r && std::abs(p.y - middle.y) < half.y + r;
  }
};

// Whether a coach or horse is right before him.
bool CoachBefore(const WorldState& w, const Npc& n) {
  constexpr float r = 0.2f, ahead = 0.7f;
  for (const TownLife::Traveler& t : w.town->traffic) {
    if (t.gone || DistSq(t.n->pos, n.pos) > 16) continue;
    const Body body(*t.n);
    if (body.Touches(n.pos + n.face * ahead, r) && !body.Touches(n.pos, r)) return true;
  }
  return false;
}

// The distance to keep from people and from standing horses.
float RoomFor(const Npc& n) {
  return n.creature == Creature::Person ? 0.62f : n.r - 0.05f;
}

}  // namespace

// Bends the step that he is about to take: early around those whom he would meet, and at last along them.
void GiveRoom(World& w, Npc& n) {
  constexpr float foresight = 1.1f, sidestep = 0.95f * World::DT, touch = 0.55f, r = 0.2f;
  if (CoachBefore(w, n)) {
    n.speed = 0;
    return;
  }
  const auto step = [](const Npc& who) { return who.speed > 0 ? who.face * (who.speed * World::DT) : Vec2{}; };
  const Vec2 right{n.face.y, -n.face.x}, ahead = step(n);
  Vec2 bent = ahead;
  float soonest = foresight / World::DT, aside = 0;
  bool meets = false;
  for (const Npc* other : w.npcs) {
    const Vec2 way = other->pos - n.pos;
    if (other == &n || LengthSq(way) > 9 || other->sprite.empty() || other->creature == Creature::Traveler) continue;
    if (LengthSq(way) < touch * touch && LengthSq(way) > 0) {
      const Vec2 to = Normalized(way);
      const float nearer = Dot(bent, to) - std::max(0.f, Dot(step(*other), to));
      if (nearer > 0) bent = bent - to * nearer;
    }
    const Vec2 closing = ahead - step(*other);
    const float when = Dot(way, closing) / std::max(LengthSq(closing), 1e-6f), room = RoomFor(*other);
    if (when < 0 || when > soonest || DistSq(other->pos, n.to) < 0.09f) continue;
    const Vec2 apart = way - closing * when;
    if (LengthSq(apart) > room * room) continue;
    soonest = when;
    aside = Dot(apart, right);
    meets = true;
  }
  if (meets) bent = bent + right * (aside > 0.1f ? -sidestep : sidestep);
  if (LengthSq(bent) < 0.06f * LengthSq(ahead)) {
    n.speed = 0;
    return;
  }
  const Vec2 to = n.pos + bent - ahead;
  if (!w.Blocked(to, r)) n.pos = to;
}

// Nobody blocks the player's way, but he does not stand in anybody either. Whoever is on his way somewhere steps aside
// by himself.
void EaseOut(World& w) {
  constexpr float apart = 0.55f, pace = 4.5f;  // he walks faster, and so gets past everybody
  Player& p = w.player;
  for (const Npc* n : w.npcs) {
    const Vec2 off = p.pos - n->pos;
    const float overlap = apart - Length(off);
    const bool stands = n->creature == Creature::Person && DistSq(n->pos, n->to) < 0.02f;
    if (overlap <= 0 || !stands) continue;
    w.Move(p.pos, (LengthSq(off) > 0 ? Normalized(off) : Vec2{0, -1}) * std::min(overlap, pace * World::DT), p.r);
  }
}

const Npc* NextInLane(const WorldState& w, const Npc& coach, float& room) {
  constexpr float sight = 8, lane = 0.9f;
  const bool side = std::abs(coach.face.x) >= std::abs(coach.face.y);
  const Npc* next = nullptr;
  room = sight;
  for (const TownLife::Traveler& t : w.town->traffic) {
    const Npc& other = *t.n;
    if (t.gone || &other == &coach || Dot(other.face, coach.face) < 0.3f) continue;
    const Vec2 way = other.pos - coach.pos;
    const float ahead = Dot(way, coach.face), length = side ? coach.r + other.r : 2.6f;
    if (ahead < 0.1f || ahead - length > room || std::abs(Cross(way, coach.face)) > lane) continue;
    if (-Dot(way, other.face) > ahead) continue;  // where two lanes meet, one of them goes first
    room = ahead - length;
    next = &other;
  }
  return next;
}

// Whether any part of the other one, from nose to tail, is right before it.
static bool Before(const Npc& coach, const Npc& other) {
  const bool side = std::abs(other.face.x) >= std::abs(other.face.y);
  for (const float part : {-1.f, -0.5f, 0.f, 0.5f, 1.f}) {
    if (Ahead(coach, other.pos + other.face * (part * (side ? other.r : 1)), coach.r + 1.6f, 0.8f)) return true;
  }
  return false;
}

bool Crosses(const WorldState& w, const Npc& coach) {
  for (const TownLife::Traveler& t : w.town->traffic) {
    const Npc& other = *t.n;
    if (t.gone || &other == &coach || std::abs(Dot(other.face, coach.face)) >= 0.3f || !Before(coach, other)) continue;
    if (other.id < coach.id || !Before(other, coach)) return true;  // of two who wait for each other, one goes first
  }
  return false;
}

bool RoomToGraze(const WorldState& w, const TownLife::Pen& pen, Vec2 to) {
  const Npc& n = *pen.n;
  const bool cow = n.creature == Creature::Cow, pig = n.creature == Creature::Pig;
  const Vec2 size = cow ? Vec2{1.5f, 0.6f} : pig ? Vec2{0.95f, 0.45f} : Vec2{0.6f, 0.35f};
  const auto scaled = [&](Vec2 v) { return Vec2{v.x / size.x, v.y / size.y}; };  // animals are longer than deep
  const Vec2 way = scaled(to - n.pos);
  for (const TownLife::Pen& mate : w.town->penned) {
    if (mate.n == &n || DistSq(mate.n->pos, n.pos) > 100) continue;
    for (const Vec2 there : {mate.n->pos, mate.n->to}) {
      const Vec2 off = scaled(there - n.pos);
      const float along = Clamp01(Dot(off, way) / std::max(LengthSq(way), 0.01f));
      const bool leaves = LengthSq(off) < 1 && along <= 0;
      if (!leaves && LengthSq(off - way * along) < 1) return false;
    }
  }
  return true;
}

}  // namespace Dravo::Sim::Town
