// Makes speed and hits felt through the camera.
#pragma once

#include "Sources/Common/Singleton/MonoObjectWithStaticReference.h"
#include "Sources/game/Parameters/CameraParameters.h"

namespace engine {
class ImageEffects;
class MeshRenderer;
class Tween;
}  // namespace engine

namespace Ortavia::Velodash {

class CarActor;

/// Stands on the object between the camera and what carries it.
class CarCollisionCameraShake final : public engine::Component {
 public:
  float shakeTime = 0.35f, offsetTime = 0.4f;  // seconds

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  const CameraShakeParameters& Parameters() const;
  void OnCollidedWithCar(const engine::Ref<CarActor>& car, engine::Vec3 direction, float power);
  void OnCollidedWithObstacle(const engine::Ref<CarActor>& car, bool isLethal);
  void OnFell(const engine::Ref<CarActor>& car, float fallHeight);
  void Shake(float power, engine::Vec3 direction);
  void Show();

  engine::Ref<engine::Tween> shakeAnimation, offsetAnimation;
  engine::Vec3 shake_{0}, offset_{0}, tilt_{0};  // as they are now
  REFLECTED(CarCollisionCameraShake);
};

/// Blurs the edges of the picture along the way that the camera moves.
class MobileMotionBlur final : public engine::Component {
 public:
  float effectPower = 0;  // 0 to 1
  int sampleCount = 6;
  float vignettePower = 2;  // the more, the farther out it begins
  engine::Vec2 vignetteCenter{0.5f, 0.5f};

 protected:
  void OnDisable() override;
  void OnLateUpdate() override;

 private:
  engine::Ref<engine::ImageEffects> effects_;
  REFLECTED(MobileMotionBlur);
};

/// Turns the player's speed into blur. Reached as The::CameraMotionBlurController().
class CameraMotionBlurController final : public MonoObjectWithStaticReference<CameraMotionBlurController> {
 public:
  engine::Ref<MobileMotionBlur> motionBlur;

  void SetParameters(const MotionBlurParameters& parameters);
  void SetMotionBlurPowerOverCarSpeedParameters(const MotionBlurOverCarSpeedParameters& parameters) {
    motionBlurPowerOverCarSpeedParameters = parameters;
  }
  bool IsMotionBlurEnabled() const { return motionBlur->Enabled(); }
  void SetIsMotionBlurEnabled(bool enabled) { motionBlur->SetEnabled(enabled); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnRaceStarted();
  void OnPlayerCarSpeedChanged(float speed, float normalizedSpeed);
  void SwitchOff() { SetIsMotionBlurEnabled(false); }

  MotionBlurParameters motionBlurParameters;
  MotionBlurOverCarSpeedParameters motionBlurPowerOverCarSpeedParameters;
  REFLECTED(CameraMotionBlurController);
};

/// Streaks of air that rush by, a slight tremble, and the rim of the picture that lights up with nitro.
class SpeedAir final : public engine::Component {
 public:
  std::vector<engine::Ref<engine::MeshRenderer>> streaks;  // one after another, each `streakLength` long
  float streakLength = 30;                                 // metres
  engine::Vec2 speedRange{60, 220};                        // km/h

 protected:
  void OnLateUpdate() override;

 private:
  float nitro_ = 0, flash_ = 0;
  bool wasNitro_ = false;
  engine::Ref<engine::ImageEffects> effects_;
  REFLECTED(SpeedAir);
};

class CameraBackgroundColor final : public engine::Component {
 public:
  void SetBackgroundColor(engine::Color color);
  void RestoreDefaultBackgroundColor() { SetBackgroundColor(defaultBackgroundColor); }

 protected:
  void OnCreate() override;

 private:
  engine::Color defaultBackgroundColor;
  REFLECTED(CameraBackgroundColor);
};

}  // namespace Ortavia::Velodash
