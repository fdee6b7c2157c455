#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "view/pages/Pages.h"
#include "view/pages/TrailMap.h"

namespace Dravo::View {

// After a boss: where next? Each way has a place on the map and a note beside it.
class RoutePage : public Page {
 public:
  struct Choice {
    std::vector<const BiomeDef*> stops;
    TrailMap::Trail trail;
    const EnemyDef* bounty = nullptr;  // none is open
    const BiomeDef* bountyStop = nullptr;
    std::function<bool(const BiomeDef&)> leadsToBounty;
  };
  RoutePage(const Progress& record, Choice what, std::function<void(int)> take);
  void Build(Engine::Node& root) override;
  void Update(float dt) override;
  void Escape() override {}  // there is no way back

 private:
  void Note(Engine::Node& root, int i);
  void BountyLine(Engine::Node& note, const BiomeDef& stop);
  void Point(int i);
  void Keys();
  void Take(int i, bool click = true);

  const Progress& progress;
  Choice choice;
  std::function<void(int)> pick;  // only once
  std::optional<TrailMap> map;
  std::vector<Engine::Picture*> notes;
  float notesAt = 0;  // from the middle
  int chosen = -1;
  bool stickHeld = true;  // from walking here, until it is let go
};

// The whole trail as far as the player knows it, to look at.
class TownMapPage : public Page {
 public:
  explicit TownMapPage(const Progress& record) : progress(record) {}
  void Build(Engine::Node& root) override;

 private:
  const Progress& progress;
  std::optional<TrailMap> map;
};

}  // namespace Dravo::View
