#pragma once
#include <array>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Texture.h"
#include "sim/enemies/BossFight.h"
#include "sim/world/Names.h"
#include "view/base/Common.h"
#include "view/world/BossPosture.h"

namespace Dravo::View {

// Where the barrels end of what somebody fires: twice the same place, unless he has two.
using Guns = std::array<Vec2, 2>;
inline Vec2 Nearer(const Guns& tips, Vec2 to) {
  return tips[DistSq(tips[1], to) < DistSq(tips[0], to)];
}

// The hands of human bosses: what they hold, and how their arms reach it. The places of hands and shoulders come
// with the pictures of the bosses.
class BossArms {
 public:
  // Who draws it, where.
  struct Body {
    SpriteItem item;         // where it really is
    float walkPhase, moveT;  // of a Fighter
    float warnT;             // since the telegraph began
    Color edge;              // around all of him; with no alpha there is none
  };

  static constexpr int EdgeOrder = -5;  // from the body: behind both arms
  static constexpr float SightLine = 14;

  static bool Human(const Enemy& e);
  static bool HasGun(const Enemy& e);  // in his hand just now
  Vec2 Facing(const Enemy& e, Vec2 dir) const;
  // Whether the boss shows its cast pose, and at which time of it.
  static bool Casting(const Enemy& e, float teleT, float& t);
  // How long he has been calling out to all, as he enters or changes; below 0 he does not.
  static float Calling(const WorldState& w, const Enemy& e);
  // A line that warns begins at his muzzle, hand or nose. It ends where the danger does, `reach` along the path of it.
  struct Warning {
    Vec2 from, path;
    float reach;
  };
  Warning Warns(const Enemy& e, Vec2 dir) const;

  // Draws hands and weapons. What the hands hold while they hang or are raised belongs to the body's own arms; for
  // everything else both arms are drawn, and the body must have none.
  enum class Drawn { Nothing, Weapons, Arms };
  Drawn Draw(Engine::Scene& scene, const WorldState& w, const Enemy& e, Vec2 dir, const Body& body, double time);
  Vec2 Tip(const Enemy& e) const;  // of his weapon, where a line is tied
  // Who stands there shows before what the boss holds out over him, if not before the boss himself.
  int Before(const Enemy& e, Vec2 feet, int order) const;
  // Where the barrels end that he aims: he may have two guns.
  std::optional<Guns> Barrels(const Enemy& e) const;
  using Stance = BossPosture::Stance;
  const std::vector<SpriteItem>& Parts(const Enemy& e) const;  // arms, fists and weapons, as last drawn
  Stance StanceOf(const Enemy& e) const;                       // of a body whose arms are drawn
  void Struck(const Enemy& e);                                 // a blow: it is seen in the air
  void Forget(const WorldState& w);                            // bosses that are gone

 private:
  struct Hand {
    Vec2 at;
    bool front = true;
  };
  struct Grips {
    int raises = 1;  // 1 the right hand, 2 the left, 3 both
    Hand hands[8][2][2];
    Hand shoulders[8][3][2];
  };
  static const std::map<std::string, Grips, std::less<>>& AllGrips();
  static Hand HandOf(const Enemy& e, std::string_view name, Vec2 dir, bool right, bool raised);
  static Hand ShoulderOf(const Enemy& e, std::string_view name, Vec2 dir, bool right, Stance stance);

  struct Rig;
  struct Kept {  // in one hand
    std::string weapon;
    Vec2 at;  // from his feet
    float angle = 0;
    bool front = true;
    float out = 1;  // how much of its length: it comes out of his belt
  };
  struct Move {
    BossPast past;
    int faces = 0;  // one of eight
    Vec2 tip;       // from his feet
    int order = 0;  // of what he holds
    std::optional<Guns> barrels;
    Stance stance = Stance::Stands;
    ArmHold hold = ArmHold::None;
    std::string drawn;
    Kept now[2], before[2];  // left and right: as last seen, and when he began to change his hold
    double began = 0;        // that
    std::vector<SpriteItem> parts;
    Sprite drawnOut[2];  // what shows of a weapon that is only half out
  };
  std::map<int, Move> moves;  // by boss: which move it is in, and its arm's count when that began
};

}  // namespace Dravo::View
