/*
 * Chooses, for the offers that differ from the defaults, which popup opens, in which contexts, and
 * whether it does so as soon as a run starts. Each PopupOptions builds a fresh set of options, and
 * SpecialOfferPopupController keeps its own constant copy, so a later change of parameters doesn't
 * reach a controller already made. The no-ads offers also tell from the profile's record whether
 * their popup has had its turn.
 */
#include "Sources/game/SpecialOffers/SpecialOfferImplementations.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"

using engine::TypeOf;
using Contexts = Ortavia::Velodash::EPopupShowingContexts;

namespace Ortavia::Velodash {

class MoneyGarageBSpecialOfferPopupUI;
class MoneyLootboxSpecialOfferPopupUI;
class NoAdsSpecialOfferSmallPopupUI;

// The lootbox popup goes first: the garage type is asked for only when MoneyOfferWithLootbox is
// off. GetViewType still answers MoneySpecialOfferPopupUI for all three, so the place among the
// priorities is the same whichever popup opens.
static const engine::TypeInfo& MoneyPopup() {
  RewardsAndProgressionData& parameters = ParametersOf<RewardsAndProgressionGameParameters>()->data;
  if (parameters.MoneyOfferWithLootbox) return TypeOf<MoneyLootboxSpecialOfferPopupUI>();
  if (parameters.GarageTypeSelector().UsedType() == EGarageType::VariantB)
    return TypeOf<MoneyGarageBSpecialOfferPopupUI>();
  return TypeOf<MoneySpecialOfferPopupUI>();
}
SpecialOfferPopupOptions MoneySpecialOfferImplementation::PopupOptions() const {
  return {.PopupType = &MoneyPopup(),
          .ShowingContext = Contexts::StartScreen | Contexts::Garage | Contexts::CarUpgradeScreen |
                            Contexts::CarPurchaseScreen,
          .ShowOnOfferStart = true};
}

/// Unset when it gives no car.
static engine::Ref<Car> CarOf(const SpecialOfferConfig& config) {
  // The first car among the rewards is taken, and any further one is passed over. ItemType counts
  // only on a reward that is an UnlockableItem.
  for (const SpecialOfferRewardItem& reward : config.data.rewards) {
    if (reward.RewardItemType == ERewardItemType::UnlockableItem &&
        reward.ItemType == EUnlockableItemType::Car)
      return The::CarBank()->GetItemT(reward.ItemID);
  }
  return nullptr;
}
// The context stays at the default StartScreen. Being flow controlled, it opens at the start of a
// run only if ViewTriggerService lets one more appear.
SpecialOfferPopupOptions GenericCarSpecialOfferImplementation::PopupOptions() const {
  return {.PopupType = &GetViewType(),
          .ShowOnOfferStart = true,
          .FlowControlledByOfferSystem = true,
          .CarDefinition = CarOf(*Config())};
}
// Keeps the car and the flow control of the generic offer. At the start of a run the controller
// then only clears its shown flag, and the popup waits for ShowPopup.
SpecialOfferPopupOptions MonthlyEventCarSpecialOfferImplementation::PopupOptions() const {
  SpecialOfferPopupOptions options = GenericCarSpecialOfferImplementation::PopupOptions();
  options.ShowOnOfferStart = false;
  return options;
}

SpecialOfferPopupOptions NoAdsSpecialOfferImplementation::PopupOptions() const {
  return {.PopupType = &GetViewType(), .ShowingContext = Contexts::All};
}
bool NoAdsSpecialOfferImplementation::IsPopupAlreadyPresentedInCurrentLifecycle() const {
  return Record() && Record()->isOffertWasPresented;
}

SpecialOfferPopupOptions NoAdsSpecialOfferSmallImplementation::PopupOptions() const {
  return {.PopupType = &TypeOf<NoAdsSpecialOfferSmallPopupUI>(), .ShowingContext = Contexts::All};
}
// True keeps the popup away, so the first run counts as presented. Without a record, or with
// skippedOfferCount 0 and nothing bought, it is the first run; with skippedOfferCount 1 the saved
// flag decides.
bool NoAdsSpecialOfferSmallImplementation::IsPopupAlreadyPresentedInCurrentLifecycle() const {
  const auto* record = Record();
  const bool isFirstRun = !record || (record->skippedOfferCount == 0 && !record->offerBought);
  return isFirstRun || NoAdsSpecialOfferImplementation::IsPopupAlreadyPresentedInCurrentLifecycle();
}

}  // namespace Ortavia::Velodash
