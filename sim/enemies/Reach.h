#pragma once

// How far blows reach that a boss marks on the ground first. One number for the rule and for the mark.
namespace Dravo::Sim {

namespace Reach {
inline constexpr float Body = 0.3f;  // the rider's radius, which adds to the reach of hands and tails
inline constexpr float TailSpin = 3.1f, Submerge = 2.3f, Ambush = 2.2f, Tunnel = 1.8f;
inline constexpr int RopeKnots = 5;
inline constexpr float RopeKnot = 0.62f;               // from one to the next
inline constexpr float Leap = 1.6f, BigCharge = 3.6f;  // measured to his feet
inline constexpr float Shots = 0.8f;                   // of shots that end or begin at a mark
}  // namespace Reach

}  // namespace Dravo::Sim
