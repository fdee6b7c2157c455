#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"

// The rooms of a floor and the doorways between them: how they were carved, and what has happened in them since.
namespace Dravo::Sim {

struct FloorMap;

enum class RoomType { Start, Combat, Treasure, Shop, Encounter, Boss, Secret, Count };

// Whom or what the player meets in a room of type Encounter.
enum class Encounter {
  None,
  Camp,
  Smith,
  Gallery,
  Monte,
  Board,
  Pan,
  Doctor,
  Peddler,
  Prospector,
  Widow,
  HighCard,
  Challenge,
  Casino,
  Count,  // stays last
};

enum class RoomShape { Rect, Chamfer, Round, Cave };

// Of a shooting gallery or a challenge: the player has so many seconds.
struct Contest {
  bool underWay = false;
  float timeLeft = 0;
};

// Of a table for three-card monte.
struct Monte {
  int queen = 0;      // which card she is, from 1; 0: none is dealt
  float readyAt = 0;  // the world's `time` at which the cards are shuffled
};

struct Room {
  int insetX = -1, insetY = -1;  // tiles kept free at the edge of its cells; below 0: the generator draws them
  int id = 0;
  RoomType type = RoomType::Start;
  RoomShape shape = RoomShape::Rect;
  Ref<FloorMap> map;
  std::vector<Int2> cells;  // of the coarse grid
  IntRect rect;             // around its floor tiles
  IntRect cellRect;         // around its grid cells, in tiles
  Vec2 center;
  int area = 0;
  std::vector<int> links;   // rooms that it has a doorway to
  std::vector<Int2> doors;  // the tiles of its doorways, three for each
  bool visited = false, discovered = false, cleared = false;
  bool fighting = false;                // a fight has begun here and is not over
  bool secret = false, opened = false;  // hidden behind a wall, until a blast opens it
  bool guarded = false;                 // has a fight, though it is no combat room
  int wavesLeft = 0;
  Encounter encounter = Encounter::None;
  Contest contest;
  Monte monte;
  int shotsHeard = 0;   // by its shopkeeper
  bool warned = false;  // the player has been warned of its boss, at the door
  // What relics do once in a room.
  bool markUsed = false, sombreroThrown = false, rerollUsed = false, shopBonus = false;
  bool contract = false;  // pays for being cleared
  bool vault = false;
  bool hunters = false;  // bounty hunters have come
  std::string interior;  // the building that a room of the town belongs to

  bool Contains(Vec2 p, float inset = 0) const;
  std::string_view EncounterName() const;  // the name of its sign on the map
};

struct Link {
  int a = 0, b = 0;         // the rooms on both sides, by id
  Int2 cellA, cellB;        // their cells of the coarse grid
  std::vector<Int2> tiles;  // of the doorway
  bool sealedShut = false;  // opened only by a blast
  bool vault = false;

  Vec2 Door() const;  // the middle of the doorway
  bool OpensTo(int room) const { return !sealedShut && (a == room || b == room); }
  Vec2 EntryTo(int room) const;  // a step into the room from the doorway
};

}  // namespace Dravo::Sim
