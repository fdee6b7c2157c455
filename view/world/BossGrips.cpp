#include "view/world/BossGrips.h"

#include <algorithm>
#include <locale>
#include <map>
#include <sstream>

#include "engine/Texture.h"
#include "sim/content/EnemyDef.h"
#include "sim/enemies/InHand.h"
#include "sim/world/Enemy.h"
#include "view/base/Art.h"

namespace Dravo::View {

namespace {

constexpr float StaffLeans = 13;  // degrees, away from his face

struct Butt {
  std::string_view pistol;
  Vec2 fist;
};
constexpr Butt Butts[] = {{InHand::Peacemaker, {-6.5f, -2.5f}}, {InHand::NavyColt, {-5.5f, -2}},
                          {InHand::LeMat, {-8, -4.5f}},         {InHand::Schofield, {-2.5f, -3}},
                          {InHand::LadyLuck, {1, -2}},          {InHand::Derringer, {-8, -5}}};

const Butt* ButtOf(std::string_view weapon) {
  const auto* found =
      std::find_if(std::begin(Butts), std::end(Butts), [&](const Butt& butt) { return butt.pistol == weapon; });
  return found == std::end(Butts) ? nullptr : found;
}

bool IsOneOf(std::string_view weapon, std::initializer_list<std::string_view> list) {
  return std::find(list.begin(), list.end(), weapon) != list.end();
}

}  // namespace

bool IsPistol(std::string_view weapon) {
  return ButtOf(weapon) != nullptr;
}
bool IsLongGun(std::string_view weapon) {
  return IsOneOf(weapon, {InHand::Sharps, InHand::Winchester, InHand::Shotgun, InHand::CoachGun, InHand::Blunderbuss,
                          InHand::Bayonet, InHand::Gatling, InHand::Cannon});
}
bool NeedsBothHands(std::string_view weapon) {
  return IsLongGun(weapon) || IsOneOf(weapon, {InHand::Staff, InHand::Pickaxe});
}
bool StandsUpright(std::string_view weapon) {
  return IsOneOf(weapon, {InHand::Staff, InHand::Rod, InHand::Flag});
}
bool IsHot(std::string_view weapon) {
  return IsOneOf(weapon, {InHand::Brand, InHand::Torch, InHand::Censer});
}
bool LiesInFist(std::string_view weapon) {
  return weapon.starts_with("bw_c_") || weapon.starts_with("bw_g_");
}

Vec2 FistOn(std::string_view weapon) {
  const Butt* butt = ButtOf(weapon);
  return butt ? butt->fist : Vec2{};
}

// A little forward of straight down.
float CarryAngle(std::string_view weapon, Vec2 facing, Hand hand) {
  const bool right = hand == Hand::Right;
  if (StandsUpright(weapon)) return right == (facing.y < 0.3f) ? 90 + StaffLeans : 90 - StaffLeans;
  const bool sideways = std::abs(facing.x) > 0.3f;
  const float forward = sideways ? (facing.x < 0 ? -1.f : 1.f) : (facing.y > 0) == right ? 1.f : -1.f;
  if (weapon == InHand::Cane) return 4 * forward - 90;
  if (IsPistol(weapon)) return 22 * forward - 90;
  return std::atan2(-0.62f, (sideways ? 0.9f : 0.3f) * forward) * Rad2Deg;
}

int EighthOf(Vec2 dir) {
  const float degrees = Angle(dir);
  return RoundEven((degrees < 0 ? degrees + 360 : degrees) / 45) % 8;
}

float TurnTo(float from, float to) {
  float turn = std::fmod(to - from + 540, 360.f);
  if (turn < 0) turn += 360;
  return turn - 180;
}

// As the maker of the pictures wrote it down. Each pair is the right side and the left one, in pixels from his feet.
struct BossJoints::Measured {
  int raises = 1;            // 1: the right hand, 2: the left, 3: both
  Joint hands[8][2][2];      // by view; lowered, raised
  Joint shoulders[8][3][2];  // by view and stance
};

// A boss a line: his name, which hands he raises, then x, y and whether it is in front of him for each joint.
const BossJoints::Measured* BossJoints::Find(std::string_view boss) {
  static const std::map<std::string, Measured, std::less<>> all = [] {
    std::map<std::string, Measured, std::less<>> read;
    std::istringstream lines{std::string(Engine::FindBytes("boss_grips"))};
    lines.imbue(std::locale::classic());
    std::string name;
    while (lines >> name) {
      Measured& one = read[name];
      lines >> one.raises;
      const auto readPair = [&](Joint(&pair)[2]) {
        for (Joint& joint : pair) lines >> joint.at.x >> joint.at.y >> joint.front;
      };
      for (int view = 0; view < 8; view++) {
        for (auto& pair : one.hands[view]) readPair(pair);
        for (auto& pair : one.shoulders[view]) readPair(pair);
      }
    }
    return read;
  }();
  const auto found = all.find(boss);
  return found == all.end() ? nullptr : &found->second;
}

BossJoints::BossJoints(const Enemy& boss, Vec2 faces)
    : measured(Find(Art::PersonName(boss.def->sprite))), facing(faces), pixel(float(boss.def->scale) / 32) {}

Joint BossJoints::HandAt(Hand hand, bool raised) const {
  if (measured) {
    const Joint& joint = measured->hands[EighthOf(facing)][raised][size_t(hand)];
    return {joint.at * pixel, joint.front};
  }
  const float side = hand == Hand::Right ? 7.f : -7.f;
  return {Vec2{side * facing.y, 15 - 0.4f * side * facing.x} * pixel, side * facing.x > -0.6f};
}

Joint BossJoints::Shoulder(Hand hand, BossPosture::Stance stance) const {
  if (measured) {
    const Joint& joint = measured->shoulders[EighthOf(facing)][size_t(stance)][size_t(hand)];
    return {joint.at * pixel, joint.front};
  }
  const float side = hand == Hand::Right ? 1.f : -1.f;
  return {Vec2{6.5f * side * facing.y, 28 - 2.6f * side * facing.x} * pixel, side * facing.x > -0.6f};
}

Hand BossJoints::MainHand() const {
  return measured && measured->raises == 2 ? Hand::Left : Hand::Right;
}

bool BossJoints::RaisesBoth() const {
  return measured && measured->raises == 3;
}

}  // namespace Dravo::View
