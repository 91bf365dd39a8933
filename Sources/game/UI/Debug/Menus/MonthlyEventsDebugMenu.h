// The seasons of the months, and tokens for them.
#pragma once

#include "Sources/game/UI/Debug/DebugSubmenuBase.h"
#include "Sources/game/UI/Debug/DebugWidgets.h"

namespace Ortavia::Velodash::MonthlyEvent {
class MonthlyEvent;
}

namespace Ortavia::Velodash::DebugUI {

/// One season, as a row.
class MonthlyEventDebugMenu : public engine::Component {
 public:
  engine::Ref<engine::Text> eventIdText, isActiveText;
  void Initialize(const engine::Ref<MonthlyEvent::MonthlyEvent>& event);
  /// As if they were picked up on the road.
  void AddTokens(int count);

 private:
  engine::Ref<MonthlyEvent::MonthlyEvent> _monthlyEvent;
  REFLECTED(MonthlyEventDebugMenu);
};

class MonthlyEventsDebugMenu : public DebugSubmenuBase {
 public:
  engine::Ref<engine::Transform> eventsContainer;
  engine::Ref<MonthlyEventDebugMenu> row;  // a template

  void ForceUpdate();
  void ResetCurrentEvent();
  void ResetDeals();

 protected:
  void OnEnable() override { ShowEvents(); }
  void OnDisable() override { DropEvents(); }

 private:
  void ShowEvents();
  void DropEvents();
  std::vector<engine::Ref<MonthlyEventDebugMenu>> _eventDebugMenus;
  REFLECTED(MonthlyEventsDebugMenu);
};

}  // namespace Ortavia::Velodash::DebugUI
