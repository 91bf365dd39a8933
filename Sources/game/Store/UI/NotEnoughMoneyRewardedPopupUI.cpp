/*
 * Runs the popup that offers money for ads, and its variant with a lootbox. While enabled, it
 * follows two events: a change of the player's money renews the title, and a change of the offer's
 * state closes the popup once the offer is disabled. The variant hands over to MoneyLootboxPopups,
 * which closes it and may show it again.
 */
#include "Sources/game/Store/UI/NotEnoughMoneyRewardedPopupUI.h"

#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Store/UI/MoneyLootboxPopups.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

REFLECT(NotEnoughMoneyRewardedPopupUI) {
  BASE(UIPopupWindowBase);
  FIELD(title);
}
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

void NotEnoughMoneyRewardedPopupUI::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  auto own = engine::As<Parameters>(parameters);
  const int money = The::Wallet()->CurrencyAmount();
  // Keeps the full price, not the shortage, so the title can follow the money. With 300 owned and
  // 200 missing it is 500; after earning 150, ShowMissing gets 450 and shows 50. If nothing is
  // missing, or the parameters are of another type, the difference isn't positive and the general
  // title appears.
  wanted_ = own ? money + own->missingCurrencyAmount : 0;
  ShowMissing(money);
}
void NotEnoughMoneyRewardedPopupUI::ShowMissing(int money) {
  const int missing = wanted_ - money;
  const std::string format = Localization::LocalizedText("short_of_coins", "You need {0} more!");
  title->SetValue(missing > 0 ? FormatOr(std::to_string(missing), format, missing)
                              : Localization::LocalizedText("offer_money", "Quick cash"));
}
void NotEnoughMoneyRewardedPopupUI::OnEnable() {
  UIPopupWindowBase::OnEnable();
  listens_.To<&NotEnoughMoneyRewardedPopupUI::OnOfferChanged>(Offer().StateChanged, this);
  listens_.To<&NotEnoughMoneyRewardedPopupUI::ShowMissing>(The::CurrencyEvents()->PlayerCurrencyAmountChanged,
                                                           this);
}
void NotEnoughMoneyRewardedPopupUI::OnDisable() {
  UIPopupWindowBase::OnDisable();
  // Pairs with OnEnable, which subscribes anew each time; without it a popup shown again would be
  // called twice for each event.
  listens_.Clear();
}
void NotEnoughMoneyRewardedPopupUI::OnOfferChanged() {
  if (IsOfferOver()) Close();
}

// ---- With a lootbox ----

using Popup = NotEnoughMoneyLootboxRewardedPopupUI;

void Popup::InitInternal() {
  NotEnoughMoneyRewardedPopupUI::InitInternal();
  // Subscribed on initialization and not in OnEnable, so it isn't tied to the popup being visible.
  lootboxDoubleRewardedAdButtonController->OnGiveAdRedward.Subscribe<&Popup::GiveLootbox>(this);
}
void Popup::ShowLootboxInfo() {
  // Captures nothing, so it can still be asked after this popup has closed.
  MoneyLootboxPopups::ShowInfo(*this, [] { return !IsOfferOver(); });
}
void Popup::GiveLootbox() {
  MoneyLootboxPopups::Give(*this, [] { return !IsOfferOver(); });
}

}  // namespace Ortavia::Velodash
