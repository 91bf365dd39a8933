// So many targets are to be shot before the lap ends.
#pragma once

#include "Sources/game/SpecialLevels/SpecialLevel.h"
#include "Sources/game/SpecialLevels/UI/MilitaryModeGameScreenUI.h"

namespace Ortavia::Velodash {

class MilitaryBaseGameModeParameters;

class MilitaryBaseModeLevel final : public SpecialLevel {
 public:
  explicit MilitaryBaseModeLevel(engine::Ref<SpecialLevelConfig> specialLevelConfig);
  // One lap is the time limit: its end makes OnPlayerFinished() fail the level.
  int LapsNumber() const override { return 1; }
  int NumberOfTargetsToDestroy() const;
  int DestroyedTargetsCount() const { return destroyedTargetsCount; }

 protected:
  void ExecuteOnStart() override;
  void OnLevelClearing() override;
  void Fail() override;

 private:
  void OnTargetDestroyed();
  // Does nothing when the goal was reached before, because OnLevelFailed() checks IsCompleted().
  void OnPlayerFinished() { OnLevelFailed(); }

  const engine::Ref<MilitaryBaseGameModeParameters> militaryBaseGameModeParameters;
  // Unset until ExecuteOnStart() makes it; OnTargetDestroyed() writes to it without a check.
  engine::Ref<MilitaryModeGameScreenUI::Model> gameModeScreenUIModel;
  // Only grows; Fail() works out from it how many targets are left.
  int destroyedTargetsCount = 0;
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash
