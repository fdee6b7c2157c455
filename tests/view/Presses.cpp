#include <gtest/gtest.h>

#include "engine/Scene.h"
#include "engine/Store.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/enemies/Spawning.h"
#include "sim/enemies/Voss.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Room.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Chests.h"
#include "sim/world/World.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"
#include "view/base/Settings.h"

// A press does one thing: what it was meant for.
using namespace Dravo;
using namespace Dravo::View;
using Engine::Key;
using Engine::PadButton;
using Engine::Phase;

namespace {

void Arm(Play& p, const char* gun) {
  Sim::Player& player = p.world->player;
  player.weapons = {Sim::WeaponInst(Sim::Content::Weapon(gun))};
  player.cur = 0;
  player.trigger->fireCd = 0;
  player.Weapon().mag = 60;
}

// All that a press could set off: a shot, a charged item, a chest at his feet.
void Tempt(Play& p) {
  Arm(p, "harmonica");
  Sim::Player& player = p.world->player;
  player.utility = &Sim::Content::Utilities.front();
  player.utilCharge = player.utility->rooms;
  p.world->chests.clear();
  SpawnChest(*p.world, player.pos + Sim::Vec2{0.5f, 0}, Sim::Rarity::Common)->free = true;
}

Engine::Vec2 PlaceOf(Play& p, const char* label) {
  Engine::Node* button = FindButton(*p.pages->Top()->rootNode, label);
  EXPECT_TRUE(button) << label;
  return button ? button->ScreenCentre() : Engine::Vec2();
}

}  // namespace

