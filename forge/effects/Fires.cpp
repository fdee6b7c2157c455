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

// An enemy's bullet: glowing lead with a core that pulses, and a dark red rim.
void EnemyBullet(Engine::PackWriter& writer) {
  constexpr float middle = 6, radius = 3.8f, hearts[] = {0.46f, 0.52f, 0.58f, 0.52f};
  const int fire = Ramp("i.fire"), red = Ramp("i.red");
  for (int i = 0; i < 4; i++) {
    EffectCanvas c(12, 12);
    c.Fill([&](float x, float y) {
      const float out = std::hypot(x - middle, y - middle) / radius;
      if (out < 1) return Ink{fire, out < hearts[i] ? 4 : out < 0.78f ? 3 : 2};
      return out < 1.3f ? Ink{red, 0} : Ink{};
    });
    AddCentred(writer, Numbered("pj_enemy", i), c.canvas.ToImage(), Group);
  }
}

}  // namespace

void Fires(Engine::PackWriter& writer) {
  Drops(writer);
  Shots(writer);
  EnemyBullet(writer);
}

}  // namespace Forge
