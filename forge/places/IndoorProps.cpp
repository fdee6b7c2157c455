// Props in the houses of the town.
#include <cmath>

#include "forge/people/PersonModel.h"
#include "forge/places/PropModel.h"

namespace Forge {

using namespace Mat;

void Indoors(PropList& props) {
  const int plantGreen = Ramp("town.plant");
  // --- Saloon
  props.Add("prop_longbar_v0", [](PropModel& t) {
    t.Planks(0, 0, 0, 5.1f, 0.5f, 0.72f, Stain, 0.42f);
    t.Block(0, -0.02f, 0.72f, 5.1f, 0.6f, 0.08f, Plank);
    t.Rod({-2.55f, -0.3f, 0.14f}, {2.55f, -0.3f, 0.14f}, 0.028f, Brass);
  });
  props.AddTiling("prop_longbar_end_v0", [](PropModel& t) {
    t.Planks(-0.4f, 0, 0, 1, 0.5f, 0.72f, Stain, 0.42f);
    t.Cone({0.1f, 0, 0}, 0.25f, 0.25f, 0.72f, Stain);
    t.Block(-0.4f, -0.02f, 0.72f, 1, 0.6f, 0.08f, Plank);
    t.Disc({0.1f, -0.02f, 0.76f}, 0.288f, 0.028f, Plank);
    t.Rod({-0.9f, -0.3f, 0.14f}, {0.1f, -0.3f, 0.14f}, 0.028f, Brass);
    t.Bottle(-0.24f, 0.12f, 0.8f, Glass, 1.5f);
    t.Cone({0.06f, -0.02f, 0.8f}, 0.07f, 0.07f, 0.12f, Lamp);  // a beer
    t.Disc({0.06f, -0.02f, 0.94f}, 0.07f, 0.02f, Whitewash);
    t.Ring({0.14f, -0.02f, 0.87f}, 0.04f, 0.014f, Lamp, 1);
  });
  props.Add("prop_cardtable_v0", [](PropModel& t) {
    for (const float x : {-0.6f, 0.6f}) t.Rod({x, 0, 0}, {x * 0.8f, 0, 0.44f}, 0.06f, Stain);
    t.Ellipsoid({0, 0, 0.48f}, {0.86f, 0.36f, 0.05f}, Stain);
    t.Ellipsoid({0, 0, 0.51f}, {0.76f, 0.3f, 0.035f}, Baize);
    for (const auto& [x, y] : {std::pair{-0.4f, 0.f}, {-0.3f, 0.04f}, {0.34f, -0.06f}, {0.44f, -0.02f}, {0.f, 0.1f}})
      t.Box({x, y, 0.555f}, {0.04f, 0.05f, 0.004f}, 0.004f, Whitewash, x);
    t.Disc({0.06f, -0.1f, 0.57f}, 0.05f, 0.025f, Brass);
    t.Disc({-0.1f, -0.12f, 0.565f}, 0.05f, 0.02f, Brass);
    t.Cone({0.2f, 0.14f, 0.54f}, 0.04f, 0.045f, 0.09f, Copper);
  });
  props.Add("prop_spittoon_v0", [](PropModel& t) {
    t.Ellipsoid({0, 0, 0.1f}, {0.16f, 0.15f, 0.11f}, Brass);
    t.Cone({0, 0, 0.18f}, 0.07f, 0.17f, 0.09f, Brass);
    t.Disc({0, 0, 0.28f}, 0.1f, 0.005f, Coal);
  });
  props.Add("prop_hatrack_v0", [](PropModel& t) {
    for (int i = 0; i < 3; i++) {
      const float a = float(i) * 2.1f + 0.5f;
      t.Rod({0, 0, 0.1f}, {std::cos(a) * 0.24f, std::sin(a) * 0.2f, 0}, 0.03f, Stain);
    }
    t.Rod({0, 0, 0}, {0, 0, 1.5f}, 0.035f, Stain);
    for (const float s : {-1.f, 1.f}) t.Rod({0, 0, 1.3f}, {s * 0.22f, -0.02f, 1.42f}, 0.022f, Stain);
    t.Disc({-0.2f, -0.04f, 1.44f}, 0.2f, 0.015f, Felt, 0.1f);
    t.Ellipsoid({-0.2f, -0.04f, 1.5f}, {0.11f, 0.11f, 0.09f}, Felt);
    t.Capsule({0.2f, -0.05f, 1.3f}, {0.2f, -0.06f, 0.7f}, 0.1f, 0.15f, Ramp("duster"));
  });

  // --- Store, bank, gunsmith, sheriff
  props.Add("prop_crackerbarrel_v0", [](PropModel& t) {  // with a game of checkers on its lid
    t.Barrel(0, 0, 0, 0.28f, 0.56f, Plank, Iron);
    t.Block(0, 0, 0.58f, 0.84f, 0.8f, 0.05f, Stain);
    for (int i = 0; i < 30; i++) {
      const Vec3 at{-0.3125f + 0.125f * float(i % 6), -0.3f + 0.15f * float(i / 6), 0.64f};
      t.Block(at.x, at.y, 0.62f, 0.125f, 0.15f, 0.02f, (i + i / 6) % 2 ? Black : Bone);
      if (i == 8 || i == 13 || i == 22) t.Disc(at, 0.045f, 0.02f, i == 22 ? Black : Danger);
    }
  });
  props.Add("prop_stove_v0", [](PropModel& t) {
    for (const float x : {-0.18f, 0.18f}) t.Rod({x, -0.08f, 0}, {x, -0.06f, 0.14f}, 0.03f, Iron);
    t.Ellipsoid({0, 0, 0.42f}, {0.32f, 0.28f, 0.3f}, Iron);
    t.Disc({0, 0, 0.7f}, 0.26f, 0.03f, Iron);
    t.Rod({0, 0.05f, 0.7f}, {0, 0.05f, 1.5f}, 0.065f, Iron);
    t.Rod({0, 0.05f, 1.5f}, {1.3f, 0.05f, 1.5f}, 0.065f, Iron);  // to the wall
    t.Frame(0, -0.28f, 0.32f, 0.24f, 0.2f, 0.035f, Steel);
  });

  // --- Doctor, church
  props.Add("prop_bedstool_v0", [](PropModel& t) {
    for (int i = 0; i < 3; i++) {
      const float a = float(i) * 2.1f + 0.5f;
      t.Rod({std::cos(a) * 0.08f, std::sin(a) * 0.07f, 0.3f}, {std::cos(a) * 0.17f, std::sin(a) * 0.14f, 0}, 0.025f,
            Stain);
    }
    t.Disc({0, 0, 0.32f}, 0.18f, 0.025f, Stain);
  });
  props.Add("prop_washstand_v0", [](PropModel& t) {
    for (const float x : {-0.28f, 0.28f}) t.Rod({x, -0.1f, 0}, {x, -0.1f, 0.6f}, 0.03f, Stain);
    t.Block(0, 0, 0.56f, 0.74f, 0.42f, 0.06f, Stain);
    t.Cone({-0.1f, 0, 0.62f}, 0.1f, 0.2f, 0.1f, Whitewash);
    t.Disc({-0.1f, 0, 0.73f}, 0.16f, 0.005f, Water);
    t.Ellipsoid({0.2f, 0.05f, 0.74f}, {0.09f, 0.09f, 0.12f}, Whitewash);
    t.Cone({0.2f, 0.05f, 0.84f}, 0.045f, 0.065f, 0.12f, Whitewash);
  });
  props.Add("prop_plant_v0", [=](PropModel& t) {
    t.Cone({0, 0, 0}, 0.16f, 0.22f, 0.32f, Copper);
    t.Disc({0, 0, 0.33f}, 0.18f, 0.005f, Felt);
    for (int i = 0; i < 11; i++) {
      const float a = float(i) * 2.4f, out = 0.26f + 0.02f * float(i % 4), high = 0.9f + 0.08f * float(i % 5);
      const Vec3 mid{std::cos(a) * out * 0.5f, std::sin(a) * out * 0.4f, high},
          tip{std::cos(a) * out * 1.5f, std::sin(a) * out, high - 0.22f};
      t.Capsule({0, 0, 0.3f}, mid, 0.018f, 0.035f, plantGreen);
      t.Capsule(mid, tip, 0.05f, 0.012f, plantGreen);
    }
  });
  props.Add("prop_pulpit_v0", [](PropModel& t) {
    t.Planks(0, 0, 0, 0.76f, 0.42f, 0.94f, Stain, 0.19f);
    for (int i = 0; i < 4; i++)
      t.Block(0, -0.16f + 0.11f * float(i), 0.94f + 0.05f * float(i), 0.84f, 0.13f, 0.05f, Stain);
    t.Planks(0, -0.22f, 0.5f, 0.46f, 0.03f, 0.44f, Plum, 0.15f);
    t.Block(0, -0.245f, 0.62f, 0.05f, 0.02f, 0.24f, Brass);
    t.Block(0, -0.245f, 0.74f, 0.17f, 0.02f, 0.05f, Brass);
  });
  props.Add("prop_pew_v0", [](PropModel& t) {
    t.Courses(0, -0.1f, 0.12f, 2.0f, 0.06f, 0.66f, Stain, 0.22f);
    for (const float x : {-0.98f, 0.98f}) t.Block(x, 0, 0, 0.08f, 0.4f, 0.84f, Stain);
    t.Block(0, -0.12f, 0.76f, 2.04f, 0.1f, 0.05f, Stain);
  });
  props.Add("prop_candles_v0", [](PropModel& t) {
    t.Disc({0, 0, 0.03f}, 0.15f, 0.02f, Brass);
    t.Rod({0, 0, 0}, {0, 0, 1.0f}, 0.026f, Brass);
    for (int i = -2; i <= 2; i++) {
      const float x = 0.09f * float(i), z = 1.02f - 0.05f * std::abs(float(i));
      t.Rod({0, 0, 0.84f}, {x, 0, z}, 0.014f, Brass);
      t.Rod({x, 0, z}, {x, 0, z + 0.13f}, 0.022f, Bone);
      t.Capsule({x, 0, z + 0.16f}, {x, 0, z + 0.21f}, 0.02f, 0.01f, Lamp);
    }
  });

  // --- On the walls
  props.AddFlat(
      "prop_wall_mounthead_v0", 26, 24,
      [](Canvas& c) {
        c.Ellipse(13, 16, 6, 7, {Stain, 2});
        c.Ellipse(13, 15, 3.6f, 6, {Hide, 3});
        c.Rect(12, 19, 3, 2, {Hide, 0});
        c.Set(11, 13, {Coal, 0});
        c.Set(15, 13, {Coal, 0});
        for (const float s : {-1.f, 1.f}) {
          c.Line(13 + s * 2, 10, 13 + s * 9, 5, {Bone, 3}, 1.4f);
          c.Line(13 + s * 5, 8, 13 + s * 5, 2, {Bone, 4}, 1.1f);
          c.Line(13 + s * 9, 5, 13 + s * 11, 0, {Bone, 4}, 1.1f);
        }
      },
      12);
}

}  // namespace Forge
