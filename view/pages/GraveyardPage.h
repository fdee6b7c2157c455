#pragma once
#include "sim/progress/Progress.h"
#include "view/pages/Pages.h"

namespace Dravo::View {

// The player's old runs, and who ended most of them.
class GraveyardPage : public Page {
 public:
  explicit GraveyardPage(const Progress& record) : progress(record) {}
  void Build(Engine::Node& root) override;

 private:
  void AddDeathTally(Engine::Node& card) const;
  const Progress& progress;
  static inline int leaf = 0;  // stays open where the player last read
};

}  // namespace Dravo::View
