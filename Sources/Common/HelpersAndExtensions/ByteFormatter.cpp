/*
 * Divides a size by 1024 until it is below that and adds the unit: 1536 becomes "1.5 KB".
 */
#include "Sources/Common/HelpersAndExtensions/ByteFormatter.h"

#include "engine/core/Format.h"

namespace RiruzuraVozav::Utilities {

std::string ByteFormatter::FormatBytes(int64_t bytes) {
  static constexpr const char* units[] = {"B", "KB", "MB", "GB", "TB", "PB", "EB"};
  // Converted before std::abs, since the smallest int64_t has no positive counterpart. The largest
  // magnitude, 2^63, ends at 8 EB, within the units.
  double value = std::abs(double(bytes));
  int unit = 0;
  while (value >= 1024) value /= 1024, ++unit;
  return (bytes < 0 ? "-" : "") + engine::Format("{0:0.##} {1}", value, units[unit]);
}

}  // namespace RiruzuraVozav::Utilities
