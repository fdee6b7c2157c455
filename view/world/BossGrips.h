#pragma once
#include <string_view>

#include "sim/world/Names.h"
#include "view/base/Common.h"
#include "view/world/BossPosture.h"

// Where the hands of human bosses are, and how each of their weapons lies in them.
namespace Dravo::View {

enum class Hand { Right, Left };
inline Hand Other(Hand hand) {
  return hand == Hand::Right ? Hand::Left : Hand::Right;
}

struct Joint {
  Vec2 at;            // from his feet
  bool front = true;  // before his body
};

// The hands and shoulders in the pictures of one boss who faces one way.
class BossJoints {
 public:
  BossJoints(const Enemy& boss, Vec2 facing);

  Joint LoweredHand(Hand hand) const { return HandAt(hand, false); }
  Joint RaisedHand(Hand hand) const { return HandAt(hand, true); }
  Joint Shoulder(Hand hand, BossPosture::Stance stance) const;
  Hand MainHand() const;  // that holds his weapon
  bool RaisesBoth() const;

 private:
  struct Measured;
  static const Measured* Find(std::string_view boss);
  Joint HandAt(Hand hand, bool raised) const;

  const Measured* measured;  // none: a boss without pictures
  Vec2 facing;
  float pixel;  // in the world
};

// What can be said of a weapon by its picture.
bool IsPistol(std::string_view weapon);
bool IsLongGun(std::string_view weapon);
bool NeedsBothHands(std::string_view weapon);
bool StandsUpright(std::string_view weapon);  // beside him, as a staff does
bool IsHot(std::string_view weapon);
bool LiesInFist(std::string_view weapon);  // small, and never turned

// From where the picture of a pistol hangs to where the fist closes round it, in its pixels; of others none.
Vec2 FistOn(std::string_view weapon);

// The way it points while that hand hangs down.
float CarryAngle(std::string_view weapon, Vec2 facing, Hand hand);

int EighthOf(Vec2 dir);              // which of the eight views shows him: 0 east, counter-clockwise
float TurnTo(float from, float to);  // the shorter way round, in degrees

}  // namespace Dravo::View
