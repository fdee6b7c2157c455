#pragma once
#include "sim/base/Text.h"
#include "sim/world/Ent.h"
#include "sim/world/Names.h"

// Ground that does something to whoever stands on it: fire, oil, traps, sand, water, falling rocks. Water is kept by
// tile, too: whoever lays or takes some away after the floor was furnished calls WaterTiles::Changed.
namespace Dravo::Sim {

enum class HazardKind { Quicksand, Trap, Fire, Water, Rockfall, Pit, Oil };

struct Hazard : Ent {
  // How near the rider is harmed; when a loose rock lands, by its clock.
  static constexpr float FireReach = 0.55f, RockReach = 0.85f, RockFall = 5.4f;

  HazardKind kind = HazardKind::Quicksand;
  float t = 0;  // counts up
  float life = -1;
  bool sprung = false, byPlayer = false;
  Id src;
  bool lethal = false, deep = false, slick = false, own = false;
  float bite = 0;
  const Enemy* layer = nullptr;  // still stands on the trap that he laid
};

float GroundSlow(const WorldState& w, Vec2 pos, float sand, float water);  // one of the two, or 1 on firm ground
void Ignite(World& w, Hazard& h);
void Spill(World& w, Vec2 at, float radius, bool slick, float life);

}  // namespace Dravo::Sim
