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

// A special rule for firing the weapon. What its bullets do in flight and on a hit are fields of WeaponDef.
enum class WeaponSpecial {
  None,
  Gatling,       // the interval shortens the longer the trigger is held
  Widowmaker,    // first and last bullet of a magazine deal triple damage and jump to 3 enemies
  DeadMansHand,  // each shot draws a card; five are a poker hand, which explodes
  LeMat,         // every 5th shot is a shotgun blast
  LadyLuck,      // each shot rolls a die for its damage
  Twins,         // alternates poison and fire
  Melee,         // a swing that blocks bullets
  Sabre,         // the same as Melee; the screen shows it held in another way
  Ramp,          // each shot comes sooner than the last
  TrapShot,      // places a bear trap
};

// How a blow with a hand-to-hand weapon looks and sounds.
enum class Blow : uint8_t { Club, Blade, Knife, Lance, Whip, Pick, Hammer, Count };

// What a kind of weapon is. The rules of a shot are in Firing.cpp, of a blow in Melee.cpp. The screen takes a
// gun's sound, flash and plain bullet from damage, range, pellets, magSize, pierce and knock (WeaponFeedback.cpp,
// BulletView.cpp).
struct WeaponDef {
  std::string id, name, desc;
  Rarity rarity = Rarity::Common;
  float damage = 3;       // for each bullet or swing
  float interval = 0.3f;  // seconds between shots
  float spread = 4;       // half angle, degrees
  float speed = 16;       // of its bullets, tiles a second
  float range = 10;       // tiles; the reach of a hand-to-hand weapon
  int pellets = 1;        // bullets in one shot
  int magSize = 6;
  int maxAmmo = -1;     // rounds in reserve; below 0 it never runs out
  float reload = 1.1f;  // seconds
  float knock = 1;
  bool saysAutomatic = false;  // only adds a line to its description: `hold` and `semi` rule how it fires
  int pierce = 0;              // how many enemies a bullet flies through; 99 and more: all
  int bounce = 0;              // how often a bullet bounces off walls
  WeaponSpecial special = WeaponSpecial::None;
  Course course{};
  bool throwsBlades = false;  // its missiles count as thrown blades, bolas too
  bool explodes = false;      // its bullets explode where they hit
  bool killBlast = false;     // an enemy killed by it explodes
  bool tombstones = false;    // an enemy killed by it leaves a tombstone, which is cover
  bool slams = false;         // throws enemies into walls
  Missile missile{};
  float critBonus = 0;                 // added to the chance of a critical hit, 0 to 1
  float arc = 65;                      // half angle of a swing, degrees
  float meleeStun = 0, stunOnHit = 0;  // seconds
  float playerStun = 0;                // replaces stunOnHit for shots that the player fires himself
  bool poisons = false;
  bool starter = false;       // a hero's own, never found on the trail
  bool parallel = false;      // two bullets side by side
  bool randomVolley = false;  // 1 to 4 bullets a shot
  bool bell = false;          // every 3rd hit on the same enemy throws it far back
  bool throughWalls = false;
  bool groundFire = false;        // pellets leave fire where they end, a single bullet all along its way
  bool pin = false;               // stuns enemies who stand before a wall, and hurts them more
  bool seeksAfterBounce = false;  // after a bounce a bullet turns towards enemies and deals bounceDmg
  bool executeLow = false;        // kills an enemy whom a hit leaves with less than a quarter of his health
  HoldMode hold = HoldMode::None;
  float chargeTime = 0.6f;                 // seconds of holding for a full charge
  float chargedDmg = 0, chargedSpeed = 0;  // of a fully charged shot; 0: as any other
  bool semi = false;                       // one shot for each press
  bool autoLoad = false;                   // reloads by itself
  bool thrust = false;                     // stabs along a line and does not swing
  bool lineFirst = false;                  // strikes only the first enemy in its way
  bool handgun = false;
  bool firstCrit = false;   // the first shot of a magazine is a critical hit and deals firstDmg
  bool closePunch = false;  // stronger at close range
  bool farGrow = false;     // a bullet deals more damage the farther it has flown
  bool aimLine = false;
  bool lightning = false;  // a hit jumps to every enemy in the room
  bool perBullet = false;  // each bullet of a shot costs a round
  bool sticks = false;     // its missile stays in sight where it lands
  bool skull = false;      // its bullet looks like a skull
  bool drag = false;       // a swing drags enemies along
  bool burnsHit = false;
  bool bothBarrels = false;      // a shot fires two rounds at once
  bool saysShortReload = false;  // only adds a line to its description
  float firstDmg = 0;
  float bounceDmg = 0;
  float slowPoison = 0;  // seconds for which its poison also slows
  float boltR = 0;       // the radius of its bullet; 0: the usual
  float windup = 0;      // seconds from the press to the shot
  float selfKick = 0;    // pushes the player back
  float bossCrit = -1;   // from 0 on: critical hits are drawn on impact, against bosses with this in place of critBonus
  float explodeR = 1.4f;
  float trip = 0;     // seconds for which a hit throws an enemy to the ground
  float stack = 0;    // extra damage for each earlier blow to the same enemy
  int poisonHop = 0;  // how many enemies near by catch the poison, too
  Blow blow = Blow::Club;
  bool heavyKick = false;     // shakes the screen like a buffalo rifle
  bool comesBack = false;     // flies back to the player when he has thrown it
  bool chargedBlast = false;  // a fully charged shot explodes
  int chargedShots = 1;       // how many missiles a fully charged shot has

  bool Charges() const { return hold != HoldMode::None; }
  bool HandToHand() const { return special == WeaponSpecial::Melee || special == WeaponSpecial::Sabre; }
  float Punch() const;  // the damage of its strongest shot, all bullets together
  std::string Sprite() const { return "wp_" + id; }
  std::string Stats() const;  // its strengths as text (Gauge.h), before a smith has worked on it
};

}  // namespace Dravo::Sim
