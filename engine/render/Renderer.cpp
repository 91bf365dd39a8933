/*
 * Connects renderers and detail groups to the RenderWorld: they enter its lists when activated and
 * leave them when deactivated. For a picture, RenderWorld::ChooseLevels calls Choose on each
 * group, which writes a Lod into the renderers below its children. MeshRenderer supplies the mesh,
 * its matrix and its bounds.
 */
#include "engine/render/Renderer.h"

#include "engine/render/Mesh.h"
#include "engine/render/RenderWorld.h"
#include "engine/scene/SceneObject.h"

namespace engine {

REFLECT(Renderer) {
  BASE(Component);
  FIELD(materials_).Named("materials");
  FIELD(castsShadow);
  FIELD(mirrored);
}
REFLECT(MeshRenderer) {
  BASE(Renderer);
  FIELD(mesh_).Named("mesh");
  FIELD(backdrop);
}
REFLECT(LodGroup) {
  BASE(Component);
  FIELD(distances);
  FIELD(dissolve);
}

Ref<Material> Renderer::GetMaterial(int index) const {
  return index >= 0 && size_t(index) < materials_.size() ? materials_[index] : nullptr;
}

const Material* Renderer::MaterialOf(int part) const {
  if (materials_.empty()) return nullptr;
  // With two materials, part 5 gets the second. An unset entry gives null; it doesn't fall back to
  // another.
  const Ref<Material>& material = materials_[std::min(size_t(part), materials_.size() - 1)];
  return material ? &*material : nullptr;
}

void Renderer::SetMaterial(Ref<Material> material, int index) {
  if (index < 0) throw RangeError("A renderer has no material " + std::to_string(index) + ".");
  // Growing leaves unset materials in between: index 2 on an empty list makes 0 and 1 unset.
  if (size_t(index) >= materials_.size()) materials_.resize(index + 1);
  materials_[index] = std::move(material);
}

Mat4 Renderer::ToWorld(Vec3) const { return transform().ToWorld(); }
void Renderer::Activated() { RenderWorld::Get().Enter(*this); }
void Renderer::Deactivated() { RenderWorld::Get().Leave(*this); }

const Mesh* MeshRenderer::DrawnMesh() const { return mesh_ ? &*mesh_ : nullptr; }

Mat4 MeshRenderer::ToWorld(Vec3 eye) const {
  Mat4 toWorld = transform().ToWorld();
  // Column 3 holds the translation, so the object's own position becomes an offset from the eye.
  if (backdrop != Backdrop::No) toWorld[3] += Vec4(eye.x, backdrop == Backdrop::Full ? eye.y : 0, eye.z, 0);
  return toWorld;
}

Bounds MeshRenderer::WorldBounds() const {
  if (!mesh_) return {transform().Position(), Vec3(0)};
  return TransformedBounds(transform().ToWorld(), mesh_->LocalBounds());
}

Bounds TransformedBounds(const Mat4& m, const Bounds& bounds) {
  // Absolute axes keep the box upright in the world and large enough at any turn. A quarter turn
  // about y makes extents 1, 2, 3 into 3, 2, 1.
  Vec3 extents = glm::abs(Vec3(m[0])) * bounds.extents.x + glm::abs(Vec3(m[1])) * bounds.extents.y +
                 glm::abs(Vec3(m[2])) * bounds.extents.z;
  return {Vec3(m * Vec4(bounds.center, 1)), extents};
}

void LodGroup::Activated() { RenderWorld::Get().Enter(*this); }
void LodGroup::Deactivated() { RenderWorld::Get().Leave(*this); }

namespace {

template <class Work>
void ForRenderers(const SceneObject& object, const Work& work) {
  for (const Ref<Component>& component : object.Components())
    if (auto* renderer = QuickCast<Renderer>(component.object())) work(*renderer);
  for (const Ref<SceneObject>& child : object.transform().Children()) ForRenderers(*child, work);
}

}  // namespace

// Each child fades in at its own start and out at the start of the next. With distances 10 and 20,
// dissolve 2 and an eye 11 away, arrived gives 1, 0.5 and 0 for levels 0, 1 and 2. So child 0 is
// seen with share 0.5, child 1 is seen with the same share and isNext set, and a third child is
// unseen.
void LodGroup::Choose(Vec3 eye) {
  float away = glm::distance(transform().Position(), eye);
  // How far the level that begins here has come: 0 unseen, 1 alone.
  auto arrived = [&](size_t level) {
    if (level == 0) return 1.f;
    // Without a distance for its end, the last child stays visible however far the eye goes.
    if (level > distances.size()) return 0.f;
    float beyond = away - distances[level - 1];
    return dissolve > 0 ? std::clamp(beyond / dissolve, 0.f, 1.f) : float(beyond >= 0);
  };
  const auto& levels = transform().Children();
  for (size_t i = 0; i < levels.size(); ++i) {
    float here = arrived(i), next = arrived(i + 1);
    Renderer::Lod lod;
    lod.seen = here > 0 && next < 1;
    lod.last = i + 1 == levels.size();
    lod.isNext = here < 1;
    lod.share = lod.isNext ? here : next;
    ForRenderers(*levels[i], [&](Renderer& renderer) { renderer.lod_ = lod; });
  }
}

}  // namespace engine
