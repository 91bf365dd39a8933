/*
 * Turns bytes into base64 letters and back, one group at a time: three bytes and four letters
 * share the lower 24 bits of one number. Decode() gives the bytes whole or throws the
 * PackedDataError of Gzip.h.
 */
#include "engine/storage/Base64.h"

#include <cstdint>

#include "engine/storage/Gzip.h"

namespace engine {

constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string Base64::Encode(std::string_view bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (size_t i = 0; i < bytes.size(); i += 3) {
    std::string_view group = bytes.substr(i, 3);
    uint32_t bits = 0;
    for (size_t j = 0; j < 3; ++j) bits = bits << 8 | (j < group.size() ? uint8_t(group[j]) : 0);
    // A group of n bytes fills n + 1 letters, and "=" the rest: the single byte "M", 77, gives
    // letters 19 and 16, so "TQ==".
    for (size_t j = 0; j < 4; ++j) text += j <= group.size() ? alphabet[bits >> (18 - 6 * j) & 63] : '=';
  }
  return text;
}

std::string Base64::Decode(std::string_view text) {
  if (text.size() % 4 != 0) throw PackedDataError("base64 comes in groups of four");
  std::string bytes;
  bytes.reserve(text.size() / 4 * 3);
  for (size_t i = 0; i < text.size(); i += 4) {
    std::string_view group = text.substr(i, 4);
    // Padding is cut from the last group only; a "=" anywhere else fails the search below.
    if (i + 4 == text.size())
      group = group.substr(0, group.ends_with("==") ? 2 : group.ends_with('=') ? 3 : 4);
    uint32_t bits = 0;
    for (size_t j = 0; j < 4; ++j) {
      size_t letter = j < group.size() ? alphabet.find(group[j]) : 0;
      if (letter == alphabet.npos) throw PackedDataError("base64 has no such letter");
      bits = bits << 6 | uint32_t(letter);
    }
    for (size_t j = 1; j < group.size(); ++j) bytes += char(bits >> (24 - 8 * j));
  }
  return bytes;
}

}  // namespace engine
