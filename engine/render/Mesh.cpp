/*
 * Packs normals and colours into the bytes of a vertex, and checks and keeps a mesh's triangles
 * with their bounds. Clear and both forms of Set end in SetVertices, which measures every part
 * anew and raises the version.
 */
#include "engine/render/Mesh.h"

#include "engine/render/gl/Gpu.h"

namespace engine {

REFLECT(Mesh) { BASE(Asset); }

void Vertex::SetNormal(Vec3 n) {
  for (int i = 0; i < 3; ++i) normal[i] = int8_t(std::lrint(std::clamp(n[i], -1.f, 1.f) * 127));
}

void Vertex::SetColor(Color c) {
  const float parts[4] = {c.r, c.g, c.b, c.a};
  for (int i = 0; i < 4; ++i) color[i] = uint8_t(std::clamp(parts[i], 0.f, 1.f) * 255 + .5f);
}

// Both are defined here because the unique_ptr member needs the full type of GpuMesh, which the
// header only declares.
Mesh::Mesh() = default;
Mesh::~Mesh() = default;

// Everything is checked before anything is changed, so an error leaves the old mesh as it was.
void Mesh::Set(std::vector<Vertex> vertices, std::vector<std::vector<uint32_t>> parts) {
  size_t triangles = 0;
  for (const auto& part : parts) {
    triangles += part.size() / 3;
    if (part.size() % 3) throw ArgumentError("A triangle of the mesh lacks a corner.");
    for (uint32_t index : part) {
      if (index >= vertices.size()) {
        throw RangeError("The mesh has no vertex " + std::to_string(index) + " of " +
                         std::to_string(vertices.size()) + ".");
      }
    }
  }
  parts_ = std::move(parts);
  triangleCount_ = int(triangles);
  vertexCount_ = int(vertices.size());
  // SetVertices takes only as many vertices as are held already, so the new number is set first.
  vertices_.resize(vertices.size());
  SetVertices(std::move(vertices));
}

void Mesh::Set(std::vector<Vertex> vertices, std::vector<uint32_t> indices) {
  std::vector<std::vector<uint32_t>> parts;
  parts.push_back(std::move(indices));
  Set(std::move(vertices), std::move(parts));
}

void Mesh::SetVertices(std::vector<Vertex> vertices) {
  if (vertices.size() != vertices_.size()) throw ArgumentError("The mesh has another number of vertices.");
  vertices_ = std::move(vertices);
  partBounds_.clear();
  bounds_ = {};
  for (const auto& part : parts_) {
    // Starting from the infinities, the first vertex sets both ends.
    Vec3 low(INFINITY), high(-INFINITY);
    for (uint32_t index : part)
      low = glm::min(low, vertices_[index].position), high = glm::max(high, vertices_[index].position);
    partBounds_.push_back(part.empty() ? Bounds() : Bounds{(low + high) * .5f, (high - low) * .5f});
    if (partBounds_.size() == 1) bounds_ = partBounds_[0];
    if (!part.empty()) bounds_.Encapsulate(partBounds_.back());
  }
  ++version_;
}

void Mesh::Clear() { Set({}, std::vector<std::vector<uint32_t>>()); }

}  // namespace engine
