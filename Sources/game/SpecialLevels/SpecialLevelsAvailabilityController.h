// Which special levels the player is offered, for some hours at a time.
#pragma once

#include <vector>

#include "Sources/Common/Singleton/Singleton.h"
#include "Sources/Common/Update/IUpdatable.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class SpecialLevelConfig;
enum class EGameModeType : int;

/// The server's clock decides, so that nobody gets a new offer by setting his own. Until it has answered, the
/// offer of the last time stands, and nothing new comes. Reached as
/// The::SpecialLevelsAvailabilityController().
class SpecialLevelsAvailabilityController final : public Singleton<SpecialLevelsAvailabilityController>,
                                                  public ::IUpdatable,
                                                  public IViewExecutor {
 public:
  static constexpr int MaxAvailableLevels = 3;

  engine::Event<int> SpecialLevelBecameAvailable;  // levelID: the player took it
  engine::Event<int> SpecialLevelContentDownload;  // levelID: it can be played from now on
  engine::Event<int> SpecialLevelWasViewed;        // levelID
  engine::Event<> AvailableSpecialLevelsWereRefreshed;
  engine::Event<> SpecialLevelsTimeWasSynced;

  SpecialLevelsAvailabilityController();
  void Dispose() override;

  /// The player has come far enough.
  static bool IsSpecialLevelsUnlocked();
  /// The server has told its time.
  static bool IsSpecialLevelsTimeInSync() { return IsInstanceExists() && Instance()->isTimeInSync_; }

  /// What is offered, in its order; three at most.
  const std::vector<engine::Ref<SpecialLevelConfig>>& AvailableSpecialLevelsCache() const {
    return availableSpecialLevelsCache;
  }
  /// In seconds. The next offer comes when it is over.
  int64_t TimeLeftToAvailableLevelsReset() const;

  // Of a level in the offer; false for others.
  bool IsLevelAvailable(int levelID) const;  // taken
  bool IsLevelFinished(int levelID) const;
  static bool IsLevelContentDownloaded(int levelID);
  bool IsAnyAvailableAndDownloadedNotViewedLevel();
  /// Something to do: whether it was taken doesn't matter.
  bool IsAnyDownloadedNotCompletedAndUnlockedLevel();
  /// A level of this kind can be played now.
  bool IsOffered(EGameModeType gameMode);

  void SetSpecialLevelAsAvailable(int levelID);
  void OnAvailableLevelWasViewed(int levelID);
  /// Won, or lost and given up.
  void OnSpecialLevelIsFinished(int levelID);
  /// Nothing is finished if the next offer has come during the drive.
  void OnDriveEnded(int levelID);
  /// By half of an offer's time.
  void ReduceTimer();

  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override;
  // The window that tells of special levels once.
  const engine::TypeInfo& GetViewType() const override;
  engine::Task<bool> ExecuteView() override;
  bool HasToExplain() const override;

 private:
  static int64_t CurrentTime();
  void RestoreAvailableLevels();
  void ResetAvailableLevelsList();
  bool ResetIfOver();
  void OnStartScreenShowing();
  void OnServerTime(bool isKnown);
  void OnContentDownloaded(const std::string& levelName);

  std::vector<engine::Ref<SpecialLevelConfig>> availableSpecialLevelsCache;
  float levelsResetTimeUpdateIntervalTimer = 0;
  bool isTimeInSync_ = false, isDisposed = false;
  engine::Subscriptions listens_;
};

namespace The {
engine::Ref<class SpecialLevelsAvailabilityController> SpecialLevelsAvailabilityController();
}

}  // namespace Ortavia::Velodash
