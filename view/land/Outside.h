#pragma once
#include <map>
#include <memory>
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
  static Color HazeOf(Biome biome) { return LookOf(biome).haze; }

 private:
  static constexpr int Margin = 40;  // tiles on each side

  struct Look {
    Color haze, fog;
    float hazeAmount = 0.2f, wisps = 0.12f;
    float reach = 5.5f;   // tiles from the walls to where it is full
    float shade = 0.45f;  // close behind a wall
  };
  static Look LookOf(Biome biome);
  static Look TownLook();
  Engine::Rect limits;  // of the land; the town's rooms lie beyond them, in the dark

  void ReadLand();
  void PaintField();
  void MakeCovers();
  bool Hidden(int room) const;

  // === Around the town
  void PaintGround(const Ground::Tiles& tiles, int salt);
  void Grow(int salt);
  void Plant(const std::vector<uint8_t>& floor, const Sprite* sprite, Vec2 at, uint32_t mix);

  // === Yards.cpp: what lies around a house of the town while the rider is in it
  void OpenLand(const Room* house);
  bool DrawYard(Engine::Scene& scene);  // false outdoors
  struct Land {
    Engine::Rect area;
    std::unique_ptr<Engine::Texture> texture;
  };
  std::vector<Land> lands;  // what is painted around the house that the rider is in
  int landOf = -1;          // its room

  const WorldState* w = nullptr;
  const Ground* baked = nullptr;
  Look look;
  std::vector<int16_t> covered;  // by tile: the hidden room that it belongs to, or -1
  int fw = 0, fh = 0;
  Engine::Rect area;
  std::vector<Engine::Rect> bare;  // what is seen of it in this frame
  std::unique_ptr<Engine::Texture> ground, field;
  Engine::Rect once;  // of the world that the ground covers before it repeats
  int revealed = -1;  // rooms that were hidden and no longer are

  struct Cell {
    Engine::Rect at;
    std::vector<SpriteItem> items;
  };
  std::map<std::pair<int, int>, Cell> cells;
  Cell& CellAt(Vec2 at);  // counted from the corner of the land

  struct Cover {
    int room;
    std::vector<Engine::Rect> rects;
  };
  std::vector<Cover> covers;
};

}  // namespace Dravo::View
