/*
 * Adapts the box screen to season prizes, with its own ad placement and its own starting amount
 * for the currency counters.
 */
#include "Sources/game/Leaderboards/UI/UILeaderboardRewardBoxScreen.h"

#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/Values/EAdPlacementType.h"

namespace Ortavia::Velodash {

REFLECT(UILeaderboardRewardBoxScreen) { BASE(SecretBoxScreenUI); }

EAdPlacementType UILeaderboardRewardBoxScreen::AdPlacement() const {
  return EAdPlacementType::LeaderboardRewardDoubled;
}
int UILeaderboardRewardBoxScreen::AmountBefore(const CurrencyItemIndicatorBase& counter) const {
  const auto own = engine::As<Parameters>(WindowParameters());
  // Doubled prizes have been given already, so the base class works out the earlier amount;
  // otherwise the current amount still is the earlier one.
  return own && own->isDoubled ? SecretBoxScreenUI::AmountBefore(counter) : counter.CurrentAmount();
}

}  // namespace Ortavia::Velodash
