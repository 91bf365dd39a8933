/*
 * Describes a box that turns and scales with its object, and reports each change of form through
 * Reshaped.
 */
#include "engine/physics/BoxCollider.h"

#include "engine/scene/Transform.h"

namespace engine {

void BoxCollider::SetCenter(Vec3 center) {
  center_ = center;
  Reshaped();
}
void BoxCollider::SetSize(Vec3 size) {
  size_ = size;
  Reshaped();
}

ColliderShape BoxCollider::MakeShape() const {
  const Transform& at = transform();
  // Size 2 at scale -3 gives a half of 3; mirroring mustn't make it negative.
  return ColliderShape::Box({at.PointToWorld(center_), Stand::Of(at).axes},
                            glm::abs(size_ * at.Scale()) * 0.5f);
}

REFLECT(BoxCollider) {
  BASE(Collider);
  FIELD(center_).Named("center");
  FIELD(size_).Named("size");
}

}  // namespace engine
