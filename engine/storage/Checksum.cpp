/*
 * Hashes bytes with zlib or OpenSSL and hands the sum to Digits(), which writes two lowercase hex
 * digits a byte, the upper half first.
 */
#include "engine/storage/Checksum.h"

#include <openssl/evp.h>
#include <zlib.h>

namespace engine {

static std::string Digits(const uint8_t* bytes, size_t count) {
  std::string digits;
  for (size_t i = 0; i < count; ++i) {
    for (int half : {bytes[i] >> 4, bytes[i] & 15}) digits += "0123456789abcdef"[half];
  }
  return digits;
}

std::string Checksum::Crc32(std::string_view bytes) {
  const auto sum = uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
  // The highest byte goes first, whatever the machine's order, and leading zeros stay: a sum of
  // 0x1a gives "0000001a".
  const uint8_t parts[] = {uint8_t(sum >> 24), uint8_t(sum >> 16), uint8_t(sum >> 8), uint8_t(sum)};
  return Digits(parts, 4);
}

std::string Checksum::Sha256(std::string_view bytes) {
  uint8_t sum[32];
  EVP_Digest(bytes.data(), bytes.size(), sum, nullptr, EVP_sha256(), nullptr);
  return Digits(sum, 32);
}

}  // namespace engine
