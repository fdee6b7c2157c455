/*
 * Checks how texts are measured, wrapped, cut, fitted to a box and composed of letters and marks.
 * The fixture packs the real fonts into a file, and With runs a check inside the engine with a
 * style of size 20. Most expectations are multiples of the width and height of one "m", so they
 * hold whatever the font's own measures are.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/Files.h"
#include "engine/Glyphs.h"
#include "engine/Pack.h"
#include "engine/Text.h"
#include "engine/Ui.h"
#include "tests/engine/RunFrames.h"

using namespace Engine;

namespace {

struct TextTest : testing::Test {
  std::string path = testing::TempDir() + "fonts" + std::to_string(getpid());
  TextTest() {
    PackWriter writer;
    EXPECT_EQ(AddFonts(writer, "resources/fonts"), "");
    EXPECT_EQ(writer.Write(path), "");
  }
  ~TextTest() override { unlink(path.c_str()); }

  // The style is handed over by value: a check may change it without touching the next call's.
  void With(std::function<void(TextStyle)> check) {
    RunFrames({.pack = path}, {}, [&] { check({.font = FindFont("Fonts/SpecialElite-Regular"), .size = 20}); });
  }
};

}  // namespace

TEST_F(TextTest, MeasuresTexts) {
  With([](TextStyle style) {
    const auto width = [&](const char* text) { return Measure(text, style).x; };
    const auto height = [&](const char* text) { return Measure(text, style).y; };
    const float one = width("m"), line = height("m");
    EXPECT_LE(line, 24.01f);
    EXPECT_NEAR(width("mmmm"), 4 * one, 0.01f);
    EXPECT_NEAR(width("m "), one, 0.01f);  // a blank at the end takes no room
    // The widest line counts, and the line break at the end adds nothing to it.
    EXPECT_NEAR(width("m\nmm\n"), 2 * one, 0.01f);
    EXPECT_NEAR(height("m\nmm\nm"), 3 * line, 0.01f);
    EXPECT_EQ(height(""), 0);
    EXPECT_GT(width("\u015F\u0130\u2665\u2680\u27A4"), 20);  // from wherever there are such letters

    // Without rich text a tag is what it looks like; with it, only known tags count.
    EXPECT_GT(width("<i>m</i>"), 5 * one);
    style.rich = true;
    // At size 20 the letter of size 40 is two wide, so the three make 1 + 1 + 2.
    EXPECT_NEAR(width("<i>m</i><color=#12345678>m</color><size=40>m</size>"), 4 * one, 0.01f);
    EXPECT_GT(width("<b>m"), 3 * one);
    // A colour of two digits and an end without a beginning are no tags, so all their characters
    // are shown.
    EXPECT_GT(width("<color=#12>m</i>"), 10 * one);
    // A line is as tall as its tallest letter, a thin one spaces lines.
    EXPECT_NEAR(height("m<size=40>m</size>\nm"), 3 * line, 0.01f);
    // The line between holds only a blank of half the size: 1 + 0.5 + 1.
    EXPECT_NEAR(height("m\n<size=10> </size>\nm"), 2.5f * line, 0.01f);
    style.lineSpacing = 1.5f;
    // Spacing counts from line to line but not after the last: 1.5 + 1.5 + 1.
    EXPECT_NEAR(height("m\nm\nm"), 4 * line, 0.01f);
    const float apart = width("m m m");
    style.wordGap = 0.5f;
    // Two gaps of half the size each add one whole size.
    EXPECT_NEAR(width("m m m"), apart + style.size, 0.01f);
  });
}

TEST_F(TextTest, WrapsAndCutsLines) {
  With([](TextStyle style) {
    const float one = Measure("m", style).x, line = Measure("m", style).y;
    // The columns are the room in widths of "m"; widest is the line that should decide the
    // measured width.
    struct Case {
      const char* text;
      float columns, lines;
      const char* widest;
    };
    // Blanks at a break vanish, an empty line counts, and a word that is too long breaks between
    // letters. Even half a column takes one letter a line, so "mmmm" gives four.
    const Case cases[] = {
        {"mmm mmm", 7, 1, "mmm mmm"}, {"mmm mmm", 6, 2, "mmm"}, {"mmmmmmm", 3, 3, "mmm"},
        {"m mmmmm m", 5, 3, "mmmmm"}, {"mm   mm", 2, 2, "mm"},  {"mm mm mm", 5, 2, "mm mm"},
        {"m\n\nm", 5, 3, "m"},        {"mmmm", 0.5f, 4, "m"},
    };
    for (const Case& c : cases) {
      // Zero means no wrapping, so the expected line is measured in one piece.
      style.wrap = 0;
      const float widest = Measure(c.widest, style).x;
      style.wrap = c.columns * one;
      const Vec2 size = Measure(c.text, style);
      EXPECT_NEAR(size.y / line, c.lines, 0.01f) << c.text << " at " << c.columns;
      EXPECT_NEAR(size.x, widest, 0.01f) << c.text << " at " << c.columns;
    }
    style.wrap = 2 * one;
    // Only whole lines stay, so 2.1 leaves two of the four. The first stays even where it does not
    // fit.
    style.cut = 2.1f * line;
    EXPECT_NEAR(Measure("mm mm mm mm", style).y, 2 * line, 0.01f);
    style.cut = 1;
    EXPECT_NEAR(Measure("mm mm", style).y, line, 0.01f);
  });
}

TEST_F(TextTest, FindsTheBestFit) {
  With([](TextStyle style) {
    Text& text = MakeCanvas("Test", 1).root.Add<Text>("Text");
    text.font = style.font;
    text.text = "A long road and a short fuse";
    text.size = {300, 60};
    text.bestFit = true;
    const int size = text.ShownSize();
    EXPECT_GT(size, 10);
    EXPECT_LT(size, 40);
    // Measures by hand what the box does: the size found must fit 60 high with half a unit to
    // spare, and the next one must not. The sizes end at 10 and 40, whatever the box.
    style.wrap = 300;
    style.size = float(size);
    EXPECT_LE(Measure(text.text, style).y, 60.5f);
    style.size++;
    EXPECT_GT(Measure(text.text, style).y, 60.5f);
    text.size = {30, 6};
    EXPECT_EQ(text.ShownSize(), 10);
    text.size = {3000, 600};
    EXPECT_EQ(text.ShownSize(), 40);
  });
}

// No letter of another hand stands among a font's own: it is as wide as the one it was made of.
TEST_F(TextTest, ComposesTurkishLetters) {
  With([](TextStyle style) {
    const std::pair<const char*, const char*> pairs[] = {
        {"\u011F", "g"}, {"\u011E", "G"}, {"\u015F", "s"}, {"\u015E", "S"}, {"\u0130", "I"}};
    for (const char* font : {"Fonts/Ostrel-Regular", "Fonts/HomemadeApple-Regular"}) {
      style.font = FindFont(font);
      for (const auto& [letter, base] : pairs) {
        EXPECT_EQ(Measure(letter, style).x, Measure(base, style).x) << font << " " << letter;
        TextLayout layout;
        LayOut(letter, style, layout);
        // The layout holds the base letter and then its mark, which must stand less than one size
        // away from it.
        ASSERT_EQ(layout.letters.size(), 2u) << font << " " << letter;
        const float mark = layout.letters[1].at.x - layout.letters[0].at.x;
        EXPECT_LT(std::abs(mark), style.size) << font << " " << letter;
      }
    }
  });
}
