#pragma once
#include <set>
#include <string>

#include "engine/Ui.h"

// What a player would see at once on a picture: something is cut off, covered or too small for a finger.
struct Screen {
  const char* name;
  int w, h;
  float inches = 0;             // from corner to corner; 0: a mouse points at it, and nothing is too small
  const char* notch = nullptr;  // as CINDERWAKE_NOTCH has it
  bool turkish = false;
  bool gamepad = false;  // its buttons stand in the texts

  float PerMm() const;  // pixels
};

// The faults of all that is seen in the given nodes, each as "what: where". Later nodes lie in front of earlier ones.
std::set<std::string> Faults(const std::vector<Engine::Node*>& roots, const Screen& screen);
