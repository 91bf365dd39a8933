/*
 * Popups about a season that share a countdown of the time left. The base class checks the
 * parameters and ties a timer to its text until the window hides; the announcement adds the main
 * prize, and the offers popup closes itself and opens the store.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupWithTimer.h"

#include "Sources/game/MonthlyEvent/UI/MonthlyEventRewardItem.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Store/UI/StoreScreenWithOffersUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventPopupWithTimer) {
  BASE(UIPopupWindowBase);
  FIELD(timerText);
}
REFLECT(MonthlyEventPopupAnnouncement) {
  BASE(MonthlyEventPopupWithTimer);
  FIELD(mainPrize);
}
REFLECT(MonthlyEventPopupOffersAds) {
  BASE(MonthlyEventPopupWithTimer);
  METHOD(ViewOffers);
}

void MonthlyEventPopupWithTimer::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  const auto own = engine::As<Parameters>(parameters);
  if (!own) {
    return The::MiscLogger()->Error(
        engine::Format(" {0}: invalid parameters type", engine::TypeOf(*this).name));
  }
  _timerController = engine::New<UITimerController>(engine::Bind<&engine::Text::SetValue>(timerText),
                                                    engine::Bind<&MonthlyEvent::TimeLeft>(own->MonthlyEvent),
                                                    UITimerController::Configuration::DaysOrHours());
}
void MonthlyEventPopupWithTimer::OnWindowHidden() {
  // Let go first, so the timer is gone before the base class finishes hiding.
  _timerController = nullptr;
  UIPopupWindowBase::OnWindowHidden();
}

void MonthlyEventPopupAnnouncement::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  MonthlyEventPopupWithTimer::ApplyWindowParameters(parameters);
  const auto own = engine::As<Parameters>(parameters);
  // The base class has already logged the wrong type, but its return doesn't end this method.
  if (!own) return;
  const auto& steps = own->MonthlyEvent->Steps();
  // Searches from the end past repeatable steps: with 1, 2, 3 and a repeatable 4, the prize of 3
  // is shown. If all of them repeat, mainPrize is left as it is.
  const auto last =
      std::find_if(steps.rbegin(), steps.rend(), [](const auto& step) { return !step->IsRepeatable(); });
  if (last != steps.rend()) mainPrize->Initialize((*last)->Config().rewardConfig);
}

void MonthlyEventPopupOffersAds::ViewOffers() {
  Close();
  StoreScreenWithOffersUI::Open(StoreScreenTab::Offers, OpenType::Manual, GetScreenName());
}

}  // namespace Ortavia::Velodash::MonthlyEvent
