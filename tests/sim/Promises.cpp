/*
 * Checks that single items and helpers do what they promise while other rules are at work. Each
 * check is a function that sets up one situation in the world it is given, runs a few steps and
 * returns whether the promise was kept. The table in the test pairs these functions with the
 * enemy, stop or relic they are tried with, and each row gets a new world.
 */
#include <gtest/gtest.h>

#include "sim/combat/Firing.h"
#include "sim/content/Stats.h"
#include "sim/enemies/Spawning.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/trail/Prizes.h"
#include "sim/world/World.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

// He has chosen his place and waits there, as whoever shoots does for most of a fight.
Enemy* Posted(World& w, const char* id) {
  Enemy* e = AddEnemy(w, id, w.player.pos + Vec2{5, 0});
  Step(w, {}, 10);
  // Set after the waiting, so that both values are equal when a check begins. With 1000 health he
  // outlives the blow, and any harm shows as hp below maxHp.
  e->hp = e->maxHp = 1000;
  return e;
}

bool HorseTramples(World& w, const char* id) {
  const Enemy* e = Posted(w, id);
  w.player.horseT = 5;
  // One step to the left of him, so that riding to the right runs into him.
  w.player.pos = e->pos - Vec2{1, 0};
  Step(w, {.move = {1, 0}}, 10);
  return e->hp < e->maxHp;
}

bool CavalryTramples(World& w, const char* id) {
  const Enemy* e = Posted(w, id);
  Trooper* trooper = w.Make<Trooper>();
  trooper->pos = e->pos;
  trooper->life = 1;
  Step(w, {});
  return e->hp < e->maxHp;
}

// The toughest of those who fight, though somebody's friends may be tougher.
bool NoticeIsForAnEnemy(World& w, const char* stop) {
  w.run.biomeKey = stop;
  w.player.st->rewardNotice = w.player.st->beastFriend = true;
  // Counts the tamed ones over all waves. Without a single one the notice was never put to the
  // test, and the check fails.
  int tame = 0;
  for (int wave = 0; wave < 40; ++wave) {
    // Only the new wave may be compared, so the last one has to go.
    w.enemies.clear();
    w.allies.clear();
    SpawnWave(w, w.map->rooms[FightRoom], false);
    const Enemy* toughest = nullptr;
    for (const Enemy* e : w.enemies) {
      // Compares the health in the definition, not what this enemy has at the moment; of equals
      // the first one stays.
      if (!toughest || e->def->hp > toughest->def->hp) toughest = e;
    }
    if (toughest && !toughest->paysMore) return false;
    tame += int(w.allies.size());
  }
  return tame > 0;
}

bool PosterMarksAfterTheWarning(World& w, const char* minion) {
  w.player.st->markFirst = true;
  w.map->bossRoom = BossRoom;
  Room& room = w.map->rooms[BossRoom];
  w.player.pos = MiddleOf(room.doors.front()) - Vec2{3, 0};
  if (!Find<TextEvent>(Step(w, {}, 20))) return false;  // "DANGER"
  // The warning has been given by now, and the first hit after it must still mark.
  Enter(w, BossRoom);
  Enemy* e = AddEnemy(w, minion, w.player.pos + Vec2{3, 0});
  e->hp = e->maxHp = 1000;
  const Vec2 to = Torso(*e);
  FireBullet(w, to - Vec2{0.5f, 0}, {1, 0}, 10, 1, false, 1);
  Step(w, {}, 5);
  return e->ails.marked;
}

bool PrizeTellsWhatItCosts(World& w, const char* relic) {
  // The bargain is in force together with the choice between prizes, and the prompt must still
  // tell of the second.
  w.player.bargain = true;
  Pickup* k = SpawnItem(w, {ItemKind::Relic, relic}, w.player.pos);
  k->choice = Pickup::FlawlessPrizes;
  Step(w, {}, 2);
  return w.prompt.find("the other prizes are left behind") != std::string::npos;
}

}  // namespace

// Two rules that counted with one field, and the one broke the word of the other.
TEST(Promises, AnItemKeepsItsWordWhateverElseIsGoingOn) {
  const struct {
    bool (*kept)(World&, const char*);
    const char* with;
  } cases[] = {
      {HorseTramples, "bandit"},
      {HorseTramples, "rifleman"},
      {HorseTramples, "dynamiter"},
      {HorseTramples, "copper"},
      {CavalryTramples, "bandit"},
      {CavalryTramples, "rifleman"},
      {CavalryTramples, "dynamiter"},
      {CavalryTramples, "copper"},
      {NoticeIsForAnEnemy, "canyon"},
      {PosterMarksAfterTheWarning, "bandit"},
      {PrizeTellsWhatItCosts, "flawless_eye"},
  };
  for (const auto& c : cases) {
    const auto w = SmallWorld();
    Enter(*w, FightRoom);
    w->god = true;
    // The difference of the two addresses is the number of the row, which tells apart rows with
    // the same name.
    EXPECT_TRUE(c.kept(*w, c.with)) << "row " << &c - cases << ", " << c.with;
  }
}
