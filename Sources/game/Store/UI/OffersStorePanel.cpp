/*
 * Fills the store's panel for the current monthly event with offers, limited deals, the star
 * counter and two countdowns. Init takes the event and subscribes to its changes, which redraw the
 * part they concern; Dispose undoes this. A click on an offer opens the event's step, leads to
 * where the item is received, or starts a purchase with confirmation. A click on a deal buys
 * through the event, whose answer comes back through OnDealPurchased or OnInsufficientCurrency.
 * Most methods use event_ unchecked, so they may run only between a successful Init and Dispose.
 */
#include "Sources/game/Store/UI/OffersStorePanel.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/UI/EventInfoPanel.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupMain.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/Popups/UnlockBuyConfirmationHelper.h"
#include "Sources/game/Screens/ScreenShortcuts.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Store/UI/StoreScreenWithOffersUI.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/Values/Currency.h"
#include "Sources/game/Values/CurrencySources.h"
#include "engine/ui/Layout.h"

using engine::Bind;
using engine::New;
using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(OffersStorePanel) {
  BASE(StorePanelBase);
  FIELD(offerItemTemplate);
  FIELD(limitedDealItemTemplate);
  FIELD(offerItemList);
  FIELD(limitedDealsItemList);
  FIELD(noContentPanel);
  FIELD(contentPanel);
  FIELD(starCounterText);
  FIELD(eventTimerText);
  FIELD(limitedOfferTimerText);
  FIELD(scrollView);
  FIELD(eventTimerTexColorUrgent);
  FIELD(eventInfoPanel);
}

using Panel = OffersStorePanel;
using MonthlyEvent::ActionType;
using MonthlyEvent::DefaultMonthlyEvent;
using MonthlyEvent::PurchaseType;

void Panel::Init(const Ref<StoreScreenUIBase>& storeScreen) {
  event_ = engine::As<DefaultMonthlyEvent>(The::MonthlyEventService()->CurrentEvent());
  // Without an event of this type even the base class isn't initialized, and the panel stays
  // without subscriptions.
  if (!event_) return;
  StorePanelBase::Init(storeScreen);
  listens_.To<&Panel::ShowStars>(event_->OnStarMultiplierChanged, this);
  listens_.To<&Panel::OnDealPurchased>(event_->OnLimitedDealPurchased, this);
  listens_.To<&Panel::OnInsufficientCurrency>(event_->OnInsufficientCurrency, this);
  listens_.To<&Panel::FillDeals>(The::LiveEvents()->MonthlyEventLimitedDealsUpdated, this);
  // The content may become ready only later, so UpdateContent is both subscribed and called
  // directly below.
  listens_.To<&Panel::UpdateContent>(The::MonthlyEventService()->OnCurrentEventContentReady(), this);
  listens_.To<&Panel::FireOnInfoShown>(eventInfoPanel->InfoShown, this);
  UpdateContent();
  const auto own = engine::As<StoreScreenWithOffersUI::Parameters>(storeScreen->WindowParameters());
  if (!own || !own->ScrollPosition) return;
  // The position is relative to the size of the content, so the layout has to be settled first;
  // otherwise 0.5 would mean the middle of an outdated height.
  engine::Layout::RebuildNow(*scrollView->content);
  scrollView->SetNormalizedPosition(*own->ScrollPosition);
}

void Panel::Dispose() {
  // Subscriptions and timers go before the event, because their callbacks use event_ without
  // asking whether it is set.
  listens_.Clear();
  eventTimer_ = dealsTimer_ = nullptr;
  event_ = nullptr;
  StorePanelBase::Dispose();
}

// ---- What is seen ----

/// One card for each, with those of the last time used again.
template <class Card>
static void MakeCards(std::vector<Ref<Card>>& cards, const Ref<Card>& source,
                      const Ref<engine::Transform>& list, size_t count) {
  while (cards.size() < count) cards.push_back(engine::Instantiate(source, &*list));
  // Surplus cards are hidden, not destroyed. With five cards and a count of three, cards 0 to 2
  // are seen and 3 and 4 wait; a later count of seven adds two more.
  for (size_t i = 0; i < cards.size(); ++i) SetSeen(cards[i], i < count);
}

void Panel::FillProducts() {
  std::vector<Offer> offers = event_->GetOfferCards();
  // Offers without a reward must go here, since the click handlers read offer.reward without a
  // check.
  std::erase_if(offers, [](const Offer& offer) {
    return !offer.enabled || !offer.reward || offer.reward->RewardItemType != ERewardItemType::UnlockableItem;
  });
  MakeCards(offers_, offerItemTemplate, offerItemList, offers.size());
  for (size_t i = 0; i < offers.size(); ++i) offers_[i]->Init(offers[i], Bind<&Panel::OnOfferClicked>(this));
  // The deals are brought up to date before they are drawn. FillDeals is called in any case, so
  // the cards are filled even if no update event is sent.
  event_->EnsureLimitedDealsUpdated();
  FillDeals();
}

void Panel::FillDeals() {
  const std::vector<Deal> deals = event_->GetLimitedDeals();
  MakeCards(deals_, limitedDealItemTemplate, limitedDealsItemList, deals.size());
  for (size_t i = 0; i < deals.size(); ++i) {
    deals_[i]->Init(deals[i], event_->CanBuyLimitedDeal(deals[i].slotIndex),
                    Bind<&Panel::OnDealClicked>(this));
  }
}

