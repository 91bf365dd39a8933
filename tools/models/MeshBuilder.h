// Models are made by code: a builder collects coloured triangles.
#pragma once

#include <vector>

#include "engine/render/Mesh.h"
#include "tools/models/Basics.h"

namespace models {

class MeshBuilder {
 public:
  Mat4 place{1};  // where the next shapes go
  float occlusion = 1;
  int part = 0;        // of the mesh, for a material of its own
  float bleached = 0;  // share of white in the colour that a material gives
  Vec2 swatch{0};      // texture coordinates of shapes that have none: one colour out of a small picture

  void Paint(Vec3 color, float glow = 0, float gloss = 0);
  void Paint(uint32_t color, float glow = 0, float gloss = 0) { Paint(Rgb(color), glow, gloss); }
  void SetGloss(float gloss) { gloss_ = gloss; }
  /// From dark at the foot to light at the top: it replaces most of the shading that nature would need.
  void PaintUpwards(uint32_t low, uint32_t high, float fromHeight, float toHeight);

  /// `inside` is any point behind the surface; it tells which way the surface faces.
  void Triangle(Vec3 a, Vec3 b, Vec3 c, Vec3 inside);
  void Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Vec3 inside);
  void TexturedQuad(const Vec3 (&corners)[4], const Vec2 (&texture)[4], Vec3 inside);
  /// A quad whose texture coordinates run from 0 to 1: patches and streaks fade towards their rim.
  void SoftQuad(Vec3 a, Vec3 b, Vec3 c, Vec3 d);
  /// Different colors at the corners, for water.
  void ShadedQuad(const Vec3 (&corners)[4], const Vec3 (&colors)[4], Vec3 inside);

  enum Open { Closed = 0, NoBottom = 1, NoTop = 2, NoEnds = 3 };
  void Box(Vec3 centre, Vec3 halfSize, int open = Closed, float taper = 1);
  void Beam(Vec3 from, Vec3 to, float halfWidth, float halfHeight);
  enum Seen { OneFace, BothFaces, AndRim };
  /// A flat shape, as thick as from one z to the other. All of its outline must be seen from the origin.
  /// Its face is at `from`. The other one costs as many triangles again, and the rim twice as many.
  void Slab(const std::vector<Vec2>& outline, float from, float to, Seen seen = AndRim);
  /// Turns a profile of {radius, height} round the y axis; `rough` shakes its points.
  void Lathe(Vec3 centre, int sides, const std::vector<Vec2>& profile, float turn = 0, float rough = 0,
             Random* random = nullptr);
  /// A rough ball of 20 triangles: crowns, bushes, boulders.
  void Blob(Vec3 centre, Vec3 radius, Random& random, float rough = .15f, bool openBelow = false);

  /// Edges sharper than this stay hard; 0 gives facets. `own` is where the model's object will stand.
  engine::Ref<engine::Mesh> Build(float creaseDegrees = 0, const Mat4& own = Mat4(1)) const;
  int Triangles() const { return int(triangles_.size()); }

 private:
  struct Corner {
    Vec3 position, color;
    Vec2 texture;
  };
  struct Face {
    Corner corners[3];
    Vec3 normal;  // as long as the face is large
    float occlusion, glow, gloss, bleached;
    int part;
  };
  Corner CornerAt(Vec3 local) const;
  void Add(const Corner& a, const Corner& b, const Corner& c);

  std::vector<Face> triangles_;
  Vec3 color_{1}, lowColor_{0};
  float glow_ = 0, gloss_ = 0, lowHeight_ = 0, highHeight_ = 0;
  bool upwards_ = false;
};

/// One mesh with the parts of all, each for a material of its own. Empty ones are left out.
engine::Ref<engine::Mesh> Join(const std::vector<engine::Ref<engine::Mesh>>& meshes);

}  // namespace models
