/*
 * Builds a fixed list of indices by weight, then deals out shuffled copies of it, one after
 * another.
 */
#include "Sources/Common/Collections/RandomSources.h"

#include <numeric>

#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia {

BalancedBag::BalancedBag(const std::vector<float>& weights, int size,
                         const engine::Ref<RiruzuraVozav::Base::ILogger>& logger) {
  float sum = std::accumulate(weights.begin(), weights.end(), 0.f);
  for (size_t i = 0; i < weights.size() && sum > 0; ++i) {
    // Shares are cut to whole numbers: three weights of 1 with size 10 give 3 each, so 9 in all.
    _distribution.insert(_distribution.end(), size_t(weights[i] / sum * float(size)), i);
  }
  if (int(_distribution.size()) < size && logger) {
    logger->Warning(engine::Format(
        "Distribution size is less than the sum of amounts. Distribution size: {0}, total amounts sum: {1}",
        size, int(_distribution.size())));
  }
}

size_t BalancedBag::Next() {
  if (_distribution.empty()) throw engine::StateError("a bag in which nothing is");
  if (_activeValues.empty()) {
    // Refills from the untouched list, so the counts hold over each full bag, not over any stretch
    // of draws.
    _activeValues = _distribution;
    engine::Random::Rules().Shuffle(_activeValues);
  }
  size_t next = _activeValues.back();
  _activeValues.pop_back();
  return next;
}

}  // namespace Ortavia
