/*
 * Puts sizes, downloads, cache clearing and asset loading on top of RemoteContent and Assets. Size
 * questions combine what the remote content reports with what the asset packs report, if a pack
 * provider is registered. InitializeAsync shares one initialization among its callers, and
 * downloads pass through an optional gate that limits how many run at once. Most methods are
 * coroutines that take labels by value, so that the labels outlive each suspension.
 */
#include "packages/bundles/Runtime/Implementation/AddressablesAdapter.h"

#include <algorithm>
#include <filesystem>
#include <utility>

#include "engine/assets/Assets.h"
#include "engine/assets/RemoteContent.h"
#include "engine/core/Format.h"
#include "engine/tasks/Wait.h"
#include "packages/bundles/Runtime/IPadDownloadSizeProvider.h"
#include "packages/bundles/Runtime/SizeInfo.h"

namespace RiruzuraVozav::Bundles {

using engine::AssetLocation;
using engine::CancelToken;
using engine::RemoteContent;
using engine::Task;

namespace {

using BundleLocations = std::map<std::string, AssetLocation>;  // by address, as labels share them

// Counts a location as a bundle when it has a size, and descends into dependencies either way.
// Emplace keeps the first entry for an address, so a 10-byte bundle needed by two labels adds 10
// to TotalSize, not 20.
void CollectBundleLocationsRecursive(const AssetLocation& location, BundleLocations& bundles) {
  if (location.size > 0) bundles.emplace(location.source, location);
  for (const AssetLocation& needed : location.dependencies) CollectBundleLocationsRecursive(needed, bundles);
}

BundleLocations BundlesOf(const std::vector<std::string>& labels) {
  BundleLocations bundles;
  for (const AssetLocation& location : RemoteContent::Locate(labels))
    CollectBundleLocationsRecursive(location, bundles);
  return bundles;
}

int64_t TotalSize(const BundleLocations& bundles) {
  int64_t total = 0;
  for (const auto& [address, bundle] : bundles) total += bundle.size;
  return total;
}

}  // namespace

AddressablesAdapter::AddressablesAdapter(int maxParallelDownloads) {
  // Zero or less leaves the gate unset, and downloads are then not limited here.
  if (maxParallelDownloads > 0) _downloadGate.emplace(maxParallelDownloads);
}

Task<> AddressablesAdapter::InitializeAsync(CancelToken token) {
  // Kept in the member so that later callers wait for the same work instead of starting it again.
  if (!_initialization) _initialization = RemoteContent::Initialize();
  try {
    co_await engine::Cancellable(*_initialization, token);
  } catch (const engine::Cancelled&) {
    // A cancelled wait says nothing about the initialization itself, so it is kept for the next
    // caller. Without this branch the one below would drop it.
    throw;
  } catch (...) {
    _initialization.reset();  // the next call tries again
    throw;
  }
}

Task<int> AddressablesAdapter::UpdateCatalogsAsync(CancelToken token) {
  const std::vector<std::string> newer = co_await RemoteContent::FindNewerCatalogs(token);
  if (!newer.empty()) co_await RemoteContent::UpdateCatalogs(newer, token);
  co_return int(newer.size());
}

Task<> AddressablesAdapter::DownloadDependenciesAsync(std::string label, ProgressCallback onProgress,
                                                      CancelToken token) {
  {
    // The place lives in this inner block, so it is given back before the check below, and also
    // when the download throws.
    std::optional<engine::Semaphore::Place> place;
    if (_downloadGate) place = co_await _downloadGate->Enter(token);
    co_await RemoteContent::Download(label, std::move(onProgress), token);
  }
  // A download that ends without an error isn't taken as proof: bytes that are still missing
  // become a StateError.
  const int64_t left = RemoteContent::DownloadSize({label});
  if (left == 0) co_return;
  throw engine::StateError(engine::Format(
      "[Bundles] Cache integrity check failed for '{0}': download reported success but {1} bytes "
      "still need downloading. The bundle was not written to the shared cache.",
      label, left));
}

Task<int64_t> AddressablesAdapter::GetDownloadSizeAsync(std::vector<std::string> labels, CancelToken token) {
  if (labels.empty()) co_return 0;
  const int64_t size = RemoteContent::DownloadSize(labels);
  const engine::Ref<IPadDownloadSizeProvider> packs = PadDownloadSizeProviderRegistry::Provider();
  if (!packs) co_return size;
  // Packs answer 0 or less when they have nothing to do with the labels, so 100 remote bytes and
  // -1 from the packs give 100.
  co_return size + std::max<int64_t>(0, co_await packs->GetDownloadSizeAsync(std::move(labels), token));
}

Task<SizeInfo> AddressablesAdapter::GetSizeInfoAsync(std::vector<std::string> labels, CancelToken token) {
  SizeInfo info;
  if (labels.empty()) co_return info;
  const BundleLocations bundles = BundlesOf(labels);
  info.DownloadBytes = co_await GetDownloadSizeAsync(labels, token);
  // Packs can add bytes that the located bundles don't count. With 100 in bundles and 140 to
  // download, the total is 140.
  info.TotalBytes = std::max(TotalSize(bundles), info.DownloadBytes);
  info.ResourceCount = int(bundles.size());
  info.PerLabelDownloadBytes.emplace();
  for (const std::string& label : labels) {
    token.ThrowIfCancelled();
    // Asks for the label alone, with a copy, as `labels` is still needed for the loop and the move
    // after it.
    const int64_t size = co_await GetDownloadSizeAsync({label}, token);
    (*info.PerLabelDownloadBytes)[label] = size;
  }
  info.Labels = std::move(labels);
  co_return info;
}

Task<std::map<std::string, SizeInfo>> AddressablesAdapter::GetBatchSizeInfoAsync(
    std::vector<std::string> labels, CancelToken token) {
  token.ThrowIfCancelled();
  std::map<std::string, SizeInfo> sizes;
  // Unknown labels go first, so they are absent from the result instead of having a size of 0.
  std::erase_if(labels, [](const std::string& label) { return !RemoteContent::Knows(label); });
  if (labels.empty()) co_return sizes;

  std::map<std::string, IPadDownloadSizeProvider::BundleSizes> bundleSizes;
  for (const std::string& label : labels) {
    const BundleLocations bundles = BundlesOf({label});
    // Packs get sizes by file name without folder and extension: "a/x.bundle" becomes "x".
    for (const auto& [address, bundle] : bundles)
      bundleSizes[label][std::filesystem::path(address).stem()] = bundle.size;
    sizes[label] = {
        .TotalBytes = TotalSize(bundles), .ResourceCount = int(bundles.size()), .Labels = {label}};
  }
  // Without a pack provider all labels are asked of the remote content; with one, just those it
  // names.
  std::vector<std::string> remote = labels;
  if (const engine::Ref<IPadDownloadSizeProvider> packs = PadDownloadSizeProviderRegistry::Provider()) {
    const PadBatchResult result = co_await packs->GetBatchDownloadSizesAsync(labels, bundleSizes, token);
    // Must run before the remote loop, because it assigns where that one adds. A label with 30
    // bytes in packs and 50 outside ends at 80.
    for (const auto& [label, size] : result.PadSizes) {
      if (auto found = sizes.find(label); found != sizes.end())
        found->second.DownloadBytes = std::max<int64_t>(0, size);
    }
    remote = result.LabelsNeedingCdnQuery;
  }
  for (const std::string& label : remote) {
    // Looks the label up instead of indexing, which would add an entry for a label that wasn't
    // asked for.
    if (auto found = sizes.find(label); found != sizes.end())
      found->second.DownloadBytes += RemoteContent::DownloadSize({label});
  }
  for (auto& [label, info] : sizes) {
    info.TotalBytes = std::max(info.TotalBytes, info.DownloadBytes);
    info.PerLabelDownloadBytes = {{label, info.DownloadBytes}};
  }
  co_return sizes;
}

Task<bool> AddressablesAdapter::ClearCacheAsync(std::string label, CancelToken token) {
  if (label.empty()) co_return false;
  co_return co_await engine::Cancellable(RemoteContent::ClearCache(std::move(label)), token);
}

// An answer from the packs wins, and the remote size isn't asked then. Otherwise 0 bytes left
// means downloaded.
Task<DownloadInfo> AddressablesAdapter::GetDownloadInfoAsync(std::string label, CancelToken token) {
  if (const engine::Ref<IPadDownloadSizeProvider> packs = PadDownloadSizeProviderRegistry::Provider()) {
    if (std::optional<DownloadInfo> info = co_await packs->GetDownloadInfoAsync(label, token))
      co_return *info;
  }
  const int64_t size = RemoteContent::DownloadSize({label});
  co_return size < 1 ? DownloadInfo::Downloaded() : DownloadInfo::NeedsDownload(size);
}

static Task<engine::Handle<engine::Object>> EndOf(engine::Handle<engine::Object> handle,
                                                  IAddressablesAdapter::ProgressCallback onProgress,
                                                  CancelToken token) {
  // Polls once a frame; a cancelled token ends the wait by an exception from NextFrame.
  while (!handle.Done()) {
    if (onProgress) onProgress(handle.Progress());
    co_await engine::NextFrame(engine::Point::Update, token);
  }
  co_await handle;  // throws what went wrong
  // The loop can end before it has reported the full value, so 1 is sent here, after success.
  if (onProgress) onProgress(1);
  co_return handle;
}

Task<engine::Handle<engine::Object>> AddressablesAdapter::LoadAssetAsync(std::string label,
                                                                         const engine::TypeInfo& type,
                                                                         ProgressCallback onProgress,
                                                                         CancelToken token) {
  // Loading is requested before the coroutine is entered, so `type` needn't be carried into it.
  return EndOf(engine::Assets::Load(std::move(label), type), std::move(onProgress), token);
}

}  // namespace RiruzuraVozav::Bundles
