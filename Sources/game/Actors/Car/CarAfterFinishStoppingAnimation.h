// Glides a car to its place behind the finish.
#pragma once

#include "Sources/Common/Update/IUpdatable.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"

namespace Ortavia::Velodash {

class CarActor;
class RoadSlicesMap;

/// The cars stand there in two columns, in the order of their places.
class CarAfterFinishStoppingAnimation final : public engine::Object, public ::IUpdatable {
 public:
  /// Throws when there is no level, or the car has no place in its race.
  void Start(engine::Ref<CarActor> car, const engine::Ref<RoadSlicesMap>& roadSlicesMap);
  void Stop();
  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override;

 private:
  engine::Ref<CarActor> carActor;
  bool isStarted = false;
  engine::Vec3 startPosition{0}, targetPosition{0};
  engine::Quat targetRotation = engine::noTurn;
  float stoppingTimer = 0, stoppingTime = 0;
  CarsFinishingAnimationParametes animationParameters;
};

}  // namespace Ortavia::Velodash
