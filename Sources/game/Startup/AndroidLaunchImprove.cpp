// Times what the engine does before the first scene.
#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"

using engine::LoadStage;
using RiruzuraVozav::PerformanceLogging::PerformanceLogger;
using Keys = RiruzuraVozav::PerformanceLogging::PerformanceLoggerKeys;

namespace {

// Each scope is opened by one stage's handler and closed by a later one, so they have to outlive
// the handlers.
struct Scopes {
  PerformanceLogger::Scope assembliesLoading, systemsSetup, splashScreen, beforeSceneLoad, sceneLoad;
};
engine::Static<Scopes> scopes;

void LogStage(const char* stage) {
  // Real() is the engine's clock and not the length of a stage; the lengths come from the scopes.
  engine::LogInfo(engine::Format("Game Loading: {0} ({1})", stage, float(engine::Time::Real())));
}

void OnSubsystemRegistration() {
  scopes->assembliesLoading = PerformanceLogger::Begin(Keys::AssembliesLoading);
  LogStage("SubsystemRegistration");
}
void OnAfterAssembliesLoaded() {
  // Each handler closes the stage before it prior to opening its own, so neighbouring stages don't
  // overlap.
  scopes->assembliesLoading.Dispose();
  scopes->systemsSetup = PerformanceLogger::Begin(Keys::SystemsSetup);
  LogStage("AfterAssembliesLoaded");
}
void OnBeforeSplashScreen() {
  scopes->systemsSetup.Dispose();
  scopes->splashScreen = PerformanceLogger::Begin(Keys::SplashScreen);
  // Opened while splashScreen still runs, and given its key as the second one: the splash screen's
  // time includes both this scope and sceneLoad.
  scopes->beforeSceneLoad = PerformanceLogger::Begin(Keys::BeforeSceneLoad, Keys::SplashScreen);
  LogStage("BeforeSplashScreen");
}
void OnBeforeSceneLoad() {
  scopes->beforeSceneLoad.Dispose();
  scopes->sceneLoad = PerformanceLogger::Begin(Keys::SceneLoad, Keys::SplashScreen);
  LogStage("BeforeSceneLoad");
}
void OnAfterSceneLoad() {
  // The inner scope closes before the outer one that encloses it.
  scopes->sceneLoad.Dispose();
  scopes->splashScreen.Dispose();
  LogStage("AfterSceneLoad");
}

// Initialising this constant is what registers the handlers. The && stops at the first On that
// returns false, and the stages after it then stay without a handler.
const bool hooked = engine::FrameLoop::On(LoadStage::Registration, &OnSubsystemRegistration) &&
                    engine::FrameLoop::On(LoadStage::CodeLoaded, &OnAfterAssembliesLoaded) &&
                    engine::FrameLoop::On(LoadStage::BeforeSplash, &OnBeforeSplashScreen) &&
                    engine::FrameLoop::On(LoadStage::BeforeFirstScene, &OnBeforeSceneLoad) &&
                    engine::FrameLoop::On(LoadStage::AfterFirstScene, &OnAfterSceneLoad);

}  // namespace
