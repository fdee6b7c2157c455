#include <algorithm>

#include "sim/content/Content.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Moves.h"
#include "sim/enemies/Spawning.h"
#include "sim/floors/Setup.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Npcs.h"
#include "sim/world/World.h"
#include "tests/view/Peek.h"
#include "tests/view/Play.h"

using namespace Dravo::View;

// However close the enemies stand to each other.
TEST(WorldView, EachOfACrowdHasHisRingHisBarAndHisWarning) {
  Play play;
  std::vector<Enemy*> men;
  float ring = 9;
  play.frame = [&](Play& p) {
    World& w = *p.world;
    const Peek peek{*p.view};
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 5) {
      for (int i = 0; i < 4; i++) {
        men.push_back(SpawnEnemy(w, Content::Enemy("bandit"), w.player.pos + Vec2{2 + 0.3f * float(i), 0}, 0, 0.5f));
        men.back()->ails.stun = 9, men.back()->alerted = true;
      }
    }
    if (frame > 6 && men[0]->spawnT > 0) {
      EXPECT_TRUE(peek.Of(*men[0]).glow.on);
      EXPECT_LT(peek.Of(*men[0]).glow.scale.x, ring);
      ring = peek.Of(*men[0]).glow.scale.x;
    }
    if (frame == 50) {
      for (const Enemy* man : men) {
        EXPECT_TRUE(peek.Of(*man).bar.on);
        EXPECT_GT(peek.Of(*man).bar.color.a, 0.9f);
        w.Emit(AlertEvent{man->id, Torso(*man), 0.5f, AlertEvent::Fuse});
      }
    }
    if (frame == 52) {
      EXPECT_EQ(peek.Marked(), 4);
    }
  };
  play.Run({.w = 1280,
            .h = 720,
            .frames = 54,
            .pictures = {"Art/fx_ring", "Chars/BOONE_west", "Chars/BOONE_east", "Chars/BOONE_south"}});
}

// Sleeve, weapon and hand lie over each other in this order, all in front of the body or all behind it.
// The arms are painted: a rider never has one more than two.
TEST(Hero, HoldsTheWeaponWithHisOwnArms) {
  struct Case {
    const char* weapon;
    float size;
    const char* way;
    bool winds = false;
  };
  constexpr Case cases[] = {{"pocket38", 1, "_GUN"},  {"winchester", 1, "_LONG"},
                            {"sabre", 1.35f, "_GUN"}, {"st_hammer", 1.35f, "_GUN"},
                            {"lance", 1.35f, "_GUN"}, {"st_tomahawk", 1.35f, "_BACK", true}};
  Play play;
  play.frame = [&](Play& p) {
    Player& player = p.world->player;
    const Case& c = cases[Engine::FrameNumber() / 2 % std::size(cases)];
    player.weapons = {WeaponInst(Content::Weapon(c.weapon))};
    player.aim = Engine::FrameNumber() % 2 ? Vec2{0, 1} : Vec2{0, -1};
    player.trigger->charge = c.winds;
    p.view->Sync(0);
    const Peek peek{*p.view};
    const auto& actor = peek.Of(player);
    ASSERT_TRUE(actor.body.sprite);
    EXPECT_NE(actor.body.sprite->name.find(c.way), std::string::npos) << c.weapon << actor.body.sprite->name;
    EXPECT_EQ(peek.OtherHand().on, c.way == std::string_view("_LONG")) << c.weapon;
    const int body = actor.body.order, gun = actor.parts[0].order, hand = peek.Hand().order;
    EXPECT_TRUE(peek.Hand().on && gun < hand);
    EXPECT_TRUE(player.aim.y > 0 ? hand < body : body < gun) << c.weapon;
    EXPECT_FLOAT_EQ(Vec2(actor.parts[0].scale).x, c.size) << c.weapon;

    p.world->playerDead = true;
    p.view->Sync(0);
    EXPECT_EQ(Vec2(actor.parts[0].scale).x, 1) << "what a dead rider drops";
    p.world->playerDead = false;
  };
  play.Run(
      {.frames = 2 * std::size(cases),
       .pictures = {"Chars/Fist/PONCHO", "Chars/PONCHO_south", "Chars/PONCHO_north", "Chars/PONCHO_GUN_south",
                    "Chars/PONCHO_GUN_north", "Chars/PONCHO_LONG_south", "Chars/PONCHO_LONG_north",
                    "Chars/PONCHO_BACK_south", "Chars/PONCHO_BACK_north", "Chars/Walk/PONCHO_GUN_south_3",
                    "Chars/Walk/PONCHO_GUN_north_3", "Chars/Walk/PONCHO_LONG_south_3", "Chars/Walk/PONCHO_LONG_north_3",
                    "Chars/Walk/PONCHO_BACK_south_3", "Chars/Walk/PONCHO_BACK_north_3"}});
}

