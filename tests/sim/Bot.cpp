/*
 * Lets the bot play and checks that it gets where it should. Bot::Think() looks at the world and
 * gives the input for one tick, which Step then applies, so the bot acts only through the controls
 * that a player has. The first tests set up small scenes for walking, aiming and firing. The Soak
 * tests run whole rides from a seed and a limit in minutes and search the text of the report. The
 * last test drives a single floor with its input narrowed to eight directions.
 */
#include <gtest/gtest.h>

#include "sim/bot/Bot.h"
#include "sim/bot/Soak.h"
#include "sim/content/Content.h"
#include "sim/content/RelicDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/player/Recalc.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/world/DevCommands.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

// Until it stands in a room, or time is up.
bool Reaches(World& w, Bot& bot, RoomId room, int seconds) {
  for (int i = 0; i < seconds * 60 && w.curRoom != room; ++i) Step(w, bot.Think());
  return w.curRoom == room;
}

// With the rooms cleared, the tests of walking are not held up by a fight.
void Quiet(World& w) {
  for (Room& room : w.map->rooms) room.cleared = true;
}

}  // namespace

TEST(Bot, SlipsOutOfAPocketThatItsGridDoesNotKnow) {
  const auto w = SmallWorld();
  Quiet(*w);
  Enter(*w, FightRoom);
  // An unvisited room gives the bot somewhere to go.
  w->map->rooms[StartRoom].visited = false;
  // The only way out is up, away from the goal, through a gap off the middle of every cell.
  w->player.pos = {29.806f, 9.452f};
  // If the second pair is half a rock's size, these two leave a gap from x 29.56 to 30.32, only
  // 0.76 wide, and the third closes the pocket on the other side.
  AddRock(*w, {28.94f, 9.78f}, {0.62f, 0.24f});
  AddRock(*w, {30.94f, 9.78f}, {0.62f, 0.24f});
  AddRock(*w, {29.94f, 8.88f}, {0.42f, 0.3f});
  Bot bot(*w, 1);
  EXPECT_TRUE(Reaches(*w, bot, StartRoom, 20));
}

TEST(Bot, GoesThroughAPassageOneTileWide) {
  const auto w = SmallWorld();
  Quiet(*w);
  // Rows 7 and 9 become wall over four columns, so that only row 8 stays open between them.
  for (int x = 18; x < 22; ++x) {
    w->map->Set(x, 7, Tile::Wall);
    w->map->Set(x, 9, Tile::Wall);
  }
  w->player.pos.y += 4;
  Bot bot(*w, 1);
  EXPECT_TRUE(Reaches(*w, bot, FightRoom, 20));
}

TEST(Bot, FightsTheBossFirst) {
  const auto w = SmallWorld();
  Enter(*w, BossRoom);
  // The dummy is nearer than the boss, 3 against 7, and on the other side, so distance alone would
  // choose it. It gets its turn only once the boss is hidden.
  Enemy* near = AddDummy(*w, w->player.pos + Vec2{3, 0});
  w->boss = AddEnemy(*w, "boss_bandit", w->player.pos + Vec2{-7, 0});
  Bot bot(*w, 1);
  EXPECT_EQ(bot.Think().aimPoint, Torso(*w->boss));
  w->boss->hidden = true;
  EXPECT_EQ(bot.Think().aimPoint, Torso(*near));
}

TEST(Bot, FiresEveryWeapon) {
  for (const WeaponDef& weapon : Content::Weapons) {
    const auto w = SmallWorld();
    Enter(*w, FightRoom);
    AddDummy(*w, w->player.pos + Vec2{4, 0});
    // The only weapon he has, so that a shot counted below can come from no other.
    w->player.weapons = {WeaponInst(weapon)};
    Bot bot(*w, 1);
    for (int i = 0; i < 300 && w->run.shotsFired == 0; ++i) Step(*w, bot.Think());
    EXPECT_GT(w->run.shotsFired, 0) << weapon.id;
  }
}

TEST(Bot, StepsOutOfWhoStandsInIt) {
  const auto w = SmallWorld();
  Enter(*w, FightRoom);
  // At the very same point there is no direction from one to the other, yet the bot must still
  // choose a way out.
  AddDummy(*w, w->player.pos);
  Bot bot(*w, 1);
  EXPECT_GT(LengthSq(bot.Think().move), 0.5f);
}

TEST(Bot, StandsStillWhereThereIsNothingToDo) {
  const auto w = SmallWorld();
  // With nothing left to visit, find or clear, and no boss room, the bot has no goal.
  for (Room& room : w->map->rooms) room.visited = room.discovered = room.cleared = true;
  w->map->bossRoom = -1;
  Bot bot(*w, 1);
  EXPECT_EQ(bot.Think().move, Vec2{});
}

TEST(Soak, TheSameSeedGivesTheSameReport) {
  SoakOptions options{.seed = 11, .minutes = 5, .god = true};
  const SoakReport first = Soak(options);
  EXPECT_FALSE(first.failed);
  EXPECT_NE(first.text.find("floor 1 desert: cleared in"), std::string::npos);
  EXPECT_EQ(Soak(options).text, first.text);
  options.minutes = 0;
  // A search from the back that may only start at 0 finds the text nowhere but at the beginning,
  // so this asks whether the report starts with it.
  EXPECT_EQ(Soak(options).text.rfind("TIMEOUT on floor 1", 0), 0u);
}

// What stands before the place that he walks to leads him aside, and his next step back.
TEST(Soak, TurnsAwayFromWhatLeadsItToAndFro) {
  for (const uint64_t seed : {1u, 18u, 24u}) {
    EXPECT_NE(Soak({.seed = seed, .minutes = 60, .god = true}).text.find("VICTORY"), std::string::npos) << seed;
  }
}

// He walks as the player does: where walls hold the one, they hold the other.
TEST(Soak, HardlyAnyRideComesToAStandstill) {
  int held = 0;
  for (uint64_t seed = 1; seed <= 150; ++seed) {
    // Adds one for a ride that ran out of time. Without god a ride may also end in death, and that
    // does not count as standing still.
    held += Soak({.seed = seed, .minutes = 6}).text.find("TIMEOUT") != std::string::npos;
  }
  EXPECT_LE(held, 4);
}

// With keys and a dozen relics: he skids, slips into corners and lands on islets.
TEST(Bot, ComesThroughTheBayouByEightWays) {
  for (const uint64_t seed : {35u, 37u, 40u}) {
    World w({.seed = seed});
    w.god = true;
    Rng dice(seed * 77 + 5);
    while (w.player.relics.size() < 12) {
      const RelicDef& relic = dice.Pick(Content::Relics);
      // A relic drawn twice is passed over, so he ends up with twelve different ones.
      if (!w.HasRelic(relic.id)) AddItem(w, ItemKind::Relic, relic.id);
    }
    DevFloor(w, "bayou", "");
    Bot bot(w, seed);
    for (int i = 0; i < 25 * 3600 && !w.floorDone; ++i) {
      InputState input = bot.Think();
      // Turns the bot's free direction into keys. 0.38 is about the sine of 22.5 degrees, so each
      // of the eight ways gets an equal share: {0.92, 0.3} becomes {1, 0}, and {0.8, 0.6} becomes
      // {1, 1}.
      const auto key = [](float v) { return v > 0.38f ? 1.f : v < -0.38f ? -1.f : 0.f; };
      input.move = {key(input.move.x), key(input.move.y)};
      Step(w, input);
    }
    EXPECT_TRUE(w.floorDone) << "seed " << seed << " in room " << w.curRoom;
  }
}
