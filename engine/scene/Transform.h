// Where a scene object stands, and who its children are.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {

class Scene;

/// Position, rotation and scale, own (to the parent) and in the world. Every scene object has one.
class Transform : public Component {
 public:
  Vec3 LocalPosition() const { return position_; }
  Quat LocalRotation() const { return rotation_; }
  Vec3 LocalScale() const { return scale_; }
  void SetLocalPosition(Vec3 position);
  void SetLocalRotation(Quat rotation);
  void SetLocalScale(Vec3 scale);
  Vec3 LocalEuler() const { return EulerOf(rotation_); }
  void SetLocalEuler(Vec3 degrees) { SetLocalRotation(Euler(degrees)); }

  Vec3 Position() const { return Vec3(ToWorld()[3]); }
  Quat Rotation() const;
  engine::Pose Pose() const { return {Position(), Rotation()}; }
  Vec3 Scale() const;  // exact only without rotated parents of uneven scale
  void SetPosition(Vec3 position);
  void SetRotation(Quat rotation);
  void SetPose(Vec3 position, Quat rotation);
  Vec3 EulerAngles() const { return EulerOf(Rotation()); }
  void SetEulerAngles(Vec3 degrees) { SetRotation(Euler(degrees)); }

  Vec3 Forward() const { return Rotation() * engine::forward; }
  Vec3 Up() const { return Rotation() * engine::up; }
  Vec3 Right() const { return Rotation() * engine::right; }
  void Translate(Vec3 by, bool inWorld = false);
  void Turn(Quat by, bool inWorld = false);
  void Rotate(Vec3 degrees, bool inWorld = false) { Turn(Euler(degrees), inWorld); }
  void TurnAround(Vec3 point, Quat by);
  void RotateAround(Vec3 point, Vec3 axis, float degrees) { TurnAround(point, AngleAxis(degrees, axis)); }
  void LookAt(Vec3 point, Vec3 up = engine::up) { SetRotation(LookRotation(point - Position(), up)); }

  const Mat4& ToWorld() const {  // own space to the world
    if (stale_) Refresh();
    return toWorld_;
  }
  Mat4 ToLocal() const;  // along an axis of scale 0 everything lies at 0
  Vec3 PointToWorld(Vec3 local) const;
  Vec3 PointToLocal(Vec3 world) const;
  Vec3 DirectionToWorld(Vec3 local) const;  // turned only
  Vec3 DirectionToLocal(Vec3 world) const;
  Vec3 VectorToWorld(Vec3 local) const;  // turned and scaled
  Vec3 VectorToLocal(Vec3 world) const;

  Transform* Parent() const { return parent_; }
  /// Moves the object with its children, null: to the root of its scene. `keepWorldPose` leaves it where it
  /// is seen.
  void SetParent(Transform* parent, bool keepWorldPose = true);
  int ChildCount() const { return int(children_.size()); }
  Transform& Child(int index) const;
  /// Copy the list where the loop adds, moves or destroys children at once.
  const std::vector<Ref<SceneObject>>& Children() const { return children_; }
  int SiblingIndex() const;
  void SetSiblingIndex(int index);  // beyond the last: the last
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling();
  bool IsChildOf(const Transform& other) const;  // itself included
  Transform& Root() const;
  /// By path, "Top/Level"; null when there is none.
  Transform* Find(std::string_view path) const;
  /// At any depth, and the path may leave out what lies between: "Card/Amount". The nearest counts.
  Transform* FindBelow(std::string_view path) const;

  /// Another number whenever the pose in the world may have changed, by a parent's move too: keep the last
  /// one to notice.
  uint32_t Version() const {
    if (stale_) Refresh();
    return version_;
  }

 protected:
  void Moved();
  virtual void LocalPositionSet() {}
  /// A rectangle's place follows from its parent's.
  virtual void FollowParent() {}
  /// Of another transform of its kind, as far as it is its own.
  virtual void TakePlace(const Transform& other);

  Vec3 position_{0};
  Quat rotation_ = noTurn;
  Vec3 scale_{1};

 private:
  friend class Destruction;
  friend class RectTransform;
  friend class Scene;
  friend class ContentReader;
  friend class SceneObject;
  friend class SmoothMotion;
  friend class TreeCopy;
  void Refresh() const;
  void ShowAt(Vec3 position, Quat rotation);  // own ones; nobody is told
  void RefreshBelow() const;
  void Adopt(const Ref<SceneObject>& child);        // while both are being built, so nobody has to hear of it
  std::vector<Ref<SceneObject>>* Siblings() const;  // null at the root of a template
  void MoveTo(Transform* parent, Scene* scene, bool keepWorldPose);

  Transform* parent_ = nullptr;
  std::vector<Ref<SceneObject>> children_;
  // Kept until somebody asks. Below a stale one all are stale, so that a further move needn't tell them
  // again.
  mutable bool stale_ = true;
  mutable uint32_t version_ = 0;
  mutable Quat worldRotation_ = noTurn;
  mutable Mat4 toWorld_{1};
  REFLECTED(Transform);
};

}  // namespace engine
