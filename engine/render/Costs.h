// What the game takes of the machine, for who measures it.
#pragma once

#include <cstdint>

namespace engine {

/// Milliseconds of the latest whole frame.
struct FrameCost {
  float work = 0;     // all of it, without waiting for the screen
  float drawing = 0;  // of this, its picture
  float gpu = 0;      // of the graphics card, some frames ago; 0 where it doesn't tell

  /// The card is timed only as long as somebody asks here.
  static FrameCost Latest();
};

/// Bytes.
struct MemoryUse {
  int64_t all = 0;       // that lie in the machine's memory
  int64_t own = 0;       // of these, what no file has
  int64_t graphics = 0;  // textures, models and what is drawn into, on the card

  static MemoryUse Now();
};

}  // namespace engine
