#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"
#include "sim/content/HeroDef.h"
#include "sim/progress/Progress.h"
#include "sim/world/Events.h"
#include "sim/world/Player.h"
#include "sim/world/RunState.h"
#include "sim/world/World.h"

// Deeds are checked during a ride, so that the player hears of them at once.
namespace Dravo::Sim {

void World::CheckDeeds() {
  if (run.tutorial) return;
  const RunState* ride = run.town ? nullptr : &run;  // the town is no ride
  for (const DeedDef& deed : Content::Deeds) {
    if (progress->deedsDone.contains(deed.id) || progress->DeedValue(deed, ride, player.hero) < deed.goal) continue;
    progress->deedsDone.insert(deed.id);
    Emit(UnlockEvent{player.pos, UnlockEvent::Deed, deed.reward});
  }
  if (!lockedRiders) {
    lockedRiders.emplace();
    for (const HeroDef& hero : Content::Heroes) {
      if (progress->HeroLocked(hero, ride)) lockedRiders->push_back(&hero);
    }
  }
  for (size_t i = lockedRiders->size(); i-- > 0;) {
    const HeroDef* hero = (*lockedRiders)[i];
    if (progress->HeroLocked(*hero, ride)) continue;
    Emit(UnlockEvent{player.pos, UnlockEvent::Rider, hero->id});
    lockedRiders->erase(lockedRiders->begin() + std::ptrdiff_t(i));
  }
}

}  // namespace Dravo::Sim
