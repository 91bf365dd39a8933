/*
 * Breaks shapes down into triangles and turns the collected triangles into a mesh with shared
 * vertices. The solid bodies go through Triangle and Quad, which choose the winding from a point
 * behind the surface, and every face ends in Add. Add stores the paint, occlusion and part of that
 * moment, so these and the place must be set before a shape is drawn, and later changes leave
 * earlier faces alone. Build only reads the list, so more shapes can follow it.
 */
#include "tools/models/MeshBuilder.h"

#include <string>
#include <unordered_map>

namespace models {

void MeshBuilder::Paint(Vec3 color, float glow, float gloss) {
  color_ = color;
  glow_ = glow;
  gloss_ = gloss;
  upwards_ = false;
}

// Paint clears upwards_, so the flag is set after it. Glow and gloss fall back to 0; SetGloss can
// follow. The two heights must differ, as CornerAt divides by their distance.
void MeshBuilder::PaintUpwards(uint32_t low, uint32_t high, float fromHeight, float toHeight) {
  Paint(high);
  lowColor_ = Rgb(low);
  lowHeight_ = fromHeight;
  highHeight_ = toHeight;
  upwards_ = true;
}

// Takes the height before place is applied, so the run of colour moves and turns with the shape.
// With heights 0 and .9, a corner at y = .45 gets an even mix; above .9 it keeps the high colour.
MeshBuilder::Corner MeshBuilder::CornerAt(Vec3 local) const {
  float up = upwards_ ? Clamp((local.y - lowHeight_) / (highHeight_ - lowHeight_), 0, 1) : 1;
  return {Point(place, local), Mix(upwards_ ? lowColor_ : color_, color_, up), swatch};
}

// The cross product is twice as long as the triangle's area, which Build later uses as a weight.
// Triangles with next to no area are dropped, so shapes may let corners coincide and Build can
// normalize every normal that is left.
void MeshBuilder::Add(const Corner& a, const Corner& b, const Corner& c) {
  Vec3 normal = cross(c.position - a.position, b.position - a.position);
  if (dot(normal, normal) > 1e-12f)
    triangles_.push_back({{a, b, c}, normal, occlusion, glow_, gloss_, bleached, part});
}

// The side is settled in local space, before place is applied. A place that mirrors would
// therefore turn the faces inwards.
void MeshBuilder::Triangle(Vec3 a, Vec3 b, Vec3 c, Vec3 inside) {
  if (dot(cross(c - a, b - a), a - inside) < 0) std::swap(b, c);
  Add(CornerAt(a), CornerAt(b), CornerAt(c));
}

// Adds up the normals of both halves, so that a bent quad is judged as a whole. Swapping b and d
// reverses the winding but leaves the diagonal from a to c.
void MeshBuilder::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Vec3 inside) {
  Vec3 normal = cross(c - a, b - a) + cross(d - a, c - a);
  if (dot(normal, (a + b + c + d) * .25f - inside) < 0) std::swap(b, d);
  // Cutting a bent quad along its shorter diagonal keeps round bodies round.
  if (glm::length(a - c) > glm::length(b - d)) {
    // Moving all corners on by one keeps the winding just chosen, and the cut from a to c now runs
    // along the old b and d.
    Vec3 first = a;
    a = b, b = c, c = d, d = first;
  }
  Add(CornerAt(a), CornerAt(b), CornerAt(c));
  Add(CornerAt(a), CornerAt(c), CornerAt(d));
}

void MeshBuilder::TexturedQuad(const Vec3 (&corners)[4], const Vec2 (&texture)[4], Vec3 inside) {
  Corner c[4];
  for (int i = 0; i < 4; i++) {
    c[i] = CornerAt(corners[i]);
    c[i].texture = texture[i];
  }
  Vec3 normal = cross(corners[2] - corners[0], corners[1] - corners[0]);
  // Whole corners are swapped, so each keeps its texture coordinates. The normal comes from three
  // corners, which suits flat quads.
  if (dot(normal, (corners[0] + corners[2]) * .5f - inside) < 0) std::swap(c[1], c[3]);
  Add(c[0], c[1], c[2]);
  Add(c[0], c[2], c[3]);
}

