// A set of remote config files, from the server's manifest to the texts.
#pragma once

#include "Sources/game/RemoteConfigs/ConfigFilesCrc32Parameters.h"
#include "Sources/game/RemoteConfigs/DownloadService.h"
#include "Sources/game/RemoteConfigs/FilesCacheService.h"
#include "Sources/game/RemoteConfigs/IConfigs.h"

namespace Ortavia::Velodash {

class ConfigsWithServerSynchronization final : public engine::Object, public IConfigs {
 public:
  ConfigsWithServerSynchronization(engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                                   engine::Ref<FilesCacheService> cacheService,
                                   engine::Ref<ConfigFilesCrc32Parameters> builtin,
                                   engine::Ref<LocalConfigManifest> manifest);

  /// Reads what the cache has. A file that can't be used is deleted, and the set lacks it.
  void ValidateAllFilesPresentAndCorrect();
  /// Fetches what the cache lacks. It never fails; Status() tells how it ended.
  engine::Task<> SynchronizeFilesAsync(engine::Ref<DownloadService> downloadService, std::string urlPrefix);

  const engine::Map<FileKey, std::string>& Configs() const override { return _configs; }
  const LocalConfigManifest& Manifest() const override { return *manifest_; }
  EStatus Status() const override { return status_; }
  void DeleteManifestAndAnyData() override;

 private:
  engine::Task<> DownloadFileAsync(FileKey key, engine::Ref<DownloadService> downloadService,
                                   std::string url);
  void SetStatusFlag(EStatus flag, const std::string& reason);

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const engine::Ref<FilesCacheService> _cacheService;
  const engine::Ref<ConfigFilesCrc32Parameters> builtin_;
  const engine::Ref<LocalConfigManifest> manifest_;
  engine::Map<FileKey, std::string> _configs;
  EStatus status_ = EStatus::Ok;
};

}  // namespace Ortavia::Velodash
