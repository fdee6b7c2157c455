#pragma once
#include <span>
#include <string>
#include <string_view>

#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/enemies/Moves.h"
#include "sim/state/Names.h"

// A boss's phases and moves. What he holds stands in BossHands.h, what he has in the air in BossDangers.h.
namespace Dravo::Sim {

// What the fight with a floor's boss remembers.
struct Duel {
  // How often the player had been hurt as the boss appeared. If he is not hurt again, the fight is flawless.
  int woundsBefore = 0;
  int lastMove = Move::Idle;
  Ref<Ally> agent;   // the ally whom the boss may attack instead of the player
  Ref<Ally> target;  // the agent, if this move is aimed at him; none: the player. The last boss has Voss::target
  static constexpr int NoneYet = -99;
  int moveATickAgo = NoneYet;  // the boss's move a tick ago: as he begins a new one, his target is drawn
  // Where the last boss fetches his weapons. It stands here because the floor is furnished before World::voss exists.
  Vec2 vossCrates;
};

// Seconds between two phases, in which nothing hurts a boss. For the last boss it lasts until he has his next weapon.
inline constexpr float PhaseTime = 2.6f;
void BossTick(World& w, Enemy& e, const Target& target, float dt);
void StartMove(World& w, Enemy& e, int move);
bool MoveTick(World& w, Enemy& e, const Target& target, float dt);  // returns whether his move has ended
int PickMove(World& w, std::span<const int> moves);                 // drawn, and rarely the same as the last one
void BeginPhase(World& w, Enemy& e);
std::string_view PhaseTitle(const Enemy& e);
std::string PhaseNumeral(int phase);  // "I" for the first phase, whose number is 0

}  // namespace Dravo::Sim
