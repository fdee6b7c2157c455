#include "view/land/Traces.h"

#include <algorithm>
#include <queue>

#include "sim/content/BiomeDef.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Hazard.h"
#include "sim/world/Prop.h"
#include "sim/world/RunState.h"
#include "sim/world/Terrain.h"
#include "sim/world/WorldState.h"
#include "view/base/Art.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

constexpr float Reach = 1.7f;     // tiles from the middle of a way to where nothing of it is left
constexpr float Sway = 3.4f;      // tiles, from side to side of a way
constexpr float Torn = 0.4f;      // how much what gathers differs from one cell to the next: else it has straight edges
constexpr int Least = 100;        // that shows
constexpr float MostOpen = 0.5f;  // of what lies in the open: as a whole carpet it would show its tiles
constexpr float Wheel = 0.56f, Wide = 0.07f;  // tiles from the middle of a way to a wheel's rut, and half of its width
constexpr int AreaOfOne = 110;                // tiles of a room for each thing that was left there
constexpr int Screen = 32;                    // tiles: nearer than that, no two things are the same

enum Shut : uint8_t { Clear, Rails, Closed };  // one walks over rails, but nothing else lies there

bool HasTraces(const Room& room) {
  return room.type != RoomType::Boss && room.interior.empty();
}

// Below 0 where a boss has painted his ground.
float OffPainting(const Room& room, int x, int y) {
  const IntRect r = room.rect;
  const int wall = std::min({x - r.x, r.x + r.w - 1 - x, y - r.y, r.y + r.h - 1 - y});
  return -0.35f * float(std::max(0, wall - 2));
}

// The cheapest way over the open tiles of a room: off the walls, in bends, and where others have gone before.
class Walker {
 public:
  Walker(const FloorMap& floor, const std::vector<uint8_t>& shut)
      : map(floor), cost(map.tiles.size()), best(map.tiles.size()), from(map.tiles.size()) {
    for (int y = 0; y < map.h; y++) {
      for (int x = 0; x < map.w; x++) {
        if (shut[size_t(map.Key(x, y))] == Closed) continue;
        float& here = cost[size_t(map.Key(x, y))];
        here = 0.6f + 1.6f * SoftNoise(0.45f * float(x), 0.45f * float(y));
        for (int i = 0; i < 9; i++) here += map.Get(x - 1 + i % 3, y - 1 + i / 3) == Tile::Floor ? 0 : 0.7f;
      }
    }
  }

  // Empty where no way leads.
  std::vector<Vec2> Walk(int room, Vec2 start, Vec2 end) {
    const int first = map.Key(start), last = map.Key(end);
    std::fill(best.begin(), best.end(), 1e9f);
    std::priority_queue<std::pair<float, int>, std::vector<std::pair<float, int>>, std::greater<>> next;
    best[size_t(first)] = 0, from[size_t(first)] = first;
    next.push({0, first});
    while (!next.empty() && next.top().second != last) {
      const auto [spent, key] = next.top();
      next.pop();
      if (spent > best[size_t(key)]) continue;
      const int x = key % map.w, y = key / map.w;
      for (int i = 0; i < 9; i++) {
        const int dx = i % 3 - 1, dy = i / 3 - 1;
        if (i == 4 || !Open(room, x + dx, y + dy) || !Open(room, x + dx, y) || !Open(room, x, y + dy)) continue;
        const int to = map.Key(x + dx, y + dy);
        const float then = spent + cost[size_t(to)] * (dx && dy ? 1.414f : 1);
        if (then >= best[size_t(to)]) continue;
        best[size_t(to)] = then, from[size_t(to)] = key;
        next.push({then, to});
      }
    }
    std::vector<Vec2> way;
    if (next.empty()) return way;
    for (int key = last;; key = from[size_t(key)]) {
      way.push_back(MiddleOf({key % map.w, key / map.w}));
      cost[size_t(key)] = std::min(cost[size_t(key)], 0.5f);
      if (key == first) break;
    }
    for (int pass = 0; pass < 4; pass++) {
      for (size_t i = 1; i + 1 < way.size(); i++) way[i] = way[i] * 0.5f + (way[i - 1] + way[i + 1]) * 0.25f;
    }
    // Nobody walks along a ruler, except through a door.
    for (size_t i = 0; i < way.size(); i++) {
      const float free = std::min(1.f, float(std::min(i, way.size() - 1 - i)) / 5);
      const Vec2 p = way[i];
      way[i] += Vec2{SoftNoise(0.24f * p.x, 0.24f * p.y) - 0.5f, SoftNoise(0.24f * p.x + 50, 0.24f * p.y) - 0.5f} *
                (Sway * free);
    }
    return way;
  }

