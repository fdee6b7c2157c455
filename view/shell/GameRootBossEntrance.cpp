#include "view/shell/GameRoot.h"

#include <algorithm>

#include "engine/Input.h"
#include "sim/content/EnemyDef.h"
#include "sim/enemies/Spawning.h"
#include "sim/state/BossEntrance.h"
#include "sim/state/Enemy.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"
#include "view/base/Snd.h"

// What the screen adds to a boss's entrance (sim/state/BossEntrance.h): the camera turns to him, and his card
// opens.
namespace Dravo::View {

using Engine::PadButton;

namespace {

constexpr float DeafFor = 1;       // seconds in which a press does not count yet
constexpr float FocusTime = 2.5f;  // seconds for which the camera looks at the boss, at least
// The card stays for the whole entrance, however early the player presses. If he presses after that, it leaves
// and the camera turns back so many seconds after his press.
constexpr float CardLeavesIn = 0.4f, FocusEndsIn = 0.45f;
static_assert(std::max(CardLeavesIn, FocusEndsIn) <= BossEntrance::CardHeld, "the fight begins before the card closes");

}  // namespace

void GameRoot::StartBossEntrance(const EnemyDef& boss, Vec2 at) {
  bossCard->Show(boss, RewardAt(world->run.floor));
  shown.cardT = BossEntrance::Lasts;
  shown.cardUnread = true;
  shown.feel.Focus(at, FocusTime);
  Snd::Play("Boss_intro", 1, 1, 0);
  BossMusic(*world);
}

bool GameRoot::BossCardTakesPress() const {
  return shown.cardUnread && shown.cardT < BossEntrance::Lasts - DeafFor;
}

void GameRoot::UpdateBossEntrance(float dt) {
  const bool playing = state == State::Play;
  shown.cardT -= dt;
  if (playing && shown.cardUnread) {
    shown.cardT = std::max(shown.cardT, CardLeavesIn);
    shown.feel.focusT = std::max(shown.feel.focusT, FocusEndsIn);
  }
  if (!playing || shown.cardT <= 0) bossCard->Hide();
  bossCard->Update();
  if (!playing || !BossCardTakesPress()) return;
  const bool gone = !world->boss || world->boss->dead;  // killed by a shot or a blast that was on its way
  // North and the trigger are what a gamepad takes and fires with: a player who reads no words presses one of them.
  const bool goesOn = UiKit::ContinuePressed() || Pressed(PadButton::North) || Pressed(PadButton::RightTrigger);
  // Escape has opened the pause by now (GameRoot::Frame), so the card does not see that press.
  if (gone || (OwnerId() == Card && goesOn)) shown.cardUnread = false;
}

}  // namespace Dravo::View
