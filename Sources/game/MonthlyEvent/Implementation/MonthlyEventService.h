// Runs the seasons of the months.
#pragma once

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "engine/assets/Asset.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace Ortavia {
class ITimeProvider;
}

namespace Ortavia::Velodash::MonthlyEvent {

class IMonthlyEventContentService;

class MonthlyEventService final : public engine::Object, public IMonthlyEventService {
 public:
  MonthlyEventService(const engine::Ref<ITimeProvider>&, const engine::Ref<engine::Asset>&,
                      const engine::Ref<IMonthlyEventContentService>&) {
    NOT_BUILT;
  }
  // Has nothing to wait for, so a caller that awaits it goes on without delay.
  engine::Task<> InitializeAsync() { co_return; }
  bool Enabled() const override { return false; }
  bool AvailableForPlayer() const override { return false; }
  // A new list for each call, which the caller may keep or change without touching the service.
  std::vector<engine::Ref<MonthlyEvent>> Events() const override { return {}; }
  // Null stands for no season, so callers must check before they use it.
  engine::Ref<MonthlyEvent> CurrentEvent() const override { return nullptr; }
  // Hands out the member itself and not a copy, since a subscription to a copy would hear nothing.
  engine::Event<>& OnCurrentEventChanged() override { return onCurrentEventChanged_; }
  engine::Event<>& OnCurrentEventContentReady() override { return onCurrentEventContentReady_; }
  bool IsOffersWasShown() const override { return false; }
  int NewLimitedDealsCount() const override { return 0; }

 private:
  engine::Event<> onCurrentEventChanged_, onCurrentEventContentReady_;
};

}  // namespace Ortavia::Velodash::MonthlyEvent
