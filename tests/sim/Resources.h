#pragma once
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <string>

#include "sim/content/Content.h"

// The game's tables and texts, read from their files. The simulation itself reads no files.
namespace Dravo::Sim {

// The path begins at the top of the repository, where tests run.
inline std::string ReadText(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error(path + " cannot be read.");
  return {std::istreambuf_iterator<char>(file), {}};
}
inline std::string ReadResource(const std::string& name) {
  return ReadText("resources/" + name + ".txt");
}

// Fills the content tables as the game does. Tests of test_sim need not call it: that program does so once.
inline void BuildContent() {
  Content::Build(ReadResource("props_manifest"), ReadResource("props_manifest3"));
}

}  // namespace Dravo::Sim
