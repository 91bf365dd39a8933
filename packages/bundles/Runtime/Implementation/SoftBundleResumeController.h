// Goes on with what is loaded in the background when the network is back.
#pragma once

#include "engine/core/NotBuilt.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"
#include "packages/bundles/Runtime/IBundlesService.h"
#include "packages/bundles/Runtime/IBundlesTelemetry.h"
#include "packages/bundles/Runtime/INetworkReachabilityProvider.h"
#include "packages/bundles/Runtime/LoaderConfiguration.h"

namespace RiruzuraVozav::Bundles {

/// The service owns it, so it only looks back.
class SoftBundleResumeController final : public engine::Object {
 public:
  SoftBundleResumeController(engine::Weak<IBundlesService>, engine::Ref<INetworkReachabilityProvider>,
                             LoaderConfiguration, engine::Ref<Base::ILogger>,
                             engine::Ref<IBundlesTelemetry>) {
    NOT_BUILT;
  }
  void Dispose() {}
};

}  // namespace RiruzuraVozav::Bundles
