#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "sim/progress/Progress.h"
#include "sim/town/Town.h"

// How the town grows with the player's paper dollars, and what its houses sell for the next ride. Whoever changes
// something here stores the progress afterwards.
namespace Dravo::Sim::Town {

bool FirstHunt(const Progress& p);     // no ride has been counted yet
bool SheriffQuest(const Progress& p);  // until he has seen the stranger, other doors and the trail stay shut

// --- Houses

int TierOf(const Progress& p, std::string_view building);    // 0 to 2
int Spent(const Progress& p, std::string_view building);     // on its services, over all rides
bool Lvl(const Progress& p, std::string_view building);      // its front shows its second, prosperous look
bool Raising(const Progress& p, std::string_view building);  // it is being built
bool Growing(const Progress& p, std::string_view building);  // it is being extended

// --- The ledger: one job at a time, paid when it starts, done with the next ride

inline constexpr std::string_view LedgerOrder[] = {House::Store, House::Doctor, House::Gunsmith, House::Stable,
                                                   House::Bank,  House::Saloon, House::Church};
inline constexpr int HouseCost = 7;

// What can be done next for a building.
struct Plan {
  Id building;
  bool build = false;  // it does not stand yet
  bool done = false;   // nothing is left to do
  bool underWay = false;
  bool waiting = false;  // built, but the sheriff has not shown it yet
  int cost = 0;
  const Service* gives = nullptr;  // what it puts on the shelf

  std::string Job() const;  // as it stands in Progress::work
};
Plan PlanFor(const Progress& p, std::string_view building);
bool CanInvest(const Progress& p, const Plan& plan);
bool Invest(Progress& p, std::string_view building);  // false: nothing changed
bool LedgerOpenLines(const Progress& p);
int CheapestLine(const Progress& p);        // 999: there is none to pay for
const Building* SiteOf(const Progress& p);  // the house at which they work; none: no job is under way
void FinishWork(Progress& p);               // when a ride ends, however it ended
void GrandfatherAll(Progress& p);           // for a player from before the town could grow: all is built

// --- Services: one from each house for each ride

std::vector<const Service*> ServicesOf(std::string_view building);
int TierIndex(const Service& service);  // the tier that puts it on the shelf
bool Unlocked(const Progress& p, const Service& service);
const Service* TakenFrom(const Progress& p, std::string_view building);  // bought there for the next ride
bool IsOn(const Progress& p, const Service& service);
bool BuyService(Progress& p, std::string_view id);  // false: nothing changed
Id Coat(const NameSet& services);                   // of the horse that is ridden with them

}  // namespace Dravo::Sim::Town
