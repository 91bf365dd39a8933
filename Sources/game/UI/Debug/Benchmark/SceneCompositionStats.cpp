/*
 * Walks a track's objects and adds up what they hold, in one go and without waiting. Renderers,
 * particle systems and colliders are counted as they are met, while materials and then their
 * textures go through sets of pointers, so that shared ones count once.
 */
#include "Sources/game/UI/Debug/Benchmark/SceneCompositionStats.h"

#include <set>

#include "engine/physics/MeshCollider.h"
#include "engine/render/Light.h"
#include "engine/render/Mesh.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash::Benchmark {

// Takes only textures that the shader has a property for and the material fills; a material
// without a shader adds nothing.
static void AddTextures(const Material& material, std::set<const Texture*>& textures) {
  if (!material.GetShader()) return;
  for (const Shader::Property& property : material.GetShader()->Properties()) {
    if (property.kind != Shader::Kind::Texture) continue;
    if (const Ref<Texture> texture = material.Values().GetTexture(property.id)) textures.insert(&*texture);
  }
}

SceneCompositionStats SceneCompositionStats::Of(const SceneObject& root) {
  SceneCompositionStats stats;
  std::set<const Material*> materials;
  for (const Ref<MeshRenderer>& renderer : root.GetAllInChildren<MeshRenderer>(true)) {
    ++stats.MeshRenderers;
    if (const Ref<Mesh>& mesh = renderer->GetMesh()) {
      // A mesh counts for each renderer that uses it: two renderers with one mesh of 500 vertices
      // give 1000.
      stats.Vertices += mesh->VertexCount();
      stats.Triangles += mesh->TriangleCount();
    }
    for (const Ref<Material>& material : renderer->Materials()) {
      if (material) materials.insert(&*material);
    }
  }
  for (const Ref<ParticleSystem>& particles : root.GetAllInChildren<ParticleSystem>(true)) {
    ++stats.ParticleSystems;
    // The sum of the limits, not of the particles alive now.
    stats.TotalMaxParticles += particles->maxParticles;
  }
  for (const Ref<MeshCollider>& collider : root.GetAllInChildren<MeshCollider>(true)) {
    ++stats.MeshColliders;
    stats.MeshColliderVertices += int(collider->Vertices().size());
  }
  stats.LODGroups = int(root.GetAllInChildren<LodGroup>(true).size());
  stats.Lights = int(root.GetAllInChildren<Light>(true).size());
  stats.GameObjects = int(root.GetAllInChildren<Transform>(true).size());

  stats.UniqueMaterials = int(materials.size());
  // Filled once all materials are known, so each is searched only once, however many renderers
  // share it.
  std::set<const Texture*> textures;
  for (const Material* material : materials) AddTextures(*material, textures);
  size_t bytes = 0;
  for (const Texture* texture : textures) bytes += texture->GpuSize();
  stats.TextureMemoryMB = float(double(bytes) / 1048576);
  return stats;
}

}  // namespace Ortavia::Velodash::Benchmark
