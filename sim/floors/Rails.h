#pragma once
#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// Rails on a floor, and the carts on them, which the player boards: Player::cart.
namespace Dravo::Sim {

void LayRailway(World& w, Room& room);  // the city's rails, of many shapes
void LayTrack(World& w, Room& room);    // a straight line with a mine cart

// Seconds until the player can get out after boarding a cart or boat, and until he can board anything again after
// getting out.
inline constexpr float BoardPause = 0.28f, LeavePause = 0.45f;
// The nearest boat or cart in reach, but never the cart that the player has just left.
Prop* VehicleBeside(const WorldState& w, Refs<Prop>& vehicles, float reach);
bool BoardCartNear(World& w, Vec2 move);
void RollIntoCart(World& w);
void RideCart(World& w, InputState& input, Vec2 move);
void LeaveCart(World& w);
void UpdateCarts(World& w, float dt);  // all of them, also the empty ones

}  // namespace Dravo::Sim
