/*
 * Times the stages of login and cloud saves and sends them as ServerConnect events. The
 * constructor binds the signals of both services to handlers, most of which get their stage as a
 * template argument. A start only stores the clock in _timings; the matching finish stores its own
 * time, takes the difference from the stage before it and sends. Maintenance goes past _timings
 * and sends at once, and a client login that succeeded with a profile sends a UserProfile event
 * first.
 */
#include "Sources/Analytics/Services/AnalyticServerConnectionService.h"

#include <algorithm>

#include "Sources/NetClient/PlayerProfileModel.h"
#include "Sources/game/CloudSaves/CloudSavesService.h"
#include "Sources/game/Server/Login/UserLoginService.h"
#include "Sources/game/Services/The.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"

using namespace Ortavia::Velodash;

namespace Ortavia::Analytics::Velodash {

AnalyticServerConnectionService::AnalyticServerConnectionService(
    engine::Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticServerConnectionService;
  using enum EStage;
  using Login = UserLoginService;
  using Saves = CloudSavesService;
  listens_.To<&Self::Begin<UserLogin_AuthStart>>(Login::OnAuthStarted(), this);
  // The finishes bound to EndAttempt pass on an attempt number; those that go through End send -1
  // in its place.
  listens_.To<&Self::EndAttempt<UserLogin_AuthFinish>>(Login::OnAuthFinished(), this);
  listens_.To<&Self::Begin<UserLogin_ServerCheckStart>>(Login::OnServerCheckStarted(), this);
  listens_.To<&Self::OnServerCheckMaintenance>(Login::OnServerCheckMaintenance(), this);
  listens_.To<&Self::EndAttempt<UserLogin_ServerCheckFinish>>(Login::OnServerCheckFinished(), this);
  listens_.To<&Self::Begin<UserLogin_ClientLoginStart>>(Login::OnClientLoginStarted(), this);
  listens_.To<&Self::OnClientLoginFinished>(Login::OnClientLoginFinished(), this);
  listens_.To<&Self::Begin<CloudSave_DownloadUserDataStart>>(Saves::OnDownloadUserDataStarted(), this);
  listens_.To<&Self::End<CloudSave_DownloadUserDataFinish>>(Saves::OnDownloadUserDataFinished(), this);
  listens_.To<&Self::Begin<CloudSave_UploadUserDataStart>>(Saves::OnUploadUserDataStarted(), this);
  listens_.To<&Self::End<CloudSave_UploadUserDataFinish>>(Saves::OnUploadUserDataFinished(), this);
}

// The constructor already calls this to set _startupTime, so The::TimeWatcher() must be there
// before the service is made.
float AnalyticServerConnectionService::Now() { return The::TimeWatcher()->UnscaledTimeWithoutPause(); }
static float ClampTime(float seconds) { return std::clamp(seconds, 0.f, 99999.f); }

// stage_time holds the seconds that remain here, not a duration, and is not clamped. _timings
// stays untouched, so a ServerCheckFinish after it still measures from ServerCheckStart.
void AnalyticServerConnectionService::OnServerCheckMaintenance(float remainingSeconds) {
  Send(EStage::UserLogin_ServerCheckMaintenance, EStatus::Ok, remainingSeconds, -1);
}

// A login that failed, or one without a profile, skips UserProfile and sends the finish alone.
void AnalyticServerConnectionService::OnClientLoginFinished(bool success) {
  const engine::Ref<UserLoginService> login = The::UserLoginService();
  if (const auto profile = success && login ? login->PlayerProfileModel() : nullptr)
    EventService::Send(EventsIds::UserProfile, {{"cspid", profile->AccountId}});
  End<EStage::UserLogin_ClientLoginFinish>(success);
}

void AnalyticServerConnectionService::SendServerConnectEvent(EStage stage, bool success, EStage previousStage,
                                                             int attemptId) {
  // A start stored at 12.0 and a finish at 14.5 send a stage_time of 2.5.
  const float now = _timings[stage] = Now();
  Send(stage, success ? EStatus::Ok : EStatus::Failed, ClampTime(now - _timings[previousStage]), attemptId);
}

void AnalyticServerConnectionService::Send(EStage stage, EStatus status, float stageTime,
                                           int attemptId) const {
  const engine::Ref<UserLoginService> login = The::UserLoginService();
  EventService::Send(EventsIds::ServerConnect,
                     {{"startup_offset_time", ClampTime(Now() - _startupTime)},
                      {"stage_time", stageTime},
                      {"attempt_id", attemptId},
                      {"stage", engine::NameOf(stage)},
                      {"status", engine::NameOf(status)},
                      {"auth_host", login && login->AuthHost() ? login->AuthHost()->Code : ""},
                      {"game_server_host", login ? login->GameServerHost() : ""}});
}

}  // namespace Ortavia::Analytics::Velodash
