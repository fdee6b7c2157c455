/*
 * Checks the content tables against themselves and against the source code that uses them. The
 * tests of the tables look for double ids, for references that lead nowhere and for what lookups
 * do with unknown ids. Two others read the .cpp files under sim and view as text and search them
 * with regular expressions, so they need the working directory to be the one that holds these
 * folders. The last ones feed rows to the prop tables. Content is shared by the whole test
 * program, so whoever rebuilds it has to put the real one back.
 */
#include <gtest/gtest.h>
#include <filesystem>
#include <regex>
#include <set>
#include <sstream>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/PropDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Stats.h"
#include "sim/content/Tables.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "tests/sim/Resources.h"

using namespace Dravo::Sim;

namespace {

struct WithContent : testing::Environment {
  void SetUp() override { BuildContent(); }
};
// Registers the environment before main runs, so content stands ready for the tests of the other
// files too. GoogleTest owns the object and deletes it; the variable exists only to make the call
// happen.
[[maybe_unused]] const auto* const withContent = testing::AddGlobalTestEnvironment(new WithContent);

int Count(const Names& names, const std::string& name) {
  return int(std::count(names.begin(), names.end(), name));
}

}  // namespace

TEST(Content, IdsAreUniqueAndEveryReferenceLeadsSomewhere) {
  std::set<std::string> items, enemies, biomes;
  // The second member of what insert returns is false for an id that is already there. Weapons,
  // relics and utilities go into one set, so they may not share an id among them.
  for (const auto& weapon : Content::Weapons) EXPECT_TRUE(items.insert(weapon.id).second) << weapon.id;
  for (const auto& relic : Content::Relics) EXPECT_TRUE(items.insert(relic.id).second) << relic.id;
  for (const auto& utility : Content::Utilities) EXPECT_TRUE(items.insert(utility.id).second) << utility.id;
  for (const auto& enemy : Content::Enemies) EXPECT_TRUE(enemies.insert(enemy.id).second) << enemy.id;
  for (const auto& biome : Content::Biomes) EXPECT_TRUE(biomes.insert(biome.key).second) << biome.key;

  // An empty id means no reference and passes.
  const auto must = [](const std::set<std::string>& ids, const std::string& id, const std::string& of) {
    EXPECT_TRUE(id.empty() || ids.contains(id)) << of << " means " << id;
  };
  for (const auto& enemy : Content::Enemies) {
    // A boss's signature has to be an item that is unlocked at a stop where he himself is the
    // boss.
    const auto unlocksIt = [&](const BiomeDef& stop) {
      return Count(Names{stop.boss, stop.boss2}, enemy.id) &&
             Count(Names{stop.unlockWeapon, stop.unlockBonus}, enemy.signature);
    };
    EXPECT_TRUE(enemy.signature.empty() || std::any_of(Content::Biomes.begin(), Content::Biomes.end(), unlocksIt))
        << enemy.id << " is tied to " << enemy.signature;
    // Two booleans that have to differ: either it is an animal or its sprite starts with CH:,
    // never both and never neither.
    EXPECT_NE(enemy.animal, enemy.sprite.starts_with("CH:")) << enemy.id << " is drawn as a person or is an animal";
  }
  for (const auto& biome : Content::Biomes) {
    EXPECT_FALSE(biome.boss.empty()) << biome.key;
    for (const auto& boss : {biome.boss, biome.boss2}) must(enemies, boss, biome.key);
    for (const auto& item : {biome.unlockWeapon, biome.unlockBonus}) must(items, item, biome.key);
    for (const auto& enemy : biome.enemies) must(enemies, enemy, biome.key);
  }
  for (const auto& hero : Content::Heroes) {
    must(items, hero.utility, hero.id);
    must(biomes, hero.stop, hero.id);
    for (int slot = 0; slot < 3; ++slot) {
      ASSERT_EQ(Content::LoadoutOpts(hero, slot).size(), 2u) << hero.id;
      for (const auto& option : Content::LoadoutOpts(hero, slot)) must(items, option, hero.id);
    }
  }
  // These two are rewards but no items, so they join the set only now: a stop or a hero that named
  // them would have failed above.
  items.insert({std::string(Content::MoreSupplies), std::string(Content::MoreItems)});
  std::set<std::string> rewards;
  for (const auto& deed : Content::Deeds) {
    must(items, deed.reward, deed.id);
    // No two deeds give the same reward. An empty one passes the line above, but only one deed may
    // have it.
    EXPECT_TRUE(rewards.insert(deed.reward).second) << deed.id;
  }
}

