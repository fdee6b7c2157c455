/*
 * Checks how enemies fight: that they warn before they attack, find a way or a line of fire, and
 * hurt the right people with traps, fuses and collisions. The fixture puts a player in god mode
 * into the fight room; tests that measure his wounds turn that off first. Enemies are placed by
 * hand, often with their state or timers already set, so that a test need not wait for chance to
 * bring the moment about. Step then runs whole ticks, sixty to a second, and returns their events,
 * which the tests count.
 */
#include <gtest/gtest.h>
#include <set>

#include "sim/combat/Firing.h"
#include "sim/combat/Hits.h"
#include "sim/content/Missile.h"
#include "sim/content/Stats.h"
#include "sim/enemies/Brains.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/enemies/Kits.h"
#include "sim/enemies/Target.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/trail/Rooms.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

struct Fight : testing::Test {
  // Has to come before p and room, which refer into it: members are initialised in the order of
  // their declaration.
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;
  Room& room = w->map->rooms[FightRoom];

  Fight() {
    Enter(*w, FightRoom);
    w->god = true;
  }
  // A wall of tiles in the fight room, from the bottom up to a gap of three tiles.
  void Wall(int x) {
    for (int y = room.rect.y; y < room.rect.y + room.rect.h - 3; ++y) w->map->Set(x, y, Tile::Wall);
  }
};

}  // namespace

// One of each kind attacks in its own way, and shows it first.
TEST_F(Fight, EveryBrainWarnsAndAttacks) {
  const struct {
    const char* id;
    // The Count of the event that marks the attack. TelegraphEvent stands for kinds that have no
    // such event, and the loop below treats them differently.
    int (*attacks)(const std::vector<SimEvent>&);
    int bullets;
    Missile missile;
    int bombs;
    float blast = 0;  // its radius
  } cases[] = {
      {"bandit", Count<EnemyShotEvent>, 1, {}, 0},
      {"trapper", Count<EnemyShotEvent>, 1, {}, 0},
      {"shotgunner", Count<EnemyShotEvent>, 6, {}, 0},
      {"rifleman", Count<EnemyShotEvent>, 1, {}, 0},
      {"gatlinggunner", Count<EnemyShotEvent>, 1, {}, 0},
      {"foreman", Count<EnemyShotEvent>, 1, {}, 0},
      {"cardsharp", Count<ThrowEvent>, 3, Missile::Card, 0},
      {"rustler", Count<ThrowEvent>, 1, Missile::Bola, 0},
      {"cannoncrew", Count<EnemyShotEvent>, 0, {}, 2},
      {"dynamiter", Count<TelegraphEvent>, 0, {}, 1},
      {"torcher", Count<TelegraphEvent>, 0, {}, 1},
      {"bodyguard", Count<SlamEvent>, 14, {}, 0},
      {"wolf", Count<BiteEvent>, 0, {}, 0},
      {"cougar", Count<BiteEvent>, 0, {}, 0},
      {"vulture", Count<BiteEvent>, 0, {}, 0},
      {"powderkid", Count<ExplosionEvent>, 0, {}, 0, 1.9f},
      {"shopkeeper", Count<EnemyShotEvent>, 5, {}, 0},
      {"streetthug", Count<TelegraphEvent>, 0, {}, 0},
  };
  std::set<Brain> tried;
  for (const auto& c : cases) {
    SCOPED_TRACE(c.id);
    w->enemies.clear();
    w->bullets.clear();
    w->bombs.clear();
    const Enemy& enemy = *AddEnemy(*w, c.id, p.pos + Vec2{5.5f, 1});
    tried.insert(enemy.def->brain);
    bool warned = false, attacked = false;
    for (int tick = 0; tick < 20 * 60 && !attacked; ++tick) {
      const auto events = Step(*w, {});
      // Updated before the attack is judged, so a warning in the same tick is enough, but an
      // attack without any does not count.
      warned |= Count<TelegraphEvent>(events) > 0;
      const bool byHand = enemy.state == Enemy::Rush;
      // Comparing the function pointers picks out the rows with TelegraphEvent. For them the
      // warning alone proves nothing, so a rush or a bomb in the air has to follow it.
      attacked = warned && (c.attacks == Count<TelegraphEvent> ? byHand || !w->bombs.empty() : c.attacks(events) > 0);
      if (!attacked) continue;
      // Counted in the tick of the first attack: of a burst only one bullet is out by then, of the
      // shotgunner's volley all six.
      EXPECT_EQ(int(w->bullets.size()), c.bullets);
      EXPECT_FLOAT_EQ(c.blast > 0 ? Find<ExplosionEvent>(events)->radius : 0, c.blast);
      EXPECT_EQ(int(w->bombs.size()), c.bombs);
      // Rows with plain bullets stop at the first half, which keeps back() from being called on an
      // empty list.
      EXPECT_TRUE(c.missile == Missile::Bullet || w->bullets.back()->missile == c.missile);
    }
    EXPECT_TRUE(warned && attacked);
  }
  for (int brain = 0; brain < int(Brain::Count); ++brain) {
    // A brain passes if it has a kit or if a row above has tried it. A new one with neither fails
    // here until a row is added.
    EXPECT_TRUE(KitOf(Brain(brain)) || tried.contains(Brain(brain)))
        << "nobody with brain " << brain << " is tried here";
  }
}

