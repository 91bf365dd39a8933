/*
 * Shows the state of one piece of content and turns button presses into calls on its download
 * handle. ApplyWindowParameters takes the handle, subscribes to its status and shows the current
 * one; each later status sets icons, text and buttons anew. While the status is Downloading, a
 * coroutine reads the progress every frame. Ready closes the popup, and hiding drops the
 * subscription, the polling and the parameters, since the window isn't unloaded and may open next
 * for other content.
 */
#include "Sources/game/Bundles/UI/ContentUpdatePopup.h"

#include "Sources/Common/HelpersAndExtensions/ByteFormatter.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Text.h"

using engine::Ref;
using RiruzuraVozav::Utilities::ByteFormatter;

namespace Ortavia::Velodash {

REFLECT(ContentUpdatePopup) {
  BASE(UIPopupWindowBase);
  FIELD(phoneWithUpdateIcon);
  FIELD(phoneWithWifiIcon);
  FIELD(statusTextLocalizer);
  FIELD(downloadingText);
  FIELD(notDownloadedText);
  FIELD(noConnectionText);
  FIELD(updateRequiredText);
  FIELD(downloadButton);
  FIELD(retryButton);
  FIELD(checkForUpdatesButton);
  FIELD(progressBarContainer);
  FIELD(progressBar);
  FIELD(progressText);
  METHOD(OnDownloadButtonClicked);
  METHOD(OnRetryButtonClicked);
  METHOD(OnCheckForUpdatesButtonClicked);
  METHOD(OnCloseButtonClicked);
}

void ContentUpdatePopup::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  // Dropped first, so the handle of an earlier opening can't report into the new parameters, not
  // even when these turn out to be of the wrong type.
  statusChanged_ = {};
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  _parameters = engine::As<Parameters>(parameters);
  if (!_parameters) {
    engine::LogError("[ContentUpdatePopup] ApplyWindowParameters: invalid parameters type");
    return;
  }
  IContentDownloadHandle& content = *_parameters->ContentHandle;
  // Subscribed before the status is read, so no change falls between the two.
  statusChanged_ =
      content.OnStatusChanged().Subscribe(engine::Bind<&ContentUpdatePopup::OnStatusChanged>(this));
  ShowStatus(content.CurrentStatus());
  The::EventManager()->Bus().Invoke(
      ContentUpdatePopupShown{_parameters->Source, _parameters->ContentType, _parameters->ContentId});
}

void ContentUpdatePopup::OnWindowHidden() {
  UIPopupWindowBase::OnWindowHidden();
  // Before the parameters go, because the polling reads them each frame.
  StopProgress();
  statusChanged_ = {};
  _parameters = nullptr;
}

void ContentUpdatePopup::OnStatusChanged(ContentDownloadStatus status) {
  if (status != ContentDownloadStatus::Ready) return ShowStatus(status);
  // Read before Close, since hiding unsets _parameters.
  const bool isOfSeason = _parameters->ContentType == "monthly_event";
  Close();
  if (!isOfSeason || !The::MonthlyEventService()) return;
  if (auto season = engine::As<MonthlyEvent::DefaultMonthlyEvent>(The::MonthlyEventService()->CurrentEvent()))
    season->ShowAnnounceIfNeeded();
}

void ContentUpdatePopup::ShowStatus(ContentDownloadStatus status) {
  using enum ContentDownloadStatus;
  // Each status starts from a stopped progress; only Downloading starts it again, at the end.
  StopProgress();
  phoneWithUpdateIcon->SetActive(status != NoConnection && status != Ready);
  phoneWithWifiIcon->SetActive(status == NoConnection);
  downloadButton->SetActive(status == NotDownloaded);
  retryButton->SetActive(status == NoConnection);
  checkForUpdatesButton->SetActive(status == UpdateRequired);
  progressBarContainer->SetActive(status == Downloading);

  if (status == NotDownloaded) {
    const int64_t size = _parameters->ContentHandle->DownloadSizeBytes();
    // A size below 1 counts as unknown and shows as an ellipsis. The arguments are set before the
    // text that uses them.
    statusTextLocalizer->SetTextFormatArguments({size < 1 ? "…" : ByteFormatter::FormatBytes(size)});
    statusTextLocalizer->SetLocalizedText(notDownloadedText);
  } else if (status != Ready) {
    statusTextLocalizer->SetTextFormatArguments({});
    // UpdateRequired has no test of its own: a status added to the enum would get its text too.
    statusTextLocalizer->SetLocalizedText(status == Downloading    ? downloadingText
                                          : status == NoConnection ? noConnectionText
                                                                   : updateRequiredText);
  }
  if (status == Downloading) PollProgress(_progressCts.Renew()).Forget();
}

