// The log inside the game: its messages by kind, and ways to take them along.
#pragma once

#include "Sources/Common/Logger/DynamicTextScrollView.h"
#include "Sources/Common/Logger/LoggerFilters.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Cancel.h"
#include "engine/ui/Image.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Common {

/// It counts from the start, also while it is closed.
class LoggerGUI : public engine::Component {
 public:
  struct FontSizeLerpParams {
    engine::Vec2 fontSizeLerpRange{0}, screenWidthLerpRange{0};  // narrow and wide; widths in centimetres
    void SetFontSize(DynamicTextScrollView& list) const;
    REFLECTED(FontSizeLerpParams);
  };

  engine::Ref<engine::SceneObject> loggerCanvasObject;  // seen while it is open
  engine::Ref<engine::Image> logEntriesInitializationProgressBar;
  engine::Ref<LoggerFilters> loggerFilters;
  engine::Ref<LoggerCounters> loggerCounters;
  engine::Ref<DynamicTextScrollView> dynamicTextScrollView;
  FontSizeLerpParams fontSizeLerpParams;

  const std::vector<LogEntryData>& LogEntries() const;
  void ToggleLogger();
  void OnClearLogButtonClicked();
  void OnCopyToClipboardButtonClicked();
  void OnSaveToFileButtonClicked();
  void OnServerUploadLogsButtonClicked() { Upload().Forget(); }
  /// With what the filters hide.
  std::string GetFullLogText() const;

 protected:
  void OnCreate() override;
  void OnDestroy() override { StopLogEntriesRefresh(); }

 private:
  void HandleOnLogEntryAdded(const LogEntryData& entry);
  void HandleOnFilterChanged();
  engine::Task<> RefreshLogEntries();
  void StopLogEntriesRefresh();
  void ShowProgress(float share);
  engine::Task<> Upload();

  int _maxAllowedLogEntriesRefreshPerFrame = 250;
  std::vector<std::string> _filteredLogEntriesText;  // the oldest first
  bool _isEnabled = false, isRefreshing_ = false;
  engine::CancelSource _refreshViewCts;
  engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  engine::Subscriptions listens_;
  REFLECTED(LoggerGUI);
};

}  // namespace Ortavia::Common
