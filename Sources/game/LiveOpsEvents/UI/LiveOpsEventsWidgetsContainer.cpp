/*
 * Keeps one widget for each live event that wants one, stored by event id as a loading handle.
 * Service events and the start lead to Refresh, which removes the widget, updates it or has Add
 * load it. Add puts the handle into _widgets before it waits, so the map also knows the widgets
 * that are still on their way.
 */
#include "Sources/game/LiveOpsEvents/UI/LiveOpsEventsWidgetsContainer.h"

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventConfig.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/LiveOpsEvents/UI/UILiveOpsWidget.h"
#include "Sources/game/Services/EventManager.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

using engine::Ref;
using engine::SceneObject;

namespace Ortavia::Velodash::LiveOpsEvents {

using Container = LiveOpsEventsWidgetsContainer;

REFLECT(LiveOpsEventsWidgetsContainer) { BASE(Component); }

void Container::OnStart() {
  const Ref<EventManager> events = The::EventManager();
  listens_.To<&Container::OnProfileSetFromCloud>(events->EventPlayerProfileSetFromCloud(), this);
  listens_.To<&Container::Refresh>(events->EventLiveOpsEventTriggered(), this);
  listens_.To<&Container::Refresh>(events->EventLiveOpsEventUpdated(), this);
  listens_.To<&Container::OnLiveOpsEventCompleted>(events->EventLiveOpsEventCompleted(), this);
  listens_.To<&Container::DisplayWidgetsForActiveEvents>(events->RebuildEvents(), this);
  // Events that were there before the subscriptions get their widgets here.
  DisplayWidgetsForActiveEvents();
}

void Container::OnDestroy() {
  for (auto& [id, widget] : _widgets) widget.Release();
  _widgets.clear();
}

Ref<SceneObject> Container::GetEventWidgetObject(const std::string& eventId) const {
  const auto found = _widgets.find(eventId);
  return found == _widgets.end() ? nullptr : found->second.Result();
}

void Container::DisplayWidgetsForActiveEvents() {
  if (!The::LiveOpsEventsService()) return;
  for (const Ref<LiveOpsEvent>& liveOpsEvent : The::LiveOpsEventsService()->GetAllEvents())
    Refresh(liveOpsEvent);
}

void Container::Refresh(const Ref<ILiveOpsEvent>& liveOpsEvent) {
  const std::string id(liveOpsEvent->Id());
  if (!liveOpsEvent->HasWidget()) return RemoveWidgetForEvent(id);
  const auto found = _widgets.find(id);
  // Add sets the widget up when its loading ends; going on here would start a second one for the
  // same event. A loading that ended without an object passes and is tried anew below.
  if (found != _widgets.end() && !found->second.Done()) return;
  if (const Ref<SceneObject> object = GetEventWidgetObject(id)) {
    const auto widget = object->Get<UILiveOpsWidget>();
    if (widget->Event() != liveOpsEvent) widget->Setup(liveOpsEvent);  // a cloud save brings others
    widget->Refresh();
  } else if (liveOpsEvent->Config()->WidgetReference()) {
    Add(liveOpsEvent).Forget();
  }
}

engine::Task<> Container::Add(Ref<ILiveOpsEvent> liveOpsEvent) {
  // The coroutine holds its own copy of the handle, because RemoveWidgetForEvent or OnDestroy may
  // erase the map's entry during the wait.
  auto loading = engine::Assets::Instantiate(liveOpsEvent->Config()->WidgetReference(), &transform());
  _widgets[std::string(liveOpsEvent->Id())] = loading;
  co_await loading.Ended();
  const Ref<SceneObject> object = loading.Result();
  if (!object) co_return;  // the event has ended meanwhile, or the next check tries again
  const auto widget = object->Get<UILiveOpsWidget>();
  widget->Setup(liveOpsEvent);
  widget->Refresh();
  KeepOrder();
}

void Container::KeepOrder() {
  // Only loaded widgets take a place. If the second of three events is still loading, the others
  // stand at 0 and 1; when it arrives, it gets 1 and the third moves to 2.
  int place = 0;
  for (const Ref<LiveOpsEvent>& liveOpsEvent : The::LiveOpsEventsService()->GetAllEvents()) {
    if (const Ref<SceneObject> object = GetEventWidgetObject(std::string(liveOpsEvent->Id())))
      object->transform().SetSiblingIndex(place++);
  }
}

void Container::RemoveWidgetForEvent(const std::string& eventId) {
  const auto found = _widgets.find(eventId);
  if (found == _widgets.end()) return;
  // The handle is released before its entry goes, also when the widget is still loading; Add then
  // finds no object and stops.
  found->second.Release();
  _widgets.erase(found);
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
