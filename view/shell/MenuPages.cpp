/*
 * Opens the pause, almanac, deeds and settings pages and carries out what the player picks on
 * them. The pages get lambdas into GameRoot, through which they reach the saved run, the cheats
 * and one another. These lambdas hold a bare this, which ties an open page to the life of this
 * GameRoot. The pause page is itself the sign that the game is paused: Paused looks for it, and
 * there is no separate flag.
 */
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/base/ProgressStore.h"
#include "view/base/Snd.h"
#include "view/pages/AlmanacPage.h"
#include "view/pages/DeedsPage.h"
#include "view/pages/PausePage.h"
#include "view/pages/QuestionPage.h"
#include "view/pages/SettingsPage.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

bool GameRoot::Paused() const {
  return pages->Find<PausePage>() != nullptr;
}

void GameRoot::OpenPause() {
  hud->mapPinned = false;
  const RunState& run = ConstWorld().run;
  PausePage::Options options{.town = run.town, .tutorial = run.tutorial, .devMode = progress.devMode};
  // Floors count from 0 and camps from 1, so a run saved on floor 2 is offered as camp 3. Without
  // a saved run both fields keep their defaults.
  if (savedRun) {
    options.camp = Content::BiomeByKey(savedRun->biomeKey).name;
    options.campNumber = savedRun->floor + 1;
  }
  options.settings = [this] { OpenSettings(); };
  options.almanac = [this] { OpenAlmanac(); };
  options.deeds = [this] { OpenDeeds(); };
  options.forfeit = [this] { Forfeit(); };
  options.title = [this] { ToTitle(); };
  pages->Open<PausePage>(options);
}

void GameRoot::ToggleDevMode() {
  SetDevMode(progress, !progress.devMode);
  ApplyCheatRules();
  if (!progress.devMode) god = oneShot = autoplay = false;  // the cheats end with it
  Snd::Play(progress.devMode ? "StingLevel" : "UiBack", 0.9f, 1, 0);
}

void GameRoot::DeleteProgress() {
  ResetProgress(progress);
  ClearRun();
  unlockQueue.clear();
  Snd::Play("UiConfirm", 0.8f);
  state = State::Title;  // so that ToTitle does not store the progress of this town
  ToTitle();
  pages->Open<QuestionPage>(QuestionPage::Question{
      .title = "Save file deleted", .body = "The trail is new again. Start Game begins with the tutorial."});
}

void GameRoot::OpenAlmanac() {
  pages->Open<AlmanacPage>(
      progress, [this](const std::string& key) { RemoveBadge(key); }, CurrentTrail());
}

void GameRoot::OpenDeeds() {
  pages->Open<DeedsPage>(progress, [this](const std::string& key) { RemoveBadge(key); });
}

// Removes the "new" badge of something that was unlocked.
void GameRoot::RemoveBadge(const std::string& key) {
  // erase returns how many entries went, so the marks are only written when there was a badge.
  if (progress.fresh.erase(key)) SaveMarks(progress);
}

void GameRoot::OpenSettings() {
  SettingsPage::Actions actions{.toggleDevMode = [this] { ToggleDevMode(); },
                                .deleteSave = [this] { DeleteProgress(); }};
  if (touchPad) {
    actions.editTouchControls = [this] {
      // Hidden, not closed: the settings page comes back when the callback given to BeginEdit
      // runs.
      pages->Show(false);
      touchPad->BeginEdit([this] { pages->Show(true); });
    };
  }
  pages->Open<SettingsPage>(actions);
}

}  // namespace Dravo::View
