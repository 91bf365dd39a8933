/*
 * Tells reflection which fields the two ranges hold, and supplies their text and random point.
 */
#include "Sources/Common/Values/FloatRange.h"

#include "engine/core/Format.h"

REFLECT(FloatRange) {
  FIELD(min);
  FIELD(max);
}
REFLECT(Vector3Range) {
  FIELD(min);
  FIELD(max);
}

std::string FloatRange::ToText() const { return engine::Format("Min: {0} Max: {1}", min, max); }

engine::Vec3 Vector3Range::Random() const {
  engine::Random& random = engine::Random::Rules();
  // Each declarator is complete before the next, so the draws come in the order x, y, z.
  float x = random.Range(min.x, max.x), y = random.Range(min.y, max.y), z = random.Range(min.z, max.z);
  return {x, y, z};
}
