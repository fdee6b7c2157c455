#pragma once
#include <functional>
#include <string>
#include <vector>

#include "forge/sound/Wave.h"

namespace Forge {

struct Sound {
  std::string name;  // in the pack
  std::function<Stereo()> make;
  bool loop = false;
};

std::vector<Sound> Effects();
std::vector<Sound> Ambience();
std::vector<Sound> Music();

}  // namespace Forge
