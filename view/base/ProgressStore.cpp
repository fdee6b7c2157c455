#include "view/base/ProgressStore.h"

#include <random>
#include <type_traits>

#include "engine/Store.h"
#include "sim/content/Tally.h"
#include "sim/progress/Bounties.h"
#include "sim/progress/Growth.h"
#include "sim/progress/Keys.h"
#include "sim/progress/Marks.h"

namespace Dravo::View {

using namespace Sim;

Progress LoadProgress() {
  Progress progress;
  EachKey(progress, [](std::string_view key, KeyKind, auto& value) {
    if (!Engine::IsStored(key)) return;
    using Value = std::remove_reference_t<decltype(value)>;
    if constexpr (std::is_same_v<Value, bool>) {
      value = Engine::Stored(key, int(value)) == 1;
    } else if constexpr (std::is_same_v<Value, int>) {
      value = Engine::Stored(key, value);
    } else {
      FromText(Engine::Stored(key, ToText(value)), value);
    }
  });
  Repair(progress);
  // A store may be older than the town's growth, or than the list of what was met.
  if (!Engine::IsStored("town.built") && progress.Stat(Tally::Runs) > 0) Town::GrandfatherAll(progress);
  if (!Engine::IsStored("meta.seen")) SeenBefore(progress);
  if (progress.offers.empty()) {
    Rng dice(std::random_device{}());
    Town::RollOffers(progress, dice);
  }
  return progress;
}

void SaveProgress(Progress& progress) {
  EachKey(progress, [&](std::string_view key, KeyKind kind, auto& value) {
    if (kind == KeyKind::Earned && progress.devMode) return;
    using Value = std::remove_reference_t<decltype(value)>;
    if constexpr (std::is_arithmetic_v<Value>) {
      Engine::Store(key, int(value));
    } else {
      Engine::Store(key, ToText(value));
    }
  });
  Engine::FlushStore();
}

void SaveMarks(Progress& progress) {
  if (!progress.devMode) Engine::Store("meta.seen", ToText(progress.seen));
  Engine::Store("meta.fresh", ToText(progress.fresh));
}

void SetDevMode(Progress& progress, bool on) {
  SaveProgress(progress);  // before the mode changes: the mode decides what is saved
  Engine::Store("dev.mode", int(on));
  Engine::FlushStore();
  progress.devMode = on;
  if (!on) progress = LoadProgress();
}

void ResetProgress(Progress& progress) {
  EachKey(progress, [](std::string_view key, KeyKind kind, auto&) {
    if (kind != KeyKind::Lasts) Engine::Forget(key);
  });
  Engine::FlushStore();
  progress = LoadProgress();
}

}  // namespace Dravo::View
