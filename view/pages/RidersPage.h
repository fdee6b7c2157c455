#pragma once
#include <functional>
#include <string>
#include <vector>

#include "sim/progress/Progress.h"
#include "view/pages/Pages.h"

namespace Dravo::View {

// Who rides out, with which kit, and how hard the trail is. Choices of kit and difficulty are stored at once.
class RidersPage : public Page {
 public:
  struct Actions {
    std::function<void()> save;
    std::function<void()> rideOut;      // with the rider that `progress` names now
    std::function<void()> switchRider;  // the player stays in town, as another rider than before
  };
  RidersPage(Sim::Progress& record, Actions callbacks);
  void Build(Engine::Node& root) override;
  void Update(float dt) override;
  void OnEscape() override;

  void Select(int rider);  // wraps around
  void RideOut();
  void PickKit(int slot, int option);
  void PickDifficulty(int level);

 private:
  struct RiderCard {
    Engine::Picture *card, *glow, *face;
  };
  const Sim::HeroDef& Rider() const;
  bool Locked() const { return progress.HeroLocked(Rider()); }
  void AddRiderCards(Engine::Node& board);
  void ShowRider();
  void ShowHearts(Engine::Node& parent);
  void ShowKit();
  void AddKitCard(int slot, int option);
  void Describe(Sim::ItemKind kind, const std::string& id);
  void ShowDifficulty();
  void DescribeDifficulty();
  Engine::Picture& EmptyPlate();  // for the next description

  Sim::Progress& progress;
  Actions actions;
  int selected = 0, selectedFirst = 0;  // indices in Content::Heroes: now, and when the page opened
  Sim::Loadout loadout{};
  std::vector<RiderCard> cards;
  Engine::Picture* figure = nullptr;
  Engine::Node *details = nullptr, *kit = nullptr;  // filled anew for each rider
  Engine::Node* about = nullptr;                    // describes one item of the kit, and hides none of the others
  Engine::Picture* rideButton = nullptr;
  Engine::Text* difficultyText = nullptr;
};

}  // namespace Dravo::View
