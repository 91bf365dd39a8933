// Says why content can't be used yet, and what the player can do.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Bundles/IContentDownloadHandle.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/tasks/Cancel.h"

namespace Ortavia::UI {
class ProgressBarWidget;
}

namespace Ortavia::Velodash {

enum class ContentUpdatePopupActionType : int { Download = 0, Retry = 1, Update = 2, Close = 3 };

// On the event bus.
struct ContentUpdatePopupShown {
  std::string Source, ContentType, ContentId;
};
struct ContentUpdatePopupAction {
  std::string Source, ContentType, ContentId;
  ContentUpdatePopupActionType Action{};
  int64_t SizeBytes = 0;
};

/// Goes by itself when the content has come.
class ContentUpdatePopup final : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    engine::Ref<IContentDownloadHandle> ContentHandle;
    std::string Source;  // from where it was opened
    std::string ContentType, ContentId;
  };

  engine::Ref<engine::SceneObject> phoneWithUpdateIcon, phoneWithWifiIcon;
  engine::Ref<Localization::TMProUITextLocalizer> statusTextLocalizer;
  Localization::LocalizedText downloadingText, noConnectionText, updateRequiredText;
  Localization::LocalizedText notDownloadedText;  // with a place for the size
  engine::Ref<engine::SceneObject> downloadButton, retryButton, checkForUpdatesButton, progressBarContainer;
  engine::Ref<UI::ProgressBarWidget> progressBar;
  engine::Ref<engine::Text> progressText;

  bool UnloadWindowWhenHidden() const override { return false; }
  void OnDownloadButtonClicked();
  void OnRetryButtonClicked();
  void OnCheckForUpdatesButtonClicked();
  void OnCloseButtonClicked();

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowHidden() override;

 private:
  void OnStatusChanged(ContentDownloadStatus status);
  void ShowStatus(ContentDownloadStatus status);
  void Report(ContentUpdatePopupActionType action);
  engine::Task<> PollProgress(engine::CancelToken token);
  void UpdateProgressBar();
  void StopProgress();

  engine::Ref<Parameters> _parameters;  // unset while it is hidden
  engine::Subscription statusChanged_;
  engine::Ref<engine::Tween> _progressTween;
  float _lastProgressTarget = 0;
  engine::CancelSource _progressCts;
  REFLECTED(ContentUpdatePopup);
};

}  // namespace Ortavia::Velodash
