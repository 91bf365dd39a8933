// What live events and seasons give, how far players come in them, and what they pick up on the track.
#pragma once

#include "Sources/Analytics/Services/EventService.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"

namespace Ortavia::Velodash {
// A declaration is enough for the references in the signatures below; the .cpp includes the full
// type.
class ICollectable;
}
namespace Ortavia::Velodash::MonthlyEvent {
struct MonthlyEventContentDownloadCompleted;
struct MonthlyEventContentStatus;
}  // namespace Ortavia::Velodash::MonthlyEvent

namespace Ortavia::Analytics::Velodash {

// Sends unlocked steps to the funnel that the event names, and stars and coins as income. Both
// kinds of income also update the daily challenge balances in the player profile.
class AnalyticRecordOfTheDay final : public EventService {
 public:
  explicit AnalyticRecordOfTheDay(engine::Ref<IAnalyticsService> analyticsService);

 private:
  using ECurrencyIncomeSource = Ortavia::Velodash::ECurrencyIncomeSource;
  void HandleUnlockStep(const std::string& funnelId, int index, float timeInSeconds);
  void HandleStarsIncoming(int before, int amount, ECurrencyIncomeSource source, int multiplier);
  void HandleCoinsIncoming(int before, int amount, ECurrencyIncomeSource source, int multiplier);
};

// Steps go to one fixed funnel, with the index as step id.
class AnalyticsWordRally final : public EventService {
 public:
  explicit AnalyticsWordRally(engine::Ref<IAnalyticsService> analyticsService);

 private:
  void OnWordRallyStepCompleted(int stepIndex);
};

// Picks the funnel by the type of the event: a default season brings its own funnel id, any other
// uses a fixed one. A restart clears the funnel.
class AnalyticsMonthlyEvent final : public EventService {
 public:
  explicit AnalyticsMonthlyEvent(engine::Ref<IAnalyticsService> analyticsService);

 private:
  using MonthlyEvent = Ortavia::Velodash::MonthlyEvent::MonthlyEvent;
  // Called a frame after the unlock, by way of HearLater.
  void OnMonthlyEventStepUnlocked(const engine::Ref<MonthlyEvent>& monthlyEvent, int index);
  void HandleMonthlyEventTokenDealUsed(const std::string& reason);
  void OnRestarted(const std::string& funnelId);  // its steps will be told again
  void OnContentStatus(const Ortavia::Velodash::MonthlyEvent::MonthlyEventContentStatus& record);
  void OnContentDownloadCompleted(
      const Ortavia::Velodash::MonthlyEvent::MonthlyEventContentDownloadCompleted& record);
};

// Joins the pickup's name with the extra data of the event. Keys in that data must not repeat
// object_name or source, or nothing is sent and the error is logged.
class AnalyticsServiceCollectables final : public EventService {
 public:
  explicit AnalyticsServiceCollectables(engine::Ref<IAnalyticsService> analyticsService);

 private:
  void HandleCollectableCollected(const engine::Ref<Ortavia::Velodash::ICollectable>& collectable,
                                  const Parameters& extendedData);
};

}  // namespace Ortavia::Analytics::Velodash
