// What happens to live-ops and monthly events.
#pragma once

#include <string>

#include "Sources/game/Services/Events/EventArea.h"

namespace Ortavia::Velodash::LiveOpsEvents {
// Gathers the signals of live-ops and monthly events in one struct behind The::LiveEvents(). Event
// objects travel as const references to engine::Ref and their classes are only declared here, so
// this header doesn't pull in theirs; handlers that call into an event must include its class.
class ILiveOpsEvent;
}
namespace Ortavia::Velodash::MonthlyEvent {
class MonthlyEvent;
}

namespace Ortavia::Velodash {

enum class EMonthlyEventCurrencyIncomeSource : int;
enum class EMonthlyEventCurrencyOutcomeSource : int;

struct LiveEvents {
  // Carries the balance before the spending, not after it: with 100 held and 30 spent the
  // arguments are 100 and 30, and a handler gets 70 by subtracting.
  GameEvent<int, int, EMonthlyEventCurrencyOutcomeSource>
      MonthlyEventCurrencyOutcoming;  // beforeOutcome, outcomeAmount, source
  GameEvent<int, int, EMonthlyEventCurrencyIncomeSource, int>
      MonthlyEventCurrencyIncoming;  // beforeIncome, incomeAmount, source
  GameEvent<int> MonthlyEventCurrencyAmountChanged;
  GameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&> LiveOpsEventTriggered;  // liveOpsEvent
  GameEvent<const std::string&> MonthlyEventTokenDealUsed;                            // reason
  GameEvent<const std::string&, int, float>
      LiveOpsEventRecordOfTheDayUnlockStep;  // funnelId, index, timeInSeconds
  GameEvent<> LiveOpsEventFinalRewardClaimed;
  GameEvent<> MonthlyEventTokensProgressUpdated;
  GameEvent<const engine::Ref<MonthlyEvent::MonthlyEvent>&, int>
      MonthlyEventStepUnlocked;  // monthlyEvent, index
  // Takes the same arguments as the deactivation below, so a listener can match the two by booster
  // name.
  GameEvent<int, const std::string&, const std::string&>
      MonthlyEventBoosterActivated;  // activeTimeMinutes, boosterName, source
  GameEvent<int, const std::string&, const std::string&>
      MonthlyEventBoosterDeactivated;  // activeTimeMinutes, boosterName, source
  GameEvent<> MonthlyEventAllRewardsClaimed;
  GameEvent<const std::string&> MonthlyEventRestarted;  // funnelId
  GameEvent<> MonthlyEventLimitedDealsUpdated;
  GameEvent<int> MonthlyEventLimitedDealViewed;
  GameEvent<> MonthlyEventOffersViewed;
};

EVENT_AREA(LiveEvents);

}  // namespace Ortavia::Velodash
