/*
 * Finds the asset packs behind an address, and tells whether they are on the device and how much
 * is left to fetch. Data() holds the shared state: the pack list written by the build, bundle
 * sizes from the catalogs, resolved addresses and store requests. An address is resolved to its
 * bundles, those are mapped to packs, and the asynchronous methods then ask the store about packs
 * without a local path.
 */
#include "packages/bundles/Runtime/PAD/PlayAssetDeliveryHelper.h"

#include <algorithm>
#include <filesystem>

#include "engine/assets/RemoteContent.h"
#include "engine/core/Format.h"
#include "engine/core/Static.h"
#include "engine/json/FieldByField.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"

using namespace engine;

namespace RiruzuraVozav::Bundles::PAD {

namespace {

/// As the build writes it.
struct PackEntry {
  enum DeliveryType : int { None = 0, InstallTime = 1, FastFollow = 2, OnDemand = 3 };
  std::string m_AssetPackName;
  int m_DeliveryType = None;
  std::vector<std::string> AssetBundles;
  REFLECTED(PackEntry);
};
REFLECT(PackEntry) {
  FIELD(m_AssetPackName);
  FIELD(m_DeliveryType);
  FIELD(AssetBundles);
}

void Warn(const std::string& text) { LogWarning("[Bundles.PAD] " + text); }

/// Entry by entry, so that a damaged one costs no other.
std::vector<PackEntry> ParseCustomAssetPacksData(std::string_view text) {
  // Compared character by character, so the file must be written without spaces here, and each
  // entry must end with its list of bundles, as the first "]}" is taken for its end.
  constexpr std::string_view begin = R"({"Entries":[)", end = "]}";
  std::vector<PackEntry> entries;
  if (!text.starts_with(begin)) {
    Warn("Invalid CustomAssetPacksData.json format");
    Warn("Failed to parse CustomAssetPacksData.json");
    return entries;
  }
  size_t from = begin.size();
  // For an empty list the closing "]}" of the file would otherwise be read as an entry.
  if (text.substr(from) == end) return entries;
  // With "]}" found at 80, the first entry is 12 to 81, and the search goes on at 83, past the
  // comma. After the last entry the skipped character is the "]" of the outer list, so no further
  // "]}" is found and the loop ends.
  for (size_t to; (to = text.find(end, from)) != text.npos; from = to + end.size() + 1) {
    try {
      entries.push_back(json::ReadFields<PackEntry>(text.substr(from, to + end.size() - from)));
    } catch (const Error& error) {
      Warn("Failed to parse entry: " + error.Message());
    }
  }
  return entries;
}

}  // namespace

struct PlayAssetDeliveryHelper::RuntimeData {
  std::map<std::string, PackEntry> packs;
  // A bundle listed in several packs belongs to the last one read.
  std::map<std::string, std::string> packOfBundle;
  Sizes bundleSizes;  // by the catalogs
  std::map<std::string, PadAddressResolutionResult> resolutions;
  std::map<std::string, Task<sdk::AssetPacks::States>> requests;

