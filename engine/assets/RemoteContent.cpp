/*
 * Keeps the books on bundles that are fetched after the game: what the catalog names, what lies in
 * the cache, what is on its way. All of it is shared state in one Remote, which starts with the
 * catalog that the game comes with, or a newer one fetched earlier. Download and UpdateCatalogs
 * leave the slow disk work to workers and then pass lists of files to Install, which swaps them
 * into the asset library. A bundle counts as here only if its folder name matches too, so one that
 * the catalog has renewed is missing while its older version stays in use.
 */
#include "engine/assets/RemoteContent.h"

#include <algorithm>
#include <map>
#include <memory>
#include <optional>
#include <set>

#include "engine/assets/BundleCache.h"
#include "engine/assets/Catalog.h"
#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/net/HttpRequest.h"
#include "engine/storage/Checksum.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "engine/tasks/Wait.h"
#include "engine/tasks/Worker.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr double catalogTimeout = 5;  // seconds

/// A bundle on its way. The last one who waits takes it along.
struct Transfer {
  ~Transfer() {
    // The map of transfers holds weak pointers, so the waiting Downloads are the owners, and this
    // runs when the last of them leaves.
    cancel.Cancel();
    if (task.Done()) task.Started()->seen = true;  // that it failed is no news when nobody waits any more
  }
  Ref<HttpRequest> request;
  CancelSource cancel;
  Task<> task;
};

struct Remote {
  // The order matters: both file names are made from the checksum of the built-in catalog, and the
  // second Use replaces that checksum. So the names stay the same however often a newer catalog is
  // fetched.
  Remote() {
    const fs::path builtIn = Folders::Made() / "Bundles/catalog.json";
    if (!Use(builtIn)) return;  // small tests have none
    // One that was fetched for another version of the game is none for this one.
    fetched = BundleCache::Folder() / ("catalog-" + checksum + ".json");
    replaced = BundleCache::Folder() / ("replaced-" + checksum + ".json");
    const bool isNewer = Use(fetched);
    // The current catalog goes first; the older list then only fills in names that aren't here
    // yet.
    AddThoseHere(catalog);
    Catalog older;
    if (isNewer && Read(replaced, older)) AddThoseHere(older);
  }

  /// Its text; none when there is no such catalog.
  static std::optional<std::string> Read(const fs::path& file, Catalog& catalog) {
    std::error_code none;
    if (!fs::exists(file, none)) return {};
    try {
      std::string text = Files::Read(file);
      // Throws before it assigns, so a damaged file leaves the catalog as it was, and the built-in
      // one stays in use.
      catalog = Catalog::Parse(text);
      return text;
    } catch (const Error& error) {
      LogWarning("a catalog of bundles is damaged: " + error.Message());
      return {};
    }
  }
  bool Use(const fs::path& file) {
    const std::optional<std::string> text = Read(file, catalog);
    if (text) checksum = Checksum::Crc32(*text);
    return text.has_value();
  }
  void AddThoseHere(const Catalog& from) {
    // A bundle must still be named by the current catalog, even if an older list brings it up;
    // otherwise it is left out and Initialize removes its folder.
    for (const Bundle& bundle : from.bundles)
      if (!here.contains(bundle.name) && !catalog.BundlesOf(bundle.name).empty() && BundleCache::Has(bundle))
        here[bundle.name] = {bundle};
  }
  bool IsHere(const Bundle& bundle) const {
    auto found = here.find(bundle.name);
    return found != here.end() && found->second.bundle.FolderName() == bundle.FolderName();
  }
  struct Installed {
    Bundle bundle;  // perhaps an older version than the catalog's
    // A count of 1 means that only this record holds it. UseOf gives out copies, and ClearCache
    // refuses when there are more. A new version gets its own.
    std::shared_ptr<const void> uses = std::make_shared<char>();
  };

  Catalog catalog;
  std::string checksum;  // of its text
  fs::path fetched;      // where a newer one is kept
  fs::path replaced;     // and the bundles that were here when it came
  std::map<std::string, Installed> here;
  std::map<std::string, std::weak_ptr<Transfer>> transfers;
  std::vector<RemoteContent::Rewrite> rewrites;
};
Static<Remote> remote;

