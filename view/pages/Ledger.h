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
class LedgerPage : public Page {
 public:
  enum Tab { Guns, ActiveItems, PassiveItems, Enemies, Bosses, Stops, Logbook, Tabs };

  // `seen` forgets a fresh mark for good; `ride` is where the player is. The page opens on the tab that was read last.
  LedgerPage(const Progress& record, std::function<void(const std::string&)> seen, TrailMap::Trail ride = {});

  void Build(Engine::Node& root) override;
  void Update(float dt) override;

 private:
  static inline int tab = Guns;  // where the ribbon lies

  struct Entry {
    ItemKind kind;
    std::string id, name, sprite;
    Rarity rarity;
    bool ridersOwn = false;
  };

  // --- LedgerItems.cpp: these add what they draw below y and return where it ends
  float Items(Engine::Node& list);
  float Group(Engine::Node& list, float y, std::vector<Entry> entries, Engine::Vec2 size);
  void AddSlot(Engine::Node& list, const Entry& entry, const UiKit::Spot& spot);
  std::string HowUnlocked(const Entry& entry) const;

  // --- LedgerRecords.cpp
  float EnemyRecords(Engine::Node& list) const;
  float BossPosters(Engine::Node& list) const;
  float LifeRecord(Engine::Node& list) const;
  static float RideRow();
  bool Met(const EnemyDef& who) const;
  std::string NameOf(const BiomeDef& stop) const;  // question marks until it was seen

  // --- LedgerStops.cpp
  float Trail(Engine::Node& list);
  void StopNotes(Engine::Node& paper) const;
  static inline std::string place;  // whose notes are read
  std::optional<TrailMap> map;
  TrailMap::Trail ridden;

  const Progress& progress;
  Padlocks padlocks;
  std::optional<ItemTip> tip;
  Engine::Ref<Engine::ScrollView> view;
};

}  // namespace Dravo::View
