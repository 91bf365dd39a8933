// A loaded scene: the objects at its root.
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class Scene final : public Object {
 public:
  const std::string& Name() const { return name_; }
  const std::vector<Ref<SceneObject>>& Roots() const { return roots_; }

  /// An empty scene, which becomes the active one. assets/Assets.h loads authored ones.
  static Ref<Scene> Make(std::string name);
  static Scene& Active();  // where new objects go
  static void SetActive(Scene& scene);
  static const std::vector<Ref<Scene>>& Loaded();  // that of the surviving objects is the first
  /// Destroys its objects at the end of the frame.
  void Unload();

  /// In all loaded scenes.
  template <class T>
  static Ref<T> FindFirst(bool inactiveToo = false);
  template <class T>
  static std::vector<Ref<T>> FindAll(bool inactiveToo = false);
  static Ref<SceneObject> FindObject(std::string_view nameOrPath);
  static Ref<SceneObject> FindWithTag(std::string_view tag);

 private:
  friend class Transform;
  friend class SceneObject;
  std::string name_;
  std::vector<Ref<SceneObject>> roots_;
};

}  // namespace engine
