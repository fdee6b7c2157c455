#include "view/pages/Killers.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "tests/view/Play.h"
#include "view/base/UiKit.h"

using namespace Dravo::View;

TEST(Killers, EveryCauseOfDeathHasItsWords) {
  Play play;
  play.start = [](Play&) {
    EnemyDef* boss = nullptr;
    EnemyDef* biter = nullptr;
    for (const EnemyDef& row : Content::Enemies) {
      EnemyDef& enemy = const_cast<EnemyDef&>(row);  // two without pictures of their own
      if (enemy.boss && enemy.name.find(',') != std::string::npos) boss = &enemy;
      if (enemy.brain == Brain::Biter && !enemy.boss) biter = &enemy;
    }
    ASSERT_TRUE(boss && biter);
    boss->sprite = "CH:JOE", biter->sprite = "an_none";
    const std::string shortName = boss->name.substr(0, boss->name.find(','));

    const struct {
      std::string cause, picture, name, epitaph;
    } cases[] = {
        {"fire", "Art/pj_bottle", "Fire", "Smoke on the horizon, and you under it."},
        {"oil", "Art/pj_bottle", "Fire", "Smoke on the horizon, and you under it."},
        {"trap", "Art/ut_beartrap", "A bear trap", "Steel jaws do not care who steps in them."},
        {"pit", "", "A long fall", "Nobody heard the landing."},
        {boss->id, "Chars/JOE_south", boss->name, "Another notch on the gun of " + shortName + "."},
        {biter->id, "", biter->name, "The buzzards ate well that night."},
        {"unknown", "", "Persons unknown", "The coroner wrote 'lead poisoning' and went home."},
    };
    for (const auto& c : cases) {
      const Killer killer = KillerOf(c.cause);
      EXPECT_EQ(killer.picture ? killer.picture->name : "", c.picture) << c.cause;
      EXPECT_EQ(killer.name, c.name);
      EXPECT_EQ(killer.epitaph, c.epitaph);
    }

    // Without a portrait a boss stands on his poster himself.
    Engine::Node wall;
    const auto mugshot = [&] {
      const Engine::Picture& frame = UiKit::Mugshot(wall, UiKit::Centred(100, 100), *boss);
      return static_cast<const Engine::Picture&>(*frame.Children().back()).sprite->name;
    };
    EXPECT_EQ(mugshot(), "Chars/JOE_south");
    boss->sprite = "CH:MOLL";
    EXPECT_EQ(mugshot(), "Art/pt_MOLL");
  };
  play.Run({.frames = 1, .pictures = {"Art/pj_bottle", "Art/ut_beartrap", "Chars/JOE_south", "Art/pt_MOLL"}});
}
