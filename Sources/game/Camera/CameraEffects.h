// Makes speed and hits felt through the camera.
#pragma once

#include "Sources/Common/Singleton/MonoObjectWithStaticReference.h"
#include "Sources/game/Parameters/CameraParameters.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/OnlySeen.h"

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
  void OnTargetDestroyed();
  void OnZombieKilled();
  void OnFell(const engine::Ref<CarActor>& car, float fallHeight);
  void Shake(float power, engine::Vec3 direction);
  void Show();

  engine::Ref<engine::Tween> shakeAnimation, offsetAnimation;
  engine::Vec3 shake_{0}, offset_{0}, tilt_{0};  // as they are now
  engine::Vec3 mostOffset_{0}, mostTilt_{0};     // of the latest hit
  engine::Subscriptions listens_;
  REFLECTED(CarCollisionCameraShake);
};

/// Blurs the edges of the picture along the way that the camera moves.
class MobileMotionBlur final : public engine::Component, public engine::OnlySeen {
 public:
  float effectPower = 0;  // 0 to 1
  int resolutionDivisor = 4;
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

/// Blurs the picture around its middle.
class RadialBlur_2 final : public engine::Component, public engine::OnlySeen {
 public:
  float effectPower = 1;
  int blurDownSample = 40;
  bool blurTextureFilterMode = true;  // smooth
  int firstPassSamples = 8;
  float firstPassEffectAmount = 0.3f, firstPassRadius = 0.25f;
  int secondPassSamples = 8;
  float secondPassEffectAmount = 0.1f, secondPassRadius = 0.25f;

  /// Next to nothing switches it off.
  void SetEffectPower(float power);

 protected:
  void OnDisable() override;
  void OnLateUpdate() override;

 private:
  engine::Ref<engine::ImageEffects> effects_;
  REFLECTED(RadialBlur_2);
};

/// All that is drawn here and below stays sharp.
class MotionBlurDisabled final : public engine::Component, public engine::OnlySeen {
 protected:
  void OnLateUpdate() override;
  REFLECTED(MotionBlurDisabled);
};

/// Turns the player's speed into blur. Reached as The::CameraMotionBlurController().
class CameraMotionBlurController final : public MonoObjectWithStaticReference<CameraMotionBlurController> {
 public:
  engine::Ref<MobileMotionBlur> motionBlur;
  engine::Ref<RadialBlur_2> radialBlur;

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
  engine::Subscriptions listens_;
  REFLECTED(CameraMotionBlurController);
};

/// Streaks of air that rush by, a slight tremble, and the rim of the picture that lights up with nitro.
class SpeedAir final : public engine::Component, public engine::OnlySeen {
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

/// A view from the driver's seat: the cabin sways into bends, and the wheel turns with the finger.
class CameraFirstPersonModeHandler final : public engine::Component {
 public:
  engine::Ref<engine::Transform> carInnerRotatePivot, parentCam, steeringWheel;

 protected:
  void OnCreate() override;
  void OnDestroy() override;
  void OnUpdate() override;

 private:
  void OnPlayerInputMove(float moveValue) { currentInputMove = moveValue; }
  float currentInputMove = 0;
  engine::Subscriptions listens_;
  REFLECTED(CameraFirstPersonModeHandler);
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

namespace The {
engine::Ref<class CameraMotionBlurController> CameraMotionBlurController();
}

}  // namespace Ortavia::Velodash
