// Brings levels onto the screen, and starts their races.
#pragma once

#include "engine/core/Object.h"
#include "engine/tasks/Task.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

class ViewTriggerHandler;

class LevelSetupUtility final : public engine::Object {
 public:
  explicit LevelSetupUtility(engine::Ref<RiruzuraVozav::Base::ILogger> startupLogger)
      : _startupLogger(std::move(startupLogger)) {}

  /// The first level after the start.
  void PerformInitialSetup();
  /// There is a level, with the player's car on it.
  bool IsInitialLevelSetupCompleted() const { return isInitialLevelSetupCompleted_; }
  /// The start button. Nothing when a popup comes first.
  void StartupLevel();

 private:
  void SetupLevelAfterLoad();
  void OnCompleted();

  const engine::Ref<RiruzuraVozav::Base::ILogger> _startupLogger;
  engine::Ref<ViewTriggerHandler> _viewTriggerHandler;
  bool isInitialLevelSetupCompleted_ = false;
};

}  // namespace Ortavia::Velodash
