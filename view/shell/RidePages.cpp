#include "sim/base/List.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/floors/Route.h"
#include "sim/progress/Marks.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/ProgressStore.h"
#include "view/pages/RidersPage.h"
#include "view/pages/RoutePage.h"
#include "view/shell/GameRoot.h"

namespace Dravo::View {

void GameRoot::OpenHeroSelect() {
  if (pages->Find<RidersPage>()) return;
  RidersPage::Ways ways;
  ways.keep = [this] { SaveProgress(progress); };
  ways.rideOut = [this] { NewRun({}); };
  ways.stay = [this] {
    const HeroDef& rider = Content::Hero(progress.rider);
    SwitchTownHero(rider, progress.LoadoutOf(rider));
  };
  pages->Open<RidersPage>(progress, ways);
}

// Where the player is on the trail, for maps.
TrailMap::Trail GameRoot::Ridden() const {
  TrailMap::Trail trail;
  if (!world || ConstWorld().run.tutorial) return trail;
  if (!ConstWorld().run.town) trail.path = ConstWorld().run.path;
  if (const BiomeDef* stop = BountyBiome(ConstWorld())) trail.bounty = stop->key;
  trail.here = trail.path.empty() ? std::string(TrailMap::Home) : trail.path.back();
  return trail;
}

void GameRoot::OpenRoute() {
  RoutePage::Choice choice{.stops = trails, .trail = Ridden()};
  for (const BiomeDef* stop : trails) choice.trail.options.push_back(stop->key);
  const std::vector<std::string> offered = choice.trail.options;
  choice.trail.pickable = [offered](const std::string& key) { return Has(offered, key); };
  choice.trail.known = [this](const std::string& key) { return HasSeen(progress, "biome:" + key); };
  choice.bountyStop = BountyBiome(ConstWorld());
  if (choice.bountyStop) choice.bounty = Content::FindEnemy(ConstWorld().run.bounty);
  choice.leadsToBounty = [this](const BiomeDef& stop) { return LeadsToBounty(ConstWorld(), stop); };
  pages->Open<RoutePage>(progress, std::move(choice), [this](int way) { PickRoute(way); });
}

}  // namespace Dravo::View
