/*
 * Tells how much asset packs add to the download of labels, with PlayAssetDeliveryHelper doing the
 * lookups. Single sizes and infos ask the store about packs that aren't on the device, while the
 * batch call adds up bundle sizes the helper already holds. The class enters itself in the
 * registry at the CodeLoaded stage.
 */
#include "packages/bundles/Runtime/PAD/PadDownloadSizeProvider.h"

#include <algorithm>
#include <set>

#include "engine/host/FrameLoop.h"
#include "packages/bundles/Runtime/PAD/PlayAssetDeliveryHelper.h"

using namespace engine;
using Helper = RiruzuraVozav::Bundles::PAD::PlayAssetDeliveryHelper;

namespace RiruzuraVozav::Bundles::PAD {

static void Register() { PadDownloadSizeProviderRegistry::Provider() = New<PadDownloadSizeProvider>(); }
static const bool registers = FrameLoop::On(LoadStage::CodeLoaded, &Register);

Task<int64_t> PadDownloadSizeProvider::GetDownloadSizeAsync(std::vector<std::string> labels,
                                                            CancelToken token) {
  // -1 means that there is no pack data, unlike 0, which means that no pack to download was found.
  if (!Helper::IsPadRuntimeDataAvailable()) co_return -1;
  // A set, so that a pack shared by several labels is counted once.
  std::set<std::string> packs;
  for (const std::string& label : labels) {
    token.ThrowIfCancelled();
    const PadAddressResolutionResult found = Helper::GetAssetPacksForAddress(label);
    packs.insert(found.DownloadAssetPackNames.begin(), found.DownloadAssetPackNames.end());
  }
  // What is here already is left to the download's own check.
  const int64_t size = co_await Helper::GetAssetPacksDownloadSizeAsync({packs.begin(), packs.end()});
  co_return packs.empty() ? 0 : std::max<int64_t>(size, 1);
}

Task<PadBatchResult> PadDownloadSizeProvider::GetBatchDownloadSizesAsync(
    std::vector<std::string> labels, std::map<std::string, BundleSizes> preResolvedBundleSizes,
    CancelToken token) {
  PadBatchResult result;
  const bool hasPacks = Helper::IsPadRuntimeDataAvailable();
  for (const std::string& label : labels) {
    token.ThrowIfCancelled();
    // Set before the checks, so a label that goes to the CDN query still has its entry of 0.
    int64_t& size = result.PadSizes[label] = 0;
    auto bundles = preResolvedBundleSizes.find(label);
    if (!hasPacks || bundles == preResolvedBundleSizes.end()) {
      result.LabelsNeedingCdnQuery.push_back(label);
      continue;
    }
    const PadAddressResolutionResult found = Helper::MapBundleSizesToPacks(bundles->second);
    Helper::PopulateCachesFromPreResolved(label, found);
    if (found.HasUnmappedBundles) result.LabelsNeedingCdnQuery.push_back(label);
    // Counted per label: two labels that share a missing pack of 50 bytes get 50 each.
    for (const std::string& pack : found.DownloadAssetPackNames)
      if (!Helper::IsOnDevice(pack)) size += Helper::GetTotalPackBundleSize(pack);
  }
  co_return result;
}

Task<std::optional<DownloadInfo>> PadDownloadSizeProvider::GetDownloadInfoAsync(std::string label,
                                                                                CancelToken) {
  const PadAddressResolutionResult found = Helper::GetAssetPacksForAddress(label);
  // Comes before the mapping test, since a failed resolution has no mapping either and would pass
  // for a label without packs.
  if (!found.FailureReason.empty()) co_return DownloadInfo::Unknown(found.FailureReason);
  if (!found.HasPadMapping) co_return std::nullopt;
  const std::vector<std::string>& packs = found.DownloadAssetPackNames;
  // An empty list with a mapping means install-time packs only. It needs its own test because
  // AreAssetPacksDownloadedAsync() returns false for an empty list.
  if (packs.empty() || co_await Helper::AreAssetPacksDownloadedAsync(packs))
    co_return DownloadInfo::Downloaded();
  co_return DownloadInfo::NeedsDownload(co_await Helper::GetAssetPacksDownloadSizeAsync(packs));
}

}  // namespace RiruzuraVozav::Bundles::PAD
