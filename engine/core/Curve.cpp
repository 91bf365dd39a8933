/*
 * Keeps keys sorted by time and reads the values between them from cubic pieces shaped by the
 * slopes at both ends.
 */
#include "engine/core/Curve.h"

#include <algorithm>

namespace engine {

namespace {

// The times must differ; Add sees to that by refusing a second key at the same time.
float Slope(const Curve::Key& from, const Curve::Key& to) {
  return (to.value - from.value) / (to.time - from.time);
}

}  // namespace

Curve::Curve(KeyList keys) {
  for (const Key& key : keys) Add(key);
}

Curve Curve::Linear(std::span<const Vec2> points) {
  Curve curve;
  for (Vec2 point : points) curve.Add({point.x, point.y});
  KeyList& keys = curve.keys_;
  // Waits until all points are in, as they may come in any order.
  for (size_t i = 1; i < keys.size(); ++i)
    keys[i - 1].outSlope = keys[i].inSlope = Slope(keys[i - 1], keys[i]);
  return curve;
}

Curve Curve::Linear(Vec2 from, Vec2 to) { return Linear(std::array{from, to}); }

Curve Curve::EaseInOut(Vec2 from, Vec2 to) { return Curve({{from.x, from.y}, {to.x, to.y}}); }

float Curve::At(float time) const {
  // The first key after `time`, so exactly on a key that key is `from`. Outside the keys the
  // nearest end value holds.
  auto next = std::ranges::upper_bound(keys_, time, {}, &Key::time);
  if (next == keys_.begin()) return keys_.empty() ? 0 : keys_.front().value;
  const Key& from = next[-1];
  if (next == keys_.end()) return from.value;
  // An infinite slope makes a step: the value holds until the next key.
  if (std::isinf(from.outSlope) || std::isinf(next->inSlope)) return from.value;

  float length = next->time - from.time;
  float t = (time - from.time) / length;
  float t2 = t * t, t3 = t2 * t;
  // Slopes are per unit of time, hence the length. From (0, 0) to (2, 4) with slopes of 2, time 1
  // gives 0.5 + 2 - 0.5 = 2.
  return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * length * from.outSlope +
         (3 * t2 - 2 * t3) * next->value + (t3 - t2) * length * next->inSlope;
}

bool Curve::Add(const Key& key) {
  auto place = std::ranges::lower_bound(keys_, key.time, {}, &Key::time);
  if (place != keys_.end() && place->time == key.time) return false;
  keys_.insert(place, key);
  return true;
}

}  // namespace engine
