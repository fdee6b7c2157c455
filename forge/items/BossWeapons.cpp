// The weapons of bosses. Shots leave at a fixed point, so the pivot, which lies in the hand, is measured back from the
// muzzle at the right edge of the picture.
#include "forge/items/BossWeapons.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <sstream>

#include "forge/people/PersonModel.h"

namespace Forge {

namespace {

constexpr const char* Group = "bosses";
constexpr int Scale = 2;  // bosses are shown at twice the size, so they are drawn with twice the pixels
constexpr float PerUnit = 32 * Scale;

struct Tip {
  float x, y;  // from the grip, to the right and up
};

// Weapons that riders have, too.
struct Shared {
  const char *id, *art;
  Tip tip;
  int repeated = 0;  // a column of pixels that is repeated to make it longer
};
constexpr Shared SharedArt[] = {
    {"peacemaker", "peacemaker", {13, 3.6f}},
    {"navycolt", "navycolt", {14, 3.6f}},
    {"schofield", "schofield", {15, 3.6f}},
    {"lemat", "lemat", {14, 3.6f}},
    {"ladyluck", "ladyluck", {15, 3.6f}},
    {"derringer", "derringer", {7, 1.8f}},
    {"winchester", "winchester", {25, 3.1f}},
    {"sharps", "sharps", {25, 3.6f}},
    {"shotgun", "shotgun", {23, 3.1f}},
    {"coachgun", "coachgun", {17, 3.1f}},
    {"blunderbuss", "blunderbuss", {22, 2.5f}},
    {"gatling", "gatling", {24, 2.5f}},
    {"cannon", "cannon", {22, 2}},
    {"bowie", "bowie", {22, 1.1f}, 10},
    {"knife", "throwknife", {18, 1.1f}, 7},
    {"hatchet", "hatchet", {17, 0.3f}, 5},
    {"pickaxe", "pickaxe", {22, 1.1f}, 5},
    {"rod", "rod", {25, 1.8f}},
};

float MuzzleRow(const Canvas& c) {
  float sum = 0, n = 0;
  for (int y = 0; y < c.h; y++) {
    if (!c.Get(c.w - 1, y).Opaque() && !c.Get(c.w - 2, y).Opaque()) continue;
    sum += float(y) + 0.5f;
    n++;
  }
  return n > 0 ? sum / n : float(c.h) / 2;
}

// Blued steel instead of silver, which does not show against its owner's white coat.
Canvas Blued(Canvas c) {
  c.Fill([&](int x, int y) {
    const Ink ink = c.Get(x, y);
    return ink.ramp == Ramp("i.silver") ? Ink{Ramp("i.blued"), std::max(0, ink.step - 1)} : ink;
  });
  return c;
}

// Bosses hold their weapons further from the body than riders do, so the weapons are longer.
Canvas Lengthened(const Canvas& c, const Shared& shared) {
  constexpr int held = 3;  // pixels of the weapon behind the middle of the hand
  const int by = shared.repeated ? std::max(0, int(shared.tip.x) + held - c.w) : 0;
  Canvas longer(c.w + by, c.h);
  longer.Fill([&](int x, int y) { return c.Get(x < shared.repeated ? x : std::max(shared.repeated, x - by), y); });
  return longer;
}

void AddHeld(Engine::PackWriter& writer, const std::string& name, const Canvas& c, Tip tip, float row) {
  const float x = (float(c.w) - tip.x) * Scale, y = (row + tip.y) * Scale;
  Add(writer, name, c.Scaled2x().ToOutlinedImage(), x + 1, y + 1, Group, PerUnit);
}

// Weapons that only bosses have. The right edge of the canvas is the tip.
void AddOwn(Engine::PackWriter& writer, const char* id, int w, int h, float row, Tip tip,
            const std::function<void(Canvas&)>& paint) {
  Canvas c(w, h);
  paint(c);
  AddHeld(writer, std::string("bw_") + id, c, tip, row);
}

void Long(Engine::PackWriter& writer) {
  const int wood = Ramp("i.wood"), blued = Ramp("i.blued"), silver = Ramp("i.silver"), iron = Ramp("i.iron"),
            fire = Ramp("i.fire"), black = Ramp("i.black"), brass = Ramp("i.brass"), bone = Ramp("i.bone"),
            red = Ramp("i.red"), plum = Ramp("i.plum"), indigo = Ramp("i.indigo"), smoke = Ramp("i.smoke"),
            leather = Ramp("i.leather"), gold = Ramp("i.gold");
  AddOwn(writer, "bayonet", 44, 9, 2.5f, {36, 2.5f}, [&](Canvas& c) {
    c.Line(1, 7, 10, 3.5f, {wood, 2}, 3.4f);
    c.Rect(8, 3, 16, 2, {wood, 2});
    c.Rect(8, 3, 16, 1, {wood, 3});
    c.Rect(9, 1, 21, 2, {blued, 2});
    c.Rect(9, 1, 21, 1, {blued, 3});
    c.Rect(11, 5, 3, 1, {iron, 3});
    c.Rect(29, 2, 14, 1, {silver, 3});
    c.Rect(29, 3, 11, 1, {silver, 2});
    c.Set(43, 2, {silver, 4});
  });
  AddOwn(writer, "brand", 40, 9, 4.5f, {35, 0}, [&](Canvas& c) {
    c.Rect(0, 3, 9, 3, {wood, 2});
    c.Rect(0, 3, 9, 1, {wood, 3});
    c.Rect(9, 4, 24, 1, {iron, 3});
    for (int i = 0; i < 9; i++) {
      const float a = -2.2f + float(i) * 0.55f;
      c.Circle(36 + std::cos(a) * 2.8f, 4.5f + std::sin(a) * 3.2f, 1, {fire, 2 + i % 2});
    }
    c.Set(39, 4, {fire, 4});
  });
  AddOwn(writer, "cane", 24, 4, 2, {19, 0}, [&](Canvas& c) {
    c.Rect(3, 1, 21, 2, {black, 2});
    c.Rect(3, 1, 21, 1, {black, 3});
    c.Circle(2, 2, 2, {silver, 3});
    c.Set(22, 1, {silver, 3});
  });
  AddOwn(writer, "censer", 31, 12, 6, {31, 0}, [&](Canvas& c) {
    for (int x = 0; x < 21; x += 2) c.Rect(x, 5 + x / 2 % 2, 2, 1, {brass, 3});
    c.Circle(25.5f, 6, 5, {brass, 2});
    c.Circle(24.5f, 5, 3.4f, {brass, 3});
    c.Rect(25, 1, 1, 10, {brass, 1});
    for (const int y : {4, 7}) c.Set(28, y, {fire, 3});
    c.Set(27, 5, {fire, 4});
    c.Rect(29, 0, 1, 2, {smoke, 3});
  });
  AddOwn(writer, "flag", 46, 17, 8.5f, {42, 2.6f}, [&](Canvas& c) {
    c.Rect(0, 8, 46, 1, {wood, 3});
    c.Rect(0, 9, 46, 1, {wood, 1});
    c.Fill([&](int x, int y) {
      if (x < 20 || x > 42 || y < 10 || y > 16) return Ink{};
      return x == 20 || x == 42 || y == 16 ? Ink{gold, 3} : Ink{indigo, 2 + (x / 4 % 2)};
    });
    c.Circle(31, 13, 2.4f, {bone, 3});
    c.Circle(31.4f, 13, 1.1f, {indigo, 2});
    c.Rect(44, 8, 2, 2, {brass, 4});
  });
  AddOwn(writer, "forceps", 28, 8, 4, {23, 0}, [&](Canvas& c) {
    c.Line(0, 1, 14, 4, {silver, 2}, 1.4f);
    c.Line(0, 7, 14, 4, {silver, 3}, 1.4f);
    c.Circle(14, 4, 1.5f, {silver, 4});
    c.Line(14, 4, 27, 2, {silver, 3}, 1.2f);
    c.Line(14, 4, 27, 6, {silver, 2}, 1.2f);
    c.Rect(25, 3, 2, 2, {bone, 4});
    c.Set(27, 4, {silver, 4});
  });
  AddOwn(writer, "parasol", 40, 7, 3.5f, {34, 0.5f}, [&](Canvas& c) {
    c.Line(0, 3.5f, 10, 3.5f, {wood, 3}, 1.2f);
    c.Fill([&](int x, int y) {
      const float wide = 3.2f * std::sin(Pi * std::min(1.f, float(x - 9) / 30 + 0.15f));
      return x > 8 && x < 38 && std::abs(float(y) - 3) < wide ? Ink{plum, y < 3 ? 3 : y == 3 ? 2 : 1} : Ink{};
    });
    c.Rect(9, 1, 2, 5, {bone, 4});
    c.Rect(37, 3, 3, 1, {silver, 4});
  });
  AddOwn(writer, "parasol_open", 34, 35, 17.5f, {30, -0.3f}, [&](Canvas& c) {
    c.Rect(0, 17, 34, 1, {wood, 3});
    c.Fill([&](int x, int y) {
      const float dx = float(x) - 16, dy = float(y) - 17, r = std::hypot(dx * 1.06f, dy);
      if (dx < 0 || r > 17) return Ink{};
      if (r > 15.4f) return Ink{bone, 4};
      const float rib = std::fmod(std::atan2(dy, dx) * 4 + 20, 1.57f);
      return Ink{plum, rib < 0.2f ? 1 : dy < -4 ? 3 : 2};
    });
    c.Rect(32, 17, 2, 1, {silver, 4});
  });
  AddOwn(writer, "staff", 44, 11, 5.5f, {40, 0}, [&](Canvas& c) {
    for (int x = 0; x < 38; x++)
      c.Rect(x, 5 + int(std::nearbyint(std::sin(float(x) * 0.3f))), 1, 2, {wood, x % 5 == 0 ? 3 : 2});
    c.Circle(39, 5.5f, 3.4f, {bone, 3});
    c.Rect(41, 5, 3, 2, {bone, 4});
    c.Set(39, 5, {black, 0});
    c.Line(37, 3, 33, 0.5f, {bone, 2}, 1.1f);
    c.Line(37, 8, 33, 10.5f, {bone, 2}, 1.1f);
    c.Rect(29, 7, 2, 3, {red, 2});
  });
  AddOwn(writer, "torch", 41, 11, 5.5f, {36, 0.3f}, [&](Canvas& c) {
    c.Rect(0, 4, 26, 3, {wood, 2});
    c.Rect(0, 4, 26, 1, {wood, 3});
    c.Rect(24, 3, 7, 5, {black, 2});
    c.Fill([&](int x, int y) {
      const float u = float(x - 28) / 13, v = std::abs(float(y) - 5) / (4.8f * (1 - u) + 0.6f);
      return u < 0 || v > 1 ? Ink{} : Ink{fire, v < 0.4f && u < 0.7f ? 4 : v < 0.75f ? 3 : 2};
    });
  });
  AddOwn(writer, "truncheon", 28, 5, 2.5f, {24, 0}, [&](Canvas& c) {
    c.Rect(1, 1, 26, 3, {black, 2});
    c.Rect(1, 1, 26, 1, {black, 3});
    c.Rect(26, 1, 2, 3, {brass, 3});
    c.Rect(3, 4, 3, 1, {leather, 3});
  });
}

// A sabre, painted at its final resolution, since its curve gets jagged when it is enlarged.
void Sabre(Engine::PackWriter& writer) {
  constexpr int grip = 4, guard = 13, point = grip + 25 * Scale;
  constexpr float hand = 12.5f, rises = 3.3f * Scale;
  const int silver = Ramp("i.silver"), gold = Ramp("i.gold"), leather = Ramp("i.leather");
  Canvas c(point, 20);
  c.Fill([&](int x, int y) {
    const float along = float(x - guard) / float(point - guard), half = 2.3f - 1.5f * along * along;
    const float off = float(y) + 0.5f - hand - 5 * along * (1 - along) + rises * along * along;
    return along < 0 || std::abs(off) > half ? Ink{} : Ink{silver, off < -half / 3 ? 4 : off < half / 2 ? 3 : 2};
  });
  c.Rect(1, 11, guard - 1, 3, {leather, 2});
  c.Rect(1, 11, guard - 1, 1, {leather, 4});
  c.Rect(guard - 1, 8, 2, 9, {gold, 3});
  c.Line(1, 13, 3, 17, {gold, 3}, 1.5f);
  c.Line(3, 17, float(guard), 17, {gold, 2}, 1.5f);
  Add(writer, "bw_sabre", c.ToOutlinedImage(), grip + 1, hand + 1, Group, PerUnit);
}

// Five cards. Each has an outline, since together they look like a white blob otherwise.
void Cards(Engine::PackWriter& writer) {
  constexpr int grip = 4, held = 5;
  constexpr float hand = 26, low = 6, high = 29, half = 7, apart = 0.38f;
  const int bone = Ramp("i.bone"), red = Ramp("i.red"), black = Ramp("i.black");
  Canvas c(38, 52);
  c.Fill([&](int x, int y) {
    const float dx = float(x - grip) + 0.5f, dy = float(y) + 0.5f - hand;
    for (int i = held - 1; i >= 0; i--) {
      const float turn = apart * float(i - held / 2), along = dx * std::cos(turn) + dy * std::sin(turn),
                  across = dy * std::cos(turn) - dx * std::sin(turn);
      if (along < low || along > high || std::abs(across) > half) continue;
      if (along < low + 1 || along > high - 1 || std::abs(across) > half - 1) return Ink{black, 1};
      const bool corner = std::hypot(along - 24, across + 3) < 1.8f, middle = std::hypot(along - 17, across) < 2.6f;
      return corner || middle ? Ink{i % 2 ? black : red, 2} : Ink{bone, across < 2 ? 4 : 3};
    }
    return Ink{};
  });
  Add(writer, "bw_cards", c.ToOutlinedImage(), grip + 1, hand + 1, Group, PerUnit);
}

void InTheFist(Engine::PackWriter& writer) {
  const int wood = Ramp("i.wood"), silver = Ramp("i.silver"), iron = Ramp("i.iron"), fire = Ramp("i.fire"),
            black = Ramp("i.black"), brass = Ramp("i.brass"), bone = Ramp("i.bone"), red = Ramp("i.red"),
            green = Ramp("i.green"), glass = Ramp("i.glass"), cloth = Ramp("i.cloth"), gold = Ramp("i.gold"),
            leather = Ramp("i.leather"), indigo = Ramp("i.indigo"), poison = Ramp("i.poison"), smoke = Ramp("i.smoke");
  const auto held = [&](const char* id, int w, int h, const std::function<void(Canvas&)>& paint) {
    Canvas c(w, h);
    paint(c);
    AddCentred(writer, std::string("bw_c_") + id, c.Scaled2x().ToOutlinedImage(), Group, PerUnit);
  };
  held("bait", 11, 11, [&](Canvas& c) {
    c.Puffs({{5, 6, 4, leather, 0}});
    c.Line(8, 3, 10, 1, {silver, 3}, 1.4f);
    c.Set(10, 3, {silver, 2});
  });
  held("bottle", 8, 13, [&](Canvas& c) {
    c.Rect(1, 6, 6, 7, {green, 2});
    c.Rect(1, 6, 2, 6, {green, 4});
    c.Rect(3, 3, 2, 3, {green, 3});
    c.Rect(3, 1, 2, 2, {fire, 3});
    c.Rect(4, 0, 1, 1, {fire, 4});
  });
  held("dynamite", 6, 13, [&](Canvas& c) {
    c.Rect(1, 4, 4, 9, {red, 2});
    c.Rect(1, 4, 1, 9, {red, 4});
    c.Rect(1, 8, 4, 1, {bone, 3});
    c.Rect(3, 2, 1, 2, {cloth, 3});
    c.Rect(3, 0, 2, 2, {fire, 4});
  });
  held("ether", 8, 12, [&](Canvas& c) {
    c.Circle(4, 8, 3.8f, {glass, 2});
    c.Circle(3, 7, 2, {glass, 4});
    c.Rect(3, 2, 2, 3, {glass, 3});
    c.Rect(3, 0, 2, 2, {indigo, 3});
  });
  held("keg", 19, 13, [&](Canvas& c) {
    c.Rect(1, 2, 17, 10, {wood, 2});
    c.Rect(1, 2, 17, 3, {wood, 3});
    for (const int x : {4, 13}) c.Rect(x, 2, 2, 10, {red, 2});
    c.Rect(15, 0, 1, 2, {cloth, 3});
    c.Set(16, 0, {fire, 4});
  });
  held("lantern", 9, 13, [&](Canvas& c) {
    c.Rect(3, 0, 3, 1, {iron, 3});
    c.Rect(1, 2, 7, 2, {iron, 2});
    c.Rect(2, 4, 5, 6, {fire, 3});
    c.Rect(3, 5, 3, 4, {fire, 4});
    c.Rect(1, 10, 7, 2, {iron, 2});
    for (const int x : {1, 7}) c.Rect(x, 3, 1, 8, {iron, 3});
  });
  held("loop", 20, 9, [&](Canvas& c) {
    c.Fill([&](int x, int y) {
      const float r = std::hypot((float(x) - 9.5f) / 9.6f, (float(y) - 4) / 4.2f);
      return r < 1 && r > 0.74f ? Ink{cloth, y < 4 ? 3 : 2 + x % 2} : Ink{};
    });
  });
  held("moneybag", 11, 13, [&](Canvas& c) {
    c.Puffs({{5.5f, 8, 4.8f, cloth, 0}});
    c.Rect(4, 2, 3, 3, {cloth, 2});
    c.Rect(3, 1, 5, 1, {gold, 3});
    c.Rect(4, 7, 3, 3, {gold, 2});
  });
  held("net", 18, 13, [&](Canvas& c) {
    c.Fill([&](int x, int y) {
      const float r = std::hypot((float(x) - 8.5f) / 8.6f, (float(y) - 6) / 5.6f);
      if (r > 1) return Ink{};
      return (x + y) % 3 == 0 || (x - y + 30) % 3 == 0 ? Ink{cloth, 3} : Ink{cloth, 0};
    });
    for (const int x : {2, 7, 12, 15}) c.Rect(x, 11, 2, 2, {iron, 3});
  });
  held("pot", 12, 13, [&](Canvas& c) {
    c.Puffs({{6, 8, 5, black, 0}});
    c.Rect(1, 4, 10, 2, {black, 3});
    c.Rect(3, 4, 6, 1, {poison, 2});
    c.Rect(4, 1, 1, 2, {poison, 4});
    c.Rect(7, 0, 1, 2, {poison, 3});
  });
  held("spike", 6, 13, [&](Canvas& c) {
    c.Rect(0, 0, 6, 2, {iron, 4});
    for (int y = 2; y < 13; y++) c.Rect(2, y, y < 10 ? 2 : 1, 1, {iron, 3});
  });
  held("teacup", 11, 10, [&](Canvas& c) {
    c.Rect(1, 4, 7, 5, {bone, 4});
    c.Rect(1, 4, 7, 1, {indigo, 3});
    c.Rect(2, 8, 5, 1, {bone, 2});
    c.Rect(8, 5, 2, 1, {bone, 3});
    c.Rect(9, 6, 1, 2, {bone, 3});
    c.Rect(3, 1, 1, 2, {smoke, 4});
    c.Rect(5, 0, 1, 2, {smoke, 3});
  });
  held("trap", 13, 12, [&](Canvas& c) {
    c.Fill([&](int x, int y) {
      const float r = std::hypot((float(x) - 6) / 6.4f, (float(y) - 6) / 5.8f);
      return r < 1 && r > 0.76f ? Ink{iron, y < 6 ? 3 : 2} : Ink{};
    });
    for (int i = 0; i < 8; i++)
      c.Set(6.5f + std::cos(float(i) * 0.785f) * 3.8f, 6.5f + std::sin(float(i) * 0.785f) * 3.4f, {silver, 4});
  });

  Canvas mortar(20, 15);
  mortar.Line(9, 11, 13, 3, {black, 2}, 7);
  mortar.Line(8, 10, 12, 2, {black, 3}, 2);
  mortar.Ellipse(13.4f, 2.4f, 3.6f, 2, {black, 0});
  mortar.Rect(2, 10, 6, 5, {wood, 3});
  mortar.Rect(12, 10, 6, 5, {wood, 2});
  mortar.Rect(2, 14, 16, 1, {wood, 1});
  mortar.Rect(9, 12, 2, 2, {brass, 3});
  AddStanding(writer, "bw_g_mortar", mortar.Scaled2x().ToOutlinedImage(), Group, PerUnit);
}

// An arm in a sleeve of the boss's coat, from the shoulder on the left to the wrist on the right. Its elbow hangs down
// by `bend`.
struct Sleeve {
  static constexpr int Rim = 4 * Scale;
  static constexpr float half = 9 * Scale, bend = 4.5f * Scale;  // half: the upper arm, and the forearm

