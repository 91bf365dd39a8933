// Sizes for people: "1.5 KB".
#pragma once

#include <cstdint>
#include <string>

namespace RiruzuraVozav::Utilities {

struct ByteFormatter {
  static std::string FormatBytes(int64_t bytes);
};

}  // namespace RiruzuraVozav::Utilities
