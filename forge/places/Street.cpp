// The street, the back yards and the stable of the town.
#include <cmath>
#include <numbers>

#include "forge/places/Thing.h"

namespace Forge {

using namespace Mat;

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

void Splinters(Canvas& c, int glass) {
  for (int i = 0; i < 9; i++) {
    const int x = 1 + int(Scatter(i, 1, 4) * float(c.w - 4)), y = 1 + int(Scatter(i, 2, 4) * float(c.h - 3));
    c.Box(x, y, 1 + i % 3, 1, {glass, 3 + i % 2});
    if (i % 3 == 0) c.Put(x + 1, y + 1, {glass, 4});
  }
}
void Broken(Canvas& c, int wood, bool nails) {
  c.Line(1, float(c.h) - 3, float(c.w) - 4, 2.4f, {wood, 2}, 3);
  c.Line(1, float(c.h) - 4, float(c.w) - 5, 1.6f, {wood, 3}, 1);
  c.Put(c.w - 3, 2, {wood, 4});
  c.Put(c.w - 2, 1, {wood, 3});
  if (!nails) return;
  c.Put(4, c.h - 5, {Iron, 4});
  c.Put(c.w - 8, 2, {Iron, 4});
}
void Clothes(Thing& t, float x, float top, float w, float h, int mat) {
  t.planks(x, -0.03f, top - h, w, 0.03f, h, mat, w / 3);
}

}  // namespace

