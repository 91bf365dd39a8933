// The live events that run, on the start screen.
#pragma once

#include "engine/assets/Handle.h"
#include "engine/core/DateTime.h"
#include "engine/core/Map.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash::LiveOpsEvents {

class ILiveOpsEvent;

/// Has a widget for each, made of the template that the event's config names. While it is empty, a list
/// around it leaves it out.
class LiveOpsEventsWidgetsContainer : public engine::Component {
 public:
  engine::Event<> OnContentChanged;

  bool IsAnyWidgetShowing() const;
  /// Unset when the event has none now.
  engine::Ref<engine::SceneObject> GetEventWidgetObject(const std::string& eventId) const;

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void DisplayWidgetsForActiveEvents();
  void OnLiveOpsEventCompleted(const engine::Ref<ILiveOpsEvent>& liveOpsEvent, engine::DateTime) {
    Refresh(liveOpsEvent);
  }
  /// Makes its widget, sets it up or takes it away: whatever is due.
  void Refresh(const engine::Ref<ILiveOpsEvent>& liveOpsEvent);
  engine::Task<> Add(engine::Ref<ILiveOpsEvent> liveOpsEvent);
  void RemoveWidgetForEvent(const std::string& eventId);
  void HandleContentChanged();

  engine::Map<std::string, engine::Handle<engine::SceneObject>> _widgets;  // by event, also while they load
  engine::GuardedSubscriptions listens_;
  REFLECTED(LiveOpsEventsWidgetsContainer);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