TEST_F(Fight, WalkersGoRoundAWall) {
  // The gap is at the top, while both stand four below the centre on either side. The straight way
  // is shut, so each walker has to go up and round within 15 seconds.
  Wall(int(room.center.x) + 2);
  p.pos = room.center + Vec2{-3, -4};
  for (const char* id : {"wolf", "bodyguard", "bison"}) {
    SCOPED_TRACE(id);
    Enemy* e = AddEnemy(*w, id, room.center + Vec2{6, -4});
    int tick = 0;
    while (tick < 15 * 60 && Dist(e->pos, p.pos) > 2.5f) {
      Step(*w, {});
      ++tick;
    }
    EXPECT_LT(tick, 15 * 60);
    w->enemies.clear();
  }
}

// As the eye sees it, his torso lies on the crate then.
TEST_F(Fight, ACrateCoversWhoLeansAgainstItFromBehindOnly) {
  w->god = false;
  const Prop* crate = AddRock(*w, room.center, {0.45f, 0.35f});
  AddRock(*w, crate->pos + Vec2{0.95f, 0}, {0.45f, 0.35f});  // a row of them hides him no better
  // As close below the crate as he can stand: props stop him at PropShare of his radius, and 0.02
  // keeps him from touching.
  const Vec2 below = crate->pos - Vec2{0, crate->half.y + World::PropShare * p.r + 0.02f};
  const struct {
    Vec2 at, from;  // the rider, and where the shot comes from
    bool hits;
  } cases[] = {
      {below, {0, -4}, true},
      {below, {-4, 0}, true},
      {below, {4, 0}, true},
      {below, {0, 5}, false},
      {below, {-3, 4}, false},
      {crate->pos + Vec2{0, 0.8f}, {0, 4}, true},
      {crate->pos + Vec2{0, 0.8f}, {0, -5}, false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.from.x << ", " << c.from.y);
    p.pos = c.at;
    p.hp = p.maxHp;
    p.iframes = 0;
    Enemy* e = AddDummy(*w, p.pos + c.from);
    // Sight and shot are tested from the same spot and must agree, or enemies would fire at
    // someone they cannot hit, or hold back from someone they can.
    EXPECT_EQ(SeesTarget(*w, *e, {.pos = p.pos, .vel = {}}), c.hits);
    FireBullet(*w, Torso(*e), Normalized(-c.from), 12, 1, true, 1);
    Step(*w, {}, 40);
    EXPECT_EQ(p.hp < p.maxHp, c.hits) << "what is seen is hit";
    e->dead = true;
  }
}

TEST_F(Fight, AShotThatFliesElsewhereKnowsOfNoLeaning) {
  const Prop* crate = AddRock(*w, room.center, {0.45f, 0.35f});
  p.pos = crate->pos - Vec2{0, crate->half.y + World::PropShare * p.r + 0.02f};
  const Prop* other = AddRock(*w, room.center + Vec2{0, 3}, {0.45f, 0.35f});
  // This crate reaches 0.35 above and below its middle, so shots at 0.25 strike it and those at
  // 0.6 pass. That the player leans against the other crate must change nothing.
  const std::pair<float, bool> heights[] = {{-0.6f, false}, {-0.25f, true}, {0.25f, true}, {0.6f, false}};
  for (const auto& [height, stopped] : heights) {
    const Bullet* shot = FireBullet(*w, other->pos + Vec2{-2, height}, {1, 0}, 8, 1, true, 9);
    Step(*w, {}, 40);
    EXPECT_EQ(shot->dead, stopped) << height;
  }
}

