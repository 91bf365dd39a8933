// What gives a scene object its behaviour.
#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Object.h"
#include "engine/core/QuickCast.h"
#include "engine/reflection/Type.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Routine.h"

namespace engine {

class Collider;
class SceneObject;
class Transform;
struct Contact;

/// Where a component is looked for. A search of children or parents begins with the object itself.
enum class Within { Object, Children, Parents };

/// Lives on a scene object. Only the callbacks that a class overrides are called, in the phases of FrameLoop.
/// An error out of one of them is logged with its component, and costs no other its turn.
class Component : public Object {
 public:
  ~Component() override;

  // Both throw DestroyedError once the component is gone.
  SceneObject& sceneObject() const {
    if (!sceneObject_) RequireSceneObject();
    return *sceneObject_;
  }
  Transform& transform() const;

  /// The component's own switch. It turns updates off; triggers and contacts still arrive.
  bool Enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const { return running_; }

  /// Cancelled when the component is destroyed: co_await Delay(2, Life()).
  CancelToken Life() { return life_.Token(); }
  /// What runs on it until its object is deactivated.
  Routines& routines() { return routines_; }

  // Short ways to the same on its scene object.
  const std::string& Name() const;
  template <class T>
  Ref<T> Get() const {  // of a class or interface; unset when there is none
    return Found<T>(Search(Within::Object, true, &Cast<T>));
  }
  template <class T>
  Ref<T> GetInChildren(bool inactiveToo = false) const {  // itself included
    return Found<T>(Search(Within::Children, inactiveToo, &Cast<T>));
  }
  template <class T>
  Ref<T> GetInParents(bool inactiveToo = false) const {  // itself included
    return Found<T>(Search(Within::Parents, inactiveToo, &Cast<T>));
  }

 protected:
  Component() = default;

  // Once, inside the call that first makes the object active in its tree.
  virtual void OnCreate() {}
  virtual void OnEnable() {}
  virtual void OnStart() {}  // before the first update of any kind, but never inside the call that made it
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

  virtual void OnApplicationPause(bool) {}  // these three while active and enabled
  virtual void OnApplicationFocus(bool) {}
  virtual void OnApplicationQuit() {}

  // For the rooms of the engine, whose own components keep state beside the game's callbacks.
  virtual void Activated() {}    // active and enabled from now on; comes before OnEnable
  virtual void Deactivated() {}  // comes after OnDisable
  virtual void LayerChanged() {}
  virtual void PoseChanged() {}     // in the world; told anew only after somebody asked for the pose
  virtual void ParentsChanged() {}  // its object or one above it was moved to another parent

 private:
  friend class Destruction;
  friend class RectTransform;
  friend class RunList;
  friend class SceneObject;
  friend class Transform;
  friend class TreeCopy;
  friend class Updates;
  friend struct Callbacks;

  using CastTo = void* (*)(Component&);
  template <class T>
  static void* Cast(Component& component) {
    return QuickCast<T>(&component);
  }
  template <class T>
  static Ref<T> Found(void* component) {
    return Ref<T>(static_cast<T*>(component));
  }
  void* Search(Within within, bool inactiveToo, CastTo cast) const;

  [[noreturn]] void RequireSceneObject() const;
  void UpdateActivity();
  void UpdateRunning();

  SceneObject* sceneObject_ = nullptr;
  uint64_t order_ = 0;      // of creation: the updates run in it
  uint32_t overrides_ = 0;  // see Callbacks
  CancelSource life_;
  Routines routines_;
  bool enabled_ = true;
  bool created_ = false, started_ = false, running_ = false;
  REFLECTED(Component);
};

}  // namespace engine