// The player looks at the map or pauses with the trigger held: afterwards all is as it was. If he lets go meanwhile,
// the arrow flies. A thumb has to come down anew after the map.
TEST(Presses, AHeldTriggerStaysPulledThroughMapAndPause) {
  enum Hand { Mouse, Pad, Thumb };
  const struct {
    const char* gun;
    Hand hand;
    Key look;
    bool holdsOn;
  } cases[] = {
      {"pepperbox", Mouse, Key::Tab, true},  {"pepperbox", Mouse, Key::Escape, true},
      {"pepperbox", Pad, Key::Escape, true}, {"pepperbox", Thumb, Key::Escape, true},
      {"pepperbox", Thumb, Key::Tab, false}, {"pepperbox", Mouse, Key::Tab, false},
      {"bow", Mouse, Key::Tab, true},        {"bow", Mouse, Key::Escape, true},
      {"bow", Thumb, Key::Tab, false},       {"bow", Mouse, Key::Tab, false},
      {"bow", Pad, Key::Escape, false},      {"bow", Thumb, Key::Escape, false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(std::string(c.gun) + " hand " + std::to_string(c.hand) + (c.look == Key::Tab ? " map" : " pause") +
                 (c.holdsOn ? "" : ", let go"));
    const TouchDevice phone(c.hand == Thumb);
    const bool mapTakesStick = c.hand == Thumb && c.look == Key::Tab;
    const auto pull = [&](bool on) {
      if (c.hand == Mouse) Engine::SendMouse({400, 150}), Engine::Send(Engine::MouseButton::Left, on);
      if (c.hand == Pad) Engine::Send(PadButton::RightTrigger, on);
      if (c.hand != Thumb) return;
      Engine::SendTouch(1, on ? Phase::Began : Phase::Ended, {300, 150});
      if (on) Engine::SendTouch(1, Phase::Moved, {340, 150});
    };
    Play play;
    int shots = 0;
    play.frame = [&](Play& p) {
      const auto& run = p.ConstWorld().run;
      switch (Engine::FrameNumber()) {
        case 20:
          Arm(p, c.gun);
          return pull(true);
        case 50:
          return Engine::Send(c.look, true);
        case 52:
          if (c.look == Key::Escape) Engine::Send(c.look, false);
          return;
        case 55:
          shots = run.shotsFired;
          EXPECT_EQ(shots > 0, c.gun != std::string("bow"));
          EXPECT_TRUE(p.hud->mapOpen || p.Paused());
          if (!c.holdsOn && !mapTakesStick) pull(false);
          return;
        case 60:
          return Engine::Send(c.look, c.look == Key::Escape);
        case 62:
          return Engine::Send(c.look, false);
        case 100:
          EXPECT_FALSE(p.hud->mapOpen || p.Paused());
          EXPECT_EQ(run.shotsFired > shots, c.holdsOn != (c.gun == std::string("bow")));
          EXPECT_EQ(p.ConstWorld().player.trigger->charge > 0.5f, c.holdsOn && c.gun == std::string("bow"));
          return;
        default:
          return;
      }
    };
    play.Run({.w = 480, .h = 270, .frames = 102, .drawEvery = 1000});
  }
}

// During a hit stop a short press is over before the next tick reads the input.
TEST(Presses, AShotIsFiredHoweverShortThePress) {
  enum By { ByMouse, Trigger, Button, Tap, Stick };
  constexpr int round = 30, lengths[] = {0, 3, 6}, latest = 8;  // frames
  for (const By by : {ByMouse, Trigger, Button, Tap, Stick}) {
    SCOPED_TRACE("by " + std::to_string(by));
    const TouchDevice phone(by >= Button);
    const Engine::Vec2 thumb{by == Button ? 840.f : 650.f, 150}, out = thumb + Engine::Vec2{by == Stick ? 50.f : 0, 0};
    Play play;
    int shots = 0;
    play.frame = [&](Play& p) {
      const int shot = int(Engine::FrameNumber()) / round - 1, now = int(Engine::FrameNumber()) % round;
      if (by == Button) Settings::aimMode = Settings::FreeAim;
      if (shot < 0) return;
      const int length = std::max(lengths[shot % 3], by == Stick ? 1 : 0), press = shot / 3;  // a stick is pushed out
      const auto pull = [&](bool on) {
        if (by == ByMouse) Engine::Send(Engine::MouseButton::Left, on);
        if (by == Trigger) Engine::Send(PadButton::RightTrigger, on);
        if (by >= Button && on) Engine::SendTouch(shot, Phase::Began, thumb);
        if (by == Stick && on) Engine::SendTouch(shot, Phase::Moved, out);
        if (by >= Button && !on) Engine::SendTouch(shot, Phase::Ended, out);
      };
      if (now == 0) {
        Arm(p, "pepperbox");
        shots = p.ConstWorld().run.shotsFired;
        p.shown.feel.HitStop(0.13f);
      }
      if (now == press) pull(true);
      if (now == press + length) pull(false);
      if (now == round - 1) {
        EXPECT_GT(p.ConstWorld().run.shotsFired, shots) << length << " frames long, " << press << " after the blow";
      }
    };
    play.Run({.w = 960, .h = 540, .frames = round * (3 * latest + 1), .drawEvery = 1000});
  }
}

// The page goes, the boss still waits to be read.
TEST(Presses, ResumingFromAPauseDoesNotCloseTheBossCard) {
  enum By { Escape, Enter, South, Start, ByMouse, Finger };
  for (const By by : {Escape, Enter, South, Start, ByMouse, Finger}) {
    SCOPED_TRACE(by);
    const TouchDevice phone(by == Finger);
    Play play;
    play.frame = [&](Play& p) {
      const uint64_t frame = Engine::FrameNumber();
      if (frame == 2) p.MeetBoss();
      if (frame == 40) p.OpenPause();
      if (frame == 42 && by == South) Engine::SendSticks({0, -0.4f}, {});
      if (frame == 44) {
        if (by == Escape) Tap(Key::Escape);
        if (by == Enter) Tap(Key::Enter);
        if (by == South) Tap(PadButton::South);
        if (by == Start) Tap(PadButton::Start);
        if (by == ByMouse) Click(p.pages->Top(), "Resume");
        if (by == Finger) Engine::SendTouch(1, Phase::Began, PlaceOf(p, "Resume"));
      }
      if (frame == 46 && by == Finger) Engine::SendTouch(1, Phase::Ended, PlaceOf(p, "Resume"));
      if (frame == 56) {
        EXPECT_TRUE(p.pages->Empty());
        EXPECT_TRUE(p.shown.cardUnread);
        Tap(Key::E);
      }
      if (frame == 58) {
        EXPECT_FALSE(p.shown.cardUnread);
        p.world->boss = nullptr;
      }
    };
    play.Run({.w = 960, .h = 540, .frameTime = 0.05f, .frames = 60, .drawEvery = 1000});
  }
}

TEST(Presses, EachDeviceClosesEveryBossCard) {
  enum By { Keys, ByMouse, Pad, Finger };
  constexpr size_t Bosses = 19;
  for (const By by : {Keys, ByMouse, Pad, Finger}) {
    const TouchDevice phone(by == Finger);
    Play play;
    std::vector<std::string> bosses;
    play.start = [&](Play& p) {
      for (const Sim::BiomeDef& stop : Sim::Content::Biomes) {
        for (const std::string& boss : {stop.boss, stop.boss2}) {
          if (!boss.empty()) bosses.push_back(boss);
        }
      }
      ASSERT_EQ(bosses.size(), Bosses);
      p.god = true;
    };
    play.frame = [&](Play& p) {
      const uint64_t round = Engine::FrameNumber() / 60, frame = Engine::FrameNumber() % 60;
      Sim::World& w = *p.world;
      SCOPED_TRACE(bosses[round] + ", by " + std::to_string(by));
      if (frame == 1) {
        Sim::Room& room = w.map->rooms[size_t(w.map->bossRoom)];
        w.player.pos = room.center - Sim::Vec2{0, 3};
        room.visited = true;
        w.floorBoss = bosses[round];
        SpawnBoss(w, room);
      }
      if (frame == 30) {
        EXPECT_TRUE(p.shown.cardUnread);
        if (by == Keys) Tap(Key::E);
        if (by == ByMouse) ClickMouse();
        if (by == Pad) Tap(PadButton::South);
        if (by == Finger) Engine::SendTouch(int64_t(round), Phase::Began, {300, 200});
      }
      if (frame == 32 && by == Finger) Engine::SendTouch(int64_t(round), Phase::Ended, {300, 200});
      if (frame == 35) {
        EXPECT_FALSE(p.shown.cardUnread);
      }
      if (frame == 59) {
        EXPECT_FALSE(p.bossCard->IsOpen());
        p.talk->Close();  // the last boss goes on without his card
        w.boss->dead = true, w.boss = nullptr;
        w.voss.reset();
      }
    };
    play.Run({.frameTime = 0.05f, .frames = 60 * Bosses, .drawEvery = 1000});
  }
}

// One tick both fires and starts a talk. The shot is not fired again when the talk is over.
TEST(Presses, AShotThatStartsATalkIsFiredOnce) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 20) {
      Arm(p, "harmonica");
      ClickMouse();
    }
    if (frame == 21) p.world->Emit(Sim::TalkEvent{0, {}, "Barnaby|Mind where you shoot."});
    if (frame == 25) {
      EXPECT_TRUE(p.TalkFocus());
      p.world->player.trigger->fireCd = 0;  // or the second shot would wait too long
    }
    if (frame == 60 || frame == 90) Tap(Key::E);
    if (frame == 120) {
      EXPECT_FALSE(p.TalkFocus());
      EXPECT_EQ(p.ConstWorld().run.shotsFired, 1);
    }
  };
  play.Run({.frames = 122});
}

