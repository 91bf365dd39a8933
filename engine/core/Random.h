// Chance. The same seed gives the same numbers on every machine.
#pragma once

#include <cstdint>
#include <span>
#include <utility>

#include "engine/core/Maths.h"

namespace engine {

class Random {
 public:
  /// The two sources that all share: one for whatever decides the game, one for picture and sound. So a race
  /// that is seen runs like the same race without a picture. They start differently each time; a test seeds
  /// both.
  static Random& Rules();
  static Random& Effects();

  Random();  // starts differently each time
  explicit Random(uint64_t seed) : state_(seed) {}
  void Seed(uint64_t seed) { state_ = seed; }
  uint64_t State() const { return state_; }  // seeding with it goes on from here

  uint64_t Bits();
  /// In [min, max); min when there is nothing between.
  int Range(int min, int max);
  /// In [min, max], both ends included.
  float Range(float min, float max);
  float Value() { return Range(0.0f, 1.0f); }
  bool Chance(float probability);  // always at 1, never at 0

  Vec2 InsideUnitCircle();
  Vec3 InsideUnitSphere();
  Vec3 OnUnitSphere();
  Quat Rotation();

  /// One of them, each as likely. There must be one.
  template <class List>
  auto& Pick(List& list) {
    return list[size_t(PickIndex(std::size(list)))];
  }
  template <class List>
  void Shuffle(List& list) {
    for (int i = int(std::size(list)) - 1; i > 0; --i)
      std::swap(list[size_t(i)], list[size_t(Range(0, i + 1))]);
  }

 private:
  int PickIndex(size_t count);
  uint64_t state_;
};

}  // namespace engine
