// Which levels of a kind are downloaded, and since when.
#pragma once

#include <string_view>

#include "engine/core/Subscriptions.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Bundles {
class IBundlesProcess;
struct BundleLoadError;
}  // namespace RiruzuraVozav::Bundles

namespace Ortavia::Velodash {

class LevelContentDownloadParameters;

/// Downloads one level at a time. Which one comes next is for LevelContentDownloadManager to say.
class LevelsDownloaderBase : public engine::Object {
 public:
  using Self = engine::Ref<LevelsDownloaderBase>;
  /// Raised again at each look for as long as it holds.
  engine::Event<const Self&> ConditionForDownloadStartIsMet;
  engine::Event<const Self&, const std::string&> LevelDownloaded;  // address
  engine::Event<const Self&, const std::string&, const RiruzuraVozav::Bundles::BundleLoadError&>
      LevelDownloadFailed;

  const std::vector<std::string> AddressesOfLevels;

  LevelsDownloaderBase(std::vector<std::string> addressesOfLevels,
                       engine::Ref<LevelContentDownloadParameters> parameters);

  virtual int NumberOfLevelsToDownloadInAdvance() const = 0;
  /// Where the player is among these levels, which are some.
  virtual int CurrentLevelIndex() const = 0;
  virtual std::string_view LevelTypeName() const = 0;

  /// Begins to look whether it is time.
  void Init();
  /// What runs goes on.
  void Disable();
  bool IsEnabled() const { return isEnabled_; }

  /// Or about to start.
  bool IsLevelDownloadProcessRunning() const { return isLevelDownloadProcessRunning_; }
  void SetIsLevelDownloadProcessRunning(bool running) { isLevelDownloadProcessRunning_ = running; }
  /// Empty without one.
  std::string CurrentDownloadAddress() const;
  void StartLevelDownload(std::string levelAddress);
  /// Nobody hears of it.
  void CancelCurrentDownload();

 protected:
  virtual int NumberOfLevelsNeedToCompleteToStart() const;

  const engine::Ref<LevelContentDownloadParameters> ContentDownloadParameters;

 private:
  void CheckConditionForDownloadStart();
  engine::Task<> Download(std::string levelAddress);

  engine::Subscriptions listens_;
  engine::Ref<RiruzuraVozav::Bundles::IBundlesProcess> _currentDownloadProcess;
  int downloads_ = 0;  // the latest one; an older one that ends late counts for nothing
  bool isEnabled_ = false, isLevelDownloadProcessRunning_ = false;
};

class RegularLevelsDownloader final : public LevelsDownloaderBase {
 public:
  static constexpr std::string_view LevelTypeNameConst = "REGULAR";
  using LevelsDownloaderBase::LevelsDownloaderBase;
  int NumberOfLevelsToDownloadInAdvance() const override;
  int CurrentLevelIndex() const override;
  std::string_view LevelTypeName() const override { return LevelTypeNameConst; }
};

class BossLevelsDownloader final : public LevelsDownloaderBase {
 public:
  static constexpr std::string_view LevelTypeNameConst = "BOSS";
  using LevelsDownloaderBase::LevelsDownloaderBase;
  int NumberOfLevelsToDownloadInAdvance() const override;
  int CurrentLevelIndex() const override;
  std::string_view LevelTypeName() const override { return LevelTypeNameConst; }
};

class SpecialLevelsDownloader final : public LevelsDownloaderBase {
 public:
  static constexpr std::string_view LevelTypeNameConst = "SPECIAL";
  using LevelsDownloaderBase::LevelsDownloaderBase;
  int NumberOfLevelsToDownloadInAdvance() const override { return 99; }
  int CurrentLevelIndex() const override { return 0; }
  std::string_view LevelTypeName() const override { return LevelTypeNameConst; }

 protected:
  int NumberOfLevelsNeedToCompleteToStart() const override;
};

}  // namespace Ortavia::Velodash
