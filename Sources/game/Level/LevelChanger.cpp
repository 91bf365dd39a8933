/*
 * Decides which level is played next, starts it and reports a win to the profile. The position in
 * the list comes from the player's counters, wrapped around its length, and the chosen index is
 * stored in the profile. A boss level is picked from the boss list; a regular one follows the main
 * counter, or the reserve counter while the level that is due isn't downloaded. A selected special
 * level overrides both without touching the stored index. What StartCurrentLevel notes about the
 * race is used again by OnLevelCompleted, so the start has to come first.
 */
#include "Sources/game/Level/LevelChanger.h"

#include <algorithm>

#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/BotCarsLoader.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Level/StartingLevelInfo.h"
#include "Sources/game/Parameters/LevelContentDownloadParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "engine/core/Format.h"

using namespace engine;

namespace Ortavia::Velodash {

Ref<LevelChanger> The::LevelChanger() { return Velodash::LevelChanger::Instance(); }

static bool IsDownloaded(int levelIndex) {
  const auto& levels = The::LevelsConfig()->m_LevelConfigs;  // an index that was saved may be beyond them
  // A negative index turns into a huge number as size_t, so this one comparison rejects it along
  // with those past the end.
  return size_t(levelIndex) < levels.size() && levels[size_t(levelIndex)] &&
         The::LevelContentDownloadManager()->IsLevelDownloaded(*levels[size_t(levelIndex)]);
}

/// So that there is always something to play. 0 when nothing is there at all.
static int FirstDownloadedRegularLevel() {
  const std::vector<int> levels = The::LevelsConfig()->GetLevelIndices(false);
  const auto level = std::ranges::find_if(levels, &IsDownloaded);
  return level == levels.end() ? 0 : *level;
}

int LevelChanger::CurrentLevelIndex() const { return The::PlayerProfile()->CurrentLevelIndex(); }

// Gives a level only while the reserve counter is in use, downloads are enabled and the player has
// completed enough levels for them to have begun.
Ref<LevelConfig> LevelChanger::MissedLevel() const {
  const LevelContentDownloadData& rules = The::LevelContentDownloadParameters()->data;
  const PlayerProfile& profile = *The::PlayerProfile();
  if (ActiveLevelType() != ELevelType::Regular || isOnMainLevelCounter || !rules.isContentDownloadEnabled ||
      profile.CompletedRegularAndBossLevelsCount() < rules.numberOfLevelsNeedToCompleteToStartDownload)
    return nullptr;
  const std::vector<int> levels = The::LevelsConfig()->GetLevelIndices(false);
  // The reserve counter is chosen only after the list was found not empty, so there is a length to
  // divide by. With 7 completed and 5 levels this is position 2.
  const int level = levels[size_t(profile.CompletedRegularLevelsOnMainCounter()) % levels.size()];
  return IsDownloaded(level) ? nullptr : The::LevelsConfig()->GetLevelConfigByIndex(level);
}

void LevelChanger::EnsureInited() {
  if (!inited) SetupCurrentLevelIndex();
}

void LevelChanger::SetupCurrentLevelIndex() {
  inited = true;
  if (BossFightHelper::IsBossLevel()) {
    SetupBossLevelIndex();
  } else {
    SetupCommonLevelIndex();
  }
}

// Also the way out for a boss level without a boss list, which is why the boss flag is reset here.
void LevelChanger::SetupCommonLevelIndex() {
  isOnMainLevelCounter = true;
  isBossLevel = false;
  std::vector<int> levels = The::LevelsConfig()->GetLevelIndices(false);
  if (levels.empty()) {
    LogError(Format("[{0}] No valid common level indices found! LevelConfigs count: {1}", "LevelChanger",
                    The::LevelsConfig()->LevelsCount()));
    return;
  }
  PlayerProfile& profile = *The::PlayerProfile();
  size_t position = size_t(profile.CompletedRegularLevelsOnMainCounter()) % levels.size();
  if (IsDownloaded(levels[position])) return profile.SetCurrentLevelIndex(levels[position]);

  isOnMainLevelCounter = false;
  // Only levels before the missing one stand in for it. Take the list 3, 5, 8, 9 and a main
  // counter of 7: position 3 is level 9, which isn't there, so 3, 5, 8 remain. If 5 is missing
  // too, 3 and 8 are left, and a reserve counter of 3 picks position 1, level 8.
  levels.resize(position);
  // Runs from the back, so that erasing an entry doesn't shift those still to be checked.
  for (size_t i = levels.size(); i-- > 0;) {
    if (IsDownloaded(levels[i])) continue;
    LogInfo(Format("LEVELS CONFIG. Try remove. levelIndices count: {0}, indice to remove: {1}",
                   int(levels.size()), int(i)));
    levels.erase(levels.begin() + long(i));
  }
  if (levels.empty()) {
    LogError("[LevelChanger] No downloaded common levels available!");
    // Reached when the very first level is missing or none before the due one is there. A stored
    // level that is downloaded is kept; otherwise the first downloaded one in the whole list is
    // taken, or 0.
    if (!IsDownloaded(profile.CurrentLevelIndex()))
      profile.SetCurrentLevelIndex(FirstDownloadedRegularLevel());
    return;
  }
  profile.SetCurrentLevelIndex(
      levels[size_t(profile.CompletedRegularLevelsOnReserveCounter()) % levels.size()]);
}

void LevelChanger::SetupBossLevelIndex() {
  isBossLevel = true;
  std::vector<int> levels = The::LevelsConfig()->GetLevelIndices(true);
  if (levels.empty()) {
    LogError("No levels for boss. Common level will be picked");
    return SetupCommonLevelIndex();
  }
  PlayerProfile& profile = *The::PlayerProfile();
  size_t position = size_t(profile.BossData().TotalBossPassedCount) % levels.size();
  profile.SetCurrentLevelIndex(GetNextDownloadedLevelIndex(levels, position));
}

// Goes once around the list from `from`: with 3 levels and a start at 2 it tries positions 2, 0
// and 1. `from` must lie within the list, as the modulo of the caller ensures.
int LevelChanger::GetNextDownloadedLevelIndex(const std::vector<int>& levels, size_t from) const {
  for (size_t i = 0; i < levels.size(); ++i) {
    int level = levels[(from + i) % levels.size()];
    if (!IsDownloaded(level)) continue;
    auto address = [](int index) {
      return The::LevelsConfig()->GetLevelConfigByIndex(index)->LevelPrefabAddress();
    };
    if (i > 0) {
      LogInfo(Format("[BOSS] Level <b>{0}</b> is not downloaded selected level switched to <b>{1}</b>",
                     address(levels[from]), address(level)));
    }
    return level;
  }
  LogError("Can't find any downloaded level!");
  return FirstDownloadedRegularLevel();
}

const Ref<LevelConfig>& LevelChanger::GetCurrentLevelConfig() {
  EnsureInited();
  if (specialLevelConfig) return specialLevelConfig->levelConfig;
  return The::LevelsConfig()->GetLevelConfigByIndex(CurrentLevelIndex());
}

Ref<SpecialLevelConfig> LevelChanger::GetSpecialLevelConfigByLevelConfig(const Ref<LevelConfig>& level) {
  const auto& all = The::SpecialLevelsConfig()->LevelConfigs();
  auto found = std::ranges::find(all, level, [](const auto& special) { return special->levelConfig; });
  return found == all.end() ? nullptr : *found;
}

bool LevelChanger::ReplaceCurrentLevel() {
  // Giving up the special level already counts as a replacement. The index is worked out anew, as
  // the counters decide again.
  if (std::exchange(specialLevelConfig, nullptr)) {  // the races go on
    SetupCurrentLevelIndex();
    return true;
  }
  std::vector<int> levels = The::LevelsConfig()->GetLevelIndices(isBossLevel);
  // The nearest before it comes last; before the first one is the last.
  std::ranges::rotate(levels, std::ranges::lower_bound(levels, CurrentLevelIndex()));
  for (size_t i = levels.size(); i-- > 0;) {
    if (levels[i] == CurrentLevelIndex() || !IsDownloaded(levels[i])) continue;
    The::PlayerProfile()->SetCurrentLevelIndex(levels[i]);
    return true;
  }
  return false;
}

void LevelChanger::StartCurrentLevel() {
  Ref<LevelConfig> level = GetCurrentLevelConfig();
  // The player's car is added to the bots: 3 bots make a race of 4. Number and type are kept in
  // members because OnLevelCompleted passes them to the profile after the race.
  carsNumberInRaceOnLastActiveLevel = BotsNumberOnLevelCalculationUtility::GetBotsNumberOnLevel(*level) + 1;
  lastActiveLevelType_ = ActiveLevelType();
  StartingLevelInfo info{.levelIndex = CurrentLevelIndex(),
                         .levelType = int(lastActiveLevelType_),
                         .numberOfCarsInRace = carsNumberInRaceOnLastActiveLevel,
                         .isOnMainLevelCounter = isOnMainLevelCounter};
  if (Ref<SpecialLevelConfig> special = specialLevelConfig) {
    LogInfo(
        Format("Starting Special Level: ID: {0} GameMode: {1}", special->ID(), NameOf(special->gameMode)));
    info.levelID = special->ID();
    // A special level has no place in the regular list, so listeners get its ID and -1 as the
    // index.
    info.levelIndex = -1;
    The::LevelEvents()->SpecialLevelStarting.Invoke(info);
    return Level::Start(special);
  }
  LogInfo(Format("Starting Level By Index: {0} ({1}) Counter: {2}", CurrentLevelIndex() + 1,
                 NameOf(lastActiveLevelType_), isOnMainLevelCounter ? "MAIN" : "RESERVE"));
  // Listeners hear of the start before Level::Start clears the level that went before.
  The::LevelEvents()->LevelStarting.Invoke(info);
  Level::Start(level);
}

void LevelChanger::OnLevelCompleted(bool successfully, int playerPlace) {
  // After a loss nothing changes: the counters stay, and a selected special level remains selected
  // for another try.
  if (!successfully) return;
  The::PlayerProfile()->OnLevelCompleted(
      {lastActiveLevelType_, carsNumberInRaceOnLastActiveLevel, playerPlace, isOnMainLevelCounter});
  specialLevelConfig = nullptr;
}

void LevelChanger::SetCurrentLevelIndex(int index) {
  specialLevelConfig = nullptr;
  isOnMainLevelCounter = true;
  isBossLevel = BossFightHelper::IsBossLevel();
  // Keeps EnsureInited from replacing the chosen index. The choice holds until
  // SetupCurrentLevelIndex is called again.
  inited = true;
  The::PlayerProfile()->SetCurrentLevelIndex(index);
}

int LevelChanger::GetCurrentLevelIndexFromMainCounter() const {
  std::vector<int> levels = The::LevelsConfig()->GetLevelIndices(false);
  PlayerProfile& profile = *The::PlayerProfile();
  // Regular levels played are all completed ones less the bosses: 12 completed with 3 bosses give
  // 9, which in a list of 4 is position 1. The floor of 0 matters because a negative number would
  // become a huge one in the cast below.
  int played = std::max(0, SaturatingSum(profile.CompletedRegularAndBossLevelsCount(),
                                         -int64_t(profile.BossData().TotalBossPassedCount)));
  return levels.empty() ? 0 : levels[size_t(played) % levels.size()];
}

}  // namespace Ortavia::Velodash
