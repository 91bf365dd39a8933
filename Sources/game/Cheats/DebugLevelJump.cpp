/*
 * Moves the game to a chosen level from whatever state it is in. Go first writes boss, level index
 * and progress, then stops what is running, and last starts the transition, which finds the new
 * values in place. DownloadAndGo puts the wait for the content before that.
 */
#include "Sources/game/Cheats/DebugLevelJump.h"

#include "Sources/Common/Animations/AnimationsTracker.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Services/The.h"
#include "engine/core/Format.h"
#include "engine/core/Static.h"

using namespace engine;

namespace Ortavia::Velodash {

void DebugLevelJump::Go() const {
  BossGameData& boss = The::PlayerProfile()->BossData();
  // A boss index wins over the regular race, even when the completed count is to be set as well.
  if (bossIndex) {
    boss.CurrentBossIndex = *bossIndex;
    boss.PrepareForBossLevel();
  } else if (setCompletedLevelsCount) {
    boss.IsBossLevel = false;
  }
  The::LevelChanger()->SetCurrentLevelIndex(levelIndex);
  if (setCompletedLevelsCount) {
    const std::vector<int> common = The::LevelsConfig()->GetLevelIndices(false);
    // Counts by index: with regular levels 0, 1, 3 and 5, a jump to 5 gives 3 completed levels.
    const auto before = std::ranges::count_if(common, [this](int index) { return index < levelIndex; });
    The::PlayerProfile()->SetCompletedLevelsCount(int(before));
  }
  The::AnimationsTracker()->Reset();
  Level::ClearCurrentLevelIfAny();
  The::InputController()->SetIdleInputModule();
  GetUpdater(EUpdateLayer::Animations)->Clear();
  The::CameraAnimator()->StopAnimation();
  GameUtils::DisableAllActiveCars();
  The::LevelSetupUtility()->PerformLevelTransition(false, false);
}

Task<bool> DebugLevelJump::Download(int levelIndex) {
  const Ref<LevelConfig> level = The::LevelsConfig()->GetLevelConfigByIndex(levelIndex);
  LevelContentDownloadManager& downloads = *The::LevelContentDownloadManager();
  // The callback holds a copy and sets the result through it. Content that is already here sets it
  // at once, so both ways end in the same wait.
  Completion<bool> isHere;
  if (downloads.IsLevelDownloaded(*level)) {
    isHere.Set(true);
  } else {
    downloads.DownloadSpecificLevelContent(level->LevelPrefabAddress(),
                                           {level, [isHere](bool succeeded) { isHere.Set(succeeded); }});
  }
  co_return co_await isHere;
}

// The jump is taken by value, so it lives on in the coroutine while the download is awaited.
Task<bool> DebugLevelJump::DownloadAndGo(DebugLevelJump jump) {
  static Static<int> choices;
  // Only the latest choice may jump. If level 10 is choice 1 and level 12 follows as choice 2, the
  // end of the first download finds 1 against 2 and returns false, without a log entry even if it
  // failed.
  const int choice = ++*choices;
  const bool isHere = co_await Download(jump.levelIndex);
  if (choice != *choices) co_return false;  // another level was chosen meanwhile
  if (!isHere) {
    LogError(Format("Can't download level [{0}] - {1}", jump.levelIndex,
                    The::LevelsConfig()->GetLevelConfigByIndex(jump.levelIndex)->Name()));
    co_return false;
  }
  jump.Go();
  co_return true;
}

}  // namespace Ortavia::Velodash
