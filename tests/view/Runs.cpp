/*
 * Follows runs from their camp to their end and checks what is left in memory and on disk.
 * Settling a run stores the progress, with the run's seed in settled, and removes run.json; a camp
 * with that seed is refused afterwards, so one run cannot pay twice. The tests call the game's own
 * methods on p and compare the result with LoadProgress and with the file. Where something needs
 * frames to happen, the check sits in the frame or end callback instead of start.
 */
#include "sim/combat/Kills.h"
#include "sim/content/Content.h"
#include "sim/content/Tally.h"
#include "sim/content/Town.h"
#include "sim/enemies/Spawning.h"
#include "sim/floors/Setup.h"
#include "sim/player/PlayerHurt.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/town/Scenes.h"
#include "sim/town/TownLife.h"
#include "sim/trail/Pickups.h"
#include "sim/world/CheckDeeds.h"
#include "sim/world/World.h"
#include "tests/view/Play.h"
#include "view/base/ProgressStore.h"

using namespace Dravo::View;

namespace {

std::string RunFile() {
  return Engine::DataFolder() + "run.json";
}

// A camp at the start of the first floor, as the game writes it.
std::string Camp(uint64_t seed) {
  // What is not set here keeps the defaults of SaveData. The seed is written as decimal text and
  // comes back as a number: Camp(77) goes on as run.seed 77.
  SaveData camp;
  camp.seed = std::to_string(seed);
  camp.hero = "poncho";
  camp.biomeKey = "desert";
  camp.hp = 6;
  return camp.ToJson();
}

}  // namespace

// However a run ends, it counts once, its camp is gone, and the way leads to town.
TEST(Runs, AreSettledOnce) {
  const struct {
    // Used twice: as the trace label, and as the words with which the log entry of the run must
    // end.
    const char* how;
    void (*end)(Play&);
    RideEnd remembered;
  } cases[] = {
      {"Died", [](Play& p) { p.ShowEnd(false); }, RideEnd::Lost},
      {"Finished the trail",
       [](Play& p) {
         p.world->run.victory = true;
         p.ShowEnd(true);
       },
       RideEnd::Won},
      {"Forfeited", [](Play& p) { p.Forfeit(); }, RideEnd::Quit},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.how);
    Play play;
    play.start = [&](Play& p) {
      p.progress.tutorialDone = true;
      // With 1700 gold, each of the three ends is expected to pay the same 3 papers.
      p.world->player.gold = 1700;
      p.SaveRun();
      EXPECT_TRUE(Engine::FileExists(RunFile()));
      const std::string seed = std::to_string(p.world->run.seed);
      c.end(p);
      EXPECT_FALSE(Engine::FileExists(RunFile()));
      // The progress in memory and the one read back must agree, so a settlement that was not
      // stored fails here as well.
      for (const Progress& now : {p.progress, LoadProgress()}) {
        EXPECT_EQ(now.Stat(Tally::Runs), 1);
        EXPECT_EQ(now.papers, 3);
        EXPECT_EQ(now.lastRun, c.remembered);
        EXPECT_EQ(now.settled, seed);
        ASSERT_EQ(now.log.list.size(), 1u);
        EXPECT_TRUE(now.log.list[0].ends_with(c.how)) << now.log.list[0];
      }
    };
    play.Run({.frames = 2});
  }
}

// The tick that wins a run is its last: no later one would announce what it unlocks.
TEST(Runs, TellWhatTheirEndUnlocks) {
  Play play;
  play.start = [](Play& p) {
    // The win counted at the end makes three, and the deed it unlocks must be in fresh by the time
    // ShowEnd returns.
    p.progress.stats["wins"] = 2;
    p.world->run.victory = true;
    p.ShowEnd(true);
    EXPECT_TRUE(std::any_of(p.progress.fresh.begin(), p.progress.fresh.end(),
                            [](const std::string& key) { return key.starts_with("deed:"); }));
  };
  play.Run({.frames = 1});
}

