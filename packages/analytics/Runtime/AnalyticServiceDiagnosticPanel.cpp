/*
 * Builds a row for each event profile of the analytics service and sends test events from it. A
 * row's button calls SendEvent, whose OnEventSent starts the panel's cooldown; the button for all
 * calls the same SendEvent on each row. During a cooldown the panel switches off its own button
 * and those of the rows.
 */
#include "packages/analytics/Runtime/AnalyticServiceDiagnosticPanel.h"

#include <numbers>

#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

REFLECT(EventView) {
  BASE(Component);
  FIELD(eventId);
  FIELD(sendEventButton);
}
REFLECT(AnalyticServiceDiagnosticPanel) {
  BASE(Component);
  FIELD(eventsContainer);
  FIELD(eventViewPrototype);
  FIELD(sendAllButton);
  FIELD(sendEventCooldown);
}

void EventView::Initialize(Ref<IEventProfile> eventProfile, Ref<IAnalyticsService> analyticsService) {
  _eventProfile = std::move(eventProfile);
  _analyticsService = std::move(analyticsService);
  eventId->SetValue(_eventProfile->EventId());
  sendEventButton->Clicked.Subscribe<&EventView::SendEvent>(this);
}

void EventView::SendEvent() {
  if (_eventProfile->EventType() == EventType::Generic) {
    Parameters values;
    // The value is a plain number for each key the profile names; a key named twice is entered
    // once.
    for (const std::string& key : _eventProfile->Parameters()) values.try_emplace(key, std::numbers::pi);
    _analyticsService->SendEvent(_eventProfile->EventId(), values);
  } else if (const auto funnels = _analyticsService->FunnelProfiles(); !funnels.empty()) {
    // Only the first funnel is used, with its first step, or a fixed text if it has no steps.
    // Without funnels nothing is sent, yet OnEventSent below is still raised.
    const std::vector<StepIndexPair>& steps = funnels[0]->FunnelSteps();
    _analyticsService->SendFunnelEvent(_eventProfile->EventId(), funnels[0]->FunnelId(),
                                       steps.empty() ? "diagnostic panel step" : steps[0].step);
  }
  OnEventSent();
}
void EventView::SetInteractable(bool isInteractable) { sendEventButton->interactable = isInteractable; }

// Meant to run once: the rows are made from the profiles known now, and a second call would add
// another set to _eventViews.
void AnalyticServiceDiagnosticPanel::Initialize(Ref<IAnalyticsService> analyticsService) {
  _analyticsService = std::move(analyticsService);
  sendAllButton->Clicked.Subscribe<&AnalyticServiceDiagnosticPanel::SendAll>(this);
  for (const Ref<IEventProfile>& profile : _analyticsService->EventProfiles()) {
    Ref<EventView> view = _eventViews.emplace_back(Instantiate(eventViewPrototype, &*eventsContainer));
    view->sceneObject().SetActive(true);
    view->Initialize(profile, _analyticsService);
    view->OnEventSent.Subscribe<&AnalyticServiceDiagnosticPanel::StartCooldown>(this);
  }
}

void AnalyticServiceDiagnosticPanel::SendAll() {
  for (const Ref<EventView>& view : _eventViews) view->SendEvent();
  // The rows have already started cooldowns through OnEventSent; this one also covers a panel
  // without rows.
  StartCooldown();
}
void AnalyticServiceDiagnosticPanel::StartCooldown() { Cooldown().Forget(); }
Task<> AnalyticServiceDiagnosticPanel::Cooldown() {
  // Runs before the first wait, so the buttons are off while the delay lasts.
  SetInteractable(false);
  co_await Delay(sendEventCooldown, Life());
  SetInteractable(true);
}
void AnalyticServiceDiagnosticPanel::SetInteractable(bool isInteractable) {
  sendAllButton->interactable = isInteractable;
  for (const Ref<EventView>& view : _eventViews) view->SetInteractable(isInteractable);
}

}  // namespace RiruzuraVozav::AnalyticService
