/*
 * Checks the text that format strings make of values, from plain numbers to dates with their own
 * patterns. Each row of the table goes through Format with a single value, and the code after it
 * covers the order of arguments, malformed strings and real numbers. A last test parses random
 * numbers back from their text and expects exactly the same value.
 */
#include "engine/core/Format.h"

#include <gtest/gtest.h>

#include "engine/core/Random.h"
#include "engine/core/Strings.h"

namespace engine {

TEST(Format, ShowsValuesAsContentAsksFor) {
  // Halves are rounded away from zero, judged by the decimal text of a number: 1.005 gives 1.01
  // although its double lies slightly below. This holds for a Decimal too, so 4.25 gives 4.3,
  // where Decimal::Round would go to the even digit. What rounds to zero loses its minus. Widths
  // count characters and not bytes, so two umlauts get two spaces in a width of four.
  struct {
    const char* form;
    FormatValue value;
    const char* text;
  } cases[] = {
      {"{0}", 7, "7"},
      {"{0}", true, "True"},
      {"{0}", 0.1f, "0.1"},
      {"{0}", 0.1, "0.1"},
      {"{0}", 199.0f, "199"},
      {"{0}", 16777216.0f, "16777216"},
      {"{0}", 50'000'000.0f, "50000000"},
      {"{0}", 0.30000000000000004, "0.30000000000000004"},
      {"{0}", INT64_MIN, "-9223372036854775808"},
      {"{0}", UINT64_MAX, "18446744073709551615"},
      {"{0}", NAN, "NaN"},
      {"{0}", Decimal::Parse("4.50"), "4.50"},
      {"{0}", std::optional<int>(), ""},
      {"{0}", DateTime(2026, 3, 6, 13, 5, 9), "03/06/2026 13:05:09"},
      {"{0}", TimeSpan(30, 0, 0), "1.06:00:00"},
      {"{0}", -0.00001, "-1E-05"},
      {"{0}", 1e20, "1E+20"},
      {"{0:F1}", 2.25, "2.3"},
      {"{0:F2}", 1.005, "1.01"},
      {"{0:F0}", -0.4, "0"},
      {"{0:F0}", 31.6, "32"},
      {"{0:F3}", 0.0004f, "0.000"},
      {"{0:F1}", 9.96, "10.0"},
      {"{0:F2}", 3, "3.00"},
      {"{0:F2}", 1e21, "1000000000000000000000.00"},
      {"{0:F1}", "text", "text"},
      {"{0:F2}", 1234.5f, "1234.50"},
      {"{0:N1}", 1234567.89, "1,234,567.9"},
      {"{0:N0}", 999.5, "1,000"},
      {"{0:D2}", 7, "07"},
      {"{0:D3}", -7, "-007"},
      {"{0:X2}", 10, "0A"},
      {"{0:P0}", 0.456, "46%"},
      {"{0:0.##}", 7.0, "7"},
      {"{0:0.##}", 0.004, "0"},
      {"{0:0.00} Mb", 5, "5.00 Mb"},
      {"{0:00}", 5, "05"},
      {"{0:000}", -12, "-012"},
      {"{0:0%}", 0.256, "26%"},
      {"{0:+0;-0}", 3, "+3"},
      {"{0:+0;-0}", -3, "-3"},
      {"{0:\u20AC0.00}", 4.5, "\u20AC4.50"},
      {"{0:0.##}", 7.256, "7.26"},
      {"{0:00.000}", 12.3456, "12.346"},
      {"{0:00.000}", 5.25, "05.250"},
      {"{0:#,0}", 1234567, "1,234,567"},
      {"{0:F1}", Decimal::Parse("4.25"), "4.3"},
      {"{0,5}|", 42, "   42|"},
      {"{0,-5}|", "ab", "ab   |"},
      {"{{{0}}}", 1, "{1}"},
      {"{0:hh\\:mm\\:ss\\.fff}", TimeSpan(0, 1, 5) + TimeSpan::FromMilliseconds(250), "00:01:05.250"},
      {"{0:mm}:{0:ss}", TimeSpan(90061LL * TimeSpan::ticksPerSecond), "01:01"},
      {"{0,4}|", "\u00E4\u00F6", "  \u00E4\u00F6|"},
      {"debug_{0:yyyy-MM-dd-HH-mm-ss}.txt", DateTime(2024, 2, 9, 7, 5), "debug_2024-02-09-07-05-00.txt"},
      {"{0:yyyy-MM-dd HH:mm}", DateTime(2024, 2, 9, 7, 5), "2024-02-09 07:05"},
  };
  for (auto& c : cases) EXPECT_EQ(Format(c.form, c.value), c.text) << c.form;
  EXPECT_EQ(Format("{1} of {0}", 8, 3), "3 of 8");
  // The single argument has index 0, so {1} is refused like a stray brace or an unknown form.
  for (const char* bad : {"{1}", "{", "}", "{x}", "{0:D2", "{0:Q}"}) {
    EXPECT_THROW((void)Format(bad, 1), FormatError) << bad;
  }
}

TEST(Format, TellsRealNumbersFromWholeOnes) {
  // A whole value gets .0 to mark it as a real number, but the exponent form stays as it is.
  EXPECT_EQ(RealText(199.0f), "199.0");
  EXPECT_EQ(RealText(0.1f), "0.1");
  EXPECT_EQ(RealText(1.99), "1.99");
  EXPECT_EQ(RealText(1e20), "1E+20");
  EXPECT_EQ(RealText(0.0), "0.0");
}

TEST(Format, WritesNumbersThatReadBack) {
  Random random(9);
  // Random bits reach tiny and huge exponents as well as ordinary ones. NaN has to be left out,
  // since it is not equal even to itself.
  for (int i = 0; i < 20'000; ++i) {
    uint64_t bits = random.Bits();
    auto number = std::bit_cast<double>(bits);
    auto single = std::bit_cast<float>(uint32_t(bits));
    if (std::isfinite(number)) ASSERT_EQ(TryParse<double>(ToText(number)), number);
    if (std::isfinite(single)) ASSERT_EQ(TryParse<float>(ToText(single)), single);
  }
}

}  // namespace engine
