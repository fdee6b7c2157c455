#pragma once
#include <functional>

#include "engine/App.h"
#include "view/pages/Pages.h"

namespace Dravo::View {

// Daybreak, a rider, the name of the game and its menu.
class TitlePage : public Page {
 public:
  struct Options {
    bool savedRun = false;
    bool inTown = false;       // the player left the game in town, and goes on there
    bool longOpening = false;  // the opening that begins at night
    std::function<void()> play, toTown, settings, almanac, deeds, quit;
  };
  explicit TitlePage(Options what) : options(std::move(what)) {}
  void Build(Engine::Node& root) override;
  void OnEscape() override {}

 private:
  void AddLandscape(Engine::Node& root);
  void AddName(Engine::Node& root);
  void AddMenu(Engine::Node& root);
  void Animate();
  void AnimateLandscape(float time);
  void AnimateName(float time);

  Options options;
  bool asksToConfirm = false;  // a second click on "Return to Town" gives up the saved run
  const double openedAt = Engine::Now();
  float shake = 0;  // of the name, 0 to 1
  int shotsFired = 0;
  Engine::Picture *back = nullptr, *glow = nullptr, *sun = nullptr, *tumbleweed = nullptr, *riderRim = nullptr,
                  *rider = nullptr;
  Engine::Node *land = nullptr, *menu = nullptr;
  Engine::Text* nameHalves[2] = {};
  Vec2 restPos[2];  // of the two halves of the name
};

}  // namespace Dravo::View
