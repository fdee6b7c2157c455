/*
 * Runs a small world tick by tick to test carts on tracks and boats on water. The fixture puts the
 * rider into the fight room, and its helpers lay the track or the lake there. Tests then set
 * positions and speeds by hand, feed input through Walk and Dodge, and judge the events that come
 * back together with where things ended up. Much of it is about contact: what a vehicle strikes,
 * pushes aside or carries, and when it is solid.
 */
#include <gtest/gtest.h>

#include "TestFloor.h"
#include "sim/content/Stats.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/floors/Lakes.h"
#include "sim/floors/PropFactory.h"
#include "sim/floors/Rails.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/Terrain.h"
#include "sim/state/Track.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

// The order of the members matters: `p` and `room` refer into the world, so `w` has to be made
// before them. `room` also points into the room list and would dangle if that list were to grow.
struct Rides : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;
  Room& room = w->map->rooms[FightRoom];

  Rides() { Enter(*w, FightRoom); }

  // On a line of its own, at rest in its middle.
  Prop* Cart() {
    LayTrack(*w, room);
    Prop* cart = w->carts.at(0);
    // `s` is the distance along the track and `pos` the place that belongs to it. A test that
    // moves the cart sets both, or they disagree.
    cart->s = cart->track->length / 2;
    cart->pos = cart->track->Pos(cart->s);
    return cart;
  }
  // With the rider in it, in the middle of deep water that reaches so many tiles to each side.
  Prop* BoatOnALake(Int2 reach = {6, 4}) {
    const Vec2 middle = room.center + Vec2{0.5f, 0.5f};
    // A patch per unit, so the usual reach of 6 and 4 makes 13 by 9 patches around the boat.
    for (int y = -reach.y; y <= reach.y; ++y) {
      for (int x = -reach.x; x <= reach.x; ++x) LayWater(*w, middle + Vec2{float(x), float(y)}, true);
    }
    Prop* boat = NewScenery(*w, "boat", middle, {0.82f, 0.3f});
    boat->role = Prop::Boat;
    w->boats.push_back(boat);
    BoardBoat(*w, *boat, {});
    p.cartCd = 0;
    return boat;
  }
  // Around the rider, two tiles wide.
  void Shallows() {
    // Two rows of 13 shallow patches, half a unit above and below him. They lie around where he
    // stands at the time of the call.
    for (const float y : {-0.5f, 0.5f}) {
      for (int x = -6; x <= 6; ++x) LayWater(*w, p.pos + Vec2{float(x), y}, false);
    }
  }
  Prop* Ahead(Id kind, const Prop& cart, float distance) {
    Prop* prop = AddProp(*w, kind, cart.pos);
    prop->pos = cart.pos + cart.axis * distance;
    return prop;
  }
  // The aim point is worked out once, one unit to the right of where he starts, and stays there
  // for all the ticks.
  std::vector<SimEvent> Walk(Vec2 move, int ticks) {
    InputState input;
    input.move = move;
    input.aimPoint = p.pos + Vec2{1, 0};
    return Step(*w, input, ticks);
  }
  // The roll is asked for in a single call of Step; tests that need to see where it ends go on
  // with Walk.
  std::vector<SimEvent> Dodge(Vec2 move) {
    InputState input;
    input.move = move;
    input.aimPoint = p.pos + Vec2{1, 0};
    input.dodge = true;
    return Step(*w, input);
  }
  // Counts the events of boats as well, since they are told by the same CartEvent.
  static int Carts(const std::vector<SimEvent>& events, CartEvent::What what) {
    return CountIf<CartEvent>(events, [&](const CartEvent& e) { return e.what == what; });
  }
};

constexpr auto Crash = CartEvent::Crashed, Kick = CartEvent::Shoved, RunOver = CartEvent::Rammed,
               Bump = CartEvent::BoatStopped;

}  // namespace

TEST_F(Rides, NobodyIsWedgedIntoACart) {
  Prop* cart = Cart();
  p.pos = cart->pos + Vec2{0.5f, 0.3f};  // where its corner came round
  // The wolf stands mirrored on the other side, and its stun outlasts the test, so it can't walk
  // free by itself.
  Enemy* e = AddEnemy(*w, "wolf", cart->pos - Vec2{0.5f, 0.3f});
  e->ails.stun = 9;
  Step(*w, {}, 30);
  EXPECT_FALSE(w->Blocked(p.pos, p.r));
  EXPECT_FALSE(w->Blocked(e->pos, e->r));
  // He is to be moved aside, not thrown across the room.
  EXPECT_LT(Dist(p.pos, cart->pos), 2);
}

