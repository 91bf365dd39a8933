// How the values of engine/core look to content: [0, 1, 2], "#FF8A1F", "2025-03-01T00:00:00".
#include "engine/core/Curve.h"
#include "engine/core/Decimal.h"
#include "engine/core/Guid.h"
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

REFLECT_PUBLIC(Guid) {
  type.WrittenAs([](const Guid& guid) { return guid.ToText(); },
                 [](std::string_view text) {
                   if (auto guid = Guid::TryParse(text)) return *guid;
                   throw FormatError("'" + std::string(text) + "' is no identifier");
                 });
}
REFLECT_PUBLIC(Decimal) {}  // a number in JSON

/// Keys of time and value, then both slopes. With no slopes at all the lines are straight.
REFLECT_PUBLIC(Curve) {
  type.WrittenAs(
      [](const Curve& curve) {
        std::vector<std::vector<float>> keys;
        for (const Curve::Key& key : curve.Keys())
          keys.push_back({key.time, key.value, key.inSlope, key.outSlope});
        return keys;
      },
      [](const std::vector<std::vector<float>>& lists) {
        std::vector<Curve::Key> keys;
        std::vector<Vec2> points;
        for (const std::vector<float>& list : lists) {
          if (list.size() == 2) {
            points.emplace_back(list[0], list[1]);
          } else if (list.size() == 4) {
            keys.push_back({list[0], list[1], list[2], list[3]});
          }
        }
        if (points.size() == lists.size()) return Curve::Linear(points);
        if (keys.size() == lists.size()) return Curve(std::move(keys));
        throw FormatError("the keys of a curve have 2 numbers or 4, each the same");
      });
}

}  // namespace engine
