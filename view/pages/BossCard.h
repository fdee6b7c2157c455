#pragma once
#include <string>
#include <string_view>

#include "view/base/UiKit.h"

namespace Dravo::View {

// A boss enters as in a film: black bars, his name, his reward and his first line. His fight waits until it has been
// closed (sim/world/BossEntrance.h).
class BossCard {
 public:
  BossCard();
  void Show(const EnemyDef& boss, int reward);
  void Hide();  // it shrinks away
  void Update();
  bool IsOpen() const { return canvas.root.Shown(); }

 private:
  void AddLine(const EnemyDef& boss);
  void TypeLine(float seconds);

  Engine::Canvas& canvas;
  double openedAt = 0, closingSince = -1;  // below 0: it stays open
  Engine::Picture* bars[2] = {};
  Engine::Text *nameText = nullptr, *rewardText = nullptr, *lineText = nullptr;
  Engine::Picture* lineBox = nullptr;
  int lettersShown = 0, letterCount = 0;
};

}  // namespace Dravo::View
