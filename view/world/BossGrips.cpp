#include "view/world/BossGrips.h"

#include <algorithm>
#include <locale>
#include <map>
#include <sstream>

#include "engine/Texture.h"
#include "sim/content/EnemyDef.h"
#include "sim/enemies/InHand.h"
#include "sim/state/Enemy.h"
#include "view/base/Art.h"

namespace Dravo::View {

namespace {

bool IsOneOf(std::string_view weapon, std::initializer_list<std::string_view> list) {
  return std::find(list.begin(), list.end(), weapon) != list.end();
}

}  // namespace

bool IsPistol(std::string_view weapon) {
  return IsOneOf(weapon, {InHand::Peacemaker, InHand::NavyColt, InHand::LeMat, InHand::Schofield, InHand::LadyLuck,
                          InHand::Derringer});
}
bool NeedsBothHands(std::string_view weapon) {
  return IsOneOf(weapon, {InHand::Sharps, InHand::Winchester, InHand::Shotgun, InHand::CoachGun, InHand::Blunderbuss,
                          InHand::Bayonet, InHand::Gatling, InHand::Cannon, InHand::Staff, InHand::Pickaxe});
}
bool LiesInFist(std::string_view weapon) {
  return weapon.starts_with("bw_c_") || weapon.starts_with("bw_g_");
}

// A weapon hangs down and points a little forward. A staff, a rod or a flag stands upright beside him.
float CarryAngle(std::string_view weapon, Vec2 facing, Hand hand) {
  if (IsOneOf(weapon, {InHand::Staff, InHand::Rod, InHand::Flag})) return 90 - 5 * facing.x;
  const bool sideways = std::abs(facing.x) > 0.3f;
  const float forward = sideways ? (facing.x < 0 ? -1.f : 1.f) : (facing.y > 0) == (hand == Hand::Right) ? 1.f : -1.f;
  if (weapon == InHand::Cane) return 4 * forward - 90;
  if (IsPistol(weapon)) return 22 * forward - 90;
  return std::atan2(-0.62f, (sideways ? 0.9f : 0.3f) * forward) * Rad2Deg;
}

// The joints of one boss, written down as his pictures were made. Each pair is his right side and his left one, in
// pixels from his feet.
struct BossJoints::Measured {
  int raises = 1;           // 1: the right hand, 2: the left, 3: both
  Joint hands[8][2][2];     // by the way he faces (Art::Dir); then lowered and raised; then right and left
  Vec2 shoulders[8][4][2];  // by the way he faces and his Stance; then right and left
};

// Each line has one boss: his name and which hands he raises. Then follow, for each way that he may face, his hands
// (each with 1 if it is in front of his body) and his shoulders in each stance.
const BossJoints::Measured* BossJoints::Find(std::string_view boss) {
  static const std::map<std::string, Measured, std::less<>> all = [] {
    std::map<std::string, Measured, std::less<>> read;
    std::istringstream lines{std::string(Engine::FindBytes("boss_grips"))};
    lines.imbue(std::locale::classic());
    std::string name;
    while (lines >> name) {
      Measured& one = read[name];
      lines >> one.raises;
      for (int view = 0; view < 8; view++) {
        for (auto& pair : one.hands[view]) {
          for (Joint& joint : pair) lines >> joint.at.x >> joint.at.y >> joint.front;
        }
        for (auto& pair : one.shoulders[view]) {
          for (Vec2& at : pair) lines >> at.x >> at.y;
        }
      }
    }
    return read;
  }();
  const auto found = all.find(boss);
  return found == all.end() ? nullptr : &found->second;
}

BossJoints::BossJoints(const Enemy& boss, Vec2 faces)
    : measured(Find(Art::PersonName(boss.def->sprite))), facing(faces), pixel(float(boss.def->scale) / TilePixels) {}

Joint BossJoints::HandAt(Hand hand, bool raised) const {
  if (measured) {
    const Joint& joint = measured->hands[Art::Dir(facing.x, facing.y)][raised][size_t(hand)];
    return {joint.at * pixel, joint.front};
  }
  const float side = hand == Hand::Right ? 7.f : -7.f;
  return {Vec2{side * facing.y, 15 - 0.4f * side * facing.x} * pixel, side * facing.x > -0.6f};
}

Vec2 BossJoints::Shoulder(Hand hand, Stance stance) const {
  if (measured) return measured->shoulders[Art::Dir(facing.x, facing.y)][size_t(stance)][size_t(hand)] * pixel;
  const float side = hand == Hand::Right ? 1.f : -1.f;
  return Vec2{6.5f * side * facing.y, 28 - 2.6f * side * facing.x} * pixel;
}

Hand BossJoints::MainHand() const {
  return measured && measured->raises == 2 ? Hand::Left : Hand::Right;
}

bool BossJoints::RaisesBoth() const {
  return measured && measured->raises == 3;
}

}  // namespace Dravo::View
