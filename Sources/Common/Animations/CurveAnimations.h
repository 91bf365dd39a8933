// The animations of places, cameras, bodies and the interface.
//
//   auto move = New<MovementAnimation>(transform);
//   move->Start(0.5f, LerpDataExtensions::GetLerpToData(from, to), false,
//   *GetUpdater(EUpdateLayer::Animations), true);
#pragma once

#include "Sources/Common/Animations/AnimationBase.h"
#include "Sources/Common/Values/CameraParameters.h"

namespace engine {
class Camera;
class CanvasGroup;
class Graphic;
class RigidBody;
class Transform;
}  // namespace engine

namespace Ortavia::Animations {

#define CURVE_ANIMATION(Name, Target, Value)                    \
  class Name : public LerpByCurveAnimationBase<Target, Value> { \
   public:                                                      \
    using LerpByCurveAnimationBase::LerpByCurveAnimationBase;   \
                                                                \
   protected:                                                   \
    void Assign(Target& target, const Value& value) override;   \
  }

CURVE_ANIMATION(CameraFovAnimation, engine::Camera, float);
CURVE_ANIMATION(CameraParametersAnimation, ICameraComponent, CameraParameters);
CURVE_ANIMATION(CanvasGroupAlphaAnimation, engine::CanvasGroup, float);
CURVE_ANIMATION(UIGraphicAlphaAnimation, engine::Graphic, float);
CURVE_ANIMATION(PositionAndRotationAnimation, engine::Transform, PositionAndRotationData);
// Bodies move by physics, and push what stands in their way.
CURVE_ANIMATION(RigidbodyMovementAnimation, engine::RigidBody, engine::Vec3);
CURVE_ANIMATION(RigidbodyRotationAnimation, engine::RigidBody, engine::Quat);
CURVE_ANIMATION(RigidBodyPositionAndRotationAnimation, engine::RigidBody, PositionAndRotationData);
#undef CURVE_ANIMATION

/// Places and turns in the world, or in the parent.
template <class Value>
class LocalOrWorldAnimation : public LerpByCurveAnimationBase<engine::Transform, Value> {
 public:
  using Base = LerpByCurveAnimationBase<engine::Transform, Value>;
  using Base::Base;
  void Start(float time, typename Base::Data lerpData, bool local, IUpdater& updater,
             bool registerToTracker) {
    Start(time, engine::Curve::Linear(), std::move(lerpData), local, updater, registerToTracker);
  }
  void Start(float time, engine::Curve curve, typename Base::Data lerpData, bool local, IUpdater& updater,
             bool registerToTracker) {
    isLocal = local;
    Base::Start(time, std::move(curve), std::move(lerpData), updater, registerToTracker);
  }

 protected:
  void Assign(engine::Transform& target, const Value& value) override;

 private:
  bool isLocal = false;
};
using MovementAnimation = LocalOrWorldAnimation<engine::Vec3>;
using RotationAnimation = LocalOrWorldAnimation<engine::Quat>;

/// Also leaves its layer when the object is switched off.
class ScaleAnimation : public LerpByCurveAnimationBase<engine::Transform, engine::Vec3> {
 public:
  using LerpByCurveAnimationBase::LerpByCurveAnimationBase;
  using LerpByCurveAnimationBase::Start;
  /// To one scale for all axes, from another or from the present one.
  void Start(float time, float startScale, float targetScale, IUpdater& updater, bool registerToTracker);
  void Start(float time, float targetScale, IUpdater& updater, bool registerToTracker);
  void Start(float time, engine::Curve curve, float targetScale, IUpdater& updater, bool registerToTracker);

 protected:
  bool HasTarget() const override;
  void Assign(engine::Transform& target, const engine::Vec3& value) override;
};

}  // namespace Ortavia::Animations
