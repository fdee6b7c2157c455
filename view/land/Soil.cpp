/*
 * Works out what has been trodden, grown and dropped on the town's ground, then answers for its
 * colour tile by tile. Build gathers two lists from the world and the roads: patches of colour,
 * and marks, which are small pictures filed under the tiles that they touch. For painting,
 * PatchesNear picks the patches for a tile, ColorAt blends sand, patches and road at a point, and
 * DrawStrewn copies the marks into a transparent tile. Scattered places come from a running count
 * of draws, so adding or moving a draw shifts what is scattered after it. The roads must be built
 * before Build is called.
 */
#include "view/land/Soil.h"

#include <algorithm>

#include "engine/Texture.h"
#include "sim/content/Town.h"
#include "sim/progress/Growth.h"
#include "sim/state/Npc.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "sim/town/TownLife.h"
#include "view/base/Art.h"
#include "view/land/Lights.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

using Engine::Rgba;

namespace {

constexpr Rgba Trodden{184, 138, 96, 150}, Drift{255, 240, 210, 110}, Hollow{196, 150, 106, 120};
constexpr Rgba Meadow{192, 176, 112, 84}, Mire{128, 90, 66, 190}, Grazed{184, 150, 96, 130};
constexpr Rgba Cleared{212, 178, 136, 70}, Wet{120, 86, 66, 130}, Foot{70, 38, 36, 110};

// The ground before a house, counted from the middle of its foot, and what lies there.
struct Yard {
  std::string_view house;
  // An offset from the foot of the house and half the size: a negative y lies before the front
  // wall, a positive one reaches back past it.
  Vec2 at, half;
  Rgba tone;
  const char* strewn;
  int pictures, count;
};
constexpr Yard Yards[] = {
    {Town::House::Stable, {0, -1.2f}, {7.4f, 2.3f}, {206, 166, 100, 130}, "straw", 4, 34},
    {Town::House::Bank, {0, -1}, {5.6f, 1.9f}, {190, 172, 152, 130}, "gravel", 4, 34},
    {Town::House::Store, {-2.4f, -1.3f}, {6.6f, 2.1f}, Trodden, "chips", 4, 12},
    {Town::House::Gunsmith, {2, -0.7f}, {5, 1.9f}, {140, 112, 96, 120}, "cinders", 4, 22},
    {Town::House::Saloon, {0, -1.2f}, {6.8f, 2.2f}, Trodden, "boot", 2, 34},
    {Town::House::Sheriff, {0.8f, -1.2f}, {5.8f, 1.9f}, Trodden, "hoof", 2, 22},
    {Town::House::Doctor, {0, 2.4f}, {5.6f, 4.6f}, Meadow, "grass", 4, 46},
    {Town::House::Church, {0.4f, 5}, {10.5f, 7.6f}, Meadow, "grass", 4, 130},
};

// 0 in the middle of a patch, 1 at its edge.
float DistanceIn(const Soil::Patch& patch, Vec2 p) {
  // Dividing by the half size makes the edge measure 1 at any size, so neither half may be 0. At
  // {1, 0.5} from the middle of a patch with half {2, 1}, u and v are both 0.5: 0.71 if round, 0.5
  // if square.
  const float u = std::abs(p.x - patch.at.x) / patch.half.x, v = std::abs(p.y - patch.at.y) / patch.half.y;
  return patch.shape == Soil::Patch::Round ? std::hypot(u, v) : std::max(u, v);
}

// Lays c over a colour that may itself be transparent. Dividing by the joint alpha lets c keep its
// full hue on an empty pixel. With an opaque 100 below and a 200 of alpha 51, a is 0.2 and b 0.8,
// which gives 120. share must stay between 0 and 1, or b could turn negative.
void Blend(Rgba& below, Rgba c, float share) {
  const float a = float(c.a) / 255 * share, b = float(below.a) / 255 * (1 - a), all = a + b;
  if (all <= 0) return;
  const auto mix = [&](uint8_t from, uint8_t to) { return uint8_t((float(from) * b + float(to) * a) / all); };
  below = {mix(below.r, c.r), mix(below.g, c.g), mix(below.b, c.b), uint8_t(255 * all)};
}

// How high the sand lies: from hollows that feet have pressed into it to drifts that the wind has left.
float SandHeight(Vec2 p) {
  // The noise runs aslant: along the axes it would show the squares of which it is made.
  const float large = SoftNoise(0.13f * p.x + 0.08f * p.y, 0.2f * p.y - 0.09f * p.x + 40);
  return 0.5f + 0.8f * (large - 0.5f) +
         0.3f * (SoftNoise(0.4f * p.x - 0.2f * p.y + 70, 0.5f * p.y + 0.2f * p.x) - 0.5f);
}

// How far a place is from the land that begins beyond the street: 1 well within the street, 0 at the seam.
float ShareInland(Vec2 p) {
  constexpr IntRect street = Town::Street;
  const float x = std::min(p.x - street.x, street.x + street.w - p.x);
  const float y = std::min(p.y - street.y, street.y + street.h - p.y);
  // Rounded up to quarters, so the sand fades in steps: one tile inside the edge gives (1 + 1) / 4
  // = 0.5, three tiles give 1, and one tile outside gives 0.
  return std::ceil(4 * Clamp01((std::min(x, y) + 1) / 4)) / 4;
}

}  // namespace

