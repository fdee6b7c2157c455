// What grows, lies and weathers under the sky: desert, canyon, woods, lawn and swamp.
#include <cmath>
#include <numbers>

#include "forge/places/Thing.h"

namespace Forge {

using namespace Mat;

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

void Cactus(Thing& t, int variant) {
  const int green = Ramp("desert.plant"), flower = Ramp("desert.accent");
  const float height = variant == 1 ? 1.4f : 1.75f;
  const auto limb = [&](V3 a, V3 b, float r) { t.cap(a, b, r, r * 0.92f, green).pat = Pattern::None; };
  limb({0, 0, 0.1f}, {0, 0, height}, 0.17f);
  const auto arm = [&](float side, float from, float to) {
    limb({0, 0, from}, {side * 0.36f, 0, from + 0.1f}, 0.1f);
    limb({side * 0.36f, 0, from + 0.1f}, {side * 0.38f, 0, to}, 0.095f);
    t.rod({side * 0.35f, -0.09f, from + 0.14f}, {side * 0.37f, -0.088f, to}, 0.012f, Ramp("bottle"));
  };
  arm(-1, 0.72f, 1.3f);
  if (variant != 1) arm(1, 1.0f, 1.52f);
  if (variant == 2) {
    limb({0, 0.05f, 1.2f}, {-0.2f, 0.1f, 1.3f}, 0.08f);
    limb({-0.2f, 0.1f, 1.3f}, {-0.2f, 0.1f, 1.62f}, 0.075f);
  }
  // Ribs
  for (int i = 0; i < 4; i++) {
    const float x = -0.11f + 0.073f * float(i);
    t.rod({x, -0.163f + 0.03f * std::abs(float(i) - 1.5f), 0.15f},
          {x, -0.155f + 0.03f * std::abs(float(i) - 1.5f), height - 0.04f}, 0.01f, Ramp("bottle"));
  }
  t.ell({0.03f, -0.02f, height + 0.17f}, {0.07f, 0.07f, 0.05f}, flower);
  if (variant == 2) t.ell({-0.38f, -0.02f, 1.42f}, {0.05f, 0.05f, 0.04f}, flower);
}

void DeadTree(Thing& t, int variant) {
  const auto limb = [&](V3 a, V3 b, float r1, float r2) { t.cap(a, b, r1, r2, Board).pat = Pattern::Grain; };
  limb({0, 0, 0}, {0.03f, 0, 0.85f}, 0.14f, 0.1f);
  limb({0.03f, 0, 0.85f}, {-0.3f, 0, 1.3f}, 0.09f, 0.06f);
  limb({-0.3f, 0, 1.3f}, {-0.36f, 0, variant ? 1.45f : 1.8f}, 0.055f, variant ? 0.05f : 0.015f);
  limb({-0.3f, 0, 1.3f}, {-0.52f, 0, 1.46f}, 0.035f, 0.012f);
  if (variant == 0) {
    limb({0.03f, 0, 0.85f}, {0.26f, 0, 1.25f}, 0.08f, 0.05f);
    limb({0.26f, 0, 1.25f}, {0.22f, 0, 1.66f}, 0.045f, 0.014f);
    limb({0.26f, 0, 1.25f}, {0.5f, 0, 1.5f}, 0.035f, 0.012f);
  } else {
    limb({0.03f, 0, 0.85f}, {0.16f, 0, 1.04f}, 0.08f, 0.03f);
  }
  for (const float a : {0.4f, 2.2f, 3.6f, 5.4f})
    limb({0, 0, 0.12f}, {std::cos(a) * 0.26f, std::sin(a) * 0.2f, 0}, 0.06f, 0.02f);
}

void Pine(Thing& t, int variant) {
  const int green = Ramp("forest.plant");
  t.post(0, 0, 0, 0.6f, 0.11f, Bark);
  float z = 0.42f, r = variant == 1 ? 0.5f : 0.66f;
  for (int i = 0; i < 6; i++) {
    const bool dead = variant == 2 && i == 1;
    Solid& tier =
        t.cone({i & 1 ? 0.03f : -0.03f, 0, z}, r, r * 0.24f, i == 5 ? 0.5f : 0.56f, dead ? Ramp("last.plant") : green);
    tier.pat = Pattern::Leaves;
    for (int k = 0; k < 9; k++) {
      const float a = float(k) * 0.7f + float(i);
      t.cap({std::cos(a) * r * 0.8f, std::sin(a) * r * 0.8f, z + 0.06f},
            {std::cos(a) * r * 1.08f, std::sin(a) * r * 1.08f, z - 0.06f}, 0.06f, 0.02f,
            dead ? Ramp("last.plant") : green);
    }
    z += variant == 1 ? 0.42f : 0.38f;
    r *= 0.78f;
  }
  t.cone({0, 0, z - 0.05f}, r * 0.8f, 0.01f, 0.3f, green);
}

void Bush(Thing& t, int green, int berries) {
  t.leaves({-0.2f, 0, 0.24f}, {0.27f, 0.24f, 0.26f}, green);
  t.leaves({0.2f, 0.03f, 0.27f}, {0.27f, 0.24f, 0.29f}, green);
  t.leaves({0, -0.1f, 0.3f}, {0.28f, 0.22f, 0.28f}, green);
  if (berries < 0) return;
  for (int i = 0; i < 8; i++)
    t.ball({-0.34f + 0.1f * float(i), -0.26f + 0.05f * float(i % 3), 0.16f + 0.13f * float(i * 2 % 3)}, 0.038f,
           berries);
}

void Cotton(Thing& t, int bolls) {
  const int green = Ramp("plantation.plant");
  for (int i = 0; i < 6; i++) {
    const float a = float(i) * 1.05f;
    t.rod({0, 0, 0.02f}, {std::cos(a) * 0.2f, std::sin(a) * 0.16f, 0.5f}, 0.02f, Bark);
    t.leaves({std::cos(a) * 0.18f, std::sin(a) * 0.14f, 0.3f + 0.05f * float(i % 3)}, {0.13f, 0.12f, 0.12f}, green);
  }
  for (int i = 0; i < bolls; i++) {
    const float a = float(i) * 2.4f, r = 0.1f + 0.022f * float(i);
    t.ball({std::cos(a) * r, -0.08f + std::sin(a) * r * 0.6f, 0.38f + 0.05f * float(i % 5)}, 0.06f, Whitewash);
  }
}

void Crown(Thing& t, V3 at, float r, int green) {
  t.leaves(at, {r, r * 0.8f, r * 0.8f}, green);
  t.leaves(at + V3{-r * 0.66f, 0, -r * 0.32f}, {r * 0.6f, r * 0.56f, r * 0.52f}, green);
  t.leaves(at + V3{r * 0.66f, -0.02f, -r * 0.28f}, {r * 0.62f, r * 0.56f, r * 0.54f}, green);
  t.leaves(at + V3{r * 0.08f, 0.02f, r * 0.55f}, {r * 0.6f, r * 0.54f, r * 0.48f}, green);
}

void House(Thing& t, float half, float wall, int body, int roof, float rise, float z = 0) {
  t.courses(0, 0.1f, z, half * 2, 0.6f, wall, body, 0.15f);
  t.roof({0, 0.1f, z + wall}, half + 0.12f, 0.46f, rise, roof);
}
void Window(Thing& t, float x, float y, float z, float w, float h) {
  t.block(x, y, z, w + 0.1f, 0.03f, h + 0.1f, Stain);
  t.block(x, y - 0.02f, z + 0.05f, w, 0.02f, h, Lamp);
  t.block(x, y - 0.035f, z + 0.05f, 0.03f, 0.01f, h, Stain);
  t.block(x, y - 0.035f, z + 0.05f + h / 2, w, 0.01f, 0.03f, Stain);
}

}  // namespace

