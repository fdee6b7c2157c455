// Debris and other particles.
#include <array>
#include <cmath>

#include "forge/effects/EffectCanvas.h"
#include "forge/effects/EffectMarks.h"

namespace Forge {

namespace {

void Circle(EffectCanvas& c, float x, float y, float rx, float ry, float thick, Ink ink) {
  c.Fill([&](float px, float py) {
    const float d = std::hypot((px - x) / rx, (py - y) / ry);
    return d <= 1 && d >= 1 - thick / std::min(rx, ry) ? ink : Ink{};
  });
}

}  // namespace

void Bits(Engine::PackWriter& writer) {
  for (const char* name : {"fx_glint", "fx_glint_0"}) {
    AddStill(writer, name, 7, 7, [](EffectCanvas& c) {
      c.Rect(3, 0, 1, 7, {WhiteRamp(), 4});
      c.Rect(0, 3, 7, 1, {WhiteRamp(), 4});
      c.Rect(2, 2, 3, 3, {WhiteRamp(), 4});
    });
  }
  AddStill(writer, "fx_ring", 32, 32, [](EffectCanvas& c) { Circle(c, 16, 16, 16, 16, 1.5f, {WhiteRamp(), 4}); });

  const int brass = Ramp("brass"), red = Ramp("danger");
  const auto tumbling = [&](const char* name, int w, int h, float length, int body) {
    const auto paint = [&](EffectCanvas& c, float a) {
      const float x = float(w) / 2, y = float(h) / 2, dx = std::cos(a) * length, dy = std::sin(a) * length;
      c.Line(x - dx, y - dy, x + dx, y + dy, {body, 3}, 2);
      c.Set(x - dx, y - dy, {brass, 4});
      c.Set(x + dx * 0.9f, y + dy * 0.9f, {body, 1});
    };
    AddAnimation(writer, {name, 4, w, h}, [&](EffectCanvas& c, int i) { paint(c, float(i) * Pi / 4); });
    AddStill(writer, name, w, h, [&](EffectCanvas& c) { paint(c, 0); });
  };
  tumbling("fx_casing", 5, 5, 1.5f, brass);
  tumbling("fx_shell", 6, 6, 2, red);
  // Pieces of broken props, in three sizes.
  AddAnimation(writer, {"fx_plank", 3, 12, 5}, [](EffectCanvas& c, int i) {
    const int plank = Ramp("plank");
    const float length = i == 0 ? 10 : i == 1 ? 6 : 4, thick = i == 2 ? 2 : 3, x = std::floor((12 - length) / 2);
    c.Rect(x, 1, length, thick, {plank, 2});
    c.Rect(x, 1, length - 1, 1, {plank, 3});
    c.Set(x + length, 2, {plank, 3});
    c.Set(x - 1, thick, {plank, 1});
    if (i == 0) c.Rect(3, 3, 6, 1, {plank, 1});
  });
  // Grey, since the game tints them in the prop's colour.
  AddAnimation(writer, {"fx_chip", 3, 5, 4}, [](EffectCanvas& c, int i) {
    c.Rect(1, 1, i == 0 ? 3 : 2, i == 2 ? 1 : 2, {WhiteRamp(), 3});
    c.Set(1, 1, {WhiteRamp(), 4});
    if (i < 2) c.Set(i == 0 ? 3 : 2, 2, {WhiteRamp(), 1});
    if (i == 0) c.Set(0, 2, {WhiteRamp(), 2});
  });
  AddAnimation(writer, {"fx_feather", 3, 9, 6}, [](EffectCanvas& c, int i) {
    static const std::array<std::vector<std::string>, 3> shapes{
        {{"..1221...", ".122321..", "112..321.", "1.....21.", ".......4."},
         {"..121....", ".12321...", "11..21...", ".....4..."},
         {".11......", "1221.....", "...4....."}}};
    c.canvas.Sprite(0, 0, shapes[size_t(i)], [](char step) {
      return step == '4' ? Ink{Ramp("bone"), 2} : step == '.' ? Ink{} : Ink{Ramp("boot"), step - '0'};
    });
  });
  AddStill(writer, "fx_n_note", 7, 9, [](EffectCanvas& c) {
    c.Rect(4, 0, 1, 7, {WhiteRamp(), 4});
    c.Rect(5, 1, 2, 2, {WhiteRamp(), 4});
    c.Ellipse(3, 7.4f, 2.2f, 1.6f, {WhiteRamp(), 4});
  });
  AddStill(writer, "fx_hotiron", 12, 5, [](EffectCanvas& c) {
    const int iron = Ramp("iron"), lamp = Ramp("lamp");
    for (int x = 0; x < 12; x++) c.Rect(x, 1, 1, 3, x < 7 ? Ink{lamp, 4 - x / 3} : Ink{iron, 2});
  });
  for (const char* name : {"px"})
    AddStill(writer, name, 3, 3, [](EffectCanvas& c) { c.Rect(0, 0, 3, 3, {WhiteRamp(), 4}); });
}

}  // namespace Forge
