/*
 * Asks the player to confirm a purchase, carries it out and reports the outcome. The popup gets an
 * action that buys at once or, for a car with the rewards screen, shows the reward first and buys
 * when that is hidden. The balance is checked on the press and again right before paying, as it
 * may change in between. The lambdas hold copies of the arguments, because they run after this
 * function has returned.
 */
#include "Sources/game/Screens/Popups/UnlockBuyConfirmationHelper.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Actors/Car/PlayerCarVisualRefreshUtility.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventRewardPopups.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Screens/Popups/BuyUnlockablePopupUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

using MonthlyEvent::MonthlyEventPopupCustomizationReward;

// Does nothing until the level's first setup is complete and there is a player car.
static void TryRefreshPlayerCarVisual() {
  const auto& levels = The::LevelSetupUtility();
  if (levels && levels->IsInitialLevelSetupCompleted() && The::PlayerCar())
    PlayerCarVisualRefreshUtility::RefreshCarVisual(The::PlayerCar(), nullptr, {});
}

void UnlockBuyConfirmationHelper::TryPurchaseWithConfirmation(
    EUnlockableItemType itemType, int itemId, engine::DateTime endDate, const engine::Action<bool>& onResult,
    bool showRewardsScreen, std::optional<EUnlockSource> unlockSourceOverride) {
  const engine::Ref<UIController> ui = The::UIController();
  auto parameters = engine::New<BuyUnlockablePopupUI::Parameters>();
  parameters->rewardItem = {
      .RewardItemType = ERewardItemType::UnlockableItem, .ItemType = itemType, .ItemID = itemId};
  parameters->cost = UnlockItemTypeExtensions::GetItemCost(itemType, itemId);
  parameters->endTime = endDate;
  // A lambda and not a stored answer, so that each use asks for the balance of that moment.
  const auto isEnough = [=] {
    return UnlockCommonHelper::IsEnoughCurrencyToPurchase(itemType, itemId).isEnough;
  };
  // Reports false both when the currency is short and when the purchase fails. With too little,
  // TryPurchaseItem isn't called at all.
  const engine::Action<> buy = {ui, [=] {
                                  const bool isBought =
                                      isEnough() && UnlockCommonHelper::TryPurchaseItem(itemType, itemId,
                                                                                        unlockSourceOverride);
                                  if (isBought && showRewardsScreen) TryRefreshPlayerCarVisual();
                                  onResult(isBought);
                                }};
  const bool isPresented = showRewardsScreen && itemType == EUnlockableItemType::Car;
  // A copy, so that the action stored in the parameters needn't hold the parameters themselves.
  const RewardItem item = parameters->rewardItem;
  parameters->onSuccessfulBuyAction = {ui, [=] {
                                         // Without enough currency buy is called directly and
                                         // reports false, so no car is presented that can't be
                                         // paid. A tire goes this way too, since isPresented is
                                         // false for it.
                                         if (!isPresented || !isEnough()) return buy();
                                         auto reward =
                                             MonthlyEventPopupCustomizationReward::ParametersFor(item);
                                         reward->OpenType = OpenType::Manual;
                                         // The car isn't to be given by the reward popup, because
                                         // buy obtains it in OnHidden.
                                         reward->SkipRewardGiving = true;
                                         reward->OnHidden = buy;
                                         The::UIController()->ShowPopup<MonthlyEventPopupCustomizationReward>(
                                             EPopupShowingContexts::All, reward);
                                       }};
  ui->ShowPopup<BuyUnlockablePopupUI>(EPopupShowingContexts::All, parameters,
                                      EPopupEnqueueBehaviourType::RemoveLastAndEnqueueNew);
}

}  // namespace Ortavia::Velodash
