/*
 * Downloads texts with retries, where a text that fails its check costs an attempt just as a
 * broken request does. Both download methods create a request object of their own and hand it a
 * check. The one for manifests also keeps what it parsed, and the one for files is the check that
 * the cache applies as well.
 */
#include "Sources/game/RemoteConfigs/DownloadService.h"

#include "Sources/game/RemoteConfigs/FilesCacheService.h"
#include "Sources/game/Services/BaseUnityJsonWebRequest.h"
#include "engine/core/Format.h"

using engine::Ref;
using engine::Task;

namespace Ortavia::Velodash {

namespace {

class JsonDownloadWebRequest final : public BaseUnityJsonWebRequest {
 public:
  explicit JsonDownloadWebRequest(Ref<ILogger> logger) : BaseUnityJsonWebRequest(std::move(logger)) {}

  /// The text that `check` lets through without throwing. None when all attempts failed.
  Task<std::optional<std::string>> DownloadAsync(std::string url, int maxAttempts,
                                                 std::function<void(const std::string&)> check) {
    constexpr int TimeoutMs = 20'000, RetryDelayMs = 10'000;
    // The count is tested after the attempt, so at least one request is made. With maxAttempts 3
    // there are up to three requests and two delays.
    for (int attempt = 1;; ++attempt) {
      // Waiting for the network uses up no attempt.
      co_await AwaitInetAsync(true);
      std::string failure;
      try {
        const Ref<engine::HttpRequest> request =
            co_await JsonWebRequestAsync("GET", url, {}, TimeoutMs, longestConfigFile);
        TryLogRequest(request, false);
        check(request->Text());
        co_return request->Text();
      } catch (const std::exception&) {
        // C++ allows no co_await inside a handler, so only the message is kept here and the delay
        // follows below.
        failure = engine::ErrorInfo(std::current_exception()).message;
      }
      Logger()->Warning(
          engine::Format("JsonDownloadWebRequest.DownloadAsync failed: {0}. Url: '{1}'", failure, url));
      if (attempt >= maxAttempts) co_return std::nullopt;
      co_await Delay(RetryDelayMs, true);
    }
  }
};

}  // namespace

Task<Ref<RemoteConfigManifest>> DownloadService::DownloadManifestAsync(std::string url) {
  Ref<RemoteConfigManifest> manifest;
  co_await engine::New<JsonDownloadWebRequest>(_logger)->DownloadAsync(
      std::move(url), _maxAttempts, [&](const std::string& text) {
        // The result leaves through the captured reference, and the returned text is dropped. An
        // unset manifest is thrown on so that it is retried.
        manifest = engine::json::Read<Ref<RemoteConfigManifest>>(text);
        if (!manifest) throw engine::json::Error("an empty manifest");
      });
  co_return manifest;
}

Task<std::optional<std::string>> DownloadService::DownloadFileAsync(std::string url, FileKey key) {
  co_return co_await engine::New<JsonDownloadWebRequest>(_logger)->DownloadAsync(
      std::move(url), _maxAttempts,
      [this, key](const std::string& text) { CheckConfigText(text, key, *projectConfigs_); });
}

}  // namespace Ortavia::Velodash
