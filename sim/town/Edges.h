#pragma once
#include "sim/town/Furnish.h"

// Around the street: where people live, what they keep, and who only passes through.
namespace Dravo::Sim::Town {

inline constexpr Area CattlePen{{42, 9.5f}, {56, 18.5f}}, WestPigs{{42.5f, 31}, {51.5f, 37}},
    Corral{{104, 19}, {116, 26}}, EastPigs{{101.5f, 61}, {109.5f, 66.5f}};
inline constexpr Area Pens[] = {CattlePen, WestPigs, Corral, EastPigs};

void PopulateEdges(World& w);

}  // namespace Dravo::Sim::Town
