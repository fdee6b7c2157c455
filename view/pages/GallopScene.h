#pragma once
#include <string>
#include <vector>

#include "engine/App.h"
#include "view/base/UiKit.h"

namespace Dravo::View {

// Riders at full gallop before a landscape that scrolls past: the background of several pages.
struct GallopScene {
  std::string stop = "desert";       // whose landscape it is
  std::string coat = "dapple";       // of the player's horse
  std::vector<std::string> riders;   // their pictures: the player's first, then who rides behind him
  bool evening = false;              // the riders are silhouettes
  float offsetX = 0;                 // of the riders, from the middle of the page
  double startedAt = Engine::Now();  // the next page takes it over, so that nothing jumps
};
void AddGallop(Engine::Node& page, const GallopScene& scene);

}  // namespace Dravo::View
