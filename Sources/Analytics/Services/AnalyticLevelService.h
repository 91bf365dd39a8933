// Levels from their download to their end, with all that happened to the player's car.
#pragma once

#include <optional>

#include "Sources/Analytics/Services/EventService.h"
#include "Sources/game/Level/StartingLevelInfo.h"
#include "Sources/game/Services/Events/DownloadEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "engine/core/Map.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {
class CarActor;
class LevelConfig;
struct CarCrashData;
}  // namespace Ortavia::Velodash

namespace Ortavia::Analytics::Velodash {

/// A level that is left or begun anew has no end, and nothing that happens afterwards is counted.
class AnalyticLevelService final : public EventService {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;
  AnalyticLevelService(engine::Ref<ILogger> logger, engine::Ref<IAnalyticsService> analyticsService);
  void Dispose() override;

 private:
  using BundleLoadError = RiruzuraVozav::Bundles::BundleLoadError;
  using Car = engine::Ref<Ortavia::Velodash::CarActor>;
  using LevelConfig = engine::Ref<Ortavia::Velodash::LevelConfig>;
  using StartingLevelInfo = Ortavia::Velodash::StartingLevelInfo;

  struct AnalyticLevelDownloadData {
    int downloadAttempts = 0;
    double lastDownloadStartTime = 0;  // real; 0 before the first
  };
  /// Times are unscaled ones of the game.
  struct AnalyticLevelLifetimeData {
    StartingLevelInfo levelInfo;
    int requirementsCount = 0, requirementsHit = 0;  // the targets of a mission
    std::string levelName, carName;
    int attempt = 0;
    double levelStartTime = 0;
    int fallCount = 0, obstacleHitCount = 0, destroyedObstacleCount = 0, carCollidesWithCar = 0, place = 0;
    double firstAICarFinishTime = 0, playerFinishTime = 0;  // 0 until then
    int shieldSpent = 0, nitroSpent = 0;                    // how often
  };

  // ---- On the way to a level ----
  void HandleLevelContentDownloadStarting(const std::string& levelName);
  void HandleLevelContentDownloadCompleted(const std::string& levelName);
  void HandleLevelContentDownloadFailed(const std::string& levelName, const BundleLoadError& error);
  void HandleLevelContentBecameAvailable(const std::string& levelName);
  /// Seconds since its start, which count in the sum of them all.
  float EndDownload(const std::string& levelName);
  void SendDownload(const std::string& levelName, int attempt, const char* status,
                    const ParameterValue& successfulTime, const std::string& error = {}) const;
  void HandleLevelTransitionStarting();
  void HandleLevelTransitionCompleted();

  // ---- The level ----
  void HandleLevelStarting(const StartingLevelInfo& info);
  void HandleSpecialLevelStarting(const StartingLevelInfo& info);
  void Start(const StartingLevelInfo& info, const LevelConfig& level, int requirementsCount);
  void HandleLevelCompleted(bool successfully);
  void HandleLevelCleared();
  void CountInProfile(const AnalyticLevelLifetimeData& level, bool successfully);
  void HandleBossFailedAction(bool retry);

  void HandleBoosterChargeSpent(Ortavia::Velodash::EBoosterType type, int, int);
  void HandleCarCollidedWithCar(const Car& car);
  void HandleCarCollidedWithObstacle(const Car& car, bool isLethal);
  void HandleCarCrashed(const Car& car, const Ortavia::Velodash::CarCrashData& crash);
  void HandlePlayerCarPlaceChanged(int place);
  void HandleCarFinished(const Car& car);
  void HandleTargetDestroyed();

  const engine::Ref<ILogger> _logger;
  std::optional<AnalyticLevelLifetimeData> _levelLifetimeData;
  bool isRunning_ = false;
  engine::CancelSource _cancellationToken;  // of what measures the level's speed
  engine::Map<std::string, AnalyticLevelDownloadData> _levelDownloadDatas;
  engine::Map<std::string, int> _levelLoadCount;
  double _loadingTime = 0;  // real time at the start of the last transition
};

}  // namespace Ortavia::Analytics::Velodash
