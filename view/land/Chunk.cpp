#include <algorithm>
#include <array>

#include "sim/world/FloorMap.h"
#include "sim/world/RunState.h"
#include "sim/world/Terrain.h"
#include "sim/world/WorldState.h"
#include "view/land/Ground.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

using Engine::Rgba;

namespace {

constexpr int Size = 32, Corner = 11;  // pixels of a tile, and from its edge to the centre of a rounded corner
constexpr float WallShade = 0.6f;      // of a full one
constexpr float ShadeShare = 0.5f;     // of its length: a longer one would lie on the floor as a large slab
constexpr float ShadeSteps = 6;        // from full shade to sun
constexpr float OuterRound = 11.5f, InnerRound = 9.7f;
constexpr float NookHue = 0.8f;      // how much deeper the floor's own colour is in the shade of nooks
constexpr int OuterFace = 10;        // pixels of a wall that show below its top where the land lies south of it
constexpr uint32_t CrownEvery = 11;  // tiles of a wall's top
constexpr float AgeScale = 0.42f, AgeFrom = 0.42f, AgeSpread = 3.2f;  // of what years have taken from walls
constexpr float TopColour = 0.54f;                                    // what is left of it on top of walls
constexpr float StepScale = 0.15f, Slab = 2.4f;                       // of the ground
constexpr float DecalShows = 0.6f;                                    // at full strength it would look like loot
constexpr Rgba Crack{22, 13, 10, 255}, CrackEdge{226, 206, 168, 255}, HouseCast{30, 8, 8, 84};

uint8_t Byte(float v) {
  return uint8_t(Clamp(v, 0.f, 255.f));
}

// Light falls off in eighths.
float Steps(float t) {
  t = Clamp01(t);
  return std::nearbyint(8 * t * t) / 8;
}

// A wall's face; `up` counts from its foot.
float FaceLight(int px, int up, int height, bool jutLeft, bool jutRight, bool endLeft, bool endRight, bool noLip) {
  float b = 0.74f + 0.3f * float(up / 4 * 4) / float(height - 4);
  if (up <= 3) b *= 0.78f;
  if (up >= 4 && up <= 6) b *= 0.9f;
  const int below = height - up;  // its upper edge
  if (!noLip) b *= below <= 2 ? 1.34f : below <= 5 ? 0.72f : below <= 8 ? 0.88f : 1;
  if (jutLeft && px <= 15) {
    b *= 0.52f + 0.06f * float(px / 2);
  } else if (jutRight && px >= 25) {
    b *= 1 - 0.24f * Steps(float(px - 24) / 8);
  }
  if (endLeft) b *= px <= 1 ? 1.24f : px == 2 ? 1.08f : 1;
  if (endRight) b *= px >= 30 ? 0.62f : px >= 27 ? 0.82f : 1;
  return b;
}

float TopLight(int px, int py, bool openAbove, bool openLeft, bool openRight, bool lip, float back) {
  float a = 1.08f;
  if (openAbove) a = py >= 30 ? 0.7992f : py >= 27 ? 0.972f : 1.08f;
  if (openLeft) a *= px <= 1 ? 1.3f : px <= 3 ? 1.12f : 1;
  if (openRight) a *= px >= 30 ? 0.6f : px >= 27 ? 0.78f : px >= 23 ? 0.92f : 1;
  if (lip) a *= py <= 1 ? 1.32f : py <= 3 ? 1.12f : 1;
  return a * back;
}

}  // namespace

Ground::Storey Ground::StoreyAt(int x, int y) const {
  return plan->Inside(x, y) ? storeys[size_t(plan->Key(x, y))] : NoHouse;
}
int Ground::RoomOf(int x, int y) const {
  return plan->Inside(x, y) ? plan->roomOf[size_t(plan->Key(x, y))] : -1;
}
Tile Ground::Shown(int x, int y) const {
  const Tile tile = plan->Get(x, y);
  const Storey storey = StoreyAt(x, y);
  if (storey == Doorstep) return Tile::Void;
  if (tile == Tile::Void) return storey ? Tile::Wall : tile;
  return Rim(x, y) ? Tile::Floor : tile;
}

struct Ground::Painter {
  const Ground& g;
  const FloorMap& map;
  Pixels& out;
  int x0, y0;  // the chunk's first tile

  bool Void(int x, int y) const { return g.Shown(x, y) == Tile::Void; }
  bool Open(int x, int y) const { return g.Shown(x, y) == Tile::Floor; }
  bool Rock() const { return !g.w->run.town && map.biome == Biome::Mine; }  // the land is solid
  bool Solid(int x, int y) const {
    const Tile tile = g.Shown(x, y);
    return tile == Tile::Wall || tile == Tile::Cracked;
  }
  Rgba& At(int tx, int ty, int px, int py) const {
    return out[size_t((ty * Size + py) * ChunkPixels + tx * Size + px)];
  }

  static Rgba Tinted(Rgba c, const Tone& tone, float f, uint8_t alpha) {
    const float r = c.r, green = c.g, b = c.b;
    const float grey = 0.3f * r + 0.59f * green + 0.11f * b;
    const auto channel = [&](float v, float tint) { return Byte(tint * (grey + (v - grey) * tone.saturation) * f); };
    return {channel(r, tone.r), channel(green, tone.g), channel(b, tone.b), alpha};
  }

  // Blue shade would turn sand and earth to cement.
  static Rgba InNook(Rgba c, Tone tone, float f, float nook) {
    tone.saturation *= 1 + NookHue * (1 - nook);
    return Tinted(c, tone, f * nook, 255);
  }

  // Of the house that a floor belongs to; none elsewhere.
  const Pixels* Paper(int x, int y, Storey storey) const {
    const int room = g.RoomOf(x, y);
    if (room < 0 || g.papers[size_t(room)][0].empty()) return nullptr;
    return &g.papers[size_t(room)][storey == Upper];
  }

  // Which picture a tile shows, and what shows through its rounded corners.
  struct Choice {
    const Pixels* tile;
    const Pixels* floor;
    const Pixels* face;
    const Pixels* top;
    bool flat = false;  // planks and boards: no pattern
  };

