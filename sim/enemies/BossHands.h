#pragma once
#include <optional>

#include "sim/base/Strings.h"
#include "sim/state/Ent.h"
#include "sim/state/Names.h"

// What bosses hold in their hands, and where their shots begin.
namespace Dravo::Sim {

// How a boss holds his weapon. Twin: one in each hand. Skyward: it points at the sky. Ground: it stands on the ground.
enum class ArmHold { None, Rest, Aim, Twin, Hip, Skyward, Swing, Thrust, Throw, Raise, Slam, Spin, Push, Ground };

// What a boss holds, and how.
struct BossWeapons {
  Id weapon, off;  // off: the one in his other hand
  ArmHold hold = ArmHold::None;
  bool follow = false;      // the weapon turns to each shot; otherwise it stays on his aim
  bool leavesHand = false;  // he throws the weapon itself, and his hand is empty afterwards
};
BossWeapons WeaponsOf(const Enemy& e);
// Where a boss grips his weapon, and where its muzzle is. `side`: -1 for the weapon in his other hand, else 1.
Vec2 ArmGrip(const Enemy& e, ArmHold hold, Vec2 aim, int side);
Vec2 ArmMuzzle(const Enemy& e, const BossWeapons& weapons, Vec2 aim, int side);

// A boss's hands in one tick of a move. Scripts fire and throw from his torso; this moves the start of the shot to the
// muzzle or the hand, lets it arrive where it was aimed, and turns his weapon with it.
class BossHands {
 public:
  BossHands(World& w, Enemy& e, const Target& itsTarget, Vec2 torso);
  void StartAtMuzzle(Bullet& b);
  void StartAtHand(Bomb& b);
  void PlaceFlash(Vec2& from, Vec2& dir);  // of all shots and throws of this tick: call it after them
  void Strike(Vec2 dir);
  void Point(Vec2 dir);  // for an attack whose bullets a script places itself: turns the weapon, and counts as a stroke
  void StrokeAtAim();    // as an attack begins: counts as a stroke along his aim, or along a shot of the same tick
  void AimIfOnGround();  // only a weapon that stands on the ground

 private:
  Vec2 AimNow() const;
  bool AtBody(Vec2 p) const;  // a shot that begins farther away comes from none of his weapons
  float MaxReach() const;
  Vec2 Within(float most, Vec2 p) const;
  Vec2 MuzzleFor(Vec2 v, Vec2& dir);
  void NoteStroke(Vec2 dir);
  void NoteShot(Vec2 dir);  // of several shots in a tick the first gives the direction

  World& w;
  Enemy& e;
  const Target& target;
  const Vec2 torso;
  const BossWeapons weapons;
  // In this tick. aimSettled: a shot has given the stroke its direction.
  bool strokeCounted = false, aimSettled = false;
  int bullets = 0;
  std::optional<Vec2> lastStart;  // where the last shot or throw began
};

}  // namespace Dravo::Sim
