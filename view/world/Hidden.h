#pragma once
#include <vector>

#include "view/world/BossArms.h"
#include "view/world/Frame.h"
#include "view/world/Huts.h"

namespace Dravo::View {

class Hero;

// Whoever is lost behind something shimmers through it: the rider, whoever is after him, and the traps in his way.
class Hidden : Painter {
 public:
  Hidden(Frame& f, const BossArms& arms, const Hero& rider, const Huts& houses)
      : Painter(f), bossArms(arms), hero(rider), huts(houses) {}

  void LetThrough(float dt);
  void ShowRider();  // wherever he is, among others and behind a boss

 private:
  struct Person {
    Figure* who;
    Engine::Rect shape;           // to be seen of him
    const Enemy* boss = nullptr;  // if it is one
    float covered = 0;            // the share of him
  };
  void Find();
  static float Covered(const SpriteItem& thing, const Engine::Rect& who);
  static Engine::Rect FigureAt(Vec2 feet);
  void ShineThrough(const SpriteItem& thing);
  void MaskBody(const Person& one, int edgeOrder, int insideOrder);

  const BossArms& bossArms;
  const Hero& hero;
  const Huts& huts;
  std::vector<Person> mayBeLost;  // in this frame
};

}  // namespace Dravo::View
