// Burning and dripping projectiles, and the bullets of enemies.
#include <cmath>

#include "forge/effects/EffectCanvas.h"
#include "forge/effects/EffectMarks.h"

namespace Forge {

namespace {

constexpr const char* Group = "effects";

void Drops(Engine::PackWriter& writer) {
  // A drop gathers, hangs, falls and lands.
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
    c.Sprite(0, 0, drops[i], legend);
    AddStanding(writer, "st_drop_" + std::to_string(i), c.ToOutlinedImage(), Group);
  }
}

// Projectiles fly to the right; their trails differ from frame to frame.
void Shots(Engine::PackWriter& writer) {
  const int red = Ramp("i.red"), green = Ramp("i.poison"), wood = Ramp("i.wood"), silver = Ramp("i.silver"),
            bone = Ramp("i.bone"), fire = Ramp("i.fire");
  const auto add = [&](const std::string& name, int i, const EffectCanvas& c) {
    AddCentred(writer, Numbered(name, i), c.canvas.ToOutlinedImage(), Group);
  };
  // From the head at x, y back to the left.
  const auto trail = [&](EffectCanvas& c, float x, float y, float length, float width, int i,
                         const std::function<Ink(float, float)>& ink) {
    const float lean = i ? 0.16f : -0.16f;
    PaintJets(c,
              {{x, y, Pi + lean, length, width, -lean * 1.6f, 1, 0.1f},
               {x, y - 0.6f, Pi + 0.42f - lean, length * (i ? 0.5f : 0.72f), width * 0.6f, 0, 0.8f, 0.2f},
               {x, y + 0.6f, Pi - 0.42f - lean, length * (i ? 0.74f : 0.5f), width * 0.6f, 0, 0.8f, 0.2f}},
              0, 0, 1, ink);
  };
  const auto burning = [&](float heat, float along) {
    return Ink{fire, heat > 0.62f ? 4 : heat > 0.36f ? 3 : along < 0.7f ? 2 : 1};
  };
  for (int i = 0; i < 2; i++) {
    EffectCanvas pellet(11, 7);
    trail(pellet, 8, 3.5f, 8, 4.6f, i, burning);
    pellet.Circle(8, 3.5f, 2.1f, {fire, 3});
    pellet.Circle(8.3f, 3.2f, 1.2f, {fire, 4});
    add("pj_firepellet", i, pellet);

    EffectCanvas ember(10, 7);
    trail(ember, 7, 3.5f, 7, 4, i, burning);
    ember.Circle(7.2f, 3.5f, 1.7f, {fire, 4});
    add("pj_ember", i, ember);

    EffectCanvas flare(15, 9);
    trail(flare, 11, 4.5f, 11, 7, i, [&](float heat, float along) {
      return heat > 0.6f ? Ink{fire, 4} : heat > 0.4f ? Ink{red, 4} : along < 0.62f ? Ink{red, 3} : Ink{red, 2};
    });
    flare.Circle(11, 4.5f, 2.9f, {red, 4});
    flare.Circle(11.2f, 4.3f, 1.9f, {fire, 4});
    flare.Set(i ? 2.f : 1.f, i ? 2.f : 6.f, {red, 3});
    add("pj_flare", i, flare);

    EffectCanvas venom(12, 8);
    trail(venom, 8.5f, 4, 7.4f, 4.4f, i, [&](float heat, float) { return Ink{green, heat > 0.5f ? 3 : 2}; });
    venom.Circle(8.5f, 4, 2.7f, {green, 2});
    venom.Circle(8.2f, 3.6f, 1.8f, {green, 3});
    venom.Set(8, 2, {green, 4});
    venom.Set(i ? 0.f : 1.f, i ? 5.f : 2.f, {green, 2});
    add("pj_venom", i, venom);

    EffectCanvas arrow(18, 7);
    arrow.Rect(2, 3, 11, 1, {wood, 3});
    for (const float y : {2.f, 4.f}) arrow.Rect(0, y, 3, 1, {bone, 4});
    trail(arrow, 14, 3.5f, 8, 5.4f, i, burning);
    arrow.Circle(13.8f, 3.5f, 1.7f, {fire, 4});
    arrow.Rect(15, 3, 3, 1, {silver, 4});
    add("pj_firearrow", i, arrow);
  }
}

// One tapered line of a bullet. `at` and `to` are pixels behind its middle, thick and thin its width at either end; a
// hot one has a bright core.
struct Stroke {
  float at, to, thick, thin;
  bool hot = false;
  float aside = 0;  // pixels by which its end lies to the side
};
struct Bullet {
  const char* name;
  std::vector<Stroke> strokes;
};

// Enemy bullets: glowing lead with a pulsing bright core and a dark red outline. Each kind of gun has its own shape,
// which shows the direction. It is painted anew for each direction, since rotated pixel art looks ragged.
void Bullets(Engine::PackWriter& writer) {
  constexpr int ways = 32, beats = 2;
  const int fire = Ramp("i.fire"), red = Ramp("i.red");
  const std::vector<Bullet> bullets{
      {"pj_enemy", {{0, 0, 3.8f, 3.8f, true}, {0, 7, 3, 0.6f}}},
      {"pj_enemy_shot0", {{0, 0, 3.1f, 3.1f, true}, {0, 12, 2.6f, 0.5f}}},  // consecutive shots look different
      {"pj_enemy_shot1", {{0, 0, 2.6f, 2.6f, true}, {0, 9, 2.3f, 0.5f}}},
      {"pj_enemy_shot2", {{0, 0, 2.9f, 2.9f, true}, {0, 10, 2.4f, 0.5f}}},
      // Pointed: as plain lines, a row of them that comes down looked like candles.
      {"pj_enemy_slug", {{-5, 2, 1.2f, 3.5f, true}, {3, 7, 2.3f, 1.7f}}},
      {"pj_enemy_rifle", {{-2, 5, 2.7f, 2.3f, true}, {5, 13, 2, 0.5f}}},
      {"pj_enemy_tracer", {{-3, 4, 2.7f, 2.3f, true}}},
      {"pj_enemy_spirit",
       {{0, 0, 3.6f, 3.6f, true}, {1, 9, 2.2f, 0.5f, false, 4.5f}, {1, 9, 2.2f, 0.5f, false, -4.5f}}},
      {"pj_enemy_claw", {{-3, 3, 2.9f, 1.5f, true, 4.5f}, {-3, 3, 2.9f, 1.5f, true, -4.5f}}},
      {"pj_enemy_spark",
       {{0, 0, 3, 3, true},
        {0, -6, 2.2f, 0.5f},
        {0, 0, 2.2f, 0.5f, false, 6},
        {0, 0, 2.2f, 0.5f, false, -6},
        {0, 6, 2.2f, 0.5f}}},
  };
  const auto paint = [&](const Bullet& bullet, const std::string& name, int way, int beat) {
    const float a = float(way) * 2 * Pi / ways, ahead = std::cos(a), up = std::sin(a);
    const Stroke& last = bullet.strokes.back();
    const int size = 2 * int(std::hypot(last.to, last.aside) + last.thin + 3);
    const float middle = float(size) / 2, heart = beat ? 0.54f : 0.46f;
    // The distance to the nearest stroke, as a share of its width: below 1 inside.
    const auto out = [&](float x, float y, bool& hot, float* behind = nullptr) {
      const float dx = x - middle, dy = y - middle, back = dy * up - dx * ahead, off = dx * up + dy * ahead;
      float least = 9;
      for (const Stroke& s : bullet.strokes) {
        const float length = s.to - s.at, whole = length * length + s.aside * s.aside;
        const float along = whole > 0 ? std::clamp(((back - s.at) * length + off * s.aside) / whole, 0.f, 1.f) : 0;
        const float here =
            std::hypot(back - s.at - length * along, off - s.aside * along) / (s.thick + (s.thin - s.thick) * along);
        if (here >= least || (hot && least < 1)) continue;
        least = here;
        hot = s.hot;
        if (behind) *behind = along;
      }
      return least;
    };
    EffectCanvas c(size, size);
    c.Fill([&](float x, float y) {
      bool hot = false, other = false;
      float behind = 0;
      const float here = out(x, y, hot, &behind);
      if (here < 1 && hot) return Ink{fire, here < heart ? 4 : here < 0.78f ? 3 : 2};
      if (here < 1) return behind < 0.45f ? Ink{fire, 1} : Ink{red, behind < 0.75f ? 2 : 1};  // the tail is darker
      const bool edge =
          out(x - 1, y, other) < 1 || out(x + 1, y, other) < 1 || out(x, y - 1, other) < 1 || out(x, y + 1, other) < 1;
      return edge ? Ink{red, 0} : Ink{};
    });
    AddCentred(writer, name, c.canvas.ToImage(), Group);
  };
  for (const Bullet& bullet : bullets) {
    for (int i = 0; i < ways * beats; i++) paint(bullet, Numbered(bullet.name, i), i / beats, i % beats);
  }
  paint(bullets.front(), "pj_enemy", 3 * ways / 4, 0);  // from above
}

}  // namespace

void Fires(Engine::PackWriter& writer) {
  Drops(writer);
  Shots(writer);
  Bullets(writer);
}

}  // namespace Forge
