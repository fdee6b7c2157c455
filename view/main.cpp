// The game. Options for testers: --seed N  --autoplay  --god
#include <cstdlib>
#include <filesystem>
#include <string_view>

#include "view/shell/GameRoot.h"

int main(int count, char** words) {
  Dravo::View::GameRoot game;
  Engine::Options options;
  options.pack = (std::filesystem::path(words[0]).parent_path() / "../cinderwake.pack").lexically_normal().string();
  options.packAdvice = "Start the game with ./play: it makes this file anew.";
  for (int i = 1; i < count; i++) {
    const std::string_view word = words[i];
    if (word == "--seed" && i + 1 < count) game.ride.seed = std::strtoull(words[++i], nullptr, 10);
    if (word == "--autoplay") game.autoplay = true;
    if (word == "--god") game.god = true;
  }
  return Engine::Run(game, options);
}
