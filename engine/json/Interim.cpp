// Simple forms of what engine/core is about to bring; its own take their place by themselves. Goes with them.
#include <charconv>
#include <cmath>

#include "engine/core/Decimal.h"
#include "engine/core/Format.h"

// A weak function gives way to an ordinary definition of the same one when the program is linked;
// without such a definition, the weak one is used.
#define INTERIM __attribute__((weak))

namespace engine {

template <class Real>
static std::string Shortest(Real value) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  char text[64];
  // Without a precision, to_chars gives the fewest digits that read back as the same value, and
  // they fit into 64 characters.
  std::string result(text, std::to_chars(text, std::end(text), value).ptr);
  // A whole value keeps the look of a real one: 5 becomes "5.0", while "1e+20" has its 'e' and
  // stays.
  if (result.find_first_of(".e") == result.npos) result += ".0";
  return result;
}
INTERIM std::string RealText(float value) { return Shortest(value); }
INTERIM std::string RealText(double value) { return Shortest(value); }

INTERIM Decimal::operator double() const { return double(digits_) / std::pow(10.0, decimals_); }
INTERIM Decimal::operator int64_t() const { return int64_t(double(*this)); }
INTERIM std::strong_ordering Decimal::operator<=>(const Decimal& other) const {
  double a = double(*this), b = double(other);
  return a < b   ? std::strong_ordering::less
         : a > b ? std::strong_ordering::greater
                 : std::strong_ordering::equal;
}
INTERIM std::string Decimal::ToText() const {
  // Zeros go in front until a digit is left before the point: 5 with two decimals becomes "005",
  // then "0.05".
  std::string digits = std::to_string(int64_t(digits_ < 0 ? -digits_ : digits_));
  while (int(digits.size()) <= decimals_) digits.insert(0, "0");
  if (decimals_) digits.insert(digits.size() - decimals_, ".");
  return digits_ < 0 ? "-" + digits : digits;
}
INTERIM Decimal Decimal::Parse(std::string_view text) {
  Decimal value;
  // The index starts at 1 after a minus, else at 0.
  for (size_t i = text.starts_with('-'); i < text.size(); ++i) {
    if (text[i] == '.') {
      // "12.50" has its point at 2, so 5 - 2 - 1 = 2 decimals, and its digits add up to 1250.
      value.decimals_ = int(text.size() - i - 1);
    } else {
      value.digits_ = value.digits_ * 10 + (text[i] - '0');
    }
  }
  if (text.starts_with('-')) value.digits_ = -value.digits_;
  return value;
}

}  // namespace engine
