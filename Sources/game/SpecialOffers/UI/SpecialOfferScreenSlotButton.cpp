/*
 * Fills and runs the buttons that lead from a screen to a special offer. Initialize takes the
 * offer from the parameters and lets a subclass set itself up through ConfigureButton; enabling
 * the slot then starts the countdown and shows the discount, and disabling it drops the countdown.
 * Clicks go through a virtual handler, so the money button can send the player to the rewarded
 * popup once its offer can't be bought. The help button shares just the slot interface and picks
 * its popup at the click. Initialize has to come first, because Offer() reads the parameters it
 * stores.
 */
#include "Sources/game/SpecialOffers/UI/SpecialOfferScreenSlotButton.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/SpecialOffers/SpecialOfferImplementationBase.h"
#include "Sources/game/SpecialOffers/UI/SpecialOfferView.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/UI/Utils/DoubleRewardedAdButton.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(SpecialOfferScreenSlotButton) {
  BASE(Component);
  FIELD(openSpecialOfferButton);
  FIELD(offerTimerTextField);
  FIELD(timerRoot);
  FIELD(offerDiscountTextField);
  FIELD(offerDiscountTextFieldFormat);
}
REFLECT(MoneyOfferScreenSlotButton) {
  BASE(SpecialOfferScreenSlotButton);
  FIELD(_adIcon);
}
REFLECT(GenericCarSpecialOfferScreenSlotButton) {
  BASE(SpecialOfferScreenSlotButton);
  FIELD(carIcon);
}
REFLECT(PaintSpecialOfferScreenSlotButton) {
  BASE(SpecialOfferScreenSlotButton);
  FIELD(paintImage);
}
REFLECT(NotEnoughMoneyRewardedOfferScreenSlotButton) {
  BASE(Component);
  FIELD(button);
}

using Button = SpecialOfferScreenSlotButton;

const Ref<SpecialOfferImplementationBase>& Button::Offer() const { return _parameters->Implementation; }

void Button::Initialize(const Ref<OfferScreenSlotButtonParameters>& parameters,
                        EPopupShowingContexts popupShowingContexts) {
  // Parameters of another kind come out of the cast as null and are refused here, so Offer() can
  // do without a check after a successful Initialize.
  _parameters = engine::As<SpecialOfferScreenSlotButtonParameters>(parameters);
  if (!_parameters) throw engine::ArgumentError(Name() + " is the button of a special offer");
  _popupShowingContexts = popupShowingContexts;
  // Comes after _parameters is set, because an override may call Offer(), as the money button's
  // does.
  ConfigureButton(*Offer()->Config());
  // The handler is virtual, so a subclass's override gets the click although the base's method is
  // named here.
  openSpecialOfferButton->Clicked.Subscribe<&Button::OnOpenSpecialOfferButtonClicked>(this);
}

void Button::OnScreenSlotEnabled() {
  // A second enabling without a disabling in between ends here, so it neither restarts the
  // countdown nor reads the discount again.
  if (std::exchange(_isShown, true)) return;
  sceneObject().SetActive(true);
  if (Offer()->AllowToBuy()) StartTimer();
  if (!offerDiscountTextField) return;
  const auto product = The::StoreProductManager()->GetProduct(Offer()->Config()->data.productStoreName);
  // A missing product counts as a discount of 0, for which ShowDiscount hides the label's parent.
  SpecialOfferView::ShowDiscount(offerDiscountTextField, offerDiscountTextFieldFormat,
                                 product ? product->PriceDiscount() : 0);
}
void Button::OnScreenSlotDisabled() {
  if (!std::exchange(_isShown, false)) return;
  _timerController = nullptr;
  sceneObject().SetActive(false);
}

bool Button::HasTimer() const { return timerRoot && timerRoot->ActiveSelf(); }
void Button::StartTimer() {
  if (!offerTimerTextField) return;
  SetSeen(timerRoot, true);
  UITimerController::Configuration format;
  // Both texts number their arguments alike: {0} is the days and {1} the hours, so this one begins
  // with the hours. 4 hours, 5 minutes and 9 seconds give "04:05:09".
  format.MainFormat = Localization::LocalizedText("{1:D2}:{2:D2}:{3:D2}");
  format.UseDifferentFormatForDays = true;
  format.DaysFormat = Localization::LocalizedText("timer_d_h_controller", "{0}d {1}h");
  _timerController = engine::New<UITimerController>(
      engine::Bind<&engine::Text::SetValue>(offerTimerTextField),
      engine::Bind<&SpecialOfferImplementationBase::GetTimeLeft>(Offer()), format);
}
// Unlike disabling the slot, this hides timerRoot too, so HasTimer turns false while the button
// stays on the screen.
void Button::StopTimer() {
  _timerController = nullptr;
  SetSeen(timerRoot, false);
}

void Button::OnOpenSpecialOfferButtonClicked() {
  Offer()->ShowSpecialOfferPopup(_popupShowingContexts, true);
}

// ---- Money ----

using MoneyButton = MoneyOfferScreenSlotButton;

static bool AreThereAdsForMoney() {
  return EDoubleRewardedAdButtonTypeExtensions::ResolveStateController(
             EDoubleRewardedAdButtonType::NotEnoughMoney)
             ->CurrentState() != EDoubleRewardedAdButtonState::Disabled;
}

