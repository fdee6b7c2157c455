#pragma once

namespace Dravo::Sim {

// A boss's entrance, from the doors that lock to the beginning of his fight. `Floor::entranceT` runs down through these
// moments, in seconds that are left. Until it is 0 the player, his bull and dog, allies, enemies and the things that
// relics throw stand still; all else goes on (Tick.cpp).
struct BossEntrance {
  // --- Every boss. SpawnBoss begins it, view/shell/GameRootBossEntrance.cpp moves the camera and shows his card, and
  // EnemyView.cpp draws his gestures
  static constexpr float Lasts = 2.6f;      // first he falls from above; the camera turns to him, and his card opens
  static constexpr float FallTime = 0.45f;  // the fall; the screen shows only the end of it (EnemyView.cpp)
  // He lands and stamps his feet. In the tutorial, where enemies are slower, he lands later.
  static constexpr float Lands = Lasts - FallTime;
  static constexpr float CallsOut = Lasts - 1.2f;  // he makes a gesture as if he called for help; none comes
  static constexpr float CardHeld = 0.5f;          // the time waits here until the player has closed the card

  // --- Only the last boss: his scene (VossScene.cpp). It begins just before the others could move again, and raises
  // `entranceT` twice:
  static constexpr float SceneBegins = 0.15f;  // the doors open for the posse
  // The time waits here: the posse rides in, the doors lock, the posse speaks, then the boss.
  static constexpr float SceneHeld = 0.3f;
  static constexpr float LastBreath = 0.45f;  // the time goes on from here after the boss's last word

  // --- 0: the fight begins. The boss walks until his `stateT` has run down, and then makes his first move (BossTick).
};

}  // namespace Dravo::Sim
