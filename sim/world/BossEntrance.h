#pragma once

namespace Dravo::Sim {

// A boss's entrance, from the doors that lock to the beginning of his fight. `Floor::entranceT` runs down through these
// moments, in seconds that are left. Until it is 0 the rider, his bull and dog, allies, enemies and whatever
// bounces among them stand still; all else goes on (Tick.cpp).
struct BossEntrance {
  // --- Every boss: the world in SpawnBoss, the screen in view/shell/BossEntrance.cpp, his gestures in Foes.cpp
  static constexpr float Lasts = 2.6f;      // first he falls from above; the camera turns to him, and his card opens
  static constexpr float FallTime = 0.45f;  // he is seen for the end of it (Foes.cpp)
  static constexpr float Lands = Lasts - FallTime;  // and stamps his feet; later where enemies are slower
  static constexpr float CallsOut = Lasts - 1.2f;   // a gesture; nobody comes
  static constexpr float CardHeld = 0.5f;           // waits here until the player has closed the card

  // --- Only the last boss: his scene (VossScene.cpp). It begins just before everybody would be let go, and sets
  // `entranceT` up again, twice:
  static constexpr float SceneBegins = 0.15f;  // the doors open for the posse
  static constexpr float SceneHeld = 0.3f;     // waits here: it rides in, the doors lock, each of them speaks, then he
  static constexpr float LastBreath = 0.45f;   // goes on from here after his last word

  // --- 0: the fight begins. He walks until his `stateT` has run down, and then makes his first move (BossTick).
};

}  // namespace Dravo::Sim
