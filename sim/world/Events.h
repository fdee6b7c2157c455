#pragma once
#include <cstdint>
#include <string>

#include "sim/base/Vec.h"

// What goes into a tick and what comes out of it.
namespace Dravo::Sim {

struct InputState {
  Vec2 move;  // scaled down to length 1 where it is longer
  Vec2 aim;   // a point in the world, not a direction
  bool fire = false, firePressed = false;
  bool dodge = false, reload = false, dynamite = false, utility = false, interact = false;
  bool next = false, prev = false;
  int slot = 0;  // from 1; 0: none
};

enum class Ev {
  Shot,
  EnemyShot,
  Hit,
  EnemyHurt,
  EnemyDie,
  PlayerHurt,
  PlayerDie,
  Explosion,
  Pickup,
  ChestOpen,
  Roll,
  Reload,
  PerfectReload,
  ReloadFail,
  SecretOpen,
  Dice,
  Smoke,
  Lasso,
  BossPhase,
  Slam,
  Target,
  Lane,
  Throw,
  Root,
  RockFall,
  Rally,
  DoorsLock,
  DoorsOpen,
  RoomClear,
  BossIntro,
  BossDie,
  Legendary,
  Telegraph,
  Text,
  Heal,
  Flip,
  PropBreak,
  Card,
  Revive,
  Bugle,
  Flash,
  SlowTime,
  Spawn,
  Fire,
  Blocked,
  Ricochet,
  Dry,
  Swap,
  Buy,
  Denied,
  HandCalled,
  Bite,
  Swipe,
  Stable,
  Graze,
  Unlock,
  Slash,
  Charge,
  Hooked,
  CannonFire,
  Order,
  Alert,
  Shock,
  Daze,
  Maul,
  Encounter,
  Saved,
  Travel,
  SpawnMark,
  Talk,
  Reveal,
  TownMenu,
  Warp,
  HeroPick,
  TrailStart,
  BountyCleared,
  MeleeHit,
  Fall,
  Gore,
  Gib,
  Stick,
  Arc,
  Venom,
  Windup,
  Full,
  Wrap,
  Recoil,
  Cart,
  Mount,
  Overheat,
  Vault,
  Rebake,
  Slip,
  Clock,
  Notice,
  Narrate,
  PosseRide,
  GhostGone,
};
static_assert(int(Ev::GhostGone) == 97);

inline constexpr uint32_t White = 0xFFFFFFFF;  // colours are 0xAARRGGBB

struct SimEvent {
  Ev type;
  Vec2 pos, dir;
  float value;
  std::string text;
  uint32_t color;
};

}  // namespace Dravo::Sim