// A boss's own pictures show him at ease and with his hands up. For everything else his arms are drawn.
TEST(WorldView, ABossHasArmsOfTheirOwnWhileHeUsesThem) {
  using Dravo::Sim::Brain;
  namespace Move = Dravo::Sim::Move;
  constexpr auto Weapons = BossArms::Drawn::Weapons, Arms = BossArms::Drawn::Arms;
  const struct {
    const char* what;
    Brain boss;
    int move;
    float acted;  // so many seconds ago; 0: not yet
    bool winds;
    BossArms::Drawn drawn;
  } rows[] = {{"at ease", Brain::BossProphet, Move::Idle, 0, false, Weapons},
              {"before a slam", Brain::BossProphet, Move::Slam, 0, true, Arms},
              {"right after it", Brain::BossProphet, Move::Slam, 0.1f, false, Arms},
              {"upright again", Brain::BossProphet, Move::Slam, 0.6f, false, Weapons},
              {"nobody painted him with his hands up", Brain::BossChief, Move::Wall, 0, false, Arms}};
  Play play;
  play.end = [&](Play& p) {
    for (const auto& row : rows) {
      Dravo::Sim::EnemyDef boss;
      boss.brain = row.boss, boss.boss = true;
      Enemy e;
      e.def = &boss;
      e.move.id = row.move;
      e.telegraph = row.winds;
      BossArms arms;
      const auto draw = [&] { return arms.Draw(Engine::TheStage().world, *p.world, e, {1, 0}, {}, 0); };
      draw();
      if (row.acted > 0) e.arms.strokes++, e.arms.t = row.acted;
      EXPECT_EQ(draw(), row.drawn) << row.what;
    }
  };
  play.Run({.frames = 2});
}

// The front of a store and its door are drawn in layers, and so is a figure that holds something.
TEST(WorldView, NobodyIsDrawnHalfBeforeTheDoorThatHeWalksThrough) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    NewFloor(w, 1, "desert");
    ASSERT_FALSE(w.huts.empty());
    const IntRect hut = w.huts.begin()->second;
    Enemy* man = SpawnEnemy(w, Content::Enemy("bandit"), w.player.pos, w.curRoom, 0);
    p.EnterFloor();
    const Peek peek{*p.view};
    for (const bool rides : {false, true}) {
      w.player.horseT = rides ? 9 : 0;
      for (const Vec2 aim : {Vec2{0, 1}, Vec2{0, -1}, Vec2{1, 0}}) {
        for (int pixel = -32; pixel <= 48; pixel++) {
          SCOPED_TRACE(testing::Message() << pixel << " pixels in, aims " << aim.x << " " << aim.y);
          w.player.pos = man->pos = {float(hut.x) + 5, float(hut.y) + float(pixel) / 32};
          w.player.aim = man->aim = aim;
          Engine::TheStage().camera.pos = w.player.pos;
          p.view->Sync(0);
          const Figure &rider = peek.Of(w.player), &foe = peek.Of(*man);
          const std::vector<std::vector<int>> wholes{{rider.body.order, rider.parts[0].order, peek.Hand().order},
                                                     {foe.body.order, foe.parts[0].order}};
          for (const SpriteItem* part : peek.StoreFront()) {
            for (const std::vector<int>& whole : wholes) {
              const auto before = std::ranges::count_if(whole, [&](int order) { return order > part->order; });
              EXPECT_TRUE(before == 0 || before == std::ssize(whole));
            }
          }
        }
      }
    }
  };
  play.Run({.frames = 2,
            .pictures = {"Art/sc_hut", "Art/sc_hutdoor_0", "Art/wp_peacemaker", "Chars/Fist/PONCHO",
                         "Chars/PONCHO_south", "Chars/PONCHO_north", "Chars/PONCHO_east"}});
}

TEST(WorldView, TheRiderIsSeenBehindAWheelOfFortune) {
  Play play;
  play.frame = [](Play& p) {
    World& w = *p.world;
    if (Engine::FrameNumber() == 5)
      AddThing(w, Interact::Wheel, w.player.pos + Vec2{0, -0.2f}, "prop_fortunewheel", 0, 5);
    if (Engine::FrameNumber() == 30) {
      EXPECT_EQ(Peek{*p.view}.Of(w.player).silhouette, 1);
    }
  };
  play.Run({.frames = 31,
            .pictures = {"Art/prop_fortunewheel", "Chars/PONCHO_south", "Chars/PONCHO_east",
                         "Chars/Walk/PONCHO_south_3", "Chars/Walk/PONCHO_east_3"}});
}

TEST(WorldView, OfTwoAtOneHeightTheSameStaysInFront) {
  Play play;
  play.end = [](Play& p) { EXPECT_TRUE(Peek{*p.view}.Sorted()); };
  play.Run({.frames = 3});
}
