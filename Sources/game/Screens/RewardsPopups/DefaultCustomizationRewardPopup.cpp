/*
 * Shows a customization item by its picture and title, and gives it when it is claimed. Selecting
 * the item, saving and refreshing the car all depend on the giving having succeeded. A claim
 * closes the popup at once, without a delay.
 */
#include "Sources/game/Screens/RewardsPopups/DefaultCustomizationRewardPopup.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Actors/Car/PlayerCarVisualRefreshUtility.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"

namespace Ortavia::Velodash {

REFLECT(DefaultCustomizationRewardPopup) {
  BASE(RewardPopupBase);
  // Without this alias, data stored under that spelling wouldn't find the class.
  ALIAS("Default\u0421ustomizationRewardPopup");  // stored names have a Cyrillic letter
  FIELD(rewardItemSource);
  FIELD(contentContainer);
  FIELD(titleText);
}

using Popup = DefaultCustomizationRewardPopup;

void Popup::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  RewardPopupBase::ApplyWindowParameters(parameters);
  auto own = engine::As<Parameters>(parameters);
  if (!own) return LogWrongParameters();
  titleText->SetValue(own->Title);
  contentContainer->sprite = own->Sprite;
}

void Popup::OnClaimClicked() {
  soundRewardClaimed.Play();
  Claim();
  Close();
}

// The multiplier is ignored: the item is given with a count of 1.
void Popup::GiveRewards(int) {
  auto own = engine::As<Parameters>(WindowParameters());
  if (!own || own->SkipRewardGiving) return;
  if (!RewardItemExtensions::TryGiveReward(own->Item, rewardItemSource, 1)) return;
  UnlockCommonHelper::SelectItem(own->Item.ItemType, own->Item.ItemID);
  // Saved after SelectItem, so that the item and its selection are stored together.
  The::PlayerProfile()->Save();
  // The popup may also be shown where there is no player car.
  if (const auto& car = PlayerCarActor::Current())
    PlayerCarVisualRefreshUtility::RefreshCarVisual(car, nullptr, {});
}

}  // namespace Ortavia::Velodash
