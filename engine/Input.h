#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "engine/Vec.h"

namespace Engine {

// Pressed: went down since the last frame, even if it is up again already; the keyboard's auto-repeat never counts.
// Held: is down now. A device that is absent answers false. Screen points are pixels from the lower-left corner.
//
// One part of the game owns the input at any moment: a page, a line of dialogue, the fight. A press belongs to the
// part that owns the input when it goes down, until it is released; for the others it does not exist. Only Held reads
// the key itself, since a direction or a map that is held open means the same to all.
//
// A player needs a moment to see that the owner has changed. If he was pressing already and keeps on in the same
// rhythm, he still means the old one: these presses are ignored until `graceTime` is over, or he has paused for
// `repeatGap`. As long as he holds a trigger (the left mouse button, or the right trigger of a gamepad), he counts as
// pressing. If he was not pressing, he is heard at once.
constexpr float ReactionTime = 0.38f;  // seconds
struct InputOwner {
  uint32_t id = 0;        // the game numbers its owners as it likes
  uint32_t revision = 0;  // changes when the same owner shows something new: the next line, another button
  enum Kind : uint8_t {
    Dialogue,  // every press shows the next line
    Page,      // from a player who keeps on pressing, only what closes it or clicks something on it counts
    Menu,      // only the same press in the same place is ignored
    Play,      // only the press that led back here is ignored; a trigger that is still held fires
  } kind = Page;
  float deafFor = 0;               // seconds in which every press is ignored
  float graceTime = ReactionTime;  // seconds, as told above; 0 where a press by mistake does no harm
  float repeatGap = 0.6f;          // seconds: the longest pause between two presses of a player who keeps on pressing
};
// The engine calls `current` whenever it has to know who owns the input at that moment.
void SetInputOwner(std::function<InputOwner()> current);

// clang-format off
enum class Key : uint8_t {
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
  Keypad0, Keypad1, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8, Keypad9,
  Left, Right, Up, Down, Space, Tab, Enter, Escape, Backspace, Delete, Shift, Control, Alt,
  F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
  Other,
  Count
};
// clang-format on
bool Pressed(Key key);
bool Held(Key key);

struct Mouse {
  bool present = false;
  Vec2 pos, moved;  // moved: since the last frame
  bool leftHeldByOwner = false;
  bool leftPressed = false, rightPressed = false;
  bool leftReleased = false;
  float scroll = 0;  // steps of the wheel; above 0: away from the player
};
Mouse TheMouse();

// By place, not by letter: South is the lowest of the four on every maker's gamepad.
// clang-format off
enum class PadButton : uint8_t {
  South, East, West, North, LeftShoulder, RightShoulder, LeftTrigger, RightTrigger,
  Up, Down, Left, Right, Start, Back, LeftStick, RightStick,
  Count
};
// clang-format on
bool Pressed(PadButton button);
bool Held(PadButton button);
bool HeldByOwner(PadButton button);  // the owner of the input has pressed it, and it is still down

struct Gamepad {
  bool present = false;
  bool inUse = false;  // the player used it last: not keys, mouse or screen; a nudge of the mouse does not count
  Vec2 left, right;    // -1 to 1, y up, as the sticks report it
};
const Gamepad& TheGamepad();
bool PointerInUse();  // the mouse or a finger was used last: not keys or gamepad

constexpr float TapSlack = 0.03f;  // of the screen's height: a finger that moves farther drags, and does not tap
enum class Phase : uint8_t { Began, Moved, Still, Ended };
struct Touch {
  int64_t id = 0;  // the same as long as the finger is down
  Phase phase = Phase::Began;
  Vec2 pos, start, moved;  // start: where it came down; moved: since the last frame
  bool captured = false;   // by CaptureTouch
  bool held = false;       // down for longer than a tap
  bool rests = false;      // held while another finger has tapped: lifting it presses nothing
};
// All fingers, in the order in which they came down. A finger's beginning and end are reported in different frames.
// The part of the game that it came down on can capture it: then no other owner of the input sees it. A finger that
// is not captured passes on to the next owner, which sees it lie there and move, but neither begin nor end.
std::vector<Touch> Touches();
void CaptureTouch(int64_t id);
// The finger that points at things on a page, or none. It is the last that came down, as a thumb may still rest where
// its stick was. But every finger presses what it taps, not only this one.
std::optional<Touch> PointingTouch();

// As if a device had reported it; the next frame sees it. For tests and recorded play. Programs outside this repository
// play the game through these functions, too: their names and parameters stay.
void Send(Key key, bool down);
void Send(PadButton button, bool down);
void SendMouseButton(bool right, bool down);  // the older form of Send(MouseButton, bool)
enum class MouseButton : uint8_t { Left, Right };
inline void Send(MouseButton button, bool down) {
  SendMouseButton(button == MouseButton::Right, down);
}
void SendSticks(Vec2 left, Vec2 right);
void SendMouse(Vec2 pos);
void SendScroll(float steps);
void SendTouch(int64_t id, Phase phase, Vec2 pos);
void SendFocusLost();

}  // namespace Engine
