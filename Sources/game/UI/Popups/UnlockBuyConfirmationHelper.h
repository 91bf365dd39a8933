// Asks before something of a season is bought.
#pragma once

#include <optional>

#include "Sources/game/Data/ItemEnumerations.h"
#include "engine/core/Callback.h"
#include "engine/core/DateTime.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {

struct UnlockBuyConfirmationHelper {
  /// Calls back with whether it was bought.
  static void TryPurchaseWithConfirmation(EUnlockableItemType, int /*itemId*/, engine::DateTime /*endDate*/,
                                          const engine::Action<bool>& /*onResult*/, bool /*showRewardScreen*/,
                                          std::optional<EUnlockSource> = {}) {
    NOT_BUILT;
  }
};

}  // namespace Ortavia::Velodash
