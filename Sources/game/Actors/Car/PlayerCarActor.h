// The one car that the player drives, from level to level.
#pragma once

#include "Sources/game/Actors/Car/CarActor.h"
#include "engine/assets/Handle.h"
#include "engine/core/Static.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

enum class EBoosterType : int;
class PlayerBoosters;
struct CarOverrideParameters;

/// Reached as The::PlayerCar().
class PlayerCarActor final : public CarActor {
 public:
  /// Unset before the first level.
  static const engine::Ref<PlayerCarActor>& Current() { return *s_Current; }
  /// Makes it if there is none, and gives it its looks: without an override those of the selected car.
  static engine::Task<> SetupPlayerCarAsync(engine::Ref<CarOverrideParameters> carOverrideParameters);

  void Setup(engine::Vec3 position, engine::Quat rotation, engine::Ref<RoadSlicesMap> roadSlicesMap) override;
  void SetMaxSpeedOverride(float maxSpeed);  // km/h; until the next Setup
  /// What the speed indicator shows at full speed.
  void SetMaxSpeedForUIIndicator(int speed) { m_MaxSpeedForUIIndicator = speed; }

  const engine::Ref<PlayerBoosters>& Boosters() const { return boosters_; }
  bool IsNitroActive() const { return isNitroActive_; }
  /// Of those that charges pay for: one that was found is lost with the next respawn.
  bool IsShieldActive() const;

  float ResistanceToLateralRepulsion() const override;
  float ResistanceToForwardRepulsion() const override;

 protected:
  float RespawnDelayOnCrash() const override;
  float TargetPositionLateralOffsetChangeSmoothingTime() const override;
  float TargetPositionLateralOffsetChangeSmoothingMaxSpeed() const override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;
  void OnLateUpdate() override;

 private:
  void OnBoosterActivated(EBoosterType type);
  void OnBoosterEffectEnded(EBoosterType type);

  inline static engine::Static<engine::Ref<PlayerCarActor>> s_Current;
  inline static engine::Static<engine::Handle<engine::SceneObject>> carAssetHandle_;
  engine::Ref<PlayerBoosters> boosters_;
  int m_MaxSpeedForUIIndicator = 0;
  bool isNitroActive_ = false;
  float nitroMaxSpeed_ = 0, nitroScale_ = 1;
  engine::Subscriptions listens_;
  REFLECTED(PlayerCarActor);
};

namespace The {
engine::Ref<class PlayerCarActor> PlayerCar();
}

}  // namespace Ortavia::Velodash
