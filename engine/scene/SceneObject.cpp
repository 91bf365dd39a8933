/*
 * Holds an object's components, its layer and its activity, and searches for components on it,
 * above it or below it. Attach ties a component to its object; the constructor does this for the
 * transform, which is therefore the first. Whether an object is active in the tree is derived:
 * UpdateActivity joins its own switch with the parent's state, or for a root with having a scene,
 * and hands a change to the components and then the children. Transform::MoveTo calls it too, so a
 * new parent can wake an object or put it to rest.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/core/Static.h"
#include "engine/scene/Callbacks.h"
#include "engine/scene/Layers.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Steady.h"

namespace engine {

SceneObject::SceneObject(std::string name, const Ref<Transform>& transform)
    : name_(std::move(name)), transform_(transform) {
  static Static<int> lastId;
  instanceId_ = ++*lastId;
  Attach(transform);
}

SceneObject::~SceneObject() {
  // Only a template ends like this; in a scene its destruction has emptied both lists.
  for (const Ref<SceneObject>& child : transform_->children_) {
    // A child that somebody else still holds lives on, so it must not point to this transform any
    // more. Moved makes it work out its world pose anew, without the parent.
    child->transform_->parent_ = nullptr;
    child->transform_->Moved();
  }
  for (const Ref<Component>& component : components_) {
    component->sceneObject_ = nullptr;
    component->identity().destroyed = true;
  }
}

Ref<SceneObject> SceneObject::Make(std::string name, Transform* parent) {
  auto object = New<SceneObject>(std::move(name), New<Transform>());
  // A new object has no scene yet, so without a parent SetParent puts it into the active one. This
  // also runs UpdateActivity, which makes it active if its surroundings are.
  object->transform_->SetParent(parent, false);
  return object;
}

Ref<SceneObject> SceneObject::MakeRect(std::string name, Transform* parent) {
  auto object = New<SceneObject>(std::move(name), New<RectTransform>());
  object->transform_->SetParent(parent, false);
  return object;
}

void SceneObject::SetLayer(int layer) {
  RequireAlive();
  LayerName(layer);  // throws when there is no such layer
  if (layer_ == layer) return;
  layer_ = layer;
  Callbacks::CallAll<&Component::LayerChanged>(*this);
}

void SceneObject::SetLayerOfAll(int layer) {
  // A layer that doesn't exist throws here, before any object has changed.
  SetLayer(layer);
  for (const Ref<SceneObject>& child : transform_->children_) child->SetLayerOfAll(layer);
}

void SceneObject::SetActive(bool active) {
  RequireAlive();
  if (activeSelf_ == active) return;
  activeSelf_ = active;
  // Under an inactive parent only the switch is stored; it takes effect when the parent becomes
  // active.
  UpdateActivity();
}

void SceneObject::UpdateActivity() {
  Transform* parent = transform_->parent_;
  // With its own switch on, an object still rests under an inactive parent, as a root outside any
  // scene, or once ending_ is set.
  bool active = activeSelf_ && !ending_ && (parent ? parent->sceneObject_->activeInTree_ : scene_ != nullptr);
  if (active == activeInTree_) return;
  // Stored before any callback runs, so that a callback that calls SetActive compares with the new
  // state, and children see it as their parent's.
  activeInTree_ = active;
  // The callbacks may change everything again. Whoever has its turn here asks for the state of that moment.
  Steady(components_).ForEach([](Component& component) {
    if (!component.Destroyed()) component.UpdateActivity();
  });
  Steady(transform_->children_).ForEach([](SceneObject& child) {
    if (!child.Destroyed()) child.UpdateActivity();
  });
}

void SceneObject::TellOfParents() {
  Callbacks::CallAll<&Component::ParentsChanged>(*this);
  Steady(transform_->children_).ForEach([](SceneObject& child) { child.TellOfParents(); });
}

// Only roots carry scene_; below them it is null, so the root is asked.
Scene* SceneObject::scene() const { return transform_->Root().sceneObject().scene_; }

std::string SceneObject::Path() const {
  Transform* parent = transform_->parent_;
  std::string path = parent ? parent->sceneObject_->Path() : "";
  return path.empty() ? name_ : path + "/" + name_;
}

void SceneObject::Attach(const Ref<Component>& component) {
  // One counter serves all objects, so order_ tells which of two components was attached first,
  // even across objects.
  static Static<uint64_t> lastOrder;
  component->order_ = ++*lastOrder;
  component->sceneObject_ = this;
  component->overrides_ = Callbacks::OverridesOf(*component);
  // Gathers the overrides of all components here, so that one look at the object tells whether any
  // of them has a given one.
  overrides_ |= component->overrides_;
  components_.push_back(component);
}

Ref<Component> SceneObject::Add(const TypeInfo& type) {
  RequireAlive();
  auto component = type.make ? As<Component>(type.make()) : Ref<Component>();
  // Refuses a type that can't be made, one that is no component, and a second transform.
  if (!component || As<Transform>(component)) {
    throw ArgumentError(std::string(type.name) + " can't be added to " + Path());
  }
  if (type.Is("UiComponent") && !dynamic_cast<RectTransform*>(&*transform_)) {  // whose rect() relies on it
    throw ArgumentError(std::string(type.name) + " needs a rectangle, and " + Path() + " has none");
  }
  Attach(component);
  // Comes after Attach, as the component needs its object by now. On an inactive object it waits
  // for the object's own UpdateActivity.
  if (activeInTree_) component->UpdateActivity();
  return component;
}

// Without a list it returns the first match, in the order of components and, going down, the
// object before its children. With a list it adds every match and returns null, so the walk
// doesn't stop early.
void* SceneObject::Search(Within within, bool inactiveToo, Component::CastTo cast,
                          std::vector<void*>* all) const {
  RequireAlive();
  // An inactive object is passed over, but the walk goes on from it. A search of the object alone
  // ignores activity.
  if (inactiveToo || activeInTree_ || within == Within::Object) {
    for (const Ref<Component>& component : components_) {
      void* found = cast(*component);
      if (found && !all) return found;
      if (found) all->push_back(found);
    }
  }
  if (within == Within::Parents && transform_->parent_) {
    return transform_->parent_->sceneObject_->Search(within, inactiveToo, cast, all);
  }
  if (within == Within::Children) {
    for (const Ref<SceneObject>& child : transform_->children_) {
      if (void* found = child->Search(within, inactiveToo, cast, all)) return found;
    }
  }
  return nullptr;
}

void SceneObject::KeepThroughLoads() {
  RequireAlive();
  if (transform_->parent_) throw StateError(Path() + " can't survive the scene: it has a parent");
  // The first scene is the one that Scene::Enter spares when it ends the others.
  transform_->MoveTo(nullptr, &*Scene::Loaded().front(), true);
}

// What animations and content set.
REFLECT(SceneObject) {
  type.Property<&SceneObject::Name, &SceneObject::SetName>("name");
  type.Property<&SceneObject::Tag, &SceneObject::SetTag>("tag");
  type.Property<&SceneObject::ActiveSelf, &SceneObject::SetActive>("active");
  METHOD(SetActive);
}

}  // namespace engine
