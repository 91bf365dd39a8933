/*
 * Tracks how many bytes each level still lacks and brings the missing ones, either by itself
 * through one downloader for each kind of level or on request through separate processes.
 * Initialize fills the table and makes the downloaders; Activate, called after it, connects them
 * and starts the reachability monitor. From then on start conditions, finished or failed downloads
 * and a regained connection lead to TryDownloadNextLevel. Downloads that succeed pass through
 * OnLevelIsHere, which sets the missing bytes to 0 and calls Finish when nothing is left.
 */
#include "Sources/game/Bundles/LevelContentDownloadManager.h"

#include <algorithm>

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/Bundles/BundlesStorageReachabilityMonitor.h"
#include "Sources/game/Bundles/BundlesStorageURLProvider.h"
#include "Sources/game/Bundles/DriveSpaceCheckingUtility.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Parameters/LevelContentDownloadParameters.h"
#include "Sources/game/Services/Events/DownloadEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/tasks/Wait.h"
#include "packages/bundles/Runtime/IBundlesService.h"

using namespace engine;
using namespace RiruzuraVozav::Bundles;

namespace Ortavia::Velodash {

using Manager = LevelContentDownloadManager;
// Above 0, so that a level of unknown size counts as missing, yet small enough to get past the
// space check in NextLevels on all but a full device.
static constexpr int64_t unknownSize = 1;

Ref<LevelContentDownloadManager> The::LevelContentDownloadManager() { return Manager::Instance(); }

Manager::LevelContentDownloadManager()
    : _bundlesStorageReachabilityMonitor(
          New<BundlesStorageReachabilityMonitor>(BundlesStorageURLProvider::BundlesStorageURL())) {
  _bundlesStorageReachabilityMonitor->BundleStorageReachabilityHasChanged
      .Subscribe<&Manager::OnBundleStorageReachabilityHasChanged>(this);
  urlChanged_ = BundlesStorageURLProvider::BundlesStorageURLChanged().Subscribe(
      Bind<&Manager::ChangeBundlesStorageURL>(this));
}

void Manager::ChangeBundlesStorageURL(std::string address) {
  _bundlesStorageReachabilityMonitor->ChangeBundlesStorageURL(std::move(address));
}

// ---- What is here ----

void Manager::AddLevel(const Ref<LevelConfig>& level, std::vector<std::string>& addresses) {
  if (!level || level->LevelPrefabAddress().empty()) return;
  addresses.push_back(level->LevelPrefabAddress());
  // A track shared by two configs gets one entry, under the name of the first, while its address
  // stands in the lists of both.
  levels_.try_emplace(level->LevelPrefabAddress(), LevelContent{.name = std::string(level->Name())});
}

Task<> Manager::Initialize(Ref<LevelContentDownloadParameters> parameters,
                           std::vector<Ref<LevelConfig>> levels,
                           std::vector<Ref<SpecialLevelConfig>> specialLevels) {
  _contentDownloadParameters = parameters;
  std::vector<std::string> regular, boss, special, addresses;
  for (const Ref<LevelConfig>& level : levels) AddLevel(level, level && level->bossLevel ? boss : regular);
  for (const Ref<SpecialLevelConfig>& level : specialLevels) AddLevel(level->levelConfig, special);

  // Taken from the table and not from the three lists, so that a shared track is asked about once.
  for (const auto& [address, level] : levels_) addresses.push_back(address);
  const std::optional<Sizes> sizes = co_await FindSizes(addresses);
  for (const std::string& address : addresses) levels_.at(address).bytesToDownload = SizeIn(sizes, address);
  initialNumberOfLevelsToDownload_ = NumberOfLevelsToDownload();
  // Without downloaders Activate goes straight to Finish, and a request for a missing level is
  // answered with false.
  if (sizes && initialNumberOfLevelsToDownload_ > 0) {
    downloaders_ = {New<RegularLevelsDownloader>(regular, parameters),
                    New<BossLevelsDownloader>(boss, parameters),
                    New<SpecialLevelsDownloader>(special, parameters)};
  }
  // Set last: until the sizes have come, the entries hold 0 bytes and would pass for levels that
  // are here.
  isInitialized_ = true;
}

Task<std::optional<Manager::Sizes>> Manager::FindSizes(std::vector<std::string> addresses) {
  try {
    if (The::BundlesService()) co_return co_await The::BundlesService()->CalculateSizeBatchAsync(addresses);
  } catch (const std::exception& error) {
    LogWarning("The sizes of levels are unknown: " + std::string(error.what()));
  }
  co_return std::nullopt;
}

int64_t Manager::SizeIn(const std::optional<Sizes>& sizes, const std::string& address) {
  if (sizes) {
    if (auto size = sizes->find(address); size != sizes->end()) return size->second.DownloadBytes;
  }
  // Reached without any sizes, and also for an address that the answer leaves out. What is found
  // on the device then counts as up to date.
  return Assets::Exists(address) ? 0 : unknownSize;
}

bool Manager::IsLevelDownloaded(const std::string& levelContentAddress) const {
  const LevelContent* level = isInitialized_ ? levels_.TryGet(levelContentAddress) : nullptr;
  // Either is enough. A level with an update of 5000 bytes pending still counts when its asset
  // exists, whereas IsUpToDate would say no.
  return (level && level->bytesToDownload == 0) || Assets::Exists(levelContentAddress);
}
bool Manager::IsLevelDownloaded(const LevelConfig& level) const {
  return IsLevelDownloaded(level.LevelPrefabAddress());
}

int64_t Manager::GetLevelContentDownloadSize(const LevelConfig& config) const {
  const LevelContent* level = levels_.TryGet(config.LevelPrefabAddress());
  return level ? level->bytesToDownload : 0;
}

int Manager::NumberOfLevelsToDownload() const { return int(AddressesToDownload().size()); }

std::vector<std::string> Manager::AddressesToDownload() const {
  std::vector<std::string> addresses;
  for (const auto& [address, level] : levels_) {
    if (level.bytesToDownload > 0) addresses.push_back(address);
  }
  return addresses;
}

// The running flag is also set while a retry waits, so such a pause counts as downloading too.
bool Manager::IsRegularOrBossLevelBeingDownloaded() const {
  return !IsAllLevelsContentAreDownloaded() &&
         std::ranges::any_of(downloaders_, [](const Downloader& downloader) {
           return downloader->LevelTypeName() != SpecialLevelsDownloader::LevelTypeNameConst &&
                  downloader->IsLevelDownloadProcessRunning();
         });
}

bool Manager::IsBundlesStorageReachable() const {
  return _bundlesStorageReachabilityMonitor->IsBundlesStorageReachable();
}

// ---- By itself ----

void Manager::Activate() {
  if (!isInitialized_) return;
  if (downloaders_.empty()) return Finish();
  _bundlesStorageReachabilityMonitor->Enable();
  transitionStarted_ =
      The::LevelEvents()->LevelTransitionStarted.Subscribe(Bind<&Manager::OnLevelTransitionStarted>(this));
  // The monitor and the transitions serve downloads on request as well, so they are started before
  // this switch is looked at.
  if (!_contentDownloadParameters->data.isContentDownloadEnabled) return;
  for (const Downloader& downloader : std::vector(downloaders_)) {
    // Subscribed before Init, so that nothing it may raise goes unheard.
    downloader->ConditionForDownloadStartIsMet.Subscribe<&Manager::OnConditionForDownloadStartIsMet>(this);
    downloader->LevelDownloaded.Subscribe<&Manager::OnLevelDownloaded>(this);
    downloader->LevelDownloadFailed.Subscribe<&Manager::OnLevelDownloadFailed>(this);
    downloader->Init();
  }
}

void Manager::OnConditionForDownloadStartIsMet(const Downloader& downloader) {
  const bool isAllHere = std::ranges::all_of(
      downloader->AddressesOfLevels, [this](const std::string& address) { return IsUpToDate(address); });
  // Also the way out for a downloader whose list is empty.
  if (isAllHere) return downloader->Disable();
  TryDownloadNextLevel(downloader);
}

bool Manager::MayDownload(const LevelsDownloaderBase& downloader) const {
  return downloader.IsEnabled() && isAutomaticLevelsContentDownloadEnabled_ && IsBundlesStorageReachable();
}

void Manager::TryDownloadNextLevels() {
  for (const Downloader& downloader : std::vector(downloaders_)) TryDownloadNextLevel(downloader);
}

void Manager::TryDownloadNextLevel(const Downloader& downloader) {
  if (!MayDownload(*downloader) || downloader->IsLevelDownloadProcessRunning()) return;
  const std::vector<std::string> window = NextLevels(*downloader);
  if (window.empty()) return;
  const std::string address = ChooseLevel(window);
  // Counted before the start, so the first attempt has the number 1 and goes without delay.
  const int attempts = ++levels_.at(address).downloadAttempts;
  if (attempts <= 1) return StartDownload(downloader, address);

  const LevelContentDownloadData& rules = _contentDownloadParameters->data;
  // With an increase of 5 and a maximum of 12, the second attempt waits 5 seconds, the third 10
  // and the fourth 12.
  const float delay =
      std::min(rules.redownloadDelayIncreasePerAttempt * float(attempts - 1), rules.maxRedownloadDelay);
  LogInfo(Format("[{0} LEVEL DOWNLOAD] {1} download delayed by {2} sec", downloader->LevelTypeName(), address,
                 delay));
  // Held through the wait, so that another trigger does not start a second level in this
  // downloader. The callback has to clear it first, or TryDownloadNextLevel would turn back at
  // once.
  downloader->SetIsLevelDownloadProcessRunning(true);
  CallActionDelayed(EUpdateLayer::Common,
                    {this,
                     [this, downloader, address] {
                       downloader->SetIsLevelDownloadProcessRunning(false);
                       // A request may have brought the level during the wait; then the next one
                       // has its turn. If downloading is no longer allowed, nothing starts here
                       // and a later trigger chooses anew.
                       if (IsUpToDate(address)) return TryDownloadNextLevel(downloader);
                       if (MayDownload(*downloader)) StartDownload(downloader, address);
                     }},
                    delay);
}

std::vector<std::string> Manager::NextLevels(const LevelsDownloaderBase& downloader) const {
  const std::vector<std::string>& all = downloader.AddressesOfLevels;
  // One level may take about a third of the free space: with 3000 MB free, up to 990 MB.
  const int64_t mostBytes =
      int64_t(float(DriveSpaceCheckingUtility::GetAvailableDriveSpaceForPersistentData()) * 0.33f);
  // Capped at the length of the list, so that wrapping round meets no position twice. A negative
  // setting counts as 0, and with an empty list the loop, and so the division by its size, is
  // never entered.
  const size_t count =
      std::min(all.size(), size_t(std::max(downloader.NumberOfLevelsToDownloadInAdvance(), 0)));
  std::vector<std::string> window;
  for (size_t i = 0; i < count; ++i) {
    // With 10 levels, index 8 and 4 in advance, this visits 8, 9, 0 and 1.
    const std::string& address = all[(size_t(downloader.CurrentLevelIndex()) + i) % all.size()];
    const int64_t size = levels_.at(address).bytesToDownload;
    const bool isOnItsWay = std::ranges::any_of(downloaders_, [&](const Downloader& other) {
      return other->CurrentDownloadAddress() == address;  // two kinds of levels may share a track
    });
    if (size > 0 && size <= mostBytes && !isOnItsWay) window.push_back(address);
  }
  return window;
}

// Takes the earliest level with attempts left, so one that keeps failing gives way to those behind
// it. When all are used up, the counts start again and the first is tried without delay. The
// window must not be empty, which the caller checks.
std::string Manager::ChooseLevel(const std::vector<std::string>& window) {
  const int mostAttempts = _contentDownloadParameters->data.maxDownloadAttemptsNumber;
  for (const std::string& address : window) {
    if (levels_.at(address).downloadAttempts < mostAttempts) return address;
  }
  for (const std::string& address : window) levels_.at(address).downloadAttempts = 0;
  return window.front();
}

void Manager::StartDownload(const Downloader& downloader, const std::string& address) {
  The::DownloadEvents()->LevelContentDownloadStarting.Invoke(levels_.at(address).name);
  downloader->StartLevelDownload(address);
}

void Manager::OnLevelDownloaded(const Downloader& downloader, const std::string& address) {
  // Has to come first: until its bytes are 0 the level could be chosen again. If it was the last
  // one, Finish has disabled the downloader and the next call has nothing to start.
  OnLevelIsHere(address);
  TryDownloadNextLevel(downloader);
}

void Manager::OnLevelDownloadFailed(const Downloader& downloader, const std::string& address,
                                    const BundleLoadError& error) {
  const LevelContent& level = levels_.at(address);
  The::DownloadEvents()->LevelContentDownloadFailed.Invoke(level.name, error);
  // A failure while the storage passes for reachable may be the first sign of a lost connection,
  // so the monitor is told to ask. Otherwise nothing restarts here; the return of the connection
  // does that.
  if (IsBundlesStorageReachable()) {
    _bundlesStorageReachabilityMonitor->CheckForBundlesServerReachability();
    return TryDownloadNextLevel(downloader);
  }
  LogWarning(Format("<b>[{0} IsBundlesStorageReachable] - {1}. Attempt: {2}</b>", downloader->LevelTypeName(),
                    address, level.downloadAttempts));
}

void Manager::OnBundleStorageReachabilityHasChanged(bool isReachable) {
  if (!isInitialized_) return;
  if (IsAllLevelsContentAreDownloaded()) return Finish();
  if (!isReachable) return CancelDownloads();
  // Failures from before the connection came back no longer count, so each level starts again
  // without delay.
  for (auto& [address, level] : levels_) level.downloadAttempts = 0;
  TryDownloadNextLevels();
}

void Manager::CancelDownloads() {
  for (const Downloader& downloader : std::vector(downloaders_)) {
    if (!downloader->CurrentDownloadAddress().empty()) downloader->CancelCurrentDownload();
  }
  for (auto& [address, level] : levels_) {
    // The entry is emptied before the cancel, which leaves it free for a new request.
    if (Ref<IBundlesProcess> process = std::exchange(level.requested, nullptr)) process->Cancel();
  }
}

/// Whoever asked for it.
void Manager::OnLevelIsHere(const std::string& address) {
  LevelContent& level = levels_.at(address);
  level.downloadAttempts = 0;
  // A level that was already here ends at this line, so its completion is not announced twice.
  if (std::exchange(level.bytesToDownload, 0) == 0) return;
  _isNeedToRefreshContentSizeDownloadInfo = true;
  if (IsAllLevelsContentAreDownloaded()) Finish();
  The::DownloadEvents()->LevelContentDownloadCompleted.Invoke(level.name);
}

void Manager::Finish() {
  urlChanged_ = {};
  for (const Downloader& downloader : std::vector(downloaders_)) downloader->Disable();
  _bundlesStorageReachabilityMonitor->Disable();
}

void Manager::OnLevelTransitionStarted() {
  if (IsAllLevelsContentAreDownloaded()) {
    // Finish leaves this subscription standing; it is dropped at the first transition that finds
    // nothing missing.
    transitionStarted_ = {};
  } else if (_isNeedToRefreshContentSizeDownloadInfo) {
    RefreshContentSizes().Forget();
  }
}

/// Levels share bundles: one that came may have brought others.
Task<> Manager::RefreshContentSizes() {
  if (std::exchange(_isContentSizeToDownloadRefreshProcessRunning, true)) co_return;
  // Cleared before the wait, so that a level arriving meanwhile sets it again and a later
  // transition refreshes once more.
  _isNeedToRefreshContentSizeDownloadInfo = false;
  const std::optional<Sizes> sizes = co_await FindSizes(AddressesToDownload());
  _isContentSizeToDownloadRefreshProcessRunning = false;
  if (!sizes) co_return;
  // Asked afresh after the wait. A level that arrived in the meantime is no longer in the list, so
  // the older answer cannot mark it as missing.
  for (const std::string& address : AddressesToDownload()) {
    LevelContent& level = levels_.at(address);
    level.bytesToDownload = SizeIn(sizes, address);
    if (level.bytesToDownload == 0) The::DownloadEvents()->LevelContentBecameAvailable.Invoke(level.name);
  }
}

// ---- On request ----

Task<bool> Manager::DownloadNow(std::string address) {
  // An address that is not in the table has nothing to bring, so it too is answered with true.
  if (!levels_.contains(address) || IsUpToDate(address)) co_return true;
  if (downloaders_.empty()) co_return false;
  LevelContent& level = levels_.at(address);
  // The first caller creates the process and does all the bookkeeping and events; later callers
  // only await the same process and read its result.
  const bool isFirst = !level.requested;
  Ref<IBundlesProcess> process = level.requested;
  if (isFirst) {
    process = level.requested = The::BundlesService()->CreateProcess({address});
    ++level.downloadAttempts;
    The::DownloadEvents()->LevelContentDownloadStarting.Invoke(level.name);
  }
  try {
    co_await process->LoadAsync();
  } catch (const Cancelled&) {
  }
  if (isFirst) {
    // CancelDownloads may have emptied the entry and a newer request filled it again; that one
    // must stay.
    if (level.requested == process) level.requested = nullptr;
    if (process->Status() == ProcessStatus::Completed) OnLevelIsHere(address);
    if (process->Status() == ProcessStatus::Failed)
      The::DownloadEvents()->LevelContentDownloadFailed.Invoke(level.name, process->Error());
  }
  co_return process->Status() == ProcessStatus::Completed;
}

static Task<> Answer(Task<bool> download, Action<bool> callback) { callback(co_await download); }

void Manager::DownloadSpecificLevelContent(const std::string& levelAddress, const Action<bool>& callback) {
  Answer(DownloadNow(levelAddress), callback).Forget();
}

void Manager::DownloadAllLevelsContent() {
  if (!downloaders_.empty() && !IsAllLevelsContentAreDownloaded()) DownloadAllNow().Forget();
}

Task<> Manager::DownloadAllNow() {
  // The former setting is put back at the end. While it is off, the downloaders begin nothing new,
  // but what they already load goes on.
  const bool isAutomatic = isAutomaticLevelsContentDownloadEnabled_;
  ToggleAutomaticLevelsContentDownload(false);
  std::vector<Task<bool>> downloads;
  for (const std::string& address : AddressesToDownload()) {
    // Levels requested earlier are left to their own request and are not waited for here.
    if (!levels_.at(address).requested) downloads.push_back(DownloadNow(address));
  }
  for (const Task<bool>& download : downloads) co_await download;
  ToggleAutomaticLevelsContentDownload(isAutomatic);
}

void Manager::ToggleAutomaticLevelsContentDownload(bool enabled) {
  if (std::exchange(isAutomaticLevelsContentDownloadEnabled_, enabled) == enabled) return;
  // Switching on has to give the push itself, since idle downloaders have no finished download to
  // lead them to the next level.
  if (enabled && isInitialized_ && _contentDownloadParameters->data.isContentDownloadEnabled)
    TryDownloadNextLevels();
  LogInfo(Format("Automatic Levels Content Download - <b>{0}</b>", enabled ? "ENABLED" : "DISABLED"));
}

}  // namespace Ortavia::Velodash
