/*
 * Calculates with a whole number of up to 28 digits and a count of decimals. Sums, products and
 * quotients are worked out exactly or with spare digits in 320 bits, then pass through Fit, which
 * rounds decimals away until the digits fit. A double comes in through its text and TryParse, and
 * goes out through ToText, so no binary fraction gets into the digits.
 */
#include "engine/core/Decimal.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "engine/core/Strings.h"

namespace engine {

namespace {

constexpr int mostDigits = 28, mostDecimals = 28;

/// Room for a product, and for a quotient with enough digits to round it.
using Wide = _BitInt(320);

Wide Size(Wide number) { return number < 0 ? -number : number; }

constexpr auto powersOfTen = [] {
  std::array<Wide, 96> powers{1};
  for (size_t i = 1; i < powers.size(); ++i) powers[i] = powers[i - 1] * 10;
  return powers;
}();
// The power must be 0 to 95, the size of the table.
const Wide& TenTo(int power) { return powersOfTen[size_t(power)]; }

// Counts the powers of ten that are not above the number: 999 gives 3, 1000 gives 4, and 0 has no
// digits.
int CountDigits(Wide number) {
  return int(std::ranges::upper_bound(powersOfTen, Size(number)) - powersOfTen.begin());
}

/// Halves to even.
Wide WithoutLast(Wide number, int digits) {
  // The rest is doubled so that a half compares exactly. 25 without its last digit has 10 against
  // 10 and stays at the even 2; 35 goes to 4, and -35 to -4.
  Wide unit = TenTo(digits), kept = number / unit, twiceTheRest = Size(number % unit) * 2;
  if (twiceTheRest > unit || (twiceTheRest == unit && kept % 2 != 0)) kept += number < 0 ? -1 : 1;
  return kept;
}

/// Gives up decimals where there are too many digits. Empty when even that isn't enough.
std::optional<std::pair<__int128, int>> Fit(Wide number, int decimals) {
  int surplus;
  // Rounding can add a digit, hence the loop: 29 nines with 2 decimals become 10 to the power of
  // 28, which has 29 digits again, and a second pass takes one more.
  while ((surplus = std::max(decimals - mostDecimals, CountDigits(number) - mostDigits)) > 0) {
    // The whole part alone is too long, and rounding may take only decimals.
    if (surplus > decimals) return {};
    number = WithoutLast(number, surplus);
    decimals -= surplus;
  }
  return std::pair(__int128(number), decimals);
}

std::pair<__int128, int> Fitted(Wide number, int decimals) {
  if (auto fitting = Fit(number, decimals)) return *fitting;
  throw RangeError("a decimal number has no more than 28 digits");
}

}  // namespace

Decimal::Decimal(double value) {
  char text[32];
  // Infinity and NaN have no digits in their text and so end in the error below, as numbers too
  // large do.
  auto parsed = TryParse({text, std::to_chars(text, std::end(text), value).ptr});
  if (!parsed) throw RangeError("a decimal number has no more than 28 digits");
  *this = *parsed;
}

Decimal Decimal::operator+(const Decimal& other) const {
  // Both are brought to the longer count of decimals: 1.5 + 0.25 is 150 + 25 with 2 decimals.
  int decimals = std::max(decimals_, other.decimals_);
  return Fitted(digits_ * TenTo(decimals - decimals_) + other.digits_ * TenTo(decimals - other.decimals_),
                decimals);
}
Decimal Decimal::operator-(const Decimal& other) const { return *this + -other; }
Decimal Decimal::operator-() const { return std::pair(-digits_, decimals_); }

Decimal Decimal::operator*(const Decimal& other) const {
  return Fitted(Wide(digits_) * other.digits_, decimals_ + other.decimals_);
}

Decimal Decimal::operator/(const Decimal& other) const {
  if (other.digits_ == 0) throw ArgumentError("a decimal number is divided by 0");
  constexpr int more = 2 * mostDigits + 4;  // enough to round the last digit, whatever the two are
  // The divisor has at most 28 digits, so unless the dividend is 0 the quotient has more than 28
  // and Fit does the rounding.
  Wide raised = digits_ * TenTo(more), quotient = raised / other.digits_;
  int decimals = decimals_ - other.decimals_ + more, fewest = std::max(0, decimals_ - other.decimals_);
  // What was cut off must still show when the rest seems to be exactly a half.
  if (raised % other.digits_ != 0 && quotient % 10 == 0)
    quotient += (digits_ < 0) == (other.digits_ < 0) ? 1 : -1;
  Decimal result = Fitted(quotient, decimals);
  // Takes off the zeros that raising brought in, but not below the dividend's surplus of decimals:
  // 1 / 4 ends as 0.25, and 4.50 / 1.5 as 3.0.
  for (; result.decimals_ > fewest && result.digits_ % 10 == 0; --result.decimals_) result.digits_ /= 10;
  return result;
}

std::strong_ordering Decimal::operator<=>(const Decimal& other) const {
  Wide mine = digits_ * TenTo(other.decimals_), others = other.digits_ * TenTo(decimals_);
  return mine < others   ? std::strong_ordering::less
         : mine > others ? std::strong_ordering::greater
                         : std::strong_ordering::equal;
}

Decimal Decimal::Round(int decimals) const {
  // A number with fewer decimals is not padded, and a negative argument counts as 0.
  int surplus = decimals_ - std::max(decimals, 0);
  return surplus > 0 ? Decimal(std::pair(__int128(WithoutLast(digits_, surplus)), decimals_ - surplus))
                     : *this;
}

Decimal::operator double() const { return *engine::TryParse<double>(ToText()); }

Decimal::operator int64_t() const {
  auto whole = __int128(digits_ / TenTo(decimals_));
  return int64_t(std::clamp<__int128>(whole, INT64_MIN, INT64_MAX));
}

std::string Decimal::ToText() const {
  std::string text;
  // Written from the last digit and then reversed. It goes on until a digit stands before the
  // point, so 5 with 2 decimals gives "0.05", and 0 gives "0".
  for (__int128 rest = digits_ < 0 ? -digits_ : digits_; rest > 0 || std::ssize(text) <= decimals_;
       rest /= 10) {
    if (decimals_ > 0 && std::ssize(text) == decimals_) text += '.';
    text += char('0' + int(rest % 10));
  }
  if (digits_ < 0) text += '-';
  std::ranges::reverse(text);
  return text;
}

std::optional<Decimal> Decimal::TryParse(std::string_view text) {
  text = Trim(text);
  bool negative = text.starts_with('-');
  if (negative || text.starts_with('+')) text.remove_prefix(1);

  Wide number = 0;
  int decimals = 0;
  bool hasDigits = false, hasPoint = false;
  for (; !text.empty(); text.remove_prefix(1)) {
    if (text[0] == '.' && !hasPoint) {
      hasPoint = true;
    } else if (text[0] >= '0' && text[0] <= '9') {
      hasDigits = true;
      // Skipped decimals don't raise the count either, so number and decimals stay in step. More
      // digits before the point mean failure.
      if (number >= TenTo(2 * mostDigits)) {  // nothing that follows can be seen
        if (!hasPoint) return {};
        continue;
      }
      number = number * 10 + (text[0] - '0');
      decimals += hasPoint;
    } else {
      break;
    }
  }
  if (!hasDigits) return {};
  if (!text.empty()) {
    auto exponent = engine::TryParse<int>(text.substr(1));
    if ((text[0] != 'e' && text[0] != 'E') || !exponent || std::abs(int64_t{*exponent}) > 1000) return {};
    // "1.5e3" has 15 with 1 - 3 = -2 decimals, which is made up below by two zeros: 1500.
    decimals -= *exponent;
  }
  // 0 keeps its written decimals, as in "0.00". The limits here and below also keep the powers
  // asked of TenTo within its table.
  if (number == 0 || decimals > 3 * mostDigits)
    return Decimal(std::pair(0, std::clamp(decimals, 0, mostDecimals)));
  if (decimals < -mostDigits) return {};
  if (decimals < 0) number *= TenTo(-std::exchange(decimals, 0));

  auto fitting = Fit(negative ? -number : number, decimals);
  return fitting ? std::optional(Decimal(*fitting)) : std::nullopt;
}

Decimal Decimal::Parse(std::string_view text) {
  if (auto value = TryParse(text)) return *value;
  throw FormatError("'" + std::string(text) + "' is no decimal number");
}

}  // namespace engine
