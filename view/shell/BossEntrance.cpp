#include "sim/content/EnemyDef.h"
#include "sim/enemies/BossFight.h"
#include "sim/world/Enemy.h"
#include "sim/world/World.h"
#include "view/base/Snd.h"
#include "view/shell/GameRoot.h"

// How a boss enters. The world stands still and counts `introT` down to the fight, but keeps its last half second until
// the player has sent the boss's card away.
namespace Dravo::View {

namespace {

constexpr float UnseenFor = 1;        // seconds in which a press does not send the card away
constexpr float CardLeavesAt = 0.1f;  // seconds before the fight

}  // namespace

void GameRoot::BossIntro(const std::string& name, int reward, Vec2 at) {
  const EnemyDef* boss = ConstWorld().boss ? ConstWorld().boss->def : nullptr;
  bossCard->Show(name, "WANTED — DEAD OR ALIVE — $" + UiKit::WithCommas(reward) + " REWARD",
                 boss ? std::string_view(boss->line) : "", boss);
  feel.Focus(at, WorldState::IntroTime);
  Snd::Play("Boss_intro", 1, 1, 0);
  BossMusic();
}

bool GameRoot::BossCardWaits() const {
  return ConstWorld().introWait && ConstWorld().introT < WorldState::IntroTime - UnseenFor;
}

void GameRoot::UpdateBossEntrance() {
  // The last boss's entrance goes on without his card.
  const bool enters =
      state == State::Play && world->introT > CardLeavesAt && (!world->voss || world->voss->scene == Voss::Intro);
  const bool waits = enters && BossCardWaits();
  if (enters) {
    feel.focusT = world->introT;  // the camera turns back to the rider as the card leaves
  } else {
    bossCard->Hide();
  }
  bossCard->Update(waits);
  if (!waits) return;
  const bool gone = !world->boss || world->boss->dead;
  if (gone || (OwnerId() == Card && UiKit::ContinuePressed())) world->introWait = false;
}

}  // namespace Dravo::View
