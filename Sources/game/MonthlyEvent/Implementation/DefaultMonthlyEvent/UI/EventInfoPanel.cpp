/*
 * Shows the player's seasonal currency and opens the season's information on a click. The count
 * follows the live event while the panel is enabled, and the subscription is dropped when it is
 * disabled. The button is subscribed once, at creation.
 */
#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/EventInfoPanel.h"

#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/SeasonInfoPopupUI.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/ui/Layout.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(EventInfoPanel) {
  BASE(Component);
  FIELD(_currencyCount);
  FIELD(_infoButton);
  FIELD(_currencyLayout);
}

void EventInfoPanel::OnCreate() { _infoButton->Clicked.Subscribe<&EventInfoPanel::ShowInfo>(this); }
void EventInfoPanel::OnEnable() {
  The::LiveEvents()->MonthlyEventCurrencyAmountChanged.Subscribe<&EventInfoPanel::ShowCount>(this);
  // Changes made while the panel was disabled were not heard, so the count is read afresh.
  ShowCount(The::Wallet()->MonthlyEventCurrency());
}
void EventInfoPanel::OnDisable() {
  The::LiveEvents()->MonthlyEventCurrencyAmountChanged.Unsubscribe<&EventInfoPanel::ShowCount>(this);
}

void EventInfoPanel::ShowCount(int amount) {
  _currencyCount->SetValue(std::to_string(amount));
  engine::Layout::RebuildNow(*_currencyLayout);
}
void EventInfoPanel::ShowInfo() {
  InfoShown();
  The::UIController()->ShowPopupInCurrentContext<SeasonInfoPopupUI>();
}

}  // namespace Ortavia::Velodash::MonthlyEvent
