/*
 * Checks functions for turns, easing, rounding, colours and shapes, partly against worked values
 * and partly against properties that must hold for many inputs. Turns are mostly compared by what
 * they do to a vector, since different angles or quaternions can describe the same turn.
 * ExpectNear serves these comparisons by measuring the distance between two vectors. Angles are in
 * degrees.
 */
#include "engine/core/Maths.h"

#include <gtest/gtest.h>

#include <limits>

namespace engine {

void ExpectNear(Vec3 actual, Vec3 expected, float within = 1e-5f) {
  EXPECT_LE(Length(actual - expected), within)
      << "(" << actual.x << ", " << actual.y << ", " << actual.z << ") instead of (" << expected.x << ", "
      << expected.y << ", " << expected.z << ")";
}

TEST(Maths, TurnsClockwiseSeenFromAbove) {
  ExpectNear(Euler(0, 90, 0) * forward, right);
  ExpectNear(Euler(90, 0, 0) * forward, -up);
  ExpectNear(Euler(0, 0, 90) * right, up);
  ExpectNear(Euler(90, 90, 0) * up, right);       // about x first, then about y
  ExpectNear(Euler(90, 0, 90) * right, forward);  // about z first, then about x
  EXPECT_FLOAT_EQ(SignedAngle(forward, right, up), 90);
  EXPECT_FLOAT_EQ(SignedAngle(right, forward, up), -90);
}

TEST(Maths, ReadsAnglesBackWithinTheCircle) {
  for (float x : {-90.0f, -89.0f, -1e-6f, 0.0f, 30.0f, 90.0f}) {
    for (float y : {-170.0f, 0.0f, 45.0f, 180.0f}) {
      for (float z : {-60.0f, 0.0f, 200.0f}) {
        Quat turn = Euler(x, y, z);
        Vec3 angles = EulerOf(turn);
        for (int i = 0; i < 3; ++i) EXPECT_TRUE(angles[i] >= 0 && angles[i] < 360) << angles[i];
        // At x = 90 or -90, y and z turn about the same line, so other angles may come back; the
        // turned vector must still agree.
        ExpectNear(Euler(angles) * Vec3(1, 2, 3), turn * Vec3(1, 2, 3), 1e-4f);
      }
    }
  }
  ExpectNear(EulerOf(Euler(10, 350, 20)), {10, 350, 20}, 1e-3f);
}

TEST(Maths, LooksEveryWay) {
  for (Vec3 way : {forward, -forward, right, up, -up, Vec3(1, 2, -3), Vec3(1e-4f, 1, 0), Vec3(0, 0, 500)}) {
    Quat look = LookRotation(way);
    ExpectNear(look * forward, Normalize(way));
    // The upper side may not tip below the horizon; the tolerance serves ways that run straight up
    // or down.
    EXPECT_GE((look * up).y, -1e-5f);
    EXPECT_NEAR(glm::length(look), 1, 1e-5f);
  }
  // A zero vector has no direction to look in, so the result is no turn at all.
  EXPECT_EQ(LookRotation(Vec3(0)), noTurn);
  ExpectNear(LookRotation(forward, right) * up, right);
}

TEST(Maths, TurnsBetweenOppositeDirections) {
  for (Vec3 from : {forward, up, right, Normalize(Vec3(1, -2, 3))}) {
    // Exactly opposite directions have no single axis between them, and the second case is so
    // close to opposite that their cross product nearly vanishes.
    for (Vec3 to : {-from, Normalize(-from + Vec3(1e-4f, 0, 0)), Normalize(Vec3(3, 1, 1)), from}) {
      ExpectNear(FromToRotation(from, to) * from, to, 2e-3f);
      float whole = Angle(from, to);
      for (float t : {0.0f, 0.25f, 0.5f, 1.0f}) {
        // Length and angle both change evenly: from 2 to 4, the length at 0.5 is 3, with half of
        // the angle covered.
        Vec3 between = Slerp(from * 2.0f, to * 4.0f, t);
        EXPECT_NEAR(Length(between), 2 + 2 * t, 1e-4f);
        EXPECT_NEAR(Angle(from, between), whole * t, 0.1f);
      }
    }
  }
  // Slerp has to take the shorter arc, 45 degrees to the right, and not the long way round.
  Quat half = Slerp(noTurn, -Euler(0, 90, 0), 0.5f);  // the same turn written the other way
  ExpectNear(half * forward, Normalize(forward + right));
}

TEST(Maths, TurnsNoFurtherThanAllowed) {
  ExpectNear(RotateTowards(noTurn, Euler(0, 90, 0), 30) * forward, Euler(0, 30, 0) * forward);
  EXPECT_EQ(RotateTowards(noTurn, Euler(0, 20, 0), 30), Euler(0, 20, 0));
  // The turn covers 45 of the 90 degrees, and the length grows from 1 by at most 0.5 towards 3.
  ExpectNear(RotateTowards(forward, right * 3.0f, 45, 0.5f), Normalize(forward + right) * 1.5f);
  EXPECT_FLOAT_EQ(Angle(Vec3(0), up), 0);
  EXPECT_NEAR(Angle(noTurn, -Euler(0, 40, 0)), 40, 1e-3f);
}

TEST(Maths, RoundsHalvesToEvenAndStaysInRange) {
  // Values beyond int stop at its limits and NaN gives 0, where a plain cast would be undefined.
  constexpr int most = std::numeric_limits<int>::max(), least = std::numeric_limits<int>::min();
  struct {
    double x;
    int rounded, floor, ceil;
  } cases[] = {{0.5, 0, 0, 1},           {1.5, 2, 1, 2},
               {2.5, 2, 2, 3},           {-0.5, 0, -1, 0},
               {-1.5, -2, -2, -1},       {2.4, 2, 2, 3},
               {1e20, most, most, most}, {-1e20, least, least, least},
               {NAN, 0, 0, 0},           {INFINITY, most, most, most}};
  for (auto& c : cases) {
    EXPECT_EQ(RoundToInt(c.x), c.rounded) << c.x;
    EXPECT_EQ(FloorToInt(c.x), c.floor) << c.x;
    EXPECT_EQ(CeilToInt(c.x), c.ceil) << c.x;
  }
}

TEST(Maths, MovesOnLinesAndCircles) {
  EXPECT_FLOAT_EQ(Repeat(-30, 360), 330);
  // In float, 360 - 1e-9 rounds to 360, which lies outside the range and must not come back.
  EXPECT_LT(Repeat(-1e-9f, 360), 360);
  // 2.5 is half a unit into the second way up, and 3.25 is a quarter into the way down after it,
  // hence 0.75.
  EXPECT_FLOAT_EQ(PingPong(2.5f, 1), 0.5f);
  EXPECT_FLOAT_EQ(PingPong(3.25f, 1), 0.75f);
  EXPECT_FLOAT_EQ(DeltaAngle(350, 10), 20);
  EXPECT_FLOAT_EQ(DeltaAngle(10, 350), -20);
  EXPECT_FLOAT_EQ(DeltaAngle(0, 180), 180);
  EXPECT_FLOAT_EQ(InverseLerp(10, 5, 7.5f), 0.5f);
  EXPECT_FLOAT_EQ(InverseLerp(3, 3, 8), 0);
  EXPECT_FLOAT_EQ(MoveTowards(5, 0, 2), 3);
  EXPECT_FLOAT_EQ(MoveTowards(1, 0, 2), 0);
  ExpectNear(MoveTowards(Vec3(0), Vec3(0, 3, 4), 1), {0, 0.6f, 0.8f});
  EXPECT_EQ(MoveTowards(up, up, 0), up);
  EXPECT_TRUE(Approximately(1, 1.0000005f));
  EXPECT_FALSE(Approximately(0, 1e-6f));
}

TEST(SmoothDamp, GlidesToItsTargetAndNeverBeyond) {
  for (float step : {0.001f, 0.02f, 0.5f, 10.0f}) {
    float x = 0, speed = 0;
    Vec3 point(0), velocity(0);
    for (int i = 0; i < 5000; ++i) {
      float before = x;
      x = SmoothDamp(x, 10, speed, 0.3f, step);
      // The value may neither turn back nor overshoot, even when a step of 10 is far longer than
      // the smoothing time of 0.3.
      ASSERT_TRUE(x >= before && x <= 10);
      point = SmoothDamp(point, Vec3(0, 10, 0), velocity, 0.3f, step);
    }
    EXPECT_NEAR(x, 10, 1e-3f);
    ExpectNear(point, {0, x, 0}, 1e-4f);
  }
}

TEST(SmoothDamp, TakesTimeZeroAndStepZero) {
  float speed = 3;
  EXPECT_EQ(SmoothDamp(1, 5, speed, 0.2f, 0), 1);
  EXPECT_EQ(speed, 3);
  speed = 0;
  // Without any smoothing time a single step nearly arrives, and the speed must stay a number.
  EXPECT_NEAR(SmoothDamp(1, 5, speed, 0, 0.02f), 5, 1e-3f);
  EXPECT_FALSE(std::isnan(speed));
  speed = 0;
  EXPECT_EQ(SmoothDamp(5, 5, speed, 0.2f, 0.02f), 5);

  // Arriving with too much speed stops on the target.
  speed = 1000;
  EXPECT_EQ(SmoothDamp(0, 1, speed, 0.5f, 0.1f), 1);
  EXPECT_EQ(speed, 0);

  float x = 0;
  speed = 0;
  for (int i = 0; i < 50; ++i) x = SmoothDamp(x, 1000, speed, 0.1f, 0.02f, 7);
  EXPECT_TRUE(x > 5 && x < 7) << x;  // a second at no more than 7
}

TEST(Maths, ChangesFrames) {
  Mat4 frame = Placed({1, 2, 3}, Euler(0, 90, 0), Vec3(2));
  // The frame doubles forward, turns it to (2, 0, 0) and moves it to (3, 2, 3). A direction keeps
  // the scale and the turn but leaves out the move.
  ExpectNear(TransformPoint(frame, forward), {3, 2, 3});
  ExpectNear(TransformDirection(frame, forward), {2, 0, 0});
  ExpectNear(TransformPoint(glm::inverse(frame), {3, 2, 3}), forward);
}

TEST(Color, ReadsAndWritesHexAndHsv) {
  // 0.5 * 255 = 127.5 is rounded up to 128, which is 80 in hex. Channels outside 0 to 1 are cut
  // off at these limits.
  EXPECT_EQ((Color{1, 0.5f, 0, 1}).ToHex(), "FF8000FF");
  EXPECT_EQ((Color{2, -1, 0, 0}).ToHex(), "FF000000");
  EXPECT_EQ(Color::TryParse("#FF8A1F"), (Color{1, 138 / 255.0f, 31 / 255.0f, 1}));
  EXPECT_EQ(Color::TryParse("0000ff00"), (Color{0, 0, 1, 0}));
  for (const char* bad : {"", "#", "#FFF", "#GG0000", "FF8A1", "-FF8A1F", "#FF8A1FFFF"}) {
    EXPECT_FALSE(Color::TryParse(bad)) << bad;
  }
  struct {
    Vec3 hsv;
    Color color;
  } cases[] = {{{0, 1, 1}, {1, 0, 0, 1}},
               {{1 / 3.0f, 1, 1}, {0, 1, 0, 1}},
               {{2 / 3.0f, 1, 1}, {0, 0, 1, 1}},
               {{1 / 6.0f, 1, 0.5f}, {0.5f, 0.5f, 0, 1}},
               {{0, 0, 0.25f}, {0.25f, 0.25f, 0.25f, 1}},
               {{0.5f, 0.5f, 3}, {1.5f, 3, 3, 1}}};  // brighter than white stays so
  for (auto& c : cases) {
    Color made = Color::FromHsv(c.hsv.x, c.hsv.y, c.hsv.z);
    ExpectNear({made.r, made.g, made.b}, {c.color.r, c.color.g, c.color.b});
    ExpectNear(c.color.ToHsv(), c.hsv);
  }
}

TEST(Maths, KnowsWhereShapesEnd) {
  Rect rect{0, 0, 10, 10};
  // Lower edges belong to a rectangle and upper ones don't, so neighbours that share an edge don't
  // overlap.
  EXPECT_TRUE(rect.Contains({0, 0}));
  EXPECT_FALSE(rect.Contains({10, 5}));
  EXPECT_FALSE(rect.Overlaps({10, 0, 5, 5}));
  EXPECT_TRUE(rect.Overlaps({9, 9, 5, 5}));
  Bounds bounds{{0, 0, 0}, {1, 1, 1}};
  // Bounds hold a centre and half sizes: x grows from -1..1 to -1..5, so its centre moves to 2 and
  // its half size becomes 3.
  bounds.Encapsulate({5, 0, 0});
  EXPECT_EQ(bounds, (Bounds{{2, 0, 0}, {3, 1, 1}}));
  EXPECT_EQ(bounds.ClosestPoint({9, 0.5f, -7}), Vec3(5, 0.5f, -1));
  // Boxes that just touch, here at x = 5, count as intersecting, unlike rectangles.
  EXPECT_TRUE(bounds.Intersects({{6, 0, 0}, {1, 1, 1}}));
  EXPECT_FALSE(bounds.Contains({0, 2, 0}));
}

}  // namespace engine
