/*
 * Carries progress between this device and the server. Uploads and the developers' downloads wait
 * in one queue, which HandleOnUpdate works through one at a time and only while _accountSave is
 * Settled. The constructor takes that state from a stored flag; if it is Unknown, InitializeAsync
 * has to download first to learn what the account holds. HandleDownloaded then skips the save,
 * applies it at once or leaves the choice to the player in a popup. Taking a save over settles the
 * state and so opens the queue.
 */
#include "Sources/game/CloudSaves/CloudSavesService.h"

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/NetClient/ServerError.h"
#include "Sources/game/CloudSaves/UI/CloudSaveDataDownloadedPopupUI.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Server/Login/UserLoginService.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Startup/GameRestartUtility.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/core/Strings.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Wait.h"
#include "engine/tasks/Worker.h"

using engine::Preferences;
using engine::Ref;
using engine::Task;
using VQ::Remote::PlayerCallbackModel;
using VQ::Remote::PlayerSaveModel;
using VQ::Remote::RemoteEventName;
using VQ::Remote::RemoteModel;
using VQ::Remote::ServerError;

namespace Ortavia::Velodash {

constexpr double RetryDelay = 30;  // seconds

static void Tell(const std::string& status) { The::AccountEvents()->CloudSaveStatusChanged.Invoke(status); }

/// Who begins anew may have lost his progress: then it isn't this one that the server has.
static bool IsThisProgressSaved() {
  // The flag must go before it is read below: with it the constructor would choose Settled, and an
  // empty profile would never ask for the account's save.
  if (The::PlayerProfile()->IsEmpty()) Preferences::Delete(CloudSavesService::IsAnyDataSavedPrefsKey);
  return CloudSavesService::IsAnyDataSavedToCloud();
}

// Reads the profile and subscribes to several event services, so all of them must be there before
// this one is made.
CloudSavesService::CloudSavesService(Ref<ILogger> logger, Ref<IPlayerSaveBarrier> playerSaveBarrier,
                                     Ref<UserLoginService> userLoginService)
    : _logger(std::move(logger)),
      _playerSaveBarrier(std::move(playerSaveBarrier)),
      _userLoginService(std::move(userLoginService)),
      _accountSave(IsThisProgressSaved() ? EAccountSave::Settled : EAccountSave::Unknown) {
  listens_.To<&CloudSavesService::HandleOnUpdate>(The::UpdateSender()->OnUpdate(), this);
  listens_.To<&CloudSavesService::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
  listens_.To<&CloudSavesService::OnStoreProductPurchased>(The::StoreEvents()->StoreProductPurchased, this);
  listens_.To<&CloudSavesService::OnRewardsClaimed>(The::DailyEvents()->DailyDiscountsOfferRewardsClaimed,
                                                    this);
}

// The four events are static and outlive this object, so their listeners are dropped here. Setting
// hasDisposed_ makes CanWork false, which ends the waits in InitializeAsync and Upload and keeps
// HandleDownloaded away from the profile.
void CloudSavesService::Dispose() {
  listens_.Clear();
  onUploadStarted_->Clear();
  onUploadFinished_->Clear();
  onDownloadStarted_->Clear();
  onDownloadFinished_->Clear();
  hasDisposed_ = true;
}

// When this is false, waiting coroutines give up. When only CanSendToServer is false, they go on
// waiting for a login.
bool CloudSavesService::CanWork() const {
  return _userLoginService->IsValidUserId() != false && !_userLoginService->HasDisposed() && !hasDisposed_;
}
bool CloudSavesService::CanSendToServer() const {
  return CanWork() && _userLoginService->HasCompletedLogin();
}

// ---- What is kept on this device ----

bool CloudSavesService::IsAnyDataSavedToCloud() { return Preferences::Whole(IsAnyDataSavedPrefsKey) != 0; }
void CloudSavesService::SetIsAnyDataSavedToCloud(bool isSaved) {
  Preferences::SetWhole(IsAnyDataSavedPrefsKey, isSaved);
  Preferences::Save();
}
std::string CloudSavesService::UserSaveData() { return Preferences::Text(DownloadedUserDataPrefsKey); }
// A running service keeps its _accountSave; the missing flag makes the next one start as Unknown.
// The copy of replaced progress isn't touched.
void CloudSavesService::ResetCachedCloudSaveData() {
  Preferences::Delete(IsAnyDataSavedPrefsKey);
  Preferences::Delete(DownloadedUserDataPrefsKey);
}

// ---- When something is sent ----

static bool HasEnoughProgress() {
  // With 19 completed levels a finished level sends nothing, with 20 it does. Purchases and
  // claimed rewards upload without this test.
  return The::PlayerProfile()->CompletedLevelsCount() >= CloudSavesService::LevelToStartSaveData;
}

Task<> CloudSavesService::InitializeAsync() {
  Tell("Initialization");
  // A failed download leaves the state Unknown, so this repeats until the server has answered or
  // the service can't work any more. Uploads stay in the queue meanwhile.
  while (_accountSave == EAccountSave::Unknown) {
    co_await engine::Until([this] { return CanSendToServer() || !CanWork(); });
    if (!CanWork()) co_return;
    _logger->PrintFiltered([] { return "ready to wrok..."; }, ILogger::EEnableMode::AnyDebug);
    _accountSave = co_await Download(true);
    if (_accountSave == EAccountSave::Unknown) co_await engine::Delay(RetryDelay, engine::TimeFlow::Real);
  }
  // Covers progress that the server lacks and that no event would send just now. With 25 completed
  // levels here and 22 in the save, Download settles without taking it over, and the 25 are sent.
  // After a takeover the flag is set and nothing is sent.
  if (_accountSave == EAccountSave::Settled && !IsAnyDataSavedToCloud() && HasEnoughProgress())
    UploadProgress();
}

void CloudSavesService::OnLevelCompleted(bool) {
  if (HasEnoughProgress()) UploadProgress();
}

// The front task is started once and then polled on later frames, so no two of them overlap. One
// that is done makes room for the next in the same frame. If the login or the Settled state is
// lost, the front entry stays where it is until both are back.
void CloudSavesService::HandleOnUpdate(float) {
  while (CanSendToServer() && _accountSave == EAccountSave::Settled && !_queue.empty()) {
    // The reference stays good if Start() queues something more, since push_back on a deque
    // doesn't move its elements.
    AsyncFunc& first = _queue.front();
    if (!first.Task) first.Task = first.Start();
    if (!first.Task->Done()) return;
    _queue.pop_front();
  }
}

// ---- To the server ----

void CloudSavesService::UploadProgress() {
  // Made when its turn comes: the profile may be another one then.
  _queue.push_back(
      {AsyncFunc::EType::Upload, [this] { return Upload(CloudSaveContainer::OfThisPlayer().ToJson()); }});
}

// Sends one fixed text, again after each lost connection, until there is a reply or no point in
// going on. A failed upload isn't queued again; a later level, purchase or reward sends the
// progress of that time.
Task<> CloudSavesService::Upload(std::string json) {
  OnUploadUserDataStarted()();
  Ref<RemoteModel> reply;
  while (CanWork()) {
    reply = co_await _userLoginService->Ask(RemoteEventName::player_save, engine::New<PlayerSaveModel>(json));
    // No reply although the login still stands counts as a failure and isn't tried again here.
    if (reply || CanSendToServer()) break;
    // The connection was lost meanwhile: once more over the next one.
    co_await engine::Until([this] { return CanSendToServer() || !CanWork(); });
  }
  // CanWork is asked once more, as the service may have been disposed while the reply was on its
  // way.
  const bool isSaved = CanWork() && reply && ServerError::IsOk(reply->Error);
  if (isSaved) {
    Tell("DataSaved");
    SetIsAnyDataSavedToCloud(true);
    _logger->PrintFiltered([] { return "save uploaded"; }, ILogger::EEnableMode::AnyDebug);
  } else if (reply) {
    _logger->Error("save upload failed, server error: " + reply->Error);
  } else {
    _logger->Warning("save upload failed, no answer");
  }
  OnUploadUserDataFinished()(isSaved);
}

void CloudSavesService::ClearCloudSaveData() {
  if (!_userLoginService->HasCompletedLogin()) {
    return _logger->Print(
        engine::Format("Cloud save data clearing NOT allowed. Reason: Incorrect user login status {0}",
                       engine::NameOf(_userLoginService->CurrentState())));
  }
  _logger->Print("Clearing cloud save data...");
  // Sends a single space as the save. Read back, it is trimmed to nothing and counts as
  // DataIsEmpty.
  _queue.push_back({AsyncFunc::EType::Upload, [this] { return Upload(" "); }});
}

// ---- From the server ----

void CloudSavesService::DownloadAndApplyCloudSaveData() {
  if (!_userLoginService->HasCompletedLogin()) return _logger->Error("User login hasn't finished");
  if (_userLoginService->IsValidUserId() == false) return _logger->Error("User ID is not valid");
  _queue.push_back({AsyncFunc::EType::Download, [this] { return DownloadAndApply(); }});
}

Task<> CloudSavesService::DownloadAndApply() {
  // With false the save is a candidate even if this device has completed more levels.
  const EAccountSave found = co_await Download(false);
  // Unknown means that the download failed. The earlier state is kept then, or the queue would
  // stop.
  if (found != EAccountSave::Unknown) _accountSave = found;
}

Task<CloudSavesService::EAccountSave> CloudSavesService::Download(bool onlyIfAhead) {
  OnDownloadUserDataStarted()();
  Tell("DownloadingData");
  const auto reply = engine::As<PlayerCallbackModel>(co_await _userLoginService->Ask(
      RemoteEventName::player_get, engine::New<VQ::Remote::SimpleStringModel>()));
  const bool isDownloaded = CanWork() && reply && ServerError::IsOk(reply->Error);
  if (isDownloaded) {
    _logger->PrintFiltered([] { return "save downloaded"; }, ILogger::EEnableMode::AnyDebug);
  } else if (reply) {
    _logger->Error("save download failed");
  } else {
    _logger->Warning("save download failed, no answer");
  }
  // Tells only whether the server's answer was good; the save hasn't been parsed yet.
  OnDownloadUserDataFinished()(isDownloaded);
  // A failed download goes through here too, as null, and comes back as Settled because it looks
  // empty. The next line turns that into Unknown. Otherwise a lost connection would pass for an
  // account without a save, and an upload could overwrite the real one.
  const EAccountSave accountSave = co_await HandleDownloaded(isDownloaded ? reply : nullptr, onlyIfAhead);
  co_return isDownloaded ? accountSave : EAccountSave::Unknown;
}

// Sorts what came into the four results. Exceptions from reading the save are logged and end as
// Error, the default of Parsed, so callers needn't catch them.
Task<CloudSavesService::Parsed> CloudSavesService::TryParseUserSaveData(
    Ref<PlayerCallbackModel> reply) const {
  using enum ECloudSaveParseResult;
  try {
    std::string json;
    if (reply) {  // a large one takes longer than a frame
      json = co_await engine::OnWorkerSoon([reply] { return reply->GetSaveDataJson().value_or(""); });
    }
    if (engine::Trim(json).empty()) {
      Tell("DataEmpty");
      _logger->Warning("CloudSaveData is empty");
      co_return Parsed{DataIsEmpty};
    }
    const CloudSaveContainer save = CloudSaveContainer::FromJson(json);
    if (save.IsFromNewerGame()) co_return Parsed{FromNewerGame};
    // The text goes along as it came, so that HandleDownloaded stores the server's own and not one
    // written anew.
    if (save.IsValid()) co_return Parsed{Success, json, save};
    // Also the save of somebody who hasn't finished a race yet.
    _logger->Warning("CloudSaveData Parse Error: CloudSaveContainer is null or not valid");
  } catch (const std::exception&) {
    _logger->Exception(std::current_exception(),
                       "CloudSavesService.TryParseUserSaveData CloudSaveData Parse Error:");
  }
  Tell("ParseError");
  co_return Parsed{};
}

/// What is on this device is worth less than the save.
static bool IsAhead(const PlayerProfile& save) {
  // With 0 levels here any valid save wins, even one that has 0 as well. Otherwise it needs more:
  // against 12 levels here a save with 12 is skipped and one with 13 is taken up.
  const int completed = The::PlayerProfile()->CompletedLevelsCount();
  return completed == 0 || save.CompletedLevelsCount() > completed;
}

/// What a save takes the place of isn't gone for good.
static void KeepReplaced() {
  // Reads the profile in use, so it has to run before the exchange. There is room for one copy,
  // and an empty profile doesn't overwrite it.
  const CloudSaveContainer own = CloudSaveContainer::OfThisPlayer();
  if (own.IsValid()) Preferences::SetText(CloudSavesService::ReplacedUserDataPrefsKey, own.ToJson());
}

Task<CloudSavesService::EAccountSave> CloudSavesService::HandleDownloaded(Ref<PlayerCallbackModel> reply,
                                                                          bool onlyIfAhead) {
  const auto [result, json, save] = co_await TryParseUserSaveData(reply);
  // The service may have been disposed while the save was parsed; the profile isn't its to change
  // then.
  if (hasDisposed_) co_return EAccountSave::Unknown;
  if (result == ECloudSaveParseResult::FromNewerGame) {
    _logger->Warning("the save is from a newer version of the game and is left alone");
    Tell("DataReceivedButSkipped");
    // Settled would open the queue, and an upload from this game could replace the newer save.
    co_return EAccountSave::Waits;
  }
  if (result != ECloudSaveParseResult::Success) {
    Tell("DataReceivedButErrorOrEmpty");
    co_return EAccountSave::Settled;  // there is nothing to lose
  }
  if (onlyIfAhead && !IsAhead(*save.playerProfile)) {
    Tell("DataReceivedButSkipped");
    co_return EAccountSave::Settled;
  }
  // Stored before anybody has agreed to it, so UserSaveData() may differ from the profile in use.
  Preferences::SetText(DownloadedUserDataPrefsKey, json);
  Preferences::Save();
  Tell("DataReceived");
  // Whoever has completed levels on this device is asked, however early it is.
  if (_playerSaveBarrier->IsReachedPlayerSave() || The::PlayerProfile()->CompletedLevelsCount() > 0) {
    // Forget lets the download end while the popup is still to come. Until a restart calls
    // OnTakenOver, Waits holds uploads back, so that this device can't overwrite a save the player
    // hasn't decided on.
    ShowRestartGamePopup(save, engine::Bind<&CloudSavesService::OnTakenOver>(this)).Forget();
    co_return EAccountSave::Waits;
  }
  Tell("ApplyingData");
  KeepReplaced();
  Startup::ProfileManagers::ReplaceProfiles(save.playerProfile, save.analyticPlayerProfile);
  OnTakenOver();
  co_return EAccountSave::Settled;
}

// Runs after a direct replacement or as the callback of a restart. With the flag set, the next
// start begins as Settled and doesn't ask for the save again.
void CloudSavesService::OnTakenOver() {
  _accountSave = EAccountSave::Settled;
  SetIsAnyDataSavedToCloud(true);
}

// Offers this device's own progress as the save, with no callback, so a restart from here doesn't
// call OnTakenOver.
void CloudSavesService::ShowRestartGamePopup() {
  ShowRestartGamePopup(CloudSaveContainer::OfThisPlayer(), {}).Forget();
}

Task<> CloudSavesService::ShowRestartGamePopup(CloudSaveContainer save, engine::Action<> onRestarted) {
  _logger->PrintFiltered([] { return "showing decision popup"; }, ILogger::EEnableMode::AnyDebug);
  // The utility may not exist yet, so it is tested before it is asked.
  co_await engine::Until(
      [] { return The::LevelSetupUtility() && The::LevelSetupUtility()->IsInitialLevelSetupCompleted(); });
  Tell("DataDownloadedPopupShowed");
  // The save and the callback are copied into the action, as this coroutine can be over before the
  // player presses the button.
  const engine::Action<> restart = {this, [this, save, onRestarted] {
                                      _logger->PrintFiltered([] { return "applying..."; },
                                                             ILogger::EEnableMode::AnyDebug);
                                      Tell("ApplyingData");
                                      // Copied at the press and not at the download, because the
                                      // player may have got further in between.
                                      KeepReplaced();
                                      Startup::GameRestartUtility::RestartTheGame(
                                          save.playerProfile, save.analyticPlayerProfile, onRestarted);
                                    }};
  auto parameters = engine::New<CloudSaveDataDownloadedPopupUI::Parameters>(restart);
  parameters->Insists = true;
  The::UIController()->ShowPopup<CloudSaveDataDownloadedPopupUI>(
      EPopupShowingContexts::StartScreen | EPopupShowingContexts::Garage, parameters);
}

}  // namespace Ortavia::Velodash
