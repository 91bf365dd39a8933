// What the player agrees to, before anybody learns of him.
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Startup/StartupStates.h"
#include "engine/sdk/Attribution.h"
#include "engine/sdk/Mediation.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

namespace The = Ortavia::Velodash::The;
using RiruzuraVozav::Base::ApplicationHelper;

namespace RiruzuraVozav::MainFSM {

// There are three ways through: ads already initialized, nothing to do; not iOS or ATT already
// requested, start the ads and go on; otherwise start them and hold the start for up to 10 s, so
// that the consent flow comes before the ATT question.
Task<> ConsentFlowInitializationState::Run() {
  constexpr int ConsentFlowTimeoutSeconds = 10;
  auto scope = PerformanceLogger::Begin(Keys::ConsentFlowInitialization, Keys::GameLoading,
                                        "Ads consent flow (GDPR) initialization");
  Base::ILogger& logger = *Context().startupLogger;
  engine::sdk::Mediation& ads = engine::sdk::Mediation::Current();
  if (ads.IsInitialized()) {
    logger.Print("The ads are initialized already, so the consent flow is resolved.");
    co_return;
  }
  if (!ApplicationHelper::IsIos() || Context().AttRequest.WasRequested()) {
    logger.Print("The ads are initialized in parallel, the start-up doesn't wait for them.");
    ads.Initialize();
    co_return;
  }
  engine::Completion<> completed;
  // Subscribed before Initialize(), so an event raised during that very call isn't missed.
  engine::Subscription initialized = ads.Initialized.Subscribe({this, [completed] { completed.Set(); }});
  ads.Initialize();
  logger.Print("Ads consent flow (GDPR) started, waiting for completion before ATT.");
  // WhenAny gives the index of the winner: ads ready after 3 s give 0 and inTime is true, while
  // silence gives 1 after 10 s. The delay counts real time, so a slowed or stopped game clock
  // can't stretch it. Nothing here stops the ads after a timeout.
  const bool inTime = co_await engine::WhenAny(
                          {completed, engine::Delay(ConsentFlowTimeoutSeconds, engine::TimeFlow::Real)}) == 0;
  if (inTime) {
    logger.Print("Ads consent flow (GDPR) completed.");
  } else {
    logger.Warning(
        "The ads weren't ready within 10 s (no network, or they hang), "
        "proceeding to ATT without waiting for the consent flow.");
  }
}

Task<> ATTInitializationState::Run() {
  auto scope = PerformanceLogger::Begin(Keys::ATTInitialization, Keys::GameLoading,
                                        "App Tracking Transparency Initialization");
  if (!ApplicationHelper::IsIos(true)) {
    // Show and hide are sent as a pair even without a popup, so listeners that wait for the hide
    // event go on here too.
    The::ApplicationEvents()->ATTPopupShow.Invoke();
    Context().startupLogger->Print("ATT is not supported on Android.");
    The::ApplicationEvents()->ATTPopupHide.Invoke();
    co_return;
  }
  {
    auto delay =
        PerformanceLogger::Begin(Keys::ATTInitializationDelay, Keys::ATTInitialization, "Just delay");
    co_await engine::Delay(1);
  }
  The::ApplicationEvents()->ATTPopupShow.Invoke();
  engine::sdk::Attribution& attribution = engine::sdk::Attribution::Current();
  {
    auto authorization =
        PerformanceLogger::Begin(Keys::ATTAuthorization, Keys::ATTInitialization, "ATT Authorization");
    const int status = co_await attribution.RequestTrackingAuthorization();
    Context().startupLogger->Print("ATT result: " + std::to_string(status));
  }
  // The attribution's first session is held back until the player has answered, whatever the
  // status is.
  attribution.EndFirstSessionDelay();
  The::ApplicationEvents()->ATTPopupHide.Invoke();
  // From now on ConsentFlowInitializationState takes its branch without waiting.
  Context().AttRequest.MarkRequested();
}

}  // namespace RiruzuraVozav::MainFSM
