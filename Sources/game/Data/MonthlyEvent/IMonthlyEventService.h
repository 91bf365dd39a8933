// The seasons of the months as the rest of the game asks for them.
#pragma once

#include "Sources/game/Data/MonthlyEvent/MonthlyEvent.h"
#include "Sources/game/Services/Service.h"

namespace Ortavia::Velodash::MonthlyEvent {

class IMonthlyEventService {
 public:
  virtual int RequiredLevel() const = 0;
  virtual bool Enabled() const = 0;
  /// It is enabled, and the player has come far enough.
  virtual bool AvailableForPlayer() const = 0;
  virtual bool WasUnlockAnimationShown() const = 0;
  virtual void MarkUnlockAnimationShown() = 0;

  virtual const std::vector<engine::Ref<MonthlyEvent>>& Events() const = 0;
  virtual engine::Ref<MonthlyEvent> CurrentEvent() const = 0;  // unset between two seasons
  /// Over, but the player hasn't taken his last rewards. The next one waits for that.
  virtual std::vector<engine::Ref<MonthlyEvent>> PendingForClaimEvents() const = 0;
  /// He has now.
  virtual void RewardClaimed(const engine::Ref<MonthlyEvent>& event) = 0;
  virtual engine::Event<>& OnCurrentEventChanged() = 0;
  virtual engine::Event<>& OnPendingForClaimEventsChanged() = 0;
  virtual engine::Event<>& OnCurrentEventContentReady() = 0;

  /// One was picked up on the road.
  virtual void MonthlyEventTokenAcquired(const IMonthlyEventToken& token) = 0;
  /// Looks again which season it is.
  virtual void ForceUpdate() = 0;
  /// All seasons from their beginning.
  virtual void ResetEvents() = 0;

  // Of the current season in the store.
  virtual int NewLimitedDealsCount() const = 0;  // not seen yet
  virtual bool IsOffersWasShown() const = 0;

 protected:
  ~IMonthlyEventService() = default;
};

}  // namespace Ortavia::Velodash::MonthlyEvent

namespace Ortavia::Velodash {
SERVICE(MonthlyEvent::IMonthlyEventService, MonthlyEventService);
}  // namespace Ortavia::Velodash
