/*
 * Gathers corners and triangle indices in two growing lists, then hands both to a mesh in one go.
 * Quads and copied meshes can be mixed, because each addition counts its indices from the corners
 * already there.
 */
#include "engine/render/Quads.h"

namespace engine {

void Quads::Add(Vec3 centre, Vec3 right, Vec3 up, Color color, float glow) {
  AddBand({centre - right - up, centre + right - up, centre + right + up, centre - right + up}, color, color,
          1, 0, glow);
}

void Quads::AddBand(const Vec3 (&corners)[4], Color begin, Color end, float from, float to, float glow) {
  uint32_t first = uint32_t(vertices_.size());
  const Vec2 uvs[4] = {{0, from}, {1, from}, {1, to}, {0, to}};
  for (int i = 0; i < 4; ++i) {
    Vertex vertex;
    vertex.position = corners[i];
    vertex.SetColor(i < 2 ? begin : end);
    // Held to 0 to 1, then cut to a byte: 0.5 gives 127.
    vertex.material[0] = uint8_t(std::clamp(glow, 0.f, 1.f) * 255);
    vertex.uv = uvs[i];
    vertices_.push_back(vertex);
  }
  // Two triangles share the diagonal from corner 0 to corner 2. A second quad begins at 4 and
  // gives 4 5 6, 4 6 7.
  indices_.insert(indices_.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void Quads::AddMesh(const Mesh& mesh, Vec3 place, Quat turn, float size, Color color) {
  uint32_t first = uint32_t(vertices_.size());
  for (Vertex vertex : mesh.Vertices()) {
    Vec3 normal = turn * Vec3(vertex.normal[0], vertex.normal[1], vertex.normal[2]);
    vertex.position = place + turn * (vertex.position * size);
    vertex.SetNormal(normal / 127.f);
    const float tint[4] = {color.r, color.g, color.b, color.a};
    // The tint multiplies the mesh's own colour, so it can darken but never brighten.
    for (int i = 0; i < 4; ++i) vertex.color[i] = uint8_t(vertex.color[i] * std::clamp(tint[i], 0.f, 1.f));
    vertices_.push_back(vertex);
  }
  for (int part = 0; part < mesh.PartCount(); ++part)
    for (uint32_t index : mesh.Indices(part)) indices_.push_back(first + index);
}

void Quads::MoveTo(Mesh& mesh) { mesh.Set(std::move(vertices_), std::move(indices_)); }

}  // namespace engine
