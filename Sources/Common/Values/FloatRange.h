// From here to there, as configs hold it.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Maths.h"
#include "engine/core/Random.h"
#include "engine/reflection/Type.h"

/// The smaller end needn't come first.
struct FloatRange {
  float min = 0, max = 0;

  float Random() const { return engine::Random::Rules().Range(min, max); }
  float Lerp(float t) const { return engine::Lerp(min, max, t); }  // t is clamped to 0..1
  float LerpUnclamped(float t) const { return engine::LerpUnclamped(min, max, t); }
  float GetInverseLerpValue(float value) const { return engine::InverseLerp(min, max, value); }
  /// Where a value of another range lies in this one.
  float LerpRelativeToOtherRange(const FloatRange& other, float value) const {
    return Lerp(other.GetInverseLerpValue(value));
  }
  float Clamp(float value) const { return value < min ? min : value > max ? max : value; }
  bool Contains(float value) const { return min <= value && value <= max; }
  FloatRange& Scale(float factor) { return min *= factor, max *= factor, *this; }
  FloatRange operator*(float factor) const { return {min * factor, max * factor}; }
  bool operator==(const FloatRange&) const = default;
  std::string ToText() const;  // "Min: 1.5 Max: 2"

  static FloatRange Lerp(const FloatRange& a, const FloatRange& b, float t) {
    return {engine::Lerp(a.min, b.min, t), engine::Lerp(a.max, b.max, t)};
  }

  REFLECTED(FloatRange);
};
/// Content knows both names. Here every record is a value.
using FloatRangeStruct = FloatRange;

struct Vector3Range {
  engine::Vec3 min{0}, max{0};

  engine::Vec3 Random() const;  // each axis for itself
  engine::Vec3 Lerp(float t) const { return engine::Lerp(min, max, t); }
  engine::Vec3 LerpUnclamped(float t) const { return engine::LerpUnclamped(min, max, t); }

  REFLECTED(Vector3Range);
};

/// A range given by all that it allows.
template <class T>
struct ValuesRange {
  std::vector<T> values;
  const T& GetRandom() const {
    if (values.empty()) throw engine::RangeError("a range without values");
    return engine::Random::Rules().Pick(values);
  }
  REFLECTED_TEMPLATE(ValuesRange) { FIELD(values); }
};
using StringValuesRange = ValuesRange<std::string>;
using FloatValuesRange = ValuesRange<float>;
using IntValuesRange = ValuesRange<int>;

/// Remembers whether it was ever set; reads as an empty value before.
template <class T>
class RememberedValue {
 public:
  RememberedValue() = default;
  RememberedValue(T value) : m_Value(value), m_HasValue(true) {}
  operator T() const { return m_Value; }
  T Value() const { return m_Value; }
  void SetValue(T value) { *this = value; }
  bool HasValue() const { return m_HasValue; }

 private:
  T m_Value{};
  bool m_HasValue = false;
  REFLECTED_TEMPLATE(RememberedValue) {
    FIELD(m_Value);
    FIELD(m_HasValue);
  }
};
using FloatNullable = RememberedValue<float>;
using Vector3Nullable = RememberedValue<engine::Vec3>;

namespace Ortavia {

/// Takes the place of a default where a config switches it on.
template <class T>
struct ValueOverride {
  bool isActive = false;
  T value{};
  T Or(const T& standard) const { return isActive ? value : standard; }
  REFLECTED_TEMPLATE(ValueOverride) {
    FIELD(isActive);
    FIELD(value);
  }
};
using FloatValueOverride = ValueOverride<float>;
using IntValueOverride = ValueOverride<int>;

}  // namespace Ortavia
