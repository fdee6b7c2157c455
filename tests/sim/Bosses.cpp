/*
 * Drives bosses tick by tick through their moves and phases and checks what is left in the world
 * afterwards. The fixture puts the player into the boss room of a small world; a test then makes a
 * boss with Boss(), starts a move with BeginMove or ends a phase with BeatOnce, and advances the
 * world with Step, sixty ticks to a second. Two tests only read the content tables and kits. Some
 * tests put a new world into w, and from then on take player and room from w, because the
 * fixture's references are bound to the old one.
 */
#include <gtest/gtest.h>
#include <map>

#include "sim/combat/Firing.h"
#include "sim/combat/Hits.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/Stats.h"
#include "sim/enemies/Allies.h"
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/BossHands.h"
#include "sim/enemies/Bosses.h"
#include "sim/enemies/Brains.h"
#include "sim/enemies/InHand.h"
#include "sim/enemies/Kits.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/enemies/Moves.h"
#include "sim/floors/Arenas.h"
#include "sim/floors/PropFactory.h"
#include "sim/player/Control.h"
#include "sim/player/Mounts.h"
#include "sim/state/BossEntrance.h"
#include "sim/state/Buffs.h"
#include "sim/state/Companions.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Pickup.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/town/TownLines.h"
#include "sim/trail/Pickups.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

// The order of the members matters: p and room are references into *w, so w has to be built before
// them.
struct Bosses : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;
  Room& room = w->map->rooms[BossRoom];

  Bosses() {
    Enter(*w, BossRoom);
    // Most tests watch the boss and not the player's health; those that need him to be hurt switch
    // this off again.
    w->god = true;
    p.pos = room.center + Vec2{-4, -1};
  }
  // The long stateT leaves the choice of the move to the test. TheFirstPhaseAlternates sets it
  // back to 0 to see what the boss chooses himself.
  Enemy& Boss(const char* id) {
    w->boss = AddEnemy(*w, id, room.center + Vec2{3, 1});
    w->boss->stateT = 100;
    return *w->boss;
  }
  // Far more damage than a phase can hold, yet one call ends only one phase, since the hit stops
  // at the phase's border. In the last phase it kills.
  void BeatOnce(Enemy& e) { HurtEnemy(*w, e, 1e6f); }
  // The state that a finished move must leave behind: inside the room, visible, on the ground and
  // with no warning still showing.
  bool Sound(const Enemy& e) const { return room.Contains(e.pos) && !e.hidden && e.air == 0 && !e.telegraph; }
};

}  // namespace

TEST_F(Bosses, HaveAllThatABossNeeds) {
  for (const EnemyDef& def : Content::Enemies) {
    SCOPED_TRACE(def.id);
    ASSERT_TRUE(RowOf(def.brain).think);
    const BossKit* kit = KitOf(def.brain);
    // Holds both ways: a boss without a kit fails, and so does a common enemy whose brain has one.
    ASSERT_EQ(def.boss, kit != nullptr) << "who has a boss's brain is one";
    if (!kit) continue;
    EXPECT_FALSE(def.line.empty()) << "greets the rider with nothing";
    EXPECT_TRUE(ArenaOf(def.id)) << "has no arena in Arenas.cpp";
    // These two are excused from the checks below: they need neither a stop that names them nor a
    // word from the sheriff.
    if (def.brain == Brain::BossTutor || def.brain == Brain::BossVoss) continue;
    EXPECT_TRUE(std::any_of(Content::Biomes.begin(), Content::Biomes.end(), [&](const BiomeDef& stop) {
      return stop.boss == def.id || stop.boss2 == def.id;
    })) << "waits at no stop in Biomes.cpp";
    // An id that nobody has gets the fallback, so the same answer for a boss means that he has no
    // line of his own.
    EXPECT_NE(Town::OnBounty(def.id), Town::OnBounty("nobody")) << "the sheriff has no word about him in TownLines.cpp";
  }
}

