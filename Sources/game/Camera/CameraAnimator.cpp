/*
 * Moves the camera in one of three ways: a behaviour drives it, a blend mixes two behaviours, or a
 * timed animation brings it to a place. As all of these write to the same camera, a takeover first
 * clears the behaviour and the blend, while StopAnimation ends a glide. A blend runs from the
 * update layer it was given and, when complete, hands the camera to its second behaviour.
 * EnsureInited makes the glide animation and has to run before any method that uses it.
 */
#include "Sources/game/Camera/CameraAnimator.h"

#include "Sources/game/Parameters/CameraParameters.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "engine/core/Format.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

// In seconds. Blends up to this length are skipped, which also keeps a zero time out of the
// division in UpdateObject.
static constexpr float shortestBlend = 0.001f;

REFLECT(CameraAnimator) {
  BASE(Component);
  FIELD(cameraPivot);
  FIELD(animationCurve);
  FIELD(cameraAnimationTime);
}

Ref<CameraAnimator> The::CameraAnimator() { return Velodash::CameraAnimator::Current(); }

// ---- Blending ----

void CameraBehavioursBlendingAnimation::Start(Ref<CameraBehaviourBase> first, Ref<CameraBehaviourBase> second,
                                              Ref<CameraPivot> pivot, float time, Curve curve,
                                              EUpdateLayer layer, Action<> callback) {
  // A running blend ignores a second start; it has to be stopped first.
  if (isActive) return;
  from = std::move(first);
  to = std::move(second);
  camera = std::move(pivot);
  animationTime = time;
  animationCurve = std::move(curve);
  updateLayer = layer;
  completionCallback = std::move(callback);
  for (const auto& behaviour : {from, to}) {
    behaviour->SetCamera(camera);
    // In calculate-only mode both work out where the camera should be, and the blend alone moves
    // it.
    behaviour->Enable(true);
  }
  timer = 0;
  isActive = true;
  AddToUpdate(updateLayer, this);
  // A cleared level ends the blend without its callback.
  listens_.To<&CameraBehavioursBlendingAnimation::Stop>(The::LevelEvents()->LevelCleared, this);
}

void CameraBehavioursBlendingAnimation::UpdateObject(float deltaTime) {
  timer += deltaTime;
  // Both go on calculating during the blend, so the mix follows moving ends and not two fixed
  // places.
  const CameraData& start = from->CalculateCameraData(deltaTime);
  const CameraData& end = to->CalculateCameraData(deltaTime);
  // With a time of 2 seconds, a timer of 0.5 asks the curve at 0.25. The last step can ask beyond
  // 1: a timer of 2.1 gives 1.05.
  CameraData::Lerp(start, end, animationCurve.At(timer / animationTime)).Apply(*camera);
  if (timer >= animationTime) Completed();
}

void CameraBehavioursBlendingAnimation::Completed() {
  Action<> callback = completionCallback;  // it may stop this
  // Has to come before Stop: the callback takes the second behaviour out of calculate-only mode,
  // and Stop would otherwise disable it.
  callback();
  Stop();
}

void CameraBehavioursBlendingAnimation::Stop() {
  // Makes a second Stop harmless, as when the callback has already stopped the blend.
  if (!isActive) return;
  isActive = false;
  from->Disable();
  // On the way there it goes on from where the camera is, not from where it would have been.
  if (to->CalculatedOnlyMode()) to->Disable();
  completionCallback = nullptr;
  RemoveFromUpdate(updateLayer, this);
  listens_.Clear();
}

// ---- The camera ----

void CameraAnimator::OnCreate() {
  MonoObjectWithStaticReference::OnCreate();
  EnsureInited();
}

void CameraAnimator::EnsureInited() {
  // Other methods may be called before OnCreate, so they come through here as well; the animation
  // object marks that the work is done.
  if (cameraParametersAnimation) return;
  if (!cameraPivot) cameraPivot = Get<CameraPivot>();
  cameraParametersAnimation = New<Animations::CameraParametersAnimation>(cameraPivot);
  // A first request for StartScreen therefore changes nothing.
  m_CurrentPositionType = ECameraPosition::StartScreen;
}

bool CameraAnimator::RenderEnabled() const { return Camera()->Enabled(); }
void CameraAnimator::SetRenderEnabled(bool enabled) { Camera()->SetEnabled(enabled); }

void CameraAnimator::SetFov(float fov) {
  EnsureInited();
  cameraPivot->SetFieldOfView(fov);
}

void CameraAnimator::StopAnimation() {
  if (!cameraParametersAnimation->IsActive()) return;
  // Forgotten, or a later request for the same position would be taken as already met.
  m_CurrentPositionType = ECameraPosition::None;
  cameraParametersAnimation->Stop();
}

void CameraAnimator::SetCameraPositionAndRotation(Vec3 position, Quat rotation, bool clear) {
  // A glide still running would overwrite the new place on its next update.
  StopAnimation();
  if (clear) ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations();
  cameraPivot->SetPositionAndRotation(position, rotation);
}

void CameraAnimator::SetupCameraToPosition(ECameraPosition position) {
  EnsureInited();
  if (position == m_CurrentPositionType) return;
  // Only clears the way and notes the position; the camera itself isn't moved here.
  ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations();
  m_CurrentPositionType = position;
}

