#pragma once
#include "view/world/Beasts.h"
#include "view/world/Blazes.h"
#include "view/world/Foe.h"
#include "view/world/Frame.h"
#include "view/world/Shots.h"
#include "view/world/SightLines.h"

namespace Dravo::View {

// Enemies and bosses, step by step.
class Foes : Painter {
 public:
  Foes(Frame& f, BossArms& arms, Shots& flying, Blazes& burning)
      : Painter(f), bossArms(arms), shots(flying), blazes(burning), beasts(f), sightLines(f, arms) {}

  void Sync(float dt);
  void Sync(const Enemy& e, float dt, const Ally* ally = nullptr);  // also somebody on the rider's side

 private:
  static Vec2 TurnsTo(Foe& a, Vec2 dir, float dt);
  bool Arrives(Foe& a, const Enemy& e, Vec2 dir, float dt);
  void Burrows(Foe& a, const Enemy& e, float dt);
  void Lands(Foe& a, const Enemy& e);
  void Moves(Foe& a, const Enemy& e, Vec2 dir, float pace, float dt);
  Walk Walks(Foe& a, const Enemy& e, Vec2 dir, float pace, float dt) const;
  int PersonFrame(const Foe& a, const Enemy& e, const Walk& walk) const;
  void PersonPose(Foe& a, const Enemy& e, Vec2 dir, const Walk& walk) const;
  void Leans(Foe& a, const Enemy& e, Vec2 dir, float dt);
  static void Scale(Foe& a, const Enemy& e, float dt);
  static void Trips(Foe& a, const Enemy& e, Vec2 dir);
  void Steps(Foe& a, const Enemy& e, const Walk& walk, float dt);
  void BossEnters(Foe& a, const Enemy& e);
  static void BossCalls(Foe& a, const Enemy& e, Vec2 dir, float t);
  void States(Foe& a, const Enemy& e, bool friendly, float dt);
  void ItemPose(Foe& a, const Enemy& e, float dt);
  void CastShadow(Foe& a, const Enemy& e);
  void Arms(Foe& a, const Enemy& e, const Ally* ally, Vec2 dir, Color edge, float dt);
  void Weapon(Foe& a, const Enemy& e, const Ally* ally, Vec2 dir);

  // === FoeColors.cpp: how they stand out from the ground
  void Colors(Foe& a, const Enemy& e, bool friendly);
  Color EdgeOf(const Foe& a, const Enemy& e) const;
  void Outline(const Foe& a, const Enemy& e, Color edge, float dt);

  BossArms& bossArms;
  Shots& shots;
  Blazes& blazes;
  Beasts beasts;
  SightLines sightLines;
  int introStep = -1;  // the last step of a boss who enters, as already shown
};

}  // namespace Dravo::View
