#include "engine/ui/TextFit.h"

#include <algorithm>
#include <cctype>

#include "engine/ui/Text.h"

namespace engine {

TextFit TextFit::Of(Text& text) {
  TextFit fit;
  const std::string plain = text.PlainText();
  Vec2 min{1e9f}, max{-1e9f};
  float tallest = 0;
  Rect last;
  bool wasLetter = false;
  for (size_t i = 0; i <= plain.size(); ++i) {
    if (i < plain.size() && (plain[i] & 0xC0) == 0x80) continue;  // within a letter
    const Rect caret = text.CaretAt(int(i));
    min = glm::min(min, caret.Min()), max = glm::max(max, caret.Max());
    tallest = std::max(tallest, caret.height);
    // Chinese and Japanese break anywhere: their letters take three bytes.
    const bool isLetter =
        i < plain.size() && (std::isalnum(static_cast<unsigned char>(plain[i])) || (plain[i] & 0xE0) == 0xC0);
    if (wasLetter && isLetter && std::abs(last.y - caret.y) > caret.height / 2) fit.cutsWord = true;
    wasLetter = isLetter, last = caret;
  }
  const auto lines = 1 + std::ranges::count(plain, '\n');
  fit.share = tallest / (text.PreferredSize().y / float(lines));
  // What the font leaves free above and below the letters may stand out.
  const float free = tallest - text.fontSize * fit.share;
  fit.ink = {min.x, min.y + free / 2, max.x - min.x, max.y - min.y - free};
  return fit;
}

std::string TextFit::Fault(const Text& text) const {
  constexpr float tolerance = 16;  // in units
  // It shrinks to whole sizes.
  const float smallest = std::min(text.smallestShare, 0.72f) - 0.04f;
  if (cutsWord) return "breaks a word";
  if (share < smallest) return "is too small";
  const Rect room = text.rect().Rect();
  const bool isLarger = ink.width > room.width + tolerance || ink.height > room.height + tolerance;
  return isLarger ? "is larger than its place" : "";
}

}  // namespace engine
