// Short texts that tell whether bytes are still the same.
#pragma once

#include <string>
#include <string_view>

namespace engine {

class Checksum {
 public:
  /// Against accidents: 8 digits, as "9f2c01ab".
  static std::string Crc32(std::string_view bytes);
  /// Against people, too: 64 digits.
  static std::string Sha256(std::string_view bytes);
};

}  // namespace engine
