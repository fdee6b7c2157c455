#pragma once
#include "view/base/Common.h"

// Who is drawn over whom. Everything that stands on the ground sorts by the height of its feet; fixed layers lie below
// and above. 32 steps to a unit, so whole pixels count.
namespace Dravo::View {

inline int Order(float y, int bias) {
  return bias + RoundEven(-32 * y);
}

// clang-format off
inline constexpr int
  GroundOrder    = -32000,
  WaterOrder     = -31502,
  QuicksandOrder = -31500,
  PuddleOrder    = -31450,  // and the 39 above it
  TrapOrder      = -31400,
  ScorchOrder    = -30701,
  DecalOrder     = -30700,
  RugOrder       = -30699,
  ShadowOrder    = -30698,
  CastOrder      = -30697,
  DebrisOrder    = -30696,
  CasingOrder    = -30695,
  HoleOrder      = -30694,  // in walls, behind whoever stands before them
  CorpseOrder    = -30690,
  PitOrder       = -30650,  // what lies on the ground ends at its edge
  GroundFx       = -30600,  // rings, marks and waves on the ground
  AuraOrder      = -30598,
  // ... everything that stands ...
  ShapeOrder     = 17940,  // of the rider behind a house or an enemy, and the edge 1 above it
  TownLightOrder = 17950,
  GlowOrder      = 18000,
  PriceOrder     = 18300,
  BarOrder       = 18400,
  CoverOrder     = 18410,  // land over hidden rooms, and the 700 above it
  AirOrder       = 19200,  // what the wind carries: over the land, and gone in the dark
  FogOrder       = 19300,
  BlastOrder     = 19900,  // below whatever may hit
  ShotOrder      = 20000,
  EnemyShotOrder = 21000,
  FxOrder        = 22000,
  FlashOrder     = 23800,
  Above          = 24000,
  LineOrder      = 25000,
  PlateOrder     = 25901,
  LabelOrder     = 26000,
  LightOrder     = 26500,
  WordsOrder     = 27000;
// clang-format on

}  // namespace Dravo::View
