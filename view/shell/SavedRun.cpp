#include "engine/Files.h"
#include "sim/town/Dealings.h"
#include "sim/world/RunState.h"
#include "sim/world/World.h"
#include "view/base/ProgressStore.h"
#include "view/base/Snd.h"
#include "view/shell/GameRoot.h"

// The ride that waits at a camp. It lies in a file of its own; the game reads that once and then knows what is in it.
namespace Dravo::View {

static std::string Path() {
  return Engine::DataFolder() + "run.json";
}

void GameRoot::ReadRun() {
  savedRun.reset();
  runSpoiled = false;
  const std::optional<std::string> text = Engine::ReadFile(Path());
  if (!text && !Engine::FileExists(Path())) return;
  try {
    if (!text) throw BadSave("The file cannot be read.");
    savedRun = SaveData::FromJson(*text);
    if (savedRun->seed == progress.settled) ClearRun();
  } catch (const BadSave& bad) {
    SpoiledRun(bad.what());
  }
}

// The file stays where it is until something else is to lie there.
void GameRoot::SpoiledRun(const std::string& why) {
  Engine::Warn("Load failed: " + why);
  savedRun.reset();
  runSpoiled = true;
}

void GameRoot::SetSpoiledAside() {
  if (runSpoiled) Engine::SetAside(Path());
  runSpoiled = false;
}

void GameRoot::SaveRun() {
  SaveProgress(progress);  // first: a camp without it would have kills that nobody counted
  SetSpoiledAside();
  StoreRun(*world->floorSave);
  savingRun = true;
}

void GameRoot::StoreRun(SaveData camp) {
  camp.cheated = world->run.cheated;
  Engine::WriteLater(Path(), camp.ToJson());
  savedRun = std::move(camp);
}

void GameRoot::ClearRun() {
  if (!savedRun && !runSpoiled) return;
  SetSpoiledAside();
  savedRun.reset();
  Engine::WriteLater(Path(), std::nullopt);
}

// The disk takes its time; the game says how it went when it knows, and it is light again.
void GameRoot::TellOfSaving() {
  const std::string trouble = Engine::WriteTrouble();
  if (!trouble.empty()) {
    hud->Toast("Could not save", {1, 0.5f, 0.4f, 1});
    hud->Small({});
    savingRun = false;
  } else if (savingRun && Engine::AllWritten() && (!world || world->dealings->campT <= 0)) {
    hud->Toast("RUN SAVED", {0.7f, 1, 0.6f, 1});
    hud->Small("Continue from the title screen. It starts again from this camp.");
    Snd::Play("UiConfirm", 0.9f);
    savingRun = false;
  }
}

}  // namespace Dravo::View
