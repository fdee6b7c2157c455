#pragma once
#include "forge/Canvas.h"

namespace Forge {

// The ground that one sees around each house of the town from within, in the evening: its porch, and its own piece of
// the street. Four pictures for each house, left free where it stands itself.
void Yards(Engine::PackWriter& writer);

}  // namespace Forge
