/*
 * Checks that new identifiers differ, carry the version digit of random ones and survive a round
 * trip through text, and that malformed text gives no value.
 */
#include "engine/core/Guid.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Guid, IsNewEachTimeAndReadsBack) {
  Guid guid = Guid::New();
  EXPECT_NE(guid, Guid::New());
  EXPECT_EQ(guid.ToText().size(), 36u);
  EXPECT_EQ(guid.ToText()[14], '4');  // the mark of random ones
  EXPECT_EQ(Guid::TryParse(guid.ToText()), guid);

  const char* text = "0f8fad5b-d9cb-469f-a165-70867728950e";
  EXPECT_EQ(Guid::TryParse(text)->ToText(), text);
  // Capital hex digits give the same value, though ToText writes small ones.
  EXPECT_EQ(Guid::TryParse("0F8FAD5B-D9CB-469F-A165-70867728950E"), Guid::TryParse(text));
  for (const char* bad : {"", "0f8fad5b", "0f8fad5bxd9cb-469f-a165-70867728950e",
                          "0f8fad5b-d9cb-469f-a165-7086772895-e", "0f8fad5b-d9cb-469f-a165-70867728950g"}) {
    EXPECT_FALSE(Guid::TryParse(bad)) << bad;
  }
}

}  // namespace engine
