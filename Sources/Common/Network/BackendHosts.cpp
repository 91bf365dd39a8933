#include "Sources/Common/Network/BackendHosts.h"

#include <algorithm>
#include <array>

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

std::string BackendHosts::Time() const {
  std::string address = time.empty() ? OwnBackend::Address() : time;
  while (address.ends_with('/')) address.pop_back();
  return address;
}

bool BackendHosts::AreOnThisMachine() const {
  const std::string address = Time();
  return std::ranges::any_of(std::array{"//127.", "//localhost", "//[::1]"},
                             [&](const char* host) { return address.find(host) != address.npos; });
}

std::string BackendHosts::Find(const std::string& address) {
  return address.starts_with("/") ? Current()->Time() + address : address;
}

}  // namespace Ortavia