// Two moves swapped leave each boss with all that he needs: only here somebody notices.
TEST_F(Bosses, FightInTheirOwnWay) {
  // The moves stand in the order in which the kit's All() gives them, parted by single spaces. The
  // strings are compared whole, so a changed order fails as surely as a changed move.
  const std::map<std::string_view, std::string_view> ways = {
      {"boss_tutor", "TutorShots TutorRush"},
      {"boss_bandit", "Fan Akimbo BanditRoll BanditSting BanditBundle BanditPinwheel"},
      {"boss_marshal", "Quick Deadeye CallLawmen Warrant FanHammer TrickShot"},
      {"boss_bear", "Maul Pounce Roar PineShake Rampage Earthshaker"},
      {"boss_colonel", "Lunge Bottles SabreSweep Hounds TorchRing TenPaces"},
      {"boss_baron", "HiredGuns GatlingSweep GoldRain Express RailSpikes MarketCrash"},
      {"boss_prophet", "Slam FireLine Ring Locusts PillarFire Parting"},
      {"boss_dentist", "Knives Spiral DealCards LaughingGas PullTooth AllIn"},
      {"boss_powder", "Rain PowderKeg ChainBlast PowderTrail WidowsVeil BigCharge"},
      {"boss_trapper", "Traps Hatchets WolfWhistle ThrowNet Ambush LongRifle"},
      {"boss_bison", "Charge HornToss TripleCharge Thunder HerdCall DustCircuit"},
      {"boss_lady", "CoachGun Teacups TheHelp ParasolSpin Faint RoseHedge"},
      {"boss_gator", "TailSpin Jaws Submerge DeathRoll Leap Wake"},
      {"boss_chief", "Truncheon Wall Rally Dragnet RiotVolley WarningShots"},
      {"boss_sergeant", "Mortar Bayonet Grenades Drill Suppress LastBelt"},
      {"boss_miner", "PickThrow OreCart CaveIn LanternSmash Tunnel StrikeVein"},
      {"boss_rustler", "Lasso BrandingIron Stampede RideCircle RopeSweep DynamiteSteer"},
      {"boss_madame", "FishHook Gumbo Summon LineWhip BaitBall MuddyWaves"},
      {"boss_general", "Cannonade Grapeshot FiringLine BugleCharge Cross ChainShot"},
      {"boss_voss", ""},
  };
// BOSS_MOVES applies this to its list, so that Fan, for one, becomes the pair of Move::Fan and
// "Fan". The names printed on failure thus cannot drift from the enum.
#define NAMED(name) {Move::name, #name},
  const std::map<int, std::string> names = {BOSS_MOVES(NAMED)};
#undef NAMED
  for (const EnemyDef& def : Content::Enemies) {
    if (!def.boss) continue;
    std::string moves;
    // A move that BOSS_MOVES does not list makes at() throw instead of passing unnamed.
    for (const int move : KitOf(def.brain)->moves.All()) moves += (moves.empty() ? "" : " ") + names.at(move);
    const auto way = ways.find(def.id);
    ASSERT_NE(way, ways.end()) << def.id << " has no row here";
    EXPECT_EQ(moves, std::string(way->second)) << "the moves of " << def.id;
  }
}

