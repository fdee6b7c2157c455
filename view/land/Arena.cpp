/*
 * Cuts the painted floor of a boss to the size of his room. ArenaFloor() centres the picture on
 * the room and copies the part where both overlap, then FadeAtPassages() lowers its alpha towards
 * the ways out, so that it ends without a hard edge. Both index the pixels by the room's full
 * width, row by row.
 */
#include "view/land/Arena.h"

#include <algorithm>

#include "engine/Texture.h"
#include "sim/base/Vec.h"
#include "sim/state/WorldState.h"
#include "view/base/Art.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

using Engine::Rgba;

namespace {

constexpr int FadeOver = 2;  // tiles before a passage, over which the boss's floor fades out

void FadeAtPassages(const FloorMap& map, IntRect r, std::vector<Rgba>& floor) {
  std::vector<Int2> passages;  // the floor tiles just outside the room
  for (int y = -1; y <= r.h; y++) {
    for (int x = -1; x <= r.w; x++) {
      const bool outside = x < 0 || y < 0 || x == r.w || y == r.h;
      if (outside && map.Get(r.x + x, r.y + y) == Tile::Floor) passages.push_back({x, y});
    }
  }
  for (int ty = 0; ty < r.h; ty++) {
    for (int tx = 0; tx < r.w; tx++) {
      const auto near = [&](Int2 p) { return std::max(std::abs(p.x - tx), std::abs(p.y - ty)) <= FadeOver; };
      if (std::none_of(passages.begin(), passages.end(), near)) continue;
      for (int i = 0; i < TilePixels * TilePixels; i++) {
        const int x = tx * TilePixels + i % TilePixels, y = ty * TilePixels + i / TilePixels;
        // Measured in tiles, with whole numbers at tile centres, and shared by blocks of 2 x 2
        // pixels. The 0.5 taken off below makes it the distance from the passage's edge: the
        // middle of the tile next to it gets 0.5, a quarter of its alpha.
        const Vec2 at{float(x / 2 * 2 + 1) / TilePixels - 0.5f, float(y / 2 * 2 + 1) / TilePixels - 0.5f};
        float left = FadeOver;
        for (const Int2 p : passages)
          left = std::min(left, std::max(std::abs(at.x - float(p.x)), std::abs(at.y - float(p.y))) - 0.5f);
        Rgba& pixel = floor[size_t(y * r.w * TilePixels + x)];
        pixel.a = uint8_t(float(pixel.a) * std::max(0.f, left) / FadeOver);
      }
    }
  }
}

}  // namespace

std::vector<Rgba> ArenaFloor(const WorldState& w, const Room& room) {
  const Sprite* painted = room.type == RoomType::Boss ? Art::TryGet("floor_" + w.floorBoss) : nullptr;
  if (!painted) return {};
  const std::vector<Rgba> all = Engine::ReadPixels(*painted);
  const int wide = room.rect.w * TilePixels, deep = room.rect.h * TilePixels;
  const int paintedWide = int(painted->w), paintedDeep = int(painted->h);
  // Caves are a little smaller than the picture.
  const int left = (paintedWide - wide) / 2, low = (paintedDeep - deep) / 2;
  std::vector<Rgba> floor(size_t(wide * deep));
  // Offsets may be negative. For a room 80 wide, a picture of 100 gives 10 and loses 10 on both
  // sides; one of 60 gives -10 and fills columns 10 to 69.
  for (int y = std::max(0, -low); y < std::min(deep, paintedDeep - low); y++) {
    const int from = std::max(0, -left), to = std::min(wide, paintedWide - left);
    std::copy_n(&all[size_t((y + low) * paintedWide + from + left)], to - from, &floor[size_t(y * wide + from)]);
  }
  FadeAtPassages(*w.map, room.rect, floor);
  return floor;
}

}  // namespace Dravo::View
