#include "view/land/Traces.h"

#include <algorithm>
#include <queue>

#include "sim/content/BiomeDef.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/state/WorldState.h"
#include "view/base/Art.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

constexpr float WayReach = 1.7f;    // tiles from the middle of a way to where nothing of it is left
constexpr float Sway = 3.4f;        // tiles, from side to side of a way
constexpr float Torn = 0.4f;        // how much drifts differ from one cell to the next: else they have straight edges
constexpr int LeastVisible = 100;   // of 255: fainter traces do not show
constexpr float MostInOpen = 0.5f;  // of drifts away from walls: a closed carpet would show its tiles
constexpr float RutAt = 0.56f;      // tiles from the middle of a way
constexpr float RutHalfWidth = 0.07f;  // tiles
constexpr int AreaForLitter = 110;     // tiles of a room for each thing that was left there
constexpr int ScreenTiles = 32;        // nearer than that, no thing lies twice

bool HasLitter(const Room& room) {
  return room.type != RoomType::Boss && room.interior.empty();
}

// A boss's ground has its own picture, so less has drifted over it: the further from the walls, the less.
float LessInArena(const Room& room, int x, int y) {
  const IntRect r = room.rect;
  const int toWall = std::min({x - r.x, r.x + r.w - 1 - x, y - r.y, r.y + r.h - 1 - y});
  return -0.35f * float(std::max(0, toWall - 2));
}

// The cheapest way over the open tiles of a room: off the walls, in bends, and where others have gone before.
class WayFinder {
 public:
  template <class IsBlocked>
  WayFinder(const FloorMap& floor, const IsBlocked& blocked)
      : map(floor), cost(map.tiles.size()), best(map.tiles.size()), from(map.tiles.size()) {
    for (int y = 0; y < map.h; y++) {
      for (int x = 0; x < map.w; x++) {
        if (blocked(map.Key(x, y))) continue;
        float& here = cost[size_t(map.Key(x, y))];
        here = 0.6f + 1.6f * SoftNoise(0.45f * float(x), 0.45f * float(y));
        for (int i = 0; i < 9; i++) here += map.Get(x - 1 + i % 3, y - 1 + i / 3) == Tile::Floor ? 0 : 0.7f;
      }
    }
  }

  // Empty where no way leads.
  std::vector<Vec2> Find(int room, Vec2 start, Vec2 end) {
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
        if (i == 4 || !Passable(room, x + dx, y + dy) || !Passable(room, x + dx, y) || !Passable(room, x, y + dy))
          continue;
        const int to = map.Key(x + dx, y + dy);
        const float then = spent + cost[size_t(to)] * (dx && dy ? 1.414f : 1);
        if (then >= best[size_t(to)]) continue;
        best[size_t(to)] = then, from[size_t(to)] = key;
        next.push({then, to});
      }
    }
    if (next.empty()) return {};
    std::vector<Vec2> way;
    for (int key = last;; key = from[size_t(key)]) {
      way.push_back(MiddleOf({key % map.w, key / map.w}));
      cost[size_t(key)] = std::min(cost[size_t(key)], 0.5f);  // so that the next way joins this one
      if (key == first) break;
    }
    Smooth(way);
    return way;
  }

 private:
  static void Smooth(std::vector<Vec2>& way) {
    for (int pass = 0; pass < 4; pass++) {
      for (size_t i = 1; i + 1 < way.size(); i++) way[i] = way[i] * 0.5f + (way[i - 1] + way[i + 1]) * 0.25f;
    }
    // Nobody walks in a straight line, except through a door.
    for (size_t i = 0; i < way.size(); i++) {
      const float free = std::min(1.f, float(std::min(i, way.size() - 1 - i)) / 5);
      const Vec2 p = way[i];
      way[i] += Vec2{SoftNoise(0.24f * p.x, 0.24f * p.y) - 0.5f, SoftNoise(0.24f * p.x + 50, 0.24f * p.y) - 0.5f} *
                (Sway * free);
    }
  }
  bool Passable(int room, int x, int y) const {
    if (!map.Inside(x, y) || cost[size_t(map.Key(x, y))] == 0) return false;
    const int here = map.roomOf[size_t(map.Key(x, y))];
    return here == room || here < 0;
  }

  const FloorMap& map;
  std::vector<float> cost, best;  // cost 0: blocked
  std::vector<int> from;
};

}  // namespace

