#pragma once
#include <vector>

// What the player's relics have counted so far, and what they have promised his next shot, roll or step. Each belongs
// to one relic or to a few; Stats.h says which of them he carries.
namespace Dravo::Sim {

// These last until the run ends or the player spends them. The run's file holds them: each has a row in SaveData.cpp.
struct KeptBuffs {
  int goldCounter = 0, rangerKills = 0;        // toward the next steel plate; toward the next half heart
  int hatKills = 0;                            // no rule uses it; kept, since the files of runs have it
  bool medalUsed = false, locketUsed = false;  // each saves him from death once
  int medalBase = 0;                           // what the medal adds to his full health, in half hearts: 0 or less
  int starRiderRooms = 0;                      // fights begun: every third one calls a star rider
  int killStreak = 0, apronStacks = 0;         // kills since his last wound; apronStacks: those by hand
  // Each makes his next shot stronger, and is spent by it.
  bool lastBulletBuff = false, rollBuff = false, reloadCritReady = false, powderReady = false, quietReady = false;
  std::vector<int> cards;  // the poker hand, 0 to 51

  bool operator==(const KeptBuffs&) const = default;
};

// These are in no file. Most end by themselves: after a moment, with his next step, or with the floor.
struct Buffs : KeptBuffs {
  using KeptBuffs::operator=;

  int dynaCount = 0;  // kills toward the next dynamite; from 0 again when a saved run goes on
  float tonicT = 0, kepiT = 0, calmT = 0, killSpeedT = 0,
        killRateT = 0;          // while each runs, he is faster or fires faster
  float oilT = 0, thornCd = 0;  // until he leaves the next patch of oil; until his pelt pricks again
  float navvyT = 0;
  int navvyStacks = 0;         // blows that make him faster while navvyT runs
  bool ambush = false;         // he has stood still for long enough: his next shot is stronger
  bool freeChestLeft = false;  // a relic opens one chest on each floor without a key
};

}  // namespace Dravo::Sim