// Continuing does not use up the camp: run.json stays while the run goes on, and the title offers
// it again.
TEST(Runs, GoOnFromTheirCamp) {
  Play play;
  play.start = [](Play& p) {
    ASSERT_TRUE(p.savedRun);
    p.ContinueRun();
    ASSERT_TRUE(p.world);
    EXPECT_EQ(p.world->run.seed, 77u);
    EXPECT_TRUE(Engine::FileExists(RunFile()));
    p.ToTitle();
    EXPECT_TRUE(p.savedRun);
  };
  const std::string camp = Camp(77);
  play.Run({.frames = 3, .seed = {}, .savedRun = camp.c_str()});
}

// A saved run that cannot be read costs nothing but itself, and its file stays for a version that can.
TEST(Runs, AnUnreadableOneIsNotOverwritten) {
  // The first text is well-formed JSON that names an unknown gun, the second breaks off in the
  // middle.
  for (const char* text : {"{\"seed\":\"1\",\"guns\":[{\"id\":\"no such gun\"}]}", "{\"seed\":", ""}) {
    Play play;
    play.start = [&](Play& p) {
      EXPECT_FALSE(p.savedRun);
      EXPECT_TRUE(p.world);
      EXPECT_EQ(Engine::ReadFile(RunFile()), text);
      // Until this first save the file stays as it was. The save keeps the old text in
      // run.json.damaged and puts the camp of the current floor in its place.
      p.SaveRun();
      EXPECT_EQ(Engine::ReadFile(RunFile() + ".damaged"), text);
      EXPECT_EQ(Engine::ReadFile(RunFile()), p.world->floorSave->ToJson());
    };
    play.Run({.frames = 1, .savedRun = text});
  }
}

// The power may fail after the rewards of a run were stored and before its camp is gone.
TEST(Runs, ASettledOneIsNotOfferedAgain) {
  Play play;
  play.start = [](Play& p) {
    p.progress.tutorialDone = true;
    p.ForfeitSavedToTown();
    const int rides = p.progress.Stat(Tally::Runs);
    EXPECT_EQ(rides, 1);
    // Plays the power failure: seed 77 has just been settled by the forfeit, and its camp is back
    // on disk. ReadRun must know the seed again, offer nothing and delete the file.
    Engine::WriteFile(RunFile(), Camp(77));
    p.ReadRun();
    EXPECT_FALSE(p.savedRun);
    EXPECT_FALSE(Engine::FileExists(RunFile()));
  };
  const std::string camp = Camp(77);
  play.Run({.frames = 1, .savedRun = camp.c_str()});
}

// The place outlasts a change of hero, is stored on the way to the title and is restored on
// entering town; a new run forgets it.
TEST(Runs, TheTownRemembersWhereTheRiderStood) {
  Play play;
  play.start = [](Play& p) {
    p.progress.tutorialDone = p.progress.arrived = true;
    p.progress.stats["runs"] = 1;
    p.EnterTown();
    ASSERT_TRUE(p.world->run.town);
    // The spot 3 and 9 away may be blocked, so the nearest free one is taken; otherwise the rider
    // could be moved and the comparisons below would fail.
    const Vec2 at = p.world->ClosestFree(p.world->player.pos + Vec2{3, 9}, 0.35f);
    p.world->player.pos = at;
    p.SwitchTownHero(Content::Heroes.front(), {});
    EXPECT_EQ(p.world->player.pos, at);
    p.ToTitle();
    EXPECT_TRUE(LoadProgress().place);
    p.EnterTown();
    EXPECT_LT(Dist(p.world->player.pos, at), 0.1f);
    // Out of a house that stood in developer mode alone.
    const Town::Lot& bank = Town::LotOf(Town::House::Bank);
    // A spot in the bank's interior, though this progress has no bank. The rider must come out in
    // the start room, less than 5 from its lot.
    p.progress.place = Vec2{float(bank.inside.x) + 5, float(bank.inside.y) + 4};
    p.EnterTown();
    EXPECT_EQ(p.world->map->RoomAt(p.world->player.pos), p.world->map->startRoom);
    EXPECT_LT(Dist(p.world->player.pos, {bank.x, bank.feet}), 5);
    p.NewRun({});
    EXPECT_FALSE(LoadProgress().place);
  };
  play.Run({.frames = 1});
}

