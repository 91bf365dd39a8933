// What gives a scene object its behaviour.
#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Object.h"
#include "engine/reflection/Type.h"
#include "engine/tasks/Task.h"

namespace engine {

class Collider;
class SceneObject;
class Transform;
struct Contact;

/// Lives on a scene object. Only the callbacks that a class overrides are called, in the phases of FrameLoop.
/// An error out of one of them is logged with its component, and costs no other its turn.
class Component : public Object {
 public:
  SceneObject& sceneObject() const;
  Transform& transform() const;

  /// The component's own switch. It turns updates off; triggers and contacts still arrive.
  bool Enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const;

  /// Ends with the component.
  CancelToken Life();

  // Short ways to the same on its scene object.
  const std::string& Name() const;
  template <class T> Ref<T> Get() const;                                  // of a class or interface
  template <class T> Ref<T> GetInChildren(bool inactiveToo = false) const;  // itself included
  template <class T> Ref<T> GetInParents(bool inactiveToo = false) const;

 protected:
  Component() = default;

  // Once, inside the call that first makes the object active in its tree.
  virtual void OnCreate() {}
  virtual void OnEnable() {}
  virtual void OnStart() {}  // before the first update
  virtual void OnUpdate() {}
  virtual void OnPhysicsStep() {}
  virtual void OnLateUpdate() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}  // only if OnCreate ran

  virtual void OnTriggerEnter(Collider&) {}
  virtual void OnTriggerStay(Collider&) {}
  virtual void OnTriggerExit(Collider&) {}
  virtual void OnContactEnter(const Contact&) {}
  virtual void OnContactStay(const Contact&) {}
  virtual void OnContactExit(const Contact&) {}

  virtual void OnApplicationPause(bool) {}
  virtual void OnApplicationFocus(bool) {}
  virtual void OnApplicationQuit() {}

  // For the rooms of the engine, whose own components keep state beside the game's callbacks: called whether or
  // not the class overrides the ones above.
  virtual void Activated() {}    // active and enabled from now on
  virtual void Deactivated() {}
  virtual void LayerChanged() {}

 private:
  friend class SceneObject;
  friend class SceneRunner;
  friend struct ComponentAccess;

  SceneObject* sceneObject_ = nullptr;  // stays set after destruction: it is held as long as its components
  bool enabled_ = true;
  REFLECTED(Component);
};

}  // namespace engine
