#include "view/land/Fog.h"

#include "sim/content/BiomeDef.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/land/Orders.h"
#include "view/land/Outside.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

constexpr float ClearingSpeed = 3;     // darkness that a room loses in a second; it begins with 1
constexpr float RepaintEvery = 0.05f;  // seconds
constexpr float Density = 0.93f;
constexpr float DensityAtPlayer = 0.15f;  // share of the density around the player: he sees what lies at his feet
constexpr float ThinWithin = 2.6f, ThinsOver = 3.6f;  // units around the player
// The fog's edge has steps, four of them up to the full density. With more, their pixels would blur into a smear.
constexpr float Steps = 4 / Density;
// Walls have this share of the density, which is a whole number of steps, too. Without fog on them, a bright seam would
// lie along the walls of a dark room.
constexpr float OnWalls = 0.5f;
constexpr float MistBrightness = 2.2f;  // how much paler mist is than the dark around it

// Whether the floor of a room for which `which` holds lies on a tile or beside it.
template <class Which>
bool Touches(const FloorMap& map, int x, int y, const Which& which) {
  for (int i = 0; i < 9; i++) {
    const int tx = x - 1 + i % 3, ty = y - 1 + i / 3;
    const int room = map.Inside(tx, ty) ? map.roomOf[size_t(map.Key(tx, ty))] : -1;
    if (room >= 0 && which(map.rooms[size_t(room)])) return true;
  }
  return false;
}

}  // namespace

void Fog::Bind(const WorldState& world) {
  w = &world;
  const FloorMap& map = *w->map;
  texture = std::make_unique<Engine::Texture>(map.w, map.h, Engine::Filter::Linear);
  darkness.assign(map.rooms.size(), 1);
  for (const Room& room : map.rooms) {  // the room where the player begins was never dark
    if (room.visited || room.opened || w->run.town || room.id == map.RoomAt(w->player.pos))
      darkness[size_t(room.id)] = 0;
  }
  pixels.assign(map.tiles.size(), {});
  allClear = false;
  untilPaint = RepaintEvery;
  FindSecretRooms();
  GiveWallsToRooms();
  GiveNooksToRooms();
  ChooseColors();
  Paint();
}

// A wall that only one room has is as dark as that room. Secret rooms do not count: a crack must be as dark as the wall
// around it, or it would tell where such a room lies.
void Fog::GiveWallsToRooms() {
  const FloorMap& map = *w->map;
  roomAt = map.roomOf;
  for (int y = 0; y < map.h; y++) {
    for (int x = 0; x < map.w; x++) {
      const size_t key = size_t(map.Key(x, y));
      const Tile tile = map.Get(x, y);
      if (map.roomOf[key] >= 0 || (tile != Tile::Wall && tile != Tile::Cracked)) continue;
      for (int i = 0; i < 9; i++) {
        const int tx = x - 1 + i % 3, ty = y - 1 + i / 3;
        const int16_t room = map.Inside(tx, ty) ? map.roomOf[size_t(map.Key(tx, ty))] : int16_t(-1);
        if (room < 0 || room == roomAt[key] || map.rooms[size_t(room)].secret) continue;
        if (roomAt[key] >= 0) {
          roomAt[key] = -1;
          break;
        }
        roomAt[key] = room;
      }
    }
  }
}