TEST_F(Fight, WhoShootsLooksForALineOfFire) {
  for (const char* id : {"bandit", "shotgunner", "rifleman", "gatlinggunner", "cardsharp", "rustler"}) {
    SCOPED_TRACE(id);
    w->enemies.clear();
    p.pos = room.center + Vec2{0, -1.5f};
    AddEnemy(*w, id, room.center + Vec2{0, 1.5f});
    // Laid only once, as the loop clears the enemies but not the props. It lies right between the
    // two, who stand 3 apart, and reaches 2.5 to each side.
    if (w->props.empty()) AddRock(*w, room.center, {2.5f, 0.4f});
    int tick = 0;
    while (tick < 12 * 60 && Count<TelegraphEvent>(Step(*w, {})) == 0) ++tick;
    EXPECT_LT(tick, 12 * 60);
  }
}

TEST_F(Fight, BirdsDoNotLeaveALockedRoom) {
  LockForFight(*w, room);
  Enemy* bird = AddEnemy(*w, "vulture", room.center + Vec2{7, 3});
  // With the player outside, the bird has a reason to leave, and only the lock holds it back.
  p.pos = w->map->rooms[ShopRoom].center;
  Step(*w, {}, 10 * 60);
  EXPECT_FALSE(Strayed(*w, *bird, bird->pos));
  EXPECT_LT(bird->pos.x, float(room.rect.x + room.rect.w + 1));
}

TEST_F(Fight, ABurstIsAimedShotByShot) {
  Enemy* e = AddEnemy(*w, "bandit", p.pos + Vec2{6, 0});
  e->state = Enemy::Attack;
  // State and shotsLeft set by hand skip the warning, so the first of the three shots leaves in
  // the next tick.
  e->gunman.shotsLeft = 3;
  Step(*w, {});
  ASSERT_EQ(w->bullets.size(), 1u);
  // Had the whole burst been aimed at once, the last bullet would still fly along the line of the
  // first.
  p.pos.y -= 4;
  Step(*w, {}, 21);
  ASSERT_EQ(w->bullets.size(), 3u);
  EXPECT_LT(w->bullets.back()->vel.y, w->bullets.front()->vel.y - 1);
  EXPECT_EQ(e->state, 0);
}

TEST_F(Fight, AChargeIntoAWallDazes) {
  for (const bool wall : {true, false}) {
    Enemy* e = AddEnemy(*w, "drunk", room.center + Vec2{wall ? 6.f : -4.f, 3});
    e->state = Enemy::Rush;
    e->stateT = 0.6f;
    e->heading = {1, 0};
    // The charge lasts 0.6 seconds, or 36 ticks, so after 38 it is over in both cases; only the
    // one that met the wall leaves a stun.
    Step(*w, {}, 38);
    EXPECT_EQ(e->ails.stun > 0, wall);
    EXPECT_EQ(e->state, 0);
  }
  // A stampeding beast is gone, and counts for nothing.
  Enemy* bison = AddEnemy(*w, "bison", room.center + Vec2{5, -3});
  bison->state = Enemy::Rush;
  bison->runsThrough = true;
  bison->stateT = 2;
  bison->heading = {1, 0};
  Step(*w, {}, 60);
  EXPECT_TRUE(bison->dead);
  EXPECT_EQ(w->run.kills, 0);
}

TEST_F(Fight, NobodyIsThrownIntoASlantedWall) {
  const int left = int(room.center.x);
  // Each column is one tile higher than the one to its left, a slope of 45 degrees. The throw of
  // {9, -9} meets it at a right angle.
  for (int x = left; x < room.rect.x + room.rect.w; ++x) {
    for (int y = room.rect.y; y < x - left + 4; ++y) w->map->Set(x, y, Tile::Wall);
  }
  for (int i = 0; i < 10; ++i) {
    Enemy* e = AddDummy(*w, room.center + Vec2{0.1f * float(i), 2});
    e->vel = {9, -9};
    Step(*w, {}, 60);
    // The one percent less allows for a body that just touches the wall.
    EXPECT_FALSE(w->terrain->outline.CutsOff(e->pos, 0.99f * e->r)) << i;
    e->dead = true;
  }
}

