// Lanterns, signs, doors, the huts of stores, and small animals.
#include <cmath>

#include "forge/Jobs.h"
#include "forge/items/PixelArt.h"
#include "forge/places/Tile.h"

namespace Forge {

namespace {

constexpr const char* Group = "fixtures";

// Boards across a surface, each a little different; streaks of grain run along them.
Ink Board(int ramp, int x, int along, int width, int step, int seed) {
  const int board = along / width, at = along % width;
  if (at == width - 1) return {ramp, step - 2};
  const int shade = Hash(board, seed, 3) < 0.25f ? -1 : 0;
  const bool grain = at > 0 && Hash((x + board * 5) / 9, at + board * 13, seed + 5) < 0.13f;
  return {ramp, step + shade + (at == 0) - grain};
}

void Lanterns(Engine::PackWriter& writer) {
  const int iron = Ramp("iron"), lamp = Ramp("lamp");
  for (int i = 0; i < 4; i++) {
    Canvas c(9, 15);
    c.Rect(4, 0, 1, 3, {iron, 3});
    c.Rect(1, 0, 4, 1, {iron, 3});
    c.Rect(2, 3, 5, 1, {iron, 3});
    c.Rect(1, 4, 7, 1, {iron, 2});
    c.Rect(2, 5, 5, 6, {lamp, i == 2 ? 1 : 2});
    c.Rect(3, 6 + i % 2, 3, 4 - i % 2, {lamp, 3});
    c.Set(4, 7 + i % 2, {lamp, 4});
    c.Rect(1, 11, 7, 2, {iron, 2});
    AddStanding(writer, "sc_lantern_" + std::to_string(i), c.ToOutlinedImage(), Group);
    if (i == 0) AddStanding(writer, "sc_lantern", c.ToOutlinedImage(), Group);
  }
}

// Shop signs with pictures instead of letters: boot, key, bottle, watch.
void Signs(Engine::PackWriter& writer) {
  const int iron = Ramp("iron"), stain = Ramp("stain"), brass = Ramp("brass");
  const std::vector<std::string> pictures[] = {
      {"..##....", "..##....", "..##....", "..###...", "..#####.", "..######"},
      {".###....", "##.##...", "##.#####", ".###..##", "......#."},
      {"...##...", "...##...", "..####..", "..####..", "..####..", "..####.."},
      {"...##...", "..####..", ".##..##.", ".#.#..#.", ".##.###.", "..####.."}};
  for (int k = 0; k < 4; k++) {
    for (int frame = 0; frame < 4; frame++) {
      const int lean = frame - 1;  // left to right
      Canvas c(27, 24);
      c.Rect(0, 1, 26, 2, {iron, 3});
      c.Rect(0, 0, 2, 8, {iron, 2});
      for (int y = 3; y < 23; y++) {
        const int x = 7 + lean * (y - 3) / 9;
        if (y < 7) {
          c.Set(x + 2, y, {iron, 3});
          c.Set(x + 13, y, {iron, 3});
          continue;
        }
        for (int i = 0; i < 16; i++) {
          const size_t row = size_t((y - 10)), column = size_t(i - 4);
          const bool mark =
              y >= 10 && row < pictures[k].size() + 0 && i >= 4 && column < 8 && pictures[k][row][column] == '#';
          const bool rim = y == 7 || y == 22 || i == 0 || i == 15;
          c.Set(x + i, y, mark ? Ink{brass, 3} : rim ? Ink{stain, 3} : Ink{stain, 1});
        }
      }
      AddStanding(writer, Numbered(Numbered("sc_sign", k), frame), c.ToOutlinedImage(), Group);
    }
  }
}

// The doors of a store on the trail, open and barred.
void Doors(Engine::PackWriter& writer) {
  const int board = Ramp("board"), plank = Ramp("plank");
  for (int i = 0; i < 7; i++) {
    const float turn = std::abs(float(i - 3)) * 24 * Pi / 180;
    const int leaf = std::max(3, int(21 * std::cos(turn))), step = i == 3 ? 3 : 2;
    Canvas swing(48, 60);
    for (const int side : {0, 1}) {
      const int x0 = side ? 46 - leaf : 2;
      for (int y = 14 - (i > 3 ? 2 : 0); y < 50 + (i < 3 ? 3 : 0); y++) {
        for (int x = 0; x < leaf; x++) {
          const bool rim = x < 2 || x > leaf - 3 || y < 17 || y > 46;
          swing.Set(x0 + x, y, {plank, rim ? step + 1 : y % 4 == 0 ? step - 2 : step});
        }
      }
    }
    AddStanding(writer, "sc_hutdoor_" + std::to_string(i), swing.ToOutlinedImage(), Group);
  }
  Canvas shut(58, 58);
  const int iron = Ramp("iron");
  for (const auto& [x0, y0, x1, y1] :
       {std::array{2.f, 10.f, 56.f, 44.f}, {3.f, 46.f, 55.f, 12.f}, {1.f, 30.f, 57.f, 26.f}}) {
    shut.Line(x0, y0, x1, y1, {board, 2}, 8);
    shut.Line(x0, y0 - 2.6f, x1, y1 - 2.6f, {board, 3}, 2);
    for (const float t : {0.08f, 0.92f}) shut.Rect(int(x0 + (x1 - x0) * t), int(y0 + (y1 - y0) * t), 2, 2, {iron, 3});
  }
  AddStanding(writer, "sc_hutboards", shut.ToOutlinedImage(), Group);
}

void Boards(Engine::PackWriter& writer) {
  const int stain = Ramp("stain"), plank = Ramp("plank"), brass = Ramp("brass"), iron = Ramp("iron"),
            wall = Ramp("shop.wall");
  Canvas sign(70, 28);
  for (const int x : {10, 58}) sign.Rect(x, 0, 1, 7, {iron, 3});
  sign.Rect(0, 6, 70, 20, {brass, 2});
  sign.Fill([&](int x, int y) { return x > 1 && x < 68 && y > 7 && y < 24 ? Board(stain, x, y - 8, 8, 1, 2) : Ink{}; });
  AddStanding(writer, "sc_hutsign", sign.ToOutlinedImage(), Group);

  Canvas front(192, 112);
  front.Fill([&](int x, int y) {
    const bool open = std::abs(x - 96) < 48 && y > 62;
    if (open || y < 10) return Ink{};
    if (y < 14 || (y > 88 && x < 8)) return Ink{stain, 3};
    if (y > 50 && y < 56) return Ink{stain, y < 52 ? 3 : 1};
    return Board(wall, y, x, 8, y > 56 ? 1 : 2, 6);
  });
  front.Rect(40, 4, 112, 8, {stain, 2});
  front.Fill([&](int x, int y) {
    return x >= 8 && x < 184 && y >= 54 && y < 82
               ? (x < 10 || x > 181 || y < 56 || y > 79 ? Ink{stain, 2} : Board(plank, x, y - 54, 14, 4, 9))
               : Ink{};
  });
  AddStanding(writer, "sc_storefront", front.ToOutlinedImage(), Group);

  Canvas board(150, 34);
  board.Fill([&](int x, int y) {
    return x < 2 || x > 147 || y < 2 || y > 31 ? Ink{stain, 3} : Board(plank, x, y, 11, 4, 3);
  });
  AddStanding(writer, "sc_storeboard", board.ToOutlinedImage(), Group);
  Canvas post(5, 52);
  for (int x = 0; x < 5; x++) post.Rect(x, 0, 1, 52, {stain, x == 0 ? 4 : x < 3 ? 3 : 1});
  AddStanding(writer, "sc_storepost", post.ToOutlinedImage(), Group);
}

}  // namespace

void FixtureJobs(Jobs& jobs, const std::string& resources) {
  for (const auto make : {Lanterns, Signs, Doors, Boards}) jobs.push_back({"fixtures", make});
  jobs.push_back({"fixtures", [text = ArtFile(resources, "critters")](Engine::PackWriter& writer) {
                    for (const auto& [name, p] : ReadArt(text))
                      AddStanding(writer, name, p.canvas.ToOutlinedImage(), "fixtures");
                  }});
}

}  // namespace Forge
