/*
 * Checks the rules that tie the town to the rides: what papers buy, which bosses are wanted, what
 * a ride leaves behind when it ends, and what people say about it. Most tests set up a Progress by
 * hand, call one rule after the other and look at what has changed in it. Those about bounties
 * also build worlds on the same Progress, since a beaten boss is booked there while the papers
 * still lie on the ground.
 */
#include <gtest/gtest.h>
#include <functional>
#include <set>

#include "sim/base/List.h"
#include "sim/combat/Kills.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/enemies/Spawning.h"
#include "sim/floors/Setup.h"
#include "sim/progress/Bounties.h"
#include "sim/progress/Growth.h"
#include "sim/progress/Rides.h"
#include "sim/state/Enemy.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/town/Talk.h"
#include "sim/town/TownLines.h"
#include "sim/trail/Pickups.h"
#include "tests/sim/TestFloor.h"

namespace Dravo::Sim::Town {
namespace {

// A town whose player has been out at least once; everything else is as in a new game.
Progress Ridden(int runs = 1) {
  Progress p;
  p.stats["runs"] = runs;
  return p;
}

TEST(Growth, OneJobAtATimeUntilEverythingIsOnTheShelf) {
  Progress p = Ridden();
  // One short of the 7 that the store costs, so the refusal is about money.
  p.papers = 6;
  EXPECT_FALSE(Invest(p, "store"));
  EXPECT_EQ(CheapestLine(p), 3);  // the founded houses can grow
  // A house stands after its first job; the next two wait until the sheriff has shown it.
  const struct {
    int cost;
    const char* gives;
  } lines[] = {{7, "st_keys"}, {3, "st_powder"}, {6, "st_rare"}};
  // Each round pays exactly the price of the plan and must end with nothing left. The next round
  // then expects the following plan, so the rounds cannot be swapped.
  for (int i = 0; i < 3; ++i) {
    SCOPED_TRACE(i);
    const Plan plan = PlanFor(p, "store");
    EXPECT_EQ(plan.build, i == 0);
    EXPECT_EQ(plan.cost, lines[i].cost);
    ASSERT_TRUE(plan.gives);
    EXPECT_EQ(plan.gives->id, lines[i].gives);
    EXPECT_FALSE(Unlocked(p, *plan.gives));
    p.papers = plan.cost;
    EXPECT_TRUE(Invest(p, "store"));
    EXPECT_EQ(p.papers, 0);
    EXPECT_TRUE(PlanFor(p, "store").underWay);
    // With 100 papers the church can only be refused because the store is being worked on.
    p.papers = 100;
    EXPECT_FALSE(Invest(p, "church"));
    FinishWork(p);
    // The second call has nothing to finish and must not move the house on, or the next round
    // would find the wrong plan.
    FinishWork(p);
    EXPECT_TRUE(Unlocked(p, *plan.gives));
    if (i == 0) {
      // The new store is still in newBuilt, which holds up the next job until the list is cleared.
      EXPECT_FALSE(Invest(p, "store"));
      p.newBuilt.clear();
    } else {
      // The first job builds, so the words about growing start with the second: round 1 reads
      // entry 0.
      EXPECT_EQ(TierNews(p, "store"), WordsOfOwner("store")->grown[size_t(i - 1)]);
    }
  }
  EXPECT_TRUE(PlanFor(p, "store").done);
  EXPECT_TRUE(PlanFor(p, "sheriff").done);
  EXPECT_FALSE(Invest(p, "nowhere"));
  GrandfatherAll(p);
  EXPECT_FALSE(AnythingLeftToBuild(p));
  EXPECT_EQ(CheapestLine(p), 999);
}

TEST(Growth, EachHouseSellsOneServiceForARide) {
  Progress p = Ridden();
  GrandfatherAll(p);
  p.papers = 10;
  // The old nag cannot be bought because it is what one rides without a better horse: it is on
  // now, and off once the thoroughbred is paid for.
  EXPECT_FALSE(BuyService(p, Service::OldNag));
  EXPECT_FALSE(BuyService(p, "free_beer"));
  EXPECT_TRUE(IsOn(p, *FindService(Service::OldNag)));
  EXPECT_TRUE(BuyService(p, "h_thor"));
  EXPECT_FALSE(BuyService(p, "h_mustang"));
  EXPECT_FALSE(IsOn(p, *FindService(Service::OldNag)));
  EXPECT_EQ(Coat(p.bought), "thoroughbred");
  EXPECT_TRUE(LooksRich(p, "stable"));
  EXPECT_TRUE(BuyService(p, "g_hot"));
  EXPECT_FALSE(LooksRich(p, "gunsmith"));
  // Only the two services that were sold have cost anything; the refusals before them took no
  // papers.
  EXPECT_EQ(p.papers, 5);
  p.tier["doctor"] = 1;
  EXPECT_FALSE(BuyService(p, "d_surgeon"));
}

TEST(Bounties, NewPostersEachTime) {
  EXPECT_EQ(AllBosses().size(), 18u);
  EXPECT_EQ(BountyOf("boss_bandit"), 1);
  EXPECT_EQ(BountyOf("boss_sergeant"), 5);
  EXPECT_EQ(BountyOf("nobody"), 1);
  // Nobody is wanted whom no ride can lead to. Of the one trail that is open at first there are ten.
  for (const bool bothTrails : {false, true}) {
    const size_t rests = bothTrails ? 9 : 6;  // posters before the same one may hang there again
    Progress p = Ridden();
    p.devMode = bothTrails;
    Rng rng(3);
    p.accepted = "boss_gator";
    std::vector<std::string> before;
    std::set<std::string> wanted;
    for (int i = 0; i < 40; ++i) {
      RollOffers(p, rng);
      ASSERT_EQ(p.offers.size(), 3u);
      for (const std::string& boss : p.offers) {
        wanted.insert(boss);
        EXPECT_NE(boss, p.accepted);
        EXPECT_TRUE(bothTrails || !BiomeOfBoss(boss)->secondTrail) << boss;
        // Looks at earlier rolls and at this one, since each boss is noted as soon as he is
        // checked.
        EXPECT_EQ(std::count(before.begin(), before.end(), boss), 0) << boss;
        before.push_back(boss);
      }
      // Keeps the newest posters only: with both trails open the last 9, which is three rolls,
      // otherwise the last 6, which is two.
      if (before.size() > rests) before.erase(before.begin(), before.end() - int(rests));
    }
    // With both trails it is all 18 bosses but the accepted one. The fixed seed makes sure that 40
    // rolls give the same result each time.
    EXPECT_EQ(wanted.size(), bothTrails ? 17u : 10u);
    EXPECT_EQ(Board(p).front(), "boss_gator");
    EXPECT_EQ(Board(p).size(), 4u);
  }
}

// The boss of this floor, beaten: how many paper dollars lie there then?
size_t Beat(World& w, bool flawless) {
  Room& room = w.map->rooms[size_t(w.map->bossRoom)];
  w.player.pos = room.center;
  SpawnBoss(w, room);
  // The wound falls between the boss's coming and his death, so it counts against this fight.
  if (!flawless) ++w.run.timesHurt;
  Kill(w, *w.boss, nullptr);
  return size_t(
      std::count_if(w.pickups.begin(), w.pickups.end(), [](const Pickup* k) { return k->kind == PickupKind::Paper; }));
}

void TakePapers(World& w, int n) {
  for (Pickup* k : w.pickups) {
    // The count goes down only for papers, since other pickups fail the first test. Asking for
    // more than there are takes them all.
    if (k->kind == PickupKind::Paper && n-- > 0) Collect(w, *k);
  }
}

// One for his poster and one for a clean fight, however many of them were picked up before the game was closed, and
// however often he is beaten from the same camp.
TEST(Bounties, AreEarnedOnceForEachRide) {
  for (const int taken : {0, 1, 2}) {
    SCOPED_TRACE(taken);
    Progress p = Ridden();
    p.accepted = "boss_bandit";
    // With this seed the first floor belongs to the accepted boss; with another one the poster
    // might not be paid here.
    World ride(World::Start{.seed = 4, .progress = &p});
    EXPECT_EQ(Beat(ride, true), 2u);
    EXPECT_EQ(p.accepted, "");
    TakePapers(ride, taken);
    EXPECT_EQ(p.papers, taken);
    // Picked up or still owed, the two always make 2: after taking one, it is one and one.
    EXPECT_EQ(p.pendingPapers, 2 - taken);  // the sheriff pays it, unless his boss does

    // Loading brings back the floor but not the progress, which is the same object as before. So
    // the boss drops only what is still owed: with one taken, one.
    const auto again = World::Load(*ride.floorSave, &p);
    EXPECT_EQ(Beat(*again, true), size_t(2 - taken));
    TakePapers(*again, 2);
    // The same camp for the third time, with everything paid, yields nothing, and below he still
    // counts as beaten once.
    EXPECT_EQ(Beat(*World::Load(*ride.floorSave, &p), true), 0u);
    EXPECT_EQ(p.papers, 2);
    EXPECT_EQ(p.pendingPapers, 0);
    EXPECT_EQ(p.Wins("poncho"), 1);

    SettleBounty(p, World::Load(*ride.floorSave, &p)->run);  // from that camp he rides home
    EXPECT_EQ(p.accepted, "");
    EXPECT_FALSE(p.missedWarn);

    World next(World::Start{.seed = 4, .progress = &p});
    Rng rng(2);
    RunStarted(p, next, rng);
    // On a new ride the clean fight pays again, but the poster does not, as nobody was accepted
    // for it.
    EXPECT_EQ(Beat(next, true), 1u);
    EXPECT_EQ(p.Wins("poncho"), 2);
  }
}

// Whoever rides on past them, or dies there, has left them.
TEST(Bounties, AreLostByWhoeverLeavesThemOnTheGround) {
  // The two ways to leave papers behind: going on to the next floor, and a ride that ends in
  // death.
  const std::function<void(World&)> leaves[] = {
      [](World& w) { AdvanceFloor(w); },
      [](World& w) {
        Rng rng(2);
        SettleRun(*w.progress, w, true, rng);
      },
  };
  for (const auto& leave : leaves) {
    Progress p = Ridden();
    p.accepted = "boss_bandit";
    World ride(World::Start{.seed = 4, .progress = &p});
    // The player was hurt, so only the poster pays.
    EXPECT_EQ(Beat(ride, false), 1u);
    EXPECT_EQ(p.pendingBoss, "boss_bandit");
    leave(ride);
    EXPECT_EQ(p.pendingPapers, 0);
    EXPECT_EQ(p.pendingBoss, "");
  }
}

TEST(RideEnd, IsRememberedInTown) {
  Progress p = Ridden(3);
  p.accepted = "boss_prophet";
  p.bought = {"s_talk"};
  p.work = "build:bank";
  Rng rng(8);
  World ride(World::Start{.seed = 4, .progress = &p});
  // The start of the ride uses up the services bought for it and hangs three new posters.
  RunStarted(p, ride, rng);
  EXPECT_TRUE(p.bought.empty());
  EXPECT_EQ(p.offers.size(), 3u);
  ride.player.gold = 1499;
  EXPECT_EQ(SettleRun(p, ride, true, rng), 2);
  EXPECT_EQ(p.papers, 2);
  // Nothing in this ride has hurt the player, so the death has no name to go under.
  EXPECT_EQ(p.deaths["unknown"], 1);
  // The work begun before the ride is finished by its end, and the bank waits to be shown.
  EXPECT_EQ(p.newBuilt, Names{"bank"});
  EXPECT_TRUE(p.missedWarn);
  EXPECT_EQ(Carried(p), "boss_prophet");
  EXPECT_NE(OnMissed(p, p.stillOpen).find("Brother Ezekiel"), std::string::npos);
  EXPECT_GE(p.remarks.size(), 3u);

  World town(World::Start{.seed = 1, .progress = &p, .town = true});
  // Gold in town is worth no papers, however much there is; otherwise walking out of it would pay.
  town.player.gold = 5000;
  EXPECT_EQ(SettleRun(p, town, false, rng), 0);
  EXPECT_EQ(p.papers, 2);
}

TEST(Talk, RemarksAreDueOnceAndRidersHaveNoneAboutAHalfRide) {
  Progress p = Ridden(3);
  // Remarks are drawn at random, so thirty seeds are tried, and each key drawn must belong to
  // somebody who exists.
  for (uint64_t seed = 0; seed < 30; ++seed) {
    Rng rng(seed);
    DrawRemarks(p, RideEnd::Quit, rng);
    EXPECT_GE(p.remarks.size(), 3u);
    for (const std::string& key : p.remarks) EXPECT_TRUE(Find(key)) << key;
  }
  p.lastRun = RideEnd::Lost;
  p.remarks = {"bank"};
  p.met = {"bank"};
  EXPECT_EQ(Greeting(p, Get("bank"), "jim"), WordsOfOwner("bank")->lost[1]);  // the third ride: the second line
  EXPECT_EQ(Greeting(p, Get("bank"), "jim").substr(0, 13), "Mr. Swifthand");
  EXPECT_EQ(Remark(p, "bank"), "");
  // Only the start is compared: 14 characters are the name and the space after it.
  EXPECT_EQ(OnBounty("boss_madame").substr(0, 14), "Madame Lenoir ");
  EXPECT_EQ(OnBounty("nobody"), "He's out there on the trail somewhere. Mind yourself.");
}

TEST(Talk, EverybodyHasHisWords) {
  for (const OwnerWords& owner : Owners) {
    EXPECT_TRUE(Find(owner.id)) << owner.id;
    for (const Id line : owner.toRider) EXPECT_FALSE(line.empty()) << owner.id;
  }
  // Riders and heroes are matched by their place in the list, so a new hero needs his words at the
  // same index.
  for (size_t i = 0; i < Riders.size(); ++i) EXPECT_EQ(Riders[i].id, Content::Heroes[i].id);
  // An unknown boss gets a general line; getting that same line here means that a boss has no
  // words of his own.
  for (const std::string_view boss : AllBosses()) EXPECT_NE(OnBounty(boss), OnBounty("nobody")) << boss;
}

// One Progress is taken through the game, and each change must bring up the next quest, so the
// order of the steps matters.
TEST(Quest, FollowsWhatIsLeftToDo) {
  Progress p;
  const auto key = [&] { return NextQuest(p) ? NextQuest(p)->key : ""; };
  EXPECT_EQ(key(), "sheriff");
  p.sheriffMet = true;
  EXPECT_EQ(key(), "hunt");
  p.stats["runs"] = 1;
  EXPECT_EQ(key(), "report");
  p.ledgerSeen = true;
  EXPECT_EQ(key(), "earn");
  p.papers = 3;
  EXPECT_EQ(key(), "invest");
  // The 3 papers are spent and work is under way, so there is nothing to do in town but ride.
  Invest(p, "saloon");
  EXPECT_EQ(key(), "ride");
  // Put up directly and without newBuilt, the bank asks only for a visit to its owner. Once it is
  // in newBuilt as well, showing the house comes first.
  p.built.push_back("bank");
  EXPECT_EQ(NextQuest(p)->title, "Meet Thaddeus Grey");
  EXPECT_EQ(NextQuest(p)->subtitle, "First Bank of Dusty Hollow");
  p.newBuilt = {"bank"};
  EXPECT_EQ(key(), "new:bank");
  GrandfatherAll(p);
  EXPECT_EQ(key(), "");
}

}  // namespace
}  // namespace Dravo::Sim::Town
