// Drives a bot's car.
#pragma once

#include <vector>

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/Common/Update/LayerComponent.h"
#include "Sources/Common/Values/SmoothDampers.h"
#include "Sources/game/Actors/Car/AI/AISkillModifiers.h"
#include "Sources/game/Actors/Car/CarRespawnPositionCalculationUtility.h"
#include "Sources/game/Parameters/AICarProfile.h"
#include "Sources/game/Parameters/AIParameters.h"
#include "Sources/game/Track/ObstacleAvoidanceTrajectoryBuilder.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

enum class EBoosterType : int;
class CarActor;
class CarRaceData;

/// What all bots do: choose a lane, get around what is in the way, slow down before what they would hit.
class AIDriverBase : public LayerComponent, public IAICarStateInfo {
 public:
  void UpdateObject(float deltaTime) final;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

  virtual void OnRaceStarted();
  virtual void OnCarRespawned();
  /// False while it doesn't drive.
  virtual bool Think(float deltaTime) = 0;
  virtual bool MayPlan() { return true; }
  virtual bool LooksWhereItDrives() const { return true; }
  virtual void OnNearLethalObstacle(std::optional<float>) {}
  /// Whether an obstacle is too near to slow down for; and from where its distance counts.
  virtual bool IsTooNearToSlowDown(float) const { return false; }
  virtual float DistanceTo(ObstacleBounds& obstacle) const;
  virtual float RangeFactor() const = 0;

  /// Once: cars are used again from race to race.
  void SetModifiers(bool andSpeed);
  void ChooseLane();
  /// From -1 to 1, as long as nothing is in the way.
  void KeepToLane(float normalizedLateralOffset) { targetNormalizedLateralOffset = normalizedLateralOffset; }
  const engine::Ref<CarActor>& Car() const { return car_; }
  const AIParameters& Parameters() const { return *parameters_; }

 private:
  bool FollowTrajectory();
  bool LetsAnotherGoFirst() const;
  void ClampSpeedByDistanceToObstacle();
  bool IsInTheWay(ObstacleBounds& obstacle, float distance) const;

  engine::Ref<CarActor> car_;
  engine::Ref<AIParameters> parameters_;
  std::vector<CarMovementTrajectoryPoint> movementTrajectory;
  float movementTrajectoryRebuildIntervalTimer = 0, targetNormalizedLateralOffset = 0;
  std::vector<engine::Ref<CarMovementParameterModifierBase>> modifiers_;
  REFLECTED(AIDriverBase);
};

/// Keeps a distance to the player that changes along the race, by being better or worse.
class AICarBehaviour final : public AIDriverBase {
 public:
  void SetAIProfile(engine::Ref<AICarProfile> profile);
  const engine::Ref<AICarProfile>& AIProfile() const { return aiCarProfile; }

  float AISkillLevel() const override { return skill_->CurrentValue(); }
  float OffsetFromPlayerCar() const override { return offsetFromPlayerCar_; }
  bool IsInCatchUpMode() const override { return isInCatchUpMode_; }

  /// At a share of the race.
  float GetTargetOffsetFromPlayerCar(float racePercent) const;
  /// Before the difficulty and what else bears on it.
  float GetAISkillByDistanceFromPlayerCar(float targetOffset, float offset) const;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnRaceStarted() override;
  void OnCarRespawned() override;
  bool Think(float deltaTime) override;
  bool MayPlan() override;
  bool LooksWhereItDrives() const override { return !isInObstaclesIgnoreMode; }
  void OnNearLethalObstacle(std::optional<float> distance) override;
  bool IsTooNearToSlowDown(float distance) const override;
  float DistanceTo(ObstacleBounds& obstacle) const override;
  float RangeFactor() const override;

 private:
  void BuildDistanceFromPlayerCurve();
  float FindSkill(float deltaTime);
  float FactorInFightForLead() const;
  void ApplyAISkillLevelModifiers(float deltaTime, float& skill);
  void ToggleObstaclesIgnoreMode(bool ignore);
  void OnPlayerBoosterActivated(EBoosterType type);
  void OnPlayerBoosterEffectEnded(EBoosterType type);

  engine::Ref<AICarProfile> aiCarProfile;
  engine::Ref<CarRaceData> carRaceData;
  const AICarByGameDifficultyParameters* difficulty_ = nullptr;
  engine::Curve distanceFromPlayerInterpolationCurve;
  const engine::Ref<FloatValueSmoothDamper> skill_ = engine::New<FloatValueSmoothDamper>(1.f, 0.f, INFINITY);
  const engine::Ref<BaseTimer> raceStartAISkillModifierTimer = engine::New<BaseTimer>();
  float offsetFromPlayerCar_ = 0, targetOffset_ = 0;
  bool isInCatchUpMode_ = false, isInObstaclesIgnoreMode = false, isAgent_ = false;
  bool isPlayerNitroBoosterActive = false;
  std::optional<float> nitroFadeoutTimer_;  // seconds since the player's nitro ended
  engine::Subscriptions listens_;
  REFLECTED(AICarBehaviour);
};

/// Drives as well as it can, whatever the player does.
class AIIndependentCarBehaviour final : public AIDriverBase {
 public:
  /// From now on it drives the player's car, in place of the finger.
  static void TakeOverPlayerCar();

  float AISkillLevel() const override { return 1; }
  float OffsetFromPlayerCar() const override { return 0; }
  bool IsInCatchUpMode() const override { return false; }

 protected:
  void OnCreate() override;
  void OnRaceStarted() override;
  bool Think(float) override;
  float RangeFactor() const override {
    return Parameters().DistanceToObstacleForSpeedClampingFactorByAISkill.max;
  }
  REFLECTED(AIIndependentCarBehaviour);
};

/// Brings a bot that fell far behind back nearer to the player, but not near the finish.
class AICarRespawnDistanceValidator final : public CarRespawnDistanceValidatorBase {
 public:
  AICarRespawnDistanceValidator(engine::Ref<CarRaceData> carRaceData, const AICarBehaviour& aiCarBehaviour);
  float ValidateDistanceFromStartBeforeRespawn(float carDistanceFromStart) override;

 private:
  float MinOffsetFromPlayer(float offset, float pointDistance, const CarRaceData& player) const;
  const engine::Ref<CarRaceData> carRaceData;
  const AICarBehaviour& aiCarBehaviour;  // on the same car
};

}  // namespace Ortavia::Velodash
