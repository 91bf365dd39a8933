/*
 * Keeps for each address the files that have it. The constructor sorts what lies in the content
 * folder by the bundle plan into files or sourcesOfBundles, then adds what RemoteContent names as
 * here. Add lets nothing join an address that the game itself brings.
 */
#include "engine/assets/Library.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/assets/BundleCache.h"
#include "engine/assets/Catalog.h"
#include "engine/assets/RemoteContent.h"
#include "engine/storage/Folders.h"

namespace engine {

namespace fs = std::filesystem;

Static<Library> library;

std::vector<Loader>& Loaders() {
  static std::vector<Loader> loaders;  // made by whichever static initialiser comes first
  return loaders;
}

bool Loader::Fits(const fs::path& file, const TypeInfo& wanted) const {
  const TypeInfo& made = type();
  // Either class may be the more general one. The ending must match with its dot and its case.
  return (made.Is(*wanted.ancestors.front().slot) || wanted.Is(*made.ancestors.front().slot)) &&
         std::ranges::count(endings, file.extension().string());
}

bool IsInside(const fs::path& file, const fs::path& folder) {
  // The slash keeps "/bundles2/a" from counting as inside "/bundles".
  return file.native().starts_with(folder.native() + "/");
}

Library::Library() {
  std::error_code none;  // small tests have no content
  const BundlePlan plan(Folders::Content());
  for (const auto& entry : fs::recursive_directory_iterator(Folders::Content(), none)) {
    if (!entry.is_regular_file()) continue;
    const std::string address = AddressOfFile(entry.path().lexically_relative(Folders::Content()));
    (plan.BundleOf(address).empty() ? files : sourcesOfBundles)[address].push_back(entry.path().string());
  }
  // Directories come in no certain order, and Add searches these lists as sorted ones.
  for (Files* some : {&files, &sourcesOfBundles})
    for (auto& [address, alike] : *some) std::ranges::sort(alike);
  for (const auto& [address, file] : RemoteContent::FilesHere()) Add(address, file.string());
}

bool Library::IsBuiltIn(const std::string& address) const {
  auto found = files.find(address);
  // The first file speaks for all, since Add never mixes files into a built-in address.
  return found != files.end() && !IsInside(found->second.front(), BundleCache::Folder());
}

void Library::Add(const std::string& address, std::string file) {
  if (IsBuiltIn(address)) return;
  std::vector<std::string>& alike = files[address];
  // A file that is already listed is not added twice.
  if (!std::ranges::count(alike, file)) alike.insert(std::ranges::upper_bound(alike, file), std::move(file));
}

const std::vector<std::string>& Library::FilesOf(std::string_view address) const {
  auto found = files.find(std::string(address));
  if (found == files.end()) throw UnknownAddress("there is no '" + std::string(address) + "'");
  return found->second;
}

}  // namespace engine
