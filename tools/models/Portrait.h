// Pictures of models for lists, drawn without a graphics card and lit as in a studio.
#pragma once

#include <vector>

#include "engine/render/Texture.h"
#include "tools/models/Basics.h"

namespace engine {
class Mesh;
}

namespace models {

class Portrait {
 public:
  /// From `eye` to `target`, `fieldOfView` degrees wide.
  Portrait(int width, int height, Vec3 eye, Vec3 target, float fieldOfView);

  void Add(const engine::Mesh& mesh, const Mat4& place = Mat4(1), Vec3 paint = Vec3(1));
  /// With nothing but a soft shadow around it, `shadow` metres {aside, along} at the origin.
  engine::Ref<engine::Texture> Develop(Vec2 shadow) const;

 private:
  struct Pixel {
    Vec3 color{0};
    float depth = 1e9f;
  };
  void Fill(const Vec3 (&screen)[3], const struct Corner (&corners)[3]);
  Vec3 Project(Vec3 place) const;  // x, y in pixels, z: metres

  static constexpr int fine = 3;  // pixels that one of the picture is made of, each way
  int width_, height_;
  Vec3 eye_, right_, up_, forward_;
  float scale_;
  std::vector<Pixel> pixels_;
};

}  // namespace models
