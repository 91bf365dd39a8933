// Small values by key that outlast the application.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Callback.h"

namespace engine {

/// Reads are answered from memory. Changes reach the disk with Save(), and when the application is paused or
/// quits. One process at a time has them.
class Preferences {
 public:
  static bool Has(std::string_view key);

  /// The value, or the fallback when there is none or one of another kind.
  static std::string Text(std::string_view key, std::string_view fallback = "");
  static int64_t Whole(std::string_view key, int64_t fallback = 0);
  static double Real(std::string_view key, double fallback = 0);

  static void SetText(std::string_view key, std::string_view value);
  static void SetWhole(std::string_view key, int64_t value);
  static void SetReal(std::string_view key, double value);

  static void Delete(std::string_view key);
  static void DeleteAll();

  /// Writes all changes, together or not at all. False when nothing can be saved, changed or not: all stays
  /// in memory, and the next Save() tries again.
  static bool Save();
  /// Before each Save(): who holds a change back sets it now, so that all of a moment is written together.
  static Event<>& Saving();

  /// False when there are some on the disk that can't be read. They are never overwritten, so nothing is
  /// saved until a start that can read them.
  static bool AreRead();
  /// The process that has them, 0 for one without a known number; none: this one may.
  static std::optional<int> OtherUser();
};

}  // namespace engine
