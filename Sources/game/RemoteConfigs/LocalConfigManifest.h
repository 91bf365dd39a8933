// What this device has of a set of config files.
#pragma once

#include "Sources/game/RemoteConfigs/RemoteConfigManifest.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"
#include "packages/base/Runtime/Serialization/SerializableDictionary.h"

namespace Ortavia::Velodash {

/// Stored beside the files. Its name is that of their folder.
class LocalConfigManifest final : public engine::Object {
 public:
  enum class EFileStatus : int { NotDownloaded = 0, Downloaded = 1 };
  struct FileData {
    std::string Hash;  // of the file here; empty while there is none
    EFileStatus Status = EFileStatus::NotDownloaded;
    RemoteConfigManifest::FileData RemoteFileData;

    FileKey Key() const { return RemoteFileData.Key(); }
    REFLECTED(FileData);
  };
  using Files = engine::Map<FileKey, FileData>;

  LocalConfigManifest() = default;
  /// With the files that replace a config of this version of the game. ArgumentError when two replace the
  /// same one.
  LocalConfigManifest(RiruzuraVozav::Base::ILogger& logger, const RemoteConfigManifest& manifest,
                      std::string clientVersion, std::string name,
                      const IReducedProjectConfigsService& projectConfigs);

  std::string Name;

  const std::string& SupportedClientVersion() const { return _supportedClientVersion; }
  const std::string& ConfigVersion() const { return _configVersion; }
  Files& AllFiles() { return *_files.Get(); }
  const Files& AllFiles() const { return *_files.Get(); }
  int DownloadedCount() const;
  void FileDownloaded(const FileKey& key, std::string hash);
  void FileDeleted(const FileKey& key);

  std::string ToString() const;

 private:
  void AfterRead();

  std::string _supportedClientVersion, _configVersion;
  RiruzuraVozav::JsonUtils::SerializableDictionary<FileKey, FileData> _files;
  REFLECTED(LocalConfigManifest);
};

}  // namespace Ortavia::Velodash
