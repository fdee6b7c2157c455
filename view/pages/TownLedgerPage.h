#pragma once
#include <string>

#include "sim/progress/Progress.h"
#include "view/pages/TownCommon.h"

namespace Dravo::View {

// The sheriff's account book: the one place where the player pays for houses.
class TownLedgerPage : public Page {
 public:
  TownLedgerPage(Progress& record, TownActions callbacks) : progress(record), actions(std::move(callbacks)) {}
  void Build(Engine::Node& root) override;

 private:
  void AddHouse(Engine::Node& book, const std::string& id, float x, float ground);
  void AddServices(Engine::Node& book) const;
  void AddOffer(Engine::Node& book);
  void Pay();

  Progress& progress;
  TownActions actions;
  static inline std::string selected;  // the house on the right-hand page
};

}  // namespace Dravo::View
