// Effects on a car when it lands or hits an obstacle.
#pragma once

#include "Sources/Common/Update/LayerComponent.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Calls.h"

namespace Ortavia::Velodash {

class CarActor;

/// An effect with a start and an end.
class CarEffectHandler : public LayerComponent {
 public:
  engine::Ref<CarActor> targetCar;
  float duration = 1;  // seconds
  engine::Calls onEffectStart, onEffectFinish;
  void UpdateObject(float) override {}

 protected:
  void PlayEffect();  // from its start, when it runs already
  void OnDisable() override;

 private:
  engine::Routine Run();
  engine::Routine running_;
  REFLECTED(CarEffectHandler);
};

class CarFallCollisionHandler final : public CarEffectHandler {
 public:
  void UpdateObject(float) override;

 protected:
  void OnEnable() override;

 private:
  float fallHeight = 0;
  bool isCarInAirborneState = false;
  REFLECTED(CarFallCollisionHandler);
};

class CarObstacleCollisionHandler final : public CarEffectHandler {
 public:
  bool playerOnly = false;        // else the target car alone counts
  float triggerThreshold = 0.1f;  // seconds between two

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnCollided(const engine::Ref<CarActor>& car, bool isLethal);
  double lastTriggerTime = -1e9;
  engine::Subscriptions listens_;
  REFLECTED(CarObstacleCollisionHandler);
};

}  // namespace Ortavia::Velodash
