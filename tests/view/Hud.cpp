#include "engine/Input.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/world/Boons.h"
#include "sim/world/Enemy.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Grip.h"
#include "sim/world/Npc.h"
#include "sim/world/Pickup.h"
#include "sim/world/Player.h"
#include "sim/world/RunState.h"
#include "sim/world/Tutorial.h"
#include "sim/world/World.h"
#include "tests/view/Hands.h"
#include "tests/view/Play.h"
#include "view/base/ItemText.h"
#include "view/base/Settings.h"
#include "view/base/Spacing.h"
#include "view/base/Words.h"

using namespace Dravo;
using namespace Dravo::View;

TEST(ItemText, SaysNothingTwice) {
  const struct {
    const char *text, *kept;
  } cases[] = {
      {"", ""},
      {"- Pierces 1 enemy\nPierces 1 enemy! Loud.", "- Pierces 1 enemy\nLoud."},
      {"Slow. It costs 2.5 dollars. slow!", "Slow. It costs 2.5 dollars."},
      // The gaps between effects are alike, and stay. A line that is gone leaves none.
      {"- A\n<size=9> </size>\n- B\n<size=9> </size>\n- C\n<size=12> </size>\na. B?\n\nD",
       "- A\n<size=9> </size>\n- B\n<size=9> </size>\n- C\n<size=12> </size>\nD"},
      {"... !\n...", "... !\n..."},
  };
  for (const auto& c : cases) EXPECT_EQ(Dedupe(c.text), c.kept) << c.text;
}

// The world waits behind the map, and what is pressed there means the map alone.
TEST(Display, TheFullMapTakesTheRiderToAnotherRoom) {
  Play play;
  float stopped = 0;
  int room = -1, dynamite = 0;
  play.start = [&](Play& p) {
    for (Dravo::Sim::Room& r : p.world->map->rooms) r.discovered = r.visited = r.cleared = !r.secret;
    p.world->run.bossDead = true;
  };
  play.frame = [&](Play& p) {
    const int frame = int(Engine::FrameNumber());
    if (frame == 10) Engine::Send(Engine::Key::Tab, true);
    if (frame == 20) {
      EXPECT_TRUE(p.hud->mapOpen);
      stopped = p.world->time;
      room = p.world->curRoom;
      dynamite = p.world->player.dynamite;
      p.feel.HitStop(0.2f), p.feel.SlowMo(0.2f, 0.5f);
      Engine::Send(Engine::Key::Q, true);
      Engine::Send(Engine::Key::Q, false);
    }
    // Somewhere on the map, in the upper right of the screen, there is another room.
    if (frame > 30 && frame < 230 && p.world->map->RoomAt(p.world->player.pos) == room) {
      const int spot = frame - 31;
      Engine::SendMouse({226 + 6.5f * float(spot % 14), 178 - 6.5f * float(spot / 14)});
      Engine::SendMouseButton(false, true);
      Engine::SendMouseButton(false, false);
    }
    if (frame == 230) {
      EXPECT_EQ(p.world->time, stopped);
      EXPECT_LE(std::max(p.feel.hitStop, p.feel.slowT), 0);  // those are over by then
      EXPECT_NE(p.world->map->RoomAt(p.world->player.pos), room);
      Engine::Send(Engine::Key::Tab, false);
    }
    if (frame == 245) {
      EXPECT_FALSE(p.hud->mapOpen);
      EXPECT_GT(p.world->time, stopped);
      EXPECT_EQ(p.world->player.dynamite, dynamite);
      EXPECT_EQ(p.world->run.shotsFired, 0);
    }
  };
  play.Run({.frames = 250});
}

TEST(Spacing, TextsMoveToTheNearestFreeHeight) {
  Spacing spacing({0, 0, 100, 100});
  spacing.Take({0, 10, 10, 2});
  const struct {
    Engine::Rect wish;
    float x, y;
    const char* why;
  } cases[] = {{{20, 10, 5, 2}, 20, 10, "beside it"},
               {{5, 11, 10, 2}, 5, 12, "above it"},
               {{5, 10.5f, 10, 2}, 5, 8, "both are taken"},
               {{98, 99, 5, 2}, 95, 98, "inside the page"}};
  for (const auto& c : cases) EXPECT_EQ(spacing.Place(c.wish, 50), (Engine::Rect{c.x, c.y, c.wish.w, 2})) << c.why;
  EXPECT_FALSE(spacing.Place({0, 10, 4, 2}, 1)) << "too far away";

  Spacing low({0, 0, 100, 100});
  low.Take({0, 10, 10, 6});
  EXPECT_EQ(low.Place({0, 9, 4, 2}, 50, true), (Engine::Rect{0, 16, 4, 2})) << "over it, though under it is nearer";
}