TEST_F(Rides, ACartBouncesOffTheEndOfItsLine) {
  Prop* cart = Cart();
  p.pos = cart->pos + Vec2{0, 0.7f};
  ASSERT_TRUE(BoardCartNear(*w, {}));
  const Vec2 along = cart->axis;
  cart->s = 1;
  cart->pos = p.pos = cart->track->Pos(1);
  std::vector<SimEvent> events;
  float fastest = 0;
  // Ends at the first crash or after 240 ticks. `events` holds the last tick alone, and `fastest`
  // is read before that tick, so it is the speed before the impact and not that of the rebound.
  for (int i = 0; i < 240 && Carts(events, Crash) == 0; ++i) {
    fastest = cart->sv;
    events = Walk(along, 1);
  }
  ASSERT_EQ(Carts(events, Crash), 1);
  EXPECT_GT(fastest, 8);
  // The middle of the cart stops 0.78 short of the end, and its speed has turned negative there.
  EXPECT_NEAR(cart->s, cart->track->length - 0.78f, 0.001f);
  EXPECT_LT(cart->sv, -1.4f);
  EXPECT_EQ(p.pos, cart->pos);
}

TEST_F(Rides, ACartSmashesCratesAndStopsAtRocks) {
  Prop* cart = Cart();
  const Prop* crate = Ahead("crate", *cart, 1.5f);
  const Prop* rock = Ahead("rock", *cart, 3.5f);
  const Vec2 from = cart->pos;
  // The crate at 1.5 gives way without a Crash event, so the one counted below belongs to the rock
  // at 3.5. The cart has to end between the two.
  cart->sv = 8;
  EXPECT_EQ(Carts(Walk({}, 60), Crash), 1);
  EXPECT_TRUE(crate->dead);
  EXPECT_FALSE(rock->dead);
  EXPECT_GT(Dist(from, cart->pos), 1.5f);
  EXPECT_LT(Dist(from, cart->pos), 3);
}

TEST_F(Rides, WhoWalksIntoACartKicksIt) {
  Prop* cart = Cart();
  p.pos = cart->pos - cart->axis * 1.6f;
  const auto events = Walk(cart->axis, 40);
  EXPECT_GE(Carts(events, Kick), 1);
  EXPECT_GT(cart->sv, 1);
}

// It rolls back from there, towards whoever goes on pushing.
TEST_F(Rides, NobodyTremblesAtACartAtItsLinesEnd) {
  Prop* cart = Cart();
  cart->s = cart->track->length;
  cart->pos = cart->track->Pos(cart->s);
  for (const float aside : {-15.f, 0.f, 15.f}) {
    p.pos = cart->pos - cart->axis * 1.5f;
    const Vec2 way = Rot(cart->axis, aside);
    // The first 30 ticks bring him up against the cart and aren't measured.
    Walk(way, 30);
    for (int tick = 0; tick < 30; ++tick) {
      const Vec2 before = p.pos;
      Walk(way, 1);
      // Compared tick by tick, as a step back followed by a step forward would vanish in the sum.
      EXPECT_GT(Dot(p.pos - before, way), -0.001f) << aside << ", tick " << tick;
    }
  }
}

TEST_F(Rides, AnEnemyIsRunOverOnce) {
  Prop* cart = Cart();
  // Puts the rider out of the cart's way.
  p.pos = room.center + Vec2{0, 5};
  Enemy* e = AddDummy(*w, cart->pos + cart->axis * 1.3f);
  cart->sv = 8;
  // The cart needs several ticks to pass the dummy, yet they make one hit together.
  EXPECT_EQ(Carts(Walk({}, 25), RunOver), 1);
  EXPECT_LT(e->hp, e->maxHp);
}

TEST_F(Rides, ABoatIsLeftOnlyTowardAShore) {
  Prop* boat = BoatOnALake();
  // In the middle of the lake the land is more than six units off to this side, too far for a
  // roll.
  const auto refused = Dodge({1, 0});
  ASSERT_EQ(Count<DeniedEvent>(refused), 1);
  EXPECT_EQ(Find<DeniedEvent>(refused)->words, "No shore that way");
  EXPECT_EQ(p.boat, boat);

  const auto rowed = Walk({0, 1}, 150);
  EXPECT_EQ(Carts(rowed, Bump), 1);
  EXPECT_TRUE(w->Wet(boat->pos + Vec2{0, 0.4f})) << "a part of it lies on land";
  EXPECT_EQ(p.pos, boat->pos);
  EXPECT_EQ(Count<DeniedEvent>(Dodge({0, 1})), 0);
  EXPECT_EQ(p.boat, nullptr);
  // The boat stays open just after the roll, while he is still over it; once he is ashore it
  // blocks again.
  EXPECT_FALSE(boat->blocksMove);
  Walk({0, 1}, 60);
  EXPECT_FALSE(w->Deep(p.pos));
  EXPECT_TRUE(boat->blocksMove);
}

