/*
 * Keeps unpacked bundles on disk, each in a folder whose name carries part of its checksum. Take
 * turns an archive that already lies beside those folders into such a folder: it checks length and
 * SHA-256, extracts, then measures the result with the same Has that tells whether a bundle is
 * present. Remove clears the place before extraction and after a failed measurement.
 */
#include "engine/assets/BundleCache.h"

#include <algorithm>
#include <mutex>

#include "engine/storage/Checksum.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "engine/storage/Zip.h"

namespace engine {

namespace fs = std::filesystem;

fs::path BundleCache::Folder() { return Folders::Cache() / "bundles"; }

BundleCache::FileList BundleCache::FilesOf(const Bundle& bundle) {
  FileList files;
  for (const auto& [name, size] : bundle.files)
    files.emplace_back(AddressOfFile(name), FolderOf(bundle) / name);
  return files;
}

bool BundleCache::Has(const Bundle& bundle) {
  const fs::path folder = FolderOf(bundle);
  return std::ranges::all_of(bundle.files, [&](const auto& file) {
    std::error_code error;
    return fs::file_size(folder / file.first, error) == uintmax_t(file.second) && !error;
  });
}

/// A folder that is half gone must not pass for a whole one, so it loses its name first.
void BundleCache::Remove(const fs::path& fileOrFolder) {
  std::error_code none;
  const fs::path gone = fileOrFolder.string() + ".gone";
  // What an interrupted removal left under this name would make the rename fail, so it goes first.
  fs::remove_all(gone, none);
  fs::rename(fileOrFolder, gone, none);
  fs::remove_all(gone, none);
}

void BundleCache::Take(const Bundle& bundle) {
  static std::mutex one;  // who gave a download up may begin it again while the first is being unpacked
  // The lock outlives removed, so the archive is gone before the next caller enters. That one then
  // finds the bundle by Has and returns at once.
  std::lock_guard lock(one);
  const fs::path archive = ArchiveOf(bundle);
  struct Removed {
    const fs::path& file;
    ~Removed() {
      std::error_code none;
      fs::remove(file, none);
    }
  } removed{archive};
  const Error damaged("DataProcessingError: a bundle came damaged");
  try {
    if (Has(bundle)) return;
    Remove(FolderOf(bundle));
    const std::string bytes = Files::Read(archive);
    if (int64_t(bytes.size()) != bundle.size || Checksum::Sha256(bytes) != bundle.sha256) throw damaged;
    size_t unpacked = 0;
    for (const auto& [file, size] : bundle.files) unpacked += size_t(size);
    Zip::Extract(bytes, FolderOf(bundle), unpacked);
  } catch (const PackedDataError&) {
    throw damaged;
  } catch (const ArgumentError&) {  // a name leads out of the folder
    throw damaged;
  } catch (const FileError&) {
    throw Error("the disk refuses the download");
  } catch (const fs::filesystem_error&) {
    throw Error("the disk refuses the download");
  }
  // An archive with the right checksum may still lack a listed file or hold one of another size.
  if (Has(bundle)) return;
  Remove(FolderOf(bundle));
  throw damaged;
}

std::vector<fs::path> BundleCache::AllBut(const std::vector<std::string>& names) {
  std::vector<fs::path> others;
  std::error_code none;
  for (const auto& entry : fs::directory_iterator(Folder(), none)) {
    // Whole names are compared, so a leftover archive is listed even when its folder's name is
    // given: "A-12.zip" isn't "A-12".
    if (!std::ranges::count(names, entry.path().filename().string())) others.push_back(entry.path());
  }
  return others;
}

}  // namespace engine
