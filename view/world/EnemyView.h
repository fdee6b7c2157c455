#pragma once
#include "view/world/BossArms.h"
#include "view/world/EnemyFigure.h"
#include "view/world/FireView.h"
#include "view/world/Frame.h"

namespace Dravo::View {

class EnemyView : Painter {
 public:
  EnemyView(Frame& f, BossArms& arms, FireView& burning) : Painter(f), bossArms(arms), fireView(burning) {}

  void Sync(float dt);
  void Sync(const Enemy& e, float dt, const Ally* ally = nullptr);  // ally: e again, if he is on the player's side

 private:
  // The steps of Sync, in their order.
  bool SyncArrival(EnemyFigure& a, const Enemy& e, Vec2 dir, float dt);  // true while he is not here yet
  void DropIn(EnemyFigure& a, const Enemy& e, Vec2 dir);
  void DrawBurrow(EnemyFigure& a, const Enemy& e, float dt);
  void Land(EnemyFigure& a, const Enemy& e);
  void Animate(EnemyFigure& a, const Enemy& e, Vec2 dir, float dt);
  static Walk UpdateWalk(EnemyFigure& a, const Enemy& e, float dt);
  int PersonFrame(const EnemyFigure& a, const Enemy& e, const Walk& walk) const;
  void PosePerson(EnemyFigure& a, const Enemy& e, Vec2 dir, const Walk& walk) const;
  void PoseBeast(EnemyFigure& a, const Enemy& e, Vec2 dir, const Walk& walk) const;
  void PoseEntrance(EnemyFigure& a, const Enemy& e);
  static void PoseCalling(EnemyFigure& a, const Enemy& e, Vec2 dir, float t);
  static void PoseTripped(EnemyFigure& a, const Enemy& e, Vec2 dir);
  void ShowSteps(EnemyFigure& a, const Enemy& e, const Walk& walk, float dt);
  void ShowCondition(EnemyFigure& a, const Enemy& e, bool friendly, float dt);
  void ShowItemEffects(EnemyFigure& a, const Enemy& e, float dt);
  void SetColors(EnemyFigure& a, const Enemy& e);
  void DrawArms(EnemyFigure& a, const Enemy& e, const Ally* ally, Vec2 dir, float dt);
  void DrawWeapon(EnemyFigure& a, const Enemy& e, const Ally* ally, Vec2 dir);
  void ShowLines(EnemyFigure& a, const Enemy& e, Vec2 dir);

  BossArms& bossArms;
  FireView& fireView;
  int entranceStep = -1;  // of a boss who enters: the last step that was shown; -1: none yet
};

}  // namespace Dravo::View