TEST(Content, TablesByStopHaveRoomForEach) {
  for (const BiomeDef& stop : Content::Biomes) EXPECT_LT(size_t(stop.biome), BiomeCount) << stop.key;
}

TEST(Content, LookupsFailOrFallBack) {
  EXPECT_EQ(Content::Weapon("bolas").id, "bolas");
  EXPECT_THROW(Content::Weapon("Bolas"), std::out_of_range);
  EXPECT_THROW(Content::Enemy(""), std::out_of_range);
  EXPECT_EQ(Content::Hero("nobody").id, "poncho");
  EXPECT_EQ(Content::BiomeByKey("nowhere").key, "desert");
  EXPECT_EQ(Content::BiomeByKey("outskirts").Look(), "desert");
  EXPECT_EQ(Content::Route(5).size(), 1u);
  EXPECT_TRUE(Content::Route(6).empty());
  EXPECT_EQ(Content::ItemName("shop_item"), "Store: third item");
  // An unknown id comes back as its own name. WhatTheCodeNamesExists relies on this to tell real
  // items from mistakes.
  EXPECT_EQ(Content::ItemName("nothing"), "nothing");
  EXPECT_EQ(Content::ItemIcon("nothing"), "");
  EXPECT_EQ(Content::RarityName(Rarity::Legendary), "UNIQUE");
}

TEST(Content, EveryItemDoesSomethingAndTellsWhat) {
  const std::string pictures = ReadText("resources/art/relics.art");
  for (const auto& relic : Content::Relics) {
    // The line break before and the space after make it a whole name at the start of a line, so a
    // longer name that merely contains it does not count.
    EXPECT_NE(pictures.find("\n" + relic.Sprite() + " "), pictures.npos) << relic.id << " is in no picture";
    EXPECT_FALSE(relic.desc.empty()) << relic.id;
    // Compared with untouched Stats: a relic that changes no field is equal to them.
    EXPECT_NE(relic.Alone(), Stats{}) << relic.id << " does nothing";
  }
  for (const auto& utility : Content::Utilities) EXPECT_FALSE(utility.desc.empty()) << utility.id;
}

// A relic may set what nobody asks for. Others have members of the same names: only those of a Stats count.
TEST(Content, EveryStatIsReadByARule) {
  // The first finds the fields by their initial values; [^d] keeps out "= default", which would
  // otherwise yield the word before it. The second finds the names of variables and parameters of
  // type Stats.
  const std::regex field("(\\w+) = [^d]"), declared("\\bStats&? (\\w+)\\b");
  std::set<std::string> read;
  for (const char* room : {"sim", "view"}) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(room)) {
      if (file.path().extension() != ".cpp" || file.path().filename() == "Items.cpp") continue;
      const std::string text = ReadText(file.path().string());
      // The list of names is made anew for each file, since a name that means Stats in one may
      // mean something else in the next.
      std::string stats = "\\b(?:st|Alone\\(\\)";
      for (std::sregex_iterator i(text.begin(), text.end(), declared), end; i != end; ++i) stats += "|" + i->str(1);
      // A member followed by =, +=, -= or *= is written and not read. So "st->locket = true" does
      // not count, while "if (st->locket)" does.
      const std::regex reads(stats + ")(?:\\.|->)(\\w+)\\b(?! [-+*]?= )");
      for (std::sregex_iterator i(text.begin(), text.end(), reads), end; i != end; ++i) read.insert((*i)[1]);
    }
  }
  const std::string stats = ReadText("sim/content/Stats.h");
  for (std::sregex_iterator i(stats.begin(), stats.end(), field), end; i != end; ++i) {
    EXPECT_TRUE(read.contains((*i)[1])) << (*i)[1] << " is read by no rule";
  }
}

