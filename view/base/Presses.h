#pragma once
#include <string_view>

#include "engine/Input.h"

// What two devices do alike in a fight. Texts name the key; whoever holds a gamepad reads the button's sign there.
namespace Dravo::View {

struct Press {
  const char* name;
  Engine::Key key;
  std::string_view sign;
  Engine::PadButton button;

  bool Now() const { return Engine::Pressed(key) || Engine::Pressed(button); }
};
namespace Presses {
inline constexpr Press Interact{"E", Engine::Key::E, "North", Engine::PadButton::North},
    Reload{"R", Engine::Key::R, "West", Engine::PadButton::West},
    Dynamite{"Q", Engine::Key::Q, "RShoulder", Engine::PadButton::RightShoulder},
    Utility{"Space", Engine::Key::Space, "LShoulder", Engine::PadButton::LeftShoulder};
}  // namespace Presses

}  // namespace Dravo::View
