#pragma once
#include <array>

#include "view/hud/Parts.h"

namespace Dravo::View {

// Hearts, guns, map, messages: everything that lies over the game while it is played.
class Display final : public Hud {
 public:
  Display();
  void Bind(const WorldState& world) override;
  void Show(bool on) override;
  void Update(const HudFrame& frame) override;

  void Toast(std::string_view words, Color color) override { messages.Toast(words, color); }
  void Small(std::string_view words) override { messages.Small(words); }
  void Banner(std::string_view words, std::string_view sub, Color color, float life) override {
    messages.Banner(words, sub, color, life);
  }
  void Notice(std::string_view words, float life) override { messages.Notice(words, life); }
  void ScreenFlash(Color color, float life) override { messages.Flash(color, life, false); }
  void EdgeFlash(Color color, float life) override { messages.Flash(color, life, true); }
  void CampDark(float life) override { messages.CampDark(life); }
  void Fired() override;
  void Hurt() override;
  void Healed() override;
  void HandCalled(std::string_view name, Color color) override { weapons.HandCalled(name, color); }
  void CardDrawn(int card) override { weapons.CardDrawn(card); }
  void Threat(Vec2 at, float life) override { sights.Threat(at, life); }

 private:
  void Map(const HudParts::Now& now);
  void FindSeen(const HudParts::Now& now);
  void Aim(const HudParts::Now& now);
  bool Taken(const HudParts::Now& now, const Engine::Picture& corner, const Target& own) const;

  Engine::Canvas& canvas;
  const WorldState* w = nullptr;
  HudParts::Sheet sheet;
  Engine::Picture& vignette;

  // The later, the nearer.
  Engine::Node& pockets;
  HudParts::Tasks tasks;
  HudParts::Vitals vitals;
  HudParts::Weapons weapons;
  HudParts::Sights sights;
  HudParts::Messages messages;
  HudParts::Gear gear;
  HudParts::FloorPlan plan;

  Engine::Picture& cursor;
  std::array<Engine::Picture*, 4> corners{};  // instead of it, around whoever is under it
  float sight = 0;                            // how far it is open
  float fallen = 0;                           // until it opens after whoever was under it is gone
  float wide = 0;                             // how far off him the corners still are
  Engine::Text& debug;
};

}  // namespace Dravo::View
