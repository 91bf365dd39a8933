// Which bundles a store delivers in asset packs, and which of these are here.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/sdk/AssetPacks.h"

namespace RiruzuraVozav::Bundles::PAD {

struct PadAddressResolutionResult {
  bool HasPadMapping = false;                       // some of its bundles lie in packs
  bool HasUnmappedBundles = false;                  // some don't
  std::vector<std::string> DownloadAssetPackNames;  // without those that came with the application
  std::string FailureReason;                        // empty unless nobody could tell
};

/// All of it is the same for the whole run. Sizes are bytes.
class PlayAssetDeliveryHelper {
 public:
  using Sizes = std::map<std::string, int64_t>;

  /// Whether the build has made any packs.
  static bool IsPadRuntimeDataAvailable();

  /// An address is any key of the content catalogs.
  static PadAddressResolutionResult GetAssetPacksForAddress(const std::string& address);
  /// The same for one whose bundles are known.
  static PadAddressResolutionResult MapBundleSizesToPacks(const Sizes& bundleSizes);
  static void PopulateCachesFromPreResolved(const std::string& address, PadAddressResolutionResult result);

  // Without asking the store.
  static bool IsOnDevice(const std::string& pack);
  static int64_t GetTotalPackBundleSize(const std::string& pack);

  // What the store says. Where it can't be asked, nothing is downloaded and nothing weighs anything.
  static engine::Task<bool> AreAssetPacksDownloadedAsync(std::vector<std::string> packs);
  static engine::Task<int64_t> GetAssetPacksDownloadSizeAsync(std::vector<std::string> packs);
  /// Who asks for the same pack meanwhile gets the same answer.
  static engine::Task<engine::sdk::AssetPacks::States> GetAssetPackStatesAsync(std::string pack);

 private:
  struct RuntimeData;
  static RuntimeData& Data();
};

}  // namespace RiruzuraVozav::Bundles::PAD
