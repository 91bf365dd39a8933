// In which order the bundles of a process are loaded.
#pragma once

#include <set>

#include "packages/bundles/Runtime/BundleDefinition.h"

namespace RiruzuraVozav::Bundles {

struct LoadingContext {
  std::vector<BundleDefinition> Bundles;
  int MaxConcurrentDownloads = 0;
  std::set<std::string> ActiveLabels;  // others load them already
};

struct LoadingBatch {
  std::vector<BundleDefinition> Bundles;  // the first one first
  int MaxConcurrent = 0;
  bool IsUncompressed = false;
};

class ILoadingPolicy {
 public:
  /// They are loaded one after the other.
  virtual std::vector<LoadingBatch> CreateBatches(const LoadingContext& context) const = 0;

 protected:
  ~ILoadingPolicy() = default;
};

/// What isn't compressed comes first, then by priority.
class DefaultLoadingPolicy final : public engine::Object, public ILoadingPolicy {
 public:
  std::vector<LoadingBatch> CreateBatches(const LoadingContext& context) const override;
};

}  // namespace RiruzuraVozav::Bundles
