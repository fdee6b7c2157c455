// What hangs on walls and stands over doors: lanterns, signs, store huts and their fronts.
#include <cmath>
#include <numbers>

#include "engine/Files.h"
#include "forge/Jobs.h"
#include "forge/items/Art.h"
#include "forge/places/Tile.h"

namespace Forge {

namespace {

constexpr const char* Group = "fixtures";
constexpr float Pi = std::numbers::pi_v<float>;

// Boards across a surface, each a little different; streaks of grain run along them.
Ink Board(int ramp, int x, int along, int width, int step, int seed) {
  const int board = along / width, at = along % width;
  if (at == width - 1) return {ramp, step - 2};
  const int shade = Scatter(board, seed, 3) < 0.25f ? -1 : 0;
  const bool grain = at > 0 && Scatter((x + board * 5) / 9, at + board * 13, seed + 5) < 0.13f;
  return {ramp, step + shade + (at == 0) - grain};
}

void Lanterns(Engine::PackWriter& writer) {
  const int iron = Ramp("iron"), lamp = Ramp("lamp");
  for (int i = 0; i < 4; i++) {
    Canvas c(9, 15);
    c.Box(4, 0, 1, 3, {iron, 3});
    c.Box(1, 0, 4, 1, {iron, 3});
    c.Box(2, 3, 5, 1, {iron, 3});
    c.Box(1, 4, 7, 1, {iron, 2});
    c.Box(2, 5, 5, 6, {lamp, i == 2 ? 1 : 2});
    c.Box(3, 6 + i % 2, 3, 4 - i % 2, {lamp, 3});
    c.Put(4, 7 + i % 2, {lamp, 4});
    c.Box(1, 11, 7, 2, {iron, 2});
    AddStanding(writer, "sc_lantern_" + std::to_string(i), c.Outlined(), Group);
    if (i == 0) AddStanding(writer, "sc_lantern", c.Outlined(), Group);
  }
}

// Boot, key, bottle, watch: no letters.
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
      c.Box(0, 1, 26, 2, {iron, 3});
      c.Box(0, 0, 2, 8, {iron, 2});
      for (int y = 3; y < 23; y++) {
        const int x = 7 + lean * (y - 3) / 9;
        if (y < 7) {
          c.Put(x + 2, y, {iron, 3});
          c.Put(x + 13, y, {iron, 3});
          continue;
        }
        for (int i = 0; i < 16; i++) {
          const size_t row = size_t((y - 10)), column = size_t(i - 4);
          const bool mark =
              y >= 10 && row < pictures[k].size() + 0 && i >= 4 && column < 8 && pictures[k][row][column] == '#';
          const bool rim = y == 7 || y == 22 || i == 0 || i == 15;
          c.Put(x + i, y, mark ? Ink{brass, 3} : rim ? Ink{stain, 3} : Ink{stain, 1});
        }
      }
      AddStanding(writer, "sc_sign_" + std::to_string(k) + "_" + std::to_string(frame), c.Outlined(), Group);
    }
  }
}

void Window(Canvas& c, int x, int y, int w, int h) {
  const int stain = Ramp("stain"), lamp = Ramp("lamp");
  c.Box(x - 2, y - 2, w + 4, h + 4, {stain, 2});
  c.Box(x, y, w, h, {lamp, 2});
  c.Box(x + 1, y + 1, w / 2 - 2, h / 2 - 2, {lamp, 3});
  c.Box(x + w / 2 - 1, y, 2, h, {stain, 2});
  c.Box(x, y + h / 2 - 1, w, 2, {stain, 2});
  c.Box(x - 3, y + h + 2, w + 6, 2, {stain, 3});
}

