/*
 * Copies a scene object with its components and children, and puts the copy into a scene. TreeCopy
 * works in two passes: it first builds the whole tree and notes which copy belongs to which
 * source, then copies the fields and turns references within the tree to the copies. Because the
 * tree is complete by then, a component may refer to one that comes later. The copy stays outside
 * of every scene until Enter moves it to its parent or to the active scene, so it arrives there
 * with its fields filled.
 */
#include <unordered_map>

#include "engine/scene/RectTransform.h"
#include "engine/scene/Scene.h"

namespace engine {

class Asset;

/// Copies a tree of scene objects outside of every scene.
class TreeCopy {
 public:
  explicit TreeCopy(const SceneObject& source) : root_(CopyTree(source)) {
    for (auto [from, to] : components_) CopyFields(PlaceOf(*from), *to);
  }
  const Ref<SceneObject>& Root() const { return root_; }
  // Throws std::out_of_range for an object that was not copied.
  Object* CopyOf(const Object& source) const { return copies_.at(&source); }

 private:
  Ref<SceneObject> CopyTree(const SceneObject& from);
  void CopyFields(Place from, Object& to);
  void Redirect(Place reference);

  std::unordered_map<const Object*, Object*> copies_;
  std::vector<std::pair<const Component*, Component*>> components_;
  std::vector<Ref<Object>> parts_;  // see Redirect
  // Must stay the last member: its initialiser runs CopyTree, which fills the maps above, and
  // members are constructed in the order of their declaration.
  Ref<SceneObject> root_;
};

Ref<SceneObject> TreeCopy::CopyTree(const SceneObject& from) {
  const Transform& place = from.transform();
  // Made from the type of the source, so that a derived transform is copied as what it is.
  auto transform = As<Transform>(TypeOf(place).make());
  auto to = New<SceneObject>(from.Name(), transform);
  to->tag_ = from.tag_;
  to->layer_ = from.layer_;
  to->activeSelf_ = from.activeSelf_;
  copies_[&from] = &*to;
  copies_[&place] = &*transform;
  transform->TakePlace(place);
  for (const Ref<Component>& component : from.Components()) {
    // The transform is in the list of components too, and already has its copy.
    if (&*component == &place) continue;
    auto copy = As<Component>(TypeOf(*component).make());
    // Set directly and before Attach, so the copy is never switched on for a source that is off.
    copy->enabled_ = component->enabled_;
    to->Attach(copy);
    copies_[&*component] = &*copy;
    components_.push_back({&*component, &*copy});
  }
  for (const Ref<SceneObject>& child : place.Children()) transform->Adopt(CopyTree(*child));
  return to;
}

// A plain field is copied first and its references redirected in place. A property goes through
// its getter and setter, with the references redirected in between, so the setter sees the copies
// and not the source's objects. A property without a setter is passed over.
void TreeCopy::CopyFields(Place from, Object& object) {
  Place to = PlaceOf(object);
  for (const FieldInfo& field : to.type->fields) {
    if (field.stored == Stored::Never) continue;
    const TypeInfo& type = field.type();
    void* source = static_cast<char*>(from.address) + field.offset;
    void* target = static_cast<char*>(to.address) + field.offset;
    auto redirect = [this](Place reference) { Redirect(reference); };
    if (!field.IsProperty()) {
      if (!CopyValue({target, &type}, {source, &type})) continue;
      if (type.kind >= TypeKind::List) ForEachReference({target, &type}, redirect);
    } else if (field.set) {
      Box value(type);
      field.get(source, value.place().address);
      if (type.kind >= TypeKind::List) ForEachReference(value.place(), redirect);
      field.set(target, value.place().address);
    }
  }
  if (to.type->afterRead) to.type->afterRead(to.address);
}

/// Scene objects, components and assets have a place of their own. Any other object is a part of the
/// component that refers to it, and each copy needs its own.
void TreeCopy::Redirect(Place reference) {
  Object* object = reference.type->reference->get(reference.address);
  if (!object) return;
  if (auto copy = copies_.find(object); copy != copies_.end()) {
    // Covers parts as well as the tree: when two components share a part, their copies share one
    // copy of it.
    SetReference(reference, copy->second);
    return;
  }
  const TypeInfo* type = FindType(*object);
  // These keep the reference as it is, so a copy still points to the same asset, or to the same
  // object outside of the tree. So does a type that can't be made.
  if (!type || !type->make || type->Is<Asset>() || type->Is<Component>() || type->Is<SceneObject>()) return;
  auto copy = parts_.emplace_back(type->make());
  // Noted before its fields are copied: a part that refers back to itself, directly or through
  // others, finds this entry instead of being copied without end.
  copies_[object] = &*copy;
  SetReference(reference, &*copy);
  CopyFields(PlaceOf(*object), *copy);
}

Ref<SceneObject> Instantiate(const Ref<SceneObject>& source, Transform* parent, bool keepWorldPose) {
  source->RequireAlive();
  TreeCopy copy(*source);
  copy.Root()->Enter(source->transform(), parent, keepWorldPose);
  return copy.Root();
}

Ref<Component> InstantiateComponent(const Ref<Component>& source, Transform* parent, bool keepWorldPose) {
  SceneObject& object = source->sceneObject();
  TreeCopy copy(object);
  // The source belongs to the tree that was just copied, so it has an entry. It is looked up
  // before Enter and held by a Ref, as the map has plain pointers only.
  Ref<Component> component = static_cast<Component*>(copy.CopyOf(*source));
  copy.Root()->Enter(object.transform(), parent, keepWorldPose);
  return component;
}

/// A copy takes its place in the scene. Without a parent it stands where its source is seen.
void SceneObject::Enter(const Transform& source, Transform* parent, bool keepWorldPose) {
  bool worldPose = keepWorldPose || !parent;
  // A source without a parent needs nothing here, as its local place is its place in the world.
  // Otherwise the world pose is set while the copy has no parent: with a source at x = 1 under an
  // unturned, unscaled parent at x = 10, the copy goes to x = 11 before MoveTo is told to keep it.
  if (worldPose && source.Parent()) {
    transform_->SetPose(source.Position(), source.Rotation());
    transform_->SetLocalScale(source.Scale());
  }
  transform_->MoveTo(parent, parent ? nullptr : &Scene::Active(), worldPose);
}

}  // namespace engine
