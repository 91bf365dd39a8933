// Things drawn by their weights.
#pragma once

#include "Sources/Common/HelpersAndExtensions/Extensions.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia {

template <class T>
class IRandom {
 public:
  virtual T Next() = 0;

 protected:
  ~IRandom() = default;
};

/// Each draw for itself.
template <class T>
class RandomRegular final : public engine::Object, public IRandom<T> {
 public:
  RandomRegular(std::vector<T> values, std::vector<float> weights)
      : _values(std::move(values)), _weights(std::move(weights)) {}
  T Next() override { return RandomUtils::SelectRandom(_values, _weights); }

 private:
  const std::vector<T> _values;
  const std::vector<float> _weights;
};

/// Indices from a shuffled bag, which holds each as often as its weight says and is filled anew when it is
/// empty.
class BalancedBag {
 public:
  /// `size`: how many it shall hold. It holds less, with a warning, where the shares don't come out even.
  BalancedBag(const std::vector<float>& weights, int size,
              const engine::Ref<RiruzuraVozav::Base::ILogger>& logger);
  /// StateError when nothing is ever in it.
  size_t Next();

 private:
  std::vector<size_t> _distribution, _activeValues;
};

/// No luck for long: in so many draws each value comes exactly as often as it should.
template <class T>
class RandomBalanced final : public engine::Object, public IRandom<T> {
 public:
  RandomBalanced(std::vector<T> values, const std::vector<float>& weights, int distributionSize,
                 const engine::Ref<RiruzuraVozav::Base::ILogger>& logger)
      : values_(std::move(values)), bag_(weights, distributionSize, logger) {}
  T Next() override { return values_.at(bag_.Next()); }

 private:
  const std::vector<T> values_;
  BalancedBag bag_;
};

}  // namespace Ortavia