// Each of a hundred and eight moves, in each phase that has it, comes to its end and leaves the boss fit to fight.
TEST_F(Bosses, EveryMoveEnds) {
  for (const EnemyDef& def : Content::Enemies) {
    if (!def.boss || def.brain == Brain::BossVoss) continue;
    Enemy& e = Boss(def.id.c_str());
    for (int phase = 0; phase < 3; ++phase) {
      for (const int move : KitOf(def.brain)->Moves(phase)) {
        SCOPED_TRACE(def.id + " phase " + std::to_string(phase) + " move " + std::to_string(move));
        e.phase = phase;
        // A stun left from the move before would hold up the one that is tested now.
        e.ails.stun = 0;
        BeginMove(e, move);
        int ticks = 0;
        // Eight seconds are the limit, so a move that never returns to Idle fails below and does
        // not hang the test.
        for (; ticks < 8 * 60 && e.move.id != Move::Idle; ++ticks) {
          // Puts the player on another point of a circle of radius 4 each tick, so that aiming
          // moves get a target that never rests.
          p.pos = room.center + Rot({4, 0}, float(ticks));
          Step(*w, {});
          ASSERT_TRUE(std::isfinite(e.pos.x) && std::isfinite(e.pos.y));
        }
        EXPECT_LT(ticks, 8 * 60);
        EXPECT_TRUE(Sound(e));
        // Whoever the move called in is struck from the list, so that helpers do not pile up and
        // disturb the next move.
        w->enemies = {&e};
      }
    }
    // The next boss comes into the same room, so this one is given a few ticks to be cleared away.
    e.dead = true;
    Step(*w, {}, 5);
  }
}

TEST_F(Bosses, TheFirstPhaseAlternates) {
  Enemy& e = Boss("boss_marshal");
  e.stateT = 0;
  std::vector<int> moves;
  for (int i = 0, last = Move::Idle; i < 30 * 60; ++i) {
    Step(*w, {});
    // Notes a move only when it begins: the ids of its later ticks equal last, and the Idle
    // between two moves is passed over.
    if (e.move.id != last && e.move.id != Move::Idle) moves.push_back(e.move.id);
    last = e.move.id;
  }
  ASSERT_GE(moves.size(), 4u);
  // Quick stands at the even places and Deadeye at the odd ones, so the fight has to open with
  // Quick.
  for (size_t i = 0; i < moves.size(); ++i) EXPECT_EQ(moves[i], i % 2 ? Move::Deadeye : Move::Quick);
}

TEST_F(Bosses, APhaseIsNeverSkippedAndClearsTheAir) {
  Enemy& e = Boss("boss_bandit");
  BeatOnce(e);
  EXPECT_EQ(e.phase, 1);
  // The hit was far larger than the first third of his health, but it stops exactly at the border
  // of the phase.
  EXPECT_FLOAT_EQ(e.hp, e.maxHp * 2 / 3);
  // Two bullets that differ only in whose they are, and a rock still in the air, show what the
  // next change of phase removes.
  Bullet* theirs = FireBullet(*w, p.pos + Vec2{3, 0}, {0, 1}, 1, 1, true, 9);
  Bullet* mine = FireBullet(*w, p.pos + Vec2{3, 0}, {0, 1}, 1, 1, false, 9);
  DropRock(*w, p.pos, 9);
  BeatOnce(e);
  EXPECT_EQ(e.phase, 1) << "nothing hurts a boss between two phases";
  // Cuts the rest between the phases short, so that the next blow counts at once.
  e.phaseRestT = 0;
  BeatOnce(e);
  EXPECT_EQ(e.phase, 2);
  // Only the boss's bullet and the rock are gone; the player's own bullet flies on.
  EXPECT_TRUE(theirs->dead && !mine->dead && w->bossDangers->falling.empty());
  // Waits out the whole rest and two ticks more, after which he can be hurt again and the last
  // blow kills him.
  const auto events = Step(*w, {}, int(PhaseTime * 60) + 2);
  EXPECT_EQ(w->bossDangers->shocks.size(), 1u);
  BeatOnce(e);
  EXPECT_TRUE(e.dead);
}