TEST_F(Fight, AnOfficerCallsHelpOnceAndOnlyInLargeRooms) {
  for (const size_t cells : {1u, 2u}) {
    w->enemies.clear();
    room.cells.resize(cells);
    AddEnemy(*w, "foreman", p.pos + Vec2{6, 0});
    Enemy* man = AddEnemy(*w, "bandit", p.pos + Vec2{6, 2});
    const auto events = Step(*w, {}, 15 * 60);
    EXPECT_GE(Count<OrderEvent>(events), 2);
    // Two were put in. With two cells, two more come, and they come once: at least two orders are
    // given, but another call would bring the number above four.
    EXPECT_EQ(w->enemies.size(), cells == 1 ? 2u : 4u);
    EXPECT_GT(man->rally, -1);
  }
}

TEST_F(Fight, WhoLooksForALineOfFireStillGivesOrdersAndLaysTraps) {
  AddRock(*w, p.pos + Vec2{3, 0}, {0.2f, 5});
  constexpr float longUnseen = 9;
  Enemy* officer = AddEnemy(*w, "foreman", p.pos + Vec2{6, 0});
  Enemy* trapper = AddEnemy(*w, "trapper", p.pos + Vec2{6, 2});
  // Both have been without a view long enough to be looking for a line of fire when the single
  // tick below runs. The order and the trap must come in that tick all the same.
  officer->unseenT = trapper->unseenT = longUnseen;
  trapper->gunman.sinceBurst = 200;
  EXPECT_EQ(Count<OrderEvent>(Step(*w, {})), 1);
  EXPECT_EQ(w->hazards.size(), 1u);
}

TEST_F(Fight, ABomberStrikesOnlyByHisOwnFuse) {
  const struct {
    const char* what;
    bool fuse, decoy;
    int most;  // half hearts; a grown one may take one more by a blow of his own
  } cases[] = {
      {"his fuse", true, false, 3},
      {"a shot", false, false, 2},
      {"a shot, beside a decoy", false, true, 2},
  };
  w->god = false;
  p.maxHp = 20;
  for (const auto& c : cases) {
    int most = 0;
    // The extra half heart is a matter of chance, so the worst of twelve tries is compared. Health
    // of 20 is far more than one blast takes.
    for (int i = 0; i < 12; ++i) {
      p.hp = 20;
      p.iframes = 0;
      p.decoyPos = p.pos + Vec2{1, 1};
      p.decoyT = c.decoy ? 9 : 0;
      Enemy* kid = AddEnemy(*w, "powderkid", p.pos + Vec2{1, 0});
      kid->alert = 0;
      kid->grown = true;
      if (c.fuse) {
        // Shorter than one tick, so the fuse burns down in the step that follows.
        EnterTelegraph(*w, *kid, 0.01f);
        Step(*w, {});
      } else {
        // Shot dead, the kid goes off within this call, and no tick is needed. A decoy draws only
        // what is meant for it, so this blast costs the player 2 even with one beside him.
        HurtEnemy(*w, *kid, 999);
      }
      ASSERT_TRUE(kid->dead);
      most = std::max(most, 20 - p.hp);
    }
    EXPECT_EQ(most, c.most) << c.what;
  }
}

TEST_F(Fight, AFuseThatReachesNobodyIsLitAnyway) {
  Enemy* e = AddEnemy(*w, "powderkid", room.center + Vec2{7, 4});
  p.pos = room.center + Vec2{-7, -5};
  // A cage that it cannot leave.
  for (const Vec2 off : {Vec2{-1.2f, 0}, Vec2{0, -1.2f}})
    AddRock(*w, e->pos + off, off.x < 0 ? Vec2{0.2f, 3} : Vec2{3, 0.2f});
  // Nothing happens for 410 ticks, and the next 50 bring the blast: the fuse is lit after about
  // seven seconds, even with the player out of reach.
  Step(*w, {}, 7 * 60 - 10);
  EXPECT_FALSE(e->dead);
  EXPECT_TRUE(Find<ExplosionEvent>(Step(*w, {}, 50)));
  EXPECT_TRUE(e->dead);
}

TEST_F(Fight, ABurnHurtsMoreEachTimeAndThenGoesOut) {
  Enemy* e = AddDummy(*w, p.pos + Vec2{6, 0}, 1000);
  e->ails.burn = 1;
  std::vector<float> hits;
  for (int i = 0; i < 4 * 60; ++i) {
    const float before = e->hp;
    Step(*w, {});
    if (e->hp < before) hits.push_back(before - e->hp);
  }
  // One burn costs 30 in five steps. Comparing floats exactly works here, since whole numbers this
  // small are not rounded.
  EXPECT_EQ(hits, (std::vector<float>{2, 4, 6, 8, 10}));
  EXPECT_EQ(e->ails.burn, 0);
}

