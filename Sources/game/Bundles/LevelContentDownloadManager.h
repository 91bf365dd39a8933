// Brings the levels that the player will reach next, and knows which ones are here.
#pragma once

#include "Sources/Common/Singleton/Singleton.h"
#include "Sources/game/Bundles/LevelsDownloader.h"
#include "engine/core/Map.h"

namespace RiruzuraVozav::Bundles {
struct SizeInfo;
}

namespace Ortavia::Velodash {

class BundlesStorageReachabilityMonitor;
class LevelConfig;
class SpecialLevelConfig;

/// A level is known by the address of its track. Downloads run in the background, one of each kind of levels.
class LevelContentDownloadManager final : public Singleton<LevelContentDownloadManager> {
 public:
  LevelContentDownloadManager();

  /// Learns what is on the device. When nobody can tell what else there is, the game goes on with that.
  engine::Task<> Initialize(engine::Ref<LevelContentDownloadParameters> parameters,
                            std::vector<engine::Ref<LevelConfig>> levels,
                            std::vector<engine::Ref<SpecialLevelConfig>> specialLevels);
  /// Starts to download. Nothing before Initialize has ended.
  void Activate();

  /// Also before Initialize, or in an older version: what lies on the device can be played.
  bool IsLevelDownloaded(const std::string& levelContentAddress) const;
  bool IsLevelDownloaded(const LevelConfig& level) const;
  /// In bytes. 0 when its latest version is here, 1 when nobody knows.
  int64_t GetLevelContentDownloadSize(const LevelConfig& level) const;
  bool IsAllLevelsContentAreDownloaded() const { return NumberOfLevelsToDownload() == 0; }
  bool IsRegularOrBossLevelBeingDownloaded() const;
  bool IsBundlesStorageReachable() const;
  bool IsInitialized() const { return isInitialized_; }
  int InitialNumberOfLevelsToDownload() const { return initialNumberOfLevelsToDownload_; }

  /// Now, whatever the rules of the background say. The callback hears whether the level is here.
  void DownloadSpecificLevelContent(const std::string& levelAddress,
                                    const engine::Action<bool>& callback = {});
  /// All at once. Meanwhile nothing new begins by itself.
  void DownloadAllLevelsContent();
  bool IsAutomaticLevelsContentDownloadEnabled() const { return isAutomaticLevelsContentDownloadEnabled_; }
  void ToggleAutomaticLevelsContentDownload(bool enabled);

 private:
  using Downloader = LevelsDownloaderBase::Self;
  using BundleLoadError = RiruzuraVozav::Bundles::BundleLoadError;
  using Sizes = std::map<std::string, RiruzuraVozav::Bundles::SizeInfo>;
  struct LevelContent {
    std::string name;             // of its config
    int64_t bytesToDownload = 0;  // 0: its latest version is here
    int downloadAttempts = 0;
    engine::Ref<RiruzuraVozav::Bundles::IBundlesProcess> requested;  // not by a downloader
  };
  void AddLevel(const engine::Ref<LevelConfig>& level, std::vector<std::string>& addresses);
  /// None when nobody can tell.
  static engine::Task<std::optional<Sizes>> FindSizes(std::vector<std::string> addresses);
  static int64_t SizeIn(const std::optional<Sizes>& sizes, const std::string& address);
  bool IsUpToDate(const std::string& address) const { return levels_.at(address).bytesToDownload == 0; }
  int NumberOfLevelsToDownload() const;
  std::vector<std::string> AddressesToDownload() const;

  void OnConditionForDownloadStartIsMet(const Downloader& downloader);
  void OnLevelDownloaded(const Downloader& downloader, const std::string& address);
  void OnLevelDownloadFailed(const Downloader& downloader, const std::string& address,
                             const BundleLoadError& error);
  void OnBundleStorageReachabilityHasChanged(bool isReachable);
  void OnLevelTransitionStarted();
  void ChangeBundlesStorageURL(std::string address);

  bool MayDownload(const LevelsDownloaderBase& downloader) const;
  void TryDownloadNextLevel(const Downloader& downloader);
  void TryDownloadNextLevels();
  /// Those that the player reaches next and that fit on the device.
  std::vector<std::string> NextLevels(const LevelsDownloaderBase& downloader) const;
  std::string ChooseLevel(const std::vector<std::string>& window);
  void StartDownload(const Downloader& downloader, const std::string& address);
  engine::Task<bool> DownloadNow(std::string address);
  engine::Task<> DownloadAllNow();
  void OnLevelIsHere(const std::string& address);
  void CancelDownloads();
  void Finish();
  engine::Task<> RefreshContentSizes();

  engine::Ref<LevelContentDownloadParameters> _contentDownloadParameters;
  engine::Map<std::string, LevelContent> levels_;  // by address
  engine::Ref<BundlesStorageReachabilityMonitor> _bundlesStorageReachabilityMonitor;
  std::vector<Downloader> downloaders_;  // of regular, boss and special levels; none when nothing can be had
  engine::Subscription urlChanged_, transitionStarted_;
  bool isInitialized_ = false, isAutomaticLevelsContentDownloadEnabled_ = true;
  bool _isContentSizeToDownloadRefreshProcessRunning = false;
  bool _isNeedToRefreshContentSizeDownloadInfo = false;
  int initialNumberOfLevelsToDownload_ = 0;
};

namespace The {
engine::Ref<class LevelContentDownloadManager> LevelContentDownloadManager();
}

}  // namespace Ortavia::Velodash
