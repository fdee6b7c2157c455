#pragma once
#include <optional>
#include <vector>

#include "sim/content/Town.h"
#include "sim/state/Names.h"
#include "sim/state/Prop.h"

namespace Dravo::Sim {
enum class Creature;
}

// How the town is furnished, one thing or person at a time. What belongs to a building that is not built has no place,
// and is left out.
namespace Dravo::Sim::Town {

using Place = std::optional<Vec2>;

struct Area {
  Vec2 low, high;
  bool Contains(Vec2 p) const { return low.x <= p.x && p.x < high.x && low.y <= p.y && p.y < high.y; }
};

// Places at a house, dx and dy tiles from the middle or from the west or east corner of its front. None if the house is
// not built.
struct HousePlaces {
  const Progress& p;

  Place Front(std::string_view house, float dx, float dy) const { return By(house, 0, dx, dy); }
  Place West(std::string_view house, float dx, float dy) const { return By(house, -1, dx, dy); }
  Place East(std::string_view house, float dx, float dy) const { return By(house, 1, dx, dy); }

 private:
  Place By(std::string_view house, float end, float dx, float dy) const;
};

// Things that nothing breaks, of a kind from the prop tables, which say how large it is and what it stops.
Prop* Put(World& w, Id kind, Place at);             // with the first of its pictures
Prop* Put(World& w, Id kind, Place at, Vec2 half);  // with a size of its own
Prop* PutAny(World& w, Id kind, Place at);          // with any of its pictures, drawn by lot
// The front of a house, or of the ground that waits for one.
Prop* PutFront(World& w, Prop::Role role, Id house, Vec2 at, Vec2 half);

Npc* Folk(World& w, Id sprite, Id name, Id line, Place at, Vec2 face, bool seated = false);
Npc* Owner(World& w, std::string_view building, Vec2 at);
// An animal or a coach, to which the player cannot talk. `r` is its radius.
Npc* Extra(World& w, Creature what, std::string_view sprite, Vec2 at, float r, Vec2 face);
Npc* RiderInTown(World& w, const HeroDef& hero, Vec2 at);

std::vector<const HeroDef*> TownRiders(const WorldState& w);  // unlocked, without the one who is being played

}  // namespace Dravo::Sim::Town
