#include "engine/Input.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <utility>

#include "engine/App.h"
#include "engine/Devices.h"

namespace Engine {

namespace {

constexpr double Tap = 0.3;           // whoever is still down then holds on
constexpr double DoubleClick = 0.25;  // between its two presses
constexpr float Longest = 0.1f;       // of a frame; what a longer one takes, nobody has seen
constexpr double Long = 10;           // ago; nobody's rhythm is as slow
constexpr Listener NotMeant = ~Listener(0);

struct Press {
  double came = -Long, left = -Long;  // when it went down, and when a trigger was let go
  bool on = false;                    // he has not paused since the word was somebody else's
};

// A switch that remembers a press until a frame has seen it, however short it was.
struct Switch {
  bool down = false, fresh = false, pressed = false;
  Listener owner = 0;
  Press last;

  void Set(bool now) {
    fresh |= now && !down;
    down = now;
  }
  void Frame(bool again, bool wayBack = false);
  void HoldOn();
};

struct Finger {
  Touch touch;
  Vec2 now;
  bool seen = false, ended = false;
  Listener owner = 0;  // for whom it came down, then who took it
  Press last;
};

struct Devices {
  std::array<Switch, size_t(Key::Count)> keys;
  std::array<Switch, size_t(PadButton::Count)> buttons;
  Switch left, right;
  bool leftUp = false, mouseIsFinger = false;
  bool points = false;
  Vec2 mouseAt, mouseLay;    // where it lay when something else was used last
  bool escapeByPad = false;  // the key was pressed for a button
  float scroll = 0;
  Mouse mouse;
  Gamepad pad;
  SDL_GameController* controller = nullptr;
  std::vector<Finger> fingers;
  std::vector<Finger> lifted;  // lately
  Vec2 clickedAt;

  std::function<Word()> word;
  Word shown;                        // as this frame found it
  Word::Sight from = Word::Playing;  // what was there before
  double clock = 0;                  // seconds that somebody has seen
  double since = 0, before = 0;      // when the word changed, and the time before that
  bool hurried = false;              // he presses on, whatever it is
};
Devices devices;

Word TheWord() {
  return devices.word ? devices.word() : Word{.is = Word::Playing};
}
bool HasWord(Listener who) {
  return who == TheWord().who;
}

// Whoever presses the same now has not paused since the word changed.
bool PressesOn(const Press& last) {
  const bool plays = devices.shown.is == Word::Playing;
  // Back in the game he goes on with what he did before: only what was pressed meanwhile can have led back. And from a
  // menu nobody comes in a rhythm.
  if (plays && last.came < devices.before) return false;
  const double pause = plays && devices.from == Word::Known ? DoubleClick : double(devices.shown.rhythm);
  return (last.on || last.came < devices.since) && devices.clock - last.left < pause;
}

// Whom a press is for that goes down now. `again`: it led here itself.
Listener See(Press& press, bool again, bool wayBack) {
  const Word& word = devices.shown;
  press.came = press.left = devices.clock;
  press.on = word.is <= Word::New ? devices.hurried : again;
  const double age = devices.clock - devices.since;
  const bool unseen = age == 0 && Delta() > Longest;
  const bool page = word.is == Word::New || word.is == Word::Known;
  const bool blind = (press.on || unseen) && age < double(word.time) && !(wayBack && page);
  return age < double(word.least) || blind ? NotMeant : word.who;
}

void Switch::Frame(bool again, bool wayBack) {
  pressed = std::exchange(fresh, false);
  if (pressed) owner = See(last, again, wayBack);
}

// A trigger: whoever still pulls it when the game goes on, fires.
void Switch::HoldOn() {
  if (!down) return;
  last.left = devices.clock;
  const Word& word = devices.shown;
  if (word.is != Word::Playing || owner == word.who || devices.clock - last.came < Tap) return;
  pressed = true;
  owner = word.who;
}

// As whoever has the word sees it.
std::optional<Touch> Look(const Finger& finger) {
  if (!finger.seen) return {};
  Touch touch = finger.touch;
  if (HasWord(finger.owner)) return touch;
  if (touch.taken || touch.phase == Phase::Ended) return {};
  if (touch.phase == Phase::Began) touch.phase = Phase::Still;
  return touch;
}

Key KeyOf(SDL_Scancode code) {
  const auto from = [&](SDL_Scancode first, Key key) { return Key(int(key) + code - first); };
  if (code >= SDL_SCANCODE_F1 && code <= SDL_SCANCODE_F12) return from(SDL_SCANCODE_F1, Key::F1);
  if (code >= SDL_SCANCODE_KP_1 && code <= SDL_SCANCODE_KP_9) return from(SDL_SCANCODE_KP_1, Key::Pad1);
  switch (code) {
    case SDL_SCANCODE_KP_0:
      return Key::Pad0;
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
    default:  // beyond these lie volume and power, which are no answer to the game
      return code >= SDL_SCANCODE_A && code <= SDL_SCANCODE_APPLICATION ? Key::Other : Key::Count;
  }
}

// Letters and digits go by what is printed on the key, so that hints such as "[E]" are true on every layout. Layouts
// whose row of digits types something else keep it by place, and so do alphabets without these letters.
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
  switch (axis) {
    case SDL_CONTROLLER_AXIS_LEFTX:
      devices.pad.left.x = v;
      break;
    case SDL_CONTROLLER_AXIS_LEFTY:
      devices.pad.left.y = -v;
      break;
    case SDL_CONTROLLER_AXIS_RIGHTX:
      devices.pad.right.x = v;
      break;
    case SDL_CONTROLLER_AXIS_RIGHTY:
      devices.pad.right.y = -v;
      break;
    case SDL_CONTROLLER_AXIS_TRIGGERLEFT:
      Send(PadButton::LeftTrigger, v >= 0.5f);
      break;
    case SDL_CONTROLLER_AXIS_TRIGGERRIGHT:
      Send(PadButton::RightTrigger, v >= 0.5f);
      break;
    default:
      break;
  }
}

void DropController() {
  if (devices.controller) SDL_GameControllerClose(devices.controller);
  devices.controller = nullptr;
  devices.pad = {};
  for (Switch& s : devices.buttons) s.Set(false);
}

// The first gamepad that is plugged in plays; when it goes, the next one takes over.
void FindController() {
  for (int i = 0; i < SDL_NumJoysticks() && !devices.controller; i++) {
    if (SDL_IsGameController(i)) devices.controller = SDL_GameControllerOpen(i);
  }
  devices.pad.present = devices.controller != nullptr;
}

}  // namespace