// Floor that leads from a room to nowhere else is a nook, and as dark as that room.
void Fog::GiveNooksToRooms() {
  const FloorMap& map = *w->map;
  std::vector<uint8_t> seen(map.tiles.size());
  std::vector<Int2> nook;
  for (int start = 0; start < int(map.tiles.size()); start++) {
    const Int2 from{start % map.w, start / map.w};
    int owner = -1;
    bool leadsOn = false;
    nook.clear();
    const auto enter = [&](Int2 at) {
      if (map.Get(at.x, at.y) != Tile::Floor) return;
      const size_t key = size_t(map.Key(at.x, at.y));
      const int room = map.roomOf[key];
      if (room < 0 && !seen[key]) seen[key] = 1, nook.push_back(at);
      if (room < 0 || map.rooms[size_t(room)].secret) return;
      leadsOn |= owner >= 0 && owner != room;
      owner = room;
    };
    if (map.roomOf[size_t(start)] < 0) enter(from);
    for (size_t i = 0; i < nook.size(); i++) {
      for (const Int2 step : {Int2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) enter(nook[i] + step);
    }
    if (leadsOn) continue;
    for (const Int2 at : nook) roomAt[size_t(map.Key(at.x, at.y))] = int16_t(owner);
  }
}

// The dark is the place's own haze, a little thicker here than there. Over wet ground it lies in long pale banks.
void Fog::ChooseColors() {
  const Color haze = Outside::HazeOf(w->CurBiome().biome);
  const float banks = w->CurBiome().biome == Biome::Bayou ? MistBrightness : 0;
  colors.clear();
  for (int y = 0; y < w->map->h; y++) {
    for (int x = 0; x < w->map->w; x++) {
      const float bank = std::max(0.f, SoftNoise(0.13f * float(x) + 30, 0.42f * float(y)) - 0.45f);
      const float k = 0.55f + 0.3f * SoftNoise(0.28f * float(x), 0.28f * float(y)) + banks * bank;
      colors.push_back(Bytes({haze.r * k, haze.g * k, haze.b * k}, 0));
    }
  }
}

bool Fog::InSecretRoom(Vec2 at) const {
  const int x = FloorInt(at.x), y = FloorInt(at.y);
  const int room = w->map->Inside(x, y) ? SecretRoomAt(w->map->Key(x, y)) : -1;
  return room >= 0 && darkness[size_t(room)] >= 1;
}

bool Fog::IsDark(Vec2 at) const {
  const int x = FloorInt(at.x), y = FloorInt(at.y);
  if (!w->map->Inside(x, y)) return false;
  const int key = w->map->Key(x, y), hidden = SecretRoomAt(key);
  return hidden >= 0 ? darkness[size_t(hidden)] > 0.5f : !allClear && pixels[size_t(key)].a > 128 * Density;
}

void Fog::FindSecretRooms() {
  const FloorMap& map = *w->map;
  secretRoomAt.assign(map.tiles.size(), -1);
  for (const Room& room : map.rooms) {
    if (!room.secret) continue;
    const IntRect cells = room.cellRect;
    for (int y = cells.y - 1; y <= cells.y + cells.h; y++) {
      for (int x = cells.x - 1; x <= cells.x + cells.w; x++) {
        if (!map.Inside(x, y) || map.Get(x, y) == Tile::Cracked) continue;
        const int owner = map.roomOf[size_t(map.Key(x, y))];
        const bool touchesRoom =
            cells.Contains({x, y}) || Touches(map, x, y, [&](const Room& by) { return by.id == room.id; });
        // A wall that also belongs to a known room is not covered: a gap there would tell of the secret room.
        const bool known = Touches(map, x, y, [](const Room& by) { return !by.secret; });
        if (owner == room.id || (owner < 0 && touchesRoom && !known))
          secretRoomAt[size_t(map.Key(x, y))] = int16_t(room.id);
      }
    }
  }
  HideVaultPassages();
}

// Land covers the passage to a vault, too, seven tiles wide.
void Fog::HideVaultPassages() {
  const FloorMap& map = *w->map;
  for (const Link& link : map.links) {
    if (!link.vault) continue;
    const int vault = map.rooms[size_t(link.b)].vault ? link.b : link.a;
    const Int2 d = link.cellB - link.cellA;
    const int n = std::max(std::abs(d.x), std::abs(d.y));
    if (!n) continue;
    const Int2 step{d.x / n, d.y / n};
    const int cell = step.x == 0 ? FloorMap::CellH : FloorMap::CellW;
    const Int2 middle = FloorMap::MiddleOfCell(link.cellA);
    for (int t = (cell / 2) | 1; t < ((cell * n) | 1); t++) {
      for (int k = -3; k <= 3; k++) {
        const int x = middle.x + t * step.x + (step.x == 0 ? k : 0), y = middle.y + t * step.y + (step.x == 0 ? 0 : k);
        if (!map.Inside(x, y) || map.Get(x, y) == Tile::Cracked) continue;
        if (map.roomOf[size_t(map.Key(x, y))] < 0) secretRoomAt[size_t(map.Key(x, y))] = int16_t(vault);
      }
    }
  }
}

// Secret rooms get no fog, since land covers them: fog would reach out from under that land and tell where it ends.
void Fog::Paint() {
  const FloorMap& map = *w->map;
  const Vec2 hero = w->player.pos;
  for (int y = 0; y < map.h; y++) {
    for (int x = 0; x < map.w; x++) {
      const size_t key = size_t(map.Key(x, y));
      const int room = roomAt[key];
      float alpha = 0;
      if (room >= 0 && !map.rooms[size_t(room)].secret && darkness[size_t(room)] > 0) {
        const float s = Smooth((Dist(MiddleOf({x, y}), hero) - ThinWithin) / ThinsOver);
        alpha = (map.Get(x, y) == Tile::Wall || map.Get(x, y) == Tile::Cracked ? OnWalls : 1) * Density *
                darkness[size_t(room)] * (s + DensityAtPlayer * (1 - s));
      }
      pixels[key] = alpha > 0 ? colors[key] : Engine::Rgba{};
      pixels[key].a = uint8_t(255 * alpha);
    }
  }
  texture->Upload(pixels);
  FindRects();
}

void Fog::FindRects() {
  const FloorMap& map = *w->map;
  enum Dark : uint8_t { Nowhere, Changing, Evenly };
  // The fog's edge is soft and reaches half a tile beyond the last dark tile.
  std::vector<Dark> tiles(pixels.size());
  for (int y = 0; y < map.h; y++) {
    for (int x = 0; x < map.w; x++) {
      if (!pixels[size_t(map.Key(x, y))].a) continue;
      for (int i = 0; i < 9; i++) {
        const int tx = x - 1 + i % 3, ty = y - 1 + i / 3;
        if (map.Inside(tx, ty)) tiles[size_t(map.Key(tx, ty))] = Changing;
      }
    }
  }
  // Fog with steps takes longer to draw, so only the tiles where the darkness changes have them.
  const auto alikeAround = [&](int x, int y) {
    const uint8_t own = pixels[size_t(map.Key(x, y))].a;
    for (int i = 0; i < 9; i++) {
      const int tx = x - 1 + i % 3, ty = y - 1 + i / 3;
      if (map.Inside(tx, ty) && pixels[size_t(map.Key(tx, ty))].a != own) return false;
    }
    return true;
  };
  for (int y = 0; y < map.h; y++) {
    for (int x = 0; x < map.w; x++) {
      Dark& tile = tiles[size_t(map.Key(x, y))];
      if (tile != Nowhere && alikeAround(x, y)) tile = Evenly;
    }
  }
  changing = CoverTiles(map.w, map.h, [&](int x, int y) { return tiles[size_t(map.Key(x, y))] == Changing; });
  even = CoverTiles(map.w, map.h, [&](int x, int y) { return tiles[size_t(map.Key(x, y))] == Evenly; });
}

void Fog::Update(float dt) {
  allClear = true;
  for (size_t i = 0; i < darkness.size(); i++) {
    const Room& room = w->map->rooms[i];
    if (darkness[i] <= 0) continue;
    allClear &= room.secret;
    if (room.visited || room.opened) darkness[i] = std::max(0.f, darkness[i] - ClearingSpeed * dt);
  }
  untilPaint -= dt;
  if (allClear || untilPaint > 0) return;
  untilPaint = RepaintEvery;
  Paint();
}

void Fog::Draw(Engine::Scene& scene) const {
  if (allClear) return;
  const Engine::Rect area{0, 0, float(texture->w), float(texture->h)};
  scene.Draw(Engine::GroundItem{.rects = even, .order = FogOrder, .texture = texture.get(), .area = area});
  scene.Draw(
      Engine::GroundItem{.rects = changing, .order = FogOrder, .texture = texture.get(), .area = area, .steps = Steps});
}

}  // namespace Dravo::View
