#pragma once
#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// Props, and the huts of stores.
namespace Dravo::Sim {

Prop* AddProp(World& w, Id kind, Vec2 p);   // with any of its pictures, drawn by lot; on the free floor closest to p
Prop* NewProp(World& w, Id kind, Vec2 at);  // with the first of its pictures, exactly there
Prop* NewScenery(World& w, Id art, Vec2 at, Vec2 half);  // as large as the caller says, and nothing breaks it
void TakeAway(World& w, Prop* prop);                     // while a floor is furnished; later a prop dies

inline constexpr int HutW = 10, HutH = 9;
IntRect BuildHut(World& w, Room& room);  // returns an empty one where it does not fit
void DressHut(World& w, IntRect hut);
Vec2 HutDoor(IntRect hut);

}  // namespace Dravo::Sim