AssetLocation LocationOf(const Bundle& bundle) {
  return {.address = bundle.name,
          .source = remote->catalog.address + bundle.file,
          .provider = "RemoteBundle",
          .type = "engine::Bundle",
          .size = bundle.size};
}

std::string Rewritten(AssetLocation location) {
  // Each one sees the source that the one before has left.
  for (RemoteContent::Rewrite rewrite : remote->rewrites) location.source = rewrite(location);
  return location.source;
}

// The name is taken by value, since a coroutine would keep only the reference, and a temporary is
// gone after the first wait.
Task<std::string> FetchText(std::string name, CancelToken token) {
  auto request = New<HttpRequest>(
      "GET",
      Rewritten({.address = name, .source = remote->catalog.address + name, .provider = "RemoteCatalog"}));
  request->SetTimeout(catalogTimeout);
  co_await request->Send(token);
  co_return request->Text();
}

}  // namespace

UnknownKey::UnknownKey() : KeyError("Invalid key: no catalog has it") {}

// ---- Between the cache and the library ----

RemoteContent::FileList RemoteContent::FilesHere() {
  FileList files;
  for (const auto& [name, installed] : remote->here)
    std::ranges::move(BundleCache::FilesOf(installed.bundle), std::back_inserter(files));
  return files;
}

std::shared_ptr<const void> RemoteContent::UseOf(const fs::path& file) {
  if (remote->here.empty()) return nullptr;
  const fs::path name = file.lexically_relative(BundleCache::Folder());
  // The first part of the path below the cache is the bundle's folder. An empty path has no first
  // part to look at, hence the check before it.
  for (const auto& [bundle, installed] : remote->here)
    if (!name.empty() && *name.begin() == installed.bundle.FolderName()) return installed.uses;
  return nullptr;
}

/// Paths are slow to make and to copy: a worker lists the files, and they are moved from there.
void RemoteContent::Install(const Bundle& bundle, const std::shared_ptr<FileList>& files) {
  if (remote->IsHere(bundle)) return;
  // The old version's files leave the library before the new ones come, as both may hold the same
  // addresses. This has to happen while the record still names the old folder.
  if (auto old = remote->here.find(bundle.name); old != remote->here.end())
    Assets::RemoveFiles(BundleCache::FolderOf(old->second.bundle));
  remote->here[bundle.name] = {bundle};
  for (const auto& [address, file] : *files) Assets::AddFile(address, file);
}

Task<> RemoteContent::Initialize() {
  // What stays is the two catalog files and the folder of each bundle in use, older versions
  // included. The list is made before the worker starts, so that the worker needn't touch the
  // shared state.
  std::vector<std::string> names = {remote->fetched.filename(), remote->replaced.filename()};
  for (const auto& [name, installed] : remote->here) names.push_back(installed.bundle.FolderName());
  const std::vector<fs::path> others = BundleCache::AllBut(names);
  if (others.empty()) co_return;
  co_await OnWorker([others] {
    for (const fs::path& other : others) BundleCache::Remove(other);
  });
}

/// Those that a key needs; none for what the game comes with.
std::vector<const Bundle*> RemoteContent::BundlesOf(std::string_view key) {
  return Assets::IsBuiltIn(key) ? std::vector<const Bundle*>() : remote->catalog.BundlesOf(key);
}

std::vector<const Bundle*> RemoteContent::Missing(std::string_view key) {
  std::vector<const Bundle*> missing = BundlesOf(key);
  // An empty list may mean that the key needs no bundle or that nobody knows it; only the second
  // throws.
  if (missing.empty() && !Knows(key)) throw UnknownKey();
  std::erase_if(missing, [](const Bundle* bundle) { return remote->IsHere(*bundle); });
  return missing;
}

// ---- Catalogs ----

Task<std::vector<std::string>> RemoteContent::FindNewerCatalogs(CancelToken token) {
  std::vector<std::string> newer;
  if (remote->catalog.address.empty()) co_return newer;
  // Only tells whether the two differ: any other checksum counts as newer.
  if (co_await FetchText("catalog.hash", token) != remote->checksum) newer.push_back(remote->catalog.name);
  co_return newer;
}