void SetWord(std::function<Word()> whoHasIt) {
  devices.word = std::move(whoHasIt);
}

bool Pressed(Key key) {
  const Switch& s = devices.keys[size_t(key)];
  return s.pressed && HasWord(s.owner);
}
bool Held(Key key) {
  return devices.keys[size_t(key)].down;
}
bool Pressed(PadButton button) {
  const Switch& s = devices.buttons[size_t(button)];
  return s.pressed && HasWord(s.owner);
}
bool Held(PadButton button) {
  return devices.buttons[size_t(button)].down;
}
bool StillPressed(PadButton button) {
  const Switch& s = devices.buttons[size_t(button)];
  return s.down && HasWord(s.owner);
}
Mouse TheMouse() {
  Mouse mouse = devices.mouse;
  if (!HasWord(devices.left.owner)) mouse.left = mouse.leftDown = mouse.leftUp = false;
  if (!HasWord(devices.right.owner)) mouse.right = mouse.rightDown = false;
  return mouse;
}
const Gamepad& TheGamepad() {
  return devices.pad;
}
bool PointerInUse() {
  return devices.points;
}
std::vector<Touch> Touches() {
  std::vector<Touch> touches;
  for (const Finger& f : devices.fingers) {
    if (const auto touch = Look(f)) touches.push_back(*touch);
  }
  return touches;
}
std::optional<Touch> PointingTouch() {
  const std::vector<Touch> touches = Touches();
  return touches.empty() ? std::nullopt : std::optional(touches.back());
}
void TakeTouch(int64_t id) {
  for (Finger& f : devices.fingers) {
    if (f.touch.id != id || !f.seen || f.touch.taken) continue;
    f.touch.taken = true;
    f.owner = TheWord().who;
  }
}

void Send(Key key, bool down) {
  if (key < Key::Count) devices.keys[size_t(key)].Set(down);
}
void Send(PadButton button, bool down) {
  if (button >= PadButton::Count) return;
  devices.pad.present = true;
  devices.buttons[size_t(button)].Set(down);
}
void SendSticks(Vec2 left, Vec2 right) {
  devices.pad.present = true, devices.pad.left = left, devices.pad.right = right;
}
// Where the focus lies is the place of a key's press.
void SeeFocusWalk() {
  if (devices.shown.is != Word::Known) return;
  for (Switch& s : devices.keys) s.last = {};
  for (Switch& s : devices.buttons) s.last = {};
}
void SendEscapeOfPad(bool down) {
  Send(Key::Escape, down);
  devices.escapeByPad = true;
}

