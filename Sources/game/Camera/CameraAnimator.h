// The one camera of the game: puts it somewhere, glides it there, or lets a behaviour lead it.
#pragma once

#include "Sources/Common/Animations/CurveAnimations.h"
#include "Sources/Common/Singleton/MonoObjectWithStaticReference.h"
#include "Sources/game/Camera/CameraBehaviours.h"
#include "engine/core/Curve.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

// Used below by reference alone, so the full definition is not needed in this header.
struct CameraOffset;

/// From one behaviour to another, over a while. A cleared level ends it.
class CameraBehavioursBlendingAnimation final : public engine::Object, public ::IUpdatable {
 public:
  // Two behaviours driving one pivot would overwrite each other. Calculate-only mode keeps a
  // behaviour off its layer while CalculateCameraData still answers, and CameraData::Lerp can mix
  // two such answers.
  void Start(engine::Ref<CameraBehaviourBase> from, engine::Ref<CameraBehaviourBase> to,
             engine::Ref<CameraPivot> camera, float time, engine::Curve animationCurve,
             EUpdateLayer updateLayer, engine::Action<> completionCallback);
  void Stop();
  void Completed();
  // The answer is fixed and does not look at isActive, so a blend that has ended does not report
  // itself as removable.
  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override;

 private:
  engine::Ref<CameraBehaviourBase> from, to;
  engine::Ref<CameraPivot> camera;
  float animationTime = 0, timer = 0;
  engine::Curve animationCurve;
  engine::Action<> completionCallback;
  // Value-initialised, so it holds zero and not an indeterminate value before Start.
  EUpdateLayer updateLayer{};
  bool isActive = false;
  engine::Subscriptions listens_;
};

/// Reached as The::CameraAnimator(). Times are seconds.
class CameraAnimator final : public MonoObjectWithStaticReference<CameraAnimator> {
 public:
  // Must be set before Camera() is called, which dereferences it without a check.
  engine::Ref<CameraPivot> cameraPivot;
  // Of the ways that say nothing else.
  engine::Curve animationCurve = engine::Curve::EaseInOut();
  // Read at the moment of the call by the short MoveCameraToCustomPosition; a later change does
  // not reach a call already made.
  float cameraAnimationTime = 1;

  const engine::Ref<engine::Camera>& Camera() const { return cameraPivot->Camera(); }
  bool RenderEnabled() const;
  void SetRenderEnabled(bool enabled);
  ECameraPosition CurrentPositionType() const { return m_CurrentPositionType; }
  // A reference to the member itself: keep a copy of the Ref if the behaviour must be held past
  // the next change.
  const engine::Ref<CameraBehaviourBase>& CurrentCameraBehaviour() const { return currentCameraBehaviour; }

  void SetFov(float fov);
  void SetCameraPositionAndRotation(engine::Vec3 position, engine::Quat rotation, bool clearCameraBehaviour);
  void SetupCameraToPosition(ECameraPosition cameraPosition);
  void SetupCameraByParameters(const ::Ortavia::CameraParameters& cameraParameters, float transitionTime);
  void SetCameraRelativeToTransform(const engine::Transform& target, const CameraOffset& offset, bool animate,
                                    bool clearCameraBehaviour);
  void BlendCameraRelativeToTransform(const engine::Transform& target, const CameraOffset& start,
                                      const CameraOffset& finish, float transitionTime,
                                      const engine::Curve& transitionCurve);
  void MoveCameraToCustomPosition(engine::Vec3 position, engine::Quat rotation, bool clearCameraBehaviour) {
    MoveCameraToCustomPosition(position, rotation, cameraAnimationTime, animationCurve, clearCameraBehaviour);
  }
  void MoveCameraToCustomPosition(engine::Vec3 position, engine::Quat rotation, float time,
                                  const engine::Curve& curve, bool clearCameraBehaviour);
  void AnimateRotation(engine::Quat targetRotation, float time, bool useDefaultCurve);
  void AnimateFov(float targetFov, float time, bool useDefaultCurve);
  void StopAnimation();

  // The static and follow behaviours read the pivot inside Enable, so a behaviour needs SetCamera
  // before it is enabled.
  void SetCameraBehaviour(engine::Ref<CameraBehaviourBase> cameraBehaviour);
  void BlendCameraBehaviours(engine::Ref<CameraBehaviourBase> from, engine::Ref<CameraBehaviourBase> to,
                             float blendingTime, const engine::Curve& animationCurve,
                             EUpdateLayer updateLayer);
  void ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations();

 protected:
  void OnCreate() override;

 private:
  void EnsureInited();
  void TakeOver(engine::Ref<CameraBehaviourBase> behaviour);
  void Glide(const ::Ortavia::CameraParameters& target, float time, const engine::Curve& curve);
  // True gives a copy of the shared curve, false a straight line, where a quarter of the time is a
  // quarter of the way. Returned by value, so the result does not depend on the member afterwards.
  engine::Curve CurveOr(bool useDefaultCurve) const {
    return useDefaultCurve ? animationCurve : engine::Curve::Linear();
  }

  engine::Ref<Animations::CameraParametersAnimation> cameraParametersAnimation;
  engine::Ref<Animations::RotationAnimation> rotationAnimation_;
  engine::Ref<Animations::CameraFovAnimation> fovAnimation_;
  // Can be empty, and CurrentCameraBehaviour() hands it out unchecked, so test it before use.
  engine::Ref<CameraBehaviourBase> currentCameraBehaviour;
  engine::Ref<CameraBehavioursBlendingAnimation> currentCameraBlending;
  // Value-initialised to 0, which is ECameraPosition::None.
  ECameraPosition m_CurrentPositionType{};
  REFLECTED(CameraAnimator);
};

namespace The {
// Within The, the plain name means this function, so the word class is needed to name the type.
engine::Ref<class CameraAnimator> CameraAnimator();
}

}  // namespace Ortavia::Velodash
