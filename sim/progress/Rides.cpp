#include "sim/progress/Rides.h"

#include <algorithm>

#include "sim/progress/Bounties.h"
#include "sim/progress/Growth.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "sim/town/Talk.h"

namespace Dravo::Sim {

namespace {

constexpr int GoldForAPaper = 500;

}  // namespace

void RunStarted(Progress& p, const WorldState& w, Rng& rng) {
  if (w.run.town || w.run.tutorial) return;
  p.bought.clear();
  p.earned.clear();
  p.stillOpen.clear();
  p.missedWarn = false;
  Town::RollOffers(p, rng);
}

int SettleRun(Progress& p, const WorldState& w, bool died, Rng& rng) {
  if (w.run.town) return 0;
  if (died) Town::RecordDeath(p, w.lastHurtBy.empty() ? "unknown" : w.lastHurtBy);
  if (w.run.tutorial) return 0;
  Town::SettleBounty(p, w.run);
  if (w.run.bossDead) Town::LeavePapers(p);
  Town::FinishWork(p);
  Town::DrawRemarks(p, died ? RideEnd::Lost : w.run.victory ? RideEnd::Won : RideEnd::Quit, rng);
  const int papers = std::max(w.player.gold, 0) / GoldForAPaper;
  p.papers += papers;
  return papers;
}

}  // namespace Dravo::Sim