// There is no inside here: the order of the corners alone decides the side. With b to the right of
// a along x and d above it along y, the quad faces -z.
void MeshBuilder::SoftQuad(Vec3 a, Vec3 b, Vec3 c, Vec3 d) {
  Corner p[4] = {CornerAt(a), CornerAt(b), CornerAt(c), CornerAt(d)};
  p[0].texture = {0, 0}, p[1].texture = {1, 0}, p[2].texture = {1, 1}, p[3].texture = {0, 1};
  Add(p[0], p[1], p[2]);
  Add(p[0], p[2], p[3]);
}

void MeshBuilder::ShadedQuad(const Vec3 (&corners)[4], const Vec3 (&colors)[4], Vec3 inside) {
  Corner c[4];
  // The colours replace the painted one, while glow and gloss still come from the last Paint.
  for (int i = 0; i < 4; i++) c[i] = {Point(place, corners[i]), colors[i], Vec2(0)};
  Vec3 normal = cross(corners[2] - corners[0], corners[1] - corners[0]);
  if (dot(normal, (corners[0] + corners[2]) * .5f - inside) < 0) std::swap(c[1], c[3]);
  Add(c[0], c[1], c[2]);
  Add(c[0], c[2], c[3]);
}

void MeshBuilder::Box(Vec3 centre, Vec3 half, int open, float taper) {
  Vec3 p[8];
  for (int i = 0; i < 8; i++) {
    // The bits of i choose the corner: 1 is right, 2 is top, 4 is the far end in z. So p[5] is
    // right, bottom and far, and taper narrows just the top four.
    float k = i & 2 ? taper : 1;
    p[i] = centre +
           Vec3{(i & 1 ? half.x : -half.x) * k, i & 2 ? half.y : -half.y, (i & 4 ? half.z : -half.z) * k};
  }
  if (!(open & NoBottom)) Quad(p[0], p[1], p[5], p[4], centre);
  if (!(open & NoTop)) Quad(p[2], p[3], p[7], p[6], centre);
  Quad(p[0], p[1], p[3], p[2], centre);
  Quad(p[4], p[5], p[7], p[6], centre);
  Quad(p[0], p[2], p[6], p[4], centre);
  Quad(p[1], p[3], p[7], p[5], centre);
}

void MeshBuilder::Beam(Vec3 from, Vec3 to, float halfWidth, float halfHeight) {
  Vec3 along = Normalize(to - from);
  // For a steep beam the cross product with the y axis would shrink towards zero and give no
  // direction, so the x axis serves instead. The ends of a beam stay open.
  Vec3 side = std::abs(along.y) > .95f ? Vec3{1, 0, 0} : Normalize(cross({0, 1, 0}, along));
  Vec3 up = cross(along, side), middle = (from + to) * .5f;
  auto corner = [&](Vec3 end, float x, float y) {
    return end + side * (x * halfWidth) + up * (y * halfHeight);
  };
  const Vec2 ring[5] = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}, {-1, -1}};
  for (int i = 0; i < 4; i++) {
    Vec2 a = ring[i], b = ring[i + 1];
    Quad(corner(from, a.x, a.y), corner(from, b.x, b.y), corner(to, b.x, b.y), corner(to, a.x, a.y), middle);
  }
}

