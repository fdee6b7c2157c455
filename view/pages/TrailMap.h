#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "sim/progress/Progress.h"
#include "view/base/UiKit.h"

namespace Dravo::View {

std::string StopNumber(const Sim::Progress& progress, int stage);  // such as "Stop 2 of 5"

// The paper map of both trails. Its page says which stops were ridden, offered and seen; the player's progress decides
// the rest. When the page is rebuilt, it makes a new map.
class TrailMap {
 public:
  static constexpr std::string_view Home = "home";  // the town; every other place is the key of a stop

  struct Trail {
    std::vector<std::string> path;     // the stops that were ridden, in order
    std::vector<std::string> options;  // offered next: these have a number and a ring
    std::string here, bounty;          // where the player and the boss he hunts are; empty: nowhere
    std::function<bool(const std::string&)> known = [](const std::string&) { return true; };
    std::function<bool(const std::string&)> pickable = [](const std::string&) { return false; };
  };
  TrailMap(Engine::Node& parent, const Sim::Progress& progress, Trail trail, Vec2 middle = {}, float scale = 1);
  static Vec2 Size();

  void Update();  // once a frame
  Engine::Node& Root() const { return *paper; }

  std::string hovered, selected;
  std::function<void(const std::string&)> onPick, onHover;  // onHover gets an empty key when the pointer leaves

 private:
  struct Place {
    Vec2 at;
    Engine::Picture *ring, *drawing;
    bool offered, pickable;
  };
  struct StopState {
    bool drawn = true;    // the last stop is not on the map until the player knows of it
    bool known = true;    // a stop that is not known is drawn as a question mark
    bool faded = false;   // it lies on the trail that this run does not follow
    bool locked = false;  // on the second trail, which is not open yet
  };
  StopState StateOf(const std::string& key) const;
  bool Ridden(const std::string& from, const std::string& to) const;
  void AddRoad(const std::string& from, const std::string& to);
  void AddStop(const std::string& key, const char* name);
  void AddMarkers();
  void AddHitArea(const std::string& key, const UiKit::Spot& spot);

  const Sim::Progress& progress;
  Trail trail;
  Engine::Node* paper;
  std::map<std::string, Place> places;
  Engine::Picture* hereMarker = nullptr;
};

}  // namespace Dravo::View
