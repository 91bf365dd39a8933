#include "engine/ui/TextBlock.h"

#include <gtest/gtest.h>

#include "engine/render/Texture.h"
#include "engine/ui/Text.h"

namespace engine {

TEST(TextTags, AreReadAndWhatIsNoneIsShown) {
  struct {
    const char* text;
    const char* plain;
    int spans;
  } cases[] = {
      {"<color=#FF0000>3</color> laps", "3 laps", 1},
      {"<size=70%><b>NEW</b></size>", "NEW", 2},
      {"a<br>b", "a\nb", 0},
      {"5 < 6 > 4", "5 < 6 > 4", 0},
      {"<unknown>x</unknown>", "<unknown>x</unknown>", 0},
      {"<link=\"store\">shop</link>", "shop", 1},
      {"<color=red>never closed", "never closed", 1},
      {"</b>", "</b>", 0},
      {"<size=0>x", "<size=0>x", 0},
  };
  for (auto& c : cases) {
    TaggedText read = ReadTags(c.text);
    EXPECT_EQ(read.plain, c.plain);
    EXPECT_EQ(read.spans.size(), c.spans) << c.text;
  }
  TaggedText nested = ReadTags("<color=#112233>a<alpha=#80>b</alpha></color>c");
  ASSERT_EQ(nested.spans.size(), 2u);
  EXPECT_EQ(nested.spans[0].end, 2u);
  EXPECT_EQ(nested.spans[1].begin, 1u);
  EXPECT_NEAR(nested.spans[1].value, 0x80 / 255.f, 1e-5);
}

TEST(TextBlock, ShrinksAndThenWrapsWhatDoesNotFit) {
  TextStyle style{.size = 100, .smallestShare = 0.72f};
  TextBlock wide("START THE RACE", style, 0, 0);
  float width = wide.Size().x, height = wide.Size().y;
  TextBlock shrunk("START THE RACE", style, width * 0.8f, 0);
  EXPECT_NEAR(shrunk.Size().x, width * 0.8f, width * 0.02f);
  EXPECT_LT(shrunk.Size().y, height);
  TextBlock wrapped("START THE RACE", style, width * 0.6f, 0);
  EXPECT_GT(wrapped.Size().y, height * 1.2f);
  EXPECT_LE(wrapped.Size().x, width * 0.6f + 1);
}

TEST(TextBlock, DrawsSharedLettersAsTheLanguageDoes) {
  auto draw = [](const char* language) {
    Text::SetLanguage(language);
    TextBlock block("直", {.size = 100, .color = {1, 1, 1, 1}}, 0, 0);
    std::span<const uint8_t> pixels = block.Draw(1).Pixels();
    return std::vector(pixels.begin(), pixels.end());
  };
  EXPECT_NE(draw("ja"), draw("zh-cn"));
}

TEST(TextBlock, TakesAnyBytes) {
  TextBlock broken("\xFF\xFE ok \xE4\xB8", {.size = 40}, 0, 0);
  EXPECT_GT(broken.Size().x, 0);
}

}  // namespace engine