// Whether he leaves it as it strikes the shore, or from as far off as he can.
TEST_F(Rides, WhoRollsFromTheShoreComesBackIntoHisBoat) {
  Prop* boat = BoatOnALake({3, 2});
  const Vec2 middle = boat->pos;
  for (const Vec2 way : {Vec2{1, 0}, Vec2{-1, 0}, Vec2{0, 1}, Vec2{0, -1}}) {
    for (const bool early : {false, true}) {
      SCOPED_TRACE(testing::Message() << way.x << " " << way.y << (early ? " early" : " at the shore"));
      boat->pos = middle, boat->vel = {};
      BoardBoat(*w, *boat, {});
      for (int tick = 0; p.boat && tick < 120; ++tick) {
        const bool arrived = Carts(Walk(way, 1), Bump) > 0;
        p.cartCd = 0;
        // An early rider asks again each tick until the roll is granted, which puts him ashore
        // from as far off as it goes. The other one waits for the boat to strike.
        if (early || arrived) Dodge(way);
      }
      ASSERT_EQ(p.boat, nullptr);
      Walk({}, 120);
      // If the boat were within plain reach, his coming back would say nothing about the roll.
      ASSERT_TRUE(early || !VehicleBeside(*w, w->boats, p.r + BoatReach)) << "he would board it without a roll";
      Dodge(-way);
      Walk(-way, 30);
      if (!p.boat) Dodge(-way);  // his roll ended before it
      EXPECT_EQ(p.boat, boat);
    }
  }
}

TEST_F(Rides, ABoatWaitsAtTheIsletWhereHeLeftIt) {
  Prop* boat = BoatOnALake();
  const Vec2 islet = boat->pos + Vec2{1.5f, 2.5f};
  // The islet's middle lies between four patches, each about 0.71 away; the next are at 1.58.
  // Removing those within 1 leaves a dry square of two by two.
  std::erase_if(w->hazards.All(), [&](const Hazard* h) { return Dist(h->pos, islet) < 1; });
  // The patches were taken out behind the terrain's back, so it has to be told that the water
  // changed.
  w->terrain->water.Changed();
  boat->pos.x -= 5;
  while (boat->pos.x < islet.x) Walk({1, 0}, 1);
  Dodge({0, 1});
  Walk({}, 120);
  // He pushes back toward the water but has to stay on the islet, as he can't walk into the deep.
  Walk({0, -1}, 120);
  ASSERT_LT(Dist(p.pos, islet), 1);
  EXPECT_TRUE(VehicleBeside(*w, w->boats, p.r + BoatReach));
}

// Above or below a step of the shore, a boat that is rowed sideways would lie on land with one side.
TEST_F(Rides, ABoatStopsAtAStepOfTheShore) {
  Prop* boat = BoatOnALake();
  const Vec2 middle = boat->pos;
  // Right of the step this leaves the rows -1 to 1, water up to 1.5 above and below the middle.
  std::erase_if(w->hazards.All(),
                [&](const Hazard* h) { return h->pos.x > middle.x + 2.5f && std::abs(h->pos.y - middle.y) > 1.5f; });
  w->terrain->water.Changed();
  // At 1.3 the hull's lower side, 0.4 down, would come to 1.7, and at -1.3 its upper side, 0.25
  // up, to -1.55. Both lie past the 1.5 of the channel, so the boat has to stop before it.
  for (const float y : {1.3f, -1.3f}) {
    boat->pos = middle + Vec2{0, y};
    Walk({1, 0}, 90);
    EXPECT_GT(boat->pos.x, middle.x + 1);
    EXPECT_TRUE(w->Wet(boat->pos + Vec2{0.6f, y > 0 ? 0.4f : -0.25f})) << y;
  }
}

