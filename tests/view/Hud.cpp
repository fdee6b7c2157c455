/*
 * Checks what the HUD tells the player: that words are present, whole, inside their panels and in
 * a steady place, and that the map and the save message behave as they should. Most tests run a
 * Play, put the world into a state in one frame and read the HUD's node tree in a later one,
 * because the HUD needs a frame to take the change over. ReadAt, FindText and Board search that
 * tree, each with its own idea of a match. Tests about text ask for fonts, since widths are
 * measured. A few tests need no game and check text, rectangles or the table of places directly.
 */
#include <optional>

#include "engine/Input.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Bosses.h"
#include "sim/enemies/Spawning.h"
#include "sim/state/Enemy.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Prizes.h"
#include "sim/world/World.h"
#include "tests/engine/FileLimit.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"
#include "view/base/ItemText.h"
#include "view/base/Spacing.h"
#include "view/hud/Places.h"

using namespace Dravo;
using namespace Dravo::View;

// Two sentences are the same when they differ only in capitals, the closing mark or the leading
// dash: "Pierces 1 enemy!" goes because "- Pierces 1 enemy" stands before it. The first one stays
// as it was written. The dot in 2.5 ends no sentence, and a piece made of marks alone is never a
// repetition.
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
TEST(GameHud, TheFullMapTakesTheRiderToAnotherRoom) {
  Play play;
  // What the world was like when the map had opened, to be compared after the journey and after
  // the closing.
  float stopped = 0;
  int room = -1, dynamite = 0;
  play.start = [&](Play& p) {
    // All rooms but the secret ones become known, visited and cleared; the secret ones are set
    // back to unknown.
    for (Dravo::Sim::Room& r : p.world->map->rooms) r.discovered = r.visited = r.cleared = !r.secret;
    p.world->run.bossDead = true;
  };
  play.frame = [&](Play& p) {
    const int frame = int(Engine::FrameNumber());
    // Tab is held down, not tapped: the map stays open until the release in frame 230.
    if (frame == 10) Engine::Send(Engine::Key::Tab, true);
    if (frame == 20) {
      EXPECT_TRUE(p.hud->mapOpen);
      stopped = p.world->time;
      room = p.world->curRoom;
      dynamite = p.world->player.dynamite;
      // Both effects start while the world stands still. They have to run out all the same, or
      // they would slow the world down after the map closes.
      p.shown.feel.HitStop(0.2f), p.shown.feel.SlowMo(0.2f, 0.5f);
      // A throw pressed behind the map must be dropped and not kept for later, so the dynamite is
      // counted again after the map has closed.
      Engine::Send(Engine::Key::Q, true);
      Engine::Send(Engine::Key::Q, false);
    }
    // Somewhere on the map, in the upper right of the screen, there is another room.
    if (frame > 30 && frame < 230 && p.world->map->RoomAt(p.world->player.pos) == room) {
      // One click a frame, 14 to a row and 6.5 apart: spot 0 is at (226, 178), spot 13 at (310.5,
      // 178), spot 14 at (226, 171.5). The sweep stops as soon as the rider is in another room.
      const int spot = frame - 31;
      ClickAt({226 + 6.5f * float(spot % 14), 178 - 6.5f * float(spot / 14)});
    }
    if (frame == 230) {
      // The rider has changed rooms, yet no time has passed in the world.
      EXPECT_EQ(p.world->time, stopped);
      EXPECT_LE(std::max(p.shown.feel.hitStop, p.shown.feel.slowMoT), 0);  // those are over by then
      EXPECT_NE(p.world->map->RoomAt(p.world->player.pos), room);
      Engine::Send(Engine::Key::Tab, false);
    }
    // Fifteen frames after the release the world runs again, and none of the many clicks on the
    // map may have become a shot.
    if (frame == 245) {
      EXPECT_FALSE(p.hud->mapOpen);
      EXPECT_GT(p.world->time, stopped);
      EXPECT_EQ(p.world->player.dynamite, dynamite);
      EXPECT_EQ(p.world->run.shotsFired, 0);
    }
  };
  play.Run({.frames = 250});
}

