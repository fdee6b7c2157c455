/*
 * Checks what hits, blasts, traps, fire and swings take from the player, from enemies and from
 * props. Each test gets a small world of its own from the fixture, and most call the combat
 * functions directly or advance a single system by World::DT, so that nothing else in the world
 * interferes. The results are read from health and from w->events, where the events of such direct
 * calls gather, so a count there covers all that has happened up to that point.
 */
#include <gtest/gtest.h>

#include "sim/combat/Bombs.h"
#include "sim/combat/Explosions.h"
#include "sim/combat/Firing.h"
#include "sim/combat/Hazards.h"
#include "sim/combat/Hits.h"
#include "sim/combat/Kills.h"
#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/player/PlayerHurt.h"
#include "sim/state/Bomb.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

struct Damage : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;

  // With stats emptied and relics dropped, the numbers below depend on 8 half hearts and on the
  // bonuses that a test sets itself.
  Damage() {
    *p.st = {};
    p.relics.clear();
    p.hp = p.maxHp = 8;
  }
  // Clears both timers first, so that repeated blows in one test land. A test of the protection
  // itself has to call HurtPlayer directly.
  void Hurt(int halves, Id by = {}) {
    p.iframes = p.downT = 0;
    HurtPlayer(*w, halves, p.pos + Vec2{1, 0}, {.what = by});
  }
  Enemy& Boss(float hp) {
    Enemy& e = *AddEnemy(*w, "boss_bandit", p.pos + Vec2{4, 0});
    e.hp = e.maxHp = hp;
    return e;
  }
  // Measures the health really lost, which can be less than dmg at a phase limit of a boss, or
  // more on a marked enemy.
  float Taken(Enemy& e, float dmg) {
    const float before = e.hp;
    HurtEnemy(*w, e, dmg);
    return before - e.hp;
  }
};

}  // namespace

TEST_F(Damage, ArmourStopsOneHitWhateverItsSize) {
  p.armor = 1;
  Hurt(3);
  EXPECT_EQ(p.hp, 8);
  EXPECT_EQ(p.armor, 0);
  EXPECT_EQ(Find<PlayerHurtEvent>(w->events)->halves, 3);
  // Not through Hurt, which would clear the iframes: even a hit that the armour stopped has to
  // leave them behind.
  HurtPlayer(*w, 3, {});
  EXPECT_EQ(p.hp, 8) << "the moment after a hit is safe";
  Hurt(3);
  EXPECT_EQ(p.hp, 5);
}

TEST_F(Damage, SavingItemsActInTheirOrderAndThenThePlayerDies) {
  p.st->locket = true;
  w->run.services.insert("c_rites");
  p.st->medal = true;
  const int hpAfter[] = {8, 2, 1};
  for (const int hp : hpAfter) {
    // An enemy bullet is in the air at each blow, because being saved must also clear the shots
    // around him. Each blow uses up one of the three savers.
    FireBullet(*w, {}, {1, 0}, 5, 1, true, 9);
    Hurt(50, "bandit");
    EXPECT_EQ(p.hp, hp);
    EXPECT_FALSE(w->playerDead);
    EXPECT_TRUE(w->bullets.back()->dead);
  }
  Hurt(1, "sawdust");
  EXPECT_TRUE(w->playerDead);
  EXPECT_EQ(w->lastHurtBy, "sawdust");
  EXPECT_EQ(Count<PlayerDieEvent>(w->events), 1);
  Hurt(1);
  EXPECT_EQ(Count<PlayerDieEvent>(w->events), 1);
}

// An enemy that sees a decoy goes for it and wears itself out there.
TEST_F(Damage, HarmMeantForADecoyNeverReachesThePlayer) {
  p.decoyT = 9;
  p.decoyPos = p.pos + Vec2{1.4f, 0};
  Enemy& brawler = *AddEnemy(*w, "streetthug", p.decoyPos);
  for (int i = 0; i < 30; ++i) w->Tick({});
  EXPECT_EQ(p.hp, 8);
  EXPECT_LT(Dist(brawler.pos, p.decoyPos), 0.8f);
  brawler.dead = true;
  Enemy& kamikaze = *AddEnemy(*w, "powderkid", p.decoyPos);
  kamikaze.alert = 0;
  for (int i = 0; i < 60 && !kamikaze.dead; ++i) w->Tick({});
  EXPECT_TRUE(kamikaze.dead);
  // The blast of this kind has a radius of 1.9 and the decoy is 1.4 away, so it is not distance
  // that spares him.
  EXPECT_EQ(p.hp, 8);
}

