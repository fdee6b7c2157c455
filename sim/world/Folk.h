#pragma once
#include <string>

#include "sim/world/Names.h"

// What people by the road and in the casino offer for money, and the bounty hunters who come after a robbery.
namespace Dravo::Sim {

enum class Interact;

// --- Folk.cpp
inline constexpr float MonteShuffle = 3.1f;  // seconds that shuffling the three cards takes
std::string NpcPrompt(const WorldState& w, const Npc& n);
void UseNpc(World& w, Npc& n);
int Fee(const WorldState& w, Interact kind);  // what a service or a game costs here

// --- Trouble.cpp
void AddWanted(World& w, int n);
bool HuntersArrive(World& w, Room& room);  // returns whether they do
void StartChallenge(World& w, Room& room);
void ChallengeCleared(World& w, Room& room);
float ChallengeLeft(const WorldState& w);  // seconds; below 0: there is no challenge

// --- Casino.cpp
void PlayRoulette(World& w, Npc& n);
void SpinWheel(World& w, Npc& n);
void PullPoker(World& w, Npc& n);

}  // namespace Dravo::Sim
