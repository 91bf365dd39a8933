/*
 * Trims, parses, changes, splits and joins UTF-8 texts. Lower and Upper take a text apart with
 * TakeCharacter, change each valid character and put it together again with Append; bytes that
 * aren't valid UTF-8 pass through as they were. Searching, splitting and unescaping work on plain
 * bytes.
 */
#include "engine/core/Strings.h"

#include <wctype.h>

#include <charconv>
#include <clocale>

namespace engine {

// The range runs from tab to carriage return, line feed included. It doesn't depend on the locale,
// and no byte of a longer UTF-8 character falls into it.
static bool IsSpace(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

// Gives a view into the same memory, without a copy.
std::string_view Trim(std::string_view text) {
  while (!text.empty() && IsSpace(text.front())) text.remove_prefix(1);
  while (!text.empty() && IsSpace(text.back())) text.remove_suffix(1);
  return text;
}
bool IsBlank(std::string_view text) { return Trim(text).empty(); }

template <class T>
std::optional<T> TryParse(std::string_view text) {
  text = Trim(text);
  if constexpr (std::same_as<T, bool>) {
    if (SameIgnoringCase(text, "true")) return true;
    if (SameIgnoringCase(text, "false")) return false;
    return {};
  } else {
    // from_chars knows no plus sign, so one is skipped here. "+-5" keeps its plus and therefore
    // fails, as does "+" alone.
    if (text.starts_with('+') && text.size() > 1 && text[1] != '-') text.remove_prefix(1);
    T value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // from_chars stops at the first character it can't use, so "12abc" is refused by the check of
    // `end`, and 300 as uint8_t by `error`.
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) return {};
    return value;
  }
}
// The template's body is in this file, so other files can use just the types listed here.
template std::optional<bool> TryParse<bool>(std::string_view);
template std::optional<int8_t> TryParse<int8_t>(std::string_view);
template std::optional<uint8_t> TryParse<uint8_t>(std::string_view);
template std::optional<int16_t> TryParse<int16_t>(std::string_view);
template std::optional<uint16_t> TryParse<uint16_t>(std::string_view);
template std::optional<int32_t> TryParse<int32_t>(std::string_view);
template std::optional<uint32_t> TryParse<uint32_t>(std::string_view);
template std::optional<int64_t> TryParse<int64_t>(std::string_view);
template std::optional<uint64_t> TryParse<uint64_t>(std::string_view);
template std::optional<float> TryParse<float>(std::string_view);
template std::optional<double> TryParse<double>(std::string_view);

char32_t TakeCharacter(std::string_view& text) {
  auto first = uint8_t(text[0]);
  // The leading bits tell the length: 110 means two bytes, 1110 three, 11110 four. For "é", C3 A9,
  // the mask leaves 3 of the first byte, and 3 << 6 | 0x29 is 0xE9.
  int length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
  char32_t character = length == 1 ? first : first & (0x7F >> length);
  for (int i = 1; i < length; ++i) {
    // A text that ends too early or a byte that doesn't continue the character sets length to 0,
    // which also ends the loop.
    if (size_t(i) >= text.size() || (uint8_t(text[i]) & 0xC0) != 0x80)
      length = 0;
    else
      character = character << 6 | (uint8_t(text[i]) & 0x3F);
  }
  // One byte is taken even then, so callers that loop until the text is empty come to an end. 0xFF
  // gives 0x1100FF.
  if (length == 0) length = 1, character = 0x110000 + first;
  text.remove_prefix(size_t(length));
  return character;
}

// The reverse of TakeCharacter: 0x1100FF becomes the byte 0xFF again, and 0x20AC becomes E2 82 AC.
static void Append(std::string& text, char32_t c) {
  if (c >= 0x110000) {
    text += char(c - 0x110000);
  } else if (c < 0x80) {
    text += char(c);
  } else if (c < 0x800) {
    text += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
  } else if (c < 0x10000) {
    text += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
  } else {
    text += {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)),
             char(0x80 | (c & 0x3F))};
  }
}

/// The same letters on every device, whatever its language.
static locale_t AllLetters() {
  static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  return letters;
}

// One character becomes exactly one other, so Upper can't make "SS" of "ß". The length in bytes
// may still change; the reserved size is just a first guess.
static std::string Changed(std::string_view text, wint_t (*change)(wint_t, locale_t)) {
  std::string result;
  result.reserve(text.size());
  while (!text.empty()) {
    char32_t c = TakeCharacter(text);
    Append(result, c < 0x110000 ? char32_t(change(wint_t(c), AllLetters())) : c);
  }
  return result;
}
std::string Lower(std::string_view text) { return Changed(text, &towlower_l); }
std::string Upper(std::string_view text) { return Changed(text, &towupper_l); }
bool SameIgnoringCase(std::string_view a, std::string_view b) { return Lower(a) == Lower(b); }

std::string Replace(std::string_view text, std::string_view what, std::string_view with) {
  // An empty text would be found at 0 again and again without `text` getting shorter.
  if (what.empty()) return std::string(text);
  std::string result;
  // The search goes on behind each match and never looks at what was put in: "aaa" with "b" for
  // "aa" gives "ba".
  for (size_t found; (found = text.find(what)) != text.npos; text.remove_prefix(found + what.size())) {
    result += text.substr(0, found);
    result += with;
  }
  return result += text;
}

std::vector<std::string> Split(std::string_view text, std::string_view separator) {
  std::vector<std::string> parts;
  if (!separator.empty()) {
    for (size_t found; (found = text.find(separator)) != text.npos;
         text.remove_prefix(found + separator.size())) {
      parts.emplace_back(text.substr(0, found));
    }
  }
  // What follows the last separator, even if empty, so there is at least one part. An empty
  // separator leaves the text whole.
  parts.emplace_back(text);
  return parts;
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
  std::string text;
  for (const std::string& part : parts) {
    // Compares places, not contents, so a later part equal to the first still gets its separator.
    if (&part != &parts.front()) text += separator;
    text += part;
  }
  return text;
}

std::string Unescaped(std::string_view address) {
  std::string path;
  for (size_t i = 0; i < address.size(); ++i) {
    unsigned char byte = 0;
    const char* code = address.data() + i + 1;
    // Both characters must be hexadecimal digits: "%4g" stays as it is. The result isn't read
    // again, so "%2541" gives "%41".
    if (address[i] == '%' && i + 2 < address.size() &&
        std::from_chars(code, code + 2, byte, 16).ptr == code + 2) {
      path += char(byte);
      i += 2;
    } else {
      path += address[i];
    }
  }
  return path;
}

}  // namespace engine
