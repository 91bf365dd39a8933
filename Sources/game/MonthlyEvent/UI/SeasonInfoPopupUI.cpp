/*
 * Shows the current season's remaining time and closes itself once that season is no longer
 * active. Show sets up the timer and the subscription, and OnWindowHidden takes both down again.
 */
#include "Sources/game/MonthlyEvent/UI/SeasonInfoPopupUI.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(SeasonInfoPopupUI) {
  BASE(UIPopupWindowBase);
  FIELD(_timeLeft);
}

void SeasonInfoPopupUI::Show(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::Show(parameters);
  const auto season = The::MonthlyEventService()->CurrentEvent();
  // The window is open by now, but without a season it gets no timer and nothing that would close
  // it.
  if (!season) return;
  _eventTimerController = engine::New<UITimerController>(engine::Bind<&engine::Text::SetValue>(_timeLeft),
                                                         engine::Bind<&MonthlyEvent::TimeLeft>(season),
                                                         UITimerController::Configuration::DaysOrHours());
  listens_.To<&SeasonInfoPopupUI::OnStateChanged>(season->StateChanged, this);
}
void SeasonInfoPopupUI::OnStateChanged(const engine::Ref<MonthlyEvent>& season) {
  if (!season->IsActive()) Close();
}
void SeasonInfoPopupUI::OnWindowHidden() {
  // Released before the base class finishes hiding, so that neither outlives the showing.
  listens_.Clear();
  _eventTimerController = nullptr;
  UIPopupWindowBase::OnWindowHidden();
}

}  // namespace Ortavia::Velodash::MonthlyEvent
