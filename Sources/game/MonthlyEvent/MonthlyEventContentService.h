// What the seasons of the months have to download before they can run.
#pragma once

#include "Sources/game/Bundles/IContentDownloadHandle.h"
#include "Sources/game/Services/Service.h"
#include "engine/core/Map.h"

namespace RiruzuraVozav::Bundles {
class IBundlesProcess;
class IBundlesService;
}  // namespace RiruzuraVozav::Bundles

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEventConfigData;
class MonthlyEventsBank;

class IEventContentHandle : public IContentDownloadHandle {
 public:
  // A reference into the handle's data, so copy the id if it has to outlive the handle.
  virtual const std::string& EventId() const = 0;
  /// What is here already. Never fails, and ends at once with the latest answer while somebody else asks.
  virtual engine::Task<ContentDownloadStatus> RefreshStatusAsync() = 0;
  // Does nothing unless a download runs.
  virtual void CancelDownload() = 0;

 protected:
  // Protected, so that nobody deletes a handle through this interface.
  ~IEventContentHandle() = default;
};

class IMonthlyEventContentService {
 public:
  /// The same for all who ask for a season.
  virtual engine::Ref<IEventContentHandle> GetHandle(const engine::Ref<MonthlyEventConfigData>& config) = 0;

 protected:
  ~IMonthlyEventContentService() = default;
};

// The content of one season. It counts as NotDownloaded until a refresh or a download says
// otherwise. Its tasks read the members again after their waits, so the handle must outlive them;
// the service's map sees to that.
class EventContentHandle final : public engine::Object, public IEventContentHandle {
 public:
  EventContentHandle(engine::Ref<MonthlyEventConfigData> config,
                     engine::Ref<RiruzuraVozav::Bundles::IBundlesService> bundlesService,
                     engine::Ref<MonthlyEventsBank> bank)
      : _config(std::move(config)), _bundlesService(std::move(bundlesService)), _bank(std::move(bank)) {}

  const std::string& EventId() const override;
  ContentDownloadStatus CurrentStatus() const override { return currentStatus_; }
  // Falls back to 0 once the download is over, even a successful one, as the process is gone by
  // then. Ask CurrentStatus for the outcome.
  float DownloadProgress() const override;
  // What the last refresh found missing. It isn't counted down while loading and stays 0 if
  // nothing was ever missing.
  int64_t DownloadSizeBytes() const override { return downloadSizeBytes_; }
  engine::Event<ContentDownloadStatus>& OnStatusChanged() override { return onStatusChanged_; }
  engine::Task<ContentDownloadStatus> RefreshStatusAsync() override;
  engine::Task<> StartDownloadAsync() override;
  void CancelDownload() override;
  void RequestAppUpdate() override;

 private:
  void SetStatus(ContentDownloadStatus status);
  bool IsAppTooOld() const;
  std::vector<std::string> GetLabels() const;
  // Takes the labels by value, because a coroutine must own what it reads after a wait.
  engine::Task<ContentDownloadStatus> StatusOf(std::vector<std::string> labels);
  void FireContentStatusOnce();
  // The common end of success, failure and cancelling.
  void FinishDownload(ContentDownloadStatus result);
  void Warn(const std::string& message) const;

  const engine::Ref<MonthlyEventConfigData> _config;
  const engine::Ref<RiruzuraVozav::Bundles::IBundlesService> _bundlesService;
  const engine::Ref<MonthlyEventsBank> _bank;
  // Set only during a download. StartDownloadAsync compares it with its own copy to learn whether
  // it was cancelled while it waited.
  engine::Ref<RiruzuraVozav::Bundles::IBundlesProcess> _bundlesProcess;
  bool _isDownloading = false, _isRefreshing = false, _contentStatusFired = false;
  double _downloadStartTime = 0;
  ContentDownloadStatus currentStatus_ = ContentDownloadStatus::NotDownloaded;
  int64_t downloadSizeBytes_ = 0;
  engine::Event<ContentDownloadStatus> onStatusChanged_;
};

// Keeps the handles for its whole life, so status and subscriptions last through all seasons of a
// run.
class MonthlyEventContentService final : public engine::Object, public IMonthlyEventContentService {
 public:
  MonthlyEventContentService(engine::Ref<RiruzuraVozav::Bundles::IBundlesService> bundlesService,
                             engine::Ref<MonthlyEventsBank> bank)
      : _bundlesService(std::move(bundlesService)), _bank(std::move(bank)) {}
  engine::Ref<IEventContentHandle> GetHandle(const engine::Ref<MonthlyEventConfigData>& config) override;

 private:
  const engine::Ref<RiruzuraVozav::Bundles::IBundlesService> _bundlesService;
  const engine::Ref<MonthlyEventsBank> _bank;
  engine::Map<std::string, engine::Ref<EventContentHandle>> _handles;  // by season
};

// Told on the bus of events.

/// Once a season and run: what was there when it was first known.
struct MonthlyEventContentStatus {
  std::string EventId;
  ContentDownloadStatus Status;
  int64_t SizeBytes;  // still to come
};
// Sent at the end of a download, also a failed or cancelled one; both of these have Success false.
struct MonthlyEventContentDownloadCompleted {
  std::string EventId;
  bool Success;
  // Real time since StartDownloadAsync began.
  float DurationSeconds;
};

}  // namespace Ortavia::Velodash::MonthlyEvent

namespace Ortavia::Velodash {
SERVICE(MonthlyEvent::IMonthlyEventContentService, MonthlyEventContentService);
}  // namespace Ortavia::Velodash