  Choice Choose(int x, int y, Tile kind, uint32_t s) const {
    const int key = map.Key(x, y);
    Choice c{nullptr, &g.floors[0], &g.faces[0], &g.tops[0]};
    const auto pick = [](const Tiles& set, uint32_t n) { return &set[n % set.size()]; };
    const auto variant = [](const Tiles& set, uint32_t n) { return &set[1 + n % (set.size() - 1)]; };
    if (kind == Tile::Floor) {
      if (!g.shopFloors.empty() && g.shopTile[size_t(key)]) {
        c.floor = &g.shopFloors[0];
        if (!g.shopFaces.empty()) c.face = &g.shopFaces[0];
        if (!g.shopTop.empty()) c.top = &g.shopTop;
        c.tile = s >> 2 & 1 ? pick(g.shopFloors, s >> 6) : &g.shopFloors[0];
        if (const Pixels* paper = Paper(x, y, Lower)) c.face = paper;
        c.flat = true;
      } else if (!g.porches.empty() && g.porchTile[size_t(key)]) {
        c.floor = &g.porches[0];
        c.tile = pick(g.porches, s >> 5);
        c.flat = true;
      } else {
        c.tile = &g.floors[0];
      }
      return c;
    }
    const Storey storey = g.StoreyAt(x, y);
    if (storey == Lower || storey == Upper) {
      c.tile = c.face = Paper(x, storey == Lower ? y - 1 : y - 2, storey);
      c.floor = &g.shopFloors[0];
      return c;
    }
    const auto shop = [&](int tx, int ty) { return map.Inside(tx, ty) && g.shopTile[size_t(map.Key(tx, ty))]; };
    const uint32_t left = Mixed((uint32_t(x - 1) * 73856093u) ^ (uint32_t(y) * 19349663u));
    const uint32_t s2 = (left >> 4 & 0x7FFFFFF) ^ (left >> 19);
    const bool sound = kind != Tile::Cracked;
    if (!g.shopFaces.empty() && shop(x, y - 1)) {
      c.face = &g.shopFaces[0];
      if (!g.shopFloors.empty()) c.floor = &g.shopFloors[0];
      const bool other = (s >> 4) % 3 == 0 && s2 % 3 != 0 && g.shopFaces.size() >= 2 && sound;
      c.tile = other ? variant(g.shopFaces, s >> 9) : &g.shopFaces[0];
      return c;
    }
    bool beside = storey == Ridge;
    for (int i = 0; i < 9 && !g.shopTop.empty(); i++) beside |= shop(x - 1 + i % 3, y - 1 + i / 3);
    if (beside) {
      c.tile = c.top = &g.shopTop;
      if (!g.shopFloors.empty()) c.floor = &g.shopFloors[0];
    } else if (Open(x, y - 1)) {
      const bool other = (s >> 4) % 17 >= 14 && s2 % 17 <= 13 && g.faces.size() >= 2 && sound;
      c.tile = other ? variant(g.faces, s >> 9) : &g.faces[0];
    } else {
      c.tile = (s & 7) >= 5 && g.tops.size() >= 2 ? variant(g.tops, s >> 5) : &g.tops[0];
    }
    return c;
  }

  // The floor of a tile with the marks that lie on it, also those of its neighbours.
  const Pixels& Strewn(int x, int y, Pixels& ground) const {
    ground.clear();
    for (int i = 0; i < 9 && !g.marks.empty(); i++) {
      const int fromX = x - 1 + i % 3, fromY = y - 1 + i / 3;
      if (!Open(fromX, fromY)) continue;
      const Look& look = g.LookOf(g.RoomOf(fromX, fromY));
      const uint32_t s = uint32_t(TileHash(fromX, fromY)), place = Mixed(s + 77);
      if (int(s & 15) < 16 - look.odds) continue;
      const bool first = !(s >> 8 & 1), free = (s >> 6 & 7) == 7;
      const uint32_t n = first ? uint32_t(look.favourites[0]) : free ? s >> 9 : uint32_t(look.favourites[1]);
      const auto shift = [&](uint32_t bits) { return int(bits % Size) / g.markStep * g.markStep - Size / 2; };
      const int dx = shift(place >> 4) + Size * (fromX - x), dy = shift(place >> 12) + Size * (fromY - y);
      if (std::abs(dx) >= Size || std::abs(dy) >= Size) continue;
      const bool turned = place >> 20 & 1;
      if (ground.empty()) ground = g.floors[0];
      for (const Speck& speck : g.marks[n % g.marks.size()]) {
        const int px = (turned ? Size - 1 - speck.x : speck.x) + dx, py = speck.y + dy;
        if (px >= 0 && py >= 0 && px < Size && py < Size) ground[size_t(py * Size + px)] = speck.color;
      }
    }
    return ground.empty() ? g.floors[0] : ground;
  }

  // Corner squares of a tile, in the order top left, top right, bottom left, bottom right.
  struct Corners {
    bool on[4]{};
    const Sim::Face* face[4]{};  // that cuts it off; none where it is rounded
    Vec2 tile;
    bool Any() const { return on[0] || on[1] || on[2] || on[3]; }
  };
  static constexpr Int2 Ways[] = {{-1, 1}, {1, 1}, {-1, -1}, {1, -1}};  // from a tile to its corners

  using Kind = bool (Painter::*)(int x, int y) const;

  // Who builds of boards, logs and bricks builds square corners.
  bool Square() const {
    return !g.w->run.town && (map.biome == Biome::Town || map.biome == Biome::City || map.biome == Biome::Fort ||
                              map.biome == Biome::Plantation);
  }
  Corners Find(int x, int y, Kind own, Kind other, const Sim::Outline* outline) const {
    Corners found{.tile = {float(x), float(y)}};
    if (!(this->*own)(x, y)) return found;
    for (int i = 0; i < 4; i++) {
      const Int2 to = Ways[i];
      found.on[i] = !Square() && (this->*other)(x + to.x, y) && (this->*other)(x, y + to.y);
    }
    if (!outline) return found;
    for (const Sim::Face& face : outline->Near({x, y})) {
      const int corner = (face.normal.y > 0 ? 2 : 0) + (face.normal.x < 0 ? 1 : 0);
      if (face.Overlaps(MiddleOf({x, y}), 0.5f)) found.on[corner] = true, found.face[corner] = &face;
    }
    return found;
  }
  Corners FloorCorners(int x, int y) const {
    return Find(x, y, &Painter::Open, &Painter::Solid, &g.w->terrain->outline);
  }
  Corners OpenCorners(int x, int y) const {  // of a wall, towards the floor
    Corners found = Find(x, y, &Painter::Solid, &Painter::Open, nullptr);
    for (int i = 0; i < 4; i++) {
      const Vec2 corner = MiddleOf({x, y}) + Vec2{0.5f * float(Ways[i].x), 0.5f * float(Ways[i].y)};
      found.on[i] &= Open(x + Ways[i].x, y + Ways[i].y);
      for (const Sim::Face& face : g.w->terrain->outline.Near({x, y})) {  // a slanted face goes on there
        if (face.from == corner || face.to == corner) found.on[i] = false;
      }
    }
    return found;
  }
  Corners GoneCorners(int x, int y) const {  // towards the land
    return Find(x, y, &Painter::Solid, &Painter::Void, &g.land);
  }

