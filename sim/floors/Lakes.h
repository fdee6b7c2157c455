#pragma once
#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// Water on a floor, and the boats on it, which the player boards: Player::boat.
namespace Dravo::Sim {

void MakeLake(World& w, Room& room);
bool DeepHere(const WorldState& w, const Room& room);  // whether water in this room is deep
bool LayWater(World& w, Vec2 p, bool deep);            // one tile; returns false where water lies already
void FordDeepWater(World& w);                          // makes deep water shallow where it closes a door

inline constexpr float BoatReach = 1.2f;  // how near the player has to be to board one
struct BoatTrip {
  Ref<Prop> justLeft;          // the boat that the player has just left, and may still overlap
  bool rollingAshore = false;  // from a boat over deep water, which stops any other roll
  Vec2 landing;                // where such a roll ends
};
// `going`: the direction of the roll that brought him in, which pushes the boat; {}: he stepped in.
void BoardBoat(World& w, Prop& boat, Vec2 going);
bool BoardBoatNear(World& w, Vec2 move);
void RollIntoBoat(World& w);
void RideBoat(World& w, InputState& input, Vec2 move, float dt);
void LeaveBoat(World& w);
void UpdateBoats(World& w, float dt);  // all of them, also the empty ones

}  // namespace Dravo::Sim
