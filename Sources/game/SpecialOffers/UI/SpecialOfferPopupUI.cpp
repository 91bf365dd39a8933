/*
 * Runs the popups that sell special offers, from opening to the report of how they ended. Opening
 * looks up the offer by the id in the window parameters, fills in rewards and price, and starts a
 * timer that closes the popup once the offer can't be bought. A click on the buy button reports
 * the end, locks input and waits for the purchase result, which passes through Answer to the
 * virtual OnPurchased. The derived popups change single steps of this path. The timer, the buttons
 * and the hiding share OfferImplementation, isBuying_ and isEndTold_.
 */
#include "Sources/game/SpecialOffers/UI/SpecialOfferPopupUI.h"

#include "Sources/game/Data/Car/Car.h"
#include "Sources/game/NoAdsFlow/NoAdsFlowService.h"
#include "Sources/game/RenderScene/CarView.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/SpecialOffers/SpecialOfferHelper.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/Store/UI/MoneyLootboxPopups.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/DoubleRewardedAdButtonController.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/ProductRealPriceIndicator.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/tasks/Wait.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(SpecialOfferPopupUIBase) { BASE(UIPopupWindowBase); }
REFLECT(RireredaSpecialOfferPopupUI) { BASE(SpecialOfferPopupUIBase); }
REFLECT(PaintsSpecialOfferPopupUI) { BASE(SpecialOfferPopupUIBase); }
REFLECT(BoostersSpecialOfferPopupUI) {
  BASE(SpecialOfferPopupUIBase);
  FIELD(shieldBoosterRewardAmountLabel);
  FIELD(nitroBoosterRewardAmountLabel);
  FIELD(amountTextFormat);
}
REFLECT(AdsTicketsSpecialOfferPopupUI) {
  BASE(SpecialOfferPopupUIBase);
  FIELD(ticketsCountText);
}
REFLECT(GenericCarSpecialOfferPopupUI) {
  BASE(SpecialOfferPopupUIBase);
  FIELD(carView);
  FIELD(nameLocalizer);
  FIELD(hintLocalizer);
  FIELD(seasonName);
  FIELD(seasonHint);
}
REFLECT(MoneySpecialOfferPopupUI) {
  BASE(SpecialOfferPopupUIBase);
  FIELD(moneyAmountRewardTextField);
}
REFLECT(MoneyGarageBSpecialOfferPopupUI) { BASE(MoneySpecialOfferPopupUI); }
REFLECT(MoneyLootboxSpecialOfferPopupUI) {
  BASE(MoneySpecialOfferPopupUI);
  FIELD(lootboxDoubleRewardedAdButtonController);
  METHOD(ShowLootboxInfo);
}
REFLECT(NoAdsSpecialOfferPopupUIBase) { BASE(SpecialOfferPopupUIBase); }
REFLECT(NoAdsSpecialOfferPopupUI) {
  BASE(NoAdsSpecialOfferPopupUIBase);
  FIELD(adSkipTicketsAmountText);
  FIELD(nitroBoosterChargesAmountText);
  FIELD(amountTextFormat);
}
REFLECT(NoAdsSpecialOfferSmallPopupUI) { BASE(NoAdsSpecialOfferPopupUIBase); }

using Popup = SpecialOfferPopupUIBase;
using Rewards = std::vector<SpecialOfferRewardItem>;

// ---- Opening ----

void Popup::InitInternal() {
  UIPopupWindowBase::InitInternal();
  view = Get<SpecialOfferView>();
  // The handlers are virtual, so a click runs the override of the popup at hand, though the
  // subscription names the base method.
  for (const Ref<UI::AnimatedButton>& button : view->closeButtons)
    button->Clicked.Subscribe<&Popup::OnCloseButtonClicked>(this);
  view->buyOfferButton->Clicked.Subscribe<&Popup::OnBuyOfferButtonClicked>(this);
}

