/*
 * Checks how input events become the state that a game reads frame by frame. Events come in
 * through the Send functions, through TakeEvent with a hand-made SDL event, or through SDL's own
 * queue. Steps runs one lambda a frame, so a step mostly checks what the one before it sent, and
 * their order matters. Settings in the environment are made before the engine starts and cleared
 * afterwards, so that later tests do not inherit them.
 */
#include <SDL.h>
#include <gtest/gtest.h>
#include <cstdlib>

#include "engine/Devices.h"
#include "engine/Input.h"
#include "tests/engine/RunFrames.h"

using namespace Engine;

namespace {

// Asks for as many frames as there are steps, so the index stays within the list and no step is
// left out.
void Steps(const std::vector<std::function<void()>>& steps) {
  size_t step = 0;
  RunFrames({.frames = steps.size()}, {}, [&] { steps[step++](); });
}

}  // namespace

TEST(Input, LosesNoPress) {
  Steps({
      [] {
        Send(Key::E, true), Send(Key::E, false);
        Send(PadButton::South, true);
        SendScroll(1), SendScroll(2);
      },
      [] {
        // The key went down and up within one frame: it is no longer held, yet its press must
        // still be seen. The two scrolls add up, 1 + 2 = 3, and are back at 0 a frame later.
        EXPECT_TRUE(Pressed(Key::E) && !Held(Key::E));
        EXPECT_TRUE(Pressed(PadButton::South) && Held(PadButton::South));
        EXPECT_EQ(TheMouse().scroll, 3);
        Send(PadButton::South, true);  // a repeat
      },
      [] {
        EXPECT_FALSE(Pressed(Key::E));
        EXPECT_TRUE(!Pressed(PadButton::South) && Held(PadButton::South));
        EXPECT_EQ(TheMouse().scroll, 0);
        Send(Key::W, true);
        SendFocusLost();
      },
      [] { EXPECT_FALSE(Held(Key::W) || Held(PadButton::South)); },
  });
}

TEST(Input, KnowsItsKeysOnEveryKeyboard) {
  // Place is where the key sits, types is the character it gives. A Latin letter goes by what it
  // types, so the Y place typing z is Z; in the rows where something else is typed on a letter or
  // digit place, the place decides, so & on the 1 place is Digit1.
  const struct {
    SDL_Scancode place;
    int types;
    Key key;
  } cases[]{
      {SDL_SCANCODE_W, 'w', Key::W},          {SDL_SCANCODE_Y, 'z', Key::Z},       // German
      {SDL_SCANCODE_Q, 'a', Key::A},          {SDL_SCANCODE_1, '&', Key::Digit1},  // French
      {SDL_SCANCODE_W, 0x446, Key::W},                                             // Russian
      {SDL_SCANCODE_F10, SDLK_F10, Key::F10}, {SDL_SCANCODE_KP_2, SDLK_KP_2, Key::Keypad2},
      {SDL_SCANCODE_COMMA, ',', Key::Other},
  };
  Steps({[&] {
    for (const auto& c : cases) {
      SDL_Event event = {};
      event.type = SDL_KEYDOWN;
      event.key.keysym = {c.place, c.types, 0, 0};
      TakeEvent(event, {1, 1}, 180);
      EXPECT_TRUE(Held(c.key)) << c.types;
      // Lets the key go again; otherwise the second W row would pass because of the first.
      SendFocusLost();
    }
  }});
}

namespace {

void PushKey(bool down, SDL_Scancode place, int types) {
  SDL_Event event = {};
  event.type = down ? SDL_KEYDOWN : SDL_KEYUP;
  event.key.keysym = {place, types, 0, 0};
  SDL_PushEvent(&event);
}
void PushStick(Sint16 right) {
  SDL_Event event = {};
  event.type = SDL_CONTROLLERAXISMOTION;
  event.caxis.axis = SDL_CONTROLLER_AXIS_LEFTX, event.caxis.value = right;
  SDL_PushEvent(&event);
}
void PushFocus(bool gained) {
  SDL_Event event = {};
  event.type = SDL_WINDOWEVENT;
  event.window.event = gained ? SDL_WINDOWEVENT_FOCUS_GAINED : SDL_WINDOWEVENT_FOCUS_LOST;
  SDL_PushEvent(&event);
}

}  // namespace

