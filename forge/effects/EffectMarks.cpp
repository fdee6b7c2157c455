#include "forge/effects/EffectMarks.h"

#include <cmath>
#include <functional>

#include "forge/Canvas.h"
#include "forge/Solid.h"
#include "forge/effects/EffectCanvas.h"

namespace Forge {

namespace {

constexpr const char* Group = "effects";

// A light or a shadow that fades with the distance from its middle, in a few visible steps.
Engine::Image FadingLight(int w, int h, Engine::Rgba colour, int steps,
                          const std::function<float(float u, float v)>& alpha) {
  Engine::Image image(w, h);
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) {
      const float u = (float(x) + 0.5f) / float(w) * 2 - 1, v = (float(y) + 0.5f) / float(h) * 2 - 1;
      const float a = std::clamp(alpha(u, v), 0.f, 1.f);
      image.At(x, y) = {colour.r, colour.g, colour.b,
                        uint8_t(std::ceil(a * float(steps)) / float(steps) * float(colour.a))};
      if (a <= 0) image.At(x, y).a = 0;
    }
  }
  return image;
}

// A stain with a ragged edge; `shine` is its highlight.
Canvas Stain(int w, int h, int ramp, int step, int seed, float ragged, int shine) {
  Canvas c(w, h);
  c.Fill([&](int x, int y) {
    const float u = (float(x) + 0.5f - float(w) / 2) / (float(w) / 2),
                v = (float(y) + 0.5f - float(h) / 2) / (float(h) / 2);
    const float a = std::atan2(v, u), r = std::hypot(u, v);
    const float edge = 1 - ragged * Noise(std::cos(a) * 2.2f + 9, std::sin(a) * 2.2f + 9, seed);
    if (r > edge) return Ink{};
    if (shine && r > edge * 0.5f && r < edge * 0.72f && a < -1.3f && a > -2.9f) return Ink{ramp, step + shine};
    return Ink{ramp, r > edge - 0.14f ? step - 1 : step};
  });
  return c;
}

constexpr float GroundSquash = 0.6f;  // height of a circle on the ground, for a width of 1

// A pool of blood with a highlight at its upper left.
void Pool(EffectCanvas& c, float x, float y, float reach, int seed) {
  const int blood = Ramp("i.blood");
  c.Fill([&](float px, float py) {
    const float u = (px - x) / reach, v = (py - y) / (reach * GroundSquash), a = std::atan2(v, u);
    const float in = 0.62f + 0.65f * Noise(std::cos(a) * 1.4f + 9, std::sin(a) * 1.4f + 9, seed) - std::hypot(u, v);
    if (in < 0) return Ink{};
    return Ink{blood, in > 0.22f && std::hypot(u + 0.25f, v + 0.3f) < 0.42f ? 2 : 1};
  });
}

