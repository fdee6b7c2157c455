#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "sim/base/Text.h"

namespace Dravo::Sim {

enum class StatBoon { Heart, Damage, FireRate, Speed, Reload, Luck, HeartLoss };

// What a run remembers from floor to floor.
struct RunState {
  explicit RunState(uint64_t runSeed) : seed(runSeed) {}

  uint64_t seed;
  int floor = 0;
  std::string biomeKey = "desert";
  std::vector<std::string> path;
  int secretsFound = 0, kills = 0, bossKills = 0, roomsVisited = 0, roomsCleared = 0, goldEarned = 0, hits = 0;
  int chestsOpened = 0, shotsFired = 0, shopBuys = 0, shopItems = 0;
  bool shopRobbed = false;
  int wanted = 0;
  int hunterRaids = 0;
  float time = 0;
  bool tutorial = false, town = false;
  std::string bounty;  // the boss whose bounty was taken; empty: none
  bool bountyDone = false;
  bool ritesUsed = false;
  NameSet services;  // bought in town for this run
  bool victory = false;
  bool banked = false;
  int difficulty = 1;
  float trailLeg = 0;
  bool uniqueThisFloor = false;
  float encChance = 10;  // percent
  float pityLeg = 0, pityEpic = 0, pityRare = 0;
  bool contract = false;
  bool bossDead = false;
  bool cheated = false;            // the developer mode was on at some time: the ride earns nothing
  NameSet seen;                    // item ids offered
  std::vector<std::string> found;  // display names of the items gained, in order
  std::vector<StatBoon> boons;

  int Score() const;
  static std::string SeedText(uint64_t seed);
};

}  // namespace Dravo::Sim
