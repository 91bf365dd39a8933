/*
 * Keeps an object's pose relative to its parent, and its place in the tree. Setters change the
 * local values and call Moved, which marks the cached world matrix and rotation as stale here and
 * below; Refresh computes them again when they are next read. World setters convert into the
 * parent's space and go through the local ones. MoveTo changes the parent of an object in use: it
 * keeps parent_, the object's scene_ and the list of siblings in step, and only then lets
 * callbacks run.
 */
#include "engine/scene/Transform.h"

#include <algorithm>

#include "engine/scene/Callbacks.h"
#include "engine/scene/Scene.h"

namespace engine {

// ---- The pose ----

void Transform::Moved() {
  // What is stale has only stale transforms below it, because refreshing a child refreshes its
  // parents first. So the walk can end here, and several changes between two reads note
  // PoseChanged once.
  if (stale_) return;
  stale_ = true;
  if (sceneObject_) Callbacks::NoteAll<&Component::PoseChanged>(*sceneObject_);
  for (const Ref<SceneObject>& child : children_) child->transform().Moved();
}

void Transform::Refresh() const {
  if (!sceneObject_) RequireAlive();
  toWorld_ = glm::mat4_cast(rotation_);
  // Scaling the columns of the rotation applies the scale first, then the turn, then the position.
  toWorld_[0] *= scale_.x;
  toWorld_[1] *= scale_.y;
  toWorld_[2] *= scale_.z;
  toWorld_[3] = Vec4(position_, 1);
  worldRotation_ = rotation_;
  if (parent_) {
    toWorld_ = parent_->ToWorld() * toWorld_;
    // Relies on the order: the parent's worldRotation_ is read directly, after ToWorld has brought
    // it up to date.
    worldRotation_ = parent_->worldRotation_ * rotation_;
  }
  stale_ = false;
  ++version_;
}

// Goes round Moved and LocalPositionSet: no PoseChanged is noted, and a rectangle keeps its
// anchored position. As nothing is marked stale, everything below has to be refreshed at once.
void Transform::ShowAt(Vec3 position, Quat rotation) {
  position_ = position;
  rotation_ = rotation;
  RefreshBelow();
}
void Transform::RefreshBelow() const {
  Refresh();
  for (const Ref<SceneObject>& child : children_) child->transform().RefreshBelow();
}

void Transform::SetLocalPosition(Vec3 position) {
  position_ = position;
  // Runs with the new position_ in place, so that a RectTransform can derive its anchored position
  // from it.
  LocalPositionSet();
  Moved();
}
void Transform::SetLocalRotation(Quat rotation) {
  rotation_ = rotation;
  Moved();
}
void Transform::SetLocalScale(Vec3 scale) {
  scale_ = scale;
  Moved();
}

Quat Transform::Rotation() const {
  if (stale_) Refresh();
  return worldRotation_;
}

Vec3 Transform::Scale() const {
  // Turning the world matrix back leaves the scale on the diagonal. Shear, from a turned child in
  // an unevenly scaled parent, lies off the diagonal and is dropped.
  Mat4 unturned = glm::mat4_cast(glm::conjugate(Rotation())) * ToWorld();
  return {unturned[0][0], unturned[1][1], unturned[2][2]};
}

void Transform::SetPosition(Vec3 position) {
  SetLocalPosition(parent_ ? parent_->PointToLocal(position) : position);
}
void Transform::SetRotation(Quat rotation) {
  // Takes the parent's turn off: a parent at 90 degrees and a wanted 120 about the same axis leave
  // 30.
  SetLocalRotation(parent_ ? glm::conjugate(parent_->Rotation()) * rotation : rotation);
}
void Transform::SetPose(Vec3 position, Quat rotation) {
  SetPosition(position);
  SetRotation(rotation);
}

void Transform::Translate(Vec3 by, bool inWorld) {
  // Only turned, not scaled: a step of 1 along an own axis is 1 in the world whatever the scale.
  SetPosition(Position() + (inWorld ? by : DirectionToWorld(by)));
}
void Transform::Turn(Quat by, bool inWorld) {
  if (inWorld) {
    // On the left the turn is about the world's axes, on the right, as below, about the object's
    // own. Normalizing keeps rounding errors from adding up over many turns.
    SetRotation(glm::normalize(by * Rotation()));
  } else {
    SetLocalRotation(glm::normalize(rotation_ * by));
  }
}
void Transform::TurnAround(Vec3 point, Quat by) {
  // Position (3, 0, 0) turned by 90 degrees about z around (1, 0, 0): the offset (2, 0, 0) becomes
  // (0, 2, 0), and the place (1, 2, 0).
  SetPose(point + by * (Position() - point), glm::normalize(by * Rotation()));
}

Mat4 Transform::ToLocal() const {
  Mat4 toLocal = glm::mat4_cast(glm::conjugate(rotation_));
  for (int axis = 0; axis < 3; ++axis) {
    // An axis scaled to zero has no inverse; 0 flattens it instead of bringing infinities into the
    // matrix.
    float inverse = scale_[axis] == 0 ? 0 : 1 / scale_[axis];
    for (int column = 0; column < 3; ++column) toLocal[column][axis] *= inverse;
  }
  // Needs the last column still untouched, so that the product holds just the turned and scaled
  // negative position.
  toLocal[3] = toLocal * Vec4(-position_, 1);
  return parent_ ? toLocal * parent_->ToLocal() : toLocal;
}

Vec3 Transform::PointToWorld(Vec3 local) const { return ToWorld() * Vec4(local, 1); }
/// Asked for all the time, and so without a matrix.
Vec3 Transform::PointToLocal(Vec3 world) const {
  // Undoes the outermost parent first, then each level down to this one.
  if (parent_) world = parent_->PointToLocal(world);
  Vec3 local = glm::conjugate(rotation_) * (world - position_);
  if (scale_ == Vec3(1)) return local;
  for (int axis = 0; axis < 3; ++axis) local[axis] = scale_[axis] == 0 ? 0 : local[axis] / scale_[axis];
  return local;
}
Vec3 Transform::DirectionToWorld(Vec3 local) const { return Rotation() * local; }
Vec3 Transform::DirectionToLocal(Vec3 world) const { return glm::conjugate(Rotation()) * world; }
// The 0 as fourth component leaves out the position, but unlike a direction a vector takes on the
// scale.
Vec3 Transform::VectorToWorld(Vec3 local) const { return ToWorld() * Vec4(local, 0); }
Vec3 Transform::VectorToLocal(Vec3 world) const { return ToLocal() * Vec4(world, 0); }

// ---- The tree ----

std::vector<Ref<SceneObject>>* Transform::Siblings() const {
  // Null for a root outside any scene, which is in no list.
  if (parent_) return &parent_->children_;
  Scene* scene = sceneObject().scene_;
  return scene ? &scene->roots_ : nullptr;
}

void Transform::SetParent(Transform* parent, bool keepWorldPose) {
  Scene* scene = parent ? nullptr : sceneObject().scene();
  // A child set free stays in the scene it was in; an object without one goes to the active scene.
  // Under a parent scene_ is null.
  MoveTo(parent, parent || scene ? scene : &Scene::Active(), keepWorldPose);
}

void Transform::MoveTo(Transform* parent, Scene* scene, bool keepWorldPose) {
  // The list of siblings may hold the last other reference, so this one keeps the object alive
  // between the lists.
  Ref<SceneObject> object(&sceneObject());
  if (parent == parent_ && scene == object->scene_) return;
  if (parent && parent->IsChildOf(*this)) {
    throw ArgumentError(object->Path() + " can't be moved below itself");
  }
  keepWorldPose = keepWorldPose && (parent || parent_);  // else it keeps it anyway
  Vec3 position, scale;
  Quat rotation;
  // Has to be read before the links change, since it is worked out through the old parent.
  if (keepWorldPose) position = Position(), rotation = Rotation(), scale = Scale();

  if (auto* siblings = Siblings()) std::erase(*siblings, object);
  parent_ = parent;
  object->scene_ = scene;
  Siblings()->push_back(object);

  Moved();
  FollowParent();
  if (keepWorldPose) {
    SetPose(position, rotation);
    Vec3 around = parent ? parent->Scale() : Vec3(1);
    // World scale 3 in a parent of scale 2 becomes 1.5. Where the parent's scale is 0 nothing can
    // restore it, and the old value is kept.
    for (int axis = 0; axis < 3; ++axis)
      scale_[axis] = around[axis] == 0 ? scale[axis] : scale[axis] / around[axis];
    Moved();
  }
  object->TellOfParents();
  object->UpdateActivity();
}

// Only links the two: the child is taken from no other list, nothing is marked stale and no
// callback runs.
void Transform::Adopt(const Ref<SceneObject>& child) {
  child->transform_->parent_ = this;
  children_.push_back(child);
}

void Transform::TakePlace(const Transform& other) {
  position_ = other.position_;
  rotation_ = other.rotation_;
  scale_ = other.scale_;
}

// A negative index becomes a huge one in the cast, so at() throws for it too.
Transform& Transform::Child(int index) const { return children_.at(size_t(index))->transform(); }

int Transform::SiblingIndex() const {
  auto* siblings = Siblings();
  return siblings ? int(std::ranges::find(*siblings, Ref<SceneObject>(&sceneObject())) - siblings->begin())
                  : 0;
}

void Transform::SetSiblingIndex(int index) {
  auto* siblings = Siblings();
  if (!siblings) return;
  auto from = siblings->begin() + SiblingIndex();
  auto to = siblings->begin() + std::clamp(index, 0, int(siblings->size()) - 1);
  if (from == to) return;
  if (from < to) {
    // Shifts those between by one and keeps their order: in A B C D, moving A to 2 gives B C A D,
    // and moving D to 1 gives A D B C.
    std::rotate(from, from + 1, to + 1);
  } else {
    std::rotate(to, from, from + 1);
  }
}

// The clamp in SetSiblingIndex brings this down to the last index.
void Transform::SetAsLastSibling() { SetSiblingIndex(std::numeric_limits<int>::max()); }

bool Transform::IsChildOf(const Transform& other) const {
  return this == &other || (parent_ && parent_->IsChildOf(other));
}

Transform& Transform::Root() const { return parent_ ? parent_->Root() : const_cast<Transform&>(*this); }

// Each part of the path must name a direct child of the one before: "Top/Level" doesn't find a
// Level that lies deeper below Top.
Transform* Transform::Find(std::string_view path) const {
  std::string_view name = path.substr(0, path.find('/'));
  for (const Ref<SceneObject>& child : children_) {
    if (child->Name() != name) continue;
    if (name.size() == path.size()) return &child->transform();
    // A later child of the same name may be the one that has the rest.
    if (Transform* found = child->transform().Find(path.substr(name.size() + 1))) return found;
  }
  return nullptr;
}

Transform* Transform::FindBelow(std::string_view path) const {
  std::string_view name = path.substr(0, path.find('/'));
  // Level by level, so that the nearest counts.
  std::vector<const Transform*> level{this};
  while (!level.empty()) {
    std::vector<const Transform*> next;
    for (const Transform* parent : level) {
      for (const Ref<SceneObject>& child : parent->children_) next.push_back(&child->transform());
    }
    for (const Transform* child : next) {
      if (child->Name() != name) continue;
      if (name.size() == path.size()) return const_cast<Transform*>(child);
      // The rest may lie at any depth below the match as well, unlike in Find. If it isn't there,
      // the next match is tried.
      if (Transform* found = child->FindBelow(path.substr(name.size() + 1))) return found;
    }
    level = std::move(next);
  }
  return nullptr;
}

REFLECT(Transform) {
  BASE(Component);
  type.Property<&Transform::LocalPosition, &Transform::SetLocalPosition>("position");
  type.Property<&Transform::LocalEuler, &Transform::SetLocalEuler>("rotation");
  type.Property<&Transform::LocalScale, &Transform::SetLocalScale>("scale");
}

}  // namespace engine