  // How far a pixel lies from the round of its corner; none when it lies in no marked corner.
  static float CornerDistance(const Corners& corners, int px, int py, int& which) {
    const Vec2 at = corners.tile + Vec2{float(px) + 0.5f, float(py) + 0.5f} / Size;
    float cut = 0;
    for (int i = 0; i < 4; i++) {
      const Sim::Face* face = corners.face[i];
      if (!face || !face->Overlaps(at, 0)) continue;
      const float d = OuterRound - Size * face->Distance(at);
      if (d > cut) cut = d, which = i;
    }
    if (cut > 0) return cut;
    const bool left = px <= 10, right = px >= 21, low = py <= 10, high = py >= 21;
    if (!(left || right) || !(low || high)) return 0;
    which = (high ? 0 : 2) + (right ? 1 : 0);
    if (!corners.on[which] || corners.face[which]) return 0;
    const float cx = left ? Corner : Size - 1 - Corner, cy = low ? Corner : Size - 1 - Corner;
    return std::hypot(float(px) - cx, float(py) - cy);
  }

  // A room's pattern runs out over the last tile before a passage, so that no seam shows.
  bool Ends(int x, int y) const {
    for (int i = 0; i < 9; i++) {
      const int nx = x - 1 + i % 3, ny = y - 1 + i / 3;
      if (Open(nx, ny) && g.RoomOf(nx, ny) != g.RoomOf(x, y)) return true;
    }
    return false;
  }
  float Fading(int x, int y, Vec2 p) const {
    float left = 1;
    for (int i = 0; i < 9; i++) {
      const int nx = x - 1 + i % 3, ny = y - 1 + i / 3;
      if (!Open(nx, ny) || g.RoomOf(nx, ny) == g.RoomOf(x, y)) continue;
      const float dx = std::max({float(nx) - p.x, p.x - float(nx + 1), 0.f});
      const float dy = std::max({float(ny) - p.y, p.y - float(ny + 1), 0.f});
      left = std::min(left, std::hypot(dx, dy));
    }
    return std::nearbyint(4 * left) / 4;
  }

  // At full strength patches would look like camouflage under a fight, streaks like smears and clouds like smoke. The
  // floor keeps the brightness that they give it on average: on a paler one, pale clothes are lost.
  static float Patterned(const Look& look, Vec2 p) {
    const float strength = look.pattern == Look::Radial ? 1 : look.pattern == Look::Clouds ? 0.6f : 0.3f;
    const float average = 1 - 0.26f * look.strength;
    return average + strength * (Pattern(look, p.x, p.y) - average);
  }

  // Above 0 where the ground is higher.
  static float Rise(Vec2 p) {
    const float u = StepScale * (0.8f * p.x + 0.6f * p.y), v = StepScale * (0.8f * p.y - 0.6f * p.x);
    return SoftNoise(u + 11, 1.4f * v) + 0.24f * SoftNoise(0.6f * p.x + 0.3f * p.y, 0.6f * p.y - 0.3f * p.x + 40) -
           0.64f;
  }

  // Whether two slabs of rock meet there. In places dust has filled the joint.
  static bool Joint(Vec2 p) {
    if (SoftNoise(0.5f * p.x + 70, 0.5f * p.y) < 0.42f) return false;
    const int x = FloorInt(p.x / Slab), y = FloorInt(p.y / Slab);
    float nearest = 99, next = 99;
    for (int i = 0; i < 9; i++) {
      const int cx = x - 1 + i % 3, cy = y - 1 + i / 3, hash = TileHash(cx + 301, cy);
      const Vec2 middle{float(cx) + float(hash >> 4 & 255) / 255, float(cy) + float(hash >> 12 & 255) / 255};
      const float far = Dist(middle * Slab, p);
      next = std::min(next, std::max(nearest, far));
      nearest = std::min(nearest, far);
    }
    return next - nearest < 3.f / Size;
  }

  // Low steps in the ground, some wide as a room: one side is a little paler, and its edge catches the light or throws
  // a shade. What stands out in rocky places is bare rock. Flat floors that people laid have none.
  float Step(Vec2 p) const {
    if (!g.traces.Wheeled()) return 1;
    const float rise = Rise(p);
    const bool here = rise > 0;
    if (std::abs(rise) < 0.1f) {  // a step may be near
      const auto high = [p](float pixels) { return Rise(p + Vec2{-pixels, pixels} / Size) > 0; };
      if (here != high(2)) return here ? 1.05f : 0.88f;
      if (!here && high(4)) return 0.93f;
    }
    if (!here) return 0.99f;
    const bool rocky = map.biome == Biome::Mine || map.biome == Biome::Canyon;
    return rocky && Joint(p) ? 0.89f : 1.01f;
  }

  // The floor that shows where the corner of a wall is cut off: that of the room before it goes on there.
  Rgba CutFloor(int x, int y, Int2 to, Rgba c, int px, int py) const {
    const int fx = x + to.x, fy = y + to.y, room = g.RoomOf(fx, fy);
    const Rgba* arena = SpreadOf(room, x, y, py);
    if (arena) Lay(c, arena[px]);
    const Look& look = g.LookOf(room);
    const Vec2 p{float(x) + float(px / 2 * 2 + 1) / Size, float(y) + float(py / 2 * 2 + 1) / Size};
    const float pattern = look.pattern == Look::None ? 1 : 1 + (Patterned(look, p) - 1) * Fading(fx, fy, p);
    return InNook(c, g.ToneAt(fx, fy), arena ? pattern : pattern * Step(p), g.Nook(p));
  }

  // The walls around a tile of floor, and how much light they leave where nothing throws a shade.
  struct Around {
    bool above, left, right, below, aboveLeft, aboveRight;

    float Light(int px, int py) const {
      float l = 1;
      if (above && py >= 12) {
        l = 1 - 0.34f * Steps(float(py - 11) / 20);
      } else if (aboveLeft || aboveRight) {
        const float a = aboveLeft ? std::hypot(float(px), float(py - 31)) : 99;
        const float b = aboveRight ? std::hypot(float(px - 31), float(py - 31)) : 99;
        const float d = std::min(a, b);
        if (d < 14) l = 1 - 0.22f * Steps((14 - d) / 14);
      }
      if (left && px <= 9) {
        l *= 1 - 0.2f * Steps(float(10 - px) / 10);
      } else if (right && px >= 23) {
        l *= 1 - 0.16f * Steps(float(px - 22) / 10);
      }
      if (below && py <= 4) l *= 1 - 0.14f * float(5 - py) / 5;
      return l;
    }
  };
  Around WallsAround(int x, int y) const {
    const bool above = Solid(x, y + 1), left = Solid(x - 1, y), right = Solid(x + 1, y);
    return {above,
            left,
            right,
            Solid(x, y - 1),
            !above && !left && Solid(x - 1, y + 1),
            !above && !right && Solid(x + 1, y + 1)};
  }

