#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "sim/enemies/BossFight.h"
#include "view/base/Art.h"
#include "view/world/BossGrips.h"
#include "view/world/BossPosture.h"

namespace Dravo::View {

// The rest of the boss whose arms are drawn.
struct BossBody {
  SpriteItem item;         // at its place in the world
  float walkPhase, moveT;  // of a Fighter
  float warnT;             // since his telegraph began
};

// What is kept of his arms from frame to frame.
struct BossArmsMemory {
  BossPast past;
  BossPosture::Stance stance = BossPosture::Stance::Stands;
  std::vector<SpriteItem> parts;  // as last drawn

  // No hand jumps from one pose to the next: it is blended from where it was.
  struct HandPose {
    std::string weapon;
    Vec2 at;  // from his feet
    float angle = 0;
    bool front = true;
    float drawn = 1;  // share of the weapon's length that has left his belt
  };
  using HandPoses = std::array<HandPose, 2>;  // by Hand
  HandPoses last, from;                       // in the last frame, and when the blend began
  double blendStart = 0;
  ArmHold hold = ArmHold::None;
  std::string weapon;
  int view = 0;           // EighthOf his facing
  Sprite partlyDrawn[2];  // pictures of weapons that are still half in his belt
};

// One frame of a human boss's arms: Pose puts hands and weapons in their places, Blend leads them there from the last
// frame, Draw shows them.
struct BossRig : BossPosture {
  BossRig(const BossPosture& posture, const Enemy& boss, const BossBody& its, BossArmsMemory& kept, Vec2 faces,
          bool nowEnters, double now);

  void Pose();  // BossPoses.cpp
  void Blend();
  void Draw(Engine::Scene& scene);
  void Remember() const;  // what others ask about him

  bool HasArms() const { return mainArm.on; }  // else the body must have its own

 private:
  // Facing higher than this, one sees his back; a little higher, it hides what he holds before his chest.
  static constexpr float SeesBack = 0.38f, BackHides = 0.45f;
  static constexpr float HalfFace = 0.3f;  // for a boss of size 1

  struct Weapon {
    std::string art, variant;
    Vec2 at;
    float angle = 0;
    int order = 0;
    bool flipX = false, flipY = false;
    float drawn = 1;      // share of its length that shows
    bool shaded = false;  // the farther one of two
    bool hangs = false;   // from the hand that is at `at`; else its muzzle decides, and the hand goes to its butt
  };
  struct Arm {
    bool on = false;
    Vec2 shoulder, hand;
    int order = 0;
    bool farSide = false;       // its shoulder is behind the body
    bool sleeveBehind = false;  // and so is its sleeve, which would cover his chin
  };
  using HandPose = BossArmsMemory::HandPose;
  using HandPoses = BossArmsMemory::HandPoses;

  // Poses
  void Rest();
  void ReadyInFight();
  void CarryAcross();
  void Aim();
  void AimTwo();
  void Swing();
  void WindUp(Vec2 aim, float side);
  void Thrust();
  void Throw();
  void Raise();
  void Slam();
  void Spin();
  void Push();
  void ServeMortar();

  // What poses are made of
  bool FromSide() const { return std::abs(facing.x) > 0.9f; }
  int OrderTowards(Vec2 aim) const;
  int OrderOfStroke(Vec2 aim) const;
  int OrderOfHanging(const Joint& hand) const;
  Vec2 GripFor(ArmHold how, Vec2 aim, int side) const;
  Vec2 DrawnBack(Vec2 aim) const;
  float SideOfShoulder() const { return joints.Shoulder(mainHand, stance).at.x; }
  float WeaponLength() const;
  float Sway(std::string_view art) const;
  static bool IsUpsideDown(const Weapon& held);
  Vec2 ToFist(const Weapon& held) const;
  Arm ArmTo(Hand hand, Vec2 at, int order) const;
  void ReachMain(Vec2 at, int order) { mainArm = ArmTo(mainHand, at, order); }
  void ReachOff(Vec2 at, int order) { offArm = ArmTo(Other(mainHand), at, order); }
  void GripAhead(Vec2 along);
  void HangOff();
  void RaiseBesideHat(Weapon& held, Vec2 aim, float side) const;
  void HangRope(Vec2 from, Vec2 to, float sag);

  // Blending and drawing
  void HangFreeArm();
  float BlendProgress(const HandPoses& to) const;
  HandPose InBelt(const std::string& art, Hand hand) const;
  void Apply(const HandPose& pose, Hand hand, Weapon& held, Arm& limb);
  void WidenLoop(Weapon& loop, Vec2 spinsAt, float risen);
  void LiftOverEmptyHand();
  SpriteItem Part(const Sprite* sprite, Vec2 at, int order) const;
  void DrawPart(Engine::Scene& scene, const SpriteItem& part) const;
  void DrawFist(Engine::Scene& scene, Vec2 at, int order) const;
  void DrawWeapon(Engine::Scene& scene, const Weapon& held) const;
  void DrawArm(Engine::Scene& scene, const Arm& limb) const;
  const Sprite* PartlyDrawn(const Sprite& whole, const Weapon& held) const;

  const Enemy& e;
  const BossBody& body;
  BossArmsMemory& memory;
  Vec2 facing;
  bool enters;  // before his fight
  double time;

  std::string name;  // in the names of his pictures
  BossJoints joints;
  Hand mainHand;
  float size;
  Vec2 feet, chest;
  float bob;              // with his steps
  int front, behind;      // orders of what is before his body and behind it
  Joint mainLow, offLow;  // his hands as they hang

  Weapon main, off;
  Arm mainArm, offArm;
  bool rope = false;
  std::array<Vec2, 10> ropePoints;
};

}  // namespace Dravo::View
