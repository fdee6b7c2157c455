/*
 * Follows the horse, the bull and the dog through a fight. InAFight sets up the room for a chosen
 * hero, and the tests then give input to Step and read both the events it returns and the state
 * left behind.
 */
#include <gtest/gtest.h>

#include "sim/combat/Firing.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/player/Mounts.h"
#include "sim/state/Bullet.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

// The hero decides who comes along: the tests take poncho for the horse and tracker for the dog.
std::unique_ptr<World> InAFight(const char* hero) {
  auto w = SmallWorld(hero);
  Enter(*w, FightRoom);
  w->god = true;
  return w;
}

}  // namespace

TEST(Companions, TheHorseCarriesAndTramples) {
  const auto w = InAFight("poncho");
  Player& p = w->player;
  // 0.55 seconds are 33 ticks, so he is in the saddle within the 34 that follow.
  p.horseWait = 0.55f;
  InputState input;
  std::vector<SimEvent> events = Step(*w, input, 34);
  ASSERT_TRUE(Find<MountEvent>(events));
  EXPECT_EQ(Find<MountEvent>(events)->what, MountEvent::Mounted);
  EXPECT_GT(p.horseT, 5.9f);

  Enemy* e = AddDummy(*w, p.pos + Vec2{0.8f, 0});
  Step(*w, input, 10);
  EXPECT_EQ(e->hp, e->maxHp) << "a horse that stands tramples nobody";
  input.move = {1, 0};
  events = Step(*w, input, 20);
  // Twenty ticks of riding over the same man count as one hit, for 8 in all.
  EXPECT_EQ(Count<MeleeHitEvent>(events), 1);
  EXPECT_EQ(e->hp, e->maxHp - 8);
  // With the 30 ticks above this makes more than six seconds since he mounted, enough for the
  // horse to leave.
  events = Step(*w, {}, 340);
  ASSERT_TRUE(Find<MountEvent>(events));
  EXPECT_EQ(Find<MountEvent>(events)->what, MountEvent::Leaves);
}

TEST(Companions, TheBullGoesFromOneToTheNext) {
  const auto w = InAFight("poncho");
  Player& p = w->player;
  Enemy* a = AddDummy(*w, p.pos + Vec2{4, 1});
  Enemy* b = AddDummy(*w, p.pos + Vec2{-4, -1});
  // In another room: the bull must neither seek him out nor hurt him.
  Enemy* elsewhere = AddDummy(*w, w->map->rooms[StartRoom].center);
  p.rodeoT = Player::RodeoTime;
  p.rodeoDir = {1, 0};
  Bullet* bullet = FireBullet(*w, p.pos + Vec2{0.5f, 0}, {-1, 0}, 1, 1, true, 5);
  InputState input;
  // All buttons are held to show that the ride comes first: the dodge starts no roll.
  input.fire = input.firePressed = input.dodge = true;
  input.move = {0, 1};
  Step(*w, input);
  EXPECT_TRUE(bullet->dead);
  EXPECT_FALSE(p.Rolling());
  // Together with the tick above this outlasts the ride, so the checks below see how it ends: no
  // target kept, the rider on free ground and one Ends event.
  const auto events = Step(*w, input, 5 * 60 + 2);
  EXPECT_LT(a->hp, a->maxHp);
  EXPECT_LT(b->hp, b->maxHp);
  EXPECT_EQ(elsewhere->hp, elsewhere->maxHp);
  EXPECT_EQ(p.bullAt, nullptr);
  EXPECT_LE(p.rodeoT, 0);
  EXPECT_FALSE(w->Blocked(p.pos, p.r));
  EXPECT_EQ(CountIf<RodeoEvent>(events, [](const RodeoEvent& e) { return e.what == RodeoEvent::Ends; }), 1);
}

TEST(Companions, TheDogBitesWhatWalksInTheRoom) {
  const auto w = InAFight("tracker");
  Dog& dog = *w->dog;
  Player& p = w->player;
  DogToHeel(*w);
  EXPECT_LT(Dist(dog.pos, p.pos), 2);
  EXPECT_TRUE(w->map->rooms[FightRoom].Contains(dog.pos));

  Enemy* bird = AddDummy(*w, dog.pos + Vec2{1, 0});
  const auto flies = std::find_if(Content::Enemies.begin(), Content::Enemies.end(),
                                  [](const EnemyDef& def) { return def.flying && !def.boss; });
  // The dummy nearest to the dog now flies. The dog has to pass it over, and the one in the other
  // room too, and take the prey 3 away.
  bird->def = &*flies;
  AddDummy(*w, w->map->rooms[StartRoom].center);
  Enemy* prey = AddDummy(*w, dog.pos + Vec2{3, 0}, 10);
  Step(*w, {});
  EXPECT_EQ(dog.target, prey);
  EXPECT_GT(Count<BiteEvent>(Step(*w, {}, 240)), 1);
  EXPECT_TRUE(prey->dead);
  // The dead are taken out of the list, so the dog must let go of its target as well or it would
  // hold a stale pointer.
  EXPECT_EQ(std::count(w->enemies.begin(), w->enemies.end(), prey), 0);
  EXPECT_EQ(dog.target, nullptr);

  // A prop set right on the dog has to push it out within one tick.
  w->Make<Prop>()->pos = dog.pos;
  Step(*w, {});
  EXPECT_FALSE(w->Blocked(dog.pos, dog.r));

  p.pos = w->map->rooms[BossRoom].center;
  Step(*w, {}, 2);
  EXPECT_LT(Dist(dog.pos, p.pos), 2) << "left far behind, it catches up at once";
}
