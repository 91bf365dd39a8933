/*
 * Runs a popup in which the player takes the race with ads, pays to be rid of them, or continues
 * by a button that comes up after 2.5 seconds. ApplyWindowParameters puts the state back, Show
 * starts the delay, and each outcome ends in Complete, which tells the caller through OnChoiceMade
 * and hides the window. The purchase itself is the caller's: OnBuyNoAds gets a callback that leads
 * to OnPurchaseEnded.
 */
#include "Sources/game/NoAdsFlow/UI/NoAdsFlowStepOnePopup.h"

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr double continueButtonDelaySeconds = 2.5;

REFLECT(NoAdsFlowStepOnePopup) {
  BASE(UIPopupWindowBase);
  FIELD(withAdsButton);
  FIELD(buyNoAdsButton);
  FIELD(continueButton);
  FIELD(priceIndicator);
  FIELD(messageTemplate);
}

void NoAdsFlowStepOnePopup::InitInternal() {
  UIPopupWindowBase::InitInternal();
  withAdsButton->Clicked.Subscribe<&NoAdsFlowStepOnePopup::OnWithAdsClicked>(this);
  buyNoAdsButton->Clicked.Subscribe<&NoAdsFlowStepOnePopup::OnBuyNoAdsClicked>(this);
  continueButton->Clicked.Subscribe<&NoAdsFlowStepOnePopup::OnContinueClicked>(this);
}

void NoAdsFlowStepOnePopup::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  _purchaseInProgress = false;
  // An earlier showing may have revealed it, so it is hidden again before the new delay starts.
  continueButton->sceneObject().SetActive(false);
  if (const auto product = The::StoreProductManager()->GetProduct(EProductName::NoAdsForeverOffer))
    priceIndicator->Init(product);
}

void NoAdsFlowStepOnePopup::Show(const Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::Show(parameters);
  // Forget lets Show return at once while the delay runs on; reveal_ is what can still stop it.
  RevealContinue(reveal_.Renew()).Forget();
}
Task<> NoAdsFlowStepOnePopup::RevealContinue(CancelToken token) {
  co_await Delay(continueButtonDelaySeconds, token);
  continueButton->sceneObject().SetActive(true);
}
void NoAdsFlowStepOnePopup::OnWindowHidden() {
  UIPopupWindowBase::OnWindowHidden();
  reveal_.Cancel();
}

void NoAdsFlowStepOnePopup::Choose(const std::string& buttonName, EChoiceResult result) {
  if (_purchaseInProgress) return;
  The::WindowEvents()->ButtonPressed.Invoke(buttonName);
  Complete(result);
}

void NoAdsFlowStepOnePopup::OnBuyNoAdsClicked() {
  if (_purchaseInProgress) return;
  The::WindowEvents()->ButtonPressed.Invoke("NoAdsPay");
  auto parameters = As<Parameters>(WindowParameters());
  // Nothing is locked yet at this point, so without a buyer the other buttons keep working.
  if (!parameters || !parameters->OnBuyNoAds) return;
  // The flag and the input lock come before the call: if the callback ran at once, locking
  // afterwards would leave the popup stuck.
  _purchaseInProgress = true;
  AddShownWindowDisableInputOverride();
  parameters->OnBuyNoAds(Bind<&NoAdsFlowStepOnePopup::OnPurchaseEnded>(this));
}
void NoAdsFlowStepOnePopup::OnPurchaseEnded(bool bought) {
  RemoveShownWindowDisableInputOverride();
  _purchaseInProgress = false;
  if (bought) return Complete(EChoiceResult::Purchased);
  const auto product = The::StoreProductManager()->GetProduct(EProductName::NoAdsForeverOffer);
  const std::optional<Currency> price = product ? product->PriceInGameCurrency() : std::nullopt;
  // Having exactly the price is enough: at a price of 100, 99 gems bring the message and 100
  // don't. A purchase that failed for another reason ends silently, and the popup stays open.
  if (price && price->Type == ECurrencyType::Premium && price->Value > The::Wallet()->PremiumCurrencyAmount())
    UI::ShortTimeNotificationUI::Show(
        messageTemplate, Localization::LocalizedText("not_enough_gems", "Not enough gems"), &transform());
}

void NoAdsFlowStepOnePopup::Complete(EChoiceResult result) {
  reveal_.Cancel();
  if (auto parameters = As<Parameters>(WindowParameters())) parameters->OnChoiceMade(result);
  Hide();
}

}  // namespace Ortavia::Velodash
