/*
 * Samples the device's network state on a timer and raises an event when it differs from the last
 * sample. Start() launches the Poll() loop, which calls Look() after each delay; Stop() cancels
 * the token that the delay waits on, and Dispose() also bars later starts.
 */
#include "packages/bundles/Runtime/Implementation/PollingNetworkReachabilityProvider.h"

#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/reflection/Type.h"
#include "engine/tasks/Wait.h"

namespace RiruzuraVozav::Bundles {

using Provider = PollingNetworkReachabilityProvider;

NetworkReachabilityState Provider::DeviceReachability() {
  switch (engine::Device::Profile().network) {
    case engine::Reachability::Carrier:
      return NetworkReachabilityState::ReachableViaCarrierDataNetwork;
    case engine::Reachability::LocalNetwork:
      return NetworkReachabilityState::ReachableViaLocalAreaNetwork;
    default:
      return NetworkReachabilityState::NotReachable;
  }
}

Provider::PollingNetworkReachabilityProvider(engine::Ref<Base::ILogger> logger) : _log(std::move(logger)) {}

void Provider::Start() {
  // The flag is read and set in one step, so a second Start() doesn't launch a second loop. Stop()
  // clears it again.
  if (_disposed || std::exchange(isRunning_, true)) return;
  Poll(_cts.Renew()).Forget();
}

void Provider::Stop() {
  isRunning_ = false;
  _cts.Cancel();
}

void Provider::Dispose() {
  _disposed = true;
  Stop();
}

engine::Task<> Provider::Poll(engine::CancelToken token) {
  constexpr double PollInterval = 2;  // seconds
  while (true) {
    // Outside the try, so a cancelled wait ends the loop, while an error from Look() or a
    // subscriber is logged and polling goes on.
    co_await engine::Delay(PollInterval, token);
    try {
      Look();
    } catch (const std::exception& error) {
      _log.Print("Network poll error: " + std::string(error.what()));
    }
  }
}

void Provider::Look() {
  const NetworkReachabilityState now = DeviceReachability(), before = currentReachability_;
  if (now == before) return;
  // Stored before the event, so a handler that asks CurrentReachability() gets the new state.
  currentReachability_ = now;
  _log.Print(
      engine::Format("Network reachability changed: {0} → {1}", engine::NameOf(before), engine::NameOf(now)));
  reachabilityChanged_(now);
}

}  // namespace RiruzuraVozav::Bundles
