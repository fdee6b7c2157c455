#pragma once
#include "view/base/Common.h"

// Who is drawn over whom.
namespace Dravo::View {

// Everything that stands on the ground sorts by the height of its feet, in steps of a pixel.
inline int Order(float y, int bias) {
  return bias + RoundEven(-TilePixels * y);
}

// Fixed layers lie below and above that.
// clang-format off
inline constexpr int
  GroundOrder     = -32720,  // of floors
  WaterOrder      = -32222,
  QuicksandOrder  = -32220,
  PuddleOrder     = -32170,  // and the 39 above it
  ScorchOrder     = -31421,
  DecalOrder      = -31420,
  RugOrder        = -31419,
  ShadowOrder     = -31418,
  SunShadowOrder  = -31417,  // in the shape of whoever stands in the sun
  LandOrder       = -31410,  // beyond the walls, and the 660 above it
  WallOrder       = -30720,  // what lies on a floor, also shade, ends at its foot
  DebrisOrder     = -30696,
  CasingOrder     = -30695,
  BulletHoleOrder = -30694,  // in walls, behind whoever stands before them
  CorpseOrder     = -30690,
  TrapOrder       = -30661,  // nothing that lies there hides one
  PitOrder        = -30650,  // what lies on the ground ends at its edge
  GroundFxOrder   = -30600,  // rings, marks and waves on the ground
  AuraOrder       = -30598,
  // ... everything that stands ...
  SilhouetteOrder = 17940,  // of the rider behind a boss
  TownLightOrder  = 17950,
  GlowOrder       = 18000,
  PriceOrder      = 18300,
  HealthBarOrder  = 18400,
  CoverOrder      = 18410,  // land over hidden rooms, and the 700 above it
  FogOrder        = 19300,
  ShotOrder       = 20000,
  EnemyShotOrder  = 21000,
  FxOrder         = 22000,  // what flies off where something hits
  BlastOrder      = 23000,  // of an explosion; its smoke lies 500 below
  FlashOrder      = 23800,
  TopFxOrder      = 24000,  // sparks and glints that not even a flash hides
  WeatherOrder    = 24300,  // what the wind carries
  SightLineOrder  = 25000,
  PlateOrder      = 25901,
  UnlitOrder      = 26500,  // from here on nothing takes the colour of lamps
  WordsOrder      = 27000;
// clang-format on

}  // namespace Dravo::View
