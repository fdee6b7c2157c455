#pragma once
#include <string_view>

#include "engine/Input.h"

// The actions in a fight that have one key and one gamepad button. Driver.cpp reads the others: moving, aiming, firing,
// rolling and the change of weapon. Texts are written with the key's name; Words.h puts the button's symbol in its
// place while a gamepad is in use.
namespace Dravo::View {

struct Binding {
  const char* keyName;
  Engine::Key key;
  std::string_view buttonName;
  Engine::PadButton button;

  bool Pressed() const { return Engine::Pressed(key) || Engine::Pressed(button); }
};
namespace Bindings {
inline constexpr Binding Interact{"E", Engine::Key::E, "North", Engine::PadButton::North},
    Reload{"R", Engine::Key::R, "West", Engine::PadButton::West},
    Dynamite{"Q", Engine::Key::Q, "RShoulder", Engine::PadButton::RightShoulder},
    Utility{"Space", Engine::Key::Space, "LShoulder", Engine::PadButton::LeftShoulder};
}  // namespace Bindings

}  // namespace Dravo::View
