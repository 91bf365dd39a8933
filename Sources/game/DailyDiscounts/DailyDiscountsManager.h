// A few offers for a day, and a calendar that moves on with the first one that is taken.
#pragma once

#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/Services/Service.h"
#include "Sources/game/Time/PeriodicFeature.h"

namespace Ortavia::Velodash {

/// All it must remember lies in the profile's DailyDiscountsPlayerData.
class DailyDiscountsManager final : public PeriodicFeature {
 public:
  explicit DailyDiscountsManager(engine::Ref<UnixTimeProvider> unixTimeProvider);

  static bool IsDailyDiscountsEnabled();
  /// And the player has come far enough.
  static bool IsDailyDiscountsAvailable();
  bool IsTimeSyncedWithServer() const { return IsTimeInSync(); }
  int64_t TimeLeftToOffersReset() const;  // seconds

  bool IsOffersWereViewedToday() const;
  void SetOffersViewed();

  /// The player has got what an offer gives. True when it brought the next day of the calendar, too: the
  /// first one in each period does.
  bool CompleteOffer(int offerID);

  static int NumberOfDailyPurchaseRewardDays();
  /// The calendar as this player has it: what is drawn by chance was drawn once.
  const std::vector<RewardItem>& DailyPurchaseRewards() const;

 private:
  bool IsAvailable() const override { return IsDailyDiscountsAvailable(); }
  int64_t PeriodLength() const override;
  int64_t TimeLeft() const override { return TimeLeftToOffersReset(); }
  void BeginPeriod(int64_t currentTime) override;
  void OnTimeWasSynced() override;
  bool BringsDay(int offerID) const;
  void GiveDay();
};

SERVICE(DailyDiscountsManager, DailyDiscountsManager);

}  // namespace Ortavia::Velodash
