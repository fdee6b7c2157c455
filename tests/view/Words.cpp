#include <regex>
#include <sstream>
#include <utility>

#include "engine/Input.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Stats.h"
#include "sim/content/Town.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Kits.h"
#include "sim/state/Buffs.h"
#include "sim/state/Player.h"
#include "sim/state/TriggerState.h"
#include "sim/world/World.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"
#include "view/base/ItemText.h"
#include "view/base/Settings.h"
#include "view/base/Touch.h"
#include "view/base/Words.h"

using namespace Dravo::View;
using Dravo::Sim::ItemKind;
namespace Content = Dravo::Sim::Content;
namespace Town = Dravo::Sim::Town;

TEST(Words, FindWhatTheTableHolds) {
  Words::LoadTable(
      "# a comment\n"
      "Rifle\tTüfek\r\n"
      "no translation\n"
      "\tnothing\n"
      "Two\\nlines\tİki\\nsatır\n"
      "The ride ends.\tYolculuk biter.\n"
      "The night begins.\tGece başlar.\n"
      "Kills\tÖldürme\n"
      "Find {0}\t{0} bul\n"
      "{0} of {1}: {0}\t{1} içinde {0}\n"
      "{0} says: {1}\t{0} diyor: {1}\n"
      "{odd}\ttuhaf\n");
  const struct {
    const char *english, *turkish;
  } cases[] = {
      {"Rifle", "Tüfek"},
      {" Rifle  ", " Tüfek  "},
      {"no translation", "no translation"},
      {"Two\nlines", "İki\nsatır"},
      {"{odd}", "tuhaf"},
      {"Find Rifle", "Tüfek bul"},
      {"Find 12", "12 bul"},
      {"Find ", "Find "},  // nothing there to find
      {"3 of 5: x", "5 içinde x"},
      {"Jim says: The ride ends. The night begins.", "Jim diyor: Yolculuk biter. Gece başlar."},
      {"The ride ends.  The night begins.", "Yolculuk biter.  Gece başlar."},
      {"Kills · 12   Rifle", "Öldürme · 12   Tüfek"},
      {"<color=#FFCC00>Rifle</color> Kills", "<color=#FFCC00>Tüfek</color> Öldürme"},
      {"Rifle\nunknown", "Tüfek\nunknown"},
      {"12.5 < 13", "12.5 < 13"},
      {"", ""},
  };
  Settings::language = Settings::Turkish;
  EXPECT_EQ(Words::Capitals("The night begins."), "GECE BAŞLAR.");
  EXPECT_EQ(Words::Capitals("Quill ığiâ"), "QUİLL IĞİÂ");
  for (const auto& c : cases) EXPECT_EQ(Words::Translated(c.english), c.turkish);
  EXPECT_TRUE(Words::Missing().contains("unknown"));
  for (const int other : {0, 2}) {
    Settings::language = other;
    EXPECT_EQ(Words::Translated("Rifle"), "Rifle");
  }
}

// What a table row brings to the game is in the player's language, too.
TEST(Words, KnowEveryItemRiderAndStop) {
  Play play;
  play.end = [](Play&) {
    const std::string table = Engine::ReadFile("resources/loc_tr.txt").value();
    Settings::language = Settings::Turkish;
    Words::LoadTable(table);
    const auto item = [](ItemKind kind, const std::string& id) {
      const ItemText text = Describe(kind, id);
      for (const std::string* part : {&text.name, &text.type, &text.stats, &text.desc}) Words::Translated(*part);
    };
    for (const auto& gun : Content::Weapons) item(ItemKind::Weapon, gun.id);
    for (const auto& relic : Content::Relics) item(ItemKind::Relic, relic.id);
    for (const auto& utility : Content::Utilities) item(ItemKind::Utility, utility.id);
    for (const auto& rider : Content::Heroes) Words::Translated(rider.name);
    for (const auto& stop : Content::Biomes) Words::Translated(stop.name);
    for (const auto& enemy : Content::Enemies) Words::Translated(enemy.name);
    const auto say = [](std::string_view line) { Words::Translated(std::string(line)); };
    for (const auto& kit : Dravo::Sim::BossKits) {
      for (const auto title : kit.titles) say(title);
      for (const auto taunt : kit.taunts) say(taunt);
    }
    for (const auto& house : Town::Buildings) say(house.name), say(house.trade);
    for (const auto& service : Town::Services) say(service.name), say(service.desc);
    for (const auto& deed : Content::Deeds) Words::Translated(deed.name), Words::Translated(deed.desc);
    EXPECT_EQ(Words::Missing(), std::set<std::string>());
  };
  play.Run({.frames = 3});
}

// Each effect is a text of its own: no gap swallows the next one.
TEST(Words, KnowTheWholeStatusLine) {
  Play play;
  play.start = [](Play& p) {
    Settings::language = Settings::Turkish;
    Words::LoadTable(Engine::ReadFile("resources/loc_tr.txt").value());
    Dravo::Sim::Player& player = p.world->player;
    p.world->enemiesSlowT = player.buffs->tonicT = player.rootT = 5;
    player.buffs->killStreak = 2;
    player.trigger->perfectBuff = player.buffs->lastBulletBuff = player.st->bloodPoncho = true;
    player.hp = 2;
  };
  play.end = [](Play&) { EXPECT_EQ(Words::Missing(), std::set<std::string>()); };
  play.Run({.frames = 5});
}

