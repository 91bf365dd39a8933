// What cameras see.
#pragma once

#include <vector>

#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace engine {

class LodGroup;
class Mesh;

/// The base of everything that is drawn in space.
class Renderer : public Component {
 public:
  /// One for each part of the mesh. They are shared: see Material.
  const std::vector<Ref<Material>>& Materials() const { return materials_; }
  void SetMaterials(std::vector<Ref<Material>> materials) { materials_ = std::move(materials); }
  Ref<Material> GetMaterial(int index = 0) const;  // unset when there is none
  void SetMaterial(Ref<Material> material, int index = 0);

  /// Values for this renderer alone; they win over the material's.
  MaterialValues& Overrides() { return overrides_; }
  const MaterialValues& Overrides() const { return overrides_; }

  bool castsShadow = true;
  bool mirrored = false;  // seen in wet roads, as if in the plane it stands on: its own x and z axes

  /// Around all that it draws, in the world.
  virtual Bounds WorldBounds() const = 0;
  /// What it looks like now; none: nothing is drawn.
  virtual const Mesh* DrawnMesh() const = 0;
  /// Its mesh to the world.
  virtual Mat4 ToWorld() const;

 protected:
  void Activated() override;
  void Deactivated() override;

  std::vector<Ref<Material>> materials_;
  MaterialValues overrides_;

 private:
  friend class RenderWorld;
  friend class LodGroup;
  int index_ = -1;      // in the list of what is active
  float lodShare_ = 1;  // how much the level of detail leaves of it, in the picture that is being drawn
  bool lodLast_ = true, lodRising_ = false;
  REFLECTED(Renderer);
};

/// Draws a mesh where its object stands.
class MeshRenderer : public Renderer {
 public:
  const Ref<Mesh>& GetMesh() const { return mesh_; }
  void SetMesh(Ref<Mesh> mesh) { mesh_ = std::move(mesh); }

  Bounds WorldBounds() const override;
  const Mesh* DrawnMesh() const override;

 private:
  Ref<Mesh> mesh_;
  REFLECTED(MeshRenderer);
};

/// Its children are the same thing in less and less detail; the first is the nearest. Shadows and mirrors
/// take the last.
class LodGroup : public Component {
 public:
  std::vector<float>
      distances;       // metres from the camera: where the next child takes over, and where the last ends
  float dissolve = 0;  // metres over which one turns into the next

  /// The child to be seen from this far; -1 beyond the last.
  int LevelAt(float distance) const;

 protected:
  void Activated() override;
  void Deactivated() override;

 private:
  friend class RenderWorld;
  void Choose(Vec3 eye);
  int index_ = -1;
  REFLECTED(LodGroup);
};

}  // namespace engine
