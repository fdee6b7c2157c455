// Props that stand in any place: cover, goods, lamps, camps, fences.
#include <cmath>

#include "forge/places/PropModel.h"

namespace Forge {

using namespace Mat;

namespace {

void Boulder(PropModel& t, int rock, int variant, float size) {
  struct Stone {
    Vec3 at, half;
    float yaw;
  };
  static const std::vector<Stone> shapes[] = {
      {{{-0.08f, 0, 0.26f}, {0.5f, 0.36f, 0.42f}, 0.25f}, {{0.34f, -0.1f, 0.13f}, {0.26f, 0.22f, 0.2f}, -0.4f}},
      {{{-0.2f, 0.04f, 0.22f}, {0.36f, 0.32f, 0.36f}, -0.2f}, {{0.24f, -0.04f, 0.16f}, {0.34f, 0.28f, 0.26f}, 0.4f}},
      {{{-0.22f, 0, 0.24f}, {0.3f, 0.32f, 0.36f}, 0.12f}, {{0.22f, 0.02f, 0.2f}, {0.28f, 0.3f, 0.3f}, 0.12f}},
      {{{0.1f, 0, 0.3f}, {0.42f, 0.34f, 0.48f}, -0.35f}, {{-0.34f, -0.1f, 0.15f}, {0.26f, 0.24f, 0.24f}, 0.3f}},
      {{{-0.3f, 0.02f, 0.16f}, {0.3f, 0.28f, 0.26f}, 0.5f},
       {{0.06f, 0.06f, 0.28f}, {0.3f, 0.26f, 0.44f}, 0.1f},
       {{0.36f, -0.06f, 0.13f}, {0.24f, 0.24f, 0.2f}, -0.2f}},
      {{{0, 0.02f, 0.2f}, {0.58f, 0.36f, 0.34f}, 0.08f}, {{-0.12f, 0.04f, 0.46f}, {0.3f, 0.24f, 0.16f}, 0.3f}}};
  for (const auto& [at, half, yaw] : shapes[variant]) {
    t.Box(at * size, {half.x * size * 0.6f, half.y * size * 0.6f, half.z * size * 0.6f}, half.y * size * 0.42f, rock,
          yaw)
        .pattern = Pattern::Rough;
  }
}

// The canvas of a covered wagon, which sags between its hoops.
void Hood(PropModel& t, float from, int spans) {
  constexpr float span = 0.36f, r = 0.35f, top = 1.08f, low = 0.8f;
  for (int i = 0; i <= spans; i++) {
    const float x = from + span * float(i);
    if (i < spans) {
      for (const float z : {low, 0.5f * (low + top), top}) {
        const Vec3 middle{x + span / 2, 0.02f, z};
        t.Capsule({x, 0.02f, z}, middle, r, r - 0.035f, Sailcloth);
        t.Capsule(middle, {x + span, 0.02f, z}, r - 0.035f, r, Sailcloth);
      }
    }
    t.Ring({x, 0.02f, top}, r - 0.006f, 0.02f, Sacking, 0);
    t.Rod({x, 0.026f - r, top}, {x, 0.026f - r, low}, 0.02f, Sacking);
  }
}

void Wagon(PropModel& t, bool hood) {
  t.Courses(0, 0, 0.48f, 1.9f, 0.62f, 0.3f, Plank, 0.13f);
  t.Rod({0.95f, -0.1f, 0.5f}, {1.12f, -0.2f, 0.06f}, 0.03f, Stain);  // its shaft lies on the ground
  for (const float s : {-1.f, 1.f}) t.Wheel({s * 0.6f, -0.37f, s < 0 ? 0.37f : 0.3f}, s < 0 ? 0.37f : 0.3f, Stain);
  if (hood) {
    Hood(t, -0.72f, 4);
  } else {
    t.Crate(-0.5f, 0, 0.78f, 0.44f, Plank);
    t.Crate(0.02f, 0.05f, 0.78f, 0.36f, Board, 0.2f);
    t.Barrel(0.52f, 0, 0.78f, 0.2f, 0.42f, Plank, Iron);
    t.Ring({-0.5f, 0, 1.24f}, 0.12f, 0.04f, Straw, 2);
  }
}

void Hearth(PropModel& t) {  // a ring of stones
  for (int i = 0; i < 10; i++) {
    const float a = float(i) * Pi / 5;
    t.Ellipsoid({std::cos(a) * 0.34f, std::sin(a) * 0.3f, 0.06f}, {0.1f, 0.09f, 0.08f}, Rock);
  }
}

void Tombstone(PropModel& t) {
  t.Box({0, 0, 0.34f}, {0.26f, 0.05f, 0.3f}, 0.03f, Rock).pattern = Pattern::Grain;
  t.Ellipsoid({0, 0, 0.62f}, {0.29f, 0.08f, 0.24f}, Rock);
  for (const float z : {0.42f, 0.54f}) t.Block(0, -0.09f, z, 0.3f, 0.02f, 0.035f, Coal);
}

void Freight(PropList& props) {
  props.Add("prop_crate", [](PropModel& t) { t.Crate(0, 0, 0, 0.8f, Plank); });
  props.Add("prop_crate_v0", [](PropModel& t) { t.Crate(0, 0, 0, 0.8f, Plank); });
  props.Add("prop_crate_v1", [](PropModel& t) {
    t.Crate(0, 0, 0, 0.8f, Plank);
    for (const float x : {-0.1f, 0.02f}) t.Block(x, 0, 0, 0.05f, 0.9f, 0.83f, Straw);
    t.Ball({-0.04f, -0.1f, 0.84f}, 0.06f, Straw);
  });
  props.Add("prop_crate_v2", [](PropModel& t) {  // braced both ways
    t.Crate(0, 0, 0, 0.8f, Plank);
    t.Capsule({-0.3f, -0.4f, 0.68f}, {0.3f, -0.4f, 0.12f}, 0.04f, 0.04f, Stain);
  });
  props.Add("prop_crate_v3", [](PropModel& t) { t.Crate(0, 0, 0, 0.78f, Plank, -0.16f); });
  props.AddVariants("prop_cratestack", 4, [](PropModel& t, int v) {
    const float side = v < 2 ? 1.f : -1.f;
    t.Crate(side * -0.3f, 0, 0, 0.62f, Plank);
    t.Crate(side * 0.34f, 0, 0, 0.58f, Board);
    if (v % 2 == 0) {
      t.Crate(side * -0.05f, 0.02f, 0.62f, 0.54f, Plank, side * 0.15f);
    } else {
      t.Ellipsoid({side * -0.05f, 0, 0.8f}, {0.3f, 0.22f, 0.2f}, Sacking).pattern = Pattern::Grain;
      t.Ball({side * 0.2f, -0.05f, 0.95f}, 0.07f, Sacking);
    }
  });
  const auto barrel = [](PropModel& t) { t.Barrel(0, 0, 0, 0.28f, 0.74f, Plank, Iron); };
  props.Add("prop_barrel", barrel);
  props.Add("prop_barrel_v0", barrel);
  props.Add("prop_barrel_v1", [](PropModel& t) {
    t.Barrel(0, 0, 0, 0.28f, 0.74f, Plank, Iron, Coal);
    t.Ring({0, 0, 0.74f}, 0.215f, 0.03f, Plank, 2);
  });
  props.AddVariants("prop_barrelrow", 2, [](PropModel& t, int v) {
    for (int i = 0; i < 3; i++) t.Barrel(-0.42f + 0.42f * float(i), 0, 0, 0.21f, 0.62f, Plank, Iron);
    if (v == 0) return;
    t.Capsule({-0.24f, 0, 0.8f}, {0.22f, 0, 0.8f}, 0.17f, 0.17f, Plank);
    for (const float x : {-0.14f, 0.12f}) t.Capsule({x, 0, 0.8f}, {x + 0.03f, 0, 0.8f}, 0.185f, 0.185f, Iron);
  });
  const auto tnt = [](PropModel& t) {
    t.Barrel(0, 0, 0, 0.27f, 0.62f, Danger, Iron, Coal);
    t.Cone({0, 0, 0.25f}, 0.278f, 0.278f, 0.15f, Whitewash);
    for (int i = 0; i < 6; i++) {
      const float a = float(i) * 1.05f, x = std::cos(a) * 0.13f, y = std::sin(a) * 0.11f;
      t.Capsule({x, y, 0.6f}, {x, y, 0.84f}, 0.055f, 0.055f, Danger);
      t.Rod({x, y, 0.86f}, {x + 0.03f, y, 0.96f}, 0.014f, Straw);
    }
  };
  props.Add("prop_tnt", tnt);
  props.Add("prop_tnt_v0", tnt);
  props.Add("prop_powderkeg_v0", [](PropModel& t) {
    t.Barrel(0, 0, 0, 0.22f, 0.5f, Plank, Danger);
    t.Block(0, -0.225f, 0.2f, 0.14f, 0.02f, 0.14f, Coal);
    t.Ring({0.12f, 0, 0.58f}, 0.07f, 0.018f, Straw, 1);
  });
  props.Add("prop_ammocrate_v0", [](PropModel& t) {  // open, full of cartridges, its lid behind it
    t.Courses(0, 0.3f, 0, 0.88f, 0.05f, 0.72f, Plank, 0.18f);
    for (const float y : {-0.21f, 0.21f}) t.Courses(0, y, 0, 0.88f, 0.05f, 0.34f, Plank, 0.17f);
    for (const float s : {-1.f, 1.f}) {
      t.Block(s * 0.42f, 0, 0, 0.05f, 0.46f, 0.34f, Plank);
      t.Block(s * 0.36f, -0.24f, 0, 0.1f, 0.04f, 0.35f, Danger);
      t.Ring({s * 0.46f, -0.05f, 0.2f}, 0.07f, 0.022f, Straw, 1);
    }
    t.Block(0, 0, 0.1f, 0.8f, 0.4f, 0.06f, Coal);
    for (int i = 0; i < 4; i++) {
      const float x = -0.28f + 0.1875f * float(i);
      t.Cone({x, -0.06f, 0.2f}, 0.063f, 0.063f, 0.26f, Brass);
      t.Cone({x, -0.06f, 0.46f}, 0.055f, 0.012f, 0.15f, Steel);
    }
  });
}

void Tables(PropList& props) {
  const auto table = [](PropModel& t, bool stained) {
    for (const float x : {-0.34f, 0.34f}) {
      for (const float y : {-0.18f, 0.18f}) t.Post(x, y, 0, 0.5f, 0.045f, Stain);
    }
    t.Block(0, 0, 0.42f, 0.78f, 0.46f, 0.08f, Stain);
    t.Box({0, 0, 0.53f}, {0.43f, 0.32f, 0.01f}, 0.03f, Plank);
    t.Cone({-0.2f, 0.1f, 0.55f}, 0.07f, 0.07f, 0.18f, Glass);
    t.Cone({-0.2f, 0.1f, 0.73f}, 0.032f, 0.032f, 0.12f, Glass);
    t.Cone({0.06f, -0.04f, 0.55f}, 0.06f, 0.06f, 0.12f, Steel);
    if (stained) t.Ring({-0.1f, -0.14f, 0.565f}, 0.08f, 0.012f, Stain, 2);
  };
  props.Add("prop_table", [=](PropModel& t) { table(t, false); });
  props.Add("prop_table_v0", [=](PropModel& t) { table(t, false); });
  props.Add("prop_table_v1", [=](PropModel& t) { table(t, true); });
  props.Add("prop_table_flipped", [](PropModel& t) {
    constexpr float yaw = -0.38f;
    const auto at = [](float x, float y, float z) { return RotateZ({x, y, 0}, yaw) + Vec3{0, 0, z}; };
    Solid& top = t.Box(at(0, -0.06f, 0.31f), {0.42f, 0.02f, 0.27f}, 0.035f, Plank, yaw);
    top.pattern = Pattern::Courses;
    top.patternSize = 0.15f;
    for (const float x : {-0.36f, 0.36f}) {
      for (const float z : {0.08f, 0.54f}) t.Rod(at(x, 0, z), at(x, 0.52f, z), 0.045f, Stain);
    }
  });
}

void Rocks(PropList& props) {
  // The same rocks in the stone of each place.
  const std::pair<std::string, int> stones[] = {{"", Rock},
                                                {"_desert", Ramp("desert.stone")},
                                                {"_town", Rock},
                                                {"_forest", Ramp("forest.stone")},
                                                {"_plantation", Ramp("plantation.stone")},
                                                {"_city", Ramp("city.stone")},
                                                {"_mine", Ramp("mine.wall")},
                                                {"_canyon", Ramp("canyon.wall")},
                                                {"_bayou", Ramp("bayou.stone")},
                                                {"_fort", Ramp("fort.stone")}};
  for (const auto& [place, stone] : stones) {
    props.AddVariants("prop_rock" + place, 6, [rock = stone](PropModel& t, int v) { Boulder(t, rock, v, 0.78f); });
    props.AddVariants("prop_boulder" + place, 6, [rock = stone](PropModel& t, int v) { Boulder(t, rock, v, 1.2f); });
  }
  props.Add("prop_rock", [](PropModel& t) { Boulder(t, Rock, 0, 0.78f); });
  props.AddVariants("prop_rockpile", 2, [](PropModel& t, int v) {
    for (int i = 0; i < 7; i++) {
      const float a = float(i) * 2.4f, r = i < 5 ? 0.5f : 0.2f, z = i < 5 ? 0.16f : 0.46f;
      t.Box({std::cos(a) * r * 1.2f, std::sin(a) * r * 0.5f, z}, {0.14f, 0.12f, 0.1f}, 0.11f, Rock, a).pattern =
          Pattern::Grain;
    }
    for (int i = 0; i < 4; i++)
      t.Ball({(v ? 0.12f : -0.3f) + 0.07f * float(i), -0.2f + 0.04f * float(i % 2), 0.56f - 0.05f * float(i)}, 0.04f,
             Brass);
  });
}

// Things that lie around where people work, travel and are buried.
void Yards(PropList& props) {
  props.AddVariants("prop_hay", 2, [](PropModel& t, int v) {
    t.Box({0, 0, 0.27f}, {0.36f, 0.2f, 0.18f}, 0.08f, Straw).pattern = Pattern::Stalks;
    for (const float x : {-0.18f, 0.18f}) t.Block(x, 0, 0.0f, 0.035f, 0.58f, 0.55f, Bark);
    for (int i = 0; i < 6; i++)
      t.Rod({-0.3f + 0.13f * float(i), -0.25f, 0.3f}, {-0.36f + 0.14f * float(i), -0.34f, 0.1f + 0.06f * float(i % 3)},
            0.014f, Straw);
    if (v) t.Ellipsoid({0.42f, -0.1f, 0.06f}, {0.2f, 0.15f, 0.07f}, Straw).pattern = Pattern::Stalks;
  });
  props.AddVariants("prop_haystack", 2, [](PropModel& t, int v) {
    t.Cone({0, 0, 0}, {0, 0, 0.34f}, 0.7f, 0.62f, Straw, 0.62f).pattern = Pattern::Stalks;
    t.Cone({0, 0, 0.33f}, {0, 0, 1.02f}, 0.62f, 0.14f, Straw, 0.62f).pattern = Pattern::Stalks;
    t.Rod({0, 0, 1.0f}, {0, 0, 1.2f}, 0.03f, Bark);
    for (const float x : {-0.3f, 0.3f}) t.Rod({0, -0.1f, 1.06f}, {x * 1.7f, -0.36f, 0.36f}, 0.014f, Leather);
    if (!v) return;
    t.Rod({-0.3f, -0.25f, 0.7f}, {-0.62f, -0.3f, 1.36f}, 0.025f, Bark);
    for (int i = -1; i < 2; i++) t.Rod({-0.3f, -0.25f, 0.7f}, {-0.22f + 0.05f * float(i), -0.3f, 0.5f}, 0.014f, Steel);
  });
  props.AddVariants("prop_wagon", 2, [](PropModel& t, int v) { Wagon(t, v == 0); });
  props.AddVariants("prop_stump", 2, [](PropModel& t, int v) {
    t.Cone({0, 0, 0}, 0.32f, 0.25f, 0.34f, Bark).pattern = Pattern::Grain;
    for (int i = 0; i < 5; i++) {
      const float a = float(i) * 1.26f + 0.3f;
      t.Capsule({std::cos(a) * 0.2f, std::sin(a) * 0.2f, 0.1f}, {std::cos(a) * 0.42f, std::sin(a) * 0.38f, 0.03f},
                0.08f, 0.04f, Bark);
    }
    t.Disc({0, 0, 0.345f}, 0.21f, 0.006f, Plank);
    for (const float r : {0.06f, 0.13f}) t.Ring({0, 0, 0.352f}, r, 0.01f, Stain, 2);
    if (v) t.Block(0.05f, -0.02f, 0.35f, 0.2f, 0.03f, 0.012f, Coal, 0.6f);
  });
  props.AddVariants("prop_luggage", 2, [](PropModel& t, int v) {
    if (v == 0)
      t.Courses(-0.06f, 0, 0, 0.74f, 0.36f, 0.32f, Leather, 0.3f);
    else
      t.Courses(-0.2f, 0, 0, 0.36f, 0.36f, 0.62f, Leather, 0.3f);
    const float x = v ? -0.2f : -0.06f, w = v ? 0.38f : 0.76f;
    for (const float s : {-0.24f, 0.24f}) t.Block(x + s * w * 1.1f, 0, 0, 0.05f, 0.38f, v ? 0.64f : 0.34f, Stain);
    t.Ball({x, -0.19f, v ? 0.4f : 0.22f}, 0.04f, Brass);
    t.Cone({v ? 0.22f : 0.12f, 0.02f, v ? 0.f : 0.33f}, 0.18f, 0.18f, 0.18f, Plum);
    t.Disc({v ? 0.22f : 0.12f, 0.02f, v ? 0.2f : 0.53f}, 0.19f, 0.015f, Plum);
    t.Ellipsoid({v ? 0.18f : -0.26f, -0.02f, v ? 0.32f : 0.44f}, {0.16f, 0.1f, 0.11f}, Leather);
    t.Ring({v ? 0.18f : -0.26f, -0.02f, v ? 0.42f : 0.54f}, 0.07f, 0.016f, Stain, 1);
  });
  props.AddVariants("prop_tombstone", 2, [](PropModel& t, int) { Tombstone(t); });
  props.AddVariants("prop_gravecross", 2, [](PropModel& t, int v) {
    const float lean = v ? 0.16f : 0;
    t.Rod({0, 0, 0}, {lean, 0, 0.86f}, 0.05f, Board);
    t.Rod({-0.2f + lean * 0.66f, 0, 0.58f - lean}, {0.2f + lean * 0.66f, 0, 0.58f + lean}, 0.045f, Board);
    t.Ball({lean * 0.66f, -0.03f, 0.58f}, 0.065f, Straw);
  });
  props.Add("prop_hay", [](PropModel& t) {
    t.Box({0, 0, 0.27f}, {0.36f, 0.2f, 0.18f}, 0.08f, Straw).pattern = Pattern::Stalks;
  });
  props.Add("prop_wagon", [](PropModel& t) { Wagon(t, true); });
  props.Add("prop_stump", [](PropModel& t) {
    t.Cone({0, 0, 0}, 0.32f, 0.25f, 0.34f, Bark).pattern = Pattern::Grain;
    t.Disc({0, 0, 0.345f}, 0.21f, 0.006f, Plank);
  });
  props.Add("prop_tombstone", Tombstone);
  props.Add("prop_cart_v0", [](PropModel& t) {
    t.Courses(-0.1f, 0, 0.42f, 1.1f, 0.5f, 0.2f, Board, 0.1f);
    t.Ellipsoid({-0.1f, 0, 0.66f}, {0.48f, 0.22f, 0.16f}, Straw).pattern = Pattern::Stalks;
    t.Wheel({-0.1f, -0.3f, 0.36f}, 0.36f, Stain);
    for (const float y : {-0.16f, 0.16f}) t.Rod({0.44f, y, 0.46f}, {0.84f, y, 0.05f}, 0.03f, Board);
  });
  props.Add("prop_wheel_v0", [](PropModel& t) {
    t.Wheel({0, 0, 0.36f}, 0.36f, Stain, 6, 0.5f);
    t.Ring({0, 0, 0.36f}, 0.345f, 0.02f, Iron, 1);
    t.Rod({0.3f, 0.05f, 0}, {0.18f, 0.12f, 0.5f}, 0.04f, Board);
  });
  props.Add("prop_trough_v0", [](PropModel& t) {
    t.Courses(0, 0, 0.04f, 1.1f, 0.36f, 0.3f, Board, 0.1f);
    t.Block(0, 0, 0.335f, 1.0f, 0.26f, 0.015f, Water);
    for (const float x : {-0.4f, 0.4f}) t.Block(x, 0, 0.02f, 0.06f, 0.38f, 0.33f, Iron);
  });
  props.Add("prop_hitch_v0", [](PropModel& t) {  // as wide as the horse behind it, and low, to show its legs
    for (const float x : {-1.3f, 1.3f}) t.Post(x, -0.1f, 0, 0.62f, 0.06f, Board);
    t.Rod({-1.42f, -0.13f, 0.5f}, {1.42f, -0.13f, 0.5f}, 0.045f, Plank);
  });
  props.Add("prop_woodpile_v0", [](PropModel& t) {
    for (int row = 0; row < 4; row++) {
      for (int i = 0; i < 7 - row % 2; i++) {
        const float x = -0.48f + 0.16f * float(i) + 0.08f * float(row % 2), z = 0.08f + 0.14f * float(row);
        t.Rod({x, -0.14f, z}, {x, 0.16f, z}, 0.075f, Bark);
        t.Ellipsoid({x, -0.21f, z}, {0.052f, 0.02f, 0.052f}, Plank);
      }
    }
  });
  props.Add("prop_log_v0", [](PropModel& t) {
    t.Capsule({-0.46f, 0, 0.16f}, {0.42f, 0, 0.16f}, 0.16f, 0.15f, Bark).pattern = Pattern::Grain;
    t.Ellipsoid({0.56f, -0.01f, 0.16f}, {0.03f, 0.12f, 0.12f}, Plank);
    t.Rod({-0.1f, -0.05f, 0.28f}, {-0.16f, -0.08f, 0.42f}, 0.035f, Bark);
  });
  props.Add("prop_bench_v0", [](PropModel& t) {
    t.Courses(0, -0.05f, 0.4f, 1.1f, 0.26f, 0.05f, Board, 0.1f);
    t.Courses(0, 0.12f, 0.55f, 1.1f, 0.04f, 0.24f, Board, 0.13f);
    for (const float x : {-0.5f, 0.5f}) {
      t.Rod({x, -0.14f, 0}, {x, -0.14f, 0.58f}, 0.028f, Iron);
      t.Rod({x, -0.14f, 0.6f}, {x, 0.12f, 0.6f}, 0.028f, Iron);
      t.Rod({x, 0.12f, 0}, {x, 0.12f, 0.76f}, 0.028f, Iron);
    }
  });
  props.Add("prop_sandbags_v0", [](PropModel& t) {
    for (int row = 0; row < 3; row++) {
      for (int i = 0; i < 3 - (row == 2); i++) {
        const float x = -0.38f + 0.38f * float(i) + (row & 1 ? 0.1f : 0) + (row == 2 ? 0.2f : 0);
        t.Ellipsoid({x, 0.02f * float(row), 0.1f + 0.15f * float(row)}, {0.24f, 0.18f, 0.105f}, Sacking).pattern =
            Pattern::Grain;
      }
    }
  });
}

void LampsAndSigns(PropList& props) {
  props.Add("prop_lanternpost_v0", [](PropModel& t) {
    t.Post(0, 0, 0, 1.75f, 0.055f, Plank);
    t.Block(0, 0, 0, 0.2f, 0.2f, 0.12f, Plank);
    t.Rod({0, 0, 1.68f}, {0.28f, 0, 1.68f}, 0.03f, Plank);
    t.Rod({0.02f, 0, 1.46f}, {0.18f, 0, 1.66f}, 0.022f, Plank);
    t.Lantern({0.26f, 0, 1.66f});
  });
  for (const char* name : {"prop_lamp", "prop_lamp_v0"}) {
    props.Add(name, [](PropModel& t) {
      t.Cone({0, 0, 0}, 0.12f, 0.04f, 0.1f, Iron);
      t.Rod({0, 0, 0.05f}, {0, 0, 1.72f}, 0.026f, Iron);
      t.Disc({0, 0, 1.76f}, 0.08f, 0.02f, Iron);
      t.Capsule({0, 0, 1.86f}, {0, 0, 1.98f}, 0.075f, 0.05f, Lamp);
      t.Cone({0, 0, 2.04f}, 0.08f, 0.02f, 0.08f, Iron);
    });
  }
  props.Add("prop_streetlamp_v0", [](PropModel& t) {
    t.Cone({0, 0, 0}, 0.12f, 0.06f, 0.2f, Iron);
    t.Rod({0, 0, 0.1f}, {0, 0, 1.5f}, 0.038f, Iron);
    t.Rod({-0.14f, 0, 1.36f}, {0.14f, 0, 1.36f}, 0.02f, Iron);
    t.Cone({0, 0, 1.54f}, 0.08f, 0.14f, 0.28f, Lamp);
    t.Cone({0, 0, 1.82f}, 0.17f, 0.03f, 0.14f, Ramp("city.accent"));
    t.Ball({0, 0, 1.98f}, 0.03f, Iron);
  });
  props.Add("prop_signpost_v0", [](PropModel& t) {
    t.Post(0, 0, 0, 1.4f, 0.055f, Board);
    t.Block(0.16f, -0.07f, 1.1f, 0.74f, 0.04f, 0.2f, Board);
    t.Block(-0.14f, -0.07f, 0.8f, 0.66f, 0.04f, 0.18f, Board);
    t.Block(0.16f, -0.095f, 1.18f, 0.5f, 0.01f, 0.035f, Coal);
    t.Block(-0.14f, -0.095f, 0.87f, 0.42f, 0.01f, 0.035f, Coal);
  });
}

void Camps(PropList& props) {
  props.AddAnimated("prop_campfire_v0", 6, [](PropModel& t, int frame) {
    Hearth(t);
    for (int i = 0; i < 3; i++) {  // logs
      const float a = float(i) * 2.1f;
      t.Capsule({std::cos(a) * 0.22f, std::sin(a) * 0.18f, 0.05f}, {-std::cos(a) * 0.12f, -std::sin(a) * 0.1f, 0.12f},
                0.055f, 0.05f, Bark);
    }
    t.Flames({0, 0, 0.06f}, 1.25f, frame);
  });
  props.AddAnimated("prop_campfire_v1", 6, [](PropModel& t, int frame) {  // with the coffee over it
    Hearth(t);
    t.Flames({0, 0, 0.06f}, 0.8f, frame);
    for (const float x : {-0.42f, 0.42f}) t.Rod({x, 0, 0}, {x, 0, 0.84f}, 0.03f, Bark);
    t.Rod({-0.5f, 0, 0.82f}, {0.5f, 0, 0.82f}, 0.03f, Bark);
    t.Rod({0, 0, 0.62f}, {0, 0, 0.8f}, 0.015f, Iron);
    t.Ellipsoid({0, -0.02f, 0.54f}, {0.13f, 0.12f, 0.11f}, Coal);
  });
  props.AddAnimated("prop_brandfire_v0", 6, [](PropModel& t, int frame) {
    for (int i = 0; i < 3; i++) {
      const float a = float(i) * 2.1f + 0.5f;
      t.Rod({std::cos(a) * 0.24f, std::sin(a) * 0.2f, 0}, {std::cos(a) * 0.16f, std::sin(a) * 0.14f, 0.46f}, 0.025f,
            Iron);
    }
    t.Cone({0, 0, 0.4f}, 0.2f, 0.28f, 0.2f, Iron);
    for (int i = 0; i < 9; i++) {
      const float a = float(i) * 0.7f, r = i % 3 ? 0.16f : 0.04f;
      t.Ball({std::cos(a) * r, std::sin(a) * r, 0.62f}, 0.07f, (i + frame) % 3 ? Fire : Lamp);
    }
    t.Flames({0, 0, 0.62f}, 0.45f, frame);
    for (int i = 0; i < 2; i++) {
      const float y = -0.04f + 0.12f * float(i);
      t.Rod({0.05f, y, 0.64f}, {0.3f, y, 1.02f}, 0.02f, Iron);
      t.Ring({0.06f, y - 0.04f, 0.64f}, 0.035f, 0.015f, Lamp, 1);
    }
  });
  props.Add("prop_tent_v0", [](PropModel& t) {
    t.Tent(0.86f, 0.7f, 1.1f, Sailcloth);
    t.Rod({0, -0.4f, 0}, {0, -0.4f, 1.25f}, 0.035f, Plank);
    for (int i = 0; i < 9; i++) {
      const float u = float(i) / 9;
      t.Rod({-0.17f * (1 - u), -0.38f, 0.04f + 0.74f * u}, {0.12f * (1 - u), -0.38f, 0.04f + 0.74f * u}, 0.03f, Felt);
    }
  });
  props.Add("prop_tent_v1", [](PropModel& t) {  // the flaps thrown back, a patch on the sheet
    const int cloth = Ramp("moss");
    t.Tent(0.88f, 0.7f, 1.05f, cloth);
    for (int i = 0; i < 14; i++) {
      const float u = float(i) / 14;
      t.Rod({-0.36f * (1 - u), -0.38f, 0.04f + 0.78f * u}, {0.36f * (1 - u), -0.38f, 0.04f + 0.78f * u}, 0.03f, Felt);
    }
    for (const float s : {-1.f, 1.f})
      t.Capsule({s * 0.42f, -0.42f, 0.05f}, {s * 0.03f, -0.4f, 0.88f}, 0.07f, 0.04f, cloth);
    t.Block(-0.1f, -0.45f, 0.03f, 0.3f, 0.02f, 0.1f, Ramp("brick"));
    t.Block(0.56f, -0.4f, 0.12f, 0.13f, 0.03f, 0.13f, Sailcloth);
  });
  props.Add("prop_tent_v2", [](PropModel& t) {  // of blankets, laced up
    t.Tent(0.82f, 0.7f, 1.0f, Hide);
    t.Rod({-0.12f, -0.4f, 1.16f}, {0, -0.4f, 0.96f}, 0.03f, Plank);
    t.Rod({0.12f, -0.4f, 1.16f}, {0, -0.4f, 0.96f}, 0.03f, Plank);
    t.Rod({0, -0.42f, 0}, {0, -0.42f, 0.9f}, 0.02f, Felt);
    for (int i = 0; i < 4; i++) {
      const float z = 0.16f + 0.18f * float(i);
      t.Rod({-0.06f, -0.43f, z}, {0.06f, -0.43f, z + 0.06f}, 0.018f, Sailcloth);
    }
  });
  props.Add("prop_tentkit", [](PropModel& t) {
    // The sheet rolled up on its poles; in front the pegs and their mallet.
    for (const float y : {0.1f, 0.26f}) {
      t.Rod({-0.88f, y, 0.05f}, {0.84f, y, 0.05f}, 0.035f, Plank);
      t.Rod({0.8f, y, 0.05f}, {0.9f, y, 0.05f}, 0.02f, Iron);
    }
    t.Capsule({-0.46f, 0.16f, 0.2f}, {0.46f, 0.16f, 0.2f}, 0.15f, 0.15f, Sailcloth);
    for (const float x : {-0.28f, 0.28f}) t.Ring({x, 0.16f, 0.2f}, 0.15f, 0.024f, Leather, 0);
    for (int i = 0; i < 3; i++) {
      const float x = -0.56f + 0.22f * float(i);
      t.Rod({x - 0.05f, -0.3f, 0.05f}, {x + 0.05f, -0.3f, 0.05f}, 0.03f, Straw);
      t.Capsule({x, -0.3f, 0.04f}, {x + 0.03f, -0.86f, 0.03f}, 0.035f, 0.014f, Straw);
    }
    t.Rod({0.12f, -0.7f, 0.05f}, {0.56f, -0.42f, 0.08f}, 0.03f, Plank);
    t.Capsule({0.5f, -0.22f, 0.1f}, {0.66f, -0.62f, 0.1f}, 0.09f, 0.09f, Stain);
  });
  props.Add("prop_tentarmy_v0", [](PropModel& t) {
    t.Tent(0.92f, 0.7f, 0.95f, Sailcloth, 0.5f);
    t.Block(0, -0.37f, 0.5f, 1.86f, 0.02f, 0.07f, Ramp("fort.accent"));
    t.Block(0, -0.375f, 0, 0.36f, 0.02f, 0.72f, Felt);
    t.Rod({0, -0.4f, 0}, {0, -0.4f, 1.55f}, 0.03f, Plank);
  });
  const auto bedroll = [](int blanket, float head) {
    return [=](PropModel& t) {
      t.Box({0, 0, 0.03f}, {0.46f, 0.25f, 0.02f}, 0.03f, Sailcloth);
      t.Box({head * -0.12f, -0.02f, 0.07f}, {0.32f, 0.25f, 0.025f}, 0.035f, blanket);
      for (const float x : {0.16f, 0.32f}) t.Block(head * -x, -0.02f, 0.1f, 0.06f, 0.57f, 0.035f, Linen);
      t.Block(head * 0.2f, -0.02f, 0.09f, 0.1f, 0.57f, 0.05f, Straw);
      t.Ellipsoid({head * 0.36f, 0, 0.12f}, {0.11f, 0.2f, 0.08f}, Whitewash);
    };
  };
  props.Add("prop_bedroll", bedroll(Ramp("brick"), -1));
  props.Add("prop_bedroll_v0", bedroll(Ramp("brick"), -1));
  props.Add("prop_bedroll_v1", bedroll(Ramp("denim"), 1));
  props.Add("prop_bedroll_v2", [](PropModel& t) {  // rolled up and strapped
    t.Capsule({-0.3f, 0, 0.15f}, {0.3f, 0, 0.15f}, 0.15f, 0.15f, Ramp("moss"));
    for (const float x : {-0.18f, 0.18f}) t.Ring({x, 0, 0.15f}, 0.155f, 0.024f, Leather, 0);
  });
}

void Fences(PropList& props) {
  props.AddTiling("prop_fence_v0", [](PropModel& t) {
    for (const float x : {-0.25f, 0.25f}) t.Block(x, 0, 0, 0.1f, 0.09f, 0.78f, Whitewash);
    for (const float z : {0.24f, 0.54f}) t.Block(0, -0.06f, z, 1.1f, 0.05f, 0.1f, Whitewash);
    t.Block(0.08f, -0.09f, 0.27f, 0.12f, 0.01f, 0.05f, Board);
    t.Block(-0.4f, -0.09f, 0.58f, 0.1f, 0.01f, 0.04f, Board);
  });
  // Pieces that stand alone. One end of a rail lies on the ground.
  props.Add("prop_fence_alone_0", [](PropModel& t) {
    for (const float x : {-0.4f, 0.4f}) t.Block(x, 0, 0, 0.13f, 0.1f, 0.8f, Whitewash);
    for (const float z : {0.24f, 0.54f}) t.Block(0, -0.07f, z, 1.06f, 0.05f, 0.12f, Whitewash);
    t.Rod({0.44f, -0.1f, 0.28f}, {1.1f, -0.16f, 0.04f}, 0.05f, Whitewash);
  });
  props.Add("prop_fence_alone_1", [](PropModel& t) {
    t.Block(-0.4f, 0, 0, 0.13f, 0.1f, 0.84f, Whitewash);
    t.Block(0.4f, 0, 0, 0.13f, 0.1f, 0.58f, Whitewash);
    t.Block(0, -0.07f, 0.24f, 1.06f, 0.05f, 0.12f, Whitewash);
    t.Rod({-0.44f, -0.1f, 0.6f}, {0.58f, -0.2f, 0.1f}, 0.055f, Whitewash);
  });
}

void Landmarks(PropList& props) {
  props.Add("prop_well_v0", [](PropModel& t) {
    for (int i = 0; i < 14; i++) {
      for (int row = 0; row < 3; row++) {
        const float a = float(i) * 0.449f + 0.22f * float(row & 1);
        t.Box({std::cos(a) * 0.4f, std::sin(a) * 0.36f, 0.1f + 0.17f * float(row)}, {0.07f, 0.08f, 0.065f}, 0.02f, Rock,
              a);
      }
    }
    t.Disc({0, 0, 0.3f}, 0.36f, 0.01f, Coal);
    for (const float s : {-1.f, 1.f}) t.Post(s * 0.44f, 0, 0.3f, 1.1f, 0.045f, Plank);
    t.Rod({-0.44f, 0, 0.95f}, {0.52f, 0, 0.95f}, 0.05f, Plank);
    t.Rod({0.54f, 0, 0.95f}, {0.54f, -0.1f, 0.8f}, 0.02f, Iron);
    t.Roof({0, 0, 1.32f}, 0.6f, 0.42f, 0.36f, Stain);
    t.Rod({0, -0.02f, 0.92f}, {0, -0.02f, 0.66f}, 0.014f, Straw);
    t.Cone({0, -0.02f, 0.5f}, 0.07f, 0.09f, 0.14f, Plank);
    t.Rod({-0.44f, -0.1f, 1.16f}, {-0.66f, -0.1f, 1.16f}, 0.02f, Iron);
    t.Lantern({-0.66f, -0.1f, 1.14f});
  });
  props.Add("prop_watertower_v0", [](PropModel& t) {
    for (const float x : {-0.46f, 0.46f}) {
      for (const float y : {-0.28f, 0.28f}) t.Rod({x * 1.1f, y, 0}, {x * 0.86f, y, 1.7f}, 0.05f, Bark);
    }
    for (const float s : {-1.f, 1.f}) t.Rod({s * 0.5f, -0.3f, 0.2f}, {-s * 0.42f, -0.3f, 1.5f}, 0.026f, Bark);
    t.Disc({0, 0, 1.74f}, 0.62f, 0.04f, Board);
    t.Barrel(0, 0, 1.8f, 0.56f, 0.95f, Plank, Iron);
    t.Cone({0, 0, 2.74f}, 0.62f, 0.04f, 0.36f, Stain).pattern = Pattern::Planks;
    for (int i = 0; i < 8; i++)
      t.Rod({0.28f, -0.5f, 0.14f + 0.22f * float(i)}, {0.46f, -0.5f, 0.14f + 0.22f * float(i)}, 0.018f, Board);
    for (const float x : {0.28f, 0.46f}) t.Rod({x, -0.5f, 0}, {x, -0.5f, 1.84f}, 0.018f, Board);
  });
  for (const char* name : {"prop_wantedboard", "prop_wantedboard_v0"}) {
    props.Add(name, [](PropModel& t) {
      const int ink = Ramp("boot");
      for (const float x : {-0.56f, 0.56f}) t.Post(x, 0, 0, 1.2f, 0.05f, Board);
      t.Courses(0, -0.02f, 0.42f, 1.14f, 0.06f, 0.74f, Stain, 0.18f);
      t.Block(0, -0.06f, 1.18f, 1.36f, 0.22f, 0.06f, Stain);
      // Wanted posters, reduced to what can be recognised: a red line, a face under a hat, the price.
      for (const float x : {-0.27f, 0.27f}) {
        const float up = x < 0 ? 0.48f : 0.52f;
        const auto print = [&](float z, float w, float h, int mat) { t.Block(x, -0.085f, up + z, w, 0.02f, h, mat); };
        t.Block(x, -0.065f, up, 0.44f, 0.02f, 0.6f, Sailcloth);
        print(0.5f, 0.34f, 0.05f, Danger);
        print(0.36f, 0.12f, 0.07f, ink);
        print(0.32f, 0.28f, 0.04f, ink);
        print(0.18f, 0.14f, 0.13f, Ramp("tan"));
        print(0.06f, 0.3f, 0.045f, ink);
      }
    });
  }
}

}  // namespace

void Goods(PropList& props) {
  for (const auto fill : {Freight, Tables, Rocks, Yards, LampsAndSigns, Camps, Fences, Landmarks}) fill(props);
}

}  // namespace Forge