void CameraAnimator::Glide(const ::Ortavia::CameraParameters& target, float time, const Curve& curve) {
  StopAnimation();
  // The start is read from the camera after the stop, so a glide that replaces another goes on
  // from where that one had come.
  cameraParametersAnimation->Start(
      time, curve, LerpDataExtensions::GetLerpToData(::Ortavia::CameraParameters(*cameraPivot), target),
      *GetUpdater(EUpdateLayer::Animations), true);
}

void CameraAnimator::SetupCameraByParameters(const ::Ortavia::CameraParameters& parameters, float time) {
  ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations();
  Glide(parameters, time, animationCurve);
}

void CameraAnimator::MoveCameraToCustomPosition(Vec3 position, Quat rotation, float time, const Curve& curve,
                                                bool clear) {
  if (clear) ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations();
  m_CurrentPositionType = ECameraPosition::None;
  Glide({position, rotation, cameraPivot->FieldOfView()}, time, curve);
}

static CameraData PlaceRelativeTo(const Transform& target, const CameraOffset& offset) {
  // The offset is in the target's own space. The tilt is the right-hand factor, so it turns about
  // the sideways axis of the view and not of the world; with an xAngle of 0 the camera looks
  // straight along the target's forward.
  return {target.PointToWorld(offset.offset), LookRotation(target.Forward()) * Euler(offset.xAngle, 0, 0)};
}

void CameraAnimator::SetCameraRelativeToTransform(const Transform& target, const CameraOffset& offset,
                                                  bool animate, bool clear) {
  // Worked out once: a target that moves later isn't followed.
  CameraData place = PlaceRelativeTo(target, offset);
  if (animate) {
    MoveCameraToCustomPosition(place.position, place.rotation, clear);
  } else {
    SetCameraPositionAndRotation(place.position, place.rotation, clear);
  }
}

void CameraAnimator::BlendCameraRelativeToTransform(const Transform& target, const CameraOffset& start,
                                                    const CameraOffset& finish, float time,
                                                    const Curve& curve) {
  // The jump comes first, because the glide starts from wherever the camera is.
  SetCameraRelativeToTransform(target, start, false, true);
  CameraData place = PlaceRelativeTo(target, finish);
  MoveCameraToCustomPosition(place.position, place.rotation, time, curve, true);
}

void CameraAnimator::AnimateRotation(Quat rotation, float time, bool useDefaultCurve) {
  // Made at first use and kept. Only its own former run is stopped; behaviours, blends and glides
  // aren't touched.
  if (!rotationAnimation_) rotationAnimation_ = New<Animations::RotationAnimation>(&transform());
  rotationAnimation_->Stop();  // or it would count twice
  rotationAnimation_->Start(time, CurveOr(useDefaultCurve),
                            LerpDataExtensions::GetLerpToData(transform().Rotation(), rotation), false,
                            *GetUpdater(EUpdateLayer::Animations), true);
}

void CameraAnimator::AnimateFov(float fov, float time, bool useDefaultCurve) {
  if (!fovAnimation_) fovAnimation_ = New<Animations::CameraFovAnimation>(Camera());
  fovAnimation_->Stop();
  fovAnimation_->Start(time, CurveOr(useDefaultCurve),
                       LerpDataExtensions::GetLerpToData(cameraPivot->FieldOfView(), fov),
                       *GetUpdater(EUpdateLayer::Animations), true);
}

// ---- Behaviours ----

void CameraAnimator::ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations() {
  if (currentCameraBehaviour) currentCameraBehaviour->Disable();
  currentCameraBehaviour = nullptr;
  // During a blend there is no current behaviour, so this is what disables the two being blended.
  // After a completed one, the second behaviour was disabled above and this does nothing.
  if (currentCameraBlending) currentCameraBlending->Stop();
  currentCameraBlending = nullptr;
}

void CameraAnimator::TakeOver(Ref<CameraBehaviourBase> behaviour) {
  // Replaces the reference without disabling the former behaviour, so the callers clear first.
  currentCameraBehaviour = std::move(behaviour);
  currentCameraBehaviour->SetCamera(cameraPivot);
  currentCameraBehaviour->Enable(false);
}

void CameraAnimator::SetCameraBehaviour(Ref<CameraBehaviourBase> behaviour) {
  // The parameter holds its own reference, so even the current behaviour can be passed in again:
  // it is disabled here and then enabled anew.
  ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations();
  TakeOver(std::move(behaviour));
}

void CameraAnimator::BlendCameraBehaviours(Ref<CameraBehaviourBase> from, Ref<CameraBehaviourBase> to,
                                           float time, const Curve& curve, EUpdateLayer layer) {
  ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations();
  if (time <= shortestBlend) {
    TakeOver(std::move(to));
    LogWarning(Format(
        "Camera behaviours blending time is too small ({0} sec), blending animation was skipped", time));
    return;
  }
  currentCameraBlending = New<CameraBehavioursBlendingAnimation>();
  // The second behaviour is copied, not moved, as the callback needs it too.
  currentCameraBlending->Start(std::move(from), to, cameraPivot, time, curve, layer,
                               {this, [this, to] {
                                  // Current only from here on; until then the blend holds it. With
                                  // calculate-only mode off, it moves the camera itself and
                                  // outlasts the Stop that follows.
                                  currentCameraBehaviour = to;
                                  to->ToggleCalculateOnlyMode(false);
                                }});
}

}  // namespace Ortavia::Velodash