  // A tile of floor, and all that lies on it.
  struct Bed {
    int x, y;
    Choice choice;
    Pixels strewn, laid;
    bool street = false, shade = false;     // of the town; of a house or a wall
    bool littered = false, traced = false;  // `laid` and `worn` hold something
    Traces::Amounts worn;
    const Pixels* rail = nullptr;
    std::vector<Roads::Piece> road;
    struct Spot {  // pattern, shade and soil are the same for 2 x 2 pixels
      float pattern = 1, nook = 1, light = 1;
      Rgba earth{}, lamps{};
    };
    std::array<Spot, Size * Size / 4> spots;
    const Spot& At(int px, int py) const { return spots[size_t(py / 2 * Size / 2 + px / 2)]; }
  };

  void Prepare(Bed& bed, uint32_t s) const {
    const int x = bed.x, y = bed.y;
    bed.choice = Choose(x, y, Tile::Floor, s);
    if (!bed.choice.flat) bed.choice.tile = &Strewn(x, y, bed.strewn);
    bed.shade = g.nearTall[size_t(map.Key(x, y))] && !g.Shop(map.Key(x, y));
    bed.street = g.w->run.town && !bed.choice.flat;
    bed.traced = !bed.choice.flat && g.traces.Read(x, y, bed.worn);
    const auto rail = g.w->terrain->railTiles.find(map.Key(x, y));
    if (rail != g.w->terrain->railTiles.end()) bed.rail = &g.rails.at(rail->second);
    if (bed.street) {
      bed.road = g.roads.Near(x, y);
      bed.littered = g.soil.Strew(x, y, bed.laid);
    }
    FindSpots(bed);
  }

  void FindSpots(Bed& bed) const {
    const int x = bed.x, y = bed.y;
    const Look& look = g.LookOf(g.RoomOf(x, y));
    const bool even = bed.choice.flat || look.pattern == Look::None, ends = !even && Ends(x, y);
    const bool steps = !bed.choice.flat && !Spread(x, y, 0);
    const std::vector<Soil::Patch> patches = bed.street ? g.soil.Near(x, y) : std::vector<Soil::Patch>();
    for (int i = 0; i < Size * Size / 4; i++) {
      Bed::Spot& spot = bed.spots[size_t(i)];
      const int px = i % (Size / 2) * 2 + 1, py = i / (Size / 2) * 2 + 1;
      const Vec2 p{float(x) + float(px) / Size, float(y) + float(py) / Size};
      if (!even) spot.pattern = Patterned(look, p);
      if (ends) spot.pattern = 1 + (spot.pattern - 1) * Fading(x, y, p);
      if (steps) spot.pattern *= Step(p);
      if (!bed.choice.flat) spot.nook = g.Nook(p);
      if (bed.shade && g.w->run.town && !g.InHouseShade(p)) spot.light = 1 - g.sun.dark * g.ShadeAt(p);
      if (!bed.street) continue;
      spot.earth = Soil::At(patches, p, bed.road.empty() ? Rgba{0, 0, 0, 0} : Roads::Mud(bed.road, p));
      spot.lamps = Soil::LightAt(patches, p);
    }
  }

  // What use and weather have made of the floor's own colour.
  void Wear(Rgba& c, const Bed& bed, int px, int py, Rgba lying) const {
    const size_t at = size_t(py * Size + px);
    if (bed.worn.way[at] > g.trodden[at].a) {
      c = g.trodden[at];
      if (g.traces.Wheeled()) c = Lit(c, Traces::Rut(bed.worn.middle[at], bed.x * Size + px, bed.y * Size + py), 0);
    }
    if (!lying.a && bed.worn.drift[at] > g.drifted[at].a) c = g.drifted[at];
  }

  void LayStreet(Rgba& c, const Bed& bed, int px, int py) const {
    Lay(c, bed.At(px, py).earth);
    if (bed.littered) Lay(c, bed.laid[size_t(py * Size + px)]);
    if (bed.shade) {
      const Vec2 p{float(bed.x) + (float(px) + 0.5f) / Size, float(bed.y) + (float(py) + 0.5f) / Size};
      if (g.InHouseShade(p)) Lay(c, HouseCast);
    }
    Lay(c, bed.At(px, py).lamps);
  }

  // Before the tint of the room. Where a boss has made his own ground, he gives it.
  Rgba Covered(const Bed& bed, int px, int py, const Rgba* lying, const Rgba* arena) const {
    const size_t at = size_t(py * Size + px);
    Rgba c = (*bed.choice.tile)[at];
    if (lying) Lay(c, lying[px]);
    if (bed.traced) Wear(c, bed, px, py, lying ? lying[px] : Rgba{0, 0, 0, 0});
    if (arena) Lay(c, arena[px]);
    if (bed.rail && (*bed.rail)[at].a > 128) {
      c = (*bed.rail)[at];
      const bool city = !g.w->run.town && map.biome == Biome::City;
      if (city) c = {Byte(1.3f * c.r), Byte(1.3f * c.g), Byte(1.25f * c.b), 255};
    }
    if (bed.street) LayStreet(c, bed, px, py);
    return c;
  }

