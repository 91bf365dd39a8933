// Fetches remote configs.
#pragma once

#include "Sources/game/RemoteConfigs/RemoteConfigManifest.h"
#include "engine/tasks/Task.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

/// Tries several times, and waits 10 seconds in between. Without a network it waits for one.
class DownloadService final : public engine::Object {
 public:
  DownloadService(engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                  engine::Ref<IReducedProjectConfigsService> projectConfigs, int maxAttempts)
      : _logger(std::move(logger)), projectConfigs_(std::move(projectConfigs)), _maxAttempts(maxAttempts) {}

  // What went wrong with each attempt is logged.
  /// Unset when all failed.
  engine::Task<engine::Ref<RemoteConfigManifest>> DownloadManifestAsync(std::string url);
  /// The text, once it is known to be the config's. None when all failed.
  engine::Task<std::optional<std::string>> DownloadFileAsync(std::string url, FileKey key);

 private:
  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const engine::Ref<IReducedProjectConfigsService> projectConfigs_;
  const int _maxAttempts;
};

}  // namespace Ortavia::Velodash