// Its feet are narrow, and its walls hide all that floats behind them.
TEST_F(Rides, NoBoatVanishesBehindAHut) {
  Prop* boat = BoatOnALake();
  const Vec2 middle = boat->pos;
  Prop* hut = NewScenery(*w, "stilthouse", middle - Vec2{0, 2}, {1.05f, 0.42f});
  hut->role = Prop::StiltHouse;
  for (const float side : {-1.f, 1.f}) {
    boat->pos = middle + Vec2{4 * side, -0.5f};
    Walk({-side, 0}, 120);
    // Multiplying by `side` lets one check serve both directions: the boat must stay on the side
    // it came from, clear of the hut's 1.05.
    EXPECT_GT(side * (boat->pos.x - middle.x), 1.05f);
    Walk({side, 0}, 30);
    EXPECT_GT(side * (boat->pos.x - middle.x), 2) << "it floats on";
  }
}

// Ashore the wolf's friend rolls backwards.
TEST_F(Rides, EverybodyRollsTowardTheShoreThatWasFound) {
  BoatOnALake();
  Walk({0, 1}, 150);
  AddDummy(*w, room.center + Vec2{7, -5});
  p.st->wolf = true;
  Vec2 before = p.pos;
  Dodge({0, 1});
  for (int i = 0; i < 40; ++i) {
    Walk({}, 1);
    // Bounds the way made in one tick, so a sudden change of place fails even if he ends up
    // ashore.
    EXPECT_LT(Dist(p.pos, before), 0.5f) << "he jumped";
    before = p.pos;
  }
  EXPECT_FALSE(w->Deep(p.pos));
}

TEST_F(Rides, AnEmptyBoatDriftsUpToTheRiderNotOntoHim) {
  Shallows();
  Prop* boat = NewScenery(*w, "boat", p.pos - Vec2{3, 0}, {0.82f, 0.3f});
  boat->role = Prop::Boat;
  boat->vel = {3.8f, 0};
  w->boats.push_back(boat);
  Walk({}, 120);
  // The boat has to have come close from its three units away; the next check makes sure it isn't
  // on top of him.
  EXPECT_GT(boat->pos.x, p.pos.x - 1.3f);
  EXPECT_FALSE(w->Blocked(p.pos, p.r));
}

TEST_F(Rides, NobodyIsWedgedIntoABoat) {
  Shallows();
  Prop* boat = NewScenery(*w, "boat", p.pos, {0.82f, 0.3f});
  w->boats.push_back(boat);
  BoardBoat(*w, *boat, {});
  Enemy* boarder = AddDummy(*w, boat->pos + Vec2{0.5f, 0.2f});
  Enemy* bather = AddDummy(*w, boat->pos + Vec2{2, 0.1f});
  LeaveBoat(*w);
  // Taken away by hand so that he isn't over the boat, which can then turn solid with the boarder
  // still on it.
  p.pos += Vec2{0, 3};
  Walk({}, 2);
  ASSERT_TRUE(boat->blocksMove);
  EXPECT_FALSE(w->Blocked(boarder->pos, boarder->r));
  // Now the solid boat drifts toward the bather, who has to be pushed along or aside.
  boat->vel = {4, 0};
  Walk({}, 60);
  EXPECT_FALSE(w->Blocked(bather->pos, bather->r));
}

TEST_F(Rides, ABoatIsSolidAgainHoweverItWasLeft) {
  Shallows();
  Prop* boat = NewScenery(*w, "boat", p.pos - Vec2{2, 0}, {0.82f, 0.3f});
  Prop* other = NewScenery(*w, "boat", p.pos + Vec2{2, 0}, {0.82f, 0.3f});
  w->boats = {boat, other};
  BoardBoat(*w, *boat, {});
  LeaveBoat(*w);
  // He boards the second boat before a tick has passed, so the first must become solid without
  // being the one he left last.
  BoardBoat(*w, *other, {});
  Walk({}, 1);
  EXPECT_TRUE(boat->blocksMove);

  // The pull takes him off the boat with no call of LeaveBoat from here.
  p.pullTo = p.pos + Vec2{0, 3};
  p.pullT = 0.3f;
  Walk({}, 30);
  ASSERT_EQ(p.boat, nullptr);
  EXPECT_TRUE(other->blocksMove);
}

TEST_F(Rides, WhoLeavesABoatBetweenThingsCanWalkOn) {
  Shallows();
  Prop* boat = NewScenery(*w, "boat", p.pos, {0.82f, 0.3f});
  w->boats.push_back(boat);
  // The rack stands so close to the boat that he steps out between two things that could hold him
  // fast.
  NewScenery(*w, "fishrack", p.pos + Vec2{0, 0.36f}, {0.55f, 0.15f});
  BoardBoat(*w, *boat, {});
  p.cartCd = 0;
  Dodge({1, 0});
  Walk({1, 0}, 60);
  EXPECT_GT(Dist(p.pos, boat->pos), 2);
}