  void PaintFloor(int tx, int ty, uint32_t s, uint32_t hash) const {
    const int x = x0 + tx, y = y0 + ty;
    Bed bed{x, y};
    Prepare(bed, s);
    const Choice& choice = bed.choice;
    const Around around = WallsAround(x, y);
    const bool shop = g.Shop(map.Key(x, y)), town = g.w->run.town;
    const bool sunny = !town && !shop;                                                 // there Raise() lays the shade
    const Corners corners = shop && g.WallsAt(x, y) ? Corners{} : FloorCorners(x, y);  // a carpenter's are square
    const Tone tone = g.ToneAt(x, y);
    const float tint = town ? 0.42f : sunny ? 0 : 0.16f;
    for (int py = 0; py < Size; py++) {
      // A boss's ground takes the tint of the room; the rugs of a house keep their own colours.
      const Rgba *own = Spread(x, y, py), *arena = town ? nullptr : own, *spread = arena ? nullptr : own;
      const Rgba* lying = choice.flat ? nullptr : g.traces.Left(x, y, py);
      for (int px = 0; px < Size; px++) {
        const Bed::Spot& spot = bed.At(px, py);
        Rgba c = InNook(Covered(bed, px, py, lying, arena), tone, spot.pattern, spot.nook);
        if (spread) Lay(c, spread[px]);
        float l = sunny ? 1 : around.Light(px, py) * spot.light;
        int which = 0;
        const float d = corners.Any() ? CornerDistance(corners, px, py, which) : 0;
        if (d > OuterRound && which < 2) {
          c = (*choice.face)[size_t((py + 11) % Size * Size + px)];  // the wall above comes down into the floor
          l = 0.8f;
        } else if (d > OuterRound) {
          At(tx, ty, px, py) = (*choice.top)[size_t(py * Size + px)];
          continue;
        } else if (d > InnerRound) {
          l *= 0.6f;
        }
        At(tx, ty, px, py) = Lit(c, l, tint);
      }
    }
    const bool plain = !choice.flat && !around.above && !corners.Any() && !bed.rail && bed.road.empty();
    const bool own = Spread(x, y, 0);  // with its own litter
    if (plain && !own && g.Grows({float(x), float(y)}) && !g.decals.empty() && (s >> 9) % 9 == 0)
      PaintDecal(tx, ty, s, hash, tone);
  }

  static Rgba Lit(Rgba c, float l, float tint) {
    if (l == 1) return c;
    const float t = Clamp(1 - l, -0.3f, 0.6f) * tint;  // shade is bluish, light is warm
    return {Byte(l * float(c.r) * (1 - t / 2)), Byte(l * float(c.g)), Byte(l * float(c.b) * (1 + t)), 255};
  }

  void PaintDecal(int tx, int ty, uint32_t s, uint32_t hash, const Tone& tone) const {
    const Pixels& decal = g.decals[(s >> 13) % g.decals.size()];
    const int ox = int(s >> 16 & 15), oy = int(hash >> 20 & 15);
    for (int i = 0; i < 16 * 16; i++) {
      const Rgba d = decal[size_t(i)];
      if (d.a) Lay(At(tx, ty, ox + i % 16, oy + i / 16), Tinted(d, tone, 1, uint8_t(DecalShows * d.a)));
    }
  }

  static void Lay(Rgba& p, Rgba c) {
    const float k = float(c.a) / 255;
    const auto blend = [k](uint8_t from, uint8_t to) { return uint8_t(float(from) + (float(to) - float(from)) * k); };
    p = {blend(p.r, c.r), blend(p.g, c.g), blend(p.b, c.b), blend(p.a, 255)};
  }

  // The row of a room's own floor that crosses a tile.
  const Rgba* Spread(int x, int y, int py) const { return SpreadOf(g.RoomOf(x, y), x, y, py); }
  const Rgba* SpreadOf(int room, int x, int y, int py) const {
    if (room < 0 || g.spreads[size_t(room)].empty()) return nullptr;
    const IntRect r = map.rooms[size_t(room)].rect;
    if (!r.Contains({x, y})) return nullptr;
    return &g.spreads[size_t(room)][size_t((((y - r.y) * Size + py) * r.w + x - r.x) * Size)];
  }

  // A banner of the boss: on the walls behind his ground, at the same distance to both sides of its middle.
  bool Hangs(int x, int y) const {
    const int room = g.RoomOf(x, y - 1);
    if (room < 0 || map.rooms[size_t(room)].type != RoomType::Boss) return false;
    for (int i = -1; i <= 1; i++) {
      if (!Solid(x + i, y) || !Open(x + i, y - 1)) return false;
    }
    return int(std::abs(float(x) + 0.5f - map.rooms[size_t(room)].center.x)) % 5 == 3;
  }

  // The cut walls of a house are a frame round its room: drawn from the room outwards, its corners are mitred.
  bool Frame(int x, int y, Pixels& tile) const {
    const Room* house = g.HouseAt(x, y);
    if (!house || g.cutWalls[size_t(house->id)].empty()) return false;
    const Pixels& cut = g.cutWalls[size_t(house->id)];
    const IntRect r = house->rect;
    const int left = r.x * Size, right = (r.x + r.w) * Size, low = r.y * Size, high = (r.y + r.h + 2) * Size;
    if (x >= r.x && x < r.x + r.w && y >= r.y && y < r.y + r.h + 2) return false;
    const int rows = int(cut.size()) / Size;
    tile.resize(Size * Size);
    for (int i = 0; i < Size * Size; i++) {
      const int px = x * Size + i % Size, py = y * Size + i / Size;
      const int aside = std::max(left - 1 - px, px - right), above = std::max(low - 1 - py, py - high);
      tile[size_t(i)] = cut[size_t((aside > above ? py : px) % rows * Size + std::max(aside, above))];
    }
    return true;
  }

  // The top of a wall as years have left it: in some places less of its paint and plaster than in others.
  Pixels Aged(int x, int y, const Pixels& tile) const {
    Pixels top = tile;
    constexpr int cell = 4;
    for (int i = 0; i < Size * Size; i += cell) {
      const int px = i % Size, py = i / Size;
      const float u = float(x * Size + px) / Size, v = float(y * Size + py / cell * cell) / Size;
      const float age = 255 * Clamp01(AgeSpread * (SoftNoise(AgeScale * u + 31, AgeScale * v) - AgeFrom));
      for (int k = i; k < i + cell; k++) {
        if (age > float(g.aged[size_t(k)].a)) top[size_t(k)] = g.aged[size_t(k)];
      }
    }
    return top;
  }

  // Calm, so that the eye stays on the fight: pale, no brighter than the place allows, and changing slowly along the
  // wall.
  Rgba Quiet(Rgba c, int px, int py) const {
    const float slow = SoftNoise(0.011f * float(px), 0.011f * float(py) + 57) + 0.16f * (Grain(px, py, 23) - 0.5f);
    const float l = g.quiet * (0.78f + 0.08f * std::floor(4 * slow));
    return Tinted(c, {1, 1, 1, TopColour}, l, 255);
  }

