#pragma once
#include <array>
#include <string>
#include <vector>

#include "sim/enemies/BossHands.h"
#include "sim/player/Relics.h"
#include "view/base/Art.h"
#include "view/world/BossGrips.h"

namespace Dravo::View {

// The body of the boss whose arms are drawn.
struct BossBody {
  SpriteItem item;         // his picture, at its place in the world
  float walkPhase, moveT;  // as in Fighter (Figure.h)
  float warnT;             // seconds since his telegraph began
};

// One frame of a human boss's arms. While his hands hang or are raised, his picture has arms, and only what he holds is
// drawn. In every other pose both arms are drawn, and the picture of his body must have none.
class BossRig {
 public:
  // acted: he has shot or struck since his move began.
  BossRig(const WorldState& w, const Enemy& boss, Vec2 dir, const BossBody& its, bool acted, double now);

  void Draw(Engine::Scene& scene, std::vector<SpriteItem>& parts) const;
  bool HasArms() const { return mainArm.on; }
  Stance BodyStance() const { return stance; }

 private:
  struct Weapon {
    std::string art, variant;  // names its picture; variant: "fire", "top" or, for the plain picture, empty
    Vec2 at;
    float angle = 0;
    int order = 0;
  };
  struct Limb {
    bool on = false;
    Vec2 shoulder, hand;
    int order = 0;
  };

  // BossRigPoses.cpp
  Stance StanceNow() const;
  void Pose();
  void Rest();
  void Aim();
  void AimTwo();
  void Swing();
  void Thrust();
  void Throw();
  void Raise();
  void Slam();
  void Spin();
  void Push();
  void ServeMortar();
  Vec2 GripFor(Vec2 aim, int side = 1) const;  // side: of two guns, 1 for the main one, -1 for the other
  int OrderTowards(Vec2 aim) const;
  void Hang(Weapon& held, Hand hand) const;
  void Reach(Hand hand, Vec2 at, int order);
  void HangRope(Vec2 from, Vec2 to);

  // BossRig.cpp
  SpriteItem Part(const Sprite* sprite, Vec2 at, int order) const;
  void DrawWeapon(Engine::Scene& scene, const Weapon& held, std::vector<SpriteItem>& parts) const;
  void DrawArm(Engine::Scene& scene, const Limb& limb, std::vector<SpriteItem>& parts) const;

  const Enemy& e;
  const BossBody& body;
  double time;
  Vec2 facing;
  std::string name;  // the boss's name, as the names of his pictures have it
  BossJoints joints;
  Hand mainHand;  // the one that holds his weapon
  float size;     // 1: as large as other people
  Vec2 feet, chest;
  int front, behind;  // drawing orders just in front of his body and just behind it

  BossWeapons weapons;
  ArmHold hold;  // not always as his move has it: as he enters, he rests or calls out
  bool acted;
  float age;     // seconds since his last stroke or shot
  bool windsUp;  // he draws back for a blow or a shot
  float windUp;  // how far he has drawn back, up to 1
  float clock;   // seconds since his move began, or, as he enters, since he began to call out

  Stance stance = Stance::Ready;
  Weapon main, off;  // off: in his other hand
  Limb mainArm, offArm;
  bool rope = false;  // his lasso flies, along ropePoints
  std::array<Vec2, 10> ropePoints;
};

}  // namespace Dravo::View