Task<> RemoteContent::UpdateCatalogs(std::vector<std::string> names, CancelToken token) {
  if (!std::ranges::count(names, remote->catalog.name)) co_return;
  const std::string text = co_await FetchText("catalog.json", token);
  struct Read {
    Catalog catalog;
    std::vector<std::pair<Bundle, std::shared_ptr<FileList>>> here;
  };
  // Becomes the list of replaced bundles: the versions that are here now, which the new catalog
  // may no longer name.
  Catalog old = remote->catalog;
  old.bundles.clear();
  for (const auto& [name, installed] : remote->here) old.bundles.push_back(installed.bundle);
  // Whatever the worker throws comes before any change to the shared state, so the catalog in use
  // stays.
  const Read read = co_await OnWorker([text, old, file = remote->fetched, replaced = remote->replaced] {
    Read read;
    try {
      read.catalog = Catalog::Parse(text);
    } catch (const json::Error&) {
      throw Error("the catalog came damaged");
    }
    try {
      // Written before the new catalog: if the second write fails, the old catalog is still there
      // with a list that fits. The other way round, the next start could miss the older versions.
      Files::Write(replaced, old.ToJson().ToText());
      Files::Write(file, text);
    } catch (const FileError&) {
      throw Error("the disk refuses the catalog");
    }
    // Versions that the cache already has are installed without a download.
    for (const Bundle& bundle : read.catalog.bundles)
      if (BundleCache::Has(bundle))
        read.here.emplace_back(bundle, std::make_shared<FileList>(BundleCache::FilesOf(bundle)));
    return read;
  });
  // Nothing waits from here on, so no other coroutine on this thread runs between the new catalog
  // and the installs.
  remote->catalog = read.catalog;
  remote->checksum = Checksum::Crc32(text);
  for (const auto& [bundle, files] : read.here) Install(bundle, files);
}

// ---- What there is ----

bool RemoteContent::Knows(std::string_view key) {
  // Asks BundlesOf and not Missing, which calls this function in turn.
  return Assets::Exists(key) || !BundlesOf(key).empty() ||
         (Assets::Exists("Labels") && !Assets::WithLabel(key).empty());
}

std::vector<AssetLocation> RemoteContent::Locate(const std::vector<std::string>& keys) {
  std::vector<AssetLocation> locations;
  std::set<std::string> seen;
  for (const std::string& key : keys) {
    if (!seen.insert(key).second) continue;
    std::vector<AssetLocation> found = Assets::Locate(key);
    // Known but not in the library, as with something in a bundle that hasn't come: the key itself
    // stands in as the source.
    if (found.empty() && Knows(key))
      found.push_back({.address = key, .source = key, .provider = "RemoteContent"});
    for (AssetLocation& location : found) {
      for (const Bundle* bundle : BundlesOf(key)) location.dependencies.push_back(LocationOf(*bundle));
      locations.push_back(std::move(location));
    }
  }
  return locations;
}

std::vector<AssetLocation> RemoteContent::Bundles() {
  std::vector<AssetLocation> all;
  for (const Bundle& bundle : remote->catalog.bundles) all.push_back(LocationOf(bundle));
  return all;
}

int64_t RemoteContent::DownloadSize(const std::vector<std::string>& keys) {
  // A set, since keys may share bundles: if one key needs bundles of 3 and 5 bytes and another the
  // one of 5, the sum is 8 and not 13.
  std::set<const Bundle*> missing;
  for (const std::string& key : keys)
    for (const Bundle* bundle : Missing(key)) missing.insert(bundle);
  int64_t size = 0;
  for (const Bundle* bundle : missing) size += bundle->size;
  return size;
}

// ---- The cache ----

