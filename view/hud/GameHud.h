#pragma once
#include <array>

#include "view/hud/FloorPlan.h"
#include "view/hud/Gear.h"
#include "view/hud/Messages.h"
#include "view/hud/Surroundings.h"
#include "view/hud/Tasks.h"
#include "view/hud/Vitals.h"
#include "view/hud/WeaponPanels.h"

namespace Dravo::View {

// Hearts, guns, map, messages: everything that lies over the game while it is played.
class GameHud final : public Hud {
 public:
  GameHud();
  void Bind(const WorldState& world) override;
  void Show(bool on) override;
  void Update(const HudFrame& frame) override;

  void Toast(std::string_view words, Color color) override { messages.Toast(words, color); }
  void SmallLine(std::string_view words) override { messages.SmallLine(words); }
  void Banner(std::string_view words, std::string_view sub, Color color, float life) override {
    messages.Banner(words, sub, color, life);
  }
  void BossSays(std::string_view words, Color color, float life) override { surroundings.BossSays(words, color, life); }
  void Notice(std::string_view words, float life) override { messages.Notice(words, life); }
  void ScreenFlash(Color color, float life) override { messages.ScreenFlash(color, life); }
  void EdgeFlash(Color color, float life) override { messages.EdgeFlash(color, life); }
  void CampDark(float life) override { messages.CampDark(life); }
  void Fired() override;
  void Hurt() override;
  void Healed() override;
  void PokerHand(std::string_view name, Color color) override { weapons.PokerHand(name, color); }
  void CardDrawn(int card) override { weapons.CardDrawn(card); }
  void Threat(Vec2 at, float life) override { surroundings.Threat(at, life); }

 private:
  void Map(const HudParts::Context& ctx);
  void Crosshair(const HudParts::Context& ctx);

  Engine::Canvas& canvas;
  const WorldState* w = nullptr;
  HudParts::Sheet sheet;
  Engine::Picture& vignette;

  // Each part is drawn over those declared before it, except for what the constructor brings to the front.
  Engine::Node& stripLayer;
  HudParts::Tasks tasks;
  HudParts::Vitals vitals;
  HudParts::WeaponPanels weapons;
  HudParts::Surroundings surroundings;
  HudParts::Messages messages;
  HudParts::Gear gear;
  HudParts::FloorPlan plan;

  Engine::Picture& cursor;
  std::array<Engine::Picture*, 4> corners{};  // around a target, in place of the crosshair's ring
  float cornerGap = 0;                        // from the target to its corners
  Engine::Text& debug;
};

}  // namespace Dravo::View
