// What obstacles do when they are set off, hit or broken, and how they warn.
#pragma once

#include <vector>

#include "Sources/Common/Paths/DirectedPoint.h"
#include "Sources/Common/Update/LayerComponent.h"
#include "Sources/Common/Values/FloatRange.h"
#include "Sources/Common/Values/PropertyHandles.h"
#include "Sources/game/Track/MovementByDirectedPath.h"
#include "Sources/game/Track/ObstaclePartsDownScaleAnimationParameters.h"
#include "engine/core/Curve.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Animations {
// A forward declaration is enough while this header only keeps references; code that calls into
// the class has to include its header.
class RendererBlinker;
}

namespace engine {
class Animator;
}

namespace Ortavia::Velodash {

class CarActor;
class Obstacle;

// ---- When it is set off ----

class ObstacleActivationBehaviourBase : public LayerComponent {
 public:
  void Activate();  // once, until it is deactivated
  void Deactivate();
  bool IsActivated() const { return m_IsAcivated; }

 protected:
  // Has no default, so a subclass must say what being set off means. Undoing is optional:
  // DeactivateInternal() may stay empty where there is nothing to take back.
  virtual void ActivateInternal() = 0;
  virtual void DeactivateInternal() {}
  // Empty for behaviours that do their work at the moment of activation; one that goes on over
  // time overrides it.
  void UpdateObject(float) override {}

 private:
  // Private, so that subclasses can read the state through IsActivated() but not change it behind
  // the back of Activate() and Deactivate().
  bool m_IsAcivated = false;
  REFLECTED(ObstacleActivationBehaviourBase);
};

// Hands out the list itself, not a copy: the reference lives no longer than its holder, and later
// changes to the list show through it.
class IRigidbodiesHolder {
 public:
  virtual const std::vector<engine::Ref<engine::RigidBody>>& Rigidbodies() const = 0;

 protected:
  // Protected and not virtual, so nobody can delete a holder through this interface; its lifetime
  // stays a matter of the component.
  ~IRigidbodiesHolder() = default;
};

/// Lets its parts fall.
class ObstaclePhysicsActivationBehaviour : public ObstacleActivationBehaviourBase, public IRigidbodiesHolder {
 public:
  std::vector<engine::Ref<engine::RigidBody>> rigidbodies;
  const std::vector<engine::Ref<engine::RigidBody>>& Rigidbodies() const override { return rigidbodies; }

 protected:
  void ActivateInternal() override;
  REFLECTED(ObstaclePhysicsActivationBehaviour);
};

/// Pushes them, too.
class ApplyPhysicsForceObstacleActivationBehaviour final : public ObstaclePhysicsActivationBehaviour {
 public:
  PhysicsForceApplyParameters forceApplyParameters;

 protected:
  // Replaces the override of the base class instead of adding to it, so the parts are let fall
  // only if this one calls that one.
  void ActivateInternal() override;
  REFLECTED(ApplyPhysicsForceObstacleActivationBehaviour);
};

class ObstacleBlinkingActivationBehaviour final : public ObstacleActivationBehaviourBase {
 public:
  std::vector<engine::Ref<Animations::RendererBlinker>> blinkers;

 protected:
  void ActivateInternal() override;
  void DeactivateInternal() override;
  REFLECTED(ObstacleBlinkingActivationBehaviour);
};

class ObstacleMovementByDirectedPathBehaviour final : public ObstacleActivationBehaviourBase {
 public:
  enum class EMovementType : int { Once = 0, PingPong = 1 };
  EMovementType movementType = EMovementType::Once;
  engine::Ref<engine::Transform> objectToMove;  // unset: this object
  float speed = 0;                              // metres a second
  engine::Curve moveSpeedMultiplierCurve;       // over the way, 0 to 1
  engine::Ref<TransformsPathData> pathData;
  void UpdateObject(float deltaTime) override;

 protected:
  void ActivateInternal() override;
  // Leaving the layer ends the calls of UpdateObject(). The direction and the path are not reset
  // here, so a new start must not count on fresh values.
  void DeactivateInternal() override { LeaveLayer(); }
  // The empty body keeps LayerComponent::OnDisable() from running, so being disabled does not take
  // the object out of its layer.
  void OnDisable() override {}  // it moves on while nobody sees it
  // Needed because OnDisable() does nothing here: without it a destroyed object could still be in
  // the layer.
  void OnDestroy() override { LeaveLayer(); }

