#pragma once
#include <vector>

#include "view/world/Foe.h"
#include "view/world/Frame.h"

namespace Dravo::View {

class HealthBars : Painter {
 public:
  explicit HealthBars(Frame& f) : Painter(f) {}
  void Show(Foe& a, float left, Color c);  // none below 0
  void Space(float dt);                    // after all of them

 private:
  std::vector<Foe*> barred;  // in this frame
};

}  // namespace Dravo::View
