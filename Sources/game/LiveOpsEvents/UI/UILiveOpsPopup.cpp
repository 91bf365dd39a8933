/*
 * Ties a popup to one live event: it shows the time left and reacts when that event completes. The
 * event travels in the window parameters and is read back from there whenever it is needed.
 * Applying parameters starts the subscription and the timer, and hiding the window ends both.
 */
#include "Sources/game/LiveOpsEvents/UI/UILiveOpsPopup.h"

#include "Sources/game/LiveOpsEvents/Core/ILiveOpsEvent.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/ui/Text.h"

using engine::New;
using engine::Ref;

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(UILiveOpsPopup) {
  BASE(UIPopupWindowBase);
  FIELD(labelTimer);
}

// Parameters without an event don't hold the window back.
bool LiveOpsEventPopupParameters::CanShowWindow() const { return !Event || Event->IsEventTriggered(); }

Ref<ILiveOpsEvent> UILiveOpsPopup::Event() const {
  const auto parameters = engine::As<LiveOpsEventPopupParameters>(WindowParameters());
  return parameters ? parameters->Event : nullptr;
}

void UILiveOpsPopup::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  // Event() reads the window's parameters, not this argument, so the base has to take them first.
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  const Ref<ILiveOpsEvent> event = Event();
  // Applying parameters a second time would otherwise leave two subscriptions.
  listens_.Clear();
  listens_.To<&UILiveOpsPopup::OnLiveOpsEventCompleted>(The::EventManager()->EventLiveOpsEventCompleted(),
                                                        this);
  if (!event || !labelTimer) return;
  _timerController =
      New<UITimerController>(engine::Bind<&engine::Text::SetValue>(labelTimer),
                             engine::Bind<&ILiveOpsEvent::GetTimeLeft>(event), TimeLeftFormat());
}
UITimerController::Configuration UILiveOpsPopup::TimeLeftFormat() const {
  // 51 hours, 4 minutes and 5 seconds read 51:04:05.
  return UITimerController::Configuration::ShowTotalHoursFormat("{0:D2}:{1:D2}:{2:D2}");
}

void UILiveOpsPopup::OnLiveOpsEventCompleted(const Ref<ILiveOpsEvent>& liveOpsEvent, engine::DateTime) {
  if (liveOpsEvent == Event()) OnEventCompleted();
}

void UILiveOpsPopup::OnWindowHidden() {
  listens_.Clear();
  _timerController = nullptr;
  UIPopupWindowBase::OnWindowHidden();
}

void UILiveOpsPopup::ShowTutorial(const engine::TypeInfo& tutorialType) {
  const Ref<ILiveOpsEvent> event = Event();
  // Holds the event itself rather than this popup, because it runs again after this one has
  // hidden.
  const auto show = [event](const engine::TypeInfo& type, engine::Action<> onHidden) {
    auto parameters = New<LiveOpsEventPopupParameters>(event);
    parameters->OnHidden = std::move(onHidden);
    The::UIController()->Popups().ShowPopup(type, parameters, EPopupEnqueueBehaviourType::EnqueueNew);
  };
  const engine::TypeInfo* own = &engine::TypeOf(*this);
  Hide();
  // The controller is named as owner of the callback, since this popup is already hidden by then.
  // The second call passes an empty callback, which ends the chain.
  show(tutorialType, {The::UIController(), [show, own] { show(*own, {}); }});
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