// Who steps aside is safe: the boss runs on along the line that it showed.
TEST_F(Bosses, AChargeDoesNotTurn) {
  for (const auto& [id, move] : {std::pair{"boss_bison", Move::Charge}, {"boss_gator", Move::DeathRoll}}) {
    Enemy& e = Boss(id);
    e.pos = room.center + Vec2{5, 0};
    p.pos = room.center + Vec2{-2, 0};
    BeginMove(e, move);
    while (e.move.clock < 0.45f) Step(*w, {});
    // By now the warning has run for 0.45 seconds and the direction is fixed. A boss that still
    // followed the player would be drawn up to 4 off his line.
    p.pos.y += 4;
    float farthest = 0;
    for (int i = 0; i < 60 && e.move.id == move; ++i) {
      Step(*w, {});
      // Boss and player both began on the row of the room's centre, so the distance from that row
      // is how far he has turned aside.
      farthest = std::max(farthest, std::abs(e.pos.y - room.center.y));
    }
    // He began at 5 right of the centre, so he has to have run more than 4; a boss who merely
    // stood still would pass the next check.
    EXPECT_LT(e.pos.x, room.center.x + 1);
    EXPECT_LT(farthest, 0.3f);
    e.dead = true;
  }
}

// What a boss has in the air can kill the player, and what saves him can end the boss's phase: the lists that are
// being walked are then empty.
TEST_F(Bosses, ARescueInTheMiddleOfAnAttackEndsTheAttack) {
  for (const bool last : {false, true}) {
    Enemy& e = Boss("boss_miner");
    e.phase = last ? 2 : 0;
    w->god = false;
    p.st->locket = true;
    p.buffs->locketUsed = false;
    p.hp = 1;
    // With one point of health and nothing to shield him, the next hit is deadly and calls on the
    // locket.
    p.iframes = p.armor = 0;
    // Six of each, so that the lists still hold entries after the one whose hit brings the rescue.
    // Walking on over a list that has just been emptied would go wrong here.
    for (int i = 0; i < 6; ++i) {
      // 0.01 seconds are less than a tick of 1/60, so the rocks land within the single Step below.
      DropRock(*w, p.pos, 0.01f);
      w->bossDangers->shocks.push_back({p.pos, 0.1f, 1, 9, 0, false});
    }
    Step(*w, {});
    EXPECT_TRUE(p.buffs->locketUsed);
    // Full health shows that none of the remaining rocks and rings struck him after the rescue.
    EXPECT_EQ(p.hp, p.maxHp);
    EXPECT_TRUE(w->bossDangers->falling.empty() && w->bossDangers->shocks.empty());
    EXPECT_EQ(e.dead, last);
    EXPECT_EQ(e.phase, 2);
    e.dead = true;
    Step(*w, {});
  }
}

TEST_F(Bosses, ARescueCutsAMoveShort) {
  Enemy& e = Boss("boss_bear");
  e.phase = 1;
  w->god = false;
  p.st->locket = true;
  p.hp = 1;
  p.armor = 0;
  // Close beside the bear, where Maul can reach him.
  p.pos = e.pos + Vec2{-1.5f, 0};
  BeginMove(e, Move::Maul);
  for (int i = 0; i < 120 && !p.buffs->locketUsed; ++i) Step(*w, {});
  ASSERT_TRUE(p.buffs->locketUsed);
  EXPECT_EQ(e.phase, 2);
  // The move is dropped at once, though it was in the middle of its blow, and the rest between
  // phases has begun.
  EXPECT_EQ(e.move.id, Move::Idle);
  EXPECT_GT(e.phaseRestT, 0);
}

TEST_F(Bosses, NobodyIsCaughtWhereTheFloorGivesWay) {
  w->run.biomeKey = "mine";
  const auto world = SmallWorld();
  Enemy& e = Boss("boss_miner");
  ASSERT_EQ(w->CurBiome().biome, Biome::Mine);
  e.pos = p.pos = room.center;
  std::vector<Enemy*> men;
  // Fifteen by eleven men, one unit apart, stand over the floor, so that wherever it opens
  // somebody is standing there.
  for (float x = -7; x <= 7; x += 1) {
    for (float y = -5; y <= 5; y += 1) men.push_back(AddDummy(*w, room.center + Vec2{x, y}));
  }
  Ally* ally = AddBeast(*w, Content::Enemy("wolf"), room.center + Vec2{-5.5f, -3}, 0);
  BeatOnce(e);
  // Without this the checks below would also pass if no pit had opened at all.
  EXPECT_FALSE(w->terrain->pits.Keys().empty());
  for (const Enemy* man : men) EXPECT_FALSE(w->Blocked(man->pos, man->r));
  EXPECT_FALSE(w->Blocked(ally->pos, ally->r));
}

