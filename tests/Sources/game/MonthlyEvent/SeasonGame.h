// The real game in the first season of the bank, which ends in twelve days and six hours.
#pragma once

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "tests/Sources/game/DailyGame.h"

namespace Ortavia::Velodash {

// Hands BeginSeason to DailyGame to change the bank, and returns from the constructor only when
// the season is active, so a test can use Season() at once.
class SeasonGame : public DailyGame {
 public:
  /// At level 21. Only one popup comes by itself, or none.
  explicit SeasonGame(std::string popup = {}) : DailyGame(20, std::move(popup), true, &BeginSeason) {
    WaitForSeason();
  }
  void Restart() {
    DailyGame::Restart();
    WaitForSeason();
  }

  // Asked anew on each call, so it does not hold on to an event from before a restart. It can be
  // null while no season is current.
  static engine::Ref<MonthlyEvent::DefaultMonthlyEvent> Season() {
    return engine::As<MonthlyEvent::DefaultMonthlyEvent>(The::MonthlyEventService()->CurrentEvent());
  }
  static void PickUp(int tokens) {
    // The token exists only for the length of the call below.
    struct Tokens : MonthlyEvent::IMonthlyEventToken {
      int amount;
      int Amount() const override { return amount; }
    } picked;
    picked.amount = tokens;
    The::MonthlyEventService()->MonthlyEventTokenAcquired(picked);
  }
  static void GiveMoney(int amount) {
    The::PlayerProfile()->AddCurrency(amount, ECurrencyIncomeSource::DebugMenu, -1);
  }
  static void GiveSeasonCoins(int amount) {
    The::PlayerProfile()->AddMonthlyEventCurrency(amount, EMonthlyEventCurrencyIncomeSource::DebugMenu, -1);
  }
  template <class Popup>
  engine::Ref<Popup> WaitForPopup() {
    WaitUntil([] { return IsPopupShown<Popup>(); }, engine::TypeOf<Popup>().name);
    return engine::As<Popup>(The::UIController()->Popups().ActivePopup());
  }
  template <class Popup>
  static bool IsPopupShown() {
    const auto popup = engine::As<Popup>(The::UIController()->Popups().ActivePopup());
    // A popup can be the active one before it is shown, so both are checked.
    return popup && popup->IsShown();
  }
  void WaitUntilNoPopupIsThere() {
    // Popups that are still loading count too, or the wait could end just before one appears.
    WaitUntil([] { return !The::UIController()->Popups().IsAnyPopupShownOrBeingLoaded(); }, "no popup");
  }

 private:
  void WaitForSeason() {
    WaitUntil([] { return Season() && Season()->IsActive(); }, "the season");
  }
  static void BeginSeason() {
    static engine::Static<engine::Ref<MonthlyEvent::MonthlyEventsBank>> bank;  // held until the game finds it
    *bank = engine::Assets::Get<MonthlyEvent::MonthlyEventsBank>("DataBanks/MonthlyEventsBank");
    auto& season = *(*bank)->configs[0];
    season.startDate = "2000-01-01 00:00";
    // 12 * 24 + 6 makes 294 hours from now.
    const engine::DateTime end = engine::Time::UtcNow() + engine::TimeSpan::FromHours(12 * 24 + 6);
    // The text has no seconds, so the end is rounded down and may come up to a minute sooner.
    season.endDate = end.ToText("yyyy-MM-dd HH:mm");
  }
};

}  // namespace Ortavia::Velodash
