#pragma once
#include <string>
#include <string_view>

#include "sim/world/World.h"
#include "view/base/Common.h"

namespace Dravo::View {

// What the world and the shell tell the display over the game. Each message takes the place of the last one.
struct Hud {
  virtual ~Hud() = default;
  virtual void Bind(World&) {}  // for each new floor
  virtual void Show(bool) {}    // hidden on the title, on the way and at the end
  virtual void Toast(std::string_view, Color) {}
  virtual void Small(std::string_view) {}
  virtual void Banner(std::string_view, std::string_view /*sub*/, Color, float /*life*/) {}
  virtual void Notice(std::string_view, float /*life*/) {}
  virtual void ScreenFlash(Color, float /*life*/) {}
  virtual void CampDark(float /*life*/) {}
  virtual void Fired() {}
  virtual void Hurt() {}
  virtual void Healed() {}
  virtual void HandCalled(std::string_view, Color) {}
  virtual void CardDrawn(int) {}
  virtual void Threat(Vec2, float /*life*/ = 1.1f) {}
};

}  // namespace Dravo::View
