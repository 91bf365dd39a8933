// A value over time, drawn through keys.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/core/Maths.h"
#include "engine/core/Memory.h"

namespace engine {

class Curve {
 public:
  /// Slopes are in value per time. An infinite one holds the earlier value until the next key.
  struct Key {
    float time = 0, value = 0;
    float inSlope = 0, outSlope = 0;
    bool operator==(const Key&) const = default;
  };

  using KeyList = std::vector<Key, Reused<Key>>;  // curves are values, and copied a lot

  Curve() = default;
  /// In any order. Of two at one time the first counts.
  explicit Curve(KeyList keys);
  /// Straight lines from point to point, (time, value) each.
  static Curve Linear(std::span<const Vec2> points);
  static Curve Linear(Vec2 from = {0, 0}, Vec2 to = {1, 1});
  /// Starts and ends level.
  static Curve EaseInOut(Vec2 from = {0, 0}, Vec2 to = {1, 1});

  /// Cubic between the keys, level outside them; 0 without any.
  float At(float time) const;
  /// False, and nothing changes, when there is a key at that time.
  bool Add(const Key& key);

  const KeyList& Keys() const { return keys_; }
  float EndTime() const { return keys_.empty() ? 0 : keys_.back().time; }
  bool operator==(const Curve&) const = default;

 private:
  KeyList keys_;  // by time
};

}  // namespace engine
