// A flat picture in space.
#pragma once

#include "engine/render/Renderer.h"

namespace engine {

class Texture;

class Billboard : public Renderer {
 public:
  enum class Facing {
    Camera,
    Upright,
    Fixed
  };  // turns to the camera; turns but stands; as its object stands
  Ref<Texture> texture;
  Color color{1, 1, 1, 1};
  Vec2 size{1, 1};  // metres
  Facing facing = Facing::Camera;

  Bounds WorldBounds() const override;
  const Mesh* DrawnMesh() const override;
  Mat4 ToWorld(Vec3 eye) const override;
  void Face(const Camera& camera) override;

 protected:
  void Activated() override;

 private:
  Mat4 turned_{1};
  REFLECTED(Billboard);
};

}  // namespace engine