TEST(Spacing, WordsLeaveTheirPlaceForABetterOne) {
  Spacing room({0, 0, 100, 100});
  room.Take({0, 0, 10, 10}), room.Take({20, 0, 10, 10}, 5), room.Take({96, 0, 4, 10});
  const auto at = [](float x) { return Engine::Rect{x, 2, 4, 2}; };
  const struct {
    std::vector<Engine::Rect> places;
    size_t now, chosen;
    const char* why;
  } cases[] = {{{at(40), at(60)}, 0, 0, "their own is free"},
               {{at(22), at(2), at(40)}, 0, 2, "the first that hides nothing"},
               {{at(22), at(2), at(24)}, 0, 1, "the one that hides the least"},
               {{at(40), at(60)}, 1, 1, "they stay where they are"},
               {{at(2), at(4)}, 1, 1, "nothing is better"},
               {{at(120), at(60)}, 0, 1, "inside the page something would be under them"}};
  for (const auto& c : cases) EXPECT_EQ(room.Choose(c.places, c.now).place, c.chosen) << c.why;
}

namespace {

void ExpectReadable(const std::vector<Engine::Rect>& boxes, float w, float h) {
  const auto tell = [](const Engine::Rect& b) {
    return testing::Message() << " " << b.x << "," << b.y << " " << b.w << "x" << b.h;
  };
  for (size_t i = 0; i < boxes.size(); i++) {
    const Engine::Rect& a = boxes[i];
    EXPECT_TRUE(a.x > -1 && a.y > -1 && a.Right() < w + 1 && a.Top() < h + 1) << "outside:" << tell(a);
    for (size_t j = 0; j < i; j++) {
      const Engine::Rect shared = Engine::Overlap(a, boxes[j]);
      EXPECT_FALSE(shared.w > 2 && shared.h > 2) << "one over the other:" << tell(a) << tell(boxes[j]);
    }
  }
}

}  // namespace

// A boss, his prizes, a full purse, and all that can be announced at once.
TEST(Display, NoTextLiesOverAnother) {
  const struct {
    int w, h;
    bool touch;
    int language;
  } screens[] = {
      {960, 540, false, 0}, {960, 540, false, 1}, {1170, 540, true, 0}, {640, 400, true, 1}, {512, 384, true, 1}};
  for (const auto& screen : screens) {
    SCOPED_TRACE(testing::Message() << screen.w << "x" << screen.h << (screen.touch ? " by finger" : ""));
    if (screen.touch) setenv("CINDERWAKE_TOUCH", "1", 1);
    Play play;
    std::set<size_t> counts;
    play.start = [&](Play& p) {
      Settings::language = screen.language;
      Words::Refresh();
      p.god = true;
      Sim::Player& rider = p.world->player;
      rider.gold = 18250, rider.maxHp = rider.hp = 24, rider.boons->tonicT = 60, rider.grip->perfectBuff = true;
      rider.utility = &Sim::Content::Utilities.front();
      for (const Sim::WeaponDef& gun : Sim::Content::Weapons) {
        if (rider.weapons.size() < 6) rider.weapons.emplace_back(gun);
      }
      p.progress.papers = 147;
      for (const Sim::Room& room : p.world->map->rooms) {
        if (room.type == Sim::RoomType::Boss) rider.pos = room.center - Sim::Vec2{0, 3};
      }
    };
    play.frame = [&](Play& p) {
      const int frame = int(Engine::FrameNumber());
      p.world->introWait = false;
      if (frame == 10) {
        p.hud->Banner("THE HOURGLASS TURNS", "The prizes you left are back where the boss fell: take one more", {}, 3);
        p.hud->Banner("BOUNTY CLEARED", "Pick up the price on his head", {}, 3);
        p.hud->Toast("RUN SAVED", {});
        p.hud->Small("Continue from the title screen. It starts again from this camp.");
        p.hud->Notice("The doctor is out. He comes back when somebody needs sewing up.", 3);
      }
      if (frame == 50) p.world->SpawnItem({Sim::ItemKind::Relic, "krell_coin"}, p.world->player.pos);
      if (frame < 10) return;
      ExpectReadable(p.hud->covers, float(screen.w), float(screen.h));
      counts.insert(p.hud->covers.size());
    };
    play.end = [&](Play&) { EXPECT_GT(counts.size(), 1u) << "messages came and went"; };
    play.Run({.w = screen.w, .h = screen.h, .frameTime = 0.1f, .frames = 100, .fonts = true});
    unsetenv("CINDERWAKE_TOUCH");
  }
}