TEST(Spacing, TakesTheFirstPlaceThatHidesTheLeast) {
  Spacing room({0, 0, 100, 100});
  // The second rectangle has a weight of 5, and so costs more to cover than the first, which has
  // the default weight.
  room.Take({0, 0, 10, 10}), room.Take({20, 0, 10, 10}, 5), room.Take({96, 0, 4, 10});
  // Each candidate is 4 wide and 2 high, so places differ only in x. The one at 22 lies wholly on
  // the heavy rectangle from 20 to 30, the one at 2 wholly on the light one from 0 to 10.
  const auto at = [](float x) { return Engine::Rect{x, 2, 4, 2}; };
  const struct {
    std::vector<Engine::Rect> places;
    float x;
    const char* why;
  } cases[] = {{{at(40), at(60)}, 40, "its own is free"},
               {{at(22), at(2), at(40)}, 40, "the first that hides nothing"},
               {{at(22), at(2), at(24)}, 2, "the one that hides the least"},
               {{at(120), at(60)}, 60, "inside the page something would be under it"}};
  // In the last case 120 lies outside the page, which ends at 100. Moved in, a width of 4 would
  // start at 96, right on the third rectangle, so 60 wins although it comes second.
  for (const auto& c : cases) EXPECT_EQ(room.Choose(c.places), at(c.x)) << c.why;
}

namespace {

// Where the words lie on the screen, if they are seen; all of them, inside it.
std::optional<Engine::Vec2> ReadAt(const Engine::Node& in, std::string_view words, float alpha = 1) {
  const auto* text = dynamic_cast<const Engine::Text*>(&in);
  // Alpha is multiplied on the way down, so a text under a faded parent counts as faded too.
  alpha *= in.alpha * (text ? text->color.a : 1);
  // Ends the search of this whole branch: nothing below a hidden node can be seen.
  if (!in.Shown() || alpha <= 0) return {};
  if (text && text->enabled && text->text.starts_with(words)) {
    // The extent of the lines themselves, not the size of the node, which may be larger or smaller
    // than its words.
    const Engine::Rect lines = text->Extent();
    const Engine::Vec2 low = text->ToScreen()({lines.x, lines.y}),
                       high = text->ToScreen()({lines.Right(), lines.Top()});
    const Engine::Screen& screen = Engine::TheScreen();
    const bool inside = low.x >= 0 && low.y >= 0 && high.x <= float(screen.w) && high.y <= float(screen.h);
    // A text that is cut off or leaves the screen is passed over, and the search goes on, so
    // another copy of the words may still be found.
    if (text->Whole() && inside) return Engine::Vec2{(low.x + high.x) / 2, (low.y + high.y) / 2};
  }
  for (const auto& child : in.Children()) {
    if (const auto found = ReadAt(*child, words, alpha)) return found;
  }
  return {};
}

// Unlike ReadAt, it also finds hidden, faded or cut texts. The beginning of the text is enough,
// and the first match in the tree wins.
const Engine::Text* FindText(const Engine::Node& in, std::string_view begins) {
  const auto* text = dynamic_cast<const Engine::Text*>(&in);
  if (text && text->text.starts_with(begins)) return text;
  for (const auto& child : in.Children()) {
    if (const Engine::Text* found = FindText(*child, begins)) return found;
  }
  return nullptr;
}

// The panel, button or stick that has this name, or is one of this kind.
const Engine::Node* Board(const Engine::Node& in, std::string_view name) {
  // A node's own name gives that node, but a matching text gives its parent, which is the panel
  // around the words. The whole text has to match, not just its beginning.
  if (in.name == name) return &in;
  const auto* text = dynamic_cast<const Engine::Text*>(&in);
  if (text && text->text == name) return in.Parent();
  for (const auto& child : in.Children()) {
    if (const Engine::Node* found = Board(*child, name)) return found;
  }
  return nullptr;
}

}  // namespace

