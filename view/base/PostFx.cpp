/*
 * Computes the colour grading of the stage. SetBiome and Neutral choose a target, Hit and Rodeo
 * add passing effects, and Update moves the current values and writes them to the stage's grade.
 * SetRim and DarkensForHud rely on what the last Update left there. All state is shared by the
 * whole namespace.
 */
#include "view/base/PostFx.h"

#include "engine/App.h"
#include "sim/base/List.h"
#include "view/base/Common.h"

namespace Dravo::View::PostFx {

namespace {

struct Grading {
  Color filter;
  float exposure = 0, saturation = 0, contrast = 0;
  float vignette = 0.26f;
};

struct StopGrading {
  Biome stop;
  Grading grading;
};
constexpr StopGrading Gradings[] = {
    {Biome::Desert, {{1, 0.97f, 0.9f}, 0.1f, 6, 8, 0.26f}},
    {Biome::Town, {{1, 0.94f, 0.86f}, 0, 0, 10, 0.26f}},
    {Biome::Forest, {{0.78f, 0.9f, 0.86f}, -0.25f, -4, 12, 0.32f}},
    {Biome::Plantation, {{1, 0.87f, 0.7f}, -0.05f, 8, 8, 0.26f}},
    {Biome::City, {{0.74f, 0.78f, 0.96f}, -0.32f, -6, 14, 0.32f}},
    {Biome::Mine, {{0.86f, 0.8f, 0.74f}, -0.05f, -4, 11, 0.34f}},
    {Biome::Canyon, {{1, 0.8f, 0.74f}, -0.08f, 14, 16, 0.26f}},
    {Biome::Bayou, {{0.88f, 0.97f, 0.88f}, -0.04f, -2, 8, 0.26f}},
    {Biome::Fort, {{0.95f, 0.93f, 0.9f}, -0.05f, -2, 10, 0.26f}},
};
// SetBiome uses the biome as an index, so a row out of order or missing must stop the build.
static_assert(InOrder(Gradings, &StopGrading::stop, BiomeCount));
constexpr Grading Dusk{{1, 0.92f, 0.86f}, 0.12f, 4, 10, 0.3f};
constexpr Color RimColor{0.1f, 0.04f, 0.02f, 1}, LowHealthRim{0.35f, 0.02f, 0.02f, 1};

Grading now, target;
float hit = 0, rodeo = 0, rodeoTarget = 0;
bool enabled = true, redRim = false;

}  // namespace

void SetBiome(Biome biome, bool dusk) {
  target = dusk ? Dusk : Gradings[size_t(biome)].grading;
  // A new stop starts with its look at once, without a fade from the last one.
  now = target;
}

void Neutral() {
  // Update does not ease the vignette, so its value is carried over while the colours fade to the
  // defaults.
  const float vignette = target.vignette;
  target = Grading{};
  target.vignette = vignette;
}

void SetEnabled(bool on) {
  enabled = on;
}
void Hit(float amount) {
  // The stronger hit counts; hits do not add up.
  hit = std::max(hit, amount);
}
void Rodeo(bool on) {
  rodeoTarget = on ? 1 : 0;
}

bool DarkensForHud() {
  return Engine::TheStage().grade.on && Engine::CanGrade() && !redRim;
}

void SetRim(float strength) {
  Engine::TheStage().grade.rim = DarkensForHud() ? strength : 0;
}

void Update(float dt, bool lowHealth) {
  // The same fade at any frame rate: about 5% of the way in 1/60 second, 95% after one second.
  const float k = Clamp01(1 - std::exp(-3 * dt));
  now.filter = Mix(now.filter, target.filter, k);
  now.exposure += (target.exposure - now.exposure) * k;
  now.saturation += (target.saturation - now.saturation) * k;
  now.contrast += (target.contrast - now.contrast) * k;
  // A hit of 1 is gone after 0.4 seconds.
  hit = std::max(0.f, hit - 2.5f * dt);
  rodeo = MoveTowards(rodeo, rodeoTarget, 6 * dt);

  Engine::Grade& grade = Engine::TheStage().grade;
  const float r = Clamp01(rodeo), saturation = now.saturation - 35 * hit - (lowHealth ? 18.f : 0.f);
  // Rodeo shows even with grading switched off, until it has faded out.
  grade.on = enabled || rodeo > 0;
  grade.filter = Mix(now.filter, Color{}, r);
  grade.exposure = now.exposure;
  // Blends towards -100: from 6, halfway in, it is 6 - 53 = -47.
  grade.saturation = saturation + (-100 - saturation) * r;
  grade.contrast = now.contrast + 10 * hit + 24 * rodeo;
  grade.fringe = 0.8f * hit;
  // At low health the rim pulses between 0.04 and 0.12 above its usual strength.
  grade.vignette = now.vignette + 0.15f * hit + (lowHealth ? 0.08f + 0.04f * Wave(Engine::Now(), 5) : 0.f);
  redRim = lowHealth;
  grade.vignetteColor = lowHealth ? LowHealthRim : RimColor;
}

}  // namespace Dravo::View::PostFx
