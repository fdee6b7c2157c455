#pragma once
#include <map>
#include <memory>
#include <span>
#include <vector>

#include "engine/Scene.h"
#include "sim/world/Names.h"
#include "view/base/Common.h"
#include "view/land/Fog.h"
#include "view/land/Ground.h"

namespace Dravo::View {

// The land beyond the edge of a floor: ground, haze that thickens with the distance, and what is there. Hidden rooms
// lie under covers of the same land.
class Outside {
 public:
  void Bind(const WorldState& world, const Ground& ground, const Fog& fog);
  void Draw(Engine::Scene& scene, const Engine::Rect& seen, const Fog& fog);
  static Color HazeOf(Biome biome) { return HazeStyleOf(biome).haze; }

 private:
  static constexpr int Margin = 40;  // tiles on each side

  struct HazeStyle {
    Color haze, fog;
    float amount = 0.2f, wisps = 0.12f;
    float reach = 5.5f;   // tiles from the walls to where it is full
    float shade = 0.45f;  // close behind a wall
  };
  static HazeStyle HazeStyleOf(Biome biome);
  static HazeStyle TownHaze();

  bool StillHidden(int room) const;
  void PlaceLandTexture();
  void PaintDistanceField();
  void MakeCovers();
  void DrawLand(Engine::Scene& scene, std::span<const Engine::Rect> rects, int order, float alpha) const;
  void DrawCovers(Engine::Scene& scene, const Fog& fog) const;
  void FindVisibleLand(const Engine::Rect& view);

  // === Around the town
  void PaintTownLand(const Ground::Tiles& tiles, int salt);
  void GrowPlants(int salt);
  void Plant(const std::vector<uint8_t>& floor, const Sprite* sprite, Vec2 at, uint32_t chance);

  // === Yards.cpp: what lies around a house of the town while the rider is in it
  void LoadYard(const Room* house);
  bool DrawYard(Engine::Scene& scene);  // false outdoors
  struct YardPart {
    Engine::Rect area;
    std::unique_ptr<Engine::Texture> texture;
  };
  std::vector<YardPart> yard;
  int yardRoom = -1;  // of the house

  const WorldState* w = nullptr;
  const Ground* ground = nullptr;
  HazeStyle style;
  std::vector<int16_t> secretRoomAt;  // by tile: the secret room that it belongs to, or -1
  int fieldW = 0, fieldH = 0;         // tiles: the map with its margin
  Engine::Rect fieldArea, landArea;   // the town's rooms lie beyond its land, in the dark
  std::vector<Engine::Rect> visibleLand;
  std::unique_ptr<Engine::Texture> landTexture, distanceField;
  Engine::Rect textureArea;  // of the world that the land's texture covers before it repeats
  int roomsRevealed = -1;    // that were hidden

  struct Cell {
    Engine::Rect area;
    std::vector<SpriteItem> plants;
  };
  std::map<std::pair<int, int>, Cell> cells;
  Cell& CellAt(Vec2 at);  // Outside.cpp; counted from the corner of the field

  struct Cover {  // land over a secret room
    int room;
    std::vector<Engine::Rect> rects;
  };
  std::vector<Cover> covers;
};

}  // namespace Dravo::View
