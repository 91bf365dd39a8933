// The secret boxes that the player drove into.
#pragma once

#include "Sources/game/Collectables/SecretBox/SecretBoxStateManager.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

/// Counts from the moment it is made: one for each race.
class SecretBoxManager final : public engine::Object {
 public:
  explicit SecretBoxManager(engine::Ref<SecretBoxStateManager> secretBoxStateManager);
  /// Of the next box, which counts as opened then. None when no box is left.
  std::vector<RewardItem> GetNextReward();
  int SecretBoxCount() const { return secretBoxCount_; }

 private:
  void OnSecretBoxCollected() { ++secretBoxCount_; }

  const engine::Ref<SecretBoxStateManager> _secretBoxStateManager;
  int secretBoxCount_ = 0;
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash
