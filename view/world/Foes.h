#pragma once
#include "view/world/Blazes.h"
#include "view/world/BossArms.h"
#include "view/world/Foe.h"
#include "view/world/Frame.h"

namespace Dravo::View {

class Foes : Painter {
 public:
  Foes(Frame& f, BossArms& arms, Blazes& burning) : Painter(f), bossArms(arms), blazes(burning) {}

  void Sync(float dt);
  void Sync(const Enemy& e, float dt, const Ally* ally = nullptr);  // ally: e again, if he is on the rider's side

 private:
  // The steps of Sync, in their order.
  bool SyncArrival(Foe& a, const Enemy& e, Vec2 dir, float dt);  // true while he is not here yet
  void DropIn(Foe& a, const Enemy& e, Vec2 dir);
  void DrawBurrow(Foe& a, const Enemy& e, float dt);
  void Land(Foe& a, const Enemy& e);
  void Animate(Foe& a, const Enemy& e, Vec2 dir, float dt);
  static Walk UpdateWalk(Foe& a, const Enemy& e, float dt);
  int PersonFrame(const Foe& a, const Enemy& e, const Walk& walk) const;
  void PosePerson(Foe& a, const Enemy& e, Vec2 dir, const Walk& walk) const;
  void PoseBeast(Foe& a, const Enemy& e, Vec2 dir, const Walk& walk) const;
  void PoseEntrance(Foe& a, const Enemy& e);
  static void PoseCalling(Foe& a, const Enemy& e, Vec2 dir, float t);
  static void PoseTripped(Foe& a, const Enemy& e, Vec2 dir);
  void ShowSteps(Foe& a, const Enemy& e, const Walk& walk, float dt);
  void ShowCondition(Foe& a, const Enemy& e, bool friendly, float dt);
  void ShowItemEffects(Foe& a, const Enemy& e, float dt);
  void SetColors(Foe& a, const Enemy& e);
  void DrawArms(Foe& a, const Enemy& e, const Ally* ally, Vec2 dir, float dt);
  void DrawWeapon(Foe& a, const Enemy& e, const Ally* ally, Vec2 dir);
  void ShowLines(Foe& a, const Enemy& e, Vec2 dir);

  BossArms& bossArms;
  Blazes& blazes;
  int entranceStep = -1;  // of a boss who enters: the last step that was shown; -1: none yet
};

}  // namespace Dravo::View
