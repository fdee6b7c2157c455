#include <gtest/gtest.h>

#include "sim/combat/Firing.h"
#include "sim/combat/Hits.h"
#include "sim/content/Content.h"
#include "sim/enemies/Allies.h"
#include "sim/enemies/Bosses.h"
#include "sim/enemies/Target.h"
#include "sim/state/Bullet.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/trail/Rooms.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

struct Allies : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;
  Room& room = w->map->rooms[FightRoom];

  Allies() {
    Enter(*w, FightRoom);
    w->god = true;
  }
};

}  // namespace

TEST_F(Allies, EachKindFights) {
  const std::pair<AllyKind, std::function<void()>> kinds[] = {
      {AllyKind::Deputy, [&] { SummonDeputy(*w); }},
      {AllyKind::StarRider, [&] { SummonStarRider(*w); }},
      {AllyKind::Agent, [&] { SummonAgent(*w); }},
      {AllyKind::Beast, [&] { AddBeast(*w, Content::Enemy("wolf"), p.pos, 0.5f); }},
      {AllyKind::Ghost,
       [&] {
         Enemy* fallen = AddDummy(*w, p.pos + Vec2{2, 2});
         fallen->dead = true;
         RaiseGhost(*w, *fallen);
       }},
  };
  for (const auto& [kind, summon] : kinds) {
    SCOPED_TRACE(int(kind));
    w->allies.clear();
    w->enemies.clear();
    summon();
    ASSERT_EQ(w->allies.size(), 1u);
    EXPECT_EQ(w->allies[0]->kind, kind);
    Enemy* e = AddDummy(*w, p.pos + Vec2{5, -2});
    for (int i = 0; i < 10 * 60 && e->hp == e->maxHp; ++i) Step(*w, {});
    EXPECT_LT(e->hp, e->maxHp);
  }
}

TEST_F(Allies, ADeputyGoesBackToTheOffice) {
  SummonDeputy(*w);
  Ally* deputy = w->allies[0];
  HurtAlly(*w, *deputy, 9, {});
  EXPECT_FALSE(deputy->dead);
  const auto events = Step(*w, {}, 10 * 60 + 2);
  EXPECT_TRUE(deputy->dead);
  EXPECT_TRUE(CountIf<TextEvent>(events, [](const TextEvent& e) { return e.words == "Back to the office."; }));
}

TEST_F(Allies, ADoorThatShutsOnOneLetsHimInAfterAll) {
  SummonStarRider(*w);
  Ally* rider = w->allies[0];
  Step(*w, {}, 4 * 60);
  AddDummy(*w, p.pos + Vec2{3, 0});
  LockForFight(*w, room);
  const Vec2 door{float(room.doors[0].x) + 0.5f, float(room.doors[0].y) + 0.5f};
  const Vec2 inward = Normalized(room.center - door);
  for (const float away : {2.f, 6.f}) {
    SCOPED_TRACE(away);
    p.pos = door + inward * away;
    rider->pos = door;
    Step(*w, {}, 4 * 60);
    EXPECT_EQ(w->map->RoomAt(rider->pos), FightRoom);
  }
}

TEST_F(Allies, AGhostKeepsToItsRoomAndOthersFollow) {
  Enemy* fallen = AddDummy(*w, p.pos + Vec2{2, 2});
  fallen->dead = true;
  RaiseGhost(*w, *fallen);
  Ally* ghost = w->allies[0];
  Ally* wolf = AddBeast(*w, Content::Enemy("wolf"), p.pos, 0);
  Enter(*w, TreasureRoom);
  Step(*w, {}, 2);
  EXPECT_TRUE(ghost->dead);
  Step(*w, {}, 8 * 60);
  EXPECT_LT(Dist(wolf->pos, p.pos), 3);
}

// While a boss shows his card allies stand still, but a blast may still reach them.
TEST_F(Allies, TheDeadLeaveTheFieldEvenWhileAllWait) {
  AddBeast(*w, Content::Enemy("wolf"), p.pos, 0);
  w->entranceT = 1;
  HurtAlly(*w, *w->allies[0], 999, {});
  Step(*w, {});
  EXPECT_EQ(w->Check(), "");
  EXPECT_TRUE(w->allies.empty());
}

TEST_F(Allies, ABossStrikesTheAgentInAboutHalfOfItsMoves) {
  Enemy* boss = AddEnemy(*w, "boss_bandit", p.pos + Vec2{4, 0});
  SummonAgent(*w);
  int agent = 0;
  for (int move = 0; move < 400; ++move) {
    boss->move = {};
    TargetOf(*w, *boss);
    boss->move.id = move % 6;
    const Ally* choice = TargetOf(*w, *boss).ally;
    agent += choice != nullptr;
    EXPECT_EQ(TargetOf(*w, *boss).ally, choice) << "it does not change its mind in a move";
  }
  EXPECT_NEAR(agent, 200, 50);

  w->duel->target = w->duel->agent;
  w->duel->moveATickAgo = boss->move.id = 0;
  const float hp = w->duel->agent->hp;
  boss->pos = w->duel->agent->pos;
  Step(*w, {}, 3);
  EXPECT_LT(w->duel->agent->hp, hp);
}

TEST_F(Allies, CavalryTramplesOnceInHalfASecond) {
  Enemy* e = AddDummy(*w, p.pos + Vec2{3, 0});
  Trooper* trooper = w->Make<Trooper>();
  trooper->pos = e->pos - Vec2{2, 0};
  trooper->vel = {12, 0};
  trooper->life = 3;
  Bullet* b = FireBullet(*w, e->pos, {0, 1}, 1, 1, true, 5);
  Step(*w, {}, 30);
  EXPECT_EQ(e->hp, e->maxHp - 40);
  EXPECT_TRUE(b->dead);
}
