// Brings levels onto the screen, and starts their races.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

class BoostersStartScreenPreview;
class ViewTriggerHandler;

/// Reached as The::LevelSetupUtility().
class LevelSetupUtility final : public engine::Object {
 public:
  explicit LevelSetupUtility(engine::Ref<RiruzuraVozav::Base::ILogger> startupLogger);

  /// The first level after the start of the game. The window that covers the screen goes at its end.
  void PerformInitialSetup();
  /// Any later one, behind the window of level transitions.
  void PerformLevelTransition(bool setupCurrentLevelIndex, bool showInterstitial);
  /// There is a level, with the player's car on it.
  bool IsInitialLevelSetupCompleted() const { return isInitialLevelSetupCompleted_; }
  /// A level is there and none is on its way, so its race can start or runs. False while the game starts.
  static bool IsLevelReady();
  /// The start button. Nothing when a popup comes first.
  void StartupLevel();
  /// For who has no finger: no popup comes before the race.
  void StartupLevelAtOnce();

  // For the transition.
  void SetupLevelBeforeLoad();
  void SetupLevelAfterLoad();

 private:
  void ShowArrivalOfBoss();
  void OnAllLevelStartupActionsWasExecuted();

  const engine::Ref<RiruzuraVozav::Base::ILogger> _startupLogger, _transitionLogger;
  engine::Ref<ViewTriggerHandler> _viewTriggerHandler;
  engine::Ref<BoostersStartScreenPreview> boostersStartScreenPreview_;
  bool isInitialLevelSetupCompleted_ = false;
};

SERVICE(LevelSetupUtility, LevelSetupUtility);

}  // namespace Ortavia::Velodash
