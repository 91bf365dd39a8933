// The special offers as the rest of the game asks for them.
#pragma once

#include <vector>

#include "Sources/game/Data/ItemEnumerations.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class SpecialOffer : public engine::Object {
 public:
  bool IsActive() const { return NOT_BUILT, false; }
};

class SpecialOffersManager : public engine::Object {
 public:
  /// Running or not. The cosmetics that come with a car count too.
  std::vector<engine::Ref<SpecialOffer>> GetOffersWithItem(EUnlockableItemType, int) const {
    return NOT_BUILT, std::vector<engine::Ref<SpecialOffer>>();
  }
};

}  // namespace Ortavia::Velodash
