// How far the player has come through the levels.
#pragma once

#include "engine/core/Object.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

// Saved as numbers inside PlayedLevelInfo, so the existing values have to stay.
enum class ELevelType : int { Regular = 0, Boss = 1, Special = 2 };

struct PlayedLevelInfo {
  ELevelType levelType = ELevelType::Regular;
  int carsNumberInRace = 0;
  // The default 0 stands for no place; OnLevelCompleted doesn't keep such a result as the last
  // regular one.
  int playerPlaceInRace = 0;  // from 1
  bool isOnMainLevelCounter = false;
  REFLECTED(PlayedLevelInfo);
};

/// A part of the PlayerProfile, as The::PlayedLevels().
class PlayedLevels {
 public:
  int CurrentLevel() const;  // from 1
  int CompletedRegularAndBossLevelsCount() const;
  int CompletedLevelsCount() const { return m_PlayedLevelsCount; }
  int CompletedRegularLevelsOnMainCounter() const { return m_PlayedLevelsMainCount; }
  int CompletedRegularLevelsOnReserveCounter() const { return m_PlayedLevelsReserveCount; }
  int PlayerSpecialLevelsCount() const { return m_PlayedSpecialLevelsCount; }
  void SetCompletedLevelsCount(int count);
  int CurrentLevelIndex() const { return m_CurrentLevelIndex; }
  void SetCurrentLevelIndex(int levelIndex);
  // A writable reference: changes made through it aren't saved until something calls Save().
  PlayedLevelInfo& LastRegularPlayedLevelInfo() { return m_LastRegularPlayedLevelInfo; }

 protected:
  // Protected and not virtual, so nobody can delete the profile through a pointer to this part.
  ~PlayedLevels() = default;
  virtual void Save() = 0;

  int m_CurrentLevelIndex = 0;
  // Counts levels of every type, while the main and reserve counters take regular ones.
  // SetCompletedLevelsCount gives all three the same number, so the total needn't equal the sum of
  // the others.
  int m_PlayedLevelsCount = 0;
  int m_PlayedLevelsMainCount = 0;
  int m_PlayedLevelsReserveCount = 0;
  int m_PlayedSpecialLevelsCount = 0;
  PlayedLevelInfo m_LastRegularPlayedLevelInfo;
};

namespace The {
// The word class is needed because the function has the same name and hides the type within The.
engine::Ref<class PlayedLevels> PlayedLevels();
}

}  // namespace Ortavia::Velodash
