// Makes the one service of the game.
#pragma once

#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"
#include "packages/bundles/Runtime/BundleDefinition.h"
#include "packages/bundles/Runtime/IBundlesService.h"
#include "packages/bundles/Runtime/IBundlesTelemetry.h"
#include "packages/bundles/Runtime/LoaderConfiguration.h"

namespace RiruzuraVozav::Bundles {

// Keeps no instance: the full Create makes a new service on each call, and the short one goes
// through it. Whoever wants a single service calls once and holds on to the Ref.
struct BundlesServiceFactory {
  /// One that has nothing to load by itself.
  static engine::Ref<IBundlesService> Create(const engine::Ref<Base::ILogger>& logger,
                                             const engine::Ref<IBundlesTelemetry>& telemetry = nullptr);
  // Takes over the definitions by value. Telemetry may be left out; the service then receives an
  // unset Ref.
  static engine::Ref<IBundlesService> Create(std::vector<BundleDefinition> definitions,
                                             const LoaderConfiguration& configuration,
                                             const engine::Ref<Base::ILogger>& logger,
                                             const engine::Ref<IBundlesTelemetry>& telemetry = nullptr);
};

}  // namespace RiruzuraVozav::Bundles
