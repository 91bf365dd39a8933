// The engine's content, as the bundles service wants it.
#pragma once

#include <memory>
#include <optional>

#include "engine/core/Object.h"
#include "engine/tasks/Semaphore.h"
#include "packages/bundles/Runtime/Implementation/IAddressablesAdapter.h"

namespace RiruzuraVozav::Bundles {

/// Downloads wait for each other, counts as done only what leaves nothing to download, and adds what asset
/// packs need to each size.
class AddressablesAdapter final : public engine::Object, public IAddressablesAdapter {
 public:
  /// Below 1 for no limit.
  explicit AddressablesAdapter(int maxParallelDownloads);

  engine::Task<> InitializeAsync(engine::CancelToken token = {}) override;
  engine::Task<int> UpdateCatalogsAsync(engine::CancelToken token = {}) override;
  engine::Task<> DownloadDependenciesAsync(std::string label, ProgressCallback onProgress = {},
                                           engine::CancelToken token = {}) override;
  engine::Task<SizeInfo> GetSizeInfoAsync(std::vector<std::string> labels,
                                          engine::CancelToken token = {}) override;
  engine::Task<std::map<std::string, SizeInfo>> GetBatchSizeInfoAsync(
      std::vector<std::string> labels, engine::CancelToken token = {}) override;
  engine::Task<bool> ClearCacheAsync(std::string label, engine::CancelToken token = {}) override;
  engine::Task<DownloadInfo> GetDownloadInfoAsync(std::string label, engine::CancelToken token = {}) override;
  engine::Task<engine::Handle<engine::Object>> LoadAssetAsync(std::string label, const engine::TypeInfo& type,
                                                              ProgressCallback onProgress = {},
                                                              engine::CancelToken token = {}) override;

 private:
  engine::Task<int64_t> GetDownloadSizeAsync(std::vector<std::string> labels, engine::CancelToken token);

  std::optional<engine::Task<>> _initialization;  // all callers wait for one
  std::optional<engine::Semaphore> _downloadGate;
};

}  // namespace RiruzuraVozav::Bundles
