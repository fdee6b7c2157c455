#pragma once
#include <string>

#include "sim/progress/Progress.h"
#include "view/pages/Padlocks.h"
#include "view/pages/Pages.h"

namespace Dravo::View {

// What there is to achieve, how far it is, and what it opens.
class DeedsPage : public Page {
 public:
  DeedsPage(const Progress& record, std::function<void(const std::string&)> seen)
      : progress(record), padlocks(std::move(seen)) {}
  void Build(Engine::Node& root) override;
  void Update(float) override { padlocks.Update(view.Get()); }

 private:
  void AddDeed(Engine::Node& list, const DeedDef& deed, const UiKit::Spot& spot);

  const Progress& progress;
  Padlocks padlocks;
  Engine::Ref<Engine::ScrollView> view;
};

}  // namespace Dravo::View