// All messages at once, while enemies run behind them: each has its own place, is there from its first moment to its
// last, and does not move.
TEST(GameHud, MessagesStayWhereTheyAppeared) {
  using At = Engine::Vec2;
  // Words may move along with the thing they belong to. Screen means a fixed place, Gun the
  // pointer, Gambler the man in the world.
  enum { Screen, Gun, Gambler };
  const struct {
    const char* words;
    int from;             // what it keeps its distance from
    double begins, ends;  // seconds
  } rows[] = {{"Clean Bill of Health", Screen, 0.2, 2.15},
              {"Room cleared", Screen, 0.2, 1.55},
              {"You should find the sheriff", Screen, 0.2, 2.95},
              {"THE HOURGLASS TURNS", Screen, 0.2, 2.95},
              {"The prizes you left", Screen, 0.3, 2.95},
              {"Ramón \"El Escorpión\" Vega   ·   I  The Gunfighter", Screen, 0, 3},
              {"+25% dmg (perfect reload)", Screen, 0, 3},
              {"[E] Flip the table for cover", Screen, 0, 3},
              {"RELOAD  [R]", Gun, 0, 3},
              {"A second prize for 1 heart", Gambler, 0, 3}};
  for (const bool touch : {false, true}) {
    const TouchDevice phone(touch);
    Play play;
    play.god = true;
    double start = 0;
    Sim::Npc* gambler = nullptr;
    // Holds for each row the distance seen first. It starts empty for each device, since the
    // layouts differ.
    std::vector<std::optional<At>> off(std::size(rows));
    play.frame = [&](Play& p) {
      const uint64_t frame = Engine::FrameNumber();
      const Sim::Vec2 player = p.world->player.pos;
      if (frame == 30) {
        // The ages in the table count from this frame, in which everything appears at once.
        start = Engine::Now();
        p.world->boss = SpawnEnemy(*p.world, Content::Enemy("boss_bandit"), player + Sim::Vec2{0, 6}, 0, 0);
        gambler = AddThing(*p.world, Sim::Interact::Bargain, player + Sim::Vec2{-3, -1.5f}, "CH:GAMBLER", 0.5f);
        for (int i = 0; i < 4; i++) SpawnEnemy(*p.world, Content::Enemy("bandit"), player, 0, 0);
        // The empty magazine calls for the reload line, and the buff for the line about the
        // perfect reload.
        p.world->player.Weapon().mag = 0, p.world->player.trigger->perfectBuff = true;
        p.hud->Toast("Clean Bill of Health", {});
        p.hud->SmallLine("Room cleared");
        p.hud->Notice("You should find the sheriff first before you ride out.", 3);
        p.hud->Banner("THE HOURGLASS TURNS", "The prizes you left are back where the boss fell: take one more", {}, 3);
      }
      constexpr At mouse{700, 200};
      // Sent in each frame at the same place, so the pointer gives the reload line a steady point
      // to be measured from.
      if (!touch) Engine::SendMouse(mouse);
      if (frame < 30) return;
      const double age = Engine::Now() - start;
      const Engine::Camera& camera = Engine::TheStage().camera;
      const Engine::Screen& screen = Engine::TheScreen();
      const At size{float(screen.w), float(screen.h)};
      for (Engine::Canvas* canvas : Engine::Canvases()) {
        // The messages were made in frame 30; reading starts two frames later, when the HUD has
        // had time to build them.
        if (canvas->root.name != "HUD" || frame < 32) continue;
        for (size_t i = 0; i < std::size(rows); i++) {
          const auto& row = rows[i];
          if (age < row.begins || age > row.ends) continue;
          SCOPED_TRACE(testing::Message() << row.words << (touch ? " by finger" : "") << " after " << age);
          const std::optional<At> at = ReadAt(canvas->root, row.words);
          ASSERT_TRUE(at) << "is missing, or not whole";
          // The gambler's point, 2.2 above his position, is projected anew each time, because the
          // camera may have moved since. For Screen the reference is zero, and the place itself is
          // compared.
          const At from = row.from == Gambler ? camera.ToScreen(gambler->pos + Sim::Vec2{0, 2.2f})
                          : row.from == Gun   ? At(p.MovePointer())
                                              : At{};
          // The first sighting sets the distance, and each later one may differ from it by less
          // than 2 pixels. Measuring against the first and not the previous frame also catches a
          // slow drift.
          if (!off[i]) off[i] = *at - from;
          EXPECT_LT(Length(*at - from - *off[i]), 2);
        }
      }
      // They run all over the picture; the world stands, so that all else stays as it is. The camera follows a boss.
      p.shown.feel.hitStop = 1;
      p.world->prompt = "[E] Flip the table for cover";
      for (size_t i = 0; i < p.world->enemies.size(); i++) {
        if (p.world->enemies[i] == p.world->boss) continue;
        // Each enemy has its own pace: index 0 turns by 0.03 a frame, index 3 by 0.09, so they
        // spread out instead of moving as one group.
        const float way = float(frame) * (0.03f + 0.02f * float(i));
        // The path swings 45% of the screen to each side of the middle, so the enemies cross it
        // from 5% to 95% and pass behind the messages.
        p.world->enemies[i]->pos =
            camera.ToWorld(size * 0.5f + At{size.x * std::sin(way), size.y * std::cos(way)} * 0.45f);
      }
    };
    // 180 frames of 0.02 seconds make 3.6 seconds. The messages start in frame 30, at 0.6 seconds,
    // which leaves the 3 seconds the table covers.
    play.Run({.w = 1170, .h = 540, .frameTime = 0.02f, .frames = 180, .drawEvery = 1000, .fonts = true});
  }
}