void Stains(Engine::PackWriter& writer) {
  const int blood = Ramp("i.blood"), coal = Ramp("coal"), amber = Ramp("copper"), water = Ramp("water");
  // A pool, and drops in the direction of the shot: one picture for each of eight directions.
  constexpr int ways = 8;
  AddAnimation(writer, {"dc_blood", ways, 36, 26, DisplaySize::Both}, [&](EffectCanvas& c, int i) {
    const float a = float(i) * 2 * Pi / ways, ahead = std::cos(a), down = -GroundSquash * std::sin(a);
    Pool(c, 18 - 3 * ahead, 13 - 3 * down, 4.6f + Hash(i, 1, 3), i);
    constexpr std::array<float, 4> far{6.5f, 8.5f, 12, 14}, size{1.9f, 1.1f, 1.4f, 0.8f};
    for (size_t k = 0; k < far.size(); k++) {
      const float aside = 9 * (Hash(int(k), i, 8) - 0.5f), out = far[k] + 2 * Hash(int(k), i, 9) - 1;
      c.Ellipse(18 + ahead * out + down * aside, 13 + down * out + GroundSquash * ahead * aside, size[k] * 1.25f,
                size[k] * 0.85f, {blood, 1});
    }
  });
  // Scorch marks: burnt ground with ash in its middle and rays of soot around it.
  const auto scorch = [&](EffectCanvas& c, int i) {
    std::vector<Jet> driven;
    const int tongues = 15 - 3 * i;  // fewer rays are broader
    const float throws = 2.3f * float(i) + 0.4f;
    for (int k = 0; k < tongues; k++) {
      const float a = (float(k) + 0.8f * Hash(k, i, 2)) * 2 * Pi / float(tongues);
      const float with = i ? 0.76f + 0.24f * std::cos(a - throws) : 1;
      driven.push_back({24, 17, a, (12 + 13 * Hash(k, i, 3)) * with * (0.72f + 0.28f * std::abs(std::cos(a))),
                        4.6f + 2.2f * float(i) + 3 * Hash(k, i, 4), 0, 1, 0.4f});
    }
    PaintJets(c, driven, 1.6f, 0, 4 + i, [&](float heat, float along) {
      return along > 0.6f && heat < 0.28f ? Ink{} : Ink{coal, along < 0.42f ? 0 : heat > 0.3f ? 1 : 2};
    });
    c.Fill([&](float x, float y) {
      const float r = std::hypot((x - 24) / 24, (y - 17) / 17), ash = Noise(x * 0.3f, y * 0.4f, 9 + i);
      if (r < 0.3f + 0.25f * ash) return Ink{coal, ash > 0.64f ? 2 : ash > 0.4f ? 1 : 0};
      return r < 1 && Hash(int(x), int(y), i + 4) > 0.84f + 0.16f * r ? Ink{coal, 1} : Ink{};
    });
    RemoveStrayPixels(c.canvas);
  };
  AddAnimation(writer, {"dc_scorch", 3, 48, 34, DisplaySize::Both}, scorch);
  for (int i = 0; i < 3; i++) {
    const std::string n = std::to_string(i);
    // Bullet holes in walls, lit at their lower edge.
    static const std::array<std::vector<std::string>, 3> holes{{{".dd..", "dkkd.", "dkkkl", ".dkl.", "..l.."},
                                                                {"..dd.", ".dkkl", "dkkkl", ".lkl.", "..l.."},
                                                                {".ddd.", "dkkkd", ".kkkl", ".lll."}}};
    Canvas hole(5, 5);
    hole.Sprite(0, 0, holes[size_t(i)], [&](char k) {
      return k == 'k' ? Ink{coal, 0} : k == 'd' ? Ink{coal, 1} : k == 'l' ? Ink{coal, 3} : Ink{};
    });
    AddCentred(writer, "dc_hole_" + n, hole.ToImage(), Group);
    // Spilt liquids: a thin, see-through film with level highlights.
    const auto spilt = [&](const std::string& name, int ramp, int step, int seed, float share, Ink far, Ink near) {
      const Canvas film = Stain(28, 14, ramp, step, seed, 0.34f, 0);
      Canvas c(28, 20);
      c.Fill([&](int x, int y) { return film.Get(x, y - 3); });
      c.Rect(8 + i, 7, 7, 1, far);
      c.Rect(14 - i, 12, 5, 1, near);
      AddCentred(writer, name + n, SmokeImage(c, ramp, share), Group);
    };
    spilt("hz_oil_", coal, 1, 4 + i, 0.6f, {Ramp("army"), 3}, {Ramp("plum"), 3});
    spilt("hz_whiskey_", amber, 2, 7 + i, 0.7f, {amber, 4}, {amber, 3});
  }
  AddCentred(writer, "dc_puddle_0", Stain(28, 20, water, 2, 12, 0.3f, 2).ToImage(), Group);
}

