#include "Sources/game/Startup/SecureTimeProvider.h"

#include "engine/host/Device.h"
#include "engine/tasks/Wait.h"

namespace Ortavia::Velodash {

engine::Task<> SecureTimeProvider::Monitor(engine::CancelToken token) {
  while (true) {
    if (!IsTimeReceived() && engine::Device::Profile().network != engine::Reachability::None)
      _targetProvider->GetUnixTimeFromServer({});
    co_await engine::Delay(1, token);
  }
}

}  // namespace Ortavia::Velodash
