// While it is on, the car breaks through obstacles.
#pragma once

#include <vector>

#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class CarActor;
class CarTrigger;
class Obstacle;
class ObstacleTrigger;

/// Boosters add it to a car and share it: it works while any of them has it on.
class CarObstacleDestroyer final : public engine::Component {
 public:
  void SetCarActor(engine::Ref<CarActor> car) { _carActor = std::move(car); }
  void EnableObstacleDestroyer();
  void DisableObstacleDestroyer();

 protected:
  void OnDestroy() override { Release(); }

 private:
  void IgnoreObstacle(const engine::Ref<Obstacle>& obstacle);
  void OnObstacleTriggered(const engine::Ref<ObstacleTrigger>& trigger);
  void Release();

  engine::Ref<CarActor> _carActor;
  int _usageCount = 0;
  engine::Ref<CarTrigger> _carTrigger;
  std::vector<int> _currentlyIgnoredObjectIDs;
  engine::Subscriptions listens_;
  REFLECTED(CarObstacleDestroyer);
};

}  // namespace Ortavia::Velodash
