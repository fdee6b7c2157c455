#pragma once
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <string>

#include "sim/content/Content.h"

// Tests may read files; the rules of the game may not.
namespace Dravo::Sim {

// Run from the top of the repository.
inline std::string ReadResource(const std::string& name) {
  std::ifstream file("resources/" + name + ".txt", std::ios::binary);
  if (!file) throw std::runtime_error("resources/" + name + ".txt cannot be read.");
  return {std::istreambuf_iterator<char>(file), {}};
}

// The content as the game has it. Every test of test_sim finds it built.
inline void BuildContent() {
  Content::Build(ReadResource("props_manifest"), ReadResource("props_manifest3"));
}

}  // namespace Dravo::Sim
