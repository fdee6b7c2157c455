#include "view/land/Roads.h"

#include "sim/content/Town.h"
#include "sim/progress/Growth.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

using Engine::Rgba;

namespace {

constexpr Rgba Earth{168, 124, 88, 255}, WetMud{146, 104, 72, 255}, Rut{116, 80, 56, 255}, Track{132, 92, 65, 255},
    Ridge{176, 133, 96, 255};
constexpr float MudAlpha = 214;                 // over the sand
constexpr float Lane = 0.62f, Footpath = 0.3f;  // radius: of a way for one cart, and of one that only feet have made
constexpr float FaintEdge = 0.2f;               // width of the strip along a road where few have trodden
constexpr float TurnRadius = 2.6f;              // of coaches that turn off the main road
constexpr float MainRuts = 1.55f;               // from the middle of the main road to its last rut

float DistanceToEdge(const Roads::Segment& segment, Vec2 p) {
  const Vec2 along = segment.to - segment.from;
  const float t = Clamp01(Dot(p - segment.from, along) / std::max(LengthSq(along), 0.0001f));
  return Dist(segment.from + along * t, p) - segment.radius;
}

struct Edge {
  float distance = 99, radius = 1;  // distance to the edge, and radius of its road
};
Edge NearestEdge(const std::vector<Roads::Segment>& segments, Vec2 p) {
  Edge best;
  for (const Roads::Segment& segment : segments) {
    const float distance = DistanceToEdge(segment, p);
    if (distance < best.distance) best = {distance, segment.radius};
  }
  return best;
}

// How much of a road is left where it leaves the painted land: the wind covers it with sand.
float ShareLeft(Vec2 p) {
  constexpr IntRect street = Town::Street;
  constexpr float west = street.x - 1, east = street.x + street.w + 1, south = street.y - 1, fades = 3.4f;
  const float t = Clamp01(std::min({p.x - west, east - p.x, p.y - south}) / fades);
  if (t >= 1) return 1;
  const float drift = 0.9f * SoftNoise(1.1f * p.x, 1.9f * p.y) + 0.1f * Grain(int(16 * p.x), int(16 * p.y), 3);
  return std::nearbyint(3 * Clamp01(2 * t - drift)) / 3;
}

// The centre of the bend from the main road to either side.
Vec2 BendCentre(float side) {
  constexpr float y = Town::WestboundY + TurnRadius;
  return {Town::RoadX(y) + side * (Town::CoachLane + TurnRadius), y};
}

enum class Wheels { None, InRut, OnRidge };

// What wheels have done to the road at p: coaches pass each other, cross and turn. The earth that a rut has pressed out
// lies as a ridge along it.
Wheels WheelsAt(Vec2 p) {
  constexpr float halfGauge = 0.37f, halfRut = 0.08f;
  Wheels found = Wheels::None;
  const auto lane = [&](float off) {
    if (std::abs(std::abs(off) - halfGauge) < halfRut) found = Wheels::InRut;
    const bool ridge = std::abs(off - halfGauge - 2 * halfRut) < halfRut;
    if (ridge && found == Wheels::None) found = Wheels::OnRidge;
  };
  const float aside = std::abs(p.x - Town::RoadX(p.y) + 0.06f * std::sin(1.7f * p.y));
  lane(aside - Town::CoachLane);
  if (aside < MainRuts) return found;  // the main road's ruts have worn away all others
  const float y = p.y + 0.12f * std::sin(0.8f * p.x) + 0.05f * std::sin(2.3f * p.x);
  if (aside > MainRuts + 0.8f) lane(y - Town::EastboundY);
  if (aside > Town::CoachLane + TurnRadius) lane(y - Town::WestboundY);
  for (const float side : {-1.f, 1.f}) {
    const Vec2 middle = BendCentre(side);
    if (p.y < middle.y && side * (p.x - middle.x) < 0) lane(Dist(p, middle) - TurnRadius);
  }
  return found;
}

}  // namespace