// A call that comes at the wrong time changes nothing.
TEST(Runs, NoWayIsTakenTwice) {
  Play play;
  play.start = [](Play& p) {
    const uint32_t here = p.world->serial;
    const int floor = p.world->run.floor;
    // No choice of route is open yet, so neither call may lead on: the world's serial and the
    // floor stay the same.
    p.PickRoute(0);
    p.FinishGallop();
    EXPECT_EQ(p.world->serial, here);
    EXPECT_EQ(p.world->run.floor, floor);
    p.state = GameRoot::State::Route;
    p.session.stopsToPick = NextBiomes(*p.world);
    // Beyond the stops on offer. The state must remain Route, or the valid pick that follows would
    // be ignored.
    p.PickRoute(99);
    EXPECT_EQ(p.state, GameRoot::State::Route);
    p.PickRoute(0);
    p.FinishGallop();
    EXPECT_EQ(p.world->run.floor, floor + 1);
  };
  play.Run({.frames = 1});
}

// A run is over when it is decided, not when its last page opens: closing the window in between changes nothing.
TEST(Runs, CountAsSoonAsTheyAreDecided) {
  for (const bool won : {false, true}) {
    // Closes the game at different distances from the decision; a single frame must already be
    // enough to settle the run.
    for (const uint64_t frames : {1, 100, 400}) {
      SCOPED_TRACE(std::to_string(won) + " " + std::to_string(frames));
      Play play;
      play.start = [&](Play& p) {
        p.progress.tutorialDone = true;
        p.SaveRun();
        if (won) {
          p.world->floorDone = p.world->run.victory = true;
        } else {
          // More damage than the rider has health. The name given as the source is the key under
          // which the death is counted.
          HurtPlayer(*p.world, 99, {}, {.what = "bandit"});
        }
      };
      play.end = [&](Play&) {
        EXPECT_FALSE(Engine::FileExists(RunFile()));
        EXPECT_EQ(LoadProgress().Stat(Tally::Runs), 1);
        EXPECT_EQ(LoadProgress().lastRun, won ? RideEnd::Won : RideEnd::Lost);
        EXPECT_EQ(LoadProgress().Stat(Tally::Wins), int(won));
        EXPECT_EQ(CountOf(LoadProgress().deaths, "bandit"), int(!won));
      };
      play.Run({.frames = frames});
    }
  }
}

// Whatever counts is stored in the frame in which it happens: a game that is killed closes nothing.
TEST(Runs, APaperDollarLastsFromTheMomentItIsPickedUp) {
  Play play;
  play.frame = [](Play& p) {
    World& w = *p.world;
    if (Engine::FrameNumber() == 2) {
      // Changed in memory only. The paper picked up next must bring the 3 to disk with it, while
      // the later 4 is stored on the way to the title.
      w.progress->enemyKills["bandit"] = 3;
      SpawnPickup(w, PickupKind::Paper, w.player.pos)->age = 1;
    }
    if (Engine::FrameNumber() < 6) return;
    EXPECT_EQ(LoadProgress().papers, 1);
    EXPECT_EQ(LoadProgress().KillsOf("bandit"), 3);
    w.progress->enemyKills["bandit"] = 4;
    p.ToTitle();
    EXPECT_EQ(LoadProgress().KillsOf("bandit"), 4);
    Engine::Quit();
  };
  play.Run({.frames = 30});
}