TEST_F(Bosses, ABigChargeGoesOutWithItsOwner) {
  Enemy& e = Boss("boss_powder");
  // In the last phase one blow kills, so the owner dies while his charge still lies there.
  e.phase = 2;
  BeginMove(e, Move::BigCharge);
  Step(*w, {}, 10);
  ASSERT_EQ(w->bombs.size(), 1u);
  BeatOnce(e);
  Step(*w, {}, 2);
  EXPECT_TRUE(e.dead);
  EXPECT_TRUE(w->bombs.empty());
}

// The gun is where the bullet starts, and the bullet still meets the player.
TEST_F(Bosses, ShotsLeaveTheWeapon) {
  Enemy& e = Boss("boss_marshal");
  BeginMove(e, Move::Quick);
  while (w->bullets.empty()) Step(*w, {});
  const Bullet& b = *w->bullets[0];
  const Vec2 torso = Torso(e, 2), target = Torso(p);
  EXPECT_GT(Dist(b.pos, torso), 0.8f);
  const Vec2 way = Normalized(b.vel);
  // The cross product with a unit vector is the distance by which the bullet's line passes the
  // target: less than a quarter of a unit.
  EXPECT_LT(std::abs(Cross(way, target - b.pos)), 0.25f);
  EXPECT_EQ(WeaponsOf(e).weapon, InHand::NavyColt);
}

TEST_F(Bosses, AShockRingHurtsOnlyOnItsEdgeAndOnlyOnce) {
  w->god = false;
  // At 0 the player stands in the ring's middle, and at 2 the edge has to pass over him on its way
  // out to 2.6.
  for (const float distance : {0.f, 2.f}) {
    w->bossDangers->shocks.clear();
    p.hp = p.maxHp;
    p.iframes = 0;
    Shockwave(*w, p.pos + Vec2{distance, 0}, 2.6f, 6, 0);
    // At distance 0 the edge already lies 1 away from him and only moves off. At distance 2 it
    // starts at 0.6 and still has to cross him.
    w->bossDangers->shocks[0].r = distance == 0 ? 1.f : 0.6f;
    for (int i = 0; i < 60; ++i) {
      Step(*w, {});
      // Without this, the grace after the first hit would hide a second one from the same ring.
      p.iframes = 0;
    }
    EXPECT_EQ(p.hp, distance == 0 ? p.maxHp : p.maxHp - 1);
  }
}

// Where a boss comes down there may be a rock that no landing breaks.
TEST_F(Bosses, ALeapNeverEndsInARock) {
  for (const auto& [id, move] : {std::pair{"boss_bear", Move::Pounce}, {"boss_gator", Move::Leap}}) {
    Enemy& e = Boss(id);
    // The leap goes for the player, so the rock lies just where the boss would come down.
    AddProp(*w, "rock", p.pos);
    BeginMove(e, move);
    while (e.move.id == move) Step(*w, {});
    EXPECT_FALSE(w->Blocked(e.pos, e.r)) << id;
    e.dead = true;
  }
}

TEST_F(Bosses, ALeapCutShortLandsInNoRock) {
  Enemy& e = Boss("boss_bear");
  BeginMove(e, Move::Pounce);
  while (e.air < 1) Step(*w, {});
  // The rock is put under him while he is in the air, and the blow then ends the leap there. No
  // Step follows, so the change of phase itself has to find him free ground.
  AddProp(*w, "rock", e.pos);
  BeatOnce(e);
  EXPECT_FALSE(w->Blocked(e.pos, e.r));
}

