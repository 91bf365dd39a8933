/*
 * Starts the display ad SDK from the constructor as a task that nobody awaits; others learn that
 * it is ready by polling HasCompletedInitialization.
 */
#include "Sources/game/GoogleInGameAds/GoogleInGameAdsController.h"

#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/sdk/DisplayAds.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

using namespace engine;
using sdk::DisplayAds;

namespace Ortavia::Velodash {

GoogleInGameAdsController::GoogleInGameAdsController(Ref<RiruzuraVozav::Base::ILogger> logger)
    : _logger(std::move(logger)) {
  if (IsSupported()) {
    Initialize().Forget();
  } else {
    _logger->Warning("IGA: immersive in-game display ads are not supported");
  }
}

bool GoogleInGameAdsController::IsSupported() const { return DisplayAds::Current().IsSupported(); }

Task<> GoogleInGameAdsController::Initialize() {
  // Without the settings asset only the test devices are left out; initialization goes on. They
  // are set before Initialize is called.
  if (auto settings = Assets::Get<sdk::DisplayAdSettings>("Settings/DisplayAds"))
    DisplayAds::Current().SetTestDevices(settings->testDevices);
  // The adapters' states are only logged: none of them stops the second step.
  for (const DisplayAds::Adapter& adapter : co_await DisplayAds::Current().Initialize())
    _logger->Print(Format("IGA: status {0} {1} {2}", adapter.name, adapter.description, adapter.state));
  co_await DisplayAds::Current().InitializeInGame();
  _logger->Print("IGA: in-game display ads are initialized");
  // Set last, after both awaits, so true means that both steps have ended. If one of them throws,
  // it stays false.
  hasCompletedInitialization_ = true;
}

}  // namespace Ortavia::Velodash
