#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "sim/base/Strings.h"

namespace Dravo::Sim {

// Files store the numbers: append, never reorder.
enum class StatChange { Heart, Damage, FireRate, Speed, Reload, Luck, HeartLoss };

// What a run remembers from floor to floor. Its file holds all of it: each field has a row in SaveData.cpp.
struct KeptRun {
  int difficulty = 1;
  int floor = 0;
  std::string biomeKey;
  std::vector<std::string> path;        // the floors so far, by biomeKey
  NameSet seen;                         // item ids offered
  std::vector<std::string> found;       // display names of the items gained, in order
  std::vector<StatChange> statChanges;  // what this run has changed for good; only HeartLoss is still given
  int secretsFound = 0, kills = 0, bossKills = 0, roomsCleared = 0, goldEarned = 0;
  int roomsVisited = 0;  // counted, but nothing reads it; kept, since the files of runs have it
  int timesHurt = 0, chestsOpened = 0, shotsFired = 0, shopBuys = 0, shopItems = 0;
  int wanted = 0;  // 0 to 3: how likely bounty hunters come
  bool shopRobbed = false;
  float time = 0;
  // Added to the chance of a legendary, epic or rare item, in percent, after chests without one.
  float pityLeg = 0, pityEpic = 0, pityRare = 0;
  float trailLeg = 0;     // the same for a legendary item, after floors that offered none
  float encChance = 10;   // of an encounter on the next floor, in percent
  bool contract = false;  // the next fight pays for being won
  bool tutorial = false;
  std::string bounty;  // the boss whose bounty was taken; empty: none
  bool bountyDone = false;
  bool ritesUsed = false;  // the last rites have saved him
  int hunterRaids = 0;
  NameSet services;      // bought in town for this run
  bool cheated = false;  // the developer mode was on at some time: the run earns nothing

  bool operator==(const KeptRun&) const = default;
};

// A run: what its file keeps, and what ends with the floor or the run.
struct RunState : KeptRun {
  explicit RunState(uint64_t runSeed) : seed(runSeed) { biomeKey = "desert"; }
  using KeptRun::operator=;

  uint64_t seed;
  bool town = false;
  bool legendaryOffered = false;  // on this floor
  bool bossDead = false;
  bool victory = false;
  bool banked = false;  // it has been added to the player's progress, which happens once

  bool operator==(const RunState&) const = default;

  int Score() const;
  static std::string SeedText(uint64_t seed);
};

}  // namespace Dravo::Sim