 private:
  bool Open(int room, int x, int y) const {
    if (!map.Inside(x, y) || cost[size_t(map.Key(x, y))] == 0) return false;
    const int here = map.roomOf[size_t(map.Key(x, y))];
    return here == room || here < 0;
  }

  const FloorMap& map;
  std::vector<float> cost, best;  // no cost: shut
  std::vector<int> from;
};

}  // namespace

void Traces::Find(const WorldState& w) {
  across = w.map->w * Fine, up = w.map->h * Fine;
  ways.assign(size_t(across * up), 0);
  drifts = middles = ways;
  things.clear();
  wheeled = false;
  if (w.run.town) return;
  const Biome biome = w.CurBiome().biome;
  wheeled = biome != Biome::Town && biome != Biome::City;  // boards and setts keep no ruts
  FindShut(w);
  Tread(*w.map);
  Gather(*w.map);
  Leave(w);
}

// By what stays: a crate that is shot to pieces must change nothing when the ride goes on another day.
void Traces::FindShut(const WorldState& w) {
  const FloorMap& map = *w.map;
  shut.assign(map.tiles.size(), 0);
  for (int y = 0; y < map.h; y++) {
    for (int x = 0; x < map.w; x++) {
      shut[size_t(map.Key(x, y))] = map.Get(x, y) != Tile::Floor || w.IsPit(x, y) ? Closed : Clear;
    }
  }
  const auto around = [&](Vec2 p, Vec2 half) {
    for (int y = FloorInt(p.y - half.y); y <= FloorInt(p.y + half.y); y++) {
      for (int x = FloorInt(p.x - half.x); x <= FloorInt(p.x + half.x); x++) {
        if (map.Inside(x, y)) shut[size_t(map.Key(x, y))] = Closed;
      }
    }
  };
  for (const auto& [key, rail] : w.terrain->railTiles) shut[size_t(key)] = Rails;
  for (const Hazard* hazard : w.hazards) {
    if (hazard->life < 0 && !hazard->byPlayer) around(hazard->pos, {0.4f, 0.4f});
  }
  for (const Prop* prop : w.props) {
    if (prop->blocksMove && !prop->destructible && !prop->pushable) around(prop->pos, prop->half);
  }
}

void Traces::Tread(const FloorMap& map) {
  Walker walker(map, shut);
  for (const Room& room : map.rooms) {
    if (room.secret) continue;
    std::vector<Vec2> doors;
    Vec2 end = room.center;
    for (const Link& link : map.links) {
      if (link.sealedShut || link.vault || link.tiles.size() < 3 || (link.a != room.id && link.b != room.id)) continue;
      const Vec2 door = doors.emplace_back(MiddleOf(link.tiles[1]));
      if (room.type != RoomType::Boss) continue;
      // Nobody walked on from here.
      const Vec2 step = Normalized(link.EntryTo(room.id) - door);
      end = door;
      for (int i = 0; i < 20 && map.RoomAt(end) != room.id; i++) end += step;
      end += step * 2;
    }
    if (doors.size() == 1) Wear(walker.Walk(room.id, end, doors[0]), true);
    for (size_t i = 1; i < doors.size(); i++) Wear(walker.Walk(room.id, doors[0], doors[i]), false);
  }
}

