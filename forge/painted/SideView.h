#pragma once
#include "forge/Solid.h"

// Shows the models of the game larger, and from the side instead of from above.
namespace Forge {

Model Scaled(Model model, float times);

// Transform::Yaw, with the camera lowered: share 1 looks from the side, 0 from above as in a fight.
Transform SideView(float radians, float share = 1);

}  // namespace Forge
