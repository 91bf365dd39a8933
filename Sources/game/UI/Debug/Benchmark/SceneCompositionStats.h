// What a track is made of.
#pragma once

#include "engine/core/Object.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash::Benchmark {

struct SceneCompositionStats {
  int MeshRenderers = 0, Vertices = 0, Triangles = 0, ParticleSystems = 0, TotalMaxParticles = 0,
      MeshColliders = 0, MeshColliderVertices = 0, UniqueMaterials = 0, LODGroups = 0, Lights = 0,
      ReflectionProbes = 0, GameObjects = 0;
  float TextureMemoryMB = 0;

  /// Of an object and all below it, whatever is switched off too. Takes longer than a frame may.
  static SceneCompositionStats Of(const engine::SceneObject& root);
};

}  // namespace Ortavia::Velodash::Benchmark
