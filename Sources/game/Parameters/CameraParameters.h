// How the camera follows the race.
#pragma once

#include "Sources/Common/Values/FloatRange.h"
#include "Sources/game/Parameters/DeviceTierConfigs/GraphicsParametersByDeviceTiers.h"
#include "engine/core/Curve.h"

namespace Ortavia::Velodash {

// The numbers are spelled out, so a name added in between does not shift the others.
enum class ECameraRotationMethodType : int { KeepInSplineLocalSpace = 0, KeepWorldYAxis = 1 };

// A place for the camera. The angle is in degrees: StartScreenPlace adds a difference in degrees
// to it.
struct CameraOffset {
  engine::Vec3 offset{0};
  float xAngle = 0;

  // A field added to this record must also be listed in its REFLECT block in the .cpp file, or
  // reflection does not know it. The same holds for the other records here.
  REFLECTED(CameraOffset);
};

// A newly made record has the shake switched off, whatever the other values are.
struct CameraShakeParameters {
  bool IsCameraShakeEnabled = false;
  float CarCollisionPowerThresholdToTriggerCameraShake = 0;  // powers: 0 to 1
  float ShakePowerOnObstacleCollision = 0;
  float ShakePowerOnTargetDestroyed = 0, ShakePowerOnZombie = 0;
  float MinFallHeightToTriggerShake = 0;
  FloatRange FallHeightRange, ShakePowerByFallHeight;
  float MaxCameraShakeRotation = 0, MaxCameraShakeOffset = 0;  // degrees, metres
  float MaxCameraHorizontalTilt = 0, MaxCameraVerticalTilt = 0;

  REFLECTED(CameraShakeParameters);
};

// Holds the looks for the two ends of carSpeedRange; the record itself does no mixing between
// them.
struct MotionBlurOverCarSpeedParameters {
  // Inside the outer struct this name hides Velodash::MotionBlurParameters, which is a different
  // type and the one that CameraParametersData holds as its own field.
  struct MotionBlurParameters {
    float motionBlurPower = 0;
    // On top of what the device's motion blur has.
    float vignetterPowerOffset = 0;
    engine::Vec2 vignetteCenterOffset{0, 0};
    REFLECTED(MotionBlurParameters);
  };
  FloatRange carSpeedRange;  // km/h
  MotionBlurParameters motionBlurParametersAtMinSpeed, motionBlurParametersAtMaxSpeed;

  REFLECTED(MotionBlurOverCarSpeedParameters);
};

// CameraParametersData holds this record three times, so a new field here has to be filled in for
// normal driving, nitro and the speed boost area.
struct FollowCarCameraParameters {
  FloatRange TargetSpeedRangeForCalculations;
  FloatRange CameraFovRangeByCarSpeed;  // degrees
  float CameraFovSmoothingTime = 0;
  FloatRange LookAtPointOnOffsetByCarSpeed;
  engine::Vec3 OffsetFromCarAtMinSpeed{0}, OffsetFromCarAtMaxSpeed{0};
  float LookAtPointMaxLateralOffsetByCar = 0, PositionMaxLateralOffsetByCar = 0;
  float MaxYOffsetByCarAboveRoadOffset = 0;
  // The empty braces give 0, which is KeepInSplineLocalSpace.
  ECameraRotationMethodType CameraRotationMethodType{};
  bool UserCarLastFrameRoadSample = false;
  bool UseRaycastValidationForLookAtPoint = false;
  bool OffsetCameraRelativeToLookAtPointDirection = false;
  bool CameraOffsetZUsingDistanceFromStart = false;
  float SurfaceNormalInversationRatio = 0;
  FloatRange CameraFollowSmoothingTimeRangeBySpeed;
  float RoadSampleForwardSmoothingTime = 0, RoadSampleUpwardsSmoothingTime = 0;
  float RotationForwardSmoothingTime = 0, RotationUpwardsSmoothingTime = 0;

  REFLECTED(FollowCarCameraParameters);
};

// Fields that start with m_ hold values for the reference screen and have a method of similar name
// that fits them to the present one.
struct CameraParametersData {
  // The qualifier is needed because the field has the name of its type; without it the name would
  // change its meaning within the struct.
  Velodash::MotionBlurParameters MotionBlurParameters;
  float TransitionToFinishPositionTime = 0;  // all times in seconds
  float CameraBehavioursTransitionDuringRaceBlendInTime = 0,
        CameraBehavioursTransitionDuringRaceBlendOutTime = 0;
  engine::Curve CameraBehavioursTransitionDuringRaceCurve;
  float m_StartScreenFov = 0;
  // The angle belongs to m_StartScreenFov. On a screen with another field of view StartScreenPlace
  // corrects it, so the two must be tuned together.
  CameraOffset StartScreenParameters;
  engine::Curve StartScreenToGameTransitionCurve;
  float m_BossScreenFov = 0;
  CameraOffset BosCutSceneStartParameters, BosCutSceneFinishParameters;
  float BossCutSceneTransitionTime = 0;
  engine::Curve BossCutSceneTransitionCurve;
  Velodash::CameraShakeParameters CameraShakeParameters;
  float StartScreenToInGameCameraTransitionTime = 0;
  // Blur and follow parameters come in pairs: one for normal driving, one during nitro and one in
  // a speed boost area.
  MotionBlurOverCarSpeedParameters motionBlurOverCarSpeedParameters;
  FollowCarCameraParameters followCarCameraParameters;
  float StartScreenToInGameNitroCameraTransitionTime = 0;
  MotionBlurOverCarSpeedParameters motionBlurOverCarSpeedParametersDuringNitro;
  FollowCarCameraParameters followCarCameraParametersDuringNitro;
  MotionBlurOverCarSpeedParameters motionBlurOverCarSpeedParametersInSpeedBoostArea;
  FollowCarCameraParameters followCarCameraParametersInSpeedBoostArea;

  // On this screen; the fields are for one of 16 to 9.
  float StartScreenFov() const;
  /// Tilted so that the car stands right above the start plate.
  CameraOffset StartScreenPlace() const;
  float BossScreenFov() const;
  // Looks only at the general blur settings; the three records by car speed have no say in it.
  bool IsMotionBlurEnabled() const { return MotionBlurParameters.isMotionBlurEnabled; }

  REFLECTED(CameraParametersData);
};

class CameraParameters : public engine::Asset {
 public:
  // Import assigns to this object as a whole, so a reference to it sees the new values while a
  // copy keeps the old ones.
  CameraParametersData data;

  static const engine::Ref<CameraParameters>& Instance();
  // Writes the stored fields, not the ones fitted to the screen, so the text does not depend on
  // the device that wrote it.
  std::string ExportToJson() const { return engine::json::Write(data); }
  /// An empty text changes nothing.
  void ImportFromJson(const std::string& json);

  REFLECTED(CameraParameters);
};

namespace The {
// Within The this name means the function, so the class has to be written as
// Velodash::CameraParameters there.
const struct CameraParametersData& CameraParameters();
}

}  // namespace Ortavia::Velodash
