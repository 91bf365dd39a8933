/*
 * Writes values as text by a form, and sets them into the places of a longer text. Reals, decimals
 * and whole numbers with a fractional form are first written out plainly and read into Digits, so
 * rounding works on decimal characters and not on binary values. ByForm then picks a standard
 * layout or a pattern. Format cuts each place into index, width and form and leaves the value to
 * FormatValue::ToText, which chooses by type.
 */
#include "engine/core/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/core/Strings.h"

namespace engine {

namespace {

/// A number as people see it: its digits, and where the point stands among them.
struct Digits {
  // 1234.5 is "12345" with point 4, 5000 is "5" with point 4, and 0.05 is "5" with point -1. The
  // sign stays when rounding leaves 0, so writers check the digits before showing it.
  bool negative = false;
  std::string digits;  // without zeros at either end; empty for 0
  int point = 0;       // digits before the point; may be below 0 or beyond the last

  static Digits From(std::string_view text) {
    Digits number;
    if (text.starts_with('-')) number.negative = true, text.remove_prefix(1);
    size_t end = std::min(text.find('e'), text.size());
    int exponent = 0;
    if (end < text.size()) {
      std::string_view power = text.substr(end + 1);
      // from_chars doesn't accept a plus sign.
      if (power.starts_with('+')) power.remove_prefix(1);
      std::from_chars(power.data(), power.data() + power.size(), exponent);
    }
    bool whole = true;
    for (char c : text.substr(0, end)) {
      if (c == '.') {
        whole = false;
      } else {
        number.digits += c;
        number.point += whole;
      }
    }
    number.point += exponent;
    // Each zero dropped in front moves the point: "0.05" gives "005" with point 1, then "5" with
    // point -1. For 0 nothing is found, and min makes that all the digits.
    size_t zeros = std::min(number.digits.find_first_not_of('0'), number.digits.size());
    number.digits.erase(0, zeros);
    number.point = number.digits.empty() ? 0 : number.point - int(zeros);
    while (number.digits.ends_with('0')) number.digits.pop_back();
    return number;
  }

  /// Halves away from zero.
  void Round(int decimals) {
    // How many digits stay. 9.96 to one decimal keeps "99" of "996", rounds up through both nines
    // and ends as "1" with point 2, which is 10. Below 0, even the first digit is too small to
    // round up.
    int keep = point + decimals;
    if (keep >= std::ssize(digits)) return;
    bool up = keep >= 0 && digits[size_t(keep)] >= '5';
    digits.resize(size_t(std::max(keep, 0)));
    if (up) {
      size_t i = digits.size();
      while (i > 0 && digits[i - 1] == '9') digits[--i] = '0';
      if (i > 0) {
        ++digits[i - 1];
      } else {
        // Every kept digit was a 9, or none was kept: 0.05 to one decimal becomes "1" with point
        // 0, which is 0.1.
        digits.insert(0, "1");
        ++point;
      }
    }
    while (digits.ends_with('0')) digits.pop_back();
    if (digits.empty()) point = 0;
  }