// A way that ends in a room grows narrow there.
void Traces::Wear(const std::vector<Vec2>& way, bool ends) {
  for (size_t i = 0; i + 1 < way.size(); i++) {
    const Vec2 from = way[i], along = way[i + 1] - from;
    const float full = ends ? 0.5f + 0.5f * Clamp01((float(way.size() - i)) / 6) : 1;
    const float reach = Reach * full;
    const Vec2 low{std::min(from.x, way[i + 1].x) - reach, std::min(from.y, way[i + 1].y) - reach};
    const Vec2 high{std::max(from.x, way[i + 1].x) + reach, std::max(from.y, way[i + 1].y) + reach};
    for (int y = std::max(0, CeilInt(Fine * low.y)); y <= std::min(up - 1, FloorInt(Fine * high.y)); y++) {
      for (int x = std::max(0, CeilInt(Fine * low.x)); x <= std::min(across - 1, FloorInt(Fine * high.x)); x++) {
        const Vec2 p{(float(x) + 0.5f) / Fine, (float(y) + 0.5f) / Fine};
        const float t = Clamp01(Dot(p - from, along) / std::max(LengthSq(along), 0.0001f));
        const float d = Dist(from + along * t, p);
        const size_t cell = size_t(y * across + x);
        const float frayed = 0.8f * (SoftNoise(0.45f * float(x) + 7, 0.45f * float(y)) - 0.4f);
        ways[cell] = std::max(ways[cell], uint8_t(255 * Clamp01(1 - d / reach - frayed)));
        middles[cell] = std::max(middles[cell], uint8_t(255 * Clamp01(1 - d / Reach)));
      }
    }
  }
}

float Traces::Rut(uint8_t middle, int x, int y) {
  const float off = Reach * (1 - float(middle) / 255) - Wheel;
  if (std::abs(off) > 2.2f * Wide) return 1;
  const float soft = SoftNoise(0.03f * float(x), 0.03f * float(y)) + 0.5f * (Grain(x / 2, y / 2, 19) - 0.5f);
  const float wide = Wide * std::min(1.f, 3 * (soft - 0.2f));  // on hard ground it narrows and breaks up
  return std::abs(off) < wide ? 0.85f : off > 0 && off < 2.2f * wide ? 1.07f : 1;  // beside it, what it pressed out
}

// Most lies in corners, and along some walls more than along others. Here and there some lies in the open, where nobody
// walks.
void Traces::Gather(const FloorMap& map) {
  for (int y = 1; y + 1 < map.h; y++) {
    for (int x = 1; x + 1 < map.w; x++) {
      const int room = map.roomOf[size_t(map.Key(x, y))];
      if (map.Get(x, y) != Tile::Floor || (room >= 0 && !map.rooms[size_t(room)].interior.empty())) continue;
      const float aside =
          room >= 0 && map.rooms[size_t(room)].type == RoomType::Boss ? OffPainting(map.rooms[size_t(room)], x, y) : 0;
      const auto solid = [&](int dx, int dy) { return map.Get(x + dx, y + dy) != Tile::Floor; };
      for (int i = 0; i < Fine * Fine; i++) {
        const int cx = x * Fine + i % Fine, cy = y * Fine + i / Fine;
        const int dx = i % Fine ? 1 : -1, dy = i / Fine ? 1 : -1;
        float much = 0.42f * float(solid(dx, 0)) + 0.42f * float(solid(0, dy)) + 0.12f * float(solid(-dx, 0)) +
                     0.12f * float(solid(0, -dy)) + 0.16f * float(solid(dx, dy));
        if (much > 0) much += 0.7f * (SoftNoise(0.21f * float(cx) + 60, 0.21f * float(cy)) - 0.5f);
        const size_t cell = size_t(cy * across + cx);
        const float open = aside + 2.6f * (SoftNoise(0.16f * float(cx) + 20, 0.2f * float(cy) + 90) - 0.58f) +
                           0.5f * (SoftNoise(0.6f * float(cx), 0.6f * float(cy)) - 0.5f) - float(ways[cell]) / 255;
        const float torn = Torn * (Grain(cx, cy, 17) - 0.5f);
        drifts[cell] = uint8_t(255 * Clamp01(std::max(much, std::min(open, MostOpen)) + torn));
      }
    }
  }
}

