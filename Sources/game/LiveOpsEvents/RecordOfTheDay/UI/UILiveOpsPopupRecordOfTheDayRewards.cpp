/*
 * Connects the reward windows with the event: Add collects the prizes a window shows, and
 * GiveRewards has the event pay them.
 */
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/UI/UILiveOpsPopupRecordOfTheDayRewards.h"

#include "Sources/game/LiveOpsEvents/RecordOfTheDay/LiveOpsEventRecordOfTheDay.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(RecordOfTheDayRewardPopup) { BASE(DefaultConsumablesRewardPopup); }
REFLECT(UILiveOpsPopupRecordOfTheDayChestRewards) {
  BASE(RecordOfTheDayRewardPopup);
  METHOD(Leave);
}
REFLECT(UILiveOpsPopupRecordOfTheDayFinishRewards) { BASE(RecordOfTheDayRewardPopup); }

void RecordOfTheDayRewardPopup::Parameters::Add(ECurrencyType currencyType, int index) {
  Prizes.emplace_back(currencyType, index);
  // These items are for the window to show. Payment goes by the places in Prizes.
  for (const RewardItem& item : Event->GetLadder(currencyType).at(size_t(index)).RewardItems())
    RewardItems.push_back(item);
}

void RecordOfTheDayRewardPopup::GiveRewards(int times) {
  const auto own = engine::As<Parameters>(WindowParameters());
  // RewardCollect checks each prize again, so one that has been claimed in the meantime isn't paid
  // twice.
  for (const auto& [currencyType, index] : own->Prizes) own->Event->RewardCollect(currencyType, index, times);
}

void UILiveOpsPopupRecordOfTheDayChestRewards::Leave() {
  // Set before Close, so that a GiveRewards that comes with the closing pays nothing and the prize
  // stays unclaimed. After a claim the flag stays false.
  isLeft_ = !IsClaimed();
  Close();
}
void UILiveOpsPopupRecordOfTheDayChestRewards::GiveRewards(int times) {
  if (!isLeft_) RecordOfTheDayRewardPopup::GiveRewards(times);
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