void Soil::Build(const WorldState& w, const Roads& roadsOfTown) {
  *this = {};
  if (!w.run.town) return;
  roads = &roadsOfTown;
  // Scatter asks InHouse, which reads builtLots, so this list must be full before anything is
  // laid.
  for (const Town::Lot& lot : Town::Lots) {
    if (w.progress->IsBuilt(lot.id)) builtLots.push_back(&lot);
  }
  // Later marks and patches are painted over earlier ones, so this order is also the order of
  // layers: wild tufts lowest, things beside props on top.
  LayWilds();
  LayTracks();
  LayHouses(w);
  LayBesideThings(w);
}

// === What there is

bool Soil::InHouse(Vec2 p, float margin) const {
  // The margin widens the house at the front and both sides but not at the back. Lots that are not
  // built do not count, so things may lie there.
  return std::any_of(builtLots.begin(), builtLots.end(), [&](const Town::Lot* lot) {
    return std::abs(p.x - lot->x) < lot->hw + margin && lot->feet - margin < p.y && p.y < lot->feet + lot->deep;
  });
}

void Soil::Lay(const std::string& art, Vec2 at, uint32_t chance) {
  // Marks keep a pointer to this entry, which stays valid while the map grows. Without a sprite
  // the entry remains empty and no mark is made.
  Picture& picture = pictureOf[art];
  if (picture.pixels.empty()) {
    const Sprite* sprite = Art::Get(art);
    if (!sprite) return;
    picture = {int(sprite->w), int(sprite->h), Engine::ReadPixels(*sprite)};
  }
  const int x = RoundEven(at.x * TilePixels) - picture.w / 2, y = RoundEven(at.y * TilePixels) - picture.h / 2;
  // The mark is filed under each tile it overlaps, by the index that it gets below, so a picture
  // across a seam is drawn in part by both tiles.
  for (int ty = FloorInt(float(y) / TilePixels); ty <= (y + picture.h - 1) / TilePixels; ty++) {
    for (int tx = FloorInt(float(x) / TilePixels); tx <= (x + picture.w - 1) / TilePixels; tx++) {
      marksOnTile[ty * Town::MapW + tx].push_back(uint16_t(marks.size()));
    }
  }
  marks.push_back({&picture, x, y, bool(chance & 1)});
}

