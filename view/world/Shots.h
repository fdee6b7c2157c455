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

  // Since the last frame.
  struct Fired {
    int by;
    Vec2 muzzle, tip;  // where the rules let it begin, and where the barrel is drawn
    bool enemy;
  };
  void Add(const Fired& shot) { fired.push_back(shot); }
  void FiresFrom(int by, const Guns& tips);  // flash and shots leave from there, wherever it is now

 private:
  struct Shot : Figure {
    std::string_view lead;  // the picture of what an enemy's gun fires
    float flown = 0;        // seconds since it came into view
    Vec2 leaves;            // how far off its path it left the barrel
    float ahead = 0;        // how far it is drawn ahead of its place as it leaves
    bool close = false;     // to another one: its tail is thin
  };
  void Sync(const Bullet& b, float dt);
  float FliesOn(Shot& a, const Bullet& b, float dt);
  void Dress(Shot& a, const Bullet& b, float degrees);
  void HoldsRope(Shot& a, const Bullet& b);
  void Smokes(const Bullet& b, float dt);
  void DrawsTail(Shot& a, const Bullet& b, float degrees, float dt);
  void RollsCart(Shot& a, const Bullet& b, float dt);
  static bool OnRope(const Bullet& b);
  void Smoulders(Shot& a, const Bullet& b) const;
  void Trails(Shot& a, const Bullet& b) const;
  static Vec2 SeenAt(const Shot& a, const Bullet& b);
  void KeepsClear(Shot& a, const Bullet& b, float dt);
  Vec2 OffPath(const Bullet& b) const;
  void FansOut(Shot& a, const Bullet& b) const;

  const BossArms& bossArms;
  std::vector<Fired> fired;
};

}  // namespace Dravo::View
