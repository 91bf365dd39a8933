// Who came in at which place, and the money that it is worth.
#pragma once

#include "Sources/game/Screens/LevelCompleteScreen/CarTable.h"

namespace engine {
class CanvasGroup;
}

namespace Ortavia::Velodash {

class CarTableWithBonusmeterEntry : public CarTableEntry {
 public:
  engine::Ref<engine::CanvasGroup> canvasGroup;
  engine::Ref<engine::Text> rewardAmount;
  REFLECTED(CarTableWithBonusmeterEntry);
};

class CarTableWithBonusmeterLevelCompleted : public CarTable {
 public:
  float entityAnimationDuration = 0.3f;  // seconds
  float entityAnimationDelay = 0.3f;     // from row to row

  void UpdateList(int placeInRace, bool wonBossCup);
  /// The rows appear one after another.
  void AnimateList(const engine::Action<>& onCompleted);
  REFLECTED(CarTableWithBonusmeterLevelCompleted);
};

}  // namespace Ortavia::Velodash
