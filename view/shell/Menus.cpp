#include "view/pages/Menus.h"

#include "sim/content/Content.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

bool GameRoot::Paused() const {
  return pages->Find<PausePage>() != nullptr;
}

void GameRoot::OpenPause() {
  PausePage::Ride here{.town = world->run.town, .tutorial = world->run.tutorial, .devMode = progress.devMode};
  if (const std::optional<SaveData> saved = SavedRun()) {
    here.camp = Content::BiomeByKey(saved->biomeKey).name;
    here.campNumber = saved->floor + 1;
  }
  here.settings = [this] { OpenSettings(); };
  here.forfeit = [this] { Forfeit(); };
  pages->Open<PausePage>(here);
}

void GameRoot::OpenSettings() {
  pages->Open<SettingsPage>(SettingsPage::Ways{});
}

}  // namespace Dravo::View
