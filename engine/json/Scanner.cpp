/*
 * Walks through a JSON text by recursion, one function for each kind of value, and throws at the
 * first fault with its line and path. It builds no values: at_ is the place reached, and path_
 * grows and shrinks with the members and elements entered. Before each value it calls the visitor,
 * which can stop the scan; LineOf uses that to find the line of a path. SignLength also serves the
 * writing of texts.
 */
#include "engine/json/Scanner.h"

#include <algorithm>
#include <cctype>
#include <charconv>

#include "engine/json/Value.h"

namespace engine::json {

size_t SignLength(std::string_view text) {
  // Bytes beyond the end count as 0, which can't continue a sign, so a sign that is cut off gives
  // 0 as well.
  auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
  uint8_t first = byte(0);
  if (first < 0x80) return text.empty() ? 0 : 1;
  size_t length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
  // Bytes from 0x80 to 0xC1 can't start a sign, and those above 0xF4 would lead past U+10FFFF.
  if (first < 0xC2 || first > 0xF4) return 0;
  for (size_t i = 1; i < length; ++i) {
    if ((byte(i) & 0xC0) != 0x80) return 0;
  }
  // longer than needed, halves of pairs, and beyond the last sign
  if ((first == 0xE0 && byte(1) < 0xA0) || (first == 0xED && byte(1) > 0x9F) ||
      (first == 0xF0 && byte(1) < 0x90) || (first == 0xF4 && byte(1) > 0x8F)) {
    return 0;
  }
  return length;
}

void Scanner::Scan(const std::function<bool()>& visit) {
  // The mark is skipped by moving at_, not by cutting the text.
  if (text_.starts_with("\xEF\xBB\xBF")) at_ = 3;
  SkipBlanks();
  if (at_ == text_.size()) Fail("the text is empty");
  // When the visitor has stopped the scan, what follows stays unchecked.
  if (!ScanValue(visit)) return;
  SkipBlanks();
  if (at_ < text_.size()) Fail("more follows after the end");
}

int Scanner::Line() const { return 1 + int(std::count(text_.begin(), text_.begin() + at_, '\n')); }

void Scanner::Fail(const std::string& message) const { throw Error(message, path_.ToText(), Line()); }

void Scanner::SkipBlanks() {
  while (at_ < text_.size() && std::string_view(" \t\r\n").find(text_[at_]) != std::string_view::npos) ++at_;
}

// Throws at the end of the text. So after it gives false, text_[at_] can be read without another
// check; several callers count on that.
bool Scanner::Take(char sign) {
  if (at_ == text_.size()) Fail("the text ends too early");
  if (text_[at_] != sign) return false;
  ++at_;
  return true;
}

bool Scanner::ScanValue(const std::function<bool()>& visit) {
  if (at_ == text_.size()) Fail("the text ends too early");
  if (!visit()) return false;
  char first = text_[at_];
  // The depth of the path is the number of arrays and objects around this value. The check comes
  // before going deeper, so it also bounds the recursion.
  if ((first == '{' || first == '[') && path_.Depth() >= maxDepth_) {
    throw Error("it is deeper than " + std::to_string(maxDepth_) + " levels", {}, Line());
  }
  if (first == '{') return ScanObject(visit);
  if (first == '[') return ScanArray(visit);
  if (first == '"') {
    ScanText();
  } else if (first == '-' || std::isdigit(uint8_t(first))) {
    ScanNumber();
  } else {
    auto letter = [](char sign) { return std::isalnum(uint8_t(sign)) != 0; };
    std::string_view rest = text_.substr(at_);
    // The word reaches to the first sign that is no letter or digit, so "nul]" is reported as
    // 'nul' and "trueish" isn't taken for true.
    std::string_view word = rest.substr(0, std::ranges::find_if_not(rest, letter) - rest.begin());
    if (word != "true" && word != "false" && word != "null") {
      Fail("a value is expected, not '" + std::string(word.empty() ? rest.substr(0, 1) : word) + "'");
    }
    at_ += word.size();
  }
  return true;
}

bool Scanner::ScanObject(const std::function<bool()>& visit) {
  ++at_;
  SkipBlanks();
  if (Take('}')) return true;
  while (true) {
    SkipBlanks();
    // At the end of the text this passes, and ScanText throws that the text ends too early. After
    // a comma a name must follow, so {"a": 1,} is refused.
    if (at_ < text_.size() && text_[at_] != '"') Fail("the name of a member is expected");
    // The name is a view into text_, so it outlives this step of the path. Its escapes stay as
    // they are written.
    Inside member(path_, ScanText());
    SkipBlanks();
    if (!Take(':')) Fail("a colon is expected after the name of a member");
    SkipBlanks();
    if (!ScanValue(visit)) return false;
    SkipBlanks();
    if (Take('}')) return true;
    if (!Take(',')) Fail("a comma or } is expected");
  }
}

bool Scanner::ScanArray(const std::function<bool()>& visit) {
  ++at_;
  SkipBlanks();
  if (Take(']')) return true;
  for (size_t index = 0;; ++index) {
    Inside element(path_, index);
    SkipBlanks();
    // After a comma this meets the ']' of [1,] and refuses it as no value.
    if (!ScanValue(visit)) return false;
    SkipBlanks();
    if (Take(']')) return true;
    if (!Take(',')) Fail("a comma or ] is expected");
  }
}

std::string_view Scanner::ScanText() {
  Take('"');
  size_t begin = at_;
  // A missing closing quote ends in the Error that Take throws at the end of the text.
  while (!Take('"')) {
    if (uint8_t(text_[at_]) < 0x20) Fail("a line end or control sign stands in a text: its quote is missing");
    if (text_[at_] == '\\') {
      ScanEscape();
    } else {
      size_t length = SignLength(text_.substr(at_));
      if (length == 0) Fail("it is no UTF-8");
      // Whole signs are skipped at once.
      at_ += length;
    }
  }
  // at_ is already behind the closing quote, hence the 1 less.
  return text_.substr(begin, at_ - 1 - begin);
}

void Scanner::ScanEscape() {
  ++at_;
  if (Take('u')) {
    unsigned first = ScanUnit();
    // Units outside this range are whole signs by themselves.
    if (first < 0xD800 || first > 0xDFFF) return;
    bool pair = first < 0xDC00 && Take('\\') && Take('u');
    if (!pair || (ScanUnit() & ~0x3FFu) != 0xDC00) Fail("half a sign is escaped");
  } else {
    if (std::string_view("\"\\/bfnrt").find(text_[at_]) == std::string_view::npos) {
      Fail("there is no escape \\" + std::string(1, text_[at_]));
    }
    ++at_;
  }
}

unsigned Scanner::ScanUnit() {
  unsigned unit = 0;
  std::string_view digits = text_.substr(at_, 4);
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), unit, 16);
  // from_chars stops at the first sign that is no hexadecimal digit, so fewer than four leave its
  // end short of the mark.
  if (end != digits.data() + 4) Fail("four digits are expected after \\u");
  at_ += 4;
  return unit;
}

