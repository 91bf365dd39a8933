/*
 * Reports progress and income in live events, and what is picked up on the track. Each service
 * subscribes in its constructor and turns an event into a funnel step, an income record or a plain
 * event through its EventService base. Handlers attached with HearLater run one frame after their
 * event, on copies of its arguments, and are dropped if the service is gone by then. The star and
 * coin handlers also write the new balance into the shared player profile.
 */
#include "Sources/Analytics/Services/LiveEventServices.h"

#include "Sources/game/Collectables/Core/ICollectable.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/MonthlyEvent/MonthlyEventContentService.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Values/CurrencySources.h"
#include "Sources/game/Values/Saturating.h"
#include "engine/storage/Preferences.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

using namespace Ortavia::Velodash;
using engine::NameOf;
using engine::Ref;

namespace Ortavia::Analytics::Velodash {

// ---- The record of the day ----

AnalyticRecordOfTheDay::AnalyticRecordOfTheDay(Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticRecordOfTheDay;
  listens_.To<&Self::HandleUnlockStep>(The::LiveEvents()->LiveOpsEventRecordOfTheDayUnlockStep, this);
  listens_.To<&Self::HandleStarsIncoming>(The::CurrencyEvents()->DailyChallengeStarsIncoming, this);
  listens_.To<&Self::HandleCoinsIncoming>(The::CurrencyEvents()->DailyChallengeCoinsIncoming, this);
}

void AnalyticRecordOfTheDay::HandleUnlockStep(const std::string& funnelId, int index, float timeInSeconds) {
  // The funnel is named by the event itself, and the index becomes the step id as text: index 3 is
  // step "3".
  SendStep(funnelId, std::to_string(index), {{"step_time", timeInSeconds}});
}

/// -1: no bonus of a car was applied.
static std::string Multiplied(const char* type, int multiplier) {
  // "Stars" with 2 gives "Stars_x2", and with -1 stays "Stars". The conditional yields a
  // std::string, as its second branch is one.
  return multiplier == -1 ? type : type + ("_x" + std::to_string(multiplier));
}
void AnalyticRecordOfTheDay::HandleStarsIncoming(int before, int amount, ECurrencyIncomeSource source,
                                                 int multiplier) {
  // The profile is set first, so it holds the new balance by the time the event is sent.
  // SendIncome adds the amount itself, so it must get before and not this sum, or the amount would
  // count twice.
  Profile().dailyChallengeStarAmount = SaturatingSum(before, amount);
  SendIncome(Multiplied("Stars", multiplier), "Stars Dailychallenge", before, amount, NameOf(source));
}
void AnalyticRecordOfTheDay::HandleCoinsIncoming(int before, int amount, ECurrencyIncomeSource source,
                                                 int multiplier) {
  // The same order as for stars, with the coins' own field in the profile.
  Profile().dailyChallengeCoinsAmount = SaturatingSum(before, amount);
  SendIncome(Multiplied("Currency", multiplier), "Gold", before, amount, NameOf(source));
}

// ---- The word rally ----

AnalyticsWordRally::AnalyticsWordRally(Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  // Turning the index into text may ask for memory, so the work is put off to the next frame.
  HearLater<&AnalyticsWordRally::OnWordRallyStepCompleted>(The::RaceEvents()->WordRallyStepCompleted, this);
}
void AnalyticsWordRally::OnWordRallyStepCompleted(int stepIndex) {
  SendStep(NameOf(FunnelsIds::LiveopsQuizweekend), std::to_string(stepIndex));
}

// ---- Seasons ----

AnalyticsMonthlyEvent::AnalyticsMonthlyEvent(Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticsMonthlyEvent;
  using namespace Ortavia::Velodash::MonthlyEvent;
  // Unlocked steps are put off by a frame; the other events here are handled at once.
  HearLater<&Self::OnMonthlyEventStepUnlocked>(The::LiveEvents()->MonthlyEventStepUnlocked, this);
  listens_.To<&Self::HandleMonthlyEventTokenDealUsed>(The::LiveEvents()->MonthlyEventTokenDealUsed, this);
  listens_.To<&Self::OnRestarted>(The::LiveEvents()->MonthlyEventRestarted, this);
  Events::EventBus& bus = The::EventManager()->Bus();
  listens_.To<&Self::OnContentStatus>(bus.Of<MonthlyEventContentStatus>(), this);
  listens_.To<&Self::OnContentDownloadCompleted>(bus.Of<MonthlyEventContentDownloadCompleted>(), this);
}

void AnalyticsMonthlyEvent::OnMonthlyEventStepUnlocked(const Ref<MonthlyEvent>& monthlyEvent, int index) {
  // Within this class MonthlyEvent is an alias for the event type and hides the namespace of that
  // name, hence the full path.
  const auto season = engine::As<Ortavia::Velodash::MonthlyEvent::DefaultMonthlyEvent>(monthlyEvent);
  // An event of another type has no funnel id to read here, so it goes to a fixed funnel and
  // carries no pass_num.
  if (!season) return SendStep(NameOf(FunnelsIds::MthFirehorse), std::to_string(index));
  // pass_num tells apart the runs of a season that can be started again. It is read when this
  // handler runs, a frame after the unlock.
  SendStep(season->Config()->funnelId, std::to_string(index),
           {{"pass_num", engine::Preferences::Whole(season->EventActivationCountKey(), 1)}});
}
void AnalyticsMonthlyEvent::OnRestarted(const std::string& funnelId) {
  // Without clearing, the steps of the new run would count as told before and be dropped. An empty
  // id names no funnel and is skipped.
  if (!funnelId.empty()) _analyticsService->ClearFunnel(funnelId);
}
void AnalyticsMonthlyEvent::HandleMonthlyEventTokenDealUsed(const std::string& reason) {
  // Shares its event with the pickups on the track; the source tells them apart, as those say
  // "Race".
  Send(EventsIds::GotCollectable,
       {{"object_name", "monthly_event_collectable"}, {"source", "SupplyTimelimit"}, {"reason", reason}});
}
void AnalyticsMonthlyEvent::OnContentStatus(
    const Ortavia::Velodash::MonthlyEvent::MonthlyEventContentStatus& record) {
  Send(EventsIds::MonthlyEventContentStatus, {{"monthly_event_id", record.EventId},
                                              {"status", NameOf(record.Status)},
                                              {"size_bytes", record.SizeBytes}});
}
void AnalyticsMonthlyEvent::OnContentDownloadCompleted(
    const Ortavia::Velodash::MonthlyEvent::MonthlyEventContentDownloadCompleted& record) {
  Send(EventsIds::MonthlyEventContentDownloadCompleted, {{"monthly_event_id", record.EventId},
                                                         {"success", record.Success},
                                                         {"duration_seconds", record.DurationSeconds}});
}

// ---- What lies on the track ----

AnalyticsServiceCollectables::AnalyticsServiceCollectables(Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  // The waiting call holds its own reference to the collectable and its own copy of the data, so
  // both last until the next frame.
  HearLater<&AnalyticsServiceCollectables::HandleCollectableCollected>(
      The::EventManager()->EventCollectableCollected(), this);
}

void AnalyticsServiceCollectables::HandleCollectableCollected(const Ref<ICollectable>& collectable,
                                                              const Parameters& extendedData) {
  const std::string name = collectable->GetAnalyticsName();
  // A collectable without a name is left out of the reports.
  if (name.empty()) return;
  try {
    Parameters values{{"object_name", name}, {"source", "Race"}};
    for (const auto& [key, value] : extendedData) {
      // try_emplace keeps the value that is there and returns false for a known key. If
      // extendedData brings its own "source", for example, the exception drops the whole event
      // instead of sending it with one of the two values.
      if (!values.try_emplace(key, value).second) throw engine::ArgumentError(key + " is told already");
    }
    Send(EventsIds::GotCollectable, values);
  } catch (const std::exception& error) {
    // Errors end here, also those thrown by Send, so a failed report does not reach the caller.
    The::MiscLogger()->Error(std::string("Failed to send collectable analytics event: ") + error.what());
  }
}

}  // namespace Ortavia::Analytics::Velodash
