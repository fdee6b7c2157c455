#pragma once
#include <optional>
#include <string_view>

#include "engine/Input.h"

// The keys of the actions in a fight, and the gamepad's buttons that do the same. Only moving, aiming and the change of
// weapon are not here but in GameRootDriver.cpp. The rules' prompts and resources/tutorial.txt name keys, too; Words.h
// puts the button's symbol in a key's place while a gamepad is in use.
namespace Dravo::View {

struct Binding {
  const char* keyName;
  std::string_view buttonName;  // as Words.cpp names the symbol of `button`
  Engine::PadButton button;
  std::optional<Engine::Key> key = {};  // none: it is a button of the mouse, which GameRootDriver.cpp reads

  bool Pressed() const { return (key && Engine::Pressed(*key)) || Engine::Pressed(button); }
  bool Held() const { return (key && Engine::Held(*key)) || Engine::Held(button); }
};
namespace Bindings {
using Engine::Key;
using Engine::PadButton;
inline constexpr Binding Fire{"Left click", "RTrigger", PadButton::RightTrigger},
    Roll{"Right click", "East", PadButton::East},  // the left trigger rolls, too
    Interact{"E", "North", PadButton::North, Key::E}, Reload{"R", "West", PadButton::West, Key::R},
    Dynamite{"Q", "RShoulder", PadButton::RightShoulder, Key::Q},
    Utility{"Space", "LShoulder", PadButton::LeftShoulder, Key::Space}, Map{"TAB", "Back", PadButton::Back, Key::Tab};
}  // namespace Bindings

}  // namespace Dravo::View
