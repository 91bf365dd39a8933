#include "Sources/game/Services/StoreLinkService.h"

#include "Sources/game/Services/WebPages.h"
#include "engine/host/Device.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

namespace Ortavia::Velodash {

std::string StoreLinkService::GetStoreLink() const {
  const std::string& id = engine::Device::Profile().applicationId;
  if (RiruzuraVozav::Base::ApplicationHelper::IsEditor()) return WebPages::Current()->store + id;
  return "market://details?id=" + id;
}

}  // namespace Ortavia::Velodash
