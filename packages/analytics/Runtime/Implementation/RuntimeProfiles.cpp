/*
 * Copies the definitions of events and funnels into objects of the service's own, and remembers
 * which steps of a funnel have been told. An event profile stays as it was built, except for its
 * list of providers, which can be replaced under a lock. A funnel profile puts steps into its
 * storage from two sides, from events that pass CanSend and from reports applied from outside, and
 * CompletionReport reads them back from there.
 */
#include "packages/analytics/Runtime/Implementation/RuntimeProfiles.h"

#include "engine/core/Format.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

REFLECT(StepIndexPair) {
  FIELD(index);
  FIELD(step);
}
REFLECT(FunnelCompletionReport) {
  FIELD(FunnelId);
  FIELD(CompletedSteps);
}

RuntimeEventProfile::RuntimeEventProfile(const IEventProfile& source)
    : eventId_(source.EventId()),
      eventType_(source.EventType()),
      _parameters(source.Parameters()),
      _attachedEvents(source.AttachedEvents()),
      _customAttributes(source.CustomAttributes()),
      _providers(source.Providers()) {}

// The copy is made under the lock, so a caller can go through it while OverrideProviders puts
// another list in place.
std::vector<std::string> RuntimeEventProfile::Providers() const {
  std::lock_guard lock(providersLock_);
  return _providers;
}
void RuntimeEventProfile::OverrideProviders(std::vector<std::string> providersIds) {
  std::lock_guard lock(providersLock_);
  _providers = std::move(providersIds);
}

RuntimeFunnelProfile::RuntimeFunnelProfile(Ref<Base::ILogger> logger, const IFunnelProfile& source)
    : _logger(std::move(logger)),
      _stepsStorage(New<FunnelStepsStorage>(source.FunnelId())),
      funnelSteps_(source.FunnelSteps()) {
  for (const StepIndexPair& pair : funnelSteps_) {
    // The key is the step, not the index: {1, a} and {1, b} are accepted, {1, a} and {2, a} throw.
    if (!stepsIndexPairs_.try_emplace(pair.step, pair.index).second) {
      throw ArgumentError("the funnel " + FunnelId() + " has the step " + pair.step + " twice");
    }
  }
}

FunnelCompletionReport RuntimeFunnelProfile::CompletionReport() const {
  return {FunnelId(), _stepsStorage->CompletedSteps()};
}

bool RuntimeFunnelProfile::CanSend(const Event& event, const std::string& stepParameter) {
  const ParameterValue* step = event.Parameters().TryGet(stepParameter);
  if (!step) {
    throw AnalyticsServiceException(
        Format("Parameter {0}, not presented in funnel event: {1}", stepParameter, event.ToText()));
  }
  if (!step->IsText()) throw AnalyticsServiceException("Funnel event step parameter is not string.");
  // Asking uses the step up: the first call for it gives true and stores it, the next gives false
  // until Clear.
  if (_stepsStorage->ContainsStep(step->AsText())) return false;
  _stepsStorage->AddStep(step->AsText());
  return true;
}

void RuntimeFunnelProfile::ApplyCompletedSteps(const std::vector<std::string>& steps) {
  for (const std::string& step : steps) {
    // An unknown step is warned about and stored all the same, so it shows up in the report and
    // CanSend refuses it from then on.
    if (!stepsIndexPairs_.contains(step)) {
      _logger->Warning("Funnel with id: " + FunnelId() + " not contains step: " + step);
    }
    _stepsStorage->AddStep(step);
  }
}

}  // namespace RiruzuraVozav::AnalyticService
