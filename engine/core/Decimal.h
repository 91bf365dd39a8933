// Numbers that are exact in the decimal system, for prices.
#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

/// Up to 28 digits. It keeps the decimals it was written with: 4.50 stays "4.50", and equals 4.5. What is too
/// large throws RangeError.
class Decimal {
 public:
  constexpr Decimal() = default;
  constexpr Decimal(std::integral auto whole) : digits_(whole) {}
  explicit Decimal(double value);  // by its shortest text, so 4.99 is 4.99

  Decimal operator+(const Decimal& other) const;
  Decimal operator-(const Decimal& other) const;
  Decimal operator*(const Decimal& other) const;
  Decimal operator/(const Decimal& other) const;  // by 0: ArgumentError
  Decimal operator-() const;
  bool operator==(const Decimal& other) const { return (*this <=> other) == 0; }
  std::strong_ordering operator<=>(const Decimal& other) const;

  /// To so many decimals, halves to even.
  Decimal Round(int decimals = 0) const;
  explicit operator double() const;
  explicit operator int64_t() const;  // cut towards zero, saturating

  std::string ToText() const;
  /// Reads "-1234.50", also with an exponent. Parse throws FormatError for anything else.
  static std::optional<Decimal> TryParse(std::string_view text);
  static Decimal Parse(std::string_view text);

 private:
  Decimal(std::pair<__int128, int> parts) : digits_(parts.first), decimals_(parts.second) {}

  __int128 digits_ = 0;  // the value times 10 to the power of decimals_
  int decimals_ = 0;     // 0 to 28
};

}  // namespace engine
