#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "sim/base/Rng.h"
#include "sim/base/Text.h"
#include "sim/base/Vec.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {

struct BoatTrip;
struct BossFx;
struct ChainBlast;
struct Dealings;
struct Duel;
struct GoldSweep;
struct RelicState;
struct Reveal;
struct Terrain;
struct Theme;
struct TownLife;
struct Tutorial;
struct Voss;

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
  std::vector<ChainBlast> chain;

  // --- What everybody asks
  bool floorDone = false;
  int curRoom = -1;  // -1: between rooms
  float lockedAt = -9;
  std::map<int, IntRect> huts;  // by room
  const Theme* roomTheme = nullptr;
  Enemy* boss = nullptr;
  Enemy* miniBoss = nullptr;  // the robbed shop keeper
  float introT = 0;
  bool introWait = false;  // the screen clears it when the boss card goes
  float enemyTimeScale = 1, slowT = 0;
  Pickup* nearItem = nullptr;
  std::string prompt;
  float floorClock = -1;
  bool clockLost = false, clockWon = false;

  // --- What one concern remembers
  std::unique_ptr<Tutorial> tut;  // on the first ride it teaches
  std::unique_ptr<Duel> duel;     // with the boss
  std::unique_ptr<BossFx> bossFx;
  std::unique_ptr<BoatTrip> boatTrip;
  std::unique_ptr<RelicState> relicState;
  std::unique_ptr<Dealings> dealings;  // with stores and people

  // --- There only while it goes on
  std::unique_ptr<Voss> voss;  // the last fight
  std::unique_ptr<Reveal> reveal;
  std::unique_ptr<GoldSweep> goldSweep;
  std::shared_ptr<TownLife> town;  // none on a ride
};

}  // namespace Dravo::Sim
