/*
 * Starts the game by building a chain of states and stepping through it. OnCreate makes the shared
 * context, fills it with loggers and settings, adds the states, each with the key of its
 * successor, and enters StartState; from then on the component's OnUpdate drives the machine. The
 * states get the same context and pass their results on through it, and the component answers from
 * it whether the player's save has been reached. The context must be complete before the first
 * state is entered.
 */
#include "Sources/game/Startup/EnterPoint.h"

#include "Sources/game/Services/The.h"
#include "Sources/game/Startup/PreloadingController.h"
#include "Sources/game/Startup/StartupStates.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/scene/SceneObject.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

using engine::New;
using engine::Ref;
namespace The = Ortavia::Velodash::The;

namespace RiruzuraVozav::MainFSM {

REFLECT(EnterPoint) {
  BASE(engine::Component);
  FIELD(_enableRemoteConfigs);
  FIELD(_preloadingController);
}

static Ref<Base::ILogger> AreaLogger(const char* tag, const char* color, const char* time,
                                     const char* totalSeconds = "") {
  // The format takes the colour first and the tag second: "[Startup]" with "#22FFEE" gives
  // "<b><color=#22FFEE>[Startup]</color></b>".
  return Base::MakeAreaLogger(engine::Format("<b><color={0}>{1}</color></b>", color, tag), time,
                              totalSeconds);
}

static void MakeLoggers(EnterPointStatesContext& context) {
  // The doubled backslashes leave one each in the string, hh\:mm\:ss\.fff, where they mark the
  // separators as plain characters.
  constexpr const char *clock = "hh\\:mm\\:ss\\.fff", *seconds = "00.000";
  // An empty time pattern with one for the seconds, or the other way round, selects what the
  // logger is given to print; the configs logger gets both.
  context.startupLogger = AreaLogger("[Startup]", "#22FFEE", "", seconds);
  context.configsLogger = AreaLogger("[QF][RemoteConfigs]", "#CCFF99", clock, "0.000");
  context.serverLogger = AreaLogger("[QF][Server]", "#FFFFAA", "", seconds);
  context.analyticsLogger = AreaLogger("[Analytics]", "#EEFF33", "", seconds);
  context.iapLogger = AreaLogger("[IAP]", "#EEDDAA", clock);
  context.savesLogger = AreaLogger("[QF][Saves]", "#EE77CC", clock);
  context.gpuTierLogger = AreaLogger("[GPUTier]", "#EE77CC", clock);
  context.liveopsLogger = AreaLogger("[LiveOps]", "#EE77CC", clock);
  context.hardSoftUpdateLogger = AreaLogger("[HSUpdate]", "#EE77EC", clock);
  context.bundlesLogger = AreaLogger("[Bundles]", "#00AAFF", clock);
  // These three go to The and not into the context, so code that has no context can log through
  // them.
  The::SetAdsLogger(AreaLogger("[Ads]", "#FF0024", clock));
  The::SetMiscLogger(AreaLogger("[Misc]", "#EEDDFF", clock));
  The::SetLeaderboardsLogger(AreaLogger("[Leaderboards]", "#FFAA00", clock));
}

// Reads the context without a check, so it can't be asked before OnCreate has made one.
bool EnterPoint::IsReachedPlayerSave() const { return _statesContext->IsReachedPlayerSave; }

void EnterPoint::OnCreate() {
  // The start-up ends by way of the main scene, and the machine is updated by this component, so
  // it must survive the change of scenes.
  sceneObject().KeepThroughLoads();
  _statesContext = New<EnterPointStatesContext>();
  MakeLoggers(*_statesContext);
  _statesContext->appVersion = engine::Device::Profile().version;
  _statesContext->enableRemoteConfigs = _enableRemoteConfigs;
  _statesContext->preloadingController = _preloadingController;
  // The context now points back at the component that holds it. OnDestroy undoes this link.
  _statesContext->playerSaveBarrier = this;
  _statesContext->IsDebugUIShown = engine::Device::Profile().developmentBuild;

  // Added directly and not through Add, because this state takes no context.
  _stateMachine.AddState(New<ReloadState>(_stateMachine, FSMKey::Stop));
  // The argument is the key of the state that follows, not of the one being added. To put a state
  // between two others, give the earlier one the new key and the new one the later key.
  Add<StartState>(FSMKey::InitializeInfrastructureState);
  Add<InitializeInfrastructureState>(FSMKey::FirstSdkInitializationState);
  Add<FirstSdkInitializationState>(FSMKey::LoadTMPSettingsState);
  Add<LoadTMPSettingsState>(FSMKey::StartPreloadingState);
  Add<StartPreloadingState>(FSMKey::ConfigsPreloadingState);
  Add<ConfigsPreloadingState>(FSMKey::EarlyConfigsServicesCreationState);
  Add<EarlyConfigsServicesCreationState>(FSMKey::LoadLocalizationState);
  Add<LoadLocalizationState>(FSMKey::PlayerProfileLoadState);
  Add<PlayerProfileLoadState>(FSMKey::ServicesCreationState);
  Add<ServicesCreationState>(FSMKey::AnalyticsCreationState);
  Add<AnalyticsCreationState>(FSMKey::ConsentFlowInitializationState);
  Add<ConsentFlowInitializationState>(FSMKey::ATTInitializationState);
  Add<ATTInitializationState>(FSMKey::RemoteConfigsInitializationState);
  Add<RemoteConfigsInitializationState>(FSMKey::AbTestResolveState);
  Add<AbTestResolveState>(FSMKey::BundlesServiceInitializationState);
  Add<BundlesServiceInitializationState>(FSMKey::BundlesHardLoadingState);
  Add<BundlesHardLoadingState>(FSMKey::GameServicesCreationState);
  Add<GameServicesCreationState>(FSMKey::LiveOpsServicesCreationState);
  Add<LiveOpsServicesCreationState>(FSMKey::NotificationIntentInitializationState);
  Add<NotificationIntentInitializationState>(FSMKey::PlayerSaveValidationState);
  Add<PlayerSaveValidationState>(FSMKey::LevelContentDownloadManagerInitializationState);
  Add<LevelContentDownloadManagerInitializationState>(FSMKey::GameManagersCreationState);
  Add<GameManagersCreationState>(FSMKey::BundlesSoftLoadingState);
  Add<BundlesSoftLoadingState>(FSMKey::DebugUIInitializationState);
  Add<DebugUIInitializationState>(FSMKey::MainSceneStartupState);
  Add<MainSceneStartupState>(FSMKey::Stop);
  // Comes last, so that every key named as a successor above already has its state, apart from
  // Stop.
  _stateMachine.ChangeState(FSMKey::StartState);
}

// Defined after its uses, which is enough as they are all in this file, and the header needn't
// know the state classes.
template <class State>
void EnterPoint::Add(int next) {
  _stateMachine.AddState(New<State>(_stateMachine, next, _statesContext));
}

// The context may outlive the component through the states that hold it, so they must not be left
// with a barrier that is gone.
void EnterPoint::OnDestroy() { _statesContext->playerSaveBarrier = nullptr; }

}  // namespace RiruzuraVozav::MainFSM
