/*
 * Checks how a curve evaluates between and beyond its keys, how it refuses a second key at a taken
 * time, and what its ready-made shapes return.
 */
#include "engine/core/Curve.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Curve, RunsThroughItsKeys) {
  Curve level({{1, 10}, {0, 0}, {3, 10}, {1, 99}});  // a second key at 1 is refused
  // At 0.5 the slopes of 2 span two time units, so they give 4 * 0.140625 - 4 * 0.046875 = 0.375.
  Curve steep({{0, 0, 0, 2}, {2, 0, 2, 0}});
  // An infinite slope holds the value until the next key: 0.99 still gives 1, while 1 already
  // gives 5.
  Curve steps({{0, 1, 0, INFINITY}, {1, 5, 0, INFINITY}, {2, 7}});
  Vec2 torque[] = {{0, 200}, {50, 300}, {200, 0}};
  Curve lines = Curve::Linear(torque);
  struct {
    const Curve& curve;
    float time, value;
  } cases[] = {
      {level, -5, 0},   {level, 0, 0},         {level, 0.25f, 1.5625f}, {level, 0.5f, 5},  {level, 2, 10},
      {level, 9, 10},   {steep, 0.5f, 0.375f}, {steep, 1, 0},           {steps, 0.99f, 1}, {steps, 1, 5},
      {steps, 1.5f, 5}, {steps, 2, 7},         {lines, 25, 250},        {lines, 125, 150}, {lines, 300, 0},
  };
  for (auto& c : cases) EXPECT_NEAR(c.curve.At(c.time), c.value, 1e-3f) << c.time;
  EXPECT_EQ(level.Keys().size(), 3u);
  EXPECT_EQ(Curve().At(1), 0);
  EXPECT_NEAR(Curve::Linear().At(0.3f), 0.3f, 1e-6f);
  EXPECT_EQ(Curve::EaseInOut().At(0.5f), 0.5f);
}

TEST(Curve, RefusesASecondKeyAtATime) {
  Curve curve = Curve::Linear();
  EXPECT_FALSE(curve.Add({1, 7}));
  EXPECT_EQ(curve, Curve::Linear());
  EXPECT_TRUE(curve.Add({0.5f, 7}));
  EXPECT_EQ(curve.At(0.5f), 7);
  EXPECT_EQ(curve.EndTime(), 1);
}

}  // namespace engine
