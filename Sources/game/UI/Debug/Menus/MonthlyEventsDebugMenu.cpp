/*
 * Lists the monthly events as rows, each of which can add tokens to its own event. The rows exist
 * only while the page is enabled, and they show the state at the moment they were made.
 * ForceUpdate and ResetCurrentEvent therefore rebuild them all once the service has done its work.
 */
#include "Sources/game/UI/Debug/Menus/MonthlyEventsDebugMenu.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash::DebugUI {

REFLECT(MonthlyEventDebugMenu) {
  BASE(Component);
  FIELD(eventIdText);
  FIELD(isActiveText);
  METHOD(AddTokens);
}
REFLECT(MonthlyEventsDebugMenu) {
  BASE(DebugSubmenuBase);
  FIELD(eventsContainer);
  FIELD(row);
  METHOD(ForceUpdate);
  METHOD(ResetCurrentEvent);
  METHOD(ResetDeals);
}

// ---- A season ----

void MonthlyEventDebugMenu::Initialize(const Ref<MonthlyEvent::MonthlyEvent>& event) {
  // Kept for AddTokens, which must not be called before this.
  _monthlyEvent = event;
  eventIdText->SetValue("Event ID: " + event->Id());
  isActiveText->SetValue(Format("Is Active: {0}", event->IsActive()));
}

void MonthlyEventDebugMenu::AddTokens(int count) {
  // TokenAcquired takes a token and not a number, so this small type wraps the count.
  struct DebugToken final : MonthlyEvent::IMonthlyEventToken {
    explicit DebugToken(int amount) : amount(amount) {}
    int Amount() const override { return amount; }
    int amount;
  };
  _monthlyEvent->TokenAcquired(DebugToken(count));
}

// ---- All of them ----

void MonthlyEventsDebugMenu::ShowEvents() {
  // Old rows go first, so that showing the events again does not double them.
  DropEvents();
  for (const auto& event : The::MonthlyEventService()->Events()) {
    _eventDebugMenus.push_back(Instantiate(row, &*eventsContainer));
    _eventDebugMenus.back()->Initialize(event);
  }
}
void MonthlyEventsDebugMenu::DropEvents() {
  for (const Ref<MonthlyEventDebugMenu>& shown : _eventDebugMenus)
    Destroy(Ref<SceneObject>(&shown->sceneObject()));
  _eventDebugMenus.clear();
}

void MonthlyEventsDebugMenu::ForceUpdate() {
  The::MonthlyEventService()->ForceUpdate();
  ShowEvents();
}
void MonthlyEventsDebugMenu::ResetCurrentEvent() {
  The::MonthlyEventService()->ResetEvents();
  ShowEvents();
}
void MonthlyEventsDebugMenu::ResetDeals() {
  // The cast gives null for an event of another kind, and then nothing is done.
  if (const auto event = As<MonthlyEvent::DefaultMonthlyEvent>(The::MonthlyEventService()->CurrentEvent()))
    event->UpdateLimitedDeals();
}

}  // namespace Ortavia::Velodash::DebugUI
