// The arenas of all bosses: the floor, the litter along the walls and the banners.
#include <algorithm>
#include <cmath>
#include <iterator>
#include <sstream>

#include "forge/Jobs.h"
#include "forge/items/PixelArt.h"
#include "forge/places/ArenaFloor.h"
#include "forge/places/Tile.h"

namespace Forge {

namespace {

// Darkens the corners, to lead the eye to the middle.
void Shade(ArenaFloor& floor, const Arena& arena) {
  floor.Tint({Ramp(std::string(arena.place) + ".shadow"), 2}, [&](Vec2 p) {
    const float far = std::clamp((floor.WallProximity(p) - 0.66f) / 0.34f, 0.f, 1.f);
    return 0.2f * far * far;
  });
}

// Scatters litter in groups along the walls, without overlaps.
void Strew(ArenaFloor& floor, const char* names, const Paintings& paintings) {
  std::istringstream words(names);
  const std::vector<std::string> litter{std::istream_iterator<std::string>(words), {}};
  constexpr int tries = 150;
  constexpr float apart = 15;
  std::vector<Vec2> taken;
  for (int i = 0; i < tries; i++) {
    const float a = 2 * Pi * (float(i) + Hash(i, 1, 5)) / tries, way = 0.76f + 0.19f * Hash(i, 2, 5);
    if (Noise(a * 3 + 30, 0, int(litter.size()) + litter[0][0]) < 0.56f) continue;
    const Vec2 on{std::cos(a) * floor.Half().x, std::sin(a) * floor.Half().y},
        at = on * (way / floor.WallProximity(on));
    if (floor.InPool(at) || std::any_of(taken.begin(), taken.end(), [&](Vec2 p) { return Length(p - at) < apart; }))
      continue;
    taken.push_back(at);
    floor.Draw(at, paintings.at(litter[size_t(i * 7 + i / 3) % litter.size()]).canvas, 0.65f);
  }
}

// A banner on the face of a wall, which is one tile high.
Canvas Banner(const char* cloth, const Canvas& sign) {
  constexpr int left = 7, wide = 18, top = 7, low = 28;
  const int ramp = Ramp(cloth), wood = Ramp("bark"), gold = Ramp("brass");
  Canvas banner(32, 32);
  for (int x = 0; x < wide; x++) {
    const int end = low - std::abs(std::abs(2 * x + 1 - wide) / 2 - 4) / 2, fold = x % 6;
    for (int y = top; y <= end; y++) {
      const bool hem = y == end - 1 || x == 1 || x == wide - 2;
      banner.Set(left + x, y, hem ? Ink{gold, x < wide / 2 ? 2 : 1} : Ink{ramp, fold == 0 ? 3 : fold > 3 ? 1 : 2});
    }
  }
  banner.Rect(left - 2, top - 1, wide + 4, 2, {wood, 3});
  banner.Rect(left - 2, top, wide + 4, 1, {wood, 1});
  const int x0 = left + (wide - sign.w) / 2, y0 = top + 3 + (15 - sign.h) / 2;
  banner.Fill([&](int x, int y) { return sign.Get(x - x0, y - y0); });
  return banner;
}

void Make(Engine::PackWriter& writer, const Arena& arena, const std::string& art) {
  const Paintings paintings = ReadArt(art, arena.place);
  const std::string boss = arena.boss, group = "places/arenas/" + boss;
  ArenaFloor floor(arena.wide, arena.deep);
  PaintSurroundings(floor, arena.place);
  Shade(floor, arena);
  ArenaFloor mark(arena.wide, arena.deep);
  arena.paint(mark);
  floor.Merge(mark);
  Strew(floor, arena.litter, paintings);
  AddCentred(writer, "floor_" + boss, floor.ToImage(), group);
  AddCentred(writer, "wall_" + boss, Banner(arena.cloth, paintings.at(arena.sign).canvas).ToImage(), group);
}

}  // namespace

void ArenaJobs(Jobs& jobs, const std::string& resources) {
  const std::string art = ArtFile(resources, "decals") + "\n" + ArtFile(resources, "arenas");
  for (const std::vector<Arena>& some : {OpenArenas(), BuiltArenas()}) {
    for (const Arena& arena : some) {
      jobs.push_back({std::string("places/arenas/") + arena.boss,
                      [arena, art](Engine::PackWriter& writer) { Make(writer, arena, art); }});
    }
  }
}

}  // namespace Forge