// An escort with nothing left to say ends by itself, and that it was told must be on disk by frame
// 5, without a page or an exit in between.
TEST(Runs, WhatTheSheriffHasShownIsStoredAtOnce) {
  Play play;
  play.start = [](Play& p) {
    p.progress.tutorialDone = p.progress.arrived = true;
    p.progress.stats["runs"] = 1;
    p.EnterTown();
    TownLife::Escort last;
    last.scene = TownLife::Escort::SecondTrail;  // with nothing left to say
    p.world->town->escort = last;
  };
  play.frame = [](Play& p) {
    if (Engine::FrameNumber() < 5) return;
    EXPECT_FALSE(Town::Escorting(*p.world));
    EXPECT_EQ(LoadProgress().Stat(Tally::SecondTold), 1);
    Engine::Quit();
  };
  play.Run({.frames = 10});
}

// Not even when the mode is left before the run ends, or the run goes on from its camp.
TEST(Runs, ARideWithTheDeveloperModeEarnsNothing) {
  for (const bool fromCamp : {false, true}) {
    SCOPED_TRACE(fromCamp);
    Play play;
    play.start = [&](Play& p) {
      p.progress.tutorialDone = true;
      p.progress.work = "build:bank";
      SaveProgress(p.progress);
      // Read back from disk rather than copied, so that both sides of the later comparison have
      // gone through the store.
      const Progress before = LoadProgress();
      p.SaveRun();
      p.ToggleDevMode();
      p.world->run.kills = 5000, p.world->run.bossKills = 40;
      p.ToggleDevMode();
      // The camp was saved before the mode was switched on, so the mark on the run must still find
      // its way through the title and back, or the continued run would earn again.
      if (fromCamp) {
        p.ToTitle();
        p.ReadRun();
        p.ContinueRun();
      }
      // Taken only now, since ContinueRun may have put another world in place; the counts are
      // raised again for the same reason.
      World& w = *p.world;
      w.player.gold = 5000, w.run.kills = 5000, w.run.bossKills = 40;
      CheckDeeds(w);
      Room& room = w.map->rooms[size_t(w.map->bossRoom)];
      w.player.pos = room.center;
      SpawnBoss(w, room);
      Kill(w, *w.boss, nullptr);
      for (Pickup* k : w.pickups) {
        if (k->kind == PickupKind::Paper) Collect(w, *k);
      }
      // The kill and the pickups were called directly and not by a tick, so their events are
      // handed on here.
      for (const SimEvent& e : w.events) p.HandleEvent(e);
      // The qualified call runs the version of GameRoot itself, even where Play overrides Frame.
      p.GameRoot::Frame();
      p.ShowEnd(true);
      Progress after = LoadProgress();
      EXPECT_EQ(after.settled, std::to_string(w.run.seed));
      // The seed of the settled run is the one difference allowed; it is levelled out so that
      // everything else can be compared at once.
      after.settled = before.settled;
      EXPECT_EQ(after, before);
      EXPECT_EQ(p.progress.papers, before.papers);
      p.LeaveEnd();
      EXPECT_TRUE(p.world->run.town) << "something is announced";
    };
    play.Run({.frames = 1});
  }
}

// The end of a run with 5000 gold stores no papers, best or log entry, and leaving the mode must
// not bring papers into memory either.
TEST(Runs, NothingEarnedInDeveloperModeLasts) {
  Play play;
  play.start = [](Play& p) {
    p.ToggleDevMode();
    p.world->player.gold = 5000;
    p.ShowEnd(false);
    EXPECT_EQ(LoadProgress().papers, 0);
    EXPECT_EQ(LoadProgress().best, 0);
    EXPECT_TRUE(LoadProgress().log.list.empty());
    p.ToggleDevMode();
    EXPECT_EQ(p.progress.papers, 0);
  };
  play.Run({.frames = 1});
}