bool MoneyButton::CanShow() const { return Offer()->AllowToBuy() && AreThereAdsForMoney(); }

void MoneyButton::ConfigureButton(const SpecialOfferConfig&) {
  SetSeen(_adIcon, false);
  if (Offer()->AllowToBuy()) {
    // Holding the subscription in listens_ lets OnDestroy end it, so that the event can't reach a
    // destroyed button.
    listens_.To<&MoneyButton::OnSpecialOfferEnded>(The::StoreEvents()->SpecialOfferEnded, this);
  } else {
    ShowAds();
  }
}
void MoneyButton::OnDestroy() { listens_.Clear(); }
void MoneyButton::OnSpecialOfferEnded(int offerID, ESpecialOfferEndReason) {
  // The event carries the ID of whichever offer ended, so those of other offers are passed over.
  if (offerID == Offer()->Config()->ID()) ShowAds();
}
void MoneyButton::ShowAds() {
  StopTimer();
  SetSeen(_adIcon, AreThereAdsForMoney());
}
void MoneyButton::OnOpenSpecialOfferButtonClicked() {
  // Asked anew at the click, so the popup fits the offer's state at that moment and not the one in
  // which the button was configured.
  if (Offer()->AllowToBuy()) return Button::OnOpenSpecialOfferButtonClicked();
  The::UIController()->ShowNotEnoughMoneyRewardedPopup(0);
}

// ---- Pictures of what is offered ----

static std::vector<RewardItem> ItemsOf(const SpecialOfferConfig& config) {
  // Keeps the order of the config, on which the choice of the first car and of the day's paint
  // depends.
  std::vector<RewardItem> items;
  for (const SpecialOfferRewardItem& reward : config.data.rewards) {
    if (reward.RewardItemType == ERewardItemType::UnlockableItem) items.push_back(reward);
  }
  return items;
}

void GenericCarSpecialOfferScreenSlotButton::ConfigureButton(const SpecialOfferConfig& config) {
  const std::vector<RewardItem> items = ItemsOf(config);
  // The first car wins if the offer holds several; without a car the icon is hidden.
  auto car = std::ranges::find(items, EUnlockableItemType::Car, &RewardItem::ItemType);
  SetSeen(carIcon, car != items.end());
  if (car != items.end()) RewardItemUnlockableItemContentUI::ShowIcon(*carIcon, *car);
}

using PaintButton = PaintSpecialOfferScreenSlotButton;

void PaintButton::OnScreenSlotEnabled() {
  Button::OnScreenSlotEnabled();
  // The base's guard against a repeated enabling doesn't stop this override, so the old
  // subscription is dropped first and PickPaint stays subscribed once.
  The::ApplicationEvents()->StartScreenShowing.Unsubscribe<&PaintButton::PickPaint>(this);
  The::ApplicationEvents()->StartScreenShowing.Subscribe<&PaintButton::PickPaint>(this);
  PickPaint();
}
void PaintButton::OnScreenSlotDisabled() {
  Button::OnScreenSlotDisabled();
  The::ApplicationEvents()->StartScreenShowing.Unsubscribe<&PaintButton::PickPaint>(this);
}
void PaintButton::OnDestroy() {
  // The button may be destroyed while its slot is still enabled, so the subscription has to end
  // here as well.
  The::ApplicationEvents()->StartScreenShowing.Unsubscribe<&PaintButton::PickPaint>(this);
}
void PaintButton::PickPaint() {
  if (!paintImage) return;
  const std::vector<RewardItem> paints = ItemsOf(*Offer()->Config());
  SetSeen(paintImage, !paints.empty());
  // Leaves before the remainder below, which is undefined for a size of 0.
  if (paints.empty()) return;
  const UnixTimeProvider& clock = *UnixTimeProvider::Instance();
  const engine::DateTime today = clock.DateTime();
  // On 5 March this is 5 + 30 * 3 = 95, and with 4 paints 95 % 4 = 3 picks the fourth. Until the
  // time is received, 0 picks the first.
  const size_t day = clock.IsTimeReceived() ? size_t(today.Day() + 30 * today.Month()) : 0;
  RewardItemUnlockableItemContentUI::ShowIcon(*paintImage, paints[day % paints.size()]);
}

// ---- Help for who can't pay ----

using HelpButton = NotEnoughMoneyRewardedOfferScreenSlotButton;

void HelpButton::Initialize(const Ref<OfferScreenSlotButtonParameters>& parameters, EPopupShowingContexts) {
  // Null is accepted here, unlike in the other buttons: OnClicked then goes to the rewarded popup.
  _parameters = engine::As<SpecialOfferScreenSlotButtonParameters>(parameters);
  button->Clicked.Subscribe<&HelpButton::OnClicked>(this);
}
void HelpButton::OnClicked() {
  const Ref<SpecialOfferImplementationBase> money = _parameters ? _parameters->Implementation : nullptr;
  if (money && money->IsActive()) return money->ShowSpecialOfferPopup(EPopupShowingContexts::All, true);
  The::UIController()->ShowNotEnoughMoneyRewardedPopup(0);
}

}  // namespace Ortavia::Velodash
