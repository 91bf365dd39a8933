/*
 * Finds out whether a season's bundles are on the device and loads them on request. GetHandle
 * gives out one shared handle for an event id. RefreshStatusAsync judges by app version, labels
 * and bytes still to load, while StartDownloadAsync and CancelDownload drive a bundles process;
 * both ways end in SetStatus, which informs the listeners. The two flags for refreshing and
 * downloading keep these ways apart when one begins during a wait of the other.
 */
#include "Sources/game/MonthlyEvent/MonthlyEventContentService.h"

#include "Sources/Common/HelpersAndExtensions/Extensions.h"
#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/StoreLinkService.h"
#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "packages/bundles/Runtime/IBundlesService.h"

using engine::Ref;
using engine::Task;
using RiruzuraVozav::Bundles::IBundlesProcess;
using RiruzuraVozav::Bundles::ProcessStatus;
using enum Ortavia::Velodash::ContentDownloadStatus;

namespace Ortavia::Velodash::MonthlyEvent {

Ref<IEventContentHandle> MonthlyEventContentService::GetHandle(const Ref<MonthlyEventConfigData>& config) {
  // An id seen for the first time gets an empty entry, filled on the next line. The id alone is
  // the key, so another config object with the same id still gets the first handle.
  Ref<EventContentHandle>& handle = _handles[config->eventId];
  if (!handle) handle = engine::New<EventContentHandle>(config, _bundlesService, _bank);
  return handle;
}

const std::string& EventContentHandle::EventId() const { return _config->eventId; }
float EventContentHandle::DownloadProgress() const {
  return _bundlesProcess ? _bundlesProcess->Progress() : 0;
}
void EventContentHandle::RequestAppUpdate() {
  engine::Device::OpenLink(The::StoreLinkService()->GetStoreLink());
}

void EventContentHandle::SetStatus(ContentDownloadStatus status) {
  // The new status is stored before the event fires, so a listener that reads CurrentStatus sees
  // the value it was given. Setting the same status again tells nobody.
  if (std::exchange(currentStatus_, status) != status) onStatusChanged_(status);
}
void EventContentHandle::Warn(const std::string& message) const {
  engine::LogWarning("[EventContentHandle] [" + EventId() + "] " + message);
}

// ---- What is here ----

std::vector<std::string> EventContentHandle::GetLabels() const {
  std::vector<std::string> labels = _config->contentLabels;
  const std::string& generic = _bank->data.contentGenericLabel;
  if (!generic.empty()) labels.insert(labels.begin(), generic);
  return labels;
}

bool EventContentHandle::IsAppTooOld() const {
  const auto app = Extensions::ParseVersion(engine::Device::Profile().version),
             wanted = Extensions::ParseVersion(_config->minAppVersion);
  // A version that can't be parsed on either side never counts as too old.
  return app && wanted && *app < *wanted;
}

Task<ContentDownloadStatus> EventContentHandle::RefreshStatusAsync() {
  if (currentStatus_ == Ready) {
    // A download may have reached Ready before any refresh had ended, so the report can still be
    // due here.
    FireContentStatusOnce();
    co_return Ready;
  }
  if (_isRefreshing) co_return currentStatus_;
  if (IsAppTooOld()) {
    SetStatus(UpdateRequired);
  } else if (_isDownloading) {
    SetStatus(Downloading);
  } else if (std::vector<std::string> labels = GetLabels(); labels.empty()) {
    Warn("No content labels configured — treating as Ready.");
    SetStatus(Ready);
  } else {
    // StatusOf turns standard exceptions into NoConnection, so a failed request still gets to the
    // line that clears this flag.
    _isRefreshing = true;
    const ContentDownloadStatus status = co_await StatusOf(std::move(labels));
    _isRefreshing = false;
    if (!_isDownloading) SetStatus(status);  // a download that has begun since then knows better
    FireContentStatusOnce();
  }
  co_return currentStatus_;
}

Task<ContentDownloadStatus> EventContentHandle::StatusOf(std::vector<std::string> labels) {
  int64_t bytes = 0;
  try {
    const auto sizes = co_await _bundlesService->CalculateSizeBatchAsync(labels);
    for (const std::string& label : labels) {
      if (!sizes.contains(label)) Warn(label + " was not found in any catalog — treating as Ready.");
    }
    // Labels without an entry add nothing. Sizes of 0 and 300 make 300 bytes, so the content
    // counts as missing; a sum of 0 means Ready.
    for (const auto& [label, size] : sizes) bytes += size.DownloadBytes;
  } catch (const std::exception&) {
    Warn("CalculateSizeBatchAsync failed: " + engine::ErrorInfo(std::current_exception()).message);
    co_return NoConnection;
  }
  if (bytes == 0) co_return Ready;
  downloadSizeBytes_ = bytes;
  co_return engine::Device::Profile().network == engine::Reachability::None ? NoConnection : NotDownloaded;
}

void EventContentHandle::FireContentStatusOnce() {
  if (std::exchange(_contentStatusFired, true)) return;
  The::EventManager()->Bus().Invoke(MonthlyEventContentStatus{EventId(), currentStatus_, downloadSizeBytes_});
}

// ---- Its download ----

Task<> EventContentHandle::StartDownloadAsync() {
  if (_isDownloading) co_return;
  _isDownloading = true;
  _downloadStartTime = engine::Time::Real();
  SetStatus(Downloading);
  Ref<IBundlesProcess> process;  // stays unset when nothing is left to load
  std::string error;
  try {
    process = _bundlesProcess = _bundlesService->CreateProcess(GetLabels());
    if (process) co_await process->LoadAsync();
  } catch (const engine::Cancelled&) {
  } catch (const std::exception&) {
    error = engine::ErrorInfo(std::current_exception()).message;
  }
  // CancelDownload clears the member and has already reported the end, so going on would report it
  // twice.
  if (_bundlesProcess != process) co_return;  // it was cancelled here
  const ProcessStatus end = process ? process->Status() : ProcessStatus::Completed;
  if (error.empty() && end == ProcessStatus::Completed) co_return FinishDownload(Ready);
  if (end == ProcessStatus::Cancelled) co_return FinishDownload(NotDownloaded);
  // With an empty error the process must exist: without one, end would be Completed and the method
  // would have returned above.
  Warn("Download failed: " + (error.empty() ? process->Error().Message : error));
  if (process) process->Cancel();
  FinishDownload(NoConnection);
}

void EventContentHandle::CancelDownload() {
  if (!_isDownloading) return;
  // Held here because FinishDownload clears the member. That must happen before Cancel, so that
  // StartDownloadAsync, once it wakes, sees the difference and stops.
  const Ref<IBundlesProcess> process = _bundlesProcess;
  FinishDownload(NotDownloaded);
  if (process) process->Cancel();
}

void EventContentHandle::FinishDownload(ContentDownloadStatus result) {
  // Cleared before SetStatus, since a listener may want to start the next download at once and
  // would be turned away.
  _isDownloading = false;
  _bundlesProcess = nullptr;
  SetStatus(result);
  The::EventManager()->Bus().Invoke(MonthlyEventContentDownloadCompleted{
      EventId(), result == Ready, float(engine::Time::Real() - _downloadStartTime)});
}

}  // namespace Ortavia::Velodash::MonthlyEvent
