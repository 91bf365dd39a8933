// A thing in a scene: a name, a place, children, and components.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace engine {

class Scene;

/// The 32 layers, by name ("Road"); which of them meet in physics stands in physics/Physics.h.
int LayerByName(std::string_view name);  // KeyError for an unknown one
const std::string& LayerName(int layer);

/// Layers as a mask: 1 << layer, joined.
uint32_t LayerMask(std::initializer_list<std::string_view> names);

class SceneObject final : public Object {
 public:
  /// In the active scene, or under a parent; active, with a plain transform.
  static Ref<SceneObject> Make(std::string name, Transform* parent = nullptr);
  /// The same with a rectangle, for interfaces.
  static Ref<SceneObject> MakeRect(std::string name, Transform* parent = nullptr);

  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  int InstanceId() const { return instanceId_; }  // never the same twice in a run
  const std::string& Tag() const { return tag_; }
  void SetTag(std::string tag) { tag_ = std::move(tag); }
  int Layer() const { return layer_; }
  void SetLayer(int layer);
  void SetLayerOfAll(int layer);  // children too

  bool ActiveSelf() const { return activeSelf_; }
  bool ActiveInTree() const { return activeInTree_; }
  /// Runs the callbacks that follow from it before it returns.
  void SetActive(bool active);

  Transform& transform() const { return *transform_; }
  Scene* scene() const;  // null in a template
  std::string Path() const;  // "Canvas/Top/Level", for messages

  template <class T>
  Ref<T> Add() {
    return As<T>(Add(TypeOf<T>()));
  }
  Ref<Component> Add(const TypeInfo& type);

  /// By class or interface; unset when there is none.
  template <class T>
  Ref<T> Get() const {
    for (const Ref<Component>& component : components_) {
      if (auto found = component ? As<T>(component) : Ref<T>()) return found;
    }
    return {};
  }
  template <class T>
  Ref<T> GetInChildren(bool inactiveToo = false) const;
  template <class T>
  Ref<T> GetInParents(bool inactiveToo = false) const;
  template <class T>
  std::vector<Ref<T>> GetAll() const;
  template <class T>
  std::vector<Ref<T>> GetAllInChildren(bool inactiveToo = false) const;
  const std::vector<Ref<Component>>& Components() const { return components_; }

  /// Survives the loading of scenes, with its children. Only for an object without a parent.
  void KeepThroughLoads();

 private:
  friend class Component;
  friend class Transform;
  friend class Scene;
  friend class SceneRunner;
  friend struct ComponentAccess;
  template <class T>
  friend Ref<T> engine::New(auto&&... args);

  std::string name_, tag_ = "Untagged";
  int instanceId_ = 0;
  int layer_ = 0;
  bool activeSelf_ = true, activeInTree_ = false;
  Ref<Transform> transform_;
  std::vector<Ref<Component>> components_;  // the transform is the first
};

/// At the end of the frame, disable and destroy callbacks included; until then the object counts as alive.
void Destroy(const Ref<SceneObject>& object, float afterSeconds = 0);
void Destroy(const Ref<Component>& component, float afterSeconds = 0);
/// Now, callbacks included.
void DestroyNow(const Ref<SceneObject>& object);
void DestroyNow(const Ref<Component>& component);

/// Copies a living object or a template with all below it. References inside the tree point into the copy.
Ref<SceneObject> Instantiate(const Ref<SceneObject>& source, Transform* parent = nullptr, bool keepWorldPose = false);
/// Copies the whole object and gives the copy of the component.
template <class T>
Ref<T> Instantiate(const Ref<T>& component, Transform* parent = nullptr, bool keepWorldPose = false);

}  // namespace engine