// An earlier pattern that fits as well would win.
TEST(Words, FindEachPatternOfTheTable) {
  const std::string table = Engine::ReadFile("resources/loc_tr.txt").value();
  Settings::language = Settings::Turkish;
  Words::LoadTable(table);
  const std::regex gap("\\{\\d\\}"), lineBreak("\\\\n");
  std::istringstream lines(table);
  for (std::string line; std::getline(lines, line);) {
    if (line.starts_with('#') || !std::regex_search(line, gap)) continue;
    const std::string filled = std::regex_replace(std::regex_replace(line, gap, "7"), lineBreak, "\n");
    const size_t tab = filled.find('\t');
    EXPECT_EQ(Words::Translated(filled.substr(0, tab)), filled.substr(tab + 1));
  }
  Settings::language = 0;
}

// A player who takes up a gamepad reads its buttons at once, also in what is on the screen already, until the keys or
// the mouse are used again. A table that shakes is no mouse.
TEST(Words, NameTheButtonsOfWhatIsInUse) {
  constexpr char north[] = "\uE003 Talk", keys[] = "[E] Talk";
  const struct {
    std::function<void()> use;
    const char *words, *drawn;
  } steps[] = {
      {[] {
         Engine::SendMouse({50, 50});
       },
       keys, "ui_key_e"},
      {[] {
         Engine::SendSticks({1, 0}, {});
       },
       north, "ui_pad_north"},
      {[] {
         Engine::SendSticks({}, {}), Engine::SendMouse({53, 50});
       },
       north, "ui_pad_north"},
      {[] {
         Engine::SendMouse({90, 50});
       },
       keys, "ui_key_e"},
      {[] { Tap(Engine::PadButton::East); }, north, "ui_pad_north"},
      {[] { Tap(Engine::Key::W); }, keys, "ui_key_e"},
  };
  Play play;
  Engine::WeakRef<Engine::Text> prompt;
  play.frame = [&](Play&) {
    const uint64_t frame = Engine::FrameNumber(), step = frame / 5;
    if (frame == 0) {
      Engine::Text& text = Engine::MakeCanvas("Test", 1).root.Add<Engine::Text>("Prompt");
      text.text = keys;
      prompt = text;
    }
    if (step >= std::size(steps)) return;
    if (frame % 5 == 1) steps[step].use();
    if (frame % 5 < 4) return;
    EXPECT_EQ(prompt->ShownText(), steps[step].words) << step;
    EXPECT_STREQ(Words::KeyPicture("{E}"), steps[step].drawn) << step;
  };
  play.Run({.frames = 40});
}

// A phone has no keys to speak of, and the finger that came down last is its mouse.
TEST(Words, NameNoKeysOnAPhone) {
  Play play;
  bool tapped = false;
  play.frame = [&](Play&) {
    tapped |= Touch::Pointing().tapped;
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 1) Engine::SendTouch(1, Engine::Phase::Began, {9, 9});  // a thumb that rests
    if (frame == 3) Engine::SendTouch(7, Engine::Phase::Began, {50, 60});
    if (frame == 5) Engine::SendTouch(7, Engine::Phase::Ended, {52, 60});
    if (frame == 10) {
      EXPECT_TRUE(std::exchange(tapped, false));
    }
    if (frame == 11) Engine::SendTouch(7, Engine::Phase::Began, {50, 60});
    if (frame == 12) Engine::SendTouch(8, Engine::Phase::Began, {80, 60});  // another one comes down meanwhile
    if (frame == 13) Engine::SendTouch(7, Engine::Phase::Ended, {50, 60});
    if (frame == 16) {
      EXPECT_TRUE(std::exchange(tapped, false));
    }
    if (frame == 20) Engine::SendTouch(8, Engine::Phase::Moved, {90, 60});
    if (frame == 21) Engine::SendTouch(8, Engine::Phase::Ended, {90, 60});
    if (frame == 21) Engine::SendTouch(1, Engine::Phase::Ended, {9, 9});
  };
  play.end = [&](Play&) {
    EXPECT_FALSE(tapped);  // it was dragged
    EXPECT_EQ(Touch::Pointing().at.x, 90);
    EXPECT_EQ(Words::Localized("Back  [Esc]"), "Back");
    EXPECT_EQ(Words::Localized("[E] Open"), "Open");
    EXPECT_EQ(Words::Localized("[E] Buy it   ·   [R] Swap it"), "Buy it   ·   [LOAD] Swap it");
    EXPECT_EQ(Words::Localized("RELOAD  [R]"), "RELOAD");
    EXPECT_EQ(Words::Localized(Words::PickARoom), "TAP A ROOM TO GO THERE");
    Words::LoadTable(Engine::ReadFile("resources/loc_tr.txt").value());
    Settings::language = Settings::Turkish;
    EXPECT_EQ(Words::Localized("Snake Oil  [Space]"), "Yılan Yağı");
    Settings::language = 0;
  };
  EXPECT_EQ(Words::Localized("Back  [Esc]"), "Back  [Esc]");
  const TouchDevice phone;
  play.Run({.frames = 25});
}
