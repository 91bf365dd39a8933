// The sets of remote config files on this device, each in a folder of its own.
#pragma once

#include <filesystem>

#include "Sources/game/RemoteConfigs/LocalConfigManifest.h"
#include "engine/tasks/Task.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

/// Checksums that tell whether a file is still the one that this version of the game wrote.
class FilesHashService {
 public:
  explicit FilesHashService(std::string_view clientVersion);
  std::string GetHash(std::string_view textData) const;

 private:
  const std::string salt_;
};

class FilesCacheService final : public engine::Object {
 public:
  FilesCacheService(engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                    engine::Ref<IReducedProjectConfigsService> projectConfigs, std::string clientVersion,
                    const std::string& cacheDirName);

  /// All sets that this version of the game wrote. Whatever else is there is deleted.
  std::vector<engine::Ref<LocalConfigManifest>> ReadAllStoragesWithManifests();
  /// None for a file that isn't there, isn't what was written, or can't be the config of this name.
  std::optional<std::string> TryReadFile(const FileKey& key, const LocalConfigManifest& manifest) const;

  // False, with a word in the log, when the disk refuses. The manifest's own file is only written by itself.
  engine::Task<bool> WriteFileAsync(FileKey key, std::string text, engine::Ref<LocalConfigManifest> manifest);
  engine::Task<bool> WriteManifestAsync(engine::Ref<LocalConfigManifest> manifest);
  bool DeleteFile(const FileKey& key, LocalConfigManifest& manifest);
  void DeleteManifestAndStorage(const LocalConfigManifest& manifest);

 private:
  engine::Ref<LocalConfigManifest> ReadManifest(const std::filesystem::path& directory) const;
  engine::Task<bool> WriteAsync(std::filesystem::path file, std::string text);
  std::filesystem::path FileOf(const FileKey& key, const LocalConfigManifest& manifest) const;

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const engine::Ref<IReducedProjectConfigsService> _reducedProjectConfigsService;
  const std::string _supportedClientVersion;
  const FilesHashService _filesHashService;
  const std::filesystem::path _rootDirectoryPath;
};

/// What both the cache and the network ask of a text before anybody uses it: throws unless it is the
/// config's.
void CheckConfigText(const std::string& text, const FileKey& key,
                     const IReducedProjectConfigsService& projectConfigs);

/// Longer ones are refused, from whatever side they come. In bytes.
constexpr int64_t longestConfigFile = 16 << 20;

}  // namespace Ortavia::Velodash
