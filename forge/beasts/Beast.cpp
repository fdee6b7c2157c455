#include "forge/beasts/Beast.h"

#include <algorithm>
#include <cmath>

namespace Forge {

namespace {

int Eye() {
  return Ramp("eye");
}

struct Leg {
  float x, y, phase;
  bool hind;
};

}  // namespace

Model Build(const Beast& b, const Gait& gait) {
  Model m;
  const float swing = gait.run ? std::sin(gait.phase) : 0, crouch = gait.attack == 1 ? -0.12f * b.leg / 0.34f : 0;
  const float leap = gait.attack == 2 ? 0.1f : 0, z = b.leg + b.chest * 0.6f + 0.035f * swing + crouch + leap,
              half = b.length;
  // The back bends and stretches with the stride.
  const float arch = gait.run ? 0.03f * std::cos(gait.phase) : 0, stretch = gait.attack == 2 ? 0.06f
                                                                            : gait.run       ? 0.03f * swing
                                                                                             : 0;
  m.cap({-half * 0.8f, 0, z - 0.01f + arch}, {half * 0.7f + stretch, 0, z}, b.waist, b.waist, b.body);
  m.ell({half * 0.62f + stretch, 0, z - 0.005f}, {b.chest * 1.25f, b.chest * 0.85f, b.chest * 1.08f}, b.body);
  m.ell({-half * 0.8f, 0, z + 0.01f}, {b.rump * 1.15f, b.rump * 0.85f, b.rump * 1.05f}, b.body);
  if (b.under != b.body)
    m.cap({-half * 0.5f, -0.01f, z - b.waist * 0.45f}, {half * 0.7f, -0.01f, z - b.chest * 0.5f}, b.waist * 0.78f,
          b.chest * 0.72f, b.under);
  if (b.back != b.body)
    m.cap({-half * 0.9f, 0, z + b.waist * 0.55f}, {half * 0.75f, 0, z + b.chest * 0.5f}, b.waist * 0.7f,
          b.chest * 0.62f, b.back);
  if (b.hump > 0)
    m.ell({half * 0.45f, 0, z + b.hump * 0.6f}, {b.chest * 1.25f, b.chest * 0.8f, b.hump + b.chest * 0.5f},
          b.mane > 0 ? b.maneMat : b.back)
        .pat = b.mane > 0 ? Pattern::Stalks : Pattern::None;

  const float nod = gait.attack == 1 ? -0.08f : gait.attack == 2 ? 0.05f : gait.run ? 0.02f * std::cos(gait.phase) : 0;
  const V3 neck{half * 0.85f + stretch, 0, z + b.chest * 0.35f};
  const V3 head =
      neck + V3{std::cos(b.neckRise) * b.neck + (gait.attack == 2 ? 0.05f : 0), 0, std::sin(b.neckRise) * b.neck + nod};
  const int face = b.face >= 0 ? b.face : b.body;
  m.cap(neck, head, b.chest * 0.68f, b.head * 0.95f, b.body);
  if (b.mane > 0)
    m.cap(neck + V3{-0.04f, 0, 0.03f}, head + V3{-0.05f, 0, 0.02f}, b.chest * 0.8f * b.mane, b.head * 1.1f * b.mane,
          b.maneMat)
        .pat = Pattern::Stalks;
  m.ell(head, {b.head * 1.15f, b.head * 0.95f, b.head}, face);
  const V3 muzzle = head + V3{b.muzzle, 0, -b.muzzle * 0.32f};
  if (gait.attack == 2) {
    m.cap(head + V3{b.head * 0.4f, 0, 0}, muzzle + V3{0, 0, 0.035f}, b.muzzleR * 1.1f, b.muzzleR * 0.8f, face);
    m.cap(head + V3{b.head * 0.3f, 0, -0.05f}, muzzle + V3{-0.02f, 0, -0.07f}, b.muzzleR * 0.8f, b.muzzleR * 0.5f,
          face);
    m.cap(muzzle + V3{-0.07f, 0, -0.01f}, muzzle + V3{0, 0, -0.01f}, 0.022f, 0.018f, Ramp("brick"));
  } else {
    m.cap(head + V3{b.head * 0.4f, 0, -0.02f}, muzzle, b.muzzleR * 1.25f, b.muzzleR, face);
  }
  m.ell(muzzle + V3{b.muzzleR * 0.8f, 0, gait.attack == 2 ? 0.045f : 0.01f}, {0.028f, 0.03f, 0.024f}, Eye());
  for (const float s : {-1.f, 1.f}) {
    m.ell(head + V3{b.head * 0.55f, s * b.head * 0.85f, 0.02f}, {0.022f, 0.02f, 0.024f}, Eye());
    const V3 ear = head + V3{-b.head * 0.35f, s * b.head * 0.55f, b.head * 0.7f};
    const float k = b.earSize;
    if (b.ears == Beast::Pricked)
      m.cap(ear, ear + V3{gait.attack ? -0.09f : -0.03f * k, s * 0.015f, 0.12f * k}, 0.04f * k, 0.012f, b.body);
    if (b.ears == Beast::Hanging)
      m.ell(ear + V3{-0.02f, s * 0.03f, -0.08f * k - 0.03f * swing}, {0.05f * k, 0.02f, 0.11f * k}, b.back);
    if (b.ears == Beast::Round) m.ell(ear + V3{0, 0, 0.02f}, {0.04f * k, 0.035f * k, 0.045f * k}, b.body);
    if (b.horns < 0) continue;
    const V3 horn = head + V3{-0.03f, s * b.head * 0.8f, b.head * 0.55f};
    m.cap(horn, horn + V3{0.02f, s * 0.12f, 0.06f}, 0.045f, 0.035f, b.horns);
    m.cap(horn + V3{0.02f, s * 0.12f, 0.06f}, horn + V3{0.06f, s * 0.13f, 0.2f}, 0.035f, 0.012f, b.horns);
  }

  const V3 root{-half * 0.8f - b.rump * 0.95f, 0, z + b.rump * 0.5f};
  const float lift = b.tailRise + (gait.run ? 0.35f + 0.15f * swing : 0);
  const V3 tip = root + V3{-std::cos(lift) * b.tail, 0.03f * std::cos(gait.phase), std::sin(lift) * b.tail},
           bend = (root + tip) * 0.5f + V3{-0.02f, 0, 0};
  m.cap(root, bend, b.tailR * 0.8f, b.tailR * 1.15f, b.back);
  m.cap(bend, tip, b.tailR * 1.15f, b.tailR * 0.45f, b.back);

  for (const Leg& leg : {Leg{half * 0.6f, -b.chest * 0.45f, 0, false},
                         {half * 0.6f, b.chest * 0.45f, 0.8f, false},
                         {-half * 0.85f, -b.rump * 0.45f, 3.3f, true},
                         {-half * 0.85f, b.rump * 0.45f, 4.1f, true}}) {
    const float p = gait.phase + leg.phase, reach = gait.run           ? 0.62f * std::sin(p)
                                                    : gait.attack == 2 ? (leg.hind ? -0.5f : 0.55f)
                                                                       : 0;
    const float up = gait.run ? std::max(0.f, std::cos(p)) * 0.4f : 0, foot0 = 0.03f + leap * 0.7f;
    const V3 hip{leg.x, leg.y, z - 0.02f};
    const V3 knee{leg.x + reach * b.leg * 0.5f + (leg.hind ? -0.045f : 0.01f), leg.y,
                  std::max(0.05f, b.leg * 0.5f + up * 0.12f + crouch * 0.5f + leap)};
    const V3 foot{knee.x - up * 0.2f + reach * b.leg * 0.35f + (leg.hind ? 0.03f : 0), leg.y,
                  foot0 + up * b.leg * 0.5f};
    m.cap(hip, knee, b.legR * (leg.hind ? 1.9f : 1.6f), b.legR * 1.05f, b.legs);
    m.cap(knee, foot, b.legR, b.legR * 0.85f, b.legs);
    m.cap(foot, foot + V3{0.035f, 0, -0.005f}, b.legR * 0.95f, b.legR * 0.85f, b.legs);
  }
  if (b.more) b.more(m, z);
  return m;
}

Model Snake(int skin, int marks, const Gait& gait) {
  Model m;
  const float strike = gait.attack == 2 ? 1 : 0, coil = gait.attack == 1 ? 0.6f : 1 - 0.85f * strike,
              length = gait.attack == 1 ? 0.24f : 0.42f + 0.16f * strike;
  V3 last{-0.3f, 0.1f * coil * std::sin(-gait.phase), 0.05f};
  const V3 tail = last;
  for (int i = 1; i <= 14; i++) {
    const float t = float(i) / 14;
    const V3 next{-0.3f + t * length, 0.1f * coil * std::sin(t * 8 - gait.phase), 0.05f};
    m.cap(last, next, 0.05f, 0.052f, i % 3 == 0 ? marks : skin);
    last = next;
  }
  const float high = gait.attack == 1 ? 0.26f : gait.attack == 2 ? 0.08f : 0.2f;
  const V3 head = last + V3{0.05f + 0.06f * strike, 0, high};
  m.cap(last, head, 0.05f, 0.045f, skin);
  m.cap(head + V3{0, 0, 0.02f}, head + V3{0.11f, 0, 0.01f}, 0.06f, 0.04f, skin);
  if (gait.attack == 2) m.cap(head + V3{0.04f, 0, -0.05f}, head + V3{0.12f, 0, -0.06f}, 0.03f, 0.02f, Ramp("linen"));
  for (const float s : {-1.f, 1.f}) m.ell(head + V3{0.05f, s * 0.05f, 0.04f}, {0.014f, 0.014f, 0.014f}, Eye());
  m.cap(tail, tail + V3{-0.08f, 0, 0.1f + 0.02f * std::sin(gait.phase * 5)}, 0.03f, 0.035f, Ramp("linen"));
  return m;
}

Model Scorpion(const Gait& gait) {
  Model m;
  const int body = Ramp("straw"), limb = Ramp("rust");
  m.ell({0, 0, 0.1f}, {0.16f, 0.1f, 0.065f}, body);
  for (int i = 0; i < 4; i++) {
    for (const float s : {-1.f, 1.f}) {
      const float step = gait.run ? 0.05f * std::sin(gait.phase + float(i) * 1.6f + s) : 0;
      const V3 hip{-0.09f + float(i) * 0.06f, s * 0.07f, 0.1f};
      m.cap(hip, hip + V3{step, s * 0.1f, 0.03f}, 0.018f, 0.015f, limb);
      m.cap(hip + V3{step, s * 0.1f, 0.03f}, hip + V3{step * 1.6f, s * 0.15f, -0.08f}, 0.015f, 0.012f, limb);
    }
  }
  V3 last{-0.15f, 0, 0.11f};
  const float whip = gait.attack == 2 ? 0.26f : 0;
  for (const V3 joint : {V3{-0.24f, 0, 0.17f},
                         {-0.28f + whip * 0.4f, 0, 0.27f},
                         {-0.24f + whip * 0.8f, 0, 0.37f},
                         {-0.15f + whip * 1.2f, 0, 0.4f},
                         {-0.07f + whip * 1.5f, 0, 0.35f - whip * 0.4f}}) {
    m.cap(last, joint, 0.038f, 0.034f, body);
    last = joint;
  }
  m.cap(last, last + V3{0.03f, 0, -0.05f}, 0.03f, 0.008f, Ramp("boot"));
  const float open = gait.attack ? 0.06f : 0.01f * std::sin(gait.phase);
  for (const float s : {-1.f, 1.f}) {
    m.cap({0.13f, s * 0.06f, 0.1f}, {0.22f, s * (0.12f + open), 0.11f}, 0.025f, 0.03f, limb);
    m.ell({0.29f, s * (0.11f + open), 0.12f}, {0.07f, 0.04f, 0.035f}, limb);
  }
  return m;
}

Model Vulture(const Gait& gait) {
  Model m;
  const int body = Ramp("boot"), wing = Ramp("ink"), skin = Ramp("rose"), ruff = Ramp("linen");
  const float up = gait.attack ? 1.6f : std::sin(gait.phase), drop = gait.attack == 2 ? -0.1f : 0;
  const auto at = [&](float x, float y, float z) { return V3{x, y, z + drop}; };
  m.ell(at(0, 0, 0.4f), {0.16f, 0.11f, 0.11f}, body);
  m.cap(at(0.13f, 0, 0.44f), at(0.23f, 0, 0.42f), 0.045f, 0.035f, skin);
  m.ell(at(0.26f, 0, 0.43f), {0.05f, 0.045f, 0.045f}, skin);
  m.cap(at(0.3f, 0, 0.43f), at(0.35f, 0, 0.39f), 0.02f, 0.01f, ruff);
  m.ell(at(0.12f, 0, 0.45f), {0.05f, 0.08f, 0.06f}, ruff);
  for (const float s : {-1.f, 1.f}) {
    m.ell(at(0.27f, s * 0.04f, 0.44f), {0.012f, 0.012f, 0.014f}, Eye());
    const V3 a = at(0, s * 0.08f, 0.45f), b = at(-0.02f, s * 0.3f, 0.45f + up * 0.2f),
             c = at(-0.1f, s * 0.5f, 0.45f + up * 0.32f);
    m.cap(a, b, 0.06f, 0.055f, body);
    m.cap(b, c, 0.055f, 0.03f, wing);
    for (int i = 0; i < 3; i++) {
      const V3 from = b + (c - b) * (float(i) / 2);
      m.cap(from, from + V3{-0.13f, s * 0.03f * float(i), -0.01f}, 0.04f, 0.016f, wing);
    }
    if (gait.attack) m.cap(at(0.06f, s * 0.05f, 0.32f), at(0.16f, s * 0.05f, 0.2f), 0.022f, 0.014f, Ramp("mustard"));
  }
  m.cap(at(-0.14f, 0, 0.4f), at(-0.28f, 0, 0.38f), 0.05f, 0.06f, wing);
  return m;
}

Model Bat(const Gait& gait) {
  Model m;
  const int fur = Ramp("boot"), skin = Ramp("wine");
  const float up = gait.attack ? -0.5f : std::sin(gait.phase);
  m.ell({0, 0, 0.3f}, {0.08f, 0.07f, 0.075f}, fur);
  m.ell({0.08f, 0, 0.35f}, {0.06f, 0.055f, 0.055f}, fur);
  m.ell({0.13f, 0, 0.32f}, {0.015f, 0.025f, 0.012f}, Ramp("linen"));
  for (const float s : {-1.f, 1.f}) {
    m.cap({0.07f, s * 0.03f, 0.39f}, {0.07f, s * 0.05f, 0.48f}, 0.025f, 0.01f, fur);
    m.ell({0.12f, s * 0.03f, 0.36f}, {0.012f, 0.012f, 0.012f}, Eye());
    const V3 a{0, s * 0.05f, 0.34f}, b{0, s * 0.17f, 0.36f + 0.1f * up}, c{-0.02f, s * 0.31f, 0.32f + 0.12f * up};
    m.cap(a, b, 0.025f, 0.02f, skin);
    m.cap(b, c, 0.02f, 0.012f, fur);
    m.cap((a + b) * 0.5f, {-0.03f, s * 0.14f, b.z - 0.14f}, 0.035f, 0.014f, skin);
    m.cap((b + c) * 0.5f, {-0.03f, s * 0.23f, c.z - 0.08f}, 0.035f, 0.012f, skin);
  }
  return m;
}

Model Gator(float k, int skin, int belly, bool trap, const Gait& gait) {
  Model m;
  const int plates = Ramp("boot"), steel = Ramp("steel");
  const float z = (gait.run ? 0.18f : 0.14f) * k, wave = gait.run ? std::sin(gait.phase) : 0,
              jaw = gait.attack == 2 ? 0.14f
                    : gait.attack    ? 0.04f
                                     : 0;
  m.cap({-0.38f * k, 0, z}, {0.3f * k, 0, z}, 0.11f * k, 0.12f * k, skin);
  m.cap({-0.3f * k, -0.01f, z - 0.05f * k}, {0.3f * k, -0.01f, z - 0.05f * k}, 0.1f * k, 0.1f * k, belly);
  m.cap({-0.38f * k, 0, z}, {-0.6f * k, 0.08f * wave, z - 0.03f * k}, 0.1f * k, 0.065f * k, skin);
  m.cap({-0.6f * k, 0.08f * wave, z - 0.03f * k}, {-0.88f * k, -0.06f * wave, z - 0.05f * k}, 0.065f * k, 0.02f * k,
        skin);
  m.cap({0.3f * k, 0, z + 0.02f}, {0.44f * k, 0, z + 0.03f}, 0.1f * k, 0.09f * k, skin);
  m.cap({0.46f * k, 0, z + 0.04f * k}, {0.76f * k, 0, z + (0.03f + jaw) * k}, 0.075f * k, 0.05f * k, skin);
  m.cap({0.46f * k, 0, z - 0.03f * k}, {0.74f * k, 0, z - (0.04f + jaw * 0.3f) * k}, 0.05f * k, 0.035f * k, belly);
  if (jaw > 0.1f) m.cap({0.48f * k, 0, z + 0.01f}, {0.68f * k, 0, z + 0.03f}, 0.03f * k, 0.02f * k, Ramp("brick"));
  for (const float s : {-1.f, 1.f}) {
    m.ell({0.44f * k, s * 0.05f * k, z + 0.12f * k}, {0.035f * k, 0.03f * k, 0.035f * k}, skin);
    m.ell({0.46f * k, s * 0.07f * k, z + 0.125f * k}, {0.018f, 0.018f, 0.018f}, Ramp("mustard"));
    for (int i = 0; i < 4; i++)
      m.cap({(0.52f + 0.06f * float(i)) * k, s * 0.05f * k, z},
            {(0.52f + 0.06f * float(i)) * k, s * 0.05f * k, z - 0.035f}, 0.014f, 0.006f, Ramp("bone"));
  }
  for (int i = 0; i < 9; i++) {
    const float x = (-0.7f + float(i) * 0.11f) * k, top = z + (0.07f + 0.009f * float(std::min(i, 5))) * k;
    m.cap({x, i < 3 ? 0.04f * wave : 0, top}, {x - 0.02f * k, i < 3 ? 0.04f * wave : 0, top + 0.06f * k}, 0.03f * k,
          0.01f, plates);
  }
  for (int i = 0; i < 4; i++) {
    const float x = i < 2 ? 0.25f : -0.32f, y = i & 1 ? 0.13f : -0.13f,
                step = gait.run ? 0.07f * std::sin(gait.phase + (i == 0 || i == 3 ? 0 : 3.14f)) : 0;
    const V3 foot{(x + 0.03f + step) * k, y * 1.5f * k, 0.03f};
    m.cap({x * k, y * k, z - 0.02f}, foot, 0.04f * k, 0.032f * k, skin);
    m.cap(foot, foot + V3{0.07f * k, 0, -0.005f}, 0.03f * k, 0.02f * k, skin);
  }
  if (trap) {
    m.ring({0.66f * k, 0, z - 0.05f * k}, 0.07f * k, 0.018f, steel, 0);
    for (int i = 0; i < 5; i++)
      m.cap({-0.3f + 0.1f * float(i), -0.09f, z + 0.09f * k}, {-0.33f + 0.1f * float(i), -0.16f, z - 0.02f}, 0.014f,
            0.008f, Ramp("bottle"));
  }
  return m;
}

std::vector<Beast> FarmBeasts() {
  const int linen = Ramp("linen"), rust = Ramp("rust"), ink = Ramp("ink"), rose = Ramp("rose");
  const auto bell = [](Model& m, float z) {
    m.ring({0.52f, 0, z + 0.1f}, 0.13f, 0.02f, Ramp("saddle"), 0);
    m.cone({0.56f, 0, z - 0.14f}, 0.05f, 0.03f, 0.08f, Ramp("brass"));
  };
  const Beast cow{.length = 0.5f,
                  .leg = 0.34f,
                  .legR = 0.05f,
                  .chest = 0.22f,
                  .waist = 0.2f,
                  .rump = 0.21f,
                  .neck = 0.2f,
                  .neckRise = 0.15f,
                  .head = 0.12f,
                  .muzzle = 0.17f,
                  .muzzleR = 0.075f,
                  .ears = Beast::Hanging,
                  .earSize = 0.8f,
                  .tail = 0.4f,
                  .tailR = 0.02f,
                  .tailRise = -1.35f,
                  .horns = linen,
                  .more = bell};
  const Beast pig{.length = 0.26f,
                  .leg = 0.12f,
                  .legR = 0.035f,
                  .chest = 0.15f,
                  .waist = 0.15f,
                  .rump = 0.15f,
                  .neck = 0.08f,
                  .neckRise = -0.1f,
                  .head = 0.1f,
                  .muzzle = 0.1f,
                  .muzzleR = 0.045f,
                  .ears = Beast::Hanging,
                  .earSize = 0.6f,
                  .tail = 0.08f,
                  .tailR = 0.014f,
                  .tailRise = 0.6f};
  const auto dyed = [](Beast b, std::string_view id, int body, int under, int back, int face) {
    b.id = id;
    b.body = b.legs = body;
    b.under = under;
    b.back = back;
    b.face = face;
    return b;
  };
  return {dyed(cow, "prop_cow_v0", rust, rust, rust, linen), dyed(cow, "prop_cow_v1", linen, linen, ink, linen),
          dyed(pig, "pig_0", rose, rose, rose, rose), dyed(pig, "pig_1", ink, linen, ink, ink)};
}

std::vector<Beast> Beasts() {
  const int ash = Ramp("ash"), slate = Ramp("slate"), straw = Ramp("straw"), linen = Ramp("linen"),
            duster = Ramp("duster"), hide = Ramp("hide"), rust = Ramp("rust"), ink = Ramp("ink"),
            chestnut = Ramp("chestnut"), boot = Ramp("boot"), teal = Ramp("teal"), saddle = Ramp("saddle"),
            brick = Ramp("brick"), rose = Ramp("rose"), steel = Ramp("steel");
  return {
      {.id = "wolf",
       .body = ash,
       .under = ash,
       .back = slate,
       .legs = ash,
       .length = 0.37f,
       .chest = 0.165f,
       .waist = 0.115f,
       .rump = 0.125f,
       .neck = 0.17f,
       .neckRise = 0.35f,
       .head = 0.1f,
       .muzzle = 0.17f,
       .earSize = 1.1f,
       .tail = 0.34f,
       .tailR = 0.062f,
       .tailRise = -0.75f,
       .mane = 1.05f,
       .maneMat = slate},
      {.id = "coyote",
       .body = straw,
       .under = linen,
       .back = duster,
       .legs = straw,
       .length = 0.31f,
       .leg = 0.35f,
       .legR = 0.03f,
       .chest = 0.115f,
       .waist = 0.08f,
       .rump = 0.095f,
       .neck = 0.18f,
       .neckRise = 0.75f,
       .head = 0.08f,
       .muzzle = 0.17f,
       .muzzleR = 0.036f,
       .earSize = 1.5f,
       .tail = 0.34f,
       .tailR = 0.06f,
       .tailRise = -1.15f},
      {.id = "cougar",
       .body = hide,
       .under = linen,
       .back = hide,
       .legs = hide,
       .length = 0.44f,
       .leg = 0.25f,
       .legR = 0.048f,
       .chest = 0.135f,
       .waist = 0.115f,
       .rump = 0.15f,
       .neck = 0.14f,
       .neckRise = 0.25f,
       .head = 0.105f,
       .muzzle = 0.09f,
       .muzzleR = 0.055f,
       .ears = Beast::Round,
       .tail = 0.62f,
       .tailR = 0.042f,
       .tailRise = 0.25f},
      {.id = "hound",
       .body = rust,
       .under = rust,
       .back = ink,
       .legs = rust,
       .length = 0.35f,
       .leg = 0.32f,
       .waist = 0.115f,
       .rump = 0.125f,
       .neck = 0.18f,
       .neckRise = 0.15f,
       .head = 0.1f,
       .muzzle = 0.17f,
       .muzzleR = 0.062f,
       .ears = Beast::Hanging,
       .earSize = 1.25f,
       .tail = 0.36f,
       .tailR = 0.028f,
       .tailRise = 1.05f,
       .more =
           [=](Model& m, float z) {
             m.ring({0.36f, 0, z + 0.06f}, 0.1f, 0.022f, steel, 0);
           }},
      {.id = "dog",
       .body = ash,
       .under = linen,
       .back = slate,
       .legs = linen,
       .length = 0.31f,
       .leg = 0.3f,
       .chest = 0.14f,
       .waist = 0.105f,
       .rump = 0.115f,
       .neck = 0.16f,
       .neckRise = 0.8f,
       .head = 0.1f,
       .muzzle = 0.13f,
       .earSize = 1.1f,
       .tail = 0.34f,
       .tailR = 0.062f,
       .tailRise = 1.2f,
       .more =
           [=](Model& m, float z) {
             for (const float s : {-1.f, 1.f})
               m.cap({0.33f, s * 0.13f, z + 0.07f}, {0.39f, 0, z}, 0.035f, 0.035f, teal);
             m.cap({0.38f, -0.08f, z + 0.02f}, {0.36f, -0.14f, z - 0.1f}, 0.045f, 0.02f, teal);
           }},
      {.id = "bison",
       .body = chestnut,
       .under = chestnut,
       .back = chestnut,
       .legs = chestnut,
       .length = 0.62f,
       .leg = 0.42f,
       .legR = 0.06f,
       .chest = 0.33f,
       .waist = 0.24f,
       .rump = 0.24f,
       .neck = 0.26f,
       .neckRise = -0.45f,
       .head = 0.17f,
       .muzzle = 0.19f,
       .muzzleR = 0.1f,
       .ears = Beast::None,
       .tail = 0.34f,
       .tailR = 0.025f,
       .tailRise = -1.2f,
       .hump = 0.22f,
       .face = boot,
       .horns = linen,
       .mane = 1.05f,
       .maneMat = boot},
      {.id = "bossbison",
       .body = linen,
       .under = linen,
       .back = linen,
       .legs = linen,
       .length = 0.62f,
       .leg = 0.4f,
       .legR = 0.065f,
       .chest = 0.36f,
       .waist = 0.26f,
       .rump = 0.25f,
       .neck = 0.26f,
       .neckRise = -0.4f,
       .head = 0.18f,
       .muzzle = 0.2f,
       .muzzleR = 0.1f,
       .ears = Beast::None,
       .tail = 0.34f,
       .tailR = 0.025f,
       .tailRise = -1.2f,
       .hump = 0.26f,
       .face = ash,
       .horns = boot,
       .mane = 1.1f,
       .maneMat = ash,
       .more =
           [=](Model& m, float z) {
             m.cap({0.1f, -0.25f, z + 0.3f}, {0.02f, -0.3f, z + 0.52f}, 0.015f, 0.015f, saddle);
             m.cap({0.02f, -0.3f, z + 0.52f}, {0, -0.3f, z + 0.58f}, 0.03f, 0.02f, brick);
             m.cap({-0.12f, -0.22f, z + 0.2f}, {-0.24f, -0.28f, z + 0.4f}, 0.015f, 0.015f, saddle);
             m.cap({-0.24f, -0.28f, z + 0.4f}, {-0.26f, -0.28f, z + 0.46f}, 0.03f, 0.02f, brick);
           }},
      {.id = "bossbear",
       .body = chestnut,
       .under = chestnut,
       .back = ash,
       .legs = chestnut,
       .length = 0.55f,
       .leg = 0.33f,
       .legR = 0.095f,
       .chest = 0.33f,
       .waist = 0.3f,
       .rump = 0.32f,
       .neck = 0.2f,
       .neckRise = 0.1f,
       .head = 0.19f,
       .muzzle = 0.2f,
       .muzzleR = 0.09f,
       .ears = Beast::Round,
       .earSize = 1.5f,
       .tail = 0.08f,
       .tailR = 0.05f,
       .hump = 0.14f,
       .more =
           [=](Model& m, float z) {
             for (int i = 0; i < 3; i++)
               m.cap({0.25f + float(i) * 0.08f, -0.33f, z + 0.12f}, {0.18f + float(i) * 0.08f, -0.34f, z - 0.12f},
                     0.014f, 0.014f, rose);
           }},
  };
}

}  // namespace Forge
