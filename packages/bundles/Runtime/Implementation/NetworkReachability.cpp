/*
 * Translates the device's network state into this package's own enum and watches it by polling.
 * Start launches a loop that waits, compares the device's state with the last one seen and raises
 * an event when they differ. Stop and Dispose cancel the loop through its token; after Stop it can
 * be started again, after Dispose it cannot.
 */
#include "packages/bundles/Runtime/Implementation/NetworkReachability.h"

#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/reflection/Type.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

using engine::Format;

namespace RiruzuraVozav::Bundles {

NetworkReachabilityState DeviceNetworkReachability() {
  switch (engine::Device::Profile().network) {
    case engine::Reachability::Carrier:
      return NetworkReachabilityState::ReachableViaCarrierDataNetwork;
    case engine::Reachability::LocalNetwork:
      return NetworkReachabilityState::ReachableViaLocalAreaNetwork;
    // Any other value counts as no network.
    default:
      return NetworkReachabilityState::NotReachable;
  }
}

PollingNetworkReachabilityProvider::PollingNetworkReachabilityProvider(engine::Ref<Base::ILogger> logger)
    : _logger(std::move(logger)), currentReachability_(DeviceNetworkReachability()) {}

void PollingNetworkReachabilityProvider::Start() {
  // A second Start while running does nothing, so two loops never poll side by side.
  if (_disposed || std::exchange(isRunning_, true)) return;
  Poll(_cts.Renew()).Forget();
}

void PollingNetworkReachabilityProvider::Stop() {
  isRunning_ = false;
  _cts.Cancel();
}

void PollingNetworkReachabilityProvider::Dispose() {
  _disposed = true;
  Stop();
}

engine::Task<> PollingNetworkReachabilityProvider::Poll(engine::CancelToken token) {
  constexpr double PollInterval = 2;  // seconds
  while (true) {
    // Stands outside the try, so that cancelling the delay leaves the loop, which has no other
    // exit of its own. Waiting first costs nothing, since the constructor has already read the
    // state.
    co_await engine::Delay(PollInterval, token);
    try {
      Look();
    } catch (const std::exception& error) {
      if (_logger) _logger->Print("[Bundles] Network poll error: " + std::string(error.what()));
    }
  }
}

void PollingNetworkReachabilityProvider::Look() {
  NetworkReachabilityState now = DeviceNetworkReachability();
  if (now == currentReachability_) return;
  // The new state is stored before the event, so a listener that asks CurrentReachability gets the
  // same value as its argument.
  NetworkReachabilityState before = std::exchange(currentReachability_, now);
  if (_logger)
    _logger->Print(Format("[Bundles] Network reachability changed: {0} → {1}", engine::NameOf(before),
                          engine::NameOf(now)));
  reachabilityChanged_(now);
}

}  // namespace RiruzuraVozav::Bundles
