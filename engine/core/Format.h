// Texts with places for values, as content writes them: "{0} of {1:F1} km".
#pragma once

#include <array>
#include <concepts>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>

#include "engine/core/DateTime.h"
#include "engine/core/Decimal.h"

namespace engine {

/// Anything that can be shown in a text. Keeps its own copy, so it may be stored until the language changes.
class FormatValue {
 public:
  FormatValue() = default;  // shows nothing
  template <std::integral T>
  FormatValue(T value) : value_(Whole<T>(value)) {}
  FormatValue(char value) : value_(std::string(1, value)) {}
  FormatValue(float value) : value_(value) {}
  FormatValue(double value) : value_(value) {}
  FormatValue(const Decimal& value) : value_(value) {}
  FormatValue(TimeSpan value) : value_(value) {}
  FormatValue(DateTime value) : value_(value) {}
  FormatValue(std::string value) : value_(std::move(value)) {}
  FormatValue(std::string_view value) : value_(std::string(value)) {}
  FormatValue(const char* value) : value_(std::string(value ? value : "")) {}
  template <class T>
    requires requires(const T& value) {
      { value.ToText() } -> std::same_as<std::string>;
    }
  FormatValue(const T& value) : value_(value.ToText()) {}
  template <class T>
  FormatValue(const std::optional<T>& value) : FormatValue(value ? FormatValue(*value) : FormatValue()) {}

  /// As a text shows it. Numbers: the shortest text that reads back, or by a form:
  ///   F2 1234.50    N1 1,234.5    P0 45%    D2 07    X2 0A    00.000 07.250    0.## 7.25    #,0 1,234
  /// Halves go away from zero. Dates and time spans: see there. FormatError when the form doesn't fit.
  std::string ToText(std::string_view form = {}) const;

 private:
  template <class T>
  using Whole = std::conditional_t<std::is_same_v<T, bool>, bool,
                                   std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>>;
  std::variant<std::monostate, bool, int64_t, uint64_t, float, double, Decimal, TimeSpan, DateTime,
               std::string>
      value_;
};

/// Fills {0}, {1:F1}, {2,8}, {3,-8:D2}, counted from 0; {{ and }} give braces. Throws FormatError when a
/// value is missing or the text is malformed.
std::string Format(std::string_view text, std::span<const FormatValue> values);
template <class... Values>
  requires(std::convertible_to<const Values&, FormatValue> && ...)
std::string Format(std::string_view text, const Values&... values) {
  return Format(text, std::span<const FormatValue>(std::array<FormatValue, sizeof...(Values)>{values...}));
}

/// One value's text: ToText(0.1f) is "0.1", ToText(true) "True", ToText(7, "D2") "07".
inline std::string ToText(const FormatValue& value, std::string_view form = {}) { return value.ToText(form); }
/// For readers that tell whole from real numbers: 199 as "199.0".
std::string RealText(float value);
std::string RealText(double value);

}  // namespace engine
