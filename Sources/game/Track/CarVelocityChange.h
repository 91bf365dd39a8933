// Areas of the road that make cars faster.
#pragma once

#include "Sources/Common/Singleton/Singleton.h"
#include "Sources/Common/Update/LayerComponent.h"
#include "Sources/game/Parameters/CarVelocityChangeAreaDefaultParameters.h"
#include "engine/core/Map.h"

namespace Ortavia::Velodash {

class CarActor;
class CarMovementParameterModifierBase;
class GuideSpline;

/// Stands beside a trigger collider, and looks the way that it speeds up.
class CarVelocityChangeArea final : public engine::Component {
 public:
  bool overrideAreaParametersAtMinVelocityDeviation = false;
  CarVelocityChangeAreaParameters areaParametersAtMinVelocityDeviation;
  bool overrideAreaParametersAtMaxVelocityDeviation = false;
  CarVelocityChangeAreaParameters areaParametersAtMaxVelocityDeviation;
  engine::Ref<GuideSpline> spline;  // for one that goes round a bend; else it is straight

  /// By how well the car's way fits the area's.
  CarVelocityChangeAreaParameters ParametersFor(const CarActor& car) const;

 protected:
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  REFLECTED(CarVelocityChangeArea);
};

/// On one car, from its first area until a while after it has left the last one.
class CarSpeedBoostAreaEffect final : public engine::Object, public IRegisterableUpdatable {
 public:
  CarSpeedBoostAreaEffect(engine::Ref<Velodash::CarActor> car, engine::Ref<CarVelocityChangeArea> area);
  void SetInArea(bool inArea);
  void End();
  const engine::Ref<Velodash::CarActor>& CarActor() const { return carActor; }

  CarVelocityChangeAreaParameters Parameters() const;
  float Multiplier() const;

  bool CanBeRemovedFromUpdate() override { return false; }
  bool IsRegistered() const override { return isRegistered_; }
  void SetIsRegistered(bool registered) override { isRegistered_ = registered; }
  void UpdateObject(float deltaTime) override;

 private:
  engine::Ref<Velodash::CarActor> carActor;
  engine::Ref<CarVelocityChangeArea> carVelocityChangeArea;
  engine::Ref<CarMovementParameterModifierBase> maxSpeedModifier_, velocityModifier_;
  float currentTime = 0;  // since it left
  bool isCarInArea = true, isRegistered_ = false;
};

/// Reached as The::CarVelocityChangeSystem().
class CarVelocityChangeSystem final : public Singleton<CarVelocityChangeSystem> {
 public:
  CarVelocityChangeSystem();
  void OnTriggerEnter(const engine::Ref<CarActor>& car, const engine::Ref<CarVelocityChangeArea>& area);
  void OnTriggerExit(const engine::Ref<CarActor>& car);
  void RemoveModifiers(const engine::Ref<CarActor>& car);

 private:
  void OnLevelCompleted(bool);
  void RemoveAll();
  engine::Map<int, engine::Ref<CarSpeedBoostAreaEffect>> effects_;  // by the cars' ids
};

namespace The {
engine::Ref<class CarVelocityChangeSystem> CarVelocityChangeSystem();
}

}  // namespace Ortavia::Velodash
