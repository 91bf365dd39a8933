// The live events that run, on the start screen.
#pragma once

#include "engine/assets/Handle.h"
#include "engine/core/DateTime.h"
#include "engine/core/Map.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {
class IPlayerProfileLiveOps;
}

namespace Ortavia::Velodash::LiveOpsEvents {

class ILiveOpsEvent;

/// Has a widget for each, made of the template that the event's config names.
class LiveOpsEventsWidgetsContainer : public engine::Component {
 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void DisplayWidgetsForActiveEvents();
  void OnProfileSetFromCloud(const engine::Ref<IPlayerProfileLiveOps>&) { DisplayWidgetsForActiveEvents(); }
  void OnLiveOpsEventCompleted(const engine::Ref<ILiveOpsEvent>& liveOpsEvent, engine::DateTime) {
    Refresh(liveOpsEvent);
  }
  /// Makes its widget, sets it up or takes it away: whatever is due.
  void Refresh(const engine::Ref<ILiveOpsEvent>& liveOpsEvent);
  engine::Task<> Add(engine::Ref<ILiveOpsEvent> liveOpsEvent);
  void KeepOrder();  // that of the bank, whichever is loaded first
  /// Unset when it has none now.
  engine::Ref<engine::SceneObject> GetEventWidgetObject(const std::string& eventId) const;
  void RemoveWidgetForEvent(const std::string& eventId);

  engine::Map<std::string, engine::Handle<engine::SceneObject>> _widgets;  // by event, also while they load
  engine::GuardedSubscriptions listens_;
  REFLECTED(LiveOpsEventsWidgetsContainer);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
