// Gzip streams.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "engine/core/Error.h"

namespace engine {

/// Packed data that is damaged, cut off, or larger than allowed.
struct PackedDataError : Error {
  using Error::Error;
};

struct TooMuchPackedError : PackedDataError {
  using PackedDataError::PackedDataError;
};

class Gzip {
 public:
  static std::string Compress(std::string_view bytes);
  /// TooMuchPackedError when more than `limit` bytes come out.
  static std::string Decompress(std::string_view packed, size_t limit = 64 << 20);
};

}  // namespace engine
