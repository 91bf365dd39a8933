// How the values of engine/core look to content: [0, 1, 2], "#FF8A1F", "2025-03-01T00:00:00".
#include "engine/core/Curve.h"
#include "engine/core/DateTime.h"
#include "engine/core/Decimal.h"
#include "engine/core/Guid.h"
#include "engine/core/Maths.h"
#include "engine/core/Strings.h"
#include "engine/reflection/Type.h"

namespace engine {

// Tells reflection how each value type is written in content and read back. The types marked
// AsTuple become bare lists, so the order of their FIELD lines matters, while Bounds and Pose are
// not marked. Types that call WrittenAs give two functions, one to the written form and one back,
// and each pair has to stay in step.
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
  std::string text = "#" + color.ToHex();
  // Reading the text back shows whether rounding lost anything: a red of 0.5 falls between 127/255
  // and 128/255, so it gets no text.
  if (Color::TryParse(text) != color) return std::nullopt;
  // "#" and six digits make 7 characters: "#FF8A1FFF" becomes "#FF8A1F".
  if (text.ends_with("FF")) text.resize(7);  // opaque
  return text;
}
static Color ColorFrom(std::string_view text) {
  // The mark is required too, so a bare "FF8A1F" is refused.
  if (auto color = Color::TryParse(text); color && text.starts_with('#')) return *color;
  throw FormatError("'" + std::string(text) + "' is no colour like #FF8A1F");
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
REFLECT_PUBLIC(DateTime) {
  type.WrittenAs([](DateTime time) { return time.ToText("O"); },
                 [](std::string_view text) { return DateTime::Parse(text); });
}
REFLECT_PUBLIC(TimeSpan) {
  type.WrittenAs([](TimeSpan span) { return span.ToText(); },
                 [](std::string_view text) { return TimeSpan::Parse(text); });
}
REFLECT_PUBLIC(Decimal) {}  // a number in JSON

/// Keys of time and value, then both slopes. With no slopes at all the lines are straight.
REFLECT_PUBLIC(Curve) {
  type.WrittenAs(
      [](const Curve& curve) {
        std::vector<std::vector<float>> keys;
        // Slopes are written for straight lines too, so keys read as pairs go out as fours.
        for (const Curve::Key& key : curve.Keys())
          keys.push_back({key.time, key.value, key.inSlope, key.outSlope});
        return keys;
      },
      [](const std::vector<std::vector<float>>& lists) {
        Curve::KeyList keys;
        std::vector<Vec2> points;
        for (const std::vector<float>& list : lists) {
          if (list.size() == 2) {
            points.emplace_back(list[0], list[1]);
          } else if (list.size() == 4) {
            keys.push_back({list[0], list[1], list[2], list[3]});
          }
        }
        // A key of another length lands in neither vector and a mix is split between them, so a
        // size matches only if all keys share one form. Two pairs and one four give 2 and 1
        // against 3, and throw. An empty list passes here, as 0 == 0.
        if (points.size() == lists.size()) return Curve::Linear(points);
        if (keys.size() == lists.size()) return Curve(std::move(keys));
        throw FormatError("the keys of a curve have 2 numbers or 4, each the same");
      });
}

}  // namespace engine
