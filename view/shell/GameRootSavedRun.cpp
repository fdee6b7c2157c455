#include "view/shell/GameRoot.h"

#include "engine/Files.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"
#include "view/base/ProgressStore.h"
#include "view/base/Snd.h"

// The run that was saved at a camp. It has a file of its own, which is read once, at the start.
namespace Dravo::View {

namespace {

std::string Path() {
  return Engine::DataFolder() + "run.json";
}

}  // namespace

void GameRoot::ReadRun() {
  savedRun.reset();
  runUnreadable = false;
  const std::optional<std::string> text = Engine::ReadFile(Path());
  if (!text && !Engine::FileExists(Path())) return;
  try {
    if (!text) throw BadSave("The file cannot be read.");
    savedRun = SaveData::FromJson(*text);
    if (savedRun->seed == progress.settled) ClearRun();
  } catch (const BadSave& bad) {
    MarkRunUnreadable(bad.what());
  }
}

// The file stays where it is until another one has to be written there.
void GameRoot::MarkRunUnreadable(const std::string& why) {
  Engine::Warn("Load failed: " + why);
  savedRun.reset();
  runUnreadable = true;
}

void GameRoot::MoveUnreadableAside() {
  if (runUnreadable) Engine::SetAside(Path());
  runUnreadable = false;
}

void GameRoot::SaveRun() {
  SaveProgress(progress);  // first: if only the run were saved, its kills would be missing in the progress
  MoveUnreadableAside();
  WriteRun(*world->floorSave);
  savingRun = true;
}

void GameRoot::WriteRun(SaveData camp) {
  camp.cheated = world->run.cheated;
  Engine::WriteLater(Path(), camp.ToJson());
  savedRun = std::move(camp);
}

void GameRoot::ClearRun() {
  MoveUnreadableAside();
  savedRun.reset();
  Engine::WriteLater(Path(), std::nullopt);
}

// Saving runs in the background. Its result is shown when it is known and the screen is no longer dark from camping.
void GameRoot::ReportSaving() {
  if (world && world->campT > 0) return;
  if (!Engine::WriteTrouble().empty()) {
    hud->Toast("Could not save", {1, 0.5f, 0.4f, 1});
    hud->SmallLine({});
    // Then the pause menu names the camp that the disk has, not this one.
    if (std::exchange(savingRun, false)) ReadRun();
  } else if (savingRun && Engine::AllWritten()) {
    hud->Toast("RUN SAVED", {0.7f, 1, 0.6f, 1});
    hud->SmallLine("Continue from the title screen. It starts again from this camp.");
    Snd::Play("UiConfirm", 0.9f);
    savingRun = false;
  }
}

}  // namespace Dravo::View
