/*
 * Settles and grants what is in a secret box on construction, and shows it on a screen later. Give
 * runs once in the constructor and again when the screen reports that the rewards were doubled.
 */
#include "Sources/game/Level/OpenSecretBoxUIScreenFlow.h"

#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Screens/SecretBoxScreenUI.h"

using namespace engine;

namespace Ortavia::Velodash {

using Flow = OpenSecretBoxUIScreenFlow;

Flow::OpenSecretBoxUIScreenFlow(std::vector<RewardItem> rewards) : rewards_(std::move(rewards)) {
  // Now, so that the player sees the very detail that he gets.
  for (RewardItem& reward : rewards_) {
    if (reward.RewardItemType == ERewardItemType::RandomCarDetail)
      RewardItem::ConvertRandomCarDetailRewardToCarDetailReward(reward);
  }
  Give();
}

void Flow::Give() {
  // Works on copies, so that rewards_ stays as it is for the screen and for a second round.
  for (RewardItem reward : rewards_)
    RewardItemExtensions::TryGiveReward(reward, ERewardItemSource::LiveOpsTreasureMondayChest, 1);
}

void Flow::OpensBefore(const std::vector<RewardItem>& laterRewards) {
  // Calls add up: told of a second and a third box, the first one knows the rewards of both.
  laterRewards_.insert(laterRewards_.end(), laterRewards.begin(), laterRewards.end());
}

void Flow::Show() {
  auto parameters = New<SecretBoxScreenUI::Parameters>();
  parameters->rewards = rewards_;
  parameters->laterRewards = laterRewards_;
  parameters->onDoubled = Bind<&Flow::Give>(this);
  ShowOnly(TypeOf<SecretBoxScreenUI>(), parameters);
}

}  // namespace Ortavia::Velodash
