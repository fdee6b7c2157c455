#pragma once
#include <memory>
#include <vector>

#include "engine/Scene.h"
#include "sim/world/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

// The dark over rooms that the rider has not entered. Secret rooms are covered with land beyond their own walls, so
// that nothing tells where they lie.
class Fog {
 public:
  void Bind(const WorldState& w);
  void Update(float dt);
  void Draw(Engine::Scene& scene) const;

  // The hidden room whose surroundings a tile belongs to, or -1.
  int CoverAt(int key) const { return cover[size_t(key)]; }
  // Whether a place belongs to a room that nobody has found: a light there would tell where it lies.
  bool Hides(Vec2 at) const;
  // Whether a place lies in the dark. Sparks and smoke, which fly over the fog, must not show there.
  bool Covers(Vec2 at) const;
  // Whether all within reach of a place lies in one or the other: ground and trees shimmer through, but not who or
  // what waits there.
  bool Keeps(Vec2 at, float reach = 0) const;
  float FadeOf(int room) const { return fade[size_t(room)]; }

 private:
  void CoverSecrets();
  void FindWalls();
  void FindNooks();
  void Shade();
  void Paint();

  const WorldState* w = nullptr;
  std::unique_ptr<Engine::Texture> texture;
  std::vector<Engine::Rect> dark, edge;      // where there is some: evenly, and where it changes
  std::vector<Engine::Rgba> pixels, shades;  // one for each tile; the second without its density
  std::vector<float> fade;                   // by room: 1 fogged, 0 clear
  std::vector<int16_t> cover;                // by tile: the hidden room whose surroundings it belongs to, or -1
  std::vector<int16_t> roomAt;               // by tile: the room whose floor or wall it is, or -1
  float wait = 0;
  bool clear = false;

  friend struct Peek;  // of the tests
};

}  // namespace Dravo::View
