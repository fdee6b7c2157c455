#pragma once
#include "view/world/Foe.h"
#include "view/world/Frame.h"

namespace Dravo::View {

// Animals, above all the great ones.
class Beasts : Painter {
 public:
  explicit Beasts(Frame& f) : Painter(f) {}

  // Where it looks: the way it runs, or at whom it strikes.
  static Vec2 LookDir(Foe& a, const Enemy& e, Vec2 dir, Vec2 moved, float dt);
  void Pose(Foe& a, const Enemy& e, Vec2 dir, const Walk& walk, float dt);
  static float BoundHeight(const Foe& a, int step);
  void LandFromBound(const Foe& a, const Enemy& e, int step);
  void Shadow(Foe& a, const Enemy& e);

  struct Snout {
    Vec2 at;      // from its feet
    float angle;  // the way it points, in degrees, as long as its picture is not turned round
  };
  static Snout SnoutOf(const Foe& a);
  static constexpr float SpinTime = 0.36f;

 private:
  void Turn(Foe& a, const Enemy& e, Vec2 dir, float dt);
  void ShowBreath(const Foe& a, const Enemy& e, float dt);
  void Skid(Foe& a, const Enemy& e, float dt);
  static int AttackFrame(const Foe& a, const Enemy& e, int frame, Art::Gait& gait);
  static const Sprite* TurningPicture(const Foe& a, const Enemy& e, Vec2 dir);
  void ChoosePicture(Foe& a, const Enemy& e, Vec2 dir, int step, Art::Gait moves);
};

}  // namespace Dravo::View