/// Goes on with what has come when nobody waits any more: it would be a pity.
Task<> RemoteContent::Fetch(Ref<HttpRequest> request, Bundle bundle, CancelToken token) {
  // The token reaches only the request; once that is done, unpacking and installing run to their
  // end.
  try {
    co_await request->Send(token);
  } catch (const HttpError& error) {
    // More bytes than the catalog promises means that the length limit set in Download was passed.
    // Other failures go on unchanged.
    if (error.result == HttpResult::DataProcessingError && request->DownloadedBytes() > bundle.size)
      throw Error("DataProcessingError: a bundle came damaged");
    throw;
  }
  // Install is reached only if the worker succeeds, so a bundle that fails there never gets into
  // the library.
  Install(bundle, co_await OnWorker([bundle] {
            BundleCache::Take(bundle);
            return std::make_shared<FileList>(BundleCache::FilesOf(bundle));
          }));
}

Task<> RemoteContent::Download(std::string key, std::function<void(float)> onProgress, CancelToken token) {
  // Copies, because UpdateCatalogs may replace the catalog that the pointers lead into while this
  // waits.
  std::vector<Bundle> missing;
  for (const Bundle* bundle : Missing(key)) missing.push_back(*bundle);
  double done = 0, all = 0;
  for (const Bundle& bundle : missing) all += double(bundle.size);
  for (const Bundle& bundle : missing) {
    // Counts the bundle in full, and what is still to come is taken off below. With bundles of 30
    // and 70 bytes and 35 of the second loaded, that is (100 - 35) / 100 = 0.65. One that is
    // skipped counts as done.
    done += double(bundle.size);
    if (remote->IsHere(bundle)) continue;  // it has come for somebody else
    std::weak_ptr<Transfer>& known = remote->transfers[bundle.FolderName()];
    std::shared_ptr<Transfer> transfer = known.lock();
    // A finished transfer may be a failed one that another waiter still holds, so it isn't joined
    // but begun anew.
    if (!transfer || transfer->task.Done()) {
      known = transfer = std::make_shared<Transfer>();
      transfer->request = New<HttpRequest>("GET", Rewritten(LocationOf(bundle)));
      transfer->request->SetDownloadFile(BundleCache::ArchiveOf(bundle));
      transfer->request->SetLongestAnswer(bundle.size);
      transfer->task = Fetch(transfer->request, bundle, transfer->cancel.Token());
    }
    // Looks once a frame instead of awaiting the task, so each waiter reports its own progress and
    // can be cancelled without ending the download for others.
    while (!transfer->task.Done()) {
      const int64_t left = std::max<int64_t>(0, bundle.size - transfer->request->DownloadedBytes());
      if (onProgress) onProgress(float((done - double(left)) / all));
      co_await NextFrame(Point::Update, token);
    }
    // Done by now: this only passes on a failure.
    co_await transfer->task;
  }
  // Also reached when nothing was missing; the division by a sum of 0 is then never made.
  if (onProgress) onProgress(1);
}

Task<bool> RemoteContent::ClearCache(std::string key) {
  const std::vector<const Bundle*> bundles = BundlesOf(key);
  // Looks at all bundles before it touches one, so a refusal leaves everything as it was.
  for (const Bundle* bundle : bundles) {
    auto found = remote->here.find(bundle->name);
    if (found != remote->here.end() && found->second.uses.use_count() > 1) co_return false;
  }
  std::vector<fs::path> folders;
  for (const Bundle* bundle : bundles) {
    folders.push_back(BundleCache::FolderOf(*bundle));
    auto found = remote->here.find(bundle->name);
    if (found == remote->here.end()) continue;
    folders.push_back(BundleCache::FolderOf(found->second.bundle));  // perhaps an older version
    // Library and record forget the bundle before the worker deletes its folder, so nobody is led
    // to files that are vanishing.
    Assets::RemoveFiles(folders.back());
    remote->here.erase(found);
  }
  co_await OnWorker([folders] {
    for (const fs::path& folder : folders) BundleCache::Remove(folder);
  });
  co_return true;
}

// ---- Where bundles come from ----

void RemoteContent::AddRewrite(Rewrite rewrite) {
  // Function pointers compare by address, which is how a second adding is noticed.
  if (!std::ranges::count(remote->rewrites, rewrite)) remote->rewrites.push_back(rewrite);
}
void RemoteContent::RemoveRewrite(Rewrite rewrite) { std::erase(remote->rewrites, rewrite); }

}  // namespace engine
