#pragma once
#include <optional>
#include <vector>

#include "sim/base/Vec.h"
#include "sim/state/Companions.h"
#include "sim/state/Footwork.h"
#include "sim/state/Names.h"
#include "sim/state/Pickup.h"

// What single relics do beyond a number in Stats; DealMarkedDeck and CookThrows belong to active items. The callers of
// Throw and ExtraGold check for the relic, the others check by themselves.
namespace Dravo::Sim {

// What single relics remember until the floor ends.
struct RelicState {
  Footwork bullWalk;                                // the way of the mad bull that the player rides
  int badgeRoom = -1;                               // where the badge is still to be thrown
  int wolfRoom = -1;                                // where the wolf has come already
  bool glassUsed = false;                           // the hourglass has done its work on this floor
  std::optional<std::vector<LeftPrize>> glassLeft;  // prizes that the hourglass will bring back
};

void UpdateBouncers(World& w, float dt);
void Throw(World& w, Bouncer::Kind kind, int hits, float dmg);  // from the player's hand
void DealMarkedDeck(World& w);
void CookThrows(World& w);
void FirstWaveNerves(World& w, Room& room);  // relics weaken some enemies of a first wave, and frighten one
bool Cowering(const Enemy& e);
void GlassRemember(World& w, const Pickup& taken);  // the hourglass: it keeps the prizes that were not taken
void UpdateHourglass(World& w);                     // and brings them back when the floor is cleared
void RevealRooms(World& w);
void ExtraGold(World& w, Chest& c);                    // more gold in the chest
std::optional<Vec2> CompassGoal(const WorldState& w);  // where the compass points; none: nowhere

}  // namespace Dravo::Sim
