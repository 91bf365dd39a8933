// A loaded scene: the objects at its root.
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class Scene final : public Object {
 public:
  explicit Scene(std::string name) : name_(std::move(name)) {}
  ~Scene() override;

  const std::string& Name() const { return name_; }
  const std::vector<Ref<SceneObject>>& Roots() const { return roots_; }

  /// An empty scene. assets/Assets.h loads authored ones.
  static Ref<Scene> Make(std::string name);
  static Scene& Active();  // where new objects go; made when there is none
  static void SetActive(Scene& scene);
  static const std::vector<Ref<Scene>>& Loaded();  // that of the surviving objects is the first
  /// At the end of the frame, with all its objects.
  void Unload();
  /// Brings a scene to life that was loaded without it. All objects are there before the first callback.
  void Enter();

  /// In all loaded scenes.
  template <class T>
  static Ref<T> FindFirst(bool inactiveToo = false) {
    for (const Ref<Scene>& scene : Loaded()) {
      for (const Ref<SceneObject>& root : scene->roots_) {
        if (auto found = root->GetInChildren<T>(inactiveToo)) return found;
      }
    }
    return {};
  }
  template <class T>
  static std::vector<Ref<T>> FindAll(bool inactiveToo = false) {
    std::vector<Ref<T>> all;
    for (const Ref<Scene>& scene : Loaded()) {
      for (const Ref<SceneObject>& root : scene->roots_) {
        for (Ref<T>& found : root->GetAllInChildren<T>(inactiveToo)) all.push_back(std::move(found));
      }
    }
    return all;
  }
  /// An active one, by its name or by a path that begins anywhere: "Garage/Top/Level".
  static Ref<SceneObject> FindObject(std::string_view nameOrPath);

 private:
  friend class Transform;
  friend class SceneObject;
  friend class Destruction;
  friend class Assets;
  void Hold(Transform& parentOfRoots, bool additive);
  void Leave();

  std::string name_;
  std::vector<Ref<SceneObject>> roots_;
  bool additive_ = true;
};

}  // namespace engine