void Street(Kinds& kinds) {
  const int shirt = Ramp("town.accent"), rust = Ramp("desert.accent"), earth = Ramp("desert.wall");
  kinds.add("prop_trailsign", [](Thing& t) {
    for (const float x : {-1.3f, 1.3f}) {
      t.post(x, 0, 0, 3.3f, 0.08f, Stain);
      t.rod({x, -0.1f, 0}, {x, 0, 0.5f}, 0.05f, Stain);
    }
    t.block(0, -0.06f, 2.5f, 2.76f, 0.06f, 0.66f, Plank).pat = Pattern::Grain;
    t.frame(0, -0.1f, 2.48f, 2.8f, 0.7f, 0.06f, Stain);
    t.block(0, 0, 3.26f, 2.9f, 0.12f, 0.1f, Stain);
    t.lantern({0, -0.05f, 4.05f}, 1.3f);
    t.rod({0, 0.04f, 3.3f}, {0, 0.04f, 4.05f}, 0.03f, Stain);
  });
  kinds.add("prop_feedsacks_v0", [](Thing& t) {
    for (const auto& [x, y, z] :
         {std::array{-0.26f, 0.05f, 0.15f}, {0.26f, 0.03f, 0.15f}, {0.02f, -0.1f, 0.14f}, {0.02f, 0.04f, 0.4f}}) {
      t.ell({x, y, z}, {0.26f, 0.19f, 0.15f}, Sacking).pat = Pattern::Grain;
    }
    t.block(-0.2f, -0.15f, 0.16f, 0.12f, 0.03f, 0.09f, ArmyBlue);
  });
  kinds.add("prop_bucket_v0", [](Thing& t) {
    t.cone({0, 0, 0}, 0.12f, 0.16f, 0.26f, Plank).pat = Pattern::Planks;
    t.cone({0, 0, 0.14f}, 0.148f, 0.153f, 0.04f, Iron);
    t.disc({0, 0, 0.27f}, 0.13f, 0.005f, Coal);
    t.ring({0, 0, 0.28f}, 0.14f, 0.014f, Straw, 1);
  });
  kinds.joining("prop_railh_v0", [](Thing& t) {
    t.post(0, 0, 0, 0.72f, 0.055f, Board);
    for (const float z : {0.28f, 0.56f}) t.block(0, -0.05f, z, 1.1f, 0.05f, 0.09f, Board).pat = Pattern::Grain;
  });
  kinds.add("prop_railv_v0", [](Thing& t) {
    t.post(0, -0.3f, 0, 0.72f, 0.055f, Board);
    for (const float z : {0.28f, 0.56f}) t.block(0, 0.2f, z, 0.06f, 1.1f, 0.09f, Board);
  });
  kinds.add("prop_n_stake_v0", [=](Thing& t) {
    t.rod({0, 0, 0}, {0, 0, 0.5f}, 0.025f, Plank);
    t.ell({0.05f, -0.02f, 0.46f}, {0.06f, 0.02f, 0.045f}, shirt);
  });
  kinds.add("prop_n_lumber_v0", [](Thing& t) {
    for (int row = 0; row < 4; row++)
      t.courses(0.03f * float(row % 2), 0, 0.08f * float(row), 1.8f, 0.42f, 0.07f, Plank, 0.14f);
    for (const float x : {-0.6f, 0.6f}) t.block(x, 0, 0.32f, 0.08f, 0.46f, 0.05f, Board);
  });
  kinds.add("prop_n_scaffold_v0", [](Thing& t) {
    for (const float x : {-0.8f, 0.f, 0.8f}) t.post(x, 0, 0, 2.9f, 0.05f, Bark);
    for (const float z : {1.0f, 2.0f}) t.courses(0, 0, z, 1.7f, 0.4f, 0.06f, Plank, 0.13f);
    for (const float z : {1.45f, 2.5f}) t.rod({-0.86f, -0.1f, z}, {0.86f, -0.1f, z}, 0.03f, Bark);
    t.rod({-0.8f, -0.12f, 0.1f}, {0, -0.12f, 0.96f}, 0.028f, Bark);
    for (const float x : {0.3f, 0.56f}) t.rod({x, -0.24f, 0}, {x, -0.2f, 2.1f}, 0.022f, Plank);
    for (int i = 0; i < 9; i++)
      t.rod({0.3f, -0.24f, 0.16f + 0.2f * float(i)}, {0.56f, -0.24f, 0.16f + 0.2f * float(i)}, 0.018f, Plank);
  });
  kinds.add("prop_n_sawhorse_v0", [](Thing& t) {
    for (const float x : {-0.34f, 0.34f}) {
      for (const float s : {-1.f, 1.f}) t.rod({x + s * 0.12f, s * 0.05f, 0}, {x - s * 0.06f, 0, 0.5f}, 0.026f, Plank);
    }
    t.block(0, -0.02f, 0.46f, 1.0f, 0.14f, 0.05f, Plank).pat = Pattern::Grain;
  });
  kinds.add("prop_n_paintcan_v0", [](Thing& t) {
    t.cone({0, 0, 0}, 0.13f, 0.13f, 0.22f, Steel);
    t.disc({0, 0, 0.23f}, 0.11f, 0.005f, Whitewash);
    t.block(0.03f, -0.13f, 0.08f, 0.04f, 0.02f, 0.14f, Whitewash);
  });
  kinds.add("prop_n_churn_v0", [](Thing& t) {
    t.cone({0, 0, 0}, 0.14f, 0.09f, 0.38f, Plank).pat = Pattern::Planks;
    for (const float z : {0.07f, 0.28f}) t.cone({0, 0, z}, 0.135f - z * 0.12f, 0.13f - z * 0.12f, 0.035f, Iron);
    t.disc({0, 0, 0.39f}, 0.07f, 0.005f, Coal);
  });
  kinds.add("prop_n_clothesline_v0", [=](Thing& t) {
    for (const float x : {-1.25f, 1.25f}) t.post(x, 0, 0, 1.3f, 0.045f, Board);
    t.rod({-1.25f, 0, 1.22f}, {1.25f, 0, 1.22f}, 0.014f, Straw);
    Clothes(t, -0.74f, 1.2f, 0.36f, 0.44f, ArmyBlue);
    for (const float s : {-1.f, 1.f})
      t.rod({-0.74f + s * 0.16f, -0.03f, 1.14f}, {-0.74f + s * 0.3f, -0.03f, 0.94f}, 0.05f, ArmyBlue);
    Clothes(t, 0.06f, 1.2f, 0.72f, 0.66f, Linen);
    for (const float x : {0.68f, 0.84f}) t.cap({x, -0.03f, 1.16f}, {x, -0.03f, 0.76f}, 0.05f, 0.045f, shirt);
  });
  kinds.add("prop_n_rugline_v0", [](Thing& t) {
    for (const float x : {-0.66f, 0.66f}) t.post(x, 0, 0, 1.16f, 0.045f, Board);
    t.rod({-0.66f, 0, 1.1f}, {0.66f, 0, 1.1f}, 0.016f, Straw);
    t.block(0, -0.03f, 0.4f, 0.84f, 0.04f, 0.72f, Plum);
    t.frame(0, -0.05f, 0.47f, 0.7f, 0.58f, 0.045f, Brass);
    t.ell({0, -0.06f, 0.76f}, {0.12f, 0.02f, 0.14f}, Brass);
  });
  kinds.add("prop_n_washtub_v0", [](Thing& t) {
    t.cone({0, 0, 0}, 0.26f, 0.34f, 0.4f, Board).pat = Pattern::Planks;
    t.cone({0, 0, 0.24f}, 0.315f, 0.322f, 0.05f, Iron);
    t.disc({0, 0, 0.4f}, 0.29f, 0.005f, Water);
    for (int i = 0; i < 6; i++)
      t.ball({-0.16f + 0.07f * float(i), -0.1f + 0.06f * float(i % 3), 0.43f}, 0.055f, Whitewash);
    t.courses(0.1f, 0.12f, 0.34f, 0.24f, 0.04f, 0.36f, Plank, 0.06f);
  });
  kinds.flat("prop_n_grave_v0", 44, 26, [=](Canvas& c) {
    c.Box(2, 7, 24, 15, {earth, 1});
    c.Box(4, 9, 20, 12, {Ramp("hub.shadow"), 0});
    c.Box(4, 9, 20, 3, {earth, 0});
    std::vector<Puff> heap;
    for (int i = 0; i < 9; i++)
      heap.push_back({31 + 8 * Scatter(i, 1, 3), 13 + 8 * Scatter(i, 2, 3), 3.6f, earth, i % 2});
    c.Puffs(heap);
    c.Line(33, 12, 40, 1, {Plank, 3}, 1.4f);
    c.Box(30, 12, 5, 4, {Steel, 3});
  });
  kinds.flat("prop_lit_n_garden_v0", 58, 32, [=](Canvas& c) {
    c.Fill([&](int x, int y) { return Ink{earth, y % 8 < 2 ? 0 : Scatter(x / 2, y, 2) < 0.2f ? 2 : 1}; });
    for (int i = 0; i < 16; i++) {
      const int x = 4 + i % 8 * 7, y = i < 8 ? 5 : 19;
      c.Line(float(x), float(y) + 8, float(x), float(y) - 3, {Plank, 3}, 0.8f);
      c.Puffs({{float(x), float(y) + 1, 2.6f, Ramp("hub.plant"), 0},
               {float(x) + 1, float(y) + 5, 3, Ramp("hub.plant"), 0}});
    }
  });

  // --- Rubbish
  kinds.add("prop_jk_barrel_v0", [=](Thing& t) {
    for (int i = 0; i < 11; i++) {
      const float a = float(i) * 0.571f, lean = i == 7 ? 1.5f : 1;
      t.cap({std::cos(a) * 0.22f, std::sin(a) * 0.2f, 0.03f},
            {std::cos(a) * 0.27f * lean, std::sin(a) * 0.24f * lean, 0.52f + 0.08f * float(i % 3)}, 0.06f, 0.05f,
            Board);
    }
    t.ring({0, 0, 0.2f}, 0.26f, 0.025f, rust, 2);
  });
  kinds.add("prop_jk_bottles_v0", [](Thing& t) {
    t.bottle(-0.1f, 0.04f, 0, Glass, 1.1f);
    t.bottle(0.03f, 0.08f, 0, Copper, 1);
    t.cap({0.06f, -0.06f, 0.05f}, {0.16f, -0.08f, 0.05f}, 0.05f, 0.05f, Glass);
    t.rod({0.18f, -0.08f, 0.05f}, {0.26f, -0.1f, 0.05f}, 0.02f, Glass);
  });
  kinds.add("prop_jk_boxes_v0", [](Thing& t) {
    t.crate(-0.2f, 0.05f, 0, 0.5f, Board, 0.1f);
    t.crate(0.28f, 0, 0, 0.42f, Board, -0.2f);
    t.crate(0, 0.02f, 0.5f, 0.38f, Board, 0.35f);
  });
  kinds.add("prop_jk_boxes2_v0", [](Thing& t) {
    t.courses(-0.16f, 0, 0, 0.5f, 0.36f, 0.22f, Board, 0.1f);
    t.courses(0.2f, 0.05f, 0, 0.4f, 0.3f, 0.26f, Board, 0.1f);
    t.box({0.1f, -0.22f, 0.1f}, {0.2f, 0.12f, 0.01f}, 0.014f, Board, 0.3f);
  });
  kinds.add("prop_jk_cans_v0", [=](Thing& t) {
    t.cone({-0.12f, 0, 0}, 0.06f, 0.06f, 0.14f, Steel);
    t.cone({0.02f, 0.05f, 0}, 0.055f, 0.055f, 0.12f, rust);
    t.rod({0.1f, -0.04f, 0.055f}, {0.2f, -0.06f, 0.055f}, 0.055f, Steel);
    t.disc({-0.16f, 0, 0.18f}, 0.05f, 0.005f, Steel, 0, 4);
  });
  kinds.add("prop_jk_chair_v0", [](Thing& t) {
    t.box({0, 0, 0.2f}, {0.02f, 0.16f, 0.15f}, 0.02f, Stain);
    for (const float y : {-0.14f, 0.14f}) t.rod({0, y, 0.04f}, {-0.34f, y, 0.06f}, 0.025f, Stain);
    t.rod({0, -0.14f, 0.34f}, {0.32f, -0.14f, 0.3f}, 0.024f, Stain);
    t.rod({0, 0.14f, 0.34f}, {-0.14f, 0.14f, 0.36f}, 0.024f, Stain);
    t.rod({-0.3f, -0.14f, 0.07f}, {-0.3f, 0.14f, 0.07f}, 0.024f, Stain);
  });
  kinds.add("prop_jk_crate_v0", [](Thing& t) {
    t.crate(0, 0, 0, 0.68f, Plank);
    t.block(0.04f, -0.34f, 0.18f, 0.3f, 0.06f, 0.26f, Coal);
    for (int i = 0; i < 7; i++)
      t.rod({-0.08f + 0.05f * float(i), -0.36f, 0.22f}, {-0.14f + 0.07f * float(i), -0.46f, 0.06f}, 0.014f, Straw);
  });
  kinds.add("prop_jk_pail_v0", [=](Thing& t) {
    t.cap({-0.08f, 0, 0.12f}, {0.1f, 0, 0.13f}, 0.1f, 0.13f, Steel);
    t.ell({0.2f, -0.02f, 0.13f}, {0.03f, 0.1f, 0.1f}, Coal);
    t.block(0, -0.12f, 0.1f, 0.08f, 0.02f, 0.06f, rust);
  });
  kinds.add("prop_jk_sack_v0", [](Thing& t) {
    t.ell({-0.06f, 0, 0.11f}, {0.17f, 0.13f, 0.13f}, Sacking).pat = Pattern::Grain;
    t.ell({0.14f, -0.06f, 0.04f}, {0.13f, 0.1f, 0.05f}, Straw).pat = Pattern::Stalks;
  });
  kinds.add("prop_jk_trash_v0", [](Thing& t) {
    t.barrel(0, 0, 0, 0.3f, 0.68f, Board, Ramp("desert.accent"), Coal);
    for (int i = 0; i < 5; i++)
      t.rod({-0.1f + 0.05f * float(i), 0, 0.6f}, {-0.26f + 0.13f * float(i), -0.05f, 0.98f + 0.07f * float(i % 2)},
            0.025f, Bark);
    t.ell({-0.12f, -0.1f, 0.72f}, {0.13f, 0.1f, 0.08f}, Linen);
    t.ell({0.16f, -0.06f, 0.74f}, {0.1f, 0.1f, 0.09f}, ArmyBlue);
  });
  kinds.add("prop_jk_wheel_v0", [=](Thing& t) {
    for (int i = 1; i < 15; i++) {
      const float a = float(i) * 0.39f, b = a + 0.39f;
      t.rod({std::cos(a) * 0.36f, 0, 0.38f + std::sin(a) * 0.36f},
            {std::cos(b) * 0.36f, 0, 0.38f + std::sin(b) * 0.36f}, 0.04f, i % 3 ? Stain : rust);
    }
    for (const float a : {0.9f, 1.9f, 3.4f, 4.6f})
      t.rod({0, 0, 0.38f}, {std::cos(a) * 0.33f, 0, 0.38f + std::sin(a) * 0.33f}, 0.024f, Stain);
    t.ball({0, -0.03f, 0.38f}, 0.07f, Stain);
  });
  const auto litter = [&](const char* name, int w, int h, auto paint) {
    kinds.flat(std::string("prop_lit_") + name + "_v0", w, h, paint);
  };
  litter("ash", 20, 10, [](Canvas& c) {
    c.Fill([](int x, int y) {
      return Scatter(x, y, 2) < 1.2f - std::hypot((float(x) - 9.5f) / 9, (float(y) - 4.5f) / 4.4f)
                 ? Ink{Coal, 3 + (x + y) % 2}
                 : Ink{};
    });
  });
  litter("bones", 16, 8, [](Canvas& c) {
    for (const auto& [x0, y0, x1, y1] : {std::array{1.f, 2.f, 7.f, 4.f}, {8.f, 6.f, 14.f, 3.f}, {4.f, 7.f, 7.f, 6.f}}) {
      c.Line(x0, y0, x1, y1, {Bone, 3}, 1);
      c.Put(x0, y0, {Bone, 4});
      c.Put(x1, y1, {Bone, 4});
    }
  });
  litter("cards", 20, 10, [=](Canvas& c) {
    for (int i = 0; i < 5; i++) {
      const int x = 1 + i * 4 - i % 2, y = 1 + i * 3 % 5;
      c.Box(x, y, 3, 4, i % 2 ? Ink{shirt, 2} : Ink{Whitewash, 4});
      if (i % 2 == 0) c.Put(x + 1, y + 1, {shirt, 3});
    }
  });
  litter("casings", 16, 8, [](Canvas& c) {
    for (int i = 0; i < 7; i++) c.Box(1 + i * 5 % 13, 1 + i * 3 % 6, 2, 1, {Brass, 3 + i % 2});
  });
  litter("dung", 14, 8, [](Canvas& c) {
    c.Puffs({{4, 5, 2.4f, Bark, -1}, {8, 4, 2.8f, Bark, 0}, {11, 5.5f, 2, Bark, -1}});
  });
  litter("glass", 16, 8, [](Canvas& c) { Splinters(c, Glass); });
  litter("glass2", 16, 8, [](Canvas& c) { Splinters(c, Copper); });
  litter("hat", 18, 9, [](Canvas& c) {
    c.Oval(9, 5, 8.6f, 3.4f, {Felt, 2});
    c.Oval(9, 4.4f, 7.6f, 2.6f, {Felt, 3});
    c.Oval(9, 4.6f, 4, 1.8f, {Felt, 0});
  });
  litter("paper_0", 18, 10, [](Canvas& c) {
    c.Box(1, 1, 15, 7, {Linen, 4});
    c.Box(13, 6, 3, 2, {});
    for (int y = 2; y < 7; y += 2) c.Box(2, y, 11 - y % 3, 1, {Coal, 3});
    c.Box(1, 8, 11, 1, {Linen, 2});
  });
  litter("paper_1", 10, 8, [](Canvas& c) { c.Puffs({{4, 4, 3, Linen, 1}, {6, 4.6f, 2.6f, Linen, 0}}); });
  litter("plank_0", 20, 7, [](Canvas& c) { Broken(c, Board, false); });
  litter("plank_1", 20, 7, [](Canvas& c) { Broken(c, Plank, true); });
  litter("plank_2", 13, 7, [](Canvas& c) { Broken(c, Board, false); });
  litter("rag", 14, 8, [](Canvas& c) { c.Puffs({{5, 4, 3.4f, Sacking, 0}, {9, 5, 2.8f, Sacking, 0}}); });
  litter("rag2", 16, 8, [=](Canvas& c) {
    c.Line(1, 5, 6, 2, {Linen, 4}, 2);
    c.Line(6, 2, 10, 6, {Linen, 3}, 2);
    c.Line(10, 6, 15, 3, {Linen, 4}, 2);
    c.Put(8, 4, {rust, 2});
  });
  kinds.flat("prop_lit_stain_v0", 20, 10, [](Canvas& c) {
    const int damp = Ramp("desert.shadow");
    c.Fill([&](int x, int y) {
      return std::hypot((float(x) - 9.5f) / 9.5f, (float(y) - 4.5f) / 4.6f) <
                     0.7f + 0.35f * Noise(float(x) * 0.4f, float(y) * 0.4f, 2)
                 ? Ink{damp, 3}
                 : Ink{};
    });
  });
  litter("straw", 18, 8, [](Canvas& c) {
    for (int i = 0; i < 9; i++)
      c.Line(1 + 13 * Scatter(i, 1, 6), 1 + 6 * Scatter(i, 2, 6), 4 + 13 * Scatter(i, 3, 6), 1 + 6 * Scatter(i, 4, 6),
             {Straw, 2 + i % 3}, 0.8f);
  });

  // --- Stable
  kinds.flat("prop_rug_stablefloor_v0", 768, 352, [=](Canvas& c) {
    c.Fill([&](int x, int y) {
      const bool stall = y < 150 && x < 576;
      if (stall && x % 96 < 3) return Ink{Board, 1 + x % 96};
      const float straw = Noise(float(x) * 0.06f, float(y) * 0.08f, 4);
      if (Scatter(x / 3, y, 5) < (stall ? 0.34f : 0.07f) * straw * 1.6f)
        return Ink{Straw, 1 + int(Scatter(x / 3, y, 6) * 3)};
      return Ink{earth, Scatter(x / 2, y / 2, 3) < 0.12f                      ? 2
                        : Noise(float(x) * 0.03f, float(y) * 0.04f, 8) > 0.6f ? 3
                                                                              : 2};
    });
  });
  kinds.add("prop_stallwall_v0", [](Thing& t) {
    t.courses(0, 0, 0, 0.12f, 6.2f, 1.2f, Plank, 0.2f);
    t.block(0, 0, 1.18f, 0.18f, 6.3f, 0.07f, Bark);
    t.post(0, -3.1f, 0, 1.4f, 0.08f, Bark);
  });
  kinds.joining("prop_stallrail_v0", [](Thing& t) {
    for (const float z : {0.2f, 0.48f}) t.block(0, 0, z, 1.1f, 0.06f, 0.17f, Plank).pat = Pattern::Grain;
  });
  kinds.add("prop_stallgate_v0", [](Thing& t) {
    for (const float z : {0.14f, 0.56f}) t.block(0, 0, z, 0.98f, 0.06f, 0.15f, Plank).pat = Pattern::Grain;
    t.rod({-0.4f, -0.04f, 0.2f}, {0.4f, -0.04f, 0.66f}, 0.045f, Plank);
    for (const float z : {0.17f, 0.6f}) t.block(-0.42f, -0.05f, z, 0.14f, 0.03f, 0.06f, Iron);
  });
  kinds.add("prop_stallgate_in_v0", [](Thing& t) { t.block(0, 0, 0.1f, 0.1f, 0.1f, 0.66f, Plank); });
  kinds.add("prop_strawpile_v0", [](Thing& t) {
    t.ell({0, 0, 0.08f}, {0.5f, 0.26f, 0.3f}, Straw).pat = Pattern::Stalks;
    for (int i = 0; i < 14; i++) {
      const float a = float(i) * 2.4f;
      t.rod({std::cos(a) * 0.3f, std::sin(a) * 0.16f - 0.05f, 0.24f},
            {std::cos(a) * 0.5f, std::sin(a) * 0.26f - 0.05f, 0.12f}, 0.014f, Straw);
    }
  });
  kinds.add("prop_feedbin_v0", [](Thing& t) {
    t.planks(0, 0, 0, 1.2f, 0.5f, 0.56f, Plank, 0.17f);
    for (int i = 0; i < 5; i++)
      t.block(0, -0.22f + 0.12f * float(i), 0.56f + 0.05f * float(i), 1.28f, 0.14f, 0.05f, Plank);
    for (const float x : {-0.4f, 0.4f}) t.block(x, 0, 0, 0.07f, 0.54f, 0.58f, Iron);
  });
  kinds.add("prop_pumptrough_v0", [](Thing& t) {
    t.courses(-0.14f, 0, 0.02f, 1.34f, 0.42f, 0.36f, Board, 0.12f);
    t.block(-0.14f, 0, 0.37f, 1.2f, 0.3f, 0.02f, Water);
    t.rod({0.66f, 0.05f, 0}, {0.66f, 0.05f, 0.9f}, 0.07f, Iron);
    t.rod({0.64f, 0, 0.7f}, {0.4f, -0.05f, 0.66f}, 0.045f, Iron);
    t.rod({0.66f, 0.05f, 0.92f}, {0.84f, 0, 0.6f}, 0.03f, Iron);
  });
  kinds.add("prop_wheelbarrow_v0", [](Thing& t) {
    t.wheel({-0.44f, -0.04f, 0.16f}, 0.17f, Iron, 5);
    t.cone({0.02f, 0, 0.26f}, 0.24f, 0.4f, 0.24f, Board).pat = Pattern::Planks;
    t.ell({0.02f, 0, 0.52f}, {0.32f, 0.22f, 0.14f}, Bark).pat = Pattern::Stalks;
    for (const float y : {-0.14f, 0.14f}) {
      t.rod({-0.4f, y * 0.4f, 0.2f}, {0.66f, y, 0.42f}, 0.028f, Board);
      t.rod({0.3f, y, 0.3f}, {0.34f, y, 0}, 0.028f, Board);
    }
  });
  const auto saddle = [](Thing& t, float x, float z) {
    t.ell({x, 0, z}, {0.2f, 0.14f, 0.1f}, Leather);
    t.cap({x - 0.17f, 0, z + 0.06f}, {x - 0.2f, 0, z + 0.17f}, 0.05f, 0.04f, Leather);
    t.cap({x + 0.16f, 0, z + 0.05f}, {x + 0.18f, 0, z + 0.14f}, 0.09f, 0.05f, Leather);
    t.block(x, -0.14f, z - 0.24f, 0.16f, 0.03f, 0.22f, Leather);
  };
  kinds.add("prop_saddlerack_v0", [=](Thing& t) {
    for (const float x : {-0.46f, 0.46f}) {
      for (const float s : {-1.f, 1.f}) t.rod({x, s * 0.16f, 0}, {x, 0, 0.62f}, 0.03f, Stain);
    }
    t.rod({-0.54f, 0, 0.62f}, {0.54f, 0, 0.62f}, 0.05f, Stain);
    t.block(-0.25f, -0.02f, 0.38f, 0.36f, 0.28f, 0.28f, shirt);
    saddle(t, -0.25f, 0.72f);
    saddle(t, 0.26f, 0.72f);
  });
  kinds.add("prop_blanketrail_v0", [=](Thing& t) {
    for (const float x : {-0.58f, 0.58f}) t.post(x, 0, 0, 0.8f, 0.045f, Board);
    t.rod({-0.62f, 0, 0.76f}, {0.62f, 0, 0.76f}, 0.035f, Board);
    const int cloth[] = {ArmyBlue, shirt, Straw};
    for (int i = 0; i < 3; i++) {
      Solid& b = t.block(-0.37f + 0.37f * float(i), -0.02f, 0.28f, 0.33f, 0.1f, 0.54f, cloth[i]);
      b.pat = Pattern::Hoops;
      b.mat2 = i == 1 ? Straw : Linen;
      b.per = 0.13f;
    }
  });
  kinds.flat(
      "prop_tackwall_v0", 20, 26,
      [](Canvas& c) {
        for (const int x : {4, 10, 15}) c.Box(x, 0, 2, 2, {Stain, 3});
        for (int i = 0; i < 3; i++) {
          const float x = 5 + 5.4f * float(i), deep = 9 + 5 * float(i % 2);
          c.Fill([&](int px, int py) {
            const float r = std::hypot((float(px) + 0.5f - x) / 3, (float(py) - deep) / (deep - 1));
            return r < 1.02f && r > 0.66f ? Ink{Leather, 2 + i % 2} : Ink{};
          });
          c.Box(int(x) - 1, int(deep * 2) - 2, 3, 1, {Steel, 4});
        }
      },
      12);
  kinds.add("prop_groomkit_v0", [](Thing& t) {
    t.courses(-0.06f, 0.03f, 0, 0.32f, 0.16f, 0.12f, Plank, 0.06f);
    t.ring({-0.06f, 0.03f, 0.13f}, 0.1f, 0.016f, Plank, 1);
    t.ell({0.18f, -0.06f, 0.04f}, {0.09f, 0.05f, 0.03f}, Stain);
    t.ell({0.18f, -0.06f, 0.01f}, {0.08f, 0.045f, 0.02f}, Straw);
  });
  kinds.moving("prop_barncat_v0", 6, [](Thing& t, int frame) {
    const int fur = Ramp("rust"), white = Ramp("linen");
    const float breath = 0.01f * std::sin(float(frame) * Pi / 3);
    Solid& back = t.ell({0.02f, 0, 0.13f}, {0.24f, 0.17f, 0.15f + breath}, fur);
    back.pat = Pattern::Patches;
    back.mat2 = white;
    t.ball({-0.2f, -0.1f, 0.13f}, 0.105f, fur);
    t.ell({-0.25f, -0.19f, 0.1f}, {0.05f, 0.04f, 0.04f}, white);
    for (const float x : {-0.26f, -0.14f}) t.cap({x, -0.08f, 0.2f}, {x, -0.07f, 0.29f}, 0.035f, 0.01f, fur);
    t.cap({0.24f, -0.06f, 0.06f}, {0.1f, -0.2f, 0.05f}, 0.045f, 0.04f, fur);
    t.cap({0.1f, -0.2f, 0.05f}, {-0.08f, -0.22f, 0.05f}, 0.04f, 0.035f, white);
  });
  const auto barn = [](Canvas& c) {
    c.Fill([](int x, int y) {
      return Ink{x % 12 == 0 ? Bark : Plank, x % 12 == 0                        ? 1
                                             : x % 12 == 1                      ? 3
                                             : Scatter(x / 12, y / 9, 3) < 0.3f ? 1
                                                                                : 2};
    });
    c.Box(0, 18, 96, 3, {Bark, 2});
  };
  kinds.flat("prop_wall_barnplain_v0", 96, 40, barn);
  kinds.flat("prop_wall_barn_v0", 96, 40, [=](Canvas& c) {
    barn(c);
    for (int i = 0; i < 11; i++) c.Line(26 + float(i) * 4, 12, 30 + float(i) * 3.2f, 28, {Bark, 3}, 1.2f);
    for (int i = 0; i < 40; i++)
      c.Line(26 + 42 * Scatter(i, 1, 3), 10 + 9 * Scatter(i, 2, 3), 28 + 42 * Scatter(i, 3, 3),
             12 + 12 * Scatter(i, 4, 3), {Straw, 2 + i % 3}, 0.8f);
  });
  kinds.flat("prop_wall_barn_v1", 96, 40, [=](Canvas& c) {
    barn(c);
    c.Fill([](int x, int y) {
      const float r = std::hypot(float(x) - 48, float(y) - 14);
      return r < 5 && r > 3.4f ? Ink{Iron, 3} : Ink{};
    });
    c.Line(48, 18, 44, 34, {Straw, 3}, 1.6f);
    c.Line(44, 34, 52, 36, {Straw, 2}, 1.6f);
  });
  kinds.flat("prop_wall_ladder_v0", 20, 60, [](Canvas& c) {
    c.Box(0, 0, 20, 14, {Plank, 3});
    c.Box(2, 2, 16, 12, {Ramp("hub.shadow"), 0});
    for (const int x : {3, 15}) c.Box(x, 4, 2, 56, {Plank, 3});
    for (int y = 10; y < 58; y += 7) {
      c.Box(3, y, 14, 2, {Plank, 4});
      c.Box(5, y + 2, 10, 1, {Plank, 0});
    }
  });
}

}  // namespace Forge
