#pragma once
#include "forge/painted/Landscape.h"

// The studio's logo: a wheel that rises like the sun behind a dark land. Drawn at a third of its size on the screen.
namespace Forge {

Engine::Image Emblem();
Engine::Image EmblemSky();
Engine::Image EmblemGround();

// The title page: the sun, and in front of it clouds, mesas and the ground on which a rider passes.
Engine::Image TitleSun();
Engine::Image TitleLand();

}  // namespace Forge