  std::string Whole(int leastDigits, bool grouped) const {
    std::string text;
    // Places beyond the last digit are zeros. With a point at or below 0 nothing is added, and
    // leastDigits alone decides whether a "0" is shown.
    for (int i = 0; i < point; ++i) text += i < std::ssize(digits) ? digits[size_t(i)] : '0';
    if (int(text.size()) < leastDigits) text.insert(0, size_t(leastDigits) - text.size(), '0');
    if (grouped) {
      // From the right, so that earlier places stay valid: "1234567" becomes "1234,567", then
      // "1,234,567". Filled-in zeros are grouped too.
      for (int i = int(text.size()) - 3; i > 0; i -= 3) text.insert(size_t(i), ",");
    }
    return text;
  }
  std::string Fraction(int least, int most) const {
    std::string text;
    // As many decimals as the digits need, within the limits. For 0.05 that is 1 - -1 = 2, and the
    // place at index -1 is written as a zero.
    int last = std::clamp(int(digits.size()) - point, least, most);
    for (int i = point; i < point + last; ++i)
      text += i >= 0 && i < std::ssize(digits) ? digits[size_t(i)] : '0';
    return text;
  }
  std::string Fixed(int decimals, bool grouped) {
    Round(decimals);
    // Asked after rounding, so -0.001 with two decimals is "0.00" without a sign.
    std::string text = negative && !digits.empty() ? "-" : "";
    text += Whole(1, grouped);
    if (decimals > 0) text += "." + Fraction(decimals, decimals);
    return text;
  }
};

template <class Real>
std::optional<std::string> NotANumber(Real value) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  return {};
}

template <class Real>
Digits DigitsOf(Real value) {
  char text[64];
  // Done in the value's own type: 0.1f has the one digit 1, while as a double it would show many
  // more.
  char* end = std::to_chars(text, std::end(text), value, std::chars_format::scientific).ptr;
  return Digits::From({text, end});
}

/// The shortest text that reads back. Nobody wants to see 10 million coins as 1E+07, so only numbers of no
/// everyday size get an exponent.
template <class Real>
std::string Shortest(Real value) {
  if (auto special = NotANumber(value)) return *special;
  Digits number = DigitsOf(value);
  // signbit also sees the sign of a negative zero, which gives "-0".
  std::string sign = std::signbit(value) ? "-" : "";
  // 0.0001 has point -3 and is written out, 0.00001 has -4 and becomes "1E-05"; at the other end
  // 1E+15 is the first with an exponent. 0 has point 0, so digits[0] below exists.
  if (number.point <= 15 && number.point > -4) {
    std::string text = sign + number.Whole(1, false);
    int decimals = std::max(0, int(number.digits.size()) - number.point);
    return decimals > 0 ? text + "." + number.Fraction(decimals, decimals) : text;
  }
  std::string text = sign + number.digits[0];
  if (number.digits.size() > 1) text += "." + number.digits.substr(1);
  int exponent = number.point - 1;
  std::string power = std::to_string(std::abs(exponent));
  return text + (exponent < 0 ? "E-" : "E+") + (power.size() < 2 ? "0" : "") + power;
}

[[noreturn]] void ThrowForm(std::string_view form) {
  throw FormatError("'" + std::string(form) + "' is no form for this value");
}

/// "0.##", "#,0", "00.000%"; signs stand for themselves, and a part after ';' is for numbers below 0.
std::string ByPattern(Digits number, std::string_view form) {
  if (size_t semicolon = form.find(';'); semicolon != form.npos) {
    if (number.negative) {
      std::string_view negative = form.substr(semicolon + 1);
      // The part for negative numbers writes its own sign: -5 by "0;(0)" is "(5)". Anything after
      // a second ';' is left out.
      number.negative = false;
      return ByPattern(number, negative.substr(0, negative.find(';')));
    }
    form = form.substr(0, semicolon);
  }
  std::string before, after;
  int leastWhole = 0, leastDecimals = 0, mostDecimals = 0;
  bool point = false, grouped = false, any = false;
  for (size_t i = 0; i < form.size(); ++i) {
    char c = form[i];
    if (c == '0' || c == '#') {
      any = true;
      if (point) {
        ++mostDecimals;
        // The last '0' sets the least, so any '#' before it counts as well.
        if (c == '0') leastDecimals = mostDecimals;
      } else {
        // From the first '0' on, each place must be filled: "#,##0" asks for one digit, "000" for
        // three.
        leastWhole += c == '0' || leastWhole > 0;
      }
    } else if (c == '.' && !point) {
      point = true;
    } else if (c == ',' && any && !point) {
      grouped = true;
    } else {
      // Moves the point before anything is rounded, so 0.125 by "0.0%" is "12.5%". 0 has to keep
      // point 0.
      if (c == '%') number.point += number.digits.empty() ? 0 : 2;
      // Comes after the test for '%', so an escaped one is only text and doesn't scale the number.
      if (c == '\\' && i + 1 < form.size()) c = form[++i];
      if (c == '\'' || c == '"') continue;
      (any ? after : before) += c;
    }
  }
  // Without a place for a digit the number isn't shown at all.
  if (!any) return before;
  number.Round(mostDecimals);
  // The sign goes before the leading text: -5 by "$0" is "-$5".
  std::string text = number.negative && !number.digits.empty() ? "-" : "";
  text += before + number.Whole(leastWhole, grouped);
  if (std::string fraction = number.Fraction(leastDecimals, mostDecimals); !fraction.empty())
    text += "." + fraction;
  return text + after;
}

char UpperLetter(char c) { return c >= 'a' && c <= 'z' ? char(c - 'a' + 'A') : c; }

std::string ByForm(Digits number, std::string_view form) {
  // The form must not be empty; the callers deal with that case first.
  char kind = UpperLetter(form[0]);
  std::optional<int> precision = form.size() == 1 ? std::optional(-1) : TryParse<int>(form.substr(1));
  // The digit test keeps "F-2" from passing as a precision; it is read as a pattern. -1 stands for
  // no precision given.
  bool isStandard = kind >= 'A' && kind <= 'Z' && precision && (form.size() == 1 || std::isdigit(form[1]));
  if (!isStandard) return ByPattern(std::move(number), form);
  int decimals = *precision < 0 ? 2 : std::min(*precision, 99);
  switch (kind) {
    case 'F':
      return number.Fixed(decimals, false);
    case 'N':
      return number.Fixed(decimals, true);
    case 'P':
      if (!number.digits.empty()) number.point += 2;
      return number.Fixed(decimals, false) + "%";
    default:
      ThrowForm(form);
  }
}

template <class Int>
std::string OfWhole(Int value, std::string_view form) {
  char kind = form.empty() ? 'G' : UpperLetter(form[0]);
  if (kind == 'D' || kind == 'X' || kind == 'G') {
    std::optional<int> digits = form.size() > 1 ? TryParse<int>(form.substr(1)) : std::optional(0);
    if (!digits || *digits < 0 || *digits > 99) ThrowForm(form);
    char text[32];
    int base = kind == 'X' ? 16 : 10;
    auto bits = uint64_t(value);
    // Negating the unsigned bits gives the right size even for INT64_MIN. In base 16 a negative
    // number shows its 64 bits instead, so -1 is sixteen F.
    bool negative = std::signed_integral<Int> && value < Int(0) && base == 10;
    std::string result(text, std::to_chars(text, std::end(text), negative ? -bits : bits, base).ptr);
    if (kind == 'X' && form[0] == 'X') result = Upper(result);
    // The sign isn't counted: -42 by "D5" is "-00042". With 'G' the number is checked but has no
    // effect.
    if (kind != 'G' && int(result.size()) < *digits) result.insert(0, size_t(*digits) - result.size(), '0');
    return negative ? "-" + result : result;
  }
  return ByForm(Digits::From(std::to_string(value)), form);
}

template <class Real>
std::string OfReal(Real value, std::string_view form) {
  if (form.empty() || form == "G" || form == "R") return Shortest(value);
  // Has to come before DigitsOf, which can take only real digits.
  if (auto special = NotANumber(value)) return *special;
  return ByForm(DigitsOf(value), form);
}

}  // namespace

