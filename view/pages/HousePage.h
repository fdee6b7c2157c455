#pragma once
#include <string>

#include "sim/content/Town.h"
#include "sim/progress/Progress.h"
#include "view/pages/TownCommon.h"

namespace Dravo::View {

// What the owner of a house in town offers: one service from each house for each run; at the sheriff's, one bounty.
class HousePage : public Page {
 public:
  HousePage(Progress& record, const Town::Building& what, TownActions callbacks)
      : progress(record), house(what), actions(std::move(callbacks)) {}
  void Build(Engine::Node& root) override;

 private:
  struct CardRow;
  Engine::Picture& AddBoard(Engine::Node& root);
  void AddNote(Engine::Node& board, std::string text) const;
  void AddConfirmButton(Engine::Node& board, std::string label, bool enabled, std::function<void()> onClick);
  void Select(const std::string& id);

  void AddServices(Engine::Node& board);
  void AddService(Engine::Node& board, const UiKit::Spot& spot, const Town::Service& service);
  void Buy();

  void AddBounties(Engine::Node& board);
  void AddPoster(Engine::Node& board, const UiKit::Spot& spot, const std::string& boss);
  void TakeBounty();

  Progress& progress;
  const Town::Building& house;
  TownActions actions;
  std::string selected;  // the id of a service or of a boss
};

}  // namespace Dravo::View