// Refuses only an offer that exists and for which both IsStarted and IsHiddenAvailable are false.
// An id without an offer passes, so that FindOffer can log it and Show can close the window.
bool Popup::Parameters::CanShowWindow() const {
  const auto offer = The::SpecialOffersManager()->GetOffer(SpecialOfferID);
  return !offer || offer->IsStarted() ||
         offer->IsHiddenAvailable();  // a wrong id is a fault, which is logged
}

// Asks CanShowWindow again at the moment of showing. When that refuses, offer is already set, so
// the result hangs on fault being empty and not on offer.
Ref<SpecialOfferImplementationBase> Popup::FindOffer(const Ref<Parameters>& parameters) const {
  std::string fault;
  Ref<SpecialOfferImplementationBase> offer;
  if (!parameters) {
    fault = "Required window parameters were not provided!";
  } else if (offer = The::SpecialOffersManager()->GetOffer(parameters->SpecialOfferID); !offer) {
    fault = engine::Format("SpecialOfferImplementation not found by ID {0}", parameters->SpecialOfferID);
  } else if (!parameters->CanShowWindow()) {
    fault = "SpecialOfferImplementation not IsSpecialOfferEnabledAndStarted";
  }
  if (fault.empty()) return offer;
  engine::LogError(fault);
  return nullptr;
}

void Popup::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  const auto own = engine::As<Parameters>(parameters);
  OfferImplementation = FindOffer(own);
  if (!OfferImplementation) return;
  // Parameters applied anew would otherwise leave two timers writing to the same view.
  // OfferImplementation has to be set before, because RunTimer takes its offer from it.
  timer_.Stop();
  timer_ = RunTimer();
  const SpecialOfferConfig& config = *OfferImplementation->Config();
  InitializeIAPRewardsUI(config.data.rewards.data, *own->ContentConfig);
  view->ShowPrice(config);
}

void Popup::Show(const Ref<UIWindowParameters>& parameters) {
  // Each showing reports its own end, so the mark of the last one is cleared first.
  isEndTold_ = false;
  UIPopupWindowBase::Show(parameters);
  if (auto own = engine::As<Parameters>(parameters)) {
    The::StoreEvents()->SpecialOfferPopupShown.Invoke(own->SpecialOfferID, own->ShowingContexts,
                                                      own->ManualShow);
  }
  if (!OfferImplementation) Close();
}

void Popup::InitializeIAPRewardsUI(const Rewards& rewards,
                                   const RewardItemsUIContentConfig& rewardItemsConfig) {
  view->ShowRewards(rewards, rewardItemsConfig);
}

// ---- Its end ----

static bool IsOfSeason(const SpecialOfferImplementationBase& offer) {
  return offer.Config()->data.type == ESpecialOfferType::MonthlyEventCarSpecialOffer;
}

// Ticks in real time, so a slowed or stopped game doesn't hold it up. The check follows the wait:
// an offer that ends 10.2 seconds after the start is noticed at about 10.5. While a purchase is
// under way the loop runs on past the end of the offer, so that the timer doesn't close the popup
// before Answer comes.
engine::Routine Popup::RunTimer() {
  constexpr double TimerTextUpdateInterval = 0.5;  // seconds
  const Ref<SpecialOfferImplementationBase> offer = OfferImplementation;
  // Of the season's car, only the button and the card tell when the offer ends.
  const bool hasTimer = !IsOfSeason(*offer);
  do {
    view->ShowTimeLeft(hasTimer ? offer->GetTimeLeftText() : "");
    co_await engine::Delay(TimerTextUpdateInterval, engine::TimeFlow::Unscaled);
  } while (offer->AllowToBuy() || isBuying_);
  if (!IsHidingOrHidden()) LeaveWithout();
}

// Catches the ways out that reported nothing themselves: hiding for good counts as Skip, unless a
// button or the timer has already told the end. The view types are compared by address, which
// relies on one type object per class.
void Popup::OnWindowHidden() {
  // The way back only hides it.
  if (OfferImplementation && !isEndTold_ && WindowHidingContext() != EWindowHidingContext::Temporary)
    TellEnd(ESpecialOfferPopupCloseStatus::Skip);
  UIPopupWindowBase::OnWindowHidden();
  view->RemoveRewards();
  // It counts as seen today, whichever of its popups it was.
  if (OfferImplementation && &OfferImplementation->GetViewType() != &engine::TypeOf(*this))
    The::ViewTriggerService()->MarkAsShownForced(OfferImplementation->GetViewType());
}

