/*
 * Lets bullets fly through a small world and checks what they hit, how they turn back and when
 * they end. Fire() of the Flight fixture makes a single bullet that a test can still alter, and
 * Fly() then runs only the bullet update, tick by tick. What is dead stays in its list until
 * Sweep() is called, so a bullet can be looked at after its end. Hits on the player and on other
 * things are read from the events, which pile up unless a test clears them.
 */
#include <gtest/gtest.h>

#include "sim/combat/Firing.h"
#include "sim/combat/Flight.h"
#include "sim/combat/Hazards.h"
#include "sim/combat/Kills.h"
#include "sim/content/Content.h"
#include "sim/content/Missile.h"
#include "sim/content/Stats.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Hazard.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

struct Flight : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;
  const Vec2 start = p.pos;

  Flight() { *p.st = {}; }
  Bullet& Fire(Vec2 from, Vec2 dir, float speed, bool enemy, float life = 2) {
    return *FireBullet(*w, from, dir, speed, 5, enemy, life);
  }
  void Fly(int ticks = 1) {
    for (int i = 0; i < ticks; ++i) UpdateBullets(*w, World::DT);
  }
  int Hits() const { return Count<PlayerHurtEvent>(w->events); }
};

constexpr float WallX = 2;  // the room's left wall

}  // namespace

TEST_F(Flight, ABulletBouncesAsOftenAsItMayAndThenDies) {
  Bullet& b = Fire({WallX + 0.3f, 6}, {-1, 0.5f}, 10, false);
  b.flight.bounce = 1;
  // A tick is a sixtieth of a second. The bullet nears the wall by about 0.15 a tick, so three
  // ticks cover the 0.3 to it.
  Fly(3);
  EXPECT_GT(b.vel.x, 0);
  EXPECT_GT(b.vel.y, 0);
  EXPECT_GE(b.pos.x, WallX);
  // Sends the bullet at the wall again with its one bounce used up.
  b.vel.x = -b.vel.x;
  Fly(4);
  EXPECT_TRUE(b.dead);
  EXPECT_EQ(Count<RicochetEvent>(w->events), 1);
  EXPECT_EQ(Find<HitThingEvent>(w->events)->on, HitThingEvent::Dirt);

  Bullet& powder = Fire({WallX + 0.3f, 6}, {-1, 0}, 10, false);
  powder.flight.bounce = 1;
  powder.impact.explode = powder.impact.powder = true;
  // Three ticks cover 0.5, enough to reach the wall once. Powder goes off there although it has a
  // bounce left.
  Fly(3);
  EXPECT_TRUE(powder.dead);
  EXPECT_EQ(Count<ExplosionEvent>(w->events), 1);
}

TEST_F(Flight, SlowMotionHoldsUpOnlyWhatEnemiesFire) {
  w->enemyTimeScale = 0.35f;
  // Cancels the 0.9 that enemy bullets are slowed by when fired, so that both bullets start at 6.
  p.st->enemyBulletSpeed = 1 / 0.9f;
  Bullet &theirs = Fire({5, 4}, {1, 0}, 6, true), &ours = Fire({5, 11}, {1, 0}, 6, false);
  Fly(10);
  // Ten ticks at speed 6 are 1 tile, and at 0.35 of the time they are 0.35 of a tile.
  EXPECT_NEAR(theirs.pos.x, 5 + 0.35f, 0.001f);
  EXPECT_NEAR(ours.pos.x, 5 + 1, 0.001f);
  // Life runs down at the slowed pace as well, so slow motion does not shorten the range.
  EXPECT_NEAR(theirs.life, 2 - 0.35f / 6, 0.001f);
}

TEST_F(Flight, WhatSplitsFliesOnInTheSameTick) {
  Bullet& b = Fire({WallX + 0.05f, 8}, {-1, 0}, 6, true);
  b.flight.split = 5;
  // The wall is 0.05 away and a tick covers more than that, so the split happens in this very
  // tick. The spent bullet keeps index 0 and its five splinters follow.
  Fly();
  ASSERT_EQ(w->bullets.size(), 6u);
  EXPECT_TRUE(b.dead);
  for (size_t i = 1; i < 6; ++i) EXPECT_LT(w->bullets[i]->life, 2.6f);

  w->boss = AddEnemy(*w, "boss_bandit", {5, 5});
  // Puts the player in the way of a splinter. Fire() names no owner, so the blame has to fall on
  // the boss.
  p.pos = w->bullets[1]->pos;
  Fly(6);
  EXPECT_EQ(w->lastHurtBy, "boss_bandit") << "splinters are the boss's doing";
}

