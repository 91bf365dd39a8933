/*
 * Answers a payment the player could not make. A failure for supply money goes straight to its own
 * popup; other failures are first offered to the registered interceptors, and if none takes them,
 * a popup for the season's currency or the general one is shown. The second event stops after the
 * interceptors, so it never leads to a popup of this handler. The last answer is remembered in
 * answered_, which keeps several failures close together from stacking up popups.
 */
#include "Sources/game/Store/UI/PurchaseFailedEventHandler.h"

#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/MonthlyEvent/UI/EventCurrencyOffer/DefaultMonthlyEventPopupEventCurrencyOffer.h"
#include "Sources/game/MonthlyEvent/UI/EventCurrencyOffer/MonthlyEventPopupEventCurrencyOfferLootbox.h"
#include "Sources/game/MonthlyEvent/UI/EventCurrencyOffer/MonthlyEventPopupMoneyOffer.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Screens/ScreenShortcuts.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Store/UI/NotEnoughMoneyPopupUI.h"
#include "Sources/game/Store/UI/StoreScreenUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/host/Time.h"

namespace Ortavia::Velodash {

using engine::Ref;
using Handler = PurchaseFailedEventHandler;

Handler::PurchaseFailedEventHandler() {
  The::CurrencyEvents()->PurchaseFailed.Subscribe<&Handler::OnPurchaseFailed>(this);
  The::CurrencyEvents()
      ->PurchaseFailedWithoutNotEnoughMoneyPopup
      .Subscribe<&Handler::OnPurchaseFailedWithoutNotEnoughMoneyPopup>(this);
}

void Handler::AddEventInterceptor(Ref<Interceptor> eventInterceptor) {
  // Sorted on each addition, so TryIntercept can simply walk the list. Equal priorities keep the
  // order they were added in: adding 5, 10 and another 5 gives 10, the first 5, the second 5.
  // Priority() is read here and not when a purchase fails, so a later change shows only after the
  // next addition.
  _eventInterceptors.push_back(std::move(eventInterceptor));
  std::ranges::stable_sort(_eventInterceptors, std::greater(),
                           [](const auto& interceptor) { return interceptor->Priority(); });
}
void Handler::RemoveEventInterceptor(const Ref<Interceptor>& eventInterceptor) {
  // Takes out one entry at most, so an interceptor added twice must be removed twice. One that was
  // never added is ignored.
  auto found = std::ranges::find(_eventInterceptors, eventInterceptor);
  if (found != _eventInterceptors.end()) _eventInterceptors.erase(found);
}
bool Handler::TryIntercept(ECurrencyOutcomeSource outcomeSource, ECurrencyType currencyType,
                           int purchaseCost) {
  std::vector<Ref<Interceptor>> interceptors = _eventInterceptors;  // one may go when it has made its offer
  // Stops at the first interceptor that returns true; those of lower priority are then not asked.
  // With none registered the result is false.
  return std::ranges::any_of(interceptors, [&](const auto& interceptor) {
    return interceptor->TryInterceptEvent(outcomeSource, currencyType, purchaseCost);
  });
}

/// Unset when the seasons have none.
static std::optional<LootboxChest> CoinsLootbox() {
  const auto& data = BankOf<MonthlyEvent::MonthlyEventsBank>()->data;
  // The chest is optional in itself, so a set flag without a chest also gives unset, and the plain
  // currency offer is used.
  return data.isLootboxEnabled ? data.coinsLootbox : std::nullopt;
}

void Handler::OnPurchaseFailed(ECurrencyOutcomeSource outcomeSource, ECurrencyType currencyType,
                               int purchaseCost) {
  using namespace MonthlyEvent;
  // Who pressed a price and then the start races in peace: from the store there is no way to the results.
  if (const auto& level = Level::Current(); level && !level->IsCompleted()) return;
  constexpr auto only = EPopupEnqueueBehaviourType::RemoveLastAndEnqueueNew;
  Ref<Wallet> wallet = The::Wallet();
  Ref<UIController> ui = The::UIController();
  // Leaves before interceptors and answered_ come into play. With a cost of 500 and 320 owned, the
  // popup is told that 180 are missing.
  if (outcomeSource == ECurrencyOutcomeSource::Supply && currencyType == ECurrencyType::Money) {
    auto parameters = engine::New<MonthlyEventPopupMoneyOffer::Parameters>();
    parameters->MissingAmount = purchaseCost - wallet->CurrencyAmount();
    ui->ShowPopupInCurrentContext<MonthlyEventPopupMoneyOffer>(parameters);
    return;
  }
  // The frame is part of the key, so the same price pressed again in a later frame is a new
  // shortage and not a repeat.
  const auto shortage = std::tuple(engine::Time::Frame(), outcomeSource, currencyType, purchaseCost);
  // Another finger was on another price: the popup that comes is answer enough.
  constexpr int openingFrames = 60;
  const auto& popup = ui->Popups().ActivePopup();
  // A popup counts as coming in the frame of the last answer, and for less than 60 frames after it
  // while one is loading and none is shown yet. Answered in frame 1000, a different price in frame
  // 1010 is dropped if the popup still loads; from frame 1060 on it is handled.
  const int64_t framesSince = engine::Time::Frame() - std::get<0>(answered_);
  const bool isOneComing =
      framesSince == 0 || (framesSince < openingFrames && ui->Popups().IsAnyPopupShownOrBeingLoaded() &&
                           !(popup && popup->IsShown()));
  // An exact repeat is let through, so the interceptors are asked again; the comparison after them
  // keeps it from opening a second popup here.
  if (isOneComing && answered_ != shortage) return;
  if (TryIntercept(outcomeSource, currencyType, purchaseCost)) {
    answered_ = shortage;
    return;
  }
  // Stores the new shortage and compares the old one in one step. It has to stay behind
  // TryIntercept, or a repeat would never reach the interceptors.
  if (std::exchange(answered_, shortage) == shortage) return;  // one press, told twice
  if (currencyType == ECurrencyType::MonthlyEventCurrency) {
    int missing = purchaseCost - wallet->MonthlyEventCurrency();
    if (std::optional<LootboxChest> lootbox = CoinsLootbox()) {
      auto parameters = engine::New<MonthlyEventPopupEventCurrencyOfferLootbox::Parameters>();
      parameters->MissingAmount = missing;
      parameters->Lootbox = *lootbox;
      ui->ShowPopupInCurrentContext<MonthlyEventPopupEventCurrencyOfferLootbox>(parameters, only);
      return;
    }
    auto parameters = engine::New<DefaultMonthlyEventPopupEventCurrencyOffer::Parameters>();
    parameters->MissingAmount = missing;
    parameters->OfferAmount = 50;
    ui->ShowPopupInCurrentContext<DefaultMonthlyEventPopupEventCurrencyOffer>(parameters, only);
    return;
  }
  auto parameters = engine::New<NotEnoughMoneyPopupUI::Parameters>();
  parameters->currencyType = currencyType;
  const Ref<UIWindowBase> screen = ui->CurrentActiveScreenUI();
  const bool isInStore = bool(engine::As<StoreScreenUIBase>(screen));
  // The start screen counts as having a way back even if its type says otherwise. The store button
  // also needs the store to be open and not to be the current screen.
  const bool hasWayBack = ui->IsOnScreen<StartScreenUI>() || !engine::As<UIScreenWithoutWayBack>(screen);
  parameters->isStoreEnabled =
      !isInStore && hasWayBack && ParametersOf<RewardsAndProgressionGameParameters>()->data.IsStoreOpen();
  // Gems are the one currency with a place to scroll to; None leaves the store where it opens.
  const auto wanted = currencyType == ECurrencyType::Premium ? StorePanelScrollPosition::Gems
                                                             : StorePanelScrollPosition::None;
  parameters->onGoStore = {ui, [ui = &*ui, wanted] { ui->ChangeScreenUIToStore({}, wanted); }};
  ui->ShowPopupInCurrentContext<NotEnoughMoneyPopupUI>(parameters, only);
}

void Handler::OnPurchaseFailedWithoutNotEnoughMoneyPopup(ECurrencyOutcomeSource outcomeSource,
                                                         ECurrencyType currencyType, int purchaseCost) {
  // The result is dropped on purpose: if nobody makes an offer, nothing more appears. answered_
  // stays as it was, so a failure told here does not hold back one told through PurchaseFailed.
  TryIntercept(outcomeSource, currencyType, purchaseCost);
}

}  // namespace Ortavia::Velodash