// The mark is set before the event goes out, so that a handler which hides the popup can't set off
// a second report from OnWindowHidden. Needs OfferImplementation to be set.
void Popup::TellEnd(ESpecialOfferPopupCloseStatus status) {
  isEndTold_ = true;
  The::StoreEvents()->SpecialOfferPopupHidden.Invoke(OfferImplementation->Config()->ID(), status);
}
void Popup::LeaveWithout() {
  TellEnd(ESpecialOfferPopupCloseStatus::Skip);
  Close();
}

// Reports Buy on the click, before the outcome is known, so a purchase that fails is reported as
// Buy too. The Close in OnPurchased then adds no Skip.
void Popup::OnBuyOfferButtonClicked() {
  TellEnd(ESpecialOfferPopupCloseStatus::Buy);
  AddShownWindowDisableInputOverride();
  // Set before Buy, since an answer given within that call would clear the flag first, and setting
  // it afterwards would leave it on.
  isBuying_ = true;
  SpecialOfferView::Buy(*OfferImplementation, engine::Bind<&Popup::Answer>(this));
}
// Undoes the click's input lock and flag before the virtual OnPurchased runs, because an override
// may keep the popup open, and it then needs its input and its timer check back.
void Popup::Answer(bool purchased) {
  isBuying_ = false;
  RemoveShownWindowDisableInputOverride();
  OnPurchased(purchased);
}
void Popup::OnPurchased(bool purchased) {
  Close();
  if (purchased) ShowWhatWasBought();
}
void Popup::ShowWhatWasBought() { SpecialOfferView::ShowWhatWasBought(*OfferImplementation); }

// ---- Cars, paints, boosters, tickets ----

void PaintsSpecialOfferPopupUI::ShowWhatWasBought() {
  auto parameters = engine::New<UIWindowParameters>();
  parameters->PreviousScreenName = "StartScreenUI";
  The::UIController()->ChangeScreenUIToGarage(parameters);
}

void BoostersSpecialOfferPopupUI::InitializeIAPRewardsUI(
    const Rewards& rewards, const RewardItemsUIContentConfig& rewardItemsConfig) {
  Popup::InitializeIAPRewardsUI(rewards, rewardItemsConfig);
  const auto boosters = SpecialOfferHelper::FindBoosterSpecialOfferHardcodedRewards(rewards);
  SpecialOfferView::ShowAmount(shieldBoosterRewardAmountLabel, amountTextFormat, boosters.Shields());
  SpecialOfferView::ShowAmount(nitroBoosterRewardAmountLabel, amountTextFormat, boosters.Nitros());
}

void AdsTicketsSpecialOfferPopupUI::InitializeIAPRewardsUI(
    const Rewards& rewards, const RewardItemsUIContentConfig& rewardItemsConfig) {
  Popup::InitializeIAPRewardsUI(rewards, rewardItemsConfig);
  SpecialOfferView::ShowAmount(ticketsCountText, "{0}",
                               SpecialOfferHelper::AmountOf(rewards, ERewardItemType::AdsSkipTicket));
}

// The base goes first, as the season check needs the OfferImplementation it sets. Without a car
// definition the car object is switched off, also when the parameters are missing or of another
// type.
void GenericCarSpecialOfferPopupUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  Popup::ApplyWindowParameters(parameters);
  const auto own = engine::As<Parameters>(parameters);
  const bool hasCar = own && own->carDefinition;
  carView->sceneObject().SetActive(hasCar);
  if (hasCar) carView->Show(CarLook::Of(*own->carDefinition));
  if (!OfferImplementation || !IsOfSeason(*OfferImplementation)) return;
  nameLocalizer->SetLocalizedText(seasonName);
  hintLocalizer->SetLocalizedText(seasonHint);
}

