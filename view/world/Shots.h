#pragma once
#include <string_view>
#include <vector>

#include "view/world/BossArms.h"
#include "view/world/Frame.h"

namespace Dravo::View {

// Whatever flies from a gun, a bow or a hand.
class Shots : Painter {
 public:
  Shots(Frame& f, const BossArms& arms) : Painter(f), bossArms(arms) {}

  void Sync(float dt);
  void Clear() { fired.clear(); }

  // A shot that was fired since the last frame.
  struct Fired {
    int by;            // the shooter's id
    Vec2 muzzle, tip;  // where the rules let it begin, and where the barrel is drawn
    bool enemy;
  };
  void Add(const Fired& shot) { fired.push_back(shot); }
  void SetBarrels(int by, const Muzzles& tips);  // flash and shots leave from there, wherever it is now

 private:
  struct Shot : Figure {
    SpriteItem& farSide = parts[0];  // of a cart
    float age = 0;                   // seconds since it came into view
    Vec2 barrelOffset;               // how far off its path it left the barrel
  };
  void Sync(const Bullet& b, float dt);
  float Move(Shot& a, const Bullet& b, float dt);
  void ShowPicture(Shot& a, const Bullet& b, float degrees);
  void ShowRope(Shot& a, const Bullet& b);
  void AddSmoke(const Bullet& b, float dt);
  void ShowTail(Shot& a, const Bullet& b, float degrees, float dt);
  void ShowCart(Shot& a, const Bullet& b, float dt);
  static bool HasRope(const Bullet& b);
  void ShowEnemyGlow(Shot& a, const Bullet& b) const;
  static Vec2 VisiblePlace(const Shot& a, const Bullet& b);
  Vec2 BarrelOffset(const Bullet& b) const;

  const BossArms& bossArms;
  std::vector<Fired> fired;
};

}  // namespace Dravo::View
