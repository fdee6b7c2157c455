/*
 * Builds explosions and the embers, cinders, smoke and scorch marks around a fire out of single
 * short-lived effects. Explosion sets off the rest: fire and flash at once, cinders and wisps of
 * smoke later. What comes later hangs on an effect without a picture, used as a timer, whose onEnd
 * starts the next one.
 */
#include "sim/world/Player.h"
#include "sim/world/WorldState.h"
#include "view/land/Lights.h"
#include "view/world/Effects.h"

// Explosions and what flies, glows and smokes around a fire.
namespace Dravo::View {

namespace {

constexpr Color Burnt{1, 0.9f, 0.8f, 0.5f};  // black is for pits
constexpr float SkippedStart = 0.03f;        // the world halts at a blast: its white first picture would blind
constexpr Vec2 ScorchReach{0.72f, 0.5f};     // of a mark at its own size

}  // namespace

void Effects::Embers(Vec2 p, int n, Vec2 speed, float gravity) {
  const Art::Frames& ember = Art::Seq("fx_ember", 3);
  for (int i = 0; i < n; i++) {
    // Normalizing leaves only the direction, so the embers' speed lies between speed.x and
    // speed.y.
    const Vec2 vel = Normalized(Disc()) * Random(speed.x, speed.y);
    Fx& fx = New(p, ember, Random(0.4f, 0.8f), 23500);
    fx.vel = vel;
    fx.gravity = gravity;
    fx.item.unlit = true;
  }
}

void Effects::Cinder(Vec2 p) {
  Fx& fx = New(p, Art::Seq("fx_cinder", 6), Random(0.6f, 1.3f), EmberOrder);
  fx.vel = {Random(-0.25f, 0.35f), Random(1.1f, 2.4f)};
  fx.sway = Random(-0.22f, 0.22f);
  fx.swayFreq = Random(3, 6);
  fx.item.unlit = true;
}

// Else lamplight would dye it brown.
void Effects::KeepSmokeGrey(Fx& smoke) const {
  if (!lights.Enabled()) return;
  smoke.item.unlit = true;
  // This replaces both colours whole, alpha included, so a caller that wants its own alpha must
  // set it afterwards, as Plume does.
  smoke.startColor = smoke.endColor = {0.72f, 0.73f, 0.8f};
}

Effects::Fx& Effects::Plume(Vec2 p, float life, int order) {
  Fx& fx = New(p, Art::Seq("fx_soot" + std::to_string(RandomInt(0, 2)), 9), life, order);
  fx.vel = {Random(0.25f, 0.6f), Random(1, 1.6f)};
  fx.item.flipX = Chance(0.5f);
  KeepSmokeGrey(fx);
  fx.startColor.a = 0.65f;
  fx.endColor.a = 0.5f;
  return fx;
}

void Effects::Scorch(Vec2 p, float radius) {
  // The mark grows by whole steps and is never below its own size: a radius of 1.5 gives 1, and
  // 2.2 gives 2 with the big picture. OffWalls gets the reach at that size, here 1.44 by 1.
  const float burnt = std::max(1.f, std::nearbyint(radius / 1.4f));
  const Sprite* scorch = Art::Get((burnt >= 2 ? "dc_scorch_big_" : "dc_scorch_") + std::to_string(RandomInt(0, 3)));
  const float turned = Chance(0.5f) ? 180 : 0;
  Decal(scorch, OffWalls(p, ScorchReach * burnt), turned, Burnt, ScorchOrder, Chance(0.5f), burnt);
}

void Effects::Explosion(Vec2 p, float radius) {
  constexpr float burnTime = 0.42f;
  const int size = radius < 1.3f ? 0 : radius < 1.75f ? 1 : 2;  // its pictures are as large as what they harm
  const float scale = std::max(1.f, std::nearbyint(radius / 2.2f));
  const bool flipX = Chance(0.5f);
  const Art::Frames &rim = Art::Seq("fx_boom" + std::to_string(size), 8),
                    &heart = Art::Seq("fx_heart" + std::to_string(size), 6);
  // Left when the fire is gone: its puffs are those that burnt.
  Art::Frames pall = Art::Seq("fx_pall" + std::to_string(size), 15);
  // Two empty pictures delay the pall behind the fire. It is a copy, since the shared sequence
  // must not be changed.
  pall.insert(pall.begin(), 2, nullptr);
  int order = BlastOrder - 1;
  for (const Art::Frames* frames : std::initializer_list<const Art::Frames*>{&pall, &rim, &heart}) {
    // Each picture lasts an eighth of burnTime, 0.0525 seconds, in all three layers, so they keep
    // in step: the rim burns 0.42 seconds, the heart 0.315, the pall 0.89. The order rises from
    // the pall below to the heart on top.
    Fx& fx = New(p, *frames, burnTime * float(frames->size()) / float(rim.size()), order++);
    fx.startScale = fx.endScale = scale;
    fx.item.flipX = flipX;
    fx.item.unlit = true;
    fx.age = SkippedStart;
    if (frames == &pall) KeepSmokeGrey(fx);
  }
  Flash(p, 5 * radius, {1, 0.75f, 0.35f, 0.95f}, 0.28f);
  Play(p, "fx_shock", {.frames = 6, .life = 0.34f, .order = GroundFxOrder, .scale = size < 2 ? 1.f : 2.f});
  // Runs after Explosion has returned, so radius is captured by value and the place is taken from
  // the ended effect.
  New(p, nullptr, 0.7f * burnTime, GroundFxOrder).onEnd = [this, radius](Fx& gone) {
    for (int i = 0; i < 8; i++) Cinder(gone.pos + Disc() * (0.7f * radius));
  };
  Embers(p, 12, {4, 10}, 8);
  // The wisps rise after 1.3, 2 and 2.7 seconds.
  for (int i = 1; i <= 3; i++) SmokeLater(p, 0.6f + 0.7f * float(i));
  Scorch(p, radius);
}

// A thin wisp, after a while.
void Effects::SmokeLater(Vec2 p, float wait) {
  New(p, nullptr, wait, GroundFxOrder).onEnd = [this](Fx& gone) {
    Smoke(gone.pos + Disc() * 0.4f, Up * 0.7f, {0.58f, 0.58f, 0.62f, 0.6f}, 1.2f, Order(gone.pos.y, 2));
  };
}

void Effects::Smoke(Vec2 p, Vec2 vel, Color c, float life, int order) {
  Fx& puff = New(p, Art::Seq("fx_smoke", 6), life, order);
  puff.vel = vel;
  puff.startColor = c;
  puff.endColor = c.Fade(0);
  puff.item.flipX = Chance(0.5f);
  puff.item.unlit = true;
}

}  // namespace Dravo::View
