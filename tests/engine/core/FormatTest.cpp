#include "engine/core/Format.h"

#include <gtest/gtest.h>

#include "engine/core/Strings.h"

namespace engine {

TEST(Format, ShowsValuesAsContentAsksFor) {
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
      {"{0}", -0.00001, "-1E-05"},
      {"{0}", 1e20, "1E+20"},
      {"{0:F1}", 2.25, "2.3"},
      {"{0:F2}", 1.005, "1.01"},
      {"{0:F0}", -0.4, "0"},
      {"{0:F2}", 1234.5f, "1234.50"},
      {"{0:N1}", 1234567.89, "1,234,567.9"},
      {"{0:N0}", 999.5, "1,000"},
      {"{0:D2}", 7, "07"},
      {"{0:D3}", -7, "-007"},
      {"{0:X2}", 10, "0A"},
      {"{0:P0}", 0.456, "46%"},
      {"{0:0.##}", 7.0, "7"},
      {"{0:0.##}", 7.256, "7.26"},
      {"{0:00.000}", 12.3456, "12.346"},
      {"{0:00.000}", 5.25, "05.250"},
      {"{0:#,0}", 1234567, "1,234,567"},
      {"{0:F1}", Decimal::Parse("4.25"), "4.3"},
      {"{0,5}|", 42, "   42|"},
      {"{0,-5}|", "ab", "ab   |"},
      {"{{{0}}}", 1, "{1}"},
      {"{0:hh\\:mm\\:ss\\.fff}", TimeSpan(0, 1, 5) + TimeSpan::FromMilliseconds(250), "00:01:05.250"},
      {"{0:yyyy-MM-dd HH:mm}", DateTime(2024, 2, 9, 7, 5), "2024-02-09 07:05"},
  };
  for (auto& c : cases) EXPECT_EQ(Format(c.form, c.value), c.text) << c.form;
  EXPECT_EQ(Format("{1} of {0}", 8, 3), "3 of 8");
  for (const char* bad : {"{1}", "{", "}", "{x}", "{0:D2", "{0:Q}"}) {
    EXPECT_THROW((void)Format(bad, 1), FormatError) << bad;
  }
  EXPECT_EQ(RealText(199.0f), "199.0");
  EXPECT_EQ(RealText(0.1f), "0.1");
}

TEST(Decimal, KeepsPricesExact) {
  Decimal price = Decimal::Parse("4.50");
  EXPECT_EQ(price.ToText(), "4.50");
  EXPECT_EQ(price, Decimal::Parse("4.5"));
  EXPECT_EQ((price * Decimal(3)).ToText(), "13.50");
  EXPECT_EQ((price - Decimal(0.01)).ToText(), "4.49");
  EXPECT_EQ((Decimal(1) / Decimal(3)).Round(4).ToText(), "0.3333");
  EXPECT_EQ((Decimal(1) / Decimal(4)).ToText(), "0.25");
  EXPECT_EQ(Decimal::Parse("2.5").Round().ToText(), "2");
  EXPECT_EQ(Decimal::Parse("2.51").Round().ToText(), "3");
  EXPECT_EQ(Decimal::Parse("0.45").Round(1).ToText(), "0.4");
  EXPECT_EQ(Decimal::Parse("1.2E3").ToText(), "1200");
  EXPECT_LT(Decimal::Parse("-0.001"), Decimal());
  EXPECT_EQ(double(Decimal(4.99)), 4.99);
  for (const char* bad : {"", "1,5", "abc", "1.2.3", "1e", "99999999999999999999999999999999"}) {
    EXPECT_FALSE(Decimal::TryParse(bad)) << bad;
  }
}

TEST(Strings, KnowTheLettersOfEveryAlphabet) {
  EXPECT_EQ(Lower("ÄPFEL Ёлка"), "äpfel ёлка");
  EXPECT_TRUE(SameIgnoringCase("Скорость", "СКОРОСТЬ"));
  EXPECT_EQ(Lower("\xFF X"), "\xFF x");
  EXPECT_EQ(TryParse<int>(" 12 "), 12);
  EXPECT_FALSE(TryParse<int>("12x"));
  EXPECT_FALSE(TryParse<int>("99999999999"));
  EXPECT_EQ(Split("a,,b", ",").size(), 3u);
  EXPECT_EQ(Replace("a-b-c", "-", "--"), "a--b--c");
}

}  // namespace engine