TEST_F(Damage, NoHitSkipsAPhaseOfABoss) {
  Enemy& boss = Boss(300);
  boss.hp = 250;
  // A boss of 300 has its phase limits at 200 and 100. From 250 the hit stops at 200, so 50 of the
  // 100 count, while the event still reports all 100.
  EXPECT_EQ(Taken(boss, 100), 50);
  EXPECT_EQ(Find<EnemyHurtEvent>(w->events)->damage, 100);
  EXPECT_EQ(boss.phase, 1);
  EXPECT_EQ(Taken(boss, 100), 0) << "while the phase changes";
  // The boss takes nothing while this timer runs. Once it is cleared, even 1000 goes no further
  // than the next limit, from 200 to 100.
  boss.phaseRestT = 0;
  EXPECT_EQ(Taken(boss, 1000), 100);
  boss.phaseRestT = 0;
  EXPECT_EQ(boss.phase, 2);
  Taken(boss, 100);
  EXPECT_TRUE(boss.dead);
}

TEST_F(Damage, MarksMultiply) {
  Enemy& e = *AddDummy(*w, p.pos + Vec2{3, 0});
  e.ails.brand = 1;
  e.ails.marked = true;
  EXPECT_NEAR(Taken(e, 10), 28, 0.02f);
  w->oneShot = true;
  Taken(e, 1);
  EXPECT_LT(e.hp, 1000) << "the developer's hits deal 99999";
}

TEST_F(Damage, TheFirstHitInARoomMarksItsMan) {
  p.st->markFirst = true;
  Enemy &first = *AddDummy(*w, {8, 5}, 1000), &second = *AddDummy(*w, {8, 11}, 1000);
  for (Enemy* e : {&first, &second}) BulletHitsEnemy(*w, *FireBullet(*w, e->pos, {1, 0}, 9, 10, false, 1), *e);
  EXPECT_EQ(first.hp, 980);
  EXPECT_EQ(second.hp, 990);
}

TEST_F(Damage, WeaponsThatCareWhomTheyHit) {
  const auto hit = [&](std::string_view id, Enemy& e) {
    const WeaponDef& def = Content::Weapon(id);
    Bullet& b = *ExtraBullet(*w, def, e.pos - Vec2{1, 0}, {1, 0}, def.damage);
    BulletHitsEnemy(*w, b, e);
  };
  Enemy& bell = *AddDummy(*w, {8, 5});
  // Hits three and six ring; the seventh begins a new count.
  for (int i = 0; i < 7; ++i) hit("bellringer", bell);
  EXPECT_EQ(Count<TextEvent>(w->events), 2) << "every third hit rings";

  Enemy& weak = *AddDummy(*w, {8, 8}, 300);
  // A quarter of 300 is 75. The hit leaves less than that of the 140, and this counts as a kill.
  weak.hp = 140;
  hit("undertakerderr", weak);
  EXPECT_TRUE(weak.dead) << "less than a quarter would be left";

  Enemy& cornered = *AddDummy(*w, {17.5f, 5}, 100);
  hit("spikegun", cornered);
  EXPECT_NEAR(cornered.hp, 100 - 22.4f * 1.5f, 0.01f);
  EXPECT_GT(cornered.ails.stun, 0);
}

TEST_F(Damage, AKillPaysOnceAndItsBlastsNest) {
  Enemy* first = AddEnemy(*w, "bandit", {8, 5});
  for (float x = 9; x < 12; ++x) AddEnemy(*w, "bandit", {x, 5})->hp = 1;
  p.st->chainBlast = true;
  const int before = w->run.kills;
  first->hp = 1;
  Explode(*w, first->pos, 0.5f, 5, BlastBy::Player);
  // The blast has already killed him, so this second call must not pay again.
  Kill(*w, *first, nullptr);
  EXPECT_EQ(w->run.kills, before + 1);
  // Chained blasts wait in w->chainBlasts and go off in the update, not within Kill. The three
  // neighbours, one apart and with 1 health, fall one after the other.
  for (int i = 0; i < 60; ++i) UpdateChainBlasts(*w, World::DT);
  EXPECT_EQ(w->run.kills, before + 4) << "each blast sets off the next";
  EXPECT_TRUE(w->chainBlasts.empty());
}

TEST_F(Damage, NoTombstoneRisesOnTopOfThePlayer) {
  for (const float away : {0.2f, 3.f}) {
    Bullet& b = *FireBullet(*w, p.pos, {1, 0}, 9, 5, false, 1);
    b.impact.tombstone = true;
    BulletHitsEnemy(*w, b, *AddDummy(*w, p.pos + Vec2{away, 0}, 1));
    EXPECT_EQ(w->props.size(), away < 1 ? 0u : 1u);
  }
  EXPECT_FALSE(w->Blocked(p.pos, p.r));
}

