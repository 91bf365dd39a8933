// Through which obstacles and other cars reach a car.
#pragma once

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace engine {
class Collider;
}

namespace Ortavia::Velodash {

class CarActor;
class CarTrigger;
class ObstacleTrigger;

class IObstacleTriggerEventReceiver {
 public:
  virtual bool IsPlayer() const = 0;
  virtual void OnObstacleTriggerTriggered(const engine::Ref<ObstacleTrigger>& obstacleTrigger) = 0;

 protected:
  ~IObstacleTriggerEventReceiver() = default;
};

class ICarTriggerEventReceiver {
 public:
  virtual void OnCarTriggerTriggered(const engine::Ref<CarTrigger>& carTrigger) = 0;

 protected:
  ~ICarTriggerEventReceiver() = default;
};

/// Stands beside a trigger collider on the car's body.
class CarTrigger final : public engine::Component,
                         public IObstacleTriggerEventReceiver,
                         public ICarTriggerEventReceiver {
 public:
  engine::Event<const engine::Ref<ObstacleTrigger>&> ObstacleTriggerTriggered;

  void SetCarActor(engine::Ref<Velodash::CarActor> carActor);
  const engine::Ref<Velodash::CarActor>& CarActor() const { return carActor; }
  bool IsPlayer() const override { return isPlayer_; }

  /// While any of its users wants it, obstacles that can be destroyed do no harm.
  void SetIgnoreObstacleMode(bool value);
  bool IsInObstacleIgnoreMode() const { return inIgnoreObstacleModeCount > 0; }

  void OnObstacleTriggerTriggered(const engine::Ref<ObstacleTrigger>& obstacleTrigger) override;
  void OnCarTriggerTriggered(const engine::Ref<CarTrigger>& carTrigger) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Routine ToggleTrigger();

  engine::Ref<Velodash::CarActor> carActor;
  engine::Ref<engine::Collider> trigger;
  int inIgnoreObstacleModeCount = 0;
  bool isPlayer_ = false;
  REFLECTED(CarTrigger);
};

}  // namespace Ortavia::Velodash
