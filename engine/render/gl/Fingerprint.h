// Tells whether a picture would be the same again.
#pragma once

#include <cstdint>
#include <span>

namespace engine {

struct DrawItem;
struct Frame;
struct View;

/// A number for all that is seen and in which light: as long as it stays the same, so does the picture. 0:
/// something in it moves by itself.
uint64_t FingerprintOf(const View& view, Frame frame, std::span<const DrawItem> items);

}  // namespace engine