TEST_F(Damage, NobodyIsLeftInsideATombstone) {
  // Only 0.4 from where the stone will rise, so without being set clear of it he would be stuck.
  Enemy& beside = *AddDummy(*w, p.pos + Vec2{3.4f, 0});
  Bullet& b = *FireBullet(*w, p.pos, {1, 0}, 9, 5, false, 1);
  b.impact.tombstone = true;
  BulletHitsEnemy(*w, b, *AddDummy(*w, p.pos + Vec2{3, 0}, 1));
  ASSERT_EQ(w->props.size(), 1u);
  EXPECT_FALSE(w->Blocked(beside.pos, beside.r));
}

TEST_F(Damage, ABlastReachesWhomItShould) {
  // The radius is 2, yet a body at 2.2 is caught and one at 2.4 is not: part of its own size
  // counts.
  Enemy &inside = *AddDummy(*w, p.pos + Vec2{2.2f, 0}), &outside = *AddDummy(*w, p.pos + Vec2{2.4f, 0});
  Explode(*w, p.pos, 2, 10, BlastBy::Others);
  EXPECT_NEAR(inside.maxHp - inside.hp, 10, 0.01f) << "no weaker at the edge";
  EXPECT_EQ(outside.hp, outside.maxHp);
  EXPECT_EQ(p.hp, 6);
  // Cleared so that it is BlastBy::Player that spares him, not the moment after the last hit.
  p.iframes = 0;
  Explode(*w, p.pos, 2, 10, BlastBy::Player);
  EXPECT_EQ(p.hp, 6);
}

TEST_F(Damage, KegsSetEachOtherOffOnce) {
  for (int i = 0; i < 30; ++i) {
    Prop* keg = w->Make<Prop>();
    keg->art = "powderkeg";
    keg->kind = PropKind::Scenery;
    keg->pos = {4 + 0.4f * float(i), 5};
  }
  // Only the first keg is struck. At 0.4 apart they lie within each other's blasts, so a keg must
  // count as broken before its own blast spreads, or two neighbours would set each other off
  // without end.
  DamageProp(*w, *w->props[0], 99);
  EXPECT_EQ(Count<ExplosionEvent>(w->events), 30);
  EXPECT_EQ(Count<PropBreakEvent>(w->events), 30);
}

TEST_F(Damage, ABlastOpensASealedDoorway) {
  Link& link = w->map->links[0];
  link.sealedShut = link.vault = true;
  for (const Int2 tile : link.tiles) w->map->Set(tile.x, tile.y, Tile::Cracked);
  const Vec2 beside{float(link.tiles[1].x) - 1, float(link.tiles[1].y) + 0.5f};
  // With a damage of 0, it is the reach of the blast that opens a seal, not its strength.
  Explode(*w, beside, 1.8f, 0, BlastBy::Player);
  EXPECT_TRUE(link.sealedShut) << "the vault holds without the compass";
  link.vault = false;
  Explode(*w, beside, 1.8f, 0, BlastBy::Player);
  EXPECT_FALSE(link.sealedShut);
  EXPECT_FALSE(w->SolidAt(link.Door()));
  EXPECT_EQ(w->run.secretsFound, 1);
}

TEST_F(Damage, OwnDynamiteCostsHalfOfWhatTheirsDoes) {
  for (const bool own : {true, false}) {
    p.iframes = 0;
    p.hp = 8;
    Bomb& bomb = *w->Make<Bomb>();
    bomb.from = bomb.to = p.pos;
    bomb.byPlayer = own;
    bomb.dur = 0.1f;
    bomb.fuse = 0.1f;
    for (int i = 0; i < 20; ++i) UpdateBombs(*w, World::DT);
    EXPECT_EQ(p.hp, own ? 7 : 6);
    EXPECT_EQ(w->lastHurtBy, own ? "self_dynamite" : "explosion");
  }
}

TEST_F(Damage, AThrownTrapKeepsOffThePlayerAndArmsLate) {
  Bomb& bomb = *w->Make<Bomb>();
  bomb.kind = BombKind::Trap;
  bomb.from = {5, 5};
  bomb.to = p.pos;
  bomb.dur = 0.1f;
  for (int i = 0; i < 10; ++i) UpdateBombs(*w, World::DT);
  ASSERT_EQ(w->hazards.size(), 1u);
  const Hazard& trap = *w->hazards[0];
  EXPECT_NEAR(Dist(trap.pos, p.pos), TrapKeepOff, 0.001f);
  // He steps onto it himself. The first update finds the trap not yet armed; within the next 45 it
  // costs him one half heart.
  p.pos = trap.pos;
  UpdateHazards(*w, World::DT);
  EXPECT_EQ(p.hp, 8);
  for (int i = 0; i < 45; ++i) UpdateHazards(*w, World::DT);
  EXPECT_EQ(p.hp, 7);
}

