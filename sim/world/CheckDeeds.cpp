/*
 * Reports deeds whose goal has been reached and riders who have come free, with one UnlockEvent
 * for each. Deeds go first, so the riders are judged by progress that already holds the new ones.
 */
#include "sim/world/CheckDeeds.h"

#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"
#include "sim/content/HeroDef.h"
#include "sim/progress/Progress.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"

// Deeds are checked during a run, so that the player hears of them at once.
namespace Dravo::Sim {

void CheckDeeds(World& w) {
  if (w.run.tutorial) return;
  const RunState* run = w.run.town ? nullptr : &w.run;  // the town is no run
  for (const DeedDef& deed : Content::Deeds) {
    if (w.progress->deedsDone.contains(deed.id) || w.progress->DeedValue(deed, run, w.player.hero) < deed.goal)
      continue;
    // Once it is in this set, later calls skip the deed and do not report it again.
    w.progress->deedsDone.insert(deed.id);
    w.Emit(UnlockEvent{UnlockEvent::Deed, deed.reward});
  }
  // Riders already free when the list is made bring no event.
  if (!w.lockedRiders) {
    w.lockedRiders.emplace();
    for (const HeroDef& hero : Content::Heroes) {
      if (w.progress->HeroLocked(hero, run)) w.lockedRiders->push_back(&hero);
    }
  }
  // Goes backwards, so that erasing shifts only entries already seen.
  for (size_t i = w.lockedRiders->size(); i-- > 0;) {
    const HeroDef* hero = (*w.lockedRiders)[i];
    if (w.progress->HeroLocked(*hero, run)) continue;
    w.Emit(UnlockEvent{UnlockEvent::Rider, hero->id});
    w.lockedRiders->erase(w.lockedRiders->begin() + std::ptrdiff_t(i));
  }
}

}  // namespace Dravo::Sim