// An agent has the boss's eye when the fire ends its phase: what rises must still spare the player.
TEST_F(Bosses, AnArenaNeverClosesOnThePlayer) {
  const std::pair<const char*, Vec2> cases[] = {{"mine", {-5.5f, -3}}, {"fort", {-6, 0}}, {"forest", {8.5f, 0}}};
  for (const auto& [stop, place] : cases) {
    w = SmallWorld();
    w->run.biomeKey = stop;
    w->god = true;
    Room& arena = w->map->rooms[BossRoom];
    Enter(*w, BossRoom);
    Enemy* e = w->boss = AddEnemy(*w, "boss_marshal", arena.center);
    e->stateT = 100;
    // With the wolf as the boss's target, an arena that kept clear only of the target would close
    // on the player.
    w->duel->agent = w->duel->target = AddBeast(*w, Content::Enemy("wolf"), arena.center + Vec2{0, 3}, 0);
    w->duel->moveATickAgo = Move::Idle;
    w->player.pos = arena.center + place;
    // A little above the border of two thirds, so that the fire ends the phase inside Step and not
    // by a direct blow.
    e->hp = 0.67f * e->maxHp;
    e->ails.burn = 1;
    e->ails.burnStep = 4;
    // Less than one tick is left, so the fire bites during the Step below.
    e->ails.burnTick = 0.01f;
    Step(*w, {});
    ASSERT_EQ(e->phase, 1);
    // Something has to have risen, be it hazard or prop, or the distances below would prove
    // nothing.
    EXPECT_FALSE(w->hazards.empty() && w->props.empty()) << stop;
    for (const Hazard* h : w->hazards) EXPECT_GT(Dist(h->pos, w->player.pos), 2.2f) << stop;
    for (const Prop* prop : w->props) EXPECT_GT(Dist(prop->pos, w->player.pos), 2.2f) << stop;
  }
}

TEST_F(Bosses, TheGroundOpensBesideCover) {
  const Vec2 corners[] = {{-5.5f, -3}, {5.5f, -3}, {-5.5f, 4}, {5.5f, 4}};
  for (const bool everywhere : {false, true}) {
    SCOPED_TRACE(everywhere);
    w = SmallWorld();
    w->run.biomeKey = "canyon";
    const Vec2 c = w->map->rooms[BossRoom].center;
    Enter(*w, BossRoom);
    Enemy* e = w->boss = AddEnemy(*w, "boss_rustler", c);
    w->player.pos = c;
    for (const Vec2 corner : corners) {
      if (everywhere || corner == corners[0]) AddProp(*w, "wagon", c + corner);
    }
    // This wagon stands away from the four corners and has to outlast the change in both cases.
    AddProp(*w, "wagon", c + Vec2{0, 4});
    const Pickup* heart = SpawnPickup(*w, PickupKind::Heart, c + corners[1]);
    BeatOnce(*e);
    Step(*w, {});
    // A wagon on a corner keeps the ground there shut: with all four taken no pit opens, with only
    // the first taken 18 tiles do.
    EXPECT_EQ(w->terrain->pits.Keys().size(), everywhere ? 0u : 18u);
    // No wagon is lost: four and one, or one and one.
    EXPECT_EQ(w->props.size(), everywhere ? 5u : 2u);
    EXPECT_FALSE(w->PitAt(heart->Rest())) << "loot stays within reach";
  }
}

