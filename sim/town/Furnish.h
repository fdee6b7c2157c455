#pragma once
#include <optional>
#include <vector>

#include "sim/town/Town.h"
#include "sim/town/TownLife.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {
enum class Creature;
}

// How the town is furnished, one thing or person at a time. What belongs to a building that is not built has no place,
// and is left out.
namespace Dravo::Sim::Town {

using Place = std::optional<Vec2>;
constexpr bool Passable = false;  // for Furn's `blocks`

constexpr Vec2 Up{0, 1}, Down{0, -1}, Left{-1, 0}, Right{1, 0};

// Places beside a house, from the foot of its front: its middle, or its west or east corner. None if it is not built.
struct Ground {
  const Progress& p;

  Place Front(std::string_view house, float dx, float dy) const { return By(house, 0, dx, dy); }
  Place West(std::string_view house, float dx, float dy) const { return By(house, -1, dx, dy); }
  Place East(std::string_view house, float dx, float dy) const { return By(house, 1, dx, dy); }

 private:
  Place By(std::string_view house, float end, float dx, float dy) const;
};

Prop* Furn(World& w, Id art, Place at, Vec2 half, bool blocks = true, int variant = 0);
Prop* TownPiece(World& w, Id kind, Place at);  // from the prop tables; nobody breaks it
Npc* Folk(World& w, Id sprite, Id name, Id line, Place at, Vec2 face, bool seated = false);
Npc* Owner(World& w, std::string_view building, Vec2 at);
Npc* Extra(World& w, Creature what, std::string_view sprite, Vec2 at, float r, Vec2 face);  // nobody talks to them
Npc* RiderInTown(World& w, const HeroDef& hero, Vec2 at);

std::vector<const HeroDef*> TownRiders(const WorldState& w);  // those who are not being played

// A patrol of somebody who stands at its first stop already.
void Rounds(World& w, Npc* n, Doing walk, float speed, std::vector<TownLife::Stop> stops);

// --- What the town is put together from, in this order

void PopulateStreet(World& w);
void PopulateEdges(World& w);
void PopulateInside(World& w, const Room& room);

// --- Sites.cpp

void StakeLot(World& w, const Lot& lot);
void RaiseSite(World& w, const Lot& lot, bool crew);
void SiteCrew(World& w, const Lot& lot);
void GrowSite(World& w, const Lot& lot);

}  // namespace Dravo::Sim::Town
