// Downloads bundles of content.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Bundles {

enum class ProcessStatus : int {
  Pending = 0,
  Calculating = 1,
  Ready = 2,
  Loading = 3,
  Completed = 4,
  Cancelled = 5,
  Failed = 6
};

struct BundleLoadError {
  std::string Message;
  std::string ToText() const { return Message; }
};

/// One download of several bundles.
class IBundlesProcess {
 public:
  virtual ProcessStatus Status() const = 0;
  virtual const BundleLoadError& Error() const = 0;

 protected:
  ~IBundlesProcess() = default;
};

/// A process is unset when there is nothing to do.
class IBundlesService {
 public:
  virtual engine::Task<> InitializeAsync() = 0;
  virtual engine::Task<engine::Ref<IBundlesProcess>> LoadRequiredAsync() = 0;
  virtual engine::Ref<IBundlesProcess> LoadInBackground() = 0;
  virtual void RequestSoftLoadResume() = 0;
  /// The labels that are gone.
  virtual engine::Task<std::vector<std::string>> RemoveFromCacheAsync() = 0;

 protected:
  ~IBundlesService() = default;
};

}  // namespace RiruzuraVozav::Bundles
