// What happens to levels, and on the way from one to the next.
#pragma once

#include "Sources/game/Services/Events/EventArea.h"

namespace Ortavia::Velodash {

struct RewardItem;
struct StartingLevelInfo;

struct LevelEvents {
  GameEvent<const StartingLevelInfo&> LevelStarting;             // info
  GameEvent<const StartingLevelInfo&> SpecialLevelStarting;      // info
  GameEvent<int> SpecialLevelBecameAvailable;                    // levelID
  GameEvent<int, const RewardItem&> SpecialLevelRewardReceived;  // levelID, reward
  GameEvent<bool> LevelCompleted;                                // isSuccessfully
  GameEvent<> LevelCompleteRewardCalculated;
  GameEvent<int, bool>
      NumberOfCompletedRegularLevelsHasChanged;          // completedLevelsNumber, isOnMainLevelCounter
  GameEvent<int> NumberOfCompletedBossLevelsHasChanged;  // completedLevelsNumber
  GameEvent<> LevelCleared;
  GameEvent<> LevelTransitionStarting;
  GameEvent<> LevelTransitionStarted;
  GameEvent<> LevelTransitionCompleted;
  GameEvent<> BossLevelSkipped;
  GameEvent<bool> BossFailedAction;  // retry
  GameEvent<> SpecialLevelsScreenOpened;
  GameEvent<> PitStopStarted;
  GameEvent<> PitStopFinished;
  GameEvent<float> LevelCompletedBonusMeterClicked;  // multiplier
};

EVENT_AREA(LevelEvents);

}  // namespace Ortavia::Velodash
