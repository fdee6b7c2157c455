#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"
#include "sim/state/Ent.h"
#include "sim/state/Names.h"
#include "sim/state/WorldState.h"

namespace Dravo::Sim {

struct Nav;
struct SaveData;

// A run on one of its floors, or a walk through town. This is where the rules of the game meet; it is the file to read
// first.
//
// The shell makes a World for a run, and calls Tick 60 times a second with what was pressed. Afterwards it reads the
// state and the list of events, and shows them: the rules call nothing outside sim/. Tests and the bot do the same.
//
// Three records hold what there is:
// - Floor (state/Floor.h): the map and all that stands on it. Each floor makes a new one.
// - WorldState (state/WorldState.h) adds the player, the run, and all that can be asked without changing anything. The
//   screen gets no more than this, as const.
// - World adds what every rule needs to change it: time, events, words in the air, movement.
//
// The rules are functions that take a World. Tick.cpp calls them in their order. Each stands in the header that is
// named after its file, in one of these rooms:
//   base/      vectors, lists, text and chance
//   content/   what exists: weapons, relics, enemies, bosses, biomes
//   state/     what a world consists of: Player, Enemy, Bullet, Prop, Room ...
//   player/    what the player does, and what is done to him
//   combat/    shots, blows and blasts, and what they do
//   enemies/   who fights against the player or beside him, and how
//   trail/     what a run meets and brings: rooms, chests, stores, people
//   floors/    how a floor is laid out and furnished
//   town/      the town between two runs
//   progress/  what outlasts a run
//   world/     what holds them together: the tick, movement, paths, saved runs
//   bot/       plays by itself
//
// What must hold while a rule is written:
// - The world owns every entity (Ent.h). Lists hold pointers, and grow while they are walked: walk by index, and keep
//   no reference into a list across a call.
// - The dead leave their lists at the end of a tick, and stay readable until the next floor. Only the places of
//   bullets, hazards and bombs are filled again from the next tick on.
// - Chance comes from `rng` alone, one draw for each statement: the same seed and presses give the same run.
// - Between two ticks all that Check tests holds. The bot calls it after each tick.
class World : public WorldState {
 public:
  struct Start {
    uint64_t seed = 1;
    const HeroDef* hero = nullptr;  // none: the first of Content::Heroes
    int difficulty = 1;
    Loadout loadout = {};
    Progress* progress = nullptr;  // must outlive the world; none: a new player's
    bool tutorial = false, town = false;
    uint64_t visit = 0;               // to town: the seed that decides who is at work that day
    std::unique_ptr<FloorMap> floor;  // used instead of a generated floor; nothing is put on it
  };
  explicit World(Start start);
  ~World();
  static std::unique_ptr<World> Load(const SaveData& save, Progress* progress = nullptr);  // throws BadSave

  static constexpr float DT = 0.016666668f;

  // --- What is in the world
  RunState& run;
  Player& player;
  std::vector<SimEvent> events;  // the shell empties it after each tick
  int nextId = 1;

  // A new entity with the next id, at the end of its list.
  template <class T>
  T* Make();
  // Takes the dead off their list. The others keep their order.
  template <class T>
  void Sweep(Refs<T>& list);

  // --- Time
  int ticks = 0;

  // --- Developer commands
  std::string devBoss;   // the boss of the next floor, by id; empty: drawn as always
  uint64_t devSalt = 0;  // added to the seed, for another floor of the same run

  // --- World.cpp: construction, the stored run, small accessors
  void SetMap(std::unique_ptr<FloorMap> floor);  // and empties everything that is kept by tile
  std::unique_ptr<SaveData> floorSave;           // the run as it was when this floor began
  SaveData MakeSave() const;
  bool TravelTo(int roomId);
  void LeaveFloor();

  // --- Tick.cpp; Emit: World.cpp
  void Tick(InputState input);
  void Emit(SimEvent event);

  // --- World.cpp: words in the air, for as long as it takes to read a few, or longer. Words that stay for more than
  // LargeAbove seconds are also larger. For a banner emit an event: the view shows it
  void TellRider(std::string_view words, uint32_t color, float seconds = ReadTime);
  void Tell(const Enemy& who, std::string_view words, uint32_t color, float seconds = ReadTime);  // what befalls him
  void Say(const Enemy& who, std::string_view words, uint32_t color, float seconds = ReadTime);   // what he says aloud
  void TellAt(Vec2 place, std::string_view words, uint32_t color, float seconds = ReadTime);
  // A conversation: the screen stops the world until it has been read
  void Talk(const Ent& who, std::string_view name, std::string_view line);
  // At `height` over the feet of `who`, or above his sign or price if they reach higher
  void TellOver(const Ent& who, float height, std::string_view words, uint32_t color, float seconds = ReadTime);

  // --- Check.cpp: for tests and the bot
  std::string Check() const;  // the first invariant that does not hold; empty: all do. Not in the middle of a tick

  // --- Collision.cpp: how bodies move, where they find room, what covers them from shots
  Prop* PropAt(Vec2 p, float r);  // the prop that stops shots there
  // The prop that stops a shot there which is aimed at a body standing on `feet`; and whether a shot reaches that body.
  Prop* CoverOf(Vec2 feet, Vec2 p, float r);
  bool CanHit(Vec2 from, Vec2 feet);
  static constexpr float LongestStep = 0.15f;  // how far a body moves between two tests
  // Moves a circle until something stops it, and lets it slide along walls. Returns whether anything was in its way.
  bool Move(Vec2& p, Vec2 delta, float r, bool useProps, bool flying, Passes passes = {});
  // On foot
  bool Move(Vec2& p, Vec2 delta, float r, Passes passes = {}) {
    return Move(p, delta, r, /*useProps=*/true, /*flying=*/false, passes);
  }
  Vec2 ClosestFree(Vec2 p, float r);
  void PushOutOf(const Prop& prop);  // every body that it covers
  bool FreeSpot(const Room& room, Vec2 p, float clear, bool keepLanes, float inset);

  // --- What single rules keep from floor to floor
  std::unique_ptr<Nav> nav;  // the grid of Navigation.h
  // The heroes whom CheckDeeds last found locked; none: it has not looked yet.
  std::optional<std::vector<const HeroDef*>> lockedRiders;

 private:
  World(Start start, const SaveData* save);
  void MakeKit(const Start& start);
  void Restore(const SaveData& save);

  std::unique_ptr<Progress> ownProgress;

  struct Pools;
  std::unique_ptr<Pools> pools;
};

}  // namespace Dravo::Sim
