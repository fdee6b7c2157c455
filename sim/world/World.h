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

// A run on one of its floors, or a walk through town. What it holds, and what can be asked of it, stands in
// WorldState.h; here are the rules that change it, as far as many call them.
//
// What it owns: the rider, the run, and every entity (Ent.h) by address until the next floor. What ends with a floor
// stands in Floor.h. It speaks only through its fields and its list of events; nothing here knows of a screen. Code
// that only reads takes a const WorldState, as the screen does, and need not be compiled again when a rule changes.
//
// Who calls it: the shell calls Tick 60 times a second and hands it what was pressed; tests and the bot do
// as the shell does. Between two ticks all that Check tests holds.
//
// What must hold while a rule is written:
// - Lists hold pointers and grow while they are walked: walk by index, keep no reference into a list across a call.
// - The dead leave the lists at the end of a tick. They stay readable until the next floor. Only the places of
//   bullets, hazards and bombs are filled again from the next tick on.
// - Chance comes from `rng` alone, one draw for each statement: the same seed and presses give the same run.
//
// This class is what every rule needs: time, events, words in the air, and how bodies move. The rules themselves are
// functions that take a World, and a function stands in the header that is named after its file:
//   ../player: what he does and what is done to him     ../combat: shots, blows, blasts, and what they do
//   ../trail: what a run meets and brings               ../floors: how a floor is laid out and furnished
//   ../enemies: who fights, and how                     ../town: the town between two runs
class World : public WorldState {
 public:
  struct Start {
    uint64_t seed = 1;
    const HeroDef* hero = nullptr;  // none: the first rider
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
  std::vector<SimEvent> events;  // the driver drains it after each tick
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
  uint64_t devSalt = 0;  // added to the seed, for another floor of the same ride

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
  // LargeAbove seconds are also larger. A banner on the screen is the view's answer to an event
  void TellRider(std::string_view words, uint32_t color, float seconds = ReadTime);
  void Tell(const Enemy& who, std::string_view words, uint32_t color, float seconds = ReadTime);  // what befalls him
  void Say(const Enemy& who, std::string_view words, uint32_t color, float seconds = ReadTime);   // what he says aloud
  void TellAt(Vec2 place, std::string_view words, uint32_t color, float seconds = ReadTime);
  // A conversation: the screen stops the world until it has been read
  void Talk(const Ent& who, std::string_view name, std::string_view line);
  // At `height` over somebody's feet, or above his sign or price if they reach higher
  void TellOver(const Ent& who, float height, std::string_view words, uint32_t color, float seconds = ReadTime);

  // --- Check.cpp: for tests and riders that play by themselves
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
  void PushOutOf(const Prop& prop);  // everybody whom it covers
  bool FreeSpot(const Room& room, Vec2 p, float clear, bool keepLanes, float inset);

  // --- What single rules keep from floor to floor
  std::unique_ptr<Nav> nav;  // the grid of Navigation.h
  // The riders whom CheckDeeds last found locked; none: it has not looked yet.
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
