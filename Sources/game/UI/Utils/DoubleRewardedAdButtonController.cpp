/*
 * Drives a button that offers two rewarded ads one after the other. Enabling the component or a
 * change of its window leads to Activate, which draws the current step and then listens to the
 * shared state. A viewed ad pays its reward and moves that state on, whose event comes back into
 * Refresh and sets up the next ad. The currency variant pays into the wallet, while the lootbox
 * variant raises an event for its owner.
 */
#include "Sources/game/UI/Utils/DoubleRewardedAdButtonController.h"

#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

using engine::Ref;
using State = Ortavia::Velodash::EDoubleRewardedAdButtonState;

namespace Ortavia::Velodash {

REFLECT(DoubleRewardedAdButtonControllerBase) {
  BASE(Component);
  FIELD(buttonType);
  FIELD(manualActivation);
  FIELD(parentWindow);
  FIELD(rewardedAdButton);
  FIELD(rewardedAdUIObjectsToToggle);
  FIELD(firstRewardedAdPlacement);
  FIELD(secondRewardedAdPlacement);
  FIELD(doNotSendRewardedOfferEventForSecondRewarded);
}
REFLECT(CurrencyDoubleRewardedAdButtonController) {
  BASE(DoubleRewardedAdButtonControllerBase);
  FIELD(firstAdObjects);
  FIELD(secondAdObjects);
  FIELD(firstAmountLabel);
  FIELD(secondAmountLabel);
  FIELD(rewardAnimator);
  FIELD(currencyIndicator);
}
REFLECT(LootboxDoubleRewardedAdButtonController) { BASE(DoubleRewardedAdButtonControllerBase); }

using Base = DoubleRewardedAdButtonControllerBase;

// ---- With its window ----

void Base::EnsureInited() {
  // A set state_ also marks that this has run, so the window is subscribed to once, however often
  // the object is enabled.
  if (state_) return;
  state_ = EDoubleRewardedAdButtonTypeExtensions::ResolveStateController(buttonType);
  parentWindow->StateChanged.Subscribe<&Base::OnWindowStateChanged>(this);
}
void Base::OnEnable() {
  isGameObjectActive = true;
  if (manualActivation) return;
  EnsureInited();
  ActivateInOpenWindow();
}
void Base::OnDisable() {
  isGameObjectActive = false;
  Disable();
}
void Base::OnWindowStateChanged(const Ref<UIWindowBase>& window) {
  if (window->State() == EUIWindowState::Hidden) {
    // The next opening of the window presents the offer anew, so it may be reported again.
    isRewardedAdWasOffered = false;
    Disable();
  }
  ActivateInOpenWindow();
}
void Base::ActivateInOpenWindow() {
  // OnDisable leaves the window subscription in place, so window events can arrive while the
  // object is off; isGameObjectActive keeps them from showing the button.
  if (isGameObjectActive && !manualActivation && !parentWindow->IsHidingOrHidden()) Activate();
}

// Further calls do nothing until Disable, which keeps Refresh from being subscribed twice.
void Base::Activate() {
  if (std::exchange(isActivated, true)) return;
  EnsureInited();
  Refresh();
  state_->StateChanged.Subscribe<&Base::Refresh>(this);
}
void Base::Disable() {
  SetSeen(rewardedAdUIObjectsToToggle, false);
  if (std::exchange(isActivated, false)) state_->StateChanged.Unsubscribe<&Base::Refresh>(this);
}

// ---- The ads ----

void Base::Refresh() {
  const State step = state_->CurrentState();
  switch (step) {
    case State::Disabled:
      // The subscription stays, so a later change of the state brings the button back.
      return SetSeen(rewardedAdUIObjectsToToggle, false);
    case State::FirstAdActive:
      return ConfigureRewardedAdButton(step, firstRewardedAdPlacement, !isRewardedAdWasOffered);
    case State::SecondAdActive:
      return ConfigureRewardedAdButton(
          step, secondRewardedAdPlacement,
          !isRewardedAdWasOffered && !doNotSendRewardedOfferEventForSecondRewarded);
  }
  throw engine::RangeError("state of two ads: " + std::to_string(int(step)));
}

void Base::ConfigureRewardedAdButton(State, EAdPlacementType placement, bool reportOffer) {
  SetSeen(rewardedAdUIObjectsToToggle, true);
  rewardedAdButton->Init(placement, engine::Bind<&Base::OnRewardedAdWasViewed>(this), false);
  if (!reportOffer) return;
  // Further refreshes for the same ad now pass reportOffer as false, so one offer is reported
  // once.
  isRewardedAdWasOffered = true;
  The::AdEvents()->RewardedAdOfferPresented.Invoke(placement);
}

// The order matters. GiveRewards comes first, because the state change leads to Refresh, which
// overwrites the amount with that of the next ad. The offer flag is cleared before it too, so that
// Refresh can report the next ad.
void Base::OnRewardedAdWasViewed(bool rewarded) {
  if (!rewarded) return;
  GiveRewards();
  isRewardedAdWasOffered = false;
  state_->OnRewardedAdViewed();
}

// ---- Money ----

using Money = CurrencyDoubleRewardedAdButtonController;

void Money::ConfigureRewardedAdButton(State step, EAdPlacementType placement, bool reportOffer) {
  Base::ConfigureRewardedAdButton(step, placement, reportOffer);
  // The cast throws std::bad_cast for a state without amounts, so buttonType must lead to a
  // currency state.
  const auto& state = dynamic_cast<const CurrencyDoubleRewardedAdButtonStateBase&>(*RewardedAdButtonState());
  const int first = state.FirstRewardedAdRewardAmount(), second = state.SecondRewardedAdRewardAmount();
  const bool isFirst = step == State::FirstAdActive;
  // Kept for GiveRewards, which thus pays what the button showed.
  _rewardAmount = isFirst ? first : second;
  rewardedAdButton->SetRewardIconAndAmount(_rewardAmount);
  SetSeen(firstAdObjects, isFirst);
  SetSeen(secondAdObjects, !isFirst);
  if (firstAmountLabel) firstAmountLabel->SetValue(std::to_string(first));
  if (secondAmountLabel) secondAmountLabel->SetValue(std::to_string(second));
}
void Money::GiveRewards() {
  const auto& state = dynamic_cast<const CurrencyDoubleRewardedAdButtonStateBase&>(*RewardedAdButtonState());
  // Read before AddCurrency: with 100 in the wallet and a reward of 50, ShowGift gets 100 and not
  // 150.
  const int before = The::Wallet()->CurrencyAmount();
  currencyIndicator->SetManualUpdateModeState(true);
  The::Wallet()->AddCurrency(_rewardAmount, state.CurrencyIncomeSource(), -1);
  currencyIndicator->ShowGift(rewardAnimator, before).Forget();
}

// ---- A lootbox ----

using Box = LootboxDoubleRewardedAdButtonController;

void Box::ConfigureRewardedAdButton(State step, EAdPlacementType placement, bool reportOffer) {
  Base::ConfigureRewardedAdButton(step, placement, reportOffer);
  // This runs at each refresh; without unsubscribing first, one click would be reported several
  // times.
  RewardedButton()->Clicked.Unsubscribe<&Box::ReportClick>(this);
  RewardedButton()->Clicked.Subscribe<&Box::ReportClick>(this);
}
void Box::ReportClick() { The::WindowEvents()->ButtonPressed.Invoke("MoneyOfferLootboxRewarded"); }

}  // namespace Ortavia::Velodash
