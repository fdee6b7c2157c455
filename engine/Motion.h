#pragma once
#include "engine/Vec.h"

namespace Engine {

// Eases towards a target like a spring that never swings over, in about `time` seconds. Keep the speed between frames.
void Follow(float& value, float& speed, float target, float time, float delta);

// Smooth noise from 0 to 1, 0.5 on average and on whole numbers; the same for the same place.
float Noise(double x, double y);

// Chance for what is only seen and heard; the rules of a game need a generator that can be repeated.
float Random(float low, float high);
int RandomInt(int low, int below);
Vec2 RandomInDisc();  // evenly over the disc of radius 1

}  // namespace Engine
