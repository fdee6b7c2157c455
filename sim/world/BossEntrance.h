#pragma once

namespace Dravo::Sim {

// A boss's entrance, from the moment when his doors lock to the beginning of his fight. `Floor::entranceT` is what is
// left of it, and runs down through the moments below. Until it is 0 only the boss may move: the rider, his animals and
// allies, other enemies, carts and boats stand still. Bullets, bombs, fires and pickups go on (Tick.cpp).
struct BossEntrance {
  // --- Every boss. The screen's part is in view/shell/BossEntrance.cpp, his gestures are in view/world/Foes.cpp.
  static constexpr float Begins = 2.6f;  // he falls from above (SpawnBoss); the camera turns to him, his card opens
  static constexpr float FallTime = 0.45f;
  static constexpr float Lands = Begins - FallTime;  // and stamps his feet
  static constexpr float Calls = Begins - 1.2f;      // out to all
  static constexpr float CardHeld = 0.5f;            // it stops here until the player has closed the card

  // --- The last boss: then his scene is played (VossScene.cpp).
  static constexpr float SceneBegins = 0.15f;  // the doors open for the posse. Not at 0, which would let everybody go
  static constexpr float SceneHeld = 0.3f;  // it stops here: they ride in, the doors lock, they speak, and then he does
  static constexpr float LastBreath = 0.45f;  // goes on from here after his last word

  // --- At 0 the fight begins: he walks until his `clock` has run down, and makes his first move (BossTick).
};

}  // namespace Dravo::Sim
