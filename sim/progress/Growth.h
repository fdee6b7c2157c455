#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "sim/content/Town.h"
#include "sim/progress/Progress.h"

// How the town grows with the player's paper dollars, and what its houses sell for the next run. Store the progress
// after each call that changes it.
namespace Dravo::Sim::Town {

bool FirstRun(const Progress& p);      // no run has been counted yet
bool SheriffQuest(const Progress& p);  // the player must see the sheriff first: other doors and the trail are shut

// --- Houses

int TierOf(const Progress& p, std::string_view building);      // how often it was extended, 0 to 2
int Spent(const Progress& p, std::string_view building);       // paper dollars, on its services, over all runs
bool LooksRich(const Progress& p, std::string_view building);  // its front shows its second, prosperous look
bool Raising(const Progress& p, std::string_view building);    // it is being built
bool Growing(const Progress& p, std::string_view building);    // it is being extended

// --- The ledger: one job at a time, paid when it starts, finished when the next run ends

inline constexpr std::string_view LedgerOrder[] = {House::Store, House::Doctor, House::Gunsmith, House::Stable,
                                                   House::Bank,  House::Saloon, House::Church};
inline constexpr int HouseCost = 7;  // paper dollars

// The next job at a building: to build it or to extend it.
struct Plan {
  Id building;
  bool build = false;  // the house does not stand yet
  bool done = false;   // nothing is left to do
  bool underWay = false;
  bool waiting = false;  // it is built, but the sheriff must show it to the player first
  int cost = 0;
  const Service* gives = nullptr;  // the service that the house offers afterwards

  std::string Job() const;  // as it stands in Progress::work
};
Plan PlanFor(const Progress& p, std::string_view building);
bool CanInvest(const Progress& p, const Plan& plan);
bool Invest(Progress& p, std::string_view building);  // false: nothing changed
bool AnythingLeftToBuild(const Progress& p);          // or to extend
int CheapestLine(const Progress& p);                  // paper dollars; 999: no job can be paid for
const Building* SiteOf(const Progress& p);            // the house at which the carpenters work, if they do
void FinishWork(Progress& p);                         // call it when a run ends, however it ended
void GrandfatherAll(Progress& p);                     // builds everything, for progress from before the town could grow

// --- Services: one from each house for each run

std::vector<const Service*> ServicesOf(std::string_view building);
int TierIndex(const Service& service);  // the tier from which on its house offers it
bool Unlocked(const Progress& p, const Service& service);
const Service* TakenFrom(const Progress& p, std::string_view building);  // what was bought there for the next run
bool IsOn(const Progress& p, const Service& service);  // chosen for the next run; the nag, if no other horse is
bool BuyService(Progress& p, std::string_view id);     // false: nothing changed
Id Coat(const NameSet& services);                      // of the horse that the player has with these services

}  // namespace Dravo::Sim::Town
