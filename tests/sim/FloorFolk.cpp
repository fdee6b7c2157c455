/*
 * Puts people of many trades into the treasure room and checks what they say, charge, refuse and
 * give. The Folk fixture gives the player 1000 gold, no armour and hardly any health, so that he
 * has something to buy. Add() places a person and Use() deals with him once, returning the words
 * of a refusal or nothing if he served. Contests are run by moving the clock or the encounters by
 * hand to either side of their time limit. The last tests bring enemies into play through the bell
 * and through the hunters.
 */
#include <gtest/gtest.h>

#include "TestFloor.h"
#include "sim/player/Recalc.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Wanted.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

struct Folk : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;
  Room& room = w->map->rooms[TreasureRoom];

  Folk() {
    Enter(*w, TreasureRoom);
    Recalc(*w);
    // Set after Recalc(), so that the tests start from exactly these values.
    p.hp = 1;
    p.gold = 1000;
    p.armor = 0;
  }
  // Without talk the person serves at once. With it the first use only brings the talk and costs
  // nothing.
  Npc* Add(Interact kind, std::string_view talk = {}, int uses = 2) {
    return AddPerson(*w, kind, room.center + Vec2{0, 2}, "CH:BOONE", "Gus", talk, uses);
  }
  // The text of the refusal; empty: served.
  std::string Use(Npc* n) {
    w->events.clear();
    UseNpc(*w, *n);
    const auto* denied = Find<DeniedEvent>(w->events);
    return denied ? denied->words : "";
  }
  int Items() const {
    return int(std::count_if(w->pickups.begin(), w->pickups.end(),
                             [](const Pickup* k) { return k->kind == PickupKind::Item; }));
  }
};

}  // namespace

TEST_F(Folk, IntroduceThemselvesBeforeTheyServe) {
  Npc* smith = Add(Interact::Smith, "Iron is the trade.");
  EXPECT_EQ(NpcPrompt(*w, *smith), "[E] Talk to Gus");
  Use(smith);
  ASSERT_EQ(Count<TalkEvent>(w->events), 1);
  EXPECT_EQ(Find<TalkEvent>(w->events)->words, "Gus|Iron is the trade.");
  EXPECT_EQ(p.gold, 1000);
  EXPECT_EQ(Use(smith), "");
  EXPECT_TRUE(smith->used);
  EXPECT_FLOAT_EQ(p.Weapon().forge, 1.25f);

  EXPECT_EQ(Use(Add(Interact::Smith)), "Already reworked");
  // One fee of 40 for the three uses: neither the talk nor the refusal was charged.
  EXPECT_EQ(p.gold, 960);
}

TEST_F(Folk, TakeWhatTheirPromptSays) {
  w->run.floor = 2;
  w->run.wanted = 2;
  for (const Interact kind :
       {Interact::Smith, Interact::Gallery, Interact::Monte, Interact::Doctor, Interact::Widow, Interact::HighCard,
        Interact::Roulette, Interact::Wheel, Interact::PokerMachine, Interact::Armorer, Interact::Board}) {
    Npc* n = Add(kind);
    const std::string prompt = NpcPrompt(*w, *n);
    // Reads the number behind the dollar sign, and stoi stops at the first character that is no
    // digit. Without a dollar sign npos + 1 would wrap round to 0, and stoi would throw at the
    // bracket in front.
    const int price = std::stoi(prompt.substr(prompt.find('$') + 1));
    // One short must be refused without a loss, and the exact price must empty the purse. Together
    // they show that the prompt names the true price.
    p.gold = price - 1;
    EXPECT_EQ(Use(n), "Not enough money") << prompt;
    EXPECT_EQ(p.gold, price - 1);
    EXPECT_FALSE(n->used);
    p.gold = price;
    EXPECT_EQ(Use(n), "") << prompt;
    EXPECT_EQ(p.gold, 0) << prompt;
  }
  // The purchases also had their effect: wanted went from 2 to 0 and armour from 0 to 1.
  EXPECT_EQ(w->run.wanted, 0);
  EXPECT_EQ(p.armor, 1);
}

