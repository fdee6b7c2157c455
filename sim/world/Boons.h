#pragma once
#include <vector>

// What the rider's relics have counted so far, and what they have promised his next shot, roll or step. Each belongs to
// one relic or to a few; Stats.h says which of them he carries.
namespace Dravo::Sim {

// These last until the ride ends or he spends them: a saved ride holds them all, by the list below.
struct KeptBoons {
  int goldCounter = 0, rangerKills = 0;
  bool medalUsed = false, locketUsed = false;
  int medalBase = 0, posseRooms = 0;
  int killStreak = 0, apronStacks = 0;  // until a wound
  int dynaCount = 0;
  bool lastBulletBuff = false, rollBuff = false, reloadCritReady = false, powderReady = false, quietReady = false;
  std::vector<int> cards;  // the poker hand, 0 to 51

  bool operator==(const KeptBoons&) const = default;
};

// Each with its name in a ride's file.
template <class Kept, class Each>
void EachKeptBoon(Kept& boons, Each each) {
  each("goldCounter", boons.goldCounter);
  each("rangerKills", boons.rangerKills);
  each("stChristopherUsed", boons.medalUsed);
  each("locketUsed", boons.locketUsed);
  each("medalBase", boons.medalBase);
  each("posseRooms", boons.posseRooms);
  each("killStreak", boons.killStreak);
  each("apronStacks", boons.apronStacks);
  each("dynaCount", boons.dynaCount);
  each("lastBulletBuff", boons.lastBulletBuff);
  each("rollBuff", boons.rollBuff);
  each("reloadCritReady", boons.reloadCritReady);
  each("powderReady", boons.powderReady);
  each("quietReady", boons.quietReady);
  each("cards", boons.cards);
}

// And these end by themselves: after a moment, with his next step, or with the floor.
struct Boons : KeptBoons {
  using KeptBoons::operator=;

  float tonicT = 0, kepiT = 0, calmT = 0, killSpeedT = 0, killRateT = 0;
  float oilT = 0, thornCd = 0;
  float navvyT = 0;
  int navvyStacks = 0;  // while navvyT runs
  bool ambush = false;
  bool freeChestLeft = false;
};

}  // namespace Dravo::Sim
