// Cover and goods that stand in every place.
#include <cmath>

#include "forge/places/Thing.h"

namespace Forge {

using namespace Mat;

namespace {

// Stones of the desert, laid on each other by those who prayed there.
void Cairn(Thing& t, int rock, int variant) {
  const auto course = [&](int n, float from, float step, float z, V3 half) {
    for (int i = 0; i < n; i++) {
      const float x = from + step * float(i), turn = 0.5f * std::sin(float(i * 5 + n * 3 + variant * 4));
      t.box({x, 0.04f * turn, z}, half, half.z * 0.8f, rock, turn).pat = Pattern::Rough;
    }
  };
  course(4, -0.6f, 0.4f, 0.14f, {0.21f, 0.24f, 0.15f});
  course(3, -0.4f, 0.38f, 0.4f, {0.2f, 0.2f, 0.13f});
  course(2, variant ? -0.16f : -0.2f, 0.36f, 0.64f, {0.18f, 0.17f, 0.11f});
  course(1, variant ? 0.04f : -0.06f, 0, 0.85f, {0.15f, 0.14f, 0.1f});
}

void Boulder(Thing& t, int rock, int variant, float size) {
  struct Stone {
    V3 at, half;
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
    t.box(at * size, {half.x * size * 0.6f, half.y * size * 0.6f, half.z * size * 0.6f}, half.y * size * 0.42f, rock,
          yaw)
        .pat = Pattern::Rough;
  }
}

// Canvas over hoops: it sags a little between them.
void Hood(Thing& t, float from, int spans) {
  constexpr float span = 0.36f, r = 0.35f, top = 1.08f, low = 0.8f;
  for (int i = 0; i <= spans; i++) {
    const float x = from + span * float(i);
    if (i < spans) {
      for (const float z : {low, 0.5f * (low + top), top}) {
        const V3 middle{x + span / 2, 0.02f, z};
        t.cap({x, 0.02f, z}, middle, r, r - 0.035f, Sailcloth);
        t.cap(middle, {x + span, 0.02f, z}, r - 0.035f, r, Sailcloth);
      }
    }
    t.ring({x, 0.02f, top}, r - 0.006f, 0.02f, Sacking, 0);
    t.rod({x, 0.026f - r, top}, {x, 0.026f - r, low}, 0.02f, Sacking);
  }
}

void Undercarriage(Thing& t) {  // wheels, and the shaft on the ground
  t.rod({0.95f, -0.1f, 0.5f}, {1.12f, -0.2f, 0.06f}, 0.03f, Stain);
  for (const float s : {-1.f, 1.f}) t.wheel({s * 0.6f, -0.37f, s < 0 ? 0.37f : 0.3f}, s < 0 ? 0.37f : 0.3f, Stain);
}

void Wagon(Thing& t, bool hood) {
  t.courses(0, 0, 0.48f, 1.9f, 0.62f, 0.3f, Plank, 0.13f);
  Undercarriage(t);
  if (hood) {
    Hood(t, -0.72f, 4);
  } else {
    t.crate(-0.5f, 0, 0.78f, 0.44f, Plank);
    t.crate(0.02f, 0.05f, 0.78f, 0.36f, Board, 0.2f);
    t.barrel(0.52f, 0, 0.78f, 0.2f, 0.42f, Plank, Iron);
    t.ring({-0.5f, 0, 1.24f}, 0.12f, 0.04f, Straw, 2);
  }
}

// The fire has eaten into its hood from the middle: hoops show, and what cloth is left is brown at the hole.
void HalfBurntWagon(Thing& t) {
  t.courses(0, 0, 0.48f, 1.9f, 0.62f, 0.3f, Board, 0.13f);
  for (const float x : {-0.3f, 0.1f, 0.4f}) t.block(x, -0.31f, 0.56f, 0.26f, 0.03f, 0.23f, Stain);
  Undercarriage(t);
  for (const float x : {-0.78f, -0.5f, 0.78f}) t.ell({x, 0.02f, 0.92f}, {0.26f, 0.35f, 0.52f}, Sailcloth);
  for (const float x : {-0.3f, 0.58f}) t.ell({x, 0.02f, 0.88f}, {0.16f, 0.34f, 0.46f}, Sacking).pat = Pattern::Grain;
  for (const float x : {-0.05f, 0.2f, 0.42f}) t.ring({x, 0.02f, 0.8f}, 0.5f, 0.026f, Bark, 0);
}

// Its hood is gone but for a rag at one end; the bare hoops lean.
void BurntWagon(Thing& t) {
  t.courses(0, 0, 0.48f, 1.9f, 0.62f, 0.22f, Stain, 0.13f);
  for (const float x : {-0.72f, -0.1f, 0.35f, 0.8f}) t.block(x, -0.3f, 0.68f, 0.2f, 0.05f, 0.1f, Stain);
  Undercarriage(t);
  constexpr int parts = 10;
  for (int hoop = 0; hoop < 4; hoop++) {
    const auto at = [&](int part) {
      const float a = Pi * float(part) / parts;
      return V3{-0.46f + 0.4f * float(hoop) - 0.17f * std::cos(a), -0.32f * std::cos(a), 0.7f + 0.66f * std::sin(a)};
    };
    const int end = hoop == 2 ? 6 : parts;  // one has broken
    for (int k = 0; k < end; k++) t.rod(at(k), at(k + 1), 0.028f, Bark);
  }
  t.ell({-0.78f, 0.02f, 0.86f}, {0.24f, 0.33f, 0.44f}, Sacking).pat = Pattern::Grain;
  t.box({-0.42f, -0.3f, 0.82f}, {0.14f, 0.02f, 0.1f}, 0.03f, Sacking, 0.2f);
}

// Its hood lies folded over broken boards: whoever stands behind it is seen.
void LowWagon(Thing& t) {
  t.courses(0, 0, 0.42f, 1.9f, 0.62f, 0.2f, Plank, 0.13f);
  Undercarriage(t);
  for (int i = 0; i < 4; i++) {
    const float x = -0.66f + 0.36f * float(i);
    t.ell({x, 0.04f * float(i % 2) - 0.02f, 0.62f}, {0.27f, 0.27f, 0.1f + 0.03f * float(i % 2)}, Sailcloth);
    t.rod({x - 0.1f, -0.24f, 0.68f}, {x + 0.16f, 0.22f, 0.7f}, 0.022f, Bark);
  }
  t.ell({-0.3f, -0.31f, 0.54f}, {0.17f, 0.04f, 0.13f}, Sailcloth);  // hangs over the side
  t.box({0.72f, -0.05f, 0.66f}, {0.2f, 0.05f, 0.02f}, 0.01f, Board, 0.5f);
}

// For a blink on its way there: the hoops give way to one side, the cloth sags between them.
void CavingWagon(Thing& t) {
  t.courses(0, 0, 0.46f, 1.9f, 0.62f, 0.26f, Plank, 0.13f);
  t.rod({0.95f, -0.1f, 0.5f}, {1.2f, -0.2f, 0.2f}, 0.03f, Stain);
  for (const float s : {-1.f, 1.f}) t.wheel({s * 0.64f, -0.37f, s < 0 ? 0.37f : 0.3f}, s < 0 ? 0.37f : 0.3f, Stain);
  constexpr float high[] = {0.44f, 0.24f, 0.16f, 0.3f};
  for (int i = 0; i < 4; i++) {
    const float x = -0.72f + 0.44f * float(i);
    t.ell({x, 0.02f, 0.76f}, {0.29f, 0.34f, high[i]}, Sailcloth);
    t.rod({x - 0.06f, -0.1f, 0.8f}, {x + 0.22f, 0.08f, 0.92f + high[i]}, 0.024f, Bark);
  }
  t.ell({0.1f, -0.33f, 0.62f}, {0.24f, 0.04f, 0.2f}, Sailcloth);
}

void LowHaystack(Thing& t) {  // trodden flat
  t.cone({0, 0, 0}, {0, 0, 0.26f}, 0.74f, 0.52f, Straw, 0.62f).pat = Pattern::Stalks;
  t.ell({0.1f, 0, 0.27f}, {0.42f, 0.24f, 0.12f}, Straw).pat = Pattern::Stalks;
}

void BurntHaystack(Thing& t) {  // fallen in around its pole
  t.cone({0, 0, 0}, {0, 0, 0.3f}, 0.68f, 0.5f, Stain, 0.62f).pat = Pattern::Stalks;
  t.cone({0.08f, 0, 0.29f}, {0.12f, 0, 0.6f}, 0.44f, 0.14f, Stain, 0.62f).pat = Pattern::Stalks;
  t.rod({0, 0, 0.4f}, {0.03f, 0, 1.16f}, 0.03f, Bark);
}

void Hearth(Thing& t) {  // a ring of stones
  for (int i = 0; i < 10; i++) {
    const float a = float(i) * Pi / 5;
    t.ell({std::cos(a) * 0.34f, std::sin(a) * 0.3f, 0.06f}, {0.1f, 0.09f, 0.08f}, Rock);
  }
}

void Tombstone(Thing& t) {
  t.box({0, 0, 0.34f}, {0.26f, 0.05f, 0.3f}, 0.03f, Rock).pat = Pattern::Grain;
  t.ell({0, 0, 0.62f}, {0.29f, 0.08f, 0.24f}, Rock);
  for (const float z : {0.42f, 0.54f}) t.block(0, -0.09f, z, 0.3f, 0.02f, 0.035f, Coal);
}

void Freight(Kinds& kinds) {
  kinds.add("prop_crate", [](Thing& t) { t.crate(0, 0, 0, 0.8f, Plank); });
  kinds.add("prop_crate_v0", [](Thing& t) { t.crate(0, 0, 0, 0.8f, Plank); });
  kinds.add("prop_crate_v1", [](Thing& t) {
    t.crate(0, 0, 0, 0.8f, Plank);
    for (const float x : {-0.1f, 0.02f}) t.block(x, 0, 0, 0.05f, 0.9f, 0.83f, Straw);
    t.ball({-0.04f, -0.1f, 0.84f}, 0.06f, Straw);
  });
  kinds.add("prop_crate_v2", [](Thing& t) {  // braced both ways
    t.crate(0, 0, 0, 0.8f, Plank);
    t.cap({-0.3f, -0.4f, 0.68f}, {0.3f, -0.4f, 0.12f}, 0.04f, 0.04f, Stain);
  });
  kinds.add("prop_crate_v3", [](Thing& t) { t.crate(0, 0, 0, 0.78f, Plank, -0.16f); });
  kinds.variants("prop_cratestack", 4, [](Thing& t, int v) {
    const float side = v < 2 ? 1.f : -1.f;
    t.crate(side * -0.3f, 0, 0, 0.62f, Plank);
    t.crate(side * 0.34f, 0, 0, 0.58f, Board);
    if (v % 2 == 0) {
      t.crate(side * -0.05f, 0.02f, 0.62f, 0.54f, Plank, side * 0.15f);
    } else {
      t.ell({side * -0.05f, 0, 0.8f}, {0.3f, 0.22f, 0.2f}, Sacking).pat = Pattern::Grain;
      t.ball({side * 0.2f, -0.05f, 0.95f}, 0.07f, Sacking);
    }
  });
  const auto barrel = [](Thing& t) { t.barrel(0, 0, 0, 0.28f, 0.74f, Plank, Iron); };
  kinds.add("prop_barrel", barrel);
  kinds.add("prop_barrel_v0", barrel);
  kinds.add("prop_barrel_v1", [](Thing& t) {
    t.barrel(0, 0, 0, 0.28f, 0.74f, Plank, Iron, Coal);
    t.ring({0, 0, 0.74f}, 0.215f, 0.03f, Plank, 2);
  });
  kinds.variants("prop_barrelrow", 2, [](Thing& t, int v) {
    for (int i = 0; i < 3; i++) t.barrel(-0.42f + 0.42f * float(i), 0, 0, 0.21f, 0.62f, Plank, Iron);
    if (v == 0) return;
    t.cap({-0.24f, 0, 0.8f}, {0.22f, 0, 0.8f}, 0.17f, 0.17f, Plank);
    for (const float x : {-0.14f, 0.12f}) t.cap({x, 0, 0.8f}, {x + 0.03f, 0, 0.8f}, 0.185f, 0.185f, Iron);
  });
  const auto tnt = [](Thing& t) {
    t.barrel(0, 0, 0, 0.27f, 0.62f, Danger, Iron, Coal);
    t.cone({0, 0, 0.25f}, 0.278f, 0.278f, 0.15f, Whitewash);
    for (int i = 0; i < 6; i++) {
      const float a = float(i) * 1.05f, x = std::cos(a) * 0.13f, y = std::sin(a) * 0.11f;
      t.cap({x, y, 0.6f}, {x, y, 0.84f}, 0.055f, 0.055f, Danger);
      t.rod({x, y, 0.86f}, {x + 0.03f, y, 0.96f}, 0.014f, Straw);
    }
  };
  kinds.add("prop_tnt", tnt);
  kinds.add("prop_tnt_v0", tnt);
  kinds.add("prop_powderkeg_v0", [](Thing& t) {
    t.barrel(0, 0, 0, 0.22f, 0.5f, Plank, Danger);
    t.block(0, -0.225f, 0.2f, 0.14f, 0.02f, 0.14f, Coal);
    t.ring({0.12f, 0, 0.58f}, 0.07f, 0.018f, Straw, 1);
  });
  kinds.add("prop_ammocrate_v0", [](Thing& t) {  // open, full of cartridges, its lid behind it
    t.courses(0, 0.3f, 0, 0.88f, 0.05f, 0.72f, Plank, 0.18f);
    for (const float y : {-0.21f, 0.21f}) t.courses(0, y, 0, 0.88f, 0.05f, 0.34f, Plank, 0.17f);
    for (const float s : {-1.f, 1.f}) {
      t.block(s * 0.42f, 0, 0, 0.05f, 0.46f, 0.34f, Plank);
      t.block(s * 0.36f, -0.24f, 0, 0.1f, 0.04f, 0.35f, Danger);
      t.ring({s * 0.46f, -0.05f, 0.2f}, 0.07f, 0.022f, Straw, 1);
    }
    t.block(0, 0, 0.1f, 0.8f, 0.4f, 0.06f, Coal);
    for (int i = 0; i < 4; i++) {
      const float x = -0.28f + 0.1875f * float(i);
      t.cone({x, -0.06f, 0.2f}, 0.063f, 0.063f, 0.26f, Brass);
      t.cone({x, -0.06f, 0.46f}, 0.055f, 0.012f, 0.15f, Steel);
    }
  });
}

void Tables(Kinds& kinds) {
  const auto table = [](Thing& t, bool stained) {
    for (const float x : {-0.34f, 0.34f}) {
      for (const float y : {-0.18f, 0.18f}) t.post(x, y, 0, 0.5f, 0.045f, Stain);
    }
    t.block(0, 0, 0.42f, 0.78f, 0.46f, 0.08f, Stain);
    t.box({0, 0, 0.53f}, {0.43f, 0.32f, 0.01f}, 0.03f, Plank);
    t.cone({-0.2f, 0.1f, 0.55f}, 0.07f, 0.07f, 0.18f, Glass);
    t.cone({-0.2f, 0.1f, 0.73f}, 0.032f, 0.032f, 0.12f, Glass);
    t.cone({0.06f, -0.04f, 0.55f}, 0.06f, 0.06f, 0.12f, Steel);
    if (stained) t.ring({-0.1f, -0.14f, 0.565f}, 0.08f, 0.012f, Stain, 2);
  };
  kinds.add("prop_table", [=](Thing& t) { table(t, false); });
  kinds.add("prop_table_v0", [=](Thing& t) { table(t, false); });
  kinds.add("prop_table_v1", [=](Thing& t) { table(t, true); });
  kinds.add("prop_table_flipped", [](Thing& t) {
    constexpr float yaw = -0.38f;
    const auto at = [](float x, float y, float z) { return TurnZ({x, y, 0}, yaw) + V3{0, 0, z}; };
    Solid& top = t.box(at(0, -0.06f, 0.31f), {0.42f, 0.02f, 0.27f}, 0.035f, Plank, yaw);
    top.pat = Pattern::Courses;
    top.per = 0.15f;
    for (const float x : {-0.36f, 0.36f}) {
      for (const float z : {0.08f, 0.54f}) t.rod(at(x, 0, z), at(x, 0.52f, z), 0.045f, Stain);
    }
  });
}

void Rocks(Kinds& kinds) {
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
    kinds.variants("prop_rock" + place, 6, [rock = stone](Thing& t, int v) { Boulder(t, rock, v, 0.78f); });
    kinds.variants("prop_boulder" + place, 6, [rock = stone](Thing& t, int v) { Boulder(t, rock, v, 1.2f); });
  }
  kinds.variants("prop_rockpile_desert", 2, [](Thing& t, int v) { Cairn(t, Ramp("desert.stone"), v); });
  kinds.add("prop_rock", [](Thing& t) { Boulder(t, Rock, 0, 0.78f); });
  kinds.variants("prop_rockpile", 2, [](Thing& t, int v) {
    for (int i = 0; i < 7; i++) {
      const float a = float(i) * 2.4f, r = i < 5 ? 0.5f : 0.2f, z = i < 5 ? 0.16f : 0.46f;
      t.box({std::cos(a) * r * 1.2f, std::sin(a) * r * 0.5f, z}, {0.14f, 0.12f, 0.1f}, 0.11f, Rock, a).pat =
          Pattern::Grain;
    }
    for (int i = 0; i < 4; i++)
      t.ball({(v ? 0.12f : -0.3f) + 0.07f * float(i), -0.2f + 0.04f * float(i % 2), 0.56f - 0.05f * float(i)}, 0.04f,
             Brass);
  });
}

// What lies about where people work, travel and are buried.
void Yards(Kinds& kinds) {
  kinds.variants("prop_hay", 2, [](Thing& t, int v) {
    t.box({0, 0, 0.27f}, {0.36f, 0.2f, 0.18f}, 0.08f, Straw).pat = Pattern::Stalks;
    for (const float x : {-0.18f, 0.18f}) t.block(x, 0, 0.0f, 0.035f, 0.58f, 0.55f, Bark);
    for (int i = 0; i < 6; i++)
      t.rod({-0.3f + 0.13f * float(i), -0.25f, 0.3f}, {-0.36f + 0.14f * float(i), -0.34f, 0.1f + 0.06f * float(i % 3)},
            0.014f, Straw);
    if (v) t.ell({0.42f, -0.1f, 0.06f}, {0.2f, 0.15f, 0.07f}, Straw).pat = Pattern::Stalks;
  });
  kinds.variants("prop_haystack", 2, [](Thing& t, int v) {
    t.cone({0, 0, 0}, {0, 0, 0.34f}, 0.7f, 0.62f, Straw, 0.62f).pat = Pattern::Stalks;
    t.cone({0, 0, 0.33f}, {0, 0, 1.02f}, 0.62f, 0.14f, Straw, 0.62f).pat = Pattern::Stalks;
    t.rod({0, 0, 1.0f}, {0, 0, 1.2f}, 0.03f, Bark);
    for (const float x : {-0.3f, 0.3f}) t.rod({0, -0.1f, 1.06f}, {x * 1.7f, -0.36f, 0.36f}, 0.014f, Leather);
    if (!v) return;
    t.rod({-0.3f, -0.25f, 0.7f}, {-0.62f, -0.3f, 1.36f}, 0.025f, Bark);
    for (int i = -1; i < 2; i++) t.rod({-0.3f, -0.25f, 0.7f}, {-0.22f + 0.05f * float(i), -0.3f, 0.5f}, 0.014f, Steel);
  });
  kinds.variants("prop_wagon", 2, [](Thing& t, int v) { Wagon(t, v == 0); });
  kinds.variants("prop_stump", 2, [](Thing& t, int v) {
    t.cone({0, 0, 0}, 0.32f, 0.25f, 0.34f, Bark).pat = Pattern::Grain;
    for (int i = 0; i < 5; i++) {
      const float a = float(i) * 1.26f + 0.3f;
      t.cap({std::cos(a) * 0.2f, std::sin(a) * 0.2f, 0.1f}, {std::cos(a) * 0.42f, std::sin(a) * 0.38f, 0.03f}, 0.08f,
            0.04f, Bark);
    }
    t.disc({0, 0, 0.345f}, 0.21f, 0.006f, Plank);
    for (const float r : {0.06f, 0.13f}) t.ring({0, 0, 0.352f}, r, 0.01f, Stain, 2);
    if (v) t.block(0.05f, -0.02f, 0.35f, 0.2f, 0.03f, 0.012f, Coal, 0.6f);
  });
  kinds.variants("prop_luggage", 2, [](Thing& t, int v) {
    if (v == 0)
      t.courses(-0.06f, 0, 0, 0.74f, 0.36f, 0.32f, Leather, 0.3f);
    else
      t.courses(-0.2f, 0, 0, 0.36f, 0.36f, 0.62f, Leather, 0.3f);
    const float x = v ? -0.2f : -0.06f, w = v ? 0.38f : 0.76f;
    for (const float s : {-0.24f, 0.24f}) t.block(x + s * w * 1.1f, 0, 0, 0.05f, 0.38f, v ? 0.64f : 0.34f, Stain);
    t.ball({x, -0.19f, v ? 0.4f : 0.22f}, 0.04f, Brass);
    t.cone({v ? 0.22f : 0.12f, 0.02f, v ? 0.f : 0.33f}, 0.18f, 0.18f, 0.18f, Plum);
    t.disc({v ? 0.22f : 0.12f, 0.02f, v ? 0.2f : 0.53f}, 0.19f, 0.015f, Plum);
    t.ell({v ? 0.18f : -0.26f, -0.02f, v ? 0.32f : 0.44f}, {0.16f, 0.1f, 0.11f}, Leather);
    t.ring({v ? 0.18f : -0.26f, -0.02f, v ? 0.42f : 0.54f}, 0.07f, 0.016f, Stain, 1);
  });
  kinds.variants("prop_tombstone", 2, [](Thing& t, int) { Tombstone(t); });
  kinds.variants("prop_gravecross", 2, [](Thing& t, int v) {
    const float lean = v ? 0.16f : 0;
    t.rod({0, 0, 0}, {lean, 0, 0.86f}, 0.05f, Board);
    t.rod({-0.2f + lean * 0.66f, 0, 0.58f - lean}, {0.2f + lean * 0.66f, 0, 0.58f + lean}, 0.045f, Board);
    t.ball({lean * 0.66f, -0.03f, 0.58f}, 0.065f, Straw);
  });
  kinds.add("prop_hay", [](Thing& t) {
    t.box({0, 0, 0.27f}, {0.36f, 0.2f, 0.18f}, 0.08f, Straw).pat = Pattern::Stalks;
  });
  for (const std::string wagon : {"prop_wagon", "prop_wagon_v0", "prop_wagon_v1"}) {
    kinds.add(wagon + "_low", LowWagon);
    kinds.add(wagon + "_caves", CavingWagon);
  }
  for (const std::string stack : {"prop_haystack_v0", "prop_haystack_v1"}) {
    kinds.add(stack + "_low", LowHaystack);
    kinds.add(stack + "_burnt", BurntHaystack);
  }
  for (const std::string hooded : {"prop_wagon", "prop_wagon_v0"}) {
    kinds.add(hooded + "_half", HalfBurntWagon);
    kinds.add(hooded + "_burnt", BurntWagon);
  }
  kinds.add("prop_wagon", [](Thing& t) { Wagon(t, true); });
  kinds.add("prop_stump", [](Thing& t) {
    t.cone({0, 0, 0}, 0.32f, 0.25f, 0.34f, Bark).pat = Pattern::Grain;
    t.disc({0, 0, 0.345f}, 0.21f, 0.006f, Plank);
  });
  kinds.add("prop_tombstone", Tombstone);
  kinds.add("prop_cart_v0", [](Thing& t) {
    t.courses(-0.1f, 0, 0.42f, 1.1f, 0.5f, 0.2f, Board, 0.1f);
    t.ell({-0.1f, 0, 0.66f}, {0.48f, 0.22f, 0.16f}, Straw).pat = Pattern::Stalks;
    t.wheel({-0.1f, -0.3f, 0.36f}, 0.36f, Stain);
    for (const float y : {-0.16f, 0.16f}) t.rod({0.44f, y, 0.46f}, {0.84f, y, 0.05f}, 0.03f, Board);
  });
  kinds.add("prop_wheel_v0", [](Thing& t) {
    t.wheel({0, 0, 0.36f}, 0.36f, Stain, 6, 0.5f);
    t.ring({0, 0, 0.36f}, 0.345f, 0.02f, Iron, 1);
    t.rod({0.3f, 0.05f, 0}, {0.18f, 0.12f, 0.5f}, 0.04f, Board);
  });
  kinds.add("prop_trough_v0", [](Thing& t) {
    t.courses(0, 0, 0.04f, 1.1f, 0.36f, 0.3f, Board, 0.1f);
    t.block(0, 0, 0.335f, 1.0f, 0.26f, 0.015f, Water);
    for (const float x : {-0.4f, 0.4f}) t.block(x, 0, 0.02f, 0.06f, 0.38f, 0.33f, Iron);
  });
  kinds.add("prop_hitch_v0", [](Thing& t) {
    // In the middle: a horse stands behind it, and two posts would cover its legs.
    t.post(0, 0, 0, 0.56f, 0.055f, Board);
    t.ring({0, -0.08f, 0.4f}, 0.085f, 0.016f, Iron, 1);
  });
  // The same with a horse on its left: the rail runs away from it, and the reins hang from its mouth.
  kinds.add("prop_hitchrail", [](Thing& t) {
    for (const float x : {0.f, 0.62f}) t.post(x, 0, 0, 0.74f, 0.055f, Board);
    t.rod({-0.1f, -0.04f, 0.62f}, {0.74f, -0.04f, 0.62f}, 0.05f, Plank);
    t.ring({0.16f, -0.06f, 0.62f}, 0.075f, 0.022f, Stain, 0);
    t.rod({0.16f, -0.1f, 0.56f}, {0.18f, -0.1f, 0.36f}, 0.018f, Stain);
    t.rod({0.16f, -0.1f, 0.68f}, {0.2f, -0.1f, 0.84f}, 0.018f, Stain);
    t.rod({0.2f, -0.1f, 0.84f}, {0.12f, -0.1f, 1.16f}, 0.018f, Stain);
  });
  kinds.add("prop_woodpile_v0", [](Thing& t) {
    for (int row = 0; row < 4; row++) {
      for (int i = 0; i < 7 - row % 2; i++) {
        const float x = -0.48f + 0.16f * float(i) + 0.08f * float(row % 2), z = 0.08f + 0.14f * float(row);
        t.rod({x, -0.14f, z}, {x, 0.16f, z}, 0.075f, Bark);
        t.ell({x, -0.21f, z}, {0.052f, 0.02f, 0.052f}, Plank);
      }
    }
  });
  kinds.add("prop_log_v0", [](Thing& t) {
    t.cap({-0.46f, 0, 0.16f}, {0.42f, 0, 0.16f}, 0.16f, 0.15f, Bark).pat = Pattern::Grain;
    t.ell({0.56f, -0.01f, 0.16f}, {0.03f, 0.12f, 0.12f}, Plank);
    t.rod({-0.1f, -0.05f, 0.28f}, {-0.16f, -0.08f, 0.42f}, 0.035f, Bark);
  });
  kinds.add("prop_bench_v0", [](Thing& t) {
    t.courses(0, -0.05f, 0.4f, 1.1f, 0.26f, 0.05f, Board, 0.1f);
    t.courses(0, 0.12f, 0.55f, 1.1f, 0.04f, 0.24f, Board, 0.13f);
    for (const float x : {-0.5f, 0.5f}) {
      t.rod({x, -0.14f, 0}, {x, -0.14f, 0.58f}, 0.028f, Iron);
      t.rod({x, -0.14f, 0.6f}, {x, 0.12f, 0.6f}, 0.028f, Iron);
      t.rod({x, 0.12f, 0}, {x, 0.12f, 0.76f}, 0.028f, Iron);
    }
  });
  kinds.add("prop_sandbags_v0", [](Thing& t) {
    for (int row = 0; row < 3; row++) {
      for (int i = 0; i < 3 - (row == 2); i++) {
        const float x = -0.38f + 0.38f * float(i) + (row & 1 ? 0.1f : 0) + (row == 2 ? 0.2f : 0);
        t.ell({x, 0.02f * float(row), 0.1f + 0.15f * float(row)}, {0.24f, 0.18f, 0.105f}, Sacking).pat = Pattern::Grain;
      }
    }
  });
}

void LampsAndSigns(Kinds& kinds) {
  kinds.add("prop_lanternpost_v0", [](Thing& t) {
    t.post(0, 0, 0, 1.75f, 0.055f, Plank);
    t.block(0, 0, 0, 0.2f, 0.2f, 0.12f, Plank);
    t.rod({0, 0, 1.68f}, {0.28f, 0, 1.68f}, 0.03f, Plank);
    t.rod({0.02f, 0, 1.46f}, {0.18f, 0, 1.66f}, 0.022f, Plank);
    t.lantern({0.26f, 0, 1.66f});
  });
  for (const char* name : {"prop_lamp", "prop_lamp_v0"}) {
    kinds.add(name, [](Thing& t) {
      t.cone({0, 0, 0}, 0.12f, 0.04f, 0.1f, Iron);
      t.rod({0, 0, 0.05f}, {0, 0, 1.72f}, 0.026f, Iron);
      t.disc({0, 0, 1.76f}, 0.08f, 0.02f, Iron);
      t.cap({0, 0, 1.86f}, {0, 0, 1.98f}, 0.075f, 0.05f, Lamp);
      t.cone({0, 0, 2.04f}, 0.08f, 0.02f, 0.08f, Iron);
    });
  }
  kinds.add("prop_standinglamp", [](Thing& t) {  // for rooms: a turned foot and a shade of cloth
    t.cone({0, 0, 0}, 0.17f, 0.05f, 0.1f, Stain);
    t.rod({0, 0, 0.05f}, {0, 0, 1.1f}, 0.032f, Brass);
    t.ball({0, 0, 0.55f}, 0.055f, Brass);
    t.cone({0, 0, 1.08f}, 0.24f, 0.13f, 0.3f, Lamp);
    t.disc({0, 0, 1.07f}, 0.25f, 0.02f, Brass);
  });
  kinds.add("prop_streetlamp_v0", [](Thing& t) {
    t.cone({0, 0, 0}, 0.12f, 0.06f, 0.2f, Iron);
    t.rod({0, 0, 0.1f}, {0, 0, 1.5f}, 0.038f, Iron);
    t.rod({-0.14f, 0, 1.36f}, {0.14f, 0, 1.36f}, 0.02f, Iron);
    t.cone({0, 0, 1.54f}, 0.08f, 0.14f, 0.28f, Lamp);
    t.cone({0, 0, 1.82f}, 0.17f, 0.03f, 0.14f, Ramp("city.accent"));
    t.ball({0, 0, 1.98f}, 0.03f, Iron);
  });
  kinds.add("prop_signpost_v0", [](Thing& t) {
    t.post(0, 0, 0, 1.4f, 0.055f, Board);
    t.block(0.16f, -0.07f, 1.1f, 0.74f, 0.04f, 0.2f, Board);
    t.block(-0.14f, -0.07f, 0.8f, 0.66f, 0.04f, 0.18f, Board);
    t.block(0.16f, -0.095f, 1.18f, 0.5f, 0.01f, 0.035f, Coal);
    t.block(-0.14f, -0.095f, 0.87f, 0.42f, 0.01f, 0.035f, Coal);
  });
}

void Camps(Kinds& kinds) {
  kinds.moving("prop_campfire_v0", 6, [](Thing& t, int frame) {
    Hearth(t);
    for (int i = 0; i < 3; i++) {  // logs
      const float a = float(i) * 2.1f;
      t.cap({std::cos(a) * 0.22f, std::sin(a) * 0.18f, 0.05f}, {-std::cos(a) * 0.12f, -std::sin(a) * 0.1f, 0.12f},
            0.055f, 0.05f, Bark);
    }
    t.flames({0, 0, 0.06f}, 1.25f, frame);
  });
  kinds.moving("prop_campfire_v1", 6, [](Thing& t, int frame) {  // with the coffee over it
    Hearth(t);
    t.flames({0, 0, 0.06f}, 0.8f, frame);
    for (const float x : {-0.42f, 0.42f}) t.rod({x, 0, 0}, {x, 0, 0.84f}, 0.03f, Bark);
    t.rod({-0.5f, 0, 0.82f}, {0.5f, 0, 0.82f}, 0.03f, Bark);
    t.rod({0, 0, 0.62f}, {0, 0, 0.8f}, 0.015f, Iron);
    t.ell({0, -0.02f, 0.54f}, {0.13f, 0.12f, 0.11f}, Coal);
  });
  for (int v = 0; v < 3; v++) {  // two irons, one on the other side, none
    kinds.moving("prop_brandfire_v" + std::to_string(v), 6, [v](Thing& t, int frame) {
      for (int i = 0; i < 3; i++) {
        const float a = float(i) * 2.1f + 0.5f + 0.7f * float(v);
        t.rod({std::cos(a) * 0.24f, std::sin(a) * 0.2f, 0}, {std::cos(a) * 0.16f, std::sin(a) * 0.14f, 0.46f}, 0.025f,
              Iron);
      }
      t.cone({0, 0, 0.4f}, 0.2f, 0.28f, 0.2f, Iron);
      for (int i = 0; i < 9; i++) {
        const float a = float(i) * 0.7f + float(v), r = i % 3 ? 0.16f : 0.04f;
        t.ball({std::cos(a) * r, std::sin(a) * r, 0.62f}, 0.07f, (i + frame + v) % 3 ? Fire : Lamp);
      }
      t.flames({0, 0, 0.62f}, 0.45f, frame);
      const float side = v ? -1.f : 1.f;
      for (int i = v; i < 2; i++) {
        const float y = -0.04f + 0.12f * float(i);
        t.rod({side * 0.05f, y, 0.64f}, {side * 0.3f, y, 1.02f}, 0.02f, Iron);
        t.ring({side * 0.06f, y - 0.04f, 0.64f}, 0.035f, 0.015f, Lamp, 1);
      }
    });
  }
  kinds.add("prop_tent_v0", [](Thing& t) {
    t.tent(0.86f, 0.7f, 1.1f, Sailcloth);
    t.rod({0, -0.4f, 0}, {0, -0.4f, 1.25f}, 0.035f, Plank);
    for (int i = 0; i < 9; i++) {
      const float u = float(i) / 9;
      t.rod({-0.17f * (1 - u), -0.38f, 0.04f + 0.74f * u}, {0.12f * (1 - u), -0.38f, 0.04f + 0.74f * u}, 0.03f, Felt);
    }
  });
  kinds.add("prop_tent_v1", [](Thing& t) {  // the flaps thrown back, a patch on the sheet
    const int cloth = Ramp("moss");
    t.tent(0.88f, 0.7f, 1.05f, cloth);
    for (int i = 0; i < 14; i++) {
      const float u = float(i) / 14;
      t.rod({-0.36f * (1 - u), -0.38f, 0.04f + 0.78f * u}, {0.36f * (1 - u), -0.38f, 0.04f + 0.78f * u}, 0.03f, Felt);
    }
    for (const float s : {-1.f, 1.f}) t.cap({s * 0.42f, -0.42f, 0.05f}, {s * 0.03f, -0.4f, 0.88f}, 0.07f, 0.04f, cloth);
    t.block(-0.1f, -0.45f, 0.03f, 0.3f, 0.02f, 0.1f, Ramp("brick"));
    t.block(0.56f, -0.4f, 0.12f, 0.13f, 0.03f, 0.13f, Sailcloth);
  });
  kinds.add("prop_tent_v2", [](Thing& t) {  // of blankets, laced up
    const int cloth = Ramp("hide");
    t.tent(0.82f, 0.7f, 1.0f, cloth);
    t.rod({-0.12f, -0.4f, 1.16f}, {0, -0.4f, 0.96f}, 0.03f, Plank);
    t.rod({0.12f, -0.4f, 1.16f}, {0, -0.4f, 0.96f}, 0.03f, Plank);
    t.rod({0, -0.42f, 0}, {0, -0.42f, 0.9f}, 0.02f, Felt);
    for (int i = 0; i < 4; i++) {
      const float z = 0.16f + 0.18f * float(i);
      t.rod({-0.06f, -0.43f, z}, {0.06f, -0.43f, z + 0.06f}, 0.018f, Sailcloth);
    }
  });
  kinds.add("prop_tentkit", [](Thing& t) {
    // The sheet rolled up on its poles; in front the pegs and their mallet.
    for (const float y : {0.1f, 0.26f}) {
      t.rod({-0.88f, y, 0.05f}, {0.84f, y, 0.05f}, 0.035f, Plank);
      t.rod({0.8f, y, 0.05f}, {0.9f, y, 0.05f}, 0.02f, Iron);
    }
    t.cap({-0.46f, 0.16f, 0.2f}, {0.46f, 0.16f, 0.2f}, 0.15f, 0.15f, Sailcloth);
    for (const float x : {-0.28f, 0.28f}) t.ring({x, 0.16f, 0.2f}, 0.15f, 0.024f, Leather, 0);
    for (int i = 0; i < 3; i++) {
      const float x = -0.56f + 0.22f * float(i);
      t.rod({x - 0.05f, -0.3f, 0.05f}, {x + 0.05f, -0.3f, 0.05f}, 0.03f, Straw);
      t.cap({x, -0.3f, 0.04f}, {x + 0.03f, -0.86f, 0.03f}, 0.035f, 0.014f, Straw);
    }
    t.rod({0.12f, -0.7f, 0.05f}, {0.56f, -0.42f, 0.08f}, 0.03f, Plank);
    t.cap({0.5f, -0.22f, 0.1f}, {0.66f, -0.62f, 0.1f}, 0.09f, 0.09f, Stain);
  });
  kinds.add("prop_tentarmy_v0", [](Thing& t) {
    t.tent(0.92f, 0.7f, 0.95f, Sailcloth, 0.5f);
    t.block(0, -0.37f, 0.5f, 1.86f, 0.02f, 0.07f, Ramp("fort.accent"));
    t.block(0, -0.375f, 0, 0.36f, 0.02f, 0.72f, Felt);
    t.rod({0, -0.4f, 0}, {0, -0.4f, 1.55f}, 0.03f, Plank);
  });
  const auto bedroll = [](int blanket, float head) {
    return [=](Thing& t) {
      t.box({0, 0, 0.03f}, {0.46f, 0.25f, 0.02f}, 0.03f, Sailcloth);
      t.box({head * -0.12f, -0.02f, 0.07f}, {0.32f, 0.25f, 0.025f}, 0.035f, blanket);
      for (const float x : {0.16f, 0.32f}) t.block(head * -x, -0.02f, 0.1f, 0.06f, 0.57f, 0.035f, Linen);
      t.block(head * 0.2f, -0.02f, 0.09f, 0.1f, 0.57f, 0.05f, Straw);
      t.ell({head * 0.36f, 0, 0.12f}, {0.11f, 0.2f, 0.08f}, Whitewash);
    };
  };
  kinds.add("prop_bedroll", bedroll(Ramp("brick"), -1));
  kinds.add("prop_bedroll_v0", bedroll(Ramp("brick"), -1));
  kinds.add("prop_bedroll_v1", bedroll(Ramp("denim"), 1));
  kinds.add("prop_bedroll_v2", [](Thing& t) {  // rolled up and strapped
    t.cap({-0.3f, 0, 0.15f}, {0.3f, 0, 0.15f}, 0.15f, 0.15f, Ramp("moss"));
    for (const float x : {-0.18f, 0.18f}) t.ring({x, 0, 0.15f}, 0.155f, 0.024f, Leather, 0);
  });
}

void Fences(Kinds& kinds) {
  kinds.joining("prop_fence_v0", [](Thing& t) {
    for (const float x : {-0.25f, 0.25f}) t.block(x, 0, 0, 0.1f, 0.09f, 0.78f, Whitewash);
    for (const float z : {0.24f, 0.54f}) t.block(0, -0.06f, z, 1.1f, 0.05f, 0.1f, Whitewash);
    t.block(0.08f, -0.09f, 0.27f, 0.12f, 0.01f, 0.05f, Board);
    t.block(-0.4f, -0.09f, 0.58f, 0.1f, 0.01f, 0.04f, Board);
  });
  // Along the last road the pieces stand two units apart, and whoever wants to passes between them: the fence is
  // falling down. Side by side one rail still reaches for the next piece; one behind the other only posts are left.
  kinds.add("prop_roadfence_0", [](Thing& t) {
    for (const float x : {-0.46f, 0.46f}) t.block(x, 0, 0, 0.15f, 0.12f, 0.82f, Board);
    for (const float z : {0.24f, 0.54f}) t.block(0, -0.08f, z, 1.16f, 0.05f, 0.14f, Board);
    t.rod({0.5f, -0.1f, 0.28f}, {1.3f, -0.16f, 0.04f}, 0.055f, Board);
  });
  kinds.add("prop_roadfence_1", [](Thing& t) {  // the upper rail has come down on one side
    t.block(-0.46f, 0, 0, 0.15f, 0.12f, 0.86f, Board);
    t.block(0.46f, 0, 0, 0.15f, 0.12f, 0.6f, Board);
    t.block(0, -0.08f, 0.24f, 1.16f, 0.05f, 0.14f, Board);
    t.rod({-0.5f, -0.1f, 0.62f}, {0.66f, -0.2f, 0.1f}, 0.06f, Board);
  });
  kinds.add("prop_roadfence_2", [](Thing& t) {  // whole, and longer than the others
    for (const float x : {-0.46f, 0.46f}) t.block(x, 0, 0, 0.15f, 0.12f, 0.82f, Board);
    for (const float z : {0.26f, 0.56f}) t.block(0, -0.08f, z, 1.7f, 0.05f, 0.13f, Board);
  });
  kinds.add("prop_roadpost", [](Thing& t) {
    t.block(-0.3f, 0, 0, 0.15f, 0.13f, 0.82f, Board);
    t.block(0.32f, 0.02f, 0, 0.15f, 0.13f, 0.5f, Board);
    t.rod({-0.34f, -0.1f, 0.58f}, {0.5f, -0.16f, 0.05f}, 0.055f, Board);
    t.rod({-0.56f, -0.24f, 0.04f}, {0.16f, -0.3f, 0.04f}, 0.05f, Board);
  });
}

void Landmarks(Kinds& kinds) {
  kinds.add("prop_well_v0", [](Thing& t) {
    for (int i = 0; i < 14; i++) {
      for (int row = 0; row < 3; row++) {
        const float a = float(i) * 0.449f + 0.22f * float(row & 1);
        t.box({std::cos(a) * 0.4f, std::sin(a) * 0.36f, 0.1f + 0.17f * float(row)}, {0.07f, 0.08f, 0.065f}, 0.02f, Rock,
              a);
      }
    }
    t.disc({0, 0, 0.3f}, 0.36f, 0.01f, Coal);
    for (const float s : {-1.f, 1.f}) t.post(s * 0.44f, 0, 0.3f, 1.1f, 0.045f, Plank);
    t.rod({-0.44f, 0, 0.95f}, {0.52f, 0, 0.95f}, 0.05f, Plank);
    t.rod({0.54f, 0, 0.95f}, {0.54f, -0.1f, 0.8f}, 0.02f, Iron);
    t.roof({0, 0, 1.32f}, 0.6f, 0.42f, 0.36f, Stain);
    t.rod({0, -0.02f, 0.92f}, {0, -0.02f, 0.66f}, 0.014f, Straw);
    t.cone({0, -0.02f, 0.5f}, 0.07f, 0.09f, 0.14f, Plank);
    t.rod({-0.44f, -0.1f, 1.16f}, {-0.66f, -0.1f, 1.16f}, 0.02f, Iron);
    t.lantern({-0.66f, -0.1f, 1.14f});
  });
  kinds.add("prop_watertower_v0", [](Thing& t) {
    for (const float x : {-0.46f, 0.46f}) {
      for (const float y : {-0.28f, 0.28f}) t.rod({x * 1.1f, y, 0}, {x * 0.86f, y, 1.7f}, 0.05f, Bark);
    }
    for (const float s : {-1.f, 1.f}) t.rod({s * 0.5f, -0.3f, 0.2f}, {-s * 0.42f, -0.3f, 1.5f}, 0.026f, Bark);
    t.disc({0, 0, 1.74f}, 0.62f, 0.04f, Board);
    t.barrel(0, 0, 1.8f, 0.56f, 0.95f, Plank, Iron);
    t.cone({0, 0, 2.74f}, 0.62f, 0.04f, 0.36f, Stain).pat = Pattern::Planks;
    for (int i = 0; i < 8; i++)
      t.rod({0.28f, -0.5f, 0.14f + 0.22f * float(i)}, {0.46f, -0.5f, 0.14f + 0.22f * float(i)}, 0.018f, Board);
    for (const float x : {0.28f, 0.46f}) t.rod({x, -0.5f, 0}, {x, -0.5f, 1.84f}, 0.018f, Board);
  });
  for (const char* name : {"prop_wantedboard", "prop_wantedboard_v0"}) {
    kinds.add(name, [](Thing& t) {
      const int ink = Ramp("boot");
      for (const float x : {-0.56f, 0.56f}) t.post(x, 0, 0, 1.2f, 0.05f, Board);
      t.courses(0, -0.02f, 0.42f, 1.14f, 0.06f, 0.74f, Stain, 0.18f);
      t.block(0, -0.06f, 1.18f, 1.36f, 0.22f, 0.06f, Stain);
      // Two that can be read from afar: a red line, a hat over a face, the price.
      for (const float x : {-0.27f, 0.27f}) {
        const float up = x < 0 ? 0.48f : 0.52f;
        const auto print = [&](float z, float w, float h, int mat) { t.block(x, -0.085f, up + z, w, 0.02f, h, mat); };
        t.block(x, -0.065f, up, 0.44f, 0.02f, 0.6f, Sailcloth);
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

void Goods(Kinds& kinds) {
  for (const auto fill : {Freight, Tables, Rocks, Yards, LampsAndSigns, Camps, Fences, Landmarks}) fill(kinds);
}

}  // namespace Forge
