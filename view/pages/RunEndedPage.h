#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "sim/state/Names.h"
#include "view/base/ItemTip.h"
#include "view/pages/Fireworks.h"
#include "view/pages/GallopScene.h"
#include "view/pages/Pages.h"

namespace Dravo::View {

// What the last page says about a run. `papers` are the paper dollars that the player's gold was changed into.
struct RunResult {
  RunResult(const WorldState& w, bool victory, int stopCount, int papers);

  bool won;
  std::string epitaph, killedBy;
  std::vector<std::pair<std::string, std::string>> stats;  // name and value
  std::vector<ItemTip::Item> carried;
};

class RunEndedPage : public Page {
 public:
  RunEndedPage(RunResult what, GallopScene behind, std::function<void()> onTown, std::function<void()> onTitle)
      : result(std::move(what)), scene(std::move(behind)), toTown(std::move(onTown)), toTitle(std::move(onTitle)) {}
  void Build(Engine::Node& root) override;
  void Update(float dt) override;
  void OnEscape() override {}

 private:
  // These two add something at y and return where it ends.
  float AddStats(Engine::Node& column, float y);
  float AddItems(Engine::Node& column, float y);
  void AddKiller(Engine::Node& paper);
  void RevealParts();

  RunResult result;
  GallopScene scene;
  std::function<void()> toTown, toTitle;
  std::optional<Fireworks> fireworks;
  std::optional<ItemTip> tip;
  Engine::Text* heading = nullptr;
  struct Part {
    Engine::Node* node;
    float at;  // when it appears, in seconds of the page's age
  };
  std::vector<Part> parts;
  size_t revealed = 0;
};

}  // namespace Dravo::View
