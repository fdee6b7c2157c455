#pragma once
#include <string>

#include "sim/content/Kinds.h"

namespace Dravo::Sim {

// How the fire button drives a weapon.
enum class HoldMode {
  None,        // fires while held; a semi weapon only on presses
  Draw,        // hold to charge, release to fire; a tap fires uncharged
  FullCharge,  // fires on release only when fully charged
  Throw,       // a tap strikes; hold to charge, release to throw
  AllAtOnce,   // a tap fires one shot; hold to charge, release to spend the whole magazine on two strong bullets
};

// Special rules of its shots. What a bullet does later has fields of its own.
enum class WeaponSpecial {
  None,
  Gatling,       // the interval shortens the longer the trigger is held
  Widowmaker,    // first and last bullet of a magazine deal triple damage and jump to 3 enemies
  DeadMansHand,  // each shot draws a card; five are a poker hand, which explodes
  LeMat,         // every 5th shot is a shotgun blast
  LadyLuck,      // each shot rolls a die for its damage
  Twins,         // alternates poison and fire
  Melee,         // a swing that blocks bullets
  Sabre,         // the same; the screen shows it held in another way
  Ramp,          // each shot comes sooner than the last
  TrapShot,      // places a bear trap
};

// How a blow with it looks and sounds.
enum class Blow : uint8_t { Club, Blade, Knife, Lance, Whip, Pick, Hammer, Count };

// What a kind of weapon is. The rules of a shot are in Firing.cpp, of a blow in Melee.cpp. The screen takes a
// gun's sound, flash and plain bullet from damage, range, pellets, magSize, pierce and knock (RiderAttacks.cpp,
// Shots.cpp).
struct WeaponDef {
  std::string id, name, desc;
  Rarity rarity = Rarity::Common;
  float damage = 3;       // for each bullet or swing
  float interval = 0.3f;  // seconds between shots
  float spread = 4;       // half angle, degrees
  float speed = 16;
  float range = 10;  // the reach of a hand-to-hand weapon
  int pellets = 1;
  int magSize = 6;
  int maxAmmo = -1;  // reserve; below 0 it never runs out
  float reload = 1.1f;
  float knock = 1;
  bool saysAutomatic = false;  // in its effect lines; firing follows hold and semi
  int pierce = 0;              // 99 and more: everybody
  int bounce = 0;
  WeaponSpecial special = WeaponSpecial::None;
  Course course{};
  bool throwsBlades = false;  // its shots; bolas count as blades
  bool explodes = false;      // where it hits
  bool killBlast = false;     // whom it kills explodes
  bool tombstones = false;    // whom it kills leaves cover behind
  bool slams = false;         // throws enemies into walls
  Missile missile{};
  float critBonus = 0;
  float arc = 65;                      // half angle of a swing, degrees
  float meleeStun = 0, stunOnHit = 0;  // seconds
  float riderStun = 0;                 // as stunOnHit, but only of what the rider himself fires with it
  bool poisons = false;
  bool starter = false;
  bool parallel = false;      // two bullets side by side
  bool randomVolley = false;  // 1 to 4 bullets a shot
  bool bell = false;          // every 3rd hit on the same enemy throws it far back
  bool throughWalls = false;
  bool groundFire = false;        // it burns where it ends; a single bullet burns its whole way
  bool pin = false;               // hurts and stuns more who stands before a wall
  bool seeksAfterBounce = false;  // after a bounce it seeks an enemy, and deals bounceDmg
  bool executeLow = false;        // kills whom it leaves below a quarter of health
  HoldMode hold = HoldMode::None;
  float chargeTime = 0.6f;
  float chargedDmg = 0, chargedSpeed = 0;
  bool semi = false;       // one shot for each press
  bool autoLoad = false;   // reloads by itself
  bool thrust = false;     // stabs along a line and does not swing
  bool lineFirst = false;  // strikes only the first one in its way
  bool handgun = false;
  bool firstCrit = false;   // the first shot of a magazine, with firstDmg
  bool closePunch = false;  // stronger at close range
  bool farGrow = false;     // stronger with the way it has flown
  bool aimLine = false;
  bool lightning = false;  // jumps to everybody in the room
  bool perBullet = false;  // each bullet of a shot costs a round
  bool sticks = false;     // stays where it lands, to be seen
  bool skull = false;      // its bullet looks like one
  bool drag = false;       // takes enemies along with the swing
  bool burnsHit = false;
  bool bothBarrels = false;
  bool saysShortReload = false;
  float firstDmg = 0;
  float bounceDmg = 0;
  float slowPoison = 0;  // its poison also slows, for so many seconds
  float boltR = 0;       // the radius of its bullet; 0: the usual
  float windup = 0;      // seconds from the press to the shot
  float selfKick = 0;    // pushes the rider back
  float bossCrit = -1;   // 0 and more: the critical roll is made at the hit, with this chance against bosses
  float explodeR = 1.4f;
  float trip = 0;     // throws to the ground for so many seconds
  float stack = 0;    // more damage for each time that it has struck this enemy
  int poisonHop = 0;  // to so many others near by
  Blow blow = Blow::Club;
  bool heavyKick = false;     // shakes the screen like a buffalo rifle
  bool comesBack = false;     // when thrown
  bool chargedBlast = false;  // a full draw explodes
  int chargedShots = 1;       // and fires so many

  bool Charges() const { return hold != HoldMode::None; }
  bool HandToHand() const { return special == WeaponSpecial::Melee || special == WeaponSpecial::Sabre; }
  float Punch() const;
  std::string Sprite() const { return "wp_" + id; }
  std::string Stats() const;  // the rating lines at forge level 1
};

}  // namespace Dravo::Sim
