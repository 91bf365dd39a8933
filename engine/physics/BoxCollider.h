#pragma once

#include "engine/physics/Collider.h"

namespace engine {

class BoxCollider final : public Collider {
 public:
  /// In the object's own space, as is the size: whole edges, in metres.
  Vec3 Center() const { return center_; }
  void SetCenter(Vec3 center);
  Vec3 Size() const { return size_; }
  void SetSize(Vec3 size);

 private:
  ColliderShape MakeShape() const override;

  Vec3 center_{0}, size_{1};
  REFLECTED(BoxCollider);
};

}  // namespace engine