// A whole store from outside: shingles as deep as the room under them, and a front with an open doorway.
void Hut(Engine::PackWriter& writer) {
  constexpr int w = 320, h = 300, eave = 206, door = 46, doorTop = 54;
  const int stain = Ramp("stain"), board = Ramp("board"), wall = Ramp("shop.wall"), plank = Ramp("plank"),
            shadow = Ramp("shop.shadow");
  Canvas c(w, h);
  c.Fill([&](int x, int y) {
    if (y < eave) {
      if (y < 5) return Ink{stain, y < 2 ? 3 : 2};  // the ridge
      const int row = (y - 5) / 9, at = (y - 5) % 9, along = x + row % 2 * 5 + row / 2 * 3, shingle = along / 10;
      if (x < 3 || x > w - 4) return Ink{stain, x % (w - 3) == 0 ? 3 : 1};
      const float own = Scatter(shingle, row, 2);
      const int length = own < 0.3f ? 7 : 8;  // they end a little ragged
      if (at >= length) return Ink{board, 0};
      if (along % 10 == 0) return Ink{board, 1};
      const bool old = Noise(float(shingle) * 0.21f, float(row) * 0.2f, 6) > 0.6f;
      return Ink{board, (at > length - 3 ? 3 : 2) + (own > 0.96f) - (old && own < 0.6f) - (y > eave - 12)};
    }
    if (y < eave + 5) return Ink{stain, eave + 5 - y > 2 ? 3 : 1};
    const bool open = std::abs(x - w / 2) < door / 2 && y > h - doorTop;
    if (open) return Ink{};
    if (y < eave + 12) return Ink{shadow, 2};
    if (y > h - 7) return Ink{stain, y == h - 6 ? 3 : 2};
    return Board(wall, y, x, 8, 2, 4);
  });
  // A chimney of brick, and the shadow that it throws.
  const int brick = Ramp("city.wall");
  c.Fill([&](int x, int y) {
    const int dx = x - 244, dy = y - 26;
    if (dx < 0 || dy < 0) return Ink{};
    if (dx < 30 && dy < 44) {
      if (dy < 13)
        return dx > 4 && dx < 25 && dy > 3 && dy < 10 ? Ink{shadow, 0} : Ink{board, dy < 2 || dx < 2 ? 4 : 3};
      const int course = (dy - 13) / 5;
      const bool joint = (dy - 13) % 5 == 4 || (dx + course % 2 * 5) % 10 == 9;
      return Ink{brick, joint || dy == 13 ? 0 : dx > 25 ? 1 : 2};
    }
    const Ink under = c.Get(x, y);
    const bool shaded = dx - 30 < 18 && dx >= 8 && dy < 52 && dy > dx - 24 && (dx >= 30 ? dy > 12 : true);
    return shaded ? Ink{under.ramp, std::max(0, under.step - 1)} : Ink{};
  });
  for (const int x : {26, 256}) Window(c, x, 238, 38, 34);
  // The name board stays empty; its middle lies 71 pixels up.
  const int boardY = h - 71 - 11;
  c.Box(w / 2 - 86, boardY - 2, 172, 26, {stain, 2});
  c.Fill([&](int x, int y) {
    return x >= w / 2 - 84 && x < w / 2 + 84 && y >= boardY && y < boardY + 22 ? Board(plank, x, y - boardY, 11, 4, 8)
                                                                               : Ink{};
  });
  for (const int side : {-1, 1}) {
    const int x = w / 2 + side * (door / 2 + 2) - 2;
    c.Box(x, h - doorTop - 2, 4, doorTop + 2, {stain, 3});
  }
  c.Box(w / 2 - door / 2 - 4, h - doorTop - 4, door + 8, 4, {stain, 3});
  AddStanding(writer, "sc_hut", c.Outlined(), Group);

  for (int i = 0; i < 7; i++) {
    const float turn = std::abs(float(i - 3)) * 24 * Pi / 180;
    const int leaf = std::max(3, int(21 * std::cos(turn))), step = i == 3 ? 3 : 2;
    Canvas swing(48, 60);
    for (const int side : {0, 1}) {
      const int x0 = side ? 46 - leaf : 2;
      for (int y = 14 - (i > 3 ? 2 : 0); y < 50 + (i < 3 ? 3 : 0); y++) {
        for (int x = 0; x < leaf; x++) {
          const bool rim = x < 2 || x > leaf - 3 || y < 17 || y > 46;
          swing.Put(x0 + x, y, {plank, rim ? step + 1 : y % 4 == 0 ? step - 2 : step});
        }
      }
    }
    AddStanding(writer, "sc_hutdoor_" + std::to_string(i), swing.Outlined(), Group);
  }
  Canvas shut(58, 58);
  const int iron = Ramp("iron");
  for (const auto& [x0, y0, x1, y1] :
       {std::array{2.f, 10.f, 56.f, 44.f}, {3.f, 46.f, 55.f, 12.f}, {1.f, 30.f, 57.f, 26.f}}) {
    shut.Line(x0, y0, x1, y1, {board, 2}, 8);
    shut.Line(x0, y0 - 2.6f, x1, y1 - 2.6f, {board, 3}, 2);
    for (const float t : {0.08f, 0.92f}) shut.Box(int(x0 + (x1 - x0) * t), int(y0 + (y1 - y0) * t), 2, 2, {iron, 3});
  }
  AddStanding(writer, "sc_hutboards", shut.Outlined(), Group);
}

