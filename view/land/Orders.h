#pragma once
#include "view/base/Common.h"

// What is drawn over what.
namespace Dravo::View {

// What stands lower on the screen is drawn over what stands higher. `y` is the height of its feet.
inline int Order(float y, int bias) {
  return bias + RoundEven(-TilePixels * y);
}

// Fixed layers lie below and above that.
// clang-format off
inline constexpr int
  GroundOrder     = -32720,  // floors
  WaterOrder      = -32222,
  QuicksandOrder  = -32220,
  PuddleOrder     = -32170,  // puddles use the 39 orders above it, too
  ScorchOrder     = -31421,
  DecalOrder      = -31420,
  RugOrder        = -31419,
  ShadowOrder     = -31418,
  SunShadowOrder  = -31417,  // in the shape of what stands in the sun
  LandOrder       = -31410,  // the land beyond the walls, with the 660 orders above it
  WallOrder       = -30720,  // hides what reaches from the floor into a wall, also shadows
  DebrisOrder     = -30696,
  CasingOrder     = -30695,
  BulletHoleOrder = -30694,  // in walls, behind what stands before them
  CorpseOrder     = -30690,
  TrapOrder       = -30661,  // above all that lies on the ground, so that nothing hides a trap
  PitOrder        = -30650,  // hides what reaches from the ground over the edge of a pit
  GroundFxOrder   = -30600,  // rings, marks and waves on the ground
  AuraOrder       = -30598,
  // ... everything that stands ...
  SilhouetteOrder = 17940,  // of the player behind a boss
  TownLightOrder  = 17950,  // in town, lights colour only what lies below this
  GlowOrder       = 18000,
  PriceOrder      = 18300,
  HealthBarOrder  = 18400,
  CoverOrder      = 18410,  // land over secret rooms, with the 700 orders above it
  FogOrder        = 19300,
  ShotOrder       = 20000,
  FxOrder         = 22000,  // what flies off where something hits
  BlastOrder      = 23000,  // explosions; their smoke lies 500 below
  FlashOrder      = 23800,
  TopFxOrder      = 24000,  // sparks and glints that not even a flash hides
  WeatherOrder    = 24300,  // what the wind carries
  SightLineOrder  = 25000,
  PlateOrder      = 25901,
  UnlitOrder      = 26500,  // elsewhere, lights colour only what lies below this
  WordsOrder      = 27000,
  EnemyShotOrder  = 27100;  // no words hide what flies at the player
// clang-format on

}  // namespace Dravo::View
