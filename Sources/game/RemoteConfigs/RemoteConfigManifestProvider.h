// Which remote configs there are.
#pragma once

#include "Sources/game/RemoteConfigs/DownloadService.h"
#include "Sources/game/Services/Service.h"
#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

/// content/Settings/CdnManifestConfig.json.
class CdnManifestConfig final : public engine::Asset {
 public:
  std::string urlTemplate;  // "{version}" is the application's
  // How often DownloadAsync lets its download service try; counts for the manifest, not for the
  // config files.
  int maxAttempts = 3;

  REFLECTED(CdnManifestConfig);
};

// InitializeAsync has to come first: GetManifestAsync doesn't start anything by itself.
class IRemoteConfigManifestProvider {
 public:
  /// Begins the download, once.
  virtual engine::Task<> InitializeAsync() = 0;
  /// Waits for the download; unset when there is none.
  virtual engine::Task<engine::Ref<RemoteConfigManifest>> GetManifestAsync() = 0;

 protected:
  // Protected and not virtual: nobody can delete a provider through this interface, so its
  // lifetime is that of the object behind it.
  ~IRemoteConfigManifestProvider() = default;
};

class RemoteConfigManifestOnCdnProvider final : public engine::Object, public IRemoteConfigManifestProvider {
 public:
  RemoteConfigManifestOnCdnProvider(bool isEnabled, engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                                    std::string appVersion);
  engine::Task<> InitializeAsync() override;
  engine::Task<engine::Ref<RemoteConfigManifest>> GetManifestAsync() override;

 private:
  // Throws KeyError when the asset with the settings is missing.
  engine::Task<engine::Ref<RemoteConfigManifest>> DownloadAsync();

  const bool _isEnabled;
  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  // Replaces "{version}" in the template, so each version of the application can have a manifest
  // of its own.
  const std::string _appVersion;
  // Unset until InitializeAsync has run on an enabled provider. Kept after the download ends, as
  // later callers take the result from it.
  std::optional<engine::Task<engine::Ref<RemoteConfigManifest>>> _resolveTask;
};

SERVICE(IRemoteConfigManifestProvider, RemoteConfigManifestProvider);

}  // namespace Ortavia::Velodash