// Whoever opens the map or stops the game misses nothing, and what was to be said on one floor is not said on the next.
TEST(Display, MessagesWaitWithTheGame) {
  for (const bool rodeOn : {false, true}) {
    Play play;
    bool read = false;
    play.frame = [&](Play& p) {
      const uint64_t frame = Engine::FrameNumber();
      if (frame == 5) {
        p.hud->Banner("BOUNTY COLLECTED", "Somebody", {}, 3);
        p.hud->Banner("BOUNTY CLEARED", "Pick up the price on his head", {}, 4);
      }
      if (frame == 10) p.hud->mapHold = true;
      if (frame == 110) p.hud->mapHold = false;
      if (frame == 11 && rodeOn) p.hud->Show(false), p.EnterFloor();
      for (Engine::Canvas* canvas : Engine::Canvases()) {
        read |= frame > 12 && canvas->root.name == "HUD" && Reads(canvas->root, "BOUNTY CLEARED");
      }
    };
    play.end = [&](Play&) { EXPECT_EQ(read, !rodeOn); };
    play.Run({.frameTime = 0.1f, .frames = 160});
  }
}

// A lesson that is not learnt yet keeps it shut.
TEST(Display, ARoomIsClearedOnceItIsOpen) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    const auto told = [] {
      const auto all = Engine::Canvases();
      return std::any_of(all.begin(), all.end(), [](auto* canvas) { return Reads(canvas->root, "Room cleared"); });
    };
    if (frame == 5) p.world->tut->gateRoom = 2, p.Happened({Sim::Ev::RoomClear, {}, {}, 0, "", 0});
    if (frame == 40) {
      EXPECT_FALSE(told());
      p.world->tut->gateRoom = -1;
    }
    if (frame == 50) {
      EXPECT_TRUE(told());
    }
  };
  play.Run({.frameTime = 0.1f, .frames = 52});
}

namespace {

// Of the health under this name.
float* BarAlpha(Engine::Node& in, std::string_view name) {
  const auto* text = dynamic_cast<const Engine::Text*>(&in);
  if (text && text->text.starts_with(name)) return &in.Parent()->alpha;
  for (const auto& child : in.Children()) {
    if (float* found = BarAlpha(*child, name)) return found;
  }
  return nullptr;
}

}  // namespace

TEST(Display, SaysWhichPhaseBegins) {
  for (const bool last : {false, true}) {
    Play play;
    play.frame = [&](Play& p) {
      if (Engine::FrameNumber() == 5) p.Happened({Sim::Ev::BossPhase, {}, {}, last ? 2.f : 1.f, "Six-gun Sermon", 0});
      if (Engine::FrameNumber() != 50) return;  // the place was announced first
      const auto all = Engine::Canvases();
      const std::string_view phase = last ? "PHASE III" : "PHASE II";
      EXPECT_TRUE(std::any_of(all.begin(), all.end(), [&](auto* canvas) { return Reads(canvas->root, phase); }));
    };
    play.Run({.frameTime = 0.05f, .frames = 52});
  }
}

TEST(Display, ABossShowsThroughHisHealth) {
  Play play;
  play.start = [](Play& p) {
    p.god = true;
    for (const Sim::Room& room : p.world->map->rooms) {
      if (room.type == Sim::RoomType::Boss) p.world->player.pos = room.center - Sim::Vec2{0, 3};
    }
  };
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    p.world->introWait = false;
    Sim::Enemy* boss = p.world->boss;
    if (frame < 100 || !boss) return;
    // Near the upper edge of the picture, then in its middle.
    const Engine::Rect seen = Engine::TheStage().camera.Seen();
    boss->pos = {seen.Centre().x, frame <= 120 ? seen.Top() - 2.2f : seen.Centre().y};
    if (frame != 120 && frame != 140) return;
    for (Engine::Canvas* canvas : Engine::Canvases()) {
      if (canvas->root.name != "HUD") continue;
      const float* alpha = BarAlpha(canvas->root, boss->def->name);
      ASSERT_TRUE(alpha);
      EXPECT_NEAR(*alpha, frame == 120 ? 0.35f : 1, 0.01f);
    }
  };
  play.end = [](Play& p) { EXPECT_TRUE(p.world->boss); };
  play.Run({.w = 960, .h = 540, .frameTime = 0.05f, .frames = 145});
}

