#pragma once
#include "forge/painted/Scene.h"

// The maker's scene: a wheel that rises like the sun behind a dark land. Drawn at a third of its size.
namespace Forge {

Engine::Image Emblem();
Engine::Image EmblemSky();
Engine::Image EmblemGround();

// The title page: its sun, and before it clouds, mesas and the ground that a rider crosses.
Engine::Image TitleSun();
Engine::Image TitleLand();

}  // namespace Forge
