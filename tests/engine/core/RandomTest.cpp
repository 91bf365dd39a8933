#include "engine/core/Random.h"

#include <gtest/gtest.h>

#include <climits>

#include "engine/core/Error.h"

namespace engine {

TEST(Random, GivesTheSameNumbersEverywhere) {
  Random random(42);
  EXPECT_EQ(random.Bits(), 0xBDD732262FEB6E95u);
  EXPECT_EQ(random.Range(0, 100), 15);
  EXPECT_FLOAT_EQ(random.Range(-1.0f, 1.0f), -0.44279775f);
  Vec2 point = random.InsideUnitCircle();
  EXPECT_FLOAT_EQ(point.x, -0.31161864f);
  EXPECT_FLOAT_EQ(point.y, -0.9239397f);
  Random again(random.State());
  EXPECT_EQ(again.Bits(), random.Bits());
}

TEST(Random, DrawsEveryNumberAsOften) {
  Random random(7);
  std::array<int, 6> counts{};
  for (int i = 0; i < 60'000; ++i) ++counts.at(size_t(random.Range(1, 7) - 1));
  for (int count : counts) EXPECT_NEAR(count, 10'000, 400);

  double sum = 0;
  for (int i = 0; i < 60'000; ++i) {
    float drawn = random.Range(3.0f, 5.0f);
    ASSERT_TRUE(drawn >= 3 && drawn <= 5);
    sum += drawn;
  }
  EXPECT_NEAR(sum / 60'000, 4, 0.02);
}

TEST(Random, TakesAnyEnds) {
  Random random(1);
  EXPECT_EQ(random.Range(4, 4), 4);
  EXPECT_EQ(random.Range(4, 5), 4);
  EXPECT_EQ(random.Range(2.5f, 2.5f), 2.5f);
  bool low = false, high = false;
  for (int i = 0; i < 1000; ++i) {
    int any = random.Range(INT_MIN, INT_MAX);
    low |= any < INT_MIN / 2;
    high |= any > INT_MAX / 2;
    int down = random.Range(3, 0);
    EXPECT_TRUE(down > 0 && down <= 3);
    EXPECT_FALSE(random.Chance(0));
    EXPECT_TRUE(random.Chance(1));
    EXPECT_LE(Length(random.InsideUnitSphere()), 1);
    EXPECT_NEAR(Length(random.OnUnitSphere()), 1, 1e-5f);
    EXPECT_NEAR(glm::length(random.Rotation()), 1, 1e-5f);
  }
  EXPECT_TRUE(low && high);
  std::vector<int> none;
  EXPECT_THROW(random.Pick(none), ArgumentError);
}

TEST(Random, ShufflesIntoEveryOrder) {
  Random random(3);
  std::map<std::vector<int>, int> orders;
  for (int i = 0; i < 6000; ++i) {
    std::vector<int> list{1, 2, 3};
    random.Shuffle(list);
    ++orders[list];
  }
  ASSERT_EQ(orders.size(), 6u);
  for (auto& [order, count] : orders) EXPECT_NEAR(count, 1000, 150);
}

TEST(Random, KeepsTheRulesApartFromTheEffects) {
  Random::Rules().Seed(5);
  uint64_t expected = Random::Rules().Bits();
  Random::Rules().Seed(5);
  Random::Effects().Bits();
  EXPECT_EQ(Random::Rules().Bits(), expected);
}

}  // namespace engine
