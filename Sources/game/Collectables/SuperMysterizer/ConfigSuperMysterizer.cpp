/*
 * Turns the weighted slots into a random source on the first draw and keeps it in the asset, so
 * that boxes sharing the config share its state.
 */
#include "Sources/game/Collectables/SuperMysterizer/ConfigSuperMysterizer.h"

#include "Sources/Common/Collections/RandomSources.h"
#include "Sources/game/Services/The.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ConfigSuperMysterizer::Slot) {
  FIELD(Weight);
  FIELD(Content);
}
REFLECT(ConfigSuperMysterizer) {
  BASE(Asset);
  FIELD(_slots);
}

ESuperMysterizerContent ConfigSuperMysterizer::GetRandomContent() {
  constexpr int distributionSize = 20;
  // Slots changed after the first draw have no effect, because the source is not built again.
  if (!_random) {
    std::vector<ESuperMysterizerContent> contents;
    std::vector<float> weights;
    // Both lists grow together, so that a weight and its content have the same index.
    for (const Slot& slot : _slots) {
      contents.push_back(slot.Content);
      weights.push_back(slot.Weight);
    }
    _random = New<RandomBalanced<ESuperMysterizerContent>>(std::move(contents), weights, distributionSize,
                                                           The::MiscLogger());
  }
  return _random->Next();
}

}  // namespace Ortavia::Velodash
