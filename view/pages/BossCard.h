#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "view/base/UiKit.h"

namespace Dravo::View {

// A boss enters as in a film: black bars, the name, the reward, and what there is to say. The game runs on behind it.
class BossCard {
 public:
  BossCard();
  void Show(const std::string& name, const std::string& sub, std::string_view line, const EnemyDef* boss);
  void Hide();                      // it shrinks away
  void Update(bool waits = false);  // for a press, and says so
  bool Open() const { return canvas.root.Shown(); }

 private:
  void Say(std::string_view line, const EnemyDef* boss);
  void Type(float age);

  Engine::Canvas& canvas;
  double since = 0, leaving = -1;  // below 0: it stays
  Engine::Picture* bars[2] = {};
  Engine::Text *title = nullptr, *reward = nullptr, *words = nullptr, *goOn = nullptr;
  Engine::Picture* box = nullptr;
  int letters = 0, length = 0;
};

// Black with a round hole, between the game and every page.
class IrisWipe {
 public:
  IrisWipe();
  void To(float target, float seconds, std::optional<Engine::Vec2> middle, std::optional<float> from);
  void Update(float dt);

  static constexpr float Open = 5;

 private:
  Engine::Canvas& canvas;
  Engine::Picture& hole;
  float radius = Open, target = Open, speed = 1;  // in heights of the screen
};

}  // namespace Dravo::View