// The finger that closes a page does nothing in the game behind it, and the next one steers at once, whichever number
// the screen gives it.
TEST(Presses, TheFingerThatClosesAPageDoesNothingInTheGame) {
  const TouchDevice phone;
  Play play;
  Engine::Vec2 at;
  Sim::Vec2 from;
  play.frame = [&](Play& p) {
    switch (Engine::FrameNumber()) {
      case 10:
        Arm(p, "harmonica");
        return p.OpenPause();
      case 15:
        return Engine::SendTouch(1, Phase::Began, at = PlaceOf(p, "Resume"));
      case 18:
        return Engine::SendTouch(1, Phase::Ended, at);
      case 30:
        EXPECT_TRUE(p.pages->Empty());
        EXPECT_EQ(p.ConstWorld().run.shotsFired, 0);
        from = p.ConstWorld().player.pos;
        Engine::SendTouch(1, Phase::Began, {200, 200});
        return Engine::SendTouch(1, Phase::Moved, {200, 260});
      case 50:
        EXPECT_GT(p.ConstWorld().player.pos.y, from.y + 0.5f);
        return;
      default:
        return;
    }
  };
  play.Run({.w = 960, .h = 540, .frames = 52});
}

// A thumb that comes down on the way, where no button lies, waits for its stick.
TEST(Presses, AThumbThatCameDownDuringLoadingSteersAfterwards) {
  const TouchDevice phone;
  Play play;
  Sim::Vec2 from;
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 5) p.OpenLoading("Somewhere", {}, 0.5f, [&] { p.pages->CloseAll(); });
    if (frame == 10) Engine::SendTouch(1, Phase::Began, {200, 200});
    if (frame == 12) Engine::SendTouch(1, Phase::Moved, {200, 260});
    if (!p.pages->Empty() || frame < 10) from = p.ConstWorld().player.pos;
  };
  play.end = [&](Play& p) {
    EXPECT_TRUE(p.pages->Empty());
    EXPECT_GT(p.ConstWorld().player.pos.y, from.y + 0.5f);
  };
  play.Run({.w = 960, .h = 540, .frames = 120});
}

