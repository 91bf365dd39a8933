// Adds what asset packs still have to bring to the sizes of labels.
#pragma once

#include "packages/bundles/Runtime/IPadDownloadSizeProvider.h"

namespace RiruzuraVozav::Bundles::PAD {

class PadDownloadSizeProvider final : public engine::Object, public IPadDownloadSizeProvider {
 public:
  engine::Task<int64_t> GetDownloadSizeAsync(std::vector<std::string> labels,
                                             engine::CancelToken token = {}) override;
  /// By whole packs, without asking the store.
  engine::Task<PadBatchResult> GetBatchDownloadSizesAsync(
      std::vector<std::string> labels, std::map<std::string, BundleSizes> preResolvedBundleSizes,
      engine::CancelToken token = {}) override;
  engine::Task<std::optional<DownloadInfo>> GetDownloadInfoAsync(std::string label,
                                                                 engine::CancelToken token = {}) override;
};

}  // namespace RiruzuraVozav::Bundles::PAD
