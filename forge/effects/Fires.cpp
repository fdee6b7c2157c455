// What burns: the ground, bodies, shots.
#include <cmath>

#include "forge/effects/Billow.h"
#include "forge/effects/Marks.h"

namespace Forge {

namespace {

constexpr const char* Group = "effects";

// One flame of a fire. It swells, is drawn out, lets its tip go, and starts again at its own time.
struct Flame {
  float x, height, width, start;
};

// at runs from 0 to 1 and comes round.
void Burn(Canvas& c, const std::vector<Flame>& flames, float at, float floor, int seed) {
  std::vector<float> heat(size_t(c.w * c.h), -1);
  const float foot = float(c.h) - floor;
  for (int y = 0; y < c.h; y++) {
    for (int x = 0; x < c.w; x++) {
      float& best = heat[size_t(y * c.w + x)];
      for (const Flame& f : flames) {
        const float t = std::fmod(at + f.start, 1.f), tall = f.height * (0.74f + 0.26f * std::sin(2 * Pi * t));
        const float v = (foot - float(y) - 0.5f) / tall;
        if (v < -0.1f) continue;
        // The rim licks upward: its waves climb once or twice a round, so that the last frame leads into the first.
        const float wave = std::sin(2 * Pi * (v * 1.3f - at * 2 + f.start * 3)),
                    sway = (0.5f + 2.1f * v) * std::sin(2 * Pi * (v * 0.7f - at + f.start));
        const float u = float(x) + 0.5f - f.x - sway * f.width * 0.13f;
        const auto shape = [&](float along, float scale) {
          if (along < 0 || along > 1) return -1.f;
          const float half = f.width / 2 * scale *
                             (along < 0.22f ? 0.8f + 0.9f * along : std::pow((1 - along) / 0.78f, 0.85f)) *
                             (1 + 0.2f * wave);
          return half < 0.35f ? -1.f : 1 - std::abs(u) / half;
        };
        const float body = shape(std::max(0.f, v), 1),
                    flick = shape((v - 0.72f - 0.62f * t) / 0.42f, 0.42f * (1.2f - t));
        if (body > 0) best = std::max(best, 0.1f + 0.95f * std::pow(body, 0.75f) * (1.12f - 0.8f * v));
        if (flick > 0 && t < 0.7f) best = std::max(best, 0.12f + 0.3f * flick * (1 - t));
      }
    }
  }
  c.Fill([&](int x, int y) {
    const float own = heat[size_t(y * c.w + x)];
    if (own < 0) return Ink{};
    const float grain = Noise(float(x) * 0.34f, float(y) * 0.26f + at * 8, seed, 8);
    return Glow(std::clamp(own * 0.78f + 0.2f * (grain - 0.5f), 0.02f, 0.9f));
  });
  Tidy(c);
}

void Standing(
    Engine::PackWriter& writer, const std::string& name, int frames, int w, int h,
    const std::function<void(Canvas&, int)>& paint,
    const std::function<void(Engine::Image&)>& below = [](Engine::Image&) {}) {
  for (int i = 0; i < frames; i++) {
    Canvas c(w, h);
    paint(c, i);
    Engine::Image image = c.Plain();
    below(image);
    AddStanding(writer, name + "_" + std::to_string(i), image, Group);
    if (i == 0) AddStanding(writer, name, image, Group);
  }
}

// Singed ground under the flames, in two thin steps: black would look like a hole.
void Singe(Engine::Image& image) {
  for (int y = 28; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) {
      const float u = (float(x) + 0.5f - 16) / 15.5f, v = (float(y) + 0.5f - 35.5f) / 4.5f,
                  far = u * u + v * v + 0.4f * Noise(float(x) * 0.6f, float(y) * 0.8f, 3);
      if (image.At(x, y).a == 0 && far < 1.15f) image.At(x, y) = {66, 36, 22, uint8_t(far < 0.8f ? 96 : 52)};
    }
  }
}

void OnGround(Engine::PackWriter& writer) {
  // Thin, with gaps between: where fires stand side by side, each flame has to be seen, and the ground.
  const std::vector<Flame> behind{{10, 24, 6.5f, 0.1f}, {22.5f, 26, 7, 0.62f}},
      front{{16, 33, 10, 0.35f}, {5.5f, 15, 6, 0.8f}, {27, 17, 6, 0.05f}};
  Standing(
      writer, "hz_fire", 8, 32, 40,
      [&](Canvas& c, int i) {
        const float at = float(i) / 8;
        // Coals that breathe.
        c.Fill([&](int x, int y) {
          const float u = (float(x) + 0.5f - 16) / 14.5f, v = (float(y) + 0.5f - 35.5f) / 4.2f,
                      n = Noise(float(x) * 0.6f, float(y) * 0.8f, 3);
          if (u * u + v * v > 0.75f + 0.4f * n) return Ink{};
          const float glow = Scatter(x, y, 6) + 0.3f * std::sin(2 * Pi * (at + Scatter(x, y, 7)));
          return glow > 0.95f ? Glow(0.5f) : glow > 0.8f ? Glow(0.2f) : Ink{};
        });
        Burn(c, behind, at, 6.5f, 5);
        Burn(c, front, at, 3.5f, 6);
        for (int k = 0; k < 5; k++) {
          const float t = std::fmod(at + Scatter(k, 1, 4), 1.f),
                      x = 5 + 22 * Scatter(k, 2, 4) + 2 * std::sin(2 * Pi * t + float(k)), y = 24 - 23 * t;
          if (t < 0.9f) c.Put(x, y, Glow(0.85f - 0.6f * t));
        }
      },
      Singe);
}

void OnBodies(Engine::PackWriter& writer) {
  // By hand: at this size every pixel counts.
  const auto hot = [](char k) {
    static const int fire = Ramp("fire"), lamp = Ramp("lamp");
    return k == '.' ? Ink{} : k == 'Y' ? Ink{lamp, 4} : k == 'y' ? Ink{lamp, 3} : Ink{fire, k - '0'};
  };
  const std::vector<std::vector<std::string>> flames{{
                                                         "....1....",
                                                         "....2....",
                                                         "...22..1.",
                                                         "...232...",
                                                         ".1.2332..",
                                                         ".223332..",
                                                         ".2333y32.",
                                                         "223yyy32.",
                                                         "23yYYy322",
                                                         "13yYYYy31",
                                                         ".23YYy32.",
                                                         "..13331..",
                                                     },
                                                     {
                                                         "...1.....",
                                                         ".........",
                                                         "...21....",
                                                         "..122....",
                                                         "..2332.1.",
                                                         "..23322..",
                                                         ".233y332.",
                                                         ".23yyy321",
                                                         "23yYYy332",
                                                         "13yYYYy32",
                                                         ".23yYYy1.",
                                                         "..13331..",
                                                     },
                                                     {
                                                         ".........",
                                                         ".....1...",
                                                         "..1......",
                                                         "....21...",
                                                         "...2321..",
                                                         ".1.23332.",
                                                         ".2233y32.",
                                                         "1233yy322",
                                                         "23yyYYy32",
                                                         "13yYYYy31",
                                                         ".23YYy32.",
                                                         "..13331..",
                                                     },
                                                     {
                                                         ".....1...",
                                                         "....21...",
                                                         "....22...",
                                                         "..1.232..",
                                                         "....2332.",
                                                         ".1223332.",
                                                         ".2333y32.",
                                                         ".23yyy332",
                                                         "123yYYy32",
                                                         "23yYYYy31",
                                                         ".13yYYy2.",
                                                         "..13331..",
                                                     }};
  Standing(writer, "st_flame", 4, 9, 12, [&](Canvas& c, int i) { c.Rows(0, 0, flames[size_t(i)], hot); });
  // Gathers, hangs, lets go, lands.
  const auto legend = [](char k) {
    static const int drop = Ramp("i.poison");
    return k == '.' ? Ink{} : Ink{drop, k - '0'};
  };
  const std::vector<std::vector<std::string>> drops{{"........", "........", "........", "..2222..", ".234322.",
                                                     ".243322.", ".233221.", "..2211..", "........", "........"},
                                                    {"........", "...2....", "...22...", "..2322..", ".234322.",
                                                     ".243322.", ".233221.", "..2211..", "........", "........"},
                                                    {"...2....", "........", "....2...", "...32...", "..2432..",
                                                     ".243322.", ".233322.", ".232221.", "..2211..", "........"},
                                                    {"........", "........", "...2....", "........", ".2....3.",
                                                     "...33...", "2.2432.2", ".2333322", ".2222221", "..1111.."}};
  for (size_t i = 0; i < drops.size(); i++) {
    Canvas c(8, 10);
    c.Rows(0, 0, drops[i], legend);
    AddStanding(writer, "st_drop_" + std::to_string(i), c.Outlined(), Group);
  }
}

// Shots that burn or drip fly to the right and trail what they lose; no two frames trail alike.
void Shots(Engine::PackWriter& writer) {
  const int red = Ramp("i.red"), green = Ramp("i.poison"), wood = Ramp("i.wood"), silver = Ramp("i.silver"),
            bone = Ramp("i.bone"), fire = Ramp("i.fire");
  const auto add = [&](const std::string& name, int i, const Plate& c) {
    AddCentred(writer, name + "_" + std::to_string(i), c.canvas.Outlined(), Group);
  };
  // From the head at x, y back to the left.
  const auto trail = [&](Plate& c, float x, float y, float length, float width, int i,
                         const std::function<Ink(float, float)>& ink) {
    const float lean = i ? 0.16f : -0.16f;
    Tongues(c,
            {{x, y, Pi + lean, length, width, -lean * 1.6f, 1, 0.1f},
             {x, y - 0.6f, Pi + 0.42f - lean, length * (i ? 0.5f : 0.72f), width * 0.6f, 0, 0.8f, 0.2f},
             {x, y + 0.6f, Pi - 0.42f - lean, length * (i ? 0.74f : 0.5f), width * 0.6f, 0, 0.8f, 0.2f}},
            0, 0, 1, ink);
  };
  const auto burning = [&](float heat, float along) {
    return Ink{fire, heat > 0.62f ? 4 : heat > 0.36f ? 3 : along < 0.7f ? 2 : 1};
  };
  for (int i = 0; i < 2; i++) {
    Plate pellet(11, 7);
    trail(pellet, 8, 3.5f, 8, 4.6f, i, burning);
    pellet.Disc(8, 3.5f, 2.1f, {fire, 3});
    pellet.Disc(8.3f, 3.2f, 1.2f, {fire, 4});
    add("pj_firepellet", i, pellet);

    Plate ember(10, 7);
    trail(ember, 7, 3.5f, 7, 4, i, burning);
    ember.Disc(7.2f, 3.5f, 1.7f, {fire, 4});
    add("pj_ember", i, ember);

    Plate flare(15, 9);
    trail(flare, 11, 4.5f, 11, 7, i, [&](float heat, float along) {
      return heat > 0.6f ? Ink{fire, 4} : heat > 0.4f ? Ink{red, 4} : along < 0.62f ? Ink{red, 3} : Ink{red, 2};
    });
    flare.Disc(11, 4.5f, 2.9f, {red, 4});
    flare.Disc(11.2f, 4.3f, 1.9f, {fire, 4});
    flare.Put(i ? 2.f : 1.f, i ? 2.f : 6.f, {red, 3});
    add("pj_flare", i, flare);

    Plate venom(12, 8);
    trail(venom, 8.5f, 4, 7.4f, 4.4f, i, [&](float heat, float) { return Ink{green, heat > 0.5f ? 3 : 2}; });
    venom.Disc(8.5f, 4, 2.7f, {green, 2});
    venom.Disc(8.2f, 3.6f, 1.8f, {green, 3});
    venom.Put(8, 2, {green, 4});
    venom.Put(i ? 0.f : 1.f, i ? 5.f : 2.f, {green, 2});
    add("pj_venom", i, venom);

    Plate arrow(18, 7);
    arrow.Box(2, 3, 11, 1, {wood, 3});
    for (const float y : {2.f, 4.f}) arrow.Box(0, y, 3, 1, {bone, 4});
    trail(arrow, 14, 3.5f, 8, 5.4f, i, burning);
    arrow.Disc(13.8f, 3.5f, 1.7f, {fire, 4});
    arrow.Box(15, 3, 3, 1, {silver, 4});
    add("pj_firearrow", i, arrow);
  }
  // Seen on every floor: a round coal in a red rim whose heart beats and whose edge licks round.
  for (int i = 0; i < 4; i++) {
    constexpr std::array<float, 4> heart{1.8f, 2.4f, 2.8f, 2.2f};
    Plate c(10, 10);
    c.Fill([&](float x, float y) {
      const float dx = x - 5, dy = y - 5, d = std::hypot(dx, dy),
                  lick = 0.35f * std::sin(3 * std::atan2(dy, dx) + float(i) * Pi / 2);
      if (d > 5.02f) return Ink{};
      if (std::hypot(dx + 0.5f, dy + 0.5f) < heart[size_t(i)]) return Ink{fire, 4};
      return Ink{fire, d < 3.5f + lick ? 2 : 1};
    });
    add("pj_enemy", i, c);
    if (i == 0) AddCentred(writer, "pj_enemy", c.canvas.Outlined(), Group);
  }
}

}  // namespace

void Fires(Engine::PackWriter& writer) {
  OnGround(writer);
  OnBodies(writer);
  Shots(writer);
}

}  // namespace Forge