void Traps(Engine::PackWriter& writer) {
  const int iron = Ramp("iron"), steel = Ramp("steel"), sand = Ramp("desert.ground"), rust = Ramp("rust");
  // A bear trap: open, with its teeth pointing up, and shut.
  Canvas open(26, 21), shut(24, 12);
  open.Fill([&](int x, int y) {
    const float u = (float(x) + 0.5f - 13) / 11, v = (float(y) + 0.5f - 12) / 7.4f, r = std::hypot(u, v);
    return r < 1 && r > 0.74f ? Ink{iron, v < 0 ? 3 : 2} : Ink{};
  });
  open.Rect(0, 10, 3, 5, {rust, 3});  // springs
  open.Rect(23, 10, 3, 5, {rust, 2});
  open.Line(3, 12, 23, 12, {iron, 1}, 1.5f);
  open.Rect(10, 11, 6, 3, {rust, 2});  // the trigger plate
  open.Rect(10, 11, 5, 1, {rust, 4});
  const auto tooth = [&](int x, int foot) {
    open.Rect(x, foot - 4, 1, 5, {steel, 4});
    open.Rect(x + 1, foot - 2, 1, 3, {steel, 3});
    open.Rect(x - 1, foot - 1, 1, 2, {steel, 2});
  };
  for (const int x : {6, 10, 15, 19}) tooth(x, x < 8 || x > 17 ? 7 : 5);
  for (const int x : {4, 8, 12, 17, 21}) tooth(x, x < 6 || x > 19 ? 16 : x < 10 || x > 15 ? 18 : 19);
  shut.Rect(1, 5, 22, 3, {iron, 2});
  for (int i = 0; i < 9; i++) shut.Rect(3 + i * 2, i % 2 ? 3 : 5, 1, 5, {steel, 3 + i % 2});
  shut.Rect(0, 4, 2, 5, {iron, 3});
  shut.Rect(22, 4, 2, 5, {iron, 3});
  AddCentred(writer, "hz_trap", open.ToOutlinedImage(), Group);
  AddCentred(writer, "hz_trap_closed", shut.ToOutlinedImage(), Group);

  for (int i = 0; i < 4; i++) {
    Canvas sink(64, 48);
    sink.Fill([&](int x, int y) {
      const float u = (float(x) + 0.5f - 32) / 32, v = (float(y) + 0.5f - 24) / 24, r = std::hypot(u, v);
      if (r > 1 - 0.12f * Noise(float(x) * 0.2f, float(y) * 0.2f, 3) - 0.26f * Hash(x / 2, y, 3)) return Ink{};
      const float arm = std::fmod(std::atan2(v, u) / Pi + r * 2.4f + float(i) * 0.25f + 8, 1.f);
      return Ink{sand, r < 0.12f || arm < 0.2f ? 0 : arm < 0.3f ? 4 : 1};  // spiral furrows with a lit edge
    });
    // Half transparent, so that it looks like moving ground and not like something on it.
    const Engine::Image film = SmokeImage(sink, sand, 0.5f);
    AddCentred(writer, "hz_quicksand_" + std::to_string(i), film, Group);
    if (i == 0) AddCentred(writer, "hz_quicksand", film, Group);

    Canvas fall(34, 26);
    const int white = Ramp("white");
    fall.Fill([&](int x, int y) {
      const float r = std::hypot((float(x) + 0.5f - 17) / (17 - float(i)), (float(y) + 0.5f - 13) / (13 - float(i)));
      const float a = std::atan2(float(y) - 13, float(x) - 17);
      const bool dash = std::fmod(a * 8 / Pi + 16, 2.f) < 1.3f;
      return (r < 1 && r > 0.87f && dash) || r < 0.16f ? Ink{white, 4} : Ink{};
    });
    AddCentred(writer, "hz_rockfall_" + std::to_string(i), fall.ToImage(), Group);
  }

  // A rock that has fallen.
  const int stone = Ramp("stone");
  Model rock;
  const auto piece = [&](Vec3 at, Vec3 half, float yaw) {
    rock.Box(at, half, half.z * 0.45f, stone, yaw).pattern = Pattern::Rough;
  };
  piece({0, 0, 0.14f}, {0.36f, 0.28f, 0.22f}, 0.3f);
  piece({-0.14f, 0.06f, 0.36f}, {0.2f, 0.17f, 0.14f}, 0.9f);
  piece({0.22f, -0.08f, 0.08f}, {0.22f, 0.22f, 0.15f}, 1.1f);
  Add(writer, "hz_rock", Render(rock, {46, 36, 12, {}}), 23, 24, Group);
}