void Traces::Build(const WorldState& w) {
  across = w.map->w * TileCells, up = w.map->h * TileCells;
  ways.assign(size_t(across * up), 0);
  drifts = middles = ways;
  litter.clear();
  isEarth = false;
  if (w.run.town) return;
  const Biome biome = w.CurBiome().biome;
  isEarth = biome != Biome::Town && biome != Biome::City;  // boards and setts keep no ruts
  FindObstacles(w);
  TreadWays(*w.map);
  BlowDrifts(*w.map);
  LeaveLitter(w);
}

// Only what cannot be moved or destroyed counts: a crate that is shot to pieces must change nothing when a saved
// run goes on.
void Traces::FindObstacles(const WorldState& w) {
  const FloorMap& map = *w.map;
  obstacles.assign(map.tiles.size(), Clear);
  for (int y = 0; y < map.h; y++) {
    for (int x = 0; x < map.w; x++) {
      obstacles[size_t(map.Key(x, y))] = map.Get(x, y) != Tile::Floor || w.IsPit(x, y) ? Blocked : Clear;
    }
  }
  const auto around = [&](Vec2 p, Vec2 half) {
    for (int y = FloorInt(p.y - half.y); y <= FloorInt(p.y + half.y); y++) {
      for (int x = FloorInt(p.x - half.x); x <= FloorInt(p.x + half.x); x++) {
        if (map.Inside(x, y)) obstacles[size_t(map.Key(x, y))] = Blocked;
      }
    }
  };
  for (const auto& [key, rail] : w.terrain->railTiles) obstacles[size_t(key)] = Rails;
  for (const Hazard* hazard : w.hazards) {
    if (hazard->life < 0 && !hazard->byPlayer) around(hazard->pos, {0.4f, 0.4f});
  }
  for (const Prop* prop : w.props) {
    if (prop->blocksMove && !prop->destructible && !prop->pushable) around(prop->pos, prop->half);
  }
}

void Traces::TreadWays(const FloorMap& map) {
  WayFinder finder(map, [this](int key) { return obstacles[size_t(key)] == Blocked; });
  for (const Room& room : map.rooms) {
    if (room.secret) continue;
    std::vector<Vec2> doors;
    Vec2 end = room.center;
    for (const Link& link : map.links) {
      if (!link.OpensTo(room.id) || link.vault || link.tiles.size() < 3) continue;
      const Vec2 door = doors.emplace_back(link.Door());
      if (room.type != RoomType::Boss) continue;
      // The way ends just behind the door of a boss's room: nobody walked on from there.
      const Vec2 step = Normalized(link.EntryTo(room.id) - door);
      end = door;
      for (int i = 0; i < 20 && map.RoomAt(end) != room.id; i++) end += step;
      end += step * 2;
    }
    constexpr bool endsInRoom = true;
    if (doors.size() == 1) TreadWay(finder.Find(room.id, end, doors[0]), endsInRoom);
    for (size_t i = 1; i < doors.size(); i++) TreadWay(finder.Find(room.id, doors[0], doors[i]), !endsInRoom);
  }
}

// A way that ends in a room narrows there.
void Traces::TreadWay(const std::vector<Vec2>& way, bool endsInRoom) {
  for (size_t i = 0; i + 1 < way.size(); i++) {
    const Vec2 from = way[i], along = way[i + 1] - from;
    const float full = endsInRoom ? 0.5f + 0.5f * Clamp01((float(way.size() - i)) / 6) : 1;
    const float reach = WayReach * full;
    const Vec2 low{std::min(from.x, way[i + 1].x) - reach, std::min(from.y, way[i + 1].y) - reach};
    const Vec2 high{std::max(from.x, way[i + 1].x) + reach, std::max(from.y, way[i + 1].y) + reach};
    for (int y = std::max(0, CeilInt(TileCells * low.y)); y <= std::min(up - 1, FloorInt(TileCells * high.y)); y++) {
      for (int x = std::max(0, CeilInt(TileCells * low.x)); x <= std::min(across - 1, FloorInt(TileCells * high.x));
           x++) {
        const Vec2 p{(float(x) + 0.5f) / TileCells, (float(y) + 0.5f) / TileCells};
        const float t = Clamp01(Dot(p - from, along) / std::max(LengthSq(along), 0.0001f));
        const float d = Dist(from + along * t, p);
        const size_t cell = size_t(y * across + x);
        const float frayed = 0.8f * (SoftNoise(0.45f * float(x) + 7, 0.45f * float(y)) - 0.4f);
        ways[cell] = std::max(ways[cell], uint8_t(255 * Clamp01(1 - d / reach - frayed)));
        middles[cell] = std::max(middles[cell], uint8_t(255 * Clamp01(1 - d / WayReach)));
      }
    }
  }
}

