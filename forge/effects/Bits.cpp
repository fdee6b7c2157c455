// Small things that fly, tumble and lie.
#include <cmath>

#include "forge/effects/Billow.h"
#include "forge/effects/Marks.h"

namespace Forge {

namespace {

void Circle(Plate& c, float x, float y, float rx, float ry, float thick, Ink ink) {
  c.Fill([&](float px, float py) {
    const float d = std::hypot((px - x) / rx, (py - y) / ry);
    return d <= 1 && d >= 1 - thick / std::min(rx, ry) ? ink : Ink{};
  });
}

}  // namespace

void Bits(Engine::PackWriter& writer) {
  for (const char* name : {"fx_glint", "fx_glint_0"}) {
    Still(writer, name, 7, 7, [](Plate& c) {
      c.Box(3, 0, 1, 7, {White(), 4});
      c.Box(0, 3, 7, 1, {White(), 4});
      c.Box(2, 2, 3, 3, {White(), 4});
    });
  }
  Still(writer, "fx_ring", 32, 32, [](Plate& c) { Circle(c, 16, 16, 16, 16, 1.5f, {White(), 4}); });

  const int brass = Ramp("brass"), red = Ramp("danger");
  const auto tumbling = [&](const char* name, int w, int h, float length, int body) {
    const auto paint = [&](Plate& c, float a) {
      const float x = float(w) / 2, y = float(h) / 2, dx = std::cos(a) * length, dy = std::sin(a) * length;
      c.Line(x - dx, y - dy, x + dx, y + dy, {body, 3}, 2);
      c.Put(x - dx, y - dy, {brass, 4});
      c.Put(x + dx * 0.9f, y + dy * 0.9f, {body, 1});
    };
    Frames(writer, {name, 4, w, h}, [&](Plate& c, int i) { paint(c, float(i) * Pi / 4); });
    Still(writer, name, w, h, [&](Plate& c) { paint(c, 0); });
  };
  tumbling("fx_casing", 5, 5, 1.5f, brass);
  tumbling("fx_shell", 6, 6, 2, red);
  // What is smashed breaks into pieces of three sizes.
  Frames(writer, {"fx_plank", 3, 12, 5}, [](Plate& c, int i) {
    const int plank = Ramp("plank");
    const float length = i == 0 ? 10 : i == 1 ? 6 : 4, thick = i == 2 ? 2 : 3, x = std::floor((12 - length) / 2);
    c.Box(x, 1, length, thick, {plank, 2});
    c.Box(x, 1, length - 1, 1, {plank, 3});
    c.Put(x + length, 2, {plank, 3});
    c.Put(x - 1, thick, {plank, 1});
    if (i == 0) c.Box(3, 3, 6, 1, {plank, 1});
  });
  // In greys: the game gives them the thing's colour.
  Frames(writer, {"fx_chip", 3, 5, 4}, [](Plate& c, int i) {
    c.Box(1, 1, i == 0 ? 3 : 2, i == 2 ? 1 : 2, {White(), 3});
    c.Put(1, 1, {White(), 4});
    if (i < 2) c.Put(i == 0 ? 3 : 2, 2, {White(), 1});
    if (i == 0) c.Put(0, 2, {White(), 2});
  });
  // Curved, of three lengths; only the end of the quill is pale.
  Frames(writer, {"fx_feather", 3, 9, 6}, [](Plate& c, int i) {
    const int down = Ramp("boot");
    const std::array<std::vector<std::string>, 3> shapes{
        {{"..1221...", ".122321..", "112..321.", "1.....21.", ".......4."},
         {"..121....", ".12321...", "11..21...", ".....4..."},
         {".11......", "1221.....", "...4....."}}};
    c.canvas.Rows(0, 0, shapes[size_t(i)], [&](char step) {
      return step == '4' ? Ink{Ramp("bone"), 2} : step == '.' ? Ink{} : Ink{down, step - '0'};
    });
  });
  // Over the cotton: a tuft of it, and a petal.
  Frames(writer, {"fx_fluff", 2, 5, 5}, [](Plate& c, int i) {
    const int ramp = Ramp(i ? "rose" : "bone");
    const std::array<std::vector<std::string>, 2> shapes{
        {{".33..", "3332.", ".322.", "..2.."}, {"..33.", ".332.", "32..."}}};
    c.canvas.Rows(0, 0, shapes[size_t(i)], [&](char step) { return step == '.' ? Ink{} : Ink{ramp, step - '0'}; });
  });
  Still(writer, "fx_n_note", 7, 9, [](Plate& c) {
    c.Box(4, 0, 1, 7, {White(), 4});
    c.Box(5, 1, 2, 2, {White(), 4});
    c.Oval(3, 7.4f, 2.2f, 1.6f, {White(), 4});
  });
  Still(writer, "fx_hotiron", 12, 5, [](Plate& c) {
    const int iron = Ramp("iron"), lamp = Ramp("lamp");
    for (int x = 0; x < 12; x++) c.Box(x, 1, 1, 3, x < 7 ? Ink{lamp, 4 - x / 3} : Ink{iron, 2});
  });
  for (const char* name : {"px"}) Still(writer, name, 3, 3, [](Plate& c) { c.Box(0, 0, 3, 3, {White(), 4}); });
}

}  // namespace Forge
