// Inside the houses of the town.
#include <cmath>

#include "forge/people/Figure.h"
#include "forge/places/Thing.h"

namespace Forge {

using namespace Mat;

void Indoors(Kinds& kinds) {
  const int plantGreen = Ramp("town.plant");
  // --- Saloon
  kinds.add("prop_longbar_v0", [](Thing& t) {
    t.planks(0, 0, 0, 5.1f, 0.5f, 0.72f, Stain, 0.42f);
    t.block(0, -0.02f, 0.72f, 5.1f, 0.6f, 0.08f, Plank);
    t.rod({-2.55f, -0.3f, 0.14f}, {2.55f, -0.3f, 0.14f}, 0.028f, Brass);
  });
  kinds.joining("prop_longbar_end_v0", [](Thing& t) {
    t.planks(-0.4f, 0, 0, 1, 0.5f, 0.72f, Stain, 0.42f);
    t.cone({0.1f, 0, 0}, 0.25f, 0.25f, 0.72f, Stain);
    t.block(-0.4f, -0.02f, 0.72f, 1, 0.6f, 0.08f, Plank);
    t.disc({0.1f, -0.02f, 0.76f}, 0.288f, 0.028f, Plank);
    t.rod({-0.9f, -0.3f, 0.14f}, {0.1f, -0.3f, 0.14f}, 0.028f, Brass);
    t.bottle(-0.24f, 0.12f, 0.8f, Glass, 1.5f);
    t.cone({0.06f, -0.02f, 0.8f}, 0.07f, 0.07f, 0.12f, Lamp);  // a beer
    t.disc({0.06f, -0.02f, 0.94f}, 0.07f, 0.02f, Whitewash);
    t.ring({0.14f, -0.02f, 0.87f}, 0.04f, 0.014f, Lamp, 1);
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
  kinds.add("prop_spittoon_v0", [](Thing& t) {
    t.ell({0, 0, 0.1f}, {0.16f, 0.15f, 0.11f}, Brass);
    t.cone({0, 0, 0.18f}, 0.07f, 0.17f, 0.09f, Brass);
    t.disc({0, 0, 0.28f}, 0.1f, 0.005f, Coal);
  });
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

  // --- Store, bank, gunsmith, sheriff
  kinds.add("prop_crackerbarrel_v0", [](Thing& t) {  // with a game of checkers on its lid
    t.barrel(0, 0, 0, 0.28f, 0.56f, Plank, Iron);
    t.block(0, 0, 0.58f, 0.84f, 0.8f, 0.05f, Stain);
    for (int i = 0; i < 30; i++) {
      const V3 at{-0.3125f + 0.125f * float(i % 6), -0.3f + 0.15f * float(i / 6), 0.64f};
      t.block(at.x, at.y, 0.62f, 0.125f, 0.15f, 0.02f, (i + i / 6) % 2 ? Black : Bone);
      if (i == 8 || i == 13 || i == 22) t.disc(at, 0.045f, 0.02f, i == 22 ? Black : Danger);
    }
  });
  kinds.add("prop_stove_v0", [](Thing& t) {
    for (const float x : {-0.18f, 0.18f}) t.rod({x, -0.08f, 0}, {x, -0.06f, 0.14f}, 0.03f, Iron);
    t.ell({0, 0, 0.42f}, {0.32f, 0.28f, 0.3f}, Iron);
    t.disc({0, 0, 0.7f}, 0.26f, 0.03f, Iron);
    t.rod({0, 0.05f, 0.7f}, {0, 0.05f, 1.5f}, 0.065f, Iron);
    t.rod({0, 0.05f, 1.5f}, {1.3f, 0.05f, 1.5f}, 0.065f, Iron);  // to the wall
    t.frame(0, -0.28f, 0.32f, 0.24f, 0.2f, 0.035f, Steel);
  });

  // --- Doctor, church
  kinds.add("prop_bedstool_v0", [](Thing& t) {
    for (int i = 0; i < 3; i++) {
      const float a = float(i) * 2.1f + 0.5f;
      t.rod({std::cos(a) * 0.08f, std::sin(a) * 0.07f, 0.3f}, {std::cos(a) * 0.17f, std::sin(a) * 0.14f, 0}, 0.025f,
            Stain);
    }
    t.disc({0, 0, 0.32f}, 0.18f, 0.025f, Stain);
  });
  kinds.add("prop_nightstand", [](Thing& t) {  // between the beds' heads and the wall
    t.block(0.24f, 0, 0, 0.56f, 0.36f, 0.56f, Whitewash);
    t.block(0.24f, -0.18f, 0.3f, 0.44f, 0.02f, 0.18f, Stain);
    t.cap({0.12f, 0.04f, 0.58f}, {0.12f, 0.04f, 0.74f}, 0.07f, 0.07f, Copper);
    t.rod({0.12f, 0.04f, 0.78f}, {0.12f, 0.04f, 0.88f}, 0.03f, Copper);
    t.cone({0.36f, 0, 0.56f}, 0.07f, 0.12f, 0.1f, Steel);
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
  kinds.add("prop_pulpit_v0", [](Thing& t) {
    t.planks(0, 0, 0, 0.76f, 0.42f, 0.94f, Stain, 0.19f);
    for (int i = 0; i < 4; i++)
      t.block(0, -0.16f + 0.11f * float(i), 0.94f + 0.05f * float(i), 0.84f, 0.13f, 0.05f, Stain);
    t.planks(0, -0.22f, 0.5f, 0.46f, 0.03f, 0.44f, Plum, 0.15f);
    t.block(0, -0.245f, 0.62f, 0.05f, 0.02f, 0.24f, Brass);
    t.block(0, -0.245f, 0.74f, 0.17f, 0.02f, 0.05f, Brass);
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
  kinds.flat(
      "prop_wall_mounthead_v0", 26, 24,
      [](Canvas& c) {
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
      },
      12);
}

}  // namespace Forge
