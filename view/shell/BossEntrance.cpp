#include "sim/content/EnemyDef.h"
#include "sim/world/Enemy.h"
#include "sim/world/World.h"
#include "view/base/Snd.h"
#include "view/shell/GameRoot.h"

// How a boss enters: the camera turns to him, and his card stays until the player has sent it away. So long the world
// stands still.
namespace Dravo::View {

namespace {

constexpr float UnseenFor = 1;                             // seconds in which a press does not send the card away
constexpr float FocusTime = 2.5f;                          // if the player does so at once
constexpr float CardLeavesIn = 0.4f, FocusEndsIn = 0.45f;  // seconds from that press

}  // namespace

void GameRoot::BossIntro(const std::string& name, int reward, Vec2 at) {
  const EnemyDef* boss = ConstWorld().boss ? ConstWorld().boss->def : nullptr;
  bossCard->Show(name, "WANTED — DEAD OR ALIVE — $" + UiKit::WithCommas(reward) + " REWARD",
                 boss ? std::string_view(boss->line) : "", boss);
  bossCardT = WorldState::IntroTime;
  feel.Focus(at, FocusTime);
  Snd::Play("Boss_intro", 1, 1, 0);
  BossMusic();
}

bool GameRoot::BossCardWaits() const {
  return ConstWorld().introWait && bossCardT < WorldState::IntroTime - UnseenFor;
}

void GameRoot::UpdateBossEntrance(float dt) {
  const bool playing = state == State::Play;
  bossCardT -= dt;
  if (playing && world->introWait) {
    bossCardT = std::max(bossCardT, CardLeavesIn);
    feel.focusT = std::max(feel.focusT, FocusEndsIn);
  }
  if (!playing || bossCardT <= 0) bossCard->Hide();
  const bool waits = playing && BossCardWaits();
  bossCard->Update();
  if (!waits) return;
  const bool gone = !world->boss || world->boss->dead;
  if (gone || (OwnerId() == Card && UiKit::ContinuePressed())) world->introWait = false;
}

}  // namespace Dravo::View