std::string FormatValue::ToText(std::string_view form) const {
  struct Visitor {
    std::string_view form;
    std::string operator()(std::monostate) { return ""; }
    std::string operator()(bool value) { return value ? "True" : "False"; }
    std::string operator()(int64_t value) { return OfWhole(value, form); }
    std::string operator()(uint64_t value) { return OfWhole(value, form); }
    std::string operator()(float value) { return OfReal(value, form); }
    std::string operator()(double value) { return OfReal(value, form); }
    std::string operator()(const Decimal& value) {
      return form.empty() || form == "G" ? value.ToText() : ByForm(Digits::From(value.ToText()), form);
    }
    std::string operator()(TimeSpan value) { return value.ToText(form); }
    std::string operator()(DateTime value) { return value.ToText(form); }
    std::string operator()(const std::string& value) { return value; }
  };
  return std::visit(Visitor{form}, value_);
}

template <class Real>
static std::string WithDecimals(Real value) {
  std::string text = Shortest(value);
  // Lets 5 appear as "5.0", so it can't be mistaken for a whole number. An exponent or "NaN" is
  // left alone, and isfinite keeps "Infinity" out.
  return text.find_first_of(".EN") == text.npos && std::isfinite(value) ? text + ".0" : text;
}
std::string RealText(float value) { return WithDecimals(value); }
std::string RealText(double value) { return WithDecimals(value); }

static size_t Length(std::string_view text) {
  // Counts UTF-8 characters by skipping the bytes that continue one, so "é" is one wide and
  // columns line up.
  return size_t(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}

std::string Format(std::string_view text, std::span<const FormatValue> values) {
  std::string result;
  std::string_view rest = text;
  auto fail = [&](const char* what) {
    throw FormatError(std::string(what) + ": '" + std::string(text) + "'");
  };
  while (!rest.empty()) {
    size_t brace = std::min(rest.find_first_of("{}"), rest.size());
    result += rest.substr(0, brace);
    rest.remove_prefix(brace);
    if (rest.empty()) break;
    // A doubled brace stands for one brace.
    if (rest.size() > 1 && rest[1] == rest[0]) {
      result += rest[0];
      rest.remove_prefix(2);
      continue;
    }
    // A '}' here has no opening brace, so it fails like a '{' that is never closed.
    size_t end = rest[0] == '}' ? rest.npos : rest.find('}');
    if (end == rest.npos) fail("a brace stands alone");
    std::string_view place = rest.substr(1, end - 1);
    rest.remove_prefix(end + 1);
    // The form is cut off before the comma is looked for, so the comma in "{0:#,0}" isn't taken
    // for a width.
    size_t colon = std::min(place.find(':'), place.size());
    std::string_view form = colon < place.size() ? place.substr(colon + 1) : "";
    place = place.substr(0, colon);
    size_t comma = std::min(place.find(','), place.size());
    std::optional<int> width =
        comma < place.size() ? TryParse<int>(place.substr(comma + 1)) : std::optional(0);
    std::optional<size_t> index = TryParse<size_t>(place.substr(0, comma));
    if (!index || !width || std::abs(*width) > 10'000) fail("a place for a value can't be read");
    if (*index >= values.size()) fail("a value is missing");
    std::string value = values[*index].ToText(form);
    size_t wanted = size_t(std::abs(*width)), length = Length(value);
    // Compared first, as the unsigned difference would wrap; a longer value is never cut.
    std::string blanks(wanted > length ? wanted - length : 0, ' ');
    // A negative width puts the blanks behind: "ab" in "{0,-5}" gets three after it.
    result += *width < 0 ? value + blanks : blanks + value;
  }
  return result;
}

}  // namespace engine
