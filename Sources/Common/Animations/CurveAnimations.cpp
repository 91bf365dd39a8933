/*
 * Writes the animated value to its target, one Assign for each kind of animation. The base class
 * drives them: on every tick it interpolates the value and hands it over here. The scale animation
 * also builds its start and target values from single numbers and decides itself when its target
 * counts as gone.
 */
#include "Sources/Common/Animations/CurveAnimations.h"

#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"

using namespace engine;

namespace Ortavia::Animations {

void CameraFovAnimation::Assign(Camera& camera, const float& value) { camera.SetFieldOfView(value); }
void CameraParametersAnimation::Assign(ICameraComponent& camera, const CameraParameters& value) {
  value.Apply(camera);
}
void CanvasGroupAlphaAnimation::Assign(CanvasGroup& group, const float& value) { group.alpha = value; }
// Only the alpha changes, so the graphic's colour can be set by others during the fade.
void UIGraphicAlphaAnimation::Assign(Graphic& graphic, const float& value) { graphic.color.a = value; }
void PositionAndRotationAnimation::Assign(Transform& transform, const PositionAndRotationData& value) {
  transform.SetPose(value.position, value.rotation);
}

void RigidbodyMovementAnimation::Assign(RigidBody& body, const Vec3& value) {
  // Asked on every tick, so a body that turns kinematic during the run changes over to
  // MovePosition.
  if (body.IsKinematic()) {
    body.MovePosition(value);
  } else {
    body.SetPosition(value);
  }
}
void RigidbodyRotationAnimation::Assign(RigidBody& body, const Quat& value) { body.MoveRotation(value); }
void RigidBodyPositionAndRotationAnimation::Assign(RigidBody& body, const PositionAndRotationData& value) {
  body.MovePosition(value.position);
  body.MoveRotation(value.rotation);
}

// The template only declares Assign, so each value type needs a specialisation like this one.
template <>
void MovementAnimation::Assign(Transform& transform, const Vec3& value) {
  isLocal ? transform.SetLocalPosition(value) : transform.SetPosition(value);
}
template <>
void RotationAnimation::Assign(Transform& transform, const Quat& value) {
  isLocal ? transform.SetLocalRotation(value) : transform.SetRotation(value);
}

// One number serves all axes: 0 and 1 become (0, 0, 0) and (1, 1, 1).
void ScaleAnimation::Start(float time, float startScale, float targetScale, IUpdater& updater, bool tracked) {
  Start(time, LerpDataExtensions::GetLerpToData(Vec3(startScale), Vec3(targetScale)), updater, tracked);
}
void ScaleAnimation::Start(float time, float targetScale, IUpdater& updater, bool tracked) {
  Start(time, Curve::Linear(), targetScale, updater, tracked);
}
// The start value is the target's scale at the moment of the call, so the target must be set
// beforehand. Starting in mid-run goes on from the scale reached, without a jump.
void ScaleAnimation::Start(float time, Curve curve, float targetScale, IUpdater& updater, bool tracked) {
  Start(time, std::move(curve), LerpDataExtensions::GetLerpToData(target->LocalScale(), Vec3(targetScale)),
        updater, tracked);
}
// An inactive object, or one under an inactive parent, counts as gone, which lets the layer drop
// the animation.
bool ScaleAnimation::HasTarget() const { return target && target->sceneObject().ActiveInTree(); }
void ScaleAnimation::Assign(Transform& transform, const Vec3& value) { transform.SetLocalScale(value); }

}  // namespace Ortavia::Animations
