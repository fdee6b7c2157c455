#include <gtest/gtest.h>

#include "sim/combat/Hits.h"
#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/enemies/Allies.h"
#include "sim/enemies/Bosses.h"
#include "sim/enemies/Moves.h"
#include "sim/enemies/Spawning.h"
#include "sim/enemies/Voss.h"
#include "sim/enemies/VossFight.h"
#include "sim/enemies/VossScene.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

struct LastBoss : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;
  Room& room = w->map->rooms[BossRoom];

  LastBoss() {
    w->god = true;
    w->floorBoss = "boss_voss";
    w->duel->vossCrates = room.center + Vec2{0, 3};
    Enter(*w, BossRoom, false);
    p.pos = room.center + Vec2{-6, 0};
  }
  // Straight into the fight, alone.
  Enemy& Alone() {
    SpawnBoss(*w, room);
    w->boss->spawnT = 0;
    w->entranceT = 0;
    w->voss->scene = Voss::Fight;
    Enter(*w, BossRoom);
    p.pos = room.center + Vec2{-4, 0};
    return *w->boss;
  }
};

}  // namespace

TEST_F(LastBoss, MeetsThePosseAndFallsInThreePhases) {
  std::vector<SimEvent> events;
  const auto run = [&](int ticks, auto until) {
    for (int i = 0; i < ticks && !until(); ++i) {
      const auto more = Step(*w, {});
      events.insert(events.end(), more.begin(), more.end());
    }
    return until();
  };
  ASSERT_TRUE(run(40 * 60, [&] { return w->voss && w->voss->scene == Voss::Fight; }));
  EXPECT_EQ(w->voss->posse.size(), 4);
  EXPECT_EQ(PosseStanding(*w), 4);
  EXPECT_EQ(Count<TalkEvent>(events), 5) << "each rider says his line, then Voss";
  EXPECT_TRUE(w->voss->horses.empty());
  EXPECT_TRUE(room.fighting);
  for (const Ally* a : w->voss->posse) EXPECT_TRUE(room.Contains(a->pos));

  Enemy& e = *w->boss;
  for (int phase = 1; phase <= 2; ++phase) {
    ASSERT_TRUE(run(60 * 60, [&] {
      if (e.phaseRestT <= 0 && w->voss->rollT <= 0) HurtEnemy(*w, e, 1e6f);
      return e.phase == phase;
    }));
    EXPECT_FLOAT_EQ(e.hp, e.maxHp * float(3 - phase) / 3);
    EXPECT_TRUE(VossFocus(*w));
    ASSERT_TRUE(run(10 * 60, [&] { return e.phaseRestT <= 0; }));
    EXPECT_EQ(e.weaponSet, phase) << "he has his next weapon";
    EXPECT_FALSE(VossFocus(*w));
  }
  HurtAlly(*w, *w->voss->posse[0], 99, e.pos);
  EXPECT_TRUE(w->voss->posse[0]->down);
  ASSERT_TRUE(run(60 * 60, [&] {
    if (w->voss->rollT <= 0) HurtEnemy(*w, e, 1e6f);
    return e.dead;
  }));
  EXPECT_EQ(PosseStanding(*w), 4) << "they get up again";
}

// Every warning of the crossfire is followed by its volley.
TEST_F(LastBoss, CrossesHisFireTwice) {
  Enemy& e = Alone();
  BeginMove(e, Move::VCrossfire);
  int marks = 0, volleys = 0;
  for (int i = 0; i < 120 && e.move.id == Move::VCrossfire; ++i) {
    const auto events = Step(*w, {});
    marks += Count<LandingMarkEvent>(events);
    volleys += Count<EnemyShotEvent>(events);
  }
  EXPECT_EQ(marks, 2);
  EXPECT_EQ(volleys, 2);
  EXPECT_EQ(w->voss->shots, 12 - 20);
}

TEST_F(LastBoss, EveryMoveEnds) {
  Enemy& e = Alone();
  const std::pair<int, std::vector<int>> phases[] = {
      {0, {Move::VLeftRight, Move::VCrossfire, Move::VFan, Move::VRollFire, Move::VLoad}},
      {1, {Move::VBuffalo, Move::VLever, Move::VThrough, Move::VFallBack, Move::VLoad}},
      {2, {Move::VClose, Move::VWaltz, Move::VThrow, Move::VRollThrough, Move::VLunge}},
  };
  for (const auto& [phase, moves] : phases) {
    for (const int move : moves) {
      SCOPED_TRACE(move);
      e.phase = phase;
      w->voss->loadT = 1;
      w->voss->shots = 12;
      BeginMove(e, move);
      int ticks = 0;
      while (ticks < 8 * 60 && e.move.id != Move::Idle) {
        Step(*w, {});
        ++ticks;
      }
      EXPECT_LT(ticks, 8 * 60);
      EXPECT_TRUE(room.Contains(e.pos));
      EXPECT_FALSE(e.telegraph);
    }
  }
}

