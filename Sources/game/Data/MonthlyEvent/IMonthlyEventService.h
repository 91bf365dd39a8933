// The season of the month as the rest of the game asks for it.
#pragma once

#include <string>

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Services/Service.h"
#include "engine/core/Callback.h"
#include "engine/core/DateTime.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash::MonthlyEvent {

enum class MonthlyEventState : int { Inactive = 0, Active = 1, PendingToClaim = 2, WaitingForContent = 3 };

class MonthlyEvent : public engine::Object {
 public:
  std::string Id() const { return NOT_BUILT, ""; }
  bool IsEnabled() const { return NOT_BUILT, false; }
  MonthlyEventState State() const { return NOT_BUILT, MonthlyEventState::Inactive; }
  bool IsUnlockableInRewards(EUnlockableItemType, int) const { return NOT_BUILT, false; }
  engine::DateTime EndDate() const { return NOT_BUILT, engine::DateTime(); }
  engine::TimeSpan TimeLeft() const { return NOT_BUILT, engine::TimeSpan(); }
};

class IMonthlyEventService {
 public:
  virtual bool Enabled() const = 0;
  virtual bool AvailableForPlayer() const = 0;
  virtual std::vector<engine::Ref<MonthlyEvent>> Events() const = 0;
  virtual engine::Ref<MonthlyEvent> CurrentEvent() const = 0;  // unset between two seasons
  virtual engine::Event<>& OnCurrentEventChanged() = 0;
  virtual engine::Event<>& OnCurrentEventContentReady() = 0;
  virtual bool IsOffersWasShown() const = 0;
  virtual int NewLimitedDealsCount() const = 0;

 protected:
  ~IMonthlyEventService() = default;
};

}  // namespace Ortavia::Velodash::MonthlyEvent

namespace Ortavia::Velodash {
SERVICE(MonthlyEvent::IMonthlyEventService, MonthlyEventService);
}  // namespace Ortavia::Velodash