// A player who takes up another device reads its buttons at once.
TEST(GameHud, APromptFitsItsBoardInTheWordsOfEveryDevice) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    p.world->prompt = "[Right click] Ride the cart";
    p.shown.feel.hitStop = 1;  // the world would take it back
    // The stick is pushed in frame 5, which puts the gamepad in use, and let go in frame 25, so
    // that it does not compete with the key in frame 26.
    if (frame == 5 || frame == 25) frame == 5 ? Engine::SendSticks({1, 0}, {}) : Engine::SendSticks({}, {});
    if (frame == 26) Tap(Engine::Key::Left);
    if (frame != 20 && frame != 40) return;
    EXPECT_EQ(Engine::TheGamepad().inUse, frame == 20);
    for (Engine::Canvas* canvas : Engine::Canvases()) {
      if (canvas->root.name != "HUD") continue;
      // The board is found by the prompt as the world wrote it, while the words shown may differ
      // with the device.
      const Engine::Node* board = Board(canvas->root, p.world->prompt);
      ASSERT_TRUE(board);
      // The words must be the last child of the board. The cast to a reference throws if they are
      // not, so a new child behind them shows up here.
      const auto& words = dynamic_cast<const Engine::Text&>(*board->Children().back());
      // The board must be as wide as the words plus 48, give or take 1: one that kept the width of
      // another device's words would fail.
      EXPECT_NEAR(board->size.x - words.PreferredWidth(), 48, 1) << words.ShownText();
    }
  };
  play.Run({.w = 960, .h = 540, .frames = 42, .drawEvery = 1000, .fonts = true});
}

TEST(GameHud, EveryGunsNameFitsItsPanel) {
  const TouchDevice phone;
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    const auto& guns = Sim::Content::Weapons;
    // A gun given in one frame is checked in the next: gun 0 comes in frame 5 and is read in frame
    // 6, hence the two different offsets.
    if (frame >= 5 && frame - 5 < guns.size()) p.world->player.Weapon() = Sim::WeaponInst(guns[frame - 5]);
    if (frame < 6) return;
    for (Engine::Canvas* canvas : Engine::Canvases()) {
      if (canvas->root.name != "HUD") continue;
      const std::string& name = guns[frame - 6].name;
      const Engine::Node* panel = Board(canvas->root, name);
      ASSERT_TRUE(panel) << name;
      for (const auto& part : panel->Children()) {
        const auto* text = dynamic_cast<const Engine::Text*>(part.get());
        // The panel has other parts as well; only the text with the gun's name is measured.
        if (!text || text->text != name) continue;
        EXPECT_TRUE(text->Whole()) << name;
        // Leaves a margin of 18 on both sides of the name.
        EXPECT_LE(text->Extent().w, panel->size.x - 2 * 18) << name;
      }
    }
  };
  play.Run({.w = 1170, .h = 540, .frames = 5 + Sim::Content::Weapons.size(), .drawEvery = 1000, .fonts = true});
}