void MeshBuilder::Slab(const std::vector<Vec2>& outline, float from, float to, Seen seen) {
  // Lies a little behind the face at from. With from 0 and to .2 it is at z = .01, so the first
  // face looks to -z and the other to +z. When both are equal, it lies at +1 and the face looks to
  // -z.
  const Vec3 inside{0, 0, from + (to > from ? .01f : to < from ? -.01f : 1)};
  for (size_t i = 0; i < outline.size(); i++) {
    const Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
    Triangle({0, 0, from}, {a, from}, {b, from}, inside);
    if (seen == OneFace) continue;
    Triangle({0, 0, to}, {a, to}, {b, to}, inside);
    if (seen == AndRim) Quad({a, from}, {b, from}, {b, to}, {a, to}, inside);
  }
}

// All rings are made before any face, so neighbouring bands share the same shaken points and no
// gaps open. An end of the profile is closed only if its radius reaches 0.
void MeshBuilder::Lathe(Vec3 centre, int sides, const std::vector<Vec2>& profile, float turn, float rough,
                        Random* random) {
  std::vector<std::vector<Vec3>> rings;
  for (Vec2 point : profile) {
    std::vector<Vec3> ring;
    for (int i = 0; i < sides; i++) {
      float angle = turn + 2 * pi * i / sides;
      float radius = point.x * (random ? 1 + random->Between(-rough, rough) : 1);
      // Points on the axis are not shaken: all corners of such a ring must stay in one place to
      // form a tip.
      float height = point.y + (random && point.x > 0 ? random->Between(-rough, rough) * point.x * .5f : 0);
      ring.push_back(centre + Vec3{std::cos(angle) * radius, height, std::sin(angle) * radius});
    }
    rings.push_back(ring);
  }
  for (size_t j = 0; j + 1 < rings.size(); j++) {
    Vec3 inside = centre + Vec3{0, (profile[j].y + profile[j + 1].y) / 2, 0};
    const auto &low = rings[j], &high = rings[j + 1];
    for (int i = 0; i < sides; i++) {
      int next = (i + 1) % sides;
      if (profile[j + 1].x <= 0)
        Triangle(low[i], low[next], high[i], inside);
      else if (profile[j].x <= 0)
        Triangle(low[i], high[i], high[next], inside);
      else
        Quad(low[i], low[next], high[next], high[i], inside);
    }
  }
}

void MeshBuilder::Blob(Vec3 centre, Vec3 radius, Random& random, float rough, bool openBelow) {
  constexpr float a = .525731f, b = .850651f;  // the corners of an icosahedron
  static const Vec3 corners[12] = {{-a, 0, b}, {a, 0, b},   {-a, 0, -b}, {a, 0, -b}, {0, b, a},  {0, b, -a},
                                   {0, -b, a}, {0, -b, -a}, {b, a, 0},   {-b, a, 0}, {b, -a, 0}, {-b, -a, 0}};
  static const int faces[20][3] = {{0, 4, 1},  {0, 9, 4},  {9, 5, 4},  {4, 5, 8},  {4, 8, 1},
                                   {8, 10, 1}, {8, 3, 10}, {5, 3, 8},  {5, 2, 3},  {2, 7, 3},
                                   {7, 10, 3}, {7, 6, 10}, {7, 11, 6}, {11, 0, 6}, {0, 1, 6},
                                   {6, 1, 10}, {9, 0, 11}, {9, 11, 2}, {9, 2, 5},  {7, 2, 11}};
  Vec3 p[12];
  // One factor for all three axes moves a corner along its ray from the centre, and the faces
  // around it share the result.
  for (int i = 0; i < 12; i++) p[i] = centre + corners[i] * radius * (1 + random.Between(-rough, rough));
  for (auto& f : faces) {
    // Judged by the unshaken corners, so it is always the same 6 of the 20 faces that are left
    // out, whatever the roughness.
    bool below = corners[f[0]].y + corners[f[1]].y + corners[f[2]].y < -1.2f;
    if (!(openBelow && below)) Triangle(p[f[0]], p[f[1]], p[f[2]], centre);
  }
}

