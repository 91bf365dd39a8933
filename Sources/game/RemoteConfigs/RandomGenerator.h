// Chance that can be repeated: the owner keeps the state.
#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <vector>

namespace Ortavia::Velodash {

class RandomGenerator {
 public:
  RandomGenerator(std::function<int()> getter, std::function<void(int)> setter)
      : getter(std::move(getter)), setter(std::move(setter)) {}

  int Next();  // 0 or more
  // Both ends are included.
  int Range(int min, int max);
  /// `excluded` in ascending order. ArgumentError when nothing is left.
  int Range(int min, int max, std::span<const int> excluded);
  /// In percent.
  bool Dice(int chance) { return Next() % 100 < chance; }
  template <class List>
  auto& GetRandom(List& list) {
    return list[size_t(Range(0, int(std::size(list)) - 1))];
  }
  template <class T>
  std::vector<T> Shuffle(const std::vector<T>& items) {
    std::vector<T> shuffled;
    for (size_t index : ShuffledIndices(items.size())) shuffled.push_back(items[index]);
    return shuffled;
  }
  /// As likely as its weight, 0 or more each. ArgumentError when all are 0.
  int GetWeightedRandomIndex(int count, const std::function<int(int index)>& weight);

 private:
  std::vector<size_t> ShuffledIndices(size_t count);
  const std::function<int()> getter;
  const std::function<void(int)> setter;
};

}  // namespace Ortavia::Velodash