// What a bullet does to the player who stands, rolls or wears the right glove.
TEST_F(Flight, HurtsThePlayerUnlessHeRollsOrIsProtected) {
  const Vec2 near = Torso(p) - Vec2{0.5f, 0};
  // Starts each case afresh: old bullets, events and timers go, a bullet is fired at the torso
  // from half a tile away, and prepare may then change the bullet or the player before six ticks
  // pass. Changes to the stats last into later cases. The bullet returned is gone with the next
  // call, so it must be looked at before that.
  const auto meet = [&](auto prepare) -> Bullet& {
    w->bullets.clear();
    w->events.clear();
    p.iframes = p.rollT = p.rootT = 0;
    Bullet& b = Fire(near, {1, 0}, 12, true);
    prepare(b);
    Fly(6);
    return b;
  };
  EXPECT_TRUE(meet([](Bullet& b) { b.impact.hurt = 2; }).dead);
  EXPECT_EQ(Find<PlayerHurtEvent>(w->events)->halves, 2);

  // With wait set and the bullet lying on the player, it takes 1 half where the flying one above
  // took its full 2.
  EXPECT_TRUE(meet([&](Bullet& b) {
                b.impact.hurt = 2;
                b.flight.wait = 1;
                b.pos = Torso(p);
              }).dead);
  EXPECT_EQ(Find<PlayerHurtEvent>(w->events)->halves, 1);

  const auto roll = [&](Bullet&) {
    p.rollTotal = 0.4f;
    p.rollT = 0.3f;
    p.rollDir = {-1, 0};
  };
  EXPECT_FALSE(meet(roll).dead);
  EXPECT_EQ(Hits(), 0);

  // A bullet that roots is used up and holds the player, but does not hurt him.
  EXPECT_TRUE(meet([](Bullet& b) { b.impact.root = true; }).dead);
  EXPECT_EQ(Hits(), 0);
  EXPECT_GT(p.rootT, 0);

  p.st->glove = true;
  const Bullet& back = meet(roll);
  EXPECT_FALSE(back.enemy);
  // Thrown back it belongs to the player and flies left, faster than the 12 it was fired with.
  EXPECT_LT(back.vel.x, -13.9f);

  w->boss = AddEnemy(*w, "boss_bandit", p.pos + Vec2{5, 0});
  const Bullet& pickaxe = meet([&](Bullet& b) {
    roll(b);
    b.flight.course = Course::Returns;
    b.flight.homeward = b.flight.throughWalls = true;
  });
  EXPECT_FALSE(pickaxe.enemy);
  EXPECT_FALSE(pickaxe.dead) << "on its way home it is thrown back like any other";
}

TEST_F(Flight, ABodyInFrontOfACrateIsHitBeforeTheCrate) {
  Prop* crate = w->Make<Prop>();
  crate->pos = {8, 5};
  Fire({7, 5}, {1, 0}, 12, false);
  Fly(6);
  // Shows that this line of fire does strike the crate, so that the second shot can miss it only
  // because of the body.
  EXPECT_LT(crate->hp, 10);

  crate->hp = 10;
  const Enemy* e = AddDummy(*w, {7.9f, 4.55f});
  Fire({7, 5}, {1, 0}, 12, false);
  Fly(6);
  EXPECT_EQ(crate->hp, 10);
  EXPECT_LT(e->hp, e->maxHp);
}

TEST_F(Flight, NothingUndergroundStopsABullet) {
  Enemy* e = AddDummy(*w, {8, 5});
  e->hidden = true;
  const Bullet& b = Fire({7, 5.4f}, {1, 0}, 12, false);
  Fly(10);
  // Ten ticks at 0.2 each lead from 7 to 9, so the bullet was not held up on its way.
  EXPECT_GT(b.pos.x, 8.9f);
  EXPECT_EQ(e->hp, e->maxHp);
}