// A player who changes the layout, or the window, while he walks.
TEST(Input, LeavesNothingHeldThatWasLetGo) {
  Steps({
      [] { PushKey(true, SDL_SCANCODE_W, 'w'), PushStick(32000); },
      [] {
        EXPECT_TRUE(Held(Key::W));
        EXPECT_GT(TheGamepad().left.x, 0.9f);
        PushKey(false, SDL_SCANCODE_W, 'z');  // on a French one
        PushFocus(false);
      },
      [] {
        EXPECT_FALSE(Held(Key::W));
        EXPECT_EQ(TheGamepad().left, Vec2());
        // Without the focus a stick's report leaves it at zero. Once the focus is back the next
        // report counts again, 31950 of 32767 being about 0.98.
        PushStick(31900);  // it trembles
      },
      [] {
        EXPECT_EQ(TheGamepad().left, Vec2());
        PushFocus(true), PushStick(31950);
      },
      [] { EXPECT_GT(TheGamepad().left.x, 0.9f); },
  });
}

// Two players take turns, and a gamepad on the table trembles.
TEST(Input, HearsWhicheverGamepadIsUsed) {
  const auto button = [](SDL_JoystickID gamepad, bool down) {
    SDL_Event event = {};
    event.type = down ? SDL_CONTROLLERBUTTONDOWN : SDL_CONTROLLERBUTTONUP;
    event.cbutton.which = gamepad, event.cbutton.button = SDL_CONTROLLER_BUTTON_A;
    TakeEvent(event, {1, 1}, 180);
  };
  const auto trigger = [](SDL_JoystickID gamepad, Sint16 value) {
    SDL_Event event = {};
    event.type = SDL_CONTROLLERAXISMOTION;
    event.caxis.which = gamepad, event.caxis.axis = SDL_CONTROLLER_AXIS_TRIGGERRIGHT, event.caxis.value = value;
    TakeEvent(event, {1, 1}, 180);
  };
  // A value of 300 is under a hundredth of the full 32767, too little for gamepad 1 to take over.
  // Its button does take over, which also drops the trigger held on gamepad 0, and a late release
  // from gamepad 0 leaves the other one's button held.
  Steps({
      [&] { trigger(0, 32000), trigger(1, 300); },
      [&] {
        EXPECT_TRUE(Held(PadButton::RightTrigger));
        button(1, true);
      },
      [&] {
        EXPECT_TRUE(Pressed(PadButton::South) && !Held(PadButton::RightTrigger));
        button(0, false);
      },
      [] { EXPECT_TRUE(Held(PadButton::South)); },
  });
}

TEST(Input, ReportsAFingersBeginningAndEndInTwoFrames) {
  Steps({
      [] {
        // Both reports arrive in one frame, but the end is kept back for the next, and the finger
        // leaves the list a frame after that.
        SendTouch(7, Phase::Began, {10, 10}), SendTouch(7, Phase::Ended, {12, 10});
        SendTouch(8, Phase::Began, {50, 50});
      },
      [] {
        ASSERT_EQ(Touches().size(), 2u);
        EXPECT_EQ(Touches()[0].phase, Phase::Began);
        SendTouch(8, Phase::Moved, {60, 55});
      },
      [] {
        ASSERT_EQ(Touches().size(), 2u);
        EXPECT_EQ(Touches()[0].phase, Phase::Ended);
        EXPECT_EQ(Touches()[0].start, (Vec2{10, 10}));
        EXPECT_EQ(Touches()[1].phase, Phase::Moved);
        EXPECT_EQ(Touches()[1].moved, (Vec2{10, 5}));
      },
      [] {
        ASSERT_EQ(Touches().size(), 1u);
        EXPECT_EQ(Touches()[0].id, 8);
        EXPECT_EQ(Touches()[0].phase, Phase::Still);
      },
  });
}

TEST(Input, LeavesRoomForANotch) {
  setenv("CINDERWAKE_NOTCH", "60,10,0,5", 1);
  // The screen is 320 x 180: the corner moves to (60, 10), the width left is 320 - 60 - 0 = 260
  // and the height 180 - 10 - 5 = 165.
  Steps({[] { EXPECT_EQ(TheScreen().safe, (Rect{60, 10, 260, 165})); }});
  unsetenv("CINDERWAKE_NOTCH");
}

TEST(Input, MakesTheMouseAFingerWhenAsked) {
  setenv("CINDERWAKE_TOUCH", "1", 1);
  Steps({
      [] {
        EXPECT_TRUE(IsTouchDevice());
        SendMouse({5, 5}), Send(MouseButton::Left, true);
      },
      [] {
        ASSERT_EQ(Touches().size(), 1u);
        EXPECT_FALSE(TheMouse().present);
        SendMouse({9, 5}), Send(MouseButton::Left, false);
      },
      [] { EXPECT_EQ(Touches()[0].phase, Phase::Ended); },
  });
  unsetenv("CINDERWAKE_TOUCH");
}
