#pragma once
#include "sim/enemies/Moves.h"

// How far those blows reach that a boss marks on the ground before they fall. The rules strike by these numbers, and
// the screen shows them.
namespace Dravo::Sim {

namespace Reach {
inline constexpr float Body = 0.3f;  // the rider's own: a boss's hand or tail has him from so much further away
inline constexpr float TailSpin = 3.1f, Submerge = 2.3f, Ambush = 2.2f, Tunnel = 1.8f;
inline constexpr int RopeKnots = 5;
inline constexpr float RopeKnot = 0.62f;               // from one to the next
inline constexpr float Leap = 1.6f, BigCharge = 3.6f;  // to his feet
}  // namespace Reach

// From the middle of such a mark to the feet of whom the blow just reaches; 0: the move has none.
constexpr float MarkedReach(int move) {
  switch (move) {
    case Move::TailSpin:
      return Reach::TailSpin + Reach::Body;
    case Move::Submerge:
      return Reach::Submerge + Reach::Body;
    case Move::Ambush:
      return Reach::Ambush + Reach::Body;
    case Move::Tunnel:
      return Reach::Tunnel + Reach::Body;
    case Move::RopeSweep:
      return Reach::RopeKnots * Reach::RopeKnot + Reach::Body;
    case Move::Leap:
    case Move::Pounce:
      return Reach::Leap;
    case Move::BigCharge:
      return Reach::BigCharge;
    default:
      return 0;
  }
}

}  // namespace Dravo::Sim
