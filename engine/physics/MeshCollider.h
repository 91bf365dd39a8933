#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/physics/Collider.h"

namespace engine {

/// Triangles that others drive on or bump into: roads, walls, rocks. It is hollow, and no body that moves
/// freely can carry it.
class MeshCollider final : public Collider {
 public:
  MeshCollider();
  ~MeshCollider() override;

  /// Three indices a triangle; RangeError for one beyond the vertices, which are in the object's own space.
  void SetMesh(std::vector<Vec3> vertices, std::vector<uint32_t> indices);
  /// So that a fault of content is told where it stands, and no physics step meets it.
  void AfterRead() { SetMesh(std::exchange(vertices_, {}), std::exchange(indices_, {})); }
  const std::vector<Vec3>& Vertices() const { return vertices_; }
  const std::vector<uint32_t>& Indices() const { return indices_; }

 private:
  ColliderShape MakeShape() const override;

  std::vector<Vec3> vertices_;
  std::vector<uint32_t> indices_;
  mutable std::unique_ptr<TriangleMesh> mesh_;  // of these, in that size
  mutable Vec3 scale_{1};
  REFLECTED(MeshCollider);
};

}  // namespace engine
