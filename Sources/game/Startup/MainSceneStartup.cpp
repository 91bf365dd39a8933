/*
 * Loads the main scene without entering it, enters it as a separate step, and then sets up the
 * first level, with a timing scope for each stage inside one for the whole. MainSceneLoadEnd is
 * raised after the scene was entered and before the level setup, so its listeners can't count on a
 * level yet. An exception from any stage ends in ReportStartupStop.
 */
#include "Sources/game/Startup/MainSceneStartup.h"

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Startup/StartupStates.h"
#include "engine/assets/Assets.h"

using RiruzuraVozav::PerformanceLogging::PerformanceLogger;
using Keys = RiruzuraVozav::PerformanceLogging::PerformanceLoggerKeys;

namespace Ortavia::Velodash::Startup {

engine::Task<> MainSceneStartup::Start(std::string mainSceneName) {
  try {
    auto whole = PerformanceLogger::Begin(Keys::MainSceneStartup);
    The::ApplicationEvents()->MainSceneLoadStart.Invoke();
    auto loading = PerformanceLogger::Begin(Keys::MainSceneLoading, Keys::MainSceneStartup);
    engine::Ref<engine::Scene> scene = co_await engine::Assets::LoadScene(mainSceneName, {.enter = false});
    // Ended by hand: it would otherwise last to the end of the try block and count activation and
    // setup as loading.
    loading.Dispose();
    {
      auto activation = PerformanceLogger::Begin(Keys::MainSceneActivation, Keys::MainSceneStartup);
      scene->Enter();
    }
    The::ApplicationEvents()->MainSceneLoadEnd.Invoke();
    auto setup = PerformanceLogger::Begin(Keys::MainSceneSetup, Keys::MainSceneStartup);
    The::LevelSetupUtility()->PerformInitialSetup();
  } catch (...) {
    RiruzuraVozav::MainFSM::ReportStartupStop("the main scene", std::current_exception());
  }
}

}  // namespace Ortavia::Velodash::Startup