void Scanner::ScanNumber() {
  auto digits = [&] {
    size_t begin = at_;
    while (at_ < text_.size() && std::isdigit(uint8_t(text_[at_]))) ++at_;
    return at_ > begin;
  };
  auto next = [&](char sign) { return at_ < text_.size() && text_[at_] == sign; };
  size_t start = at_;
  if (next('-')) ++at_;
  bool zero = next('0');
  size_t begin = at_;
  // "0" and "0.5" pass, but "01" has a second digit after its zero and is refused.
  bool good = digits() && !(zero && at_ > begin + 1);
  // The comma steps over the point first, then at least one digit must follow: "1." is malformed.
  if (good && next('.')) good = (++at_, digits());
  if (good && (next('e') || next('E'))) {
    ++at_;
    if (next('+') || next('-')) ++at_;
    good = digits();
  }
  if (!good) Fail("a number is malformed");

  // the quick reader takes whole numbers of 64 bits, and no infinite ones
  std::string_view number = text_.substr(start, at_ - start);
  const char* end = number.data() + number.size();
  int64_t negative;
  uint64_t positive;
  double real;
  // Each form is tried in the type that can hold it: with a point or exponent as a double, with a
  // minus down to -9223372036854775808, else up to 18446744073709551615.
  std::from_chars_result result = number.find_first_of(".eE") != number.npos
                                      ? std::from_chars(number.data(), end, real)
                                  : number.starts_with('-') ? std::from_chars(number.data(), end, negative)
                                                            : std::from_chars(number.data(), end, positive);
  // Numbers too close to zero, as 1e-400, are out of range for from_chars too, but they aren't too
  // large.
  bool isTiny = number.find("e-") != number.npos || number.find("E-") != number.npos;
  if (result.ec == std::errc::result_out_of_range && !isTiny) Fail("a number is too large");
}

/// A list may also stand there as {"0": …, "1": …}.
static std::string WithoutBrackets(std::string_view path) {
  std::string plain;
  for (char sign : path) {
    if (sign != ']') plain += sign == '[' ? '.' : sign;
  }
  return plain;
}

// Gives the line where the value at this path starts, or 0 when the scan doesn't reach it. An
// empty path means the whole document.
int LineOf(std::string_view text, std::string_view path) {
  const std::string wanted = WithoutBrackets(path);
  Scanner scanner(text, Limits().depth);
  int line = 0;
  try {
    scanner.Scan([&] {
      if (WithoutBrackets(scanner.Path().ToText()) != wanted) return true;
      line = scanner.Line();
      // Stopping here means that faults further down don't matter.
      return false;
    });
  } catch (const Error&) {  // then it isn't there
  }
  return line;
}

}  // namespace engine::json
