// make-bundles CONTENT FOLDER: packs what CONTENT/Bundles.json lists into bundles with a catalog.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <future>
#include <map>

#include "Sources/game/Bundles/BundlesStorageURLProvider.h"
#include "engine/assets/Catalog.h"
#include "engine/storage/Checksum.h"
#include "engine/storage/Files.h"
#include "engine/storage/Zip.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr int64_t largest = 6 << 20;  // a phone on its way has it in some seconds

/// The labels of content/Labels.json that something in the bundle has.
std::vector<std::string> LabelsOf(const std::vector<fs::path>& files, const json::Value& labels) {
  std::vector<std::string> found;
  for (const json::Member& label : labels.Members()) {
    // One marked entry that meets one file is enough. "UI/Shop*" is a plain prefix and fits
    // "UI/Shop/Main" as well as "UI/ShopOld"; without the star the whole address must be equal.
    const bool fits = std::ranges::any_of(label.value.Elements(), [&](const json::Value& marked) {
      std::string_view wanted = marked.AsText();
      const bool isFolder = wanted.ends_with('*');
      if (isFolder) wanted.remove_suffix(1);
      return std::ranges::any_of(files, [&](const fs::path& file) {
        const std::string address = AddressOfFile(file);
        return isFolder ? address.starts_with(wanted) : address == wanted;
      });
    });
    if (fits) found.push_back(label.name);
  }
  return found;
}

Bundle Pack(const std::string& name, std::vector<fs::path> files, const fs::path& content,
            const fs::path& folder, const json::Value& labels) {
  // A folder is walked in no particular order. Sorting keeps the order of the entries, on which
  // the archive's bytes and checksum depend, the same from run to run.
  std::ranges::sort(files);
  Bundle bundle{.name = name, .labels = LabelsOf(files, labels)};
  std::vector<Zip::Entry> entries;
  for (const fs::path& file : files) {
    entries.push_back({.name = file, .content = Files::Read(content / file)});
    bundle.files.emplace_back(file, int64_t(entries.back().content.size()));
  }
  const std::string archive = Zip::Pack(entries);
  bundle.size = int64_t(archive.size());
  bundle.sha256 = Checksum::Sha256(archive);
  bundle.file = bundle.FolderName() + ".zip";
  // 6 << 20 is 6291456 bytes, and exactly that many still pass. The check stands before the write,
  // so an archive that is too large doesn't reach the folder.
  if (bundle.size > largest) throw Error(name + " is larger than 6 MB: make two of it");
  Files::Write(folder / bundle.file, archive);
  return bundle;
}

// Groups the files by bundle, packs the bundles side by side, then writes the catalog and clears
// out old archives.
void PackAll(const fs::path& content, const fs::path& folder) {
  const BundlePlan plan(content);
  std::map<std::string, std::vector<fs::path>> files;  // by bundle
  for (const auto& entry : fs::recursive_directory_iterator(content)) {
    const fs::path name = entry.path().lexically_relative(content);
    // Folders, and files that the plan gives no bundle, end up with an empty name and are left
    // out.
    const std::string bundle = entry.is_regular_file() ? plan.BundleOf(AddressOfFile(name)) : "";
    if (!bundle.empty()) files[bundle].push_back(name);
  }
  const json::Value labels = json::Parse(Files::Read(content / "Labels.json"));
  // The tasks hold references to the names, files and labels above. Should something throw, the
  // futures are destroyed first, and those of std::async wait for their tasks, so the references
  // stay valid.
  std::vector<std::future<Bundle>> packed;
  for (const auto& [name, some] : files)
    packed.push_back(
        std::async(std::launch::async, [&] { return Pack(name, some, content, folder, labels); }));

  Catalog catalog{.name = "levels",
                  .address = Ortavia::Velodash::BundlesStorageURLProvider::DefaultBundlesStorageURL};
  // get() waits for a bundle and throws its error here, before a catalog is written. The futures
  // stand in the order of the map, so the catalog is sorted by bundle name.
  for (auto& bundle : packed) catalog.bundles.push_back(bundle.get());
  const std::string text = catalog.ToJson().ToText();
  Catalog::Parse(text);  // as strictly as the game
  Files::Write(folder / "catalog.json", text);
  Files::Write(folder / "CustomAssetPacksData.json", R"({"Entries":[]})");  // no store has any of them
  // Comes last, so that a failure further up deletes none of the earlier archives. Files that
  // aren't .zip stay.
  for (const auto& entry : fs::directory_iterator(folder)) {
    if (entry.path().extension() == ".zip" &&
        !std::ranges::count(catalog.bundles, entry.path().filename().string(), &Bundle::file))
      fs::remove(entry.path());
  }
}

}  // namespace

int main(int count, char** arguments) {
  // The program's own name counts too. The exit code is 2 for wrong arguments, 1 for an error and
  // 0 when all is packed.
  if (count != 3) {
    std::fputs("make-bundles CONTENT FOLDER\n", stderr);
    return 2;
  }
  try {
    PackAll(arguments[1], arguments[2]);
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
