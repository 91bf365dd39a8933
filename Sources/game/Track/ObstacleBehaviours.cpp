/*
 * Gives obstacles their ready-made reactions: what starts on activation, how they are destroyed,
 * how a warning shows and how broken pieces shrink away. The activation base lets a behaviour's
 * own code run only when its state changes. Path movement and the delayed shrinking work over many
 * frames, by joining an update layer and leaving it when done. The particle destroyer measures the
 * obstacle at start, so that breaking it only has to place an effect and hide what is seen.
 */
#include "Sources/game/Track/ObstacleBehaviours.h"

#include "Sources/Common/Animations/CurveAnimations.h"
#include "Sources/Common/Animations/RendererAnimations.h"
#include "Sources/Common/VFX/BaseVFX.h"
#include "Sources/Common/VFX/VFXManager.h"
#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Track/Obstacle.h"
#include "engine/animation/Animator.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr float referenceSize = 10;  // metres: an obstacle that bursts into pieces of their own size

REFLECT(ObstacleActivationBehaviourBase) { BASE(Component); }
REFLECT(ObstaclePhysicsActivationBehaviour) {
  BASE(ObstacleActivationBehaviourBase);
  FIELD(rigidbodies);
}
REFLECT(ApplyPhysicsForceObstacleActivationBehaviour) {
  BASE(ObstaclePhysicsActivationBehaviour);
  FIELD(forceApplyParameters);
}
REFLECT(ObstacleBlinkingActivationBehaviour) {
  BASE(ObstacleActivationBehaviourBase);
  FIELD(blinkers);
}
REFLECT(ObstacleMovementByDirectedPathBehaviour) {
  BASE(ObstacleActivationBehaviourBase);
  FIELD(movementType);
  FIELD(objectToMove);
  FIELD(speed);
  FIELD(moveSpeedMultiplierCurve);
  FIELD(pathData);
}
REFLECT(ObstacleInteractionBehaviourBase) { BASE(Component); }
REFLECT(ObstacleDestroyerBase) { BASE(Component); }
REFLECT(ObstacleDestroyerNoEffect) { BASE(ObstacleDestroyerBase); }
REFLECT(ObstacleDestroyerReplaceObject) {
  BASE(ObstacleDestroyerBase);
  FIELD(objectsToDisable);
  FIELD(objectsToEnable);
}
REFLECT(ObstacleDestroyerWithParticles) {
  BASE(ObstacleDestroyerBase);
  FIELD(ObstacleDestructionVFXName);
  FIELD(m_Obstacle);
  FIELD(m_ObstacleVFXDestroyMaterial);
  FIELD(m_AdditionalObstacleVFXDestroyScaleFactor);
}
REFLECT(ObstacleWarningObject) { BASE(Component); }
REFLECT(AnimatedObstacleWarningObject) {
  BASE(ObstacleWarningObject);
  FIELD(m_Animator);
  METHOD(HidingAnimationCompletionCallback);
}
REFLECT(ObstaclePartsDownScaleAnimationStarter) {
  BASE(Component);
  FIELD(animationParameters);
  FIELD(obstacleParts);
}

void ObstacleActivationBehaviourBase::Activate() {
  if (m_IsAcivated) return;
  // Set before the behaviour runs, so a call made from inside it does nothing. Deactivate clears
  // it and allows another activation.
  m_IsAcivated = true;
  ActivateInternal();
}
void ObstacleActivationBehaviourBase::Deactivate() {
  if (!m_IsAcivated) return;
  m_IsAcivated = false;
  DeactivateInternal();
}

void ObstaclePhysicsActivationBehaviour::ActivateInternal() {
  for (const auto& body : rigidbodies) body->SetKinematic(false);
}
void ApplyPhysicsForceObstacleActivationBehaviour::ActivateInternal() {
  // The bodies must stop being kinematic first, as a kinematic body doesn't respond to forces. All
  // are released before the first one is pushed.
  ObstaclePhysicsActivationBehaviour::ActivateInternal();
  for (const auto& body : rigidbodies) forceApplyParameters.Apply(*body);
}

void ObstacleBlinkingActivationBehaviour::ActivateInternal() {
  for (const auto& blinker : blinkers) blinker->StartBlinking();
}
void ObstacleBlinkingActivationBehaviour::DeactivateInternal() {
  for (const auto& blinker : blinkers) blinker->Stop();
}

void ObstacleMovementByDirectedPathBehaviour::ActivateInternal() {
  // With no object named, the obstacle's own transform moves.
  if (!objectToMove) objectToMove = &transform();
  // A new walker and direction each time, so an activation after a deactivation begins at the
  // start of the path.
  movementByPath = New<MovementByDirectedPath>();
  isMovingForward = true;
  StartMovement();
}

void ObstacleMovementByDirectedPathBehaviour::StartMovement() {
  // SetPoints also rewinds, so one walker serves both directions. A path of fewer than two points
  // throws here.
  movementByPath->SetPoints(isMovingForward ? pathData->GetForwardDirectionDirectedPath(false)
                                            : pathData->GetBackwardDirectionDirectedPath(false));
  JoinLayer(EUpdateLayer::Physics);
}

