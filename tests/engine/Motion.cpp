/*
 * Checks two helpers by numbers: Follow climbs to its target without passing it, and Noise changes
 * smoothly and uses most of the range from 0 to 1.
 */
#include <gtest/gtest.h>

#include "engine/Motion.h"

using namespace Engine;

TEST(Motion, FollowsWithoutOvershooting) {
  float value = 0, speed = 0, before = 0;
  // 54 steps of 1/120 make 0.45, the same as the fourth argument; a critically damped spring then
  // stands at 1 - 3/e² = 0.594.
  for (int i = 0; i < 54; i++) {
    Follow(value, speed, 1, 0.45f, 1 / 120.f);
    EXPECT_GT(value, before);
    before = value;
  }
  EXPECT_NEAR(value, 0.594f, 0.01f);
  for (int i = 0; i < 1000; i++) Follow(value, speed, 1, 0.45f, 1 / 120.f);
  EXPECT_NEAR(value, 1, 1e-4f);
  EXPECT_LE(value, 1);
}

TEST(Motion, NoiseIsSmoothAndFillsItsRange) {
  float least = 1, most = 0;
  double sum = 0;
  for (int i = 0; i < 20000; i++) {
    const double x = 1e6 + i * 0.037, y = i * 0.011;
    const float n = Noise(x, y);
    EXPECT_LT(std::abs(n - Noise(x + 0.001, y)), 0.01f);
    least = std::min(least, n), most = std::max(most, n), sum += double(n);
  }
  EXPECT_LT(least, 0.15f);
  EXPECT_GT(most, 0.85f);
  EXPECT_NEAR(sum / 20000, 0.5, 0.02);
  EXPECT_EQ(Noise(-7, 12), 0.5f);
}
