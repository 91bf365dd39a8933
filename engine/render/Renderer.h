// What cameras see.
#pragma once

#include <vector>

#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace engine {

class Camera;
class Mesh;

/// The base of everything that is drawn in space.
class Renderer : public Component {
 public:
  /// One for each part of the mesh. They are shared: see Material.
  const std::vector<Ref<Material>>& Materials() const { return materials_; }
  void SetMaterials(std::vector<Ref<Material>> materials) { materials_ = std::move(materials); }
  Ref<Material> GetMaterial(int index = 0) const;  // unset when there is none
  void SetMaterial(Ref<Material> material, int index = 0);
  /// What a part of the mesh is drawn with: the last material serves all further parts.
  const Material* MaterialOf(int part) const;

  /// Values for this renderer alone; they win over the material's.
  MaterialValues& Overrides() { return overrides_; }
  const MaterialValues& Overrides() const { return overrides_; }

  bool castsShadow = true;
  float fade = 0;         // share of its pixels that is left out; its shadow stays
  bool mirrored = false;  // seen in wet roads, in the plane it stands on: that of its own x and z axes

  /// Around all that it draws, in the world.
  virtual Bounds WorldBounds() const = 0;
  /// What it looks like now; null: nothing is drawn.
  virtual const Mesh* DrawnMesh() const = 0;
  /// Its mesh to the world, for an eye at this place.
  virtual Mat4 ToWorld(Vec3 eye) const;
  /// Whether it stands around the camera, wherever that goes.
  virtual bool IsBackdrop() const { return false; }
  /// Before each picture it may be in: flat things turn.
  virtual void Face(const Camera&) {}

  /// What a LodGroup above it lets be seen, in the picture that is being drawn.
  struct Lod {
    bool seen = true;
    bool last = true;  // of the levels: this one throws the shadow
    float share = 0;   // of its pixels that belong to the next level
    bool isNext = false;
  };
  const Lod& CurrentLod() const { return lod_; }

 protected:
  void Activated() override;
  void Deactivated() override;

 private:
  friend class LodGroup;
  friend class RenderWorld;
  std::vector<Ref<Material>> materials_;
  MaterialValues overrides_;
  int index_ = -1;
  Lod lod_;
  REFLECTED(Renderer);
};

/// Draws a mesh where its object stands.
class MeshRenderer : public Renderer {
 public:
  /// What stands around the camera wherever it goes, as the sea and mountains far away do.
  enum class Backdrop { No, Level, Full };  // along x and z only, or in height too
  Backdrop backdrop = Backdrop::No;

  const Ref<Mesh>& GetMesh() const { return mesh_; }
  void SetMesh(Ref<Mesh> mesh) { mesh_ = std::move(mesh); }

  Bounds WorldBounds() const override;
  const Mesh* DrawnMesh() const override;
  Mat4 ToWorld(Vec3 eye) const override;
  bool IsBackdrop() const override { return backdrop != Backdrop::No; }

 private:
  Ref<Mesh> mesh_;
  REFLECTED(MeshRenderer);
};

/// Of a box that is moved and turned.
Bounds TransformedBounds(const Mat4& toWorld, const Bounds& bounds);

/// Its children are the same thing in less and less detail; the first is the nearest. Shadows and mirrors
/// take the last.
class LodGroup : public Component {
 public:
  std::vector<float>
      distances;       // metres from the camera: where the next child takes over, and where the last ends
  float dissolve = 0;  // metres over which one turns into the next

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