// In each phase, and while the boss cannot be hurt. A phone has no room for a phase's title beside a long name.
TEST(GameHud, EveryBosssNameFitsItsPanel) {
  for (const bool touch : {false, true}) {
    const TouchDevice phone(touch);
    Play play;
    play.god = true;
    // The enemy is next / 4 and its state next % 4: 9 means enemy 2 in state 1.
    size_t next = 0;  // of all enemies, four times each
    play.frame = [&](Play& p) {
      World& w = *p.world;
      p.shown.feel.hitStop = 1;
      for (Engine::Canvas* canvas : Engine::Canvases()) {
        if (canvas->root.name != "HUD" || !w.boss) continue;
        const std::string& name = w.boss->def->name;
        // The name is searched only up to its comma, so that a shortened name is found too. A name
        // without a comma is used whole.
        const Engine::Text* text = FindText(canvas->root, name.substr(0, name.find(',')));
        ASSERT_TRUE(text) << name;
        // The full line is compared on the desktop alone, since the phone may leave the title out.
        if (!touch) {
          const std::string line = name + "   ·   ", title(PhaseTitle(*w.boss));
          const char* numerals[] = {"I", "II", "III"};
          EXPECT_EQ(text->text,
                    w.boss->phaseRestT > 0 ? line + "cannot be hurt" : line + numerals[w.boss->phase] + "  " + title);
        }
        // Fitting by shrinking is allowed, but not below a size of 14, as the next check demands.
        EXPECT_LE(text->Extent().w, text->size.x) << text->ShownText();
        EXPECT_GE(text->ShownSize(), 14) << text->ShownText();
      }
      while (next / 4 < Content::Enemies.size() && !Content::Enemies[next / 4].boss) next += 4;
      // Comes after the checks above, so the last boss has been read by the time the run ends. Run
      // is given 0 frames and relies on this to stop.
      if (next / 4 == Content::Enemies.size()) return Engine::Quit();
      if (Engine::FrameNumber() < 5) return;
      w.boss = SpawnEnemy(w, Content::Enemies[next / 4], w.player.pos, 0, 0);
      // States 0, 1 and 2 are the three phases; state 3 is the first phase again, with a rest time
      // of 1, in which the boss cannot be hurt.
      w.boss->spawnT = 0, w.boss->phase = int(next % 4) % 3, w.boss->phaseRestT = next % 4 == 3;
      // The language changes with each step: states 0 and 2 are read in language 0, states 1 and 3
      // in language 1.
      Settings::language = next++ % 2;
    };
    play.Run({.w = touch ? 1170 : 1280, .h = touch ? 540 : 720, .frames = 0, .drawEvery = 1000, .fonts = true});
  }
}

// Once the town's name was read, and no second time.
TEST(GameHud, ANewQuestIsAnnouncedBeforeItsBoardComes) {
  for (const bool known : {false, true}) {
    SCOPED_TRACE(known);
    Play play;
    double announcedAt = 0, boardAt = 0;
    play.start = [&](Play& p) {
      p.progress.tutorialDone = p.progress.arrived = true;
      // The quest the town would announce is already known here, so no announcement may come and
      // the board may come sooner.
      if (known) p.progress.knownQuest = "sheriff";
      p.EnterTown();
    };
    play.frame = [&](Play&) {
      for (const auto* canvas : Engine::Canvases()) {
        // Zero stands for not seen yet, so only the first sighting is kept.
        if (!announcedAt && ReadAt(canvas->root, "NEW QUEST")) announcedAt = Engine::Now();
        if (!boardAt && ReadAt(canvas->root, "TASK")) boardAt = Engine::Now();
      }
    };
    play.end = [&](Play& p) {
      EXPECT_EQ(p.progress.knownQuest, "sheriff");
      // For a known quest the time must still be 0, which means the announcement was never seen.
      EXPECT_NEAR(announcedAt, known ? 0 : 3.4, 0.1);
      // The board waits for the announcement: about 6 seconds instead of 3.6.
      EXPECT_NEAR(boardAt, known ? 3.6 : 6, 0.2);
    };
    play.Run({.w = 960, .h = 540, .frames = 400, .drawEvery = 1000, .seed = {}, .fonts = true});
  }
}

