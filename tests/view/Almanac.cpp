#include <gtest/gtest.h>

#include "engine/Input.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"
#include "sim/content/WeaponDef.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"
#include "view/base/ItemTip.h"
#include "view/pages/Pages.h"

using namespace Dravo;
using namespace Dravo::View;

namespace {

// A deed that its group is about.
const Sim::DeedDef& DeedOf(const Sim::Content::DeedGroup& group) {
  for (const Sim::DeedDef& deed : Sim::Content::Deeds) {
    if (deed.stat == group.stats.front()) return deed;
  }
  return Sim::Content::Deeds.front();
}

}  // namespace

// A padlock opens when the player sees it, and only then is what it held no longer new.
TEST(Almanac, APadlockOpensOnlyWhenItIsSeen) {
  Play play;
  play.frame = [](Play& p) {
    const auto& groups = Sim::Content::DeedGroups;
    const Sim::DeedDef &first = DeedOf(groups.front()), &last = DeedOf(groups.back());
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 5) {
      for (const Sim::DeedDef* deed : {&first, &last}) {
        p.progress.deedsDone.insert(deed->id);
        p.progress.fresh.insert("deed:" + deed->id);
      }
      p.OpenDeeds();
    }
    if (frame == 20 || frame == 70) {
      EXPECT_EQ(p.progress.fresh.contains("deed:" + first.id), frame == 20);
      EXPECT_TRUE(p.progress.fresh.contains("deed:" + last.id));
    }
  };
  play.Run({.frames = 80});
}

TEST(Almanac, AGamepadsFocusShowsTheTipOfAnItem) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 5) p.OpenAlmanac();
    if (frame == 10) {
      EXPECT_FALSE(Reads(*p.pages->Top()->rootNode, "Common gun"));
    }
    if (frame >= 10) Engine::Send(Engine::PadButton::Down, frame % 4 == 0);
    if (frame == 15) {
      EXPECT_TRUE(Reads(*p.pages->Top()->rootNode, "Common gun"));
    }
  };
  play.Run({.w = 960, .h = 540, .frames = 20});
}

// The stops of the almanac's map are places to go to, by arrows and by gamepad.
TEST(Almanac, DirectionsReachTheStopsOfTheMap) {
  for (const bool pad : {false, true}) {
    Play play;
    std::set<std::string> read;
    play.frame = [&](Play& p) {
      const uint64_t frame = Engine::FrameNumber();
      if (frame == 5) {
        for (const Sim::BiomeDef& stop : Sim::Content::Biomes) p.progress.seen.insert("biome:" + stop.key);
        p.OpenAlmanac();
      }
      if (frame == 10) FindButton(*p.pages->Top()->rootNode, "BIOMES")->TheButton()->onClick();
      if (frame < 15) return;
      // Down from the tabs into the map, then along the trail, and a press at each place
      const bool down = frame < 23;
      if (frame % 8 == 0 && pad) Engine::Send(down ? Engine::PadButton::Down : Engine::PadButton::Right, true);
      if (frame % 8 == 0 && !pad) Engine::Send(down ? Engine::Key::Down : Engine::Key::Right, true);
      if (frame % 8 == 2) {
        for (const auto key : {Engine::Key::Down, Engine::Key::Right}) Engine::Send(key, false);
        if (pad) Engine::Send(Engine::PadButton::Down, false), Engine::Send(Engine::PadButton::Right, false);
      }
      if (frame % 8 == 4 && frame > 24) pad ? Tap(Engine::PadButton::South) : Tap(Engine::Key::Enter);
      for (const Sim::BiomeDef& stop : Sim::Content::Biomes) {
        if (Reads(*p.pages->Top()->rootNode, stop.tagline)) read.insert(stop.key);
      }
    };
    play.end = [&](Play&) { EXPECT_GE(read.size(), 3u) << pad; };
    play.Run({.w = 960, .h = 540, .frames = 80});
  }
}

// A tap on an item tells what it is. The next one puts that away, and presses nothing that lies under it.
TEST(Almanac, ASecondTapClosesTheTipAndPressesNothing) {
  const TouchDevice phone;
  struct Shelf : Page {
    std::optional<ItemTip> tip;
    Engine::Node *item = nullptr, *under = nullptr;
    int pressed = 0;
    void Build(Engine::Node& root) override {
      tip.emplace(root);
      item = &UiKit::Box(root, UiKit::Centred(110, 110, -500), {});
      tip->Add(*item, {.kind = Sim::ItemKind::Weapon, .id = Sim::Content::Weapons.front().id});
      under = &UiKit::OnPress(UiKit::Button(root, "Under it", UiKit::Centred(400, 400)), [this] { pressed++; });
    }
    void Update(float) override { tip->Update(); }
  };
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 2) p.pages->Open<Shelf>();
    if (frame < 5) return;
    Shelf& shelf = *p.pages->Find<Shelf>();
    const auto middle = [](const Engine::Node& node) { return node.ScreenCentre(); };
    const auto tap = [&](uint64_t at, Engine::Vec2 where) {
      if (frame == at) Engine::SendTouch(1, Engine::Phase::Began, where);
      if (frame == at + 2) Engine::SendTouch(1, Engine::Phase::Ended, where);
    };
    const bool reads = Reads(*shelf.rootNode, Sim::Content::Weapons.front().name);
    tap(5, middle(*shelf.item));
    if (frame == 10) {
      EXPECT_TRUE(reads);
    }
    const Engine::Vec2 below = middle(*shelf.under) - Engine::Vec2{0, 40};  // where the tip lies
    tap(10, below);
    if (frame == 15) {
      EXPECT_FALSE(reads);
      EXPECT_EQ(shelf.pressed, 0);
    }
    tap(15, below);
    if (frame == 20) {
      EXPECT_EQ(shelf.pressed, 1);
    }
  };
  play.Run({.w = 960, .h = 540, .frames = 22});
}
