// What content there is, and what was loaded of it. For the sources of this room.
#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Static.h"

namespace engine {

constexpr std::string_view jsonEnding = ".json";

/// Reads files of some endings as a kind of asset.
struct Loader {
  std::vector<std::string_view> endings;
  TypeGetter type;
  Ref<Asset> (*read)(const std::filesystem::path& file);

  bool Fits(const std::filesystem::path& file, const TypeInfo& wanted) const;
};
std::vector<Loader>& Loaders();

bool IsInside(const std::filesystem::path& file, const std::filesystem::path& folder);

/// What lies under content/ and in bundles.
struct Library {
  // By address. A path would take three times as much.
  using Files = std::unordered_map<std::string, std::vector<std::string>>;
  using AsType = std::pair<std::filesystem::path, const TypeInfo*>;  // a file as it is read; none for JSON

  Library();
  bool IsBuiltIn(const std::string& address) const;
  void Add(const std::string& address, std::string file);
  /// Throws UnknownAddress.
  const std::vector<std::string>& FilesOf(std::string_view address) const;

  Files files, sourcesOfBundles;
  std::map<AsType, Ref<Asset>> loaded;
};
extern Static<Library> library;

}  // namespace engine
