#pragma once
#include <cmath>
#include <cstdint>

#include "sim/base/Deep.h"
#include "sim/base/Strings.h"
#include "sim/content/PropDef.h"
#include "sim/state/Ent.h"
#include "sim/state/Names.h"

// What stands on a floor: cover, furniture, houses, carts, boats. Those that stand still are found by the world's
// PropGrid: code that moves or resizes one, or takes it off the list, calls PropGrid::Refresh.
namespace Dravo::Sim {

// There are a thousand of these on a floor, and several rules look at all of them in each tick: what they look at
// stands in the first 64 bytes.
struct alignas(64) Prop : Ent {
  Vec2 half{0.4f, 0.3f};
  float hp = 10, burnT = 0;
  PropKind kind = PropKind::Crate;
  bool blocksMove = true, blocksShots = true, destructible = true;
  bool flipped = false, pushable = false;
  enum Role : uint8_t {
    Scenery,
    Boat,
    Cart,
    Target,
    VossCrates,  // no blast clears it away
    StiltHouse,
    TrailSign,
    // In town
    HouseFront,
    HomeFront,
    Site,       // a house that is being built
    SiteThing,  // what its builders use
    Lot,        // ground that waits for a house
    LotStake,
  } role = Scenery;
  int variant = 0;
  Id art;
  Vec2 vel, axis;  // axis: the direction in which a cart or boat points
  Ref<Track> track;
  float s = 0, sv = 0;  // place and speed along the track
  int drive = 0;        // -1 or 1 while the player drives it along the track
  Id house;             // in town: the house that it is or belongs to; for a home its style

  bool Explosive() const;
  bool Flammable() const;
  bool HoldsLoot() const;
  bool Lit() const;  // a lamp
  bool Stony() const;
  bool Moves() const { return pushable || track || role == Boat; }
  bool Overlaps(Vec2 p, float radius) const {
    return std::abs(p.x - pos.x) < half.x + radius && std::abs(p.y - pos.y) < half.y + radius;
  }
};

}  // namespace Dravo::Sim
