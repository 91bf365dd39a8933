/*
 * Draws repeatable numbers from a state that the owner reads and writes through two callbacks.
 * Every method gets its chance from Next(), which stores each number as the next state, so the
 * same state and the same calls give the same results. Adding or reordering draws changes
 * everything that follows.
 */
#include "Sources/game/RemoteConfigs/RandomGenerator.h"

#include <algorithm>
#include <limits>

#include "engine/core/Error.h"

namespace Ortavia::Velodash {

int RandomGenerator::Next() {
  // Unsigned, so that the product wraps instead of overflowing; the mask then keeps 31 bits, which
  // fit a non-negative int. State 0 gives 12345.
  int next = int((uint32_t(getter()) * 1103515245u + 12345u) & 0x7fffffffu);
  setter(next);
  return next;
}

int RandomGenerator::Range(int min, int max) {
  if (max < min) throw engine::ArgumentError("a range without values");
  // Counted in 64 bits, as max - min can exceed an int. From state 0, Range(1, 6) gives 1 + 12345
  // % 6 = 4.
  return min + int(Next() % (int64_t(max) - min + 1));
}
int RandomGenerator::Range(int min, int max, std::span<const int> excluded) {
  int64_t count = int64_t(max) - min - int64_t(excluded.size()) + 1;
  if (count <= 0) throw engine::ArgumentError("Array excluded too big");
  int value = min + int(Next() % count);
  // Steps over each excluded value at or below the drawn one. Range(1, 5) without {2, 3} draws
  // from 3 values: 1 stays 1, 2 becomes 4, 3 becomes 5. The excluded values must be distinct and
  // within the range, since each takes one off the count.
  for (int taken : excluded) {
    if (value < taken) break;
    ++value;
  }
  return value;
}

std::vector<size_t> RandomGenerator::ShuffledIndices(size_t count) {
  std::vector<std::pair<int, size_t>> keys;
  for (size_t i = 0; i < count; ++i) keys.emplace_back(Next(), i);
  // Equal keys are ordered by index, so the result doesn't depend on the sorting algorithm.
  std::ranges::sort(keys);
  std::vector<size_t> indices;
  for (auto [key, index] : keys) indices.push_back(index);
  return indices;
}

int RandomGenerator::GetWeightedRandomIndex(int count, const std::function<int(int)>& weight) {
  int64_t sum = 0, total = 0;
  for (int i = 0; i < count; ++i) sum += weight(i);
  if (sum == 0) throw engine::ArgumentError("All weights are zero");
  if (sum > std::numeric_limits<int>::max()) throw engine::ArgumentError("The weights are too large");
  int drawn = Range(0, int(sum) - 1);
  for (int i = 0; i < count; ++i) {
    // Weights 0, 3, 1 draw from 0 to 3: 0 to 2 give index 1, 3 gives index 2, and index 0 can't
    // come up. The weights are asked for twice and must be the same both times.
    if (drawn < (total += weight(i))) return i;
  }
  return -1;
}

}  // namespace Ortavia::Velodash
