#pragma once

// What the player's hands do with the weapon that they hold: the trigger, the string of a bow, a reload, a swing. A
// change of weapon breaks off most of it. Trigger.cpp moves it on; the screen shows it.
namespace Dravo::Sim {

struct TriggerState {
  float fireCd = 0;                    // until it can fire again
  float reloadT = 0, reloadTotal = 0;  // reloadT counts up
  // perfectBuff: shots are stronger until the next reload.
  bool reloading = false, perfectTried = false, perfectBuff = false;
  float missFreeUntil = 0;  // up to this reloadT, a badly timed press costs nothing
  // A press that finishes a reload in time is not meant as a shot: the player has to release it first, or hold it for
  // awaitsReleaseT more.
  bool awaitsRelease = false;
  float awaitsReleaseT = 0;
  float charge = 0;  // 0 to 1
  float heldT = 0;   // how long a weapon that charges has been held; 0 for all others
  // What the player does before the weapon can fire still counts for so long. queuedPressT: a press; queuedShotT: the
  // release of a drawn weapon, or the tap of one that can also be charged.
  float queuedPressT = 0, queuedShotT = 0;
  float queuedCharge = 0;  // the charge of that queued shot
  float windupT = 0;       // until a slow weapon fires
  bool drawing = false;    // a bow or the like is being drawn
  int swing = 1;           // 1 or -1: the side on which a blow ends
  float gatlingSpin = 0;   // 0 to 1: the faster the barrels turn, the faster they fire
};

}  // namespace Dravo::Sim
