// Props of encounters on the trail, gaming tables and shops.
#include <cmath>

#include "forge/places/PropModel.h"

namespace Forge {

using namespace Mat;

namespace {

void Legs(PropModel& t, float halfX, float halfY, float height, int mat = Stain) {
  for (const float x : {-halfX, halfX}) {
    for (const float y : {-halfY, halfY}) t.Post(x, y, 0, height, 0.045f, mat);
  }
}
void Cards(PropModel& t, float x, float y, float z, int n) {
  for (int i = 0; i < n; i++)
    t.Box({x + 0.11f * float(i), y, z}, {0.035f, 0.05f, 0.003f}, 0.004f, Whitewash, 0.15f * float(i % 3 - 1));
}
void Chips(PropModel& t, float x, float y, float z) {
  t.Disc({x, y, z + 0.03f}, 0.045f, 0.03f, Brass);
  t.Disc({x + 0.1f, y + 0.03f, z + 0.02f}, 0.045f, 0.02f, Ramp("town.accent"));
}
void Awning(PropModel& t, float half, float y, float z, int light, int dark) {
  const int strips = int(half * 10);
  for (int i = 0; i <= strips; i++) {
    const float x = -half + 2 * half * float(i) / float(strips);
    t.Capsule({x, y + 0.3f, z + 0.22f}, {x, y - 0.1f, z}, half / float(strips) + 0.01f, half / float(strips) + 0.01f,
              i / 2 % 2 ? light : dark);
  }
}

void Meetings(PropList& props) {
  props.Add("prop_leanto_v0", [](PropModel& t) {
    constexpr float eave = 1.3f, ridge = 1.76f;
    t.Planks(0, 0.7f, 0, 3.3f, 0.05f, 1.5f, Bark, 0.18f);
    for (const float x : {-1.7f, 0.f, 1.7f}) {
      t.Post(x, -0.3f, 0, eave, 0.07f, Plank);
      for (const float s : {-1.f, 1.f}) {
        if (std::abs(x + s) < 2) t.Rod({x, -0.3f, eave - 0.36f}, {x + s * 0.3f, -0.3f, eave}, 0.04f, Plank);
      }
    }
    for (const auto& [x, r] : {std::pair{0.7f, 0.3f}, {1.1f, 0.36f}, {1.4f, 0.22f}})
      t.Ellipsoid({x, 0.4f, r * 0.5f}, {r, r * 0.7f, r}, Straw).pattern = Pattern::Stalks;
    t.Rod({-1.86f, -0.38f, eave}, {1.86f, -0.38f, eave}, 0.06f, Plank);
    for (int i = 0; i < 24; i++) {
      const float x = -1.86f + 0.162f * float(i), over = 0.04f * float(i * 3 % 4);
      t.Capsule({x, -0.44f - over, eave + 0.04f}, {x * 0.9f, 0.75f, ridge}, 0.084f, 0.074f, Board).pattern =
          Pattern::Grain;
    }
  });
  props.AddFlat("prop_platerack_v0", 38, 31, [](Canvas& c) {  // two breastplates
    for (const int x : {0, 35}) {
      c.Rect(x, 0, 3, 31, {Stain, 2});
      c.Rect(x, 0, 1, 31, {Stain, 3});
      c.Rect(x, 0, 3, 1, {Stain, 4});
    }
    for (const int y : {1, 26}) {
      c.Rect(3, y, 32, 2, {Stain, 2});
      c.Rect(3, y, 32, 1, {Stain, 4});
    }
    for (const int x : {4, 19}) {
      c.Sprite(x, 1,
               {"..ll.......ll..",  //
                "..ll.......ll..",  //
                "..ll.......ll..",  //
                ".444.......322.",  //
                ".4444.....3322.",  //
                ".44444...33322.",  //
                "..44444333322..",  //
                "..44443333322..",  //
                ".4443331333222.",  //
                ".4433331333322.",  //
                ".4333331333322.",  //
                ".1333311133321.",  //
                "..11113331111..",  //
                "..43333133322..",  //
                "..43333133322..",  //
                "..31111111112..",  //
                "..43333133322..",  //
                "..33333133322..",  //
                "..bbbbbbbbbbb..",  //
                "..33313331322..",  //
                "..33313331322.."},
               [](char at) {
                 if (at == '.') return Ink{};
                 return at == 'l' ? Ink{Leather, 3} : at == 'b' ? Ink{Leather, 1} : Ink{Steel, at - '0'};
               });
    }
  });
  props.Add("prop_coffin_v0", [](PropModel& t) {
    for (const float y : {-0.2f, 0.2f}) {
      for (const float s : {-1.f, 1.f}) t.Rod({s * 0.26f, y, 0}, {s * 0.12f, y, 0.36f}, 0.03f, Board);
      t.Rod({-0.28f, y, 0.36f}, {0.28f, y, 0.36f}, 0.035f, Board);
    }
    for (int i = 0; i < 9; i++) {
      const float v = float(i) / 8, wide = v < 0.65f ? 0.2f + 0.12f * v / 0.65f : 0.32f - 0.3f * (v - 0.65f);
      t.Block(0, -0.3f + 0.66f * v, 0.4f, wide * 2, 0.1f, 0.27f, Plank);
    }
    t.Block(0, 0.06f, 0.67f, 0.06f, 0.4f, 0.02f, Stain);
    t.Block(0, 0.14f, 0.67f, 0.24f, 0.06f, 0.02f, Stain);
  });
  props.Add("prop_easel_v0", [](PropModel& t) {
    for (const float s : {-1.f, 1.f}) t.Rod({s * 0.26f, -0.04f, 0}, {s * 0.04f, 0, 1.1f}, 0.025f, Bark);
    t.Rod({0, 0.2f, 0}, {0, 0, 1.05f}, 0.025f, Bark);
    t.Block(0, -0.08f, 0.4f, 0.5f, 0.03f, 0.54f, Linen);
    for (int i = 0; i < 4; i++)
      t.Block(-0.03f * float(i % 2), -0.1f, 0.48f + 0.11f * float(i), 0.34f - 0.05f * float(i % 3), 0.01f, 0.035f,
              Ramp("desert.accent"));
    t.Block(0, -0.1f, 0.37f, 0.56f, 0.07f, 0.04f, Bark);
  });
  props.Add("prop_gallerystand_v0", [](PropModel& t) {
    const int red = Ramp("town.accent"), hills = Ramp("hub.wall");
    t.Block(0, 0.3f, 0, 4.7f, 0.05f, 1.6f, hills);
    for (int i = 0; i < 6; i++)
      t.Ellipsoid({-2.0f + 0.8f * float(i), 0.26f, 0.5f}, {0.6f, 0.02f, 0.34f + 0.12f * float(i % 2)},
                  i % 2 ? Ramp("moss") : Ramp("desert.stone"));
    t.Ellipsoid({1.5f, 0.26f, 1.3f}, {0.14f, 0.02f, 0.14f}, Lamp);
    for (const float x : {-2.35f, 2.35f}) t.Post(x, -0.2f, 0, 1.7f, 0.06f, Plank);
    t.Planks(0, -0.2f, 0, 4.7f, 0.08f, 0.5f, Plank, 0.2f);
    t.Block(0, -0.22f, 0.5f, 4.8f, 0.2f, 0.06f, Plank);
    Awning(t, 2.45f, -0.05f, 1.66f, Linen, red);
  });
  const int bottles[] = {Glass, Copper, Bone};
  props.AddVariants("prop_targetbottle", 3, [=](PropModel& t, int v) {
    t.Block(0, 0, 0, 0.36f, 0.36f, 0.3f, Plank).pattern = Pattern::Grain;
    t.Cone({0, 0.04f, 0.3f}, 0.09f, 0.09f, 0.32f, bottles[v]);
    t.Cone({0, 0.04f, 0.62f}, 0.09f, 0.035f, 0.08f, bottles[v]);
    t.Cone({0, 0.04f, 0.7f}, 0.03f, 0.03f, 0.18f, bottles[v]);
    t.Cone({0, 0.04f, 0.44f}, 0.097f, 0.097f, 0.09f, Whitewash);
  });
  props.Add("prop_medtable_v0", [](PropModel& t) {
    Legs(t, 0.4f, 0.14f, 0.46f);
    t.Block(0, 0, 0.28f, 0.98f, 0.52f, 0.22f, Whitewash);
    // A case with a white cross, a bottle, a bowl of blood, a bone saw
    t.Block(-0.26f, 0.1f, 0.5f, 0.36f, 0.16f, 0.3f, Baize);
    t.Block(-0.26f, 0.01f, 0.62f, 0.2f, 0.02f, 0.07f, Whitewash);
    t.Block(-0.26f, 0.01f, 0.55f, 0.07f, 0.02f, 0.21f, Whitewash);
    t.Capsule({0.04f, 0.14f, 0.54f}, {0.04f, 0.14f, 0.68f}, 0.07f, 0.07f, Copper);
    t.Rod({0.04f, 0.14f, 0.74f}, {0.04f, 0.14f, 0.84f}, 0.03f, Copper);
    t.Cone({0.3f, 0.06f, 0.5f}, 0.08f, 0.14f, 0.1f, Steel);
    t.Disc({0.3f, 0.06f, 0.61f}, 0.1f, 0.005f, Danger);
    t.Block(0.02f, -0.15f, 0.5f, 0.36f, 0.1f, 0.03f, Steel);
    t.Rod({-0.18f, -0.16f, 0.54f}, {-0.32f, -0.16f, 0.54f}, 0.04f, Stain);
  });
  props.Add("prop_montetable_v0", [](PropModel& t) {
    Legs(t, 0.5f, 0.2f, 0.42f);
    t.Block(0, 0, 0.42f, 1.18f, 0.58f, 0.07f, Stain);
    t.Block(0, 0, 0.49f, 1.06f, 0.48f, 0.015f, Baize);
  });
  props.AddVariants("prop_stall", 2, [](PropModel& t, int v) {
    t.Planks(0, 0, 0, 2.0f, 0.34f, 0.66f, Stain, 0.25f);
    t.Planks(0, -0.18f, 0.12f, 1.7f, 0.03f, 0.5f, Plum, 0.14f);
    t.Block(0, -0.02f, 0.66f, 2.1f, 0.46f, 0.06f, Plank);
    for (const float x : {-0.96f, 0.96f}) t.Post(x, 0.06f, 0.7f, 0.86f, 0.045f, Stain);
    t.Block(0, 0.06f, 1.52f, 2.06f, 0.09f, 0.09f, Stain);
    Cards(t, -0.3f, -0.06f, 0.73f, 4);
    Chips(t, 0.46f, 0, 0.72f);
    if (v)
      t.Lantern({0, 0, 1.5f});
    else
      Awning(t, 1.06f, -0.1f, 1.5f, Linen, Plum);
  });
  props.Add("prop_rocker_v0", [](PropModel& t) {
    for (const float x : {-0.3f, 0.3f}) t.Ring({x, 0, 0.36f}, 0.34f, 0.035f, Board, 0);
    t.Courses(0, 0, 0.12f, 0.96f, 0.4f, 0.3f, Board, 0.1f);
    t.Block(-0.06f, 0, 0.42f, 0.76f, 0.3f, 0.02f, Coal);
    for (int i = 0; i < 5; i++) t.Block(-0.36f + 0.15f * float(i), 0, 0.43f, 0.03f, 0.3f, 0.03f, Iron);
    t.Rod({0.46f, 0, 0.4f}, {0.56f, 0, 0.82f}, 0.03f, Board);
  });
  const auto sluice = [](PropModel& t, int frame) {
    for (const float x : {-0.7f, 0.6f}) {
      const float h = x < 0 ? 0.5f : 0.24f;
      for (const float y : {-0.16f, 0.16f}) t.Rod({x, y * 1.3f, 0}, {x, y * 0.8f, h}, 0.026f, Board);
    }
    for (int i = 0; i < 12; i++) {
      const float x = -0.83f + 0.15f * float(i), z = 0.54f - 0.023f * float(i);
      for (const float y : {-0.17f, 0.17f}) t.Block(x, y, z, 0.16f, 0.05f, 0.16f, Board);
      t.Block(x, 0, z, 0.16f, 0.3f, 0.05f, Water);
      if ((i + frame) % 4 == 0) t.Block(x, -0.02f, z + 0.05f, 0.09f, 0.2f, 0.015f, Whitewash);
      if ((i + frame) % 4 == 2) t.Ball({x, 0.05f, z + 0.06f}, 0.02f, Brass);
    }
  };
  props.AddAnimated("prop_sluice_v0", 4, sluice);
  props.Add("prop_wares_v0", [](PropModel& t) {
    for (int i = 0; i < 7; i++) t.Block(-0.54f + 0.18f * float(i), 0, 0, 0.18f, 0.44f, 0.02f, i % 2 ? Plum : Linen);
    t.Ellipsoid({-0.4f, 0.04f, 0.14f}, {0.13f, 0.11f, 0.12f}, Copper);
    t.Ring({-0.4f, 0.04f, 0.28f}, 0.08f, 0.014f, Iron, 1);
    t.Cone({-0.14f, 0.08f, 0}, 0.08f, 0.1f, 0.16f, Copper);
    for (const float z : {0.04f, 0.09f}) t.Ring({0.1f, -0.04f, z}, 0.1f, 0.028f, Straw, 2);
    t.Bottle(0.3f, 0.06f, 0.02f, Glass, 1.1f);
    t.Bottle(0.42f, 0.08f, 0.02f, Bone, 0.9f);
    t.Lantern({0.52f, -0.06f, 0.42f}, 0.9f);
  });
  props.Add("prop_challengebell", [](PropModel& t) {
    for (const float x : {-0.5f, 0.5f}) {
      t.Post(x, 0, 0, 1.4f, 0.05f, Stain);
      t.Rod({x, -0.12f, 0}, {x, 0, 0.36f}, 0.03f, Stain);
    }
    t.Block(0, 0, 1.36f, 1.2f, 0.12f, 0.1f, Stain);
    t.Cone({0, 0, 0.86f}, 0.25f, 0.12f, 0.34f, Brass);
    t.Ellipsoid({0, 0, 1.22f}, {0.12f, 0.12f, 0.08f}, Brass);
    t.Ring({0, 0, 0.87f}, 0.25f, 0.03f, Brass, 2);
    t.Ball({0, -0.02f, 0.82f}, 0.05f, Iron);
    t.Rod({0.2f, -0.08f, 1.34f}, {0.32f, -0.1f, 0.44f}, 0.016f, Straw);
    t.Ball({0.32f, -0.1f, 0.42f}, 0.04f, Straw);
  });
  const auto potstove = [](PropModel& t, int frame) {
    for (const float x : {-0.16f, 0.16f}) t.Rod({x, -0.06f, 0}, {x, -0.04f, 0.14f}, 0.03f, Iron);
    t.Ellipsoid({0, 0, 0.42f}, {0.3f, 0.26f, 0.28f}, Iron);
    t.Disc({0, 0, 0.68f}, 0.24f, 0.025f, Iron);
    t.Rod({0, 0.04f, 0.7f}, {0, 0.04f, 1.5f}, 0.06f, Iron);
    t.Disc({0, 0.04f, 1.1f}, 0.08f, 0.02f, Steel);
    t.Block(0, -0.255f, 0.3f, 0.22f, 0.03f, 0.2f, frame % 2 ? Fire : Lamp);
    for (int i = 0; i < 3; i++) t.Block(-0.07f + 0.07f * float(i), -0.275f, 0.3f, 0.02f, 0.02f, 0.2f, Iron);
  };
  props.AddAnimated("prop_potstove", 4, potstove);
}

void GamingTables(PropList& props) {
  props.Add("prop_farotable_v0", [](PropModel& t) {
    Legs(t, 1.0f, 0.3f, 0.46f);
    t.Block(0, 0, 0.44f, 2.36f, 0.88f, 0.09f, Stain);
    t.Block(0, 0, 0.53f, 2.2f, 0.74f, 0.015f, Baize);
    for (int row = 0; row < 2; row++) {
      for (int i = 0; i < 7; i++)
        t.Block(-0.62f + 0.2f * float(i), -0.08f + 0.2f * float(row), 0.545f, 0.11f, 0.14f, 0.01f, Whitewash);
    }
    Chips(t, -0.9f, -0.1f, 0.54f);
    Chips(t, 0.1f, -0.24f, 0.54f);
    t.Block(0.92f, 0, 0.54f, 0.2f, 0.28f, 0.08f, Stain);
  });
  props.AddFlat("prop_chucklucks_v0", 30, 39, [](Canvas& c) {
    for (const int x : {3, 24}) c.Rect(x, 30, 3, 9, {Stain, 2});
    c.Rect(0, 20, 30, 11, {Stain, 3});
    c.Rect(0, 28, 30, 3, {Stain, 2});
    c.Rect(1, 21, 28, 6, {Baize, 3});
    // A cage of wire, turned with a crank
    c.Ellipse(15, 22, 11, 3, {Stain, 1});
    c.Rect(25, 10, 4, 1, {Brass, 3});
    c.Rect(28, 10, 1, 5, {Brass, 3});
    c.Rect(27, 14, 3, 2, {Danger, 3});
    const auto hoop = [&](float y) {
      c.Fill([=](int x, int row) {
        const float far = std::hypot((float(x) + 0.5f - 15) / 10.5f, (float(row) + 0.5f - y) / 2.8f);
        return far < 1.04f && far > 0.74f ? Ink{Brass, x < 12 ? 4 : 3} : Ink{};
      });
    };
    hoop(3);
    for (const int x : {5, 11, 18, 24}) c.Rect(x, 4, 1, 16, {Brass, x < 12 ? 3 : 2});
    hoop(20);
    const char* dice[] = {"1...1", ".....", "..1..", ".....", "1...1"};
    for (int i = 0; i < 3; i++) {
      const int x = 6 + 6 * i + (i == 2), y = i == 1 ? 10 : 14;
      for (int row = 0; row < 5; row++) {
        for (int k = 0; k < 5; k++) c.Set(x + k, y + row, dice[row][k] == '1' ? Ink{Coal, 1} : Ink{Whitewash, 4});
      }
    }
  });
  const auto roulette = [](PropModel& t, int frame) {
    Legs(t, 0.96f, 0.32f, 0.46f);
    t.Block(0, 0, 0.44f, 2.24f, 0.94f, 0.09f, Stain);
    t.Block(0.3f, 0, 0.53f, 1.5f, 0.78f, 0.015f, Baize);
    for (int i = 0; i < 18; i++)
      t.Block(0 + 0.2f * float(i % 6), -0.2f + 0.2f * float(i / 6), 0.545f, 0.14f, 0.14f, 0.01f,
              i % 2 ? Ramp("town.accent") : Coal);
    t.Cone({-0.7f, 0, 0.53f}, 0.34f, 0.38f, 0.1f, Stain);
    for (int i = 0; i < 16; i++) {
      const float a = (float(i) + float(frame) * 0.5f) * Pi / 8;
      t.Box({-0.7f + std::cos(a) * 0.24f, std::sin(a) * 0.24f, 0.645f}, {0.05f, 0.03f, 0.004f}, 0.006f,
            i % 2 ? Ramp("town.accent") : Coal, a);
    }
    t.Cone({-0.7f, 0, 0.63f}, 0.1f, 0.02f, 0.14f, Brass);
  };
  props.AddAnimated("prop_roulette", 4, roulette);
  const auto fortune = [](PropModel& t, int frame) {
    t.Block(0, 0.04f, 0, 0.9f, 0.34f, 0.1f, Stain);
    for (const float s : {-1.f, 1.f}) t.Rod({s * 0.34f, 0.06f, 0.08f}, {0, 0.06f, 1.1f}, 0.045f, Stain);
    const int wedge[] = {Ramp("town.accent"), Ramp("hub.wall"), Brass, Linen};
    for (int i = 0; i < 12; i++) {
      for (int k = 0; k < 6; k++) {
        const float a = (float(i) + float(frame) / 4 + (float(k) - 2.5f) / 6) * Pi / 6;
        t.Rod({std::cos(a) * 0.1f, -0.04f, 1.2f + std::sin(a) * 0.1f},
              {std::cos(a) * 0.66f, -0.04f, 1.2f + std::sin(a) * 0.66f}, 0.036f, wedge[i % 4]);
      }
    }
    t.Ring({0, -0.05f, 1.2f}, 0.7f, 0.045f, Stain, 1);
    for (int i = 0; i < 12; i++)
      t.Ball({std::cos(float(i) * Pi / 6) * 0.7f, -0.1f, 1.2f + std::sin(float(i) * Pi / 6) * 0.7f}, 0.025f, Brass);
    t.Ball({0, -0.09f, 1.2f}, 0.09f, Brass);
    t.Capsule({0, -0.1f, 2.08f}, {0, -0.12f, 1.88f}, 0.06f, 0.015f, Brass);
  };
  props.AddAnimated("prop_fortunewheel", 4, fortune);
  const auto machine = [](PropModel& t, int frame) {
    t.Block(0, 0, 0, 1.24f, 0.44f, 0.14f, Iron);
    t.Block(0, 0, 0.12f, 1.1f, 0.36f, 1.2f, Iron);
    t.Ellipsoid({0, 0, 1.32f}, {0.54f, 0.17f, 0.2f}, Iron);
    t.Frame(0, -0.2f, 0.56f, 1.0f, 0.42f, 0.05f, Brass);
    for (int i = 0; i < 5; i++) {
      const float x = -0.36f + 0.18f * float(i);
      t.Block(x, -0.2f, 0.62f, 0.14f, 0.03f, 0.3f, Whitewash);
      t.Block(x, -0.22f, 0.66f + 0.06f * float((i + frame) % 4), 0.07f, 0.01f, 0.08f,
              (i + frame) % 2 ? Ramp("town.accent") : Coal);
    }
    t.Rod({0.58f, 0, 0.6f}, {0.72f, -0.04f, 1.14f}, 0.03f, Steel);
    t.Ball({0.73f, -0.04f, 1.18f}, 0.07f, Ramp("town.accent"));
    t.Block(0, -0.2f, 0.2f, 0.5f, 0.05f, 0.14f, Brass);
  };
  props.AddAnimated("prop_pokermachine", 4, machine);
}

void Shops(PropList& props) {
  props.AddFlat("prop_closednote", 18, 15, [](Canvas& c) {
    c.Rect(1, 0, 16, 14, {Linen, 4});
    c.Rect(1, 13, 15, 1, {Linen, 2});
    c.Set(1, 0, {Linen, 2});
    c.Rect(4, 2, 10, 2, {Ramp("town.accent"), 2});
    for (int y = 6; y < 12; y += 2) c.Rect(3, y, 12 - y % 3, 1, {Coal, 3});
  });
  props.Add("prop_pedestal", [](PropModel& t) {
    t.Block(0, 0, 0, 0.58f, 0.3f, 0.07f, Rock);
    t.Block(0, 0, 0.07f, 0.46f, 0.26f, 0.06f, Rock);
    Solid& shaft = t.Cone({0, 0, 0.13f}, {0, 0, 0.58f}, 0.17f, 0.16f, Rock, 0.7f);
    shaft.pattern = Pattern::Planks;
    shaft.patternSize = 0.085f;
    t.Block(0, 0, 0.59f, 0.46f, 0.24f, 0.06f, Rock);
    t.Block(0, 0, 0.66f, 0.6f, 0.3f, 0.05f, Rock);
  });
  props.Add("prop_displaytable", [](PropModel& t) {  // a price tag hangs from its edge
    Legs(t, 0.41f, 0.17f, 0.4f);
    t.Block(0, 0.02f, 0.26f, 0.84f, 0.36f, 0.12f, Stain);
    t.Courses(0, 0, 0.37f, 1.0f, 0.5f, 0.06f, Plank, 0.17f);
    t.Rod({0.16f, -0.26f, 0.42f}, {0.16f, -0.27f, 0.34f}, 0.012f, Danger);
    t.Block(0.16f, -0.28f, 0.12f, 0.26f, 0.02f, 0.22f, Ramp("white"));
    for (const float z : {0.17f, 0.24f}) t.Block(0.16f, -0.3f, z, 0.14f, 0.02f, 0.025f, Coal);
  });
  props.Add("prop_shopbarrel_v0", [](PropModel& t) {
    t.Barrel(0, 0, 0, 0.28f, 0.62f, Plank, Iron, Coal);
    for (int i = 0; i < 11; i++) {
      const float a = float(i) * 2.4f, r = 0.058f * std::sqrt(float(i));
      t.Ball({std::cos(a) * r, std::sin(a) * r, 0.68f - r * 0.2f}, 0.065f, Ramp("town.plant"));
    }
  });
  props.Add("prop_shopcrates_v0", [](PropModel& t) {
    for (const float x : {-0.25f, 0.25f}) t.Crate(x, 0, 0, 0.46f, Plank);
    for (int i = 0; i < 6; i++) {
      const float x = -0.35f + 0.1f * float(i % 3), y = i < 3 ? -0.08f : 0.1f;
      t.Cone({x, y, 0.44f}, 0.045f, 0.045f, 0.12f, Steel);
      t.Bottle(x + 0.5f, y, 0.42f, i % 2 ? Glass : Copper, 0.9f);
    }
  });
  props.Add("prop_shopsacks_v0", [](PropModel& t) {
    for (const float x : {-0.26f, 0.26f}) {
      t.Ellipsoid({x, 0.05f, 0.24f}, {0.19f, 0.17f, 0.25f}, Sacking).pattern = Pattern::Grain;
      t.Capsule({x, 0.05f, 0.46f}, {x, 0.05f, 0.56f}, 0.05f, 0.08f, Sacking);
    }
    t.Ellipsoid({0, -0.08f, 0.2f}, {0.2f, 0.17f, 0.22f}, Sacking).pattern = Pattern::Grain;
    t.Ellipsoid({0, -0.08f, 0.4f}, {0.15f, 0.12f, 0.05f}, Whitewash);
    t.Rod({0.04f, -0.1f, 0.44f}, {0.16f, -0.14f, 0.58f}, 0.018f, Steel);
  });
}

}  // namespace

void Roadside(PropList& props) {
  for (const auto fill : {Meetings, GamingTables, Shops}) fill(props);
}

}  // namespace Forge
