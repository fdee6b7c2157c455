#pragma once
#include <array>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"
#include "sim/town/Town.h"

// What outlasts a ride: one record, and the rules that change it. Unlocks.cpp says what is open, Growth.h
// lets the town grow, Bounties.h keeps the sheriff's posters, Marks.h what has been met, History.h the rides that are
// over; Rides.h ties them together where a ride begins and ends.
//
// The shell owns the record and hands it to each world, which enters what is earned on the way: paper dollars, deeds,
// beaten bosses. What must hold:
// - Nothing here stores anything: whoever changes the record has it stored afterwards, at once.
// - What is stored has a row in Keys.h. A field without one is lost when the game closes.
// - A store may be old or damaged: Repair follows every reading, and the rules may trust what it leaves.
namespace Dravo::Sim {

struct BiomeDef;
struct DeedDef;
struct HeroDef;
struct RunState;

using Counts = std::map<std::string, int, std::less<>>;
inline int CountOf(const Counts& counts, std::string_view key) {
  const auto it = counts.find(key);
  return it == counts.end() ? 0 : it->second;
}
enum class RideEnd { None, Lost, Won, Quit };
struct Lines {  // sentences; ids never hold a comma, sentences do
  std::vector<std::string> list;
  bool operator==(const Lines&) const = default;
};

// What the player has earned and chosen over all rides, and how the town stands. One record: the shell keeps it, a
// world is handed it, a machine that plays gets one of its own. Keys.h says what is stored under which name.
struct Progress {
  bool devMode = false;  // everything is open, and nothing that is earned is stored

  // --- Rides
  NameSet beaten, deedsDone;         // bosses; deeds
  Counts stats, enemyKills, deaths;  // deaths by cause
  Counts heroWins;                   // by rider: the bosses he has beaten
  Lines log;                         // the last rides in words, oldest first
  std::string oldRuns;               // and as records, newest first
  NameSet seen, fresh;               // what the pages may show, and what they badge
  int best = 0;
  std::string bestSeed;
  std::string settled;  // seed of the last ride that is over: its saved camp must not be continued
  NameSet earned;       // what this ride has been paid for, also if it is continued from an earlier camp: Prizes.cpp

  // --- Town
  int papers = 0;      // paper dollars in hand
  Counts spent, tier;  // by building
  // In the order in which they were built
  Names built{Town::Founding.begin(), Town::Founding.end()}, newBuilt;
  NameSet newTier, bought, met, remarks;         // bought: services for the next ride
  Names offers, lastOffers;                      // bosses on the sheriff's board
  std::string accepted, stillOpen, pendingBoss;  // bosses; empty: none
  int pendingPapers = 0;  // paper dollars that a boss has dropped; the sheriff hands them over if the game was closed
                          // before they were taken
  std::string work;       // "build:" or "grow:" and a building; empty: none
  RideEnd lastRun = RideEnd::None;
  std::string knownQuest;
  std::optional<Vec2> place;  // where the rider last stood
  bool missedWarn = false, krellProof = false, sheriffMet = false, sheriffPaid = false;
  bool arrived = false, ledgerSeen = false, purseFilled = false;

  // --- Choices
  bool tutorialDone = false;
  int difficulty = 1;
  std::string rider = "poncho";
  std::map<std::string, Loadout, std::less<>> loadouts;  // by rider, as chosen; LoadoutOf tells what holds

  bool operator==(const Progress&) const = default;

  // === Unlocks.cpp: what follows from it

  int Stat(Tally tally) const;
  void Note(Tally tally);  // sets one that is a flag
  int KillsOf(std::string_view enemy) const;
  int Wins(std::string_view hero) const;
  bool IsBuilt(std::string_view building) const;

  bool BiomeCleared(const BiomeDef& biome) const;
  bool BiomeMastered(const BiomeDef& biome) const;
  bool Done(std::string_view deed) const { return devMode || deedsDone.contains(deed); }
  bool Locked(std::string_view item) const;
  bool HeroLocked(const HeroDef& hero, const RunState* run = nullptr) const;  // a winning ride already counts
  bool LoadoutOpen(const HeroDef& hero, int slot, int option) const;
  Loadout LoadoutOf(const HeroDef& hero) const;  // the choices that are open

  bool FirstTrailDone() const;
  bool SecondTrailDone() const;
  bool SecondTrailOpen() const;
  bool FinalKnown() const;
  int LastStage() const;

  int DeedValue(const DeedDef& deed, const RunState* run, const HeroDef* hero) const;
  int CountHeroWins(std::string_view also) const;
  void BankRun(RunState& run, const HeroDef* hero);

 private:
  bool LockedRidersOwn(std::string_view item) const;
};

}  // namespace Dravo::Sim
