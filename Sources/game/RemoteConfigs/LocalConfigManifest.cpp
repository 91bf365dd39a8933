/*
 * Keeps the record of which remote files this device has for one set of configs. The constructor
 * turns the server's manifest into a map from config key to file, with nothing downloaded yet;
 * FileDownloaded and FileDeleted then move single entries between the two states. A manifest read
 * from storage passes through AfterRead instead, which restores the same guarantees: there is a
 * map, and each key is the one its file computes.
 */
#include "Sources/game/RemoteConfigs/LocalConfigManifest.h"

#include "Sources/game/RemoteConfigs/ListConverters.h"
#include "engine/core/Format.h"

namespace Ortavia::Velodash {

REFLECT(LocalConfigManifest::FileData) {
  FIELD(Hash);
  FIELD(Status);
  FIELD(RemoteFileData);
}
// Name isn't among the fields, so reading a manifest leaves it empty, and whoever reads one has to
// set it.
REFLECT(LocalConfigManifest) {
  FIELD(_supportedClientVersion);
  FIELD(_configVersion);
  FIELD(_files).With(SerializableDictionaryJsonConverter());
}

LocalConfigManifest::LocalConfigManifest(RiruzuraVozav::Base::ILogger& logger,
                                         const RemoteConfigManifest& manifest, std::string clientVersion,
                                         std::string name,
                                         const IReducedProjectConfigsService& projectConfigs)
    : Name(std::move(name)),
      _supportedClientVersion(std::move(clientVersion)),
      _configVersion(manifest.Version()) {
  // Made before the loop, so that even a server manifest with no files leaves a map here;
  // AllFiles() dereferences it without a check.
  Files& files = _files.Get().emplace();
  for (const RemoteConfigManifest::FileData& file : manifest.files) {
    const FileKey key = file.Key();
    // A file for a config that this build doesn't register is skipped with a warning, so a newer
    // server manifest can still be used.
    if (!projectConfigs.TryGetConfigInfo(key)) {
      logger.Warning("no config info for: " + key + ", not implemented yet?");
    } else if (!files.try_emplace(key, FileData{.RemoteFileData = file}).second) {
      // Keys lose their ".json": files named "AdsParameters" and "AdsParameters.json" both give
      // "AdsParameters" and end up here.
      throw engine::ArgumentError("two remote files replace " + key);
    }
  }
}

void LocalConfigManifest::AfterRead() {
  if (!_files.Get()) throw engine::json::Error("a manifest without files");
  for (const auto& [key, file] : AllFiles()) {
    // FileDownloaded and FileDeleted look entries up by key, so an entry under a foreign key would
    // mark the wrong config.
    if (key != file.Key()) throw engine::json::Error("the file of " + key + " is that of another config");
  }
}

int LocalConfigManifest::DownloadedCount() const {
  return int(std::ranges::count_if(
      AllFiles(), [](const auto& file) { return file.second.Status == EFileStatus::Downloaded; }));
}
void LocalConfigManifest::FileDownloaded(const FileKey& key, std::string hash) {
  FileData& file = AllFiles().at(key);
  file.Hash = std::move(hash);
  file.Status = EFileStatus::Downloaded;
}
// Hash and status change together, as in FileDownloaded: the hash is empty whenever the status is
// NotDownloaded.
void LocalConfigManifest::FileDeleted(const FileKey& key) {
  FileData& file = AllFiles().at(key);
  file.Hash.clear();
  file.Status = EFileStatus::NotDownloaded;
}

std::string LocalConfigManifest::ToString() const {
  return engine::Format("{0}: version {1} for {2}, {3} of {4} files downloaded", Name, _configVersion,
                        _supportedClientVersion, DownloadedCount(), AllFiles().size());
}

}  // namespace Ortavia::Velodash
