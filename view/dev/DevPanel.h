#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "sim/world/Names.h"
#include "view/base/UiKit.h"

namespace Dravo::View {

// For trying things out in developer mode: gives any item, calls any enemy, goes anywhere. It stops the game while it
// is open and remembers what was shown last.
class DevPanel {
 public:
  // What takes more than the world.
  struct Ways {
    bool* god = nullptr;
    std::function<void(std::string_view stop, std::string_view boss, bool lake, std::string_view place)> jump;
    std::function<void()> moved, replayOpening;
  };
  explicit DevPanel(Ways ways);

  void Show(Sim::World& world);
  void Close();
  void Update();  // once a frame while it is open

  bool open = false;

 private:
  enum Tab { Guns, Passives, Actives, Enemies, Bosses, Places, Extras, Tabs };

  void Build();
  void Items(Sim::ItemKind kind, const std::vector<std::string>& ids,
             const std::function<bool(std::string_view)>& held);
  void EnemyGrid();
  void BossGrid();
  void PlaceList();
  void ExtraList();

  using Action = std::function<void()>;
  Engine::Picture& Cell(const UiKit::Spot& spot, Color back, Action click, Action hover);
  Engine::Picture& Wide(float x, float y, const std::string& label, Action click, float width = 520, int font = 26);
  void Tint(Engine::Picture& button, bool chosen) const;
  void Say(const std::string& what, Color color, const std::string& more);
  void Note(const std::string& english);
  bool InTown() const;
  bool OnRide();  // or says that one is needed

  Ways ways;
  Sim::World* world = nullptr;
  Engine::Canvas& canvas;
  Engine::Node* content = nullptr;
  Engine::Text *name = nullptr, *text = nullptr, *note = nullptr;
  std::vector<Engine::Picture*> tabs;
  int tab = Guns, count = 3;
};

}  // namespace Dravo::View
