#include "sim/content/EnemyDef.h"
#include "sim/world/Enemy.h"
#include "sim/world/WorldState.h"
#include "view/base/Snd.h"
#include "view/shell/GameRoot.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

void GameRoot::BossIntro(const std::string& name, int reward, Vec2 at) {
  const EnemyDef* boss = ConstWorld().boss ? ConstWorld().boss->def : nullptr;
  bossCard->Show(name, "WANTED — DEAD OR ALIVE — $" + UiKit::WithCommas(reward) + " REWARD",
                 boss ? std::string_view(boss->line) : "", boss);
  introT = 2.6f;
  view->feedback.OnBossIntro();
  feel.Focus(at, 2.5f);
  Snd::Play("Boss_intro", 1, 1, 0);
  BossMusic();
}

}  // namespace Dravo::View
