/*
 * Leads to the daily discounts screen, or shows a hint about the connection while the time isn't
 * in sync with the server. UpdateState() sets the look when the button is enabled and after each
 * sync or reset of the offers, for as long as it stays enabled.
 */
#include "Sources/game/DailyDiscounts/UI/DailyDiscountsButton.h"

#include "Sources/game/DailyDiscounts/DailyDiscountsManager.h"
#include "Sources/game/DailyDiscounts/UI/DailyDiscountsScreenUI.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

REFLECT(DailyDiscountsButton) {
  BASE(Component);
  FIELD(activeStateObject);
  FIELD(inactiveStateObject);
  FIELD(openDailyDiscountsButton);
  FIELD(alertMarker);
  FIELD(noInternetConnectionIcon);
  FIELD(noInternetConnectionHintAnimation);
}

void DailyDiscountsButton::OnCreate() {
  // Done once at creation; in OnEnable() each new enabling would add another subscription.
  openDailyDiscountsButton->Clicked.Subscribe<&DailyDiscountsButton::OnClicked>(this);
}
void DailyDiscountsButton::OnEnable() {
  // Events that came while the button was disabled went unheard, so the look is refreshed first.
  UpdateState();
  using Button = DailyDiscountsButton;
  listens_.To<&Button::UpdateState>(The::DailyEvents()->DailyDiscountsTimeWasSynced, this);
  listens_.To<&Button::UpdateState>(The::DailyEvents()->DailyDiscountsOffersWereReset, this);
}

void DailyDiscountsButton::UpdateState() {
  const DailyDiscountsManager& discounts = *The::DailyDiscountsManager();
  const bool isOnline = discounts.IsTimeSyncedWithServer();
  activeStateObject->SetActive(isOnline);
  inactiveStateObject->SetActive(!isOnline);
  noInternetConnectionIcon->SetActive(!isOnline);
  // No alert without the server's time, as a click couldn't open the offers then.
  alertMarker->SetActive(isOnline && !discounts.IsOffersWereViewedToday());
}

void DailyDiscountsButton::OnClicked() {
  // Asked anew, because the sync may have changed since the button was last drawn.
  if (The::DailyDiscountsManager()->IsTimeSyncedWithServer()) {
    The::UIController()->ChangeScreenUITo<DailyDiscountsScreenUI>();
  } else {
    noInternetConnectionHintAnimation->TriggerShow();
  }
}

}  // namespace Ortavia::Velodash