  const Person& boss;
  float across = std::sqrt(half * half - bend * bend);  // horizontal distance between two joints
  float full = (2.3f + std::min(0.5f, (boss.sizes.arms - 0.8f) * 0.6f) + boss.puff * 0.5f) * Scale;

  Ink At(float x, float y) const {
    float best = 1, along = 0;
    for (const int part : {0, 1}) {
      const float rise = part ? -bend : bend, fromX = part ? across : 0, fromY = part ? bend : 0;
      const float t = std::clamp(((x - fromX) * across + (y - fromY) * rise) / (half * half), 0.f, 1.f);
      const float at = (float(part) + t) * half, thick = Thick(at);
      const float dx = x - fromX - across * t, dy = y - fromY - rise * t;
      const float off = std::hypot(dx, dy) / thick;
      if (off < std::abs(best)) best = dy < 0 ? -off : off, along = at;
    }
    if (std::abs(best) >= 1) return {};
    const bool bare = Bare(along), cuff = !bare && Cuff(along);
    const bool fold = !bare && std::abs(along - half) < 1.6f * Scale && (int(x + y) & 3) == 0;
    const int step = (best < -0.8f ? 4 : best < -0.2f ? 3 : best < 0.5f ? 2 : 1) - fold;
    const int lining = boss.front >= 0 ? boss.front : boss.torso;
    if (boss.rim >= 0 && !bare && best < -0.7f) return {boss.rim, 4};
    return {bare ? boss.skinMat : cuff ? lining : boss.sleeves, step};
  }
  bool RolledUp() const { return boss.sleeveLength < 0.7f; }
  bool Bare(float along) const { return along > (RolledUp() ? 0.9f : 1.8f) * half; }
  bool Cuff(float along) const { return !RolledUp() && along > 1.6f * half; }
  float Thick(float along) const {
    return Bare(along) ? 1.4f * Scale : Cuff(along) ? 2.1f * Scale : full - along * 0.035f;
  }

