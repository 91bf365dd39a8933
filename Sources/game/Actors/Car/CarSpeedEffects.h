// Effects on a car that follow its speed and height.
#pragma once

#include <vector>

#include "engine/core/Curve.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlySeen.h"

namespace engine {
class ParticleSystem;
class Trail;
}  // namespace engine

namespace Ortavia::Velodash {

class CarActor;

/// Without a car of their own, they take the one above them.
class ParticlesHandlerByCarSpeed final : public engine::Component, public engine::OnlySeen {
 public:
  bool playWhenAbove = true;   // or below
  float SpeedThreshold = 100;  // km/h
  bool playerCar = false;      // follows the player's
  engine::Ref<CarActor> car;
  std::vector<engine::Ref<engine::ParticleSystem>> particles;

  bool PlayWhenSpeedIsAbove() const { return playWhenAbove; }
  void SetParticles(std::vector<engine::Ref<engine::ParticleSystem>> newParticles);

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;
  REFLECTED(ParticlesHandlerByCarSpeed);
};

class TrailLifetimeByCarSpeed final : public engine::Component, public engine::OnlySeen {
 public:
  float maxSpeed = 200;            // km/h
  engine::Curve timeToSpeedCurve;  // seconds, over the share of that speed
  engine::Ref<CarActor> car;
  std::vector<engine::Ref<engine::Trail>> Trails;

  void SetTrails(std::vector<engine::Ref<engine::Trail>> trails) { Trails = std::move(trails); }

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;
  REFLECTED(TrailLifetimeByCarSpeed);
};

/// The neon lights the road, so it goes out in the air.
class CarNeonHandler final : public engine::Component {
 public:
  engine::Ref<CarActor> Car;
  engine::Ref<engine::SceneObject> NeonObject;
  float maxHeight = 1;  // metres
  engine::Curve heightToAlphaCurve;

 protected:
  void OnUpdate() override;
  REFLECTED(CarNeonHandler);
};

}  // namespace Ortavia::Velodash
