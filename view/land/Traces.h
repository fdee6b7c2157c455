#pragma once
#include <array>
#include <vector>

#include "engine/Image.h"
#include "sim/world/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

// What use and weather have left on the floors of rooms: a trodden way from door to door, round whatever stands there,
// what drifts against the walls, and in wide rooms what somebody left behind. The simulation knows nothing of it, and
// the same floor always has the same.
class Traces {
 public:
  static constexpr int Pixels = 32;  // of a tile, each way
  struct Amounts {
    std::array<uint8_t, Pixels * Pixels> way, drift;
    std::array<uint8_t, Pixels * Pixels> middle;  // how near the middle of a way is
  };

  void Find(const WorldState& w);
  bool Read(int x, int y, Amounts& tile) const;  // false: all of it is bare
  bool Wheeled() const { return wheeled; }       // carts come by here
  // How bright the earth of a way is at a pixel of the map: wheels of carts have gone there.
  static float Rut(uint8_t middle, int x, int y);
  // A row of what was left on a tile, from below; none on most.
  const Engine::Rgba* Left(int x, int y, int row) const;

 private:
  static constexpr int Fine = 2;  // cells of a tile, each way
  using Field = std::vector<uint8_t>;

  void FindShut(const WorldState& w);
  void Tread(const FloorMap& map);
  void Wear(const std::vector<Vec2>& way, bool ends);
  void Gather(const FloorMap& map);
  void Leave(const WorldState& w);
  bool Free(const Room& room, IntRect r) const;

  int across = 0, up = 0;  // cells
  Field ways, drifts;      // by cell, how much of each
  Field middles;           // and how near the middle of a way is
  bool wheeled = false;

  // Pictures of whole tiles.
  struct Picture {
    std::vector<Engine::Rgba> pixels;  // the lowest row first
    int w = 0, h = 0;
  };
  struct Thing {
    const Picture* picture;
    IntRect at;
  };
  std::vector<Picture> pictures;
  std::vector<Thing> things;
  Field shut;  // by tile
};

}  // namespace Dravo::View
