#pragma once
#include <map>
#include <memory>
#include <span>
#include <vector>

#include "engine/Scene.h"
#include "sim/state/Names.h"
#include "view/base/Common.h"
#include "view/land/Fog.h"
#include "view/land/Ground.h"

namespace Dravo::View {

// The land beyond the edge of a floor: ground, haze that thickens with the distance, and around the town plants. Secret
// rooms lie under covers of the same land until they are found.
class Outside {
 public:
  void Bind(const WorldState& world, const Ground& ground, const Fog& fog);
  void Draw(Engine::Scene& scene, const Engine::Rect& seen, const Fog& fog);
  static Color HazeOf(Biome biome) { return HazeStyleOf(biome).haze; }

 private:
  static constexpr int Margin = 40;  // tiles of land on each side of the map

  struct HazeStyle {
    Color haze, fog;                     // fog: the colour of the wisps in the haze
    float amount = 0.2f, wisps = 0.12f;  // how thick both are far from the floor, from 0 to 1
    float reach = 5.5f;                  // tiles from the walls to where the haze is full
    float shade = 0.45f;                 // how dark the land is close behind a wall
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

  // === OutsideYards.cpp: what lies around a house of the town while the player is in it
  void LoadYard(const Room* house);
  bool DrawYard(Engine::Scene& scene);  // false outdoors
  struct YardPart {
    Engine::Rect area;
    std::unique_ptr<Engine::Texture> texture;
  };
  std::vector<YardPart> yard;
  int yardRoom = -1;  // the house whose yard is loaded, or -1

  const WorldState* w = nullptr;
  const Ground* ground = nullptr;
  HazeStyle style;
  std::vector<int16_t> secretRoomAt;  // by tile: the secret room to which the tile belongs, or -1
  int fieldW = 0, fieldH = 0;         // tiles: the map with its margin
  // All of that, and the part where land is drawn. In town it is smaller: the houses' rooms lie beyond it, in the dark.
  Engine::Rect fieldArea, landArea;
  std::vector<Engine::Rect> visibleLand;
  std::unique_ptr<Engine::Texture> landTexture, distanceField;
  Engine::Rect textureArea;  // the part of the world that the land's texture covers once; from there on it repeats
  int roomsRevealed = -1;    // how many secret rooms have been found; -1: not counted yet

  struct Cell {
    Engine::Rect area;
    std::vector<SpriteItem> plants;
  };
  std::map<std::pair<int, int>, Cell> cells;
  Cell& CellAt(Vec2 at);  // `at` counts from the lower left corner of the field

  struct Cover {  // land over a secret room
    int room;
    std::vector<Engine::Rect> rects;
  };
  std::vector<Cover> covers;
};

}  // namespace Dravo::View
