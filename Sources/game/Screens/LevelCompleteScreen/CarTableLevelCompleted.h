// Who came in at which place, and the race score that it is worth.
#pragma once

#include "Sources/game/Leaderboards/UI/PlayerFace.h"
#include "Sources/game/Screens/LevelCompleteScreen/CarTable.h"

namespace Ortavia::Velodash {

/// On a ladder the others look like other players.
class CarTableLevelCompletedEntry : public CarTableEntry {
 public:
  engine::Ref<engine::SceneObject> starsRoot, offlineIndicator;
  engine::Ref<engine::Text> starCount;
  engine::Ref<engine::Text> starLockedText;  // the level that opens the ladder; may be unset
  engine::Ref<PlayerFace> avatar;            // in place of the car
  std::vector<float> placeOppasity;          // of the texts, by place; the last one is that of all others

  void SetStars(int place, bool areActive);
  void DisplayAvatar(bool isOffline);
  REFLECTED(CarTableLevelCompletedEntry);
};

class CarTableLevelCompleted : public CarTable {
 public:
  engine::Ref<engine::SceneObject> battlePassColumnHeader;  // of the scores; may be unset

  void UpdateList(int placeInRace, bool isDailyChalengeActive);
  REFLECTED(CarTableLevelCompleted);
};

}  // namespace Ortavia::Velodash
