#pragma once

// What the rider's hands do with the weapon that they hold: the trigger, the string of a bow, a reload, a swing. A
// change of weapon breaks off most of it. Trigger.cpp moves it on; the screen shows it.
namespace Dravo::Sim {

struct Grip {
  float fireCd = 0;                    // until it can fire again
  float reloadT = 0, reloadTotal = 0;  // reloadT counts up
  bool reloading = false, perfectTried = false, perfectBuff = false;
  float missFreeUntil = 0;  // until then in the reload a badly timed press costs nothing
  // A press that finishes a reload in time is not meant as a shot: it has to be released first, or to last this long.
  bool awaitsRelease = false;
  float awaitsReleaseT = 0;
  float charge = 0;  // 0 to 1
  float heldT = 0;   // how long a weapon that charges has been held; 0 for all others
  // What came before the weapon could fire still counts for so long: a press before the next shot is due; the
  // shot that the release of a drawn weapon asks for, or the tap of one that can also be charged.
  float queuedPressT = 0, queuedShotT = 0;
  float queuedCharge = 0;
  float windupT = 0;  // until a slow weapon fires
  bool drawing = false;
  int swing = 1;  // 1 or -1: the side on which a blow ends
  float gatlingSpin = 0;
};

}  // namespace Dravo::Sim
