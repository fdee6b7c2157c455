// Inside the houses of the town.
#include <cmath>
#include <numbers>

#include "forge/people/Figure.h"
#include "forge/places/Thing.h"

namespace Forge {

using namespace Mat;

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

void Chair(Thing& t, float back) {  // -1: the back rest is at the left, 1 at the right, 0 toward the viewer
  for (const float x : {-0.15f, 0.15f}) {
    for (const float y : {-0.11f, 0.11f}) t.rod({x, y, 0}, {x, y, 0.4f}, 0.022f, Stain);
  }
  t.block(0, 0, 0.38f, 0.38f, 0.3f, 0.05f, Stain);
  if (back != 0) {
    for (const float y : {-0.11f, 0.11f}) t.rod({back * 0.17f, y, 0.4f}, {back * 0.21f, y, 0.86f}, 0.022f, Stain);
    for (const float z : {0.58f, 0.8f}) t.rod({back * 0.2f, -0.11f, z}, {back * 0.2f, 0.11f, z}, 0.022f, Stain);
  } else {
    for (const float x : {-0.15f, 0.15f}) t.rod({x, -0.13f, 0.4f}, {x, -0.14f, 0.86f}, 0.022f, Stain);
    for (const float z : {0.52f, 0.68f, 0.84f}) t.block(0, -0.14f, z, 0.32f, 0.03f, 0.06f, Stain);
  }
}

void Desk(Thing& t, int wood) {
  for (const float x : {-0.62f, 0.62f}) t.courses(x, 0, 0, 0.44f, 0.5f, 0.52f, wood, 0.17f);
  t.block(0, 0.1f, 0.1f, 0.9f, 0.3f, 0.4f, Felt);
  t.block(0, 0, 0.52f, 1.76f, 0.6f, 0.07f, wood);
  for (const float x : {-0.62f, 0.62f}) {
    for (const float z : {0.14f, 0.34f}) t.ball({x, -0.26f, z}, 0.03f, Brass);
  }
}

void GlassCase(Thing& t) {
  t.planks(0, 0, 0, 1.4f, 0.46f, 0.46f, Stain, 0.28f);
  for (int i = 0; i < 4; i++)
    t.block(0, -0.17f + 0.12f * float(i), 0.46f + 0.06f * float(i), 1.36f, 0.13f, 0.04f, Steel);
  t.frame(0, -0.24f, 0.44f, 1.42f, 0.08f, 0.035f, Stain);
}

void Round(Canvas& c, float x, float y, float r, float hollow, Ink ink) {
  c.Fill([&](int px, int py) {
    const float d = std::hypot(float(px) + 0.5f - x, float(py) + 0.5f - y);
    return d < r && d >= hollow ? ink : Ink{};
  });
}

}  // namespace