// Where a player has put the button that opens the map, a room may lie under it.
TEST(Presses, TheButtonOverARoomOnlyOpensAndClosesTheMap) {
  const TouchDevice phone;
  Play play;
  Engine::Vec2 at;
  int trips = 0;
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    trips += p.hud->travelTo.has_value();
    if (frame == 5) p.world->run.bossDead = p.hud->mapPinned = true;
    if (frame == 60) {
      for (const Engine::Canvas* canvas : Engine::Canvases()) {
        if (const Engine::Node* rider = FindNode(canvas->root, "mm_you")) at = rider->ScreenCentre();
      }
      p.hud->mapPinned = false;
      const std::string place = std::to_string(2 * int(at.x - 960)) + ":" + std::to_string(2 * int(at.y - 540));
      Engine::Store("touch.layout", "map:" + place + ":1;");
      p.touchPad = std::make_unique<TouchPad>();
    }
    if (frame == 100 || frame == 150) Engine::SendTouch(1, Phase::Began, at);
    if (frame == 130 || frame == 153) Engine::SendTouch(1, Phase::Ended, at);
    if (frame == 145) {
      EXPECT_TRUE(p.hud->mapOpen);
      p.world->curRoom = -1;  // the map takes the player to any room but his own
    }
    if (frame == 160) {
      EXPECT_FALSE(p.hud->mapOpen);
      EXPECT_EQ(trips, 0);
    }
  };
  play.Run({.w = 960, .h = 540, .frames = 162});
}

// A player who presses on after the last line means nothing else by it. After a pause he does.
TEST(Presses, PressingOnAfterTheLastLineDoesNothingInTheGame) {
  enum By { Space, ByMouse, Trigger, Interact };
  for (const By by : {Space, ByMouse, Trigger, Interact}) {
    for (const int rhythm : {6, 21}) {
      SCOPED_TRACE("by " + std::to_string(by) + ", every " + std::to_string(rhythm) + " frames");
      const auto press = [&](bool down) {
        if (by == Space) Engine::Send(Key::Space, down);
        if (by == ByMouse) Engine::Send(Engine::MouseButton::Left, down);
        if (by == Trigger) Engine::Send(PadButton::RightTrigger, down);
        if (by == Interact) Engine::Send(Key::E, down);
      };
      Play play;
      uint64_t closed = 0, nextPress = 60;
      play.frame = [&](Play& p) {
        const uint64_t frame = Engine::FrameNumber();
        Sim::Player& player = p.world->player;
        const auto done = [&] {
          return p.ConstWorld().run.shotsFired > 0 || player.utilCharge == 0 || p.world->chests.front()->opened;
        };
        if (frame == 5) {
          Tempt(p);
          p.OpenTalk("Amos|Howdy.", {});
        }
        if (!closed && frame > 5 && !p.TalkFocus()) closed = frame;
        if (frame == nextPress) press(true);
        if (frame == nextPress + 2) press(false), nextPress += rhythm;
        if (closed && frame < closed + 21) {
          EXPECT_FALSE(done());
        }
        if (closed && frame == closed + 21) nextPress = frame + 30;
        if (closed && frame == closed + 60) {
          EXPECT_TRUE(done());
        }
      };
      play.Run({.frames = 180, .drawEvery = 1000});
    }
  }
}