// Evening light on the floor behind a door. v runs from the far end of the light, at -1, to the threshold.
void DoorLight(Engine::PackWriter& writer) {
  AddStanding(writer, "fx_doorlight",
              FadingLight(64, 56, {255, 226, 178, 255}, 20,
                          [](float u, float v) {
                            const float near = (v + 1) / 2;
                            return std::abs(u) < 0.62f + 0.3f * near ? 0.62f * near * std::sqrt(near) : 0;
                          }),
              Group);
}

void Lights(Engine::PackWriter& writer) {
  const Engine::Rgba white{255, 255, 255, 255};
  AddCentred(writer, "fx_shadow",
             FadingLight(32, 14, {18, 8, 20, 120}, 2, [](float u, float v) { return 0.98f - std::hypot(u, v); }),
             Group);
  for (int i = 0; i < 4; i++) {
    const float pulse = 0.9f + 0.1f * std::sin(float(i) * Pi / 2);
    AddCentred(writer, "fx_aura_" + std::to_string(i),
               FadingLight(34, 34, white, 5, [&](float u, float v) { return (pulse - std::hypot(u, v)) * 0.9f; }),
               Group);
  }
  AddCentred(writer, "fx_spot",
             FadingLight(56, 192, white, 16,
                         [](float u, float v) {
                           const float width = 0.45f + 0.5f * (v + 1) / 2;
                           return (1 - std::abs(u) / width) * 0.7f * (v + 1) / 2 * (v > 0.94f ? 0.6f : 1);
                         }),
             Group);
  DoorLight(writer);
  writer.AddPicture("Art/fx_disc",
                    FadingLight(256, 256, white, 255, [](float u, float v) { return (1 - std::hypot(u, v)) * 90; }),
                    {{128, 128}, 32, {}, true}, "disc");
}

// Of a compass, painted anew for each way it points, or turning would break its pixels. It begins in the east and goes
// round counter-clockwise. A ridge runs along it: the side towards the upper left is lit.
void Needle(Engine::PackWriter& writer) {
  constexpr int ways = 32, size = 29;
  constexpr float tip = 13.5f, tail = 9.5f, wide = 4;
  const int brass = Ramp("brass"), steel = Ramp("steel");
  for (int i = 0; i < ways; i++) {
    const float a = 2 * Pi * float(i) / ways, dx = std::cos(a), dy = -std::sin(a);
    Canvas c(size, size);
    c.Fill([&](int x, int y) {
      const float u = float(x - size / 2), v = float(y - size / 2), along = u * dx + v * dy, aside = v * dx - u * dy;
      const float left = 1 - std::abs(along) / (along > 0 ? tip : tail);
      if (left < 0 || std::abs(aside) > std::max(0.6f, wide * left)) return Ink{};
      const bool lit = (aside > 0) == (dx - dy < 0);
      return along > 0 ? Ink{brass, lit ? 4 : 3} : Ink{steel, lit ? 2 : 1};
    });
    AddCentred(writer, Numbered("ui_needle", i), c.ToOutlinedImage(), Group);
  }
}

void Signs(Engine::PackWriter& writer) {
  const int white = Ramp("white"), cream = Ramp("bone");
  const auto rows = [&](const char* name, const std::vector<std::string>& picture, int ramp, bool rim) {
    Canvas c(int(picture[0].size()), int(picture.size()));
    c.Sprite(0, 0, picture, [&](char k) {
      return k == '#' ? Ink{ramp, 4} : k == '+' ? Ink{ramp, 2} : k == 'o' ? Ink{ramp, 0} : Ink{};
    });
    AddCentred(writer, name, rim ? c.ToOutlinedImage() : c.ToImage(), Group);
  };
  rows("ui_skull",
       {"..#####..", ".#######.", "#########", "#oo###oo#", "#oo###oo#", "####o####", ".##+#+##.", "..#o#o#..",
        "..#####.."},
       white, true);
  rows("ui_doorarrow",
       {".........##.........", "........####........", ".......######.......", ".....##########.....",
        "...##############...", ".######......######.", "####............####", ".........##.........",
        ".......######.......", ".....####..####.....", "...####......####...", ".###............###."},
       cream, false);
}

}  // namespace

void Marks(Engine::PackWriter& writer) {
  Stains(writer);
  Traps(writer);
  Lights(writer);
  Signs(writer);
  Needle(writer);
}

}  // namespace Forge
