#pragma once
#include <functional>

#include "engine/App.h"
#include "view/pages/Pages.h"

namespace Dravo::View {

// Daybreak, a rider, the name of the game, and the ways into it. The first time it is still night.
class TitlePage : public Page {
 public:
  struct Ways {
    bool savedRide = false;
    bool beenHere = false;  // the game goes on in town
    bool night = false;
    std::function<void()> play, toTown, settings, ledger, deeds, quit;
  };
  explicit TitlePage(Ways what) : ways(std::move(what)) {}
  void Build(Engine::Node& root) override;
  void Escape() override {}

 private:
  void Land(Engine::Node& root);
  void Name(Engine::Node& root);
  void Menu(Engine::Node& root);
  void Move();
  void MoveLand(float age);
  void MoveName(float age);

  Ways ways;
  bool sure = false;  // the saved ride is given up by a second click
  const double since = Engine::Now();
  float kick = 0;  // of the shots, 0 to 1
  int shots = 0;
  Engine::Picture *back = nullptr, *glow = nullptr, *sun = nullptr, *weed = nullptr, *rim = nullptr, *rider = nullptr;
  Engine::Node *land = nullptr, *menu = nullptr;
  Engine::Text* halves[2] = {};
  Engine::Vec2 homes[2];
};

}  // namespace Dravo::View
