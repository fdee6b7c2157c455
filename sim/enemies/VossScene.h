#pragma once
#include <optional>

#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// The last boss's entrance: the posse rides in, and all speak. His fight follows (VossFight.h).
namespace Dravo::Sim {

void MakeVoss(World& w, Enemy& e);  // creates w.voss. His scene begins at BossEntrance::SceneBegins
void UpdateVossScene(World& w, float dt);
std::optional<Vec2> VossFocus(const WorldState& w);  // where the camera looks while he changes weapons

}  // namespace Dravo::Sim