  // The upper end lies on the coat, so it has no outline there.
  Engine::Image Painted() const {
    Canvas arm(int(2 * across) + 2 * Rim, int(bend) + 2 * Rim);
    arm.Fill([&](int x, int y) { return At(float(x - Rim) + 0.5f, float(y - Rim) + 0.5f); });
    Engine::Image image = arm.ToOutlinedImage();
    for (int y = 0; y < image.h; y++) {
      for (int x = 0; x < Rim + 1 + Scale; x++) {
        if (!arm.Get(x - 1, y - 1).Opaque()) image.At(x, y) = {};
      }
    }
    return image;
  }
};

Canvas Fist(int skin) {
  Canvas fist(8, 8);
  fist.Circle(4, 4, 3.9f, {skin, 2});
  fist.Circle(3.2f, 3, 2.4f, {skin, 3});
  for (const int y : {2, 4, 6}) fist.Rect(5, y, 3, 1, {skin, 1});  // fingers
  fist.Rect(2, 1, 2, 1, {skin, 4});
  return fist;
}

void Arms(Engine::PackWriter& writer) {
  std::ostringstream grips;
  grips.imbue(std::locale::classic());
  for (const Person& boss : Bosses()) {
    Add(writer, "bw_arm_" + boss.id, Sleeve{boss}.Painted(), Sleeve::Rim + 1, Sleeve::Rim + 1, Group, PerUnit);
    AddCentred(writer, "bw_hand_" + boss.id, Fist(boss.skinMat).ToOutlinedImage(), Group, PerUnit);

    // For each direction: the right and the left hand, lowered and raised, with whether it is in front of him; then his
    // shoulders in each stance.
    grips << boss.id << ' ' << boss.raises;
    for (int direction = 0; direction < 8; direction++) {
      const Facing rests = FacingOf(direction), casts = FacingOf(direction, true);
      const auto tell = [&](const Facing& facing, Vec3 point) {
        const Vec3 at = Project(facing.transform, point);
        grips << ' ' << std::nearbyint(at.x * 10) / 10 << ' ' << std::nearbyint(at.y * 10) / 10;
      };
      const auto tellHands = [&](const Facing& facing, const Hands& hands) {
        for (const Vec3 hand : {hands.right, hands.left}) {
          tell(facing, hand);
          grips << ' ' << (facing.transform(hand).y < 0.03f);
        }
      };
      const Hands low = HandsOf(boss, {.legTurn = rests.legTurn});
      Pose pose = CastingPose(boss);
      pose.legTurn = casts.legTurn;
      const Hands high = HandsOf(boss, pose);
      tellHands(rests, low);
      tellHands(casts, high);
      for (const Stance stance : {Stance::Ready, Stance::RearsUp, Stance::Strikes, Stance::Reels}) {
        pose = FightingPose(boss, stance);
        pose.legTurn = rests.legTurn;
        const Hands arms = HandsOf(boss, pose);
        const Vec3 inside = (arms.leftShoulder - arms.rightShoulder) * 0.125f;  // arms start a little inside the coat
        tell(rests, arms.rightShoulder + inside + Vec3{0, 0, -0.04f});
        tell(rests, arms.leftShoulder - inside + Vec3{0, 0, -0.04f});
      }
    }
    grips << '\n';
  }
  writer.AddBytes("boss_grips", grips.str());
}

}  // namespace

void BossWeapons(Engine::PackWriter& writer, const Paintings& weapons) {
  for (const Shared& shared : SharedArt) {
    const std::string art = std::string("wp_") + shared.art, name = std::string("bw_") + shared.id;
    const auto look = [&](const Canvas& c) { return art == "wp_schofield" ? Blued(c) : c; };
    const Canvas plain = Lengthened(look(weapons.at(art).canvas), shared);
    const float row = MuzzleRow(plain);
    AddHeld(writer, name, plain, shared.tip, row);
    if (const auto fired = weapons.find(art + "_fire"); fired != weapons.end()) {
      const Canvas shot = look(fired->second.canvas);
      AddHeld(writer, name + "_fire", shot, shared.tip, MuzzleRow(shot));
    }
  }
  Long(writer);
  Sabre(writer);
  Cards(writer);
  InTheFist(writer);
  Arms(writer);
}

}  // namespace Forge
