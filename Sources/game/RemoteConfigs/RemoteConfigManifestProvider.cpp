/*
 * Downloads the server's manifest once and hands the result to whoever asks. InitializeAsync
 * stores the running task without waiting for it, so the start of the game isn't held up;
 * GetManifestAsync waits for that task. An unset manifest stands for each ordinary way of having
 * none: disabled, not initialized, no server, or a failed download.
 */
#include "Sources/game/RemoteConfigs/RemoteConfigManifestProvider.h"

#include "Sources/Common/Network/BackendHosts.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/core/Strings.h"

using engine::Ref;
using engine::Task;

namespace Ortavia::Velodash {

REFLECT(CdnManifestConfig) {
  BASE(Asset);
  FIELD(urlTemplate);
  FIELD(maxAttempts);
}

RemoteConfigManifestOnCdnProvider::RemoteConfigManifestOnCdnProvider(bool isEnabled,
                                                                     Ref<RiruzuraVozav::Base::ILogger> logger,
                                                                     std::string appVersion)
    : _isEnabled(isEnabled), _logger(std::move(logger)), _appVersion(std::move(appVersion)) {}

Task<> RemoteConfigManifestOnCdnProvider::InitializeAsync() {
  // The stored task also marks that the download has begun, so a second call doesn't start
  // another.
  if (_isEnabled && !_resolveTask) _resolveTask = DownloadAsync();
  co_return;
}

Task<Ref<RemoteConfigManifest>> RemoteConfigManifestOnCdnProvider::GetManifestAsync() {
  if (!_isEnabled) co_return nullptr;
  if (!_resolveTask) {
    // Asking too early doesn't start the download; the caller goes on without remote configs.
    _logger->Warning("GetManifestAsync called before InitializeAsync — returning null");
    co_return nullptr;
  }
  co_return co_await *_resolveTask;
}

Task<Ref<RemoteConfigManifest>> RemoteConfigManifestOnCdnProvider::DownloadAsync() {
  auto config = engine::Assets::Get<CdnManifestConfig>("Settings/CdnManifestConfig");
  // A missing asset is an error in the game's content and throws, unlike a server that can't be
  // reached.
  if (!config) throw engine::KeyError("CdnManifestConfig not found");
  // The version goes in before the host is looked up, so the lookup gets the finished address.
  const std::string url = BackendHosts::Find(engine::Replace(config->urlTemplate, "{version}", _appVersion));
  // An address that still begins with a slash has no host in front of it. It ends here without a
  // request, logged as a plain message and not as a failure.
  if (url.starts_with("/")) {
    _logger->Print("no server has remote configs");
    co_return nullptr;
  }
  _logger->Print("CDN manifest download started: " + url);
  auto service = engine::New<DownloadService>(_logger, nullptr, config->maxAttempts);
  const Ref<RemoteConfigManifest> manifest = co_await service->DownloadManifestAsync(url);
  if (manifest) {
    _logger->Print(engine::Format("CDN manifest download succeeded: version={0}, files={1}",
                                  manifest->Version(), manifest->files.size()));
  } else {
    _logger->Warning("CDN manifest download failed: " + url);
  }
  co_return manifest;
}

}  // namespace Ortavia::Velodash