void Wild(Kinds& kinds) {
  const std::string none;
  const auto variants = [&](const char* name, int n, auto make) {
    for (int v = 0; v < n; v++) kinds.add(std::string(name) + "_v" + std::to_string(v), [=](Thing& t) { make(t, v); });
  };
  // --- Desert and canyon
  kinds.add("prop_cactus", [](Thing& t) { Cactus(t, 0); });
  kinds.add("prop_deadtree", [](Thing& t) { DeadTree(t, 0); });
  variants("prop_cactus", 3, Cactus);
  variants("prop_deadtree", 2, DeadTree);
  variants("prop_barrelcactus", 2, [](Thing& t, int v) {
    const int green = Ramp("desert.plant");
    const auto one = [&](float x, float r) {
      t.ell({x, 0, r * 0.9f}, {r, r, r}, green);
      for (int i = 0; i < 5; i++) {
        const float s = (float(i) - 2) / 2.4f;
        for (int k = 0; k < 4; k++)
          t.ball({x + s * r * std::cos(float(k) * 0.5f - 0.5f), -r * std::sqrt(std::max(0.f, 1 - s * s)) * 0.95f,
                  r * (0.45f + 0.32f * float(k))},
                 0.016f, Straw);
      }
      for (int i = 0; i < 6; i++)
        t.ball({x + std::cos(float(i)) * r * 0.4f, std::sin(float(i)) * r * 0.4f, r * 1.8f}, 0.045f,
               Ramp("desert.accent"));
    };
    one(v ? -0.08f : 0, 0.26f);
    if (v) one(0.26f, 0.13f);
  });
  variants("prop_scrub", 3, [](Thing& t, int v) {
    const int dry = Ramp("canyon.plant");
    for (int i = 0; i < 15; i++) {
      const float a = float(i) * 0.9f, r = 0.17f + 0.02f * float(i % 4);
      if (v == 2 && std::cos(a) > 0.3f) continue;
      const V3 tip{std::cos(a) * r * 1.7f + (v == 1 ? 0.12f : 0), std::sin(a) * r, 0.3f + 0.07f * float(i * 3 % 4)};
      t.rod({0, 0, 0.02f}, tip, 0.022f, Bark);
      t.ball(tip, 0.045f, dry);
    }
  });
  variants("prop_bones", 2, [](Thing& t, int v) {
    for (int i = 0; i < 4; i++) {
      const float x = -0.28f + 0.13f * float(i);
      if (v == 0) t.cap({x, -0.14f, 0.03f}, {x + 0.06f, 0.16f, 0.07f}, 0.028f, 0.02f, Bone);
    }
    t.rod({-0.34f, 0.02f, 0.03f}, {0.2f, 0.06f, 0.03f}, 0.03f, Bone);
    t.rod({0.12f, -0.15f, 0.03f}, {0.36f, -0.05f, 0.03f}, 0.03f, Bone);
    for (const V3 end : {V3{0.12f, -0.15f, 0.04f}, V3{0.36f, -0.05f, 0.04f}}) t.ball(end, 0.05f, Bone);
    if (v) t.cap({-0.3f, -0.1f, 0.06f}, {-0.08f, -0.16f, 0.05f}, 0.07f, 0.04f, Bone);
  });
  kinds.add("prop_cowskull_v0", [](Thing& t) {
    t.ell({0, 0, 0.15f}, {0.17f, 0.15f, 0.13f}, Bone);
    t.cap({0, -0.08f, 0.12f}, {0, -0.3f, 0.06f}, 0.11f, 0.07f, Bone);
    for (const float s : {-1.f, 1.f}) {
      t.cap({s * 0.14f, 0, 0.2f}, {s * 0.36f, 0, 0.22f}, 0.05f, 0.035f, Bone);
      t.cap({s * 0.36f, 0, 0.22f}, {s * 0.42f, -0.02f, 0.4f}, 0.035f, 0.012f, Bone);
      t.ell({s * 0.08f, -0.14f, 0.16f}, {0.045f, 0.04f, 0.045f}, Felt);
    }
  });
  kinds.add("prop_ribcage_v0", [](Thing& t) {
    t.cap({-0.62f, 0, 0.78f}, {0.62f, 0, 0.42f}, 0.05f, 0.035f, Bone);
    for (int i = 0; i < 5; i++) {
      const float x = -0.46f + 0.24f * float(i), top = 0.74f - 0.07f * float(i), wide = 0.3f - 0.03f * float(i);
      for (const float s : {-1.f, 1.f}) {
        t.cap({x, 0, top}, {x + 0.04f, s * wide, top * 0.66f}, 0.035f, 0.032f, Bone);
        t.cap({x + 0.04f, s * wide, top * 0.66f}, {x + 0.02f, s * wide * 0.8f, 0.02f}, 0.032f, 0.016f, Bone);
      }
    }
  });
  kinds.add("prop_mesa_v0", [](Thing& t) {
    const int red = Ramp("desert.accent"), pale = Ramp("desert.stone");
    const auto bed = [&](float x, float z, float w, float d, float h, int mat) {
      t.box({x, 0, z + h / 2}, {w / 2, d / 2, h / 2 - 0.05f}, 0.08f, mat).pat = Pattern::Rough;
    };
    t.cone({0, 0, 0}, {0, 0, 0.42f}, 1.12f, 0.82f, red, 0.42f).pat = Pattern::Rough;
    bed(0, 0.34f, 1.56f, 0.4f, 0.34f, red);
    bed(0.02f, 0.62f, 1.5f, 0.38f, 0.16f, pale);
    bed(0, 0.74f, 1.44f, 0.36f, 0.4f, red);
    for (int i = 0; i < 6; i++) {
      const float x = -0.9f + 0.36f * float(i);
      t.ell({x, -0.44f + 0.2f * std::abs(x), 0.08f}, {0.12f, 0.09f, 0.09f}, red).pat = Pattern::Rough;
    }
  });
  variants("prop_adobe", 2, [](Thing& t, int v) {
    const int mud = Ramp("hide");
    const auto wall = [&](float x, float w, float h) { t.block(x, 0, 0, w, 0.3f, h, mud).pat = Pattern::Grain; };
    wall(-0.62f, 0.5f, 1.16f);
    wall(-0.16f, 0.44f, 0.9f);
    wall(0.26f, 0.42f, v ? 0.3f : 0.62f);
    wall(0.66f, 0.4f, 0.34f);
    for (int i = 0; i < 3; i++)
      t.rod({-0.78f + 0.2f * float(i), -0.26f, 1.0f}, {-0.78f + 0.2f * float(i), 0, 1.0f}, 0.045f, Plank);
    if (v == 0) t.block(-0.2f, -0.16f, 0.4f, 0.26f, 0.03f, 0.26f, Felt);
    for (int i = 0; i < 7; i++)
      t.block(-0.7f + 0.2f * float(i), -0.155f, 0.12f + 0.07f * float(i % 3), 0.07f, 0.01f, 0.03f, Straw);
  });
  variants("prop_hoodoo", 2, [](Thing& t, int v) {
    const int red = Ramp("canyon.wall"), cream = Ramp("canyon.stone");
    t.cone({0, 0, 0}, 0.42f, 0.24f, 0.5f, red).pat = Pattern::Grain;
    t.cone({0, 0, 0.48f}, 0.24f, 0.27f, 0.3f, cream);
    t.cone({0, 0, 0.78f}, 0.24f, 0.18f, 0.5f, red).pat = Pattern::Grain;
    t.ell({0.02f, 0, 1.4f}, {0.42f, 0.34f, 0.18f}, red).pat = Pattern::Grain;
    t.ell({-0.02f, 0, 1.62f}, {0.32f, 0.26f, 0.14f}, cream);
    if (v) t.ell({0.06f, 0, 1.84f}, {0.26f, 0.22f, 0.15f}, red).pat = Pattern::Grain;
  });
  kinds.add("prop_rockarch_v0", [](Thing& t) {
    const int red = Ramp("canyon.wall"), cream = Ramp("canyon.stone");
    for (const float s : {-1.f, 1.f}) {
      t.cone({s * 0.78f, 0, 0}, 0.44f, 0.3f, 0.4f, cream);
      t.cone({s * 0.76f, 0, 0.38f}, 0.32f, 0.28f, 0.7f, red).pat = Pattern::Grain;
    }
    for (int i = 0; i <= 8; i++) {
      const float a = float(i) * Pi / 8;
      t.ell({std::cos(a) * 0.72f, 0, 1.04f + std::sin(a) * 0.42f}, {0.28f, 0.3f, 0.26f}, red).pat = Pattern::Grain;
    }
  });
  kinds.joining("prop_ropefence_v0", [](Thing& t) {
    for (const float x : {-0.25f, 0.25f}) t.post(x, 0, 0, 0.72f, 0.045f, Board);
    for (const float z : {0.3f, 0.56f}) {
      for (int i = 0; i < 8; i++) {
        const auto at = [&](int k) {
          return V3{-0.56f + 0.14f * float(k), -0.05f, z - 0.05f * std::abs(std::sin(float(k) * Pi / 4))};
        };
        t.rod(at(i), at(i + 1), 0.018f, Straw);
      }
    }
  });

  // --- Woods
  kinds.add("prop_pine", [](Thing& t) { Pine(t, 0); });
  variants("prop_pine", 3, Pine);
  kinds.add("prop_bush", [](Thing& t) { Bush(t, Ramp("forest.plant"), -1); });
  variants("prop_bush", 2, [](Thing& t, int v) { Bush(t, Ramp("forest.plant"), v ? Ramp("forest.accent") : -1); });
  variants("prop_birch", 2, [](Thing& t, int v) {
    const auto trunk = [&](float x, float lean, float height) {
      t.cap({x, 0, 0}, {x + lean, 0, height}, 0.085f, 0.05f, Bone);
      for (int i = 0; i < 6; i++) {
        const float z = 0.2f + 0.27f * float(i);
        t.block(x + lean * z / height + (i % 2 ? 0.03f : -0.03f), -0.08f, z, 0.07f, 0.03f, 0.035f, Coal);
      }
    };
    trunk(v ? -0.1f : 0, v ? -0.1f : 0.03f, 1.9f);
    if (v) trunk(0.08f, 0.16f, 1.6f);
    Crown(t, {0, 0, 2.1f}, 0.42f, Ramp("moss"));
  });
  variants("prop_fern", 2, [](Thing& t, int v) {
    const int green = Ramp("forest.plant");
    const int fronds = v ? 6 : 9;
    for (int i = 0; i < fronds; i++) {
      const float a = float(i) * 2 * Pi / float(fronds) + 0.3f;
      const V3 root{0, 0, 0.06f}, top{std::cos(a) * 0.22f, std::sin(a) * 0.18f, 0.36f},
          end{std::cos(a) * 0.42f, std::sin(a) * 0.34f, 0.18f};
      t.cap(root, top, 0.025f, 0.055f, green).pat = Pattern::Leaves;
      t.cap(top, end, 0.055f, 0.015f, green).pat = Pattern::Leaves;
    }
  });
  kinds.add("prop_fallentree_v0", [](Thing& t) {
    t.cap({-0.7f, 0, 0.26f}, {0.95f, 0, 0.16f}, 0.2f, 0.11f, Bark).pat = Pattern::Grain;
    t.ell({-0.9f, 0, 0.36f}, {0.12f, 0.3f, 0.38f}, Ramp("forest.wall"));
    for (int i = 0; i < 7; i++) {
      const float a = float(i) * 0.9f;
      t.cap({-0.94f, std::cos(a) * 0.2f, 0.36f + std::sin(a) * 0.24f},
            {-1.1f, std::cos(a) * 0.34f, 0.4f + std::sin(a) * 0.42f}, 0.04f, 0.014f, Bark);
    }
    for (int i = 0; i < 4; i++)
      t.leaves({-0.4f + 0.3f * float(i), -0.04f, 0.42f - 0.03f * float(i)}, {0.16f, 0.13f, 0.05f},
               Ramp("forest.plant"));
    t.cap({0.3f, 0, 0.28f}, {0.42f, -0.05f, 0.56f}, 0.045f, 0.015f, Bark);
  });
  kinds.add("prop_cabin_v0", [](Thing& t) {
    House(t, 1.15f, 1.2f, Bark, Stain, 0.62f);
    for (const float s : {-1.f, 1.f}) {
      for (int i = 0; i < 8; i++)
        t.rod({s * 1.15f, -0.3f, 0.08f + 0.15f * float(i)}, {s * 1.15f, -0.16f, 0.08f + 0.15f * float(i)}, 0.07f, Bark);
    }
    t.block(-0.2f, -0.22f, 0, 0.44f, 0.05f, 0.86f, Stain);
    t.planks(-0.2f, -0.25f, 0, 0.36f, 0.03f, 0.8f, Plank, 0.12f);
    t.ball({-0.08f, -0.28f, 0.4f}, 0.025f, Iron);
    Window(t, 0.56f, -0.22f, 0.5f, 0.3f, 0.3f);
    for (int i = 0; i < 4; i++) t.block(0.7f, 0.2f, 1.4f + 0.16f * float(i), 0.26f, 0.24f, 0.15f, Rock);
  });
  kinds.add("prop_peltrack_v0", [](Thing& t) {
    t.frame(0, 0, 0.1f, 0.86f, 0.98f, 0.07f, Bark);
    for (const float x : {-0.39f, 0.39f}) t.post(x, 0, 0, 0.2f, 0.04f, Bark);
    t.ell({0, -0.03f, 0.6f}, {0.27f, 0.03f, 0.32f}, Hide).pat = Pattern::Stalks;
    for (const float s : {-1.f, 1.f}) {
      for (const float u : {-1.f, 1.f}) {
        t.cap({s * 0.16f, -0.03f, 0.6f + u * 0.22f}, {s * 0.3f, -0.03f, 0.6f + u * 0.36f}, 0.08f, 0.04f, Hide);
        t.rod({s * 0.3f, -0.03f, 0.6f + u * 0.36f}, {s * 0.37f, -0.03f, 0.6f + u * 0.42f}, 0.012f, Straw);
      }
    }
  });

  // --- Lawn and field
  kinds.add("prop_hedge_v0", [](Thing& t) {
    const int green = Ramp("plantation.plant");
    t.box({0, 0, 0.32f}, {0.42f, 0.13f, 0.24f}, 0.09f, green).pat = Pattern::Leaves;
    for (int i = 0; i < 20; i++) {
      t.leaves({-0.46f + 0.102f * float(i % 10), -0.2f + 0.05f * float(i % 2), 0.14f + 0.19f * float(i * 3 % 4)},
               {0.08f, 0.06f, 0.07f}, green);
    }
    for (const float x : {-0.3f, 0.12f}) t.ell({x, -0.25f, 0.36f + 0.3f * x}, {0.035f, 0.02f, 0.035f}, Whitewash);
  });
  kinds.add("prop_magnolia_v0", [](Thing& t) {
    t.cap({0, 0, 0}, {0.02f, 0, 1.0f}, 0.12f, 0.09f, Bark).pat = Pattern::Grain;
    Crown(t, {0, 0, 1.55f}, 0.66f, Ramp("plantation.plant"));
    for (int i = 0; i < 13; i++) {
      const float a = float(i) * 2.4f, r = 0.18f + 0.045f * float(i);
      t.ell({std::cos(a) * r * 1.1f, -0.5f + 0.1f * float(i % 3), 1.5f + std::sin(a) * r * 0.8f},
            {0.08f, 0.06f, 0.065f}, Ramp("plantation.accent"));
    }
  });
  kinds.add("prop_cotton", [](Thing& t) { Cotton(t, 13); });
  variants("prop_cotton", 2, [](Thing& t, int v) { Cotton(t, v ? 5 : 13); });
  kinds.add("prop_cottonbale_v0", [](Thing& t) {
    t.box({0, 0, 0.36f}, {0.2f, 0.15f, 0.28f}, 0.08f, Sacking).pat = Pattern::Grain;
    for (int i = 0; i < 6; i++)
      t.ell({-0.2f + 0.08f * float(i), -0.2f, 0.1f + 0.11f * float(i % 5)}, {0.06f, 0.05f, 0.05f}, Whitewash);
    t.ell({0, 0, 0.74f}, {0.18f, 0.14f, 0.05f}, Whitewash);
    for (const float z : {0.18f, 0.5f}) t.block(0, 0, z, 0.58f, 0.48f, 0.045f, Iron);
  });
  kinds.add("prop_column_v0", [](Thing& t) {
    const int marble = Ramp("plantation.stone");
    t.block(0, 0, 0, 0.5f, 0.46f, 0.2f, marble);
    t.disc({0, 0, 0.24f}, 0.21f, 0.04f, marble);
    Solid& shaft = t.cone({0, 0, 0.28f}, 0.18f, 0.15f, 1.6f, marble);
    shaft.pat = Pattern::Planks;
    shaft.per = 0.095f;
    t.disc({0, 0, 1.92f}, 0.2f, 0.04f, marble);
    t.block(0, 0, 1.98f, 0.5f, 0.46f, 0.11f, marble);
  });
  kinds.add("prop_statue_v0", [](Thing& t) {
    const int marble = Ramp("plantation.stone");
    t.block(0, 0, 0, 0.52f, 0.42f, 0.46f, marble);
    t.block(0, 0, 0.44f, 0.58f, 0.46f, 0.07f, marble);
    t.cone({0, 0, 0.5f}, 0.22f, 0.13f, 0.72f, marble).pat = Pattern::Planks;
    t.ell({0, 0, 1.28f}, {0.17f, 0.13f, 0.17f}, marble);
    t.ball({0, -0.03f, 1.56f}, 0.12f, marble);
    t.ell({0, 0.04f, 1.6f}, {0.13f, 0.12f, 0.11f}, marble);
    for (const float s : {-1.f, 1.f}) t.rod({s * 0.17f, 0, 1.34f}, {s * 0.07f, -0.2f, 1.16f}, 0.05f, marble);
    t.block(0, -0.24f, 1.12f, 0.22f, 0.06f, 0.14f, marble);
  });
  kinds.moving("prop_fountain_v0", 6, [](Thing& t, int frame) {
    const int marble = Ramp("plantation.stone");
    t.cone({0, 0, 0}, 0.86f, 0.9f, 0.28f, marble);
    t.disc({0, 0, 0.3f}, 0.76f, 0.01f, Water);
    t.cone({0, 0, 0.2f}, 0.14f, 0.09f, 0.5f, marble);
    t.cone({0, 0, 0.66f}, 0.1f, 0.36f, 0.1f, marble);
    t.disc({0, 0, 0.78f}, 0.3f, 0.01f, Water);
    t.cap({0, 0, 0.8f}, {0, 0, 1.15f + 0.06f * float(frame % 3)}, 0.045f, 0.02f, Water);
    for (int i = 0; i < 10; i++) {
      const float a = float(i) * 0.63f + 0.1f, fall = std::fmod(float(frame) / 6 + float(i) * 0.37f, 1.f);
      t.ball({std::cos(a) * (0.1f + 0.5f * fall), std::sin(a) * (0.1f + 0.4f * fall),
              1.2f + 0.3f * fall - 1.15f * fall * fall},
             0.035f, Water);
    }
  });

  // --- Swamp
  variants("prop_cypress", 2, [](Thing& t, int v) {
    const int grey = Ramp("bayou.stone"), moss = Ramp("bayou.plant");
    const float lean = v ? 0.28f : 0.05f;
    t.cone({0, 0, 0}, 0.42f, 0.18f, 0.7f, grey).pat = Pattern::Grain;
    t.cap({0, 0, 0.6f}, {lean, 0, 2.2f}, 0.17f, 0.1f, grey).pat = Pattern::Grain;
    for (int i = 0; i < 6; i++) {
      const float a = float(i) * 1.05f;
      t.cap({std::cos(a) * 0.2f, std::sin(a) * 0.16f, 0.35f}, {std::cos(a) * 0.5f, std::sin(a) * 0.4f, 0}, 0.09f, 0.05f,
            grey);
    }
    const V3 clumps[] = {{0, 0.06f, 2.62f},      {-0.3f, 0, 2.4f},      {0.34f, 0, 2.44f},    {-0.52f, -0.04f, 2.12f},
                         {0.56f, -0.04f, 2.18f}, {0.02f, -0.16f, 2.2f}, {-0.2f, -0.2f, 2.0f}, {0.26f, -0.2f, 1.96f}};
    for (const V3& at : clumps) t.leaves(at + V3{lean, 0, 0}, {0.3f, 0.24f, 0.2f}, moss);
    const int beard = Ramp("moss");
    for (int i = 0; i < 7; i++) {
      const float x = lean - 0.66f + 0.22f * float(i), top = 1.95f - 0.06f * float(i % 3);
      t.cap({x, -0.22f, top}, {x + 0.03f, -0.22f, top - 0.2f - 0.13f * float(i * 2 % 3)}, 0.04f, 0.014f, beard);
    }
  });
  kinds.add("prop_mangrove_v0", [](Thing& t) {
    const int grey = Ramp("bayou.stone");
    for (int i = 0; i < 7; i++) {
      const float a = float(i) * 0.9f + 0.3f;
      t.cap({std::cos(a) * 0.08f, std::sin(a) * 0.06f, 0.75f}, {std::cos(a) * 0.4f, std::sin(a) * 0.26f, 0.42f}, 0.05f,
            0.045f, grey);
      t.cap({std::cos(a) * 0.4f, std::sin(a) * 0.26f, 0.42f}, {std::cos(a) * 0.5f, std::sin(a) * 0.32f, 0}, 0.045f,
            0.03f, grey);
    }
    t.cap({0, 0, 0.7f}, {0, 0, 1.1f}, 0.1f, 0.08f, grey);
    Crown(t, {0, 0, 1.3f}, 0.52f, Ramp("bayou.plant"));
  });
  variants("prop_reeds", 2, [](Thing& t, int v) {
    const int green = Ramp("bayou.plant");
    for (int i = 0; i < (v ? 6 : 11); i++) {
      const float x = -0.3f + (v ? 0.11f : 0.06f) * float(i), lean = 0.05f * (x / 0.08f), y = 0.06f * float(i % 3),
                  h = 0.6f + 0.13f * float(i * 5 % 4);
      t.cap({x, y, 0}, {x + lean * 0.5f, y, h}, 0.022f, 0.014f, green);
      if (i % 2) t.cap({x + lean * 0.5f, y, h}, {x + lean * 0.55f, y, h + 0.14f}, 0.04f, 0.035f, Stain);
    }
  });
  variants("prop_lilypads", 2, [](Thing& t, int v) {
    const int green = Ramp("bayou.plant");
    for (int i = 0; i < 5; i++) {
      const float a = float(i) * 2.4f, r = i == 0 ? 0 : 0.27f;
      t.disc({std::cos(a) * r * 1.1f, std::sin(a) * r * 0.8f, 0.012f}, i % 2 ? 0.11f : 0.15f, 0.004f, green);
      t.block(std::cos(a) * r * 1.1f + 0.07f, std::sin(a) * r * 0.8f, 0.02f, 0.12f, 0.02f, 0.01f, Ramp("bayou.shadow"));
    }
    if (v) return;
    for (int i = 0; i < 6; i++)
      t.ell({0.2f + std::cos(float(i) * 1.05f) * 0.06f, -0.1f + std::sin(float(i) * 1.05f) * 0.05f, 0.08f},
            {0.04f, 0.035f, 0.06f}, Bone);
    t.ball({0.2f, -0.1f, 0.12f}, 0.03f, Brass);
  });
  const auto shack = [](Thing& t, float z) {
    House(t, 0.95f, 0.95f, Board, Steel, 0.3f, z);
    t.planks(-0.42f, -0.22f, z, 0.36f, 0.04f, 0.74f, Stain, 0.12f);
    Window(t, 0.34f, -0.21f, z + 0.34f, 0.28f, 0.26f);
    t.rod({0.7f, -0.24f, z + 0.1f}, {0.86f, -0.24f, z + 0.9f}, 0.03f, Plank);
  };
  kinds.add("prop_shack_v0", [=](Thing& t) {
    for (const float x : {-0.85f, 0.85f}) t.post(x, -0.12f, 0, 0.34f, 0.06f, Board);
    t.courses(0, 0, 0.26f, 2.1f, 0.84f, 0.07f, Plank, 0.12f);
    shack(t, 0.33f);
  });
  variants("prop_stilthouse", 2, [=](Thing& t, int v) {
    for (const float x : {-0.9f, 0.f, 0.9f}) t.post(x, -0.2f, 0, 0.9f, 0.055f, Ramp("bayou.stone"));
    t.rod({-0.9f, -0.2f, 0.2f}, {0, -0.2f, 0.8f}, 0.03f, Ramp("bayou.stone"));
    t.courses(0, 0, 0.86f, 2.1f, 0.9f, 0.07f, Plank, 0.12f);
    shack(t, 0.93f);
    if (v == 0) {
      for (const float x : {-0.58f, -0.34f}) t.rod({x, -0.44f, 0}, {x, -0.44f, 0.95f}, 0.02f, Plank);
      for (int i = 0; i < 6; i++)
        t.rod({-0.58f, -0.44f, 0.08f + 0.15f * float(i)}, {-0.34f, -0.44f, 0.08f + 0.15f * float(i)}, 0.018f, Plank);
    } else {
      for (int i = 0; i < 7; i++)
        t.rod({0.62f + 0.06f * float(i), -0.34f, 1.5f}, {0.6f + 0.07f * float(i), -0.34f, 1.06f}, 0.012f, Straw);
      t.rod({0.56f, -0.34f, 1.5f}, {1.06f, -0.34f, 1.5f}, 0.02f, Bark);
    }
  });
  kinds.add("prop_jetty_v0", [](Thing& t) {
    for (const float x : {-0.8f, 0.8f}) t.post(x, -0.2f, 0, 0.22f, 0.05f, Board);
    for (int i = 0; i < 3; i++)
      t.block(0, -0.18f + 0.19f * float(i), 0.18f, 2.0f, 0.15f, 0.05f, Board).pat = Pattern::Grain;
  });
  kinds.add("prop_canoe_v0", [](Thing& t) {
    for (int i = 0; i < 13; i++) {
      const float u = (float(i) - 6) / 6, wide = 0.2f * (1 - u * u * 0.92f), up = 0.12f * u * u * u * u;
      for (const float s : {-1.f, 1.f}) t.ell({u * 0.82f, s * wide, 0.2f + up}, {0.09f, 0.035f, 0.1f}, Bark);
      t.ell({u * 0.82f, 0, 0.08f + up}, {0.1f, std::max(0.03f, wide), 0.07f}, i > 0 && i < 12 ? Plank : Bark);
    }
    t.rod({-0.3f, -0.16f, 0.32f}, {0.3f, 0.12f, 0.34f}, 0.022f, Plank);
    t.ell({0.38f, 0.15f, 0.34f}, {0.12f, 0.05f, 0.02f}, Plank, 0.4f);
  });
  kinds.add("prop_crabtrap_v0", [](Thing& t) {
    for (int i = 0; i < 6; i++) {
      const float a = float(i) * Pi / 6;
      for (int k = 0; k < 6; k++) {
        const auto at = [&](int s) {
          const float b = float(s) * Pi / 6;
          return V3{std::cos(b) * std::cos(a) * 0.27f, std::cos(b) * std::sin(a) * 0.22f, std::sin(b) * 0.4f};
        };
        t.rod(at(k), at(k + 1), 0.02f, Sacking);
      }
    }
    for (const float z : {0.03f, 0.2f}) t.ring({0, 0, z}, z > 0.1f ? 0.22f : 0.27f, 0.02f, Sacking, 2);
    t.ball({0.2f, -0.24f, 0.07f}, 0.08f, Copper);
  });
  kinds.add("prop_fishrack_v0", [](Thing& t) {
    for (const float x : {-0.5f, 0.5f}) {
      t.rod({x - 0.08f, 0, 0}, {x, 0, 1.05f}, 0.03f, Board);
      t.rod({x + 0.08f, 0, 0}, {x, 0, 1.05f}, 0.03f, Board);
    }
    t.rod({-0.58f, 0, 1.0f}, {0.58f, 0, 1.0f}, 0.028f, Board);
    for (int i = 0; i < 5; i++) {
      const float x = -0.36f + 0.18f * float(i);
      t.ell({x, -0.04f, 0.72f}, {0.055f, 0.03f, 0.16f}, Steel);
      t.cap({x, -0.04f, 0.56f}, {x, -0.04f, 0.5f}, 0.02f, 0.05f, Steel);
      t.rod({x, -0.04f, 0.86f}, {x, -0.02f, 0.98f}, 0.01f, Straw);
    }
  });
  kinds.add("prop_still_v0", [](Thing& t) {
    t.ell({-0.2f, 0, 0.42f}, {0.27f, 0.22f, 0.25f}, Copper);
    t.cone({-0.2f, 0, 0.6f}, 0.13f, 0.06f, 0.24f, Copper);
    t.cap({-0.2f, 0, 0.86f}, {0.1f, 0, 0.9f}, 0.045f, 0.03f, Copper);
    for (int i = 0; i < 4; i++) t.ring({0.12f, 0, 0.84f - 0.09f * float(i)}, 0.07f, 0.02f, Copper, 2);
    t.barrel(0.36f, 0, 0, 0.18f, 0.44f, Plank, Danger);
    t.rod({0.12f, 0, 0.54f}, {0.34f, 0, 0.48f}, 0.02f, Copper);
    for (int i = 0; i < 5; i++) t.ball({-0.36f + 0.08f * float(i), -0.12f, 0.08f}, 0.07f, Rock);
    t.flames({-0.2f, -0.04f, 0.02f}, 0.5f, 0);
  });
}

}  // namespace Forge