  RuntimeData();
};

PlayAssetDeliveryHelper::RuntimeData& PlayAssetDeliveryHelper::Data() {
  static Static<RuntimeData> data;
  return *data;
}

// Drops folders and the last extension, so "a/b.bundle" gives "b". The names in the pack list must
// have the same form, or bundles count as unmapped.
static std::string BundleNameOf(const AssetLocation& bundle) {
  return std::filesystem::path(bundle.source).stem();
}

PlayAssetDeliveryHelper::RuntimeData::RuntimeData() {
  try {
    for (const PackEntry& entry :
         ParseCustomAssetPacksData(Files::Read(Folders::Made() / "Bundles/CustomAssetPacksData.json"))) {
      packs[entry.m_AssetPackName] = entry;
      for (const std::string& bundle : entry.AssetBundles) packOfBundle[bundle] = entry.m_AssetPackName;
    }
    for (const AssetLocation& bundle : RemoteContent::Bundles())
      bundleSizes.emplace(BundleNameOf(bundle), bundle.size);
    if (packs.empty()) return;
    LogInfo(Format("[Bundles.PAD] Loaded CustomAssetPacksData.json with {0} bundle mappings",
                   packOfBundle.size()));
  } catch (const Error& error) {
    // What was read before the error stays in use. If only the catalogs fail, packs are still
    // mapped, but bundles without a size count as 0.
    Warn("Failed to load CustomAssetPacksData.json: " + error.Message());
  }
}

bool PlayAssetDeliveryHelper::IsPadRuntimeDataAvailable() { return !Data().packOfBundle.empty(); }

// ---- Which packs an address needs ----

static void CollectBundleSizes(const AssetLocation& location, PlayAssetDeliveryHelper::Sizes& sizes) {
  // A location without a size is left out, yet its dependencies are still followed. A bundle
  // reached twice keeps its first size.
  if (location.size > 0) sizes.emplace(BundleNameOf(location), location.size);
  for (const AssetLocation& needed : location.dependencies) CollectBundleSizes(needed, sizes);
}

PadAddressResolutionResult PlayAssetDeliveryHelper::GetAssetPacksForAddress(const std::string& address) {
  if (!IsPadRuntimeDataAvailable()) return {};
  if (auto known = Data().resolutions.find(address); known != Data().resolutions.end()) return known->second;
  try {
    Sizes bundles;
    for (const AssetLocation& location : RemoteContent::Locate({address}))
      CollectBundleSizes(location, bundles);
    // The right side runs first, so an error leaves no empty result in the cache. Failures aren't
    // kept, and the next call tries again.
    return Data().resolutions[address] = MapBundleSizesToPacks(bundles);
  } catch (const Error& error) {
    Warn("Failed to resolve asset packs for address '" + address + "': " + error.Message());
    return {.FailureReason = "Resolution exception: " + error.Message()};
  }
}

PadAddressResolutionResult PlayAssetDeliveryHelper::MapBundleSizesToPacks(const Sizes& bundleSizes) {
  PadAddressResolutionResult result;
  for (const auto& [bundle, size] : bundleSizes) {
    auto pack = Data().packOfBundle.find(bundle);
    if (pack == Data().packOfBundle.end()) {
      result.HasUnmappedBundles = true;
      continue;
    }
    result.HasPadMapping = true;
    // Counted as mapped but not named, so a mapping with no names means that nothing has to be
    // downloaded from packs.
    if (Data().packs[pack->second].m_DeliveryType == PackEntry::InstallTime) continue;
    std::vector<std::string>& names = result.DownloadAssetPackNames;
    // Several bundles of one pack name it once, in the order of first use.
    if (std::ranges::count(names, pack->second) == 0) names.push_back(pack->second);
  }
  return result;
}

void PlayAssetDeliveryHelper::PopulateCachesFromPreResolved(const std::string& address,
                                                            PadAddressResolutionResult result) {
  // A result that is already cached for the address wins over the new one.
  Data().resolutions.emplace(address, std::move(result));
}

// ---- What of them is here ----

bool PlayAssetDeliveryHelper::IsOnDevice(const std::string& pack) {
  return !sdk::AssetPacks::Current().PathOf(pack).empty();
}

int64_t PlayAssetDeliveryHelper::GetTotalPackBundleSize(const std::string& pack) {
  int64_t total = 0;
  // Looking up with [] adds an empty entry for an unknown name, so an unknown pack or bundle adds
  // 0.
  for (const std::string& bundle : Data().packs[pack].AssetBundles) total += Data().bundleSizes[bundle];
  return total;
}

Task<sdk::AssetPacks::States> PlayAssetDeliveryHelper::GetAssetPackStatesAsync(std::string pack) {
  auto& requests = Data().requests;
  // Callers that ask while a request is running share it; a finished one is replaced, so its
  // answer isn't reused for later questions.
  if (auto known = requests.find(pack); known == requests.end() || known->second.Done())
    requests[pack] = sdk::AssetPacks::Current().RequestStates({pack});
  return requests[pack];
}

/// None where the store has no answer, which is logged.
static Task<std::optional<sdk::AssetPacks::States>> AskAsync(std::string pack, std::string what) {
  try {
    sdk::AssetPacks::States answer = co_await PlayAssetDeliveryHelper::GetAssetPackStatesAsync(pack);
    if (!answer.states.empty()) co_return answer;
    Warn("Could not get state for AssetPack '" + pack + "', treating as not downloaded");
  } catch (const Error& error) {
    Warn(Format("Failed to {0} for AssetPack '{1}': {2}", what, pack, error.Message()));
  }
  co_return std::nullopt;
}

// Needs at least one state; AskAsync() returns no answer with an empty list.
static bool IsCompleted(const sdk::AssetPacks::States& answer) {
  return answer.states.front().status == sdk::AssetPacks::Status::Completed;
}

Task<bool> PlayAssetDeliveryHelper::AreAssetPacksDownloadedAsync(std::vector<std::string> packs) {
  for (const std::string& pack : packs) {
    if (IsOnDevice(pack)) continue;
    const auto answer = co_await AskAsync(pack, "check download status");
    // A pack without an answer counts as not downloaded, and the remaining packs aren't asked.
    if (!answer || !IsCompleted(*answer)) co_return false;
  }
  co_return !packs.empty();
}

Task<int64_t> PlayAssetDeliveryHelper::GetAssetPacksDownloadSizeAsync(std::vector<std::string> packs) {
  int64_t size = 0;
  for (const std::string& pack : packs) {
    if (IsOnDevice(pack)) continue;
    const auto answer = co_await AskAsync(pack, "get download size");
    // Packs without an answer add nothing, so the sum can be too low: 30 bytes open, one Completed
    // and one unanswered give 30.
    if (answer && !IsCompleted(*answer)) size += answer->totalBytes;
  }
  co_return size;
}

}  // namespace RiruzuraVozav::Bundles::PAD
