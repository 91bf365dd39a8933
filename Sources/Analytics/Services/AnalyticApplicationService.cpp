/*
 * Reports sessions, start-up, cloud saves, variant tests, purchases, special missions and
 * boosters. The constructor subscribes to the game's events and then opens the first session;
 * after that a pause ends a session and a resume starts one. Most of the state lives in the shared
 * player profile, which the handlers change and then save on pause, loss of focus, quit and a
 * cleared level. OnEventSent keeps the event count and the funnel reports up to date there, and
 * OnProfileFromCloud reads those reports back when a save arrives from the cloud.
 */
#include "Sources/Analytics/Services/AnalyticApplicationService.h"

#include <algorithm>

#include "Sources/Analytics/AnalyticNameExtension.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/ProgressionMechanics/Store/IAPProductDefinition.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SoftNotifications/SoftNotificationsManager.h"
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/Support/GDPRService.h"
#include "engine/core/DateTime.h"
#include "engine/host/Time.h"
#include "engine/json/General.h"
#include "engine/sdk/CrashReports.h"
#include "engine/sdk/Purchases.h"

using engine::Ref;
using namespace Ortavia::Velodash;
using RiruzuraVozav::AnalyticService::EventSendingInfo;
using RiruzuraVozav::AnalyticService::EventType;
using RiruzuraVozav::AnalyticService::FunnelCompletionReport;

