#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "sim/state/Names.h"
#include "view/base/AimHelp.h"
#include "view/base/Common.h"

// What lies over the game while it is played. The world's view knows only this header, and tests hand it an empty
// Hud. GameHud.h is the real one, put together from the other files of this folder. TouchPad.h holds the controls on a
// phone, which the shell reads like a device.
//
// What must hold:
// - The HUD only reads the world. What the player does on it, such as to pick a room on the map, waits in a field until
//   the shell takes it.
// - Each message has its own place (Places.h), whatever passes behind it.
// - Nothing lies under a notch, a thumb or another part, on any screen: tests/pages measures it.
namespace Dravo::View {

// How things stand around the game in a frame.
struct HudFrame {
  Vec2 pointer;          // pixels of the screen
  bool clicked = false;  // at the pointer, in this frame
  bool mapHeld = false;  // the map's key or button is down
  bool pageOpen = false;
  bool anythingOpen = false;  // a page, an announcement, the developer panel or a boss's card
  bool bossEnters = false;    // his card lies over the whole screen
  bool god = false, autoplay = false, oneShot = false;
  // In pixels
  std::optional<Engine::Rect> speech = {};  // where a speaker's words lie
  std::vector<Engine::Rect> controls = {};  // a phone's
};

// What the world and the shell tell the HUD. Toast, small line, banner, notice and a boss's words have a place each,
// and a new one replaces the old at once. Most comes from events (view/world/Feedback.h); the shell shows the name of a
// place, and the HUD finds a new quest by itself. `life` is in seconds.
struct Hud {
  virtual ~Hud() = default;
  virtual void Bind(const WorldState&) {}  // for each new floor
  virtual void Show(bool) {}               // hidden on the title, on the way and at the end
  virtual void Update(const HudFrame&) {}  // once a frame while the game is played
  virtual void Toast(std::string_view, Color) {}
  virtual void SmallLine(std::string_view) {}  // below the toast
  virtual void Banner(std::string_view, std::string_view /*sub*/, Color, float /*life*/) {}
  static constexpr float PlaceNameTime = 3.2f;  // seconds for which a banner shows the name of a place
  virtual void BossSays(std::string_view, Color, float /*life*/) {}  // words of the enemy that WhoHasBossBar returns
  static const Enemy* WhoHasBossBar(const WorldState& w);            // the boss, or a storekeeper who was robbed
  virtual void Notice(std::string_view, float /*life*/) {}           // why the player may not go on, in town
  virtual void ScreenFlash(Color, float /*life*/) {}
  virtual void EdgeFlash(Color, float /*life*/) {}  // the middle stays clear: there is something to see there
  virtual void CampDark(float /*life*/) {}          // the screen is dark while the run is saved at a camp
  virtual void Fired() {}
  virtual void Hurt() {}
  virtual void Healed() {}
  virtual void PokerHand(std::string_view, Color) {}
  virtual void CardDrawn(int) {}                       // 0 to 51: four suits of each rank, from 2 to ace
  virtual void Threat(Vec2, float /*life*/ = 1.1f) {}  // an arrow at the screen's edge points to a danger there

  static constexpr float ReloadBarHeight = 1.75f;  // tiles over the player's feet; words over his head begin above it

  AimHelp aimHelp;

  // In pixels of the screen
  std::vector<Engine::Rect> covered;       // by the HUD's boards, a phone's controls and speech
  std::vector<Engine::Rect> bannerPlaces;  // of banners and toasts

  bool mapOpen = false;         // the full map lies over the game, which waits
  bool mapPinned = false;       // the map stays open without a key, as a touch button has switched it on
  std::string newQuestKey;      // of the quest whose banner has come in this frame; the shell stores it
  std::optional<int> travelTo;  // the room that was picked on the map in this frame; the shell takes the player there
};

}  // namespace Dravo::View