bool Traces::Free(const Room& room, IntRect r) const {
  const FloorMap& map = *room.map;
  for (int i = 0; i < (r.w + 2) * (r.h + 2); i++) {  // walls are slanted: beside one it would run into it
    if (map.Get(r.x - 1 + i % (r.w + 2), r.y - 1 + i / (r.w + 2)) != Tile::Floor) return false;
  }
  for (int i = 0; i < r.w * r.h; i++) {
    const int x = r.x + i % r.w, y = r.y + i / r.w, cell = Fine * y * across + Fine * x;
    if (map.RoomAt({float(x), float(y)}) != room.id || shut[size_t(map.Key(x, y))] != Clear) return false;
    if (std::max(ways[size_t(cell)], ways[size_t(cell + across + 1)]) > Least) return false;
  }
  return std::none_of(things.begin(), things.end(), [&](const Thing& t) {
    return r.x <= t.at.x + t.at.w && t.at.x <= r.x + r.w && r.y <= t.at.y + t.at.h && t.at.y <= r.y + r.h;
  });
}

void Traces::Leave(const WorldState& w) {
  pictures.clear();
  const std::string start = "left_" + w.CurBiome().Look() + "_";
  while (const Sprite* sprite = Art::TryGet(start + std::to_string(pictures.size()))) {
    pictures.push_back({Engine::ReadPixels(*sprite), int(sprite->w) / Pixels, int(sprite->h) / Pixels});
  }
  if (pictures.empty()) return;
  const int run = int(w.run.seed & 0xFFFF) + 97 * w.run.floor;
  int next = TileHash(7, run);  // the next room has others
  for (const Room& room : w.map->rooms) {
    if (!HasTraces(room) || room.type == RoomType::Shop) continue;
    const int most = 1 + room.area / AreaOfOne, first = next;
    constexpr int tries = 60;
    int count = 0;
    for (int i = 0; i < tries * int(pictures.size()) && count < most; i++) {
      const Picture& picture = pictures[size_t(first + i / tries) % pictures.size()];
      const int place = TileHash(room.id * 41 + i, run);
      const int dx = room.rect.w - picture.w, dy = room.rect.h - picture.h;
      if (dx < 0 || dy < 0) continue;
      const IntRect at{room.rect.x + (place >> 3) % (dx + 1), room.rect.y + (place >> 12) % (dy + 1), picture.w,
                       picture.h};
      const bool seen = std::any_of(things.begin(), things.end(), [&](const Thing& t) {
        return t.picture == &picture && std::max(std::abs(t.at.x - at.x), std::abs(t.at.y - at.y)) < Screen;
      });
      if (seen || !Free(room, at)) continue;
      things.push_back({&picture, at});
      next = first + i / tries + 1;
      count++;
      i += tries - 1 - i % tries;  // none twice
    }
  }
}

const Engine::Rgba* Traces::Left(int x, int y, int row) const {
  for (const auto& [picture, at] : things) {
    if (at.Contains({x, y})) return &picture->pixels[size_t((((y - at.y) * Pixels + row) * at.w + x - at.x) * Pixels)];
  }
  return nullptr;
}

bool Traces::Read(int x, int y, Amounts& tile) const {
  if (x < 1 || y < 1 || Fine * (x + 2) > across || Fine * (y + 2) > up) return false;
  constexpr int side = Fine + 2, span = Pixels / Fine;  // with the cells next to it; pixels of a cell
  const auto read = [&](const Field& field, std::array<uint8_t, Pixels * Pixels>& out) {
    std::array<int, side * side> own;
    int most = 0;
    for (int i = 0; i < side * side; i++) {
      own[size_t(i)] = field[size_t((Fine * y - 1 + i / side) * across + Fine * x - 1 + i % side)];
      most = std::max(most, own[size_t(i)]);
    }
    if (most <= Least) {
      out.fill(0);
      return false;
    }
    // Between the middles of four cells.
    for (int i = 0; i < Pixels * Pixels; i++) {
      const int u = i % Pixels + span / 2, v = i / Pixels + span / 2, s = u % span, t = v % span;
      const int* cell = &own[size_t(v / span * side + u / span)];
      const int low = cell[0] * (span - s) + cell[1] * s, high = cell[side] * (span - s) + cell[side + 1] * s;
      out[size_t(i)] = uint8_t((low * (span - t) + high * t) / (span * span));
    }
    return true;
  };
  const bool trodden = read(ways, tile.way);
  if (trodden && wheeled) read(middles, tile.middle);
  return read(drifts, tile.drift) || trodden;
}

}  // namespace Dravo::View
