#pragma once
#include <string>
#include <vector>

#include "engine/App.h"
#include "sim/state/Names.h"
#include "sim/state/Player.h"
#include "view/base/UiKit.h"
#include "view/hud/Hud.h"

// What all parts of the HUD share. Each part makes its widgets once and then keeps them true to the world; texts and
// pictures are laid out anew only where they changed.
namespace Dravo::View::HudParts {

using namespace UiKit;

inline constexpr double Never = -99;  // seconds: the time of what has not happened yet, long before the game began

// One frame, for all parts.
struct Context {
  const WorldState& w;
  const Player& p;
  const HudFrame& frame;
  double time;
  float dt;
  Vec2 screen;  // its size in the HUD's units
  float unit;   // how many pixels one of the HUD's units has

  Vec2 Pointer() const { return frame.pointer / unit; }
  bool IsListening() const;         // the player is in a talk, also between two lines
  Vec2 ToScreen(Vec2 world) const;  // in the HUD's units
};

// The canvas of the HUD. Each layer lies in front of those that were made before it.
class Sheet {
 public:
  explicit Sheet(Node& canvasRoot) : all(canvasRoot) {}
  Node& Layer(std::string name);                                       // the whole screen
  Node& SafeLayer(std::string name);                                   // without a notch and a margin
  Picture& SoftBackdrop(Node& parent, const Spot& spot, Color color);  // darkens the world behind words
  Picture& Board(Node& parent, const Spot& spot, float alpha = 1);  // a dark plate; words in the world keep clear of it
  // The wood of a board fades while an enemy is behind it. A board under a speaker's words is hidden.
  void FadeBoards(const Context& ctx, const AimHelp& enemies, bool mapLarge);
  std::vector<Engine::Rect> VisibleBoards() const;  // in pixels
  void UpdateBackdrops() const;  // draws them, or has the colour grading darken the world there instead
  void FitToScreen();            // once a frame, as the screen's size may change

 private:
  Node& all;
  std::vector<Node*> safeLayers;
  std::vector<Picture*> backdrops;
  struct FadingBoard {
    Picture& picture;
    float opacity;  // with no enemy behind it
  };
  std::vector<FadingBoard> boards;
};

}  // namespace Dravo::View::HudParts
