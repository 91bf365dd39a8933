// Bytes as plain letters.
#pragma once

#include <string>
#include <string_view>

namespace engine {

/// The standard alphabet, padded with "=".
class Base64 {
 public:
  static std::string Encode(std::string_view bytes);
  /// PackedDataError when the text is anything else, line ends included.
  static std::string Decode(std::string_view text);
};

}  // namespace engine
