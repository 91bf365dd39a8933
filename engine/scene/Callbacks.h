// How the rooms of the engine call the components of an object. The game only overrides.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/scene/Steady.h"

namespace engine {

struct Callbacks {
  /// What happened between two colliders.
  enum class Touch { Enter, Stay, Exit };

  /// To all components of the object that override it, those that are switched off included.
  static void RaiseTrigger(SceneObject& object, Touch touch, Collider& other);
  static void RaiseContact(SceneObject& object, Touch touch, const Contact& contact);
  /// False when nobody on the object listens: then nothing has to be gathered for it.
  static bool HearsTrigger(const SceneObject& object, Touch touch);
  static bool HearsContact(const SceneObject& object, Touch touch);

 private:
  friend class Component;
  friend class Destruction;
  friend class SceneObject;
  friend class Transform;
  friend class Updates;

  template <auto... methods>
  struct List {
    template <auto method>
    static constexpr uint32_t
    Bit() {  // virtual methods can't be compared in constant expressions, but types can
      uint32_t bit = 1;
      (void)((std::is_same_v<Tag<method>, Tag<methods>> || (bit <<= 1, false)) || ...);
      return bit;
    }
    static uint32_t Overrides(const Component& component);
    template <auto method>
    struct Tag {};
  };
  using All = List<&Component::OnCreate, &Component::OnEnable, &Component::OnStart, &Component::OnUpdate,
                   &Component::OnPhysicsStep, &Component::OnLateUpdate, &Component::OnDisable,
                   &Component::OnDestroy, &Component::OnTriggerEnter, &Component::OnTriggerStay,
                   &Component::OnTriggerExit, &Component::OnContactEnter, &Component::OnContactStay,
                   &Component::OnContactExit, &Component::OnApplicationPause, &Component::OnApplicationFocus,
                   &Component::OnApplicationQuit, &Component::Activated, &Component::Deactivated,
                   &Component::LayerChanged, &Component::PoseChanged, &Component::ParentsChanged>;

  /// Which of them the component's class overrides, a bit each.
  static uint32_t OverridesOf(const Component& component);
  template <auto method>
  static bool Hears(const Component& component) {
    constexpr uint32_t bit = All::Bit<method>();
    return component.overrides_ & bit;
  }

  /// Calls it if the class overrides it. An error is logged.
  template <auto method, class... Args>
  static void Call(Component& component, Args&&... args) {
    if (!Hears<method>(component)) return;
    try {
      (component.*method)(args...);
    } catch (...) {
      LogFault(component, MethodName<method>());
    }
  }
  /// On all that the object has when it begins.
  template <auto method, class... Args>
  static void CallAll(SceneObject& object, Args&&... args) {
    if (!(object.overrides_ & All::Bit<method>())) return;
    Steady(object.components_).ForEach([&](Component& component) {
      if (component.created_ && !component.Destroyed()) Call<method>(component, args...);
    });
  }

  /// The same for what only takes note: the object keeps its components meanwhile.
  template <auto method>
  static void NoteAll(SceneObject& object) {
    if (!(object.overrides_ & All::Bit<method>())) return;
    for (const Ref<Component>& component : object.components_) {
      if (component->created_ && !component->Destroyed()) Call<method>(*component);
    }
  }

  static void LogFault(const Component& component, std::string_view method);
};

}  // namespace engine