// ---- Money ----

void MoneySpecialOfferPopupUI::InitializeIAPRewardsUI(const Rewards& rewards,
                                                      const RewardItemsUIContentConfig&) {
  // The base isn't called, so view->ShowRewards doesn't run and the amount stands in this label
  // alone.
  SpecialOfferView::ShowAmount(moneyAmountRewardTextField, "{0}",
                               SpecialOfferHelper::AmountOf(rewards, ERewardItemType::Currency));
}
void MoneySpecialOfferPopupUI::OnBuyOfferButtonClicked() {
  The::WindowEvents()->ButtonPressed.Invoke("MoneyOfferIap");
  Popup::OnBuyOfferButtonClicked();
}

using LootboxPopup = MoneyLootboxSpecialOfferPopupUI;

void LootboxPopup::InitInternal() {
  MoneySpecialOfferPopupUI::InitInternal();
  lootboxDoubleRewardedAdButtonController->OnGiveAdRedward.Subscribe<&LootboxPopup::GiveLootbox>(this);
}
// The condition holds its own reference to the offer, so it can still be asked while other popups
// are up, whatever becomes of OfferImplementation.
void LootboxPopup::ShowLootboxInfo() {
  MoneyLootboxPopups::ShowInfo(*this, [offer = OfferImplementation] { return offer->AllowToBuy(); });
}
void LootboxPopup::GiveLootbox() {
  MoneyLootboxPopups::Give(*this, [offer = OfferImplementation] { return offer->AllowToBuy(); });
}

// ---- No ads ----

using NoAds = NoAdsSpecialOfferPopupUIBase;

// Completes the parameters before the base gets them. A PreviousScreenName from the caller is
// kept; otherwise the active screen gives it, and with none active it stays empty.
void NoAds::Show(const Ref<UIWindowParameters>& parameters) {
  if (auto own = engine::As<Parameters>(parameters)) {
    own->OpenType = own->ManualShow ? OpenType::Manual : OpenType::Auto;
    const Ref<UIWindowBase>& screen = The::UIController()->CurrentActiveScreenUI();
    if (own->PreviousScreenName.empty() && screen) own->PreviousScreenName = screen->GetScreenName();
  }
  Popup::Show(parameters);
}
// A successful purchase closes the popup and shows the goods. A failed one closes it only when
// CanPay is false; otherwise the popup stays open for another try.
void NoAds::OnPurchased(bool purchased) {
  if (purchased || !SpecialOfferView::CanPay(*OfferImplementation)) Popup::OnPurchased(purchased);
}
void NoAds::OnCloseButtonClicked() {
  The::WindowEvents()->ButtonPressed.Invoke("NoAdsX");
  Popup::OnCloseButtonClicked();
}
void NoAds::OnBuyOfferButtonClicked() {
  The::WindowEvents()->ButtonPressed.Invoke("NoAdsPay");
  Popup::OnBuyOfferButtonClicked();
}

void NoAdsSpecialOfferPopupUI::InitializeIAPRewardsUI(const Rewards& rewards,
                                                      const RewardItemsUIContentConfig&) {
  SpecialOfferView::ShowAmount(adSkipTicketsAmountText, amountTextFormat,
                               SpecialOfferHelper::AmountOf(rewards, ERewardItemType::AdsSkipTicket));
  SpecialOfferView::ShowAmount(nitroBoosterChargesAmountText, amountTextFormat,
                               SpecialOfferHelper::AmountOf(rewards, ERewardItemType::Booster));
}

void NoAdsSpecialOfferSmallPopupUI::Show(const Ref<UIWindowParameters>& parameters) {
  NoAds::Show(parameters);
  auto own = engine::As<Parameters>(parameters);
  // Counts an impression only when the popup opened without the player asking; a manual opening
  // leaves the count alone.
  if (own && !own->ManualShow) The::NoAdsFlowService()->IncrementStepTwoImpression();
}

}  // namespace Ortavia::Velodash
