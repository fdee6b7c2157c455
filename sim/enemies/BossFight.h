#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Text.h"
#include "sim/world/Ent.h"
#include "sim/world/Names.h"

// What a boss's fight keeps beside the boss: what he holds in his hands, and the last fight's scene. What he has in the
// air stands in BossFx.h, what the fight remembers in Duel.h.
namespace Dravo::Sim {

enum class ArmHold { None, Rest, Aim, Twin, Hip, Up, Swing, Thrust, Throw, Raise, Slam, Spin, Push, Ground };

// What a boss holds, and how.
struct BossArm {
  Id weapon, off;
  ArmHold hold = ArmHold::None;
  bool follow = false;  // turns with each shot
  bool once = false;    // leaves the hand
};

// The last fight.
struct Voss {
  int scene = 1;  // 1 intro, 2 the posse rides in, 3 it speaks, 4 he speaks, 5 the fight
  float t = 0, wait = 0;
  int line = 0;
  Refs<Ally> posse;
  struct Ride {
    Vec2 to;
    float delay = 0;
  };
  std::vector<Ride> rides;
  std::vector<std::pair<Ref<Npc>, float>> horses;
  Vec2 door, inward, entry;
  Ref<Ally> mark, mark2;  // none: the player
  Vec2 at;
  int shots = 12;
  float rollCd = 2, rollT = 0, hitT = 0, loadT = 0;
  int hitN = 0;
  Vec2 rollDir;
  int change = 0;
  bool allyTurn = true, again = false, over = false;
};

// --- Bosses.cpp, Spawning.cpp
inline constexpr float PhaseTime = 2.6f;  // between two phases nothing hurts him
void BossTick(World& w, Enemy& e, const Quarry& seen, float dt);
void BeginPhase(World& w, Enemy& e);
std::string_view PhaseTitle(const Enemy& e);
std::string PickFloorBoss(const World& w);
int BountyAt(int stop);

// --- SharedMoves.cpp: what moves are made of, and some relics
void Tele(World& w, Enemy& e, float seconds, bool aimLine, float reach = 0);
bool MeleeArc(World& w, Enemy& e, const Quarry& seen, Vec2 dir, float reach, float halfAngle);
void DropRock(World& w, Vec2 at, float delay);
void RingBurst(World& w, Vec2 c, int n, float dmg, Enemy* by, float speed, float offset);  // nobody's: the rider's
void Shockwave(World& w, Vec2 at, float max, float speed, float warn);
void CallIn(World& w, Enemy& e, std::string_view id, int n, const std::function<Vec2(int)>& where);
Vec2 Inward(World& w, Vec2 from, Vec2 step);

// --- BossArms.cpp
BossArm ArmOf(const Enemy& e);
BossArm ArmAtRest(const Enemy& e);
Vec2 ArmGrip(const Enemy& e, ArmHold hold, Vec2 aim, int side);
Vec2 ArmMuzzle(const Enemy& e, const BossArm& arm, Vec2 aim, int side);

// A boss's hands in one tick of a move: where what he fires and throws begins, and how his weapon turns with it.
// Scripts measure from his chest; whatever they send out close to it leaves from the muzzle or the hand, and still goes
// where it was aimed.
class BossHands {
 public:
  BossHands(World& w, Enemy& e, const Quarry& seen, Vec2 torso);

  void Fire(Bullet& b);
  void Throw(Bomb& b);
  void Show(Vec2& from, Vec2& dir, float bullets);  // places what the screen shows of it; comes after Fire and Throw
  void Strike(Vec2 dir);
  void Point(Vec2 dir);  // the weapon alone
  void Warn();
  void EndWarning();

 private:
  Vec2 AimNow() const;
  bool Near(Vec2 p) const;
  float Reach() const;
  Vec2 Within(float most, Vec2 p) const;
  Vec2 MuzzleFor(Vec2 v, Vec2& dir);
  void Turn(Vec2 dir);
  void Act(Vec2 dir);  // of several shots in a tick the first turns the arm

  World& w;
  Enemy& e;
  const Quarry& seen;
  const Vec2 torso;
  const BossArm arm;
  bool turned = false, acted = false;
  std::optional<Vec2> left;  // where the last shot or throw began
};

// --- BossEffects.cpp
void WipeBossFx(World& w);
void UpdateBossFx(World& w, float dt);
void UpdateCannons(World& w, float dt);

}  // namespace Dravo::Sim
