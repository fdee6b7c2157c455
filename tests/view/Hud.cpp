#include <gtest/gtest.h>

#include "view/base/ItemText.h"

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
