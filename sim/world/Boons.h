#pragma once
#include <vector>

// What the rider's relics have counted so far, and what they have promised his next shot, roll or step. Each belongs to
// one relic or to a few; Stats.h says which of them he carries.
namespace Dravo::Sim {

// These last until the ride ends or he spends them, and its file holds them: each has a row in SaveData.cpp.
struct KeptBoons {
  int goldCounter = 0, rangerKills = 0;
  int hatKills = 0;  // no rule uses it; kept, since the files of rides have it
  bool medalUsed = false, locketUsed = false;
  int medalBase = 0;  // of the medal: what it adds to his full health, in half hearts
  int starRiderRooms = 0;
  int killStreak = 0, apronStacks = 0;  // until a wound
  bool lastBulletBuff = false, rollBuff = false, reloadCritReady = false, powderReady = false, quietReady = false;
  std::vector<int> cards;  // the poker hand, 0 to 51

  bool operator==(const KeptBoons&) const = default;
};

// And these end by themselves: after a moment, with his next step, or with the floor.
struct Boons : KeptBoons {
  using KeptBoons::operator=;

  int dynaCount = 0;  // begins anew when a saved ride goes on
  float tonicT = 0, kepiT = 0, calmT = 0, killRateT = 0;
  float oilT = 0, thornCd = 0;
  float navvyT = 0;
  int navvyStacks = 0;  // while navvyT runs
  bool ambush = false;
  bool freeChestLeft = false;
};

}  // namespace Dravo::Sim
