/*
 * Draws numbers, points and rotations from a 64-bit state that Bits steps and scrambles. The two
 * shared generators keep separate states, so draws from one don't shift the other's sequence.
 * Points come by rejection, so they take a varying number of draws.
 */
#include "engine/core/Random.h"

#include <algorithm>
#include <random>

#include "engine/core/Error.h"
#include "engine/core/Static.h"

namespace engine {

namespace {

Static<Random> rules;
Static<Random> effects;

/// Evenly spread within the ball. Only exact operations, so it comes out the same everywhere.
template <class V>
V Inside(Random& random) {
  while (true) {
    V point;
    for (int i = 0; i < V::length(); ++i) point[i] = random.Range(-1.0f, 1.0f);
    if (glm::dot(point, point) <= 1) return point;
  }
}

template <class V>
V Outwards(Random& random) {
  // Points near zero are drawn again, since dividing by a tiny length magnifies rounding errors.
  while (true) {
    V point = Inside<V>(random);
    if (float square = glm::dot(point, point); square > 1e-6f) return point / std::sqrt(square);
  }
}

}  // namespace

Random& Random::Rules() { return *rules; }
Random& Random::Effects() { return *effects; }

Random::Random() {
  std::random_device device;
  state_ = uint64_t{device()} << 32 | device();
}

uint64_t Random::Bits() {
  uint64_t bits = state_ += 0x9E3779B97F4A7C15;
  bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9;
  bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EB;
  return bits ^ (bits >> 31);
}

int Random::Range(int min, int max) {
  if (min == max) return min;
  auto width = uint32_t(std::abs(int64_t{max} - min));
  uint64_t scaled;
  // With a width of 6, low halves under 4 are drawn again, as 2^32 divided by 6 leaves 4.
  do {
    scaled = (Bits() >> 32) * width;
  } while (uint32_t(scaled) < -width % width);  // or some would come up more often
  auto steps = int64_t(scaled >> 32);
  // `max` is left out in either direction: Range(5, 2) gives 5, 4 or 3.
  return int(max > min ? min + steps : min - steps);
}

float Random::Range(float min, float max) {
  // A float holds 24 bits exactly, so t can reach both 0 and 1.
  constexpr float last = (1 << 24) - 1;
  float t = float(Bits() >> 40) / last;
  return std::clamp(min * (1 - t) + max * t, std::min(min, max), std::max(min, max));
}

// The draw is at most 2^24 - 1, so 1 always succeeds and 0 never.
bool Random::Chance(float probability) { return float(Bits() >> 40) < probability * (1 << 24); }

Vec2 Random::InsideUnitCircle() { return Inside<Vec2>(*this); }
Vec3 Random::InsideUnitSphere() { return Inside<Vec3>(*this); }
Vec3 Random::OnUnitSphere() { return Outwards<Vec3>(*this); }

Quat Random::Rotation() {
  Vec4 point = Outwards<Vec4>(*this);
  return Quat(point.w, point.x, point.y, point.z);
}

int Random::PickIndex(size_t count) {
  if (count == 0) throw ArgumentError("nothing to pick from");
  return Range(0, int(count));
}

}  // namespace engine
