#pragma once
#include "view/land/Outside.h"
#include "view/land/Pits.h"
#include "view/land/Water.h"
#include "view/world/AllyView.h"
#include "view/world/BossArms.h"
#include "view/world/BulletView.h"
#include "view/world/Doors.h"
#include "view/world/Feedback.h"
#include "view/world/HazardView.h"
#include "view/world/Huts.h"
#include "view/world/Monte.h"
#include "view/world/NpcView.h"
#include "view/world/PickupView.h"
#include "view/world/PlayerView.h"
#include "view/world/PropView.h"
#include "view/world/Scenery.h"
#include "view/world/Silhouettes.h"
#include "view/world/Weather.h"

namespace Dravo::View {

// Shows whatever world is being played: mirrors everything in it once a frame, and answers what happened with pictures,
// sounds and shakes. It reads the simulation and never writes to it.
//
// The shell binds it to each new floor, passes each event that is only seen or heard to `feedback` (On...), and calls
// Sync once a frame. What must hold:
// - Whatever can be read off the world is read anew in each frame. Only what the world does not know is kept here: how
//   far a step or a door has come, what flies about. So a run that was loaded looks like one that went on.
// - An event may speak of an enemy who is gone. Ids begin anew in each world, so Bind forgets all figures.
// - Only what the camera sees costs anything (InView), and nothing of a secret room is shown or heard
//   (Fog::InSecretRoom).
class WorldView {
 public:
  WorldView(Feel& feel, Hud& hud) : frame(feel, hud) {}

  void Bind(const WorldState& world);  // for each new floor
  void Sync(float dt);                 // once a frame; dt is 0 in a pause

  Effects& Fx() { return frame.fx; }  // for tests

 private:
  friend struct Peek;  // of the tests

  void FindTargets();
  void SyncDecoy();
  void CastShadow(SpriteItem body);
  void Draw(Figure& figure);

  float worldTime = 0, stoodT = 0;  // the world's clock in the last frame, and for how many seconds it has stood still

  Frame frame;

  // Who draws what. Sync has the order; Orders.h says what lies over what.
  BossArms bossArms;                                           // with what they hold
  FireView fireView{frame};                                    // flames
  Doors doors{frame};                                          // bars and lights in doorways
  PropView propView{frame, fireView};                          // what stands about, houses, carts and boats
  PlayerView playerView{frame, propView};                      // the player, his weapon and his mount
  EnemyView enemyView{frame, bossArms, fireView};              // enemies and bosses
  AllyView allyView{frame, enemyView};                         // allies, the dog, what comes back when thrown
  BulletView bulletView{frame};                                // whatever flies
  PickupView pickupView{frame};                                // pickups, wares and chests
  HazardView hazardView{frame, fireView};                      // traps, puddles, bombs, falling rocks
  NpcView npcView{frame};                                      // people, their animals and coaches
  Monte monte{frame};                                          // three-card monte
  Huts huts{frame};                                            // stores with a roof that opens
  Silhouettes silhouettes{frame, bossArms, playerView, huts};  // of fighters who stand behind something
  Weather weather{frame};                                      // what is in the air
  Outside outside;                                             // the land beyond the walls
  Pits pits;                                                   // holes
  Water water;                                                 // with what it mirrors
  Scenery scenery{frame.fx, frame.lights};                     // grass, lamps, small animals

 public:
  Feedback feedback{frame, playerView, doors, monte, scenery};  // shows events and plays their sounds
};

}  // namespace Dravo::View
