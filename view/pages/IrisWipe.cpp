/*
 * Steps the hole's radius towards a target at a steady speed, so Start only sets the goal and
 * Update does the moving.
 */
#include "view/pages/IrisWipe.h"

#include <algorithm>
#include <cmath>

namespace Dravo::View {

using namespace UiKit;

IrisWipe::IrisWipe() : canvas(Engine::MakeCanvas("Iris", 15)), picture(Fill(canvas.root, {0, 0, 0, 1})) {
  canvas.takesHits = false;
  picture.shader = Shader::Iris;
  picture.Show(false);
}

void IrisWipe::Start(float to, float seconds, std::optional<Vec2> centre, std::optional<float> from) {
  if (from) radius = *from;
  if (centre) picture.irisCentre = *centre;
  target = to;
  // A duration of zero counts as 0.01 s, so nothing is divided by zero.
  speed = std::abs(target - radius) / std::max(seconds, 0.01f);
}

void IrisWipe::Update(float dt) {
  radius = MoveTowards(radius, target, speed * dt);
  picture.irisRadius = radius;
  picture.Show(radius < Open - 0.01f);
}

}  // namespace Dravo::View
