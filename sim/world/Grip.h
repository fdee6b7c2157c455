#pragma once

// What the rider's hands do with the weapon that they hold: the trigger, the string of a bow, a reload, a swing. A
// change of weapon breaks off most of it. Trigger.cpp moves it on; the screen shows it.
namespace Dravo::Sim {

struct Grip {
  float fireCd = 0;
  float reloadT = 0, reloadTotal = 0;  // reloadT counts up
  bool reloading = false, perfectTried = false, perfectBuff = false;
  bool reloadAsked = false;  // by a press for it; otherwise it began by itself
  bool holdFire = false;
  float holdFireT = 0;
  float bowCharge = 0, heldT = 0, tapQ = 0, tapCharge = 0, semiQ = 0, windT = 0;
  bool drawing = false;
  int swing = 1;
  float gatlingSpin = 0;
};

}  // namespace Dravo::Sim
