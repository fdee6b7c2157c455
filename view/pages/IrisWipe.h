#pragma once
#include <optional>

#include "view/base/UiKit.h"

namespace Dravo::View {

// A black screen with a round hole that opens and closes, over the game and below every page.
class IrisWipe {
 public:
  IrisWipe();
  // Moves the hole's radius to `to`, in heights of the screen. An empty `centre` or `from` leaves the hole as it is.
  void Start(float to, float seconds, std::optional<Vec2> centre, std::optional<float> from);
  void Update(float dt);

  static constexpr float Open = 5;  // all of the screen is in the hole

 private:
  Engine::Canvas& canvas;
  Engine::Picture& picture;
  float radius = Open, target = Open, speed = 1;
};

}  // namespace Dravo::View
