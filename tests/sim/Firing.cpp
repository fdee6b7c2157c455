/*
 * Fires the player's weapons in a small world and checks the bullets, events, cooldowns and random
 * draws that come of it. The Firing fixture starts from blank stats, and its Shoot() empties the
 * bullets and events before each shot, so what is found afterwards belongs to the last one.
 * Magazines, buffs, hazards and cards are not emptied there, which is how some tests work their
 * way to a last round, a fifth card or a second trap. Poker hands are also named straight from
 * lists of cards.
 */
#include <gtest/gtest.h>
#include <map>

#include "sim/combat/CardsAndTraps.h"
#include "sim/combat/Firing.h"
#include "sim/combat/Kills.h"
#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/player/Trigger.h"
#include "sim/state/Buffs.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Hazard.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

struct Firing : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;

  Firing() {
    *p.st = {};
    // A chance below zero, so that a crit in these tests has to come from a special round or a
    // buff.
    p.st->crit = -1;
  }
  // The bullets of one shot.
  std::vector<Bullet*> Shoot(float charge = 0) {
    w->bullets.clear();
    w->events.clear();
    // The full name is needed because the member Shoot hides the function of the same name.
    Dravo::Sim::Shoot(*w, p.Weapon(), charge);
    return w->bullets.All();
  }
  // Counts the draws by replaying them: a second generator is set to the state saved before the
  // shot and stepped until it has the state of the world's. If it never gets there the count stops
  // at 1000, which matches no row.
  int Draws(uint64_t before) const {
    Rng rng(0);
    rng.s = before;
    int n = 0;
    while (rng.s != w->rng.s && n < 1000) {
      rng.NextU();
      ++n;
    }
    return n;
  }
};

}  // namespace

// What a seed gives hangs on the number of draws of each shot.
TEST_F(Firing, DrawsFromTheSeedAsOftenAsItAlwaysDid) {
  const struct {
    std::string_view id;
    bool steady;
    int extra, draws;
  } cases[] = {
      {"peacemaker", false, 0, 3},  // angle, crit, speed
      {"peacemaker", true, 0, 3},   // the angle is drawn from a fan without width
      {"peacemaker", false, 1, 6},  // a volley also shakes each bullet
      {"peacemaker", true, 1, 4},   //
      {"brother", false, 0, 8},     // side by side: angle and shake are drawn, then their own angle
      {"brother", true, 0, 4},      //
      {"navycolt", false, 0, 3},    // the crit is drawn although the first round is sure of it
      {"ladyluck", false, 0, 4},    //
      {"machete", false, 0, 1},     //
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.id);
    Arm(p, c.id);
    p.st->steady = c.steady;
    p.st->extraPellets = c.extra;
    // Taken after Arm(), so that only the draws of the shot itself are counted.
    const uint64_t before = w->rng.s;
    Shoot();
    EXPECT_EQ(Draws(before), c.draws);
  }
}

TEST_F(Firing, EveryBulletFliesAsFarAsTheNextHoweverFastItIs) {
  Arm(p, "shotgun");
  p.st->range = 1.5f;
  float slowest = 99, fastest = 0;
  for (const Bullet* b : Shoot()) {
    const float speed = Length(b->vel);
    // Speed times life is the distance, here 6 * 1.5 = 9. A pellet of speed 12 would have to live
    // 0.75 and one of speed 15 only 0.6.
    EXPECT_NEAR(speed * b->life, 6 * 1.5f, 0.001f);
    slowest = std::min(slowest, speed);
    fastest = std::max(fastest, speed);
  }
  // Makes sure that the pellets do differ in speed, or the equal distances would show nothing.
  EXPECT_GT(fastest, slowest);
}

TEST_F(Firing, ExtraPelletsOfASingleShotAreWeakAndSpreadEvenly) {
  Arm(p, "buntline");
  p.st->extraPellets = 2;
  const auto bullets = Shoot();
  ASSERT_EQ(bullets.size(), 3u);
  EXPECT_FLOAT_EQ(bullets[0]->dmg, 6);
  EXPECT_FLOAT_EQ(bullets[1]->dmg, 3);
  EXPECT_FLOAT_EQ(bullets[2]->dmg, 3);
  p.st->steady = true;
  Arm(p, "volleygun");
  p.st->extraPellets = 0;
  const auto volley = Shoot();
  ASSERT_EQ(volley.size(), 7u);
  for (int i = 0; i < 7; ++i) {
    // Seven bullets leave six gaps in a fan 5 wide: i = 0 gives -2.5, i = 3 gives 0 and i = 6
    // gives 2.5.
    EXPECT_NEAR(SignedAngle({1, 0}, volley[size_t(i)]->vel), -2.5f + 5.f * float(i) / 6, 0.02f);
  }
}

