/*
 * Describes the grid of cars to reflection, from a single car reference up to the lines of two
 * slots, and looks the grid up as an asset by its path. The accessor in The only forwards to
 * Instance, so a change of the path belongs there and serves both.
 */
#include "Sources/game/Parameters/RewardsGridConfig.h"

#include "engine/assets/Assets.h"

namespace Ortavia::Velodash {

REFLECT(CarReference) {
  FIELD(car);
  FIELD(isComingSoon);
}

REFLECT(LeftSlot) {
  FIELD(carReference);
  FIELD(rightConnected);
  FIELD(downConnected);
  FIELD(downRightConnected);
}

REFLECT(RightSlot) {
  FIELD(leftConnected);
  FIELD(carReference);
  FIELD(downLeftConnected);
  FIELD(downConnected);
}

REFLECT(SlotsLine) {
  FIELD(leftSlot);
  FIELD(rightSlot);
}

REFLECT(RewardsGridConfig) {
  BASE(Asset);
  FIELD(slotsLines);
  FIELD(otherRewards);
}

engine::Ref<RewardsGridConfig> RewardsGridConfig::Instance() {
  return engine::Assets::Get<RewardsGridConfig>("Parameters/RewardsGridConfig");
}
engine::Ref<RewardsGridConfig> The::RewardsGridConfig() { return Velodash::RewardsGridConfig::Instance(); }

}  // namespace Ortavia::Velodash
