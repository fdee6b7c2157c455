#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "engine/Input.h"
#include "sim/state/Names.h"
#include "view/base/UiKit.h"

namespace Dravo::View {

// The controls on a phone: a stick under each thumb and nine buttons, each where the player likes it. The shell reads
// them here, as it reads keys and mouse on other devices.
class TouchPad {
 public:
  TouchPad();

  // Once a frame, before the game reads keys. Only a game that is being played shows the controls.
  struct Game {
    bool playing = false, map = false, town = false;
  };
  void Update(const Game& game);
  std::vector<Engine::Rect> ControlBoxes() const;  // where its controls lie, in pixels

  Vec2 move;            // up to 1 long
  Vec2 aimDir{1, 0};    // where the player aims: as the stick points, until GameRootInput.cpp turns it to a target
  Vec2 cursor{-1, -1};  // for free aim, in pixels of the screen; below 0: not placed yet
  bool fire = false;    // held

  // What was pressed in this frame
  struct Presses {
    bool fire = false, dodge = false, reload = false, dynamite = false, utility = false, interact = false, next = false;
    bool quickShot = false;  // a quick tap beside the buttons: fires at the nearest enemy
    bool map = false, pause = false;
  };
  Presses pressed;

  // --- TouchPadEditor.cpp: the player puts the controls where his thumbs want them
  void BeginEdit(std::function<void()> done);
  void EndEdit();  // and stores where everything lies now

 private:
  enum class ControlId { Move, Aim, Dodge, Reload, Next, Dynamite, Interact, Utility, Map, Pause, Fire, Count };
  struct ControlRow {
    ControlId id;
    std::string_view name;             // in the stored layout
    bool Presses::*pressed = nullptr;  // what its button sets
  };
  static const ControlRow ControlRows[size_t(ControlId::Count)];
  struct Control {  // `home` and `pos` are where its middle lies, measured from its corner of the screen
    ControlId id;
    Engine::Picture *disc, *knob;  // only sticks have a knob
    Vec2 home, pos;                // home: until the player moves it
    float scale = 1, lit = 0;      // lit: from 1 to 0 after a press
  };
  struct Stick {
    Control* control;
    int64_t finger = -1;  // its id; below 0: none
    Vec2 from;            // where the finger came down
  };

  Control& Add(ControlId id, const char* label, Vec2 corner, Vec2 at, float size);
  void Place(const Control& control) const;
  Vec2 MiddleOf(const Control& control) const;
  Control* ButtonAt(Vec2 finger);
  void Press(ControlId id, int64_t finger);
  void ShowControls(const Game& game);  // all of them while they are edited
  void Track(const Engine::Touch& finger, bool mapOpen);
  void TakeStick(const Engine::Touch& finger);
  Vec2 MoveStick(Stick& stick, const Engine::Touch& finger);  // returns how far it is pushed, as a share of its radius
  void Steer(const Engine::Touch& finger);
  void Aim(const Engine::Touch& finger);
  void KeepCursor();  // inside the screen

  void Load();
  void Save() const;
  void Edit();
  void Resize(float by);

  void MakeEditor();

  Engine::Canvas& canvas;
  std::vector<Control> controls;  // the sticks first
  Stick left, right;
  int64_t fireFinger = -1;
  bool aimed = false;             // the right thumb has pointed somewhere since it came down
  bool fired = false;             // in the last frame
  std::string shownFor = "none";  // the situation for which the controls were last shown

  bool editing = false;
  Engine::Canvas *editor = nullptr, *dim = nullptr;
  Control* picked = nullptr;
  int64_t dragging = -1;
  std::function<void()> editDone;
};

}  // namespace Dravo::View