namespace Ortavia::Analytics::Velodash {

AnalyticApplicationService::AnalyticApplicationService(Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticApplicationService;
  auto& lifecycle = *The::AppLifecycleProvider();
  listens_.To<&Self::OnQuit>(lifecycle.OnAppQuit(), this);
  listens_.To<&Self::OnFocus>(lifecycle.OnAppFocus(), this);
  listens_.To<&Self::OnPause>(lifecycle.OnAppPause(), this);
  listens_.To<&Self::OnLoadingEnd>(The::ApplicationEvents()->GameLoadingEnd, this);
  // Subscribed before the SessionStart at the end of the constructor, so that event can be counted
  // too.
  listens_.To<&Self::OnEventSent>(_analyticsService->OnEventSent(), this);

  // The configs service may be absent. Test changes then go unheard, but the rest still works.
  if (The::ProjectConfigsService()) {
    listens_.To<&Self::OnAbTestChanged>(The::ProjectConfigsService()->OnAbTestChanged, this);
  }
  listens_.To<&Self::OnCloudSaveStatus>(The::AccountEvents()->CloudSaveStatusChanged, this);
  listens_.To<&Self::OnProfileFromCloud>(The::AccountEvents()->PlayerProfileSetFromCloud, this);
  listens_.To<&Self::OnPrePurchase>(The::StoreEvents()->StoreProductPrePurchase, this);
  listens_.To<&Self::OnPurchased>(The::StoreEvents()->StoreValidatedProductPurchased, this);

  LevelEvents& levels = *The::LevelEvents();
  listens_.To<&Self::OnMissionAvailable>(levels.SpecialLevelBecameAvailable, this);
  listens_.To<&Self::OnMissionRewarded>(levels.SpecialLevelRewardReceived, this);
  listens_.To<&Self::OnCarCrashed>(The::RaceEvents()->CarCrashed, this);
  listens_.To<&Self::OnLevelCleared>(levels.LevelCleared, this);
  listens_.To<&Self::OnBonusMeter>(levels.LevelCompletedBonusMeterClicked, this);
  listens_.To<&Self::OnBoosterActivated>(The::LiveEvents()->MonthlyEventBoosterActivated, this);
  listens_.To<&Self::OnBoosterDeactivated>(The::LiveEvents()->MonthlyEventBoosterDeactivated, this);

  // Comes last, when the listeners are in place. The trigger is whatever the profile holds at this
  // moment.
  Send(EventsIds::SessionStart, {{"trigger", Profile().SessionTrigger}});
}

// ---- Sessions ----

void AnalyticApplicationService::OnPause(bool isPaused) {
  // A reference, so the assignments below change the profile itself. A trigger of "launch" turns
  // into "hide" at the first pause. One set to "ad" is kept through the pause, so both the end and
  // the next start say "ad".
  std::string& trigger = Profile().SessionTrigger;
  if (isPaused) {
    if (trigger == "launch") trigger = "hide";
    Send(EventsIds::SessionEnd, {{"trigger", trigger}});
    AnalyticPlayerProfile::Save();
    return;
  }
  Parameters values{{"trigger", trigger}};
  if (The::SoftNotificationsManager()) {
    // Added only if the manager exists, so a missing status means unknown, while 0 means not
    // granted.
    values.try_emplace("notification_status",
                       int(The::SoftNotificationsManager()->IsNotificationsPermissionGranted()));
  }
  Send(EventsIds::SessionStart, values);
  // Reset after the start is sent, so the next pause counts as an ordinary "hide" unless something
  // sets another trigger meanwhile.
  trigger = "hide";
}
// Only the loss of focus matters. It saves but doesn't end the session, which is left to OnPause.
void AnalyticApplicationService::OnFocus(bool hasFocus) {
  if (!hasFocus) AnalyticPlayerProfile::Save();
}
// The "quit" goes into the event only; the trigger in the profile stays as it was.
void AnalyticApplicationService::OnQuit() {
  Send(EventsIds::SessionEnd, {{"trigger", "quit"}});
  AnalyticPlayerProfile::Save();
}

void AnalyticApplicationService::OnLoadingEnd() {
  Send(EventsIds::AppLoading,
       {{"load_time", float(engine::Time::Real())},
        {"load_number", ++Profile().gameStartCount},
        {"cdn_levels_flag", LevelContentDownloadManager::Instance()->IsAllLevelsContentAreDownloaded()}});
}

// Every event reported here raises EventID, whichever service sent it. The rest is for funnel
// events alone, recognised by the name of their enum value.
void AnalyticApplicationService::OnEventSent(const EventSendingInfo& info) {
  AnalyticPlayerProfile& profile = Profile();
  ++profile.EventID;
  if (info.EventId != engine::NameOf(EventsIds::Funnel)) return;
  // The step_time parameter is measured from this moment, in play time.
  profile.funnelEventSendTime = float(profile.totalPlayTime);
  // Stored as text in the profile, so the finished funnels travel with the save and
  // OnProfileFromCloud can apply them on another device.
  profile.funnelReports = engine::json::Write(_analyticsService->GetFunnelsReport());
}

// ---- Configs, saves, purchases ----

void AnalyticApplicationService::OnAbTestChanged(const std::optional<AbTestInfo>& before,
                                                 const std::optional<AbTestInfo>& after) {
  // Pointers spare copying the optionals. The old test comes first, so a move from one test to
  // another sends "finished" and then "started". An absent or empty side is skipped, so a first
  // test sends only "started".
  for (const auto& [status, test] : {std::pair("finished", &before), std::pair("started", &after)}) {
    if (!*test || (*test)->IsEmpty()) continue;
    Send(EventsIds::ABTest, {{"status", status}, {"test", (*test)->AbTest}, {"group", (*test)->AbGroup}});
  }
}

void AnalyticApplicationService::OnCloudSaveStatus(const std::string& status) {
  const double now = Profile().totalPlayTime;
  // Time since the previous status, in play time. Statuses at 50 and 80 send -1 and then 30, where
  // -1 says there was none before.
  Send(EventsIds::CloudSaveMigration,
       {{"step_id", status},
        {"step_time", cloudSaveStatusTime_ > 0 ? float(now - cloudSaveStatusTime_) : -1.0f}});
  cloudSaveStatusTime_ = now;
}

/// What was told on another device isn't told again.
void AnalyticApplicationService::OnProfileFromCloud() {
  if (Profile().funnelReports.empty()) return;
  std::vector<FunnelCompletionReport> reports;
  try {
    reports = engine::json::Read<std::vector<FunnelCompletionReport>>(Profile().funnelReports);
  } catch (const engine::json::Error& error) {
    // A damaged report costs only a warning. Nothing has been applied yet, so no funnel is left
    // half done.
    return engine::LogWarning("the funnels of a save can't be read: " + error.Message());
  }
  for (const FunnelCompletionReport& report : reports) {
    // Caught inside the loop, so one report that can't be applied doesn't stop those after it.
    try {
      _analyticsService->ApplyFunnelCompletionReport(report);
    } catch (const RiruzuraVozav::AnalyticService::AnalyticsServiceException& error) {
      engine::LogWarning(error.Message());  // a newer game has it
    }
  }
}

void AnalyticApplicationService::OnPrePurchase(const Ref<IAPProductDefinition>& product) {
  // A null product is ignored, as there is no id to send.
  if (product) Send(EventsIds::InAppClick, {{"product_id", product->Id()}});
}
void AnalyticApplicationService::OnPurchased(const engine::sdk::SoldProduct& product,
                                             const std::string& orderId) {
  // Counted in the profile even without consent, which is needed only for the log entry below.
  ++Profile().purchaseCounter;
  if (!GDPRService::HasConsent()) return;
  engine::sdk::CrashReports::Current().LogEvent("purchase", {{"orderId", orderId},
                                                             {"price", double(product.price)},
                                                             {"productId", product.id},
                                                             {"currencyCode", product.currency}});
}

// ---- Levels ----

void AnalyticApplicationService::OnMissionAvailable(int levelId) {
  std::vector<SpecialMissionData>& missions = Profile().specialMissionDatas;
  auto mission = std::ranges::find(missions, levelId, &SpecialMissionData::levelID);
  // The search ended at end(), so this appends. The iterator that insert returns must be kept,
  // because growth of the vector can invalidate the old one.
  if (mission == missions.end()) mission = missions.insert(mission, {.levelID = levelId});
  // A mission already known gets a new start time instead of a second entry. This is done even if
  // no config is found, as only the event needs the name.
  mission->startTime = float(Profile().totalPlayTime);
  if (auto config = The::SpecialLevelsConfig()->GetByID(levelId)) {
    Send(EventsIds::QuestAction,
         {{"quest_name", config->Name()}, {"status", "Start"}, {"quest_time", 0}, {"reward", ""}});
  }
}
void AnalyticApplicationService::OnMissionRewarded(int levelId, const RewardItem& reward) {
  const std::vector<SpecialMissionData>& missions = Profile().specialMissionDatas;
  const auto mission = std::ranges::find(missions, levelId, &SpecialMissionData::levelID);
  // Without a recorded start there is no time to measure, so no event is sent. A mission started
  // at 100 and rewarded at 160 reports 60.
  if (mission == missions.end()) return;
  if (auto config = The::SpecialLevelsConfig()->GetByID(levelId)) {
    Send(EventsIds::QuestAction, {{"quest_name", config->Name()},
                                  {"status", "Complete"},
                                  {"quest_time", float(Profile().totalPlayTime - mission->startTime)},
                                  {"reward", AnalyticNameExtension::ToAnalyticName(reward)}});
  }
}

void AnalyticApplicationService::OnCarCrashed(const Ref<CarActor>& car, const CarCrashData&) {
  // Adds 1 if the crashed car is the player's current one and 0 for any other car.
  Profile().crashCount += car == PlayerCarActor::Current();
}
// The count thus covers the crashes since the last cleared level. It is reset before the save, so
// the old number doesn't come back after a restart.
void AnalyticApplicationService::OnLevelCleared() {
  Profile().crashCount = 0;
  AnalyticPlayerProfile::Save();
}
void AnalyticApplicationService::OnBonusMeter(float multiplier) {
  Send(EventsIds::ResultsBonusMeter, {{"rate", multiplier}});
}

// Builds the values for both booster handlers. They send the same event id, so only operation
// tells them apart: 1 for on, 0 for off. The time is the device's local time, and 15 minutes
// become "15m".
static EventService::Parameters Booster(bool isActivated, int minutes, const std::string& name,
                                        const std::string& source) {
  const std::string now = engine::Time::UtcNow().ToLocal().ToText("yyyy-MM-dd HH:mm");
  return {{"operation", int(isActivated)},
          {"power", 2},
          {"activated_at", "'" + now + "'"},
          {"active_time", std::to_string(minutes) + "m"},
          {"boost_name", name},
          {"source", source}};
}
void AnalyticApplicationService::OnBoosterActivated(int minutes, const std::string& name,
                                                    const std::string& source) {
  Send(EventsIds::BoosterActivated, Booster(true, minutes, name, source));
}
void AnalyticApplicationService::OnBoosterDeactivated(int minutes, const std::string& name,
                                                      const std::string& source) {
  Send(EventsIds::BoosterActivated, Booster(false, minutes, name, source));
}

}  // namespace Ortavia::Analytics::Velodash
