#include <set>

#include "sim/content/Town.h"
#include "sim/floors/PropFactory.h"
#include "sim/progress/Growth.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/town/Furnish.h"
#include "sim/town/TownLife.h"
#include "sim/trail/Npcs.h"
#include "sim/world/World.h"
#include "tests/view/Peek.h"
#include "tests/view/Play.h"
#include "view/world/Acts.h"

using namespace Dravo::View;

// What moves by itself goes on. What flies off it would pile up: nothing comes down meanwhile.
TEST(WorldView, TownsfolkWorkOnDuringAPause) {
  Play play;
  double began = 0;
  size_t sparks = 0;
  play.start = [](Play& p) {
    p.progress.tutorialDone = true;
    p.EnterTown();
    for (const Npc* n : p.world->npcs) {
      if (n->kind == Interact::Smith) p.world->player.pos = n->pos + Vec2{3, 0};
    }
  };
  play.frame = [&](Play& p) {
    const Peek peek{*p.view};
    if (Engine::FrameNumber() == 100) p.OpenPause();
    if (Engine::FrameNumber() == 102) began = peek.Time(), sparks = peek.Effects();
    if (Engine::FrameNumber() != 402) return;
    EXPECT_NEAR(peek.Time() - began, 5, 0.01);
    EXPECT_EQ(peek.Effects(), sparks);
  };
  play.Run({.w = 1280, .h = 720, .frames = 404});
}

// A house is there as long as its porch or its roof reaches into the picture.
TEST(WorldView, HousesAreDrawnUntilTheyLeaveThePicture) {
  Play play;
  play.end = [](Play& p) {
    p.progress.built.clear();
    for (const auto& house : Town::Buildings) p.progress.built.emplace_back(house.id);
    World town(World::Start{.progress = &p.progress, .town = true});
    p.view->Bind(town);
    Engine::Camera& camera = Engine::TheStage().camera;
    int houses = 0;
    for (const Prop* front : town.props) {
      if (front->role != Prop::HouseFront) continue;
      const auto& lot = Town::LotOf(front->house);
      for (const float y : {lot.feet + 0.5f - camera.halfHeight, lot.feet + lot.tall - 0.5f + camera.halfHeight}) {
        camera.pos = {lot.x, y};
        p.view->Sync(0);
        EXPECT_TRUE(Peek{*p.view}.Shows(*front)) << lot.id << ' ' << y;
      }
      houses++;
    }
    EXPECT_EQ(houses, 8);
  };
  play.Run({.frames = 2});
}

// Houses without a picture or a painted sign of their own still have a front with a name.
TEST(WorldView, EveryFrontHasAName) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    for (const auto& [house, name] :
         {std::pair{"doctor", "DR. PRATT"}, {"bank", "FIRST BANK OF DUSTY HOLLOW"}, {"mill", "MILL"}}) {
      Prop* front = NewScenery(w, "front", w.player.pos + Vec2{0, 2}, {5, 1});
      front->role = Prop::HouseFront;
      front->house = house;
      w.props = {front};
      p.view->Sync(0);
      const auto& actor = Peek{*p.view}.Of(*front);
      EXPECT_TRUE(actor.body.sprite) << house;
      EXPECT_EQ(actor.signText.text, name);
      EXPECT_LE(actor.signText.Bounds().w, 5.41f) << house;
    }
  };
  play.Run({.frames = 2, .pictures = {"Art/sc_storefront"}});
}

// The owner of a house in town has a tag with his name and his trade, as people on the trail do.
TEST(WorldView, OwnersWearTheirTrade) {
  Play play;
  play.end = [](Play& p) {
    for (const auto& house : Town::Buildings) {
      p.world->npcs.clear();  // tags keep clear of each other
      const Npc* owner = Town::Owner(*p.world, house.id, p.world->player.pos + Vec2{0, -1});  // the player behind him
      p.view->Sync(0);
      const auto& tag = Peek{*p.view}.Of(*owner).label;
      EXPECT_TRUE(tag.on) << house.id;
      EXPECT_EQ(tag.text, std::string(house.owner) + "\n<size=34>" + std::string(house.trade) + "</size>");
    }
  };
  play.Run({.frames = 2});
}

// A player who follows the cards with his eyes must be right.
TEST(WorldView, TheLadyEndsWhereTheDealerPutHer) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    const Vec2 at = w.player.pos;
    const Npc* dealer = AddPerson(w, Interact::Monte, at, "CH:TV01", "Dealer", "", 0);
    for (int i = 0; i < 3; i++) {
      AddPerson(w, Interact::MonteCard, at + Vec2{0.4f * float(i - 1), -0.5f}, "pj_card", "", "", 0)->index = i;
    }
    int& dealt = w.map->rooms[size_t(w.map->RoomAt(at))].monte.queen;
    for (int game = 0; game < 30; game++) {
      dealt = 1 + game % 3;
      p.HandleEvent(EncounterEvent{dealer->pos, EncounterEvent::Monte});
      for (int i = 0; i < 100; i++) p.view->Sync(0.03f);
      EXPECT_EQ(Peek{*p.view}.LadysPlace(), dealt - 1);
    }
  };
  play.Run({.frames = 2});
}

// The jobs of the street and what is seen of them stand in two tables.
TEST(WorldView, WhoHasAJobInTownIsSeenAtIt) {
  Play play;
  play.end = [](Play& p) {
    Progress grown;
    Town::GrandfatherAll(grown);
    std::set<std::string> jobs;
    for (uint64_t visit = 0; visit < 20; ++visit) {
      const World town(World::Start{.seed = 1, .progress = &grown, .town = true, .visit = visit});
      for (const auto& chore : town.town->chores) {
        if (!jobs.insert(chore.n->chore).second) continue;
        Npc worker = *chore.n;
        worker.act = worker.load = true;
        float wait = 0, clock = 0;
        int lastAct = 0;
        const Pose pose = ChorePose({worker, p.view->Fx(), 1, 0, 5, wait, clock, lastAct});
        const bool throwsGrain = wait > 0;
        EXPECT_TRUE(throwsGrain || !pose.hand.picture.empty())
            << worker.chore << " is no job in view/world/ActsChores.cpp";
      }
    }
    EXPECT_GE(jobs.size(), 20u);
  };
  play.Run({.w = 160, .h = 90, .frames = 2});
}

// A whittler on his bench has no place to work at, and his knife is never still for long.
TEST(WorldView, ShavingsFlyFromAWhittlerAtRest) {
  Play play;
  play.end = [](Play& p) {
    Npc n;
    n.chore = "whittle";
    n.seated = true;
    float wait = 0, clock = 0;
    int lastAct = 0, shavings = 0;
    for (double time = 0; time < 10; time += 1 / 60.0) {
      wait -= 1 / 60.f;
      ChorePose({n, p.view->Fx(), time, 0, 5, wait, clock, lastAct});
      if (wait > 0.34f) shavings++;
    }
    EXPECT_GT(shavings, 10);
  };
  play.Run({.w = 160, .h = 90, .frames = 2});
}
