// Give what a day's stars and coins have won.
#pragma once

#include "Sources/game/Screens/RewardsPopups/DefaultConsumablesRewardPopup.h"

namespace Ortavia::Velodash::LiveOpsEvents {

class LiveOpsEventRecordOfTheDay;

class RecordOfTheDayRewardPopup : public DefaultConsumablesRewardPopup {
 public:
  struct Parameters : DefaultConsumablesRewardPopup::Parameters {
    explicit Parameters(engine::Ref<LiveOpsEventRecordOfTheDay> event) : Event(std::move(event)) {}
    /// One more prize of a ladder.
    void Add(ECurrencyType currencyType, int index);

    const engine::Ref<LiveOpsEventRecordOfTheDay> Event;
    std::vector<std::pair<ECurrencyType, int>> Prizes;
  };
  /// Nobody shall miss what he gets.
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }

 protected:
  void GiveRewards(int times) override;
  REFLECTED(RecordOfTheDayRewardPopup);
};

/// One prize, during the day. Who leaves it may claim it later.
class UILiveOpsPopupRecordOfTheDayChestRewards final : public RecordOfTheDayRewardPopup {
 public:
  void Leave();

 protected:
  void GiveRewards(int times) override;

 private:
  bool isLeft_ = false;
  REFLECTED(UILiveOpsPopupRecordOfTheDayChestRewards);
};

/// All that was left behind, after the day.
class UILiveOpsPopupRecordOfTheDayFinishRewards final : public RecordOfTheDayRewardPopup {
  REFLECTED(UILiveOpsPopupRecordOfTheDayFinishRewards);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
