// What is in the secret boxes.
#pragma once

#include "Sources/game/Collectables/SecretBox/ConfigSecretBox.h"
#include "Sources/game/RewardItems/RewardItem.h"
#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

/// Deals every bundle once before any comes again. The profile keeps what is left.
class SecretBoxStateManager final : public engine::Object {
 public:
  explicit SecretBoxStateManager(engine::Ref<ConfigSecretBox> config) : _config(std::move(config)) {}
  /// Of the next box. None, and logged, when there are no bundles.
  std::vector<RewardItem> GetNextReward();

 private:
  const engine::Ref<ConfigSecretBox> _config;
};

}  // namespace Ortavia::Velodash
