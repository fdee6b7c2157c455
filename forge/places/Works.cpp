// Props of saloon, rail yards, mine and fort, and the mine carts and boats that one can ride.
#include <cmath>

#include "forge/people/PersonModel.h"
#include "forge/places/PropModel.h"

namespace Forge {

using namespace Mat;

namespace {

void Append(PropModel& t, const Model& model, Vec3 at = {}) {
  for (Solid s : model.solids) {
    s.Apply([&](Vec3 p) { return p + at; });
    t.solids.push_back(s);
  }
}

Person Dancer(const char* dress, const char* skin, const char* hair) {
  Person p("DANCER");
  p.skin(skin).hair(Hair::Bun, hair).top(dress).sleeve(skin, 0.2f, 0.3f).legs("ink", "ink", 0.3f, 0.8f);
  p.skirt(dress, 0.36f, Pattern::Hoops, "ink", 0.12f).with(feather(dress, 0.06f));
  return p;
}

// The frames of the dance: step, kick, step, turn, skirt up, bow.
void Dance(PropModel& t, const Person& dancer, int frame) {
  constexpr float twist[] = {0.2f, -0.1f, -0.25f, 0.8f, 0, 0};
  Pose pose{.walk = frame != 4,
            .phase = float(frame) * 1.57f,
            .leanBack = frame == 5 ? -0.5f : 0.05f,
            .twist = twist[frame],
            .armsUp = frame == 5 ? 0.2f : 0.9f};
  Append(t, Build(dancer, pose));
  if (frame == 1 || frame == 4) {
    t.Rod({0.08f, -0.12f, 0.34f}, {0.24f, -0.3f, 0.66f}, 0.05f, Black);
    t.Ball({0.26f, -0.32f, 0.7f}, 0.05f, Black);
  }
}

void Bottles(PropModel& t, float x0, float x1, float y, float z, int n) {
  const int props[] = {Glass, Copper, Bone};
  for (int i = 0; i < n; i++) t.Bottle(x0 + (x1 - x0) * float(i) / float(n - 1), y, z, props[i * 2 % 3], 0.9f);
}

void Cannon(PropModel& t, bool fired) {
  t.Capsule({-0.28f, 0, 0.33f}, {0.76f, 0, 0.35f}, 0.125f, 0.085f, Brass);
  t.Capsule({0.72f, 0, 0.35f}, {0.8f, 0, 0.35f}, 0.108f, 0.108f, Brass);
  t.Ball({-0.42f, 0, 0.33f}, 0.06f, Brass);
  t.Capsule({-0.1f, 0.05f, 0.26f}, {-0.88f, 0.05f, 0.06f}, 0.07f, 0.055f, Plank);
  for (const float s : {1.f, -1.f}) t.Wheel({0, s * 0.2f, 0.27f}, 0.27f, Stain);
  if (!fired) return;
  t.Capsule({0.9f, 0, 0.36f}, {1.12f, 0, 0.38f}, 0.1f, 0.16f, Lamp);
  for (int i = 0; i < 5; i++) t.Capsule({1.05f, 0, 0.37f}, {1.36f, 0, 0.16f + 0.11f * float(i)}, 0.1f, 0.015f, Fire);
}

// A cart in two layers, between which the player can stand: far side and floor, near side.
void Cart(PropModel& t, bool ore, bool near, bool far, int turn) {
  const int body = ore ? Iron : Board, wood = Ramp("mine.stone");
  constexpr float half = 0.6f, deep = 0.26f, floor = 0.3f;
  const float tall = ore ? 0.5f : 0.1f;
  if (far) {
    t.Courses(0, 0, floor - 0.04f, half * 2, deep * 2, 0.07f, ore ? wood : Board, 0.12f);
    if (ore) {
      t.Courses(0, deep, floor, half * 2, 0.06f, tall, body, 0.16f);
      for (const float s : {-1.f, 1.f}) t.Courses(s * half, 0, floor, 0.06f, deep * 2, tall, body, 0.16f);
    } else {
      t.Rod({0, 0.04f, floor}, {0, 0.04f, floor + 0.5f}, 0.035f, Iron);
    }
  }
  if (near) {
    if (ore) {
      t.Courses(0, -deep, floor, half * 2, 0.06f, tall, body, 0.16f);
      t.Block(0, -deep - 0.02f, floor + tall - 0.05f, half * 2 + 0.08f, 0.05f, 0.06f, Steel);
    } else {
      t.Block(0, -deep, floor - 0.02f, half * 2 + 0.04f, 0.07f, 0.1f, Stain);
      const float tip = turn ? 0.12f : -0.12f;
      for (const float s : {-1.f, 1.f}) {
        const Vec3 end{s * 0.42f, 0, floor + 0.5f + s * tip}, grip{0, 0.2f, 0};
        t.Rod({0, 0, floor + 0.5f}, end, 0.035f, Iron);
        t.Rod(end - grip, end + grip, 0.04f, Plank);
      }
    }
    for (const float s : {-1.f, 1.f})
      t.Wheel({s * half * 0.6f, -deep - 0.02f, 0.15f}, 0.15f, Iron, 4, turn ? 0.78f : 0);
  }
}

// The same cart seen along the rails.
void CartAlong(PropModel& t, bool ore, bool near, bool far, int turn) {
  const float half = ore ? 0.48f : 0.38f;
  constexpr float deep = 0.5f, floor = 0.3f;
  const int wood = Ramp("mine.stone");
  const auto axle = [&](float y) {
    t.Rod({-half, y, 0.16f}, {half, y, 0.16f}, 0.035f, Iron);
    for (const float s : {-1.f, 1.f}) {
      t.Ring({s * (half - 0.02f), y, 0.16f}, 0.1f, 0.055f, Iron, 0);
      t.Ring({s * (half - 0.1f), y, 0.16f}, 0.15f, 0.03f, Steel, 0);
    }
  };
  if (far) axle(deep - 0.1f);
  axle(-deep + 0.1f);
  if (ore) {
    // Wider at the top.
    const auto end = [&](float y) {
      for (int i = 0; i < 5; i++)
        t.Block(0, y, floor + 0.1f * float(i), 2 * half - 0.25f + 0.0625f * float(i), 0.06f, 0.11f, Iron);
    };
    if (far) {
      t.Courses(0, 0, floor - 0.04f, half * 2 - 0.1f, deep * 2, 0.07f, wood, 0.12f);
      end(deep);
      for (const float s : {-1.f, 1.f}) t.Block(s * half, 0, floor + 0.46f, 0.07f, deep * 2, 0.07f, Steel);
      t.Block(0, deep, floor + 0.46f, half * 2 + 0.06f, 0.07f, 0.07f, Steel);
      // Filled: an empty one looks like a chair.
      for (int i = 0; i < 20; i++) {
        const float x = -0.34f + 0.17f * float(i % 5), y = 0.36f - 0.24f * float(i / 5);
        t.Box({x + (i / 5 % 2 ? 0.05f : -0.02f), y, floor + 0.38f + 0.05f * float(i * 7 % 3)}, {0.1f, 0.12f, 0.09f},
              0.045f, Ramp(i % 4 == 1 ? "mine.accent" : "mine.wall"), float(i) * 0.9f)
            .pattern = Pattern::Rough;
      }
    }
    if (!near) return;
    end(-deep);
    t.Block(0, -deep + 0.04f, 0.12f, 2 * half - 0.34f, 0.05f, 0.2f, wood);
    t.Block(0, -deep - 0.02f, floor + 0.46f, half * 2 + 0.06f, 0.07f, 0.07f, Steel);
    for (const float s : {-1.f, 1.f}) {
      for (const float z : {0.06f, 0.36f}) t.Ball({s * (0.24f + 0.12f * z), -deep - 0.03f, floor + z}, 0.022f, Steel);
    }
    t.Ring({0, -deep - 0.06f, floor + 0.02f}, 0.06f, 0.022f, Steel, 1);
    return;
  }
  t.Block(0, -deep, floor - 0.06f, half * 2 + 0.04f, 0.07f, 0.12f, Stain);
  if (far) {
    for (int i = 0; i < 4; i++)
      t.Block(0, -0.36f + 0.25f * float(i), floor - 0.04f, half * 2, 0.21f, 0.07f, i % 2 ? Board : Plank);
    const Vec3 bar{0.3f, 0, 0}, end{0, 0.42f, floor + 0.42f};
    for (const float s : {-1.f, 1.f}) t.Rod(end + bar * (s * 0.8f), {s * 0.24f, 0.42f, floor}, 0.03f, Iron);
    t.Rod(end - bar, end + bar, 0.045f, Plank);
  }
  if (near) {
    const Vec3 bar{0.3f, 0, 0}, end{0, -0.42f, floor + (turn ? 0.6f : 0.4f)};
    for (const float x : {-0.2f, 0.2f}) t.Rod({x, -0.3f, floor}, {0, -0.1f, floor + 0.48f}, 0.03f, Iron);
    t.Rod({0, 0, floor + 0.5f}, end, 0.035f, Iron);
    t.Rod(end - bar, end + bar, 0.045f, Plank);
  }
}

void WholeCart(PropModel& t, bool ore) {
  Cart(t, ore, true, true, 0);
  if (!ore) return;
  const int blue = Ramp("mine.wall"), silver = Ramp("mine.accent");
  // A heap of ore.
  for (int i = 0; i < 11; i++) {
    const float x = -0.46f + 0.092f * float(i), heap = 0.16f * (1 - x * x * 3.2f);
    t.Box({x, -0.12f + 0.1f * float(i % 3), 0.78f + heap}, {0.06f, 0.05f, 0.05f}, 0.045f, i % 4 == 1 ? silver : blue,
          float(i) * 0.9f)
        .pattern = Pattern::Rough;
    if (i % 3 == 1) t.Ball({x + 0.03f, -0.2f, 0.84f + heap}, 0.035f, Brass);
  }
}

// A rowing boat in the same layers, with its bow to the right.
void Boat(PropModel& t, bool near, bool far) {
  const auto side = [](float s) {
    return [=](float u, float down) {
      const float wide = 0.42f * (u > 0 ? 1 - u * u : 1 - 0.3f * u * u) * (1 - 0.9f * down);
      return Vec3{u * (0.86f - (u > 0 ? 0.5f : 0.2f) * down), s * wide, 0.48f - down + (u > 0 ? 0.16f * u * u : 0)};
    };
  };
  const auto oar = [&](Vec3 grip, Vec3 blade) {
    const Vec3 along = (blade - grip) * (1 / Length(blade - grip));
    t.Rod(grip, blade, 0.025f, Straw);
    t.Capsule(blade, blade + along * 0.2f, 0.045f, 0.055f, Straw);
  };
  if (far) {
    t.Strakes(side(1), 3, Board, Plank);
    for (int i = 0; i < 10; i++) {
      const Vec3 at = side(1)(float(i - 6) / 7, 0.3f);
      t.Block(at.x, 0, 0.1f, 0.14f, at.y * 2, 0.05f, Stain);
    }
    for (const float x : {-0.5f, 0.f, 0.42f}) t.Block(x, 0, 0.36f, 0.13f, 0.7f, 0.04f, Plank);
    oar({0.1f, 0.2f, 0.56f}, {-0.5f, 0.72f, 0.5f});
  }
  if (near) {
    t.Strakes(side(-1), 3, Board, Plank);
    oar({0.1f, -0.2f, 0.56f}, {-0.42f, -0.62f, 0.36f});
  }
}

// For saloons, lobbies and bunkhouses.
void Saloons(PropList& props) {
  props.Add("prop_pokertable_v0", [](PropModel& t) {
    t.Cone({0, 0, 0}, 0.2f, 0.08f, 0.15f, Stain);
    t.Post(0, 0, 0.1f, 0.44f, 0.07f, Stain);
    t.Disc({0, 0, 0.56f}, 0.56f, 0.03f, Stain);
    t.Disc({0, 0, 0.6f}, 0.49f, 0.008f, Baize);
    for (const auto& [x, y, turn] :
         {std::array{-0.16f, -0.18f, 0.3f}, {-0.05f, -0.2f, 0.1f}, {0.2f, 0.16f, -0.4f}, {-0.28f, 0.06f, 1.2f}}) {
      t.Box({x, y, 0.615f}, {0.05f, 0.035f, 0.004f}, 0.004f, Whitewash, turn);
    }
    t.Disc({0.12f, -0.08f, 0.65f}, 0.05f, 0.03f, Ramp("town.accent"));
    t.Disc({0.24f, -0.04f, 0.64f}, 0.05f, 0.02f, Brass);
    t.Disc({-0.02f, 0.08f, 0.64f}, 0.05f, 0.025f, Brass);
    t.Bottle(0.06f, 0.24f, 0.6f, Glass);
  });
  props.Add("prop_stool_v0", [](PropModel& t) {
    t.Disc({0, 0, 0.46f}, 0.15f, 0.03f, Ramp("town.accent"));
    for (int i = 0; i < 3; i++) {
      const float a = float(i) * 2.1f + 0.5f;
      t.Rod({std::cos(a) * 0.07f, std::sin(a) * 0.07f, 0.42f}, {std::cos(a) * 0.16f, std::sin(a) * 0.14f, 0.02f},
            0.026f, Stain);
    }
  });
  props.Add("prop_barcounter_v0", [](PropModel& t) {
    t.Planks(0, 0, 0, 2.6f, 0.36f, 0.76f, Stain, 0.32f);
    t.Block(0, -0.02f, 0.75f, 2.7f, 0.44f, 0.07f, Plank);
    t.Rod({-1.28f, -0.25f, 0.13f}, {1.28f, -0.25f, 0.13f}, 0.025f, Brass);
    for (const float x : {-1.f, 0.f, 1.f}) t.Rod({x, -0.18f, 0.13f}, {x, -0.25f, 0.13f}, 0.02f, Brass);
    t.Bottle(-0.7f, 0.06f, 0.82f, Copper);
    t.Cone({0.4f, 0, 0.82f}, 0.045f, 0.05f, 0.1f, Bone);
  });
  const auto shelf = [](PropModel& t) {
    t.Block(0, 0.1f, 0, 1.12f, 0.05f, 1.2f, Felt);
    t.Frame(0, 0, 0, 1.14f, 1.24f, 0.07f, Stain);
    for (const float z : {0.3f, 0.68f}) t.Block(0, 0.02f, z, 1.1f, 0.2f, 0.05f, Stain);
    t.Block(0, 0, 1.2f, 1.22f, 0.24f, 0.07f, Stain);
  };
  props.Add("prop_bottleshelf_v0", [=](PropModel& t) {
    shelf(t);
    for (const float z : {0.04f, 0.36f, 0.74f}) Bottles(t, -0.44f, 0.44f, -0.02f, z, 8);
  });
  props.Add("prop_bottleshelf_broken", [=](PropModel& t) {
    shelf(t);
    for (int i = 0; i < 11; i++) {
      const float x = -0.44f + 0.125f * float(i % 8), z = i < 8 ? 0.36f : 0.74f;
      if (i % 3) t.Cone({x, -0.02f, z}, 0.045f, 0.02f, 0.06f, i % 2 ? Glass : Copper);
    }
    for (int i = 0; i < 7; i++)
      t.Block(-0.42f + 0.14f * float(i), -0.18f, 0, 0.07f, 0.04f, 0.03f, i % 2 ? Glass : Bone, float(i));
  });
  props.Add("prop_piano_v0", [](PropModel& t) {
    t.Planks(0, 0.1f, 0, 1.24f, 0.3f, 1.2f, Stain, 0.6f);
    t.Block(0, -0.1f, 0.5f, 1.24f, 0.28f, 0.1f, Stain);
    t.Block(0, -0.14f, 0.6f, 1.08f, 0.17f, 0.025f, Whitewash);
    for (int i = 0; i < 11; i++) t.Block(-0.48f + 0.096f * float(i), -0.1f, 0.62f, 0.045f, 0.1f, 0.02f, Coal);
    for (const float s : {-1.f, 1.f}) {
      t.Block(s * 0.56f, -0.18f, 0, 0.09f, 0.1f, 0.5f, Stain);
      t.Rod({s * 0.42f, -0.06f, 0.96f}, {s * 0.42f, -0.2f, 0.96f}, 0.015f, Brass);
      t.Capsule({s * 0.42f, -0.2f, 0.98f}, {s * 0.42f, -0.2f, 1.08f}, 0.025f, 0.02f, Lamp);
    }
    t.Block(0, -0.06f, 0.8f, 0.5f, 0.02f, 0.26f, Linen);
    t.Block(0, 0.08f, 1.2f, 1.32f, 0.36f, 0.05f, Stain);
  });
  props.AddAnimated("prop_pianist_v0", 6, [](PropModel& t, int frame) {
    Person p("PIANIST");
    p.skin("fair").hair(Hair::Sides, "ash").top("linen").vest("wine", "linen").legs("ink", "ink").with(braces("ink"));
    const float beat = std::sin(float(frame) * Pi / 3);
    const Model body = Build(p, {.leanSide = 0.05f * beat, .twist = 0.18f * beat, .pointAhead = 0.6f});
    for (Solid s : body.solids) {
      // A person who sits on a stool, from behind, without legs.
      s.Apply([](Vec3 v) { return RotateZ(v, Pi) + Vec3{0, 0, -0.06f}; });
      if (s.a.z > 0.3f) t.solids.push_back(s);
    }
    t.Disc({0, 0, 0.3f}, 0.2f, 0.03f, Stain);
    for (const float s : {-1.f, 1.f}) t.Rod({s * 0.14f, 0, 0.28f}, {s * 0.17f, 0, 0}, 0.026f, Stain);
  });
  const Person first = Dancer("brick", "fair", "ink"), second = Dancer("denim", "brown", "rust"),
               third = Dancer("teal", "tan", "ink"), fourth = Dancer("wine", "fair", "straw");
  props.AddAnimated("prop_dancer_v0", 6, [=](PropModel& t, int frame) { Dance(t, first, frame); });
  props.AddAnimated("prop_dancer_v1", 6, [=](PropModel& t, int frame) { Dance(t, second, frame); });
  props.AddAnimated("prop_dancerb_v0", 6, [=](PropModel& t, int frame) { Dance(t, third, frame); });
  props.AddAnimated("prop_dancerc_v0", 6, [=](PropModel& t, int frame) { Dance(t, fourth, (frame + 1) % 6); });
  props.Add("prop_longtable_v0", [](PropModel& t) {  // laid for a feast
    for (const float x : {-0.62f, 0.f, 0.62f}) {
      for (const float s : {-0.13f, 0.13f}) t.Post(x + s, 0.4f, 0.3f, 0.65f, 0.03f, Stain);
      for (const float z : {0.74f, 0.9f}) t.Block(x, 0.4f, z, 0.26f, 0.03f, 0.07f, Stain);
    }
    for (const float x : {-0.88f, 0.88f}) {
      for (const float y : {-0.2f, 0.2f}) t.Post(x, y, 0, 0.48f, 0.05f, Stain);
    }
    t.Block(0, 0, 0.46f, 2.04f, 0.66f, 0.06f, Plank);
    // The cloth reaches the ground: with a gap below it the table seems to float.
    const int cloth = Ramp("town.accent");
    t.Block(0, -0.01f, 0.515f, 1.7f, 0.68f, 0.015f, cloth);
    t.Block(0, -0.34f, 0.09f, 1.7f, 0.03f, 0.44f, cloth);
    for (int i = 0; i < 7; i++) {
      const float x = 0.26f * float(i - 3);
      t.Capsule({x, -0.345f, 0.44f}, {x, -0.36f, 0.13f}, 0.015f, 0.045f, cloth);
    }
    for (const float x : {-0.62f, 0.62f}) {
      for (const float y : {-0.15f, 0.17f}) {
        t.Disc({x, y, 0.54f}, 0.12f, 0.01f, Whitewash);
        t.Ellipsoid({x, y, 0.56f}, {0.06f, 0.05f, 0.03f}, y > 0 ? Ramp("town.plant") : Copper);
      }
    }
    t.Disc({0, 0, 0.54f}, 0.24f, 0.012f, Steel);
    t.Ellipsoid({0, 0, 0.63f}, {0.16f, 0.12f, 0.1f}, Copper);
    for (const float s : {-1.f, 1.f})
      t.Capsule({s * 0.1f, -0.08f, 0.64f}, {s * 0.2f, -0.1f, 0.72f}, 0.045f, 0.02f, Copper);
    t.Bottle(-0.34f, 0.06f, 0.53f, Glass, 1.1f);
    t.Bottle(0.36f, 0.1f, 0.53f, Glass, 1.1f);
  });
}

void RailYards(PropList& props) {
  props.Add("prop_boxcar_v0", [](PropModel& t) {
    const int rust = Ramp("desert.accent");
    t.Planks(0, 0.05f, 0.42f, 3.1f, 0.7f, 1.35f, rust, 0.17f);
    t.Block(0, 0.05f, 1.77f, 3.24f, 0.84f, 0.08f, Stain);
    t.Block(0, 0.05f, 0.34f, 3.24f, 0.76f, 0.1f, Iron);
    t.Block(-0.2f, -0.31f, 0.5f, 0.86f, 0.04f, 1.16f, Coal);
    t.Planks(0.28f, -0.35f, 0.48f, 0.86f, 0.05f, 1.2f, Stain, 0.14f);
    t.Rod({-0.15f, -0.39f, 0.52f}, {0.66f, -0.39f, 1.62f}, 0.03f, Iron);
    t.Rod({-0.7f, -0.34f, 1.72f}, {0.8f, -0.34f, 1.72f}, 0.025f, Iron);
    for (const float x : {-1.2f, -0.76f, 0.76f, 1.2f}) t.Wheel({x, -0.28f, 0.2f}, 0.2f, Iron, 6);
    for (int i = 0; i < 6; i++)
      t.Rod({1.2f, -0.33f, 0.5f + 0.2f * float(i)}, {1.44f, -0.33f, 0.5f + 0.2f * float(i)}, 0.018f, Iron);
  });
  props.Add("prop_coalpile_v0", [](PropModel& t) {
    t.Ellipsoid({0, 0, 0.12f}, {0.54f, 0.3f, 0.36f}, Coal);
    for (int i = 0; i < 26; i++) {
      const float a = float(i) * 2.4f, r = 0.11f * std::sqrt(float(i));
      t.Box({std::cos(a) * r, std::sin(a) * r * 0.55f - 0.06f, 0.52f - r * 0.72f}, {0.045f, 0.04f, 0.04f}, 0.03f, Coal,
            a);
    }
  });
  props.Add("prop_signal_v0", [](PropModel& t) {
    t.Cone({0, 0, 0}, 0.12f, 0.06f, 0.16f, Iron);
    t.Rod({0, 0, 0.1f}, {0, 0, 2.5f}, 0.045f, Iron);
    t.Block(0.36f, -0.06f, 2.2f, 0.64f, 0.03f, 0.17f, Brass);
    t.Block(0.54f, -0.08f, 2.2f, 0.07f, 0.02f, 0.17f, Coal);
    t.Ball({0, 0, 2.56f}, 0.06f, Iron);
    t.Ball({-0.11f, -0.05f, 2.1f}, 0.075f, Lamp);
    for (int i = 0; i < 8; i++)
      t.Rod({-0.08f, -0.04f, 0.4f + 0.2f * float(i)}, {0.08f, -0.04f, 0.4f + 0.2f * float(i)}, 0.012f, Iron);
  });
  props.Add("prop_hydrant_v0", [](PropModel& t) {
    const int green = Ramp("city.accent");
    t.Disc({0, 0, 0.04f}, 0.17f, 0.03f, green);
    t.Cone({0, 0, 0.05f}, 0.125f, 0.11f, 0.36f, green);
    t.Ellipsoid({0, 0, 0.43f}, {0.13f, 0.13f, 0.1f}, green);
    t.Ball({0, 0, 0.55f}, 0.04f, Brass);
    for (const float s : {-1.f, 1.f}) t.Rod({s * 0.1f, 0, 0.3f}, {s * 0.17f, 0, 0.3f}, 0.05f, Brass);
    t.Rod({0, -0.1f, 0.26f}, {0, -0.15f, 0.26f}, 0.05f, Brass);
  });
  props.Add("prop_newsstand_v0", [](PropModel& t) {
    const int body = Ramp("hub.wall"), green = Ramp("city.accent");
    t.Planks(0, 0.1f, 0, 1.3f, 0.4f, 1.24f, body, 0.2f);
    t.Block(0, -0.12f, 0.62f, 1.2f, 0.04f, 0.5f, Felt);
    t.Block(0, -0.2f, 0.5f, 1.34f, 0.24f, 0.05f, Plank);
    for (int i = 0; i < 5; i++) t.Block(-0.44f + 0.22f * float(i), -0.32f, 0.16f, 0.17f, 0.02f, 0.32f, Linen);
    for (int i = 0; i < 5; i++) {
      for (int k = 0; k < 3; k++)
        t.Block(-0.44f + 0.22f * float(i), -0.335f, 0.22f + 0.08f * float(k), 0.12f, 0.01f, 0.025f, Coal);
    }
    for (int i = 0; i < 7; i++) {
      const float x = -0.6f + 0.2f * float(i);
      t.Capsule({x, 0, 1.4f}, {x, -0.42f, 1.16f}, 0.1f, 0.1f, i % 2 ? Linen : green);
    }
  });
}

void CartsAndBoats(PropList& props) {
  for (const bool ore : {true, false}) {
    const std::string cart = ore ? "prop_trackcart_mine_" : "prop_trackcart_city_";
    for (const bool across : {true, false}) {
      const std::string name = cart + (across ? "h" : "v");
      const auto make = across ? Cart : CartAlong;
      props.AddLayers(name, {{"_b", [=](PropModel& t) { make(t, ore, false, true, 0); }},
                             {"_f0", [=](PropModel& t) { make(t, ore, true, false, 0); }},
                             {"_f1", [=](PropModel& t) { make(t, ore, true, false, 1); }}});
    }
    props.Add(ore ? "prop_minecart_v0" : "prop_railcart_v0", [=](PropModel& t) { WholeCart(t, ore); });
  }
  props.AddLayers("prop_boat", {{"_b", [](PropModel& t) { Boat(t, false, true); }},
                                {"_f", [](PropModel& t) { Boat(t, true, false); }}});
  props.Add("prop_boat_v0", [](PropModel& t) { Boat(t, true, true); });
}

void Mines(PropList& props) {
  const int timber = Ramp("mine.stone"), blue = Ramp("mine.wall"), silver = Ramp("mine.accent");
  props.Add("prop_beam_v0", [=](PropModel& t) {
    t.Post(0, 0, 0, 1.6f, 0.13f, timber);
    t.Block(0, 0, 1.6f, 0.62f, 0.3f, 0.14f, timber).pattern = Pattern::Grain;
    t.Block(0.04f, -0.08f, 1.56f, 0.2f, 0.1f, 0.06f, Plank);
  });
  props.Add("prop_liftcage_v0", [=](PropModel& t) {
    for (const float x : {-0.58f, 0.58f}) t.Post(x, -0.2f, 0, 1.9f, 0.06f, timber);
    t.Block(0, 0, 1.86f, 1.36f, 0.4f, 0.12f, timber);
    t.Block(0, 0.14f, 0.06f, 1.04f, 0.04f, 1.3f, Coal);
    t.Frame(0, -0.16f, 0.04f, 1.04f, 1.36f, 0.06f, Iron);
    for (int i = -3; i <= 3; i++) {
      t.Rod({0.15f * float(i) - 0.12f, -0.18f, 0.1f}, {0.15f * float(i) + 0.12f, -0.18f, 1.34f}, 0.014f, Iron);
      t.Rod({0.15f * float(i) + 0.12f, -0.18f, 0.1f}, {0.15f * float(i) - 0.12f, -0.18f, 1.34f}, 0.014f, Iron);
    }
    t.Wheel({0, -0.1f, 2.2f}, 0.26f, Iron, 6);
    t.Rod({0.02f, -0.1f, 1.9f}, {0.02f, -0.1f, 1.4f}, 0.018f, Steel);
  });
  props.AddVariants("prop_orepile", 2, [=](PropModel& t, int v) {
    for (int i = 0; i < 19; i++) {  // the lowest row
      const float a = float(i) * 2.4f, r = 0.105f * std::sqrt(float(i)), size = 0.07f + 0.015f * float(i * 5 % 4);
      t.Box({std::cos(a) * r, std::sin(a) * r * 0.55f, std::max(0.05f, 0.42f - r)}, {size, 0.08f, 0.07f}, 0.025f,
            i % 4 == 1 ? silver : blue, a);
    }
    if (!v) return;
    t.Rod({0.1f, -0.1f, 0.3f}, {0.46f, -0.1f, 0.92f}, 0.024f, Plank);
    t.Ellipsoid({0.04f, -0.16f, 0.24f}, {0.1f, 0.04f, 0.12f}, Steel);
  });
  props.AddVariants("prop_stalagmite", 2, [=](PropModel& t, int v) {
    const float s = v ? -1.f : 1.f;
    t.Cone({s * -0.08f, 0, 0}, 0.24f, 0.02f, 1.2f, blue).pattern = Pattern::Grain;
    t.Cone({s * 0.2f, -0.06f, 0}, 0.16f, 0.02f, 0.68f, blue).pattern = Pattern::Grain;
    t.Cone({s * -0.3f, 0.02f, 0}, 0.13f, 0.02f, 0.46f, blue).pattern = Pattern::Grain;
    t.Ellipsoid({0, 0, 0.03f}, {0.42f, 0.26f, 0.1f}, blue);
  });
  const auto pick = [](PropModel& t, Vec3 foot, Vec3 head) {
    t.Rod(foot, head, 0.022f, Plank);
    t.Capsule(head + Vec3{0, 0, 0.02f}, head + Vec3{-0.25f, 0, -0.13f}, 0.055f, 0.015f, Steel);
    t.Capsule(head + Vec3{0, 0, 0.02f}, head + Vec3{0.25f, 0, -0.13f}, 0.055f, 0.015f, Steel);
  };
  props.Add("prop_pickrack_v0", [=](PropModel& t) {
    for (const float x : {-0.5f, 0.5f}) t.Post(x, 0, 0, 0.6f, 0.045f, Plank);
    t.Block(0, 0, 0.46f, 1.1f, 0.06f, 0.08f, Stain);
    for (const float x : {-0.28f, 0.28f}) pick(t, {x, -0.08f, 0.04f}, {x, -0.06f, 1.0f});
  });
  props.Add("prop_toolbench_v0", [](PropModel& t) {
    for (const float x : {-0.58f, 0.58f}) t.Block(x, 0, 0, 0.1f, 0.34f, 0.5f, Plank);
    t.Courses(0, 0, 0.5f, 1.4f, 0.44f, 0.07f, Plank, 0.14f);
    t.Courses(0, 0.18f, 0.56f, 1.4f, 0.04f, 0.36f, Board, 0.12f);
    t.Block(-0.5f, -0.1f, 0.57f, 0.12f, 0.14f, 0.12f, Iron);
    t.Rod({-0.58f, -0.2f, 0.62f}, {-0.42f, -0.2f, 0.62f}, 0.015f, Steel);
    t.Block(0.02f, 0.14f, 0.7f, 0.4f, 0.02f, 0.1f, Steel);
    t.Rod({0.26f, 0.12f, 0.75f}, {0.36f, 0.12f, 0.78f}, 0.035f, Stain);
    t.Rod({0.3f, -0.1f, 0.6f}, {0.56f, -0.06f, 0.6f}, 0.02f, Stain);
    t.Block(0.3f, -0.1f, 0.57f, 0.07f, 0.14f, 0.07f, Steel);
  });
}

void Forts(PropList& props) {
  props.Add("prop_cannon", [](PropModel& t) { Cannon(t, false); });
  props.Add("prop_cannon_v0", [](PropModel& t) { Cannon(t, false); });
  props.Add("prop_cannon_fire", [](PropModel& t) { Cannon(t, true); });
  props.Add("prop_cannonballs_v0", [](PropModel& t) {
    t.Block(0, 0.1f, 0.06f, 0.5f, 0.02f, 0.3f, Coal);
    for (int row = 0; row < 3; row++) {
      for (int i = 0; i < 3 - row; i++) {
        const Vec3 at{-0.23f + 0.23f * float(i) + 0.115f * float(row), 0, 0.14f + 0.2f * float(row)};
        t.Ball(at, 0.112f, Iron);
        t.Ball(at + Vec3{-0.045f, -0.08f, 0.06f}, 0.03f, Whitewash);
      }
    }
    t.Block(0, -0.13f, 0, 0.8f, 0.07f, 0.09f, Plank);
    for (const float x : {-0.38f, 0.38f}) t.Block(x, 0, 0, 0.07f, 0.3f, 0.13f, Plank);
  });
  props.Add("prop_dummy_v0", [](PropModel& t) {
    t.Post(0, 0, 0, 0.6f, 0.045f, Plank);
    t.Ellipsoid({0, 0, 0.74f}, {0.19f, 0.15f, 0.24f}, ArmyBlue);
    t.Rod({-0.4f, 0, 0.86f}, {0.4f, 0, 0.86f}, 0.07f, ArmyBlue);
    for (const float s : {-1.f, 1.f}) {
      for (int i = -1; i < 2; i++)
        t.Rod({s * 0.42f, 0, 0.86f}, {s * 0.52f, 0, 0.84f + 0.05f * float(i)}, 0.018f, Straw);
    }
    t.Ellipsoid({0, 0, 1.16f}, {0.15f, 0.14f, 0.17f}, Sacking).pattern = Pattern::Grain;
    t.Ring({0, 0, 1.0f}, 0.09f, 0.025f, Straw, 2);
    for (int i = 0; i < 6; i++)
      t.Rod({-0.12f + 0.05f * float(i), -0.05f, 0.54f}, {-0.15f + 0.06f * float(i), -0.07f, 0.38f}, 0.018f, Straw);
  });
  props.AddAnimated("prop_flagpole_v0", 6, [](PropModel& t, int frame) {
    const int blueCloth = Ramp("fort.accent");
    t.Cone({0, 0, 0}, 0.1f, 0.05f, 0.12f, Rock);
    t.Rod({0, 0, 0.05f}, {0, 0, 3.2f}, 0.035f, Whitewash);
    t.Ball({0, 0, 3.26f}, 0.055f, Brass);
    for (int i = 0; i < 15; i++) {
      const float u = float(i) / 14, wave = std::sin(u * 7 - float(frame) * Pi / 3) * 0.06f * u;
      for (int k = 0; k < 9; k++) {
        const float v = float(k) / 8 - 0.5f;
        if (u > 0.7f && std::abs(v) < (u - 0.7f) * 1.5f) continue;
        t.Ellipsoid({0.06f + u * 0.86f, wave * 2, 2.92f + v * 0.5f + wave}, {0.05f, 0.02f, 0.045f},
                    std::abs(v) < 0.13f ? Linen : blueCloth);
      }
    }
  });
  props.AddTiling("prop_palisade_v0", [](PropModel& t) {
    const int log = Ramp("fort.wall");
    for (int i = -1; i < 5; i++) {
      const float x = -0.375f + 0.25f * float(i), h = 1.05f + 0.05f * float((i + 4) * 3 % 4);
      t.Cone({x, 0, 0}, 0.12f, 0.115f, h, log).pattern = Pattern::Grain;
      t.Cone({x, 0, h}, 0.115f, 0.01f, 0.22f, log);
    }
    t.Block(0, -0.115f, 0.6f, 1.4f, 0.05f, 0.08f, Straw);
  });
  props.Add("prop_watchtower_v0", [](PropModel& t) {
    const int log = Ramp("fort.wall");
    for (const float x : {-0.5f, 0.5f}) {
      for (const float y : {-0.26f, 0.26f}) t.Rod({x * 1.12f, y, 0}, {x, y, 3.0f}, 0.055f, log);
    }
    for (const float s : {-1.f, 1.f}) t.Rod({s * 0.54f, -0.28f, 0.2f}, {-s * 0.5f, -0.28f, 1.7f}, 0.03f, log);
    t.Courses(0, 0, 1.86f, 1.3f, 0.76f, 0.08f, Plank, 0.13f);
    t.Planks(0, -0.34f, 1.94f, 1.24f, 0.05f, 0.42f, log, 0.13f);
    t.Roof({0, 0, 2.96f}, 0.74f, 0.5f, 0.4f, Stain);
    for (const float x : {0.12f, 0.32f}) t.Rod({x, -0.42f, 0}, {x, -0.4f, 1.9f}, 0.02f, Plank);
    for (int i = 0; i < 9; i++)
      t.Rod({0.12f, -0.42f, 0.12f + 0.2f * float(i)}, {0.32f, -0.42f, 0.12f + 0.2f * float(i)}, 0.018f, Plank);
  });
}

}  // namespace

void Works(PropList& props) {
  for (const auto fill : {Saloons, RailYards, CartsAndBoats, Mines, Forts}) fill(props);
}

}  // namespace Forge