// Thicker towards the middle. What grows stands in groups with bare ground between them, and never on a road.
void Soil::Scatter(const std::string& what, int pictures, Vec2 at, Vec2 half, int count) {
  const bool grows = what == "grass" || what == "tuft";
  const bool groups = grows && half.x > 2;
  Vec2 group;
  for (int i = 0, left = 0; i < count; i++) {
    // One count gives three numbers: b and c are hashed on from a. The count rises even if the
    // thing is then dropped, so a house or road in the way does not move the others.
    const uint32_t a = HashBits(++draws * 2654435761u), b = HashBits(a + 77), c = HashBits(b + 131);
    const float r = 0.25f * HashToShare(a) + 0.75f * std::sqrt(HashToShare(c)), turn = 2 * Pi * HashToShare(b);
    const Vec2 way{std::cos(turn), std::sin(turn)};
    Vec2 p = at + Vec2{half.x * r * way.x, half.y * r * way.y};
    // A new group takes its middle from this draw and sets left to between 3 and 10. The offset
    // below shrinks with left, so the last thing, at 0, lies right on the middle. That makes 4 to
    // 11 things in a group, unless count ends first.
    if (groups && left-- <= 0) group = p, left = int(c >> 4 & 7) + 3;
    if (groups) p = group + Vec2{0.13f * float(left) * way.x, 0.08f * float(left) * way.y} * (0.6f + r);
    if (InHouse(p, 0.1f) || (grows && roads->DistanceTo(p) < 0.25f)) continue;
    Lay("gr_" + what + "_" + std::to_string((a >> 9) % uint32_t(pictures)), p, b >> 7);
  }
}

void Soil::LayHouses(const WorldState& w) {
  for (const Yard& yard : Yards) {
    const Town::Lot& lot = Town::LotOf(yard.house);
    const Vec2 foot{lot.x, lot.feet};
    if (!w.progress->IsBuilt(yard.house)) {
      patches.push_back({foot + Up * (lot.deep / 2), {lot.hw, lot.deep / 2}, Cleared, Patch::Square});
      Scatter("tuft", 4, foot + Up * (lot.deep / 2), {lot.hw, lot.deep / 2}, 12);
      continue;
    }
    patches.push_back({foot + yard.at, yard.half, yard.tone});
    Scatter(yard.strewn, yard.pictures, foot + yard.at, yard.half, yard.count);
    for (float y = lot.feet + 0.3f; y < lot.feet + lot.deep; y += 0.8f) {  // nobody mows along the walls
      for (const float side : {-1.f, 1.f}) {
        const Vec2 at{lot.x + side * (lot.hw + 0.3f), y};
        // Noise leaves gaps along the wall: 0.9 gives int(6.3) - 3 = 3 tufts, 0.6 gives 1, and
        // less than 4/7 gives none.
        Scatter("tuft", 4, at, {0.25f, 0.3f}, std::max(0, int(7 * SoftNoise(at.x, 1.3f * y)) - 3));
      }
    }
  }
  if (w.progress->IsBuilt(Town::House::Doctor)) {
    const Town::Lot& doctor = Town::LotOf(Town::House::Doctor);
    for (const float x : {-2.7f, 2.7f})
      Lay("gr_flowers_" + std::to_string(x > 0), {doctor.x + x, doctor.feet - 0.3f}, 0);
  }
  for (const std::string_view house : {Town::House::Bank, Town::House::Church}) {
    const Town::Lot& lot = Town::LotOf(house);
    if (w.progress->IsBuilt(house)) Lay("gr_flags_0", {lot.x, lot.feet - 1.15f}, 0);
  }
}

