/*
 * Pins how a weapon's strengths are shown: levels of one to five for chosen weapons, the dots
 * drawn for a level, and the lines that list special effects.
 */
#include <gtest/gtest.h>
#include <algorithm>

#include "sim/content/Content.h"
#include "sim/content/Gauge.h"
#include "sim/content/WeaponDef.h"

using namespace Dravo::Sim;

TEST(Gauge, RatesAWeaponAgainstAllOthers) {
  // Keeps just the level of each cell; the tests below find a cell by its place in the row, so
  // reordering the cells breaks them.
  const auto levels = [](const char* id) {
    std::vector<int> row;
    for (const auto& cell : Gauge::Cells(Content::Weapon(id), 1)) row.push_back(cell.second);
    return row;
  };
  EXPECT_EQ(levels("undertakerderr").front(), 5);
  EXPECT_EQ(levels("gatling").front(), 1);
  EXPECT_EQ(levels("gatling")[2], 5);     // the largest magazine
  EXPECT_EQ(levels("peacemaker")[5], 5);  // never runs out
  EXPECT_EQ(levels("sabre").size(), 2u);
  // Levels are held between 0 and 5: 7 fills five dots and -1 none. Both color spans are written
  // even when empty.
  EXPECT_EQ(Gauge::Dots(7, 9),
            "<size=9><color=#FFD27A>\u2022\u2022\u2022\u2022\u2022</color><color=#5E4838></color></size>");
  EXPECT_EQ(Gauge::Dots(-1),
            "<size=34><color=#FFD27A></color><color=#5E4838>\u2022\u2022\u2022\u2022\u2022</color></size>");
  const std::string lines = Content::Weapon("peacemaker").Stats();
  EXPECT_EQ(std::count(lines.begin(), lines.end(), '\n'), 2);
}

TEST(Gauge, ListsWhatIsSpecial) {
  EXPECT_EQ(Gauge::Effects(Content::Weapon("undertaker")),
            "- Pierces every enemy\n<size=9> </size>\n"
            "- Goes through walls and cover\n<size=9> </size>\n"
            "- Kills leave a tombstone you can use as cover\n<size=12> </size>\n");
  EXPECT_EQ(Gauge::Effects(Content::Weapon("schofield")), "");
  // 12.5 percent is shown as 12.
  WeaponDef odd{.critBonus = 0.125f};
  EXPECT_TRUE(Gauge::Effects(odd).starts_with("- +12% critical chance\n"));
}