// With a crease angle, a corner's normal is the sum over the faces that meet there and differ by
// less than that angle, so large faces count for more. Without one, each corner takes the normal
// of its own face.
engine::Ref<engine::Mesh> MeshBuilder::Build(float creaseDegrees, const Mat4& own) const {
  auto placeOf = [](Vec3 p) {
    // Rounds to steps of 1/500, so corners that differ by rounding errors mostly meet. The mask
    // fits negative numbers into 21 bits too; positions repeat after 2097152 steps, about 4194
    // units.
    auto part = [](float x) { return uint64_t(std::lrint(x * 500) & 0x1fffff); };
    return part(p.x) << 42 | part(p.y) << 21 | part(p.z);
  };
  std::unordered_map<uint64_t, std::vector<const Face*>> neighbours;
  if (creaseDegrees > 0) {
    for (const Face& face : triangles_)
      for (const Corner& corner : face.corners) neighbours[placeOf(corner.position)].push_back(&face);
  }
  float crease = std::cos(creaseDegrees * pi / 180);
  Mat4 toOwn = glm::inverse(own);
  std::vector<engine::Vertex> vertices;
  std::vector<std::vector<uint32_t>> parts;
  std::unordered_map<std::string, uint32_t> known;
  for (const Face& face : triangles_) {
    Vec3 flat = Normalize(face.normal);
    for (const Corner& corner : face.corners) {
      Vec3 normal = flat;
      if (creaseDegrees > 0) {
        Vec3 sum(0);
        for (const Face* other : neighbours[placeOf(corner.position)])
          if (other->gloss == face.gloss && dot(Normalize(other->normal), flat) > crease)
            sum += other->normal;
        normal = Normalize(sum);
      }
      engine::Vertex v;
      // Shapes are drawn in a common space; the inverse of own brings them into the object's, so
      // that they end up where they were drawn once the object stands there.
      v.position = Point(toOwn, corner.position);
      v.SetNormal(glm::mat3(toOwn) * normal);
      v.uv = corner.texture;
      v.SetColor({corner.color.r, corner.color.g, corner.color.b, face.occlusion});
      auto byte = [](float x) { return uint8_t(Clamp(x, 0, 1) * 255 + .5f); };
      v.material[0] = byte(face.glow);
      v.material[1] = byte(face.gloss);
      v.material[2] = byte(face.bleached);
      // Vertices merge only if all their bytes agree. Along a hard edge the normals differ, so the
      // corners there stay apart.
      std::string key(reinterpret_cast<char*>(&v), sizeof v);
      auto [entry, isNew] = known.emplace(key, uint32_t(vertices.size()));
      if (isNew) vertices.push_back(v);
      // Numbers that no face uses become empty parts, so that a part's index stays the number it
      // was drawn with.
      if (parts.size() <= size_t(face.part)) parts.resize(face.part + 1);
      parts[face.part].push_back(entry->second);
    }
  }
  auto mesh = engine::New<engine::Mesh>();
  mesh->Set(std::move(vertices), std::move(parts));
  return mesh;
}

// Each mesh becomes a single part, whatever parts it had itself. Empty meshes take no number: if
// the second of three is empty, the third becomes part 1.
engine::Ref<engine::Mesh> Join(const std::vector<engine::Ref<engine::Mesh>>& meshes) {
  std::vector<engine::Vertex> vertices;
  std::vector<std::vector<uint32_t>> parts;
  for (const auto& mesh : meshes) {
    if (!mesh->TriangleCount()) continue;
    uint32_t first = uint32_t(vertices.size());
    vertices.insert(vertices.end(), mesh->Vertices().begin(), mesh->Vertices().end());
    parts.emplace_back();
    for (int part = 0; part < mesh->PartCount(); ++part)
      for (uint32_t index : mesh->Indices(part)) parts.back().push_back(first + index);
  }
  auto joined = engine::New<engine::Mesh>();
  joined->Set(std::move(vertices), std::move(parts));
  return joined;
}

}  // namespace models