TEST_F(Folk, RefuseForAReason) {
  const auto expect = [&](Interact kind, const char* why) {
    Npc* n = Add(kind);
    EXPECT_EQ(Use(n), why);
    EXPECT_FALSE(n->used);
  };
  // The state is changed step by step and never put back, so each refusal also depends on the
  // lines above it.
  p.keys = p.dynamite = 0;
  p.armor = 4;
  expect(Interact::Peddler, "No key to trade");
  expect(Interact::Prospector, "No dynamite");
  expect(Interact::Armorer, "You can carry no more plate");
  // The fixture leaves him at 1, so he has to be healed before anyone can say that he is unhurt.
  p.hp = p.maxHp;
  expect(Interact::Camp, "You are not hurt");
  expect(Interact::Doctor, "You are not hurt");
  p.maxHp = 4;
  expect(Interact::Bargain, "You've no blood to spare");
  w->run.tutorial = true;
  expect(Interact::Stable, "Krell dropped something. Pick it up first.");
  EXPECT_EQ(p.gold, 1000);
}

TEST_F(Folk, TheLadyLiesUnderOneCard) {
  std::vector<Npc*> cards;
  for (int i = 0; i < 3; ++i) {
    cards.push_back(Add(Interact::MonteCard));
    cards[size_t(i)]->index = i;
    cards[size_t(i)]->used = true;
  }
  Use(Add(Interact::Monte));
  ASSERT_GE(room.monte.queen, 1);
  // The queen is counted from 1, so queen 1 is cards[0].
  Npc* lady = cards[size_t(room.monte.queen - 1)];
  EXPECT_FALSE(lady->used);
  EXPECT_EQ(Use(lady), "He is still shuffling");
  w->time += MonteShuffle;
  EXPECT_EQ(Use(lady), "");
  EXPECT_EQ(Items(), 1);
  // Choosing one card closes all three.
  for (const Npc* card : cards) EXPECT_TRUE(card->used);
}

TEST_F(Folk, FiveBottlesInSixSeconds) {
  room.encounter = Encounter::Gallery;
  for (const bool fast : {true, false}) {
    Use(Add(Interact::Gallery));
    std::vector<Prop*> bottles;
    for (Prop* prop : w->props) {
      if (prop->role == Prop::Target && !prop->dead) bottles.push_back(prop);
    }
    ASSERT_EQ(bottles.size(), 5u);
    // The fast player breaks all five. The slow one leaves the first bottle standing.
    for (Prop* bottle : bottles) bottle->dead = fast || bottle != bottles[0];
    // At 5.9 seconds the fast round is already decided while the slow one still runs. The 0.2 that
    // follow pass the six seconds and end it, and the last bottle goes with it.
    UpdateEncounters(*w, 5.9f);
    EXPECT_EQ(room.contest.underWay, !fast);
    UpdateEncounters(*w, 0.2f);
    EXPECT_FALSE(room.contest.underWay);
    EXPECT_TRUE(bottles[0]->dead);
    // The world is kept for both rounds, so the count stays at the one item won in the first.
    EXPECT_EQ(Items(), 1) << "only the fast one wins";
  }
}

TEST_F(Folk, TheBellPaysTheQuick) {
  room.encounter = Encounter::Challenge;
  for (const bool quick : {true, false}) {
    StartChallenge(*w, room);
    EXPECT_TRUE(room.fighting);
    EXPECT_FALSE(w->enemies.empty());
    UpdateEncounters(*w, quick ? 39.9f : 41);
    // The limit is 40: after 39.9 there is 0.1 left, and after 41 the rest is held at 0. A value
    // of -1 means that no challenge is on.
    EXPECT_NEAR(ChallengeLeft(*w), quick ? 0.1f : 0, 0.01f);
    ChallengeCleared(*w, room);
    EXPECT_EQ(Items(), 1);
    EXPECT_EQ(ChallengeLeft(*w), -1);
  }
}

TEST_F(Folk, HuntersComeTwiceAndNoMore) {
  AddWanted(*w, 5);
  // The level stops at 3. A further rise at the limit changes nothing and is not announced again.
  EXPECT_EQ(w->run.wanted, 3);
  EXPECT_EQ(Count<TextEvent>(w->events), 1);
  AddWanted(*w, 1);
  EXPECT_EQ(Count<TextEvent>(w->events), 1);
  Room& fight = w->map->rooms[FightRoom];
  int raids = 0;
  // The arrival may fail on any one try, so it is tried 50 times. Each success adds 1.
  for (int i = 0; i < 50; ++i) raids += HuntersArrive(*w, fight);
  EXPECT_EQ(raids, 2);
  EXPECT_EQ(w->enemies.size(), 6u);
  EXPECT_EQ(w->run.wanted, 0);
  // After the second raid the level no longer rises at all.
  AddWanted(*w, 1);
  EXPECT_EQ(w->run.wanted, 0);
}
