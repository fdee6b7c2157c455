#include "view/base/Art.h"
#include "tests/view/Play.h"

using namespace Dravo::View;

TEST(Art, HalfwayBetweenTwoFacingsTheStraightOneWins) {
  const struct {
    float degrees;
    int dir;
  } cases[] = {{0, 0}, {45, 1}, {90, 2}, {180, 4}, {-90, 6}, {-45, 7}, {359, 0}, {22.6f, 1}, {67.4f, 1}};
  for (const auto& c : cases) {
    const Vec2 v = Direction(c.degrees);
    EXPECT_EQ(Art::Dir(v.x, v.y), c.dir) << c.degrees;
  }
  EXPECT_EQ(Art::Dir(0, 0), 0);
}

// Pictures may be absent; the picture that stands in is one that a player would take for the same thing.
TEST(Art, AMissingPictureIsReplacedByTheNearestOne) {
  Play play;
  play.start = [](Play&) {
    const Art::Frames* gaps = Art::SeqOpt("gap", 5);
    ASSERT_TRUE(gaps);
    const Sprite *zero = Art::TryGet("gap_0"), *one = Art::TryGet("gap_1"), *three = Art::TryGet("gap_3");
    EXPECT_EQ(*gaps, (Art::Frames{zero, one, one, three, three}));
    EXPECT_EQ(Art::SeqOpt("late", 2), nullptr);

    const Sprite* south = Art::Char("JOE", Down, Art::Stand);
    EXPECT_EQ(Art::Char("JOE", Down, Art::Aim), south);
    EXPECT_EQ(Art::Char("JOE", Down, Art::Idle + 2), south);
    EXPECT_EQ(Art::Char("JOE", Down, Art::Hurt2)->name, "Chars/Pose/JOE_south_hurt");
    EXPECT_EQ(Art::Char("JOE", Down, 9)->name, "Chars/Walk/JOE_south_1");
    EXPECT_EQ(Art::Char("JOE", Down, Art::Fire), nullptr);

    EXPECT_EQ(Art::Gun("wp", "open")->name, "Art/wp_open");
    EXPECT_EQ(Art::Gun("wp", "top")->name, "Art/wp");

    bool flip = false;
    EXPECT_EQ(Art::Beast("an_fox", {-1, 0}, Art::Gait::Runs, -1, flip)->name, "Art/an_fox_side_run_11");
    EXPECT_TRUE(flip);
  };
  play.Run(
      {.frames = 1,
       .pictures = {"Art/gap_0", "Art/gap_1", "Art/gap_3", "Art/late_1", "Chars/JOE_south", "Chars/Walk/JOE_south_1",
                    "Chars/Pose/JOE_south_hurt", "Art/wp", "Art/wp_open", "Art/an_fox_side_run_11"}});
}
