#pragma once
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// Boats and carts that the rider boards: Player::boat and Player::cart. Control.cpp hands his input to the one that he
// is in; the tick moves all of them, also the empty ones.
namespace Dravo::Sim {

// Seconds until the rider can get out after boarding, and until he can board anything again after getting out.
inline constexpr float BoardPause = 0.28f, LeavePause = 0.45f;

// --- Lakes.cpp: boats
inline constexpr float BoatReach = 1.2f;  // how near the rider has to be to board one
struct BoatTrip {
  Ref<Prop> justLeft;          // the boat that the rider has just left, and may still overlap
  bool rollingAshore = false;  // from a boat over deep water, which stops any other roll
  Vec2 landing;                // where such a roll ends
};
// `going`: the direction of the roll that brought him in, which pushes the boat; {}: he stepped in.
void BoardBoat(World& w, Prop& boat, Vec2 going);
bool BoardBoatNear(World& w, Vec2 move);
void RollIntoBoat(World& w);
void RideBoat(World& w, InputState& input, Vec2 move, float dt);
void UpdateBoats(World& w, float dt);

// --- Rails.cpp: carts
bool BoardCartNear(World& w, Vec2 move);
void RollIntoCart(World& w);
void RideCart(World& w, InputState& input, Vec2 move);
void UpdateCarts(World& w, float dt);

// --- Both: the nearest boat or cart in reach, but never the cart that the rider has just left
Prop* VehicleBeside(const WorldState& w, Refs<Prop>& vehicles, float reach);

}  // namespace Dravo::Sim
