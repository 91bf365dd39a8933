/*
 * Checks decimal numbers of 28 digits, from exact prices to the limits of their range. Text shows
 * the places a value carries, while comparison looks at its amount, so 4.50 equals 4.5. Surplus
 * digits behind the point are rounded away, but a number too large in itself is refused.
 */
#include "engine/core/Decimal.h"

#include <gtest/gtest.h>

#include "engine/core/Error.h"

namespace engine {

TEST(Decimal, KeepsPricesExact) {
  Decimal price = Decimal::Parse("4.50");
  EXPECT_EQ(price.ToText(), "4.50");
  EXPECT_EQ(price, Decimal::Parse("4.5"));
  EXPECT_EQ((price * Decimal(3)).ToText(), "13.50");
  EXPECT_EQ((price - Decimal(0.01)).ToText(), "4.49");
  EXPECT_EQ((Decimal(1) / Decimal(3)).Round(4).ToText(), "0.3333");
  EXPECT_EQ((Decimal(1) / Decimal(4)).ToText(), "0.25");
  // Halves go to the even neighbour: 2.5 becomes 2 and 0.45 becomes 0.4, while 2.51 is past the
  // half.
  EXPECT_EQ(Decimal::Parse("2.5").Round().ToText(), "2");
  EXPECT_EQ(Decimal::Parse("2.51").Round().ToText(), "3");
  EXPECT_EQ(Decimal::Parse("0.45").Round(1).ToText(), "0.4");
  EXPECT_EQ(Decimal::Parse("1.2E3").ToText(), "1200");
  EXPECT_LT(Decimal::Parse("-0.001"), Decimal());
  EXPECT_EQ(double(Decimal(4.99)), 4.99);
  EXPECT_EQ((Decimal::Parse("0.1") + Decimal::Parse("0.2")).ToText(), "0.3");
  for (const char* bad : {"", "1,5", "abc", "1.2.3", "1e", "99999999999999999999999999999999"}) {
    EXPECT_FALSE(Decimal::TryParse(bad)) << bad;
  }
}

/// What a price was before so many percent went off.
Decimal Before(const char* price, int percent) {
  // At 25 percent off, 4.99 / 75 * 100 is 6.6533..., which rounds to 6.65. A percent of 100 would
  // divide by zero and throw.
  return (Decimal::Parse(price) / (100 - percent) * 100).Round(2);
}
TEST(Decimal, FindsThePriceBeforeADiscount) {
  EXPECT_EQ(Before("4.99", 25).ToText(), "6.65");
  EXPECT_EQ(Before("6.99", 30).ToText(), "9.99");
  EXPECT_EQ(Before("9.00", 50).ToText(), "18.00");
  EXPECT_EQ(Before("2.99", 0).ToText(), "2.99");
}

TEST(Decimal, RoundsWhatDoesNotFitAndRefusesWhatIsTooLarge) {
  Decimal third = Decimal(1) / 3, large = Decimal::Parse("9999999999999999999999999999");
  EXPECT_EQ(third.ToText(), "0.3333333333333333333333333333");
  EXPECT_EQ((Decimal(2) / 3).ToText(), "0.6666666666666666666666666667");
  EXPECT_EQ((Decimal(-2) / 3).ToText(), "-0.6666666666666666666666666667");
  // Thirteen digits before the point leave room for fifteen behind it.
  EXPECT_EQ((third + 1'000'000'000'000).ToText(), "1000000000000.333333333333333");
  EXPECT_EQ((third * third).Round(10).ToText(), "0.1111111111");
  EXPECT_EQ((large / large).ToText(), "1");
  // The product ends in 32.67 before it is rounded to 28 digits; ending in 33, it equals the
  // quotient.
  EXPECT_EQ(large * third - large / 3, Decimal());
  EXPECT_LT(third, large);
  EXPECT_GT(third, -large);
  EXPECT_THROW(large + 1, RangeError);
  EXPECT_THROW(large * large, RangeError);
  EXPECT_THROW(third / 0, ArgumentError);
  EXPECT_THROW(Decimal(1e40), RangeError);
  EXPECT_THROW(Decimal(NAN), RangeError);
  EXPECT_EQ(int64_t(large), INT64_MAX);
  EXPECT_EQ(int64_t(Decimal::Parse("-7.9")), -7);
  EXPECT_EQ(Decimal::Parse("1e-900"), Decimal());
  EXPECT_EQ(Decimal::Parse("0.33333333333333333333333333333333333333333333333333333333333333333333"), third);
}

}  // namespace engine
