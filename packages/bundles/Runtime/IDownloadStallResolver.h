// Whoever knows more of a download than its progress tells.
#pragma once

#include <optional>

#include "engine/core/Object.h"
#include "engine/core/Static.h"
#include "engine/core/TimeSpan.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"
#include "packages/bundles/Runtime/BundleLoadError.h"

namespace RiruzuraVozav::Bundles {

enum class StallResolution : int { Retry = 0, WaitAndRetry = 1, Fail = 2, Complete = 3 };

class IDownloadStallResolver {
 public:
  /// What to do with a download that made no progress for so long.
  virtual engine::Task<StallResolution> ResolveAsync(std::string label, float lastProgress,
                                                     engine::TimeSpan stallDuration,
                                                     engine::CancelToken token = {}) = 0;
  /// Whether all of the label is here already.
  virtual engine::Task<bool> CanSkipDownloadAsync(std::string label, engine::CancelToken token = {}) = 0;
  /// None when the failure is not one of its own.
  virtual engine::Task<std::optional<BundleLoadError>> TryClassifyProviderFailureAsync(
      std::exception_ptr failure, std::string label, engine::CancelToken token = {}) = 0;

 protected:
  ~IDownloadStallResolver() = default;
};

/// Unset where nobody knows more.
class DownloadStallResolverRegistry {
 public:
  static engine::Ref<IDownloadStallResolver>& Resolver() { return *_resolver; }

 private:
  inline static engine::Static<engine::Ref<IDownloadStallResolver>> _resolver;
};

}  // namespace RiruzuraVozav::Bundles
