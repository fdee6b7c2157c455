#pragma once
#include "view/world/Foe.h"
#include "view/world/Frame.h"

namespace Dravo::View {

// Animals, above all the great ones.
class Beasts : Painter {
 public:
  explicit Beasts(Frame& f) : Painter(f) {}

  static Vec2 Heads(Foe& a, const Enemy& e, Vec2 dir, Vec2 went, float dt);
  void Pose(Foe& a, const Enemy& e, Vec2 dir, const Walk& walk, float dt);
  static float Bounds(const Foe& a, int step);  // how high
  void Lands(const Foe& a, const Enemy& e, int step);
  void Shadow(Foe& a, const Enemy& e);

  struct Snout {
    Vec2 at;      // from its feet
    float angle;  // the way it points, in degrees, as long as its picture is not turned round
  };
  static Snout SnoutOf(const Foe& a);
  static constexpr float SpinTime = 0.36f;

 private:
  void Turns(Foe& a, const Enemy& e, Vec2 dir, float dt);
  void Breathes(const Foe& a, const Enemy& e, float dt);
  void Passes(const Enemy& e, Vec2 way, float dt);
  void Skids(Foe& a, const Enemy& e, float dt);
  static int Strikes(const Foe& a, const Enemy& e, int frame, Art::Gait& gait);
  static const Sprite* Between(const Foe& a, const Enemy& e, Vec2 dir);
  void DrawBody(Foe& a, const Enemy& e, Vec2 dir, int step, Art::Gait moves);
};

}  // namespace Dravo::View
