/*
 * Works out a rectangle's local position and size from its anchors, pivot, anchored position and
 * size delta, measured against the parent's current size. The setters store these inputs and call
 * FollowParent, which derives position_ and size_ and passes a new size or pivot on to the
 * children before it returns. The other way round, LocalPositionSet turns a position that was set
 * directly back into an anchored one. Under no parent, or one without a rectangle, the parent's
 * size and the anchor point count as zero.
 */
#include "engine/scene/RectTransform.h"

#include "engine/scene/SceneObject.h"

namespace engine {

void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
  anchorMin_ = min;
  anchorMax_ = max;
  FollowParent();
}
void RectTransform::SetPivot(Vec2 pivot) {
  pivot_ = pivot;
  FollowParent();
}
void RectTransform::SetAnchoredPosition(Vec2 position) {
  anchoredPosition_ = position;
  FollowParent();
}
void RectTransform::SetSizeDelta(Vec2 size) {
  sizeDelta_ = size;
  FollowParent();
}
void RectTransform::SetOffsets(Vec2 min, Vec2 max) {
  // Solves OffsetMin and OffsetMax for the stored values: offsets 10 and -20 with pivot 0.5 give a
  // size delta of -30 and an anchored position of 10 - 15 = -5.
  sizeDelta_ = max - min;
  anchoredPosition_ = min + sizeDelta_ * pivot_;
  FollowParent();
}
void RectTransform::SetSize(int axis, float size) {
  // Takes off what the anchors span already: size 50 in a parent 200 wide, with anchors 0 and 0.5,
  // needs a delta of 50 - 100 = -50. The anchors stay, so the size still changes with the
  // parent's.
  sizeDelta_[axis] = size - ParentSize()[axis] * (anchorMax_ - anchorMin_)[axis];
  FollowParent();
}
void RectTransform::SetSize(Vec2 size) {
  sizeDelta_ = size - ParentSize() * (anchorMax_ - anchorMin_);
  FollowParent();
}

Vec2 RectTransform::ParentSize() const {
  auto* parent = QuickCast<const RectTransform>(Parent());
  return parent ? parent->size_ : Vec2(0);
}

Vec2 RectTransform::AnchorPoint() const {
  auto* parent = QuickCast<const RectTransform>(Parent());
  // Positions count from the parent's pivot, hence the subtraction: parent 200 wide with pivot
  // 0.5, anchors 0 and 1, own pivot 0.25 give 200 * (0.25 - 0.5) = -50.
  return parent ? parent->size_ * (glm::mix(anchorMin_, anchorMax_, pivot_) - parent->pivot_) : Vec2(0);
}

void RectTransform::FollowParent() {
  Vec2 place = AnchorPoint() + anchoredPosition_;
  if (place != Vec2(position_)) {
    position_ = Vec3(place, position_.z);
    Moved();
  }
  Vec2 size = ParentSize() * (anchorMax_ - anchorMin_) + sizeDelta_;
  // Children depend on this size and pivot, not on this position, so a mere move ends here.
  // placedPivot_ is the pivot they were last placed by; without it a new pivot at the same size
  // would not reach them.
  if (size == size_ && pivot_ == placedPivot_) return;
  size_ = size;
  placedPivot_ = pivot_;
  for (const Ref<SceneObject>& child : Children()) child->transform().FollowParent();
}

// Without this the next FollowParent would put the rectangle back to its old anchored position.
void RectTransform::LocalPositionSet() { anchoredPosition_ = Vec2(position_) - AnchorPoint(); }

void RectTransform::TakePlace(const Transform& other) {
  Transform::TakePlace(other);
  // The cast is unchecked: other must be a RectTransform as well. The derived size_ is copied
  // along with the inputs.
  const auto& rect = static_cast<const RectTransform&>(other);
  anchorMin_ = rect.anchorMin_, anchorMax_ = rect.anchorMax_;
  pivot_ = placedPivot_ = rect.pivot_;
  anchoredPosition_ = rect.anchoredPosition_;
  sizeDelta_ = rect.sizeDelta_;
  size_ = rect.size_;
}

engine::Rect RectTransform::Rect() const {
  Vec2 min = -size_ * pivot_;
  return {min.x, min.y, size_.x, size_.y};
}

std::array<Vec3, 4> RectTransform::WorldCorners() const {
  engine::Rect rect = Rect();
  Vec2 min = rect.Min(), max = rect.Max();
  return {PointToWorld(Vec3(min, 0)), PointToWorld({min.x, max.y, 0}), PointToWorld(Vec3(max, 0)),
          PointToWorld({max.x, min.y, 0})};
}

engine::Rect RectTransform::WorldRect() const {
  auto corners = WorldCorners();
  Vec2 min = corners[0], max = corners[0];
  // Takes in all four corners, since in a turned rectangle any of them may be the lowest or the
  // leftmost.
  for (Vec2 corner : corners) min = glm::min(min, corner), max = glm::max(max, corner);
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

REFLECT(RectTransform) {
  BASE(Transform);
  type.Property<&RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>("anchoredPosition");
  type.Property<&RectTransform::SizeDelta, &RectTransform::SetSizeDelta>("size");
  type.Property<&RectTransform::Pivot, &RectTransform::SetPivot>("pivot");
}

}  // namespace engine
