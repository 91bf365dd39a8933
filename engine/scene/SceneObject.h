// A thing in a scene: a name, a place, children, and components.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace engine {

class Scene;

class SceneObject final : public Object {
 public:
  /// In the active scene, or under a parent; active, with a plain transform.
  static Ref<SceneObject> Make(std::string name, Transform* parent = nullptr);
  /// The same with a rectangle, for interfaces.
  static Ref<SceneObject> MakeRect(std::string name, Transform* parent = nullptr);
  ~SceneObject() override;

  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  int InstanceId() const { return instanceId_; }  // never the same twice in a run
  const std::string& Tag() const { return tag_; }
  void SetTag(std::string tag) { tag_ = std::move(tag); }
  int Layer() const { return layer_; }  // see Layers.h
  void SetLayer(int layer);
  void SetLayerOfAll(int layer);  // children too

  bool ActiveSelf() const { return activeSelf_; }
  bool ActiveInTree() const { return activeInTree_; }
  /// Runs the callbacks that follow from it before it returns.
  void SetActive(bool active);

  Transform& transform() const { return *transform_; }
  Scene* scene() const;      // null in a template
  std::string Path() const;  // "Canvas/Top/Level", for messages

  template <class T>
  Ref<T> Add() {
    return As<T>(Add(TypeOf<T>()));
  }
  Ref<Component> Add(const TypeInfo& type);

  /// By class or interface; unset when there is none.
  template <class T>
  Ref<T> Get() const {
    return Component::Found<T>(Search(Within::Object, true, &Component::Cast<T>));
  }
  template <class T>
  Ref<T> GetInChildren(bool inactiveToo = false) const {  // itself included
    return Component::Found<T>(Search(Within::Children, inactiveToo, &Component::Cast<T>));
  }
  template <class T>
  Ref<T> GetInParents(bool inactiveToo = false) const {  // itself included
    return Component::Found<T>(Search(Within::Parents, inactiveToo, &Component::Cast<T>));
  }
  template <class T>
  std::vector<Ref<T>> GetAll() const {
    return All<T>(Within::Object, true);
  }
  template <class T>
  std::vector<Ref<T>> GetAllInChildren(bool inactiveToo = false) const {
    return All<T>(Within::Children, inactiveToo);
  }
  const std::vector<Ref<Component>>& Components() const { return components_; }  // the transform is the first

  /// Survives the loading of scenes, with its children. Only for an object without a parent.
  void KeepThroughLoads();

 private:
  friend class Component;
  friend class Transform;
  friend class Scene;
  friend class Destruction;
  friend struct Callbacks;
  friend class TreeCopy;
  friend Ref<SceneObject> Instantiate(const Ref<SceneObject>&, Transform*, bool);
  friend Ref<Component> InstantiateComponent(const Ref<Component>&, Transform*, bool);
  template <class T, class... Args>
  friend Ref<T> engine::New(Args&&... args);

  SceneObject(std::string name, const Ref<Transform>& transform);

  /// The first that is a T, or with `all` every one.
  void* Search(Within within, bool inactiveToo, Component::CastTo cast,
               std::vector<void*>* all = nullptr) const;
  template <class T>
  std::vector<Ref<T>> All(Within within, bool inactiveToo) const {
    std::vector<void*> found;
    Search(within, inactiveToo, &Component::Cast<T>, &found);
    std::vector<Ref<T>> all;
    for (void* component : found) all.push_back(Component::Found<T>(component));
    return all;
  }

  void Attach(const Ref<Component>& component);
  void Enter(const Transform& source, Transform* parent, bool keepWorldPose);
  void UpdateActivity();
  void TellOfParents();

  REFLECTED(SceneObject);
  std::string name_, tag_ = "Untagged";
  int instanceId_ = 0;
  int layer_ = 0;
  bool activeSelf_ = true, activeInTree_ = false, ending_ = false;
  uint32_t overrides_ = 0;  // what any of its components overrides, see Callbacks
  Scene* scene_ = nullptr;  // of an object at its root; the others ask theirs
  Ref<Transform> transform_;
  std::vector<Ref<Component>> components_;
};

/// At the end of the frame, disable and destroy callbacks included; until then the object counts as alive.
/// The delay is in game time.
void Destroy(const Ref<SceneObject>& object, float afterSeconds = 0);
void Destroy(const Ref<Component>& component, float afterSeconds = 0);
/// Now, callbacks included.
void DestroyNow(const Ref<SceneObject>& object);
void DestroyNow(const Ref<Component>& component);

/// Copies a living object or a template with all below it. References inside the tree point into the copy.
Ref<SceneObject> Instantiate(const Ref<SceneObject>& source, Transform* parent = nullptr,
                             bool keepWorldPose = false);
/// Copies the whole object and gives the copy of the component.
Ref<Component> InstantiateComponent(const Ref<Component>& component, Transform* parent, bool keepWorldPose);
template <class T>
  requires std::derived_from<T, Component>
Ref<T> Instantiate(const Ref<T>& component, Transform* parent = nullptr, bool keepWorldPose = false) {
  return As<T>(InstantiateComponent(component, parent, keepWorldPose));
}

}  // namespace engine
