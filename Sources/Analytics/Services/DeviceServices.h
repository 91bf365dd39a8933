// How the game runs on the device, and whether the player keeps it up to date.
#pragma once

#include "Sources/Analytics/Services/EventService.h"
#include "Sources/Common/Network/ServerPingUtility.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"

namespace Ortavia::Velodash {
enum class EHardSoftUpdateType : int;
struct InvulnerabilityAnalyticsEvent;
}  // namespace Ortavia::Velodash

namespace Ortavia::Analytics::Velodash {

/// Pictures a second and the way to the server, once a minute of play.
class AnalyticFPSService final : public EventService {
 public:
  explicit AnalyticFPSService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  void HandleOnUpdate(float);
  void HandleAppPause(bool isPaused);
  void HandlePingUpdated(int64_t milliseconds) { _serverPingUtility.Add(milliseconds); }
  void SendFpsEvent(int averageFps);

  RiruzuraVozav::Utilities::ServerPingUtility _serverPingUtility;
  int64_t _lastPingSendTimestamp = 0;
  int _currentMinute = 0, _frameCount = 0;
  float _sendDelay = 0;  // seconds of this minute so far
  double _fpsSum = 0;
  bool isPaused_ = false, isBack_ = false;
};

class AnalyticGraphicsQualityService final : public EventService {
 public:
  explicit AnalyticGraphicsQualityService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  void SendGraphicsQualityEvent(bool qualityDetermined, Ortavia::Velodash::EGraphicsTierType tierType);
};

/// What becomes of requests to update the game.
class AnalyticHardSoftUpdateService final : public EventService {
 public:
  AnalyticHardSoftUpdateService(engine::Ref<IAnalyticsService> analyticsService, std::string clientVersion);
  /// Tells of an update since the last start.
  void AnalyticServiceInitialized();

 private:
  using EHardSoftUpdateType = Ortavia::Velodash::EHardSoftUpdateType;
  void HandleHardSoftUpdateOnStartedUpdatePopup(EHardSoftUpdateType type);
  void HandleHardSoftUpdateOnFinishedUpdatePopup(EHardSoftUpdateType type, bool result);
  void Report(EHardSoftUpdateType type, int days, const char* status) const;

  const std::string _clientVersion;
};

class AnalyticInvulnerabilityService final : public EventService {
 public:
  static constexpr const char* TypeDefaultDeath = "default_death";

  explicit AnalyticInvulnerabilityService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  void OnInvulnerabilityEvent(const Ortavia::Velodash::InvulnerabilityAnalyticsEvent& record);
};

}  // namespace Ortavia::Analytics::Velodash
