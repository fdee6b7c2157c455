#pragma once
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "sim/base/Rng.h"
#include "sim/base/Text.h"
#include "sim/base/Vec.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {

struct CannonShot;
struct ChainBlast;
struct Falling;
struct Shock;
struct Terrain;
struct Theme;
struct TownLife;
struct Tutorial;
struct Voss;

// The prizes of a beaten boss, coming out one by one.
struct Reveal {
  int room = 0;
  float t = -2.3f;
  bool prizes = false, flawless = false;
};

// Everything that ends with a floor. The next floor brings a new one of these, so nothing of the old one can be
// forgotten here: a field that shall last longer belongs to the run, the rider or the world. What only a few files ask
// for stands in a record of its own, so that a change to it builds those files alone.
struct Floor {
  Floor();
  ~Floor();
  Floor& operator=(Floor&&);

  std::unique_ptr<FloorMap> map;
  std::unique_ptr<Terrain> terrain;  // what else its tiles are
  Rng rng{0};
  std::string floorBoss;  // empty: none

  // --- What is on it. The lists point; the world owns.
  std::vector<Enemy*> enemies;
  std::vector<Ally*> allies;
  std::vector<Bullet*> bullets;
  std::vector<Prop*> props;
  std::vector<Pickup*> pickups;
  std::vector<Chest*> chests;
  std::vector<Hazard*> hazards;
  std::vector<Bomb*> bombs;
  std::vector<Npc*> npcs;
  std::vector<Rider*> riders;
  std::vector<Bouncer*> bouncers;
  std::vector<Prop*> carts, boats;  // some of the props
  std::vector<std::unique_ptr<Track>> tracks;

  std::shared_ptr<TownLife> town;  // what goes on there; none on a ride

  // --- Rooms
  bool floorDone = false;
  int curRoom = -1;  // -1: between rooms
  float lockedAt = -9;
  int sweepRoom = -1, badgeRoom = -1, wolfRoom = -1;
  float sweepGold = 0;
  std::map<int, IntRect> huts;  // by room
  std::set<int> hutsShut;
  std::vector<Vec2> chainedDoors;
  const Theme* roomTheme = nullptr;
  std::unique_ptr<Tutorial> tut;  // on the first ride it teaches

  // --- The boss, his fight and his prizes
  Enemy* boss = nullptr;
  int bossHitsAt = 0;  // the run's hits when he appeared
  int lastMove = -9;
  float introT = 0;
  bool introWait = false;                          // the screen clears it when the boss card goes
  Ally *bossAggro = nullptr, *swapAlly = nullptr;  // whom he may look at instead of the player
  int aggroState = -99;
  std::vector<Falling> falling;
  std::vector<Shock> shocks;
  std::vector<CannonShot> cannonShots;
  int bossFxWipes = 0;         // raised whenever the three lists are emptied: a walk over them then stops
  std::unique_ptr<Voss> voss;  // the last fight
  Vec2 vossCrate;
  std::optional<Reveal> reveal;

  // --- The rider and what is around him
  float enemyTimeScale = 1, slowT = 0;
  Pickup* nearItem = nullptr;
  std::string prompt;
  float campT = 0;
  Npc* campN = nullptr;
  Prop* boatLeft = nullptr;
  bool boatRoll = false;
  Vec2 boatLanding;
  std::vector<ChainBlast> chain;

  // --- Trade and trouble
  Enemy* miniBoss = nullptr;    // the robbed shop keeper
  std::vector<Pickup*> robbed;  // the stock that he took back
  float shopCalm = 0, monteReady = 0;
  float floorClock = -1;
  bool clockLost = false, clockWon = false;
  bool glassUsed = false;
  std::optional<std::vector<LeftPrize>> glassLeft;
};

}  // namespace Dravo::Sim
