#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// People by the road and things that are used like them: what they offer for money, and what they remember.
namespace Dravo::Sim {

enum class Interact;

Npc* AddThing(World& w, Interact kind, Vec2 at, std::string_view art, float r, int uses = 0);  // offers a service
Npc* AddPerson(World& w, Interact kind, Vec2 at, std::string_view sprite, std::string_view name, std::string_view talk,
               int uses);
Npc* AddBystander(World& w, Vec2 at, std::string_view sprite, std::string_view name, std::string_view talk);

inline constexpr float MonteShuffle = 3.1f;  // seconds that shuffling the three cards takes
std::string NpcPrompt(const WorldState& w, const Npc& n);
void UseNpc(World& w, Npc& n);
int Fee(const WorldState& w, Interact kind);  // what a service or a game costs here
void UpdateEncounters(World& w, float dt);

}  // namespace Dravo::Sim
