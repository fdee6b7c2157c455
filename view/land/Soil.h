#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/Image.h"
#include "sim/state/Names.h"
#include "view/base/Common.h"
#include "view/land/Roads.h"

namespace Dravo::Sim::Town {
struct Lot;
}

namespace Dravo::View {

// What the town has made of its sand: trodden before the saloon, straw by the stable, mud in the pens, grass where
// nobody goes; and what lies in it. All of it is painted into the ground. Other places have none.
class Soil {
 public:
  struct Patch {
    Vec2 at, half;
    Engine::Rgba color;  // alpha: how much of the ground it covers
    enum Shape : uint8_t { Round, Square } shape = Round;
    bool overRoads = false;
  };

  static bool GrassGroups(Vec2 p);  // where grass stands in groups, at the edges of hollows

  // Call this each time before the ground is painted, and clear the soil afterwards: it takes much memory.
  void Build(const WorldState& w, const Roads& roadsOfTown);

  std::vector<Patch> PatchesNear(int x, int y) const;  // the patches that can touch a tile
  static Engine::Rgba ColorAt(const std::vector<Patch>& near, Vec2 p, Engine::Rgba road);
  // Draws what lies on a tile into a see-through picture of it. False: nothing lies there.
  bool DrawStrewn(int x, int y, std::vector<Engine::Rgba>& tile) const;

 private:
  struct Picture {
    int w = 0, h = 0;
    std::vector<Engine::Rgba> pixels;  // the lowest row first
  };
  struct Mark {
    const Picture* picture;
    int x, y;  // its lower left corner, in pixels of the map
    bool flip;
  };
  void Lay(const std::string& art, Vec2 at, uint32_t chance);
  // Lays `count` things of a kind that has so many different pictures.
  void Scatter(const std::string& what, int pictures, Vec2 at, Vec2 half, int count);

  void LayHouses(const WorldState& w);
  void LayBesideThings(const WorldState& w);
  void LayTracks();
  void LayFootprints(const Roads::Segment& way);
  void LayWilds();
  bool InHouse(Vec2 p, float margin) const;

  std::vector<Patch> patches;
  std::unordered_map<std::string, Picture> pictureOf;
  std::vector<Mark> marks;
  std::unordered_map<int, std::vector<uint16_t>> marksOnTile;
  std::vector<const Sim::Town::Lot*> builtLots;
  const Roads* roads = nullptr;
  uint32_t draws = 0;  // how many random numbers have been drawn
};

}  // namespace Dravo::View
