/*
 * Asks the server for its time in a loop that runs until the token is cancelled, with growing
 * pauses between unanswered requests.
 */
#include "Sources/game/Startup/SecureTimeProvider.h"

#include "engine/host/Device.h"
#include "engine/tasks/Wait.h"

namespace Ortavia::Velodash {

engine::Task<> SecureTimeProvider::Monitor(engine::CancelToken token) {
  constexpr double longestPause = 30;  // seconds
  for (double pause = 1;;) {
    const bool asks = !IsTimeReceived() && engine::Device::Profile().network != engine::Reachability::None;
    if (asks) _targetProvider->GetUnixTimeFromServer({});
    co_await engine::Delay(pause, token);
    // Pauses go 1, 2, 4, 8, 16 and then 30 seconds. A round without a request, offline or with the
    // time known, sets them back to 1.
    pause = asks ? std::min(2 * pause, longestPause) : 1;
  }
}

}  // namespace Ortavia::Velodash
