#pragma once
#include <memory>
#include <vector>

#include "engine/Scene.h"
#include "sim/state/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

// The dark over rooms that the player has not entered. Secret rooms are covered with land beyond their own walls, so
// that nothing tells where they lie.
class Fog {
 public:
  void Bind(const WorldState& w);
  void Update(float dt);
  void Draw(Engine::Scene& scene) const;

  // The secret room whose surroundings a tile belongs to, or -1.
  int SecretRoomAt(int key) const { return secretRoomAt[size_t(key)]; }
  // Whether a place belongs to a secret room that is not found yet: a light there would tell where it lies.
  bool InSecretRoom(Vec2 at) const;
  // Whether a place lies in the dark. What is drawn over the fog must not show there: sparks, smoke, names.
  bool IsDark(Vec2 at) const;
  float DarknessOf(int room) const { return darkness[size_t(room)]; }

 private:
  void FindSecretRooms();
  void HideVaultPassages();
  void GiveWallsToRooms();
  void GiveNooksToRooms();
  void ChooseColors();
  void Paint();
  void FindRects();

  const WorldState* w = nullptr;
  std::unique_ptr<Engine::Texture> texture;  // a pixel for each tile
  std::vector<Engine::Rgba> pixels, colors;  // by tile; `colors` has no alpha
  std::vector<Engine::Rect> even, changing;  // dark tiles: as dark as all around them, or not
  std::vector<float> darkness;               // by room, from 0 to 1
  std::vector<int16_t> secretRoomAt;         // by tile: the secret room whose surroundings it belongs to, or -1
  std::vector<int16_t> roomAt;               // by tile: the room whose floor or wall it is, or -1
  float untilPaint = 0;                      // seconds
  bool allClear = false;                     // no room is dark but secret ones

  friend struct Peek;  // of the tests
};

}  // namespace Dravo::View