void Boards(Engine::PackWriter& writer) {
  const int stain = Ramp("stain"), plank = Ramp("plank"), brass = Ramp("brass"), iron = Ramp("iron"),
            wall = Ramp("shop.wall");
  Canvas sign(70, 28);
  for (const int x : {10, 58}) sign.Box(x, 0, 1, 7, {iron, 3});
  sign.Box(0, 6, 70, 20, {brass, 2});
  sign.Fill([&](int x, int y) { return x > 1 && x < 68 && y > 7 && y < 24 ? Board(stain, x, y - 8, 8, 1, 2) : Ink{}; });
  AddStanding(writer, "sc_hutsign", sign.Outlined(), Group);

  Canvas front(192, 112);
  front.Fill([&](int x, int y) {
    const bool open = std::abs(x - 96) < 48 && y > 62;
    if (open || y < 10) return Ink{};
    if (y < 14 || (y > 88 && x < 8)) return Ink{stain, 3};
    if (y > 50 && y < 56) return Ink{stain, y < 52 ? 3 : 1};
    return Board(wall, y, x, 8, y > 56 ? 1 : 2, 6);
  });
  front.Box(40, 4, 112, 8, {stain, 2});
  front.Fill([&](int x, int y) {
    return x >= 8 && x < 184 && y >= 54 && y < 82
               ? (x < 10 || x > 181 || y < 56 || y > 79 ? Ink{stain, 2} : Board(plank, x, y - 54, 14, 4, 9))
               : Ink{};
  });
  AddStanding(writer, "sc_storefront", front.Outlined(), Group);

  Canvas board(150, 34);
  board.Fill([&](int x, int y) {
    return x < 2 || x > 147 || y < 2 || y > 31 ? Ink{stain, 3} : Board(plank, x, y, 11, 4, 3);
  });
  AddStanding(writer, "sc_storeboard", board.Outlined(), Group);
  Canvas post(5, 52);
  for (int x = 0; x < 5; x++) post.Box(x, 0, 1, 52, {stain, x == 0 ? 4 : x < 3 ? 3 : 1});
  AddStanding(writer, "sc_storepost", post.Outlined(), Group);
}

}  // namespace

void FixtureJobs(Jobs& jobs, const std::string& resources) {
  for (const auto make : {Lanterns, Signs, Hut, Boards}) jobs.push_back({"fixtures", make});
  const std::optional<std::string> text = Engine::ReadFile(resources + "/art/critters.art");
  if (!text) throw std::runtime_error("no art of critters");
  jobs.push_back({"fixtures", [text = *text](Engine::PackWriter& writer) {
                    for (const auto& [name, p] : ReadArt(text))
                      AddStanding(writer, name, p.canvas.Outlined(), "fixtures");
                  }});
}

}  // namespace Forge
