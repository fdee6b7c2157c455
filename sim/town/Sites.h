#pragma once
#include "sim/state/Names.h"

// Lots that wait for a house, houses that are being built, and houses that are being extended.
namespace Dravo::Sim::Town {

struct Lot;

void StakeLot(World& w, const Lot& lot);              // marks ground that waits for a house
void RaiseSite(World& w, const Lot& lot, bool crew);  // a house is being built, with its builders if `crew`
void SiteCrew(World& w, const Lot& lot);              // the builders alone
void GrowSite(World& w, const Lot& lot);              // a house is being extended
void WorkStarted(World& w);  // a job was paid for while the player is in town: its site goes up at once

}  // namespace Dravo::Sim::Town