// The fight goes on: a trigger that the player keeps pulled fires. What happens only once waits for a press of its own.
TEST(Presses, ATriggerPulledDuringAnInterruptionFiresAfterIt) {
  enum By { ByMouse, Trigger, Stick, Button, Item, Interact };
  enum After { Talk, Card, Loading };
  for (const By by : {ByMouse, Trigger, Stick, Button, Item, Interact}) {
    for (const After after : {Talk, Card, Loading}) {
      SCOPED_TRACE("by " + std::to_string(by) + " after " + std::to_string(after));
      const TouchDevice phone(by == Stick || by == Button);
      Play play;
      play.frame = [&](Play& p) {
        const uint64_t frame = Engine::FrameNumber();
        if (frame == 5) {
          Tempt(p);
          if (by == Button) Settings::aimMode = Settings::FreeAim;
          if (after == Talk) p.OpenTalk("Amos|Howdy.", {});
          if (after == Card) p.MeetBoss(), Arm(p, "pepperbox");  // it fires on while it is held
          if (after == Loading) p.OpenLoading("Somewhere", {}, 1.5f, [&] { p.pages->CloseAll(); });
        }
        if (frame == 85) {
          const Engine::Vec2 fire{960 - 120, 150};
          if (by == ByMouse) Engine::Send(Engine::MouseButton::Left, true);
          if (by == Trigger) Engine::Send(PadButton::RightTrigger, true);
          if (by == Stick)
            Engine::SendTouch(1, Phase::Began, {650, 150}), Engine::SendTouch(1, Phase::Moved, {700, 150});
          if (by == Button) Engine::SendTouch(1, Phase::Began, fire);
          if (by == Item) Engine::Send(Key::Space, true);
          if (by == Interact) Engine::Send(Key::E, true);
        }
        if (frame == 86 && by != ByMouse) Tap(Key::Enter);  // a trigger or a thumb that holds on leads nowhere
        if (frame == 200) p.world->boss = nullptr;
      };
      play.end = [&](Play& p) {
        EXPECT_TRUE(p.pages->Empty() && !p.TalkFocus() && !p.shown.cardUnread);
        EXPECT_EQ(p.ConstWorld().run.shotsFired > 0, by < Item);
        EXPECT_GT(p.ConstWorld().player.utilCharge, 0);
        EXPECT_FALSE(p.world->chests.front()->opened);
      };
      play.Run({.w = 960, .h = 540, .frames = 202, .drawEvery = 1000});
    }
  }
}

// The player fired for a while, then he paused. Letting go and pulling again means none of the page.
TEST(Presses, PullingAgainAfterAPausePressesNoButton) {
  enum By { ByMouse, Trigger, Thumb };
  for (const By by : {ByMouse, Trigger, Thumb}) {
    SCOPED_TRACE(by);
    const TouchDevice phone(by == Thumb);
    Play play;
    Engine::Vec2 at;
    play.frame = [&](Play& p) {
      const auto pull = [&](bool on) {
        if (by == ByMouse) Engine::Send(Engine::MouseButton::Left, on);
        if (by == Trigger) Engine::Send(PadButton::RightTrigger, on);
        if (by == Thumb) Engine::SendTouch(1, on ? Phase::Began : Phase::Ended, at);
      };
      switch (Engine::FrameNumber()) {
        case 5:  // where the buttons are
          p.OpenPause();
          at = PlaceOf(p, "Settings");
          return p.pages->CloseAll();
        case 40:
          Engine::SendMouse(at);
          return pull(true);
        case 100:
          return Tap(Key::Escape);
        case 104:
        case 119:
          return pull(false);
        case 116:
          return pull(true);
        case 138:
          EXPECT_TRUE(p.Paused());
          EXPECT_TRUE(Reads(*p.pages->Top()->rootNode, "PAUSED"));
          return;
        default:
          return;
      }
    };
    play.Run({.w = 960, .h = 540, .frames = 140, .drawEvery = 1000});
  }
}

// The last shots of a fight come all over the screen, while the end of the run is shown.
TEST(Presses, TheLastShotsPressNoButtonThatAppears) {
  for (const bool finger : {false, true}) {
    SCOPED_TRACE(finger);
    const TouchDevice phone(finger);
    Play play;
    uint64_t appeared = 0;
    Engine::Vec2 at{60, 500};
    play.frame = [&](Play& p) {
      const uint64_t frame = Engine::FrameNumber();
      if (frame == 30) p.ShowEnd(false);
      const Engine::Node* button = frame > 30 ? FindButton(*p.pages->Top()->rootNode, "Main Menu") : nullptr;
      if (!appeared && button && button->Visible()) appeared = frame, at = button->ScreenCentre();
      if (appeared && frame == appeared + 69) {
        EXPECT_EQ(p.state, GameRoot::State::End);
      }
      const bool shoots = frame % 7 == 0 && (!appeared || frame < appeared + 16);
      if (!shoots && !(appeared && frame == appeared + 70)) return;
      finger ? TapAt(at, int64_t(frame)) : ClickAt(at);
    };
    play.end = [](Play& p) { EXPECT_EQ(p.state, GameRoot::State::Title) << "he pauses, and presses it"; };
    play.Run({.w = 960, .h = 540, .frames = 150, .drawEvery = 1000});
  }
}

