#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "sim/world/Names.h"
#include "view/base/AimHelp.h"
#include "view/base/Common.h"

// What lies over the game while it is played. The shell and the world's view include this header alone, and tests hand
// them an empty Hud. GameHud.h is the real one, put together from the parts of Parts.h. TouchPad.h holds the controls
// on a phone, which the shell reads like a device.
//
// What must hold:
// - It only reads the world. What is done on it, a room picked on the map, waits in a field until the shell takes it.
// - What it says has its own place (Places.h), whatever passes behind it.
// - Nothing lies under a notch, a thumb or another part, on any screen: tests/pages measures it.
namespace Dravo::View {

// How things stand around the game in a frame.
struct HudFrame {
  Vec2 pointer;          // pixels of the screen
  bool clicked = false;  // at the pointer, in this frame
  bool mapHeld = false;  // the key or button is down
  bool pageOpen = false;
  bool anythingOpen = false;  // a page, an announcement or the developer panel
  bool talking = false;       // somebody speaks, over the lower part of the screen
  bool god = false, autoplay = false, oneShot = false;
  std::vector<Engine::Rect> coveredByOthers = {};  // in pixels: a phone's controls, speech
};

// What the world and the shell tell the HUD. Toast, small line, banner, notice and a boss's words have a place each,
// and a new one replaces the old at once. Most comes from events (world/Feedback.h); the shell shows the name of a
// place, and the HUD finds a new quest by itself.
struct Hud {
  virtual ~Hud() = default;
  virtual void Bind(const WorldState&) {}  // for each new floor
  virtual void Show(bool) {}               // hidden on the title, on the way and at the end
  virtual void Update(const HudFrame&) {}  // once a frame while there is a world
  virtual void Toast(std::string_view, Color) {}
  virtual void SmallLine(std::string_view) {}  // below the toast
  virtual void Banner(std::string_view, std::string_view /*sub*/, Color, float /*life*/) {}
  static constexpr float PlaceNameTime = 3.2f;                       // of the banner with the name of a place
  virtual void BossSays(std::string_view, Color, float /*life*/) {}  // WhoHasBossBar speaks
  static const Enemy* WhoHasBossBar(const WorldState& w);            // the boss, or a storekeeper who was robbed
  virtual void Notice(std::string_view, float /*life*/) {}
  virtual void ScreenFlash(Color, float /*life*/) {}
  virtual void EdgeFlash(Color, float /*life*/) {}  // the middle stays clear: there is something to see there
  virtual void CampDark(float /*life*/) {}
  virtual void Fired() {}
  virtual void Hurt() {}
  virtual void Healed() {}
  virtual void PokerHand(std::string_view, Color) {}
  virtual void CardDrawn(int) {}
  virtual void Threat(Vec2, float /*life*/ = 1.1f) {}

  static constexpr float ReloadBarHeight = 1.75f;  // over the rider's feet; what is said over him begins above it

  AimHelp aimHelp;

  // In pixels of the screen
  std::vector<Engine::Rect> covered;       // by the HUD's boards, and by others
  std::vector<Engine::Rect> bannerPlaces;  // of banners and toasts

  bool mapOpen = false;         // the full map lies over the game, which waits
  bool mapPinned = false;       // it stays open without a key: the touch controls' switch
  std::string newQuestKey;      // of the quest whose banner has come in this frame; the shell stores it
  std::optional<int> travelTo;  // the room that was picked on the map in this frame; the shell takes the rider there
};

}  // namespace Dravo::View