void ObstacleMovementByDirectedPathBehaviour::UpdateObject(float deltaTime) {
  // The curve is read at the share covered before this step: at speed 4, a value of 0.5 and 0.02
  // seconds, the object moves 0.04. A curve that is 0 at the start would hold it there, since the
  // share then never grows.
  float factor = moveSpeedMultiplierCurve.At(movementByPath->NormalizedDistanceTraveled());
  DirectedPoint point = movementByPath->Move(speed * factor * deltaTime);
  objectToMove->SetPose(point.position, point.rotation);
  // What is left of the step at the end of the path is not carried over; the way back starts with
  // the next update.
  if (!movementByPath->PathIsCompleted()) return;
  // A single run ends here with the object at the last point. Otherwise the direction flips and it
  // goes to and fro.
  if (movementType == EMovementType::Once) return LeaveLayer();
  isMovingForward = !isMovingForward;
  StartMovement();
}

void ObstacleDestroyerReplaceObject::DestroyObstacle(const Ref<CarActor>&) {
  // Disabling comes first, so an object in both lists ends up enabled.
  for (const auto& object : objectsToDisable) object->SetActive(false);
  for (const auto& object : objectsToEnable) object->SetActive(true);
}

void ObstacleDestroyerWithParticles::OnStart() {
  if (!m_Obstacle) m_Obstacle = Get<Obstacle>();
  auto renderers = sceneObject().GetAllInChildren<MeshRenderer>(true);
  // A material that was set by hand wins; otherwise the first renderer found at the obstacle lends
  // its own, so the pieces look like it.
  if (!m_ObstacleVFXDestroyMaterial && m_Obstacle) {
    auto own = m_Obstacle->GetInChildren<Renderer>(true);
    if (own) {
      m_ObstacleVFXDestroyMaterial = own->GetMaterial();
    } else {
      LogWarning(Name() + " can't find Renderer component in child!");
    }
  }
  // Begins as a point at the object's position, so a mesh that stands away from it makes the size
  // larger. Without meshes the size is 0, and so is the scale factor.
  Bounds bounds{transform().Position(), Vec3(0)};
  for (const auto& renderer : renderers) bounds.Encapsulate(renderer->WorldBounds());
  Vec3 size = bounds.extents * 2.f;
  // The average of the three sides against the reference: 4 by 2 by 6 gives 12 / 30 = 0.4.
  precalculatedScaleFactor = (size.x + size.y + size.z) / (3 * referenceSize);
}

void ObstacleDestroyerWithParticles::DestroyObstacle(const Ref<CarActor>& car) {
  if (!m_Obstacle) {
    LogWarning("Can't find Obstacle Component " + Name());
    return;
  }
  const Transform& place = car->transform();
  // The effect appears 2 ahead of the car and 1 above it, turned as the car is, not at the
  // obstacle's own place. It gets half of the car's speed in km/h.
  The::VFXManager()
      ->PlayEffect(ObstacleDestructionVFXName, place.Position() + place.Forward() * 2.f + place.Up(),
                   place.Rotation(),
                   New<VFX::ObstacleDestructionVFXParameters>(
                       m_ObstacleVFXDestroyMaterial,
                       precalculatedScaleFactor * m_AdditionalObstacleVFXDestroyScaleFactor,
                       car->SpeedInKmPerHour() * 0.5f))
      .Forget();
  if (m_Obstacle->obstacleObject) m_Obstacle->obstacleObject->SetActive(false);
}

void ObstacleWarningObject::OnCreate() {
  // An object that starts inactive may be created only within Activate; without the flag, it would
  // switch itself off again at that moment.
  if (!wasShown_) sceneObject().SetActive(false);
}
void ObstacleWarningObject::Activate() {
  wasShown_ = true;  // the first time may be what creates it
  sceneObject().SetActive(true);
}
void ObstacleWarningObject::Disable() { sceneObject().SetActive(false); }
// Doesn't call the base method, so the object isn't switched off here and the animation can be
// seen.
void AnimatedObstacleWarningObject::Disable() { m_Animator->Play("Hiding"); }

void ObstaclePartsDownScaleAnimationStarter::OnCreate() {
  // Without parameters nothing ever shrinks; the error is all that happens. A delay of 0 starts at
  // once, without joining the layer.
  if (!animationParameters) {
    LogError("[ObstaclePartsDownScaleAnimationStarter] AnimationParameters is not set!");
  } else if (animationParameters->animationStartDelay > 0) {
    JoinLayer(EUpdateLayer::Animations);
  } else {
    Start();
  }
}

void ObstaclePartsDownScaleAnimationStarter::UpdateObject(float deltaTime) {
  animationStartTimer += deltaTime;
  if (animationStartTimer < animationParameters->animationStartDelay) return;
  // Left before starting, so the animations are set up only once.
  LeaveLayer();
  Start();
}

void ObstaclePartsDownScaleAnimationStarter::Start() {
  for (const auto& part : obstacleParts) {
    auto shrink = New<Animations::ScaleAnimation>(part);
    Ref<SceneObject> object = &part->sceneObject();
    // The scale ends at 0.001 rather than 0, which would make the transform impossible to invert,
    // so the piece is switched off when its animation completes. Each piece draws its own
    // duration, so they vanish one by one rather than together.
    shrink->Completed += Action<>(Keep(object), [object = &*object] { object->SetActive(false); });
    shrink->Start(animationParameters->downScaleAnimationTimeRange.Random(),
                  animationParameters->downScaleAnimationCurve,
                  LerpDataExtensions::GetLerpToData(part->LocalScale(), Vec3(0.001f)),
                  *GetUpdater(EUpdateLayer::Animations), false);
  }
}

}  // namespace Ortavia::Velodash
