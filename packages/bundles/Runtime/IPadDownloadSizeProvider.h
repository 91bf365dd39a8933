// What the asset packs of a store still have to bring.
#pragma once

#include <map>

#include "engine/core/Object.h"
#include "engine/core/Static.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"
#include "packages/bundles/Runtime/SizeInfo.h"

namespace RiruzuraVozav::Bundles {

struct PadBatchResult {
  std::map<std::string, int64_t> PadSizes;         // bytes by label
  std::vector<std::string> LabelsNeedingCdnQuery;  // of which something lies outside of all packs
};

class IPadDownloadSizeProvider {
 public:
  using BundleSizes = std::map<std::string, int64_t>;  // bytes by the bundle's name

  /// In bytes; 0 or less when packs have nothing to do with the labels.
  virtual engine::Task<int64_t> GetDownloadSizeAsync(std::vector<std::string> labels,
                                                     engine::CancelToken token = {}) = 0;
  /// `preResolvedBundleSizes` has the bundles of each label.
  virtual engine::Task<PadBatchResult> GetBatchDownloadSizesAsync(
      std::vector<std::string> labels, std::map<std::string, BundleSizes> preResolvedBundleSizes,
      engine::CancelToken token = {}) = 0;
  /// None when packs have nothing to say of the label.
  virtual engine::Task<std::optional<DownloadInfo>> GetDownloadInfoAsync(std::string label,
                                                                         engine::CancelToken token = {}) = 0;

 protected:
  ~IPadDownloadSizeProvider() = default;
};

/// Unset where no store delivers packs.
class PadDownloadSizeProviderRegistry {
 public:
  static engine::Ref<IPadDownloadSizeProvider>& Provider() { return *_provider; }

 private:
  inline static engine::Static<engine::Ref<IPadDownloadSizeProvider>> _provider;
};

}  // namespace RiruzuraVozav::Bundles
