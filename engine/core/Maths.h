// Numbers in space. Y up, Z forward, X right, left-handed; metres, seconds, degrees.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;  // its constructor takes w first; Quat(1, 0, 0, 0) turns nothing
using Mat4 = glm::mat4;

inline constexpr float pi = 3.14159265358979f;
inline constexpr Vec3 up{0, 1, 0}, forward{0, 0, 1}, right{1, 0, 0};
inline const Quat noTurn{1, 0, 0, 0};

// ---- Numbers ----

/// Halves to even, as all rounding here. Out of range gives the nearest int; not-a-number gives 0.
int RoundToInt(double x);
int FloorToInt(double x);
int CeilToInt(double x);
inline float Clamp01(float x) { return std::clamp(x, 0.0f, 1.0f); }
inline float LerpUnclamped(float from, float to, float t) { return from + (to - from) * t; }
inline float Lerp(float from, float to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
/// Where x lies between the two, clamped to 0..1; 0 when they are equal.
float InverseLerp(float from, float to, float x);
float MoveTowards(float from, float to, float maxChange);
float DeltaAngle(float from, float to);  // the shorter way, in (-180, 180]
float Repeat(float x, float length);     // in [0, length)
float PingPong(float x, float length);   // up to the length and back to 0
bool Approximately(float a, float b);    // to one millionth of the larger

// ---- Vectors. What GLM does alike (dot, cross, length) is GLM's. ----

inline float Length(Vec3 v) { return glm::length(v); }
/// The zero vector at a length of 1e-5 or less.
inline Vec3 Normalize(Vec3 v) {
  const float length = glm::length(v);
  return length > 1e-5f ? v / length : Vec3(0);
}
Vec2 Normalize(Vec2 v);
bool Same(Vec3 a, Vec3 b);  // squared distance under 1e-10
bool Same(Vec2 a, Vec2 b);
/// In [0, 180]; 0 when the product of the lengths is under 1e-15.
float Angle(Vec3 from, Vec3 to);
/// Positive when `to` lies clockwise of `from`, seen against the axis.
float SignedAngle(Vec3 from, Vec3 to, Vec3 axis);
Vec3 Project(Vec3 v, Vec3 on);
Vec3 ProjectOnPlane(Vec3 v, Vec3 normal);
inline Vec3 LerpUnclamped(Vec3 from, Vec3 to, float t) { return from + (to - from) * t; }
inline Vec3 Lerp(Vec3 from, Vec3 to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
Vec2 Lerp(Vec2 from, Vec2 to, float t);
/// Turns on the shorter way and changes its length evenly; t is clamped.
Vec3 Slerp(Vec3 from, Vec3 to, float t);
Vec3 MoveTowards(Vec3 from, Vec3 to, float maxDistance);
Vec2 MoveTowards(Vec2 from, Vec2 to, float maxDistance);
Vec3 ClampLength(Vec3 v, float longest);

// ---- Rotations ----

/// About z, then x, then y.
Quat Euler(Vec3 degrees);
inline Quat Euler(float x, float y, float z) { return Euler(Vec3(x, y, z)); }
Vec3 EulerOf(Quat q);                      // each in [0, 360)
Quat AngleAxis(float degrees, Vec3 axis);  // the axis may have any length; the identity for a zero vector
/// Turns Z to `forward` and Y as near to `up` as it can be. The identity for a zero vector.
Quat LookRotation(Vec3 forward, Vec3 up = engine::up);
Quat FromToRotation(Vec3 from, Vec3 to);
Quat Slerp(Quat from, Quat to, float t);  // the shorter way; t is clamped to 0..1
Quat Lerp(Quat from, Quat to, float t);   // the same, not evenly but quicker
Quat LerpUnclamped(Quat from, Quat to, float t);
Quat RotateTowards(Quat from, Quat to, float maxDegrees);
Vec3 RotateTowards(Vec3 from, Vec3 to, float maxDegrees, float maxLengthChange);
float Angle(Quat a, Quat b);
bool Same(Quat a, Quat b);  // dot over 0.999999

/// From a frame that stands so to the world; glm::inverse gives the way back.
Mat4 Placed(Vec3 position, Quat rotation, Vec3 scale = Vec3(1));
Vec3 TransformPoint(const Mat4& matrix, Vec3 point);
Vec3 TransformDirection(const Mat4& matrix, Vec3 direction);  // is not moved

// ---- Motion ----

/// Glides to the target in about `smoothTime` seconds, like a critically damped spring, never beyond it.
/// `velocity` is carried from call to call. A time of 0 is as good as a jump; a step of 0 changes nothing.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float step,
                 float maxSpeed = INFINITY);
Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float step,
                float maxSpeed = INFINITY);

// ---- Shapes ----

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  static Color FromHsv(float hue, float saturation, float value);  // hue in 0..1, around the circle
  Vec3 ToHsv() const;
  std::string ToHex() const;  // "FF8A1FFF": red, green, blue, alpha
  /// Reads "#FF8A1F" and "#FF8A1FFF", without the # too.
  static std::optional<Color> TryParse(std::string_view hex);

  Color operator*(Color other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
  Color operator*(float factor) const { return {r * factor, g * factor, b * factor, a * factor}; }
  bool operator==(const Color&) const = default;
};
Color Lerp(Color from, Color to, float t);  // t is clamped to 0..1

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  Vec2 Min() const { return {x, y}; }
  Vec2 Max() const { return {x + width, y + height}; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  bool Contains(Vec2 point) const;         // the far edges are outside
  bool Overlaps(const Rect& other) const;  // touching edges don't
  bool operator==(const Rect&) const = default;
};

struct Bounds {
  Vec3 center{0}, extents{0};
  Vec3 Min() const { return center - extents; }
  Vec3 Max() const { return center + extents; }
  void Encapsulate(Vec3 point);
  void Encapsulate(const Bounds& other);
  bool Contains(Vec3 point) const;
  bool Intersects(const Bounds& other) const;
  Vec3 ClosestPoint(Vec3 point) const;
  bool operator==(const Bounds&) const = default;
};

struct Pose {
  Vec3 position{0};
  Quat rotation = noTurn;
  bool operator==(const Pose&) const = default;
};

}  // namespace engine