TEST(GameHud, EveryTitleHasTheSamePlace) {
  Play play;
  std::vector<float> heights;
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    // The same banner twice, 295 frames or almost 150 seconds apart, so the first one is long gone
    // when the second appears.
    if (frame == 5 || frame == 300) p.hud->Banner("ALL CLEAR", "", {}, 3);
    // Two frames are one second here, well within the banner's 3 seconds.
    if (frame != 7 && frame != 302) return;
    for (Engine::Canvas* canvas : Engine::Canvases()) {
      if (const auto at = ReadAt(canvas->root, "ALL CLEAR")) heights.push_back(at->y);
    }
  };
  play.end = [&](Play&) {
    // Both banners must have been read, each on one canvas; without this the comparison below
    // could reach past the end of the list.
    ASSERT_EQ(heights.size(), 2u);
    EXPECT_NEAR(heights[0], heights[1], 1);
  };
  play.Run({.w = 1170, .h = 540, .frameTime = 0.5f, .frames = 305, .drawEvery = 1000, .fonts = true});
}

TEST(Places, DoNotOverlap) {
  using namespace HudParts;
  for (const bool phone : {false, true}) {
    const Engine::Vec2 screen = phone ? Engine::Vec2{1600, 900} : Engine::Vec2{1920, 1080};  // the smallest ones
    const auto box = [&](const PlaceRow& row) {
      const UiKit::Spot& spot = phone ? row.phone : row.desktop;
      // The anchor shares out the space the box leaves free: a box 200 wide on a screen of 1920
      // starts at 0 with anchor 0, at 860 with 0.5 and at 1720 with 1, and pos is added to that.
      const Engine::Vec2 low = spot.anchor * (screen - spot.size) + spot.pos;
      return Engine::Rect{low.x, low.y, spot.size.x, spot.size.y};
    };
    for (const PlaceRow& a : Places::All) {
      // The part inside the screen equals the box only if nothing of the box sticks out.
      const Engine::Rect inside = Engine::Overlap(box(a), {0, 0, screen.x, screen.y});
      EXPECT_EQ(inside, box(a)) << int(a.part) << (phone ? " by finger" : "") << " leaves the screen";
      for (const PlaceRow& b : Places::All) {
        // Stops at the row itself, so each pair is compared once and no row with itself.
        if (&a == &b) break;
        // Two places may overlap if they share no bit in seen.
        EXPECT_FALSE((a.seen & b.seen) && box(a).Touches(box(b)))
            << int(a.part) << " meets " << int(b.part) << (phone ? " by finger" : "");
      }
    }
  }
}

TEST(GameHud, APhoneShowsWhatEveryItemDoes) {
  const TouchDevice phone;
  Play play;
  std::vector<Sim::ItemRef> finds;
  size_t next = 0;
  Sim::Pickup* find = nullptr;
  play.start = [&](Play&) {
    for (const auto& gun : Content::Weapons) finds.push_back({Sim::ItemKind::Weapon, gun.id});
    for (const auto& relic : Content::Relics) finds.push_back({Sim::ItemKind::Relic, relic.id});
    for (const auto& item : Content::Utilities) finds.push_back({Sim::ItemKind::Utility, item.id});
  };
  play.frame = [&](Play& p) {
    if (!p.world) return;
    p.shown.feel.hitStop = 1;
    // One pickup serves for the whole test; afterwards only its kind and id are exchanged.
    if (!find) find = SpawnItem(*p.world, finds[0], p.world->player.pos);
    // Checks the item set in the frame before, which the pickup still holds at this point. In the
    // first frame there is none yet.
    if (next > 0) {
      const ItemText about = Describe(find->itemKind, find->itemId);
      // The first line of the description is enough; without a line break the whole text is taken.
      const std::string line = about.desc.substr(0, about.desc.find('\n'));
      // Two forms are accepted: the line with its dash, or the sentence without it.
      const std::string sentence = line.substr(line.starts_with("- ") ? 2 : 0);  // where a list would be too long
      const auto all = Engine::Canvases();
      EXPECT_TRUE(std::any_of(all.begin(), all.end(),
                              [&](auto* c) { return ReadAt(c->root, line) || ReadAt(c->root, sentence); }))
          << about.name << ": " << line;
    }
    // Placed after the check, so the last item is read before the run ends. The 2000 frames are
    // just an upper limit.
    if (next == finds.size()) return Engine::Quit();
    find->itemKind = finds[next].kind, find->itemId = finds[next].id;
    next++;
    // Set again in each frame, so the HUD keeps treating this pickup as the one the rider stands
    // at.
    p.world->nearItem = find;
  };
  play.Run({.w = 1170, .h = 540, .frames = 2000, .drawEvery = 1000, .fonts = true});
}

