// The forms that dates and time spans share: letters that stand for numbers, and signs that stand for
// themselves.
#pragma once

#include <string>
#include <string_view>

#include "engine/core/Strings.h"

namespace engine {

/// A piece of a form: "yyyy", or a text as it stands.
struct FormPiece {
  char letter = 0;  // 0: a text
  int count = 0;
  std::string_view text;
};

/// Takes the next piece off. `letters` are those that stand for something.
inline FormPiece TakePiece(std::string_view& form, std::string_view letters) {
  char c = form[0];
  if (c == '\\' && form.size() > 1) {
    FormPiece piece{.text = form.substr(1, 1)};
    form.remove_prefix(2);
    return piece;
  }
  if (c == '\'' || c == '"') {
    size_t end = form.find(c, 1);
    if (end == form.npos) throw FormatError("a quote in a time's form never ends");
    FormPiece piece{.text = form.substr(1, end - 1)};
    form.remove_prefix(end + 1);
    return piece;
  }
  if (letters.find(c) == letters.npos) {
    FormPiece piece{.text = form.substr(0, 1)};
    form.remove_prefix(1);
    return piece;
  }
  size_t count = std::min(form.find_first_not_of(c), form.size());
  form.remove_prefix(count);
  return {.letter = c, .count = int(count)};
}

/// At least so many digits.
inline std::string Padded(int64_t number, int digits) {
  std::string text = std::to_string(number);
  if (int(text.size()) < digits) text.insert(0, size_t(digits) - text.size(), '0');
  return text;
}

/// The first digits of a second's fraction, which has seven.
inline std::string FractionDigits(int64_t ticks, int digits) {
  if (digits > 7) throw FormatError("a second has no more than seven decimals");
  return Padded(ticks, 7).substr(0, size_t(digits));
}

/// Takes between `least` and `most` digits off.
inline std::optional<int> TakeNumber(std::string_view& text, int least, int most) {
  int value = 0, count = 0;
  while (count < most && size_t(count) < text.size() && text[size_t(count)] >= '0' &&
         text[size_t(count)] <= '9') {
    value = value * 10 + (text[size_t(count)] - '0');
    ++count;
  }
  if (count < least) return {};
  text.remove_prefix(size_t(count));
  return value;
}

/// Takes one to seven decimals off, as ticks.
inline std::optional<int> TakeFraction(std::string_view& text, int least = 1, int most = 7) {
  size_t before = text.size();
  std::optional<int> digits = TakeNumber(text, least, most);
  if (!digits) return {};
  int ticks = *digits;
  for (size_t taken = before - text.size(); taken < 7; ++taken) ticks *= 10;
  return ticks;
}

inline bool Take(std::string_view& text, std::string_view what) {
  if (!text.starts_with(what)) return false;
  text.remove_prefix(what.size());
  return true;
}

}  // namespace engine
