// Several boosters that work as one.
#pragma once

#include <algorithm>
#include <vector>

#include "Sources/game/Boosters/IBoosterImplementation.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

// Passes each call to its boosters in the order given, and each gets the full amount: 2 charges
// for a bundle of two means 2 for both. The references are used unchecked, so none may be null.
class BundledBoosterImplementation final : public engine::Object, public IBoosterImplementation {
 public:
  explicit BundledBoosterImplementation(std::vector<engine::Ref<IBoosterImplementation>> boosters)
      : _boosters(std::move(boosters)) {}
  void ActivateBooster(int numberOfCharges) override {
    for (const auto& booster : _boosters) booster->ActivateBooster(numberOfCharges);
  }
  void ExtendByCharges(int numberOfCharges) override {
    for (const auto& booster : _boosters) booster->ExtendByCharges(numberOfCharges);
  }
  void ExtendByTime(float seconds) override {
    for (const auto& booster : _boosters) booster->ExtendByTime(seconds);
  }
  void Remove() override {
    for (const auto& booster : _boosters) booster->Remove();
  }
  // One running booster is enough, so the bundle counts as active until the last has ended. An
  // empty bundle is never active.
  bool IsBoosterActivated() const override {
    return std::ranges::any_of(_boosters, [](const auto& booster) { return booster->IsBoosterActivated(); });
  }

 private:
  const std::vector<engine::Ref<IBoosterImplementation>> _boosters;
};

}  // namespace Ortavia::Velodash