TEST_F(Firing, SomeRoundsOfAMagazineAreSpecial) {
  // One letter a shot: g golden, c critical, . plain, a digit for a volley.
  const struct {
    std::string_view id, shots;
  } cases[] = {
      {"widowmaker", "g....g"}, {"navycolt", "c....."}, {"lemat", "....5"}, {"hangingjudge", "99"}, {"howdah", "2"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.id);
    Arm(p, c.id);
    std::string shots;
    // Ends only because each shot takes a round. The length of the string therefore checks the
    // size of the magazine too: "c....." means six rounds, the first of them critical.
    while (p.Weapon().mag > 0) {
      const auto bullets = Shoot();
      // The order matters: a volley is written as its number whatever its bullets are, and golden
      // goes before critical. One character holds no more than nine bullets, which "99" just
      // reaches.
      shots += bullets.size() > 1        ? char('0' + bullets.size())
               : bullets[0]->looksGolden ? 'g'
               : bullets[0]->impact.crit ? 'c'
                                         : '.';
    }
    EXPECT_EQ(shots, c.shots);
    EXPECT_TRUE(w->bullets.back()->impact.emptied);
  }
}

TEST_F(Firing, ALastRoundThatKillsFillsTheMagazine) {
  p.st->lastBullet = true;
  Arm(p, "henry").mag = 1;
  Bullet* last = Shoot()[0];
  // The reload is begun before the bullet strikes, so the kill has to fill the magazine and also
  // call off the reload under way.
  StartReload(*w);
  Kill(*w, *AddDummy(*w, p.pos + Vec2{3, 0}), last);
  EXPECT_EQ(p.Weapon().mag, p.Weapon().Cap());
  EXPECT_FALSE(p.trigger->reloading);
  EXPECT_TRUE(p.buffs->lastBulletBuff);
}

TEST_F(Firing, BuffsAreSpentOnOneShot) {
  Arm(p, "buntline");
  p.buffs->lastBulletBuff = p.buffs->rollBuff = p.buffs->reloadCritReady = true;
  p.st->gator = p.buffs->ambush = true;
  const auto first = Shoot();
  EXPECT_TRUE(first[0]->impact.crit);
  EXPECT_TRUE(first[0]->impact.sureCrit);
  // The factors multiply: 6 * 2 * 3 * 1.3 = 46.8, and then the crit multiplier.
  EXPECT_NEAR(first[0]->dmg, 6 * 2 * 3 * 1.3f * p.st->critMult, 0.001f);
  // The next shot is back at the plain 6, so neither the crit nor any of the factors has lasted.
  EXPECT_FLOAT_EQ(Shoot()[0]->dmg, 6);
  p.buffs->quietReady = true;
  Shoot();
  EXPECT_FALSE(p.buffs->quietReady);
}

TEST_F(Firing, PowderGoesOffOnceForAVolley) {
  Arm(p, "shotgun").mag = 1;
  p.st->incendiary = p.st->powder = p.buffs->powderReady = true;
  const auto bullets = Shoot();
  for (size_t i = 0; i < bullets.size(); ++i) {
    // Only the first pellet carries the blast, or one shot would explode once for every pellet.
    EXPECT_EQ(bullets[i]->impact.explode, i == 0);
    EXPECT_EQ(bullets[i]->impact.powder, i == 0);
    EXPECT_EQ(bullets[i]->impact.blastMul, 1);
  }
  Arm(p, "st_powder").mag = 1;
  // Set again, so that this shot does not depend on what the one before left of it.
  p.buffs->powderReady = true;
  for (const Bullet* b : Shoot()) {
    EXPECT_TRUE(b->impact.explode);
    EXPECT_EQ(b->impact.blastMul, 6);
  }
}

TEST_F(Firing, FastWeaponsGetFasterAndRatesMultiply) {
  const auto cooldown = [this] {
    Shoot();
    return p.trigger->fireCd;
  };
  Arm(p, "gatling");
  EXPECT_NEAR(cooldown(), 0.22f, 1e-5f);
  p.trigger->gatlingSpin = 1;
  EXPECT_NEAR(cooldown(), 0.035f, 1e-5f);
  Arm(p, "harmonica");
  EXPECT_NEAR(cooldown(), 0.24f, 1e-5f);
  p.Weapon().mag = 1;
  // The fewer rounds are left, the shorter the wait: 0.72 * 6 / 7 is about 0.617, which brings
  // 0.24 down to about 0.092.
  EXPECT_NEAR(cooldown(), 0.24f * (1 - 0.72f * 6 / 7), 1e-5f);
  Arm(p, "schofield");
  p.buffs->tonicT = p.buffs->kepiT = 1;
  p.heatT = 2;
  // The three rates multiply to 2.925, giving about 0.068. Adding up their bonuses would give 2.3
  // and about 0.087.
  EXPECT_NEAR(cooldown(), 0.2f / (1.3f * 1.5f * 1.5f), 1e-5f);
}

