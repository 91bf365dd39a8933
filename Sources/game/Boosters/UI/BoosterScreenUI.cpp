/*
 * Runs the window that offers charges of one booster as a gift, for an ad or for a purchase. Show
 * keeps the offer in parameters, ShowButtons picks one of the two button groups from it, and the
 * answers to the buttons lead to Hide by way of Refuse or HideWithCharges. Hide takes the offer
 * out of parameters and tells its callbacks how it went. A null parameters therefore means that
 * nothing is on offer. The preview loads on its own time, so ShowBooster is reached both from Show
 * and from the loader's event.
 */
#include "Sources/game/Boosters/UI/BoosterScreenUI.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/RenderScene/BoosterRenderScene.h"
#include "Sources/game/RenderScene/RenderScene.h"
#include "Sources/game/RenderScene/RenderSceneLoader.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/Store/UI/PurchaseFailure.h"
#include "Sources/game/UI/Utils/ProductRealPriceIndicator.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "engine/assets/Assets.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BoosterGiveAmountPanel) {
  BASE(Component);
  FIELD(boosterIconImage);
  FIELD(boosterAmountTextField);
  FIELD(amountTextFormat);
}
REFLECT(TryFreeBoosterScreenButtonGroup) {
  BASE(Component);
  FIELD(tryFreeButton);
  FIELD(tryFreeAmountPanel);
}
REFLECT(DefaultBoosterScreenButtonGroup) {
  BASE(Component);
  FIELD(adRewardButton);
  FIELD(adGiveAmountPanel);
  FIELD(purchaseGiveAmountPanel);
  FIELD(purchaseButton);
  FIELD(boostersProductRealPriceIndicator);
  FIELD(about);
}
REFLECT(BoosterScreenUI) {
  BASE(UIScreen);
  FIELD(noThanksButton);
  FIELD(previewRenderSceneLoader);
  FIELD(defaultBoosterScreenButtonGroup);
  FIELD(tryFreeBoosterScreenButtonGroup);
  FIELD(messageTemplate);
}

// ---- What is offered ----

void BoosterGiveAmountPanel::Show(const BoosterDefinitionBase& booster, int amount) {
  boosterIconImage->sprite = Assets::Get<Sprite>(booster.m_BoosterIcon.Address());
  // The format serves as the key and as the fallback, so a bare pattern works without a
  // translation: "+{0}" with 3 charges reads "+3".
  boosterAmountTextField->SetValue(
      Localization::Localizer::Localize(amountTextFormat, amountTextFormat, std::to_string(amount)));
}

/// 0 for a booster that is never given for nothing.
static int ChargesToTry(const BoosterDefinitionBase& booster) {
  const auto* nitro = dynamic_cast<const NitroBoosterDefinition*>(&booster);
  return nitro ? nitro->internalData.boosterChargesAmountGivenForTryFree : 0;
}

void TryFreeBoosterScreenButtonGroup::Activate(const BoosterDefinitionBase& booster) {
  sceneObject().SetActive(true);
  // TakeFree pays out the same ChargesToTry, so the panel promises what is given. Change the
  // amount there, not here.
  tryFreeAmountPanel->Show(booster, ChargesToTry(booster));
}

void DefaultBoosterScreenButtonGroup::Activate(const BoosterDefinitionBase& booster,
                                               const RewardedButton::RewardCallback& onAdAnswered) {
  sceneObject().SetActive(true);
  const bool isNitro = booster.BoosterType() == EBoosterType::Nitro;
  // Whatever is not nitro gets the text about the shield, so a third booster on this screen needs
  // its own key here.
  about->SetValue(Localization::Localizer::Localize(isNitro ? "nitro_about" : "shield_about", ""));
  adRewardButton->Init(booster.m_AdPlacementType, onAdAnswered, false);
  adGiveAmountPanel->Show(booster, booster.BoosterChargesAmountGivenForRewardedAd());
  const auto& store = The::StoreProductManager();
  const Ref<IAPProductDefinition> product = store ? store->GetProduct(booster.m_IAPProductName) : nullptr;
  // Set both ways, because the group serves one offer after another and an earlier one may have
  // hidden the button. Without a store or a product the ad is the only way left, and the price and
  // the amount are not touched.
  purchaseButton->sceneObject().SetActive(product != nullptr);
  if (!product) return;
  boostersProductRealPriceIndicator->Init(product);
  purchaseGiveAmountPanel->Show(booster, product->RewardAmount());
}

// ---- Coming and going ----

bool BoosterScreenUI::UnloadWindowWhenHidden() const {
  // While boosters are enabled the window outlives its hiding and is shown again, so Show has to
  // reset whatever the last offer left behind.
  return !The::BoostersParameters()->internalData.BoostersEnabled;
}
// The back button follows noThanksButton: during the gift that button is hidden, and going back
// does nothing either.
ETypeOfActionOnBackButton BoosterScreenUI::TypeOfActionOnBackButton() const {
  return isFreeBoostersOfferActive ? ETypeOfActionOnBackButton::None
                                   : ETypeOfActionOnBackButton::GoToPreviousScreen;
}

void BoosterScreenUI::InitInternal() {
  UIScreen::InitInternal();
  // The ad button is missing here because it gets its callback anew from Activate with each offer.
  noThanksButton->Clicked.Subscribe<&BoosterScreenUI::Refuse>(this);
  tryFreeBoosterScreenButtonGroup->tryFreeButton->Clicked.Subscribe<&BoosterScreenUI::TakeFree>(this);
  defaultBoosterScreenButtonGroup->purchaseButton->Clicked.Subscribe<&BoosterScreenUI::Purchase>(this);
  previewRenderSceneLoader->Loaded.Subscribe<&BoosterScreenUI::ShowBooster>(this);
}

