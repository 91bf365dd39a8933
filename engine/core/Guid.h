// Names that nobody else will ever choose.
#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct Guid {
  std::array<uint8_t, 16> bytes{};  // in the order of the text

  /// A new random one, from the system's secure source.
  static Guid New();
  std::string ToText() const;  // "0f8fad5b-d9cb-469f-a165-70867728950e"
  static std::optional<Guid> TryParse(std::string_view text);

  explicit operator bool() const { return *this != Guid(); }
  auto operator<=>(const Guid&) const = default;
};

}  // namespace engine

template <>
struct std::hash<engine::Guid> {
  size_t operator()(const engine::Guid& guid) const;
};
