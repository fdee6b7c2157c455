#pragma once
#include <functional>
#include <string>
#include <vector>

#include "forge/sound/Wave.h"

namespace Forge {

// Every sound of the game, with the code that makes it.
struct Sound {
  std::string name;  // in the pack: its kind and its own name, such as "Sfx/Coin_0"
  std::function<Stereo()> make;
  bool loop = false;
};

std::vector<Sound> Effects();
std::vector<Sound> Ambience();
std::vector<Sound> Music();

}  // namespace Forge
