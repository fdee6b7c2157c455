/*
 * Declares the last page of a run and the result it shows. The result is finished before the page
 * exists and is moved into it, so the page needs no world; Build fills `parts`, and Update brings
 * them up in order.
 */
#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "sim/world/Names.h"
#include "view/base/ItemTip.h"
#include "view/pages/Fireworks.h"
#include "view/pages/Riding.h"

namespace Dravo::View {

// A ride as its last page tells it.
struct RunResult {
  RunResult(const WorldState& world, bool victory, int stops, int papers);

  bool won;
  std::string epitaph, killedBy;
  std::vector<std::pair<std::string, std::string>> rows;
  std::vector<ItemTip::Item> carried;
};

class RunEndedPage : public Page {
 public:
  RunEndedPage(RunResult what, Crossing behind, std::function<void()> toTown, std::function<void()> toTitle)
      : result(std::move(what)), land(std::move(behind)), town(std::move(toTown)), title(std::move(toTitle)) {}
  void Build(Engine::Node& root) override;
  void Update(float dt) override;
  void Escape() override {}

 private:
  float Table(Engine::Node& column, float y);
  float Belongings(Engine::Node& page, float y);
  void KillerCard(Engine::Node& plate);
  void Reveal();

  RunResult result;
  Crossing land;
  std::function<void()> town, title;
  std::optional<Fireworks> fireworks;
  std::optional<ItemTip> tip;
  Engine::Text* heading = nullptr;
  std::vector<std::pair<Engine::Node*, float>> parts;  // hidden until their second
  // How many of `parts` can be seen, and so the index of the next one. Above 0 the ways out are
  // there and R works.
  size_t shown = 0;
};

}  // namespace Dravo::View
