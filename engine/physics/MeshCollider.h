#pragma once

#include <cstdint>
#include <vector>

#include "engine/physics/Collider.h"

namespace engine {

/// Triangles that others drive on or bump into: roads, walls, rocks. It is hollow, and only a kinematic body
/// can carry it.
class MeshCollider final : public Collider {
 public:
  /// Three indices a triangle. The points are in the object's own space.
  void SetMesh(std::vector<Vec3> vertices, std::vector<uint32_t> indices);
  const std::vector<Vec3>& Vertices() const { return vertices_; }
  const std::vector<uint32_t>& Indices() const { return indices_; }
  Vec3 ClosestPoint(Vec3 point) const override;

 private:
  std::vector<Vec3> vertices_;
  std::vector<uint32_t> indices_;
  REFLECTED(MeshCollider);
};

}  // namespace engine
