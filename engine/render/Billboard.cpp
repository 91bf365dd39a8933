/*
 * Draws a textured rectangle that can turn towards the camera. All billboards share one mesh and
 * one default material, so texture and colour go into each one's overrides. Face builds the matrix
 * for one camera and ToWorld hands it out whatever eye it is given, so Face has to run first for
 * each camera.
 */
#include "engine/render/Billboard.h"

#include "engine/core/Static.h"
#include "engine/render/Camera.h"
#include "engine/render/Quads.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "engine/scene/Transform.h"

namespace engine {

REFLECT(Billboard) {
  BASE(Renderer);
  FIELD(texture);
  FIELD(color);
  FIELD(size);
  FIELD(facing);
}

namespace {

struct Shared {
  Shared() : mesh(New<Mesh>()), material(New<Material>(Shader::BuiltIn("Transparent"))) {
    Quads quads;
    quads.Add({}, right * .5f, up * .5f, {});
    quads.MoveTo(*mesh);
    material->SetKeyword("TEXTURED", true);
  }
  Ref<Mesh> mesh;
  Ref<Material> material;
};
Static<Shared> shared;

}  // namespace

void Billboard::Activated() {
  Renderer::Activated();
  if (Materials().empty()) SetMaterial(shared->material);
}

Bounds Billboard::WorldBounds() const { return {transform().Position(), Vec3(glm::length(size) / 2)}; }
const Mesh* Billboard::DrawnMesh() const { return &*shared->mesh; }
Mat4 Billboard::ToWorld(Vec3) const { return turned_; }

void Billboard::Face(const Camera& camera) {
  static const PropertyId mainTexture = "_MainTex", baseColor = "_BaseColor";
  Overrides().SetTexture(mainTexture, texture);
  Overrides().SetColor(baseColor, color);
  Vec3 place = transform().Position(), towards = place - camera.transform().Position();
  Quat turn = transform().Rotation();
  if (facing == Facing::Camera) turn = camera.transform().Rotation();
  // Dropping y keeps the picture vertical however high the camera is. Fixed matches neither test
  // and keeps the object's own rotation.
  if (facing == Facing::Upright) turn = LookRotation(Vec3(towards.x, 0, towards.z));
  turned_ = glm::mat4_cast(turn);
  // The shared quad is 1 by 1, so a width of 2 at scale 3 gives 6.
  turned_[0] *= size.x * transform().Scale().x;
  turned_[1] *= size.y * transform().Scale().y;
  turned_[3] = Vec4(place, 1);
}

}  // namespace engine
