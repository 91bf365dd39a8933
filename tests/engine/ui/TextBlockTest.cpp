/*
 * Checks how tags in a text become spans over plain text, and how a block of text is shrunk,
 * wrapped and drawn. The tests that shrink and wrap first measure a block without limits, given as
 * 0, and take shares of its width, so they don't rest on one font's measures.
 */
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
  // The plain text is "abc". The color covers 0 to 2 and the alpha 1 to 2, so an end is the first
  // position after its span.
  EXPECT_EQ(nested.spans[0].end, 2u);
  EXPECT_EQ(nested.spans[1].begin, 1u);
  EXPECT_NEAR(nested.spans[1].value, 0x80 / 255.f, 1e-5);
}

TEST(TextBlock, ShrinksAndThenWrapsWhatDoesNotFit) {
  TextStyle style{.size = 100, .smallestShare = 0.72f};
  TextBlock wide("START THE RACE", style, 0, 0);
  float width = wide.Size().x, height = wide.Size().y;
  // 0.8 lies above the smallest share of 0.72, so a smaller size is enough here. 0.6 lies below
  // it, so the next block needs a second line.
  TextBlock shrunk("START THE RACE", style, width * 0.8f, 0);
  EXPECT_NEAR(shrunk.Size().x, width * 0.8f, width * 0.02f);
  EXPECT_LT(shrunk.Size().y, height);
  TextBlock wrapped("START THE RACE", style, width * 0.6f, 0);
  EXPECT_GT(wrapped.Size().y, height * 1.2f);
  EXPECT_LE(wrapped.Size().x, width * 0.6f + 1);
}

TEST(TextBlock, BreaksBetweenWordsOnly) {
  for (const char* text : {"12,500", "Réductions quotidiennes", "¡Desbloqueado!",
                           "광고를 끝까지 봐야 인정돼요.", "우주비행사", "Entwicklungsstufe 3"}) {
    for (bool wrap : {false, true}) {
      for (float share : {0.9f, 0.7f, 0.5f, 0.45f}) {
        const TextStyle style{.size = 100, .smallestShare = 0.72f, .wrap = wrap};
        const float width = TextBlock(text, {.size = 100}, 0, 0).Size().x * share;
        TextBlock block(text, style, width, 0);
        EXPECT_LE(block.Size().x, width + 1) << text << " at " << share;
        for (size_t i = 1; i < block.Plain().size(); ++i) {
          // A line may begin after a space, and a byte of the form 10xxxxxx continues a UTF-8
          // character, so neither tells of a break inside a word.
          if (block.Plain()[i - 1] == ' ' || (block.Plain()[i] & 0xC0) == 0x80) continue;
          // A full stop of another font begins a little lower.
          EXPECT_LT(block.CaretAt(int(i)).y - block.CaretAt(int(i - 1)).y, 25) << text << " at " << share;
        }
      }
    }
  }
  // What no size makes fit is broken, and stays inside.
  TextBlock typed(std::string(200, 'm'), {.size = 50, .smallestShare = 0.72f, .wrap = true}, 400, 0);
  EXPECT_LE(typed.Size().x, 401);
  EXPECT_GT(typed.Size().y, 100);
}

TEST(TextBlock, DrawsSharedLettersAsTheLanguageDoes) {
  auto draw = [](const char* language) {
    Text::SetLanguage(language);
    TextBlock block("直", {.size = 100, .color = {1, 1, 1, 1}}, 0, 0);
    // Copied before the block goes at the end of the lambda, since a span doesn't own its pixels.
    std::span<const uint8_t> pixels = block.Draw(1).Pixels();
    return std::vector(pixels.begin(), pixels.end());
  };
  EXPECT_NE(draw("ja"), draw("zh-cn"));
}

TEST(TextBlock, TakesAnyBytes) {
  // FF and FE don't occur in UTF-8, and E4 B8 is a character of three bytes without its last.
  TextBlock broken("\xFF\xFE ok \xE4\xB8", {.size = 40}, 0, 0);
  EXPECT_GT(broken.Size().x, 0);
}

}  // namespace engine
