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

void RideStarted(Progress& p, const WorldState& ride, Rng& rng) {
  if (ride.run.town || ride.run.tutorial) return;
  p.bought.clear();
  p.earned.clear();
  p.stillOpen.clear();
  p.missedWarn = false;
  Town::RollOffers(p, rng);
}

int SettleRun(Progress& p, const WorldState& ride, bool died, Rng& rng) {
  if (ride.run.town) return 0;
  if (died) Town::RecordDeath(p, ride.lastHurtBy.empty() ? "unknown" : ride.lastHurtBy);
  if (ride.run.tutorial) return 0;
  Town::SettleBounty(p, ride.run);
  if (ride.run.bossDead) Town::LeavePapers(p);
  Town::FinishWork(p);
  Town::DrawRemarks(p, died ? RideEnd::Lost : ride.run.victory ? RideEnd::Won : RideEnd::Quit, rng);
  const int papers = std::max(ride.player.gold, 0) / GoldForAPaper;
  p.papers += papers;
  return papers;
}

}  // namespace Dravo::Sim
