// Asks before something of a season is bought.
#pragma once

#include <optional>

#include "Sources/game/Data/ItemEnumerations.h"
#include "engine/core/Callback.h"
#include "engine/core/DateTime.h"

namespace Ortavia::Velodash {

struct UnlockBuyConfirmationHelper {
  /// Calls back with whether it was bought, and never when the player closes the question. With the rewards
  /// screen a car is presented before it is paid.
  static void TryPurchaseWithConfirmation(EUnlockableItemType itemType, int itemId, engine::DateTime endDate,
                                          const engine::Action<bool>& onResult, bool showRewardsScreen,
                                          std::optional<EUnlockSource> unlockSourceOverride = {});
};

}  // namespace Ortavia::Velodash