// A prop that no table knows is set up as a crate, and an item that nobody has is never found: nobody would notice.
TEST(Content, WhatTheCodeNamesExists) {
  // The first takes a quoted word only where the code compares or places something by name. The
  // second takes any quoted word of two or more characters, except one that ends in an underscore.
  const std::regex named(
      R"re((?:\b(?:art|kind|def\.name|row\.name|id|itemId) [!=]= |AddProp\(|in\.(?:Put|PutAny|Hang)\(|\bPut\w*\(w, (?:lot, )?|Prop\()"(\w+)")re"),
      any(R"re("(\w+[^_\W])")re");
  int found = 0;
  for (const char* room : {"sim", "view"}) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(room)) {
      if (file.path().extension() != ".cpp") continue;
      const std::string text = ReadText(file.path().string());
      const std::regex& names = file.path().filename() == "Litter.cpp" ? any : named;
      for (std::sregex_iterator i(text.begin(), text.end(), names), end; i != end; ++i, ++found) {
        const std::string name = (*i)[1];
        // Either a prop has this name or an item does, whose display name then differs from its
        // id.
        EXPECT_TRUE(Content::Prop(name) || Content::ItemName(name) != name) << file.path() << " means " << name;
      }
    }
  }
  // Should the patterns stop matching the code, the loop would check nothing and still pass; this
  // notices it.
  EXPECT_GT(found, 100);
}

// A row that cannot be read is left out, and nobody would notice that either.
TEST(PropTables, HaveNoRowThatMeansNothing) {
  for (const char* table : {"props_manifest", "props_manifest3"}) {
    std::istringstream rows(ReadResource(table));
    for (std::string row; std::getline(rows, row);) {
      if (row.empty() || row[0] == '#') continue;
      // The name is the first cell. In a row without a semicolon find gives npos, and the whole
      // row is taken as the name.
      EXPECT_TRUE(Content::Prop(Trim(std::string_view(row).substr(0, row.find(';'))))) << row;
    }
  }
}

TEST(PropTables, FillThePoolsOfTheStopsTheyName) {
  // Built with empty tables first, to keep a copy of the pool that stands in the code.
  Content::Build("", "");
  const Names byHand = Content::BiomeByKey("desert").cover;
  // Good rows with odd spaces and both kinds of line ends, one with a cell too few, one with a
  // letter for a number, and a second row for the arch with a cell too many.
  const std::string lines =
      "# comment\r\n"
      "weatheredsandstonearch; desert, canyon ;2;1; 0.5 ;0.25;1;1;0;999;cover\r\n"
      "crate;all;1;1;0.4;0.3;1;1;1;10;cover\n"
      "sign;all;1;1;0.1;0.1;1;0;1;5;cover\n"
      "tooshort;all;1;1;0.4;0.3;1;1;1;10\n"
      "nonumber;all;x;1;0.4;0.3;1;1;1;10;cover\n"
      "weatheredsandstonearch;canyon;3;1;0.5;0.25;1;1;0;999;cover;more";
  // Building twice from the same rows must not fill the pools twice.
  for (int again = 0; again < 2; ++again) {
    Content::Build(lines, "");
    EXPECT_EQ(Content::BiomeByKey("desert").cover, byHand);
    EXPECT_EQ(Count(Content::BiomeByKey("canyon").cover, "weatheredsandstonearch"), 1);
    EXPECT_EQ(Count(Content::BiomeByKey("mine").decor, "sign"), 1);  // stops no bullet: no cover
    EXPECT_EQ(Count(Content::BiomeByKey("mine").cover, "crate"), 2);
  }
  // Six rows give three props: two cannot be read, and the arch comes twice.
  ASSERT_EQ(Content::PropDefs().size(), 3u);
  EXPECT_EQ(Content::PropDefs()[0]->variants, 3);  // told anew, it keeps its place
  EXPECT_EQ(Content::Prop("weatheredsandstonearch")->half, (Vec2{0.5f, 0.25f}));
  EXPECT_EQ(Content::Prop("nonumber"), nullptr);

  // A row of the second table makes its prop known but does not add it to the pools.
  Content::Build(lines, "later;all;1;1;0.4;0.3;1;1;1;10;cover");
  EXPECT_NE(Content::Prop("later"), nullptr);
  EXPECT_EQ(Count(Content::BiomeByKey("mine").cover, "later"), 0);
  // Puts the real tables back for the tests that run after this one.
  BuildContent();
}
