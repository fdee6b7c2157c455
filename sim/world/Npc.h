#pragma once
#include <string>

#include "sim/content/Kinds.h"
#include "sim/world/Ent.h"

// People who do not fight, and things that serve as a person does: a pump, a card table, a door. Folk.cpp says what
// each kind offers; in town TownLife knows where he is going.
namespace Dravo::Sim {

// Who is no person. A mount stands for its rider; whoever travels sits on a horse or a coach.
enum class Creature { None, Horse, Mount, Cow, Pig, Hen, Traveller };

struct Npc : Ent {
  Interact kind = Interact::None;
  Creature creature = Creature::None;
  bool used = false;
  std::string sprite;
  Vec2 to;
  float speed = 0;
  int index = 0, uses = 0;
  std::string name, talk;
  bool talked = false, seated = false, roam = false, act = false, load = false;
  Vec2 face{0, -1};
  float waitT = 0;
  std::string chore;
  float fade = 1;
  std::string indoor;  // what it does with its hands inside

  bool Arrived() const { return speed <= 0 || DistSq(pos, to) < 0.05f; }
};

}  // namespace Dravo::Sim
