#pragma once
#include <optional>
#include <string>
#include <vector>

#include "sim/progress/Progress.h"
#include "view/base/ItemTip.h"
#include "view/pages/Padlocks.h"
#include "view/pages/Pages.h"
#include "view/pages/TrailMap.h"

namespace Dravo::View {

// Everything that can be carried, met or visited, and what the player knows of it.
class AlmanacPage : public Page {
 public:
  enum Tab { Guns, ActiveItems, PassiveItems, Enemies, Bosses, Stops, Logbook, TabCount };

  // `onSeen` is told the key of each item whose "new" badge the player has seen; `ride` says where the player is on the
  // trail.
  AlmanacPage(const Progress& record, std::function<void(const std::string& key)> onSeen, TrailMap::Trail ride = {});

  void Build(Engine::Node& root) override;
  void Update(float dt) override;

 private:
  static inline int tab = Guns;  // the page opens again on the tab that was read last

  struct Entry {
    ItemKind kind;
    std::string id, name, sprite;
    Rarity rarity;
    bool ridersOwn = false;  // a rider starts with it; it is not found on the trail
  };

  // The functions that add the content of a tab return how high that content is.

  // --- AlmanacPageItems.cpp
  float AddItems(Engine::Node& list);
  // Adds a group of items at y and returns where it ends.
  float AddGroup(Engine::Node& list, float y, std::vector<Entry> entries, Vec2 slotSize);
  void AddSlot(Engine::Node& list, const Entry& entry, const UiKit::Spot& spot);
  std::string HowUnlocked(const Entry& entry) const;

  // --- AlmanacPageRecords.cpp
  float AddEnemies(Engine::Node& list) const;
  float AddBosses(Engine::Node& list) const;
  float AddLogbook(Engine::Node& list) const;
  static float LogRowHeight();
  bool Met(const EnemyDef& who) const;
  std::string StopName(const BiomeDef& stop) const;  // question marks until the player has been there

  // --- AlmanacPageStops.cpp
  float AddTrail(Engine::Node& list);
  void AddStopNotes(Engine::Node& paper) const;
  static inline std::string selectedStop;
  std::optional<TrailMap> map;
  TrailMap::Trail currentRide;

  const Progress& progress;
  Padlocks padlocks;
  std::optional<ItemTip> tip;
  Engine::WeakRef<Engine::ScrollView> view;
};

}  // namespace Dravo::View
