#pragma once
#include <array>
#include <vector>

#include "engine/Image.h"
#include "sim/state/Names.h"
#include "view/base/Common.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

// What use and weather have left on the floors of rooms: a trodden way from door to door, round whatever stands there,
// what the wind has blown against the walls, and in wide rooms what people left behind. The simulation knows nothing
// of these traces, and the same floor always has the same ones.
class Traces {
 public:
  using TileField = std::array<uint8_t, TilePixels * TilePixels>;
  struct Amounts {
    TileField way, drift;  // how trodden each pixel is, and how deep the drift on it: 0 to 255
    TileField middle;      // how near each pixel is to the middle of a way: 255 is the middle
  };

  void Build(const WorldState& w);
  bool Read(int x, int y, Amounts& tile) const;  // false: the whole tile is bare
  bool IsEarth() const { return isEarth; }       // false on boards and setts, which keep no ruts
  // How bright the earth of a way is at pixel (x, y) of the map, where carts have left ruts. `middle` is from Amounts.
  static float RutLight(uint8_t middle, int x, int y);
  // A row of pixels, counted from below, of what was left on a tile; null on most.
  const Engine::Rgba* LitterRow(int x, int y, int row) const;

 private:
  static constexpr int TileCells = 2;  // of a tile, each way
  using Field = std::vector<uint8_t>;

  void FindObstacles(const WorldState& w);
  void TreadWays(const FloorMap& map);
  void TreadWay(const std::vector<Vec2>& way, bool endsInRoom);
  void BlowDrifts(const FloorMap& map);
  void LeaveLitter(const WorldState& w);
  bool FreeForLitter(const Room& room, IntRect tiles) const;

  int across = 0, up = 0;  // the size of the floor, in cells
  Field ways, drifts;      // by cell: how trodden it is, and how deep the drift
  Field middles;           // by cell: how near it is to the middle of a way
  bool isEarth = false;

  struct Picture {                     // w and h count tiles
    std::vector<Engine::Rgba> pixels;  // the lowest row first
    int w = 0, h = 0;
  };
  struct Litter {
    const Picture* picture;
    IntRect tiles;
  };
  std::vector<Picture> pictures;
  std::vector<Litter> litter;
  enum Obstacle : uint8_t { Clear, Rails, Blocked };  // ways may cross rails, but litter may not lie on them
  std::vector<Obstacle> obstacles;                    // by tile
};

}  // namespace Dravo::View