void BoosterScreenUI::Show(const Ref<UIWindowParameters>& shown) {
  // Without this reset, charges taken in an earlier offer would keep BoostersOfferSkipped from
  // being called in this one.
  isBoosterWasPurchased = false;
  parameters = As<Parameters>(shown);
  // An offer without a definition counts as no offer, so the other methods test one pointer and
  // then use the definition freely.
  if (parameters && !parameters->BoosterDefinition) parameters = nullptr;
  ShowButtons();
  UIScreen::Show(shown);
  // parameters is null here, so Hide closes the window and calls neither callback.
  if (!parameters) return Hide();
  // If the preview is still loading, its Loaded event makes this call later.
  if (previewRenderSceneLoader->IsLoaded()) ShowBooster();
}

// Both groups go off first, so that at most one is on afterwards and neither is when there is no
// offer. A nitro whose gift is still open gets the free group. The same nitro after the gift, or a
// shield, gets the group with the ad and the store.
void BoosterScreenUI::ShowButtons() {
  tryFreeBoosterScreenButtonGroup->sceneObject().SetActive(false);
  defaultBoosterScreenButtonGroup->sceneObject().SetActive(false);
  isFreeBoostersOfferActive = parameters &&
                              parameters->BoosterDefinition->BoosterType() == EBoosterType::Nitro &&
                              !The::PlayerProfile()->BoostersChargesData().m_GotFreeNitroBooster;
  noThanksButton->sceneObject().SetActive(!isFreeBoostersOfferActive);
  if (isFreeBoostersOfferActive) {
    tryFreeBoosterScreenButtonGroup->Activate(*parameters->BoosterDefinition);
  } else if (parameters) {
    defaultBoosterScreenButtonGroup->Activate(*parameters->BoosterDefinition,
                                              Bind<&BoosterScreenUI::OnAdAnswered>(this));
  }
}

// The scene may finish loading when no offer is open, or may be one without a BoosterRenderScene.
// Nothing is shown in either case. The task is started and not waited for.
void BoosterScreenUI::ShowBooster() {
  const auto scene = As<Component>(previewRenderSceneLoader->CurrentRenderScene());
  if (const auto boosters = scene ? scene->Get<BoosterRenderScene>() : nullptr; boosters && parameters)
    boosters->ShowBooster(parameters->BoosterDefinition->BoosterType()).Forget();
}

void BoosterScreenUI::OnWindowShown() {
  UIScreen::OnWindowShown();
  if (parameters)
    The::AdEvents()->RewardedAdOfferPresented.Invoke(parameters->BoosterDefinition->m_AdPlacementType);
}

// The offer is moved out of parameters before the callbacks run. A second Hide thus finds none and
// calls nothing twice, and a callback that opens a new offer does not have it wiped here. The
// local reference keeps the old offer alive until both callbacks are done.
void BoosterScreenUI::Hide() {
  UIScreen::Hide();
  const Ref<Parameters> offer = std::exchange(parameters, nullptr);
  if (!offer) return;
  if (!isBoosterWasPurchased) offer->BoostersOfferSkipped();
  offer->WindowStartHiding();
}

// ---- What the player does ----

void BoosterScreenUI::Refuse() {
  // A second click while the window is already closing must not start the hiding again.
  if (!IsHidingOrHidden()) Hide();
}
void BoosterScreenUI::HideWithCharges() {
  // Must be set before Hide reads it. Despite its name it also stands for the gift and the ad: the
  // player got something, so the offer was not skipped.
  isBoosterWasPurchased = true;
  Refuse();
}

void BoosterScreenUI::TakeFree() {
  if (!parameters) return;
  The::PlayerProfile()->BoostersChargesData().TakeFreeNitro(ChargesToTry(*parameters->BoosterDefinition));
  HideWithCharges();
}

void BoosterScreenUI::OnAdAnswered(bool earned) {
  // An ad that earned nothing leaves the window open, and the player can choose again.
  if (!earned || !parameters) return;
  const BoosterDefinitionBase& booster = *parameters->BoosterDefinition;
  The::PlayerProfile()->BoostersChargesData().AddBoosterCharges(
      booster.BoosterType(), booster.BoosterChargesAmountGivenForRewardedAd(),
      EBoosterUnlockCurrencySource::Ads);
  // Comes last, because booster refers into parameters, which Hide lets go.
  HideWithCharges();
}

void BoosterScreenUI::Purchase() {
  if (!parameters) return;
  // Blocks the window's input while the store works. Each override added here is taken back by one
  // call of OnPurchased.
  AddShownWindowDisableInputOverride();
  The::StoreProductManager()->PurchaseProduct(parameters->BoosterDefinition->m_IAPProductName,
                                              Bind<&BoosterScreenUI::OnPurchased>(this));
}
void BoosterScreenUI::OnPurchased(bool isPurchased) {
  // Comes before the result is looked at, so that the input returns after a failure as well.
  RemoveShownWindowDisableInputOverride();
  // Unlike the gift and the ad, this path adds no charges itself and only closes the window.
  if (isPurchased) return HideWithCharges();
  const auto& store = The::StoreProductManager();
  ExplainPurchaseFailure(*store->GetProduct(parameters->BoosterDefinition->m_IAPProductName), messageTemplate,
                         transform());
}

}  // namespace Ortavia::Velodash
