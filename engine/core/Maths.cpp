/*
 * Works out directions, rotations, smooth movement, colours and boxes on top of glm, with angles
 * taken and given in degrees. The functions that build rotations read a zero vector from Normalize
 * as having no direction and answer with noTurn. Turning one vector into another goes through
 * FromToRotation and the quaternion functions, while the length is changed separately. Nothing is
 * remembered between calls: the velocity of SmoothDamp belongs to the caller, who has to pass the
 * same variable in at each step.
 */
#include "engine/core/Maths.h"

#include <algorithm>
#include <charconv>
#include <limits>

namespace engine {

namespace {

constexpr float degrees = 180 / pi;

/// At right angles to a unit vector.
Vec3 Across(Vec3 direction) {
  // The cross product with a nearly parallel axis would be close to zero, so a direction that
  // leans far towards right is crossed with up instead.
  return Normalize(glm::cross(direction, std::abs(direction.x) < 0.7f ? right : up));
}

template <class V>
V Towards(V from, V to, float maxDistance) {
  V way = to - from;
  float distance = glm::length(way);
  // The test for 0 keeps a negative maxDistance from dividing by zero; otherwise a negative one
  // moves away from the target.
  return distance <= maxDistance || distance == 0 ? to : from + way / distance * maxDistance;
}

float Limited(float change, float longest) { return std::clamp(change, -longest, longest); }
Vec3 Limited(Vec3 change, float longest) { return ClampLength(change, longest); }
// From 0 to 10, reaching 11 is beyond and 9 isn't. For vectors, beyond means past the plane
// through the target at right angles to the way.
bool IsBeyond(float from, float target, float reached) { return (target > from) == (reached > target); }
bool IsBeyond(Vec3 from, Vec3 target, Vec3 reached) { return glm::dot(target - from, reached - target) > 0; }

// Moves like a spring damped just enough not to swing, and updates velocity for the next step.
// Scalars and vectors differ only in which Limited and IsBeyond they pick.
template <class V>
V Damp(V current, V target, V& velocity, float smoothTime, float step, float maxSpeed) {
  if (step <= 0) return current;
  smoothTime = std::max(0.0001f, smoothTime);
  float omega = 2 / smoothTime;
  float x = omega * step;
  // Stands in for exp(-x): at x = 1 it is 1 / 2.715 = 0.368, as is exp(-1).
  float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  // Bounds the pull and so the speed: with maxSpeed 10 and smoothTime 0.5, at most 5 of the
  // remaining way counts.
  V change = Limited(current - target, maxSpeed * smoothTime);
  V pull = (velocity + omega * change) * step;
  V reached = current - change + (change + pull) * decay;
  // A long step may overshoot; it then ends exactly on the target and at rest.
  if (IsBeyond(current, target, reached)) {
    velocity = V(0);
    return target;
  }
  velocity = (velocity - omega * pull) * decay;
  return reached;
}

// Converting a double outside the range of int is undefined, so it is clamped first: 1e12 gives
// 2147483647. NaN would pass through the clamp, hence its own case.
int ToInt(double whole) {
  if (std::isnan(whole)) return 0;
  return int(std::clamp<double>(whole, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

}  // namespace

Vec2 Normalize(Vec2 v) {
  float length = glm::length(v);
  return length > 1e-5f ? v / length : Vec2(0);
}

// Compares squares, so this means closer than 1e-5.
bool Same(Vec3 a, Vec3 b) { return glm::dot(a - b, a - b) < 1e-10f; }
bool Same(Vec2 a, Vec2 b) { return glm::dot(a - b, a - b) < 1e-10f; }

float Angle(Vec3 from, Vec3 to) {
  float lengths = glm::length(from) * glm::length(to);
  if (lengths < 1e-15f) return 0;
  // Rounding can push the cosine slightly past 1, where acos gives NaN.
  return std::acos(std::clamp(glm::dot(from, to) / lengths, -1.0f, 1.0f)) * degrees;
}

float SignedAngle(Vec3 from, Vec3 to, Vec3 axis) {
  float angle = Angle(from, to);
  // Positive when the cross product points to the same side as the axis, and also when it is at
  // right angles to it.
  return glm::dot(axis, glm::cross(from, to)) < 0 ? -angle : angle;
}

Vec3 Project(Vec3 v, Vec3 on) {
  float square = glm::dot(on, on);
  return square < std::numeric_limits<float>::min() ? Vec3(0) : on * (glm::dot(v, on) / square);
}

Vec3 ProjectOnPlane(Vec3 v, Vec3 normal) { return v - Project(v, normal); }

Vec2 Lerp(Vec2 from, Vec2 to, float t) { return from + (to - from) * Clamp01(t); }

// Turns the direction and blends the length separately: halfway from (2, 0, 0) to (0, 4, 0) is 3
// long at 45 degrees. A vector too short to have a direction falls back to a straight blend.
Vec3 Slerp(Vec3 from, Vec3 to, float t) {
  t = Clamp01(t);
  float fromLength = glm::length(from), toLength = glm::length(to);
  if (fromLength <= 1e-5f || toLength <= 1e-5f) return Lerp(from, to, t);
  Quat turn = Slerp(noTurn, FromToRotation(from, to), t);
  return turn * (from / fromLength) * Lerp(fromLength, toLength, t);
}

Vec3 MoveTowards(Vec3 from, Vec3 to, float maxDistance) { return Towards(from, to, maxDistance); }
Vec2 MoveTowards(Vec2 from, Vec2 to, float maxDistance) { return Towards(from, to, maxDistance); }

Vec3 ClampLength(Vec3 v, float longest) {
  float length = glm::length(v);
  return length > longest ? v / length * longest : v;
}

Quat Euler(Vec3 degrees) {
  // The rightmost factor acts first: z, then x, then y. EulerOf relies on this order.
  return AngleAxis(degrees.y, up) * AngleAxis(degrees.x, right) * AngleAxis(degrees.z, forward);
}

Vec3 EulerOf(Quat q) {
  auto m = glm::mat3_cast(glm::normalize(glm::dquat(q)));
  // Indexed by column, then row. With the order used in Euler, this element is minus the sine of
  // x; the clamp keeps rounding from breaking asin.
  double sine = std::clamp(-m[2][1], -1.0, 1.0);
  double x = std::asin(sine), y, z;
  if (std::abs(sine) < 0.9999999) {
    y = std::atan2(m[2][0], m[2][2]);
    z = std::atan2(m[0][1], m[1][1]);
  } else {  // straight up or down, where turns about y and z are the same
    y = std::atan2(-m[0][2], m[0][0]);
    z = 0;
  }
  // Brings angles into 0 up to 360, so -30 comes out as 330.
  auto circle = [](double angle) { return Repeat(float(glm::degrees(angle)), 360); };
  return {circle(x), circle(y), circle(z)};
}

Quat AngleAxis(float degrees, Vec3 axis) {
  if (degrees == 0) return noTurn;
  axis = Normalize(axis);
  return axis == Vec3(0) ? noTurn : glm::angleAxis(glm::radians(degrees), axis);
}

Quat LookRotation(Vec3 forward, Vec3 up) {
  Vec3 z = Normalize(forward);
  if (z == Vec3(0)) return noTurn;
  Vec3 x = Normalize(glm::cross(Normalize(up), z));
  // Looking along up, or with a zero up, leaves no sideways direction, so the shortest turn is
  // taken.
  if (x == Vec3(0)) return FromToRotation(engine::forward, z);
  // The second column is made from the other two, so up is only a hint: it is tilted until it
  // stands at right angles to forward.
  return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

Quat FromToRotation(Vec3 from, Vec3 to) {
  from = Normalize(from);
  to = Normalize(to);
  if (from == Vec3(0) || to == Vec3(0)) return noTurn;
  glm::dvec3 a(from), b(to);
  // Normalising (1 + cosine, cross product) gives the half angle without trigonometry: at 90
  // degrees w becomes 1 / sqrt(2), the cosine of 45.
  double halfway = 1 + glm::dot(a, b);
  // For opposite directions the cross product vanishes, so it makes a half turn about an axis at
  // right angles to them.
  if (halfway < 1e-6) return glm::angleAxis(pi, Across(from));
  return Quat(glm::normalize(glm::dquat(halfway, glm::cross(a, b))));
}

Quat Slerp(Quat from, Quat to, float t) { return glm::normalize(glm::slerp(from, to, Clamp01(t))); }

Quat Lerp(Quat from, Quat to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
Quat LerpUnclamped(Quat from, Quat to, float t) {
  // q and -q are the same rotation; flipping one takes the shorter way round.
  return glm::normalize(from * (1 - t) + (glm::dot(from, to) < 0 ? -to : to) * t);
}

Quat RotateTowards(Quat from, Quat to, float maxDegrees) {
  float angle = Angle(from, to);
  // Being 90 apart with a limit of 30 goes a third of the way.
  return angle <= maxDegrees ? to : Slerp(from, to, maxDegrees / angle);
}

Vec3 RotateTowards(Vec3 from, Vec3 to, float maxDegrees, float maxLengthChange) {
  float fromLength = glm::length(from), toLength = glm::length(to);
  if (fromLength <= 1e-5f || toLength <= 1e-5f) return MoveTowards(from, to, maxLengthChange);
  Quat turn = RotateTowards(noTurn, FromToRotation(from, to), maxDegrees);
  return turn * (from / fromLength) * MoveTowards(fromLength, toLength, maxLengthChange);
}

float Angle(Quat a, Quat b) {
  float dot = std::abs(glm::dot(a, b));
  // The dot product is the cosine of half the angle. Turns below about 0.16 degrees count as 0,
  // which also keeps acos away from values above 1.
  return dot > 0.999999f ? 0 : std::acos(dot) * 2 * degrees;
}

bool Same(Quat a, Quat b) { return glm::dot(a, b) > 0.999999f; }

Mat4 Placed(Vec3 position, Quat rotation, Vec3 scale) {
  glm::mat3 turned = glm::mat3_cast(rotation);
  // Scaling the columns makes scale act before rotation, and position last.
  return Mat4(Vec4(turned[0] * scale.x, 0), Vec4(turned[1] * scale.y, 0), Vec4(turned[2] * scale.z, 0),
              Vec4(position, 1));
}

Vec3 TransformPoint(const Mat4& matrix, Vec3 point) {
  Vec4 moved = matrix * Vec4(point, 1);
  // The division matters for projections; without one w is 1.
  return Vec3(moved) / moved.w;
}

// The 0 leaves out the translation; scale still changes the length.
Vec3 TransformDirection(const Mat4& matrix, Vec3 direction) { return Vec3(matrix * Vec4(direction, 0)); }

// In the default rounding mode halves go to the even neighbour: 2.5 gives 2, 3.5 gives 4.
int RoundToInt(double x) { return ToInt(std::nearbyint(x)); }
int FloorToInt(double x) { return ToInt(std::floor(x)); }
int CeilToInt(double x) { return ToInt(std::ceil(x)); }

float InverseLerp(float from, float to, float x) {
  // Also works for falling ranges: from 10 to 0, 2.5 gives 0.75.
  return from == to ? 0 : Clamp01((x - from) / (to - from));
}

float MoveTowards(float from, float to, float maxChange) {
  float way = to - from;
  return std::abs(way) <= maxChange ? to : from + std::copysign(maxChange, way);
}

float DeltaAngle(float from, float to) {
  float delta = Repeat(to - from, 360);
  // The shorter way round, above -180 and up to 180: from 10 to 350 is 340, so -20.
  return delta > 180 ? delta - 360 : delta;
}

float Repeat(float x, float length) {
  if (length <= 0) return 0;
  // floor, unlike truncation, also lifts negative values: -30 with length 360 gives 330.
  float rest = x - std::floor(x / length) * length;
  return rest >= 0 && rest < length ? rest : 0;  // just below 0 rounds up to the length
}

// With length 5, 7 is 2 past the turning point and gives 3.
float PingPong(float x, float length) { return length - std::abs(Repeat(x, length * 2) - length); }

bool Approximately(float a, float b) {
  constexpr float smallest = std::numeric_limits<float>::denorm_min() * 8;
  // The tolerance grows with the values: at 1000 it is 0.001. Near 0 it shrinks to almost nothing,
  // so 1e-9 doesn't pass for 0.
  return std::abs(a - b) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), smallest);
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float step, float maxSpeed) {
  return Damp(current, target, velocity, smoothTime, step, maxSpeed);
}
Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float step, float maxSpeed) {
  return Damp(current, target, velocity, smoothTime, step, maxSpeed);
}

Color Color::FromHsv(float hue, float saturation, float value) {
  auto channel = [&](float shift) {  // red is full at hue 0, green a third of the circle later
    float distance = std::abs(Repeat(hue + shift, 1) * 6 - 3);
    // At hue 0 the distance is 3 for red, giving value, and 1 for green, giving value * (1 -
    // saturation).
    return value * (1 - saturation * (1 - Clamp01(distance - 1)));
  };
  return {channel(0), channel(2 / 3.0f), channel(1 / 3.0f), 1};
}

Vec3 Color::ToHsv() const {
  float most = std::max({r, g, b}), range = most - std::min({r, g, b});
  if (range <= 0) return {0, 0, most};
  // Each channel that leads sets its own third of the circle. Between red and blue the result is
  // negative, and Repeat brings it to the end of the circle.
  float sixths = most == r ? (g - b) / range : most == g ? 2 + (b - r) / range : 4 + (r - g) / range;
  return {Repeat(sixths / 6, 1), range / most, most};
}

std::string Color::ToHex() const {
  static constexpr char digits[] = "0123456789ABCDEF";
  std::string hex;
  for (float channel : {r, g, b, a}) {
    int byte = RoundToInt(Clamp01(channel) * 255);
    hex += digits[byte / 16];
    hex += digits[byte % 16];
  }
  return hex;
}

std::optional<Color> Color::TryParse(std::string_view hex) {
  if (hex.starts_with('#')) hex.remove_prefix(1);
  uint32_t bytes = 0;
  auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), bytes, 16);
  // Demands that the whole text was read, which refuses an empty one, stray characters and numbers
  // beyond 32 bits.
  if (error != std::errc() || end != hex.data() + hex.size()) return {};
  // Without alpha the colour is opaque: "FF8000" becomes FF8000FF.
  if (hex.size() == 6) bytes = bytes << 8 | 0xFF;
  if (hex.size() != 6 && hex.size() != 8) return {};
  return Color{float(bytes >> 24) / 255, float(bytes >> 16 & 0xFF) / 255, float(bytes >> 8 & 0xFF) / 255,
               float(bytes & 0xFF) / 255};
}

Color Lerp(Color from, Color to, float t) {
  t = Clamp01(t);
  return {LerpUnclamped(from.r, to.r, t), LerpUnclamped(from.g, to.g, t), LerpUnclamped(from.b, to.b, t),
          LerpUnclamped(from.a, to.a, t)};
}

bool Rect::Contains(Vec2 point) const {
  // The far edges don't belong to it, so a point on the border of two adjoining rectangles lies in
  // only one.
  return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
}

bool Rect::Overlaps(const Rect& other) const {
  return x < other.x + other.width && other.x < x + width && y < other.y + other.height &&
         other.y < y + height;
}

void Bounds::Encapsulate(Vec3 point) { Encapsulate(Bounds{point, Vec3(0)}); }

void Bounds::Encapsulate(const Bounds& other) {
  Vec3 lowest = glm::min(Min(), other.Min()), highest = glm::max(Max(), other.Max());
  center = (lowest + highest) * 0.5f;
  extents = (highest - lowest) * 0.5f;
}

bool Bounds::Contains(Vec3 point) const { return Intersects({point, Vec3(0)}); }

bool Bounds::Intersects(const Bounds& other) const {
  // They meet when the centres are no further apart on each axis than both half sizes together;
  // touching counts, unlike in Rect::Overlaps.
  return glm::all(glm::lessThanEqual(glm::abs(center - other.center), extents + other.extents));
}

Vec3 Bounds::ClosestPoint(Vec3 point) const { return glm::clamp(point, Min(), Max()); }

}  // namespace engine
