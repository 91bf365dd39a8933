// A car on four wheels that is steered along a road.
#pragma once

#include <array>

#include "Sources/FirstScene/RoadLine.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/WheelCollider.h"

class DrivenCar {
 public:
  /// The model stands on the chassis from now on.
  DrivenCar(const RoadLine& road, const engine::Ref<engine::SceneObject>& model, float along);

  /// Once a physics step: heads for that many metres aside of the middle, at a speed in m/s.
  void Step(float across, float speed);

  engine::SceneObject& object() const { return *object_; }
  float Along() const { return along_; }    // metres from the start
  float Across() const { return across_; }  // to the right
  float Speed() const { return speed_; }

 private:
  void Locate();
  void PutBack();

  const RoadLine& road_;
  engine::Ref<engine::SceneObject> object_;
  engine::Ref<engine::RigidBody> body_;
  std::array<engine::Ref<engine::WheelCollider>, 4> wheels_;  // the front ones first
  float along_, across_ = 0, speed_ = 0;
  float steer_ = 0, steerSpeed_ = 0;
  float lost_ = 0;  // seconds off the road, over or stuck
};
