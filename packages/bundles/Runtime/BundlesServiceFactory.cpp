/*
 * Creates a BundlesService and hands it out as its interface, with the short Create forwarding to
 * the full one.
 */
#include "packages/bundles/Runtime/BundlesServiceFactory.h"

#include "packages/bundles/Runtime/Implementation/BundlesService.h"

using namespace engine;

namespace RiruzuraVozav::Bundles {

Ref<IBundlesService> BundlesServiceFactory::Create(const Ref<Base::ILogger>& logger,
                                                   const Ref<IBundlesTelemetry>& telemetry) {
  // Four arguments select the other overload, so this doesn't call itself. The braces give no
  // definitions and a default configuration.
  return Create({}, {}, logger, telemetry);
}

Ref<IBundlesService> BundlesServiceFactory::Create(std::vector<BundleDefinition> definitions,
                                                   const LoaderConfiguration& configuration,
                                                   const Ref<Base::ILogger>& logger,
                                                   const Ref<IBundlesTelemetry>& telemetry) {
  // The definitions were taken by value and can be moved on.
  return New<BundlesService>(std::move(definitions), configuration, logger, telemetry);
}

}  // namespace RiruzuraVozav::Bundles
