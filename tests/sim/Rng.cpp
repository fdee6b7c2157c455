/*
 * Pins down which numbers the generator gives and how many draws each call spends, as a seed
 * repeats a ride only while both stay the same.
 */
#include <gtest/gtest.h>
#include <vector>

#include "sim/base/Rng.h"

using Dravo::Sim::Rng;

TEST(Rng, GivesTheSameSequenceEverywhere) {
  Rng zero(0);
  EXPECT_EQ(zero.NextU(), 0x5CC60547776902BAu);
  EXPECT_EQ(zero.NextU(), 0x2A4C004B6AE97D7Fu);
  EXPECT_EQ(zero.NextU(), 0xFCCAC7C96D3A1E78u);
  // A new generator each time, so this is the first draw above as a fraction of 2^64.
  EXPECT_EQ(Rng(0).Float(), 0.3623965382575989f);
  EXPECT_EQ(Rng(0).RangeInt(0, 10), 8);
}

TEST(Rng, SpendsOneDrawForEachChoiceAndNoneWithoutOne) {
  Rng rng(7);
  const uint64_t before = rng.s;
  EXPECT_EQ(rng.RangeInt(5, 5), 5);
  EXPECT_EQ(rng.RangeInt(7, 3), 7);
  std::vector<int> one{1};
  rng.Shuffle(one);
  EXPECT_EQ(rng.s, before);
  // Only 0 is possible, as the upper end is left out, yet this costs a draw.
  EXPECT_EQ(rng.RangeInt(0, 1), 0);
  EXPECT_NE(rng.s, before);
  // The span of 4294967294 does not fit into an int.
  EXPECT_EQ(rng.RangeInt(-2147483647, 2147483647) >= -2147483647, true);
}

TEST(Rng, WeightedNeverPicksAnEmptyWeight) {
  Rng rng(3);
  for (int i = 0; i < 200; ++i) {
    EXPECT_EQ(rng.Weighted(std::vector<float>{1, 0, 0}), 0);
    EXPECT_NE(rng.Weighted(std::vector<float>{1, 0, 1}), 1);
  }
  EXPECT_EQ(rng.Weighted(std::vector<float>{0, 0, 0}), 2);
}
