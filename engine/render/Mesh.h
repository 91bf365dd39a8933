// The triangles of a model.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Maths.h"

namespace engine {

class GpuMesh;

/// 32 bytes, as the graphics card reads it.
struct Vertex {
  Vec3 position{0};
  int8_t normal[4]{0, 127, 0, 0};
  uint8_t color[4]{255, 255, 255, 255};  // as the eye sees it; alpha: how much of the sky's light arrives
  uint8_t material[4]{0, 0, 0, 0};       // glow, gloss, share of white in the material's colour
  Vec2 uv{0};

  void SetNormal(Vec3 normal);
  void SetColor(Color colour);
};

/// Triangles face whoever sees their corners counter-clockwise. A part has its own material.
class Mesh : public Asset {
 public:
  Mesh();
  ~Mesh() override;

  // Both are empty of a final one that was seen.
  const std::vector<Vertex>& Vertices() const { return vertices_; }
  const std::vector<uint32_t>& Indices(int part = 0) const { return parts_.at(part); }
  int PartCount() const { return int(parts_.size()); }
  int VertexCount() const { return vertexCount_; }
  int TriangleCount() const { return triangleCount_; }

  /// Replaces all. The indices of a part name vertices, three a triangle; RangeError for one that isn't
  /// there.
  void Set(std::vector<Vertex> vertices, std::vector<std::vector<uint32_t>> parts);
  void Set(std::vector<Vertex> vertices, std::vector<uint32_t> indices);
  /// The same number of vertices, moved or coloured anew.
  void SetVertices(std::vector<Vertex> vertices);
  void Clear();
  /// It won't change any more, so its triangles go once the graphics card has them.
  void SetFinal() { isFinal_ = true; }

  const Bounds& LocalBounds() const { return bounds_; }
  const Bounds& PartBounds(int part) const { return partBounds_[part]; }

  uint32_t Version() const { return version_; }  // grows with each change
  GpuMesh* Gpu() const { return gpu_.get(); }

 private:
  friend class GpuMesh;
  mutable std::vector<Vertex> vertices_;
  mutable std::vector<std::vector<uint32_t>> parts_;
  int vertexCount_ = 0, triangleCount_ = 0;
  bool isFinal_ = false;
  Bounds bounds_;
  std::vector<Bounds> partBounds_;
  mutable uint32_t version_ = 1;
  mutable std::unique_ptr<GpuMesh> gpu_;
  REFLECTED(Mesh);
};

}  // namespace engine