  void PaintWall(int tx, int ty, Tile kind, uint32_t s) const {
    const int x = x0 + tx, y = y0 + ty;
    const Choice choice = Choose(x, y, kind, s);
    const Storey storey = g.StoreyAt(x, y);
    const bool upper = storey == Upper, face = Open(x, y - 1) || upper;
    const int height = upper || storey == Lower ? 2 * Size : Size, from = upper ? Size : 0, foot = upper ? y - 1 : y;
    const Tone* house = g.WallsAt(x, y);
    const Corners open = house ? Corners{} : OpenCorners(x, y), gone = GoneCorners(x, y);
    const Tone tone = open.Any() ? g.ToneAt(x, y) : Tone{};
    const bool ride = !g.w->run.town;  // there Raise() lights the edges
    const float tint = ride ? 0.16f : 0.42f;
    const Tone* walls = face ? nullptr : house;

    const bool jutLeft = Solid(x - 1, foot - 1), jutRight = Solid(x + 1, foot - 1);
    const bool endLeft = !Solid(x - 1, y), endRight = !Solid(x + 1, y), noLip = Open(x, y + 1);
    const bool openLeft = Open(x - 1, y), openRight = Open(x + 1, y);
    const bool lip = Solid(x, y - 1) && (Open(x, y - 2) || g.StoreyAt(x, y - 1) == Upper);
    float back = 1;
    if (!face) {
      const auto anyOpen = [&](int r, int low, int high) {
        for (int j = low; j <= high; j++) {
          for (int k = -r; k <= r; k++) {
            if (Open(x + k, y + j)) return true;
          }
        }
        return false;
      };
      const int low = storey == Ridge ? -3 : -2;
      const bool rock = Rock();  // the edge of the floor has to tell
      const float edge = rock ? 1.16f : 1, second = rock ? 0.6f : 0.86f, third = rock ? 0.42f : 0.72f;
      back = anyOpen(1, low, 1) ? edge : anyOpen(2, low, 2) ? second : third;
    }

    Pixels adorned;
    const bool frame = walls && Frame(x, y, adorned), front = Open(x, y + 1);
    if (ride && !face && choice.tile != &g.shopTop) adorned = Aged(x, y, *choice.tile);
    if (!g.banner.empty() && Hangs(x, y)) {
      adorned = *choice.tile;
      for (size_t i = 0; i < adorned.size(); i++) Lay(adorned[i], g.banner[i]);
    }
    const Pixels& tile = adorned.empty() ? *choice.tile : adorned;
    for (int py = 0; py < Size; py++) {
      for (int px = 0; px < Size; px++) {
        const Rgba own = tile[size_t(py * Size + px)];
        Rgba c = walls ? Tinted(own, *walls, 1, own.a) : own;
        float l = 1;
        int which = 0;
        const float edge = gone.Any() ? CornerDistance(gone, px, py, which) : 0;
        if (edge > OuterRound) continue;
        if (edge > InnerRound) l = 0.7f;
        const Rgba lit = tile[size_t(std::min(py + 1, Size - 1) * Size + std::max(px - 1, 0))];
        const float relief = Clamp(float(own.r + own.g + own.b - lit.r - lit.g - lit.b) / 765, -0.25f, 0.25f);
        const float base = face    ? FaceLight(px, from + py, height, jutLeft, jutRight, endLeft, endRight, noLip)
                           : frame ? TopLight(px, py, false, front && openLeft, front && openRight, false, back)
                           : ride  ? 1.08f * back
                                   : TopLight(px, py, noLip, openLeft, openRight, lip, back);
        l = l * base + 0.45f * relief;
        const float d = open.Any() ? CornerDistance(open, px, py, which) : 0;
        if (d > OuterRound) {
          const Rgba round = (*choice.floor)[size_t(py * Size + px)];  // it shows round the corner
          c = ride ? CutFloor(x, y, Ways[which], round, px, py) : Tinted(round, tone, 1, 255);
          l = which < 2 ? 0.9f : 0.6f;  // below a wall it is in its shade
        } else if (d > InnerRound) {
          l *= 0.7f;
        }
        At(tx, ty, px, py) = Lit(c, l, tint);
      }
    }
  }

  // Who finds it finds a hidden room. Its edge catches the light, or it would be black on the black walls of some
  // stops.
  void PaintCrack(int tx, int ty) const {
    const uint32_t x = uint32_t(x0 + tx), y = uint32_t(y0 + ty);
    std::vector<Int2> gap;
    int cur = int(TileSeed(x0 + tx, y0 + ty) & 7) + 12;
    for (int r = 2; r <= 29; r++) {
      const uint32_t h = Mixed(((31 * x + uint32_t(r)) * 73856093u) ^ (y * 328944271u));
      const uint32_t v = (h >> 3 & 0xFFFFFFF) ^ (h >> 18);
      const int m = std::max(5, std::min(cur + int(v % 3), 28));
      cur = m - 1;
      gap.insert(gap.end(), {{m - 1, r}, {m, r}});
      if (r % 6 != 3) continue;
      const uint32_t twig = Mixed(((x + uint32_t(r)) * 73856093u) ^ (y * 19349663u));
      const int side = (twig ^ (twig >> 15)) & 1 ? 1 : -1;
      for (int n = 1; n <= 4; n++) gap.push_back({Clamp(cur + side * n, 1, 30), r + (n >= 3)});
    }
    for (const Int2 p : gap) At(tx, ty, p.x + 1, p.y) = At(tx, ty, p.x, p.y - 1) = CrackEdge;
    for (const Int2 p : gap) At(tx, ty, p.x, p.y) = Crack;
  }

  // What is seen at each pixel of the chunk and around it.
  enum Seen : uint8_t { Land, Earth, Face, Top };
  static constexpr int MapSide = ChunkPixels + 2 * Size;

  static void MapTile(const Corners& cut, const Corners& gone, Seen own, Seen beyond, Seen* tile) {
    for (int py = 0; py < Size; py++) {
      std::fill_n(tile + py * MapSide, Size, own);
      for (int px = 0; px < Size && (cut.Any() || gone.Any()); px++) {
        int which = 0;
        Seen& here = tile[py * MapSide + px];
        // The foot of a face is rounded, but as wide as its tile.
        const bool out = CornerDistance(cut, px, py, which) > OuterRound;
        if (out && (cut.face[which] || (which < 2) != (own == Earth))) here = beyond;
        if (CornerDistance(gone, px, py, which) > OuterRound) here = Land;
      }
    }
  }

  std::vector<Seen> Map() const {
    std::vector<Seen> seen(size_t(MapSide * MapSide));
    for (int i = 0; i < (ChunkTiles + 2) * (ChunkTiles + 2); i++) {
      const int tx = i % (ChunkTiles + 2), ty = i / (ChunkTiles + 2), x = x0 + tx - 1, y = y0 + ty - 1;
      Seen* tile = &seen[size_t(ty * Size * MapSide + tx * Size)];
      if (Open(x, y)) {
        MapTile(FloorCorners(x, y), Corners{}, Earth, Top, tile);
      } else if (Void(x, y)) {
        MapTile(Corners{}, Corners{}, Rock() ? Top : Land, Top, tile);
      } else {
        MapTile(OpenCorners(x, y), Rock() ? Corners{} : GoneCorners(x, y), Top, Earth, tile);
      }
    }
    // A wall shows its face as far up from the floor as it is high.
    for (int px = 0; px < MapSide; px++) {
      const int x = x0 + px / Size - 1;
      int up = Solid(x, y0 - 1) && Open(x, y0 - 2) ? 0 : Size;
      for (int py = 0; py < MapSide; py++, up++) {
        Seen& here = seen[size_t(py * MapSide + px)];
        if (here <= Earth) up = here == Earth ? -1 : Size;
        if (here == Top && up < Size) here = Face;
      }
    }
    return seen;
  }

