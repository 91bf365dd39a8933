// The player's discounts of the day, and how many days brought a reward.
#pragma once

#include <cstdint>
#include <vector>

#include "Sources/game/RewardItems/RewardItem.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

struct DailyDiscountsPlayerData {
  struct ActiveOfferData {
    int offerID = 0;
    std::vector<RewardItem> rewards;
    bool isCollected = false;
    REFLECTED(ActiveOfferData);
  };

  std::vector<ActiveOfferData> activeOffersData;
  bool mainPrizeWasPresented = false;
  int64_t lastTimeOffersWereReset = 0;
  bool isOffersWereViewedToday = false;
  int totalDaysPurchased = 0;
  bool isOfferWasPurchasedToday = false;
  std::vector<RewardItem> dailyPurchaseRewards;

  /// Null for one that isn't offered now.
  const ActiveOfferData* FindActiveOfferData(int offerID) const;
  /// The same where there must be one: else that is logged.
  const ActiveOfferData* GetActiveOfferData(int offerID) const;
  void SetOfferIsCollected(int offerID);
  void ResetActiveOffers(int64_t time) {
    activeOffersData.clear();
    lastTimeOffersWereReset = time;
    isOfferWasPurchasedToday = false;
  }
  REFLECTED(DailyDiscountsPlayerData);
};

}  // namespace Ortavia::Velodash
