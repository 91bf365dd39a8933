/*
 * Registers the daily offers with reflection and finds them by ID with a linear search that takes
 * the first match. Marking an offer as collected changes memory only, so the caller has to save
 * the profile.
 */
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

using Offer = DailyDiscountsPlayerData::ActiveOfferData;

// The pointer goes into the vector, so it is invalid once ResetActiveOffers clears the list.
const Offer* DailyDiscountsPlayerData::FindActiveOfferData(int offerID) const {
  auto found = std::ranges::find(activeOffersData, offerID, &Offer::offerID);
  return found == activeOffersData.end() ? nullptr : &*found;
}
const Offer* DailyDiscountsPlayerData::GetActiveOfferData(int offerID) const {
  const Offer* offer = FindActiveOfferData(offerID);
  if (!offer) engine::LogError("Can't find offer with ID: " + std::to_string(offerID));
  return offer;
}
void DailyDiscountsPlayerData::SetOfferIsCollected(int offerID) {
  // The |= keeps offers that were collected earlier, and an unknown ID changes nothing.
  for (Offer& offer : activeOffersData) offer.isCollected |= offer.offerID == offerID;
}

}  // namespace Ortavia::Velodash
