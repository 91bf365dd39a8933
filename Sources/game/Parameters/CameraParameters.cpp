/*
 * Registers the fields of the camera records for reflection and turns the stored values into ones
 * that fit the present screen. The data comes from one asset, loaded on first use and kept by
 * CameraParameters::Instance(), or from JSON through ImportFromJson, which replaces the whole
 * record. The stored fields of view are for a 16 to 9 screen, so code that needs the view on this
 * device calls StartScreenFov, StartScreenPlace or BossScreenFov and does not read the fields
 * directly.
 */
#include "Sources/game/Parameters/CameraParameters.h"

#include "Sources/Common/HelpersAndExtensions/Helpers.h"
#include "engine/assets/Assets.h"
#include "engine/core/Static.h"
#include "engine/core/Strings.h"
#include "engine/host/Screen.h"

namespace Ortavia::Velodash {

REFLECT(CameraOffset) {
  FIELD(offset);
  FIELD(xAngle);
}

REFLECT(CameraShakeParameters) {
  FIELD(IsCameraShakeEnabled);
  FIELD(CarCollisionPowerThresholdToTriggerCameraShake);
  FIELD(ShakePowerOnObstacleCollision);
  FIELD(ShakePowerOnTargetDestroyed);
  FIELD(ShakePowerOnZombie);
  FIELD(MinFallHeightToTriggerShake);
  FIELD(FallHeightRange);
  FIELD(ShakePowerByFallHeight);
  FIELD(MaxCameraShakeRotation);
  FIELD(MaxCameraShakeOffset);
  FIELD(MaxCameraHorizontalTilt);
  FIELD(MaxCameraVerticalTilt);
}

REFLECT(MotionBlurOverCarSpeedParameters::MotionBlurParameters) {
  FIELD(motionBlurPower);
  FIELD(vignetterPowerOffset);
  FIELD(vignetteCenterOffset);
}

REFLECT(MotionBlurOverCarSpeedParameters) {
  FIELD(carSpeedRange);
  FIELD(motionBlurParametersAtMinSpeed);
  FIELD(motionBlurParametersAtMaxSpeed);
}

REFLECT(FollowCarCameraParameters) {
  FIELD(TargetSpeedRangeForCalculations);
  FIELD(CameraFovRangeByCarSpeed);
  FIELD(CameraFovSmoothingTime);
  FIELD(LookAtPointOnOffsetByCarSpeed);
  FIELD(OffsetFromCarAtMinSpeed);
  FIELD(OffsetFromCarAtMaxSpeed);
  FIELD(LookAtPointMaxLateralOffsetByCar);
  FIELD(PositionMaxLateralOffsetByCar);
  FIELD(MaxYOffsetByCarAboveRoadOffset);
  FIELD(CameraRotationMethodType);
  FIELD(UserCarLastFrameRoadSample);
  FIELD(UseRaycastValidationForLookAtPoint);
  FIELD(OffsetCameraRelativeToLookAtPointDirection);
  FIELD(CameraOffsetZUsingDistanceFromStart);
  FIELD(SurfaceNormalInversationRatio);
  FIELD(CameraFollowSmoothingTimeRangeBySpeed);
  FIELD(RoadSampleForwardSmoothingTime);
  FIELD(RoadSampleUpwardsSmoothingTime);
  FIELD(RotationForwardSmoothingTime);
  FIELD(RotationUpwardsSmoothingTime);
}

REFLECT(CameraParametersData) {
  FIELD(MotionBlurParameters);
  FIELD(TransitionToFinishPositionTime);
  FIELD(CameraBehavioursTransitionDuringRaceBlendInTime);
  FIELD(CameraBehavioursTransitionDuringRaceBlendOutTime);
  FIELD(CameraBehavioursTransitionDuringRaceCurve);
  FIELD(m_StartScreenFov);
  FIELD(StartScreenParameters);
  FIELD(StartScreenToGameTransitionCurve);
  FIELD(m_BossScreenFov);
  FIELD(BosCutSceneStartParameters);
  FIELD(BosCutSceneFinishParameters);
  FIELD(BossCutSceneTransitionTime);
  FIELD(BossCutSceneTransitionCurve);
  FIELD(CameraShakeParameters);
  FIELD(StartScreenToInGameCameraTransitionTime);
  FIELD(motionBlurOverCarSpeedParameters);
  FIELD(followCarCameraParameters);
  FIELD(StartScreenToInGameNitroCameraTransitionTime);
  FIELD(motionBlurOverCarSpeedParametersDuringNitro);
  FIELD(followCarCameraParametersDuringNitro);
  FIELD(motionBlurOverCarSpeedParametersInSpeedBoostArea);
  FIELD(followCarCameraParametersInSpeedBoostArea);
}

REFLECT(CameraParameters) {
  BASE(Asset);
  FIELD(data);
}

// The aspect is height over width, so a portrait screen of 1080 by 1920 gives 1.78, the same as
// the reference. It is read at the time of the call, so a changed screen size counts at once.
static float OnThisScreen(float fov) {
  return Helpers::ScaleCameraFovByCurrentAspect(
      fov, 16.f / 9, float(engine::Screen::Height()) / float(engine::Screen::Width()));
}
float CameraParametersData::StartScreenFov() const { return OnThisScreen(m_StartScreenFov); }
CameraOffset CameraParametersData::StartScreenPlace() const {
  constexpr float plate = 0.4f;  // between the middle of the screen and its lower edge
  auto angleOfPlate = [](float fov) {
    // Half the screen's height at distance 1 is tan(fov / 2), and the plate lies at 0.4 of it. A
    // field of view of 60 puts the plate about 13.0 degrees below the centre, one of 70 about
    // 15.6.
    return glm::degrees(std::atan(plate * std::tan(glm::radians(fov / 2))));
  };
  // A copy, so the stored angle stays as it was and repeated calls do not add up.
  CameraOffset place = StartScreenParameters;
  // Makes up for the shift of the plate: with 60 stored and 70 on this screen the tilt changes by
  // about -2.6 degrees. Where both are equal nothing changes.
  place.xAngle += angleOfPlate(m_StartScreenFov) - angleOfPlate(StartScreenFov());
  return place;
}
float CameraParametersData::BossScreenFov() const { return OnThisScreen(m_BossScreenFov); }

const engine::Ref<CameraParameters>& CameraParameters::Instance() {
  static engine::Static<engine::Ref<CameraParameters>> instance;
  // As long as no asset came back, the next call asks again.
  if (!*instance) *instance = engine::Assets::Get<CameraParameters>("Parameters/CameraParameters");
  return *instance;
}
void CameraParameters::ImportFromJson(const std::string& json) {
  if (engine::IsBlank(json)) {
    engine::LogWarning("Json is empty!");
    return;
  }
  // Assigned only after the text has been read, so an exception on the way leaves the old data in
  // place.
  data = ImportedRecord<CameraParametersData>(json, {}, EJsonType::General);
}

// The function hides the class of the same name, hence the Velodash:: in front.
const CameraParametersData& The::CameraParameters() { return Velodash::CameraParameters::Instance()->data; }

}  // namespace Ortavia::Velodash
