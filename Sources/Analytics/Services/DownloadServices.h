// How content reaches the player.
#pragma once

#include <optional>

#include "Sources/Analytics/Services/EventService.h"
#include "engine/core/Map.h"

namespace Ortavia::Velodash {
struct ContentUpdatePopupAction;
struct ContentUpdatePopupShown;
}  // namespace Ortavia::Velodash

namespace Ortavia::Analytics::Velodash {

/// How long each asset took to come. A slow one is reported already while it comes.
class AnalyticAddressablesService final : public EventService {
 public:
  explicit AnalyticAddressablesService(engine::Ref<IAnalyticsService> analyticsService);
  void Dispose() override;

 private:
  enum class EStatus { PendingDownload, DownloadOk, DownloadFailed };
  struct Data {
    EStatus status = EStatus::PendingDownload;
    int attempts = 1, requests = 1;
    float startTime = 0;
    std::optional<int64_t> size;  // in bytes, that were to come; unset until it is known
    bool isReported = false;
    /// Seconds after which it counts as slow.
    float MinDownloadTime() const;
  };
  void HandleDownloadAddressablesStarted(const std::string& asset);
  void HandleDownloadAddressablesFinished(const std::string& asset, bool success);
  void HandleLevelContentBecameAvailable(const std::string& levelName);
  engine::Task<> Watch(std::string asset);
  void Report(const std::string& asset);

  engine::Map<std::string, Data> _processedAssets;
  engine::CancelSource life_;
};

/// What players do where content is missing.
class AnalyticsContentUpdatePopup final : public EventService {
 public:
  explicit AnalyticsContentUpdatePopup(engine::Ref<IAnalyticsService> analyticsService);

 private:
  void OnPopupShown(const Ortavia::Velodash::ContentUpdatePopupShown& record);
  void OnPopupAction(const Ortavia::Velodash::ContentUpdatePopupAction& record);
};

}  // namespace Ortavia::Analytics::Velodash
