#pragma once
#include <vector>

#include "view/hud/Sheet.h"

namespace Dravo::View::HudParts {

// Health and what is carried in the pockets
class Vitals {
 public:
  explicit Vitals(Sheet& sheet);
  void Bind(const WorldState& w);
  void Update(const Context& ctx);
  void ShowStatus(bool on) { statusOn = on; }  // the list of effects that act on the player
  double hurtAt = Never, healedAt = Never;

 private:
  void Hearts(const Context& ctx);
  void Gold(const Context& ctx);
  void Board(const Context& ctx);
  void Status(const Context& ctx);

  static constexpr int MaxHearts = 14;
  Picture& danger;  // a red rim around the screen at low health
  Node& safeArea;
  Picture& board;
  Node &carried, &supplies;
  std::vector<Picture*> hearts;
  Text &keys, &dynamite, &gold, &papers;
  Node& statusArea;
  Picture& statusBoard;
  Text& status;
  bool statusOn = true;
  float goldShown = 0;
};

float SecondHeartRow(const Player& p);  // its height, by which everything below the hearts moves down; 0: there is none
float SuppliesEnd(const Player& p);     // how far from the upper edge the row of supplies ends

}  // namespace Dravo::View::HudParts
