/*
 * Places a sphere in the world from its object's transform, and calls Reshaped after each change
 * of centre or radius.
 */
#include "engine/physics/SphereCollider.h"

#include "engine/scene/Transform.h"

namespace engine {

void SphereCollider::SetCenter(Vec3 center) {
  center_ = center;
  Reshaped();
}
void SphereCollider::SetRadius(float radius) {
  radius_ = radius;
  Reshaped();
}

ColliderShape SphereCollider::MakeShape() const {
  // A mirrored object has a negative scale: (1, -3, 2) makes a radius of 0.5 into 1.5.
  const Vec3 scale = glm::abs(transform().Scale());
  return ColliderShape::Sphere(transform().PointToWorld(center_),
                               radius_ * std::max(scale.x, std::max(scale.y, scale.z)));
}

REFLECT(SphereCollider) {
  BASE(Collider);
  FIELD(center_).Named("center");
  FIELD(radius_).Named("radius");
}

}  // namespace engine
