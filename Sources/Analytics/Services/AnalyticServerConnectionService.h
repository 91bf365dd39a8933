// How long each step of the way to the server takes, and whether it succeeds.
#pragma once

#include <map>

#include "Sources/Analytics/Services/EventService.h"

namespace Ortavia::Analytics::Velodash {

class AnalyticServerConnectionService final : public EventService {
 public:
  enum class EStage : int {
    UserLogin_AuthStart = 0,
    UserLogin_AuthFinish = 1,
    UserLogin_ServerCheckStart = 2,
    UserLogin_ServerCheckFinish = 3,
    UserLogin_ServerCheckMaintenance = 4,
    UserLogin_ClientLoginStart = 5,
    UserLogin_ClientLoginFinish = 6,
    CloudSave_DownloadUserDataStart = 7,
    CloudSave_DownloadUserDataFinish = 8,
    CloudSave_UploadUserDataStart = 9,
    CloudSave_UploadUserDataFinish = 10,
  };
  enum class EStatus : int { Ok = 0, Failed = 1 };

  explicit AnalyticServerConnectionService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  template <EStage stage>
  void Begin() {
    _timings[stage] = Now();
  }
  /// Each finish follows its start in the list above.
  template <EStage stage>
  void End(bool success) {
    EndAttempt<stage>(success, -1);
  }
  template <EStage stage>
  void EndAttempt(bool success, int attemptId) {
    SendServerConnectEvent(stage, success, EStage(int(stage) - 1), attemptId);
  }
  void OnServerCheckMaintenance(float remainingSeconds);
  void OnClientLoginFinished(bool success);
  void SendServerConnectEvent(EStage stage, bool success, EStage previousStage, int attemptId);
  void Send(EStage stage, EStatus status, float stageTime, int attemptId) const;
  static float Now();

  std::map<EStage, float> _timings;  // when each began or ended last
  const float _startupTime = Now();
};

}  // namespace Ortavia::Analytics::Velodash
