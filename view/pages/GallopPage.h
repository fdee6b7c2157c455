#pragma once
#include <functional>
#include <string>
#include <vector>

#include "view/pages/GallopScene.h"
#include "view/pages/Pages.h"

namespace Dravo::View {

void AddGallopHeading(Engine::Node& page, std::string title, std::string subtitle);

// Riders gallop on their way to the next stop or into the sunset. It is the loading screen, too.
class GallopPage : public Page {
 public:
  struct Options {
    std::string title, subtitle;
    std::string story;               // to read on the way; if there is one, any key skips the page
    std::vector<std::string> stops;  // names, up to the next stop; if empty, the strip of stops is hidden
    int stopCount = 5;               // of the whole trail
    GallopScene scene;
    float seconds = 2;  // until the riders arrive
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
