// Builds the meshes that change with every picture.
#pragma once

#include "engine/render/Mesh.h"

namespace engine {

class Quads {
 public:
  /// From the middle to the sides; the texture's top lies along `up`.
  void Add(Vec3 centre, Vec3 right, Vec3 up, Color color, float glow = 0);
  /// A band through two cross-sections. `from` and `to` are shares of the texture's height.
  void AddBand(const Vec3 (&corners)[4], Color begin, Color end, float from, float to, float glow);
  void AddMesh(const Mesh& mesh, Vec3 place, Quat turn, float size, Color color);
  void MoveTo(Mesh& mesh);

 private:
  std::vector<Vertex> vertices_;
  std::vector<uint32_t> indices_;
};

}  // namespace engine
