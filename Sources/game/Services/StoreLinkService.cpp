/*
 * Builds the address of the game's store page, for the store's app or for a browser.
 */
#include "Sources/game/Services/StoreLinkService.h"

#include "Sources/game/Services/WebPages.h"
#include "engine/host/Device.h"

namespace Ortavia::Velodash {

bool StoreLinkService::HasStoreApp() { return engine::Device::Profile().systemFamily != "Linux"; }

std::string StoreLinkService::GetStoreLink() const {
  const engine::DeviceProfile& device = engine::Device::Profile();
  return (device.editor || !HasStoreApp() ? WebPages::Current()->store : "market://details?id=") +
         device.applicationId;
}

}  // namespace Ortavia::Velodash