// A player who changes to another window presses nothing by that.
TEST(Presses, ALostWindowPressesNothing) {
  for (const bool finger : {false, true}) {
    const TouchDevice phone(finger);
    Play play;
    play.frame = [&](Play& p) {
      const uint64_t frame = Engine::FrameNumber();
      if (frame == 10) p.OpenPause();
      if (frame == 50) {
        Engine::SendMouse(PlaceOf(p, "Forfeit"));
        finger ? Engine::SendTouch(1, Phase::Began, PlaceOf(p, "Forfeit"))
               : Engine::Send(Engine::MouseButton::Left, true);
      }
      if (frame == 55) Engine::SendFocusLost();
      if (frame == 58) {
        EXPECT_TRUE(Reads(*p.pages->Top()->rootNode, "PAUSED"));
      }
    };
    play.Run({.w = 960, .h = 540, .frames = 60});
  }
}

// The next floor is made in one long frame. The player does not see what he presses meanwhile.
TEST(Presses, PressesDuringLoadingDoNothingOnTheNewFloor) {
  for (const bool pad : {false, true}) {
    for (const int between : {1, 2, 11, 20}) {  // frames; the floor is made in the first
      SCOPED_TRACE(std::string(pad ? "pad" : "keys") + ", after " + std::to_string(between));
      const auto press = [&] { pad ? Tap(PadButton::LeftShoulder), Tap(PadButton::South) : Tap(Key::Space); };
      Play play;
      std::string from;
      play.frame = [&](Play& p) {
        const uint64_t frame = Engine::FrameNumber();
        Sim::Player& player = p.world->player;
        if (frame == 5) {
          player.utility = &Sim::Content::Utilities.front();
          player.utilCharge = player.utility->rooms;
          from = p.world->run.path.back();
          p.session.stopsToPick = Sim::Content::Route(1);
          p.state = GameRoot::State::Route;
          p.PickRoute(0);
        }
        if (frame >= 60 && (frame - 60) % uint64_t(between) == 0 && frame <= 80) press();
        if (frame == 120) {
          EXPECT_EQ(p.state, GameRoot::State::Play);
          EXPECT_NE(p.world->run.path.back(), from);
          EXPECT_GT(player.utilCharge, 0);
        }
      };
      play.Run({.building = 0.5f, .frames = 122, .drawEvery = 1000});
    }
  }
}

// Not in its first second, though: that press still belongs to the page before.
TEST(Presses, TheFirstWalkIntoTownCanBeSkipped) {
  const std::function<void()> presses[] = {[] { Tap(Key::E); }, [] { Tap(PadButton::East); },
                                           [] {
                                             for (Engine::Canvas* canvas : Engine::Canvases()) {
                                               const Engine::Node* use =
                                                   canvas->root.Shown() ? FindWords(canvas->root, "USE") : nullptr;
                                               if (use) TapAt(use->ScreenCentre(), int64_t(Engine::FrameNumber()));
                                             }
                                           }};
  for (const auto& press : presses) {
    SCOPED_TRACE(&press - presses);
    const TouchDevice phone(&press == &presses[2]);
    Play play;
    play.frame = [&](Play& p) {
      const uint64_t frame = Engine::FrameNumber();
      if (frame == 5) p.progress.tutorialDone = true, p.EnterTown();
      if (frame == 50 || frame == 80) press();
      if (frame == 79) {
        EXPECT_FALSE(p.progress.arrived);
      }
    };
    play.end = [](Play& p) { EXPECT_TRUE(p.progress.arrived); };
    play.Run({.w = 960, .h = 540, .building = 0.5f, .frames = 90, .drawEvery = 1000});
  }
}

// What led back from a menu is meant again as soon as it is no double click.
TEST(Presses, ARollCountsSoonAfterAMenuIsClosed) {
  for (const int later : {6, 21}) {
    Play play;
    play.frame = [&](Play& p) {
      const uint64_t frame = Engine::FrameNumber();
      if (frame == 10) Engine::Send(Key::D, true);
      if (frame == 20) Tap(Key::Escape);
      if (frame == 60 || frame == 60 + uint64_t(later)) Tap(PadButton::East);
      if (frame == 62 + uint64_t(later)) {
        EXPECT_TRUE(p.pages->Empty());
        EXPECT_EQ(p.ConstWorld().player.rollT > 0, later == 21);
      }
    };
    play.Run({.frames = 90, .drawEvery = 1000});
  }
}