void Indoors(Kinds& kinds) {
  const int red = Ramp("town.accent"), ribbon = Ramp("shop.accent"), shelfWood = Ramp("shop.stone"),
            plantGreen = Ramp("town.plant");
  // --- Saloon
  kinds.add("prop_longbar_v0", [](Thing& t) {
    t.planks(0, 0, 0, 5.1f, 0.5f, 0.72f, Stain, 0.42f);
    t.block(0, -0.02f, 0.72f, 5.1f, 0.6f, 0.08f, Plank);
    t.rod({-2.55f, -0.3f, 0.14f}, {2.55f, -0.3f, 0.14f}, 0.028f, Brass);
  });
  kinds.add("prop_longbar_end_v0", [](Thing& t) {
    t.cone({-0.2f, 0.05f, 0}, 0.42f, 0.42f, 0.72f, Stain).pat = Pattern::Planks;
    t.disc({-0.2f, 0.03f, 0.76f}, 0.5f, 0.035f, Plank);
    t.ring({-0.2f, 0.05f, 0.14f}, 0.48f, 0.026f, Brass, 2);
  });
  kinds.add("prop_backbar_v0", [](Thing& t) {
    t.planks(0, 0.1f, 0, 5.0f, 0.3f, 0.7f, Stain, 0.42f);
    t.block(0, 0.18f, 0.7f, 4.9f, 0.06f, 1.3f, Stain);
    t.block(0, 0.12f, 0.9f, 1.7f, 0.04f, 0.9f, Steel);
    t.frame(0, 0.1f, 0.84f, 1.84f, 1.02f, 0.07f, Brass);
    t.block(0, 0.08f, 1.98f, 5.1f, 0.3f, 0.09f, Stain);
    const int glass[] = {Glass, Copper, Bone};
    for (const float side : {-1.f, 1.f}) {
      for (const float z : {0.74f, 1.24f}) {
        t.block(side * 1.7f, 0.04f, z - 0.04f, 1.4f, 0.2f, 0.045f, Plank);
        for (int i = 0; i < 9; i++) t.bottle(side * 1.7f - 0.6f + 0.15f * float(i), 0, z, glass[i * 2 % 3], 1.05f);
      }
      t.lantern({side * 2.4f, -0.04f, 1.8f}, 0.9f);
    }
  });
  kinds.add("prop_cardtable_v0", [](Thing& t) {
    for (const float x : {-0.6f, 0.6f}) t.rod({x, 0, 0}, {x * 0.8f, 0, 0.44f}, 0.06f, Stain);
    t.ell({0, 0, 0.48f}, {0.86f, 0.36f, 0.05f}, Stain);
    t.ell({0, 0, 0.51f}, {0.76f, 0.3f, 0.035f}, Baize);
    for (const auto& [x, y] : {std::pair{-0.4f, 0.f}, {-0.3f, 0.04f}, {0.34f, -0.06f}, {0.44f, -0.02f}, {0.f, 0.1f}})
      t.box({x, y, 0.555f}, {0.04f, 0.05f, 0.004f}, 0.004f, Whitewash, x);
    t.disc({0.06f, -0.1f, 0.57f}, 0.05f, 0.025f, Brass);
    t.disc({-0.1f, -0.12f, 0.565f}, 0.05f, 0.02f, Brass);
    t.cone({0.2f, 0.14f, 0.54f}, 0.04f, 0.045f, 0.09f, Copper);
  });
  kinds.add("prop_stage_v0", [=](Thing& t) {
    t.planks(0, 0, 0, 4.0f, 1.1f, 0.34f, Plank, 0.25f);
    Solid& cloth = t.block(0, 0.44f, 0.34f, 3.8f, 0.08f, 1.3f, red);
    cloth.pat = Pattern::Planks;
    cloth.per = 0.15f;
    for (const float x : {-1.9f, 1.9f}) t.post(x, 0.36f, 0.3f, 1.4f, 0.07f, Stain);
    t.block(0, 0.36f, 1.6f, 4.0f, 0.12f, 0.16f, Stain);
    for (int i = 0; i < 19; i++)
      t.ell({-1.8f + 0.2f * float(i), 0.32f, 1.56f}, {0.1f, 0.03f, 0.09f}, i % 2 ? red : Brass);
    for (int i = 0; i < 7; i++) t.ell({-1.5f + 0.5f * float(i), -0.5f, 0.4f}, {0.08f, 0.05f, 0.06f}, Lamp);
  });
  kinds.add("prop_spittoon_v0", [](Thing& t) {
    t.ell({0, 0, 0.1f}, {0.16f, 0.15f, 0.11f}, Brass);
    t.cone({0, 0, 0.18f}, 0.07f, 0.17f, 0.09f, Brass);
    t.disc({0, 0, 0.28f}, 0.1f, 0.005f, Coal);
  });
  kinds.add("prop_chair_l_v0", [](Thing& t) { Chair(t, 1); });
  kinds.add("prop_chair_r_v0", [](Thing& t) { Chair(t, -1); });
  kinds.add("prop_chair_b_v0", [](Thing& t) { Chair(t, 0); });
  kinds.add("prop_hatrack_v0", [](Thing& t) {
    for (int i = 0; i < 3; i++) {
      const float a = float(i) * 2.1f + 0.5f;
      t.rod({0, 0, 0.1f}, {std::cos(a) * 0.24f, std::sin(a) * 0.2f, 0}, 0.03f, Stain);
    }
    t.rod({0, 0, 0}, {0, 0, 1.5f}, 0.035f, Stain);
    for (const float s : {-1.f, 1.f}) t.rod({0, 0, 1.3f}, {s * 0.22f, -0.02f, 1.42f}, 0.022f, Stain);
    t.disc({-0.2f, -0.04f, 1.44f}, 0.2f, 0.015f, Felt, 0.1f);
    t.ell({-0.2f, -0.04f, 1.5f}, {0.11f, 0.11f, 0.09f}, Felt);
    t.cap({0.2f, -0.05f, 1.3f}, {0.2f, -0.06f, 0.7f}, 0.1f, 0.15f, Ramp("duster"));
  });
  const auto rug = [](Canvas& c, int cloth, int edge) {
    c.Fill([&](int x, int y) {
      const int rim = std::min({x, c.w - 1 - x, y, c.h - 1 - y});
      if (rim < 2) return Ink{edge, x % 3 ? 2 : 1};
      if (rim < 5) return Ink{cloth, 1};
      const int u = std::abs(x - c.w / 2) % 20, v = std::abs(y - c.h / 2) % 20;
      return Ink{cloth, rim == 6 || u + v == 10 || u + v == 20 ? 3 : u + v < 4 ? 1 : 2};
    });
  };
  kinds.flat("prop_rug_red_v0", 96, 64, [=](Canvas& c) { rug(c, red, Brass); });
  kinds.flat("prop_rug_brown_v0", 64, 48, [=](Canvas& c) { rug(c, Stain, Sacking); });

  // --- Store, bank, gunsmith, sheriff
  kinds.add("prop_shelves_v0", [=](Thing& t) {
    t.block(0, 0.12f, 0, 2.0f, 0.05f, 1.7f, Felt);
    t.frame(0, 0, 0, 2.04f, 1.74f, 0.08f, shelfWood);
    const int goods[] = {Glass, ribbon, Steel, Straw};
    for (int row = 0; row < 4; row++) {
      const float z = 0.06f + 0.42f * float(row);
      if (row) t.block(0, 0, z - 0.05f, 1.96f, 0.24f, 0.05f, shelfWood);
      for (int i = 0; i < 11; i++) {
        const float x = -0.85f + 0.17f * float(i), h = 0.14f + 0.12f * Scatter(i, row, 3);
        if (Scatter(i, row, 5) < 0.12f) continue;
        if ((i + row) % 4 == 0)
          t.bottle(x, -0.02f, z, Glass, 0.95f);
        else
          t.block(x, -0.02f, z, 0.13f, 0.14f, h, goods[(i * 3 + row) % 4]);
      }
    }
  });
  kinds.add("prop_displaycase_v0", [=](Thing& t) {
    GlassCase(t);
    for (int i = 0; i < 6; i++) t.ball({-0.5f + 0.2f * float(i), -0.08f, 0.56f}, 0.035f, i % 2 ? Brass : ribbon);
  });
  kinds.add("prop_guncase_v0", [](Thing& t) {
    GlassCase(t);
    for (int i = 0; i < 3; i++) {
      const float x = -0.44f + 0.42f * float(i);
      t.rod({x, -0.1f, 0.56f}, {x + 0.2f, -0.1f, 0.58f}, 0.02f, Coal);
      t.rod({x, -0.1f, 0.55f}, {x - 0.05f, -0.14f, 0.5f}, 0.026f, Plank);
    }
  });
  kinds.add("prop_crackerbarrel_v0", [](Thing& t) {
    t.barrel(0, 0, 0, 0.3f, 0.62f, Plank, Iron);
    for (int i = 0; i < 16; i++)
      t.block(-0.18f + 0.12f * float(i % 4), -0.16f + 0.11f * float(i / 4), 0.64f, 0.12f, 0.11f, 0.04f,
              (i + i / 4) % 2 ? Coal : Bone);
    for (const float x : {-0.1f, 0.1f}) t.disc({x, 0, 0.7f}, 0.04f, 0.014f, Ramp("danger"));
  });
  kinds.add("prop_stove_v0", [](Thing& t) {
    for (const float x : {-0.18f, 0.18f}) t.rod({x, -0.08f, 0}, {x, -0.06f, 0.14f}, 0.03f, Iron);
    t.ell({0, 0, 0.42f}, {0.32f, 0.28f, 0.3f}, Iron);
    t.disc({0, 0, 0.7f}, 0.26f, 0.03f, Iron);
    t.rod({0, 0.05f, 0.7f}, {0, 0.05f, 1.5f}, 0.065f, Iron);
    t.frame(0, -0.28f, 0.32f, 0.24f, 0.2f, 0.035f, Steel);
  });
  kinds.add("prop_coffeestove_v0", [](Thing& t) {
    t.block(0, 0, 0.12f, 0.72f, 0.46f, 0.44f, Iron);
    for (const float x : {-0.28f, 0.28f}) t.rod({x, -0.16f, 0}, {x, -0.16f, 0.14f}, 0.035f, Iron);
    t.block(0, -0.24f, 0.22f, 0.28f, 0.03f, 0.2f, Steel);
    t.rod({0.24f, 0.12f, 0.56f}, {0.24f, 0.12f, 1.2f}, 0.055f, Iron);
    t.cone({-0.12f, 0, 0.57f}, 0.13f, 0.09f, 0.26f, ArmyBlue);
    t.rod({-0.2f, 0, 0.68f}, {-0.32f, 0, 0.8f}, 0.025f, ArmyBlue);
    t.ball({-0.12f, 0, 0.86f}, 0.03f, ArmyBlue);
  });
  kinds.add("prop_vault_v0", [](Thing& t) {
    t.block(0, 0.1f, 0, 2.2f, 0.3f, 1.9f, Iron);
    for (int i = 0; i < 10; i++) {
      for (const float z : {0.07f, 1.8f}) t.ball({-0.98f + 0.218f * float(i), -0.06f, z}, 0.028f, Steel);
    }
    t.ell({0, -0.06f, 0.94f}, {0.76f, 0.06f, 0.8f}, Steel);
    t.ring({0, -0.1f, 0.94f}, 0.72f, 0.045f, Iron, 1);
    t.wheel({0, -0.16f, 0.94f}, 0.3f, Brass, 6);
    for (const float z : {0.5f, 1.36f}) t.block(0.84f, -0.1f, z, 0.2f, 0.1f, 0.14f, Iron);
  });
  kinds.add("prop_tellercage_v0", [](Thing& t) {
    t.planks(0, 0, 0, 4.0f, 0.46f, 0.7f, Stain, 0.4f);
    t.block(0, -0.02f, 0.7f, 4.1f, 0.54f, 0.07f, Stain);
    t.rod({-2.0f, -0.06f, 1.52f}, {2.0f, -0.06f, 1.52f}, 0.035f, Brass);
    for (int i = 0; i < 27; i++) {
      const float x = -1.95f + 0.15f * float(i);
      if (std::abs(x) > 0.26f) t.rod({x, -0.06f, 0.76f}, {x, -0.06f, 1.5f}, 0.014f, Brass);
    }
  });
  kinds.add("prop_safe_v0", [](Thing& t) {
    t.block(0, 0, 0.06f, 1.0f, 0.5f, 1.06f, Coal);
    t.frame(0, -0.26f, 0.14f, 0.84f, 0.88f, 0.03f, Brass);
    t.wheel({0.16f, -0.3f, 0.6f}, 0.12f, Brass, 4);
    t.ball({-0.16f, -0.28f, 0.62f}, 0.05f, Steel);
    for (const float x : {-0.4f, 0.4f}) t.ball({x, -0.14f, 0.05f}, 0.06f, Iron);
  });
  kinds.add("prop_desk_v0", [](Thing& t) {
    Desk(t, Stain);
    for (const auto& [x, yaw] : {std::pair{-0.3f, 0.2f}, {0.f, -0.1f}, {0.16f, 0.4f}})
      t.box({x, -0.06f, 0.6f}, {0.1f, 0.12f, 0.003f}, 0.005f, Linen, yaw);
    t.rod({0.62f, 0.1f, 0.58f}, {0.62f, 0.1f, 0.78f}, 0.03f, Brass);
    t.cone({0.62f, 0.1f, 0.78f}, 0.15f, 0.07f, 0.14f, Lamp);
  });
  kinds.add("prop_sheriffdesk_v0", [](Thing& t) {
    Desk(t, Plank);
    t.box({-0.36f, -0.04f, 0.6f}, {0.12f, 0.12f, 0.003f}, 0.005f, Linen, 0.2f);
    for (int i = 0; i < 5; i++)
      t.rod({0.04f, -0.06f, 0.61f},
            {0.04f + std::cos(float(i) * 1.26f) * 0.08f, -0.06f + std::sin(float(i) * 1.26f) * 0.08f, 0.61f}, 0.025f,
            Brass);
    t.rod({0.36f, -0.05f, 0.62f}, {0.64f, -0.02f, 0.62f}, 0.024f, Steel);
    t.rod({0.36f, -0.05f, 0.62f}, {0.3f, -0.16f, 0.61f}, 0.032f, Stain);
  });
  kinds.add("prop_jailbars_v0", [](Thing& t) {
    for (int i = 0; i < 20; i++)
      t.rod({-2.85f + 0.3f * float(i), 0, 0}, {-2.85f + 0.3f * float(i), 0, 1.8f}, 0.03f, Iron);
    for (const float z : {0.1f, 0.94f, 1.74f}) t.block(0, 0, z, 5.8f, 0.07f, 0.07f, Iron);
    t.block(0.9f, -0.05f, 0.84f, 0.24f, 0.08f, 0.26f, Steel);
  });
  kinds.add("prop_gunwall_v0", [](Thing& t) {
    t.courses(0, 0.08f, 0.16f, 3.0f, 0.06f, 1.34f, Stain, 0.22f);
    for (int i = 0; i < 6; i++) {
      const float z = 0.32f + 0.36f * float(i % 3), x = i < 3 ? -0.72f : 0.76f;
      t.cap({x - 0.6f, -0.02f, z - 0.04f}, {x - 0.16f, -0.02f, z}, 0.06f, 0.035f, Plank);
      t.rod({x - 0.2f, -0.02f, z + 0.01f}, {x + 0.62f, -0.02f, z + 0.03f}, 0.024f, Steel);
      t.rod({x - 0.16f, -0.03f, z - 0.02f}, {x + 0.3f, -0.03f, z}, 0.026f, Plank);
      for (const float s : {-0.3f, 0.36f}) t.rod({x + s, 0.04f, z - 0.06f}, {x + s, -0.07f, z - 0.06f}, 0.02f, Brass);
    }
  });
  kinds.add("prop_workbench_v0", [](Thing& t) {
    for (const float x : {-0.86f, 0.86f}) t.block(x, 0, 0, 0.12f, 0.42f, 0.56f, Plank);
    t.courses(0, 0, 0.56f, 2.04f, 0.56f, 0.09f, Plank, 0.16f);
    t.block(0.3f, -0.12f, 0.65f, 0.2f, 0.2f, 0.14f, Iron);
    t.rod({-0.2f, -0.12f, 0.84f}, {0.94f, -0.12f, 0.84f}, 0.03f, Steel);
    for (int i = 0; i < 4; i++)
      t.rod({-0.8f + 0.12f * float(i), -0.1f, 0.67f}, {-0.76f + 0.12f * float(i), 0.12f, 0.67f}, 0.016f,
            i % 2 ? Steel : Stain);
    t.ring({0.3f, -0.26f, 0.7f}, 0.07f, 0.016f, Steel, 1);
  });

  // --- Doctor, church
  kinds.add("prop_medcabinet_v0", [](Thing& t) {
    t.block(0, 0.1f, 0, 1.5f, 0.24f, 1.66f, Linen);
    t.block(0, -0.03f, 0.5f, 1.34f, 0.03f, 1.04f, Felt);
    t.frame(0, -0.05f, 0.44f, 1.46f, 1.16f, 0.07f, Linen);
    t.block(0, -0.06f, 0.44f, 0.05f, 0.05f, 1.16f, Linen);
    const int glass[] = {Glass, Copper, Steel};
    for (int row = 0; row < 3; row++) {
      t.block(0, -0.05f, 0.5f + 0.35f * float(row), 1.34f, 0.08f, 0.03f, Linen);
      for (int i = 0; i < 8; i++)
        t.bottle(-0.56f + 0.16f * float(i), -0.07f, 0.53f + 0.35f * float(row), glass[(i + row) % 3], 0.85f);
    }
    for (const float x : {-0.36f, 0.36f}) t.ball({x, -0.03f, 0.22f}, 0.03f, Brass);
  });
  kinds.add("prop_optable_v0", [](Thing& t) {
    for (const float x : {-0.8f, 0.8f}) t.rod({x, 0, 0}, {x, 0, 0.5f}, 0.045f, Iron);
    t.rod({-0.8f, 0, 0.16f}, {0.8f, 0, 0.16f}, 0.025f, Iron);
    t.box({0, 0, 0.54f}, {0.98f, 0.24f, 0.03f}, 0.035f, Linen);
    t.planks(0.05f, -0.27f, 0.3f, 1.7f, 0.03f, 0.26f, Linen, 0.2f);
    t.ell({-0.8f, 0, 0.64f}, {0.16f, 0.18f, 0.06f}, Linen);
  });
  for (int v = 0; v < 3; v++) {
    kinds.add("prop_sickbed_v" + std::to_string(v), [v](Thing& t) {
      for (const float x : {-0.66f, 0.66f}) {
        const float high = x > 0 ? 0.86f : 0.56f;
        for (const float y : {-0.2f, 0.2f}) t.rod({x, y, 0}, {x, y, high}, 0.024f, Iron);
        t.rod({x, -0.2f, high}, {x, 0.2f, high}, 0.024f, Iron);
      }
      t.box({0, 0, 0.36f}, {0.62f, 0.18f, 0.05f}, 0.03f, Linen);
      t.ell({0.46f, 0, 0.48f}, {0.14f, 0.17f, 0.06f}, Linen);
      if (v == 0) {
        t.box({-0.2f, 0, 0.44f}, {0.4f, 0.2f, 0.015f}, 0.03f, ArmyBlue);
        return;
      }
      const int skin = Ramp(v == 1 ? "tan" : "fair"), hair = Ramp(v == 1 ? "ink" : "rust");
      t.ell({-0.14f, 0, 0.5f}, {0.48f, 0.18f, 0.13f}, ArmyBlue);
      const V3 head = v == 1 ? V3{0.44f, -0.02f, 0.6f} : V3{0.34f, -0.02f, 0.94f};
      if (v == 2) t.cap({0.3f, 0, 0.5f}, {0.34f, 0, 0.78f}, 0.14f, 0.12f, Linen);
      t.ball(head, 0.13f, skin);
      t.ell(head + V3{0.04f, 0.03f, 0.04f}, {0.13f, 0.13f, 0.12f}, hair);
      if (v == 1) t.ring(head + V3{0.02f, 0, 0.03f}, 0.125f, 0.03f, Linen, 0);
    });
  }
  kinds.add("prop_bedstool_v0", [](Thing& t) {
    for (int i = 0; i < 3; i++) {
      const float a = float(i) * 2.1f + 0.5f;
      t.rod({std::cos(a) * 0.08f, std::sin(a) * 0.07f, 0.3f}, {std::cos(a) * 0.17f, std::sin(a) * 0.14f, 0}, 0.025f,
            Stain);
    }
    t.disc({0, 0, 0.32f}, 0.18f, 0.025f, Stain);
  });
  kinds.add("prop_skeleton_v0", [](Thing& t) {
    t.disc({0, 0.05f, 0.03f}, 0.24f, 0.02f, Iron);
    t.rod({0, 0.08f, 0}, {0, 0.08f, 1.5f}, 0.024f, Iron);
    for (const float s : {-1.f, 1.f}) {
      t.rod({s * 0.07f, 0, 0.66f}, {s * 0.09f, -0.02f, 0.36f}, 0.026f, Bone);
      t.rod({s * 0.09f, -0.02f, 0.34f}, {s * 0.09f, 0, 0.06f}, 0.024f, Bone);
      t.rod({s * 0.19f, 0, 1.2f}, {s * 0.24f, 0, 0.94f}, 0.024f, Bone);
      t.rod({s * 0.24f, 0, 0.92f}, {s * 0.23f, -0.04f, 0.66f}, 0.022f, Bone);
      for (int i = 0; i < 4; i++)
        t.rod({0, 0.02f, 1.18f - 0.08f * float(i)}, {s * (0.15f - 0.01f * float(i)), -0.04f, 1.14f - 0.08f * float(i)},
              0.018f, Bone);
    }
    t.rod({0, 0.02f, 0.7f}, {0, 0.02f, 1.3f}, 0.026f, Bone);
    t.ell({0, 0, 0.7f}, {0.13f, 0.07f, 0.06f}, Bone);
    t.rod({-0.2f, 0, 1.22f}, {0.2f, 0, 1.22f}, 0.024f, Bone);
    t.ball({0, -0.02f, 1.46f}, 0.13f, Bone);
    for (const float s : {-1.f, 1.f}) t.ball({s * 0.05f, -0.13f, 1.47f}, 0.032f, Coal);
    t.disc({0, 0, 1.56f}, 0.24f, 0.015f, Felt, 0.1f);
    t.ell({0, 0, 1.63f}, {0.13f, 0.13f, 0.1f}, Felt);
  });
  kinds.add("prop_washstand_v0", [](Thing& t) {
    for (const float x : {-0.28f, 0.28f}) t.rod({x, -0.1f, 0}, {x, -0.1f, 0.6f}, 0.03f, Stain);
    t.block(0, 0, 0.56f, 0.74f, 0.42f, 0.06f, Stain);
    t.cone({-0.1f, 0, 0.62f}, 0.1f, 0.2f, 0.1f, Whitewash);
    t.disc({-0.1f, 0, 0.73f}, 0.16f, 0.005f, Water);
    t.ell({0.2f, 0.05f, 0.74f}, {0.09f, 0.09f, 0.12f}, Whitewash);
    t.cone({0.2f, 0.05f, 0.84f}, 0.045f, 0.065f, 0.12f, Whitewash);
  });
  kinds.add("prop_plant_v0", [=](Thing& t) {
    t.cone({0, 0, 0}, 0.16f, 0.22f, 0.32f, Copper);
    t.disc({0, 0, 0.33f}, 0.18f, 0.005f, Felt);
    for (int i = 0; i < 11; i++) {
      const float a = float(i) * 2.4f, out = 0.26f + 0.02f * float(i % 4), high = 0.9f + 0.08f * float(i % 5);
      const V3 mid{std::cos(a) * out * 0.5f, std::sin(a) * out * 0.4f, high},
          tip{std::cos(a) * out * 1.5f, std::sin(a) * out, high - 0.22f};
      t.cap({0, 0, 0.3f}, mid, 0.018f, 0.035f, plantGreen);
      t.cap(mid, tip, 0.05f, 0.012f, plantGreen);
    }
  });
  kinds.add("prop_altar_v0", [](Thing& t) {
    t.planks(0, 0, 0, 1.9f, 0.42f, 0.66f, Stain, 0.38f);
    t.planks(0, -0.02f, 0.42f, 1.96f, 0.48f, 0.28f, Linen, 0.24f);
    t.rod({0, 0.05f, 0.7f}, {0, 0.05f, 1.24f}, 0.035f, Brass);
    t.rod({-0.15f, 0.05f, 1.06f}, {0.15f, 0.05f, 1.06f}, 0.033f, Brass);
    t.box({0.5f, -0.06f, 0.74f}, {0.16f, 0.11f, 0.02f}, 0.01f, Whitewash, 0.1f);
    for (const float x : {-0.72f, -0.52f}) t.cap({x, 0, 0.72f}, {x, 0, 0.9f}, 0.03f, 0.024f, Bone);
  });
  kinds.add("prop_pulpit_v0", [](Thing& t) {
    t.planks(0, 0, 0, 0.76f, 0.42f, 0.94f, Stain, 0.19f);
    for (int i = 0; i < 4; i++)
      t.block(0, -0.16f + 0.11f * float(i), 0.94f + 0.05f * float(i), 0.84f, 0.13f, 0.05f, Stain);
    t.planks(0, -0.22f, 0.5f, 0.46f, 0.03f, 0.44f, Plum, 0.15f);
    t.block(0, -0.245f, 0.62f, 0.05f, 0.02f, 0.24f, Brass);
    t.block(0, -0.245f, 0.74f, 0.17f, 0.02f, 0.05f, Brass);
  });
  kinds.add("prop_organ_v0", [](Thing& t) {
    t.planks(0, 0.05f, 0, 1.4f, 0.4f, 0.86f, Stain, 0.35f);
    t.block(0, -0.18f, 0.56f, 1.1f, 0.2f, 0.05f, Whitewash);
    for (int i = 0; i < 9; i++) t.block(-0.45f + 0.11f * float(i), -0.16f, 0.61f, 0.04f, 0.1f, 0.02f, Coal);
    for (int i = 0; i < 11; i++) {
      const float x = -0.6f + 0.12f * float(i), h = 0.9f - 0.07f * std::abs(float(i) - 5);
      t.cone({x, 0.08f, 0.86f}, 0.05f, 0.05f, h, Brass);
      t.block(x, 0.02f, 0.98f, 0.045f, 0.03f, 0.04f, Coal);
    }
  });
  kinds.add("prop_pew_v0", [](Thing& t) {
    t.courses(0, -0.1f, 0.12f, 2.0f, 0.06f, 0.66f, Stain, 0.22f);
    for (const float x : {-0.98f, 0.98f}) t.block(x, 0, 0, 0.08f, 0.4f, 0.84f, Stain);
    t.block(0, -0.12f, 0.76f, 2.04f, 0.1f, 0.05f, Stain);
  });
  kinds.add("prop_candles_v0", [](Thing& t) {
    t.disc({0, 0, 0.03f}, 0.15f, 0.02f, Brass);
    t.rod({0, 0, 0}, {0, 0, 1.0f}, 0.026f, Brass);
    for (int i = -2; i <= 2; i++) {
      const float x = 0.09f * float(i), z = 1.02f - 0.05f * std::abs(float(i));
      t.rod({0, 0, 0.84f}, {x, 0, z}, 0.014f, Brass);
      t.rod({x, 0, z}, {x, 0, z + 0.13f}, 0.022f, Bone);
      t.cap({x, 0, z + 0.16f}, {x, 0, z + 0.21f}, 0.02f, 0.01f, Lamp);
    }
  });

  // --- On the walls
  const auto wall = [&](const char* name, int w, int h, auto paint) {
    kinds.flat(std::string("prop_wall_") + name + "_v0", w, h, paint, 12);
  };
  const auto sheet = [](Canvas& c) {
    c.Box(1, 1, c.w - 2, c.h - 2, {Linen, 4});
    c.Box(0, 0, c.w, 1, {Stain, 3});
    c.Box(0, c.h - 1, c.w, 1, {Stain, 2});
  };
  wall("anatomy", 20, 23, [=](Canvas& c) {
    sheet(c);
    const Ink line{Ramp("desert.accent"), 2};
    Round(c, 10, 5.5f, 2.4f, 1.4f, line);
    c.Box(9, 8, 2, 7, line);
    c.Line(10, 9, 5, 13, line, 1);
    c.Line(10, 9, 15, 13, line, 1);
    c.Line(9.5f, 14, 7, 20, line, 1);
    c.Line(10.5f, 14, 13, 20, line, 1);
  });
  wall("eyechart", 14, 22, [=](Canvas& c) {
    sheet(c);
    c.Box(5, 3, 4, 4, {Coal, 1});
    for (const int x : {3, 8}) c.Box(x, 9, 3, 3, {Coal, 1});
    for (const int x : {3, 6, 9}) c.Box(x, 14, 2, 2, {Coal, 1});
    for (int x = 3; x < 11; x += 2) c.Put(x, 18, {Coal, 1});
  });
  wall("clock", 12, 23, [](Canvas& c) {
    c.Box(1, 2, 10, 20, {Stain, 2});
    c.Box(3, 0, 6, 2, {Stain, 3});
    Round(c, 6, 7, 3.6f, 0, {Bone, 4});
    c.Line(6, 7, 6, 4.6f, {Coal, 1}, 0.8f);
    c.Line(6, 7, 8, 7.6f, {Coal, 1}, 0.8f);
    c.Box(4, 12, 4, 9, {Felt, 0});
    c.Box(5, 12, 1, 5, {Brass, 3});
    Round(c, 5.6f, 18, 1.8f, 0, {Brass, 4});
  });
  wall("cross", 18, 23, [](Canvas& c) {
    c.Box(7, 0, 4, 23, {Plank, 3});
    c.Box(0, 6, 18, 4, {Plank, 3});
    c.Box(10, 0, 1, 23, {Plank, 1});
    c.Box(0, 9, 18, 1, {Plank, 1});
  });
  wall("lamp", 12, 16, [](Canvas& c) {
    c.Box(5, 10, 2, 6, {Brass, 2});
    c.Oval(6, 10, 4.4f, 2, {Brass, 3});
    c.Oval(6, 5.4f, 3, 4.6f, {Lamp, 3});
    c.Oval(5.6f, 5.6f, 1.4f, 2.8f, {Lamp, 4});
  });
  wall("mounthead", 26, 24, [](Canvas& c) {
    c.Oval(13, 16, 6, 7, {Stain, 2});
    c.Oval(13, 15, 3.6f, 6, {Hide, 3});
    c.Box(12, 19, 3, 2, {Hide, 0});
    c.Put(11, 13, {Coal, 0});
    c.Put(15, 13, {Coal, 0});
    for (const float s : {-1.f, 1.f}) {
      c.Line(13 + s * 2, 10, 13 + s * 9, 5, {Bone, 3}, 1.4f);
      c.Line(13 + s * 5, 8, 13 + s * 5, 2, {Bone, 4}, 1.1f);
      c.Line(13 + s * 9, 5, 13 + s * 11, 0, {Bone, 4}, 1.1f);
    }
  });
  wall("painting", 26, 20, [](Canvas& c) {
    c.Box(0, 0, 26, 20, {Brass, 2});
    c.Box(0, 0, 26, 1, {Brass, 4});
    c.Box(2, 2, 22, 16, {Ramp("hub.wall"), 4});
    c.Box(2, 11, 22, 7, {Ramp("desert.ground"), 2});
    c.Fill([](int x, int y) {
      return y > 5 && y < 12 && std::abs(x - 16) < (y - 4) && x < 24 && x > 1 ? Ink{Ramp("canyon.wall"), x < 16 ? 3 : 1}
                                                                              : Ink{};
    });
    c.Oval(7, 5, 2, 2, {Lamp, 3});
  });
  wall("posters", 28, 19, [](Canvas& c) {
    for (int i = 0; i < 3; i++) {
      const int x = i * 9 + 1, y = i % 2 * 2;
      c.Box(x, y, 8, 15, {Linen, 3 + i % 2});
      c.Box(x + 2, y + 4, 4, 5, {Coal, 1});
      c.Box(x + 1, y + 3, 6, 1, {Coal, 2});
      c.Box(x + 1, y + 1, 6, 1, {Ramp("town.accent"), 2});
      c.Box(x + 1, y + 11, 6, 1, {Coal, 3});
    }
  });
  wall("window", 16, 25, [](Canvas& c) {
    const int colours[] = {Lamp, Ramp("hub.wall"), Plum};
    c.Fill([&](int x, int y) {
      const float arch =
          y < 9 ? std::hypot((float(x) - 7.5f) / 7.6f, (float(y) - 9) / 9) : std::abs(float(x) - 7.5f) / 7.6f;
      if (arch > 1) return Ink{};
      if (arch > 0.86f || x == 7 || y % 6 == 0) return Ink{Coal, 1};
      return Ink{colours[(x / 4 + y / 6) % 3], 3};
    });
  });
}

}  // namespace Forge
