/*
 * Opens the page of riders and the page of the route, and describes the trail for the maps.
 * CurrentTrail gives the path so far, and OpenRoute adds the stops on offer and the rules for what
 * can be picked and what is known. The choice comes back through a callback to PickRoute.
 */
#include "sim/base/List.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/floors/Setup.h"
#include "sim/progress/Marks.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/base/ProgressStore.h"
#include "view/pages/RidersPage.h"
#include "view/pages/RoutePage.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

void GameRoot::OpenHeroSelect() {
  if (pages->Find<RidersPage>()) return;
  RidersPage::Actions actions;
  actions.save = [this] { SaveProgress(progress); };
  actions.rideOut = [this] { NewRun({}); };
  actions.switchRider = [this] {
    const HeroDef& rider = Content::Hero(progress.rider);
    SwitchTownHero(rider, progress.LoadoutOf(rider));
  };
  pages->Open<RidersPage>(progress, actions);
}

TrailMap::Trail GameRoot::CurrentTrail() const {
  TrailMap::Trail trail;
  if (!world || ConstWorld().run.tutorial) return trail;
  if (!ConstWorld().run.town) trail.path = ConstWorld().run.path;
  if (const BiomeDef* stop = BountyBiome(ConstWorld())) trail.bounty = stop->key;
  // The path is empty in town, so he is at Home there; with the path a, b he is at b.
  trail.here = trail.path.empty() ? std::string(TrailMap::Home) : trail.path.back();
  return trail;
}

void GameRoot::OpenRoute() {
  RoutePage::Offer offer{.stops = stopsToPick, .trail = CurrentTrail()};
  for (const BiomeDef* stop : stopsToPick) offer.trail.options.push_back(stop->key);
  // pickable keeps a copy of its own, since offer is moved into the page below and a reference
  // into it would not hold.
  const std::vector<std::string> offered = offer.trail.options;
  offer.trail.pickable = [offered](const std::string& key) { return Has(offered, key); };
  offer.trail.known = [this](const std::string& key) { return HasSeen(progress, "biome:" + key); };
  offer.bountyStop = BountyBiome(ConstWorld());
  if (offer.bountyStop) offer.bounty = Content::FindEnemy(ConstWorld().run.bounty);
  offer.leadsToBounty = [this](const BiomeDef& stop) { return LeadsToBounty(ConstWorld(), stop); };
  pages->Open<RoutePage>(progress, std::move(offer), [this](int stop) { PickRoute(stop); });
}

}  // namespace Dravo::View
