/*
 * Cuts the floor of a boss room out of its painted picture, pixel by pixel, and fades it out
 * towards the passages. ArenaFloor centres the picture on the room and asks Passages where to
 * fade; both count from the room's corner. Without a picture the result is empty, so a caller has
 * to expect that.
 */
#include "view/world/Arena.h"

#include <algorithm>

#include "engine/Texture.h"
#include "sim/base/Vec.h"
#include "sim/world/WorldState.h"
#include "view/base/Art.h"

namespace Dravo::View {

using Engine::Rgba;

namespace {

constexpr int Tile = 32;
constexpr float FadeOut = 2;  // tiles, before a passage

// The floor tiles just outside, where one comes in.
std::vector<Vec2> Passages(const FloorMap& map, IntRect r) {
  std::vector<Vec2> found;
  for (int y = r.y - 1; y <= r.y + r.h; y++) {
    for (int x = r.x - 1; x <= r.x + r.w; x++) {
      // The scan reaches one tile beyond the room, so a floor tile just left of its fourth row
      // gives (-0.5, 3.5).
      if (!r.Contains({x, y}) && map.Get(x, y) == Sim::Tile::Floor)
        found.push_back({float(x - r.x) + 0.5f, float(y - r.y) + 0.5f});
    }
  }
  return found;
}

}  // namespace

std::vector<Rgba> ArenaFloor(const WorldState& w, const Room& room) {
  const Sprite* painted = room.type == RoomType::Boss ? Art::TryGet("floor_" + w.floorBoss) : nullptr;
  if (!painted) return {};
  const std::vector<Rgba> all = Engine::ReadPixels(*painted);
  const std::vector<Vec2> passages = Passages(*w.map, room.rect);
  const int wide = room.rect.w * Tile, deep = room.rect.h * Tile;
  const int paintedWide = int(painted->w), paintedDeep = int(painted->h);
  const int left = (paintedWide - wide) / 2, low = (paintedDeep - deep) / 2;  // caves are a little smaller
  std::vector<Rgba> floor(size_t(wide * deep));
  for (int y = 0; y < deep; y++) {
    for (int x = 0; x < wide; x++) {
      if (x + left < 0 || x + left >= paintedWide || y + low < 0 || y + low >= paintedDeep) continue;
      Rgba& p = floor[size_t(y * wide + x)] = all[size_t((y + low) * paintedWide + x + left)];
      float strength = p.a;
      // Pixels fade in blocks of two by two: 6 and 7 both count as 7.
      const Vec2 at = Vec2{float(x / 2 * 2 + 1), float(y / 2 * 2 + 1)} / float(Tile);
      for (const Vec2 passage : passages) {
        // Measured from the near edge of the passage's tile: one tile away leaves half the alpha,
        // two or more leave all of it. The nearest passage decides, as each is applied to the
        // untouched p.a.
        const float away = std::max(std::abs(at.x - passage.x), std::abs(at.y - passage.y)) - 0.5f;
        strength = std::min(strength, float(p.a) * std::max(0.f, away / FadeOut));
      }
      p.a = uint8_t(strength);
    }
  }
  return floor;
}

}  // namespace Dravo::View
