/*
 * Builds the menu pages and acts on the choices made there, from pausing to wiping the progress.
 * Each page is handed its choices as lambdas that call back into GameRoot, so one page can lead to
 * the next: pause to settings, and settings to FlipDevMode or Wipe. Both the ledger and the deeds
 * report to Looked, which drops badges from progress.fresh.
 */
#include "view/pages/Menus.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/ProgressStore.h"
#include "view/base/Snd.h"
#include "view/pages/DeedsPage.h"
#include "view/pages/Ledger.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

bool GameRoot::Paused() const {
  return pages->Find<PausePage>() != nullptr;
}

void GameRoot::OpenPause() {
  if (ConstWorld().playerDead) return;  // or he would quit, and ride on from his last camp
  hud->mapHold = false;
  PausePage::Ride here{
      .town = ConstWorld().run.town, .tutorial = ConstWorld().run.tutorial, .devMode = progress.devMode};
  // The saved floor counts from 0 and the page from 1: floor 0 is camp 1.
  if (savedRun) {
    here.camp = Content::BiomeByKey(savedRun->biomeKey).name;
    here.campNumber = savedRun->floor + 1;
  }
  here.settings = [this] { OpenSettings(); };
  here.ledger = [this] { OpenLedger(); };
  here.deeds = [this] { OpenDeeds(); };
  here.forfeit = [this] { Forfeit(); };
  here.title = [this] { ToTitle(); };
  pages->Open<PausePage>(here);
}

void GameRoot::FlipDevMode() {
  SetDevMode(progress, !progress.devMode);
  // Runs after the flip, so it meets the new setting; the sound below is also picked by the new
  // value.
  MindCheats();
  if (!progress.devMode) god = oneShot = autoplay = false;  // whatever was switched on to try things out
  Snd::Play(progress.devMode ? "StingLevel" : "UiBack", 0.9f, 1, 0);
}

void GameRoot::Wipe() {
  ResetProgress(progress);
  ClearRun();
  unlocked.clear();
  Snd::Play("UiConfirm", 0.8f);
  state = State::Title;  // nothing of that town is to be kept
  ToTitle();
  pages->Open<QuestionPage>(QuestionPage::Words{
      .title = "Save file deleted", .body = "The trail is new again. Start Game begins with the tutorial."});
}

void GameRoot::OpenLedger() {
  pages->Open<LedgerPage>(
      progress, [this](const std::string& key) { Looked(key); }, Ridden());
}

void GameRoot::OpenDeeds() {
  pages->Open<DeedsPage>(progress, [this](const std::string& key) { Looked(key); });
}

// At something that was unlocked: its badge goes for good.
void GameRoot::Looked(const std::string& key) {
  if (progress.fresh.erase(key)) SaveMarks(progress);
}

void GameRoot::OpenSettings() {
  SettingsPage::Ways ways{.flipDevMode = [this] { FlipDevMode(); }, .wipe = [this] { Wipe(); }};
  // Without touch controls this way stays unset. With them the pages are hidden while the controls
  // are edited, and shown again by the callback.
  if (touch) {
    ways.touchControls = [this] {
      pages->Show(false);
      touch->BeginEdit([this] { pages->Show(true); });
    };
  }
  pages->Open<SettingsPage>(ways);
}

}  // namespace Dravo::View
