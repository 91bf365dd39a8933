/*
 * Shows a live event's remaining time and opens its popup on a click. Setup stores the event,
 * which the timer, the click handler and the popup parameters then share. The parameters of the
 * last popup are kept to tell whether it is still around.
 */
#include "Sources/game/LiveOpsEvents/UI/UILiveOpsWidget.h"

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEvent.h"
#include "Sources/game/LiveOpsEvents/UI/UILiveOpsPopup.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using engine::New;
using engine::Ref;

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(UILiveOpsWidget) {
  BASE(Component);
  FIELD(_button);
  FIELD(textTimeLeft);
}

void UILiveOpsWidget::OnCreate() {
  if (_button) _button->Clicked.Subscribe<&UILiveOpsWidget::HandleOnButtonClicked>(this);
}

void UILiveOpsWidget::Setup(const Ref<ILiveOpsEvent>& liveOpsEvent) {
  _liveOpsEvent = liveOpsEvent;
  // The event is stored before this, so a widget without a time label can still open the popup.
  if (!textTimeLeft) return;
  _timerController = New<UITimerController>(engine::Bind<&engine::Text::SetValue>(textTimeLeft),
                                            engine::Bind<&ILiveOpsEvent::GetTimeLeft>(liveOpsEvent),
                                            UITimerController::Configuration::DaysOrHours());
}

void UILiveOpsWidget::HandleOnButtonClicked() {
  // An event that isn't an IViewExecutor has no popup to offer, and the click does nothing.
  if (const auto view = engine::As<IViewExecutor>(_liveOpsEvent)) Open(view->GetViewType());
}
void UILiveOpsWidget::Open(const engine::TypeInfo& popupType) {
  // Gone belongs to the parameters of the previous popup; until it is done, further clicks are
  // dropped.
  if (opened_ && !opened_->Gone.Done()) return;
  opened_ = New<LiveOpsEventPopupParameters>(_liveOpsEvent);
  The::UIController()->Popups().ShowPopup(popupType, opened_,
                                          EPopupEnqueueBehaviourType::RemoveLastAndEnqueueNew);
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
