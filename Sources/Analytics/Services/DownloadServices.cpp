/*
 * Times asset downloads and reports those that end or run slow, and passes on what happens in the
 * content update popup. The first start event for an asset makes its entry and launches a watcher,
 * which finds out the size and then waits to see whether the download is slow. Finish events set
 * the status and report by themselves once the size is known; before that, the watcher reports for
 * them. They all meet in the entry in _processedAssets, which is not removed, so later requests
 * add to the same counts.
 */
#include "Sources/Analytics/Services/DownloadServices.h"

#include "Sources/game/Bundles/UI/ContentUpdatePopup.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"
#include "packages/bundles/Runtime/IBundlesService.h"
#include "packages/bundles/Runtime/SizeInfo.h"

using namespace Ortavia::Velodash;

namespace Ortavia::Analytics::Velodash {

// ---- Assets ----

static float Now() { return The::TimeWatcher()->UnscaledTimeWithoutPause(); }

float AnalyticAddressablesService::Data::MinDownloadTime() const {
  // 1536000 bytes give 10 + 5 = 15 seconds. The offset leaves even the smallest asset 5 seconds,
  // and an unknown size counts as 0.
  constexpr float MinDownloadSpeed = 153600, MinDownloadTimeOffset = 5;  // bytes a second; seconds
  return float(size.value_or(0)) / MinDownloadSpeed + MinDownloadTimeOffset;
}

AnalyticAddressablesService::AnalyticAddressablesService(engine::Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticAddressablesService;
  DownloadEvents& downloads = *The::DownloadEvents();
  listens_.To<&Self::HandleDownloadAddressablesStarted>(downloads.DownloadAddressablesStarted, this);
  listens_.To<&Self::HandleDownloadAddressablesFinished>(downloads.DownloadAddressablesFinished, this);
  listens_.To<&Self::HandleLevelContentBecameAvailable>(downloads.LevelContentBecameAvailable, this);
}
void AnalyticAddressablesService::Dispose() {
  EventService::Dispose();
  // Watch hands this token to both of its waits. It also holds a reference to the service, so a
  // wait left running would keep the service alive.
  life_.Cancel();
}

void AnalyticAddressablesService::HandleDownloadAddressablesStarted(const std::string& asset) {
  if (Data* data = _processedAssets.TryGet(asset)) {
    // A known asset gets no second watcher. A request after a failure is a new attempt and
    // restarts the clock; other repeated requests are just counted.
    ++data->requests;
    if (data->status != EStatus::DownloadFailed) return;
    ++data->attempts;
    data->startTime = Now();
  } else {
    _processedAssets[asset].startTime = Now();
    Watch(asset).Forget();
  }
}

engine::Task<> AnalyticAddressablesService::Watch(std::string asset) {
  const engine::Ref<AnalyticAddressablesService> self = this;
  const engine::CancelToken token = life_.Token();
  Data& data = _processedAssets[asset];
  try {
    data.size = (co_await The::BundlesService()->CalculateSizeAsync({asset}, token)).DownloadBytes;
  } catch (const std::exception&) {
    co_return;  // whoever downloads it says why
  }
  // A download that ended while the size was worked out could not be reported by the finish
  // handler, so the wait is skipped and the report follows at once.
  if (data.status == EStatus::PendingDownload) {
    co_await engine::Until(
        [&data] { return data.isReported || Now() - data.startTime > data.MinDownloadTime(); }, token);
  }
  if (!data.isReported) Report(asset);
}

void AnalyticAddressablesService::HandleDownloadAddressablesFinished(const std::string& asset, bool success) {
  Data* data = _processedAssets.TryGet(asset);
  if (!data || data->status == EStatus::DownloadOk) return;
  data->status = success ? EStatus::DownloadOk : EStatus::DownloadFailed;
  // Report reads the size without a check, so until it is known this is left to Watch. A slow
  // asset is reported a second time here, with how it ended.
  if (data->size) Report(asset);
}

void AnalyticAddressablesService::Report(const std::string& asset) {
  // Indexed by EStatus, so the order must match: a download still pending reads as
  // low_download_speed.
  static constexpr const char* texts[] = {"low_download_speed", "finished_ok", "finished_fail"};
  Data& data = _processedAssets[asset];
  if (*data.size <= 0) return;  // it was here
  data.isReported = true;
  // Kilobytes are rounded down (1535 bytes give 1), and load_time counts from the latest attempt,
  // not from the first.
  Send(EventsIds::AssetDownload, {{"status", texts[int(data.status)]},
                                  {"k_bytes", *data.size / 1024},
                                  {"requests", data.requests},
                                  {"attempts", data.attempts},
                                  {"load_time", Now() - data.startTime},
                                  {"asset", asset}});
}

void AnalyticAddressablesService::HandleLevelContentBecameAvailable(const std::string& levelName) {
  // The zeros have the same types as the values in Report, so each field keeps one type across
  // both kinds of report.
  Send(EventsIds::AssetDownload, {{"status", "bundled_download"},
                                  {"k_bytes", int64_t(0)},
                                  {"requests", 0},
                                  {"attempts", 0},
                                  {"load_time", 0.0f},
                                  {"asset", levelName}});
}

// ---- The popup ----

AnalyticsContentUpdatePopup::AnalyticsContentUpdatePopup(engine::Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticsContentUpdatePopup;
  Events::EventBus& bus = The::EventManager()->Bus();
  listens_.To<&Self::OnPopupShown>(bus.Of<ContentUpdatePopupShown>(), this);
  listens_.To<&Self::OnPopupAction>(bus.Of<ContentUpdatePopupAction>(), this);
}

void AnalyticsContentUpdatePopup::OnPopupShown(const ContentUpdatePopupShown& record) {
  Send(EventsIds::ContentUpdatePopupShown,
       {{"source", record.Source}, {"content_type", record.ContentType}, {"content_id", record.ContentId}});
}
void AnalyticsContentUpdatePopup::OnPopupAction(const ContentUpdatePopupAction& record) {
  Send(EventsIds::ContentUpdatePopupAction, {{"source", record.Source},
                                             {"content_type", record.ContentType},
                                             {"content_id", record.ContentId},
                                             {"action", engine::NameOf(record.Action)},
                                             {"size_bytes", record.SizeBytes}});
}

}  // namespace Ortavia::Analytics::Velodash