namespace {

// The panel, button or stick that has this name, or is one of this kind.
const Engine::Node* Board(const Engine::Node& in, std::string_view name) {
  if (in.name == name) return &in;
  const auto* text = dynamic_cast<const Engine::Text*>(&in);
  if (text && text->text == name) return in.Parent();
  for (const auto& child : in.Children()) {
    if (const Engine::Node* found = Board(*child, name)) return found;
  }
  return nullptr;
}

}  // namespace

TEST(Display, TheBarOfAReloadIsOverHisHead) {
  Play play;
  play.frame = [](Play& p) {
    Sim::Player& rider = p.world->player;
    if (Engine::FrameNumber() == 5) rider.grip->reloading = true, rider.grip->reloadT = 0, rider.grip->reloadTotal = 9;
    if (Engine::FrameNumber() == 15) rider.grip->perfectTried = true;
    if (Engine::FrameNumber() != 20) return;
    const Engine::Vec2 over = Engine::TheStage().camera.ToScreen(rider.pos + Sim::Vec2{0, 1.75f});
    for (Engine::Canvas* canvas : Engine::Canvases()) {
      const Engine::Node* layer = Board(canvas->root, "Reload");
      if (!layer) continue;
      const Engine::Node& bar = *layer->Children().front();
      const Engine::Vec2 middle = bar.Space()(bar.Size() * 0.5f);
      EXPECT_TRUE(bar.Shown());
      EXPECT_NEAR(middle.x, over.x, 1);
      EXPECT_NEAR(middle.y, over.y, 1);
    }
    EXPECT_EQ(p.hud->overRider.size(), 2u) << "words keep off the bar and off what is written over it";
  };
  play.Run({.w = 960, .h = 540, .frames = 22});
}

TEST(Display, NoBubbleLiesUnderAThumb) {
  setenv("CINDERWAKE_TOUCH", "1", 1);
  Play play;
  play.god = true;
  Sim::Npc* gambler = nullptr;
  int shown = 0;
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 2) gambler = p.world->Thing(Sim::Interact::Bargain, p.world->player.pos, "CH:GAMBLER", 0.5f);
    if (frame < 5) return;
    const Engine::Node *bubble = nullptr, *stick = nullptr;
    for (Engine::Canvas* canvas : Engine::Canvases()) {
      if (canvas->root.name == "HUD") bubble = Board(canvas->root, "A second prize for 1 heart");
      if (canvas->root.name == "Touch") stick = Board(canvas->root, "Stick");
    }
    ASSERT_TRUE(stick);
    if (bubble && bubble->Shown()) {
      const Engine::Vec2 low = bubble->Space()({0, 0}), high = bubble->Space()(bubble->Size());
      const Engine::Vec2 from = stick->Space()({0, 0}), to = stick->Space()(stick->Size());
      EXPECT_FALSE(low.x < to.x && high.x > from.x && low.y < to.y && high.y > from.y) << "in frame " << frame;
      shown++;
    }
    // Down the left side of the picture.
    gambler->pos = Engine::TheStage().camera.ToWorld({200, 500 - 2 * float(frame)});
  };
  play.end = [&](Play&) { EXPECT_GT(shown, 0); };
  play.Run({.w = 1170, .h = 540, .frameTime = 0.05f, .frames = 240, .fonts = true});
  unsetenv("CINDERWAKE_TOUCH");
}

