#include "engine/Input.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/App.h"
#include "engine/Devices.h"
#include "engine/Ownership.h"

namespace Engine {

namespace {

constexpr double TapTime = 0.3;  // seconds: a longer press counts as held

// A key or button. It remembers a press until a frame has seen it, however short it was.
struct ButtonState {
  bool down = false;
  bool wentDown = false;  // since the last frame
  bool pressed = false;   // in this frame
  uint32_t owner = 0;
  Press press;

  void Set(bool isDown) {
    wentDown |= isDown && !down;
    down = isDown;
  }
  void BeginFrame(bool repeats, bool isBack = false, bool onClickable = false);
  void PressAgainIfHeld();
};

struct Finger {
  Touch touch;          // as this frame sees it
  Vec2 latestPos;       // as last reported
  bool seen = false;    // false: it has just come down, and no frame has seen it yet
  bool ended = false;   // as last reported
  bool sawTap = false;  // another finger has tapped since this one came down
  uint32_t owner = 0;   // of the input when it came down, or later when it was captured
  Press press;
};

struct Inputs {
  std::array<ButtonState, size_t(Key::Count)> keys;
  std::array<ButtonState, size_t(PadButton::Count)> buttons;
  ButtonState leftMouse, rightMouse;
  bool leftReleased = false, mouseIsFinger = false;
  bool pointerInUse = false;
  Vec2 mousePos;
  Vec2 mouseRestPos;         // where the mouse lay when another device was used last
  bool escapeByPad = false;  // the Escape key was not pressed itself: a gamepad's button stands for it
  float scroll = 0;
  Mouse mouse;
  Gamepad pad;
  std::vector<Finger> fingers;
  std::vector<Finger> lifted;  // fingers that are up again: the next tap may belong to their series
  Vec2 clickPos;               // of the last click with the left mouse button
};
Inputs inputs;
Ownership ownership;

void ButtonState::BeginFrame(bool repeats, bool isBack, bool onClickable) {
  pressed = std::exchange(wentDown, false);
  if (pressed) owner = ownership.Record(press, repeats, isBack, onClickable);
}

// A trigger that is still held as play resumes counts as pressed anew.
void ButtonState::PressAgainIfHeld() {
  if (!down) return;
  press.lastDownAt = ownership.clock;  // moves on until it is released
  const InputOwner& now = ownership.owner;
  if (now.kind != InputOwner::Play || owner == now.id || ownership.clock - press.pressedAt < TapTime) return;
  pressed = true;
  owner = now.id;
}

// What the owner of the input sees of a finger.
std::optional<Touch> VisibleTouch(const Finger& finger) {
  if (!finger.seen) return {};
  Touch touch = finger.touch;
  if (ownership.Holds(finger.owner)) return touch;
  if (touch.captured || touch.phase == Phase::Ended) return {};
  if (touch.phase == Phase::Began) touch.phase = Phase::Still;
  return touch;
}

}  // namespace

void SetInputOwner(std::function<InputOwner()> current) {
  ownership.current = std::move(current);
}

bool Pressed(Key key) {
  const ButtonState& state = inputs.keys[size_t(key)];
  return state.pressed && ownership.Holds(state.owner);
}
bool Held(Key key) {
  return inputs.keys[size_t(key)].down;
}
bool Pressed(PadButton button) {
  const ButtonState& state = inputs.buttons[size_t(button)];
  return state.pressed && ownership.Holds(state.owner);
}
bool Held(PadButton button) {
  return inputs.buttons[size_t(button)].down;
}
bool HeldByOwner(PadButton button) {
  const ButtonState& state = inputs.buttons[size_t(button)];
  return state.down && ownership.Holds(state.owner);
}
Mouse TheMouse() {
  Mouse mouse = inputs.mouse;
  if (!ownership.Holds(inputs.leftMouse.owner)) mouse.leftHeldByOwner = mouse.leftPressed = mouse.leftReleased = false;
  if (!ownership.Holds(inputs.rightMouse.owner)) mouse.rightPressed = false;
  return mouse;
}
const Gamepad& TheGamepad() {
  return inputs.pad;
}
bool PointerInUse() {
  return inputs.pointerInUse;
}
std::vector<Touch> Touches() {
  std::vector<Touch> touches;
  for (const Finger& f : inputs.fingers) {
    if (const auto touch = VisibleTouch(f)) touches.push_back(*touch);
  }
  return touches;
}
std::optional<Touch> PointingTouch() {
  const std::vector<Touch> touches = Touches();
  return touches.empty() ? std::nullopt : std::optional(touches.back());
}
void CaptureTouch(int64_t id) {
  for (Finger& f : inputs.fingers) {
    if (f.touch.id != id || !f.seen || f.touch.captured) continue;
    f.touch.captured = true;
    f.owner = ownership.Now().id;
  }
}

void Send(Key key, bool down) {
  if (key < Key::Count) inputs.keys[size_t(key)].Set(down);
}
void Send(PadButton button, bool down) {
  if (button >= PadButton::Count) return;
  inputs.pad.present = true;
  inputs.buttons[size_t(button)].Set(down);
}
void SendSticks(Vec2 left, Vec2 right) {
  inputs.pad.present = true, inputs.pad.left = left, inputs.pad.right = right;
}
void SendGamepadLost() {
  inputs.pad = {};
  for (ButtonState& button : inputs.buttons) button.Set(false);
}
void SendEscapeOfPad(bool down) {
  Send(Key::Escape, down);
  inputs.escapeByPad = true;
}

void SendMouse(Vec2 pos) {
  inputs.mousePos = pos;
  if (inputs.mouseIsFinger) {
    if (inputs.leftMouse.down) SendTouch(0, Phase::Moved, pos);
  } else {
    inputs.mouse.present = true;
  }
}
void SendMouseButton(bool right, bool down) {
  if (inputs.mouseIsFinger) {
    if (right || down == inputs.leftMouse.down) return;
    inputs.leftMouse.down = down;
    SendTouch(0, down ? Phase::Began : Phase::Ended, inputs.mousePos);
    return;
  }
  inputs.mouse.present = true;
  if (!right) inputs.leftReleased |= inputs.leftMouse.down && !down;
  (right ? inputs.rightMouse : inputs.leftMouse).Set(down);
}
void SendScroll(float steps) {
  if (!inputs.mouseIsFinger) inputs.scroll += steps;
}

void SendTouch(int64_t id, Phase phase, Vec2 pos) {
  // A finger that comes down again before a frame has seen its end is a new one.
  const auto finger = std::find_if(inputs.fingers.begin(), inputs.fingers.end(),
                                   [&](const Finger& f) { return f.touch.id == id && !f.ended; });
  if (phase == Phase::Began) {
    if (finger == inputs.fingers.end()) inputs.fingers.push_back({{id, Phase::Began, pos, pos}, pos});
  } else if (finger != inputs.fingers.end()) {
    finger->latestPos = pos;
    finger->ended = phase == Phase::Ended;
  }
}

// A player who switches to another window lets go of everything here. Fingers vanish without an end, which would be a
// tap on what lies under them.
void SendFocusLost() {
  for (ButtonState& key : inputs.keys) key.Set(false);
  for (ButtonState& button : inputs.buttons) button.Set(false);
  inputs.leftMouse.Set(false);
  inputs.rightMouse.Set(false);
  inputs.pad.left = inputs.pad.right = {};
  inputs.fingers.clear();
}

void StartInput(bool mouseIsFinger) {
  inputs = {};
  ownership = {};
  inputs.mouseIsFinger = mouseIsFinger;
  inputs.pointerInUse = mouseIsFinger;
}

void StopInput() {
  CloseControllers();
  inputs = {};
  ownership = {};
}

// On a page a key acts on what is in focus, so the same key on another button is another press.
void NoteFocusMoved() {
  for (ButtonState& key : inputs.keys) key.press = {};
  for (ButtonState& button : inputs.buttons) button.press = {};
}

namespace {

// Players switch devices at any time, and texts name the buttons of the one that they use.
void UpdateDeviceInUse() {
  constexpr float tilt = 0.3f, nudge = 8;
  const auto anyPressed = [](const auto& buttons) {
    return std::any_of(buttons.begin(), buttons.end(), [](const ButtonState& state) { return state.pressed; });
  };
  Gamepad& pad = inputs.pad;
  const Mouse& mouse = inputs.mouse;
  const bool escapeByPad = std::exchange(inputs.escapeByPad, false);
  const bool tilted = std::max(Length(pad.left), Length(pad.right)) > tilt;
  const bool byPad = pad.present && (anyPressed(inputs.buttons) || tilted);
  const bool byKeys = !escapeByPad && anyPressed(inputs.keys);
  if (byPad || byKeys) inputs.mouseRestPos = mouse.pos;
  const bool touched = std::any_of(inputs.fingers.begin(), inputs.fingers.end(), [](auto& f) { return !f.seen; });
  const bool moved = mouse.present && Length(mouse.pos - inputs.mouseRestPos) > nudge;
  const bool byPointer = !byPad && (mouse.leftPressed || mouse.rightPressed || touched || moved || mouse.scroll != 0);
  pad.inUse = byPad || (pad.inUse && pad.present && !byKeys && !byPointer);
  inputs.pointerInUse = byPointer || (inputs.pointerInUse && !byPad && !byKeys);
}

// Whether two presses count as the same place. A player who presses somewhere else has seen what is there.
bool Near(Vec2 a, Vec2 b) {
  return Length(a - b) < 0.1f * float(TheScreen().h);
}

bool AnythingRepeats() {
  const auto any = [](const auto& all) {
    return std::any_of(all.begin(), all.end(), [](const auto& one) { return ownership.Repeats(one.press); });
  };
  return any(inputs.keys) || any(inputs.buttons) || any(inputs.fingers) || any(inputs.lifted) ||
         ownership.Repeats(inputs.leftMouse.press) || ownership.Repeats(inputs.rightMouse.press);
}

void UpdateKeysAndButtons() {
  for (size_t i = 0; i < inputs.keys.size(); i++) {
    inputs.keys[i].BeginFrame(ownership.Repeats(inputs.keys[i].press), Key(i) == Key::Escape);
  }
  for (size_t i = 0; i < inputs.buttons.size(); i++) {
    // East goes back everywhere, and the button that is called Back nowhere. Start does so only from menus: on a page
    // that is new to the player it may begin something.
    const bool startIsBack = ownership.owner.kind == InputOwner::Menu;
    const bool isBack = PadButton(i) == PadButton::East || (PadButton(i) == PadButton::Start && startIsBack);
    inputs.buttons[i].BeginFrame(ownership.Repeats(inputs.buttons[i].press), isBack);
  }
  inputs.buttons[size_t(PadButton::RightTrigger)].PressAgainIfHeld();
}

void UpdateMouse() {
  if (!inputs.mouseIsFinger) {
    // A click in another place is not a repeated one, unless the player was shooting.
    const Press& last = inputs.leftMouse.press;
    const bool repeats = ownership.Repeats(last) && (last.inFight || Near(inputs.mousePos, inputs.clickPos));
    const bool clicks = inputs.leftMouse.wentDown;
    if (clicks) inputs.clickPos = inputs.mousePos;
    // A player who goes on clicking in the same place still means what was there before, not a button that goes back.
    const Clickable there = clicks ? ClickableAt(inputs.mousePos) : Clickable::Nothing;
    inputs.leftMouse.BeginFrame(repeats, !repeats && there == Clickable::BackButton, there != Clickable::Nothing);
    inputs.rightMouse.BeginFrame(ownership.Repeats(inputs.rightMouse.press));
    inputs.leftMouse.PressAgainIfHeld();
  }
  Mouse& m = inputs.mouse;
  m.moved = inputs.mousePos - m.pos;
  m.pos = inputs.mousePos;
  // All presses are noted here; TheMouse shows them only to their owner.
  m.leftHeldByOwner = m.present && inputs.leftMouse.down;
  m.leftPressed = inputs.leftMouse.pressed, m.rightPressed = inputs.rightMouse.pressed;
  m.leftReleased = std::exchange(inputs.leftReleased, false);
  m.scroll = std::exchange(inputs.scroll, 0.f);
}

void UpdateFingers() {
  for (const Finger& f : inputs.fingers) {
    if (f.touch.phase == Phase::Ended) inputs.lifted.push_back(f);
  }
  std::erase_if(inputs.fingers, [](const Finger& f) { return f.touch.phase == Phase::Ended; });
  std::erase_if(inputs.lifted, [](const Finger& f) { return ownership.clock - f.press.lastDownAt > LongAgo; });
  for (Finger& f : inputs.fingers) {
    if (!f.seen) {
      // In a fight that a page has interrupted, the finger was shooting: its next tap may be anywhere.
      const bool pageOpened = ownership.owner.kind == InputOwner::Page;
      const auto before = std::find_if(inputs.lifted.begin(), inputs.lifted.end(), [&](const Finger& other) {
        return ownership.Repeats(other.press) &&
               ((pageOpened && other.press.inFight) || Near(other.latestPos, f.latestPos));
      });
      const bool repeats = before != inputs.lifted.end();
      if (repeats) f.press = before->press;
      const Clickable there = ClickableAt(f.latestPos);
      f.owner =
          ownership.Record(f.press, repeats, !repeats && there == Clickable::BackButton, there != Clickable::Nothing);
    }
    if (f.ended) f.press.lastDownAt = ownership.clock;
    f.touch.held = ownership.clock - f.press.pressedAt >= TapTime;
    f.touch.rests = f.touch.held && f.sawTap;
    f.touch.moved = f.latestPos - f.touch.pos;
    f.touch.pos = f.latestPos;
    const bool still = f.touch.moved == Vec2{};
    f.touch.phase = !f.seen ? Phase::Began : f.ended ? Phase::Ended : still ? Phase::Still : Phase::Moved;
    f.seen = true;
    if (f.touch.phase != Phase::Ended || f.touch.held) continue;
    for (Finger& other : inputs.fingers) other.sawTap |= other.seen;
  }
}

}  // namespace

void BeginInputFrame() {
  ownership.BeginFrame(Delta());
  ownership.anyRepeats = AnythingRepeats();
  UpdateKeysAndButtons();
  UpdateMouse();
  UpdateDeviceInUse();  // before UpdateFingers, which marks the new fingers as seen
  UpdateFingers();
}

}  // namespace Engine