void SendMouse(Vec2 pos) {
  devices.mouseAt = pos;
  if (devices.mouseIsFinger) {
    if (devices.left.down) SendTouch(0, Phase::Moved, pos);
  } else {
    devices.mouse.present = true;
  }
}
void SendMouseButton(bool right, bool down) {
  if (devices.mouseIsFinger) {
    if (right || down == devices.left.down) return;
    devices.left.down = down;
    SendTouch(0, down ? Phase::Began : Phase::Ended, devices.mouseAt);
    return;
  }
  devices.mouse.present = true;
  if (!right) devices.leftUp |= devices.left.down && !down;
  (right ? devices.right : devices.left).Set(down);
}
void SendScroll(float steps) {
  if (!devices.mouseIsFinger) devices.scroll += steps;
}

void SendTouch(int64_t id, Phase phase, Vec2 pos) {
  // A finger that comes back before its end was reported is a new one.
  const auto finger = std::find_if(devices.fingers.begin(), devices.fingers.end(),
                                   [&](const Finger& f) { return f.touch.id == id && !f.ended; });
  if (phase == Phase::Began) {
    if (finger == devices.fingers.end()) devices.fingers.push_back({{id, Phase::Began, pos, pos}, pos});
  } else if (finger != devices.fingers.end()) {
    finger->now = pos;
    finger->ended = phase == Phase::Ended;
  }
}

// Whoever switches to another window lets go of everything here. What a finger lay on is not meant by that.
void SendFocusLost() {
  for (Switch& s : devices.keys) s.Set(false);
  for (Switch& s : devices.buttons) s.Set(false);
  if (!devices.mouseIsFinger) devices.left.Set(false), devices.right.Set(false);
  devices.fingers.clear();
  if (devices.mouseIsFinger) devices.left.down = false;
}

void StartInput(bool mouseIsFinger) {
  devices = {};
  devices.mouseIsFinger = mouseIsFinger;
  devices.points = mouseIsFinger;
}

void StopInput() {
  DropController();
  devices = {};
}

void TakeEvent(const SDL_Event& event, Vec2 scale, int height) {
  const auto pixels = [&](float x, float y) { return Vec2(x * scale.x, float(height) - y * scale.y); };
  switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      Send(KeyOf(event.key.keysym), event.type == SDL_KEYDOWN);
      break;
    case SDL_MOUSEMOTION:
      SendMouse(pixels(float(event.motion.x), float(event.motion.y)));
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      SendMouse(pixels(float(event.button.x), float(event.button.y)));
      if (event.button.button == SDL_BUTTON_LEFT || event.button.button == SDL_BUTTON_RIGHT) {
        SendMouseButton(event.button.button == SDL_BUTTON_RIGHT, event.type == SDL_MOUSEBUTTONDOWN);
      }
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
      SendTouch(event.tfinger.fingerId + 1, phase, pixels(event.tfinger.x * float(w), event.tfinger.y * float(h)));
      break;
    }
    case SDL_CONTROLLERDEVICEADDED:
      FindController();
      break;
    case SDL_CONTROLLERDEVICEREMOVED:
      if (devices.controller &&
          event.cdevice.which == SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(devices.controller))) {
        DropController();
        FindController();
      }
      break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
      Send(ButtonOf(event.cbutton.button), event.type == SDL_CONTROLLERBUTTONDOWN);
      break;
    case SDL_CONTROLLERAXISMOTION:
      MoveAxis(event.caxis.axis, event.caxis.value);
      break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) SendFocusLost();
      break;
    default:
      break;
  }
}

