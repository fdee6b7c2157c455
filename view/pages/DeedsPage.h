#pragma once
#include <string>

#include "sim/progress/Progress.h"
#include "view/pages/Padlocks.h"
#include "view/pages/Pages.h"

namespace Dravo::View {

// All deeds: what to do, how much of it is done, and which item it unlocks.
class DeedsPage : public Page {
 public:
  DeedsPage(const Progress& record, std::function<void(const std::string& key)> onSeen)
      : progress(record), padlocks(std::move(onSeen)) {}
  void Build(Engine::Node& root) override;
  void Update(float) override { padlocks.Update(list.Get()); }

 private:
  void AddDeed(Engine::Node& content, const DeedDef& deed, const UiKit::Spot& spot);

  const Progress& progress;
  Padlocks padlocks;
  Engine::WeakRef<Engine::ScrollView> list;
};

}  // namespace Dravo::View
