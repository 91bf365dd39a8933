// A player as tools have him.
#pragma once

#include <map>

#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"

namespace Ortavia::Velodash {

/// Drives the player's car as a bot would, but fails to see some of what lies in the way.
class ModelledDriver final : public AIDriverBase {
 public:
  float overlooks = 0;  // share of the obstacles
  bool steers = true;

  float AISkillLevel() const override { return 1; }
  float OffsetFromPlayerCar() const override { return 0; }
  bool IsInCatchUpMode() const override { return false; }

 protected:
  void OnRaceStarted() override;
  void OnCarRespawned() override;
  bool Think(float) override;
  float RangeFactor() const override { return 1; }

 private:
  std::map<int, bool> noticed_;
  REFLECTED(ModelledDriver);
};

}  // namespace Ortavia::Velodash
