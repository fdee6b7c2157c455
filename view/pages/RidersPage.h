#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "sim/progress/Progress.h"
#include "view/base/ItemTip.h"
#include "view/pages/Pages.h"

namespace Dravo::View {

// Who rides out, with what, and how hard the trail is. Each choice of kit and difficulty is kept at once.
class RidersPage : public Page {
 public:
  struct Ways {
    std::function<void()> keep;     // the choices
    std::function<void()> rideOut;  // with the rider that progress names now
    std::function<void()> stay;     // in town, as another rider than before
  };
  RidersPage(Sim::Progress& all, Ways what);
  void Build(Engine::Node& root) override;
  void Update(float dt) override;
  void Escape() override;

  void Select(int rider);  // goes round
  void RideOut();
  void PickKit(int slot, int option);
  void PickDifficulty(int level);

 private:
  struct Head {
    Engine::Picture *card, *lamp, *face;  // lit: the chosen one
  };
  const Sim::HeroDef& Rider() const;
  bool Locked() const { return progress.HeroLocked(Rider()); }
  void Heads(Engine::Node& page);
  void ShowRider();
  void ShowHearts(Engine::Node& parent);
  void ShowKit();
  void KitCard(int slot, int option);
  void ShowDifficulty();

  Sim::Progress& progress;
  Ways ways;
  int chosen = 0, before = 0;  // places in the list of riders
  float clickedAt = -1;        // a card; twice in a hurry chooses its rider, and no more
  Sim::Loadout outfit{};
  std::vector<Head> heads;
  std::optional<ItemTip> tip;
  Engine::Picture* figure = nullptr;
  Engine::Node *about = nullptr, *kit = nullptr;  // what changes with the rider
  Engine::Picture* ride = nullptr;
  Engine::Text* level = nullptr;
};

}  // namespace Dravo::View
