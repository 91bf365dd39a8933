// Versions as texts: "2.10" is newer than "2.9".
#pragma once

#include <array>
#include <optional>
#include <string_view>

namespace Ortavia::Velodash {

struct AppVersionUtils {
  /// Major, minor, build and revision; -1 for one that isn't given.
  using Version = std::array<int, 4>;

  /// "3" is read as "3.0".
  static std::optional<Version> TryParse(std::string_view text);
  /// Below, at or above 0. Texts that are no versions are compared as texts.
  static int Compare(std::string_view a, std::string_view b);
  static bool IsAtLeast(std::string_view value, std::string_view threshold) {
    return Compare(value, threshold) >= 0;
  }
  static bool IsAtMost(std::string_view value, std::string_view threshold) {
    return Compare(value, threshold) <= 0;
  }
};

}  // namespace Ortavia::Velodash