float Traces::RutLight(uint8_t middle, int x, int y) {
  const float off = WayReach * (1 - float(middle) / 255) - RutAt;
  if (std::abs(off) > 2.2f * RutHalfWidth) return 1;
  const float soft = SoftNoise(0.03f * float(x), 0.03f * float(y)) + 0.5f * (Grain(x / 2, y / 2, 19) - 0.5f);
  const float wide = RutHalfWidth * std::min(1.f, 3 * (soft - 0.2f));  // on hard ground it narrows and breaks up
  // Beside the rut lies the earth that it has pressed out.
  return std::abs(off) < wide ? 0.85f : off > 0 && off < 2.2f * wide ? 1.07f : 1;
}

// The deepest drifts lie in corners, and along some walls more than along others. Here and there some lies in the open,
// where nobody walks.
void Traces::BlowDrifts(const FloorMap& map) {
  for (int y = 1; y + 1 < map.h; y++) {
    for (int x = 1; x + 1 < map.w; x++) {
      const int room = map.roomOf[size_t(map.Key(x, y))];
      if (map.Get(x, y) != Tile::Floor || (room >= 0 && !map.rooms[size_t(room)].interior.empty())) continue;
      const float aside =
          room >= 0 && map.rooms[size_t(room)].type == RoomType::Boss ? LessInArena(map.rooms[size_t(room)], x, y) : 0;
      const auto solid = [&](int dx, int dy) { return map.Get(x + dx, y + dy) != Tile::Floor; };
      for (int i = 0; i < TileCells * TileCells; i++) {
        const int cx = x * TileCells + i % TileCells, cy = y * TileCells + i / TileCells;
        const int dx = i % TileCells ? 1 : -1, dy = i / TileCells ? 1 : -1;
        float much = 0.42f * float(solid(dx, 0)) + 0.42f * float(solid(0, dy)) + 0.12f * float(solid(-dx, 0)) +
                     0.12f * float(solid(0, -dy)) + 0.16f * float(solid(dx, dy));
        if (much > 0) much += 0.7f * (SoftNoise(0.21f * float(cx) + 60, 0.21f * float(cy)) - 0.5f);
        const size_t cell = size_t(cy * across + cx);
        const float open = aside + 2.6f * (SoftNoise(0.16f * float(cx) + 20, 0.2f * float(cy) + 90) - 0.58f) +
                           0.5f * (SoftNoise(0.6f * float(cx), 0.6f * float(cy)) - 0.5f) - float(ways[cell]) / 255;
        const float torn = Torn * (Grain(cx, cy, 17) - 0.5f);
        drifts[cell] = uint8_t(255 * Clamp01(std::max(much, std::min(open, MostInOpen)) + torn));
      }
    }
  }
}

bool Traces::FreeForLitter(const Room& room, IntRect r) const {
  const FloorMap& map = *room.map;
  for (int i = 0; i < (r.w + 2) * (r.h + 2); i++) {  // a tile away from walls: slanted ones would cut it off
    if (map.Get(r.x - 1 + i % (r.w + 2), r.y - 1 + i / (r.w + 2)) != Tile::Floor) return false;
  }
  for (int i = 0; i < r.w * r.h; i++) {
    const int x = r.x + i % r.w, y = r.y + i / r.w, cell = TileCells * y * across + TileCells * x;
    if (map.RoomAt({float(x), float(y)}) != room.id || obstacles[size_t(map.Key(x, y))] != Clear) return false;
    if (std::max(ways[size_t(cell)], ways[size_t(cell + across + 1)]) > LeastVisible) return false;
  }
  return std::none_of(litter.begin(), litter.end(), [&](const Litter& t) {
    return r.x <= t.tiles.x + t.tiles.w && t.tiles.x <= r.x + r.w && r.y <= t.tiles.y + t.tiles.h &&
           t.tiles.y <= r.y + r.h;
  });
}

