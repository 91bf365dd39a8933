/*
 * Lists for reflection what the player's daily discounts record holds, and what each active offer
 * in it holds. A new member needs its line here, too.
 */
#include "Sources/game/DailyDiscounts/DailyDiscountsPlayerData.h"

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

}  // namespace Ortavia::Velodash
