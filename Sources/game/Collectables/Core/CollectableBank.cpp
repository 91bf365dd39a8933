/*
 * Finds a collectable's parameters by its kind, and joins several availability providers into one
 * answer.
 */
#include "Sources/game/Collectables/Core/CollectableBank.h"

#include <algorithm>

#include "Sources/game/Collectables/Core/ICollectableAvailabilityProvider.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(CollectableParameters) {
  FIELD(_kind);
  FIELD(_prefabAssetReference);
  FIELD(_category);
  FIELD(_amount);
}
REFLECT(CollectableBank) {
  BASE(Asset);
  FIELD(_collectables);
}

// A bank set in _current goes before the one from the configs.
engine::Ref<CollectableBank> CollectableBank::Current() {
  return *_current ? *_current : BankOf<CollectableBank>();
}

// The first entry of a kind wins, and an unknown kind gives null. The pointer leads into
// _collectables, so don't keep it past a change there.
const CollectableParameters* CollectableBank::GetCollectableParameters(ECollectableKind kind) const {
  auto found = std::ranges::find(_collectables, kind, &CollectableParameters::_kind);
  return found == _collectables.end() ? nullptr : &*found;
}

// One provider's yes is enough; with no providers nothing is available.
bool CollectableAvailabilityProviderComposite::IsCollectableAvailable(ECollectableKind kind,
                                                                      int countOnLevel) const {
  return std::ranges::any_of(
      _providers, [&](const auto& provider) { return provider->IsCollectableAvailable(kind, countOnLevel); });
}

}  // namespace Ortavia::Velodash
