/*
 * Chooses the player's next task and what owners, riders and the sheriff say about his last run.
 * When a run ends, DrawRemarks stores its outcome and a set of speakers who have something to say;
 * Remark later hands out a speaker's line once and strikes him from the set. Greeting puts these
 * remarks between the fixed lines for first and later meetings. This state lives in Progress, so
 * talking changes it.
 */
#include "sim/town/Talk.h"

#include <algorithm>
#include <vector>

#include "sim/base/List.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/Tally.h"
#include "sim/progress/Growth.h"
#include "sim/town/TownLines.h"

namespace Dravo::Sim::Town {
namespace {

constexpr int RidesToBeKnown = 3;
constexpr float RemarkChance = 0.42f;
constexpr size_t LeastRemarks = 3;
constexpr std::string_view HeroKey = "hero:";

// A house whose owner the player has still to meet. The three founding houses do not count.
const Building* Unmet(const Progress& p) {
  for (const std::string& id : p.built) {
    if (p.met.contains(id) || Has(Founding, id)) continue;
    if (const Building* house = Find(id)) return house;
  }
  return nullptr;
}

// What an owner or a rider may say about the last run. Riders say nothing about a run that was given up.
std::vector<Id> LinesOf(const Progress& p, std::string_view key) {
  std::vector<Id> lines;
  const bool lost = p.lastRun == RideEnd::Lost, won = p.lastRun == RideEnd::Won, quit = p.lastRun == RideEnd::Quit;
  if (const OwnerWords* owner = WordsOfOwner(key)) {
    if (lost) lines.assign(owner->lost.begin(), owner->lost.end());
    if (won) lines.assign(owner->won.begin(), owner->won.end());
    if (quit) lines = {owner->quit};
  } else if (key.starts_with(HeroKey)) {
    const RiderWords* rider = WordsOfRider(key.substr(HeroKey.size()));
    if (rider && lost) lines = {rider->lost};
    if (rider && won) lines = {rider->won};
  }
  return lines;
}

}  // namespace

// The first rule that applies wins, so the order is the priority: meeting people goes before
// reporting, and work under way before earning. The house id in the key makes each new house a
// quest of its own.
std::optional<Quest> NextQuest(const Progress& p) {
  if (SheriffQuest(p)) return {{"sheriff", "Find the sheriff"}};
  if (FirstRun(p)) return {{"hunt", "Start your hunt"}};
  if (!p.newBuilt.empty()) return {{"new:" + p.newBuilt.front(), "See the sheriff", "Something new in town"}};
  if (const Building* house = Unmet(p)) {
    return {{"meet:" + std::string(house->id), "Meet " + std::string(house->owner), std::string(house->name)}};
  }
  if (!p.ledgerSeen) return {{"report", "Report to the sheriff"}};
  if (!p.work.empty()) return {{"ride", "Ride out", "Done when you are back"}};
  if (!AnythingLeftToBuild(p)) return {};
  // With a cheapest line of 3, a player with 2 papers is sent for a bounty and one with 3 to
  // invest.
  if (p.papers < CheapestLine(p)) return {{"earn", "Bring in a bounty", "The town needs dollars"}};
  return {{"invest", "Invest in the town", "At the sheriff's desk"}};
}

std::string_view Greeting(Progress& p, const Building& house, std::string_view hero) {
  const OwnerWords& words = *WordsOfOwner(house.id);
  // emplace succeeds only at the first meeting, and returning here leaves the remark unspent for
  // the next talk.
  if (p.met.emplace(house.id).second) return words.firstMeet;
  if (const std::string_view remark = Remark(p, house.id); !remark.empty()) return remark;
  if (p.Stat(Tally::Runs) < RidesToBeKnown) return words.again;
  const RiderWords* rider = WordsOfRider(hero);
  // The distance from the start of Riders is the rider's index, so each owner's toRider must
  // follow the order of Riders.
  return rider ? words.toRider[size_t(rider - Riders.data())] : words.hello;
}

std::string_view TierNews(const Progress& p, std::string_view building) {
  const OwnerWords* words = WordsOfOwner(building);
  const int tier = TierOf(p, building);
  // Tier 2 reads grown[1]; tier 0 has no extension to tell of.
  return words && tier > 0 ? words->grown[size_t(tier - 1)] : Id{};
}

void DrawRemarks(Progress& p, RideEnd how, Rng& rng) {
  // Must be set before LinesOf is asked below, which reads it to find who has a line.
  p.lastRun = how;
  p.remarks.clear();
  std::vector<std::string> keys;
  for (const OwnerWords& owner : Owners) keys.emplace_back(owner.id);
  for (const RiderWords& rider : Riders) keys.push_back(std::string(HeroKey).append(rider.id));
  std::erase_if(keys, [&](const std::string& key) { return LinesOf(p, key).empty(); });
  // Each speaker has a chance of 0.42, and the loop after this one tops the set up to three.
  // Picking someone already in the set adds nothing, so it draws again; with only two speakers it
  // stops at two.
  for (const std::string& key : keys) {
    if (rng.Chance(RemarkChance)) p.remarks.insert(key);
  }
  while (p.remarks.size() < std::min(LeastRemarks, keys.size())) p.remarks.insert(rng.Pick(keys));
}

std::string_view Remark(Progress& p, std::string_view key) {
  const auto due = p.remarks.find(key);
  if (due == p.remarks.end()) return {};
  p.remarks.erase(due);
  const std::vector<Id> lines = LinesOf(p, key);
  // The count of runs picks the line: at 7 runs, three lines give index 1.
  return lines.empty() ? Id{} : lines[size_t(p.Stat(Tally::Runs)) % lines.size()];
}

std::string_view PosterName(std::string_view boss) {
  const EnemyDef* def = Content::FindEnemy(boss);
  return def ? std::string_view(def->name) : "That one";
}

std::string OnMissed(const Progress& p, std::string_view boss) {
  const std::string name(PosterName(boss));
  if (p.lastRun == RideEnd::Won) {
    return "You rode the whole trail and never went near " + name +
           ". The poster's still yours, and the county's still waiting. Keep it, or pick another; but pick.";
  }
  if (p.lastRun == RideEnd::Quit) {
    return "You turned back, and " + name +
           " is still out there. A poster isn't a souvenir. Finish it, or put it back and take one you mean to.";
  }
  return "You took that poster, and " + name +
         " is still out there. It stays yours till it's done. If it's more than you can carry, there are others on the "
         "board.";
}

}  // namespace Dravo::Sim::Town
