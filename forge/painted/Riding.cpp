#include "forge/painted/Riding.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "forge/beasts/Beast.h"
#include "forge/painted/SideView.h"
#include "forge/people/PersonModel.h"

namespace Forge {

namespace {

// The rider, bent low over the horse's neck.
Model LowRider(const Person& rider, float phase) {
  const Model figure = Build(rider, {.leanBack = -0.55f, .pointAhead = 0.55f});
  Model seated;
  const Vec3 up{0.0f, 0, 0.88f + 0.035f * std::sin(phase)};
  for (Solid s : figure.solids) {
    if (s.a.z < 0.3f) continue;
    s.Apply([&](Vec3 p) { return RotateZ(p, Pi / 2) + up; });  // models of people face south, those of horses east
    if (s.kind == Solid::Disc) std::swap(s.b.x, s.b.y);        // curl and dip of a hat's brim
    s.yaw += Pi / 2;
    seated.solids.push_back(s);
  }
  const int trousers = rider.skirtMat >= 0 ? rider.skirtMat : rider.trousers, boot = rider.boots,
            coat = rider.coatMat >= 0    ? rider.coatMat
                   : rider.skirtMat >= 0 ? rider.skirtMat
                                         : rider.torso;
  for (const float s : {-1.f, 1.f}) {
    seated.Capsule({0.02f, s * 0.15f, 1.26f}, {0.16f, s * 0.27f, 1.02f}, 0.085f, 0.07f, trousers);
    seated.Capsule({0.16f, s * 0.27f, 1.02f}, {0.04f, s * 0.28f, 0.8f}, 0.068f, 0.06f, boot);
    seated.Capsule({0.04f, s * 0.28f, 0.78f}, {0.16f, s * 0.28f, 0.76f}, 0.05f, 0.042f, boot);
  }
  // Coat tails and scarf fly behind him.
  for (int i = 0; i < 4; i++) {
    const float back = float(i), wave = 0.05f * std::sin(phase * 2 - back);
    seated.Capsule({-0.16f - 0.1f * back, -0.1f, 1.3f - 0.015f * back + wave},
                   {-0.28f - 0.1f * back, -0.1f, 1.28f - 0.015f * back - wave}, 0.1f - 0.018f * back,
                   0.085f - 0.018f * back, coat);
    seated.Capsule({0.1f - 0.14f * back, 0, 1.73f + wave * (back > 0)}, {-0.06f - 0.14f * back, 0, 1.73f - wave},
                   0.05f - 0.009f * back, 0.04f - 0.009f * back, rider.scarfMat);
  }
  return seated;
}

// Adds what only a large picture of a horse shows: flying hair and muscles.
void Dress(Model& horse, float phase) {
  const Solid trunk = horse.solids[0], neck = horse.solids[3],
              hair = *std::find_if(horse.solids.begin(), horse.solids.end(), [&](const Solid&s) {
                return s.kind == Solid::Capsule && s.b.x < trunk.a.x - 0.5f && s.b.z > 0.8f;  // the tail
              });
  const float wave = std::sin(phase * 2);
  for (int i = 0; i < 6; i++) {
    const float up = float(i) / 5;
    const Vec3 root = neck.a + (neck.b - neck.a) * (0.2f + 0.95f * up) + Vec3{-0.11f, -0.02f, 0.06f};
    const Vec3 tip = root + Vec3{-0.2f - 0.03f * wave, 0, 0.05f + 0.04f * std::sin(phase * 2 + float(i))};
    horse.Capsule(root, tip, 0.06f, 0.022f, hair.mat);
  }
  for (int i = 0; i < 3; i++) {
    const float out = float(i) - 1;
    horse.Capsule(hair.b + Vec3{0.1f, 0, 0},
                  hair.b + Vec3{-0.22f, -0.03f, out * 0.1f - 0.05f + 0.05f * std::sin(phase + out)}, 0.055f, 0.018f,
                  hair.mat);
  }
  const int body = neck.mat;
  horse.Ellipsoid(trunk.a + Vec3{-0.06f, -0.1f, -0.06f}, {0.2f, 0.15f, 0.23f}, body, 0);
  horse.Ellipsoid(trunk.b + Vec3{0.02f, -0.1f, -0.07f}, {0.15f, 0.14f, 0.22f}, body, 0);
}

}  // namespace

Person Anybody() {
  Person rider("RIDER");
  rider.skin("tan")
      .hair(Hair::Short, "ink")
      .top("duster")
      .coat("duster", 0.5f)
      .legs("denim", "boot")
      .scarf("teal", 1.2f)
      .hat(Hat::Stetson, "boot", "brick", 1.12f);
  return rider;
}

Engine::Image Galloper(const std::string& coat, int frame, const Person& who) {
  const float phase = float(frame) * 2 * Pi / GallopFrames;
  Model both = Horse(coat, HorsePose::Gallops, phase);
  Dress(both, phase);
  const Model rider = LowRider(who, phase);
  both.solids.insert(both.solids.end(), rider.solids.begin(), rider.solids.end());
  return Render(Scaled(both, RideScale), {128, 96, 2, SideView(0, 0.75f)});
}

}  // namespace Forge
