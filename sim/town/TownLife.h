#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Rng.h"
#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// The life of the town. The town is a World with run.town set, whose tick calls UpdateScenes and UpdatePeople. What
// never changes stands in sim/content/Town.h: houses, prices, the map. How far the town has grown is part of Progress,
// with its rules in sim/progress.
//
// What must hold:
// - The town's seed is always the same. What differs from visit to visit is drawn from visitRng.
// - A house that is not built has nothing beside it: HousePlaces gives none there.
namespace Dravo::Sim {

class World;
enum class Doing;
struct WorldState;

// Everybody in town and what he is doing. World::npcs lists only those who can be seen now; these lists have all.
// Times are in seconds, speeds in tiles a second. A number `at` is the index of his present or next waypoint.
struct TownLife {
  explicit TownLife(uint64_t visit) : visitRng(visit) {}
  Rng visitRng;  // for what differs from visit to visit

  // --- Edges.cpp and Traffic.cpp: the animals and the traffic
  struct Pen {  // an animal and where it wanders
    Ref<Npc> n;
    Vec2 low, high;
  };
  std::vector<Pen> penned;

  struct Traveler {  // a coach or horse on its path
    Ref<Npc> n;
    std::vector<Vec2> path;
    size_t at = 1;
    float speed = 0, wait = 0, stuck = 0;  // stuck: how long something has been in its way
    // A visitor is gone for a while when its path ends; the others go round and round.
    bool visitor = false, gone = false, passengers = false;
    std::optional<size_t> stopAt;  // the point of the path at which it halts
    float stopFor = 0, awayMin = 0, awayMax = 0, away = 0;
    Id hail;  // what the driver calls when it halts
  };
  std::vector<Traveler> traffic;

  // --- Errands.cpp: from door to door
  struct Errand {
    Ref<Npc> n;
    std::vector<Vec2> path;
    size_t at = 0;
    float speed = 0;
    float held = 0;     // how long the player has been in his way
    Id where;           // the house he is in or heads for
    bool gone = false;  // indoors
    float inside = 0;   // until he comes out again
  };
  std::vector<Errand> errands;

  // --- Chores.cpp, Sites.cpp and Rounds.cpp: people with something to do
  struct Waypoint {
    Vec2 at, face;  // face of no length: he looks on the way he came
    float wait = 0;
    Doing act{};  // what he does there, indoors
    // On the street, 1: he carries something on the way there. Indoors, 1: he picks it up there, -1: he puts it down.
    int load = 0;
  };
  struct Chore {  // on the street
    Ref<Npc> n;
    std::vector<Waypoint> waypoints;
    size_t at = 0;
    float left = 0, speed = 1.3f;  // left: until he goes on
    bool walkAct = false;          // works on the way, too
  };
  std::vector<Chore> chores;

  struct Round {  // in a house
    Ref<Npc> n;
    std::vector<Waypoint> waypoints;
    Doing walk{};
    float speed = 0;
    size_t at = 0;
    float left = 0, held = 0;              // until he goes on; until he has finished talking to the player
    bool there = true, wasTalked = false;  // there: he has arrived at the waypoint
  };
  std::vector<Round> rounds;

  struct Waltz {
    Ref<Npc> a, b;
    Vec2 middle;
    float t = 0, held = 0;  // held: until they have finished talking to the player
  };
  std::vector<Waltz> waltzes;

  // --- TownLife.cpp
  Ref<Npc> stones;  // the gravestones: beside the player while he is among them, so that he can read them

  // --- Scenes.cpp
  struct Arrival {
    std::vector<Vec2> path;
    size_t at = 1;
    int line = -1;                         // the last one shown
    float lineT = 1.3f;                    // until the next line
    float len = 0, read = 0;               // the length of the whole way, and the time that all lines take
    float pace = 0.55f, t = 0, stuck = 0;  // pace: a part of his full speed
    Vec2 facing{1, 0}, last;
    bool begun = false;
    bool paced = false;  // the pace has been fitted to how fast he really walks
  };
  std::optional<Arrival> arrival;

  struct Escort {  // the sheriff talks in his office, and may then lead the player through town
    enum Scene { Welcome, NewHouse, Ledger, SecondTrail, Final };
    Scene scene = Welcome;
    std::string house;  // in the scene NewHouse: its building
    struct Halt {
      Vec2 at;
      std::vector<std::pair<Id, Id>> lines;  // the building to look at, or nothing, and what the sheriff says
    };
    Ref<Npc> who;            // the sheriff on the street; none while he talks in his office
    std::vector<Id> office;  // what he says there
    std::vector<Halt> tour;
    int step = -1;  // which halt of the tour; -1: in the office
    size_t line = 0;
    bool talking = false;  // he talks at the halt; false: he is on the way there
    bool home = false;     // the scene is over, and he walks back to his office
    float wait = 0, stuck = 0;
    std::optional<Vec2> look;  // where the camera looks
    Vec2 facing{0, -1};
    int giftAt = -1;  // the office line with which he fills up the player's purse
  };
  std::optional<Escort> escort;

  // --- TownDoors.cpp
  float warpCd = 0;         // until doors and the trail work again
  bool trailArmed = false;  // the player has been away from the trail head, so reaching it starts the trail
};

namespace Town {

// Furnishes one room of the town's map: the street, which comes first, or a house.
void Populate(World& w, Room& room);
void UpdatePeople(World& w);  // once a tick

}  // namespace Town
}  // namespace Dravo::Sim
