/*
 * Keeps the list of loaded scenes and the active one among them, brings scenes in and out, and
 * finds active objects by name or path. The list starts with the scene "Kept", which is passed
 * over when a new scene replaces the others. A scene filled by Hold stays outside until Enter puts
 * it on the list, ties its roots to it and updates their activity; Leave takes it off again.
 */
#include "engine/scene/Scene.h"

#include <algorithm>

#include "engine/core/Static.h"
#include "engine/scene/Destruction.h"
#include "engine/scene/Steady.h"

namespace engine {

namespace {

struct Scenes {
  Scenes() { loaded.push_back(New<Scene>("Kept")); }
  std::vector<Ref<Scene>> loaded;
  Ref<Scene> active;
};
Static<Scenes> scenes;

template <class F>
Ref<SceneObject> FindActive(const std::vector<Ref<SceneObject>>& objects, F isWanted) {
  for (const Ref<SceneObject>& object : objects) {
    // Nothing below an inactive object is active, so its whole branch can be skipped.
    if (!object->ActiveInTree()) continue;
    if (isWanted(*object)) return object;
    if (auto found = FindActive(object->transform().Children(), isWanted)) return found;
  }
  return {};
}
template <class F>
Ref<SceneObject> FindActive(F isWanted) {
  for (const Ref<Scene>& scene : Scene::Loaded()) {
    if (auto found = FindActive(scene->Roots(), isWanted)) return found;
  }
  return {};
}

}  // namespace

Scene::~Scene() {
  for (const Ref<SceneObject>& root : roots_) Destruction::Unlink(*root);  // it was never entered
}

Ref<Scene> Scene::Make(std::string name) { return scenes->loaded.emplace_back(New<Scene>(std::move(name))); }

Scene& Scene::Active() {
  // Made on first use, and again after Leave has left no active scene.
  if (!scenes->active) scenes->active = Make("Main");
  return *scenes->active;
}
void Scene::SetActive(Scene& scene) { scenes->active = &scene; }
const std::vector<Ref<Scene>>& Scene::Loaded() { return scenes->loaded; }

void Scene::Unload() { Destruction::Later(this, 0); }

/// Takes over the objects, which stay outside until it is entered.
void Scene::Hold(Transform& parentOfRoots, bool additive) {
  additive_ = additive;
  roots_ = std::exchange(parentOfRoots.children_, {});
  for (const Ref<SceneObject>& root : roots_) root->transform().parent_ = nullptr;
}

void Scene::Enter() {
  if (std::ranges::count(scenes->loaded, Ref<Scene>(this))) return;
  if (!additive_) {
    // Walks a copy, as ending a scene may change the list. Index 0 is "Kept" and stays.
    auto others = scenes->loaded;
    for (size_t i = 1; i < others.size(); ++i) Destruction::End(*others[i]);
    scenes->active = this;
  }
  scenes->loaded.push_back(this);
  // Every root gets its scene before the first one wakes, because a root without a scene counts as
  // inactive. Callbacks may then change roots_ or destroy a later root, hence Steady and the
  // check.
  for (const Ref<SceneObject>& root : roots_) root->scene_ = this;
  Steady(roots_).ForEach([](SceneObject& root) {
    if (!root.Destroyed()) root.UpdateActivity();
  });
}

void Scene::Leave() {
  std::erase(scenes->loaded, Ref<Scene>(this));
  identity().destroyed = true;
  if (scenes->active != this) return;
  // "Kept" alone doesn't become active: with nothing else loaded this is null, and Active() makes
  // a new scene when asked.
  scenes->active = scenes->loaded.size() > 1 ? scenes->loaded.back() : nullptr;
}

Ref<SceneObject> Scene::FindObject(std::string_view nameOrPath) {
  const std::string_view first = nameOrPath.substr(0, nameOrPath.find('/'));
  // "Garage/Top/Level" splits into "Garage" and "Top/Level". For plain "Garage" the start is held
  // to min(7, 6) = 6, which gives an empty rest; 7 would make substr throw.
  const std::string_view rest = nameOrPath.substr(std::min(first.size() + 1, nameOrPath.size()));
  Ref<SceneObject> found;
  FindActive([&](SceneObject& object) {
    if (object.Name() != first) return false;
    Transform* end = rest.empty() ? &object.transform() : object.transform().Find(rest);
    // If the path doesn't go on below this object, or ends at an inactive one, the search
    // continues with the next object of that name.
    if (end && end->sceneObject().ActiveInTree()) found = &end->sceneObject();
    return bool(found);
  });
  return found;
}

}  // namespace engine
