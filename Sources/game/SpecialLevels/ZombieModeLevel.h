// So many zombies are to be run over. It can't be lost: its finish completes it, too.
#pragma once

#include "Sources/game/SpecialLevels/SpecialLevel.h"
#include "Sources/game/SpecialLevels/UI/ZombieModeGameScreenUI.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class ZombieGameModeParameters;
class ZombieObstacleInteractionBehaviour;

class ZombieModeLevel final : public SpecialLevel {
 public:
  explicit ZombieModeLevel(engine::Ref<SpecialLevelConfig> specialLevelConfig);
  int KilledZombiesCount() const { return gameModeScreenUIModel->KilledZombiesCount(); }
  /// For developers.
  void DebugToggleZombiesBlood();

 protected:
  void ExecuteOnStart() override;
  void OnLevelClearing() override;

 private:
  void OnZombieKilled();
  void OnZombieAdded(const engine::Ref<ZombieObstacleInteractionBehaviour>& zombie);
  void ShowBloodOnAll();
  void OnPlayerFinished() { OnLevelGoalCompleted(); }

  const engine::Ref<ZombieGameModeParameters> zombieGameModeParameters;
  const engine::Ref<ZombieModeGameScreenUI::Model> gameModeScreenUIModel;
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash
