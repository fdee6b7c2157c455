#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/App.h"
#include "view/pages/Pages.h"

namespace Dravo::View {

// The land that passes while riders cross it at full gallop, behind whatever page it is built on. It keeps its time
// from page to page.
struct Crossing {
  std::string land = "desert";      // of which stop
  std::string coat = "dapple";      // of the hero's horse
  std::vector<std::string> riders;  // by their pictures: the hero, and who rides behind him
  bool evening = false;             // they are shapes against the last light
  float aside = 0;                  // how far from the middle they ride
  double since = Engine::Now();
};
void Cross(Engine::Node& page, const Crossing& how);
void RideHeading(Engine::Node& page, std::string title, std::string sub);

// Between two places: to the next stop, into the sunset, and whenever the game needs a moment.
class RidePage : public Page {
 public:
  struct Way {
    std::string title, sub;
    std::string story;               // to read on the way; whoever has read it presses anything
    std::vector<std::string> stops;  // names, up to the next one; none: their strip is not shown
    int stopCount = 5;
    Crossing land;
    float seconds = 2;
    bool canCut = false;   // by a press
    bool intoDark = true;  // what comes next opens from black, and may take a moment to build
    std::function<void()> arrive;
  };
  explicit RidePage(Way what) : way(std::move(what)) {}
  void Build(Engine::Node& root) override;
  void Update(float dt) override;
  void Escape() override;
  bool Arrived() const { return !way.arrive; }

 private:
  bool Cut() const;
  Way way;
  Engine::Picture* dark = nullptr;
  float leaves = 0;  // when, in seconds
};

}  // namespace Dravo::View
