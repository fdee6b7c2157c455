// Props of the town: its street, back yards and stable.
#include <algorithm>
#include <cmath>

#include "forge/places/PropModel.h"

namespace Forge {

using namespace Mat;

namespace {

void Clothes(PropModel& t, float x, float top, float w, float h, int mat) {
  t.Planks(x, -0.03f, top - h, w, 0.03f, h, mat, w / 3);
}

}  // namespace

void Street(PropList& props) {
  const int shirt = Ramp("town.accent"), rust = Ramp("desert.accent"), earth = Ramp("desert.wall");
  props.Add("prop_feedsacks_v0", [](PropModel& t) {  // two are tied, the one before them is open and full of corn
    for (const float x : {-0.26f, 0.26f}) {
      t.Box({x, 0.1f, 0.26f}, {0.13f, 0.06f, 0.16f}, 0.11f, Sacking).pattern = Pattern::Grain;
      t.Cone({x, 0.1f, 0.5f}, 0.1f, 0.06f, 0.05f, Sacking);
      t.Cone({x, 0.1f, 0.54f}, 0.065f, 0.065f, 0.035f, Danger);
      for (const float s : {-1.f, 0.f, 1.f})
        t.Capsule({x, 0.1f, 0.59f}, {x + s * 0.1f, 0.1f, 0.69f - 0.03f * std::abs(s)}, 0.03f, 0.04f, Sacking);
    }
    t.Cone({0, -0.14f, 0}, 0.2f, 0.22f, 0.3f, Sacking).pattern = Pattern::Grain;
    t.Ring({0, -0.14f, 0.31f}, 0.2f, 0.045f, Sacking, 2);
    t.Ellipsoid({0, -0.14f, 0.31f}, {0.18f, 0.18f, 0.09f}, Ramp("mustard")).pattern = Pattern::Leaves;
  });
  props.Add("prop_bucket_v0", [](PropModel& t) {
    t.Cone({0, 0, 0}, 0.12f, 0.16f, 0.26f, Plank).pattern = Pattern::Planks;
    t.Cone({0, 0, 0.14f}, 0.148f, 0.153f, 0.04f, Iron);
    t.Disc({0, 0, 0.27f}, 0.13f, 0.005f, Coal);
    t.Ring({0, 0, 0.28f}, 0.14f, 0.014f, Straw, 1);
  });
  props.AddTiling("prop_railh_v0", [](PropModel& t) {
    t.Post(0, 0, 0, 0.72f, 0.055f, Board);
    for (const float z : {0.28f, 0.56f}) t.Block(0, -0.05f, z, 1.1f, 0.05f, 0.09f, Board).pattern = Pattern::Grain;
  });
  props.Add("prop_railv_v0", [](PropModel& t) {
    // Grass at the foot of each post shows that one stands behind the other.
    for (const float y : {1.95f, -0.3f}) {
      t.Post(0, y, 0, 0.74f, 0.07f, Board);
      for (const float s : {-1.f, -0.3f, 0.5f, 1.f})
        t.Capsule({s * 0.08f, y - 0.1f, 0}, {s * 0.18f, y - 0.1f, 0.2f - 0.08f * std::abs(s)}, 0.03f, 0.012f,
                  Ramp("last.plant"));
    }
    for (const float x : {-0.18f, 0.18f}) t.Block(x, 0.75f, 0.5f, 0.06f, 2.2f, 0.09f, Board).pattern = Pattern::Grain;
  });
  props.AddFlat("prop_n_stake_v0", 27, 20, [](Canvas& c) {
    c.Sprite(12, 0,
             {"443............",  //
              "443.rr.........",  //
              "443rRRRr...rr..",  //
              "443RRRRRrrrRRr.",  //
              "443RRRRRRRRRrr.",  //
              "443rRRRRRRRr...",  //
              "443.rrRRRRRrr..",  //
              "443....rrrrRRr.",  //
              "443..........r."},
             [](char at) {
               if (at == '.') return Ink{};
               return at == 'r' ? Ink{Danger, 2} : at == 'R' ? Ink{Danger, 3} : Ink{Plank, at - '0'};
             });
    c.Rect(12, 9, 2, 8, {Plank, 4});
    c.Rect(14, 9, 1, 8, {Plank, 3});
    c.Rect(12, 17, 3, 1, {Plank, 2});
    c.Rect(13, 18, 1, 2, {Plank, 2});
  });
  props.Add("prop_n_lumber_v0", [](PropModel& t) {  // seen from the sawn ends
    constexpr float yaw = -0.3f;
    const auto at = [](float x, float y, float z) { return RotateZ({x, y, 0}, yaw) + Vec3{0, 0, z}; };
    for (int row = 0; row < 3; row++) {
      const float z = 0.05f + 0.18f * float(row);
      for (const float x : {-0.6f, 0.55f}) t.Box(at(x, 0, z - 0.04f), {0.04f, 0.3f, 0.03f}, 0.01f, Stain, yaw);
      for (int i = 0; i < 2; i++) {
        const float x = row == 1 ? 0.07f : 0, y = -0.16f + 0.32f * float(i);
        t.Box(at(x, y, z + 0.04f), {0.8f, 0.135f, 0.035f}, 0.005f, Plank, yaw);
        t.Box(at(x + 0.81f, y, z + 0.04f), {0.02f, 0.15f, 0.035f}, 0.005f, Straw, yaw);
      }
    }
  });
  props.Add("prop_n_scaffold_v0", [](PropModel& t) {
    for (const float x : {-0.8f, 0.f, 0.8f}) t.Post(x, 0, 0, 2.9f, 0.05f, Bark);
    for (const float z : {1.0f, 2.0f}) t.Courses(0, 0, z, 1.7f, 0.4f, 0.06f, Plank, 0.13f);
    for (const float z : {1.45f, 2.5f}) t.Rod({-0.86f, -0.1f, z}, {0.86f, -0.1f, z}, 0.03f, Bark);
    t.Rod({-0.8f, -0.12f, 0.1f}, {0, -0.12f, 0.96f}, 0.028f, Bark);
    for (const float x : {0.3f, 0.56f}) t.Rod({x, -0.24f, 0}, {x, -0.2f, 2.1f}, 0.022f, Plank);
    for (int i = 0; i < 9; i++)
      t.Rod({0.3f, -0.24f, 0.16f + 0.2f * float(i)}, {0.56f, -0.24f, 0.16f + 0.2f * float(i)}, 0.018f, Plank);
  });
  props.Add("prop_n_sawhorse_v0", [](PropModel& t) {  // two crossed pairs of legs hold a log, a saw sticks in it
    for (const float x : {-0.3f, 0.3f}) {
      for (const float s : {-1.f, 1.f})
        t.Rod({x + s * 0.15f, s * 0.08f, 0}, {x - s * 0.13f, -s * 0.08f, 0.72f}, 0.034f, Plank);
    }
    t.Capsule({-0.5f, 0, 0.5f}, {0.44f, 0, 0.5f}, 0.1f, 0.1f, Bark).pattern = Pattern::Grain;
    t.Ellipsoid({0.53f, -0.03f, 0.5f}, {0.045f, 0.09f, 0.1f}, Straw);
    for (int i = 0; i < 9; i++)
      t.Block(-0.12f + 0.045f * float(i), -0.13f, 0.5f + 0.04f * float(i), 0.06f, 0.02f, 0.15f, Steel);
    t.Rod({0.26f, -0.13f, 0.98f}, {0.36f, -0.13f, 0.84f}, 0.045f, Danger);
  });
  props.Add("prop_n_paintcan_v0", [](PropModel& t) {  // red paint that ran over, a brush across it
    t.Cone({0, 0, 0}, 0.14f, 0.14f, 0.25f, Steel);
    t.Disc({0, 0, 0.26f}, 0.115f, 0.005f, Danger);
    t.Block(-0.05f, -0.145f, 0.09f, 0.05f, 0.02f, 0.17f, Danger);
    t.Block(0.02f, -0.145f, 0.17f, 0.05f, 0.02f, 0.09f, Danger);
    t.Rod({0.02f, -0.06f, 0.3f}, {0.24f, -0.08f, 0.36f}, 0.022f, Plank);
    t.Capsule({0, -0.06f, 0.3f}, {-0.08f, -0.05f, 0.28f}, 0.035f, 0.045f, Danger);
    t.Ring({0, 0.02f, 0.28f}, 0.13f, 0.012f, Iron, 1);
  });
  props.Add("prop_n_churn_v0", [](PropModel& t) {
    t.Cone({0, 0, 0}, 0.17f, 0.11f, 0.36f, Plank).pattern = Pattern::Planks;
    for (const float z : {0.05f, 0.25f}) t.Cone({0, 0, z}, 0.17f - z * 0.16f, 0.17f - z * 0.16f, 0.03f, Steel);
    t.Disc({0, 0, 0.38f}, 0.13f, 0.02f, Board);
    t.Rod({0, 0, 0.38f}, {0, 0, 0.78f}, 0.03f, Plank);  // the townsman who works here holds the rest
  });
  props.Add("prop_n_clothesline_v0", [=](PropModel& t) {
    for (const float x : {-1.25f, 1.25f}) t.Post(x, 0, 0, 1.3f, 0.045f, Board);
    t.Rod({-1.25f, 0, 1.22f}, {1.25f, 0, 1.22f}, 0.014f, Straw);
    Clothes(t, -0.74f, 1.2f, 0.36f, 0.44f, ArmyBlue);
    for (const float s : {-1.f, 1.f})
      t.Rod({-0.74f + s * 0.16f, -0.03f, 1.14f}, {-0.74f + s * 0.3f, -0.03f, 0.94f}, 0.05f, ArmyBlue);
    Clothes(t, 0.06f, 1.2f, 0.72f, 0.66f, Linen);
    for (const float x : {0.68f, 0.84f}) t.Capsule({x, -0.03f, 1.16f}, {x, -0.03f, 0.76f}, 0.05f, 0.045f, shirt);
  });
  props.Add("prop_n_rugline_v0", [=](PropModel& t) {  // folded over the line, a carpet beater against the post
    for (const float x : {-0.66f, 0.66f}) t.Post(x, 0, 0, 1.16f, 0.045f, Board);
    t.Rod({-0.66f, 0, 1.1f}, {0.66f, 0, 1.1f}, 0.016f, Straw);
    t.Block(0.05f, 0.06f, 0.08f, 0.9f, 0.03f, 1.0f, shirt).pattern = Pattern::Shaded;
    t.Block(0, -0.05f, 0.34f, 0.9f, 0.03f, 0.78f, shirt);
    t.Capsule({-0.43f, 0, 1.11f}, {0.43f, 0, 1.11f}, 0.06f, 0.06f, shirt);
    t.Frame(0, -0.07f, 0.4f, 0.8f, 0.66f, 0.04f, Linen);
    for (const float x : {-0.21f, 0.f, 0.21f}) {
      for (int i = -2; i <= 2; i++)
        t.Block(x, -0.08f, 0.7f + 0.06f * float(i), 0.17f - 0.06f * float(std::abs(i)), 0.02f, 0.06f, ArmyBlue);
      t.Block(x, -0.1f, 0.7f, 0.05f, 0.02f, 0.06f, Brass);
    }
    for (int i = 0; i < 10; i++) t.Block(-0.42f + 0.0935f * float(i), -0.06f, 0.26f, 0.035f, 0.02f, 0.09f, Linen);
    t.Rod({0.52f, -0.3f, 0}, {0.62f, -0.14f, 0.42f}, 0.025f, Straw);
    t.Ring({0.66f, -0.12f, 0.58f}, 0.16f, 0.022f, Straw, 1);
    for (const float s : {-1.f, 1.f})
      t.Rod({0.66f - s * 0.1f, -0.13f, 0.46f}, {0.66f + s * 0.1f, -0.13f, 0.7f}, 0.015f, Straw);
  });
  props.Add("prop_n_washtub_v0", [=](PropModel& t) {
    t.Cone({0, 0, 0}, 0.36f, 0.44f, 0.32f, Plank).pattern = Pattern::Planks;
    for (const float z : {0.05f, 0.2f}) t.Cone({0, 0, z}, 0.37f + z * 0.24f, 0.38f + z * 0.24f, 0.035f, Steel);
    t.Disc({0, 0, 0.33f}, 0.39f, 0.005f, Water);
    for (int i = 0; i < 7; i++)
      t.Ball({-0.3f + 0.07f * float(i), -0.16f + 0.07f * float(i % 3), 0.35f}, 0.06f, Whitewash);
    for (const float x : {-0.02f, 0.26f}) t.Rod({x, 0, 0.3f}, {x, 0.16f, 0.86f}, 0.03f, Plank);
    for (int i = 0; i < 8; i++)
      t.Block(0.12f, 0.02f + 0.018f * float(i), 0.34f + 0.055f * float(i), 0.24f, 0.03f, 0.055f, i % 2 ? Steel : Iron);
    t.Rod({-0.02f, 0.16f, 0.84f}, {0.26f, 0.16f, 0.84f}, 0.035f, Plank);
    t.Planks(-0.2f, -0.42f, 0.1f, 0.24f, 0.05f, 0.26f, shirt, 0.08f);
  });
  props.AddHole("prop_n_grave_v0", 60, 34, [=](Canvas& c) {  // only its far wall is visible, and darkness below
    constexpr int left = 4, right = 33, top = 9, low = 29;
    c.Fill([=](int x, int y) {
      const int over = top + int(2.4f * Hash(x / 3, 1, 6)), under = low - int(2.4f * Hash(x / 4, 2, 6));
      const int from = left + int(2 * Hash(y / 3, 3, 6)), to = right - int(2 * Hash(y / 3, 4, 6));
      const int in = std::min({x - from, to - x, y - over, under - y});
      if (y == under + 1 && x >= from && x <= to) return Ink{earth, 3};  // evening light on the near edge
      if (in < 0) return in > -4 && Hash(x / 2, y, 7) < 0.4f + 0.14f * float(in) ? Ink{earth, 2} : Ink{};  // crumbs
      if (x - from < 2) return Ink{earth, 0};
      if (y - over > 9) return Ink{Ramp("hub.shadow"), 0};
      if (to - x < 2) return Ink{earth, 1};
      return Ink{earth, y == over || y - over > 6 ? 0 : Hash(x / 3, y / 2, 8) < 0.14f ? 2 : 1};
    });
    std::vector<Puff> heap;
    for (int i = 0; i < 26; i++) {
      const float x = 2 * Hash(i, 1, 3) - 1, up = (1 - x * x) * Hash(i, 2, 3);
      heap.push_back({46 + 9 * x, 27 - 11 * up, 2.6f + 1.6f * Hash(i, 4, 3), earth, i % 3 == 0});
    }
    c.Puffs(heap);
    c.Line(47, 18, 52, 2, {Plank, 3}, 1.6f);
    c.Rect(45, 15, 4, 5, {Steel, 3});
  });
  props.AddFlat("prop_lit_n_garden_v0", 58, 32, [=](Canvas& c) {
    c.Fill([&](int x, int y) { return Ink{earth, y % 8 < 2 ? 0 : Hash(x / 2, y, 2) < 0.2f ? 2 : 1}; });
    for (int i = 0; i < 16; i++) {
      const int x = 4 + i % 8 * 7, y = i < 8 ? 5 : 19;
      c.Line(float(x), float(y) + 8, float(x), float(y) - 3, {Plank, 3}, 0.8f);
      c.Puffs({{float(x), float(y) + 1, 2.6f, Ramp("hub.plant"), 0},
               {float(x) + 1, float(y) + 5, 3, Ramp("hub.plant"), 0}});
    }
  });

  // --- Rubbish
  props.Add("prop_jk_boxes_v0", [](PropModel& t) {
    t.Crate(-0.2f, 0.05f, 0, 0.5f, Board, 0.1f);
    t.Crate(0.28f, 0, 0, 0.42f, Board, -0.2f);
    t.Crate(0, 0.02f, 0.5f, 0.38f, Board, 0.35f);
  });
  props.Add("prop_jk_trash_v0", [](PropModel& t) {
    t.Barrel(0, 0, 0, 0.3f, 0.68f, Board, Ramp("desert.accent"), Coal);
    for (int i = 0; i < 5; i++)
      t.Rod({-0.1f + 0.05f * float(i), 0, 0.6f}, {-0.26f + 0.13f * float(i), -0.05f, 0.98f + 0.07f * float(i % 2)},
            0.025f, Bark);
    t.Ellipsoid({-0.12f, -0.1f, 0.72f}, {0.13f, 0.1f, 0.08f}, Linen);
    t.Ellipsoid({0.16f, -0.06f, 0.74f}, {0.1f, 0.1f, 0.09f}, ArmyBlue);
  });
  props.Add("prop_jk_wheel_v0", [=](PropModel& t) {
    for (int i = 1; i < 15; i++) {
      const float a = float(i) * 0.39f, b = a + 0.39f;
      t.Rod({std::cos(a) * 0.36f, 0, 0.38f + std::sin(a) * 0.36f},
            {std::cos(b) * 0.36f, 0, 0.38f + std::sin(b) * 0.36f}, 0.04f, i % 3 ? Stain : rust);
    }
    for (const float a : {0.9f, 1.9f, 3.4f, 4.6f})
      t.Rod({0, 0, 0.38f}, {std::cos(a) * 0.33f, 0, 0.38f + std::sin(a) * 0.33f}, 0.024f, Stain);
    t.Ball({0, -0.03f, 0.38f}, 0.07f, Stain);
  });

  // --- Stable
  props.AddTiling("prop_stallrail_v0", [](PropModel& t) {
    t.Block(0, 0.02f, 0, 0.13f, 0.1f, 0.72f, Stain);
    for (const float z : {0.2f, 0.48f}) t.Block(0, -0.05f, z, 1.1f, 0.05f, 0.12f, Plank).pattern = Pattern::Grain;
  });
  props.Add("prop_stallgate_v0", [](PropModel& t) {
    t.Planks(0, 0, 0.08f, 0.94f, 0.05f, 0.62f, Stain, 0.155f);
    for (const float z : {0.12f, 0.54f}) t.Block(0, -0.04f, z, 0.94f, 0.05f, 0.11f, Plank);
    t.Rod({-0.38f, -0.05f, 0.2f}, {0.38f, -0.05f, 0.56f}, 0.045f, Plank);
    for (const float z : {0.15f, 0.57f}) t.Block(-0.32f, -0.08f, z, 0.3f, 0.03f, 0.055f, Iron);
    t.Block(0.42f, -0.09f, 0.4f, 0.12f, 0.03f, 0.06f, Brass);
  });
  props.Add("prop_stallgate_in_v0", [](PropModel& t) { t.Block(0, 0, 0.1f, 0.1f, 0.1f, 0.66f, Plank); });
  props.Add("prop_feedbin_v0", [](PropModel& t) {
    t.Courses(0, -0.22f, 0, 1.16f, 0.06f, 0.4f, Plank, 0.13f);
    for (const float s : {-1.f, 1.f}) t.Block(s * 0.56f, 0, 0, 0.07f, 0.5f, 0.46f, Plank);
    for (const float x : {-0.42f, 0.42f}) t.Block(x, -0.26f, 0, 0.07f, 0.03f, 0.4f, Iron);
    t.Ellipsoid({0, 0.02f, 0.32f}, {0.54f, 0.24f, 0.2f}, Straw).pattern = Pattern::Grain;
    t.Planks(0, 0.26f, 0.3f, 1.2f, 0.05f, 0.5f, Plank, 0.2f);
    t.Ellipsoid({0.1f, -0.06f, 0.54f}, {0.13f, 0.08f, 0.06f}, Steel);
    t.Rod({0.2f, -0.04f, 0.58f}, {0.38f, 0, 0.7f}, 0.03f, Stain);
  });
  props.Add("prop_wheelbarrow_v0", [](PropModel& t) {
    t.Wheel({-0.44f, -0.04f, 0.16f}, 0.17f, Iron, 5);
    t.Cone({0.02f, 0, 0.26f}, 0.24f, 0.4f, 0.24f, Board).pattern = Pattern::Planks;
    t.Ellipsoid({0.02f, 0, 0.52f}, {0.32f, 0.22f, 0.14f}, Bark).pattern = Pattern::Stalks;
    for (const float y : {-0.14f, 0.14f}) {
      t.Rod({-0.4f, y * 0.4f, 0.2f}, {0.66f, y, 0.42f}, 0.028f, Board);
      t.Rod({0.3f, y, 0.3f}, {0.34f, y, 0}, 0.028f, Board);
    }
  });
  props.Add("prop_blanketrail_v0", [=](PropModel& t) {
    for (const float x : {-0.58f, 0.58f}) t.Post(x, 0, 0, 0.8f, 0.045f, Board);
    t.Rod({-0.62f, 0, 0.76f}, {0.62f, 0, 0.76f}, 0.035f, Board);
    const int cloth[] = {ArmyBlue, shirt, Straw};
    for (int i = 0; i < 3; i++) {
      Solid& b = t.Block(-0.37f + 0.37f * float(i), -0.02f, 0.28f, 0.33f, 0.1f, 0.54f, cloth[i]);
      b.SetPattern(Pattern::Hoops, i == 1 ? Straw : Linen, 0.13f);
    }
  });
  props.AddFlat(
      "prop_tackwall_v0", 32, 28,
      [](Canvas& c) {
        // A padded collar between its two hames ...
        c.Fill([](int x, int y) {
          const float wide = 1 - 0.022f * float(std::max(0, 18 - y)), dx = (float(x) - 8) / wide, dy = float(y) - 15;
          const float out = std::hypot(dx / 8.4f, dy / 12), in = std::hypot(dx / 3.6f, (dy - 0.5f) / 7.5f);
          if (out > 1 || in < 1) return Ink{};
          if (std::abs(out - 0.82f) < 0.07f) return std::abs(dx) > 3.4f ? Ink{Brass, dx < 0 ? 3 : 2} : Ink{Leather, 1};
          return Ink{Leather, dx + dy < -4 ? 4 : dx + dy < 6 ? 3 : 2};
        });
        for (const int x : {3, 13}) c.Rect(x, 1, 1, 5, {Brass, x < 8 ? 3 : 2});
        for (const int x : {2, 13}) c.Rect(x, 0, 2, 2, {Brass, 4});
        c.Rect(7, 7, 3, 3, {Stain, 4});
        // ... and a bridle: headstall, bit, reins.
        c.Sprite(19, 0,
                 {".....pp......",  //
                  "....4pp3.....",  //
                  "..444..333...",  //
                  ".44......33..",  //
                  ".4........3..",  //
                  ".44444433333.",  //
                  ".4........3..",  //
                  ".4........3..",  //
                  ".4........3..",  //
                  ".4........3..",  //
                  ".44444433333.",  //
                  ".4........3..",  //
                  "sss......sss.",  //
                  "s.ssssssss.s.",  //
                  "sss......sss.",  //
                  ".4........3..",  //
                  ".4........3..",  //
                  ".4........3..",  //
                  ".44.......3..",  //
                  "..4......33..",  //
                  "..4......3...",  //
                  "..44.....3...",  //
                  "...4....33...",  //
                  "...44..33....",  //
                  "....4433....."},
                 [](char at) {
                   if (at == '.') return Ink{};
                   return at == 'p' ? Ink{Stain, 4} : at == 's' ? Ink{Steel, 4} : Ink{Leather, at - '0'};
                 });
      },
      12);
  props.AddFlat("prop_groomkit_v0", 16, 10, [](Canvas& c) {
    // A brush, and a comb below its handle.
    c.Rect(0, 0, 16, 1, {Stain, 4});
    c.Rect(0, 1, 16, 1, {Stain, 2});
    for (int x = 10; x < 16; x++) c.Rect(x, 2, 1, 5, {Straw, x % 2 ? 2 : 4});
    c.Rect(0, 5, 7, 2, {Steel, 3});
    for (int x = 0; x < 7; x += 2) c.Rect(x, 7, 1, 3, {Steel, 4});
  });
  props.AddAnimated("prop_barncat_v0", 6, [](PropModel& t, int frame) {
    const int fur = Ramp("rust"), white = Ramp("linen");
    const float breath = 0.01f * std::sin(float(frame) * Pi / 3);
    Solid& back = t.Ellipsoid({0.02f, 0, 0.13f}, {0.24f, 0.17f, 0.15f + breath}, fur);
    back.pattern = Pattern::Patches;
    back.mat2 = white;
    t.Ball({-0.2f, -0.1f, 0.13f}, 0.105f, fur);
    t.Ellipsoid({-0.25f, -0.19f, 0.1f}, {0.05f, 0.04f, 0.04f}, white);
    for (const float x : {-0.26f, -0.14f}) t.Capsule({x, -0.08f, 0.2f}, {x, -0.07f, 0.29f}, 0.035f, 0.01f, fur);
    t.Capsule({0.24f, -0.06f, 0.06f}, {0.1f, -0.2f, 0.05f}, 0.045f, 0.04f, fur);
    t.Capsule({0.1f, -0.2f, 0.05f}, {-0.08f, -0.22f, 0.05f}, 0.04f, 0.035f, white);
  });
  props.AddFlat("prop_wall_ladder_v0", 20, 60, [](Canvas& c) {
    c.Rect(0, 0, 20, 14, {Plank, 3});
    c.Rect(2, 2, 16, 12, {Ramp("hub.shadow"), 0});
    for (const int x : {3, 15}) c.Rect(x, 4, 2, 56, {Plank, 3});
    for (int y = 10; y < 58; y += 7) {
      c.Rect(3, y, 14, 2, {Plank, 4});
      c.Rect(5, y + 2, 10, 1, {Plank, 0});
    }
  });
}

}  // namespace Forge
