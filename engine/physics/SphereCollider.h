#pragma once

#include "engine/physics/Collider.h"

namespace engine {

class SphereCollider final : public Collider {
 public:
  /// In the object's own space. The radius grows with the largest scale of the object.
  Vec3 Center() const { return center_; }
  void SetCenter(Vec3 center);
  float Radius() const { return radius_; }
  void SetRadius(float radius);

 private:
  ColliderShape MakeShape() const override;

  Vec3 center_{0};
  float radius_ = 0.5f;
  REFLECTED(SphereCollider);
};

}  // namespace engine
