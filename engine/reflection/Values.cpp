// How the values of engine/core look to content: [0, 1, 2], "#FF8A1F", "2025-03-01T00:00:00".
#include "engine/core/Decimal.h"
#include "engine/core/Maths.h"
#include "engine/core/Strings.h"
#include "engine/reflection/Type.h"

namespace engine {

REFLECT_PUBLIC(Vec2) {
  FIELD(x);
  FIELD(y);
  type.AsTuple();
}
REFLECT_PUBLIC(Vec3) {
  FIELD(x);
  FIELD(y);
  FIELD(z);
  type.AsTuple();
}
REFLECT_PUBLIC(Vec4) {
  FIELD(x);
  FIELD(y);
  FIELD(z);
  FIELD(w);
  type.AsTuple();
}
REFLECT_PUBLIC(Quat) {
  FIELD(x);
  FIELD(y);
  FIELD(z);
  FIELD(w);
  type.AsTuple();
}
REFLECT_PUBLIC(Rect) {
  FIELD(x);
  FIELD(y);
  FIELD(width);
  FIELD(height);
  type.AsTuple();
}
REFLECT_PUBLIC(Bounds) {
  FIELD(center);
  FIELD(extents);
}
REFLECT_PUBLIC(Pose) {
  FIELD(position);
  FIELD(rotation);
}

/// "#FF8A1F" or "#FF8A1F80", for colours that are exactly on its steps.
static std::optional<std::string> ColorText(const Color& color) {
  std::string text = "#";
  for (float part : {color.r, color.g, color.b, color.a}) {
    int step = RoundToInt(part * 255);
    if (step < 0 || step > 255 || float(step) / 255 != part) return std::nullopt;
    if (text.size() == 7 && step == 255) break;  // opaque
    text += "0123456789ABCDEF"[step >> 4];
    text += "0123456789ABCDEF"[step & 15];
  }
  return text;
}
static Color ColorFrom(std::string_view text) {
  uint32_t steps = 0;
  const char* end = text.data() + text.size();
  bool good = text.starts_with('#') && (text.size() == 7 || text.size() == 9);
  if (!good || std::from_chars(text.data() + 1, end, steps, 16).ptr != end) {
    throw FormatError("'" + std::string(text) + "' is no colour like #FF8A1F");
  }
  if (text.size() == 7) steps = steps << 8 | 255;
  auto part = [&](int shift) { return float(steps >> shift & 255) / 255; };
  return {part(24), part(16), part(8), part(0)};
}
REFLECT_PUBLIC(Color) {
  FIELD(r);
  FIELD(g);
  FIELD(b);
  FIELD(a);
  type.AsTuple();
  type.WrittenAs([](const Color& color) { return ColorText(color); },
                 [](std::string_view text) { return ColorFrom(text); });
}

REFLECT_PUBLIC(Decimal) {}  // a number in JSON

}  // namespace engine