TEST_F(Flight, ABoomerangComesHomeAndAHarpoonBringsItsCatch) {
  p.aim = {1, 0};
  Enemy* e = AddDummy(*w, p.pos + Vec2{3, 0});
  e->ails.stun = 0;
  for (const std::string_view id : {"pickaxe", "harpoon"}) {
    SCOPED_TRACE(id);
    p.weapons = {WeaponInst(Content::Weapon(id))};
    Shoot(*w, p.Weapon(), 1);
    float farthest = 0;
    for (int i = 0; i < 200 && !w->bullets.empty(); ++i) {
      Fly();
      // Read before the sweep, while a bullet that came home in this tick is still in the list.
      farthest = std::max(farthest, Dist(w->bullets[0]->pos, p.pos));
      w->Sweep(w->bullets);
    }
    EXPECT_TRUE(w->bullets.empty());
    EXPECT_GT(farthest, 3);
  }
  EXPECT_GT(e->ails.reelT, 0);
}

TEST_F(Flight, FireTrailsLieEveryFewStepsAndNeverHurtTheShooter) {
  p.weapons = {WeaponInst(Content::Weapon("prairiefire"))};
  p.pos = {4, 8};
  p.aim = {1, 0};
  Shoot(*w, p.Weapon(), 0);
  Fly(30);
  ASSERT_GE(w->hazards.size(), 5u);
  for (size_t i = 1; i < w->hazards.size(); ++i) {
    const float gap = w->hazards[i]->pos.x - w->hazards[i - 1]->pos.x;
    EXPECT_GE(gap, 0.8f);
    EXPECT_LT(gap, 1);
  }
  // Puts the player into his own fire, and the hazards are then updated by hand because Fly() does
  // not do it.
  p.pos = w->hazards[2]->pos;
  UpdateHazards(*w, World::DT);
  EXPECT_EQ(Hits(), 0);
}

// Bullets outlive who fired them and whom they hit, and so do the marks that they leave.
TEST_F(Flight, ShootersAndTargetsMayDieWhileBulletsFly) {
  p.st->vengeance = p.st->splinters = p.st->judgement = true;
  p.weapons = {WeaponInst(Content::Weapon("harpoon"))};
  for (int round = 0; round < 20; ++round) {
    Enemy* shooter = AddDummy(*w, p.pos + Vec2{4, 0}, 20);
    Enemy* other = AddDummy(*w, p.pos + Vec2{5, 0}, 20);
    Fire(p.pos + Vec2{3, 0.45f}, {-1, 0}, 9, true).owner = shooter;
    p.aim = {1, 0};
    p.iframes = 0;
    p.Weapon().mag = 1;
    Shoot(*w, p.Weapon(), 0);
    // The enemy bullet has 3 tiles to go and covers at most 1.2 in eight ticks, so its shooter
    // dies while it is in the air.
    Fly(8);
    Kill(*w, *shooter, nullptr);
    Kill(*w, *other, nullptr);
    w->Sweep(w->enemies);
    for (int i = 0; i < 60; ++i) {
      Fly();
      w->Sweep(w->bullets);
    }
    // A bullet that arrives after the death of its shooter must not leave a mark on him.
    EXPECT_FALSE(shooter->ails.vengeUntil > 0);
  }
  // Makes sure over all rounds that some enemy bullets did reach the player, or the case would not
  // have been tried.
  EXPECT_GT(Hits(), 0);
}

// Who is underground draws neither shots nor ropes.
TEST_F(Flight, OnlyWhoCanBeHitIsSought) {
  Enemy* under = AddDummy(*w, p.pos + Vec2{2, 1});
  under->hidden = true;
  // The hidden one is the nearer of the two, so it has to be passed over both when alone and
  // beside a visible one.
  EXPECT_EQ(NearestEnemy(*w, p.pos, 9), nullptr);
  Enemy* seen = AddDummy(*w, p.pos + Vec2{4, -1});
  EXPECT_EQ(NearestEnemy(*w, p.pos, 9), seen);
}
