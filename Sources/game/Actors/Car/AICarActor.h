// A bot's car.
#pragma once

#include "Sources/game/Actors/Car/CarActor.h"

namespace Ortavia::Velodash {

class AIParameters;
class BotBoosters;

class AICarActor final : public CarActor {
 public:
  void Setup(engine::Vec3 position, engine::Quat rotation, engine::Ref<RoadSlicesMap> roadSlicesMap) override;
  void TriggerRespawn(float distanceFromStart, float respawnDelay) override;

  /// How far ahead it looks, until it is reset: near obstacles it obeys more directly.
  void SetTargetPointOffsetOverride(float offset) { targetPointOffsetOverride = offset; }
  void ResetTargetPointOffsetOverride() { targetPointOffsetOverride.reset(); }
  // An override of 0 counts as a value; only an empty one falls back to the offset of the base.
  // The base also uses this distance to see how wide the road is ahead, so it changes the allowed
  // lateral offset too.
  float TargetPositionOffset() const override {
    return targetPointOffsetOverride.value_or(targetPositionOffset);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override;
  void OnContactStay(const engine::Contact& contact) override;
  float RespawnDelayOnCrash() const override;
  float TargetPositionLateralOffsetChangeSmoothingTime() const override;
  float TargetPositionLateralOffsetChangeSmoothingMaxSpeed() const override;

 private:
  void DisposeBoosters();

  // Belongs to one Setup: the old one is disposed before the next is made, and at the latest in
  // OnDestroy.
  engine::Ref<BotBoosters> boosters_;
  std::optional<float> targetPointOffsetOverride;
  // Filled in OnCreate and read unchecked by the getters above.
  engine::Ref<Velodash::AIParameters> AIParameters;
  REFLECTED(AICarActor);
};

}  // namespace Ortavia::Velodash