// While the event isn't active only the two panels are switched. Each later call makes new timers,
// which replace the former ones, so it may run repeatedly.
void Panel::UpdateContent() {
  const bool isReady = event_->IsActive();
  SetSeen(noContentPanel, !isReady);
  SetSeen(contentPanel, isReady);
  if (!isReady) return;
  ShowStars();
  eventTimer_ =
      New<UITimerController>(Bind<&Panel::ShowTimeLeft>(this), Bind<&DefaultMonthlyEvent::TimeLeft>(event_),
                             UITimerController::Configuration::DaysOrHours());
  dealsTimer_ = New<UITimerController>(Bind<&Panel::ShowTimeToNextDeals>(this),
                                       Bind<&DefaultMonthlyEvent::TimeToLimitedOfferRefresh>(event_),
                                       UITimerController::Configuration::DaysOrHours());
}

void Panel::ShowStars() {
  starCounterText->SetValue(
      engine::Format("{0}/{1}", event_->GetCurrentStarMultiplier(), event_->Config()->starMultiplierCap));
}
void Panel::ShowTimeLeft(const std::string& text) {
  eventTimerText->SetValue(text);
  // Strictly less: with exactly 24 hours left the colour stays, with 23:59 it changes.
  if (event_->TimeLeft() < engine::TimeSpan::FromHours(24)) eventTimerText->color = eventTimerTexColorUrgent;
}
void Panel::ShowTimeToNextDeals(const std::string& text) {
  limitedOfferTimerText->SetValue(text);
  // Asked along with the countdown, so deals that run out while the panel is open are renewed; the
  // cards then follow through MonthlyEventLimitedDealsUpdated.
  event_->EnsureLimitedDealsUpdated();
}

// ---- Items ----

void Panel::OnOfferClicked(const Offer& offer) {
  // Asked first, so an offer to view opens its step whatever its purchase type is.
  if (offer.action == ActionType::View) return ShowStepOf(offer);
  if (offer.purchaseType == PurchaseType::IAP)
    return RedirectToItemReceivingUtils::RedirectToItemReceiving(offer.reward->ItemType,
                                                                 offer.reward->ItemID);
  Buy(offer);
}

void Panel::ShowStepOf(const Offer& offer) {
  const auto store = engine::As<StoreScreenWithOffersUI>(StoreScreen());
  // Remembered before the popup opens, for Init to restore when the player comes back. The panel
  // must belong to a StoreScreenWithOffersUI, as the cast isn't checked.
  store->SetScrollPosition(scrollView->NormalizedPosition());
  MonthlyEvent::MonthlyEventPopupMain::Open(
      event_, store->GetScreenName(), event_->StepThatGives(offer.reward->ItemType, offer.reward->ItemID));
}

void Panel::Buy(const Offer& offer) {
  // Holds a copy of the offer, because the answer may come after the confirmation, when the
  // reference passed in need not be valid any more.
  const engine::Action<bool> onResult = {
      this, [offer](bool isBought) {
        if (isBought) return;
        const auto missing =
            UnlockCommonHelper::IsEnoughCurrencyToPurchase(offer.reward->ItemType, offer.reward->ItemID);
        // Not bought doesn't have to mean too poor: with enough money, or for an offer paid with
        // an ad, no shortage is reported.
        if (missing.isEnough || offer.purchaseType == PurchaseType::Rewarded) return;
        The::CurrencyEvents()->PurchaseFailed.Invoke(ECurrencyOutcomeSource::Supply, missing.currency,
                                                     missing.amount);
      }};
  UnlockBuyConfirmationHelper::TryPurchaseWithConfirmation(
      offer.reward->ItemType, offer.reward->ItemID, event_->EndDate(), onResult, true, EUnlockSource::Supply);
}

// ---- Deals ----

void Panel::OnDealClicked(const Deal& deal, bool isPaid, const Pivot& pivot) {
  // Any click counts as viewed, also one that doesn't pay; only the part after isPaid concerns the
  // purchase.
  event_->SetLimitedDealViewed(deal.slotIndex);
  for (const auto& card : deals_) card->SetOnViewed(deal.slotIndex);
  The::LiveEvents()->MonthlyEventLimitedDealViewed.Invoke(deal.slotIndex);
  if (!isPaid) return;
  // Has to start before the purchase, since OnDealPurchased may be called during it and animates
  // the change from the amounts noted here.
  StartTrackingAmounts(pivot);
  const bool isBought = deal.purchaseType == PurchaseType::Rewarded
                            ? event_->ProcessRewardedAdLimitedDealPurchase(deal.slotIndex)
                            : event_->TryBuyLimitedDealWithSoftCurrency(deal.slotIndex);
  if (!isBought) CancelTrackingAmounts();
}
void Panel::OnDealPurchased(int slotIndex) {
  for (const auto& card : deals_) card->SetOnPurchased(slotIndex);
  AnimateCurrencyChanges();
}
void Panel::OnInsufficientCurrency(const MonthlyEvent::InsufficientCurrencyEventArgs& shortage) {
  // Nothing was spent, so there is no change to animate. The currency is fixed, as deals cost
  // either soft currency or an ad.
  CancelTrackingAmounts();
  The::CurrencyEvents()->PurchaseFailed.Invoke(ECurrencyOutcomeSource::Supply, ECurrencyType::Money,
                                               shortage.Required);
}

}  // namespace Ortavia::Velodash