void Traces::LeaveLitter(const WorldState& w) {
  pictures.clear();
  const std::string start = "left_" + w.CurBiome().Look() + "_";
  while (const Sprite* sprite = Art::TryGet(start + std::to_string(pictures.size()))) {
    pictures.push_back({Engine::ReadPixels(*sprite), int(sprite->w) / TilePixels, int(sprite->h) / TilePixels});
  }
  if (pictures.empty()) return;
  const int run = int(w.run.seed & 0xFFFF) + 97 * w.run.floor;
  int next = TileHash(7, run);  // each room goes on with the next picture
  for (const Room& room : w.map->rooms) {
    if (!HasLitter(room) || room.type == RoomType::Shop) continue;
    const int most = 1 + room.area / AreaForLitter, first = next;
    constexpr int tries = 60;
    int count = 0;
    for (int i = 0; i < tries * int(pictures.size()) && count < most; i++) {
      const Picture& picture = pictures[size_t(first + i / tries) % pictures.size()];
      const int place = TileHash(room.id * 41 + i, run);
      const int dx = room.rect.w - picture.w, dy = room.rect.h - picture.h;
      if (dx < 0 || dy < 0) continue;
      const IntRect at{room.rect.x + (place >> 3) % (dx + 1), room.rect.y + (place >> 12) % (dy + 1), picture.w,
                       picture.h};
      const bool seen = std::any_of(litter.begin(), litter.end(), [&](const Litter& t) {
        return t.picture == &picture && std::max(std::abs(t.tiles.x - at.x), std::abs(t.tiles.y - at.y)) < ScreenTiles;
      });
      if (seen || !FreeForLitter(room, at)) continue;
      litter.push_back({&picture, at});
      next = first + i / tries + 1;
      count++;
      i += tries - 1 - i % tries;  // on to the next picture
    }
  }
}

const Engine::Rgba* Traces::LitterRow(int x, int y, int row) const {
  for (const auto& [picture, tiles] : litter) {
    if (!tiles.Contains({x, y})) continue;
    return &picture->pixels[size_t((((y - tiles.y) * TilePixels + row) * tiles.w + x - tiles.x) * TilePixels)];
  }
  return nullptr;
}

bool Traces::Read(int x, int y, Amounts& tile) const {
  if (x < 1 || y < 1 || TileCells * (x + 2) > across || TileCells * (y + 2) > up) return false;
  // side: the cells of the tile with those next to it. span: the pixels of a cell.
  constexpr int side = TileCells + 2, span = TilePixels / TileCells;
  const auto read = [&](const Field& field, TileField& out) {
    std::array<int, side * side> own;
    int most = 0;
    for (int i = 0; i < side * side; i++) {
      own[size_t(i)] = field[size_t((TileCells * y - 1 + i / side) * across + TileCells * x - 1 + i % side)];
      most = std::max(most, own[size_t(i)]);
    }
    if (most <= LeastVisible) {
      out.fill(0);
      return false;
    }
    // Each pixel blends the four cells whose middles lie around it.
    for (int i = 0; i < TilePixels * TilePixels; i++) {
      const int u = i % TilePixels + span / 2, v = i / TilePixels + span / 2, s = u % span, t = v % span;
      const int* cell = &own[size_t(v / span * side + u / span)];
      const int low = cell[0] * (span - s) + cell[1] * s, high = cell[side] * (span - s) + cell[side + 1] * s;
      out[size_t(i)] = uint8_t((low * (span - t) + high * t) / (span * span));
    }
    return true;
  };
  const bool trodden = read(ways, tile.way);
  if (trodden && isEarth) read(middles, tile.middle);
  return read(drifts, tile.drift) || trodden;
}

}  // namespace Dravo::View
