// Components that do one thing each, for scenes and templates.
#pragma once

#include <string>
#include <vector>

#include "Sources/Common/Update/BaseUpdatable.h"
#include "engine/core/Maths.h"
#include "engine/scene/OnlySeen.h"
#include "engine/scene/RectTransform.h"

namespace engine {
class Animator;
class RigidBody;
}  // namespace engine

class DisableObjectInReleaseMode : public engine::Component {
  void OnCreate() override;
  REFLECTED(DisableObjectInReleaseMode);
};

/// Ends emission as soon as it is there; what flies runs out.
class ParticleSystemAutoDestroyer : public engine::Component {
  void OnCreate() override;
  REFLECTED(ParticleSystemAutoDestroyer);
};

/// Turns what is seen. What others can touch turns by physics.
class SimpleRotation : public Ortavia::BaseUpdatable, public engine::OnlySeen {
 public:
  engine::Vec3 axis = engine::up;
  float speed = 0;  // degrees a second
  Ortavia::BaseUpdateSystem& UpdateSystem() override;
  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override;
  REFLECTED(SimpleRotation);
};

/// Turns by physics, about the body's own axes.
class RigidbodyRotation : public engine::Component {
 public:
  engine::Ref<engine::RigidBody> m_Rigidbody;
  engine::Vec3 axis = engine::up;
  float speed = 0;  // degrees a second

 private:
  void OnPhysicsStep() override;
  REFLECTED(RigidbodyRotation);
};

/// Scales its object, which is one unit large, to the size of a rectangle.
class ScaleByResolution : public engine::Component {
 public:
  engine::Ref<engine::RectTransform> referenceRectTransform;

 private:
  void OnLateUpdate() override;
  int cachedWidth = 0, cachedHeight = 0;
  REFLECTED(ScaleByResolution);
};

class DisableOnTriggerEnter : public engine::Component {
  void OnTriggerEnter(engine::Collider& other) override;
  REFLECTED(DisableOnTriggerEnter);
};

class TriggerEnterEventResender : public engine::Component {
 public:
  engine::Event<> EnteredTrigger;

 private:
  void OnTriggerEnter(engine::Collider&) override { EnteredTrigger(); }
  REFLECTED(TriggerEnterEventResender);
};

/// Passes a trigger on to other animators. A clip's event or a button calls Action.
class SetAnim_trigger_by_trigger_other_anim : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Animator>> TargetAnimator;
  std::string TriggerName;
  void Action();
  REFLECTED(SetAnim_trigger_by_trigger_other_anim);
};
