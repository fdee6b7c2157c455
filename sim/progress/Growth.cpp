#include "sim/progress/Growth.h"

#include <algorithm>
#include <utility>

#include "sim/base/List.h"
#include "sim/content/Tally.h"

namespace Dravo::Sim::Town {
namespace {

constexpr std::string_view Build = "build:", Grow = "grow:";
constexpr int GrowCost[] = {3, 6}, LastTier = 2;
constexpr int ProsperousAbove = 2;  // a house in which more paper dollars were spent gets its second look

int& Entry(Counts& counts, std::string_view key) {
  return counts.try_emplace(std::string(key), 0).first->second;
}
bool IsJob(const std::string& work, std::string_view kind, std::string_view building) {
  return work.size() == kind.size() + building.size() && work.starts_with(kind) && work.ends_with(building);
}

// The service that a house adds at this tier. The old nag does not count: it is always there.
const Service* ServiceAt(std::string_view building, int tier) {
  for (const Service& service : Services) {
    if (service.building == building && service.id != Service::OldNag && tier-- == 0) return &service;
  }
  return nullptr;
}

}  // namespace

bool FirstRun(const Progress& p) {
  return p.Stat(Tally::Runs) == 0;
}
bool SheriffQuest(const Progress& p) {
  return FirstRun(p) && !p.sheriffMet;
}

int TierOf(const Progress& p, std::string_view building) {
  return CountOf(p.tier, building);
}
int Spent(const Progress& p, std::string_view building) {
  return CountOf(p.spent, building);
}
bool LooksRich(const Progress& p, std::string_view building) {
  return Spent(p, building) > ProsperousAbove;
}
bool Raising(const Progress& p, std::string_view building) {
  return IsJob(p.work, Build, building);
}
bool Growing(const Progress& p, std::string_view building) {
  return IsJob(p.work, Grow, building);
}

std::string Plan::Job() const {
  return std::string(build ? Build : Grow).append(building);
}

Plan PlanFor(const Progress& p, std::string_view building) {
  Plan plan;
  const Building* house = Find(building);
  plan.building = house ? house->id : Id{};
  if (p.IsBuilt(building)) {
    const int tier = TierOf(p, building);
    plan.gives = ServiceAt(building, tier + 1);
    plan.done = tier >= LastTier || !plan.gives;
    if (plan.done) {
      plan.gives = nullptr;
      return plan;
    }
    plan.cost = GrowCost[tier];
    plan.waiting = Has(p.newBuilt, building);
    plan.underWay = Growing(p, building);
  } else {
    plan.build = true;
    plan.cost = HouseCost;
    plan.gives = ServiceAt(building, 0);
    plan.underWay = Raising(p, building);
  }
  return plan;
}

bool CanInvest(const Progress& p, const Plan& plan) {
  return !plan.building.empty() && !plan.done && !plan.waiting && p.work.empty() && p.papers >= plan.cost;
}

bool Invest(Progress& p, std::string_view building) {
  const Plan plan = PlanFor(p, building);
  if (!CanInvest(p, plan)) return false;
  p.papers -= plan.cost;
  p.work = plan.Job();
  return true;
}

bool AnythingLeftToBuild(const Progress& p) {
  return std::any_of(std::begin(LedgerOrder), std::end(LedgerOrder), [&](auto id) { return !PlanFor(p, id).done; });
}

int CheapestLine(const Progress& p) {
  int cheapest = 999;
  for (const std::string_view id : LedgerOrder) {
    const Plan plan = PlanFor(p, id);
    if (!plan.done && !plan.waiting) cheapest = std::min(cheapest, plan.cost);
  }
  return cheapest;
}

const Building* SiteOf(const Progress& p) {
  return Find(std::string_view(p.work).substr(p.work.find(':') + 1));
}

void FinishWork(Progress& p) {
  const Building* site = SiteOf(p);
  const std::string work = std::exchange(p.work, {});
  if (!site) return;
  const std::string building(site->id);
  if (work.starts_with(Build)) {
    if (!Has(p.built, building)) p.built.push_back(building);
    if (!Has(p.newBuilt, building)) p.newBuilt.push_back(building);
  } else {
    int& tier = Entry(p.tier, building);
    tier = std::min(tier + 1, LastTier);
    p.newTier.insert(building);
  }
}

void GrandfatherAll(Progress& p) {
  for (const Building& house : Buildings) {
    if (!Has(p.built, house.id)) p.built.emplace_back(house.id);
    Entry(p.tier, house.id) = LastTier;
    p.met.emplace(house.id);
  }
  p.work.clear();
  p.newBuilt.clear();
  p.newTier.clear();
  p.ledgerSeen = true;
}

std::vector<const Service*> ServicesOf(std::string_view building) {
  std::vector<const Service*> sold;
  for (const Service& service : Services) {
    if (service.building == building) sold.push_back(&service);
  }
  return sold;
}

int TierIndex(const Service& service) {
  for (int tier = 0; tier <= LastTier; ++tier) {
    if (ServiceAt(service.building, tier) == &service) return tier;
  }
  return 0;
}

bool Unlocked(const Progress& p, const Service& service) {
  if (!p.IsBuilt(service.building)) return false;
  return p.devMode || service.id == Service::OldNag || TierOf(p, service.building) >= TierIndex(service);
}

const Service* TakenFrom(const Progress& p, std::string_view building) {
  for (const Service& service : Services) {
    if (service.building == building && p.bought.contains(service.id)) return &service;
  }
  return nullptr;
}

bool IsOn(const Progress& p, const Service& service) {
  return service.id == Service::OldNag ? !TakenFrom(p, service.building) : p.bought.contains(service.id);
}

bool BuyService(Progress& p, std::string_view id) {
  const Service* service = FindService(id);
  if (!service || id == Service::OldNag || !Unlocked(p, *service) || p.papers < service->cost) return false;
  if (TakenFrom(p, service->building)) return false;
  p.papers -= service->cost;
  p.bought.emplace(id);
  Entry(p.spent, service->building) += service->cost;
  return true;
}

Id Coat(const NameSet& services) {
  if (services.contains(Service::Thoroughbred)) return "thoroughbred";
  if (services.contains(Service::Appaloosa)) return "appaloosa";
  return services.contains(Service::Mustang) ? "chestnut" : "dapple";
}

}  // namespace Dravo::Sim::Town
