/*
 * Keeps the triangles of a collider and builds from them the mesh that its shape points to, again
 * whenever the scale differs.
 */
#include "engine/physics/MeshCollider.h"

#include "engine/physics/TriangleMesh.h"
#include "engine/scene/Transform.h"

namespace engine {

MeshCollider::MeshCollider() = default;
MeshCollider::~MeshCollider() = default;

void MeshCollider::SetMesh(std::vector<Vec3> vertices, std::vector<uint32_t> indices) {
  // Built before anything is replaced: when it throws, the members keep what they had.
  auto mesh = std::make_unique<TriangleMesh>(vertices, indices, scale_);
  vertices_ = std::move(vertices);
  indices_ = std::move(indices);
  mesh_ = std::move(mesh);
  Reshaped();
}

ColliderShape MeshCollider::MakeShape() const {
  // A Stand has no scale, so the size has to be in the triangles themselves.
  const Vec3 scale = transform().Scale();
  if (!mesh_ || !Same(scale, scale_)) {
    mesh_ = std::make_unique<TriangleMesh>(vertices_, indices_, scale);
    scale_ = scale;
  }
  return ColliderShape::Mesh(Stand::Of(transform()), *mesh_);
}

REFLECT(MeshCollider) {
  BASE(Collider);
  FIELD(vertices_).Named("vertices");
  FIELD(indices_).Named("indices");
}

}  // namespace engine
