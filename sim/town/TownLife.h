#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Rng.h"
#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// The life of the town. It is a World with run.town, whose tick calls UpdateScenes and UpdatePeople. Town.h holds what
// never changes: houses, prices, the map. Furnish.h puts everything up, Day.h moves people and coaches, Scenes.h plays
// the scripted scenes; these three are for the files of sim/town only. How far the town has grown is part of Progress,
// with its rules in sim/progress.
//
// What must hold:
// - The town's seed is always the same. What differs from visit to visit is drawn from visitRng.
// - A house that is not built has nothing beside it: Ground gives no places there.
namespace Dravo::Sim {

class World;
enum class Doing;
struct WorldState;

// Everybody in town and what he is doing. World::npcs lists only those who can be seen; here are the others, too.
struct TownLife {
  explicit TownLife(uint64_t visit) : visitRng(visit) {}
  Rng visitRng;  // what differs from visit to visit: the town's own seed is always the same

  // --- Edges.cpp and Traffic.cpp: the animals and the traffic
  struct Pen {  // an animal and where it wanders
    Ref<Npc> n;
    Vec2 low, high;
  };
  std::vector<Pen> penned;

  struct Traveler {  // comes along a path, may stop, and is away for a while
    Ref<Npc> n;
    std::vector<Vec2> path;
    size_t at = 1;
    float speed = 0, wait = 0, stuck = 0;
    bool visitor = false, gone = false, passengers = false;
    std::optional<size_t> stopAt;
    float stopFor = 0, awayMin = 0, awayMax = 0, away = 0;
    Id hail;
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
    float inside = 0;   // for so long
  };
  std::vector<Errand> errands;

  // --- Chores.cpp, Sites.cpp and Indoors.cpp: people with something to do
  struct Stop {
    Vec2 at, face;  // no facing: as he came
    float wait = 0;
    Doing act{};   // what he does there, indoors
    int load = 0;  // on the street, 1: carried on the way there; indoors, 1: taken up there, -1: put down
  };
  struct Chore {  // on the street
    Ref<Npc> n;
    std::vector<Stop> stops;
    size_t at = 0;
    float left = 0, speed = 1.3f;
    bool walkAct = false;  // works on the way, too
  };
  std::vector<Chore> chores;

  struct Round {  // in a house
    Ref<Npc> n;
    std::vector<Stop> stops;
    Doing walk{};
    float speed = 0;
    size_t at = 0;
    float left = 0, held = 0;
    bool there = true, wasTalked = false;
  };
  std::vector<Round> rounds;

  struct Waltz {
    Ref<Npc> a, b;
    Vec2 middle;
    float t = 0, held = 0;
  };
  std::vector<Waltz> waltzes;

  // --- TownLife.cpp
  Ref<Npc> stones;  // whoever stands among the graves can read them

  // --- Scenes.cpp
  struct Arrival {
    std::vector<Vec2> path;
    size_t at = 1;
    int line = -1;
    float lineT = 1.3f;       // until the next line
    float len = 0, read = 0;  // of the whole way; and the time that all lines take
    float pace = 0.55f, t = 0, stuck = 0;
    Vec2 facing{1, 0}, last;
    bool begun = false;
    bool paced = false;  // the pace was fitted to how fast he really walks
  };
  std::optional<Arrival> arrival;

  struct Escort {
    enum Scene { Welcome, NewHouse, Ledger, SecondTrail, Final };
    Scene scene = Welcome;
    std::string house;  // the new one
    struct Halt {
      Vec2 at;
      std::vector<std::pair<Id, Id>> lines;  // a lot to look at, or none, and what he says
    };
    Ref<Npc> who;  // none while he talks in his office
    std::vector<Id> office;
    std::vector<Halt> tour;
    int step = -1;  // of the tour; -1: in the office
    size_t line = 0;
    bool talking = false;  // at a stop; else on the way there
    bool home = false;     // it is over, and he walks back to his office
    float wait = 0, stuck = 0;
    std::optional<Vec2> look;
    Vec2 facing{0, -1};
    int giftAt = -1;  // the office line with which he fills up the player's purse
  };
  std::optional<Escort> escort;

  // --- TownDoors.cpp
  float warpCd = 0;
  bool trailArmed = false;  // he was away from it
};

namespace Town {

// A town is put up: the street first, and then every room behind its doors.
void Populate(World& w, Room& room);
void WorkStarted(World& w);  // a job was paid for while the player is in town: its site goes up at once

// Once a tick each. UpdateScenes comes before the player moves: scenes replace his input, and doors move him.
void UpdateScenes(World& w, InputState& input);
void UpdatePeople(World& w);

// --- TownDoors.cpp
Vec2 OpenPlace(const WorldState& w, Vec2 at);  // `at`, or a place before the house if that is not built

// --- Owners.cpp: owners, riders and graves

std::string TownPrompt(const Npc& n);
void UseTownNpc(World& w, Npc& n);

// --- Scenes.cpp

void StartArrival(World& w);
void StartSheriffWelcome(World& w);
bool SheriffNews(World& w);  // starts what he has to tell; true: a scene runs
bool Arriving(const WorldState& w);
bool Escorting(const WorldState& w);                   // a scene replaces the player's input
std::optional<Vec2> EscortFocus(const WorldState& w);  // where the camera looks meanwhile

}  // namespace Town
}  // namespace Dravo::Sim
