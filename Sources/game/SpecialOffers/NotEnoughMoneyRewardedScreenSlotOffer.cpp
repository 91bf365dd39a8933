/*
 * Turns a purchase that failed for lack of money into help: a popup and a button in a screen slot.
 * A shortage, the start of the money offer or a finished level can lead to Activate, which uses up
 * _canBeActivated, resets the ad state and raises OnEnabled. The button goes when the ad state
 * becomes Disabled. GetReady allows the next activation after a level. While the money offer is
 * active, no popup is opened from here.
 */
#include "Sources/game/SpecialOffers/NotEnoughMoneyRewardedScreenSlotOffer.h"

#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/SpecialOffers/SpecialOfferImplementationBase.h"
#include "Sources/game/Store/UI/PurchaseFailedEventHandler.h"
#include "Sources/game/UI/Utils/DoubleRewardedAdButton.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using engine::Ref;

namespace Ortavia::Velodash {

using Help = NotEnoughMoneyRewardedScreenSlotOffer;

Help::NotEnoughMoneyRewardedScreenSlotOffer(
    Ref<NotEnoughMoneyRewardedScreenSlotOfferConfig> screenSlotOfferConfig,
    Ref<SpecialOfferImplementationBase> moneyOfferImplementation)
    : ScreenSlotOfferBase(std::move(screenSlotOfferConfig)),
      _moneyOfferImplementation(std::move(moneyOfferImplementation)),
      _notEnoughMoneyDoubleRewardedAdButtonState(
          EDoubleRewardedAdButtonTypeExtensions::ResolveStateController(
              EDoubleRewardedAdButtonType::NotEnoughMoney)) {
  listens_.To<&Help::OnAdsChanged>(_notEnoughMoneyDoubleRewardedAdButtonState->StateChanged, this);
  listens_.To<&Help::OnSpecialOfferStarted>(The::StoreEvents()->SpecialOfferStarted, this);
  listens_.To<&Help::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
  listens_.To<&Help::OnNumberOfLevelsChanged>(The::LevelEvents()->NumberOfCompletedRegularLevelsHasChanged,
                                              this);
  The::PurchaseFailedEventHandler()->AddEventInterceptor(this);
}
void Help::Dispose() {
  // Cleared first, so the change to Disabled below does not reach OnAdsChanged and OnDisabled is
  // not raised.
  listens_.Clear();
  The::PurchaseFailedEventHandler()->RemoveEventInterceptor(this);
  // Whoever plays next begins without help.
  _notEnoughMoneyDoubleRewardedAdButtonState->SetState(EDoubleRewardedAdButtonState::Disabled);
}

Ref<OfferScreenSlotButtonParameters> Help::GetOfferScreenSlotButtonParameters() {
  return engine::New<SpecialOfferScreenSlotButtonParameters>(_moneyOfferImplementation);
}
bool Help::IsMoneyOfferActive() const {
  return _moneyOfferImplementation && _moneyOfferImplementation->IsActive();
}

/// The same shortage may have begun it: then its popup is answer enough.
bool Help::IsMoneyOfferBeingShown() const {
  return IsMoneyOfferActive() && std::ranges::count(The::UIController()->Popups().GetPresentPopupTypes(),
                                                    &_moneyOfferImplementation->PopupType());
}

bool Help::TryInterceptEvent(ECurrencyOutcomeSource outcomeSource, ECurrencyType currencyType,
                             int purchaseCost) {
  if (currencyType != ECurrencyType::Money ||
      outcomeSource == ECurrencyOutcomeSource::BattlePassStagePurchase)
    return false;
  // Already used since the last level: the shortage counts as answered just while the money
  // offer's popup is open.
  if (!_canBeActivated) return IsMoneyOfferBeingShown();
  // A price of 500 with 320 in the wallet leaves 180 missing. It has to be set before Activate,
  // which hands it to the popup.
  _missingCurrencyAmount = purchaseCost - The::Wallet()->CurrencyAmount();
  Activate();
  // With the money offer active Activate opened no popup, so the event is left to others.
  return !IsMoneyOfferActive();
}

void Help::Activate() {
  _canBeActivated = false;
  _notEnoughMoneyDoubleRewardedAdButtonState->ResetToFirstAdState();
  // The ads were reset above even if the button is there already; the popup and OnEnabled come
  // just on the change from inactive to active.
  if (std::exchange(_isActive, true)) return;
  if (!IsMoneyOfferActive())
    The::UIController()->ShowNotEnoughMoneyRewardedPopup(std::exchange(_missingCurrencyAmount, 0));
  OnEnabled()(this);
}
void Help::OnAdsChanged() {
  const auto state = _notEnoughMoneyDoubleRewardedAdButtonState->CurrentState();
  // The exchange makes OnDisabled follow an activation once, however often the state reports
  // Disabled.
  if (state == EDoubleRewardedAdButtonState::Disabled && std::exchange(_isActive, false)) OnDisabled()(this);
}

void Help::OnSpecialOfferStarted(int offerID) {
  // The start of the money offer uses up the activation too, so its button appears without waiting
  // for a shortage.
  if (_canBeActivated && _moneyOfferImplementation && _moneyOfferImplementation->Config()->ID() == offerID)
    Activate();
}
void Help::GetReady() {
  _canBeActivated = true;
  const auto state = _notEnoughMoneyDoubleRewardedAdButtonState->CurrentState();
  // Ads left unwatched or a running money offer bring the help back at once. That uses up the
  // activation just granted, and the ads begin again from the first.
  if (state != EDoubleRewardedAdButtonState::Disabled || IsMoneyOfferActive()) Activate();
}

}  // namespace Ortavia::Velodash
