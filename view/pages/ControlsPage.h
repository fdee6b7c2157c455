#pragma once
#include "view/pages/Pages.h"

namespace Dravo::View {

// Which key and which button of a gamepad does what.
class ControlsPage : public Page {
 public:
  ControlsPage() { layoutKnown = true; }
  void Build(Engine::Node& root) override;
};

}  // namespace Dravo::View
