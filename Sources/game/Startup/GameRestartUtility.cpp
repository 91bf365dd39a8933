/*
 * Restarts the game with new profiles behind the level transition window. RestartTheGame packs the
 * profiles and the callback into a Restart and hands the window a function that runs it. That task
 * clears the level and the windows, rebuilds the managers around the new profiles, announces the
 * restart, calls back and moves on to a level. A weak reference to the current Restart lets one
 * run at a time.
 */
#include "Sources/game/Startup/GameRestartUtility.h"

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/UI/Windows/Base/LevelTransitionWindowUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using engine::Ref;
using engine::Task;
using Ortavia::Analytics::Velodash::AnalyticPlayerProfile;
using RiruzuraVozav::Base::Log;

namespace Ortavia::Velodash::Startup {

/// What one restart needs. It lives until the restart has ended, or the window has dropped it.
struct Restart final : engine::Object {
  Ref<PlayerProfile> playerProfile;
  Ref<AnalyticPlayerProfile> analyticPlayerProfile;
  engine::Action<> completionCallback;

  Task<> RunGameRestartAsync();
};
// Weak, so it doesn't prolong a restart: once the last owner lets go, Lock() gives null and the
// next restart may begin.
static engine::Static<engine::Weak<Restart>> running;

void GameRestartUtility::RestartTheGame(Ref<PlayerProfile> newPlayerProfile,
                                        Ref<AnalyticPlayerProfile> newAnalyticPlayerProfile,
                                        engine::Action<> completionCallback) {
  // A refused call returns without running its completionCallback.
  if (running->Lock()) return Log::Warning("a restart runs already, this one is refused");
  Ref<Restart> restart = engine::New<Restart>();
  restart->playerProfile = std::move(newPlayerProfile);
  restart->analyticPlayerProfile = std::move(newAnalyticPlayerProfile);
  restart->completionCallback = std::move(completionCallback);
  *running = restart;
  auto parameters = engine::New<LevelTransitionWindowUI::Parameters>();
  // The capture keeps the Restart alive for as long as the window keeps this function. The
  // coroutine needs that, since it holds just a plain this across its wait.
  parameters->AsyncOperation = [restart] { return restart->RunGameRestartAsync(); };
  LevelTransitionWindowUI::Current()->Show(parameters);
}

// Runs while the old managers still exist, before Dispose takes them away.
static void ClearTheGame() {
  Level::ClearCurrentLevelIfAny();
  The::InputController()->SetIdleInputModule();
  UIController& windows = *The::UIController();
  windows.ClearOpenedScreensHistory();
  windows.Popups().ClearPopupsQueue(false);
  windows.HideAllActiveWindows(false);
  GameUtils::DisableAllActiveCars();
}

Task<> Restart::RunGameRestartAsync() {
  constexpr double LevelContentDownloadWaitTime = 3;  // seconds, whether it is there by then or not
  Log::Print("<color=orange><size=16>GAME RESTART PROCESS START</size></color>");
  ClearTheGame();
  // The order matters: the old managers go before their profiles are replaced, the new ones are
  // created from the new profiles, and the listeners hear of it when these are in place.
  ProfileManagers::Dispose();
  ProfileManagers::ReplaceProfiles(playerProfile, analyticPlayerProfile);
  ProfileManagers::Create();
  ProfileManagers::Announce(The::ApplicationEvents()->GameRestarted);
  // Without a download under way there is no wait at all; with one, the full 3 seconds pass even
  // if it finishes sooner.
  if (LevelContentDownloadManager::Instance()->IsRegularOrBossLevelBeingDownloaded())
    co_await engine::Delay(LevelContentDownloadWaitTime);
  // The caller is told once the managers stand and before the transition to the level is started.
  completionCallback();
  The::LevelSetupUtility()->PerformLevelTransition(true, false);
}

}  // namespace Ortavia::Velodash::Startup
