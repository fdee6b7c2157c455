/*
 * Builds a blast from several brief effects and one lasting mark. Explosion derives its sizes from
 * the radius, plays two animations, adds a flash, then calls Smoke and Embers for what flies off
 * and Decal for the burnt ground. Smoke and Embers take their effects from New and set the motion
 * on them.
 */
#include "view/land/Lights.h"
#include "view/world/Effects.h"

// Explosions and what flies, glows and smokes around a fire. HitFeedback.cpp calls Explosion and chooses its sound.
namespace Dravo::View {

void Effects::Embers(Vec2 p, int n, Vec2 speed, float gravity) {
  const Art::Frames& ember = Art::Seq("fx_ember", 3);
  for (int i = 0; i < n; i++) {
    const Vec2 vel = Normalized(Disc()) * Random(speed.x, speed.y);
    Fx& effect = New(p, ember, Random(0.4f, 0.8f), 23500);
    effect.vel = vel;
    effect.gravity = gravity;
  }
}

void Effects::Explosion(Vec2 p, float radius) {
  // A radius of 1.5 plays fx_boom1 at scale 1; a radius of 4 plays fx_boom2 at scale 2, as 4 / 2.2
  // rounds to 2.
  const int size = radius < 1.3f ? 0 : radius < 1.75f ? 1 : 2;  // small, middle or large pictures, to match its reach
  Play(p, "fx_boom" + std::to_string(size),
       {.frames = 10,
        .life = 0.62f,
        .order = BlastOrder,
        .scale = std::max(1.f, std::nearbyint(radius / 2.2f)),
        .flipX = Chance(0.5f)});
  Flash(p, 5 * radius, {1, 0.75f, 0.35f, 0.95f}, 0.28f);
  Play(p, "fx_shock",
       {.frames = 6, .life = 0.34f, .order = GroundFxOrder, .scale = std::max(1.f, std::nearbyint(radius / 1.1f))});
  for (int i = 0; i < 6; i++) {
    Fx& cloud = Smoke(p + Disc() * (0.45f * radius), Disc() * 0.9f + Up * 1.3f, {0.45f, 0.4f, 0.38f, 0.85f},
                      Random(0.8f, 1.3f), BlastOrder - 500);
    // Set at once, because this reference is no longer good when the next Smoke makes another
    // effect.
    cloud.startScale = cloud.endScale = 2;
  }
  Embers(p, 12, {4, 10}, 8);
  const float burnt = std::max(1.f, std::nearbyint(radius / 1.4f));
  const Sprite* scorch = Art::Get((burnt >= 2 ? "dc_scorch_big_" : "dc_scorch_") + std::to_string(RandomInt(0, 3)));
  Decal(scorch, p, 0, {1, 1, 1, 0.9f}, ScorchOrder, Chance(0.5f), burnt);
}

Effects::Fx& Effects::Smoke(Vec2 p, Vec2 vel, Color c, float life, int order) {
  Fx& puff = New(p, Art::Seq("fx_smoke", 6), life, order);
  puff.vel = vel;
  puff.startColor = puff.endColor = c;
  puff.item.flipX = Chance(0.5f);
  return puff;
}

}  // namespace Dravo::View
