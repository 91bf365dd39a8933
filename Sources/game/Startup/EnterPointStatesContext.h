// What the states of the start-up share.
#pragma once

#include <string>
#include <vector>

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/game/Startup/AttRequestTracker.h"
#include "Sources/game/Startup/IInitializationProcess.h"

namespace Ortavia::Velodash {
class IPlayerSaveBarrier;
namespace Startup {
class PreloadingController;
}
}  // namespace Ortavia::Velodash

namespace RiruzuraVozav::MainFSM {

// EnterPoint makes one of these and hands it to the states it adds, except ReloadState, so a value
// set by one state can be read by those after it.
struct EnterPointStatesContext : engine::Object {
  using Logger = engine::Ref<Base::ILogger>;
  // Set by MakeLoggers before the first state is entered.
  Logger startupLogger, configsLogger, serverLogger, analyticsLogger, iapLogger, savesLogger, gpuTierLogger,
      liveopsLogger, hardSoftUpdateLogger, bundlesLogger;

  std::string appVersion;
  // EnterPoint overwrites this default with its own field.
  bool enableRemoteConfigs = true;
  engine::Ref<Ortavia::Velodash::Startup::PreloadingController> preloadingController;
  // EnterPoint itself; null once that has been destroyed.
  engine::Ref<Ortavia::Velodash::IPlayerSaveBarrier> playerSaveBarrier;

  PerformanceLogging::PerformanceLogger::Scope GameLoadingScope, WaitForLoadScope;
  AttRequestTracker AttRequest;
  std::vector<engine::Ref<Ortavia::Velodash::Startup::IInitializationProcess>> initializationProcesses;
  double WaitsForServerUntil = 0;  // in real time, whatever is still asked for then
  // EnterPoint::IsReachedPlayerSave answers with this flag.
  bool IsReachedPlayerSave = false;
  bool IsDebugUIShown = false;
};

}  // namespace RiruzuraVozav::MainFSM
