#pragma once
#include <set>
#include <string>

#include "engine/Ui.h"

// Finds faults in the layout of a page: text or buttons that are cut off, covered, or too small to be read or pressed.
struct Screen {
  const char* name;
  int w, h;
  float inches = 0;             // the diagonal of a touch screen; 0 for a desktop, where nothing is too small
  const char* notch = nullptr;  // in the form of the environment variable CINDERWAKE_NOTCH
  bool turkish = false;
  bool gamepad = false;  // texts show a gamepad's buttons

  float PerMm() const;  // pixels to a millimetre
};

// The faults in what is visible of these nodes, each as "what: where". Later nodes are drawn over earlier ones.
std::set<std::string> Faults(const std::vector<Engine::Node*>& roots, const Screen& screen);
