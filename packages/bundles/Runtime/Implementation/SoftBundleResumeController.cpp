/*
 * Resumes background loading when the network turns from unsuitable to suitable. The provider's
 * event leads to OnReachabilityChanged(), which starts a debounce wait, and Resume() then checks
 * the network once more before it calls the service. Dispose() drops the subscription and cancels
 * a wait that is still running.
 */
#include "packages/bundles/Runtime/Implementation/SoftBundleResumeController.h"

#include "engine/reflection/Type.h"
#include "engine/tasks/Wait.h"

using engine::Ref;

namespace RiruzuraVozav::Bundles {

using Controller = SoftBundleResumeController;

Controller::SoftBundleResumeController(engine::Weak<IBundlesService> service,
                                       Ref<INetworkReachabilityProvider> networkProvider,
                                       LoaderConfiguration configuration, Ref<Base::ILogger> logger,
                                       Ref<IBundlesTelemetry> telemetry)
    : _service(std::move(service)),
      _networkProvider(std::move(networkProvider)),
      _configuration(configuration),
      _log(std::move(logger)),
      _telemetry(std::move(telemetry)) {
  if (!_service.Lock()) throw engine::ArgumentError("service");
  if (!_networkProvider) throw engine::ArgumentError("networkProvider");
  // Taken before subscribing, so the first event is compared with the real state and not with the
  // default NotReachable.
  _lastReachability = _networkProvider->CurrentReachability();
  reachabilityChanged_ = _networkProvider->ReachabilityChanged().Subscribe(
      engine::Bind<&Controller::OnReachabilityChanged>(this));
}

void Controller::Dispose() {
  reachabilityChanged_ = {};
  _debounceCts.Cancel();
}

bool Controller::IsSuitable(NetworkReachabilityState state) const {
  using enum NetworkReachabilityState;
  return _configuration.SoftBundlesWifiOnly ? state == ReachableViaLocalAreaNetwork : state != NotReachable;
}

void Controller::OnReachabilityChanged(NetworkReachabilityState state) {
  // The new state is stored even when the next line returns. With SoftBundlesWifiOnly, carrier to
  // local network counts as a recovery; without it, both are suitable and nothing happens.
  const bool wasSuitable = IsSuitable(std::exchange(_lastReachability, state));
  if (wasSuitable || !IsSuitable(state)) return;
  _log.Print("Network became suitable (" + engine::NameOf(state) + "), scheduling soft bundle resume");
  ResumeAfterDebounce(_debounceCts.Renew()).Forget();
}

engine::Task<> Controller::ResumeAfterDebounce(engine::CancelToken token) {
  const double wait = _configuration.SoftLoadResumeDebounce.TotalSeconds();
  // A cancelled wait throws past the try, so Resume() isn't reached. A debounce of zero skips the
  // wait.
  if (wait > 0) co_await engine::Delay(wait, token);
  try {
    Resume();
  } catch (const std::exception& error) {
    _log.Print("Error during soft bundle resume: " + std::string(error.what()));
  }
}

void Controller::Resume() {
  const Ref<IBundlesService> service = _service.Lock();
  if (!service) return;
  // Asked again because losing the network doesn't cancel the wait.
  const NetworkReachabilityState state = _networkProvider->CurrentReachability();
  if (!IsSuitable(state)) return _log.Print("Network no longer suitable after debounce, skipping resume");
  _log.Print("Resuming soft bundle loading after network recovery");
  if (_telemetry) _telemetry->OnSoftBundleResumeTriggered(state);
  service->LoadInBackground();
}

}  // namespace RiruzuraVozav::Bundles
