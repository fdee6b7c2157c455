/*
 * Collects what was unlocked and announces it when the game has a quiet moment. QueueUnlock marks
 * new things as fresh and fills unlockQueue; ShowUnlocks, given the time since its last call,
 * empties it through the unlocks panel. After a run it also enters the town once nothing is left
 * to announce.
 */
#include "view/shell/GameRoot.h"

#include <algorithm>

#include "sim/base/List.h"
#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"
#include "sim/progress/Marks.h"
#include "sim/state/Events.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"

namespace Dravo::View {

void GameRoot::QueueUnlock(const UnlockEvent& e) {
  if (progress.devMode || (world && ConstWorld().run.cheated)) return;  // it stays locked
  const Unlocked unlock{e.id, e.kind};
  if (unlock.kind != Unlocked::Rider) MarkFresh(progress, "item:" + unlock.id);
  if (unlock.kind == Unlocked::Deed) {
    for (const DeedDef& deed : Content::Deeds) {
      // Only a deed that is done and gives this very reward gets its badge.
      if (deed.reward != unlock.id || !progress.deedsDone.contains(deed.id)) continue;
      MarkFresh(progress, "deed:" + deed.id);
      break;
    }
  }
  if (!autoplay && !Has(unlockQueue, unlock)) unlockQueue.push_back(unlock);
}

// Unlocks are announced only in town with nothing open, or when the player leaves the last page of a run. Items come
// first, all at once; riders follow one by one.
void GameRoot::ShowUnlocks(float dt) {
  const bool town = state == State::Play && ConstWorld().run.town && pages->Empty() && !talk->open && !devPanel->open;
  const bool leaving = state == State::End && endLeaving;
  if (leaving && unlockQueue.empty() && !unlocks->open) return EnterTown();
  if (unlockQueue.empty() || unlocks->open || !(town || leaving)) {
    // The wait starts afresh for each announcement.
    unlockWait = 0;
    return;
  }
  unlockWait += dt;
  if (unlockWait < (town ? 0.5f : 0.15f)) return;
  // Rider A, item x, rider B, item y become x, y, A, B, and riders then points at A.
  const auto riders = std::stable_partition(unlockQueue.begin(), unlockQueue.end(),
                                            [](const Unlocked& it) { return it.kind != Unlocked::Rider; });
  if (riders != unlockQueue.begin()) {
    const std::vector<Unlocked> items(unlockQueue.begin(), riders);
    unlockQueue.erase(unlockQueue.begin(), riders);
    unlocks->ShowItems(items, progress);
  } else {
    // Copied, because erase destroys the entry.
    const std::string id = unlockQueue.front().id;
    unlockQueue.erase(unlockQueue.begin());
    unlocks->Show(Content::Hero(id));
  }
}

}  // namespace Dravo::View
