#include "forge/painted/Riding.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "forge/beasts/Beast.h"
#include "forge/painted/Enlarged.h"
#include "forge/people/Figure.h"

namespace Forge {

namespace {

// Bent low over the neck, the scarf of the hero behind.
Model LowRider(const Person& rider, float phase) {
  const Model figure = Build(rider, {.throwBack = -0.55f, .both = 0.55f});
  Model seated;
  const V3 up{0.0f, 0, 0.88f + 0.035f * std::sin(phase)};
  for (Solid s : figure.p) {
    if (s.a.z < 0.3f) continue;
    s.Move([&](V3 p) { return TurnZ(p, Pi / 2) + up; });  // people look south, horses east
    if (s.kind == Solid::Disc) std::swap(s.b.x, s.b.y);   // the bend of a brim
    s.yaw += Pi / 2;
    seated.p.push_back(s);
  }
  const int trousers = rider.skirt >= 0 ? rider.skirt : rider.trousers, boot = rider.boots,
            coat = rider.coat >= 0    ? rider.coat
                   : rider.skirt >= 0 ? rider.skirt
                                      : rider.torso;
  for (const float s : {-1.f, 1.f}) {
    seated.cap({0.02f, s * 0.15f, 1.26f}, {0.16f, s * 0.27f, 1.02f}, 0.085f, 0.07f, trousers);
    seated.cap({0.16f, s * 0.27f, 1.02f}, {0.04f, s * 0.28f, 0.8f}, 0.068f, 0.06f, boot);
    seated.cap({0.04f, s * 0.28f, 0.78f}, {0.16f, s * 0.28f, 0.76f}, 0.05f, 0.042f, boot);
  }
  // Coat tails and scarf stream behind.
  for (int i = 0; i < 4; i++) {
    const float back = float(i), wave = 0.05f * std::sin(phase * 2 - back);
    seated.cap({-0.16f - 0.1f * back, -0.1f, 1.3f - 0.015f * back + wave},
               {-0.28f - 0.1f * back, -0.1f, 1.28f - 0.015f * back - wave}, 0.1f - 0.018f * back,
               0.085f - 0.018f * back, coat);
    seated.cap({0.1f - 0.14f * back, 0, 1.73f + wave * (back > 0)}, {-0.06f - 0.14f * back, 0, 1.73f - wave},
               0.05f - 0.009f * back, 0.04f - 0.009f * back, rider.scarf);
  }
  return seated;
}

// Hair that the wind takes, and the two muscles that do the work.
void Dress(Model& horse, float phase) {
  const Solid trunk = horse.p[0], neck = horse.p[3],
              hair = *std::find_if(horse.p.begin(), horse.p.end(), [&](const Solid&s) {
                return s.kind == Solid::Capsule && s.b.x < trunk.a.x - 0.5f && s.b.z > 0.8f;  // the tail
              });
  const float wave = std::sin(phase * 2);
  for (int i = 0; i < 6; i++) {
    const float up = float(i) / 5;
    const V3 root = neck.a + (neck.b - neck.a) * (0.2f + 0.95f * up) + V3{-0.11f, -0.02f, 0.06f};
    const V3 tip = root + V3{-0.2f - 0.03f * wave, 0, 0.05f + 0.04f * std::sin(phase * 2 + float(i))};
    horse.cap(root, tip, 0.06f, 0.022f, hair.mat);
  }
  for (int i = 0; i < 3; i++) {
    const float out = float(i) - 1;
    horse.cap(hair.b + V3{0.1f, 0, 0}, hair.b + V3{-0.22f, -0.03f, out * 0.1f - 0.05f + 0.05f * std::sin(phase + out)},
              0.055f, 0.018f, hair.mat);
  }
  const int body = neck.mat;
  horse.ell(trunk.a + V3{-0.06f, -0.1f, -0.06f}, {0.2f, 0.15f, 0.23f}, body, 0);
  horse.ell(trunk.b + V3{0.02f, -0.1f, -0.07f}, {0.15f, 0.14f, 0.22f}, body, 0);
}

}  // namespace

Person Anybody() {
  Person rider("RIDER");
  rider.skin("tan")
      .hair(Hair::Short, "ink")
      .top("duster")
      .coatd("duster", 0.5f)
      .legs("denim", "boot")
      .scarfs("teal", 1.2f)
      .hat(Hat::Stetson, "boot", "brick", 1.12f);
  return rider;
}

Engine::Image Galloper(const std::string& coat, int frame, const Person& who) {
  const float phase = float(frame) * 2 * Pi / GallopFrames;
  Model both = Horse(coat, HorsePose::Gallops, phase);
  Dress(both, phase);
  const Model rider = LowRider(who, phase);
  both.p.insert(both.p.end(), rider.p.begin(), rider.p.end());
  return Render(Enlarged(both, RideScale), {128, 96, 2, Level(0, 0.75f)});
}

}  // namespace Forge
