#pragma once

// What the rider's relics have counted so far, and what they have promised his next shot, roll or step. Each belongs to
// one relic or to a few; Stats.h says which of them he carries. All of it lasts as long as the ride.
namespace Dravo::Sim {

struct Boons {
  int rangerKills = 0, hatKills = 0, dynaCount = 0, goldCounter = 0;
  bool locketUsed = false, medalUsed = false;
  float tonicT = 0, kepiT = 0, calmT = 0, navvyT = 0, killSpeedT = 0, killRateT = 0;
  float oilT = 0, thornCd = 0;
  bool freeChestLeft = false, lastBulletBuff = false;
  bool ambush = false, rollBuff = false, reloadCritReady = false, powderReady = false, quietReady = false;
  int apronStacks = 0, navvyStacks = 0, medalBase = 0, posseRooms = 0;
  int strangerShots = 0;
};

}  // namespace Dravo::Sim
