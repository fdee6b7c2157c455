#pragma once
#include <optional>

#include "view/pages/Pages.h"
#include "view/pages/TrailMap.h"

namespace Dravo::View {

// The map that hangs in town: the whole trail as far as the player knows it.
class TownMapPage : public Page {
 public:
  explicit TownMapPage(const Progress& record) : progress(record) {}
  void Build(Engine::Node& root) override;

 private:
  const Progress& progress;
  std::optional<TrailMap> map;
};

}  // namespace Dravo::View
