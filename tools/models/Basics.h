// What the generators share: colours, chance, and the maths of shapes.
#pragma once

#include <cmath>
#include <cstdint>

#include "engine/core/Maths.h"
#include "engine/core/Random.h"
#include "engine/render/Noise.h"

namespace models {

using engine::Clouds;
using engine::Hash;
using engine::Mat4;
using engine::Noise;
using engine::pi;
using engine::Vec2;
using engine::Vec3;
using glm::cross;
using glm::dot;

inline Vec3 Normalize(Vec3 v) {  // of small triangles too
  float length = glm::length(v);
  return length > 1e-9f ? v / length : engine::up;
}
inline Vec3 Level(Vec3 v) { return Normalize({v.x, 0, v.z}); }
inline float Mix(float a, float b, float t) { return a + (b - a) * t; }  // t may lie outside of 0..1
inline Vec3 Mix(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
inline float Clamp(float x, float low, float high) { return std::min(std::max(x, low), high); }
inline float SmoothStep(float from, float to, float x) {
  float t = Clamp((x - from) / (to - from), 0, 1);
  return t * t * (3 - 2 * t);
}
/// 1 at the centre, falling off softly.
inline float Bump(float x, float centre, float width) {
  float d = (x - centre) / width;
  return std::exp(-d * d);
}

/// As the eye sees it, 0xff4a22.
inline Vec3 Rgb(uint32_t hex) {
  return Vec3(float(hex >> 16 & 255), float(hex >> 8 & 255), float(hex & 255)) / 255.f;
}

/// A copy goes on alike: so the near and the far model of a tree grow from the same numbers.
class Random : public engine::Random {
 public:
  explicit Random(uint32_t seed) : engine::Random(seed) {}
  float Next() { return Value(); }
  float Between(float low, float high) { return Range(low, high); }  // of whole numbers too
  int Below(int count) { return Range(0, count); }
};

/// The matrix that puts a model with these axes at this place.
inline Mat4 Frame(Vec3 x, Vec3 y, Vec3 z, Vec3 origin) {
  using engine::Vec4;
  return Mat4(Vec4(x, 0), Vec4(y, 0), Vec4(z, 0), Vec4(origin, 1));
}
inline Mat4 At(Vec3 origin) { return Frame(engine::right, engine::up, engine::forward, origin); }
inline Vec3 Point(const Mat4& a, Vec3 p) { return Vec3(a * engine::Vec4(p, 1)); }

}  // namespace models
