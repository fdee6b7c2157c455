#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Rng.h"
#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

namespace Dravo::Sim {

struct BoatTrip;
struct BossDangers;
struct ChainBlast;
struct Duel;
struct GoldPull;
struct RelicState;
struct Reveal;
struct Robbery;
struct Terrain;
struct Theme;
struct TownLife;
struct Tutorial;
struct Voss;

// Everything that ends with a floor. Each floor makes a new one, so no field has to be reset; one that should last
// longer belongs to the run, the player or the world. What only a few files use is a record of its own, so that a
// change to it compiles those files alone.
struct Floor {
  Floor();
  ~Floor();
  Floor& operator=(Floor&&);

  Own<FloorMap> map;
  Own<Terrain> terrain;  // pits, water, rails ...
  Rng rng{0};
  std::string floorBoss;  // the id of the boss who waits here; empty: none

  // --- What is on the floor. The lists hold pointers; the world owns what they point at.
  Refs<Enemy> enemies;
  Refs<Ally> allies;
  Refs<Bullet> bullets;
  Refs<Prop> props;
  Refs<Pickup> pickups;
  Refs<Chest> chests;
  Refs<Hazard> hazards;
  Refs<Bomb> bombs;
  Refs<Npc> npcs;
  Refs<Trooper> cavalry;
  Refs<Bouncer> bouncers;
  Refs<Prop> carts, boats;  // some of the props
  std::vector<Own<Track>> tracks;
  std::vector<ChainBlast> chainBlasts;

  // --- What many rules ask
  bool floorDone = false;            // the player has left, and nothing happens here any more
  int curRoom = -1;                  // -1: between rooms
  float lockedAt = -9;               // the run's time at which doors last shut
  std::map<int, IntRect> huts;       // the stores' houses, by room
  const Theme* roomTheme = nullptr;  // of the room that is being furnished
  Ref<Enemy> boss;                   // from his entrance to his death
  Ref<Enemy> robbedKeeper;
  float entranceT = 0;  // what is left of a boss's entrance (BossEntrance.h)
  // The pace of enemies and of what they fire and throw: below 1 while the player slows time, and in the tutorial.
  float enemyTimeScale = 1;
  float enemiesSlowT = 0;  // for how long a relic or an item slows them
  Ref<Pickup> nearItem;    // the item beside the player, which the interact button would take or buy
  // What the interact button does here. It names keys or the mouse, as in "[E] Take"; the screen puts there what the
  // player's device has.
  std::string prompt;
  float floorClock = -1;  // seconds left of a time to beat, for the screen; -1: none. No rule sets one
  bool clockLost = false, clockWon = false;
  float campT = 0;    // until the player has made camp
  Ref<Npc> campTent;  // the packed tent that he is putting up

  // --- What one concern remembers
  Own<Tutorial> tut;
  Own<Duel> duel;  // with the boss
  Own<BossDangers> bossDangers;
  Own<BoatTrip> boatTrip;
  Own<RelicState> relicState;
  Own<Robbery> robbery;
  Own<Voss> voss;  // the last boss, from his entrance on; none on other floors

  // --- There only while it goes on
  Own<Reveal> reveal;
  Own<GoldPull> goldPull;
  Own<TownLife> town;  // the town's people and scenes; none on a run
};

}  // namespace Dravo::Sim
