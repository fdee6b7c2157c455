/*
 * Chooses the one enemy for the boss bar: a boss outranks a robbed keeper.
 */
#include "view/hud/Hud.h"

#include "sim/state/WorldState.h"

namespace Dravo::View {

const Enemy* Hud::WhoHasBossBar(const WorldState& w) {
  return w.boss ? w.boss : w.robbedKeeper;
}

}  // namespace Dravo::View
