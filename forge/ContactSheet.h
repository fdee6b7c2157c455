#pragma once
#include <string>

namespace Forge {

// Draws everything in a pack as contact sheets, one for each group of pictures, at three times its size and on the
// colour of the ground. Look at them after every change, as a player would.
void WriteContactSheets(const std::string& pack, const std::string& folder);

}  // namespace Forge
