// What people made and work with: saloon, rail yards, mine, fort, and the carts on the rails.
#include <cmath>

#include "forge/people/Figure.h"
#include "forge/places/Thing.h"

namespace Forge {

using namespace Mat;

namespace {

void Take(Thing& t, const Model& model, V3 at = {}) {
  for (Solid s : model.p) {
    s.Move([&](V3 p) { return p + at; });
    t.p.push_back(s);
  }
}

Person Dancer(const char* dress, const char* skin, const char* hair) {
  Person p("DANCER");
  p.skin(skin).hair(Hair::Bun, hair).top(dress).sleeve(skin, 0.2f, 0.3f).legs("ink", "ink", 0.3f, 0.8f);
  p.skirted(dress, 0.36f, Pattern::Hoops, "ink", 0.12f).with(feather(dress, 0.06f));
  return p;
}

// Step, kick, step, turn, skirt up, bow.
void Dance(Thing& t, const Person& dancer, int frame) {
  constexpr float twist[] = {0.2f, -0.1f, -0.25f, 0.8f, 0, 0};
  Pose pose{.walk = frame != 4,
            .phase = float(frame) * 1.57f,
            .throwBack = frame == 5 ? -0.5f : 0.05f,
            .twist = twist[frame],
            .arms = frame == 5 ? 0.2f : 0.9f};
  Take(t, Build(dancer, pose));
  if (frame == 1 || frame == 4) {
    t.rod({0.08f, -0.12f, 0.34f}, {0.24f, -0.3f, 0.66f}, 0.05f, Black);
    t.ball({0.26f, -0.32f, 0.7f}, 0.05f, Black);
  }
}

void Bottles(Thing& t, float x0, float x1, float y, float z, int n) {
  const int kinds[] = {Glass, Copper, Bone};
  for (int i = 0; i < n; i++) t.bottle(x0 + (x1 - x0) * float(i) / float(n - 1), y, z, kinds[i * 2 % 3], 0.9f);
}

void Cannon(Thing& t, bool fired) {
  t.cap({-0.28f, 0, 0.33f}, {0.76f, 0, 0.35f}, 0.125f, 0.085f, Brass);
  t.cap({0.72f, 0, 0.35f}, {0.8f, 0, 0.35f}, 0.108f, 0.108f, Brass);
  t.ball({-0.42f, 0, 0.33f}, 0.06f, Brass);
  t.cap({-0.1f, 0.05f, 0.26f}, {-0.88f, 0.05f, 0.06f}, 0.07f, 0.055f, Plank);
  for (const float s : {1.f, -1.f}) t.wheel({0, s * 0.2f, 0.27f}, 0.27f, Stain);
  if (!fired) return;
  t.cap({0.9f, 0, 0.36f}, {1.12f, 0, 0.38f}, 0.1f, 0.16f, Lamp);
  for (int i = 0; i < 5; i++) t.cap({1.05f, 0, 0.37f}, {1.36f, 0, 0.16f + 0.11f * float(i)}, 0.1f, 0.015f, Fire);
}

// A cart in parts of one size, so that somebody can stand in it: the far side and the floor, the near side.
void Cart(Thing& t, bool ore, bool near, bool far, int turn) {
  const int body = ore ? Iron : Board, wood = Ramp("mine.stone");
  constexpr float half = 0.6f, deep = 0.26f, floor = 0.3f;
  const float tall = ore ? 0.5f : 0.1f;
  if (far) {
    t.courses(0, 0, floor - 0.04f, half * 2, deep * 2, 0.07f, ore ? wood : Board, 0.12f);
    if (ore) {
      t.courses(0, deep, floor, half * 2, 0.06f, tall, body, 0.16f);
      for (const float s : {-1.f, 1.f}) t.courses(s * half, 0, floor, 0.06f, deep * 2, tall, body, 0.16f);
    } else {
      t.rod({0, 0.04f, floor}, {0, 0.04f, floor + 0.5f}, 0.035f, Iron);
    }
  }
  if (near) {
    if (ore) {
      t.courses(0, -deep, floor, half * 2, 0.06f, tall, body, 0.16f);
      t.block(0, -deep - 0.02f, floor + tall - 0.05f, half * 2 + 0.08f, 0.05f, 0.06f, Steel);
    } else {
      t.block(0, -deep, floor - 0.02f, half * 2 + 0.04f, 0.07f, 0.1f, Stain);
      const float tip = turn ? 0.12f : -0.12f;
      for (const float s : {-1.f, 1.f}) {
        const V3 end{s * 0.42f, 0, floor + 0.5f + s * tip}, grip{0, 0.2f, 0};
        t.rod({0, 0, floor + 0.5f}, end, 0.035f, Iron);
        t.rod(end - grip, end + grip, 0.04f, Plank);
      }
    }
    for (const float s : {-1.f, 1.f})
      t.wheel({s * half * 0.6f, -deep - 0.02f, 0.15f}, 0.15f, Iron, 4, turn ? 0.78f : 0);
  }
}

// The same cart seen along the rails.
void CartAlong(Thing& t, bool ore, bool near, bool far, int turn) {
  const float half = ore ? 0.48f : 0.38f;
  constexpr float deep = 0.5f, floor = 0.3f;
  const int wood = Ramp("mine.stone");
  const auto axle = [&](float y) {
    t.rod({-half, y, 0.16f}, {half, y, 0.16f}, 0.035f, Iron);
    for (const float s : {-1.f, 1.f}) {
      t.ring({s * (half - 0.02f), y, 0.16f}, 0.1f, 0.055f, Iron, 0);
      t.ring({s * (half - 0.1f), y, 0.16f}, 0.15f, 0.03f, Steel, 0);
    }
  };
  if (far) axle(deep - 0.1f);
  axle(-deep + 0.1f);
  if (ore) {
    // Wider at the top; each row of plates a little more.
    const auto end = [&](float y) {
      for (int i = 0; i < 5; i++)
        t.block(0, y, floor + 0.1f * float(i), 2 * half - 0.25f + 0.0625f * float(i), 0.06f, 0.11f, Iron);
    };
    if (far) {
      t.courses(0, 0, floor - 0.04f, half * 2 - 0.1f, deep * 2, 0.07f, wood, 0.12f);
      end(deep);
      for (const float s : {-1.f, 1.f}) t.block(s * half, 0, floor + 0.46f, 0.07f, deep * 2, 0.07f, Steel);
      t.block(0, deep, floor + 0.46f, half * 2 + 0.06f, 0.07f, 0.07f, Steel);
      // Empty it would look like a chair.
      for (int i = 0; i < 20; i++) {
        const float x = -0.34f + 0.17f * float(i % 5), y = 0.36f - 0.24f * float(i / 5);
        t.box({x + (i / 5 % 2 ? 0.05f : -0.02f), y, floor + 0.38f + 0.05f * float(i * 7 % 3)}, {0.1f, 0.12f, 0.09f},
              0.045f, Ramp(i % 4 == 1 ? "mine.accent" : "mine.wall"), float(i) * 0.9f)
            .pat = Pattern::Rough;
      }
    }
    if (!near) return;
    end(-deep);
    t.block(0, -deep + 0.04f, 0.12f, 2 * half - 0.34f, 0.05f, 0.2f, wood);
    t.block(0, -deep - 0.02f, floor + 0.46f, half * 2 + 0.06f, 0.07f, 0.07f, Steel);
    for (const float s : {-1.f, 1.f}) {
      for (const float z : {0.06f, 0.36f}) t.ball({s * (0.24f + 0.12f * z), -deep - 0.03f, floor + z}, 0.022f, Steel);
    }
    t.ring({0, -deep - 0.06f, floor + 0.02f}, 0.06f, 0.022f, Steel, 1);
    return;
  }
  t.block(0, -deep, floor - 0.06f, half * 2 + 0.04f, 0.07f, 0.12f, Stain);
  if (far) {
    for (int i = 0; i < 4; i++)
      t.block(0, -0.36f + 0.25f * float(i), floor - 0.04f, half * 2, 0.21f, 0.07f, i % 2 ? Board : Plank);
    const V3 bar{0.3f, 0, 0}, end{0, 0.42f, floor + 0.42f};
    for (const float s : {-1.f, 1.f}) t.rod(end + bar * (s * 0.8f), {s * 0.24f, 0.42f, floor}, 0.03f, Iron);
    t.rod(end - bar, end + bar, 0.045f, Plank);
  }
  if (near) {
    const V3 bar{0.3f, 0, 0}, end{0, -0.42f, floor + (turn ? 0.6f : 0.4f)};
    for (const float x : {-0.2f, 0.2f}) t.rod({x, -0.3f, floor}, {0, -0.1f, floor + 0.48f}, 0.03f, Iron);
    t.rod({0, 0, floor + 0.5f}, end, 0.035f, Iron);
    t.rod(end - bar, end + bar, 0.045f, Plank);
  }
}

void WholeCart(Thing& t, bool ore) {
  Cart(t, ore, true, true, 0);
  if (!ore) return;
  const int blue = Ramp("mine.wall"), silver = Ramp("mine.accent");
  // Broken rock, heaped over the rim, with veins that shine.
  for (int i = 0; i < 11; i++) {
    const float x = -0.46f + 0.092f * float(i), heap = 0.16f * (1 - x * x * 3.2f);
    t.box({x, -0.12f + 0.1f * float(i % 3), 0.78f + heap}, {0.06f, 0.05f, 0.05f}, 0.045f, i % 4 == 1 ? silver : blue,
          float(i) * 0.9f)
        .pat = Pattern::Rough;
    if (i % 3 == 1) t.ball({x + 0.03f, -0.2f, 0.84f + heap}, 0.035f, Brass);
  }
}

// A rowing boat, its bow to the right, in the same parts.
void Boat(Thing& t, bool near, bool far) {
  const auto side = [](float s) {
    return [=](float u, float down) {
      const float wide = 0.42f * (u > 0 ? 1 - u * u : 1 - 0.3f * u * u) * (1 - 0.9f * down);
      return V3{u * (0.86f - (u > 0 ? 0.5f : 0.2f) * down), s * wide, 0.48f - down + (u > 0 ? 0.16f * u * u : 0)};
    };
  };
  const auto oar = [&](V3 grip, V3 blade) {
    const V3 along = (blade - grip) * (1 / Length(blade - grip));
    t.rod(grip, blade, 0.025f, Straw);
    t.cap(blade, blade + along * 0.2f, 0.045f, 0.055f, Straw);
  };
  if (far) {
    t.strakes(side(1), 3, Board, Plank);
    for (int i = 0; i < 10; i++) {
      const V3 at = side(1)(float(i - 6) / 7, 0.3f);
      t.block(at.x, 0, 0.1f, 0.14f, at.y * 2, 0.05f, Stain);
    }
    for (const float x : {-0.5f, 0.f, 0.42f}) t.block(x, 0, 0.36f, 0.13f, 0.7f, 0.04f, Plank);
    oar({0.1f, 0.2f, 0.56f}, {-0.5f, 0.72f, 0.5f});
  }
  if (near) {
    t.strakes(side(-1), 3, Board, Plank);
    oar({0.1f, -0.2f, 0.56f}, {-0.42f, -0.62f, 0.36f});
  }
}

// Also lobbies and bunkrooms.
void Saloons(Kinds& kinds) {
  kinds.add("prop_pokertable_v0", [](Thing& t) {
    t.cone({0, 0, 0}, 0.2f, 0.08f, 0.15f, Stain);
    t.post(0, 0, 0.1f, 0.44f, 0.07f, Stain);
    t.disc({0, 0, 0.56f}, 0.56f, 0.03f, Stain);
    t.disc({0, 0, 0.6f}, 0.49f, 0.008f, Baize);
    for (const auto& [x, y, turn] :
         {std::array{-0.16f, -0.18f, 0.3f}, {-0.05f, -0.2f, 0.1f}, {0.2f, 0.16f, -0.4f}, {-0.28f, 0.06f, 1.2f}}) {
      t.box({x, y, 0.615f}, {0.05f, 0.035f, 0.004f}, 0.004f, Whitewash, turn);
    }
    t.disc({0.12f, -0.08f, 0.65f}, 0.05f, 0.03f, Ramp("town.accent"));
    t.disc({0.24f, -0.04f, 0.64f}, 0.05f, 0.02f, Brass);
    t.disc({-0.02f, 0.08f, 0.64f}, 0.05f, 0.025f, Brass);
    t.bottle(0.06f, 0.24f, 0.6f, Glass);
  });
  kinds.add("prop_stool_v0", [](Thing& t) {
    t.disc({0, 0, 0.46f}, 0.15f, 0.03f, Ramp("town.accent"));
    for (int i = 0; i < 3; i++) {
      const float a = float(i) * 2.1f + 0.5f;
      t.rod({std::cos(a) * 0.07f, std::sin(a) * 0.07f, 0.42f}, {std::cos(a) * 0.16f, std::sin(a) * 0.14f, 0.02f},
            0.026f, Stain);
    }
  });
  kinds.add("prop_barcounter_v0", [](Thing& t) {
    t.planks(0, 0, 0, 2.6f, 0.36f, 0.76f, Stain, 0.32f);
    t.block(0, -0.02f, 0.75f, 2.7f, 0.44f, 0.07f, Plank);
    t.rod({-1.28f, -0.25f, 0.13f}, {1.28f, -0.25f, 0.13f}, 0.025f, Brass);
    for (const float x : {-1.f, 0.f, 1.f}) t.rod({x, -0.18f, 0.13f}, {x, -0.25f, 0.13f}, 0.02f, Brass);
    t.bottle(-0.7f, 0.06f, 0.82f, Copper);
    t.cone({0.4f, 0, 0.82f}, 0.045f, 0.05f, 0.1f, Bone);
  });
  const auto shelf = [](Thing& t) {
    t.block(0, 0.1f, 0, 1.12f, 0.05f, 1.2f, Felt);
    t.frame(0, 0, 0, 1.14f, 1.24f, 0.07f, Stain);
    for (const float z : {0.3f, 0.68f}) t.block(0, 0.02f, z, 1.1f, 0.2f, 0.05f, Stain);
    t.block(0, 0, 1.2f, 1.22f, 0.24f, 0.07f, Stain);
  };
  kinds.add("prop_bottleshelf_v0", [=](Thing& t) {
    shelf(t);
    for (const float z : {0.04f, 0.36f, 0.74f}) Bottles(t, -0.44f, 0.44f, -0.02f, z, 8);
  });
  kinds.add("prop_bottleshelf_v1", [=](Thing& t) {
    shelf(t);
    const int glass[] = {Glass, Copper, Bone};
    for (int i = 0; i < 15; i++) {
      const float x = -0.44f + 0.125f * float(i % 8), z = i < 8 ? 0.36f : 0.74f;
      if (i % 3) t.cone({x, -0.02f, z}, 0.045f, 0.02f, 0.05f + 0.02f * float(i % 2), glass[i % 3]);
      if (i % 4 == 0) t.block(x, -0.11f, z - 0.16f, 0.02f, 0.01f, 0.14f, Copper);
    }
    for (int i = 0; i < 7; i++)
      t.block(-0.42f + 0.14f * float(i), -0.18f, 0, 0.07f, 0.04f, 0.03f, glass[i % 3], float(i));
  });
  kinds.add("prop_bottleshelf_broken", [=](Thing& t) {
    shelf(t);
    for (int i = 0; i < 11; i++) {
      const float x = -0.44f + 0.125f * float(i % 8), z = i < 8 ? 0.36f : 0.74f;
      if (i % 3) t.cone({x, -0.02f, z}, 0.045f, 0.02f, 0.06f, i % 2 ? Glass : Copper);
    }
    for (int i = 0; i < 7; i++)
      t.block(-0.42f + 0.14f * float(i), -0.18f, 0, 0.07f, 0.04f, 0.03f, i % 2 ? Glass : Bone, float(i));
  });
  kinds.add("prop_piano_v0", [](Thing& t) {
    t.planks(0, 0.1f, 0, 1.24f, 0.3f, 1.2f, Stain, 0.6f);
    t.block(0, -0.1f, 0.5f, 1.24f, 0.28f, 0.1f, Stain);
    t.block(0, -0.14f, 0.6f, 1.08f, 0.17f, 0.025f, Whitewash);
    for (int i = 0; i < 11; i++) t.block(-0.48f + 0.096f * float(i), -0.1f, 0.62f, 0.045f, 0.1f, 0.02f, Coal);
    for (const float s : {-1.f, 1.f}) {
      t.block(s * 0.56f, -0.18f, 0, 0.09f, 0.1f, 0.5f, Stain);
      t.rod({s * 0.42f, -0.06f, 0.96f}, {s * 0.42f, -0.2f, 0.96f}, 0.015f, Brass);
      t.cap({s * 0.42f, -0.2f, 0.98f}, {s * 0.42f, -0.2f, 1.08f}, 0.025f, 0.02f, Lamp);
    }
    t.block(0, -0.06f, 0.8f, 0.5f, 0.02f, 0.26f, Linen);
    t.block(0, 0.08f, 1.2f, 1.32f, 0.36f, 0.05f, Stain);
  });
  kinds.moving("prop_pianist_v0", 6, [](Thing& t, int frame) {
    Person p("PIANIST");
    p.skin("fair").hair(Hair::Sides, "ash").top("linen").vest("wine", "linen").legs("ink", "ink").with(braces("ink"));
    const float beat = std::sin(float(frame) * Pi / 3);
    const Model body = Build(p, {.throwSide = 0.05f * beat, .twist = 0.18f * beat, .both = 0.6f});
    for (Solid s : body.p) {
      // From behind, sitting: what lies under the belt is left to the stool.
      s.Move([](V3 v) { return TurnZ(v, Pi) + V3{0, 0, -0.06f}; });
      if (s.a.z > 0.3f) t.p.push_back(s);
    }
    t.disc({0, 0, 0.3f}, 0.2f, 0.03f, Stain);
    for (const float s : {-1.f, 1.f}) t.rod({s * 0.14f, 0, 0.28f}, {s * 0.17f, 0, 0}, 0.026f, Stain);
  });
  const Person first = Dancer("brick", "fair", "ink"), second = Dancer("denim", "brown", "rust"),
               third = Dancer("teal", "tan", "ink"), fourth = Dancer("wine", "fair", "straw");
  kinds.moving("prop_dancer_v0", 6, [=](Thing& t, int frame) { Dance(t, first, frame); });
  kinds.moving("prop_dancer_v1", 6, [=](Thing& t, int frame) { Dance(t, second, frame); });
  kinds.moving("prop_dancerb_v0", 6, [=](Thing& t, int frame) { Dance(t, third, frame); });
  kinds.moving("prop_dancerc_v0", 6, [=](Thing& t, int frame) { Dance(t, fourth, (frame + 1) % 6); });
  kinds.add("prop_longtable_v0", [](Thing& t) {  // laid for a feast
    for (const float x : {-0.62f, 0.f, 0.62f}) {
      for (const float s : {-0.13f, 0.13f}) t.post(x + s, 0.4f, 0.3f, 0.65f, 0.03f, Stain);
      for (const float z : {0.74f, 0.9f}) t.block(x, 0.4f, z, 0.26f, 0.03f, 0.07f, Stain);
    }
    for (const float x : {-0.88f, 0.88f}) {
      for (const float y : {-0.2f, 0.2f}) t.post(x, y, 0, 0.48f, 0.05f, Stain);
    }
    t.block(0, 0, 0.46f, 2.04f, 0.66f, 0.06f, Plank);
    // Its cloth hangs to the ground: over a gap between far legs the table would seem to float above its shadow.
    const int cloth = Ramp("town.accent");
    t.block(0, -0.01f, 0.515f, 1.7f, 0.68f, 0.015f, cloth);
    t.block(0, -0.34f, 0.09f, 1.7f, 0.03f, 0.44f, cloth);
    for (int i = 0; i < 7; i++) {
      const float x = 0.26f * float(i - 3);
      t.cap({x, -0.345f, 0.44f}, {x, -0.36f, 0.13f}, 0.015f, 0.045f, cloth);
    }
    for (const float x : {-0.62f, 0.62f}) {
      for (const float y : {-0.15f, 0.17f}) {
        t.disc({x, y, 0.54f}, 0.12f, 0.01f, Whitewash);
        t.ell({x, y, 0.56f}, {0.06f, 0.05f, 0.03f}, y > 0 ? Ramp("town.plant") : Copper);
      }
    }
    t.disc({0, 0, 0.54f}, 0.24f, 0.012f, Steel);
    t.ell({0, 0, 0.63f}, {0.16f, 0.12f, 0.1f}, Copper);
    for (const float s : {-1.f, 1.f}) t.cap({s * 0.1f, -0.08f, 0.64f}, {s * 0.2f, -0.1f, 0.72f}, 0.045f, 0.02f, Copper);
    t.bottle(-0.34f, 0.06f, 0.53f, Glass, 1.1f);
    t.bottle(0.36f, 0.1f, 0.53f, Glass, 1.1f);
  });
}

void RailYards(Kinds& kinds) {
  kinds.add("prop_boxcar_v0", [](Thing& t) {
    const int rust = Ramp("desert.accent");
    t.planks(0, 0.05f, 0.42f, 3.1f, 0.7f, 1.35f, rust, 0.17f);
    t.block(0, 0.05f, 1.77f, 3.24f, 0.84f, 0.08f, Stain);
    t.block(0, 0.05f, 0.34f, 3.24f, 0.76f, 0.1f, Iron);
    t.block(-0.2f, -0.31f, 0.5f, 0.86f, 0.04f, 1.16f, Coal);
    t.planks(0.28f, -0.35f, 0.48f, 0.86f, 0.05f, 1.2f, Stain, 0.14f);
    t.rod({-0.15f, -0.39f, 0.52f}, {0.66f, -0.39f, 1.62f}, 0.03f, Iron);
    t.rod({-0.7f, -0.34f, 1.72f}, {0.8f, -0.34f, 1.72f}, 0.025f, Iron);
    for (const float x : {-1.2f, -0.76f, 0.76f, 1.2f}) t.wheel({x, -0.28f, 0.2f}, 0.2f, Iron, 6);
    for (int i = 0; i < 6; i++)
      t.rod({1.2f, -0.33f, 0.5f + 0.2f * float(i)}, {1.44f, -0.33f, 0.5f + 0.2f * float(i)}, 0.018f, Iron);
  });
  kinds.add("prop_coalpile_v0", [](Thing& t) {
    t.ell({0, 0, 0.12f}, {0.54f, 0.3f, 0.36f}, Coal);
    for (int i = 0; i < 26; i++) {
      const float a = float(i) * 2.4f, r = 0.11f * std::sqrt(float(i));
      t.box({std::cos(a) * r, std::sin(a) * r * 0.55f - 0.06f, 0.52f - r * 0.72f}, {0.045f, 0.04f, 0.04f}, 0.03f, Coal,
            a);
    }
  });
  kinds.add("prop_signal_v0", [](Thing& t) {
    t.cone({0, 0, 0}, 0.12f, 0.06f, 0.16f, Iron);
    t.rod({0, 0, 0.1f}, {0, 0, 2.5f}, 0.045f, Iron);
    t.block(0.36f, -0.06f, 2.2f, 0.64f, 0.03f, 0.17f, Brass);
    t.block(0.54f, -0.08f, 2.2f, 0.07f, 0.02f, 0.17f, Coal);
    t.ball({0, 0, 2.56f}, 0.06f, Iron);
    t.ball({-0.11f, -0.05f, 2.1f}, 0.075f, Lamp);
    for (int i = 0; i < 8; i++)
      t.rod({-0.08f, -0.04f, 0.4f + 0.2f * float(i)}, {0.08f, -0.04f, 0.4f + 0.2f * float(i)}, 0.012f, Iron);
  });
  kinds.add("prop_hydrant_v0", [](Thing& t) {
    const int green = Ramp("city.accent");
    t.disc({0, 0, 0.04f}, 0.17f, 0.03f, green);
    t.cone({0, 0, 0.05f}, 0.125f, 0.11f, 0.36f, green);
    t.ell({0, 0, 0.43f}, {0.13f, 0.13f, 0.1f}, green);
    t.ball({0, 0, 0.55f}, 0.04f, Brass);
    for (const float s : {-1.f, 1.f}) t.rod({s * 0.1f, 0, 0.3f}, {s * 0.17f, 0, 0.3f}, 0.05f, Brass);
    t.rod({0, -0.1f, 0.26f}, {0, -0.15f, 0.26f}, 0.05f, Brass);
  });
  kinds.add("prop_newsstand_v0", [](Thing& t) {
    const int body = Ramp("hub.wall"), green = Ramp("city.accent");
    t.planks(0, 0.1f, 0, 1.3f, 0.4f, 1.24f, body, 0.2f);
    t.block(0, -0.12f, 0.62f, 1.2f, 0.04f, 0.5f, Felt);
    t.block(0, -0.2f, 0.5f, 1.34f, 0.24f, 0.05f, Plank);
    for (int i = 0; i < 5; i++) t.block(-0.44f + 0.22f * float(i), -0.32f, 0.16f, 0.17f, 0.02f, 0.32f, Linen);
    for (int i = 0; i < 5; i++) {
      for (int k = 0; k < 3; k++)
        t.block(-0.44f + 0.22f * float(i), -0.335f, 0.22f + 0.08f * float(k), 0.12f, 0.01f, 0.025f, Coal);
    }
    for (int i = 0; i < 7; i++) {
      const float x = -0.6f + 0.2f * float(i);
      t.cap({x, 0, 1.4f}, {x, -0.42f, 1.16f}, 0.1f, 0.1f, i % 2 ? Linen : green);
    }
  });
}

void CartsAndBoats(Kinds& kinds) {
  for (const bool ore : {true, false}) {
    const std::string cart = ore ? "prop_trackcart_mine_" : "prop_trackcart_city_";
    for (const bool across : {true, false}) {
      const std::string name = cart + (across ? "h" : "v");
      const auto make = across ? Cart : CartAlong;
      kinds.parts(name, {{"_b", [=](Thing& t) { make(t, ore, false, true, 0); }},
                         {"_f0", [=](Thing& t) { make(t, ore, true, false, 0); }},
                         {"_f1", [=](Thing& t) { make(t, ore, true, false, 1); }}});
    }
    kinds.add(ore ? "prop_minecart_v0" : "prop_railcart_v0", [=](Thing& t) { WholeCart(t, ore); });
  }
  kinds.parts("prop_boat",
              {{"_b", [](Thing& t) { Boat(t, false, true); }}, {"_f", [](Thing& t) { Boat(t, true, false); }}});
  kinds.add("prop_boat_v0", [](Thing& t) { Boat(t, true, true); });
}

void Mines(Kinds& kinds) {
  const int timber = Ramp("mine.stone"), blue = Ramp("mine.wall"), silver = Ramp("mine.accent");
  kinds.add("prop_beam_v0", [=](Thing& t) {
    t.post(0, 0, 0, 1.6f, 0.13f, timber);
    t.block(0, 0, 1.6f, 0.62f, 0.3f, 0.14f, timber).pat = Pattern::Grain;
    t.block(0.04f, -0.08f, 1.56f, 0.2f, 0.1f, 0.06f, Plank);
  });
  kinds.add("prop_liftcage_v0", [=](Thing& t) {
    for (const float x : {-0.58f, 0.58f}) t.post(x, -0.2f, 0, 1.9f, 0.06f, timber);
    t.block(0, 0, 1.86f, 1.36f, 0.4f, 0.12f, timber);
    t.block(0, 0.14f, 0.06f, 1.04f, 0.04f, 1.3f, Coal);
    t.frame(0, -0.16f, 0.04f, 1.04f, 1.36f, 0.06f, Iron);
    for (int i = -3; i <= 3; i++) {
      t.rod({0.15f * float(i) - 0.12f, -0.18f, 0.1f}, {0.15f * float(i) + 0.12f, -0.18f, 1.34f}, 0.014f, Iron);
      t.rod({0.15f * float(i) + 0.12f, -0.18f, 0.1f}, {0.15f * float(i) - 0.12f, -0.18f, 1.34f}, 0.014f, Iron);
    }
    t.wheel({0, -0.1f, 2.2f}, 0.26f, Iron, 6);
    t.rod({0.02f, -0.1f, 1.9f}, {0.02f, -0.1f, 1.4f}, 0.018f, Steel);
  });
  kinds.variants("prop_orepile", 2, [=](Thing& t, int v) {
    for (int i = 0; i < 19; i++) {  // the lowest lie on the ground
      const float a = float(i) * 2.4f, r = 0.105f * std::sqrt(float(i)), size = 0.07f + 0.015f * float(i * 5 % 4);
      t.box({std::cos(a) * r, std::sin(a) * r * 0.55f, std::max(0.05f, 0.42f - r)}, {size, 0.08f, 0.07f}, 0.025f,
            i % 4 == 1 ? silver : blue, a);
    }
    if (!v) return;
    t.rod({0.1f, -0.1f, 0.3f}, {0.46f, -0.1f, 0.92f}, 0.024f, Plank);
    t.ell({0.04f, -0.16f, 0.24f}, {0.1f, 0.04f, 0.12f}, Steel);
  });
  kinds.variants("prop_stalagmite", 2, [=](Thing& t, int v) {
    const float s = v ? -1.f : 1.f;
    t.cone({s * -0.08f, 0, 0}, 0.24f, 0.02f, 1.2f, blue).pat = Pattern::Grain;
    t.cone({s * 0.2f, -0.06f, 0}, 0.16f, 0.02f, 0.68f, blue).pat = Pattern::Grain;
    t.cone({s * -0.3f, 0.02f, 0}, 0.13f, 0.02f, 0.46f, blue).pat = Pattern::Grain;
    t.ell({0, 0, 0.03f}, {0.42f, 0.26f, 0.1f}, blue);
  });
  const auto pick = [](Thing& t, V3 foot, V3 head) {
    t.rod(foot, head, 0.022f, Plank);
    t.cap(head + V3{0, 0, 0.02f}, head + V3{-0.25f, 0, -0.13f}, 0.055f, 0.015f, Steel);
    t.cap(head + V3{0, 0, 0.02f}, head + V3{0.25f, 0, -0.13f}, 0.055f, 0.015f, Steel);
  };
  kinds.add("prop_pickrack_v0", [=](Thing& t) {
    for (const float x : {-0.5f, 0.5f}) t.post(x, 0, 0, 0.6f, 0.045f, Plank);
    t.block(0, 0, 0.46f, 1.1f, 0.06f, 0.08f, Stain);
    for (const float x : {-0.28f, 0.28f}) pick(t, {x, -0.08f, 0.04f}, {x, -0.06f, 1.0f});
  });
  kinds.add("prop_toolbench_v0", [](Thing& t) {
    for (const float x : {-0.58f, 0.58f}) t.block(x, 0, 0, 0.1f, 0.34f, 0.5f, Plank);
    t.courses(0, 0, 0.5f, 1.4f, 0.44f, 0.07f, Plank, 0.14f);
    t.courses(0, 0.18f, 0.56f, 1.4f, 0.04f, 0.36f, Board, 0.12f);
    t.block(-0.5f, -0.1f, 0.57f, 0.12f, 0.14f, 0.12f, Iron);
    t.rod({-0.58f, -0.2f, 0.62f}, {-0.42f, -0.2f, 0.62f}, 0.015f, Steel);
    t.block(0.02f, 0.14f, 0.7f, 0.4f, 0.02f, 0.1f, Steel);
    t.rod({0.26f, 0.12f, 0.75f}, {0.36f, 0.12f, 0.78f}, 0.035f, Stain);
    t.rod({0.3f, -0.1f, 0.6f}, {0.56f, -0.06f, 0.6f}, 0.02f, Stain);
    t.block(0.3f, -0.1f, 0.57f, 0.07f, 0.14f, 0.07f, Steel);
  });
}

void Forts(Kinds& kinds) {
  kinds.add("prop_cannon", [](Thing& t) { Cannon(t, false); });
  kinds.add("prop_cannon_v0", [](Thing& t) { Cannon(t, false); });
  kinds.add("prop_cannon_fire", [](Thing& t) { Cannon(t, true); });
  kinds.add("prop_cannonballs_v0", [](Thing& t) {
    t.block(0, 0.1f, 0.06f, 0.5f, 0.02f, 0.3f, Coal);
    for (int row = 0; row < 3; row++) {
      for (int i = 0; i < 3 - row; i++) {
        const V3 at{-0.23f + 0.23f * float(i) + 0.115f * float(row), 0, 0.14f + 0.2f * float(row)};
        t.ball(at, 0.112f, Iron);
        t.ball(at + V3{-0.045f, -0.08f, 0.06f}, 0.03f, Whitewash);
      }
    }
    t.block(0, -0.13f, 0, 0.8f, 0.07f, 0.09f, Plank);
    for (const float x : {-0.38f, 0.38f}) t.block(x, 0, 0, 0.07f, 0.3f, 0.13f, Plank);
  });
  kinds.add("prop_dummy_v0", [](Thing& t) {
    t.post(0, 0, 0, 0.6f, 0.045f, Plank);
    t.ell({0, 0, 0.74f}, {0.19f, 0.15f, 0.24f}, ArmyBlue);
    t.rod({-0.4f, 0, 0.86f}, {0.4f, 0, 0.86f}, 0.07f, ArmyBlue);
    for (const float s : {-1.f, 1.f}) {
      for (int i = -1; i < 2; i++)
        t.rod({s * 0.42f, 0, 0.86f}, {s * 0.52f, 0, 0.84f + 0.05f * float(i)}, 0.018f, Straw);
    }
    t.ell({0, 0, 1.16f}, {0.15f, 0.14f, 0.17f}, Sacking).pat = Pattern::Grain;
    t.ring({0, 0, 1.0f}, 0.09f, 0.025f, Straw, 2);
    for (int i = 0; i < 6; i++)
      t.rod({-0.12f + 0.05f * float(i), -0.05f, 0.54f}, {-0.15f + 0.06f * float(i), -0.07f, 0.38f}, 0.018f, Straw);
  });
  kinds.moving("prop_flagpole_v0", 6, [](Thing& t, int frame) {
    const int blueCloth = Ramp("fort.accent");
    t.cone({0, 0, 0}, 0.1f, 0.05f, 0.12f, Rock);
    t.rod({0, 0, 0.05f}, {0, 0, 3.2f}, 0.035f, Whitewash);
    t.ball({0, 0, 3.26f}, 0.055f, Brass);
    for (int i = 0; i < 15; i++) {
      const float u = float(i) / 14, wave = std::sin(u * 7 - float(frame) * Pi / 3) * 0.06f * u;
      for (int k = 0; k < 9; k++) {
        const float v = float(k) / 8 - 0.5f;
        if (u > 0.7f && std::abs(v) < (u - 0.7f) * 1.5f) continue;
        t.ell({0.06f + u * 0.86f, wave * 2, 2.92f + v * 0.5f + wave}, {0.05f, 0.02f, 0.045f},
              std::abs(v) < 0.13f ? Linen : blueCloth);
      }
    }
  });
  kinds.joining("prop_palisade_v0", [](Thing& t) {
    const int log = Ramp("fort.wall");
    for (int i = -1; i < 5; i++) {
      const float x = -0.375f + 0.25f * float(i), h = 1.05f + 0.05f * float((i + 4) * 3 % 4);
      t.cone({x, 0, 0}, 0.12f, 0.115f, h, log).pat = Pattern::Grain;
      t.cone({x, 0, h}, 0.115f, 0.01f, 0.22f, log);
    }
    t.block(0, -0.115f, 0.6f, 1.4f, 0.05f, 0.08f, Straw);
  });
  kinds.add("prop_watchtower_v0", [](Thing& t) {
    const int log = Ramp("fort.wall");
    for (const float x : {-0.5f, 0.5f}) {
      for (const float y : {-0.26f, 0.26f}) t.rod({x * 1.12f, y, 0}, {x, y, 3.0f}, 0.055f, log);
    }
    for (const float s : {-1.f, 1.f}) t.rod({s * 0.54f, -0.28f, 0.2f}, {-s * 0.5f, -0.28f, 1.7f}, 0.03f, log);
    t.courses(0, 0, 1.86f, 1.3f, 0.76f, 0.08f, Plank, 0.13f);
    t.planks(0, -0.34f, 1.94f, 1.24f, 0.05f, 0.42f, log, 0.13f);
    t.roof({0, 0, 2.96f}, 0.74f, 0.5f, 0.4f, Stain);
    for (const float x : {0.12f, 0.32f}) t.rod({x, -0.42f, 0}, {x, -0.4f, 1.9f}, 0.02f, Plank);
    for (int i = 0; i < 9; i++)
      t.rod({0.12f, -0.42f, 0.12f + 0.2f * float(i)}, {0.32f, -0.42f, 0.12f + 0.2f * float(i)}, 0.018f, Plank);
  });
}

}  // namespace

void Works(Kinds& kinds) {
  for (const auto fill : {Saloons, RailYards, CartsAndBoats, Mines, Forts}) fill(kinds);
}

}  // namespace Forge