TEST_F(Fight, WhoIsThrownIntoAnotherHurtsBoth) {
  Enemy* thrown = AddDummy(*w, p.pos + Vec2{3, 0}, 1000);
  Enemy* other = AddDummy(*w, p.pos + Vec2{5, 0}, 1000);
  // This short stun runs out within the 30 ticks, so what is left of it at the end must come from
  // the collision.
  other->ails.stun = 0.1f;
  thrown->vel = {14, 0};
  thrown->ails.slamT = 1;
  thrown->ails.slamDmg = 30;
  const auto events = Step(*w, {}, 30);
  EXPECT_EQ(Count<MeleeHitEvent>(events), 1);
  EXPECT_LE(thrown->hp, 970);
  EXPECT_LE(other->hp, 970);
  EXPECT_GT(other->ails.stun, 0);
}

TEST_F(Fight, TheLassoPullsMenAndOnlyHoldsBosses) {
  Enemy* man = AddEnemy(*w, "bandit", p.pos + Vec2{6, 0});
  Enemy* boss = AddEnemy(*w, "boss_bandit", p.pos + Vec2{-6, 0});
  man->ails.ropeT = boss->ails.ropeT = 0.1f;
  Step(*w, {}, 60);
  EXPECT_NEAR(Dist(man->pos, p.pos), 0.9f, 0.2f);
  EXPECT_GT(Dist(boss->pos, p.pos), 5);
  EXPECT_GT(man->ails.stun, 1);
}

TEST_F(Fight, ARobbedKeeperLosesHisStockBitByBit) {
  Enemy* keeper = AddEnemy(*w, "shopkeeper", p.pos + Vec2{5, 0});
  // No hit is dealt. The next tick has to find the health at half and drop the goods owed for it,
  // so the loss of stock follows his health.
  keeper->hp = 0.5f * keeper->maxHp;
  p.pos = room.center + Vec2{-7, -5};
  Step(*w, {});
  int coins = 0, goods = 0;
  for (const Pickup* k : w->pickups) (k->kind == PickupKind::Coin ? coins : goods) += 1;
  EXPECT_EQ(coins, 25);
  EXPECT_EQ(goods, 1);
}

TEST_F(Fight, ATrapSparesWhoLaysIt) {
  Enemy* e = AddEnemy(*w, "trapper", room.center + Vec2{5, 0});
  Enemy* other = AddDummy(*w, e->pos + Vec2{0, 4});
  e->ails.blind = 1e9f;
  e->gunman.sinceBurst = 200;
  Step(*w, {});
  ASSERT_EQ(w->hazards.size(), 1u);
  const Vec2 trap = w->hazards[0]->pos;
  Step(*w, {}, 3 * 60);
  EXPECT_EQ(e->hp, e->maxHp);
  EXPECT_FALSE(w->hazards[0]->sprung);

  e->pos = trap + Vec2{3, 0};
  e->ails.stun = 1e9f;
  // This tick away from the trap is needed: it spares its layer until he has left it once. Put
  // straight back, he would still go unharmed.
  Step(*w, {});
  e->pos = trap;
  Step(*w, {});
  EXPECT_LT(e->hp, e->maxHp) << "once he has left it, it is a trap like any other";
  EXPECT_EQ(other->hp, other->maxHp);
}

// A hat draws their eyes, not the ropes that the player holds.
TEST_F(Fight, TheCatchComesToThePlayerNotToHisHat) {
  p.decoyPos = room.center + Vec2{5, 4};
  p.decoyT = 9;
  p.pos = room.center + Vec2{-5, 0};
  p.aim = {1, 0};
  Enemy* roped = AddEnemy(*w, "bandit", room.center + Vec2{0, 2});
  Enemy* reeled = AddEnemy(*w, "bandit", room.center + Vec2{0, -2});
  roped->ails.ropeT = 0.1f;
  reeled->ails.reelT = 0.9f;
  Step(*w, {}, 30);
  EXPECT_LT(Dist(roped->pos, p.pos), 1.5f);
  EXPECT_LT(Dist(reeled->pos, p.pos), 1.5f);

  w->enemies.clear();
  // The decoy is still up, yet the pelt has to hurt whoever is close to the player himself.
  p.st->bearPelt = true;
  Enemy* near = AddEnemy(*w, "bandit", p.pos + Vec2{0.5f, 0});
  Step(*w, {});
  EXPECT_LT(near->hp, near->maxHp);
}
