/*
 * Shows popups for a rewarded-ad offer, which close themselves once the shared state of that offer
 * becomes Disabled. The kind with a lootbox leads on to an info popup or, when the ad's reward is
 * given, to a reward popup. Both ways close this popup first and keep its parameters in OnHidden,
 * so that the same offer can return afterwards.
 */
#include "Sources/game/UI/Popups/NotEnoughMoneyRewardedPopupUI.h"

#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/UI/RewardsPopups/LootboxInfoPopup.h"
#include "Sources/game/UI/RewardsPopups/LootboxRewardPopup.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using engine::New;
using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(NotEnoughMoneyRewardedPopupUI) { BASE(UIPopupWindowBase); }
REFLECT(NotEnoughMoneyLootboxRewardedPopupUI) {
  BASE(NotEnoughMoneyRewardedPopupUI);
  METHOD(ShowLootboxInfo);
  FIELD(lootboxDoubleRewardedAdButtonController);
}

static DoubleRewardedAdButtonStateBase& Offer() {
  return *EDoubleRewardedAdButtonTypeExtensions::ResolveStateController(
      EDoubleRewardedAdButtonType::NotEnoughMoney);
}
static bool IsOfferOver() { return Offer().CurrentState() == EDoubleRewardedAdButtonState::Disabled; }

// Listens only while enabled, so a disabled popup does not react to the offer. OnDisable must
// remove the same handler, or the next OnEnable would add it a second time.
void NotEnoughMoneyRewardedPopupUI::OnEnable() {
  UIPopupWindowBase::OnEnable();
  Offer().StateChanged.Subscribe<&NotEnoughMoneyRewardedPopupUI::OnOfferChanged>(this);
}
void NotEnoughMoneyRewardedPopupUI::OnDisable() {
  UIPopupWindowBase::OnDisable();
  Offer().StateChanged.Unsubscribe<&NotEnoughMoneyRewardedPopupUI::OnOfferChanged>(this);
}
void NotEnoughMoneyRewardedPopupUI::OnOfferChanged() {
  if (IsOfferOver()) Close();
}

// ---- With a lootbox ----

using Popup = NotEnoughMoneyLootboxRewardedPopupUI;

/// Unset when the configs have none.
static std::optional<LootboxChest> Lootbox() {
  auto parameters = ParametersOf<RewardsAndProgressionGameParameters>();
  return parameters ? parameters->data.NotEnoughMoneyLootbox : std::nullopt;
}

// Returns the popup with its old parameters, but only in these four contexts, while the lootbox
// popups it follows are shown in all.
static void ShowAgain(const Ref<UIWindowParameters>& parameters) {
  using enum EPopupShowingContexts;
  The::UIController()->ShowPopup<Popup>(StartScreen | Garage | CarUpgradeScreen | CarPurchaseScreen,
                                        parameters, EPopupEnqueueBehaviourType::RemoveLastAndEnqueueNew);
}

void Popup::InitInternal() {
  NotEnoughMoneyRewardedPopupUI::InitInternal();
  lootboxDoubleRewardedAdButtonController->OnGiveAdRedward.Subscribe<&Popup::GiveLootbox>(this);
}

void Popup::ShowLootboxInfo() {
  const std::optional<LootboxChest> lootbox = Lootbox();
  // Tested before Close, so without a lootbox this popup stays open.
  if (!lootbox) return;
  Close();
  auto parameters = New<LootboxInfoPopup::Parameters>();
  parameters->LootboxChest = *lootbox;
  parameters->OpenType = OpenType::Manual;
  parameters->OnHidden = {parameters, [own = WindowParameters()] { ShowAgain(own); }};
  The::UIController()->ShowPopup<LootboxInfoPopup>(EPopupShowingContexts::All, parameters);
}

void Popup::GiveLootbox() {
  // Unlike ShowLootboxInfo, this closes the popup even when there is no lootbox to give.
  const std::optional<LootboxChest> lootbox = Lootbox();
  Close();
  if (!lootbox) return;
  auto parameters = New<LootboxRewardPopup::Parameters>();
  parameters->OpenType = OpenType::Manual;
  parameters->ChestSize = lootbox->chestSize;
  // Rolled once, here, so the reward popup receives items that are already settled.
  parameters->RewardItems = {lootbox->RollLootbox()};
  parameters->OverrideItemSource = parameters->OverrideItemSourceX2 = ERewardItemSource::MoneyOfferLootbox;
  parameters->ShowDoubleRewardButton = false;
  parameters->OnHidden = {parameters, [own = WindowParameters()] {
                            // Asked when the reward popup hides, not when it opens, because the
                            // offer may end in between.
                            if (!IsOfferOver()) ShowAgain(own);
                          }};
  The::UIController()->ShowPopup<LootboxRewardPopup>(EPopupShowingContexts::All, parameters);
}

}  // namespace Ortavia::Velodash
