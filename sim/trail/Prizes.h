#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// What lies there to be chosen, and all that a beaten boss leaves.
namespace Dravo::Sim {

// The prizes of a beaten boss, coming out one by one. It exists only while they do.
struct Reveal {
  int room = 0;
  float t = -2.3f;                        // seconds; the first prize comes soon after 0
  bool prizes = false, flawless = false;  // flawless: the boss never wounded the player, who gets more
};

Pickup* SpawnItem(World& w, const ItemRef& item, Vec2 p,
                  bool quiet = false);  // quiet: a legendary item is not announced
void BossDefeated(World& w, Enemy& e);
void UpdateReveal(World& w, float dt);
void DropPapers(World& w, Vec2 at, int n);
void UpdateBargain(World& w);  // the gambler's offer ends when no boss's prize is left to choose
// Prizes come one by one, and none can be taken before its row is complete.
bool StillAppearing(const WorldState& w, const Pickup& k);

}  // namespace Dravo::Sim
