#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace Ortavia::Velodash {

REFLECT(DailyDiscountsPlayerData::ActiveOfferData) {
  FIELD(offerID);
  FIELD(rewards);
  FIELD(isCollected);
}
REFLECT(DailyDiscountsPlayerData) {
  FIELD(activeOffersData);
  FIELD(mainPrizeWasPresented);
  FIELD(lastTimeOffersWereReset);
  FIELD(isOffersWereViewedToday);
  FIELD(totalDaysPurchased);
  FIELD(isOfferWasPurchasedToday);
  FIELD(dailyPurchaseRewards);
}

const DailyDiscountsPlayerData::ActiveOfferData* DailyDiscountsPlayerData::GetActiveOfferData(
    int offerID) const {
  auto found = std::ranges::find(activeOffersData, offerID, &ActiveOfferData::offerID);
  if (found != activeOffersData.end()) return &*found;
  engine::LogError("Can't find offer with ID: " + std::to_string(offerID));
  return nullptr;
}

}  // namespace Ortavia::Velodash
