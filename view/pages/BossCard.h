#pragma once
#include <string>
#include <string_view>

#include "view/base/UiKit.h"

namespace Dravo::View {

// A boss enters as in a film: black bars, his name, his reward and his first line. The fight waits until the card
// has been closed (sim/state/BossEntrance.h). Which press closes it, and when, is decided in
// shell/GameRootBossEntrance.cpp.
class BossCard {
 public:
  BossCard();
  void Show(const EnemyDef& boss, int reward);
  void Hide();  // the card shrinks away
  void Update();
  bool IsOpen() const { return canvas.root.Shown(); }

 private:
  void AddLine(const EnemyDef& boss);
  void TypeLine(float seconds);

  Engine::Canvas& canvas;
  double openedAt = 0, closingSince = -1;  // closingSince below 0: the card is not closing
  Engine::Picture* bars[2] = {};
  Engine::Text *nameText = nullptr, *rewardText = nullptr, *lineText = nullptr;
  Engine::Picture* lineBox = nullptr;
  int lettersShown = 0, letterCount = 0;
};

}  // namespace Dravo::View