// A boss stands where his title would be read.
TEST(Display, NoTitleLiesOverItsBoss) {
  for (const bool touch : {false, true}) {
    SCOPED_TRACE(touch);
    if (touch) setenv("CINDERWAKE_TOUCH", "1", 1);
    Play play;
    play.god = true;
    play.start = [](Play& p) {
      for (const Sim::Room& room : p.world->map->rooms) {
        if (room.type == Sim::RoomType::Boss) p.world->player.pos = room.center - Sim::Vec2{0, 3};
      }
    };
    int looked = 0;
    play.frame = [&](Play& p) {
      const uint64_t frame = Engine::FrameNumber();
      p.world->introWait = false;
      Sim::Enemy* boss = p.world->boss;
      if (!boss) return;
      const Engine::Camera& camera = Engine::TheStage().camera;
      boss->pos = {camera.Seen().Centre().x, camera.Seen().Top() - 5};
      if (frame == 120) p.hud->Banner("MISTRESS OF THE HOUSE", "You have tracked mud on my carpet, sir.", {}, 3);
      if (frame < 135 || frame > 150) return;
      for (Engine::Canvas* canvas : Engine::Canvases()) {
        const Engine::Node* band = Board(canvas->root, "MISTRESS OF THE HOUSE");
        if (!band) continue;
        const Engine::Vec2 low = band->Space()({0, 0}), high = band->Space()(band->Size());
        const Engine::Vec2 feet = camera.ToScreen(boss->pos), hat = camera.ToScreen(boss->pos + Sim::Vec2{0, 3});
        EXPECT_TRUE(hat.y < low.y || feet.y > high.y) << low.y << " to " << high.y << " over " << feet.y;
        looked++;
      }
    };
    play.end = [&](Play&) { EXPECT_GT(looked, 0); };
    play.Run({.w = 1170, .h = 540, .frameTime = 0.05f, .frames = 155, .fonts = true});
    unsetenv("CINDERWAKE_TOUCH");
  }
}

// A bare key says enough only where it does one thing, and that is free.
TEST(Display, InAFightOnlyWhatNeedsNoWordsIsABareKey) {
  const struct {
    const char* prompt;
    bool words;
  } cases[] = {{"[E] Flip the table for cover", false},
               {"[E] Open chest", false},
               {"[Right click] Ride the cart", false},
               {"[E] Unlock chest (1 key)", true},
               {"[E] Buy Whiskey for $12", true},
               {"[E] Ring the bell: 2 waves in 40 seconds for a prize", true},
               {"Whiskey: you are not hurt", true},
               {"Locked: needs a key. Dynamite [Q] blows it open, but only the supplies survive", true}};
  Play play;
  play.god = true;
  play.frame = [&](Play& p) {
    const size_t i = Engine::FrameNumber() / 4;
    if (i == 0) p.world->SpawnEnemy(Content::Enemy("bandit"), p.world->player.pos + Sim::Vec2{3, 0}, 0, 0);
    if (i == 0 || i > std::size(cases)) return;
    const auto& c = cases[i - 1];
    p.feel.hitStop = 1;  // nothing moves, so it stays offered
    p.world->prompt = c.prompt;
    if (Engine::FrameNumber() % 4 < 3) return;
    for (Engine::Canvas* canvas : Engine::Canvases()) {
      const Engine::Node* plate = Board(canvas->root, c.prompt);
      if (canvas->root.name != "HUD") continue;
      EXPECT_EQ(plate && plate->Shown(), c.words) << c.prompt;
    }
  };
  play.Run({.frames = 4 * (std::size(cases) + 1)});
}

TEST(Display, WhateverLiesOverAnEnemyLetsHimThrough) {
  setenv("CINDERWAKE_TOUCH", "1", 1);
  for (const std::string_view what : {"gun", "ROLL", "Stick"}) {
    SCOPED_TRACE(what);
    Play play;
    Sim::Enemy* enemy = nullptr;
    play.frame = [&](Play& p) {
      const uint64_t frame = Engine::FrameNumber();
      if (frame == 2) enemy = p.world->SpawnEnemy(Content::Enemy("bandit"), p.world->player.pos, 0, 0);
      if (frame < 5) return;
      const Engine::Node* board = nullptr;
      for (Engine::Canvas* canvas : Engine::Canvases()) {
        const std::string name = what == "gun" ? p.world->player.W().def->name : std::string(what);
        if (canvas->root.name == (what == "gun" ? "HUD" : "Touch")) board = Board(canvas->root, name);
      }
      ASSERT_TRUE(board);
      const float seen = what == "Stick" ? board->alpha : board->Children().front()->alpha;
      if (frame == 30 || frame == 60) {
        EXPECT_NEAR(seen, frame == 30 ? 0.35f : 1, 0.01f);
      }
      const Engine::Camera& camera = Engine::TheStage().camera;
      const bool behind = frame <= 30;
      enemy->pos = behind ? Sim::Vec2(camera.ToWorld(board->Space()(board->Size() * 0.5f))) : p.world->player.pos;
    };
    play.god = true;
    play.Run({.w = 960, .h = 540, .frames = 65});
  }
  unsetenv("CINDERWAKE_TOUCH");
}
