#include "engine/core/Strings.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Strings, KnowTheLettersOfEveryAlphabet) {
  EXPECT_EQ(Lower("ÄPFEL Ёлка"), "äpfel ёлка");
  EXPECT_TRUE(SameIgnoringCase("Скорость", "СКОРОСТЬ"));
  EXPECT_EQ(Lower("\xFF X"), "\xFF x");
}

TEST(Strings, ReadNumbersWholeOrNotAtAll) {
  EXPECT_EQ(TryParse<int>(" +12\n"), 12);
  EXPECT_EQ(TryParse<int64_t>("-9223372036854775808"), INT64_MIN);
  EXPECT_EQ(TryParse<float>("1.5e2"), 150.0f);
  EXPECT_EQ(TryParse<bool>("TRUE"), true);
  for (const char* bad : {"", " ", "+", "+-1", "12x", "1 2", "1.5", "0x10", "99999999999"}) {
    EXPECT_FALSE(TryParse<int>(bad)) << bad;
  }
}

TEST(Strings, TakeTextsApartAndTogether) {
  EXPECT_EQ(Split("a,,b,", ","), (std::vector<std::string>{"a", "", "b", ""}));
  EXPECT_EQ(Join(Split("a::b::c", "::"), "/"), "a/b/c");
  EXPECT_EQ(Replace("a-b-c", "-", "--"), "a--b--c");
  EXPECT_EQ(Trim(" \t two words \r\n"), "two words");
  EXPECT_TRUE(IsBlank(" \n"));
}

TEST(Strings, ReadAddresses) {
  EXPECT_EQ(Unescaped("my%20car%2Ebin"), "my car.bin");
  for (const char* plain : {"100%", "%4g", "%", "a+b"}) EXPECT_EQ(Unescaped(plain), plain);
}

}  // namespace engine
