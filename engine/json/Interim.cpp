// Simple forms of what engine/core is about to bring; its own take their place by themselves. Goes with them.
#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/core/Decimal.h"
#include "engine/core/Format.h"
#include "engine/core/Map.h"
#include "engine/core/Maths.h"

#define INTERIM __attribute__((weak))

namespace engine {

template <class Real>
static std::string Shortest(Real value) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  char text[64];
  std::string result(text, std::to_chars(text, std::end(text), value).ptr);
  if (result.find_first_of(".e") == result.npos) result += ".0";
  return result;
}
INTERIM std::string RealText(float value) { return Shortest(value); }
INTERIM std::string RealText(double value) { return Shortest(value); }
INTERIM int RoundToInt(double x) { return int(std::nearbyint(x)); }
INTERIM float Clamp01(float x) { return std::clamp(x, 0.f, 1.f); }
INTERIM float Length(Vec3 v) { return glm::length(v); }
INTERIM Vec3 Normalize(Vec3 v) { return glm::length(v) > 1e-5f ? glm::normalize(v) : Vec3(0); }
INTERIM bool Same(Vec3 a, Vec3 b) { return glm::dot(a - b, a - b) < 1e-10f; }
INTERIM Quat Euler(Vec3 degrees) {
  const Vec3 angles = glm::radians(degrees);
  return glm::angleAxis(angles.y, up) * glm::angleAxis(angles.x, right) * glm::angleAxis(angles.z, forward);
}
INTERIM Vec3 EulerOf(Quat q) {
  const glm::mat3 m = glm::mat3_cast(q);
  Vec3 angles = glm::degrees(Vec3(std::asin(std::clamp(-m[2][1], -1.f, 1.f)), std::atan2(m[2][0], m[2][2]),
                                  std::atan2(m[0][1], m[1][1])));
  for (int i = 0; i < 3; ++i) angles[i] += angles[i] < 0 ? 360 : 0;
  return angles;
}
INTERIM Quat AngleAxis(float degrees, Vec3 axis) {
  return glm::angleAxis(glm::radians(degrees), glm::normalize(axis));
}
INTERIM Quat LookRotation(Vec3 forward, Vec3 up) { return glm::quatLookAtLH(glm::normalize(forward), up); }
INTERIM Vec3 Bounds::ClosestPoint(Vec3 point) const { return glm::clamp(point, Min(), Max()); }

INTERIM Decimal::operator double() const { return double(digits_) / std::pow(10.0, decimals_); }
INTERIM Decimal::operator int64_t() const { return int64_t(double(*this)); }
INTERIM std::strong_ordering Decimal::operator<=>(const Decimal& other) const {
  double a = double(*this), b = double(other);
  return a < b   ? std::strong_ordering::less
         : a > b ? std::strong_ordering::greater
                 : std::strong_ordering::equal;
}
INTERIM std::string Decimal::ToText() const {
  std::string digits = std::to_string(int64_t(digits_ < 0 ? -digits_ : digits_));
  while (int(digits.size()) <= decimals_) digits.insert(0, "0");
  if (decimals_) digits.insert(digits.size() - decimals_, ".");
  return digits_ < 0 ? "-" + digits : digits;
}
INTERIM Decimal Decimal::Parse(std::string_view text) {
  Decimal value;
  for (size_t i = text.starts_with('-'); i < text.size(); ++i) {
    if (text[i] == '.') {
      value.decimals_ = int(text.size() - i - 1);
    } else {
      value.digits_ = value.digits_ * 10 + (text[i] - '0');
    }
  }
  if (text.starts_with('-')) value.digits_ = -value.digits_;
  return value;
}

}  // namespace engine

namespace engine::detail {

INTERIM void MapIndex::Swap(MapIndex& other) noexcept {
  std::swap(first_, other.first_);
  std::swap(last_, other.last_);
  std::swap(buckets_, other.buckets_);
  std::swap(shift_, other.shift_);
  std::swap(size_, other.size_);
}

INTERIM void MapIndex::Append(MapEntry* entry) {
  if (!buckets_ || size_ == size_t{1} << (64 - shift_)) Grow();
  entry->previous = last_;
  (last_ ? last_->next : first_) = entry;
  last_ = entry;
  MapEntry*& bucket = buckets_[Place(entry->hash)];
  entry->nextInBucket = std::exchange(bucket, entry);
  ++size_;
}

INTERIM void MapIndex::Remove(MapEntry* entry) {
  (entry->previous ? entry->previous->next : first_) = entry->next;
  (entry->next ? entry->next->previous : last_) = entry->previous;
  MapEntry** link = &buckets_[Place(entry->hash)];
  while (*link != entry) link = &(*link)->nextInBucket;
  *link = entry->nextInBucket;
  --size_;
}

INTERIM void MapIndex::Grow() {
  int bits = buckets_ ? 64 - shift_ + 1 : 3;
  auto* buckets = new MapEntry*[size_t{1} << bits]();
  delete[] buckets_;
  buckets_ = buckets;
  shift_ = 64 - bits;
  for (MapEntry* entry = first_; entry; entry = entry->next) {
    entry->nextInBucket = std::exchange(buckets_[Place(entry->hash)], entry);
  }
}

INTERIM void ThrowNoKey(std::string_view key) { throw KeyError("no entry with the key " + std::string(key)); }

}  // namespace engine::detail