TEST_F(LastBoss, ShovesWhomHisRifleButtHits) {
  Enemy& e = Alone();
  e.phase = 1;
  w->god = false;
  for (const float distance : {1.5f, 4.f}) {
    p.pos = e.pos + Vec2{-distance, 0};
    p.iframes = p.pullT = 0;
    BeginMove(e, Move::VFallBack);
    bool shoved = false;
    for (int i = 0; i < 20; ++i) {
      Step(*w, {});
      shoved |= p.pullT > 0;
    }
    EXPECT_EQ(shoved, distance < 2);
    w->voss->rollT = 0;
    e.pos = room.center;
  }
}

TEST_F(LastBoss, RollsOutOfAStreakOfHitsButNotAtBay) {
  Enemy& e = Alone();
  for (const bool bay : {false, true}) {
    e.phase = bay ? 2 : 0;
    e.hp = bay ? 0.07f * e.maxHp : e.maxHp;
    e.move = {};
    e.stateT = 5;
    w->voss->rollCd = w->voss->rollT = 0;
    for (int i = 0; i < 3; ++i) HurtEnemy(*w, e, 1);
    Step(*w, {}, 2);
    EXPECT_EQ(w->voss->rollT > 0, !bay);
    const float hp = e.hp;
    HurtEnemy(*w, e, 1);
    EXPECT_EQ(e.hp == hp, !bay) << "nothing hits him while he rolls";
  }
}

TEST_F(LastBoss, HisFanFollowsThePlayer) {
  Enemy& e = Alone();
  e.pos = room.center + Vec2{5, 0};
  BeginMove(e, Move::VFan);
  while (w->bullets.size() < 2) Step(*w, {});
  p.pos = e.pos + Vec2{0, -5};
  while (e.move.id == Move::VFan) Step(*w, {});
  EXPECT_LT(AngleBetween(w->bullets.back()->vel, p.pos - e.pos), 45) << "half the fan is 35 degrees";
}

TEST_F(LastBoss, NobodyFallsOnceHeIsDead) {
  Enemy& e = Alone();
  Ally* deputy = AddBeast(*w, Content::Enemy("wolf"), e.pos + Vec2{-1.4f, 0.5f}, 0);
  deputy->kind = AllyKind::Posse;
  w->voss->posse = {deputy};
  deputy->hp = 1;
  e.phase = 2;
  w->god = false;
  p.st->locket = true;
  p.hp = 1;
  p.armor = 0;
  p.pos = e.pos + Vec2{-1.4f, 0};
  BeginMove(e, Move::VClose);
  for (int i = 0; i < 120 && !e.dead; ++i) Step(*w, {});
  EXPECT_TRUE(e.dead);
  EXPECT_FALSE(deputy->down);
}

TEST_F(LastBoss, ThrowsHisKnifeWhereHeCanFetchIt) {
  Enemy& e = Alone();
  e.phase = 2;
  e.pos = room.center + Vec2{5, 0};
  p.pos = room.center + Vec2{-1, 0};
  // Behind the player: a gap for the knife, but not for him.
  for (const float y : {-1.5f, 0.3f}) {
    Prop* rock = w->Make<Prop>();
    rock->pos = room.center + Vec2{-3, y};
    rock->half = {1.5f, 0.5f};
    rock->destructible = false;
  }
  BeginMove(e, Move::VThrow);
  while (e.move.id == Move::VThrow) Step(*w, {});
  const Vec2 knife = w->voss->spot;
  while (e.move.id == Move::VFetch) Step(*w, {});
  EXPECT_LT(Dist(e.pos, knife), 0.6f);
}

TEST_F(LastBoss, FetchesHisNextWeaponAndFightsOn) {
  for (const bool heldUp : {false, true}) {
    w->enemies.clear();
    Enemy& e = Alone();
    e.pos = room.center + Vec2{4, -3};
    BeginVossPhase(*w, e);
    std::vector<SimEvent> events;
    for (int i = 0; i < 9 * 60; ++i) {
      if (heldUp) e.pos = room.center + Vec2{4, -3};
      const auto more = Step(*w, {});
      events.insert(events.end(), more.begin(), more.end());
    }
    EXPECT_EQ(Count<PropBreakEvent>(events), 1);
    EXPECT_LE(e.phaseRestT, 0) << heldUp;
  }
}