void Soil::LayBesideThings(const WorldState& w) {
  const Vec2 square = Town::Square();
  for (const Prop* p : w.props) {
    const Vec2 foot{p->pos.x, p->pos.y - p->half.y};
    const auto is = [&](std::string_view art) { return p->art == art; };
    if (const std::string front = Lights::HousePicture(w, *p); !front.empty()) {
      const bool home = p->role == Prop::HomeFront;
      const float side = p->half.x - (home ? 0.6f : 0.25f);
      const float steps = p->house == Town::House::Church ? 0.36f : home ? 0.24f : 0;  // that stand before the wall
      // This strip darkens the foot of the wall. It lies over roads, since a road that leads to
      // the door would otherwise cover it.
      patches.push_back(
          {.at = foot + Up * steps, .half = {side, 0.14f}, .color = Foot, .shape = Patch::Square, .overRoads = true});
      for (const float end : {-1.f, 1.f}) {  // nobody treads at its corners
        if (home) Scatter("tuft", 4, foot + Vec2{end * (p->half.x + 0.2f), 0.1f}, {0.4f, 0.24f}, 6);
      }
    } else if (is("well") && Dist(p->pos, square) < 1) {
      // The well in the square must be tested before other wells, or it would get wet ground and
      // hoof prints instead.
      Lay("gr_cobbles_0", foot, 0);
    } else if (is("trough") || is("well")) {
      patches.push_back({foot, {1.3f, 0.7f}, Wet});
      Scatter("hoof", 2, foot + Down * 0.4f, {1.5f, 0.8f}, 7);
    } else if (is("hay") || is("haystack")) {
      Scatter("straw", 4, foot, {1.5f, 0.7f}, 7);
    } else if (is("woodpile") || is("stump") || is("n_sawhorse")) {
      Scatter("chips", 4, foot, {1.3f, 0.6f}, 6);
    } else if (is("gravecross") || is("tombstone")) {
      Lay("gr_grave_" + std::to_string(p->id % 3), foot + Down * 0.4f, uint32_t(p->id));
    } else if (is("fence") || is("railh") || is("railv") || is("deadtree") || is("cactus")) {
      if (p->id % 2) Scatter("tuft", 4, foot, {0.5f, 0.1f}, 1);
    }
  }
  for (const Npc* n : w.npcs) {
    if (n->creature != Creature::Horse) continue;
    patches.push_back({n->pos, {2.3f, 1.1f}, Trodden});
    Scatter("hoof", 2, n->pos, {1.9f, 0.8f}, 8);
  }
  for (const TownLife::Pen& pen : w.town->penned) {
    const Vec2 middle = (pen.low + pen.high) * 0.5f, half = (pen.high - pen.low) * 0.5f;
    // Entries with the same corners have exactly the same middle, so a pen listed for several
    // animals gets its ground once.
    const bool known = std::any_of(patches.begin(), patches.end(), [&](const Patch& p) { return p.at == middle; });
    if (known || pen.n->creature == Creature::Hen) continue;
    const bool pigs = pen.n->creature == Creature::Pig;
    patches.push_back({middle, half + Vec2{1.4f, 0.8f}, pigs ? Mire : Grazed, Patch::Square});
    Scatter(pigs ? "hoof" : "tuft", pigs ? 2 : 4, middle, half, 26);
  }
}

// Hooves in the lanes, boots beside the road and on every path, and puddles in the ruts.
void Soil::LayTracks() {
  constexpr float church = 54;
  for (float y = 6; y < church; y += 0.7f) {
    for (const float x : {Town::Northbound(y), Town::Southbound(y)}) Scatter("hoof", 1, {x, y}, {0.16f, 0.3f}, 1);
    for (const float side : {-Town::FootLane, Town::FootLane})
      Scatter("boot", 1, {Town::RoadX(y) + side, y}, {0.25f, 0.5f}, 1);
  }
  for (const Roads::Segment& segment : roads->Segments()) {
    if (segment.radius < 0.9f) LayFootprints(segment);
  }
  for (int i = 0; const float y : {15.4f, 32.6f, 50.2f}) {
    const float aside = i % 2 ? 0.6f : -0.6f;
    Lay("gr_puddle_" + std::to_string(i++), {Town::RoadX(y) + aside, y}, 0);
  }
  for (int i = 3; const Vec2 at : {Vec2{Town::WestStreet, 5.6f}, Vec2{92.6f, 5.3f}}) {
    Lay("gr_puddle_" + std::to_string(i++), at, 0);
  }
}

// People who walk on a path leave prints in the middle of it and kick the stones aside.
void Soil::LayFootprints(const Roads::Segment& way) {
  constexpr float step = 0.55f;
  const float length = Dist(way.from, way.to);
  const Vec2 along = Normalized(way.to - way.from), aside{-along.y, along.x};
  const std::string print = std::abs(along.x) > std::abs(along.y) ? "gr_boot_1" : "gr_boot_0";
  for (float at = step / 2; at < length; at += step) {
    const uint32_t a = HashBits(++draws * 2654435761u), b = HashBits(a + 55);
    const Vec2 middle = way.from + along * at;
    const float off = 2 * HashToShare(b) - 1;
    // About two steps in five leave a print, within half the radius of the middle; about one in
    // eleven puts a stone 0.1 outside the edge, on the side that off points to.
    if (a % 5 < 2) Lay(print, middle + aside * (0.5f * way.radius * off), a >> 8);
    if (a % 11 == 4) Scatter("stones", 4, middle + aside * std::copysign(way.radius + 0.1f, off), {0.1f, 0.1f}, 1);
  }
}

