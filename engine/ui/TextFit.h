// Whether a label can be read, for those who check windows.
#pragma once

#include <string>

#include "engine/core/Maths.h"

namespace engine {

class Text;

/// A label as it is drawn, and how it had to be squeezed into its rectangle.
struct TextFit {
  Rect ink;               // in the label's own space
  float share = 1;        // of its size
  bool cutsWord = false;  // between two lines

  static TextFit Of(Text& text);
  /// "breaks a word"; empty when it fits.
  std::string Fault(const Text& text) const;
};

}  // namespace engine
