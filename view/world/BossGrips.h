#pragma once
#include <string_view>

#include "sim/state/Names.h"
#include "view/base/Common.h"

// Where the hands of human bosses are, and how each of their weapons lies in them.
namespace Dravo::View {

enum class Hand { Right, Left };
inline Hand Other(Hand hand) {
  return hand == Hand::Right ? Hand::Left : Hand::Right;
}

inline constexpr float BlowTime = 0.3f;  // seconds for which a boss is seen to strike, whatever he does next

// How his body takes part in a fight. A boss who is hit, or whose shot kicks, reels.
enum class Stance { Ready, RearsUp, Strikes, Reels };

struct Joint {
  Vec2 at;            // from his feet
  bool front = true;  // drawn in front of his body
};

// The hands and shoulders in the pictures of one boss who faces one way.
class BossJoints {
 public:
  BossJoints(const Enemy& boss, Vec2 facing);

  Joint LoweredHand(Hand hand) const { return HandAt(hand, false); }
  Joint RaisedHand(Hand hand) const { return HandAt(hand, true); }
  Vec2 Shoulder(Hand hand, Stance stance) const;
  Hand MainHand() const;  // the one that holds his weapon
  bool RaisesBoth() const;

 private:
  struct Measured;
  static const Measured* Find(std::string_view boss);
  Joint HandAt(Hand hand, bool raised) const;

  const Measured* measured;  // none: a boss whose joints are not known; plain ones take their place
  Vec2 facing;
  float pixel;  // how large a pixel of his pictures is in the world
};

// Facts about a weapon, which is named by its picture (InHand.h).
bool IsPistol(std::string_view weapon);
bool NeedsBothHands(std::string_view weapon);
bool LiesInFist(std::string_view weapon);  // small, and never turned

// The angle of a weapon in a hand that hangs down, in degrees.
float CarryAngle(std::string_view weapon, Vec2 facing, Hand hand);

}  // namespace Dravo::View