// The warning is a line; the shots that follow it are aimed.
TEST_F(Bosses, ABurstFollowsThePlayer) {
  Enemy& e = Boss("boss_marshal");
  e.pos = room.center + Vec2{5, 0};
  p.pos = room.center + Vec2{-2, 0};
  BeginMove(e, Move::Deadeye);
  while (e.move.clock < 1.06f) Step(*w, {});
  // Moved after the warning but before most of the shots. From the starting places the direction
  // is now (-7, -5), whose share downwards is about 0.58 of the speed.
  p.pos.y -= 5;
  while (e.move.id == Move::Deadeye && e.move.clock < 1.55f) Step(*w, {});
  ASSERT_EQ(w->bullets.size(), 6u);
  // The first shot still goes along the line of the warning, nearly level; the five after it turn
  // towards the player's new place.
  EXPECT_GT(w->bullets[0]->vel.y, -2);
  for (size_t i = 1; i < 6; ++i) EXPECT_LT(w->bullets[i]->vel.y, -5);
}

TEST_F(Bosses, EverybodyStandsStillWhileOneEnters) {
  w = SmallWorld("tracker");
  Player& rider = w->player;
  Room& arena = w->map->rooms[BossRoom];
  Enter(*w, BossRoom);
  w->boss = AddEnemy(*w, "boss_bandit", arena.center + Vec2{3, 0});
  DogToHeel(*w);
  // Starts the entrance anew, holds the stick to the right for a second and tells whether rider or
  // dog moved or the dog bit.
  const auto moves = [&] {
    w->entranceT = BossEntrance::Lasts;
    const Vec2 man = rider.pos, dog = w->dog->pos;
    const auto events = Step(*w, {.move = {1, 0}}, 60);
    return rider.pos != man || w->dog->pos != dog || Count<BiteEvent>(events) > 0;
  };
  // What was begun before the entrance must not carry him either: first a roll, then a pull, then
  // the bull's ride.
  StartRoll(*w, {-1, 0});
  EXPECT_FALSE(moves());
  EXPECT_FALSE(rider.Rolling());
  rider.pullT = 0.4f;
  rider.pullTo = rider.pos - Vec2{3, 0};
  EXPECT_FALSE(moves());
  rider.rodeoT = Player::RodeoTime;
  rider.rodeoDir = {-1, 0};
  EXPECT_FALSE(moves());
  EXPECT_EQ(rider.rodeoT, Player::RodeoTime) << "the bull still has its run";
  rider.rodeoT = 0;
  // Next to the boss the dog could bite without taking a step, which is why the lambda counts
  // bites too.
  w->dog->pos = w->boss->pos + Vec2{0.9f, 0};
  EXPECT_FALSE(moves());

  Trooper* called = w->Make<Trooper>();
  // At 12 a second he covers 12 units during the entrance, from 6 left of the boss to 6 beyond
  // him.
  called->vel = {12, 0};
  called->life = 3;
  called->pos = w->boss->pos - Vec2{6, 0};
  EXPECT_FALSE(moves());
  EXPECT_GT(called->pos.x, w->boss->pos.x) << "whom the bugle called rides on";
  EXPECT_LT(w->boss->hp, w->boss->maxHp);
}

// What is seen of a shot and the bullet itself begin at the muzzle, and the bullet still flies at the rider.
TEST_F(Bosses, FireFromTheirWeapons) {
  Enemy& e = Boss("boss_marshal");
  BeginMove(e, Move::TrickShot);
  const Target seen{p.pos, {}};
  // The frame is built by hand and no Step follows, so nothing moves between the shot and the
  // checks, and 0.01 is tolerance enough.
  MoveFrame frame(*w, e, seen, room, 0, 1 / 60.f);
  // Has to be set before the shot, because the place of the muzzle depends on where the arm
  // points.
  e.aim = frame.toTorso;
  const Bullet* b = frame.Shot(frame.torso, frame.toTorso, 9, 3);
  frame.Bang(frame.toTorso);
  const Vec2 muzzle = ArmMuzzle(e, WeaponsOf(e), e.aim, 1);
  EXPECT_LT(Dist(b->pos, muzzle), 0.01f);
  EXPECT_LT(Dist(std::get<EnemyShotEvent>(w->events.back()).muzzle, muzzle), 0.01f);
  EXPECT_LT(AngleBetween(b->vel, frame.targetTorso - b->pos), 0.5f);
}
