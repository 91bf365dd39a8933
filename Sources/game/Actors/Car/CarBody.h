// The interchangeable body of a car, and what moves on it.
#pragma once

#include <optional>
#include <vector>

#include "Sources/Common/Update/LayerComponent.h"
#include "Sources/game/Track/IDistanceFromStartProvider.h"
#include "Sources/game/Track/ObstacleBounds.h"
#include "engine/scene/OnlySeen.h"

namespace engine {
class Collider;
class LodGroup;
class ParticleSystem;
class Renderer;
}  // namespace engine

namespace Ortavia::Velodash {

class CarActor;
class CarBodyControlBehaviour;
class CarObstacleBounds;
class CarShadowMapCoordinatesCalculator;
class CarTrigger;
struct CarControlState;

struct WheelVisualParameters {
  engine::Vec3 positionOffset{0};  // x: outwards
  float scaleFactor = 1;
  REFLECTED(WheelVisualParameters);
};
struct NeonVisualParameters {
  engine::Vec3 positionOffset{0}, scale{1};
  REFLECTED(NeonVisualParameters);
};

enum class WheelSlotMask : int {
  None = 0,
  FrontLeft = 1,
  FrontRight = 2,
  RearLeft = 4,
  RearRight = 8,
  Front = 3,
  Rear = 12,
  All = 15
};

class CarBody final : public engine::Component {
 public:
  engine::Ref<engine::Transform> CenterOfMass;
  engine::Ref<engine::LodGroup> CarBodyLODs;  // its children are painted
  std::vector<engine::Ref<engine::Renderer>> additionalSkinnedRenderers;
  engine::Ref<CarTrigger> Trigger;
  engine::Ref<Velodash::CarObstacleBounds> CarObstacleBounds;  // the car as others see it in their way
  engine::Ref<Velodash::CarShadowMapCoordinatesCalculator> CarShadowMapCoordinatesCalculator;
  std::vector<engine::Ref<engine::Collider>> collidersToDisableInObstacleIgnoreMode;
  std::vector<engine::Ref<engine::ParticleSystem>> particlesWhenSpeedIsLow;
  WheelVisualParameters frontWheelsVisualParameters, rearWheelsVisualParameters;
  NeonVisualParameters neonVisualParameters;
  WheelSlotMask tireSlots = WheelSlotMask::All;

  /// Without a car in windows.
  void InitControlBehaviours(const engine::Ref<CarActor>& actor);
  void TickControls(const CarControlState& state, float deltaTime);

 private:
  std::vector<engine::Ref<CarBodyControlBehaviour>> controlBehaviours;
  REFLECTED(CarBody);
};

class CarObstacleBounds final : public ObstacleBounds {
 public:
  void SetCarActor(engine::Ref<CarActor> actor) { carActor = std::move(actor); }

 protected:
  bool UsesSimpleSidePoints() const override;
  void RefreshRoadSliceAtObstaclePositionData() override;

 private:
  engine::Ref<CarActor> carActor;
  REFLECTED(CarObstacleBounds);
};

/// Turns what the paint mirrors as the car goes on.
class CarReflectionMatrixRotator final : public LayerComponent, public engine::OnlySeen {
 public:
  void SetRenderers(std::vector<engine::Ref<engine::Renderer>> newRenderers) {
    renderers = std::move(newRenderers);
    shownDistance_.reset();
  }
  void UpdateObject(float) override;

 protected:
  void OnEnable() override;

 private:
  std::vector<engine::Ref<engine::Renderer>> renderers;
  engine::Ref<IDistanceFromStartProvider> distanceFromStartProvider;
  std::optional<float> shownDistance_;
  REFLECTED(CarReflectionMatrixRotator);
};

/// Tells the paint where on the track it is, for its shadows and street lamps.
class CarShadowMapCoordinatesCalculator final : public LayerComponent, public engine::OnlySeen {
 public:
  void SetCarActor(engine::Ref<CarActor> actor);
  void UpdateObject(float) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Activate();
  engine::Ref<CarActor> carActor;
  std::vector<engine::Ref<engine::Renderer>> shadowed_, inRoadSpace_;  // whose materials ask for it
  REFLECTED(CarShadowMapCoordinatesCalculator);
};

/// Of a car in a window, which stands at the start.
class RenderSceneCarDistanceFromStartProvider final : public engine::Component,
                                                      public IDistanceFromStartProvider {
 public:
  float DistanceFromStart() const override { return 0; }
  REFLECTED(RenderSceneCarDistanceFromStartProvider);
};

}  // namespace Ortavia::Velodash
