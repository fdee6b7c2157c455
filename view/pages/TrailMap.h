#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "sim/progress/Progress.h"
#include "view/base/UiKit.h"

namespace Dravo::View {

// The paper map of both trails. A page says what was ridden, offered and seen; what the player has earned decides the
// rest. It lives as long as the page that it lies in is not built anew.
class TrailMap {
 public:
  static constexpr std::string_view Home = "home";  // the town; every other place is the key of a stop

  struct Trail {
    std::vector<std::string> path;     // ridden, in order
    std::vector<std::string> options;  // offered next: numbered, and ringed
    std::string here, bounty;          // places, or nothing
    std::function<bool(const std::string&)> known = [](const std::string&) { return true; };
    std::function<bool(const std::string&)> pickable = [](const std::string&) { return false; };
  };
  TrailMap(Engine::Node& parent, const Sim::Progress& progress, Trail trail, Engine::Vec2 middle = {}, float scale = 1);
  static Engine::Vec2 Size();

  void Update();  // once a frame: rings breathe, and what the pointer is on grows
  Engine::Node& Sheet() const { return *sheet; }

  std::string hover, selected;
  std::function<void(const std::string&)> onPick, onHover;  // hover: empty when the pointer leaves

 private:
  struct Place {
    Engine::Vec2 at;
    Engine::Picture *ring, *drawing;
    bool offered, pickable;
  };
  struct Look {
    bool drawn = true, known = true, faded = false, sealed = false;
  };
  Look LookOf(const std::string& key) const;
  bool Ridden(const std::string& from, const std::string& to) const;
  void Road(const std::string& from, const std::string& to);
  void Stop(const std::string& key, const char* name);
  void Markers();
  void Listen(const std::string& key, const UiKit::Spot& spot);

  const Sim::Progress& progress;
  Trail trail;
  Engine::Node* sheet;
  std::map<std::string, Place> places;
  Engine::Picture* here = nullptr;
};

}  // namespace Dravo::View
