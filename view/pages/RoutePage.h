#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "view/pages/Pages.h"
#include "view/pages/TrailMap.h"

namespace Dravo::View {

// After a boss: which stop is next? Each one that is offered lies on the map and has a note beside it.
class RoutePage : public Page {
 public:
  struct Offer {
    std::vector<const BiomeDef*> stops;
    TrailMap::Trail trail;
    const EnemyDef* bounty = nullptr;  // null: the player hunts no boss
    const BiomeDef* bountyStop = nullptr;
    std::function<bool(const BiomeDef&)> leadsToBounty;
  };
  RoutePage(const Progress& record, Offer what, std::function<void(int stop)> picked);
  void Build(Engine::Node& root) override;
  void Update(float dt) override;
  void OnEscape() override {}  // the player has to pick one

 private:
  void AddNote(Engine::Node& root, int i);
  void AddBountyLine(Engine::Node& note, const BiomeDef& stop);
  void Hover(int i);  // -1: none
  void ReadKeys();
  void Pick(int i, bool withSound = true);

  const Progress& progress;
  Offer offer;
  std::function<void(int)> onPick;  // null once it was called
  std::optional<TrailMap> map;
  std::vector<Engine::Picture*> notes;
  float notesX = 0;  // from the middle of the page
  int selected = -1;
  bool stickHeld = true;  // a stick that was held when the page opened counts only after it was let go
};

}  // namespace Dravo::View
