/*
 * Loads the help desk's field numbers, opens the desk and waits until the player has closed it.
 * Initialize has to have loaded the settings first; without them OpenSupportAndWaitClose ends
 * quietly. Before the desk opens, hidden fields about the game, the account and the device are
 * filled in, so they can go with the request.
 */
#include "Sources/game/Support/SupportManager.h"

#include "Sources/Analytics/AnalyticsManager.h"
#include "Sources/game/Server/Login/UserLoginService.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Support/HelpDeskSettings.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/host/Window.h"
#include "engine/sdk/StandIns.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using namespace engine;
using RiruzuraVozav::Base::ApplicationHelper;

namespace Ortavia::Velodash::Services::Support {

static constexpr const char *AppName = "Velodash", *SettingsAddress = "Settings/HelpDesk";

REFLECT(HelpDeskSettings) {
  BASE(Asset);
  FIELD(product);
  FIELD(version);
  FIELD(platform);
  FIELD(advertisingId);
  FIELD(account);
  FIELD(system);
}

SupportManager::SupportManager(Ref<RiruzuraVozav::Base::ILogger> logger) : _logger(std::move(logger)) {}

Task<> SupportManager::Initialize() {
  // A second call returns at once, even while the first is still loading, so its end doesn't mean
  // that the settings are there.
  if (std::exchange(_hasStartedInit, true)) co_return;
  try {
    settings_ = co_await Assets::Load<HelpDeskSettings>(SettingsAddress);
  } catch (const UnknownAddress&) {
    _logger->Error(Format("The help desk isn't there: its settings can't be loaded.\n{0}", SettingsAddress));
  } catch (...) {
    // Load failures are logged and go no further; settings_ stays unset, which turns later
    // requests for support into no-ops.
    _logger->Exception(std::current_exception(), "SupportManager.Initialize");
  }
}

bool SupportManager::HasHelpDesk() {
  return !Window::IsShown() || !dynamic_cast<sdk::StandInHelpDesk*>(&sdk::HelpDesk::Current());
}

Task<> SupportManager::OpenSupportAndWaitClose() {
  if (!settings_ || !HasHelpDesk()) co_return;
  co_await AddInvisibleCustomFields();
  sdk::HelpDesk& helpDesk = sdk::HelpDesk::Current();
  helpDesk.Open();
  // Gives the desk a frame to report itself open; otherwise the wait below could find it closed
  // and end at once.
  co_await NextFrame();
  co_await Until([] { return !sdk::HelpDesk::Current().IsOpen(); });
}

Task<> SupportManager::AddInvisibleCustomFields() {
  // Fetched before the desk is looked up, so no reference to it is held across the wait. The
  // caller has made sure that settings_ is set.
  const std::string advertisingId = co_await The::AnalyticsManager()->GetStoreIdAsync();
  sdk::HelpDesk& helpDesk = sdk::HelpDesk::Current();
  helpDesk.SetHiddenField(settings_->product, AppName);
  helpDesk.SetHiddenField(settings_->version, Device::Profile().version);
  helpDesk.SetHiddenField(settings_->platform, GetPlatform());
  helpDesk.SetHiddenField(settings_->advertisingId, advertisingId);
  helpDesk.SetHiddenField(settings_->account, The::UserLoginService()->AccountId());
  helpDesk.SetHiddenField(settings_->system, GetSystemInfo());
}

std::string SupportManager::GetSystemInfo() {
  const DeviceProfile& device = Device::Profile();
  // RAM is a bare number, in megabytes.
  return Format("OS: {0}\nDevice: {1}\nCPU: {2}\nGPU: {3}\nRAM: {4}\n", device.systemName, device.model,
                device.processor, device.graphicsApi, device.memoryMegabytes);
}
std::string SupportManager::GetPlatform() {
  // Other platforms, such as the desktop, send an empty text.
  return ApplicationHelper::IsIos() ? "iOS" : ApplicationHelper::IsAndroid() ? "Android" : "";
}

}  // namespace Ortavia::Velodash::Services::Support