 private:
  void StartMovement();
  bool isMovingForward = true;
  engine::Ref<MovementByDirectedPath> movementByPath;
  REFLECTED(ObstacleMovementByDirectedPathBehaviour);
};

// ---- When a car hits it ----

class ObstacleInteractionBehaviourBase : public engine::Component {
 public:
  virtual void OnInteraction(const engine::Ref<engine::SceneObject>& interactionSource) = 0;
  REFLECTED(ObstacleInteractionBehaviourBase);
};

// ---- When a car breaks through ----

class ObstacleDestroyerBase : public engine::Component {
 public:
  virtual void DestroyObstacle(const engine::Ref<CarActor>& carActor) = 0;
  REFLECTED(ObstacleDestroyerBase);
};

// Stands in where breaking through shall show nothing, so that the obstacle can hold a destroyer
// like any other.
class ObstacleDestroyerNoEffect final : public ObstacleDestroyerBase {
 public:
  void DestroyObstacle(const engine::Ref<CarActor>&) override {}
  REFLECTED(ObstacleDestroyerNoEffect);
};

class ObstacleDestroyerReplaceObject final : public ObstacleDestroyerBase {
 public:
  std::vector<engine::Ref<engine::SceneObject>> objectsToDisable, objectsToEnable;
  void DestroyObstacle(const engine::Ref<CarActor>&) override;
  REFLECTED(ObstacleDestroyerReplaceObject);
};

/// It flies apart before the car.
class ObstacleDestroyerWithParticles final : public ObstacleDestroyerBase {
 public:
  std::string ObstacleDestructionVFXName = "ObstacleDestructionVFX";
  engine::Ref<Obstacle> m_Obstacle;                            // unset: that of this object
  engine::Ref<engine::Material> m_ObstacleVFXDestroyMaterial;  // of the pieces; unset: its own
  float m_AdditionalObstacleVFXDestroyScaleFactor = 1;
  void DestroyObstacle(const engine::Ref<CarActor>& carActor) override;
  // Reads 0 until the factor has been worked out, so do not divide by it or scale with it before
  // that.
  float ScaleFactor() const { return precalculatedScaleFactor; }

 protected:
  void OnStart() override;

 private:
  float precalculatedScaleFactor = 0;
  REFLECTED(ObstacleDestroyerWithParticles);
};

// ---- Before that ----

class ObstacleWarningObject : public engine::Component {
 public:
  // Read from the scene object instead of a flag of its own, so it stays right when something else
  // switches the object.
  bool IsActive() const { return sceneObject().ActiveSelf(); }
  virtual void Activate();
  virtual void Disable();

 protected:
  void OnCreate() override;

 private:
  bool wasShown_ = false;
  REFLECTED(ObstacleWarningObject);
};

/// Hides by the animator's state "Hiding", at whose end an event calls it back.
class AnimatedObstacleWarningObject final : public ObstacleWarningObject {
 public:
  engine::Ref<engine::Animator> m_Animator;
  // Only begins the hiding. The object stays active until the animation's event arrives, so
  // IsActive() may still be true after this call.
  void Disable() override;
  // Names the base class on purpose: a plain Disable() would land in the override above and begin
  // the hiding again instead of finishing it.
  void HidingAnimationCompletionCallback() { ObstacleWarningObject::Disable(); }
  REFLECTED(AnimatedObstacleWarningObject);
};

// ---- And after ----

/// Lets the pieces shrink away.
class ObstaclePartsDownScaleAnimationStarter final : public LayerComponent {
 public:
  // An asset can be shared by many obstacles, so whatever changes while one of them shrinks
  // belongs in this component, not in there.
  engine::Ref<ObstaclePartsDownScaleAnimationParameters> animationParameters;
  std::vector<engine::Ref<engine::Transform>> obstacleParts;
  void UpdateObject(float deltaTime) override;

 protected:
  void OnCreate() override;

 private:
  void Start();
  float animationStartTimer = 0;
  REFLECTED(ObstaclePartsDownScaleAnimationStarter);
};

}  // namespace Ortavia::Velodash
