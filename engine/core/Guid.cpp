/*
 * Makes random 16-byte identifiers and turns them into lower-case hex with hyphens and back.
 * Writing and reading walk the bytes in the same order and share one rule for the hyphens, so a
 * written text reads back as the same bytes.
 */
#include "engine/core/Guid.h"

#include <unistd.h>

#include <charconv>

#include "engine/core/Error.h"

namespace engine {

namespace {
constexpr bool HyphenBefore(size_t byte) { return byte == 4 || byte == 6 || byte == 8 || byte == 10; }
}  // namespace

Guid Guid::New() {
  // The system takes its time for each answer.
  thread_local std::array<Guid, 16> fresh;
  // Counts down through the batch. A failed refill leaves it at 0, so the next call asks the
  // system again.
  thread_local size_t left = 0;
  if (left == 0) {
    if (getentropy(fresh.data(), sizeof fresh) != 0) throw StateError("the system has no random numbers");
    left = fresh.size();
  }
  Guid guid = fresh[--left];
  guid.bytes[6] = (guid.bytes[6] & 0x0F) | 0x40;  // marks it as random
  guid.bytes[8] = (guid.bytes[8] & 0x3F) | 0x80;
  return guid;
}

std::string Guid::ToText() const {
  static constexpr char digits[] = "0123456789abcdef";
  std::string text;
  for (size_t i = 0; i < bytes.size(); ++i) {
    if (HyphenBefore(i)) text += '-';
    text += digits[bytes[i] / 16];
    text += digits[bytes[i] % 16];
  }
  return text;
}

std::optional<Guid> Guid::TryParse(std::string_view text) {
  if (text.size() != 36) return {};
  Guid guid;
  const char* at = text.data();
  for (size_t i = 0; i < guid.bytes.size(); ++i) {
    if (HyphenBefore(i) && *at++ != '-') return {};
    // Stopping short of two digits means a character that isn't hex; upper case is read too.
    if (std::from_chars(at, at + 2, guid.bytes[i], 16).ptr != at + 2) return {};
    at += 2;
  }
  return guid;
}

}  // namespace engine

size_t std::hash<engine::Guid>::operator()(const engine::Guid& guid) const {
  return std::hash<std::string_view>()({reinterpret_cast<const char*>(guid.bytes.data()), guid.bytes.size()});
}
