// The bundles on this device. Each lies unpacked in a folder of its own, which is there whole or not at all,
// whenever the program is killed. From any thread.
#pragma once

#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "engine/assets/Catalog.h"
#include "engine/core/Error.h"

namespace engine {

struct BundleCache {
  static std::filesystem::path Folder();
  static std::filesystem::path FolderOf(const Bundle& bundle) { return Folder() / bundle.FolderName(); }
  /// Where its archive is put before it is taken.
  static std::filesystem::path ArchiveOf(const Bundle& bundle) {
    return Folder() / (bundle.FolderName() + ".zip");
  }

  /// What it holds, by address.
  using FileList = std::vector<std::pair<std::string, std::filesystem::path>>;
  static FileList FilesOf(const Bundle& bundle);

  /// Looks at the sizes of all files.
  static bool Has(const Bundle& bundle);
  /// Checks its archive and unpacks it, and removes the archive in any case. Error.
  static void Take(const Bundle& bundle);
  /// What else lies there than these.
  static std::vector<std::filesystem::path> AllBut(const std::vector<std::string>& names);
  static void Remove(const std::filesystem::path& fileOrFolder);
};

}  // namespace engine
