#pragma once
#include "view/world/Frame.h"

namespace Dravo::View {

// Whatever flies from a gun, a bow or a hand.
class BulletView : Painter {
 public:
  explicit BulletView(Frame& f) : Painter(f) {}
  void Sync(float dt);

 private:
  void Sync(const Bullet& b, float dt);
  void ShowPicture(Figure& a, const Bullet& b, float degrees);
  void ShowOreCart(Figure& a, const Bullet& b, float dt);
  void ShowRope(Figure& a, const Bullet& b);
  void AddSmoke(const Bullet& b, float dt);
  void ShowGlow(Figure& a, const Bullet& b, float degrees, float dt);
};

}  // namespace Dravo::View
