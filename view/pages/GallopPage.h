#pragma once
#include <functional>
#include <string>
#include <vector>

#include "view/pages/GallopScene.h"
#include "view/pages/Pages.h"

namespace Dravo::View {

void AddGallopHeading(Engine::Node& page, std::string title, std::string subtitle);

// Between two places: to the next stop, into the sunset, and as a loading screen.
class GallopPage : public Page {
 public:
  struct Options {
    std::string title, subtitle;
    std::string story;               // to read on the way; then any press skips the page
    std::vector<std::string> stops;  // names, up to the next one; none: their strip is not shown
    int stopCount = 5;
    GallopScene scene;
    float seconds = 2;
    bool canSkip = false;
    std::function<void()> onArrival;
  };
  explicit GallopPage(Options what) : options(std::move(what)) {}
  void Build(Engine::Node& root) override;
  void Update(float dt) override;
  void OnEscape() override;
  bool Arrived() const { return !options.onArrival; }

 private:
  bool SkipPressed() const;
  Options options;
};

}  // namespace Dravo::View
