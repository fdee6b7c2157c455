#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "sim/base/Strings.h"
#include "sim/world/Ent.h"
#include "sim/world/Names.h"

// What the files of a boss's fight share. What he has in the air stands in BossDangers.h, what the fight remembers in
// Duel.h.
namespace Dravo::Sim {

enum class ArmHold { None, Rest, Aim, Twin, Hip, Up, Swing, Thrust, Throw, Raise, Slam, Spin, Push, Ground };

// What a boss holds, and how.
struct BossWeapons {
  Id weapon, off;  // off: in his other hand
  ArmHold hold = ArmHold::None;
  bool follow = false;  // turns with each shot
  bool leavesHand = false;
};

// --- Bosses.cpp, Spawning.cpp
inline constexpr float PhaseTime = 2.6f;  // between two phases nothing hurts him. Of the last boss: until he is armed
void BossTick(World& w, Enemy& e, const Quarry& quarry, float dt);
void StartMove(World& w, Enemy& e, int move);
bool MoveTick(World& w, Enemy& e, const Quarry& quarry, float dt);  // returns whether his move has ended
int PickMove(World& w, std::span<const int> moves);                 // rather not the last one again
void BeginPhase(World& w, Enemy& e);
std::string_view PhaseTitle(const Enemy& e);
std::string PhaseNumeral(int phase);  // "I" for the first, 0
std::string PickFloorBoss(const World& w);
int RewardAt(int stop);  // the gold that a boss drops there

// --- BossHands.cpp
BossWeapons WeaponsOf(const Enemy& e);
Vec2 ArmGrip(const Enemy& e, ArmHold hold, Vec2 aim, int side);
Vec2 ArmMuzzle(const Enemy& e, const BossWeapons& weapons, Vec2 aim, int side);

// A boss's hands in one tick of a move. Scripts fire and throw from his torso; this moves the start of the shot to the
// muzzle or the hand, lets it arrive where it was aimed, and turns his weapon with it.
class BossHands {
 public:
  BossHands(World& w, Enemy& e, const Quarry& target, Vec2 torso);

  void StartAtMuzzle(Bullet& b);
  void StartAtHand(Bomb& b);
  void PlaceFlash(Vec2& from, Vec2& dir);  // of all that started in this tick: call it last
  void Strike(Vec2 dir);
  void Point(Vec2 dir);  // for an attack whose bullets a script places itself: turns the weapon, and counts as a stroke
  void TurnToAim();      // as an attack begins; a shot or throw of the same tick still turns him
  void AimIfOnGround();  // a weapon that stands there

 private:
  Vec2 AimNow() const;
  bool AtBody(Vec2 p) const;  // what begins farther away comes from no weapon of his
  float MaxReach() const;
  Vec2 Within(float most, Vec2 p) const;
  Vec2 MuzzleFor(Vec2 v, Vec2& dir);
  void NoteStroke(Vec2 dir);
  void NoteShot(Vec2 dir);  // of several in a tick the first gives the direction

  World& w;
  Enemy& e;
  const Quarry& quarry;
  const Vec2 torso;
  const BossWeapons weapons;
  // In this tick:
  bool strokeCounted = false, aimSettled = false;
  int bullets = 0;
  std::optional<Vec2> lastStart;  // of a shot or throw
};

// --- BossDangers.cpp
void DropRock(World& w, Vec2 at, float delay);
inline constexpr float ShockWarning = 1.3f;
void Shockwave(World& w, Vec2 at, float max, float speed, float warn = ShockWarning);
void WipeBossDangers(World& w);
void UpdateBossDangers(World& w, float dt);
void UpdateCannons(World& w, float dt);

}  // namespace Dravo::Sim
