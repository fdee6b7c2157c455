#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "sim/state/Names.h"
#include "view/base/UiKit.h"

namespace Dravo::View {

// The test panel of developer mode: gives any item, spawns any enemy, jumps to any place. The game is paused while it
// is open, and it opens again at the tab that was shown last.
class DevPanel {
 public:
  struct Jump {
    std::string stop, boss = {}, place = {};  // `place`: a key that DevGoto knows; empty: where every floor begins
    bool withLake = false;
  };
  // What the shell does for the panel.
  struct Actions {
    bool* god = nullptr;
    std::function<void(const Jump&)> jump;
    std::function<void()> playerMoved, replayOpening;
  };
  explicit DevPanel(Actions actions);

  void Show(Sim::World& world);
  void Close();
  void Update();  // once a frame while it is open

  bool open = false;

 private:
  enum Tab { Guns, Passives, Actives, Enemies, Bosses, Places, Extras, Tabs };

  void Build();
  void ItemGrid(Sim::ItemKind kind, const std::vector<std::string>& ids,
                const std::function<bool(std::string_view)>& held);
  void EnemyGrid();
  void BossGrid();
  void PlaceList();
  void ExtraList();

  using Handler = std::function<void()>;
  Engine::Picture& AddCell(const UiKit::Spot& spot, Color back, Handler click, Handler hover);
  Engine::Picture& AddButton(float x, float y, const std::string& label, Handler click, float width = 520,
                             int font = 26);
  static void MarkTab(Engine::Picture& button, bool chosen);
  // Fills the strip at the bottom; `translated` is in the player's language already.
  void ShowInfo(const std::string& title, Color color, const std::string& translated);
  void ShowResult(const std::string& english);  // what the last click has done
  bool InTown() const;
  bool NeedsRun();  // returns true in town, and tells the player to ride out first

  Actions actions;
  Sim::World* world = nullptr;
  Engine::Canvas& canvas;
  Engine::Node* content = nullptr;
  Engine::Text *infoTitle = nullptr, *infoBody = nullptr, *result = nullptr;
  std::vector<Engine::Picture*> tabs;
  int tab = Guns;
  int spawnCount = 3;
};

}  // namespace Dravo::View