// Over a dark screen the player could not read it.
TEST(GameHud, HowSavingWentIsShownOnlyWhenTheScreenIsLight) {
  for (const bool diskIsFull : {false, true}) {
    Play play;
    bool told = false;
    std::optional<FileLimit> limit;
    play.frame = [&](Play& p) {
      if (Engine::FrameNumber() == 5) {
        // The limit starts only now, so the game has loaded and begun without it, and it is in
        // force when the save is reported.
        if (diskIsFull) limit.emplace(500);
        // The save is reported in the same frame in which campT is set, so the message has to wait
        // until that has run down.
        p.world->campT = 1, p.HandleEvent(Sim::SavedEvent{{}, 1});
      }
      const auto all = Engine::Canvases();
      // Overwritten in each frame, so at the end it tells whether the message is to be seen then,
      // not whether it ever was.
      told = std::any_of(all.begin(), all.end(), [&](auto* canvas) {
        return Reads(canvas->root, diskIsFull ? "Could not save" : "RUN SAVED");
      });
      if (Engine::FrameNumber() > 5 && p.world->campT > 0) {
        EXPECT_FALSE(told);
      }
    };
    play.end = [&](Play& p) {
      EXPECT_TRUE(told);
      // A save that failed must not leave a ride behind that the title would offer.
      EXPECT_EQ(p.savedRun.has_value(), !diskIsFull) << "who quits must know what he loses";
      limit.reset();
    };
    play.Run({.frames = 90});
  }
}

TEST(GameHud, TheReloadBarIsOverTheRidersHead) {
  Play play;
  play.frame = [](Play& p) {
    Sim::Player& player = p.world->player;
    // A total of 9 seconds keeps the reload going until the check in frame 20.
    if (Engine::FrameNumber() == 5)
      player.trigger->reloading = true, player.trigger->reloadT = 0, player.trigger->reloadTotal = 9;
    // A perfect reload that was tried must not hide or move the bar.
    if (Engine::FrameNumber() == 15) player.trigger->perfectTried = true;
    if (Engine::FrameNumber() != 20) return;
    // The bar belongs 1.75 above the rider's position in the world, so the point goes through the
    // camera before it is compared with the screen.
    const Engine::Vec2 over = Engine::TheStage().camera.ToScreen(player.pos + Sim::Vec2{0, 1.75f});
    for (Engine::Canvas* canvas : Engine::Canvases()) {
      if (canvas->root.name != "HUD") continue;
      const Engine::Node* layer = Board(canvas->root, "Reload");
      ASSERT_TRUE(layer);
      // The bar must stay the first child of its layer, since it is found by that place alone.
      const Engine::Node& bar = *layer->Children().front();
      const Engine::Vec2 middle = bar.ScreenCentre();
      EXPECT_TRUE(bar.Shown());
      EXPECT_NEAR(middle.x, over.x, 1);
      EXPECT_NEAR(middle.y, over.y, 1);
    }
  };
  play.Run({.w = 960, .h = 540, .frames = 22});
}
