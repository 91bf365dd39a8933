// The steps of the start-up. What each does stands in the sources beside this, in their order.
#pragma once

#include "Sources/game/Startup/EnterPointStatesContext.h"
#include "Sources/game/Startup/FSMKey.h"
#include "Sources/game/Startup/StateMachine.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::MainFSM {

// What nearly every state uses.
using engine::New;
using engine::Ref;
using engine::Task;
using PerformanceLogging::PerformanceLogger;
using Keys = PerformanceLogging::PerformanceLoggerKeys;

/// Says where the start-up came to its end before time, to the player too; then the game ends.
void ReportStartupStop(std::string_view place, const std::exception_ptr& error);

/// Runs to its end, and then the next state follows. An error stops the start-up here.
class StartupState : public BaseFSMState {
 public:
  StartupState(StateMachine& stateMachine, int nextDefaultState, Ref<EnterPointStatesContext> context)
      : BaseFSMState(stateMachine, nextDefaultState), context_(std::move(context)) {}
  void Enter() final { RunToEnd().Forget(); }

 protected:
  virtual Task<> Run() = 0;
  virtual std::string_view Name() const = 0;
  EnterPointStatesContext& Context() const { return *context_; }

 private:
  Task<> RunToEnd();
  const Ref<EnterPointStatesContext> context_;
};

#define STARTUP_STATE(State)                                  \
  class State final : public StartupState {                   \
   public:                                                    \
    using StartupState::StartupState;                         \
    int StateID() const override { return FSMKey::State; }    \
                                                              \
   private:                                                   \
    Task<> Run() override;                                    \
    std::string_view Name() const override { return #State; } \
  }
STARTUP_STATE(StartState);
STARTUP_STATE(InitializeInfrastructureState);
STARTUP_STATE(FirstSdkInitializationState);
STARTUP_STATE(LoadTMPSettingsState);
STARTUP_STATE(StartPreloadingState);
STARTUP_STATE(ConfigsPreloadingState);
STARTUP_STATE(EarlyConfigsServicesCreationState);
STARTUP_STATE(LoadLocalizationState);
STARTUP_STATE(PlayerProfileLoadState);
STARTUP_STATE(ServicesCreationState);
STARTUP_STATE(AnalyticsCreationState);
STARTUP_STATE(ConsentFlowInitializationState);
STARTUP_STATE(ATTInitializationState);
STARTUP_STATE(RemoteConfigsInitializationState);
STARTUP_STATE(AbTestResolveState);
STARTUP_STATE(BundlesServiceInitializationState);
STARTUP_STATE(BundlesHardLoadingState);
STARTUP_STATE(GameServicesCreationState);
STARTUP_STATE(LiveOpsServicesCreationState);
STARTUP_STATE(NotificationIntentInitializationState);
STARTUP_STATE(PlayerSaveValidationState);
STARTUP_STATE(LevelContentDownloadManagerInitializationState);
STARTUP_STATE(GameManagersCreationState);
STARTUP_STATE(BundlesSoftLoadingState);
STARTUP_STATE(DebugUIInitializationState);
STARTUP_STATE(MainSceneStartupState);
#undef STARTUP_STATE

/// Loads the active scene anew. Nobody asks for it by himself.
class ReloadState final : public BaseFSMState {
 public:
  using BaseFSMState::BaseFSMState;
  int StateID() const override { return FSMKey::ReloadState; }
  void Enter() override;
};

}  // namespace RiruzuraVozav::MainFSM
