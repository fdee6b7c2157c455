#include "engine/Devices.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <vector>

namespace Engine {

namespace {

std::vector<SDL_GameController*> controllers;
SDL_JoystickID activeId = -1;  // of the controller that was used last: only this one plays
bool hasFocus = true;
// What each key was when it was pressed. The layout may have changed when it is let go.
std::array<Key, SDL_NUM_SCANCODES> pressedAs;

Key KeyOf(SDL_Scancode code) {
  if (code >= SDL_SCANCODE_F1 && code <= SDL_SCANCODE_F12) return Key(int(Key::F1) + code - SDL_SCANCODE_F1);
  if (code >= SDL_SCANCODE_KP_1 && code <= SDL_SCANCODE_KP_9) return Key(int(Key::Keypad1) + code - SDL_SCANCODE_KP_1);
  switch (code) {
    case SDL_SCANCODE_KP_0:
      return Key::Keypad0;
    case SDL_SCANCODE_LEFT:
      return Key::Left;
    case SDL_SCANCODE_RIGHT:
      return Key::Right;
    case SDL_SCANCODE_UP:
      return Key::Up;
    case SDL_SCANCODE_DOWN:
      return Key::Down;
    case SDL_SCANCODE_SPACE:
      return Key::Space;
    case SDL_SCANCODE_TAB:
      return Key::Tab;
    case SDL_SCANCODE_RETURN:
    case SDL_SCANCODE_KP_ENTER:
      return Key::Enter;
    case SDL_SCANCODE_ESCAPE:
    case SDL_SCANCODE_AC_BACK:
      return Key::Escape;
    case SDL_SCANCODE_BACKSPACE:
      return Key::Backspace;
    case SDL_SCANCODE_DELETE:
      return Key::Delete;
    case SDL_SCANCODE_LSHIFT:
    case SDL_SCANCODE_RSHIFT:
      return Key::Shift;
    case SDL_SCANCODE_LCTRL:
    case SDL_SCANCODE_RCTRL:
      return Key::Control;
    case SDL_SCANCODE_LALT:
    case SDL_SCANCODE_RALT:
      return Key::Alt;
    default:  // the keys beyond these, such as volume and power, are not meant for the game
      return code >= SDL_SCANCODE_A && code <= SDL_SCANCODE_APPLICATION ? Key::Other : Key::Count;
  }
}

// Letters and digits go by what is printed on the key, so that hints such as "[E]" are true on every layout. Where the
// row of digits types something else, its keys go by their place, and so do letters of another alphabet.
Key KeyOf(const SDL_Keysym& key) {
  if (key.sym >= SDLK_a && key.sym <= SDLK_z) return Key(int(Key::A) + key.sym - SDLK_a);
  if (key.sym >= SDLK_0 && key.sym <= SDLK_9) return Key(int(Key::Digit0) + key.sym - SDLK_0);
  if (key.scancode >= SDL_SCANCODE_1 && key.scancode <= SDL_SCANCODE_9) {
    return Key(int(Key::Digit1) + key.scancode - SDL_SCANCODE_1);
  }
  if (key.scancode == SDL_SCANCODE_0) return Key::Digit0;
  const bool otherAlphabet = key.sym > 0x7f && !(key.sym & SDLK_SCANCODE_MASK);
  if (otherAlphabet && key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z) {
    return Key(int(Key::A) + key.scancode - SDL_SCANCODE_A);
  }
  return KeyOf(key.scancode);
}

PadButton ButtonOf(int button) {
  switch (button) {
    case SDL_CONTROLLER_BUTTON_A:
      return PadButton::South;
    case SDL_CONTROLLER_BUTTON_B:
      return PadButton::East;
    case SDL_CONTROLLER_BUTTON_X:
      return PadButton::West;
    case SDL_CONTROLLER_BUTTON_Y:
      return PadButton::North;
    case SDL_CONTROLLER_BUTTON_LEFTSHOULDER:
      return PadButton::LeftShoulder;
    case SDL_CONTROLLER_BUTTON_RIGHTSHOULDER:
      return PadButton::RightShoulder;
    case SDL_CONTROLLER_BUTTON_DPAD_UP:
      return PadButton::Up;
    case SDL_CONTROLLER_BUTTON_DPAD_DOWN:
      return PadButton::Down;
    case SDL_CONTROLLER_BUTTON_DPAD_LEFT:
      return PadButton::Left;
    case SDL_CONTROLLER_BUTTON_DPAD_RIGHT:
      return PadButton::Right;
    case SDL_CONTROLLER_BUTTON_START:
      return PadButton::Start;
    case SDL_CONTROLLER_BUTTON_BACK:
      return PadButton::Back;
    case SDL_CONTROLLER_BUTTON_LEFTSTICK:
      return PadButton::LeftStick;
    case SDL_CONTROLLER_BUTTON_RIGHTSTICK:
      return PadButton::RightStick;
    default:
      return PadButton::Count;
  }
}

void MoveAxis(int axis, int value) {
  const float v = std::clamp(float(value) / 32767, -1.f, 1.f);
  Vec2 left = TheGamepad().left, right = TheGamepad().right;
  switch (axis) {
    case SDL_CONTROLLER_AXIS_LEFTX:
      left.x = v;
      break;
    case SDL_CONTROLLER_AXIS_LEFTY:
      left.y = -v;
      break;
    case SDL_CONTROLLER_AXIS_RIGHTX:
      right.x = v;
      break;
    case SDL_CONTROLLER_AXIS_RIGHTY:
      right.y = -v;
      break;
    case SDL_CONTROLLER_AXIS_TRIGGERLEFT:
      return Send(PadButton::LeftTrigger, v >= 0.5f);
    case SDL_CONTROLLER_AXIS_TRIGGERRIGHT:
      return Send(PadButton::RightTrigger, v >= 0.5f);
    default:
      return;
  }
  SendSticks(left, right);
}

// Sends the sticks as they are: any report tells the game that there is a gamepad, also before it is used.
void ReportPresent() {
  SendSticks(TheGamepad().left, TheGamepad().right);
}

SDL_JoystickID IdOf(SDL_GameController* controller) {
  return SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(controller));
}

void ReleaseActive() {
  activeId = -1;
  SendGamepadLost();
}

void OpenController(int device) {
  SDL_GameController* controller = SDL_GameControllerOpen(device);
  if (!controller) return;
  controllers.push_back(controller);
  ReportPresent();
}

void CloseController(SDL_JoystickID id) {
  const auto gone = std::ranges::find(controllers, id, IdOf);
  if (gone == controllers.end()) return;
  SDL_GameControllerClose(*gone);
  controllers.erase(gone);
  if (id == activeId || controllers.empty()) ReleaseActive();
  if (!controllers.empty()) ReportPresent();
}

// Only the active gamepad plays. Another becomes the active one when it is used, not by any report: the sticks of one
// that lies on the table may tremble.
bool IsOrBecomesActive(SDL_JoystickID id, bool used) {
  if (id != activeId && (used || activeId < 0)) {
    ReleaseActive();
    activeId = id;
  }
  return id == activeId;
}

}  // namespace