TEST_F(Firing, FanningSeeksTheThreeNearestOfTheRoom) {
  Arm(p, "peacemaker");
  // Without a target nothing is fired and no event is sent.
  FanTheHammer(*w);
  EXPECT_TRUE(w->bullets.empty());
  EXPECT_TRUE(w->events.empty());
  for (const float x : {4.f, 2.f, 3.f, 1.f}) AddDummy(*w, p.pos + Vec2{x, 0});
  // Hides the dummy added last, the one at distance 1. With the one at 0.5 counted to another
  // room, those at 2, 3 and 4 are left as targets.
  w->enemies.back()->hidden = true;
  AddDummy(*w, p.pos + Vec2{0.5f, 0})->room = FightRoom;
  FanTheHammer(*w);
  EXPECT_EQ(w->bullets.size(), 3u);
  EXPECT_EQ(Find<ShotEvent>(w->events)->bullets, 3);
}

TEST_F(Firing, EnemyBulletsAreSlowedByItemsAndByAnEasyRide) {
  p.st->enemyBulletSpeed = 0.5f;
  w->run.difficulty = World::Easy;
  const Bullet* b = FireBullet(*w, {}, {3, 4}, 10, 1, true, 2);
  // The direction {3, 4} has length 5 but gives only a heading, so the speed is 10 * 0.5 * 0.9 *
  // 0.88 = 3.96.
  EXPECT_NEAR(Length(b->vel), 10 * 0.5f * 0.9f * 0.88f, 1e-5f);
  // A direction of no length must give a bullet that stands still, not a division by zero.
  EXPECT_EQ(FireBullet(*w, {}, {}, 10, 1, false, 2)->vel, Vec2{});
}

TEST(Tricks, NamesEveryPokerHand) {
  // Numbers the cards from 0 to 51, four to a rank: rank 2 of suit 3 is 3, and rank 14 of suit 0
  // is 48.
  const auto card = [](int rank, int suit) { return (rank - 2) * 4 + suit; };
  // Some rows fit several hands and show which one wins. Five nines of one suit are a flush, not
  // four of a kind, and 14, 14, 8, 8, 13 is more than two pair. A straight may come in any order,
  // but 14 does not count as the low end of one.
  const struct {
    std::array<int, 5> ranks, suits;
    std::string_view name;
    int power;
  } cases[] = {
      {{14, 14, 8, 8, 13}, {0, 1, 2, 3, 0}, "DEAD MAN'S HAND", 9},
      {{10, 11, 12, 13, 14}, {2, 2, 2, 2, 2}, "Straight Flush", 8},
      {{9, 9, 9, 9, 2}, {0, 1, 2, 3, 0}, "Four of a Kind", 7},
      {{9, 9, 9, 2, 2}, {0, 1, 2, 3, 0}, "Full House", 6},
      {{9, 9, 9, 9, 9}, {1, 1, 1, 1, 1}, "Flush", 5},
      {{6, 4, 5, 3, 2}, {0, 1, 2, 3, 0}, "Straight", 4},
      {{14, 2, 3, 4, 5}, {0, 1, 2, 3, 0}, "High Card", 0},
      {{7, 7, 7, 4, 5}, {0, 1, 2, 3, 0}, "Three of a Kind", 3},
      {{7, 7, 4, 4, 5}, {0, 1, 2, 3, 0}, "Two Pair", 2},
      {{7, 7, 3, 4, 5}, {1, 1, 2, 3, 0}, "Pair", 1},
  };
  for (const auto& c : cases) {
    std::vector<int> cards;
    for (size_t i = 0; i < 5; ++i) cards.push_back(card(c.ranks[i], c.suits[i]));
    // No hand has this value, so a call that left power unset would be noticed.
    int power = -1;
    EXPECT_EQ(HandName(cards, power), c.name);
    EXPECT_EQ(power, c.power);
  }
}

TEST_F(Firing, TheFifthCardCallsTheHand) {
  Arm(p, "deadmanshand");
  AddDummy(*w, p.pos + Vec2{3, 0});
  for (int i = 0; i < 5; ++i) {
    // Each shot adds one card, so 0 to 4 are held before the shots. The fifth shot plays the hand
    // and leaves none.
    EXPECT_EQ(p.buffs->cards.size(), size_t(i));
    Shoot();
  }
  EXPECT_TRUE(p.buffs->cards.empty());
  EXPECT_TRUE(Find<PokerHandEvent>(w->events));
}

TEST_F(Firing, ATrapLandsBeforeTheWallAndReplacesTheOneThatLiesThere) {
  Arm(p, "trapgun");
  p.aim = {-1, 0};
  const float wall = 2;
  p.pos.x = wall + 1;
  // Both shots aim at the same spot. The first trap is marked dead but stays in the list, which is
  // why the second is found at index 1.
  for (int i = 0; i < 2; ++i) Shoot();
  ASSERT_EQ(w->hazards.size(), 2u);
  EXPECT_TRUE(w->hazards[0]->dead);
  EXPECT_FALSE(w->hazards[1]->dead);
  EXPECT_NEAR(w->hazards[1]->pos.x, wall + 0.4f, 0.051f);
  // Now the player is nearer to the wall than the 0.4 that a trap keeps from it, so the trap lands
  // at his feet.
  p.pos.x = wall + 0.35f;
  Shoot();
  EXPECT_EQ(w->hazards[2]->pos, p.pos);
}