// A short look at the map, or a pause, costs no shot and no roll.
TEST(Presses, APressRightAfterMapOrPauseCounts) {
  enum By { ByMouse, Trigger, Roll };
  for (const By by : {ByMouse, Trigger, Roll}) {
    for (const Key look : {Key::Tab, Key::Escape}) {
      SCOPED_TRACE("by " + std::to_string(by) + (look == Key::Tab ? ", map" : ", pause"));
      const auto press = [&](bool down) {
        if (by == Trigger) return Engine::Send(PadButton::RightTrigger, down);
        Engine::Send(by == Roll ? Engine::MouseButton::Right : Engine::MouseButton::Left, down);
      };
      Play play;
      int shots = 0;
      play.frame = [&](Play& p) {
        const uint64_t frame = Engine::FrameNumber();
        Sim::Player& player = p.world->player;
        if (frame == 20) Arm(p, "harmonica"), Engine::Send(Key::D, true);
        if (frame == 40 || frame == 54) press(true);
        if (frame == 42 || frame == 56) press(false);
        if (frame == 45 || (frame == 50 && look == Key::Escape)) Engine::Send(look, true);
        if (frame == 47 && look == Key::Escape) Engine::Send(look, false);
        if (frame == 52) Engine::Send(look, false);
        if (frame == 48) {
          EXPECT_TRUE(p.hud->mapOpen || p.Paused());
          shots = p.ConstWorld().run.shotsFired;
          player.trigger->fireCd = 0, player.rollT = player.rollCd = 0;
        }
        if (frame == 57) {
          EXPECT_TRUE(by == Roll ? player.rollT > 0 : p.ConstWorld().run.shotsFired > shots);
        }
      };
      play.Run({.frames = 58, .drawEvery = 1000});
    }
  }
}

// A player who knows his way through the menus is never held up; only the same press on nothing new counts once.
TEST(Presses, FastPressesInAKnownMenuAllCount) {
  for (const bool pad : {false, true}) {
    SCOPED_TRACE(pad);
    Play play;
    const auto down = [&](bool on) { pad ? Engine::Send(PadButton::Down, on) : Engine::Send(Key::Down, on); };
    const auto enter = [&] { pad ? Tap(PadButton::South) : Tap(Key::Enter); };
    float before = 0;
    play.frame = [&](Play& p) {
      const uint64_t frame = Engine::FrameNumber();
      if (frame == 10) before = Settings::music;
      if (frame == 20) pad ? Tap(PadButton::Start) : Tap(Key::Escape);
      if (frame == 25 || frame == 35 || frame == 38) down(true);
      if (frame == 27 || frame == 37 || frame == 39) down(false);
      if (frame == 30 || frame == 33 || frame == 40 || frame == 45) enter();
      if (frame == 34) {
        EXPECT_EQ(Settings::music, before);
      }
      if (frame == 50 || frame == 53) pad ? Tap(PadButton::East) : Tap(Key::Escape);
      if (frame == 49) {
        EXPECT_NEAR(Settings::music, before - 0.2f, 0.001f);
      }
      if (frame == 56) {
        EXPECT_TRUE(p.pages->Empty());
      }
    };
    play.Run({.w = 960, .h = 540, .frames = 58});
  }
}

// A thumb that rests somewhere, even on a button, keeps no other finger from tapping, and presses nothing when it is
// lifted: on a page, and during a talk.
TEST(Presses, ATapCountsWhileAnotherFingerRests) {
  const TouchDevice phone;
  for (const uint64_t thumbDown : {15, 40, 65, 70, 72}) {
    for (const bool talk : {false, true}) {
      SCOPED_TRACE(testing::Message() << thumbDown << (talk ? " in a talk" : " on a page"));
      Play play;
      Engine::Vec2 tap, thumb{100, 100};
      play.frame = [&](Play& p) {
        const uint64_t frame = Engine::FrameNumber();
        const auto closed = [&] { return talk ? !p.TalkFocus() : !FindButton(*p.pages->Top()->rootNode, "Resume"); };
        if (frame == 20) talk ? p.OpenTalk("Amos|Howdy.", {}) : p.OpenPause();
        if (frame == 60 && !talk) tap = PlaceOf(p, "Settings"), thumb = PlaceOf(p, "Resume");
        if (frame == thumbDown) Engine::SendTouch(2, Phase::Began, thumb);
        if (frame == 70) Engine::SendTouch(1, Phase::Began, tap);
        if (frame == 75) {
          EXPECT_FALSE(closed());
          Engine::SendTouch(1, Phase::Ended, tap);
        }
        if (frame == 78) {
          EXPECT_TRUE(closed());
        }
        if (frame == 90) talk ? p.OpenTalk("Amos|Howdy.", {}) : p.pages->Back();
        if (frame == 140) Engine::SendTouch(2, Phase::Ended, thumb);
        if (frame == 143) {
          EXPECT_FALSE(closed());
        }
      };
      play.Run({.w = 960, .h = 540, .frames = 144, .drawEvery = 1000});
    }
  }
}

