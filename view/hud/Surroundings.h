#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "view/hud/Messages.h"

namespace Dravo::View::HudParts {

// What the player faces: danger out of sight, a boss, something to take
class Surroundings {
 public:
  explicit Surroundings(Sheet& sheet);
  void Threat(Vec2 at, float life);
  void ArrowsToFront() { threatLayer.ToFront(); }
  void UpdateThreats(const Context& ctx, bool mapLarge);
  void BossSays(std::string_view words, Color color, float life);
  void Update(const Context& ctx);

 private:
  void Boss(const Context& ctx);
  void BossWords(const Context& ctx);
  void ItemCard(const Context& ctx);
  void FillItemCard(const Pickup& item);
  void Prompt(const Context& ctx);

  struct ThreatMark {
    Vec2 pos;
    float t;  // seconds left
  };
  static constexpr size_t MaxMarks = 12;
  Node &threatLayer, &safeArea;
  std::vector<ThreatMark> marks;
  std::vector<Picture*> arrows;

  Picture &bossPanel, &healthBar, &health;
  Text& bossName;
  Picture& saidBoard;
  PassingLine said;  // by the boss

  Picture& itemCard;
  std::string itemShown;  // the id of the item that the card describes
  Picture& promptPanel;
  Text& prompt;
  std::string promptShown;  // the words for which its board was sized; a gamepad's are shorter
};

}  // namespace Dravo::View::HudParts
