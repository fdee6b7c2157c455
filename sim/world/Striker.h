#pragma once
#include "sim/base/Text.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {

enum class Harm;

// Who harms the rider, and with what. Whoever strikes, lays or throws says it as he does: the last page tells it, and
// relics answer to it.
struct Striker {
  Enemy* who = nullptr;  // who strikes in person, and can be struck back
  Id what = {};          // what his death is told by; none: who struck
  Harm how{};
};

}  // namespace Dravo::Sim
