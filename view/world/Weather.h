#pragma once
#include "view/world/Frame.h"

namespace Dravo::View {

// What is in the air, and what the wind rolls along.
class Weather : Painter {
 public:
  explicit Weather(Frame& f) : Painter(f) {}
  void Update(float dt);

 private:
  void RollTumbleweed();

  float airT = 0, weedT = 0;  // seconds until the next speck in the air, and until the next tumbleweed
};

}  // namespace Dravo::View
