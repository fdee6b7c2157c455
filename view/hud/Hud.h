#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "sim/world/Names.h"
#include "view/base/Common.h"

// The room of what lies over the game while it is played. This header is its door: the shell and the world's view speak
// to a Hud and know no more of it; tests hand them an empty one. Display.h is the real one, and puts together the parts
// of Parts.h. TouchPad.h, the controls on a phone, stands beside it: it is asked like a device.
//
// What must hold:
// - It only reads the world. What is done on it, a room picked on the map, waits in a field until the shell takes it.
// - What it says has its own place and stays there: words do not move, wait or blink, whatever passes behind them.
// - Nothing lies under a notch, a thumb or another part, on any screen: tests/pages measures it.
namespace Dravo::View {

// How things stand around the game in a frame.
struct HudFrame {
  Vec2 pointer;          // pixels of the screen
  bool clicked = false;  // there, in this frame
  bool mapHeld = false;  // the key or button is down
  bool paused = false;
  bool covered = false;  // by a page that has the player's attention
  bool talking = false;  // somebody speaks, over the lower part of the screen
  bool staged = false;   // a boss enters, and the screen is his
  bool god = false, bot = false, oneShot = false;
  std::vector<Engine::Rect> thumbs = {};  // the controls on a phone, in pixels
};

// What the world and the shell tell the display over the game. Toast, small line, banner and notice have a place each,
// and a new one replaces the old at once.
struct Hud {
  virtual ~Hud() = default;
  virtual void Bind(const WorldState&) {}  // for each new floor
  virtual void Show(bool) {}               // hidden on the title, on the way and at the end
  virtual void Update(const HudFrame&) {}  // once a frame while there is a world
  virtual void Toast(std::string_view, Color) {}
  virtual void Small(std::string_view) {}  // a line below that
  virtual void Banner(std::string_view, std::string_view /*sub*/, Color, float /*life*/) {}
  virtual void Notice(std::string_view, float /*life*/) {}
  virtual void ScreenFlash(Color, float /*life*/) {}
  virtual void EdgeFlash(Color, float /*life*/) {}  // the middle stays clear: there is something to see there
  virtual void CampDark(float /*life*/) {}
  virtual void Fired() {}
  virtual void Hurt() {}
  virtual void Healed() {}
  virtual void HandCalled(std::string_view, Color) {}
  virtual void CardDrawn(int) {}
  virtual void Threat(Vec2, float /*life*/ = 1.1f) {}

  static constexpr float ReloadBarHeight = 1.75f;  // over the rider's feet; what is said over him begins above it

  // Who can be hit, in the world: what is seen of each, and the circle in which a shot finds him. Of a tall man that
  // ends at half his height.
  struct Target {
    Engine::Rect seen;
    Vec2 body;
    float reach = 0;
  };
  std::vector<Target> targets;
  const Target* Aimed(Vec2 at) const;  // whoever is seen there, or none
  Vec2 Meant(Vec2 at) const;           // where to shoot to hit him

  // Whom and what a player wants to see on a ride, in pixels. Whatever lies over them lets them through.
  std::vector<Engine::Rect> behind;
  std::vector<Engine::Rect> covered;  // in pixels: by the display's boards and a phone's controls

  bool mapOpen = false;            // the full map lies over the game, which waits
  bool mapHold = false;            // it stays open without a key: the touch controls' switch
  std::optional<Vec2> riderOnMap;  // where he is on the screen while rooms can be picked there
  std::string hailed;              // the quest that was announced in this frame; the shell notes it
  std::optional<int> travelTo;     // the room that was picked on it in this frame; the shell takes the rider there
};

}  // namespace Dravo::View
