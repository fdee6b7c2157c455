#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "sim/world/Boons.h"

namespace Dravo::Sim {

// A stored run that cannot be used; what() is a sentence for the log.
struct BadSave : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct SavedGun {
  std::string id;
  int mag = 0, ammo = 0, shots = 0;
  float forge = 1;
  bool operator==(const SavedGun&) const = default;
};

// A run as it was when its floor began. The fields stand in the order in which the file holds them.
struct SaveData {
  int version = 1;
  std::string seed;  // decimal digits
  std::string hero;
  int difficulty = 1;
  int floor = 0;
  std::string biomeKey;
  std::vector<std::string> path, seen, found;
  std::vector<int> boons;
  int secretsFound = 0, kills = 0, bossKills = 0, roomsVisited = 0, roomsCleared = 0, goldEarned = 0, hits = 0;
  int chestsOpened = 0, shotsFired = 0, shopBuys = 0, shopItems = 0, wanted = 0;
  bool shopRobbed = false;
  float time = 0;
  float pityLeg = 0, pityEpic = 0, pityRare = 0, trailLeg = 0, encChance = 10;
  bool contract = false, tutorial = false;
  std::string bounty;
  bool bountyDone = false, ritesUsed = false;
  int hunterRaids = 0;
  std::vector<std::string> services;
  int hp = 0, armor = 0, keys = 0, dynamite = 0, gold = 0, cur = 0, utilCharge = 0;
  KeptBoons kept;
  std::string utility;
  std::vector<std::string> relics;
  std::vector<SavedGun> guns;
  bool bargain = false, cheated = false;

  bool operator==(const SaveData&) const = default;

  std::string ToJson() const;
  static SaveData FromJson(std::string_view text);  // throws BadSave
  void Check() const;                               // throws BadSave where no world could be built from it
};

}  // namespace Dravo::Sim
