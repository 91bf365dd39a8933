/*
 * Four services that report how the game runs on the device: frame rate and ping for each minute
 * of play, the resolved graphics quality, update popups and finished updates, and invulnerability.
 * They bind their handlers in their constructors and send through EventService. The frame-rate
 * service gathers between events: updates fill its sums, and a full minute sends and clears them.
 * The update service has a second entry, AnalyticServiceInitialized, which reports a version that
 * has just been installed.
 */
#include "Sources/Analytics/Services/DeviceServices.h"

#include <algorithm>

#include "Sources/game/Actors/Car/CarInvulnerability.h"
#include "Sources/game/Parameters/DeviceTierConfigs/DeviceTierResolver.h"
#include "Sources/game/PlayerProfile/GameParametersByDeviceTierConfigurator.h"
#include "Sources/game/PlayerProfile/PlayerSettings.h"
#include "Sources/game/Server/Login/UserLoginService.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Support/HardSoftUpdateService.h"
#include "engine/host/Screen.h"
#include "engine/host/Time.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"

using namespace Ortavia::Velodash;
using engine::NameOf;
using engine::Ref;
using RiruzuraVozav::Utilities::ServerPingUtility;

namespace Ortavia::Analytics::Velodash {

// ---- Pictures a second ----

AnalyticFPSService::AnalyticFPSService(Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticFPSService;
  listens_.To<&Self::HandleOnUpdate>(The::UpdateSender()->OnUpdate(), this);
  listens_.To<&Self::HandleAppPause>(The::AppLifecycleProvider()->OnAppPause(), this);
  listens_.To<&Self::HandlePingUpdated>(The::AccountEvents()->PingUpdated, this);
}

void AnalyticFPSService::HandleAppPause(bool isPaused) {
  isPaused_ = isPaused;
  // Marks the first update after a return, which HandleOnUpdate skips; going into a pause clears
  // the mark.
  isBack_ = !isPaused;
}

void AnalyticFPSService::HandleOnUpdate(float) {
  constexpr float SecondsInMinute = 60, mostFps = 240;
  if (isPaused_ || std::exchange(isBack_, false)) return;  // the first step back holds all of the pause
  const float step = engine::Time::UnscaledStep();
  _sendDelay += step;
  ++_frameCount;
  // A step of 0.02 adds 50. The cap keeps tiny steps from ruling the mean: 0.002 would add 500 but
  // adds 240, and a step of 0 adds 240 without a division.
  _fpsSum += step > 0 ? std::min(1 / step, mostFps) : mostFps;
  // Paused and skipped updates add nothing, so this is a minute of play, not of the clock.
  if (_sendDelay < SecondsInMinute) return;
  ++_currentMinute;
  _sendDelay = 0;
  // The mean of the rates of single frames, not frames over time: steps of 0.01 and 0.03 add 100
  // and 33.3 and average 66, though two frames in 0.04 seconds make 50. _frameCount is at least 1
  // here, as it was raised above.
  SendFpsEvent(int(std::exchange(_fpsSum, 0)) / std::exchange(_frameCount, 0));
}

void AnalyticFPSService::SendFpsEvent(int averageFps) {
  const auto configurator = The::GameParametersByDeviceTierConfigurator();
  // Leaves before the ping timestamp moves, so the next report still asks for the pings since the
  // last one sent.
  if (!configurator) return;
  const ServerPingUtility::Metrics ping = _serverPingUtility.GetMetricsAfter(_lastPingSendTimestamp);
  _lastPingSendTimestamp = ServerPingUtility::GetCurrentTimestampMs();
  // Filled by the call below as an out parameter; if it stays null, the comparison data goes out
  // empty.
  Ref<Startup::DeviceTierResolver> resolver;
  configurator->ResolveGpuGFlops(resolver);
  const Ref<PlayerSettings> settings = The::PlayerSettings();
  const Ref<UserLoginService> login = The::UserLoginService();
  Send(
      EventsIds::MinuteFps,
      {{"quality_settings",
        settings ? ParameterValue(NameOf(settings->SelectedGraphicsTierType())) : ParameterValue()},
       {"quality_settings_source", settings && settings->HasUserSelectedGraphicsTier() ? "user" : "resolver"},
       {"gpu_tier_compare_data", resolver ? resolver->ToText() : ""},
       {"playtime_minute", _currentMinute},
       {"average_fps", averageFps},
       {"target_fps", engine::Screen::FrameRateTarget()},
       {"auth_host", login && login->AuthHost() ? login->AuthHost()->Code : ""},
       {"game_server_host", login ? login->GameServerHost() : ""},
       {"ping_batch", ping.recordsCount},
       {"ping_median", ping.median},
       {"ping_min", ping.min},
       {"ping_max", ping.max}});
}

// ---- Graphics ----

AnalyticGraphicsQualityService::AnalyticGraphicsQualityService(Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  listens_.To<&AnalyticGraphicsQualityService::SendGraphicsQualityEvent>(
      The::ApplicationEvents()->GraphicsParametersResolved, this);
}
// Repeats are not filtered: an event goes out each time the parameters are resolved.
void AnalyticGraphicsQualityService::SendGraphicsQualityEvent(bool qualityDetermined,
                                                              EGraphicsTierType tierType) {
  Send(EventsIds::QualitySettingsStatus,
       {{"q_set_dtrd", qualityDetermined}, {"preset_quality_settings", NameOf(tierType)}});
}

// ---- Updates ----

AnalyticHardSoftUpdateService::AnalyticHardSoftUpdateService(Ref<IAnalyticsService> analyticsService,
                                                             std::string clientVersion)
    : EventService(std::move(analyticsService)), _clientVersion(std::move(clientVersion)) {
  using Self = AnalyticHardSoftUpdateService;
  const Ref<HardSoftUpdateService> updates = The::HardSoftUpdateService();
  // Without the update service nothing is hooked up, and no popup is reported.
  if (!updates) return;
  listens_.To<&Self::HandleHardSoftUpdateOnStartedUpdatePopup>(updates->OnShownUpdatePopup, this);
  listens_.To<&Self::HandleHardSoftUpdateOnFinishedUpdatePopup>(updates->OnClosedUpdatePopup, this);
}

void AnalyticHardSoftUpdateService::AnalyticServiceInitialized() {
  const Ref<HardSoftUpdateService> updates = The::HardSoftUpdateService();
  // A request can only come from updates, so past the test below updates is not null either.
  const Ref<IAnalyticsUpdateRequestData> request = updates ? updates->AnalyticsUpdateRequestData() : nullptr;
  if (!request || !request->IsApplicationJustUpdated(_clientVersion)) return;
  request->RegisterApplicationJustUpdated(_clientVersion);
  updates->AnalyticsModifiedUpdateRequest();
  // Whole days only: a delay of 2.9 days is sent as 2. The popup events send 0 here.
  Report(request->UpdateType(), int(request->UpdateDelay().TotalDays()), "updated");
}

void AnalyticHardSoftUpdateService::HandleHardSoftUpdateOnStartedUpdatePopup(EHardSoftUpdateType type) {
  Report(type, 0, "shown");
}
void AnalyticHardSoftUpdateService::HandleHardSoftUpdateOnFinishedUpdatePopup(EHardSoftUpdateType type,
                                                                              bool result) {
  // A popup closed with false sends nothing more, so its "shown" event stands alone.
  if (result) Report(type, 0, "attempt_update");
}
void AnalyticHardSoftUpdateService::Report(EHardSoftUpdateType type, int days, const char* status) const {
  Send(EventsIds::UpdateInfo, {{"update_type", NameOf(type)}, {"update_day", days}, {"status", status}});
}

// ---- After a crash ----

AnalyticInvulnerabilityService::AnalyticInvulnerabilityService(Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  HearLater<&AnalyticInvulnerabilityService::OnInvulnerabilityEvent>(
      The::EventManager()->Bus().Of<InvulnerabilityAnalyticsEvent>(), this);
}
// Action, reason and duration come from the record; type is the same constant in every event.
void AnalyticInvulnerabilityService::OnInvulnerabilityEvent(const InvulnerabilityAnalyticsEvent& record) {
  Send(EventsIds::Invincibility, {{"action", record.Action},
                                  {"reason", record.Reason},
                                  {"type", TypeDefaultDeath},
                                  {"duration", record.Duration}});
}

}  // namespace Ortavia::Analytics::Velodash
