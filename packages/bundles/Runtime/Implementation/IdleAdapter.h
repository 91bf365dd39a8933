// Content that is all here.
#pragma once

#include "engine/core/NotBuilt.h"
#include "packages/bundles/Runtime/Implementation/IAddressablesAdapter.h"
#include "packages/bundles/Runtime/SizeInfo.h"

namespace RiruzuraVozav::Bundles {

// Answers each question as if nothing had to be fetched, so a service on top of it runs without
// downloads. Asking for an asset is the exception: that throws.
class IdleAdapter final : public engine::Object, public IAddressablesAdapter {
 public:
  engine::Task<> InitializeAsync(engine::CancelToken) override {
    NOT_BUILT;
    co_return;
  }
  engine::Task<int> UpdateCatalogsAsync(engine::CancelToken) override { co_return 0; }
  engine::Task<> DownloadDependenciesAsync(std::string, ProgressCallback, engine::CancelToken) override {
    co_return;
  }
  engine::Task<SizeInfo> GetSizeInfoAsync(std::vector<std::string>, engine::CancelToken) override {
    co_return SizeInfo();
  }
  // Leaves out every label, which by the interface means that no catalog has them.
  engine::Task<std::map<std::string, SizeInfo>> GetBatchSizeInfoAsync(std::vector<std::string>,
                                                                      engine::CancelToken) override {
    co_return std::map<std::string, SizeInfo>();
  }
  // The service takes false as a refusal: it logs the label and leaves it out of the removed ones.
  engine::Task<bool> ClearCacheAsync(std::string, engine::CancelToken) override { co_return false; }
  // Makes the service skip the download and go straight to LoadAssetAsync.
  engine::Task<DownloadInfo> GetDownloadInfoAsync(std::string, engine::CancelToken) override {
    co_return DownloadInfo::Downloaded();
  }
  // No coroutine, so it throws at the call itself and not when the task is awaited.
  engine::Task<engine::Handle<engine::Object>> LoadAssetAsync(std::string, const engine::TypeInfo&,
                                                              ProgressCallback, engine::CancelToken) override {
    throw engine::StateError("there is no content yet");
  }
};

}  // namespace RiruzuraVozav::Bundles