TEST_F(Damage, TrapsKnowWhomTheyCatch) {
  const struct {
    const char* who;
    bool lethal;
    float damage;
    bool sprung;
  } cases[] = {
      {"bandit", false, 15, true},     {"bandit", true, 99999, true}, {"boss_bandit", false, 0, false},
      {"boss_bandit", true, 40, true}, {"hunter", true, 40, true},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.who);
    Enemy& e = *AddEnemy(*w, c.who, {8, 5});
    e.hp = e.maxHp = 1000;
    Hazard& trap = *LayHazard(*w, HazardKind::Trap, e.pos, 0.3f);
    trap.lethal = c.lethal;
    UpdateHazards(*w, World::DT);
    // Health may go below zero: 1000 less 99999 leaves -98999, so the full damage can be read back
    // even from a kill.
    EXPECT_EQ(std::min(1000 - e.hp, 99999.f), c.damage > 1000 ? 99999 : c.damage);
    EXPECT_EQ(trap.sprung, c.sprung);
    e.dead = trap.dead = true;
  }
}

TEST_F(Damage, OilBurnsAlongAndSlickOilSparesItsOwner) {
  for (int i = 0; i < 8; ++i) {
    Hazard& oil = *LayHazard(*w, HazardKind::Oil, {5 + 0.7f * float(i), 5}, 0.3f);
    oil.slick = true;
  }
  Ignite(*w, *w->hazards[0]);
  const auto burning = [&] {
    return std::count_if(w->hazards.begin(), w->hazards.end(),
                         [](const Hazard* h) { return h->kind == HazardKind::Fire; });
  };
  UpdateHazards(*w, World::DT);
  // Fire needs time from puddle to puddle: one burns after the first update, some after 11, all
  // eight after 51.
  EXPECT_EQ(burning(), 1);
  for (int i = 0; i < 10; ++i) UpdateHazards(*w, World::DT);
  EXPECT_GT(burning(), 1);
  EXPECT_LT(burning(), 8);
  for (int i = 0; i < 40; ++i) UpdateHazards(*w, World::DT);
  EXPECT_EQ(burning(), 8);
  p.pos = w->hazards[3]->pos;
  UpdateHazards(*w, World::DT);
  EXPECT_EQ(p.hp, 8);
}

TEST_F(Damage, ASwingStrikesEverybodyInReachAndParries) {
  p.weapons = {WeaponInst(Content::Weapon("sabre"))};
  p.aim = {1, 0};
  // Keeps critical hits out, which would upset the exact sum at the end.
  p.st->crit = -1;
  for (const float y : {-1.f, 0.f, 1.f}) AddDummy(*w, p.pos + Vec2{1.5f, y});
  // One man and, below, one bullet are behind him, so the counts also show that the swing reaches
  // forward only.
  AddDummy(*w, p.pos - Vec2{1.5f, 0});
  for (const float y : {0.3f, 0.6f}) FireBullet(*w, p.pos + Vec2{1, y}, {-1, 0}, 5, 1, true, 2);
  FireBullet(*w, p.pos - Vec2{1, 0}, {1, 0}, 5, 1, true, 2);
  Shoot(*w, p.Weapon(), 0);
  EXPECT_EQ(Count<EnemyHurtEvent>(w->events), 3);
  EXPECT_EQ(Count<HitThingEvent>(w->events), 2);
  ASSERT_EQ(Count<MeleeHitEvent>(w->events), 2);
  EXPECT_EQ(Find<MeleeHitEvent>(w->events)->what, MeleeHitEvent::Parries);
  // The swing reports its parries first and the enemies struck last; std::get would throw if
  // another kind of event came after them.
  EXPECT_EQ(std::get<MeleeHitEvent>(w->events.back()).struck, 3);

  p.weapons = {WeaponInst(Content::Weapon("bowie"))};
  Enemy& e = *AddDummy(*w, p.pos + Vec2{0, 1.2f}, 1000);
  p.aim = {0, 1};
  for (int i = 0; i < 3; ++i) Shoot(*w, p.Weapon(), 0);
  // The three stabs do 7.8, 9.8 and 11.8, together 29.4.
  EXPECT_NEAR(e.maxHp - e.hp, 3 * 7.8f + 2 + 4, 0.01f) << "each stab into the same enemy is worse";
}
