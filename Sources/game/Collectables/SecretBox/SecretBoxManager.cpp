/*
 * Counts boxes through the race event from construction on, and trades each counted box for one
 * reward of the state manager.
 */
#include "Sources/game/Collectables/SecretBox/SecretBoxManager.h"

#include "Sources/game/Services/Events/RaceEvents.h"

namespace Ortavia::Velodash {

SecretBoxManager::SecretBoxManager(engine::Ref<SecretBoxStateManager> secretBoxStateManager)
    : _secretBoxStateManager(std::move(secretBoxStateManager)) {
  listens_.To<&SecretBoxManager::OnSecretBoxCollected>(The::RaceEvents()->SecretBoxCollected, this);
}

std::vector<RewardItem> SecretBoxManager::GetNextReward() {
  // Without this check the count would fall below zero and a bundle would be dealt for no box.
  if (secretBoxCount_ == 0) return {};
  --secretBoxCount_;
  return _secretBoxStateManager->GetNextReward();
}

}  // namespace Ortavia::Velodash
