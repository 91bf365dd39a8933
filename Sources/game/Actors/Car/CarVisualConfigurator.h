// What a car looks like: its body, paint, tires and neon.
#pragma once

#include "Sources/game/Actors/Car/CarBody.h"
#include "engine/assets/Handle.h"

namespace engine {
class Material;
}

namespace Ortavia::Velodash {

class CarActor;
class CarNeon;
class CarNeonHandler;
class CarSkin;
class CarTier;
class CarTire;
class ParticlesHandlerByCarSpeed;
class TrailLifetimeByCarSpeed;

/// Stands beside a car's actor, or alone in a window. First the car, then what is put on it.
class CarVisualConfigurator final : public engine::Component {
 public:
  engine::Event<> ApplyingTire;

  bool visualOnly = false;  // for windows: nothing on it but looks
  engine::Ref<TrailLifetimeByCarSpeed> trailHandler;
  engine::Ref<ParticlesHandlerByCarSpeed> particlesHandler;
  engine::Ref<CarNeonHandler> carNeonHandler;
  // What stands in their places, at first of the template.
  engine::Ref<engine::SceneObject> carBodyObject;
  engine::Ref<engine::SceneObject> tireForwardLeft, tireForwardRight, tireBackLeft, tireBackRight;
  engine::Ref<engine::SceneObject> currentNeon;

  /// Ends when the new body is ready, or another one is wanted meanwhile. Without one, the old one stays.
  engine::Task<> SetCar(engine::Ref<CarTier> carTier, bool fakeDelay);
  void ApplySkin(const engine::Ref<CarSkin>& skin);
  void ApplyTire(const engine::Ref<CarTire>& tire);
  void ApplyNeon(const engine::Ref<CarNeon>& neon);
  void ApplyNeonVisualParameters(const NeonVisualParameters& parameters);

  /// The body that is being loaded isn't wanted any more.
  void InterruptCarSetupProcess() { carSetupProcessHasBeenInterrupted = true; }
  bool IsCarSetupProcessIsRunning() const { return isCarSetupProcessRunning_; }
  void EnsureCarComponentsSetupIsDone(const engine::Ref<CarActor>& carActor);
  void SetVisualOnlyState(bool state) { visualOnly = state; }
  void ReleaseAssetRef();

  const engine::Ref<CarTier>& CurrentCarTier() const { return currentCarTier; }
  const engine::Ref<CarTire>& CurrentCarTire() const { return currentCarTire; }
  const engine::Ref<CarNeon>& CurrentCarNeon() const { return currentCarNeon; }
  const engine::Ref<CarSkin>& CurrentCarSkin() const { return currentCarSkin; }
  bool IsNeonReady() const { return bool(currentNeon); }

 protected:
  void OnUpdate() override;

 private:
  engine::Ref<CarBody> Body() const;
  void StripToLooks();
  void SetupCarComponents(const engine::Ref<CarActor>& carActor);
  void ConfigureWheel(const engine::Ref<engine::SceneObject>& tirePrefab,
                      const WheelVisualParameters& parameters, engine::Ref<engine::SceneObject>& tire);
  void Paint(engine::Renderer& renderer, const engine::Ref<engine::Material>& material) const;

  engine::Handle<engine::SceneObject> bodyHandle_;
  engine::Ref<CarTier> currentCarTier;
  engine::Ref<CarTire> currentCarTire;
  engine::Ref<CarNeon> currentCarNeon;
  engine::Ref<CarSkin> currentCarSkin;
  bool carComponentsSetupIsDone = false, carSetupProcessHasBeenInterrupted = false;
  int setups_ = 0;  // begun so far: the latest counts
  bool isCarSetupProcessRunning_ = false;
  std::optional<engine::Vec3> lastVisualBodyPosition;
  REFLECTED(CarVisualConfigurator);
};

}  // namespace Ortavia::Velodash
