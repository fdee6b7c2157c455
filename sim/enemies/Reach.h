#pragma once

// How far those blows reach that a boss marks on the ground before they fall. The rules strike by these numbers, and
// the marks tell them to the screen.
namespace Dravo::Sim {

namespace Reach {
inline constexpr float Body = 0.3f;  // the rider's own: a boss's hand or tail has him from so much further away
inline constexpr float TailSpin = 3.1f, Submerge = 2.3f, Ambush = 2.2f, Tunnel = 1.8f;
inline constexpr int RopeKnots = 5;
inline constexpr float RopeKnot = 0.62f;               // from one to the next
inline constexpr float Leap = 1.6f, BigCharge = 3.6f;  // to his feet
inline constexpr float Shots = 0.8f;                   // that go to a mark, or leave from there
}  // namespace Reach

}  // namespace Dravo::Sim
