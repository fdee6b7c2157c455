#pragma once
#include "sim/state/Names.h"

// What the interact button does: who or what answers, and what the prompt says.
namespace Dravo::Sim {

void UpdateInteract(World& w, const InputState& input);
void ClearPrompt(World& w);  // while he can use nothing

}  // namespace Dravo::Sim