TEST(Presses, AKnownButtonWorksAsSoonAsThePauseOpens) {
  const TouchDevice phone;
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 40) Engine::SendTouch(1, Phase::Began, {660, 358});
    if (frame == 43) Engine::SendTouch(1, Phase::Ended, {660, 358});
    if (frame == 48) Engine::SendTouch(2, Phase::Began, PlaceOf(p, "Settings"));
    if (frame == 51) Engine::SendTouch(2, Phase::Ended, PlaceOf(p, "Settings"));
    if (frame == 55) {
      EXPECT_TRUE(Reads(*p.pages->Top()->rootNode, "SETTINGS"));
    }
  };
  play.Run({.w = 844, .h = 390, .frames = 57});
}

// The second press in the same place costs nothing, however late it comes; and "yes" is always left of "no".
TEST(Presses, ADoublePressNeverAnswersItsOwnQuestion) {
  const struct {
    int w, h;
    bool phone;
  } screens[] = {{1280, 720, false}, {1024, 768, false}, {844, 390, true}, {1024, 768, true}};
  const struct {
    const char *asks, *yes, *no;
  } questions[] = {{"Forfeit", "Forfeit", "Keep riding"},
                   {"Quit to Main Menu", "Quit", "Stay"},
                   {"Delete save file", "Yes, delete it", "No"}};
  for (const auto& screen : screens) {
    SCOPED_TRACE(std::to_string(screen.w) + (screen.phone ? ", by finger" : ""));
    const TouchDevice phone(screen.phone);
    Play play;
    Engine::Vec2 at;
    play.frame = [&](Play& p) {
      const uint64_t round = Engine::FrameNumber() / 24, frame = Engine::FrameNumber() % 24;
      if (round / 3 >= std::size(questions)) return;
      const auto& question = questions[round / 3];  // at one end of the button, in its middle, at the other end
      SCOPED_TRACE(question.asks);
      if (frame == 2) {
        p.pages->CloseAll();
        question.asks[0] == 'D' ? p.OpenSettings() : p.OpenPause();
      }
      if (frame == 9) {
        const Engine::Node* button = FindButton(*p.pages->Top()->rootNode, question.asks);
        ASSERT_TRUE(button);
        at = button->ToScreen()({button->Size().x * (0.1f + 0.4f * float(round % 3)), button->Size().y * 0.5f});
      }
      if (frame == 10 || frame == 20) {
        if (screen.phone) Engine::SendTouch(int64_t(frame), Phase::Began, at);
        if (screen.phone) Engine::SendTouch(int64_t(frame), Phase::Ended, at);
        if (!screen.phone) Engine::SendMouse(at), Engine::Send(Engine::MouseButton::Left, true);
        if (!screen.phone) Engine::Send(Engine::MouseButton::Left, false);
      }
      if (frame == 19) {
        EXPECT_LT(PlaceOf(p, question.yes).x, PlaceOf(p, question.no).x);
      }
      if (frame == 23) {
        EXPECT_EQ(p.state, GameRoot::State::Play);
      }
    };
    play.Run({.w = screen.w, .h = screen.h, .frameTime = 0.05f, .frames = 24 * 9, .drawEvery = 1000});
  }
}

// The title asks on the button itself. A double click is no answer, the next click there is.
TEST(Presses, ASecondClickOnTheSameButtonConfirms) {
  for (const bool phone : {false, true}) {
    SCOPED_TRACE(phone);
    const TouchDevice device(phone);
    Play play;
    play.frame = [&](Play& p) {
      static Engine::Vec2 at;
      const uint64_t frame = Engine::FrameNumber();
      if (frame == 2) p.SaveRun(), p.longOpening = false, p.ToTitle();
      if (frame == 20) at = PlaceOf(p, "Return to Town");
      if (frame == 20 || frame == 23 || frame == 40) {
        if (phone) TapAt(at, int64_t(frame));
        if (!phone) ClickAt(at);
      }
      if (frame == 39) {
        EXPECT_TRUE(FindButton(*p.pages->Top()->rootNode, "Sure? Click again"));
      }
    };
    play.end = [](Play& p) { EXPECT_TRUE(Reads(*p.pages->Top()->rootNode, "Dusty Hollow")); };
    play.Run({.w = 1280, .h = 720, .frameTime = 0.05f, .frames = 44, .drawEvery = 1000});
  }
}
