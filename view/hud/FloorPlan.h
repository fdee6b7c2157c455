#pragma once
#include <optional>
#include <vector>

#include "view/hud/Sheet.h"

namespace Dravo::View::HudParts {

// The rooms of this floor, small in the corner or large beside the gear
class FloorPlan {
 public:
  explicit FloorPlan(Sheet& sheet);
  void Bind() { builtFor = 0, posterShown = -1; }
  void Update(const Context& ctx, bool mapOpen);  // mapOpen: whether it was open in the last frame
  void Zoom(const Context& ctx, bool open);
  std::optional<int> Picked(const Context& ctx, bool open);  // the room that was clicked, to go there
  bool Large() const { return zoom >= 1.05f; }
  static float LargeReach(bool withPoster);  // how far the large map reaches from the right edge of the safe area

 private:
  void Build(const WorldState& w);
  void Add(const Room& room, Node& washes, Node& ink);
  void Rooms(const WorldState& w);
  void PlayerMark(const Context& ctx);
  void Times(const Context& ctx, bool mapOpen);
  void FitLabel(const WorldState& w);
  void Poster(const Context& ctx);
  Vec2 CellCentre(Int2 cell) const;

  struct Tile {
    const Room* room;
    Picture& picture;
  };
  struct Door {
    const Link* link;
    Picture& picture;
    Vec2 dash;  // the door's size on the large map, where it looks like a road
  };
  struct Sign {
    const Room* room;
    Picture& picture;
    bool named = false;  // its picture already shows which encounter is there
  };
  // On the small map: the frame, a cell, and the way from a cell to the next.
  static constexpr float Rim = 8, Cell = 18, Pitch = 24;
  static float LargeTop() { return Engine::IsTouchDevice() ? 90 : 24; }  // on a phone the map's button lies above
  // How many times larger than the small map the large one is. A finger has to find each room.
  static float LargeScale() { return Engine::IsTouchDevice() ? 3.6f : 2.6f; }

  Node& safeArea;
  Picture& poster;
  Text& posterText;
  Picture& label;
  Text &time, &floorName, &clock;
  Picture &clockIcon, &frame, &paper;  // the large map is drawn on paper
  Node &clip, &content;
  Text& travel;
  int posterShown = -1;  // the number on the poster; below 0: not set yet

  uint32_t builtFor = 0;  // serial number of the floor's map that is drawn
  Vec2 origin;
  std::vector<Tile> tiles, edges;
  std::vector<Engine::WeakRef<Node>> paperOnly;  // layers that only the large map shows
  std::vector<Door> doors;
  std::vector<Sign> signs;
  Engine::WeakRef<Picture> riderMark;
  float zoom = 1;    // of the frame: 1 on the small map, LargeScale on the large one
  float spread = 1;  // how many times more than their frame the rooms grow on the large map
  Vec2 pan, middle;  // how far the rooms are moved, and the middle of them all
};

}  // namespace Dravo::View::HudParts