// Players change hands at any time, and texts name the buttons of what they hold.
static void SeeWhatIsUsed() {
  constexpr float tilt = 0.3f, nudge = 8;
  const auto pressed = [](const auto& switches) {
    return std::any_of(switches.begin(), switches.end(), [](const Switch& s) { return s.pressed; });
  };
  Gamepad& pad = devices.pad;
  const Mouse& mouse = devices.mouse;
  const bool escapeByPad = std::exchange(devices.escapeByPad, false);
  const bool pads = pad.present && (pressed(devices.buttons) || std::max(Length(pad.left), Length(pad.right)) > tilt);
  const bool keys = !escapeByPad && pressed(devices.keys);
  if (pads || keys) devices.mouseLay = mouse.pos;
  const bool finger = std::any_of(devices.fingers.begin(), devices.fingers.end(), [](auto& f) { return !f.seen; });
  const bool moved = mouse.present && Length(mouse.pos - devices.mouseLay) > nudge;
  const bool points = !pads && (mouse.leftDown || mouse.rightDown || finger || moved || mouse.scroll != 0);
  pad.inUse = pads || (pad.inUse && pad.present && !keys && !points);
  devices.points = points || (devices.points && !pads && !keys);
}

// Somebody else has the word, or shows something else.
static void SeeWord() {
  const Word before = std::exchange(devices.shown, TheWord());
  if (before.who == devices.shown.who && before.sight == devices.shown.sight) return;
  devices.from = before.is;
  devices.before = std::exchange(devices.since, devices.clock);
}

// Whoever presses somewhere else has seen what is there.
static bool Near(Vec2 a, Vec2 b) {
  return Length(a - b) < 0.1f * float(TheScreen().h);
}

static bool PressesOnAtAll() {
  const auto any = [](const auto& all) {
    return std::any_of(all.begin(), all.end(), [](const auto& one) { return PressesOn(one.last); });
  };
  return any(devices.keys) || any(devices.buttons) || any(devices.fingers) || any(devices.lifted) ||
         PressesOn(devices.left.last) || PressesOn(devices.right.last);
}

void BeginInputFrame() {
  devices.clock += double(std::min(Delta(), Longest));
  SeeWord();
  devices.hurried = PressesOnAtAll();
  for (size_t i = 0; i < devices.keys.size(); i++) {
    devices.keys[i].Frame(PressesOn(devices.keys[i].last), Key(i) == Key::Escape);
  }
  for (size_t i = 0; i < devices.buttons.size(); i++) {
    // On a page that is new to him, Start begins something.
    const bool start = PadButton(i) == PadButton::Start && devices.shown.is == Word::Known;
    devices.buttons[i].Frame(PressesOn(devices.buttons[i].last), start || PadButton(i) == PadButton::East);
  }
  devices.buttons[size_t(PadButton::RightTrigger)].HoldOn();
  if (!devices.mouseIsFinger) {
    // In a fight he clicks on whatever moves, while his other hand opens a page.
    const bool there = devices.from == Word::Playing || Near(devices.mouseAt, devices.clickedAt);
    const bool again = PressesOn(devices.left.last) && there;
    const bool clicks = devices.left.fresh;
    if (clicks) devices.clickedAt = devices.mouseAt;
    devices.left.Frame(again, clicks && !again && LeadsBack(devices.mouseAt));
    devices.right.Frame(PressesOn(devices.right.last));
    devices.left.HoldOn();
  }
  Mouse& m = devices.mouse;
  m.moved = devices.mouseAt - m.pos;
  m.pos = devices.mouseAt;
  m.left = m.present && devices.left.down, m.right = m.present && devices.right.down;
  m.leftDown = devices.left.pressed, m.rightDown = devices.right.pressed;
  m.leftUp = std::exchange(devices.leftUp, false);
  m.scroll = std::exchange(devices.scroll, 0.f);
  SeeWhatIsUsed();

  for (const Finger& f : devices.fingers) {
    if (f.touch.phase == Phase::Ended) devices.lifted.push_back(f);
  }
  std::erase_if(devices.fingers, [](const Finger& f) { return f.touch.phase == Phase::Ended; });
  std::erase_if(devices.lifted, [](const Finger& f) { return devices.clock - f.last.left > Long; });
  for (Finger& f : devices.fingers) {
    if (!f.seen) {
      const bool again = std::any_of(devices.lifted.begin(), devices.lifted.end(), [&](const Finger& other) {
        return Near(other.now, f.now) && PressesOn(other.last);
      });
      f.owner = See(f.last, again, !again && LeadsBack(f.now));
    }
    if (f.ended) f.last.left = devices.clock;
    f.touch.held = devices.clock - f.last.came >= Tap;
    f.touch.moved = f.now - f.touch.pos;
    f.touch.pos = f.now;
    const bool still = f.touch.moved == Vec2();
    f.touch.phase = !f.seen ? Phase::Began : f.ended ? Phase::Ended : still ? Phase::Still : Phase::Moved;
    f.seen = true;
  }
}

}  // namespace Engine
