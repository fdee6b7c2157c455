#include <gtest/gtest.h>

#include "engine/Input.h"
#include "sim/content/Content.h"
#include "sim/world/FloorMap.h"
#include "tests/view/Play.h"
#include "view/pages/Pages.h"

using namespace Dravo;
using namespace Dravo::View;

// One that its group is about.
static const Sim::DeedDef& DeedOf(const Sim::Content::DeedGroup& group) {
  for (const Sim::DeedDef& deed : Sim::Content::Deeds) {
    if (deed.stat == group.stats.front()) return deed;
  }
  return Sim::Content::Deeds.front();
}

// A padlock opens when the player sees it, and only then is what it held no longer new.
TEST(Ledger, WhatIsOutOfSightStaysFresh) {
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

static bool Reads(const Engine::Node& in, std::string_view words) {
  const auto* text = dynamic_cast<const Engine::Text*>(&in);
  if (text && text->text == words) return true;
  return std::any_of(in.Children().begin(), in.Children().end(),
                     [&](const auto& child) { return Reads(*child, words); });
}

TEST(Ledger, AGamepadReadsWhatItemsAre) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 5) p.OpenLedger();
    if (frame == 10) {
      EXPECT_FALSE(Reads(*p.pages->Top()->sheet, "Common gun"));
    }
    if (frame >= 10) Engine::Send(Engine::PadButton::Down, frame % 4 == 0);
    if (frame == 18) {
      EXPECT_TRUE(Reads(*p.pages->Top()->sheet, "Common gun"));
    }
  };
  play.Run({.w = 960, .h = 540, .frames = 20});
}
