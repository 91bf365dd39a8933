// Which bundles there are, and what lies in them.
#pragma once

#include <cstdint>
#include <filesystem>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/json/Value.h"

namespace engine {

/// A zip archive of files, named as they lie below content/.
struct Bundle {
  std::string name;  // "CoastNight"
  std::string file;  // its name where it comes from
  int64_t size = 0;  // of the archive, in bytes
  std::string sha256;
  std::vector<std::string> labels;
  std::vector<std::pair<std::string, int64_t>> files;  // with their sizes

  /// Where it lies in the cache; another version lies elsewhere.
  std::string FolderName() const { return name + "-" + sha256.substr(0, 16); }
  bool operator==(const Bundle&) const = default;
};

struct Catalog {
  std::string name;
  std::string address;  // of the folder with the bundles; ends with "/"
  std::vector<Bundle> bundles;
  std::unordered_map<std::string, std::set<size_t>> bundlesByKey;  // made by Parse

  /// Those that are meant by an address, a label or a name of their own.
  std::vector<const Bundle*> BundlesOf(std::string_view key) const;

  /// Trusts no text. A json::Error when a name could mean another place than one inside its folder, or a file
  /// isn't content: code and shaders come with the game only.
  static Catalog Parse(std::string_view text);
  json::Value ToJson() const;
};

/// "Models/CoastNight/Sea" for "Models/CoastNight/Sea.glb".
std::string AddressOfFile(const std::filesystem::path& name);

/// What lies in which bundle, by content/Bundles.json: {"CoastNight": ["Tracks/CoastNight",
/// "Models/CoastNight/*"]}.
class BundlePlan {
 public:
  BundlePlan() = default;
  explicit BundlePlan(const std::filesystem::path& contentFolder);

  /// Empty for what the game comes with.
  std::string BundleOf(std::string_view address) const;

 private:
  std::vector<std::pair<std::string, std::string>> bundles_;  // by address, or by its beginning and "*"
};

}  // namespace engine
