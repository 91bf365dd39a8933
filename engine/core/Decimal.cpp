#include "engine/core/Decimal.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/core/Strings.h"

namespace engine {

namespace {

constexpr int mostDecimals = 28;
constexpr __int128 limit = __int128(10'000'000'000'000'000'000ull) * 1'000'000'000;  // 10 to the 28th

__int128 Size(__int128 value) { return value < 0 ? -value : value; }

/// Takes the last digits off, halves to even.
__int128 WithoutDigits(__int128 value, int count) {
  for (; count > 1; --count) {
    // What was cut must still be known when it lies exactly in the middle.
    bool rest = value % 10 != 0;
    value /= 10;
    if (rest && value % 10 == 0) value += value < 0 ? -1 : 1;
    if (rest && value % 10 == 5) value += value < 0 ? -1 : 1;
  }
  if (count == 0) return value;
  __int128 digit = Size(value % 10), cut = value / 10;
  if (digit > 5 || (digit == 5 && cut % 2 != 0)) cut += value < 0 ? -1 : 1;
  return cut;
}

[[noreturn]] void ThrowTooLarge() { throw RangeError("a decimal number has no more than 28 digits"); }

/// Gives up decimals where there are too many digits.
void Fit(__int128& digits, int& decimals) {
  int surplus = std::max(0, decimals - mostDecimals);
  for (__int128 size = Size(digits); size >= limit; size /= 10) ++surplus;
  surplus = std::max(surplus, decimals - mostDecimals);
  if (surplus > decimals) ThrowTooLarge();
  digits = WithoutDigits(digits, surplus);
  decimals -= surplus;
}

}  // namespace

Decimal::Decimal(double value) {
  char text[32];
  *this = Parse({text, std::to_chars(text, std::end(text), value).ptr});
}

static std::pair<__int128, __int128> Aligned(__int128 a, int aDecimals, __int128 b, int bDecimals,
                                             int& decimals) {
  decimals = std::max(aDecimals, bDecimals);
  // 28 digits and up to 10 more fit; beyond them the smaller part can't be seen in the larger.
  auto raise = [&](__int128 value, int have) {
    for (; have < decimals; ++have) {
      if (Size(value) > limit * 1'000'000'000) ThrowTooLarge();
      value *= 10;
    }
    return value;
  };
  return {raise(a, aDecimals), raise(b, bDecimals)};
}

Decimal Decimal::operator+(const Decimal& other) const {
  Decimal sum;
  auto [a, b] = Aligned(digits_, decimals_, other.digits_, other.decimals_, sum.decimals_);
  sum.digits_ = a + b;
  Fit(sum.digits_, sum.decimals_);
  return sum;
}
Decimal Decimal::operator-(const Decimal& other) const { return *this + -other; }
Decimal Decimal::operator-() const {
  Decimal negative = *this;
  negative.digits_ = -digits_;
  return negative;
}

Decimal Decimal::operator*(const Decimal& other) const {
  Decimal a = *this, b = other, product;
  while (__builtin_mul_overflow(a.digits_, b.digits_, &product.digits_)) {
    Decimal& longer = a.decimals_ > b.decimals_ ? a : b;
    if (longer.decimals_ == 0) ThrowTooLarge();
    longer.digits_ = WithoutDigits(longer.digits_, 1);
    --longer.decimals_;
  }
  product.decimals_ = a.decimals_ + b.decimals_;
  Fit(product.digits_, product.decimals_);
  return product;
}

Decimal Decimal::operator/(const Decimal& other) const {
  if (other.digits_ == 0) throw ArgumentError("a decimal number is divided by 0");
  Decimal result;
  result.decimals_ = decimals_ - other.decimals_;
  __int128 rest = digits_ % other.digits_;
  result.digits_ = digits_ / other.digits_;
  bool negative = (digits_ < 0) != (other.digits_ < 0);
  while ((rest != 0 || result.decimals_ < 0) && Size(result.digits_) < limit / 10 &&
         result.decimals_ < mostDecimals) {
    rest *= 10;
    result.digits_ = result.digits_ * 10 + rest / other.digits_;
    rest %= other.digits_;
    ++result.decimals_;
  }
  if (result.decimals_ < 0) ThrowTooLarge();
  if (Size(rest) * 2 >= Size(other.digits_) && rest != 0) result.digits_ += negative ? -1 : 1;
  return result;
}

std::strong_ordering Decimal::operator<=>(const Decimal& other) const {
  // Whole parts first: then no digits are needed that don't fit.
  auto split = [](const Decimal& d) {
    __int128 unit = 1;
    for (int i = 0; i < d.decimals_; ++i) unit *= 10;
    __int128 fraction = d.digits_ % unit;
    for (int i = d.decimals_; i < mostDecimals; ++i) fraction *= 10;
    return std::pair(d.digits_ / unit, fraction);
  };
  auto a = split(*this), b = split(other);
  if (a.first != b.first)
    return a.first < b.first ? std::strong_ordering::less : std::strong_ordering::greater;
  if (a.second == b.second) return std::strong_ordering::equal;
  return a.second < b.second ? std::strong_ordering::less : std::strong_ordering::greater;
}

Decimal Decimal::Round(int decimals) const {
  decimals = std::clamp(decimals, 0, mostDecimals);
  if (decimals >= decimals_) return *this;
  Decimal rounded;
  rounded.digits_ = WithoutDigits(digits_, decimals_ - decimals);
  rounded.decimals_ = decimals;
  return rounded;
}

Decimal::operator double() const {
  std::string text = ToText();  // the nearest double, not the one next to it
  double value = 0;
  std::from_chars(text.data(), text.data() + text.size(), value);
  return value;
}

Decimal::operator int64_t() const {
  __int128 whole = digits_;
  for (int i = 0; i < decimals_; ++i) whole /= 10;
  return whole > INT64_MAX ? INT64_MAX : whole < INT64_MIN ? INT64_MIN : int64_t(whole);
}

std::string Decimal::ToText() const {
  std::string text;
  for (__int128 rest = Size(digits_); rest > 0 || std::ssize(text) <= decimals_; rest /= 10) {
    text += char('0' + int(rest % 10));
  }
  std::ranges::reverse(text);
  if (decimals_ > 0) text.insert(text.size() - size_t(decimals_), ".");
  return digits_ < 0 ? "-" + text : text;
}

std::optional<Decimal> Decimal::TryParse(std::string_view text) {
  text = Trim(text);
  bool negative = text.starts_with('-');
  if (negative || text.starts_with('+')) text.remove_prefix(1);
  Decimal value;
  bool point = false, any = false;
  size_t i = 0;
  for (; i < text.size(); ++i) {
    char c = text[i];
    if (c == '.' && !point) {
      point = true;
    } else if (c >= '0' && c <= '9') {
      any = true;
      if (value.digits_ >= limit) {  // more digits than it keeps
        if (!point) return {};
        continue;
      }
      value.digits_ = value.digits_ * 10 + (c - '0');
      value.decimals_ += point;
    } else {
      break;
    }
  }
  if (!any) return {};
  if (i < text.size()) {
    if (text[i] != 'e' && text[i] != 'E') return {};
    auto exponent = engine::TryParse<int>(text.substr(i + 1));
    if (!exponent || std::abs(*exponent) > 60) return {};
    value.decimals_ -= *exponent;
    for (; value.decimals_ < 0; ++value.decimals_) {
      if (value.digits_ >= limit) return {};
      value.digits_ *= 10;
    }
  }
  if (negative) value.digits_ = -value.digits_;
  try {
    if (value.decimals_ > 60) return Decimal();
    Fit(value.digits_, value.decimals_);
  } catch (const RangeError&) {
    return {};
  }
  return value;
}

Decimal Decimal::Parse(std::string_view text) {
  if (auto value = TryParse(text)) return *value;
  throw FormatError("'" + std::string(text) + "' is no decimal number");
}

}  // namespace engine
