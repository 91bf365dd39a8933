// Who wants to know how downloads go.
#pragma once

#include <exception>

#include "engine/core/TimeSpan.h"
#include "packages/bundles/Runtime/IBundlesProcess.h"

namespace RiruzuraVozav::Bundles {

// The fixed underlying type makes this declaration enough to pass the enum by value. It must stay
// the same as in the full definition.
enum class NetworkReachabilityState : int;

class IBundlesTelemetry {
 public:
  virtual void OnProcessStarted(const ProcessSnapshot& process) = 0;
  virtual void OnProcessCompleted(const ProcessSnapshot& process, engine::TimeSpan duration,
                                  double bytesPerSecond) = 0;
  // The error comes as its own argument, beside the Error field of the snapshot.
  virtual void OnProcessFailed(const ProcessSnapshot& process, const BundleLoadError& error) = 0;
  virtual void OnCatalogUpdated(engine::TimeSpan duration, int updatedCatalogs) = 0;
  virtual void OnCatalogUpdateFailed(engine::TimeSpan duration, const std::exception_ptr& failure) = 0;
  virtual void OnSoftBundleResumeTriggered(NetworkReachabilityState reachability) = 0;

 protected:
  // Protected and not virtual, so nobody can delete an implementation through this interface.
  ~IBundlesTelemetry() = default;
};

}  // namespace RiruzuraVozav::Bundles
