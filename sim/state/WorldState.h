#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "sim/state/Floor.h"
#include "sim/state/Names.h"

namespace Dravo::Sim {

enum class Harm;
enum class ItemKind;

// What does not stop a certain body, though it stops others.
struct Passes {
  bool pits = false, deepWater = false, lowProps = false;
  const Prop* cart = nullptr;  // the one that pushes it
};

// What is there: the fields of a world, and queries that change nothing. World.h adds the rules. The screen gets a
// const WorldState between two ticks, and so can call no rule. A pointer into it is valid until `serial` or the map's
// serial changes.
struct WorldState : Floor {
 protected:
  const std::unique_ptr<RunState> itsRun;
  const std::unique_ptr<Player> itsPlayer;

 public:
  const RunState& run;  // World hides these two behind references that can be written
  const Player& player;

  static constexpr float CampTime = 1.5f;
  static constexpr float ReadTime = 1.4f;    // of a few words in the air
  static constexpr float LargeAbove = 1.5f;  // words that stay for longer are more important, and larger
  static constexpr int Easy = 0, Normal = 1, Hard = 2;
  static const std::array<std::string_view, 3> DifficultyName, DifficultyText;

  WorldState(uint64_t seed, Progress* itsProgress, uint64_t itsVisit);
  ~WorldState();
  WorldState(const WorldState&) = delete;
  WorldState& operator=(const WorldState&) = delete;

  const uint32_t serial;   // differs from world to world, while a new world may have the address of an old one
  Ref<Progress> progress;  // never none
  Own<Dog> dog;
  const uint64_t visit;  // to town: the seed that decides who is at work that day

  float time = 0;  // seconds since this world was made; run.time counts the whole run
  bool playerDead = false;
  Id lastHurtBy;
  Harm lastHarm{};
  bool god = false, oneShot = false;  // developer commands

  // --- Where the player is
  const BiomeDef& CurBiome() const;  // at home it is Perdition's: ask run.town first
  std::string_view PlaceName() const;
  Room* CurRoom();  // none: between rooms
  const Room* CurRoom() const { return const_cast<WorldState*>(this)->CurRoom(); }
  bool Final() const;        // on the last boss's floor
  bool InPerdition() const;  // the floor that is a town and all lies under roofs; not the home
  bool Indoor() const;

  // --- What is solid, and what can be seen
  static constexpr float PropShare = 0.8f;  // of a body's radius: props may come nearer to it than walls
  bool SolidAt(Vec2 p) const;
  bool IsLockedDoor(int x, int y) const;
  bool IsPit(int x, int y) const;
  bool PitAt(Vec2 p) const { return IsPit(FloorInt(p.x), FloorInt(p.y)); }
  bool OnRails(Vec2 p, float hx, float hy) const;
  bool Stops(const Prop& prop, Passes passes) const;
  bool CircleBlocked(Vec2 p, float r, bool useProps, bool flying, Passes passes = {}) const;
  // On foot
  bool Blocked(Vec2 p, float r, Passes passes = {}) const {
    return CircleBlocked(p, r, /*useProps=*/true, /*flying=*/false, passes);
  }
  bool WallBlocked(Vec2 p, float r, Passes passes = {}) const {
    return CircleBlocked(p, r, /*useProps=*/false, /*flying=*/false, passes);
  }
  Passes OnFoot() const;        // what does not stop the player: a relic lets him glide over pits and low props
  bool LootNear(Vec2 p) const;  // so near that nothing may be put down there
  static bool NearDoor(const Room& room, Vec2 p, float d);
  bool LineClear(Vec2 a, Vec2 b, bool coverBlocks) const;
  Vec2 SightEnd(Vec2 from, Vec2 dir, float range, bool throughWalls) const;
  void WetSync() const;  // brings the tiles of water up to date
  bool Wet(Vec2 q) const;
  bool Deep(Vec2 q) const;
  static bool UnderRoof(IntRect hut, Vec2 p);
  bool InHut(Vec2 p) const;

  // --- What the player has
  bool HasRelic(std::string_view id) const;
  bool OwnedOrOffered(ItemKind kind, std::string_view id) const;  // on this run

 private:
  mutable const BiomeDef* curBiome = nullptr;
};

}  // namespace Dravo::Sim
