#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "engine/Vec.h"

namespace Engine {

// Pressed: went down since the last frame, also when it is up again already; a key's repeat never counts.
// Held: is down now. What is absent answers false. Screen points are pixels from the lower-left corner.
//
// A press belongs to whoever has the word when it goes down, until it is let go. For everybody else it is not there:
// Pressed, the mouse's buttons and the fingers answer whoever has the word now. Only Held tells of the key itself,
// since a direction or a map that is held open means the same to everybody.
//
// And a press can only be meant for what its player has had the time to see. Whoever was pressing when the word went to
// somebody presses on in his rhythm: until he has had that time, or pauses, such a press is nobody's. A trigger that
// was held counts as pressing until it is let go. Whoever was not pressing never waits, and neither does what costs
// nothing.
using Listener = uint32_t;  // the game counts them as it likes
constexpr float TimeToSee = 0.38f;
struct Word {
  Listener who = 0;
  uint32_t sight = 0;  // another one as soon as he shows something else: his next line, a button that was not there
  enum Sight : uint8_t {
    Told,     // a line, a card: every press leads on
    New,      // a page: whoever was pressing finds only the way back
    Known,    // a menu: only the same press in the same place does not count once more
    Playing,  // only what led back here does not count once more; who holds on to a trigger means it
  } is = New;
  float least = 0;         // seconds without presses for everybody
  float time = TimeToSee;  // none where a press costs nothing
  float rhythm = 0.6f;     // between two presses of somebody who presses on
};
void SetWord(std::function<Word()> whoHasIt);

// clang-format off
enum class Key : uint8_t {
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
  Pad0, Pad1, Pad2, Pad3, Pad4, Pad5, Pad6, Pad7, Pad8, Pad9,
  Left, Right, Up, Down, Space, Tab, Enter, Escape, Backspace, Delete, Shift, Control, Alt,
  F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
  Other,  // any of the rest
  Count
};
// clang-format on
bool Pressed(Key key);
bool Held(Key key);

struct Mouse {
  bool present = false;
  Vec2 pos, moved;
  bool left = false, right = false;          // pressed and not let go
  bool leftDown = false, rightDown = false;  // pressed
  bool leftUp = false;
  float scroll = 0;  // steps of the wheel, away from the player above 0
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
bool StillPressed(PadButton button);  // by whoever has the word, and not let go

struct Gamepad {
  bool present = false;
  bool inUse = false;  // it was touched last: not keys, mouse or screen, though a nudge of the mouse does not count
  Vec2 left, right;    // -1 to 1, y up, as the sticks report it
};
const Gamepad& TheGamepad();
bool PointerInUse();  // the mouse or a finger was used last: not keys or gamepad

enum class Phase : uint8_t { Began, Moved, Still, Ended };
struct Touch {
  int64_t id = 0;  // the same as long as the finger is down
  Phase phase = Phase::Began;
  Vec2 pos, start, moved;
  bool taken = false;
  bool held = false;  // longer than a tap
};
// The longest on the screen first. A finger's beginning and end are reported in different frames. A finger belongs to
// what lies under it, which takes it: one that came down on nothing is free for whoever has the word next, but neither
// begins nor ends for him.
std::vector<Touch> Touches();
void TakeTouch(int64_t id);
// The finger that points on pages, or none: the last that came down. A thumb may still rest where its stick was.
std::optional<Touch> PointingTouch();

// As if a device had reported it; the next frame sees it. For tests and recorded play.
void Send(Key key, bool down);
void Send(PadButton button, bool down);
void SendSticks(Vec2 left, Vec2 right);
void SendMouse(Vec2 pos);
void SendMouseButton(bool right, bool down);
void SendScroll(float steps);
void SendTouch(int64_t id, Phase phase, Vec2 pos);
void SendFocusLost();

}  // namespace Engine