// ---- Progress ----

engine::Task<> ContentUpdatePopup::PollProgress(engine::CancelToken token) {
  // The loop has no end of its own; cancelling the token through StopProgress is what ends it.
  while (true) {
    UpdateProgressBar();
    co_await engine::NextFrame(engine::Point::Update, token);
  }
}

void ContentUpdatePopup::UpdateProgressBar() {
  const IContentDownloadHandle& content = *_parameters->ContentHandle;
  const float progress = content.DownloadProgress();
  // The polling comes by every frame. Restarting the tween for an unchanged target would stretch
  // its 0.3 seconds again and again.
  if (engine::Approximately(progress, _lastProgressTarget) && _progressTween && _progressTween->IsRunning())
    return;
  _lastProgressTarget = progress;
  if (_progressTween) _progressTween->Kill();
  // Starts from what the bar shows now, so a jump from 0.2 to 0.5 becomes a glide. Unscaled, it
  // also runs while game time is slowed or stopped.
  _progressTween = engine::Tween::To(
                       this, [bar = progressBar] { return bar->NormalizedValue(); },
                       [bar = progressBar](float value) { bar->SetNormalizedValue(value); }, progress, 0.3f)
                       ->SetUnscaled();
  const int64_t size = content.DownloadSizeBytes();
  // The percentage is cut, not rounded: 0.999 shows as 99%, so 100% appears only at the full
  // value. At 0.5 of 1000 bytes, the amounts formatted are 500 and 1000.
  progressText->SetValue(engine::Format("{0}% ({1} / {2})", int(progress * 100),
                                        ByteFormatter::FormatBytes(int64_t(double(size) * double(progress))),
                                        ByteFormatter::FormatBytes(size)));
}

void ContentUpdatePopup::StopProgress() {
  _progressCts.Cancel();
  // Otherwise the tween would move the bar on after the status has changed.
  if (_progressTween) std::exchange(_progressTween, nullptr)->Kill();
}

// ---- Buttons ----

void ContentUpdatePopup::Report(ContentUpdatePopupActionType action) {
  The::EventManager()->Bus().Invoke(
      ContentUpdatePopupAction{_parameters->Source, _parameters->ContentType, _parameters->ContentId, action,
                               _parameters->ContentHandle->DownloadSizeBytes()});
}

void ContentUpdatePopup::OnDownloadButtonClicked() {
  // Reported first: the start may change the status at once, and Ready would close the popup and
  // unset the _parameters that Report reads.
  Report(ContentUpdatePopupActionType::Download);
  _parameters->ContentHandle->StartDownloadAsync().Forget();
}
void ContentUpdatePopup::OnRetryButtonClicked() {
  Report(ContentUpdatePopupActionType::Retry);
  // The same call as for a first download; only the reported action differs.
  _parameters->ContentHandle->StartDownloadAsync().Forget();
}
void ContentUpdatePopup::OnCheckForUpdatesButtonClicked() {
  Report(ContentUpdatePopupActionType::Update);
  _parameters->ContentHandle->RequestAppUpdate();
}
void ContentUpdatePopup::OnCloseButtonClicked() {
  // After parameters of a wrong type there is nothing to report, but the popup must still close.
  if (_parameters) Report(ContentUpdatePopupActionType::Close);
  Close();
}

}  // namespace Ortavia::Velodash