  // Whether a slanted wall stands above the floor of a tile.
  bool Leans(int x, int y) const {
    const Corners corners = FloorCorners(x, y);
    return corners.face[0] || corners.face[1];
  }

  void PaintSlant(int tx, int ty, const Seen* tile) const {
    const int x = x0 + tx, y = y0 + ty;
    if (Void(x, y) || !(Leans(x, y) || Leans(x, y - 1))) return;
    const Pixels top = Aged(x, y, g.tops[0]);
    for (int i = 0; i < Size * Size; i++) {
      const int px = i % Size, py = i / Size;
      const Seen* at = tile + py * MapSide + px;
      if (At(tx, ty, px, py).a == 0) continue;  // cut off towards the land
      if (*at == Top) At(tx, ty, px, py) = Lit(top[size_t(i)], Rock() ? 1.25f : 1.08f, 0.16f);
      if (*at != Face) continue;
      int up = 0;
      while (up < Size - 1 && at[-(up + 1) * MapSide] == Face) up++;
      const bool left = up > 4 && at[-2] == Earth, right = up > 4 && at[2] == Earth;  // it ends, as at a passage
      const float l = FaceLight(left ? 0 : right ? Size - 1 : Size / 2, up, Size, false, false, left, right, false);
      At(tx, ty, px, py) = Lit(g.faces[0][size_t(up * Size + px)], l, 0.16f);
    }
  }

  // The way from a pixel towards a point of the sun's disc, as far as a wall throws its shade.
  std::vector<int> Sunward(float aside) const {
    const Vec2 to{g.sun.dir.x - aside * g.sun.dir.y, g.sun.dir.y + aside * g.sun.dir.x};
    std::vector<int> steps;
    for (float far = 2; far < ShadeShare * g.sun.length * WallHeight * Size; far += 2)
      steps.push_back(RoundEven(-to.y * far) * MapSide + RoundEven(-to.x * far));
    return steps;
  }

  // A dark line at the foot of walls, and their shade. It fades out from there, grain by grain: with an edge of its own
  // it would lie on the floor like a pane of glass.
  void ShadeFloor(Rgba& c, const Seen* at, int px, int py, const std::array<std::vector<int>, 3>& sunward) const {
    if (at[-2] >= Face || at[2] >= Face || at[-2 * MapSide] >= Face || at[2 * MapSide] >= Face) c = Lit(c, 0.7f, 0.16f);
    const int x = x0 + px / Size, y = y0 + py / Size, key = map.Key(x, y);
    if ((!g.nearTall[size_t(key)] && Open(x, y)) || g.Shop(key)) return;
    float shade = 0;
    for (const std::vector<int>& way : sunward) {
      const auto wall = std::find_if(way.begin(), way.end(), [at](int step) { return at[step] >= Face; });
      shade += float(way.end() - wall) / float(way.size() * sunward.size());
    }
    if (shade <= 0) return;
    const float grain = Grain(x0 * Size + px, y0 * Size + py, 7);
    shade = std::floor(ShadeSteps * std::min(1.f, 1.5f * shade) + grain) / ShadeSteps;
    c = Lit(c, 1 - shade * WallShade * g.sun.dark, 0);
  }

  // Of the top of a wall, so many pixels in from the side that the sun meets. That edge is worn: here wide, there
  // narrow, and broken off in places, where one looks into the wall.
  static float EdgeLight(int in, int px, int py) {
    const float worn = SoftNoise(0.13f * float(px) + 7, 0.13f * float(py)) + 0.2f * (Grain(px / 2, py / 2, 29) - 0.5f);
    const int wide = worn > 0.74f ? 0 : worn > 0.5f ? 1 : worn > 0.3f ? 2 : 3;
    return in < wide ? 1.5f : in >= wide + 2 ? 1 : wide > 0 ? 1.12f : 0.72f;
  }

  // Gives walls their thickness: the edges of their tops to the left and above catch the light, the side to the right
  // lies in the shade, and where the land lies south of them a low face shows.
  void Raise(const std::vector<Seen>& seen) const {
    const auto mapped = [&](int px, int py) { return &seen[size_t((py + Size) * MapSide + px + Size)]; };
    for (int i = 0; i < ChunkTiles * ChunkTiles; i++) {
      const int tx = i % ChunkTiles, ty = i / ChunkTiles;
      PaintSlant(tx, ty, mapped(tx * Size, ty * Size));
    }
    const bool leafy = map.biome == Biome::Forest || map.biome == Biome::Bayou;
    const std::array<std::vector<int>, 3> sunward{Sunward(-0.4f), Sunward(0), Sunward(0.4f)};
    for (int py = 0; py < ChunkPixels; py++) {
      for (int px = 0; px < ChunkPixels; px++) {
        const Seen* at = mapped(px, py);
        Rgba& c = out[size_t(py * ChunkPixels + px)];
        if (*at == Earth) ShadeFloor(c, at, px, py, sunward);
        if (*at != Top || c.a == 0) continue;  // solid land is no wall
        // How far the wall goes on in a direction, at most `most`.
        const auto reach = [at](int step, int most) {
          int n = 0;
          while (n < most && at[(n + 1) * step] >= Face) n++;
          return n;
        };
        const int below = reach(-MapSide, OuterFace + 2);
        if (below < OuterFace) {
          const Rgba stone = g.faces[0][size_t((4 + below) * Size + px % Size)];
          c = Lit(stone, 0.4f + 0.03f * float(below), 0.16f);
          continue;
        }
        const int right = reach(1, 7), left = reach(-1, 5), above = reach(MapSide, 5);
        const int gx = x0 * Size + px, gy = y0 * Size + py;
        float l = below < OuterFace + 2 || at[-2 * MapSide] == Face ? 1.25f : 1;
        if (std::min(left, above) < 5) l = EdgeLight(std::min(left, above), gx, gy);
        c = Quiet(c, gx, gy);
        if (leafy) {  // no hedge is cut along a ruler
          if (float(right) < 1 + 5 * Grain(gx / 3, gy / 3, 3)) l = 0.62f;
        } else if (right < 7) {
          l = right < 2 ? 0.42f : right < 6 ? 0.58f : 1.16f;
        }
        if (l != 1) c = Lit(c, l, 0.16f);
      }
    }
  }

