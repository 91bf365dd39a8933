#include "Sources/Common/Network/BackendHosts.h"

#include "Sources/Common/Network/OwnBackend.h"
#include "engine/assets/Assets.h"

namespace Ortavia {

REFLECT(BackendHosts) {
  BASE(Asset);
  FIELD(time);
}

engine::Ref<BackendHosts> BackendHosts::Current() {
  engine::Ref<BackendHosts> hosts = engine::Assets::Get<BackendHosts>("Settings/BackendHosts");
  return hosts ? hosts : engine::New<BackendHosts>();
}

std::string BackendHosts::Time() const { return time.empty() ? OwnBackend::Address() : time; }

std::string BackendHosts::Find(const std::string& address) {
  return address.starts_with("/") ? Current()->Time() + address : address;
}

}  // namespace Ortavia
