#include "Sources/Common/Logger/LoggerGUI.h"

#include "Sources/game/Server/Login/UserLoginService.h"
#include "Sources/game/Services/The.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Extensions/BaseExtensions.h"

using namespace engine;
namespace The = Ortavia::Velodash::The;

namespace Ortavia::Common {

REFLECT(LoggerGUI::FontSizeLerpParams) {
  FIELD(fontSizeLerpRange);
  FIELD(screenWidthLerpRange);
}
REFLECT(LoggerGUI) {
  BASE(Component);
  FIELD(_maxAllowedLogEntriesRefreshPerFrame);
  FIELD(loggerCanvasObject);
  FIELD(logEntriesInitializationProgressBar);
  FIELD(loggerFilters);
  FIELD(loggerCounters);
  FIELD(dynamicTextScrollView);
  FIELD(fontSizeLerpParams);
  METHOD(ToggleLogger);
  METHOD(OnClearLogButtonClicked);
  METHOD(OnCopyToClipboardButtonClicked);
  METHOD(OnSaveToFileButtonClicked);
  METHOD(OnServerUploadLogsButtonClicked);
}

void LoggerGUI::FontSizeLerpParams::SetFontSize(DynamicTextScrollView& list) const {
  using RiruzuraVozav::Base::MathExtension;
  list.SetFontSize(MathExtension::LerpClamp(fontSizeLerpRange.x, fontSizeLerpRange.y, screenWidthLerpRange.x,
                                            screenWidthLerpRange.y, MathExtension::GetGameScreenSizeCm().x));
}

void LoggerGUI::OnCreate() {
  sceneObject().KeepThroughLoads();
  _logger = The::MiscLogger();
  if (!The::OVLogger()) The::SetOVLogger(New<OVLogger>());
  loggerCounters->ResetLogCounters();
  loggerCounters->ResetNewErrorsCounter();
  for (const LogEntryData& entry : LogEntries()) HandleOnLogEntryAdded(entry);
  listens_.To<&LoggerGUI::HandleOnLogEntryAdded>(The::OVLogger()->OnLogEntryAdded, this);
  listens_.To<&LoggerGUI::HandleOnFilterChanged>(loggerFilters->OnFilterChanged, this);
  loggerCanvasObject->SetActive(false);
}

const std::vector<LogEntryData>& LoggerGUI::LogEntries() const { return The::OVLogger()->LogEntries(); }

void LoggerGUI::ToggleLogger() {
  _isEnabled = !_isEnabled;
  loggerCounters->ResetNewErrorsCounter();
  loggerCanvasObject->SetActive(_isEnabled);
  if (_isEnabled) {
    RefreshLogEntries().Forget();
  } else {
    StopLogEntriesRefresh();
  }
}

// ---- What it shows ----

void LoggerGUI::HandleOnLogEntryAdded(const LogEntryData& entry) {
  loggerCounters->IncreaseLogCounter(entry.LogType);
  if (!loggerFilters->IsFilterEnabled(entry.LogType)) return;
  _filteredLogEntriesText.push_back(entry.Message);
  if (_isEnabled && !isRefreshing_) dynamicTextScrollView->AddText(entry.Message);
}

void LoggerGUI::HandleOnFilterChanged() {
  _filteredLogEntriesText.clear();
  for (const LogEntryData& entry : LogEntries()) {
    if (loggerFilters->IsFilterEnabled(entry.LogType)) _filteredLogEntriesText.push_back(entry.Message);
  }
  RefreshLogEntries().Forget();
}

Task<> LoggerGUI::RefreshLogEntries() {
  StopLogEntriesRefresh();
  const CancelToken token = _refreshViewCts.Token();
  dynamicTextScrollView->Clear();
  fontSizeLerpParams.SetFontSize(*dynamicTextScrollView);
  const size_t number = _filteredLogEntriesText.size(), most = size_t(_maxAllowedLogEntriesRefreshPerFrame);
  size_t start = 0;
  if (number > most) {
    isRefreshing_ = true;
    ShowProgress(0);
    while (start < number) {
      const size_t count = std::min(most, number - start);
      dynamicTextScrollView->AddTextBatch(std::span(_filteredLogEntriesText).subspan(start, count));
      start += count;
      co_await NextFrame(Point::Update, token);
      ShowProgress(float(start) / float(number));
    }
    isRefreshing_ = false;
  }
  // All, or those that came meanwhile.
  dynamicTextScrollView->AddTextBatch(std::span(_filteredLogEntriesText).subspan(start));
  logEntriesInitializationProgressBar->sceneObject().SetActive(false);
  dynamicTextScrollView->SetNormalizedPosition({0, 0});
}
void LoggerGUI::StopLogEntriesRefresh() {
  _refreshViewCts.Renew();
  isRefreshing_ = false;
  logEntriesInitializationProgressBar->sceneObject().SetActive(false);
}
void LoggerGUI::ShowProgress(float share) {
  logEntriesInitializationProgressBar->sceneObject().SetActive(true);
  logEntriesInitializationProgressBar->transform().SetLocalScale({share, 1, 1});
}

void LoggerGUI::OnClearLogButtonClicked() {
  StopLogEntriesRefresh();
  The::OVLogger()->Clear();
  _filteredLogEntriesText.clear();
  loggerCounters->ResetLogCounters();
  dynamicTextScrollView->Clear();
}

// ---- Where it can go ----

std::string LoggerGUI::GetFullLogText() const {
  std::string text =
      Format("Logs: {0}, Warnings: {1}, Errors: {2} \n\n", loggerCounters->GetLogsCount(ELogType::Log),
             loggerCounters->GetLogsCount(ELogType::Warning), loggerCounters->GetLogsCount(ELogType::Error));
  for (const LogEntryData& entry : LogEntries()) text += entry.Message + "\n";
  return text;
}

void LoggerGUI::OnCopyToClipboardButtonClicked() {
  Device::SetClipboard(GetFullLogText());
  _logger->Print("Logs are copied to the clipboard.");
}

void LoggerGUI::OnSaveToFileButtonClicked() {
  const auto file = Folders::Data() / Format("debuglogs_{0:yyyy-MM-dd-HH-mm-ss}.txt", Time::UtcNow());
  Files::Write(file, GetFullLogText());
  LogInfo("Logs are saved in a file " + file.string());
}

Task<> LoggerGUI::Upload() {
  const auto result = co_await The::UserLoginService()->SendTextToServerStorage(
      {{"logs.txt", GetFullLogText()}}, Format("debuglogs_{0:yyyy-MM-dd-HH-mm-ss}.zip", Time::UtcNow()),
      ".zip");
  const auto uploaded = result.TryGetResponseClass<std::vector<VQ::Remote::UploadBlobResponseModel>>();
  if (!uploaded || uploaded->empty()) {
    _logger->Exception(result.Exception, "error while requesting, response:\n" + result.ResponseText);
    co_return;
  }
  Device::SetClipboard(uploaded->front().Url);
  _logger->Print("Logs can be downloaded:\n" + uploaded->front().Url);
}

}  // namespace Ortavia::Common