void CloseControllers() {
  for (SDL_GameController* controller : controllers) SDL_GameControllerClose(controller);
  controllers.clear();
  ReleaseActive();
}

void TakeEvent(const SDL_Event& event, Vec2 scale, int height) {
  const auto pixels = [&](float x, float y) { return Vec2{x * scale.x, float(height) - y * scale.y}; };
  switch (event.type) {
    case SDL_KEYDOWN:
      if (!event.key.repeat) pressedAs[event.key.keysym.scancode] = KeyOf(event.key.keysym);
      Send(pressedAs[event.key.keysym.scancode], true);
      break;
    case SDL_KEYUP:
      Send(pressedAs[event.key.keysym.scancode], false);
      break;
    case SDL_MOUSEMOTION:
      SendMouse(pixels(float(event.motion.x), float(event.motion.y)));
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      SendMouse(pixels(float(event.button.x), float(event.button.y)));
      if (event.button.button == SDL_BUTTON_LEFT) Send(MouseButton::Left, event.type == SDL_MOUSEBUTTONDOWN);
      if (event.button.button == SDL_BUTTON_RIGHT) Send(MouseButton::Right, event.type == SDL_MOUSEBUTTONDOWN);
      break;
    case SDL_MOUSEWHEEL: {
      const float steps = event.wheel.preciseY;
      SendScroll(event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -steps : steps);
      break;
    }
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      const Phase phase = event.type == SDL_FINGERDOWN ? Phase::Began
                          : event.type == SDL_FINGERUP ? Phase::Ended
                                                       : Phase::Moved;
      int w = 0, h = 0;
      if (SDL_Window* window = SDL_GetWindowFromID(event.tfinger.windowID)) SDL_GetWindowSize(window, &w, &h);
      // Id 0 belongs to the mouse, where that stands in for a finger.
      SendTouch(event.tfinger.fingerId + 1, phase, pixels(event.tfinger.x * float(w), event.tfinger.y * float(h)));
      break;
    }
    case SDL_CONTROLLERDEVICEADDED:
      OpenController(event.cdevice.which);
      break;
    case SDL_CONTROLLERDEVICEREMOVED:
      CloseController(event.cdevice.which);
      break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP: {
      const bool down = event.type == SDL_CONTROLLERBUTTONDOWN;
      if (IsOrBecomesActive(event.cbutton.which, down)) Send(ButtonOf(event.cbutton.button), down);
      break;
    }
    case SDL_CONTROLLERAXISMOTION: {
      constexpr int half = 16384;
      // SDL still tells a window without focus that a stick moves back to its middle, and a trembling one does.
      if (!hasFocus) break;
      if (IsOrBecomesActive(event.caxis.which, std::abs(int(event.caxis.value)) > half)) {
        MoveAxis(event.caxis.axis, event.caxis.value);
      }
      break;
    }
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) hasFocus = true;
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) hasFocus = false, SendFocusLost();
      break;
    default:
      break;
  }
}

}  // namespace Engine