  // It runs up to here and no further.
  bool Stub(int x, int y) const {
    const auto thin = [&](int row) { return Solid(x, row) && Open(x - 1, row) && Open(x + 1, row); };
    return Open(x, y + 1) && thin(y) && thin(y - 1) && !Open(x, y - 2);
  }
  void EndStub(int tx, int ty) const {
    const int x = x0 + tx, y = y0 + ty;
    if (!Stub(x, y)) return;
    for (int i = 0; i < Size * Size; i++) {
      const int px = i % Size, py = i / Size;
      if (g.wallEnd[size_t(i)].a) At(tx, ty, px, py) = Quiet(g.wallEnd[size_t(i)], x * Size + px, y * Size + py);
    }
  }

  // A thing on top of a wall, with its shade. It may hang over the edge, also into the next tile, but not over the
  // land: there it would have to be drawn with what lies behind.
  void Crown(int tx, int ty) const {
    const int x = x0 + tx, y = y0 + ty;
    if (!Solid(x, y) || Open(x, y - 1) || g.Shown(x, y) == Tile::Cracked || g.WallsAt(x, y) || Stub(x, y)) return;
    const uint32_t s = Mixed(TileSeed(x, y) + 5);
    if (s % CrownEvery != 0) return;
    const size_t kinds = g.crowns.size();
    const Pixels& crown = g.crowns[std::min((s >> 8 & 0xFF) % kinds, (s >> 16) % kinds)];  // the last are rare
    const int turn = s >> 24 & 1 ? Size - 1 : 0;
    const auto each = [&](int right, int up, const auto& change) {
      for (int i = 0; i < Size * Size; i++) {
        const int px = tx * Size + i % Size + right, py = ty * Size + i / Size + up;
        if (!crown[size_t(i ^ turn)].a || px < 0 || py < 0 || px >= ChunkPixels || py >= ChunkPixels) continue;
        Rgba& c = out[size_t(py * ChunkPixels + px)];
        if (c.a == 255) c = change(c, crown[size_t(i ^ turn)]);
      }
    };
    const int right = int(s >> 25 & 7) - 4, up = int(s >> 28 & 7) - 4;
    each(right + 2, up - 2, [](Rgba below, Rgba) { return Lit(below, 0.6f, 0.16f); });
    each(right, up, [](Rgba, Rgba own) { return Lit(own, 0.85f, 0.16f); });
  }

  Cover CoverOf(int tx, int ty) const {
    bool some = false, all = true;
    for (int i = 0; i < Size * Size; i++) {
      const bool painted = At(tx, ty, i % Size, i / Size).a == 255;
      some |= painted, all &= painted;
    }
    return all ? Wholly : some ? Partly : Nothing;
  }

  // The walls of a tile that is partly floor, row by row; none elsewhere. So what lies on the floor ends at their foot.
  std::vector<Engine::Rect> Standing(const std::vector<Seen>& seen, int tx, int ty) const {
    std::vector<Engine::Rect> rows;
    bool open = false;
    for (int py = 0; py < Size; py++) {
      const Seen* row = &seen[size_t((ty * Size + py + Size) * MapSide + tx * Size + Size)];
      for (int px = 0, from = 0; px < Size; px++) {
        open |= row[px] < Face;
        if (row[px] < Face) from = px + 1;
        if (row[px] < Face || (px + 1 < Size && row[px + 1] >= Face)) continue;
        const Engine::Rect run{float(x0 + tx) + float(from) / Size, float(y0 + ty) + float(py) / Size,
                               float(px + 1 - from) / Size, 1.f / Size};
        const bool goesOn =
            !rows.empty() && rows.back().x == run.x && rows.back().w == run.w && rows.back().Top() == run.y;
        if (goesOn) {
          rows.back().h += run.h;
        } else {
          rows.push_back(run);
        }
      }
    }
    return open ? rows : std::vector<Engine::Rect>{};
  }

  static uint32_t TileSeed(int x, int y) {
    const uint32_t h = Mixed((uint32_t(x) * 73856093u) ^ (uint32_t(y) * 19349663u));
    return (h & 0x7FFFFFFF) ^ (h >> 15);
  }

  void PaintTile(int tx, int ty) const {
    const int x = x0 + tx, y = y0 + ty;
    const Tile kind = g.Shown(x, y);
    if (kind == Tile::Void) return;
    const uint32_t h = Mixed((uint32_t(x) * 73856093u) ^ (uint32_t(y) * 19349663u)), s = TileSeed(x, y);
    if (kind == Tile::Floor) {
      PaintFloor(tx, ty, s, h);
    } else {
      PaintWall(tx, ty, kind, s);
    }
  }
};

Ground::Painted Ground::Paint(int cx, int cy, Pixels& canvas) const {
  const int x0 = cx * ChunkTiles, y0 = cy * ChunkTiles;
  bool any = false;
  for (int i = 0; i < ChunkTiles * ChunkTiles; i++) {
    any |= Shown(x0 + i % ChunkTiles, y0 + i / ChunkTiles) != Tile::Void;
  }
  Painted out;
  if (!any) return out;
  canvas.assign(size_t(ChunkPixels * ChunkPixels), {});
  const Painter painter{*this, *w->map, canvas, x0, y0};
  for (int i = 0; i < ChunkTiles * ChunkTiles; i++) painter.PaintTile(i % ChunkTiles, i / ChunkTiles);
  const auto seen = w->run.town ? std::vector<Painter::Seen>{} : painter.Map();
  if (!seen.empty()) painter.Raise(seen);
  for (int i = 0; i < (ChunkTiles + 2) * (ChunkTiles + 2) && !crowns.empty(); i++)
    painter.Crown(i % (ChunkTiles + 2) - 1, i / (ChunkTiles + 2) - 1);
  for (int i = 0; i < ChunkTiles * ChunkTiles; i++) {
    const int tx = i % ChunkTiles, ty = i / ChunkTiles;
    if (!wallEnd.empty()) painter.EndStub(tx, ty);
    if (Shown(x0 + tx, y0 + ty) == Tile::Cracked) painter.PaintCrack(tx, ty);
    out.tiles[i] = painter.CoverOf(tx, ty);
    if (out.tiles[i] != Wholly || seen.empty()) continue;
    const std::vector<Engine::Rect> standing = painter.Standing(seen, tx, ty);
    out.shared[i] = !standing.empty();
    out.standing.insert(out.standing.end(), standing.begin(), standing.end());
  }
  out.pixels = Engine::Compress(canvas);
  return out;
}

}  // namespace Dravo::View