bool Soil::GrassGroups(Vec2 p) {
  // Sand height between 0.35 and 0.45: this band holds the 0.39 below which ColorAt paints
  // hollows, so grass follows their rims.
  return std::abs(SandHeight(p) - 0.4f) < 0.05f && SoftNoise(0.4f * p.x + 40, 0.5f * p.y) > 0.35f;
}

void Soil::LayWilds() {
  constexpr IntRect street = Town::Street;
  for (int k = 0; k < 900; k++) {
    const uint32_t a = HashBits(++draws * 2654435761u), b = HashBits(a + 99);
    const Vec2 p{float(street.x) + float(street.w) * HashToShare(a),
                 float(street.y) + float(street.h) * HashToShare(b)};
    if (!GrassGroups(p) || InHouse(p, 0.4f) || roads->DistanceTo(p) < 0.3f) continue;
    Scatter(k % 7 ? "tuft" : "stones", 4, p, {0.6f, 0.35f}, 4);
  }
}

// === Painting

std::vector<Soil::Patch> Soil::PatchesNear(int x, int y) const {
  std::vector<Patch> near;
  const Vec2 middle = MiddleOf({x, y});
  for (const Patch& patch : patches) {
    const Vec2 off = middle - patch.at;
    // The edge in ColorAt wavers beyond the nominal size, hence the 1.4; the 1 makes room for the
    // tile around its middle. The order of patches is kept, which ColorAt needs for its layers.
    if (std::abs(off.x) < 1.4f * patch.half.x + 1 && std::abs(off.y) < 1.4f * patch.half.y + 1) near.push_back(patch);
  }
  return near;
}

Rgba Soil::ColorAt(const std::vector<Patch>& near, Vec2 p, Rgba road) {
  Rgba c{0, 0, 0, 0};
  const float ragged = SoftNoise(1.7f * p.x, 2.1f * p.y) - 0.5f;
  const float grain = 0.08f * (Grain(int(16 * p.x), int(16 * p.y), 5) - 0.5f);
  const float n = SandHeight(p) + 0.16f * ragged + 0.2f * grain, inland = ShareInland(p);
  if (n > 0.6f) Blend(c, Drift, inland * (n > 0.65f ? 1 : 0.5f));
  if (n < 0.39f) Blend(c, Hollow, inland * (n < 0.34f ? 1 : 0.5f));
  for (const Patch& patch : near) {
    if (patch.overRoads) continue;
    // With both noises at zero, a place at distance 0.95 gets the patch's colour at half strength
    // and one at 0.8 gets it in full.
    const float in = 1 - DistanceIn(patch, p) + 0.26f * ragged + grain;  // its edge is scuffed like that of a road
    if (in > 0) Blend(c, patch.color, in < 0.12f ? 0.5f : 1);
  }
  Blend(c, road, 1);
  for (const Patch& patch : near) {
    if (patch.overRoads && DistanceIn(patch, p) < 1) Blend(c, patch.color, 1);
  }
  return c;
}

bool Soil::DrawStrewn(int x, int y, std::vector<Rgba>& tile) const {
  const auto found = marksOnTile.find(y * Town::MapW + x);
  if (found == marksOnTile.end()) return false;
  tile.assign(TilePixels * TilePixels, {0, 0, 0, 0});
  for (const uint16_t i : found->second) {
    const Mark& mark = marks[i];
    const int w = mark.picture->w, left = mark.x - x * TilePixels, low = mark.y - y * TilePixels;
    for (int py = std::max(0, low); py < std::min(TilePixels, low + mark.picture->h); py++) {
      for (int px = std::max(0, left); px < std::min(TilePixels, left + w); px++) {
        // A picture 8 wide that starts 3 pixels left of the tile fills px 0 to 4 with its columns
        // 3 to 7, or 4 to 0 when flipped.
        const int u = mark.flip ? w - 1 - (px - left) : px - left;
        const Rgba own = mark.picture->pixels[size_t((py - low) * w + u)];
        if (own.a) Blend(tile[size_t(py * TilePixels + px)], own, 1);
      }
    }
  }
  return true;
}

}  // namespace Dravo::View
