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
#include "sim/content/Town.h"

// What outlasts a run: one record, and the rules that change it. Unlocks.cpp says what is open, Growth.h
// lets the town grow, Bounties.h keeps the sheriff's posters, Marks.h what has been met, History.h the runs that are
// over; Rides.h ties them together where a run begins and ends.
//
// The shell owns the record and hands it to each world, which enters what is earned on the way: paper dollars, deeds,
// beaten bosses. What must hold:
// - Nothing here stores anything: the caller who changes the record has it stored afterwards, at once.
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

// What the player has earned and chosen over all runs, and how the town stands. A bot has a record of its own.
struct Progress {
  bool devMode = false;  // everything is open, and nothing that is earned is stored

  // --- Runs
  NameSet beaten, deedsDone;         // bosses; deeds
  Counts stats, enemyKills, deaths;  // deaths by cause
  Counts heroWins;                   // by hero: the bosses he has beaten
  Lines log;                         // the last runs in words, oldest first
  std::string oldRuns;               // the last runs as records, newest first: History.h
  NameSet seen, fresh;               // what he has met, and what is new to him: Marks.h
  int best = 0;                      // the highest score; bestSeed is the seed of that run
  std::string bestSeed;
  std::string settled;  // seed of the last run that is over: its saved camp must not be continued
  // The bosses that this run has beaten, and "flawless:" with the id of those who never hurt the player. Going back to
  // an earlier camp counts nothing twice.
  NameSet earned;

  // --- Town
  int papers = 0;      // paper dollars in hand
  Counts spent, tier;  // by building: paper dollars spent on services, and how often it was extended
  // Houses in the order in which they were built. newBuilt: those that the sheriff has still to show.
  Names built{Town::Founding.begin(), Town::Founding.end()}, newBuilt;
  // newTier: houses whose owners have still to speak of the last extension. bought: services for the next run.
  // met: people who know the player. remarks: people with something to say about the last run.
  NameSet newTier, bought, met, remarks;
  Names offers, lastOffers;  // bosses on the sheriff's board, and on it before
  // Bosses; empty: none. accepted: on the poster that the player has. stillOpen: the same, if the last run missed him.
  // pendingBoss: he dropped the pendingPapers.
  std::string accepted, stillOpen, pendingBoss;
  // Paper dollars that a boss dropped. If the game is closed before they are taken, the sheriff pays them.
  int pendingPapers = 0;
  std::string work;  // "build:" or "grow:" and a building; empty: none
  RideEnd lastRun = RideEnd::None;
  std::string knownQuest;     // the key of the quest that the player has been told of
  std::optional<Vec2> place;  // where in town the player last stood
  // missedWarn: the sheriff has still to speak of the boss whom the last run missed. purseFilled: the sheriff has once
  // given the player what he lacked for a house.
  bool missedWarn = false, krellProof = false, sheriffMet = false, sheriffPaid = false;
  bool arrived = false, ledgerSeen = false, purseFilled = false;

  // --- Choices
  bool tutorialDone = false;
  int difficulty = 1;
  std::string rider = "poncho";
  std::map<std::string, Loadout, std::less<>> loadouts;  // by hero, as chosen; LoadoutOf leaves out what is locked

  bool operator==(const Progress&) const = default;

  // === Unlocks.cpp: what is open to the player

  int Stat(Tally tally) const;
  void Note(Tally tally);  // sets a tally that only says yes or no
  int KillsOf(std::string_view enemy) const;
  int Wins(std::string_view hero) const;  // bosses that he has beaten
  bool IsBuilt(std::string_view building) const;

  bool BiomeCleared(const BiomeDef& biome) const;   // one of its bosses has been beaten
  bool BiomeMastered(const BiomeDef& biome) const;  // all of its bosses have been beaten
  bool Done(std::string_view deed) const { return devMode || deedsDone.contains(deed); }
  bool Locked(std::string_view item) const;
  // With `run`, one that is won but not banked yet counts, too.
  bool HeroLocked(const HeroDef& hero, const RunState* run = nullptr) const;
  bool LoadoutOpen(const HeroDef& hero, int slot, int option) const;
  Loadout LoadoutOf(const HeroDef& hero) const;  // as chosen, without what is still locked

  bool FirstTrailDone() const;
  bool SecondTrailDone() const;
  bool SecondTrailOpen() const;
  bool FinalKnown() const;
  int LastStage() const;  // where the trail ends: one stage later once the last boss is known

  // How far the player is with a deed. With `run`, what it has added so far counts, too.
  int DeedValue(const DeedDef& deed, const RunState* run, const HeroDef* hero) const;
  int CountHeroWins(std::string_view also) const;    // heroes who have finished the trail; `also` counts as one of them
  void BankRun(RunState& run, const HeroDef* hero);  // adds it to the stats, once

 private:
  bool LockedRidersOwn(std::string_view item) const;
};

}  // namespace Dravo::Sim
