// Content that comes after the game. It lies in bundles, which a catalog names; once a bundle is here, what
// it holds is found as if it lay under content/.
//
//   if (RemoteContent::DownloadSize({"Tracks/CoastNight"}) > 0)
//     co_await RemoteContent::Download("Tracks/CoastNight");
//   Assets::Load<SceneObject>("Tracks/CoastNight");
//
// A key is an address, a label, or the name of a bundle. docs/content.md tells how content gets into one.
#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace engine {

struct Bundle;
class HttpRequest;

/// No catalog has the key, nor has the game it.
struct UnknownKey : KeyError {
  UnknownKey();
};

/// What goes wrong is told without addresses, paths and keys. A bundle that arrives damaged is a
/// "DataProcessingError"; what the network says comes through as it is.
class RemoteContent {
 public:
  /// Clears away what no catalog names any more. Bundles that are here are used without it.
  static Task<> Initialize();

  // ---- Catalogs ----

  /// The names of the catalogs that are newer where they come from.
  static Task<std::vector<std::string>> FindNewerCatalogs(CancelToken token = {});
  /// Fetches them. What is here stays in use until its new version has come, also at the next starts.
  static Task<> UpdateCatalogs(std::vector<std::string> names, CancelToken token = {});

  // ---- What there is ----

  /// Whether it is here, or could be.
  static bool Knows(std::string_view key);
  /// Whatever any of the keys stands for, once, with the bundles that it needs as dependencies. Keys that
  /// nobody knows add nothing.
  static std::vector<AssetLocation> Locate(const std::vector<std::string>& keys);
  /// All bundles of the catalogs.
  static std::vector<AssetLocation> Bundles();
  using FileList = std::vector<std::pair<std::string, std::filesystem::path>>;  // by address
  /// What the bundles that are here hold.
  static FileList FilesHere();
  /// In bytes; 0 when all is here. Throws UnknownKey.
  static int64_t DownloadSize(const std::vector<std::string>& keys);

  // ---- The cache ----

  /// Fetches the bundles that the key needs and that aren't here. Each one is checked, and appears whole or
  /// not at all. Who waits for the same one shares its download, which ends when nobody waits any more.
  static Task<> Download(std::string key, std::function<void(float)> onProgress = {}, CancelToken token = {});
  /// Removes the bundles of a key. False while one is in use: a handle of something in it isn't released.
  static Task<bool> ClearCache(std::string key);

  // ---- Where bundles come from ----

  /// Says from where a bundle or catalog is really fetched, of which `source` is the address that the catalog
  /// has. Several are asked in turn; adding one twice is once.
  using Rewrite = std::string (*)(const AssetLocation& location);
  static void AddRewrite(Rewrite rewrite);
  static void RemoveRewrite(Rewrite rewrite);

 private:
  friend class Assets;
  /// Whoever holds it uses the bundle of this file; unset for what the game comes with.
  static std::shared_ptr<const void> UseOf(const std::filesystem::path& file);
  static std::vector<const Bundle*> BundlesOf(std::string_view key);
  static std::vector<const Bundle*> Missing(std::string_view key);
  static void Install(const Bundle& bundle, const std::shared_ptr<FileList>& files);
  static Task<> Fetch(Ref<HttpRequest> request, Bundle bundle, CancelToken token);
};

}  // namespace engine
