#pragma once
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <string>

#include "sim/content/Content.h"

// Tests may read files; the rules of the game may not.
namespace Dravo::Sim {

// Run from the top of the repository.
inline std::string ReadText(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error(path + " cannot be read.");
  return {std::istreambuf_iterator<char>(file), {}};
}
inline std::string ReadResource(const std::string& name) {
  return ReadText("resources/" + name + ".txt");
}

// The content as the game has it. Every test of test_sim finds it built.
inline void BuildContent() {
  Content::Build(ReadResource("props_manifest"), ReadResource("props_manifest3"));
}

}  // namespace Dravo::Sim