void Roads::Build(const WorldState& w) {
  segments.clear();
  if (!w.run.town) return;

  // The main road winds up to the church.
  const float church = Town::LotOf(Town::House::Church).feet - 0.2f;
  const int steps = CeilInt(church / 1.5f);
  Vec2 last{Town::RoadX(0), 0};
  for (int i = 1; i <= steps; i++) {
    const float y = i == steps ? church : 1.5f * float(i);
    const Vec2 next{Town::RoadX(y), y};
    segments.push_back({last, next, 1.7f + 0.35f * std::sin(0.71f * y)});
    last = next;
  }
  const auto across = [](float x) { return Vec2{x, 5.2f + 0.25f * std::sin(0.5f * x)}; };
  for (float x = 39; x < 121; x += 2)
    segments.push_back({across(x), across(x + 2), 1.05f + 0.12f * std::sin(1.3f * x)});
  const auto curve = [&](Vec2 from, Vec2 bend, Vec2 to, float wide, float narrow) {
    const auto at = [&](float u) { return from * ((1 - u) * (1 - u)) + bend * (2 * (1 - u) * u) + to * (u * u); };
    for (float j = 1; j <= 10; j++) segments.push_back({at((j - 1) / 10), at(j / 10), wide + (narrow - wide) * j / 10});
  };
  for (const float side : {-1.f, 1.f}) {
    const Vec2 middle = BendCentre(side);
    curve(middle + Vec2{-side * TurnRadius, 0}, middle + Vec2{-side * TurnRadius, -TurnRadius},
          middle + Vec2{0, -TurnRadius}, 1, 1);
  }
  std::vector<const Town::Lot*> open;
  for (const Town::Lot& lot : Town::Lots) {
    if (w.progress->IsBuilt(lot.id) || Town::Raising(*w.progress, lot.id)) open.push_back(&lot);
  }
  const auto door = [](const Town::Lot& lot) { return Vec2{lot.x, lot.feet - 0.15f}; };
  for (const Town::Home& home : Town::Homes) {
    const float street = home.x < Town::StreetX ? Town::WestStreet : Town::EastStreet;
    const Vec2 gate{street, home.y - 2.6f}, bend{home.x + (street - home.x) * 0.35f, home.y - 2.3f};
    for (const Town::Lot* lot : open) {  // a short way to each door nearby
      const Vec2 to = door(*lot);
      if (Dist(gate, to) < 13) curve(gate, {(gate.x + to.x) / 2, to.y - 1.6f}, to, Footpath, Footpath);
    }
    segments.push_back({gate, bend, 0.5f});
    segments.push_back({bend, {home.x, home.y - 0.1f}, 0.5f});
  }
  for (const float street : {Town::WestStreet, Town::EastStreet}) {
    const auto up = [street](float y) { return Vec2{street + 0.3f * std::sin(0.4f * y), y}; };
    for (float y = 5; y < 60; y += 2) segments.push_back({up(y), up(y + 2), Lane});
  }
  // A path curves from the road to every door and narrows on the way.
  for (const Town::Lot* lot : open) {
    if (lot->id == Town::House::Church) continue;
    const Vec2 road{Town::RoadX(lot->feet - 4.2f), lot->feet - 4.2f};
    curve(road, {lot->x + (Town::StreetX - lot->x) * 0.25f, lot->feet - 2.6f}, door(*lot), 1.05f, 0.75f);
  }
}

std::vector<Roads::Segment> Roads::SegmentsNear(int x, int y) const {
  std::vector<Segment> near;
  const Vec2 middle = MiddleOf({x, y});
  bool touches = false;
  for (const Segment& segment : segments) {
    const float distance = DistanceToEdge(segment, middle);
    touches |= distance < 1.5f;
    if (distance < 2.5f) near.push_back(segment);
  }
  if (!touches) near.clear();
  return near;
}

Rgba Roads::MudAt(const std::vector<Segment>& near, Vec2 p) {
  const auto [distance, radius] = NearestEdge(near, p);
  const float x = p.x, y = p.y;
  const float edge =
      0.36f * (SoftNoise(0.6f * x, 0.6f * y) - 0.5f) + 0.3f * (SoftNoise(2.3f * x + 40, 2.3f * y) - 0.5f);
  // Few have trodden the edge of a road: it is a paler strip, with a few grains of sand on either side.
  const float in = edge - distance + 0.1f * (Grain(int(16 * x), int(16 * y), 7) - 0.5f);
  if (in <= 0) return {0, 0, 0, 0};
  const float worn = in < FaintEdge ? 0.5f : 1;
  Rgba c = in > 0.7f ? WetMud : Earth;
  const bool lane = radius == Lane;
  // Where the ground gets harder a rut breaks up before it ends.
  const float soft = SoftNoise(0.7f * x, 0.35f * y + 9) + 0.3f * (Grain(int(16 * x), int(16 * y), 11) - 0.5f);
  const bool deep = soft > (lane ? 0.4f : 0.26f);
  if (deep && in >= 0.1f) {
    const bool laneRut = lane && std::abs(distance + radius - 0.32f) < 0.05f;
    const Wheels wheels = !lane ? WheelsAt(p) : laneRut ? Wheels::InRut : Wheels::None;
    if (wheels != Wheels::None) c = wheels == Wheels::InRut ? Track : Ridge;
  }
  if (in > 0.2f && (TileHash(int(16 * x), int(16 * y)) & 63) == 0) c = Rut;
  const float trodden = 0.4f + 0.6f * Clamp01((radius - Footpath) / 0.62f);  // narrow ways are trodden by few
  c.a = uint8_t(MudAlpha * trodden * ShareLeft(p) * worn);
  return c;
}

float Roads::DistanceTo(Vec2 p) const {
  return NearestEdge(segments, p).distance;
}

}  // namespace Dravo::View
